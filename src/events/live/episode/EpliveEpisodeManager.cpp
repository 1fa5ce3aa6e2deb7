/*
 * Shows the episodes in a list, keeps one of them picked and plays it. LoadAsync builds the
 * entries and picks the one asked for; Pickup moves the mark and redraws the details, and a second
 * tap or the play button leads to DecideAsync. The list shares the entries, so a change of IsNew
 * or IsPickuped is drawn by a call of UpdateAllNode. What has been read is also written into the
 * load parameter, which the hook at the end copies for a return to this scene.
 */
#include "EpliveEpisodeManager.h"
#include "device/sound/SoundManager.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "storage/ColorMaster.h"
#include "storage/SaveManager.h"
#include "storage/Session.h"
#include "storage/download/AdditionalDownloader.h"
#include "storage/resources/ResourceManager.h"
#include "story/Hooks.h"
#include "story/player/AdvUseCase.h"

void EpliveEpisodeListNode::UpdateData() {
  auto& episode = *Data<EpliveEpisodeListData>();
  title->SetText(episode.Scenario ? episode.Scenario->Title : "");
  // Switched off and on again, so that the title of the picked episode is activated anew at each
  // update.
  title->SetActive(false);
  if (episode.IsPickuped) title->SetActive(true);
  subTitle->SetText(episode.Scenario ? episode.Scenario->Subtitle : "");
  rewardIcon->SetData(RewardData(*episode.Master));
  getIcon->SetActive(episode.IsRead());
  newIcon->SetActive(episode.IsNew);
  lockCover->SetActive(episode.IsLock);
  chosen->SetActive(episode.IsPickuped);
}

// ---- the scene

Task<> EpliveEpisodeManager::LoadAsync() {
  parameter = SceneManager::Instance().LoadParameter<EpliveEpisodeLoadParameter>();
  // Without a parameter the list stays empty, so the check below also guards the uses of the
  // parameter after it.
  if (parameter) episodes = EpliveEpisodes::Make(parameter->Data);
  if (episodes.empty()) throw std::runtime_error("there are no episodes to choose from");
  auto& event = parameter->Data.eventInfo;
  eventTitle->SetText(event ? event->eventName : "");
  GraphicExtension::SetColor(*eventTitle, "EpliveEpisodeTitle");
  bool isOpening = EpliveEpisodes::IsOpening(parameter->Data);
  gauge->Host().SetActive(isOpening);
  if (isOpening) gauge->Initialize(OpenEventType::Eplive);

  for (auto& text : {naviText, conditionText}) GraphicExtension::SetColor(*text, "EpliveEpisodeNavi");
  naviButton->Clicked().Subscribe(*this, [this] { SoundManager::Instance().PlayVoice(Picked().Master->NaviVoice(), 0, {}); });
  playButton->Clicked().Subscribe(*this, [this] { Forget(DecideAsync()); });
  voiceDownloadButton->Clicked().Subscribe(*this, [this] { DownloadVoices(); });
  list->AddNodeTapEvent([this](int index) {
    if (static_cast<size_t>(index) == pickedIndex) Forget(DecideAsync());
    else Pickup(index);
  });
  auto isAsked = [this](auto& episode) { return episode->Master->ScenarioId == parameter->PickupScenarioId; };
  auto first = std::ranges::find_if(episodes, isAsked);
  // The list has to be made before Pickup, which ends by updating its nodes. A PickupScenarioId of
  // 0 matches nothing, as Make leaves out ids below 1, and so index 0 is picked.
  list->MakeList(episodes);
  Pickup(first == episodes.end() ? 0 : static_cast<int>(first - episodes.begin()));
  co_return;
}

void EpliveEpisodeManager::OnEntered() {
  voices = SoundManager::Instance().LoadCueSheet(CueSheetType::Eplive, -1);
  // Only the presence of the key counts here: what is played is the episode that LoadAsync has
  // picked.
  if (Session::HasKey(SessionKey::AutoPlayScenarioId)) Forget(DecideAsync());
}

void EpliveEpisodeManager::Pickup(int index) {
  Picked().IsPickuped = false;
  pickedIndex = static_cast<size_t>(index);
  auto& episode = Picked();
  episode.IsPickuped = true;
  navigator->SetActive(!episode.IsLock);
  condition->SetActive(episode.IsLock);
  playButton->SetInteractable(!episode.IsLock);
  if (episode.Scenario) ResourceManager::Instance().LoadTexture(*screenShot, episode.Scenario->ImgPath);
  if (episode.IsLock) conditionText->SetText(MessageManager::GetMessage(MessageID::NextEventPointRewardBorder, episode.Master->Border));
  else {
    ResourceManager::Instance().LoadTexture(*naviChara, episode.Master->GetNaviStandUpIllustFileName());
    naviText->SetText(episode.Master->NaviText);
  }
  list->UpdateAllNode();
}

// ---- reading

Task<> EpliveEpisodeManager::DecideAsync() {
  auto episode = episodes[pickedIndex];
  // The exchange stands last, so a locked or missing episode leaves isPlaying untouched, and a
  // second tap during playback ends here.
  if (episode->IsLock || !episode->Scenario || std::exchange(isPlaying, true)) co_return;
  // Resets the flag however the coroutine ends, by an exception too; the Ref is tested because the
  // scene may be gone by then.
  struct Played {
    Ref<EpliveEpisodeManager> self;
    ~Played() {
      if (self) self->isPlaying = false;
    }
  } played{this};
  auto option = std::make_shared<ovo::Adv::AdvOption>();
  option->IsUnread = episode->IsNew;
  option->IsPlayVoice = SaveManager::GetBool(SaveKey::AdvVoicePlay, true);
  // Holds the parameter and the episode by shared pointer, so the reading is recorded even when
  // the scene is gone; only the redraw needs the scene.
  option->OnFinish = [self = Ref(this), parameter = parameter, episode] {
    auto& status = parameter->Data.userEventStatus;
    if (!status) status.emplace();
    status->AddReadScenario(episode->Master->ScenarioId);
    episode->IsNew = false;
    if (self) self->list->UpdateAllNode();
  };
  bool asks = !Session::HasKey(SessionKey::AutoPlayScenarioId);
  co_await ovo::Adv::AdvUseCase::PlayScenarioAsync(*episode->Scenario, option, {.isShowPopup = asks});
}

void EpliveEpisodeManager::DownloadVoices() {
  std::vector<AdditionalDownloader::Item> items;
  // Locked episodes are included; those without a row in ScenarioDownloadMaster are left out,
  // since it supplies the size.
  for (auto& episode : episodes)
    if (episode->Scenario && episode->Scenario->IsVoiceScenario())
      if (auto size = ScenarioDownloadMaster::GetByPK(episode->Scenario->ScenarioId))
        items.push_back({episode->Scenario->VoiceName(), size->VoiceSize});
  AdditionalDownloader::ShowConfirmPopup(AdditionalDownloader::ResourceType::Voice, items, "", {.onDelete = [self = Ref(this)] {
    if (self) self->list->UpdateAllNode();
  }});
}

// While its files are fetched, this is the episode to come back to.
AT_START {
  Hooks::keepEpisodeForReturn = [](const ScenarioMaster& scenario) {
    // The new parameter copies the data as it is now, with the episodes read so far, and asks for
    // this scenario.
    auto& scenes = SceneManager::Instance();
    if (!scenes.IsCurrentScene(Scene::EpliveEpisode)) return;
    if (auto now = scenes.LoadParameter<EpliveEpisodeLoadParameter>())
      scenes.ChangeBackParameter(std::make_shared<EpliveEpisodeLoadParameter>(now->Data, scenario.ScenarioId));
  };
}

DEFINE_COMPONENT(EpliveEpisodeListNode)
DEFINE_COMPONENT(EpliveEpisodeManager)
