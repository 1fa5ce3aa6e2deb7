/*
 * Runs the score screen of a result. InitializeAsync picks the leader's picture and then sets
 * every panel to its start through InitializeView; ShowAsync brings the panels in step by step,
 * and UnskippedShowAsync follows with the popups, one after another. All of it reads the one
 * model, and the panels are handed the same cancel source, so a cancelled source hurries whatever
 * part of the screen is still to come. HideAsync ends with InitializeView again, which leaves the
 * panels ready for another showing.
 */
#include "ScorePhase.h"
#include "Hooks.h"
#include "foundation/InputBlocker.h"
#include "foundation/TaskExtensions.h"
#include "foundation/text/Format.h"
#include "live/select/SongSelectModels.h"
#include "net/TutorialManager.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/ClearMessage.h"

Task<> LiveResultScorePhasePresenter::InitializeAsync(LiveResultModel& newModel) {
  co_await LiveResultPhasePresenterBase::InitializeAsync(newModel);
  if (auto card = model->LeaderSurfaceCardMaster) {
    // Nobody cheers after a lost live: she stands there as in a story.
    auto& resources = ResourceManager::Instance();
    auto file = Format("adv_chara_{0:D3}_03.png", card->CharacterId);
    // For character 7 the name is "adv_chara_007_03.png". The dummy is switched off because the
    // fallback below depends on getting an empty picture when there is none of that name.
    auto picture = model->IsFailed ? co_await resources.LoadTextureAsync(file, {.useDummy = false}) : nullptr;
    if (!picture) {
      // The file name changes together with the picture, since SetLeader is given both.
      file = card->GetStandUpIllustFileName();
      picture = co_await resources.LoadTextureAsync(file);
    }
    leaderCharaView->SetLeader(picture, file, card->CharacterId);
  }
  InitializeView();
}

void LiveResultScorePhasePresenter::InitializeView() {
  auto& event = model->Result().eventInfo;
  // Two things must hold before the medley panel gets a score: the result has event info, and the
  // event played for is a Medlive. Otherwise it is given none.
  auto medleyScore = event && model->PlayEventType() == OpenEventType::Medlive ? event->scoreInfo : std::nullopt;
  normalScorePanel->Initialize(model->IsReplay(), !model->Chart.IsMedley());     // of medleys none is kept
  medliveScorePanel->Initialize(medleyScore);
  scoreRankView->Initialize(model->IsFailed ? std::nullopt : std::optional(model->PlayResult().Rank));
  // When the first phase is also the last, this screen has to carry the closing buttons as well.
  if (model->FirstTransitionId() == model->LastTransitionId() && !model->IsWatched()) leaderCharaView->MakeRoomForButtons();
  leaderCharaView->Initialize();
  comboView->Initialize();
  tapTimingView->Initialize();
  judgeView->Initialize();
  rateView->Initialize(*model);
  // Reset with the panels, so the leader speaks again when the screen is shown again after
  // HideAsync.
  isPlayedVoice = false;
}

Task<> LiveResultScorePhasePresenter::ShowAsync() {
  auto& play = model->PlayResult();
  // A live that was not lost but ended with a score of 0 gets neither rainbow nor voice, and has a
  // message of its own below.
  bool isPraised = !model->IsFailed && play.Score > 0;         // in a room nobody loses, not even who has only stood there
  commonFrontView->SetActiveBoost(false);
  SetActiveView(true);
  if (isPraised) commonView->ShowRainbow();
  co_await leaderCharaView->ShowLeaderAsync(source);
  co_await view->PlayAnimationAsync(source);
  // These panels come in together, and the badges wait for the slowest. A skipped live shows its
  // judgements as unknown, except when it counts as full perfect.
  co_await WhenAll(normalScorePanel->ShowAsync(play.Score, model->HighScore(), model->IsReplay(), source),
    medliveScorePanel->ShowAsync(source), comboView->ShowAsync(play.MaxCombo, source), tapTimingView->ShowAsync(play.TapTiming, source),
    model->IsLiveSkip() && !play.IsFullPerfect ? judgeView->ShowUnknownAsync(source) : judgeView->ShowAsync(play.Evaluations, source));
  co_await PlayBadgesAsync();
  co_await scoreRankView->PlayAnimationAsync(source);
  if (model->IsReplay() || (model->Score() && model->Score()->ratingInfo)) co_await rateView->ShowAsync(source);
  commonFrontView->ShowTweetButton(model->CanTweet());
  // The first case that fits wins: a lost live, then a score of 0, then the leader's own line, and
  // an empty message when she has none.
  co_await leaderCharaView->ShowMessageAsync(model->IsFailed ? "くやしいけど、次はきっと大丈夫。\nもう一回いこう！"
      : !isPraised                                           ? "つぎは、いっしょに歌おうね！"
      : model->LeaderVoice                                   ? model->LeaderVoice->Message
                                                             : "",
    source);
  // The exchange stands last, so the flag is used up only when the voice really starts. Nothing
  // here waits for the voice to end.
  if (model->LeaderVoice && isPraised && !std::exchange(isPlayedVoice, true))
    Forget(CharacterVoiceUseCase::PlayVoiceWithLoadCueSheetAsync(model->LeaderVoice));
}

Task<> LiveResultScorePhasePresenter::PlayBadgesAsync() {
  // Up to three badges are collected first and then played at the same time.
  std::vector<Task<>> badges;
  if (model->IsHighScore()) badges.push_back(normalScorePanel->ShowNewRecordBadgeAsync(source));
  if (model->PlayResult().IsFullCombo) badges.push_back(comboView->ShowFullComboBadgeAsync(source));
  if (model->PlayResult().IsFullPerfect) badges.push_back(judgeView->ShowFullPerfectAsync(source));
  return WhenAll(std::move(badges));
}

Task<> LiveResultScorePhasePresenter::UnskippedShowAsync() {
  if (model->IsWatched()) co_return;
  // This flag is not reset by InitializeView, so the quest missions are shown once in the life of
  // the presenter.
  if (model->QstLiveEventId() && !std::exchange(showedQstLiveMissionAchievedAnimation, true)) co_await Hooks::showQuestMissions(*model);
  // The leader has her say before something comes over it.
  bool isAchieved = !model->Chart.IsMedley() && model->LiveAchieveModel && model->LiveAchieveModel->ExistsAchieved();
  // The input block lasts to the end of these braces and is gone before the achievement popup
  // opens.
  if (isAchieved && TutorialManager::Instance().InTutorial()) {
    InputBlock block;
    co_await WaitForInputOrSeconds(8);          // the first result of all is read
  } else if (isAchieved || model->IsShowFriendRequestPopup) co_await ResultParts::WaitAsync(1.2f, source);
  if (isAchieved) co_await AchievePopup::ShowAndWaitHideAsync(*model->LiveAchieveModel);
  if (!model->Chart.IsMedley()) {
    co_await Hooks::showTotalRateReward(*model);
    co_await ShowReleaseUnlimitedLegendPlayAsync();
  }
  co_await ShowFriendPopupAsync();
  commonFrontView->ShowMissionButton(*model);
}

Task<> LiveResultScorePhasePresenter::ShowReleaseUnlimitedLegendPlayAsync() {
  // An answer without this field counts as nothing released.
  if (!model->Score() || !model->Score()->legendNewlyReleased.value_or(false)) co_return;
  bool isEvent = ChartCategoryExtension::IsEventChart(model->Chart.Category());
  auto banner = co_await ClearMessage::CreateInstanceAsync(
    isEvent ? ClearMessageType::LegendUnlimitedOpenEventLive : ClearMessageType::LegendUnlimitedOpen);
  co_await banner->ShowAsync(5, true);
}

// Once for each choice of a guest, however often the song is sung again with her.
Task<> LiveResultScorePhasePresenter::ShowFriendPopupAsync() {
  // The flag is taken back only when there is both a hook and a guest; without them it stays as it
  // is.
  if (!Hooks::requestFriend || !model->GuestModel || !std::exchange(model->IsShowFriendRequestPopup, false)) co_return;
  Session::Set(SessionKey::IsShownFriendRequest, true);
  co_await Hooks::requestFriend(*model->GuestModel);
}

Task<> LiveResultScorePhasePresenter::HideAsync() {
  commonFrontView->HideTweetButton();
  commonView->HideRainbow();
  co_await LiveResultPhasePresenterBase::HideAsync();
  // The reset waits until the base class has finished hiding.
  InitializeView();
}

DEFINE_COMPONENT(LiveResultScoreView)
DEFINE_COMPONENT(LiveResultScorePhasePresenter)
