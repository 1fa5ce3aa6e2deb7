#include "VirtualScenes.h"
#include "cards/CharacterVoice.h"
#include "device/options/Option.h"
#include "device/sound/SoundManager.h"
#include "engine/files/Files.h"
#include "events/core/EventAwardSceneLoadParameter.h"
#include "events/core/EventDataStore.h"
#include "foundation/SequenceExtension.h"
#include "foundation/Sounds.h"
#include "foundation/text/StringExtension.h"
#include "friends/GuestSelectScene.h"
#include "gacha/GachaDrawModel.h"
#include "live/scene/LiveStageNetworkManager.h"
#include "live/select/SongSelectModels.h"
#include "live/stage/LiveStageBehavior.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "net/EventNetworkService.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "startup/Boot.h"
#include "startup/Hooks.h"
#include "startup/LoginUseCase.h"
#include "startup/StoredAccount.h"

using Orrery::Network::ApiClient, Orrery::Network::FetchAsync;

static int32_t Number(const std::vector<std::string>& parameters, size_t place, int32_t otherwise) {
  return place < parameters.size() ? StringExtension::ToInt(parameters[place]).value_or(otherwise) : otherwise;
}
template<class T> static T Named(const std::vector<std::string>& parameters, size_t place, T otherwise) {
  if (place >= parameters.size()) return otherwise;
  if (auto value = ParseEnum<T>(parameters[place])) return *value;
  auto value = static_cast<T>(Number(parameters, place, static_cast<int32_t>(otherwise)));
  return NameOf(value).empty() ? otherwise : value;
}

// ---- the scenes

Task<> TitleVirtualScene::SimulateAsync(SceneParameter) {
  co_await CheckInspectionUseCase::CheckInspectionUntilSuccess();
  StoredAccount::SignAgain();
  if (ApiClient::Instance().UserId() < 0) throw std::runtime_error("ユーザーアカウントが存在しない場合はデバッグ起動を使用できません");
  if (!co_await LoginUseCase::LoginAsync(LoginType::NormalUser)) throw std::runtime_error("nobody could log in");
  SoundManager::Instance().LoadEffects({.forceReload = true});
}

void SongSelectVirtualScene::Initialize(const std::vector<std::string>& parameters) { targetChartId = Number(parameters, 0, 0); }

Task<> SongSelectVirtualScene::SimulateAsync(SceneParameter) {
  auto reply = co_await FetchAsync<NetworkModel::ResLiveStageMain>();
  if (!reply) throw std::runtime_error("there is no song list");
  if (reply->userStatus) Player::Instance().UpdateCp(*reply->userStatus);
  SongSelectModel model(*reply, ChartCategory::Normal, Difficulty::Easy, {});
  const IChartModel* chart = model.SelectedChart.Value();
  for (auto& offered : model.AllCharts().AllChartList)
    if (offered.ChartId == targetChartId) chart = &offered;
  if (!chart) throw std::runtime_error("there is no song");
  LiveChoice{.Chart = chart->ToChart(), .Price = model.GetLiveResourceInfo(chart->Category)}.Keep();
}

Task<> GuestSelectVirtualScene::SimulateAsync(SceneParameter) {
  auto type = LiveChoice::WithSong().Chart.Type();
  auto reply = co_await FetchAsync<NetworkModel::ResLiveStageGuest>();
  if (!reply || reply->guestList.empty()) co_return;
  GuestSelectScene::Sorted(reply->guestList, type).front()->GuestData.SetSession();
}

Task<> LiveStageConnectNormalVirtual::connectStartAsync() {
  int32_t cost = choice.Price.ResourceNum;
  if (!CheckLegendPlayableCount() || !co_await CheckCharismaAsync(int64_t{cost} * ConsumeRate)) co_return;
  ConsumeResourceTypeExtension::SaveCoefficient(ConsumeResourceType::Charisma, ConsumeSituation::LiveStage, ConsumeRate);
  bool isQuest = EventDataStore::Instance().EventType() == OpenEventType::QstLive;
  co_await connectLiveStart(isQuest ? LiveSituation::QstLiveNormalSong : LiveSituation::Normal, cost, ConsumeRate);
}
void LiveStageConnectNormalVirtual::startMoveLiveStageTask() {
  Forget(CharacterVoiceUseCase::PlayLiveStartVoiceAsync(leaderSurfaceCardId));
}

void LiveStageUnitSelectVirtualScene::Initialize(const std::vector<std::string>& parameters) {
  consumeRate = Number(parameters, 0, 1);
  unitIndex = Number(parameters, 1, 0);
}

Task<> LiveStageUnitSelectVirtualScene::SimulateAsync(SceneParameter) {
  auto choice = LiveChoice::Now();
  if (!choice.Guest) co_return;
  auto reply = co_await FetchAsync<NetworkModel::ResLiveStageUnit>({.chartId = choice.Chart.chartId, .guestUserId = choice.Guest->userId});
  if (!reply) co_return;
  EventDataStore::Instance().UpdateEventData(reply->eventInfo);
  auto& player = Player::Instance();
  player.UpdateAutoCount(reply->remainingAutoCount);
  auto& units = player.UserUnitList;
  if (units.empty()) throw std::runtime_error("there is no unit");
  auto unit = units[unitIndex >= 0 && unitIndex < std::ssize(units) ? static_cast<size_t>(unitIndex) : 0];

  auto before = LiveStagePlayStatus::Instance();
  Ref<Object> host = Object::Create("LiveStageUnitSelectConnects");
  auto connect = host->Add<LiveStageConnectNormalVirtual>();
  connect->Initialize(choice);
  connect->ConsumeRate = consumeRate;
  connect->ConnectLiveStart(unit);
  constexpr double mostSeconds = 30;
  for (double end = Time::Seconds() + mostSeconds; LiveStagePlayStatus::Instance() == before && Time::Seconds() < end;)
    co_await NextFrame();
  if (host) host->Destroy();
  if (LiveStagePlayStatus::Instance() == before) throw std::runtime_error("the live did not begin");
}

void LiveStageMainVirtualScene::Initialize(const std::vector<std::string>& parameters) {
  scoreType = Named(parameters, 0, FinishScoreType::CurrentScore);
  comboType = Named(parameters, 1, FinishComboType::CurrentCombo);
  situation = Named(parameters, 2, LiveSituation::None);
}

Task<> LiveStageMainVirtualScene::SimulateAsync(SceneParameter) {
  auto status = LiveStagePlayStatus::Instance();
  if (!status) throw std::runtime_error("no live has begun");
  LiveStageBehavior::LoadValues(status->Situation);
  status->Prepare();
  auto play = std::make_shared<Live::Play>(status->MakeSetup(Option::Current().LiveStage));
  LiveOutcome::SetScore(*play, *status->Chart, scoreType);
  LiveOutcome::SetCombo(*play, *status->Chart, comboType);
  SoundManager::Instance().StopBGM();
  co_await Delay(1);
  auto result = LiveStageNetworkManager::CreateResultParam(status->PlayId, *play, false);
  auto parameter = LiveStageNetworkManager::CreateLoadParameter(*play);
  NextSceneParam = parameter;
  if (situation == LiveSituation::Vslive || situation == LiveSituation::VsliveBlitz) parameter->ParamCreator = [result] { return result; };
  else NextSceneParam = co_await LiveStageNetworkManager().SendLiveResultAsync(result, parameter);
}

Task<> GachaVirtualScene::SimulateAsync(SceneParameter) {
  using namespace ovo::Gacha;
  auto reply = co_await FetchAsync<NetworkModel::ResGachaTop>();
  if (!reply) co_return;
  for (auto& offered : reply->gachaList) {
    GachaModel gacha(offered, reply->resourceList);
    auto products = gacha.GetGachaProductModels(false);
    if (gacha.GachaType != GachaType::Normal || products.empty()) continue;
    auto most = SequenceExtension::MaxIndex(products, &GachaProductModel::DrawCount);
    GachaDrawModel draw(gacha, products[most], 1);
    draw.SetResultBgmName(std::string(BgmIDExtension::GetBgmName(BgmID::MyPage)));
    co_return co_await DrawGachaUseCase::StartGachaAsync(std::move(draw));
  }
}

Task<> EventTopVirtualScene::SimulateAsync(SceneParameter) {
  auto& event = EventDataStore::Instance();
  if (!co_await ovo::Network::EventNetworkService::ConnectEventTopAsync(event.EventId(), true)) co_return;
  NextSceneParam =
    std::make_shared<ovo::Event::EventAwardSceneLoadParameter>(event.EventId(), event.EventType(), EventAwardSceneType::Ranking, "");
}

// ---- the way through them

static std::unique_ptr<VirtualSceneBase> Make(VirtualScene scene) {
  switch (scene) {
    case VirtualScene::Title: return std::make_unique<TitleVirtualScene>();
    case VirtualScene::SongSelect: return std::make_unique<SongSelectVirtualScene>();
    case VirtualScene::GuestSelect: return std::make_unique<GuestSelectVirtualScene>();
    case VirtualScene::LiveStageUnitSelect: return std::make_unique<LiveStageUnitSelectVirtualScene>();
    case VirtualScene::LiveStageMain: return std::make_unique<LiveStageMainVirtualScene>();
    case VirtualScene::Gacha: return std::make_unique<GachaVirtualScene>();
    case VirtualScene::EventTop: return std::make_unique<EventTopVirtualScene>();
  }
  throw std::runtime_error("there is no such virtual scene");
}

const std::vector<VirtualSceneSetting>* DebugStarterSetting::TryGet(::Scene scene) const {
  auto found = settings.find(std::string(NameOf(scene)));
  return found == settings.end() ? nullptr : &found->second;
}

Scene DebugStarterSetting::GetTargetScene(::Scene scene) const {
  auto name = std::string(NameOf(scene));
  for (size_t steps = 0; sceneAlias.contains(name); name = sceneAlias.at(name))
    if (++steps > sceneAlias.size()) throw std::runtime_error("the aliases of " + name + " lead in a circle");
  return ParseEnum<::Scene>(name).value_or(scene);
}

Task<std::optional<SceneParameter>> Simulation::PassThroughAsync(Scene scene) {
  auto text = Engine::Files::ReadText("src/debug/simulations.json");
  auto setting = text ? Json::Parse<DebugStarterSetting>(*text) : std::nullopt;
  auto steps = setting ? setting->TryGet(setting->GetTargetScene(scene)) : nullptr;
  if (!steps) co_return std::nullopt;
  SceneParameter parameter;
  for (auto& [kind, parameters] : std::vector(*steps)) {
    auto virtualScene = Make(kind);
    virtualScene->Initialize(parameters);
    co_await virtualScene->SimulateAsync(parameter);
    parameter = virtualScene->NextSceneParam;
    virtualScene->Dispose();
  }
  co_return parameter;
}

DEFINE_COMPONENT(LiveStageConnectNormalVirtual)
AT_START { Hooks::passThroughTo = Simulation::PassThroughAsync; }
