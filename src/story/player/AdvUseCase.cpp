/*
 * Finds scripts by scenario, file name or id, asks and downloads where that is wanted, and hands
 * them to one PlayAsync. A script with a command page gets a scene of its own, and the call
 * returns once that is asked for; another is played by a new player and waited for to its end.
 * AdvScene plays what its load parameter or a bookmark in the session names, and the bookmark
 * wins. The hooks filled at the start let other code ask for stories.
 */
#include "AdvUseCase.h"
#include "device/analytics/Analytics.h"
#include "foundation/GameUtility.h"
#include "foundation/Hooks.h"
#include "foundation/SceneManager.h"
#include "home/Hooks.h"
#include "storage/Hooks.h"
#include "storage/Meta.h"
#include "storage/Session.h"
#include "storage/download/BulkResourceDownloader.h"
#include "storage/download/DownloadModel.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/Loader.h"
#include "storage/resources/ResourceManager.h"
#include "story/Hooks.h"
#include "story/data/ScenarioMasters.h"
#include "story/data/ScenarioRequests.h"
#include "story/data/ScenarioRepository.h"
#include "ui/popups/DevuPopupCreator.h"

namespace ovo::Adv {

// ---- files

Task<> AdvUtility::DownloadResourcesIfLacksAsync(std::shared_ptr<AdvPlayerModel> model) {
  auto missing = model->CurrentEpisode->GetShortFileList(model->Option->IsPlayVoice);
  if (missing.empty()) co_return;
  // Held until the coroutine ends, so input stays blocked for the whole download.
  auto block = InputBlocker::Instance().HoldWithDownLoading();
  co_await OvoSystem::Resource::BulkResourceDownloader::DownloadSilentlyAsync(std::move(missing));
}

// Decided by what is missing: its size may be unknown.
Task<> AdvUtility::DownloadResourceAsync(AdvScript episode, bool useVoice) {
  auto missing = episode->GetShortFileList(useVoice);
  if (missing.empty()) co_return;
  auto size = useVoice ? episode->NeedToDownloadTotalSize() : episode->NeedToDownloadResourceSize();
  // So little is here before a screen about it could be read.
  if (constexpr int64_t little = 1 << 20; size < little) {
    // A size below 1 << 20, that is 1,048,576, comes without a screen; exactly that size already
    // gets one.
    auto block = InputBlocker::Instance().HoldWithDownLoading();
    co_return co_await OvoSystem::Resource::BulkResourceDownloader::DownloadSilentlyAsync(std::move(missing));
  }
  // Keeps the scenario id in the session for as long as the download screen is awaited, and
  // removes it also when that fails.
  struct Noted {
    explicit Noted(int32_t scenarioId) { Session::Set(SessionKey::AutoPlayScenarioId, scenarioId); }
    ~Noted() { Session::Delete(SessionKey::AutoPlayScenarioId); }
  };
  // Filled only for an episode, as other scripts have no id to note.
  std::optional<Noted> noted;
  if (episode->ScenarioMaster) {
    noted.emplace(episode->ScenarioMaster->ScenarioId);
    Hooks::keepEpisodeForReturn(*episode->ScenarioMaster);
  }
  co_await GameUtility::ShowDownloadSubSceneAsync(std::make_shared<DownloadSceneLoadParameter>(std::move(missing), size));
}

Task<bool> AdvUtility::IsAnythingToComeAsync(AdvScript episode, bool useVoice) {
  auto missing = episode->GetShortFileList(useVoice);
  if (missing.empty()) co_return false;
  // The search runs on the pool with its own copy of the list. Missing files that BulkFind does
  // not know do not count, since the answer is true only when it finds at least one.
  co_return !(co_await OnPool([missing] { return OvoSystem::Resource::MetaFinder::BulkFind(missing); })).empty();
}

// ---- playing

Task<Ref<AdvPlayer>> AdvCreator::CreateAdvPlayerAsync(Ref<Object> parent) {
  co_return co_await ResourceManager::Instance().InstantiateTemplateAsync<AdvPlayer>(std::string(TemplateName), parent.Get());
}

namespace {

// Gives false, so that a caller can return it directly as "not played".
Task<bool> TellMissingAsync() {
  co_await DevuPopupCreator::OkPopupAsync("StoryMissing"_text);
  co_return false;
}

Task<bool> PlayAsync(AdvScript script, AdvOptionRef option, int32_t bookmarkPage, bool withDownload, Ref<Object> parent) {
  if (!script) co_return co_await TellMissingAsync();
  if (!option) option = std::make_shared<AdvOption>();
  // With 12 pages, 12 stays and 13 becomes 0, the beginning. A bookmark set by a command does not
  // pass through here, so there 13 still means that the story is over.
  if (bookmarkPage > std::ssize(script->Pages)) bookmarkPage = 0;          // the story was longer when she left it
  AnalyticsUtility::LogEvent(script->ScenarioMaster ? script->ScenarioMaster->TxtPath : script->AdvScriptName);
  if (script->ExitsCommandPage()) {
    auto& scenes = SceneManager::Instance();
    // Waits until a scene change under way is through before asking for another.
    co_await WaitUntil([&] { return !scenes.IsLoadingScene(); });
    Session::Delete(SessionKey::AdvBookMarkModel);             // of a story that nobody came back to
    scenes.LoadScene(Scene::Adv, std::make_shared<AdvSceneLoadParameter>(AdvModel{script, bookmarkPage, option}));
    // If the scene never comes, no model will call OnFinish, so it is called here. The exchange
    // keeps it to one call.
    scenes.OnAbortLoad([option] {
      if (auto onFinish = std::exchange(option->OnFinish, nullptr)) onFinish();
    });
    co_return true;
  }
  auto model = co_await AdvPlayerModel::CreateAsync(script, option, bookmarkPage);
  {
    // Covers only the making of the player; the block ends with these braces, since the story
    // itself needs input.
    InputBlock block;
    auto player = co_await AdvCreator::CreateAdvPlayerAsync(parent);
    co_await player->InitializeAsync(model, withDownload);
    player->Play();
  }
  // The model is held here, so the wait does not depend on the player, which may already be
  // destroyed.
  co_await model->WaitEndAsync();
  co_return true;
}

}

Task<bool> AdvUseCase::PlayScenarioAsync(const ScenarioMaster& master, AdvOptionRef option, PlayOptions options) {
  auto script = co_await AdvScriptJsonModel::CreateInstanceAsync(master);
  if (!option) option = std::make_shared<AdvOption>();
  // A missing script is not asked about; PlayAsync tells the player below.
  if (script && options.isShowPopup) {
    auto answer = co_await Hooks::confirmEpisode(script, options.isHideCloseButton);
    if (!answer.isPlay) co_return false;
    co_await AdvUtility::DownloadResourceAsync(script, answer.isWithVoice);
    // The files were fetched with or without voices by this answer, so the playing has to follow
    // it.
    option->IsPlayVoice = answer.isWithVoice;
  }
  co_return co_await PlayAsync(script, option, options.bookmarkPage, true, options.parent);
}

Task<AdvScript> AdvUseCase::FindAsync(std::string fileName) {
  // Names are compared up to their first dot, so "a.txt" and "a.bytes" are the same. A name
  // without a dot is taken whole.
  auto stem = [](const std::string& name) { return std::string_view(name).substr(0, name.find('.')); };
  auto scenario = ScenarioMaster::Find([&](auto& row) { return stem(row.TxtPath) == stem(fileName); });
  return scenario ? AdvScriptJsonModel::CreateInstanceAsync(*scenario) : AdvScriptJsonModel::CreateInstanceAsync(fileName);
}

Task<bool> AdvUseCase::CreateAndPlayAsync(std::string fileName, AdvOptionRef option, bool withDownload, Ref<Object> parent) {
  auto script = co_await AdvScriptJsonModel::CreateInstanceAsync(fileName);
  co_return co_await PlayAsync(script, option, 0, withDownload, parent);
}

Task<> AdvUseCase::PlaySystemAdvAsync(SystemAdvId id) {
  auto script = co_await AdvScriptJsonModel::CreateInstanceAsync(id);
  co_await PlayAsync(script, {}, 0, true, {});
}

Task<> AdvUseCase::CreateAndPlayFromAcbAsync(std::string fileName, Ref<Object> parent) {
  auto script = co_await AdvScriptJsonModel::CreateInstanceFromAcbAsync(fileName);
  // Ends without a message, unlike the ways that lead a missing script through PlayAsync.
  if (!script) co_return;
  auto option = std::make_shared<AdvOption>();
  option->IsUnread = false;
  co_await PlayAsync(script, option, 0, false, parent);
}

Task<> AdvCreator::PlayTutorialAdvAsync(TutorialScenarioId tutorialScenarioId, Ref<Object> parent) {
  Hooks::hideTutorialPointer();
  auto scenario = TutorialScenarioMaster::GetByPK(static_cast<int32_t>(tutorialScenarioId));
  if (!scenario) co_return;
  auto option = std::make_shared<AdvOption>();
  // The music that is playing goes on through the tutorial story.
  option->HasBgm = false;
  option->ShowSkipOnly = option->IsFullScreen = true;
  // A file that lies among the app's own assets is played without looking for downloads.
  bool isShipped = co_await OvoSystem::Resource::Loader::StreamingAssetExists(GameUtility::ConvertToNewEncFileName(scenario->File));
  co_await AdvUseCase::CreateAndPlayAsync(scenario->File, option, !isShipped, parent);
}

Task<AdvUseCase::Offer> AdvUseCase::OfferAsync(const ScenarioMaster& master, AdvOptionRef option, bool asks, std::function<void()> onPlay) {
  auto bookmark = BookmarkRepository::Instance().Find(master.ScenarioId);
  auto page = co_await DevuPopupCreator::ConfirmResumeEpisodePopupAsync(bookmark ? std::optional(bookmark->Page) : std::nullopt);
  // No page means that the popup was closed without a choice.
  if (!page) co_return Offer::Canceled;
  auto script = co_await AdvScriptJsonModel::CreateInstanceAsync(master);
  if (!script) {
    co_await TellMissingAsync();
    co_return Offer::Missing;
  }
  if (asks) {
    auto answer = co_await Hooks::confirmEpisode(script, false);
    if (!answer.isPlay) co_return Offer::Canceled;
    co_await AdvUtility::DownloadResourceAsync(script, answer.isWithVoice);
    // The option is written here and read below without a check, so the caller has to pass one.
    option->IsPlayVoice = answer.isWithVoice;
  }
  // The bookmark stays until the story can be played to its end.
  if (bookmark && co_await AdvUtility::IsAnythingToComeAsync(script, option->IsPlayVoice)) {
    // With a question the download has already been tried above. Whatever is still to come after
    // this ends the offer, and the bookmark is kept.
    if (!asks) co_await AdvUtility::DownloadResourceAsync(script, option->IsPlayVoice);
    if (co_await AdvUtility::IsAnythingToComeAsync(script, option->IsPlayVoice)) co_return Offer::Failed;
  }
  // Given up only now, when the files are here. If the request fails the story is not played.
  if (bookmark && !co_await ovo::Network::ScenarioNetworkService::ConnectResumeAsync(bookmark->UserBookmarkId)) co_return Offer::Failed;
  // Called when nothing can cancel the offer any more, just before the story begins.
  if (onPlay) onPlay();
  co_await PlayAsync(script, option, *page, true, {});
  co_return Offer::Played;
}

Task<AdvUseCase::Offer> AdvUseCase::OfferListedAsync(const ScenarioMaster& master, std::function<void()> onPlay) {
  auto state = ScenarioRepository::Instance().GetByScenarioId(master.ScenarioId);
  auto option = std::make_shared<AdvOption>();
  // A scenario without a stored state counts as unread.
  option->IsUnread = !state || !state->HasRead;
  option->SkipMessage = MessageID::ScenarioSkipConfirm;
  return OfferAsync(master, std::move(option), true, std::move(onPlay));
}

// ---- the scene

Task<> AdvScene::LoadAsync() {
  AdvModel story;
  std::vector<AdvChoiceJsonModel> answers;
  if (auto parameter = SceneManager::Instance().LoadParameter<AdvSceneLoadParameter>()) story = parameter->Model;
  // A story that a command interrupted goes on from its bookmark, whatever the load parameter
  // says. Take removes it, so it serves only once.
  if (Session::HasKey(SessionKey::AdvBookMarkModel)) {
    auto bookmark = Session::Take(SessionKey::AdvBookMarkModel);
    story = {co_await bookmark.LoadScriptAsync(), bookmark.BookMarkPage, bookmark.Option};
    answers = std::move(bookmark.Answers);
  }
  model = co_await AdvPlayerModel::CreateAsync(story.EpisodeData, story.Option, story.BookMarkPage);
  if (!model) throw std::runtime_error("no story to be played");
  // These come after CreateAsync, which has taken the first choice of each question, and before
  // Play looks for the first page.
  for (auto& answer : answers) model->LogModel.SelectChoice(answer);
  co_await player->InitializeAsync(model, true);
}

Task<> AdvScene::PlayAsync() {
  player->Play();
  co_await model->WaitEndAsync();
  auto& scenes = SceneManager::Instance();
  // An interruption or a command may already have led elsewhere, and going back then would disturb
  // that change.
  if (scenes.IsCurrentScene(Scene::Adv) && !scenes.IsLoadingScene()) scenes.Back();
}

// ---- who waited for stories

static Task<> PlayScriptAsync(std::string fileName, std::function<void()> onFinish) {
  auto option = std::make_shared<AdvOption>();
  option->OnFinish = std::move(onFinish);
  bool wasPlayed = co_await PlayAsync(co_await AdvUseCase::FindAsync(fileName), option, 0, true, {});
  // A story that was played has its model to call this. Only one that could not be played is ended
  // here, so that the caller is not left waiting.
  if (!wasPlayed && option->OnFinish) option->OnFinish();
}

static Task<ScenarioOffer> PlayForcedAsync(int32_t scenarioId) {
  auto scenario = ScenarioMaster::GetByPK(scenarioId);
  if (!scenario) co_return ScenarioOffer::Missing;
  // Nothing is asked about voices or downloads, only where to begin.
  switch (co_await AdvUseCase::OfferAsync(*scenario, std::make_shared<AdvOption>(), false)) {
    case AdvUseCase::Offer::Played: co_return ScenarioOffer::Played;
    case AdvUseCase::Offer::Canceled: co_return ScenarioOffer::Canceled;
    // A failed download or request is reported as missing too, since the hook's answer is given no
    // separate value for it here.
    default: co_return ScenarioOffer::Missing;
  }
}

static Task<std::vector<std::string>> MissingFilesAsync(std::string fileName) {
  auto script = co_await AdvScriptJsonModel::CreateInstanceAsync(fileName);
  // Voices are counted in; a script that cannot be found gives an empty list.
  co_return script ? script->GetShortFileList(true) : std::vector<std::string>();
}

AT_START {
  Hooks::playScript = [](const std::string& fileName, std::function<void()> onFinish) {
    // The hook returns without waiting, so onFinish is the caller's only sign that the story is
    // over.
    Forget(PlayScriptAsync(fileName, std::move(onFinish)));
  };
  Hooks::playScenario = PlayForcedAsync;
  Hooks::missingFilesOfScript = MissingFilesAsync;
}

DEFINE_COMPONENT(AdvScene)

}
