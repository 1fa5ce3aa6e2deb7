/*
 * Turns the children of a story layer into rows, draws them and handles taps.
 * EpisodeLayerListModel filters the children and wraps each in row data, whose state is worked out
 * once at construction from the master tables and the player's records. The presenter only reads
 * that data. A tap on an open row is published as a selection, while a tap on a locked one leads
 * to its release conditions; a successful release is published separately, and the rows already
 * built do not change by themselves.
 */
#include "EpisodeLayerList.h"
#include "EpisodeDetailPopup.h"
#include "EpisodeScene.h"
#include "cards/CardMaster.h"
#include "foundation/InputBlocker.h"
#include "map/Hooks.h"
#include "storage/resources/ResourceManager.h"
#include "story/data/ScenarioRequests.h"

namespace ovo::Episode {

using namespace Component::Animation::Tweener;

// ---- what an entry shows

// An episode that opens with a card's affection is known by that card.
static std::string CardIconOf(const ScenarioMaster& episode) {
  // An episode with a picture of its own gets no card icon, unless that picture is a character
  // image. The empty result lets ShowPictures fall through to the other images.
  if (!episode.ImgPath.empty() && !episode.IsCharaImage()) return {};
  auto condition = ReleaseConditionMaster::GetByPK(ReleaseType::Scenario, episode.ScenarioId);
  if (!condition || condition->ConditionType != ConditionType::IntimateMax) return {};
  auto card = CardMaster::GetByPK(condition->ConditionId);
  return card ? card->GetCardFaceFileName() : "";
}

// By an idol one also comes to episodes whose part of the story is still closed.
static LayerModel ClosedLayerAbove(const ScenarioLayerModel& episode) {
  // Gives the first closed layer in the order of the parent list, and null when none is closed.
  // Parents of other kinds have no opened state here and are passed over.
  for (auto& layer : ILayerModelExtension::GetParentScenarioLayerModelList(episode.ParentLayerModel()))
    if (auto parent = dynamic_cast<const ScenarioParentLayerModel*>(layer.get());
      parent && !UserScenarioLayerModelService::IsOpened(*parent))
      return layer;
  return nullptr;
}
// New means opened, not yet read, and with no closed layer above. An episode without a saved state
// or a master row is not new.
static bool IsNew(int64_t scenarioId) {
  auto state = ScenarioRepository::Instance().GetByScenarioId(scenarioId);
  auto master = ScenarioMaster::GetByPK(scenarioId);
  return state && state->IsOpening && !state->HasRead && master && !ClosedLayerAbove(ScenarioLayerModel(*master));
}

static EpisodeNodeData DataOf(const ILayerModel& layer, const std::set<int64_t>& campaign) {
  EpisodeNodeData data{.Title = layer.LayerTitle(), .Subtitle = layer.LayerSubTitle()};
  // A layer counts as part of the campaign as soon as one episode below it does; for an episode
  // the value is replaced by a check of its own id.
  data.IsCampaign = std::ranges::any_of(layer.AllChildScenarioIdList(), [&](int64_t id) { return campaign.contains(id); });
  if (auto episode = dynamic_cast<const ScenarioLayerModel*>(&layer)) {
    auto& master = episode->ScenarioMaster;
    auto state = ScenarioRepository::Instance().GetByScenarioId(master.ScenarioId);
    // A bookmark skips the check of the layers above, so a story already begun stays open even
    // where its layer is closed.
    data.IsOpened = state && state->IsOpening && (dynamic_cast<const BookmarkLayerModel*>(episode) || !ClosedLayerAbove(*episode));
    data.IsCampaign = campaign.contains(master.ScenarioId);
    data.ThumbnailImageName = master.ImgPath;
    data.CardIconImageName = CardIconOf(master);
  } else if (auto idol = dynamic_cast<const CharacterLayerModel*>(&layer)) {
    data.IsOpened = true;
    // IsMainCharacter is optional: without a value no button image is set, with false the shared
    // image is used, and with true the idol's own, such as btn_chara_ep_007.png for id 7.
    if (idol->IsMainCharacter)
      data.ButtonImageName = *idol->IsMainCharacter ? Format("btn_chara_ep_{0:D3}.png", idol->CharacterId) : "btn_search_ep_another.png";
  } else if (auto parent = dynamic_cast<const ScenarioParentLayerModel*>(&layer)) {
    data.IsOpened = UserScenarioLayerModelService::IsOpened(*parent);
    data.ButtonImageName = parent->ScenarioLayerMaster.BtnImgPath;
    data.ThumbnailImageName = parent->ScenarioLayerMaster.ImgPath;
  }
  return data;
}

// NodeData and IsExistNew are computed from the ScenarioLayerModel member, not from the moved
// parameter, so that member must stay declared first.
EpisodeLayerNodeListData::EpisodeLayerNodeListData(LayerModel layer, const std::set<int64_t>& campaign)
  : ScenarioLayerModel(std::move(layer)),
    NodeData(DataOf(*ScenarioLayerModel, campaign)),
    IsExistNew(std::ranges::any_of(ScenarioLayerModel->AllChildScenarioIdList(), IsNew)) {}

// ---- a layer's list

static bool IsSame(const LayerModel& a, const LayerModel& b) {
  auto episode = dynamic_cast<const ScenarioLayerModel*>(a.get()), otherEpisode = dynamic_cast<const ScenarioLayerModel*>(b.get());
  // An episode matches only another episode with the same id, and never a layer. Layers need both
  // category and id to match.
  if (episode || otherEpisode)
    return episode && otherEpisode && episode->ScenarioMaster.ScenarioId == otherEpisode->ScenarioMaster.ScenarioId;
  auto layer = dynamic_cast<const ScenarioParentLayerModel*>(a.get()), other = dynamic_cast<const ScenarioParentLayerModel*>(b.get());
  return layer && other && layer->ScenarioLayerMaster.Category == other->ScenarioLayerMaster.Category &&
    layer->ScenarioLayerMaster.LayerId == other->ScenarioLayerMaster.LayerId;
}

EpisodeLayerListModel::EpisodeLayerListModel(const EpisodeSceneModel& scene, const LayerModel& layer, const LayerModel& pickup)
  : NoElementsMessageId(scene.IsActiveUnreadFilter ? MessageID::NoUnreadEpisodes : MessageID::NoShowableEpisodes) {
  for (auto& child : layer->ChildLayerModelList()) {
    // Entries without any episode below them are left out, whatever the filter says.
    if (child->AllChildScenarioIdList().empty()) continue;
    auto data = std::make_shared<EpisodeLayerNodeListData>(child, *scene.CampaignScenarioIdTable);
    if (!scene.IsActiveUnreadFilter || data->IsExistNew) DataList.push_back(std::move(data));
  }
  // An idol's layers are never gone back to as entries.
  if (!pickup || scene.IsActiveUnreadFilter || dynamic_cast<const CharacterLayerModel*>(pickup.get())) return;
  // The early return leaves PickupIndex at 0. From here on a miss gives −1, which MakeListAsync
  // raises to 0, so both cases start at the top.
  auto found = std::ranges::find_if(DataList, [&](auto& data) { return IsSame(data->ScenarioLayerModel, pickup); });
  PickupIndex = found == DataList.end() ? -1 : static_cast<int>(found - DataList.begin());
}

// ---- a row

void EpisodeLayerNodeView::Render(const EpisodeNodeData& data, const std::string& imageName) {
  titleText->SetText(data.Title);
  if (subtitleText) subtitleText->SetText(data.Subtitle);
  ResourceManager::Instance().LoadTexture(*image, imageName);
}

void EpisodeLayerNodePresenter::onCreate() {
  infoButton->Clicked().Subscribe(*this, [this] {
    // The row data is looked up at the time of the tap, so the button follows whatever entry the
    // node holds then.
    if (auto row = Data<EpisodeLayerNodeListData>())
      if (auto episode = dynamic_cast<const ScenarioLayerModel*>(row->ScenarioLayerModel.get()))
        Forget(ShowEpisodeDetailPopupUseCase::ShowAsync(episode->ScenarioMaster));
  });
}

void EpisodeLayerNodePresenter::ShowPictures(const EpisodeNodeData& data) {
  // All three views are hidden first so that no picture stays from the entry shown before. Card
  // icon, button image and thumbnail are then tried in that order: a layer with both a button
  // image and a thumbnail shows the button image.
  for (auto& view : {imageButtonView, thumbnailView, cardIconView}) view->Host().SetActive(false);
  auto show = [&](EpisodeLayerNodeView& view, const std::string& image) {
    view.Host().SetActive(true);
    view.Render(data, image);
  };
  if (!data.CardIconImageName.empty()) show(*cardIconView, data.CardIconImageName);
  else if (!data.ButtonImageName.empty()) show(*imageButtonView, data.ButtonImageName);
  else if (!data.ThumbnailImageName.empty()) show(*thumbnailView, data.ThumbnailImageName);
}

void EpisodeLayerNodePresenter::UpdateData() {
  // Stops the balloons of the previous entry and renews the source for the new ones. This comes
  // before the null check, so a node without data stops shaking too.
  shaking.Cancel();
  shaking.Renew();
  auto row = Data<EpisodeLayerNodeListData>();
  if (!row) return;
  auto& data = row->NodeData;
  auto episode = dynamic_cast<const ScenarioLayerModel*>(row->ScenarioLayerModel.get());
  auto bookmark = dynamic_cast<const BookmarkLayerModel*>(episode);
  ShowPictures(data);
  infoButton->Host().SetActive(episode);
  savedDateObject->SetActive(bookmark);
  if (bookmark) savedDateText->SetText(bookmark->SavedDateString);
  bookmarkIcon->SetActive(episode && !bookmark && episode->IsExistsBookmark());
  // IsLocked is false for campaign entries, so an unopened campaign episode has no lock and can be
  // selected, yet it gets no new balloon, which needs IsOpened.
  lockIcon->SetActive(!bookmark && data.IsLocked());
  for (auto& [balloon, isShown] : {std::pair{campaignBalloon, data.IsCampaign}, {newBalloon, data.IsOpened && row->IsExistNew}}) {
    balloon->SetActive(isShown && !bookmark);
    if (isShown && !bookmark)
      TweenerShakeAnimator::PlayAnimationAsync(*balloon, TweenerShakeAnimationModelPreset::BalloonShakeAnimationModel, shaking.Token());
  }
}

// ---- the list

void EpisodeLayerScrollList::Initialize() {
  ScrollList::Initialize();
  AddNodeTapEvent([this](int index) { Select(index); });
}

Task<> EpisodeLayerScrollList::MakeListAsync(EpisodeLayerListModel model) {
  InputBlock block;
  SetNoElementsMessage(model.NoElementsMessageId);
  // The input block is held until the wait below is over, so a tap cannot land while the list is
  // appearing.
  MakeList(model.DataList, std::max(0, model.PickupIndex));
  co_await Delay(listAnimationWaitSec);
}

void EpisodeLayerScrollList::Select(int index) {
  auto row = dynamic_cast<EpisodeLayerNodeListData*>(context().GetData(index));
  if (!row) return;
  if (row->NodeData.IsLocked()) Forget(ReleaseAsync(row->ScenarioLayerModel));
  else selected.Publish(row->ScenarioLayerModel);
}

// The layer is taken by value, which keeps it alive over the waits while the raw episode pointer
// is in use.
Task<> EpisodeLayerScrollList::ReleaseAsync(LayerModel layer) {
  auto episode = dynamic_cast<const ScenarioLayerModel*>(layer.get());
  // For an episode a closed layer above comes first, even if the episode itself is open. Its
  // conditions are only shown; nothing is released on this path.
  auto closed = episode ? ClosedLayerAbove(*episode) : layer;
  if (auto parent = dynamic_cast<const ScenarioParentLayerModel*>(closed.get())) {
    auto id = ScenarioLayerUtility::GetLayerUniqueId(parent->ScenarioLayerMaster);
    co_await Hooks::showReleaseConditions(ReleaseType::ScenarioLayer, static_cast<int32_t>(id));
    co_return;
  }
  if (!episode) co_return;
  int32_t id = episode->ScenarioMaster.ScenarioId;
  // The request is sent only if the conditions dialog returns true, and released is published only
  // if the request succeeds too.
  if (co_await Hooks::showReleaseConditions(ReleaseType::Scenario, id) && co_await Network::ScenarioNetworkService::ConnectReleaseAsync(id))
    released.Publish();
}

void EpisodeLayerScrollList::dispose() {
  ScrollList::dispose();
  selected.Complete();
  released.Complete();
}

DEFINE_COMPONENT(EpisodeLayerNodeView)
DEFINE_COMPONENT(EpisodeLayerNodePresenter)
DEFINE_COMPONENT(EpisodeLayerScrollList)

}
