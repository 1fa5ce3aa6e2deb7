/*
 * Asks whether to play an episode, or only shows its rewards, by filling one of two popups and
 * awaiting it. The play buttons set an EpisodeAnswer as the popup's result, which the awaiting
 * function hands to its caller. A popup has to be filled before it is awaited, since filling it
 * also connects its buttons. One of the functions fetches the files as well before it answers, and
 * the plain question is installed as the confirmEpisode hook at start.
 */
#include "EpisodeConfirmor.h"
#include "EpisodeTypes.h"
#include "foundation/InputBlocker.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "map/ReleaseConditionMaster.h"
#include "story/data/ScenarioRepository.h"
#include "story/player/AdvUseCase.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Episode {

// The g format drops trailing zeros: 12.5 gives "(12.5MB)" and 3 gives "(3MB)".
static std::string SizeText(float megabytes) { return fmt::format("({:g}MB)", megabytes); }

// ---- to play it?

static bool IsRewardStillToCome(const ScenarioMaster& master) {
  if (ScenarioRewardMaster::GetRewardDatas(master.ScenarioId).empty()) return false;
  auto state = ScenarioRepository::Instance().GetByScenarioId(master.ScenarioId);
  // An episode without a state passes this test like one whose flags are both unset. The caution
  // then depends on whether a release condition is listed for the scenario.
  if (state && (state->HasRewardReceived || state->IsOpening)) return false;
  return ReleaseConditionMaster::GetByPK(ReleaseType::Scenario, master.ScenarioId);
}

// The episode may have no ScenarioMaster: the reading time is then 0 and no caution is shown.
// DownloadResourceSize is later shown for playing without voices, DownloadTotalSize for playing
// with them.
EpisodePlayConfirmPopupModel::EpisodePlayConfirmPopupModel(const AdvScriptJsonModel& episode)
  : EstimatedReadingTime(episode.ScenarioMaster ? episode.ScenarioMaster->EstimatedReadingTime : 0),
    IsScenarioWithVoice(episode.WithVoice),
    DownloadResourceSize(NumberExtension::ToMB(episode.NeedToDownloadResourceSize())),
    DownloadTotalSize(NumberExtension::ToMB(episode.NeedToDownloadTotalSize())),
    IsShowCaution(episode.ScenarioMaster && IsRewardStillToCome(*episode.ScenarioMaster)) {}

void EpisodePlayConfirmPopup::Initialize(const EpisodePlayConfirmPopupModel& model, std::string_view title) {
  titleText->SetText(title);
  estimatedReadingTimeText->SetText(Format("{0}分", model.EstimatedReadingTime));
  cautionMessageObject->SetActive(model.IsShowCaution);
  withVoiceButton->Host().SetActive(model.IsScenarioWithVoice);
  withVoiceDownloadSizeText->SetText(SizeText(model.DownloadTotalSize));
  withoutVoiceDownloadSizeText->SetText(SizeText(model.DownloadResourceSize));
  // Without voices only this button is left, so it says simply "play" in place of naming a choice.
  if (!model.IsScenarioWithVoice) withoutVoiceButtonLabel->SetText("再生");
  withVoiceButton->Clicked().Subscribe(*this, [this] { setResultValue({true, true}); });
  withoutVoiceButton->Clicked().Subscribe(*this, [this] { setResultValue({true, false}); });
}

Task<EpisodeAnswer> EpisodeConfirmor::ShowConfirmPopupAsync(AdvScript episode, bool isHideCloseButton) {
  Ref<EpisodePlayConfirmPopup> popup;
  {
    // Input is blocked only while the popup is made and filled. The block has to end with this
    // scope, before the answer is awaited, or nobody could press a button.
    InputBlock block;
    popup =
      co_await PopupCreator::CreatePopupAsync<EpisodePlayConfirmPopup>({}, PopupBaseModel{.IsDisableBackgroundButton = isHideCloseButton});
    popup->Initialize(EpisodePlayConfirmPopupModel(*episode), episode->ScenarioMaster ? episode->ScenarioMaster->ScenarioName() : "");
  }
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

// ---- what it brings

void EpisodeRewardPopup::Say(Text& line, MessageID id) {
  // A line without a message is switched off, not just emptied, and is switched on again when it
  // gets one.
  line.Host().SetActive(id != MessageID::None);
  if (id != MessageID::None) line.SetText(MessageManager::GetMessage(id));
}

void EpisodeRewardPopup::setData(const ScenarioMaster& master, bool showRewards, MessageID titleId) {
  title->SetText(MessageManager::GetMessage(titleId));
  episodeCategory->SetText(EpisodeCategoryExtension::GetName(master.Category));
  episodeName->SetText(master.ScenarioName());
  itemList->Host().SetActive(showRewards);
  // The list is filled only when it is shown, so a hidden one keeps whatever it held.
  if (showRewards) itemList->SetView(ScenarioRewardMaster::GetRewardDatas(master.ScenarioId), MaxFrameHeight);
  // All buttons start hidden, and each caller then switches on those it needs. That is why setData
  // has to come first in the three methods that use it.
  for (auto& button : {okButton, withVoiceButton, withoutVoiceButton}) button->Host().SetActive(false);
}

void EpisodeRewardPopup::OfferOnlyOk() {
  attention3->Host().SetActive(false);
  okButton->Host().SetActive(true);
  // Closes the popup without setting a result. The two functions that show it in this form do not
  // look at the answer.
  okButton->Clicked().Subscribe(*this, [this] { Hide(); });
}

void EpisodeRewardPopup::SetPlayConfirmPopup(const ScenarioMaster& master, const AdvScriptJsonModel& script) {
  setData(master, true, MessageID::EpisodeUnlockHeader);
  auto state = ScenarioRepository::Instance().GetByScenarioId(master.ScenarioId);
  // An episode without rewards gets no line at all. Otherwise the line tells whether they have
  // been received, and a missing state counts as not received.
  Say(*attention2,
    ScenarioRewardMaster::GetRewardDatas(master.ScenarioId).empty() ? MessageID::None
      : state && state->HasRewardReceived                           ? MessageID::EpisodeConfirmPopupAlreadyReleased
                                                                    : MessageID::EpisodeRewardGetDescription);
  withoutVoiceButton->Host().SetActive(true);
  withVoiceButton->Host().SetActive(script.WithVoice);
  // With voices there are two buttons to compare, so each names its choice and its size, as in
  // "ボイスなし" over "(12.5MB)". Without them the single button only says to play, and no size is
  // given.
  withoutVoiceText->SetText(
    script.WithVoice ? "ボイスなし\n" + SizeText(NumberExtension::ToMB(script.NeedToDownloadResourceSize())) : std::string("再生する"));
  withVoiceText->SetText("ボイスあり\n" + SizeText(NumberExtension::ToMB(script.NeedToDownloadTotalSize())));
  withVoiceButton->Clicked().Subscribe(*this, [this] { setResultValue({true, true}); });
  withoutVoiceButton->Clicked().Subscribe(*this, [this] { setResultValue({true, false}); });
}

void EpisodeRewardPopup::SetRewardShowOnlyInMove(const ScenarioMaster& master) {
  setData(master, true, MessageID::EpisodeUnlockHeader);
  Say(*attention1, MessageID::None);
  Say(*attention2, MessageID::RewardGet);
  OfferOnlyOk();
}

void EpisodeRewardPopup::SetRewardShowOnlyOnTapSquare(const ScenarioMaster& master, bool hasAlreadyRead, bool hasAlreadyRewardReceived) {
  // The list is left out only if the episode has been read and its reward received. One that is
  // read with the reward still open shows the list, and attention2 then says
  // EpisodeConfirmPopupGetReward.
  setData(master, !hasAlreadyRead || !hasAlreadyRewardReceived, MessageID::CheckEpisodeMap);
  Say(*attention1, hasAlreadyRewardReceived ? MessageID::EpisodeConfirmPopupAlreadyReleased : MessageID::EpisodeConfirmPopupRelease);
  Say(*attention2,
    hasAlreadyRewardReceived ? MessageID::None
      : hasAlreadyRead       ? MessageID::EpisodeConfirmPopupGetReward
                             : MessageID::EpisodeRewardGetDescription);
  OfferOnlyOk();
}

Task<EpisodeAnswer> EpisodeConfirmor::ShowConfirmWithRewardAndDownloadAsync(int32_t scenarioId, std::function<void()> onShowed) {
  auto master = ScenarioMaster::GetByPK(scenarioId);
  // An unknown id is answered like a refusal, since isPlay is false by default. No popup appears.
  if (!master) co_return EpisodeAnswer{};
  auto script = co_await AdvScriptJsonModel::CreateInstanceAsync(*master);
  // Here the player is told first, and the answer is again not to play.
  if (!script) {
    co_await DevuPopupCreator::OkPopupAsync("StoryMissing"_text);
    co_return EpisodeAnswer{};
  }
  auto popup = co_await PopupCreator::CreatePopupAsync<EpisodeRewardPopup>();
  popup->SetPlayConfirmPopup(*master, *script);
  // Called when the popup is filled but before its answer is awaited; after that line the popup
  // would already be closed.
  if (onShowed) onShowed();
  auto answer = co_await popup->ShowAndWaitHidePopupAsync();
  // Awaited before the answer goes back, so the caller can go straight on to playing. A refusal
  // fetches nothing, and the chosen button decides whether voices are included.
  if (answer.isPlay) co_await Adv::AdvUtility::DownloadResourceAsync(script, answer.isWithVoice);
  co_return answer;
}

Task<> EpisodeConfirmor::ShowRewardListInMapMovingAsync(int32_t scenarioId) {
  auto master = ScenarioMaster::GetByPK(scenarioId);
  if (!master) co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<EpisodeRewardPopup>();
  popup->SetRewardShowOnlyInMove(*master);
  co_await popup->ShowAndWaitHidePopupAsync();
}

Task<> EpisodeConfirmor::ShowRewardListOnTapSquareAsync(int32_t scenarioId) {
  auto master = ScenarioMaster::GetByPK(scenarioId);
  if (!master) co_return;
  auto state = ScenarioRepository::Instance().GetByScenarioId(scenarioId);
  auto popup = co_await PopupCreator::CreatePopupAsync<EpisodeRewardPopup>();
  // An episode without a state counts as neither read nor rewarded.
  popup->SetRewardShowOnlyOnTapSquare(*master, state && state->HasRead, state && state->HasRewardReceived);
  co_await popup->ShowAndWaitHidePopupAsync();
}

// Takes the place of the hook's default, which plays with voices without asking.
AT_START { Hooks::confirmEpisode = EpisodeConfirmor::ShowConfirmPopupAsync; }

DEFINE_COMPONENT(EpisodePlayConfirmPopup)
DEFINE_COMPONENT(EpisodeRewardPopup)

}
