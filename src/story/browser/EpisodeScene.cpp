/*
 * Browses the story one layer at a time, with a trail, a list, a portrait and a background for the
 * layer now chosen. LoadAsync syncs the scenarios, builds the shared model and walks down to the
 * layer asked for; drawing waits for OnEntered. From then on a tap or the back action changes the
 * model first and then calls RenderLayerAsync, which reads the chosen layer from it. The header's
 * stack and the chosen layer have to move together, which is what NextLayer and BackLayer are for.
 */
#include "EpisodeScene.h"
#include "EpisodeDataPopup.h"
#include "cards/CardMaster.h"
#include "cards/CharacterMaster.h"
#include "foundation/SceneManager.h"
#include "foundation/text/StringExtension.h"
#include "net/messages/Message.h"
#include "player/Player.h"
#include "storage/download/DownloadModel.h"
#include "storage/resources/ResourceManager.h"
#include "story/data/ScenarioRequests.h"
#include "story/player/AdvUseCase.h"

namespace ovo::Episode {

// ---- where the player is

EpisodeSceneHeaderModel::EpisodeSceneHeaderModel(EpisodeSceneType type, LayerModel first) {
  HeaderText = type == EpisodeSceneType::Character ? "キャラ検索"
    : type == EpisodeSceneType::None               ? "エピソード"
                                                   : EpisodeCategoryExtension::GetName(EpisodeCategoryExtension::GetCategory(type));
  AddStack(std::move(first));
}

void EpisodeSceneHeaderModel::AddStack(LayerModel layer) {
  stack.push_back(std::move(layer));
  Update();
}

void EpisodeSceneHeaderModel::RemoveStack() {
  if (!stack.empty()) stack.pop_back();
  Update();
}

// Rebuilt from the whole stack each time. A layer that stays out of the trail still has its place
// on the stack, so RemoveStack pops the right one.
void EpisodeSceneHeaderModel::Update() {
  SubHeaderText.clear();
  for (auto& layer : stack)
    if (!layer->IgnoreBreadCrumbs()) SubHeaderText += (SubHeaderText.empty() ? "" : " > ") + layer->LayerTitle();
}

void EpisodeSceneModel::NextLayer(LayerModel layer) {
  HeaderModel.AddStack(layer);
  PrevScenarioLayerModel = nullptr;
  selected = std::move(layer);
}

// Pops one entry only, so the layer given has to be the one directly above the chosen one.
void EpisodeSceneModel::BackLayer(LayerModel layer) {
  HeaderModel.RemoveStack();
  PrevScenarioLayerModel = std::exchange(selected, std::move(layer));
}

static EpisodeSceneType TypeOf(const LayerModel& layer) {
  auto parent = dynamic_cast<const ScenarioParentLayerModel*>(layer.get());
  return parent ? EpisodeCategoryExtension::GetSceneType(parent->ScenarioLayerMaster.Category, EpisodeSceneType::Main)
                : EpisodeSceneType::Main;
}

// The model starts at the outermost layer, the last of the parent list; LoadAsync goes down the
// rest. A type of None is worked out from the layer. Without a campaign table the server is asked,
// and if no reply comes the table is empty, but not null.
Task<std::shared_ptr<EpisodeSceneModel>> EpisodeSceneModelCreator::CreateAsync(const EpisodeSceneLoadParameter& parameter) {
  auto first = parameter.FirstSelectedScenarioLayerModel;
  auto type = parameter.SceneType == EpisodeSceneType::None ? TypeOf(first) : parameter.SceneType;
  auto campaign = parameter.CampaignScenarioIdsTable;
  if (!campaign) {
    auto ids = std::make_shared<std::set<int64_t>>();
    if (auto reply = co_await Network::ScenarioNetworkService::ConnectMainAsync())
      ids->insert(reply->campaignScenarioIds.begin(), reply->campaignScenarioIds.end());
    campaign = ids;
  }
  co_return std::make_shared<EpisodeSceneModel>(type, ILayerModelExtension::GetParentScenarioLayerModelList(first).back(), campaign);
}

// ---- what is seen beside the list

void EpisodeHeaderView::Render(const EpisodeSceneHeaderModel& model) {
  headerText->SetText(model.HeaderText);
  subHeaderObject->SetActive(model.HasSubHeaderText());
  subHeaderText->SetText(model.SubHeaderText);
}

// Each call takes a number, and after the loads only the newest may draw; otherwise a slow picture
// of a layer already left would replace the present one. The number goes up before the early
// return, so a layer without a picture also voids a load still running.
Task<> CharacterImagePresenter::RenderAsync(LayerModel layer, std::string place) {
  int mine = ++request;
  idol->Host().SetActive(false);
  const CardMaster* card = nullptr;
  std::string name;
  if (auto shown = dynamic_cast<const CharacterLayerModel*>(layer.get())) {
    auto character = CharacterMaster::GetByPK(shown->CharacterId);
    card = character ? CardMaster::GetByPK(character->CharaNormalImageId) : nullptr;
    if (card) name = card->GetStandUpIllustFileName();
  } else if (auto parent = dynamic_cast<const ScenarioParentLayerModel*>(layer.get())) {
    name = parent->ScenarioLayerMaster.CharacterImgPath;
    // A parent layer names only a file, so the card is sought by it. If no card has it, the file
    // name is passed where the character's id would go.
    card = CardMaster::Find([&](auto& row) { return row.GetStandUpIllustFileName() == name; });
  }
  if (name.empty()) co_return;
  auto& resources = ResourceManager::Instance();
  auto picture = co_await resources.LoadTextureAsync(name);
  auto surroundings = place.empty() ? nullptr : co_await resources.LoadTextureAsync(std::move(place), {.useDummy = false});
  if (mine != request) co_return;
  if (card) idol->SetPicture(std::move(picture), name, card->CharacterId);
  else idol->SetPicture(std::move(picture), name, name);
  idol->StandIn(surroundings, {}, -0.24f);
  idol->Host().SetActive(true);
}

// ---- the scene

Task<> EpisodeScene::LoadAsync() {
  if (!co_await SyncScenarioUseCase::SyncScenarioAsync()) throw Orrery::Network::CompleteException();
  auto parameter = SceneManager::Instance().LoadParameter<EpisodeSceneLoadParameter>();
  if (!parameter || !parameter->FirstSelectedScenarioLayerModel) throw std::runtime_error("the story has no such place");
  model = co_await EpisodeSceneModelCreator::CreateAsync(*parameter);
  firstPickup = parameter->FirstPickupScenarioLayerModel;
  // The way back leads up the same way.
  auto way = ILayerModelExtension::GetParentScenarioLayerModelList(parameter->FirstSelectedScenarioLayerModel);
  // With three layers i starts at 2 and the body sees 1, then 0; entry 2 is already the model's
  // first. With a single layer there is nothing to descend.
  for (size_t i = way.size() - 1; i-- > 0;) Descend(way[i]);

  layerList->OnSelectLayer().Subscribe(*this, [this](auto& layer) { Forget(SelectAsync(layer)); });
  layerList->OnRelease().Subscribe(*this, [this] { MakeList(nullptr); });
  bulkDownloadButton->Clicked().Subscribe(*this, [this] { Forget(DownloadAllAsync()); });
  bulkReductionButton->Clicked().Subscribe(
    *this, [this] { Forget(ShowBulkReductionEpisodeResourcePopupUseCase::ShowAsync(model->SelectedScenarioLayerModel())); });
  unreadFilterToggle->onValueChanged.Add(*this, [this](bool isOn) {
    model->IsActiveUnreadFilter = isOn;
    MakeList(nullptr);
  });
}

// Exchanged for null, so the episode asked for is picked out on the first entry only.
void EpisodeScene::OnEntered() { Forget(RenderLayerAsync(std::exchange(firstPickup, nullptr))); }

// The layer above is captured before NextLayer replaces it, so each descent knows its own way
// back. Until loading is done the back action changes the model only, and OnEntered draws the
// result.
void EpisodeScene::Descend(LayerModel layer) {
  returner->SetBackAction([this, before = model->SelectedScenarioLayerModel()] {
    model->BackLayer(before);
    if (DidFinishLoad()) Forget(RenderLayerAsync(model->PrevScenarioLayerModel));
  });
  model->NextLayer(std::move(layer));
}

Task<> EpisodeScene::SelectAsync(LayerModel layer) {
  auto episode = dynamic_cast<const ScenarioLayerModel*>(layer.get());
  if (!episode) {
    Descend(std::move(layer));
    co_return co_await RenderLayerAsync(nullptr);
  }
  auto offer = co_await Adv::AdvUseCase::OfferListedAsync(episode->ScenarioMaster);
  // Drawn again only if the episode was played and this scene is still the current one. The
  // episode goes along as the pickup, so the list begins at it.
  if (offer == Adv::AdvUseCase::Offer::Played && SceneManager::Instance().IsCurrentScene(Scene::Episode)) co_await RenderLayerAsync(layer);
}

void EpisodeScene::MakeList(const LayerModel& pickup) {
  Forget(layerList->MakeListAsync({*model, model->SelectedScenarioLayerModel(), pickup}));
  auto key = ItemID::EpisodeKeyId;
  ownKeyNum->Render({RewardType::Item, static_cast<int64_t>(key), Player::Instance().GetItemNum(key), false, true});
}

Task<> EpisodeScene::RenderLayerAsync(LayerModel pickup) {
  auto layer = model->SelectedScenarioLayerModel();
  headerView->Render(model->HeaderModel);
  MakeList(pickup);
  std::string place;
  if (dynamic_cast<const CharacterLayerModel*>(layer.get())) place = EpisodeSceneModel::CharacterSearchBackgroundFileName;
  else if (auto parent = dynamic_cast<const ScenarioParentLayerModel*>(layer.get())) place = parent->ScenarioLayerMaster.BgImgPath;
  Forget(characterImage->RenderAsync(layer, place));
  co_await background->RenderAsync(place);
}

Task<> EpisodeScene::DownloadAllAsync() {
  auto answer = co_await ShowBulkDownloadEpisodeResourcePopupUseCase::ShowAsync(model->SelectedScenarioLayerModel());
  if (answer.Files.empty()) co_return;
  auto& scenes = SceneManager::Instance();
  // Stored before leaving, so that the return leads to the layer now chosen. This parameter
  // carries no campaign table, so CreateAsync asks the server for it again.
  scenes.ChangeBackParameter(std::make_shared<EpisodeSceneLoadParameter>(*model));
  scenes.LoadScene(Scene::Download, std::make_shared<DownloadSceneLoadParameter>(std::move(answer.Files), answer.Size));
}

DEFINE_COMPONENT(EpisodeHeaderView)
DEFINE_COMPONENT(CharacterImagePresenter)
DEFINE_COMPONENT(EpisodeScene)

}
