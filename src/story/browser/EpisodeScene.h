#pragma once
// One layer of the story at a time: down into what it holds, back up, and into an episode.
#include "EpisodeLayerList.h"
#include "device/characters/LivingIdol.h"
#include "foundation/NewReturner.h"
#include "foundation/SceneBase.h"
#include "shop/ResourceOwnNumPresenter.h"
#include "ui/widgets/BackgroundChanger.h"

namespace ovo::Episode {

// Where in the story the player is. The layers above are told as a trail: "灯台のうた > 第一幕".
class EpisodeSceneHeaderModel {
public:
  EpisodeSceneHeaderModel(EpisodeSceneType type, LayerModel first);
  std::string HeaderText, SubHeaderText;
  bool HasSubHeaderText() const { return !SubHeaderText.empty(); }
  void AddStack(LayerModel layer);
  void RemoveStack();

private:
  void Update();
  std::vector<LayerModel> stack;
};

class EpisodeSceneModel {
public:
  EpisodeSceneModel(EpisodeSceneType type, LayerModel first, CampaignScenarioIds campaign)
    : SceneType(type), HeaderModel(type, first), CampaignScenarioIdTable(std::move(campaign)), selected(std::move(first)) {}
  static constexpr std::string_view CharacterSearchBackgroundFileName = "bg_character_search.jpg";

  EpisodeSceneType SceneType;
  EpisodeSceneHeaderModel HeaderModel;
  CampaignScenarioIds CampaignScenarioIdTable;
  bool IsActiveUnreadFilter = false;
  LayerModel PrevScenarioLayerModel;            // just left by going up: the list begins there
  const LayerModel& SelectedScenarioLayerModel() const { return selected; }
  void NextLayer(LayerModel layer);
  void BackLayer(LayerModel layer);

private:
  LayerModel selected;
};

namespace EpisodeSceneModelCreator {
Task<std::shared_ptr<EpisodeSceneModel>> CreateAsync(const EpisodeSceneLoadParameter& parameter);
}

class EpisodeHeaderView : public Engine::Component {
  DECLARE_COMPONENT(EpisodeHeaderView, Component)
  FIELD(headerText, Ref<Text>);
  FIELD(subHeaderObject, Ref<Object>);
  FIELD(subHeaderText, Ref<StreamingText>);
  RECORD_END
public:
  void Render(const EpisodeSceneHeaderModel& model);
};

// Whom the layer is about stands beside its list, in the light of its place.
class CharacterImagePresenter : public Engine::Component {
  DECLARE_COMPONENT(CharacterImagePresenter, Component)
  FIELD(idol, Ref<LivingIdol>);
  RECORD_END
public:
  Task<> RenderAsync(LayerModel layer, std::string place);

private:
  int request = 0;
};

class EpisodeScene : public SceneBase {
  DECLARE_COMPONENT(EpisodeScene, SceneBase)
  FIELD(headerView, Ref<EpisodeHeaderView>);
  FIELD(ownKeyNum, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(bulkDownloadButton, Ref<Button>);
  FIELD(bulkReductionButton, Ref<Button>);
  FIELD(unreadFilterToggle, Ref<Toggle>);
  FIELD(layerList, Ref<EpisodeLayerScrollList>);
  FIELD(characterImage, Ref<CharacterImagePresenter>);
  FIELD(background, Ref<CommonBackgroundView>);
  FIELD(returner, Ref<NewReturner>);
  RECORD_END
protected:
  Task<> LoadAsync() override;
  void OnEntered() override;

private:
  void Descend(LayerModel layer);
  Task<> SelectAsync(LayerModel layer);
  Task<> RenderLayerAsync(LayerModel pickup);
  void MakeList(const LayerModel& pickup);
  Task<> DownloadAllAsync();
  std::shared_ptr<EpisodeSceneModel> model;
  LayerModel firstPickup;
};

}
