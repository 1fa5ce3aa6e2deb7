/*
 * Runs a story as a loop over pages, where each page waits on a source that takes the page to
 * follow. The page itself, a line picked in the log, or End with null can set it; null ends the
 * loop. The parts are prepared together and then played in a fixed order. FinishAsync takes over
 * after the loop and works on its arguments, since the component may be destroyed on the way.
 * InitializeAsync has to be done before Play, because it sets the model that the rest relies on.
 */
#include "AdvPlayer.h"
#include "AdvLogPopup.h"
#include "AdvUseCase.h"
#include "ScenarioInterrupt.h"
#include "device/Device.h"
#include "device/analytics/Analytics.h"
#include "device/options/OptionManager.h"
#include "device/sound/SoundManager.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "story/data/ScenarioMasters.h"
#include "story/data/ScenarioRequests.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/Ticker.h"

namespace ovo::Adv {

// One part that fails costs the page no more than itself.
static Task<> Guarded(Task<> part) {
  // The caller goes on normally in both cases: a QuietEnd leaves no trace, another std::exception
  // is logged. Anything not derived from these still passes through.
  try {
    co_await part;
  } catch (const QuietEnd&) {
  } catch (const std::exception& error) { LogError("a part of a story: {}", error.what()); }
}

// ---- before and after

void AdvPlayer::OnCreate() {
  auto& scenes = SceneManager::Instance();
  for (auto& canvas : over3dCanvases) canvas->SetCamera(scenes.Over3dCamera());
  if (advCamera) scenes.SetCameraStacking({advCamera.Get()});
}

void AdvPlayer::OnUpdate() {
  // Counts unscaled time and leaves out the time the app is paused. FinishAsync gets the sum cut
  // to whole seconds.
  if (!App::IsPaused()) secondsRead += Time::UnscaledDelta();
}

void AdvPlayer::OnDestroy() {
  // Destroyed in the middle of a story, the player releases whoever waits for its end. Once isOver
  // is set this must not happen, since a model already ended would no longer call OnFinish when
  // FinishAsync comes to it.
  if (advPlayerModel && !isOver) advPlayerModel->Abandon();
  SleepTimeManager::SystemSetting();
  if (auto scenes = SceneManager::Existing(); scenes && advCamera) scenes->SetDefaultCameraStacking();
  auto sounds = SoundManager::Existing();
  if (!advPlayerModel || !sounds) return;
  auto& option = *advPlayerModel->Option;
  sounds->StopSE();
  // Without music of its own the story has left the playing music alone, so there is nothing to
  // stop or to bring back.
  if (!bgm) return;
  bgm->StopAll();
  // An empty name brings nothing back. FinishAsync relies on this when it clears the name on the
  // way to the home screen.
  if (option.IsAutoDestroy && !option.OriginalBgm.empty()) sounds->PlayBGM(option.OriginalBgm);
}

Task<> AdvPlayer::InitializeAsync(std::shared_ptr<AdvPlayerModel> model, bool withDownload) {
  // Hidden until the files and the characters are ready.
  Host().SetActive(false);
  advPlayerModel = std::move(model);
  auto& option = *advPlayerModel->Option;
  if (withDownload) co_await AdvUtility::DownloadResourcesIfLacksAsync(advPlayerModel);
  maskObject->SetActive(!option.IsFullScreen);
  co_await Chara::InitializeAsync();
  Host().SetActive(true);
  charaManager->Initialize([this] { return textArea->IsTyping(); });
  textArea->Initialize(option.IsFullScreen);
  menuPresenter->Initialize(advPlayerModel);
  singleSkipButton->Host().SetActive(option.ShowSkipOnly);
  // The mode stream skips the value it starts with, so the present mode has to be shown by hand.
  ShowMode(advPlayerModel->CurrentMode());
  SetUpSound();
  ListenToPlayer();
}

void AdvPlayer::SetUpSound() {
  auto& sounds = SoundManager::Instance();
  auto& option = *advPlayerModel->Option;
  auto& episode = *advPlayerModel->CurrentEpisode;
  effects = sounds.LoadCueSheet(CueSheetType::AdvSE, -1);
  if (option.IsPlayVoice && episode.IsDownloadedVoice()) voices = sounds.LoadCueSheet(episode.VoiceCueSheetName);
  // Written in either case, because options that come back with a bookmark may still name a sheet
  // from before.
  option.CueSheetName = voices ? episode.VoiceCueSheetName : "";
  if (option.HasBgm) {
    sounds.StopBGM();
    // The movie, the sound and this player share one AdvBgm, so OnDestroy can stop it and the
    // option popup can change its volume.
    bgm = std::make_shared<AdvBgm>();
    movie->Initialize(bgm);
    sound->Initialize(bgm);
  }
  sounds.StopVoice();
  Hooks::stopHomeVoice();
}

// ---- pages

void AdvPlayer::Play() { Forget(PlayAsync()); }

Task<> AdvPlayer::PlayAsync() {
  Ticker::Pause noNews;
  for (auto page = advPlayerModel->FirstPage(); page;) {
    NextPage next;
    // A copy of the source, through which End and the log reach the page being played. Each page
    // has a new one, so a late Set by an earlier page cannot move this one.
    nextPage = next;
    // The task is held in a local for as long as the loop waits. When the source is set from
    // elsewhere, leaving this round drops the task and with it what the page was still doing.
    auto playing = PlayPageAsync(*page, next);
    page = co_await next;
  }
  // From here on End and the log find no page to act on.
  nextPage.reset();
  isOver = true;
  // A story read to its last page has no ending noted and gets the default one, neither skipped
  // nor interrupted.
  Forget(FinishAsync(this, advPlayerModel, ending.value_or(Ending()), static_cast<int64_t>(secondsRead)));
}

Task<> AdvPlayer::PlayPageAsync(AdvPageJsonModel& page, NextPage next) {
  // Comes first, because RunCommand and NextPage both count from the current page.
  advPlayerModel->UpdateCurrentPage(page);
  if (page.CommandModel) RunCommand(page);
  co_await Guarded(ShowPageAsync(page));
  // Who is on the way to another screen reads no further.
  co_await WaitUntil([] { return !SceneManager::Instance().IsLoadingScene(); });
  auto following = advPlayerModel->NextPage();
  // While this page is read, the next one's pictures come.
  if (following) Forget(ResourceManager::Instance().CacheTexturesAsync(following->PictureNames()));
  co_await Guarded(WaitPageEndAsync(page));
  // The page guessed above is replaced once there is an answer. The exchange uses the answer up,
  // so it cannot count for a later page. If the waiting failed there is no answer, and the guess
  // stands.
  if (answer) following = advPlayerModel->SelectChoice(*std::exchange(answer, nullptr));
  // Behind the last page an open question may still lead elsewhere.
  if (!following) co_await WaitUntil([this] { return openQuestions == 0; });
  next.Set(following);
}

Task<> AdvPlayer::ShowPageAsync(AdvPageJsonModel& page) {
  auto& option = *advPlayerModel->Option;
  std::vector<Task<>> preparing;
  // The parts are prepared side by side, and nothing is played before the slowest is ready. One
  // that fails is logged and does not hold up the others.
  for (ComponentBase* part : std::initializer_list<ComponentBase*>{
         movie.Get(), screen.Get(), charaManager.Get(), effect.Get(), filter.Get(), title.Get(), textArea.Get(), sound.Get()})
    preparing.push_back(Guarded(part->PrepareAsync(page, option)));
  co_await WhenAll(std::move(preparing));

  // A movie over the full screen is waited for before the page behind it begins to play.
  co_await Guarded(movie->PlayFullScreenAsync(page));
  screen->Play(page, option);
  charaManager->Play(page, option);
  sound->Play(page, option);
  filter->Play(page, option);
  // The four parts above are started without waiting. Effect, movie and title are waited for one
  // after the other, so voice and text begin only when these are through.
  co_await Guarded(effect->PlayAsync(page));
  co_await Guarded(movie->PlayAsync(page, option));
  co_await Guarded(title->PlayAsync(page, option));
  sound->PlayVoice(page, option);
  co_await Guarded(textArea->PlayAsync(page, isShowLogMenu));
}

Task<> AdvPlayer::WaitPageEndAsync(AdvPageJsonModel& page) {
  // A page can be cut off, so an old answer is cleared before anything else.
  answer = nullptr;
  if (page.Choices.empty()) co_return co_await screen->WaitAsync(page.AutoMoveFrame, textArea->DialogueRow());
  // A question ends automatic and fast play. The mode is also saved as normal and does not come
  // back after the answer.
  advPlayerModel->ChangeCurrentMode(AdvPlayMode::Normal);
  answer = co_await choice->PlayAsync(page.Choices);
}

// The story scene goes on behind this page, with the answers given, when the player comes back to it; behind the last one it is over. A
// command that leads nowhere is passed over.
void AdvPlayer::RunCommand(const AdvPageJsonModel& page) {
  auto& episode = *advPlayerModel->CurrentEpisode;
  auto next = advPlayerModel->NextPage();
  // If the next page has PageIndex 5, then 4 are done and the bookmark says 5. Behind the last of
  // 12 pages, 12 are done and it says 13; no page is found there, so the story is over when it is
  // taken up again.
  auto done = next ? next->PageIndex - 1 : static_cast<int32_t>(episode.Pages.size());
  // Stored before the command runs, since the command may already begin to change the scene.
  Session::Set(SessionKey::AdvBookMarkModel, BookMarkData::Create(episode, done, advPlayerModel->Option));
  try {
    ServerCallbackAnalyzer::Analyze("sceneto", page.CommandModel->Command);
  } catch (const std::exception& error) { LogWarning("a story leads nowhere: {}", error.what()); }
}

// ---- the end

void AdvPlayer::End(Ending how) {
  // The first ending counts. A second one, or one that comes when no page is played, changes
  // nothing.
  if (ending || !nextPage) return;
  // Noted before the source is set, because the loop reads it once it goes on.
  ending = how;
  nextPage->Set(nullptr);
}

// Nobody's own: the player goes on the way. Each step is taken whatever became of those before.
Task<> AdvPlayer::FinishAsync(Ref<AdvPlayer> player, std::shared_ptr<AdvPlayerModel> model, Ending ending, int64_t secondsRead) {
  auto& episode = *model->CurrentEpisode;
  AnalyticsEventSender::Send("EpisodeReadTime",
    Json().Set("fileName", episode.AdvScriptName).Set("spent", secondsRead).Set("didSkip", ending.didSkip ? "True" : "False"));
  if (ending.isInterruption && !model->Option->IsBetweenSteps) {
    // The home screen has music of its own.
    auto music = std::exchange(model->Option->OriginalBgm, "");
    co_await Guarded(GoHomeAsync());
    // If the scene change destroyed the player, OnDestroy has already run with the empty name and
    // left the home music alone. If the player is still there, it gets the name back for its own
    // end later.
    if (player) model->Option->OriginalBgm = music;
  }
  if (player && model->Option->IsAutoDestroy) player->Host().Destroy();
  // An interrupted episode does not count as read, while a skipped one is reported together with
  // the skip. Scripts without a scenario have nothing to report.
  if (!ending.isInterruption && episode.ScenarioMaster)
    co_await Guarded(ScenarioReadUseCase::ReadAsync(episode.ScenarioMaster->ScenarioId, ending.didSkip));
  Hooks::playHomeVoice();
  // Comes last, so that whoever waits goes on only when the report is through or has failed.
  model->End();
}

Task<> AdvPlayer::GoHomeAsync() {
  SceneManager::Instance().LoadScene(Scene::Home);
  co_await WaitUntil([] { return !SceneManager::Instance().IsLoadingScene(); });
}

// ---- what the player does

void AdvPlayer::ListenToPlayer() {
  advPlayerModel->OnChangeCurrentMode().Subscribe(*this, [this](AdvPlayMode mode) { ShowMode(mode); });
  frontButton->Clicked().Subscribe(*this, [this] { OnTap(); });
  // Where only skipping is offered it ends the story without a question, and the menu's
  // notifications are not listened to.
  if (advPlayerModel->Option->ShowSkipOnly) singleSkipButton->Clicked().Subscribe(*this, [this] { End({.didSkip = true}); });
  else menuPresenter->OnNotify().Subscribe(*this, [this](auto type) { OnMenu(type); });
}

void AdvPlayer::OnTap() {
  advPlayerModel->ChangeCurrentMode(AdvPlayMode::Normal);
  // While something is hidden, a tap only brings it back; the next one reaches the page. With the
  // skip button alone a tap goes to the page at once.
  bool isHidden = std::ranges::any_of(hidableObjects, [](auto& object) { return !object->IsActiveSelf(); });
  if (isHidden && !advPlayerModel->Option->ShowSkipOnly)
    for (auto& object : hidableObjects) object->SetActive(true);
  else screen->DidTap = true;
}

void AdvPlayer::ShowMode(AdvPlayMode mode) {
  KeepScreenOn(mode);
  // Icon 0 belongs to Auto, which is 1, and icon 1 to FastForward, which is 2. Normal is 0 and
  // matches no icon.
  for (size_t i = 0; i < speedIcons.size(); ++i) speedIcons[i]->SetActive(static_cast<AdvPlayMode>(i + 1) == mode);
  screen->Mode = textArea->Mode = movie->Mode = mode;
}

void AdvPlayer::OnMenu(AdvPlayerMenuPresenter::NotifyType type) {
  using enum AdvPlayerMenuPresenter::NotifyType;
  if (type == Skip) Forget(AskSkipAsync());
  else if (type == ShowLog) Forget(ShowLogAsync());
  else if (type == ShowOption)
    Forget(OptionEpisodePopup::ShowForEpisodeAsync([music = bgm](float volume) {
      // The callback has its own share of the music, so it does not depend on the player still
      // being there.
      if (music) music->UpdateMasterVolume(volume);
    }));
  else if (type == Interrupt) Forget(AskInterruptAsync());
  else
    for (auto& object : hidableObjects) object->SetActive(false);
}

// Counts a question as open for as long as the coroutine that holds it lives, whichever way that
// ends. It refers to the player's counter and must not outlive it.
struct Question {
  explicit Question(int& open) : open(open) { ++open; }
  ~Question() { --open; }
  int& open;
};

Task<> AdvPlayer::AskSkipAsync() {
  Question question(openQuestions);
  if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(advPlayerModel->Option->SkipMessage))) End({.didSkip = true});
}

Task<> AdvPlayer::AskInterruptAsync() {
  Question question(openQuestions);
  auto scenario = advPlayerModel->CurrentEpisode->ScenarioMaster;
  auto page = advPlayerModel->CurrentPage();
  // Only an episode with a scenario can be interrupted, and the story ends only when
  // InterruptAsync answers true.
  if (scenario && page && co_await ScenarioInterruptUseCase::InterruptAsync(scenario->ScenarioId, page->PageIndex))
    End({.isInterruption = true});
}

// While it is open the story does not end behind it.
Task<> AdvPlayer::ShowLogAsync() {
  Question question(openQuestions);
  auto& log = advPlayerModel->LogModel;
  if (!advPlayerModel->CurrentPage()) co_return;
  log.SetCurrentPage(*advPlayerModel->CurrentPage());
  auto popup = co_await PopupCreator::CreatePopupAsync<AdvLogPopup>();
  popup->Initialize(log);
  popup->OnPickedUpPage().Subscribe(*this, [this](AdvPageJsonModel* page) {
    // Setting the source makes the loop drop the present page and play the picked one behind the
    // popup.
    if (nextPage) nextPage->Set(page);
  });
  textArea->Hide();
  co_await popup->ShowAsync();
  // Handed to the text area with each page, so that one played while the log is open can know of
  // it.
  isShowLogMenu = true;
  co_await popup->WaitHidePopupAsync();
  isShowLogMenu = false;
  // Asked for again, because a pick may have changed the page in the meantime.
  auto page = advPlayerModel->CurrentPage();
  // A page with an inline movie is played anew by naming it as its own follower. Otherwise the
  // text hidden above comes back, if it has been seen.
  if (page->HasInlineMovie() && nextPage) nextPage->Set(page);
  else if (page->HasSeenText()) textArea->Show();
}

DEFINE_COMPONENT(AdvPlayer)

}
