/*
 * Asks for the event's state once and fills the top screen from that one reply: points, rank,
 * presenter and a row of episode squares. LoadAsync settles currentMaster before anything shows or
 * plays the presenter, and it stays null when the table has no rows. Squares and the episode
 * button both lead through OpenEpisodes to the episode scene. The voices and the rules wait for
 * OnEntered.
 */
#include "EpliveTopManager.h"
#include "device/sound/SoundManager.h"
#include "engine/core/Random.h"
#include "events/core/EventTopLoadParameter.h"
#include "foundation/SceneManager.h"
#include "foundation/text/NumberExtension.h"
#include "net/SceneRequest.h"
#include "storage/ColorMaster.h"
#include "storage/resources/ResourceManager.h"

// ---- one episode of the row

void EpliveEpisodeSquareNode::SetData(const EpliveEpisodeListData& data, std::optional<int64_t> remain, bool isLast) {
  Host().SetActive(true);
  ResourceManager::Instance().LoadTexture(*episodeSquare, data.Master->GetEpisodeSquareFileName());
  newIcon->SetActive(data.IsNew);
  getIcon->SetActive(data.IsRead());
  lockIcon->SetActive(data.IsLock);
  arrow->SetActive(!isLast);
  balloon->SetActive(remain.has_value());
  if (remain) nextEpisodeRemain->SetText(Format("{0}pt", *remain));
}

void EpliveTopManager::MakeSquares() {
  auto episodes = EpliveEpisodes::Make(reply);
  auto total = EpliveEpisodes::TotalPoint(reply);
  // An episode can also be locked with its border reached, after an event without points; the
  // second condition passes over it, so the remainder is above 0.
  auto next = std::ranges::find_if(episodes, [=](auto& episode) { return episode->IsLock && episode->Master->Border > total; });
  for (auto& episode : episodes) {
    bool isNext = next != episodes.end() && episode == *next && EpliveEpisodes::IsOpening(reply);
    auto square = squareBase->Host().Clone(squareBase->Host().Parent())->Get<EpliveEpisodeSquareNode>();
    // With a border of 500 and 320 points the balloon reads 180pt; squares other than the next get
    // no number and hide theirs.
    square->SetData(*episode, isNext ? std::optional(episode->Master->Border - total) : std::nullopt, episode == episodes.back());
    square->OnClicked().Subscribe(*this, [this, id = episode->Master->ScenarioId] { OpenEpisodes(id); });
  }
  // squareBase is only the pattern: its clones are switched on by SetData, the pattern itself is
  // hidden.
  squareBase->Host().SetActive(false);
}

// ---- who presents them

void EpliveTopManager::ShowNavigator(const EpliveScenarioMaster& row) {
  ResourceManager::Instance().LoadTexture(*naviChara, row.GetNaviFileName());
  naviText->SetText(row.NaviText);
}

void EpliveTopManager::PresentAnyone() {
  std::vector<const EpliveScenarioMaster*> known;
  // The current row passes its own test, so there is at least one entry to draw from.
  for (auto& row : EpliveScenarioMaster::Load())
    if (row.Border <= currentMaster->Border) known.push_back(&row);
  auto& row = *known[Engine::Random::Shared().Range(int64_t{0}, std::ssize(known))];
  ShowNavigator(row);
  SoundManager::Instance().PlayVoice(row.NaviVoice(), 0, {});
  balloon->SetActive(false);                    // its entry plays anew
  balloon->SetActive(true);
}

// ---- the scene

Task<> EpliveTopManager::LoadAsync() {
  auto asked = SceneManager::Instance().LoadParameter<EpliveTopLoadParameter>();
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResEpliveTop>();
  request->DoRetry = asked && asked->CanRetry;
  reply = co_await Ask(request);
  ovo::Event::EventTopEventModel event(reply);
  EventDataStore::Instance().UpdateEventData(reply.eventInfo, {.forceUpdate = event.IsOpening});     // also from another event's screens
  backgroundName = event.BackgroundImageFileName;
  if (event.IsShowRule) firstRulePage = event.InitialRulePage;
  // Points into the loaded table and may be a row with ScenarioId 0, which makes the episode scene
  // begin with its first entry.
  currentMaster = EpliveEpisodes::Current(reply);

  sideMenu->Initialize(event.SideMenuModel);
  totalPoint->SetText(event.TotalPoint > 0 ? NumberExtension::ToCommaString(event.TotalPoint) : "-");
  rank->SetText(event.Rank > 0 ? std::to_string(event.Rank) : "-");
  for (auto& text : {totalPoint, rank}) GraphicExtension::SetColor(*text, "EpliveEventPoint");
  naviButton->Host().SetActive(currentMaster);
  if (currentMaster) {
    GraphicExtension::SetColor(*naviText, "EpliveTopNavi");
    ShowNavigator(*currentMaster);
    naviButton->Clicked().Subscribe(*this, [this] { PresentAnyone(); });
    // A TopChara of x loads x.png, x_shadow.png and x_band.png.
    for (auto& [image, part] : {std::pair{&bgChara, ""}, {&bgCharaShadow, "_shadow"}, {&bgBand, "_band"}})
      ResourceManager::Instance().LoadTexture(**image, currentMaster->TopChara + part + ".png");
  }
  MakeSquares();
  epRecorderGauge->Host().SetActive(event.IsOpening);
  if (event.IsOpening) epRecorderGauge->Initialize(event.EventType);
  eventBuffPanel->Initialize(!event.IsOpening, event.BuffModel);
  episodeButton->Clicked().Subscribe(*this, [this] { OpenEpisodes(currentMaster ? currentMaster->ScenarioId : 0); });
  liveStageButton->SetInteractable(event.IsOpening);
  liveStageButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::SongSelect); });
  co_await eventLogo->InitializeAsync(event);
  eventLogo->StartEventDeadlineTimer();
}

void EpliveTopManager::OpenEpisodes(int32_t scenarioId) {
  // The parameter gets its own copy, so episodes read there do not change this scene's reply.
  SceneManager::Instance().LoadScene(Scene::EpliveEpisode, std::make_shared<EpliveEpisodeLoadParameter>(reply, scenarioId));
}

void EpliveTopManager::OnEntered() {
  voices = SoundManager::Instance().LoadCueSheet(CueSheetType::Eplive, -1);
  // LoadAsync only notes the page; the rules open after entry, and nothing here waits for them to
  // close.
  if (firstRulePage) Forget(sideMenu->OpenAndWaitHideRuleAsync(*firstRulePage));
}

DEFINE_COMPONENT(EpliveEpisodeSquareNode)
DEFINE_COMPONENT(EpliveTopManager)
