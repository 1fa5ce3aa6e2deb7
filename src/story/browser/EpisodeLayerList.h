#pragma once
// The entries of one layer: further layers and episodes, each as its kind is shown. Also the list of what was left off.
#include "EpisodeTypes.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/ui/Button.h"
#include "ui/lists/ScrollList.h"
#include "ui/widgets/LoopTexts.h"

namespace ovo::Episode {

struct EpisodeNodeData {
  std::string Title, Subtitle;
  std::string ButtonImageName, ThumbnailImageName, CardIconImageName;          // the first of these three, from the last, is shown
  bool IsOpened = false, IsCampaign = false;
  bool IsLocked() const { return !IsOpened && !IsCampaign; }
};

struct EpisodeLayerNodeListData : IFlexibleSizeListData {
  EpisodeLayerNodeListData(LayerModel layer, const std::set<int64_t>& campaign);
  LayerModel ScenarioLayerModel;
  EpisodeNodeData NodeData;
  bool IsExistNew;                              // something below is open and not read
};
using EpisodeLayerNodeListDataRef = std::shared_ptr<EpisodeLayerNodeListData>;

class EpisodeSceneModel;
struct EpisodeLayerListModel {
  EpisodeLayerListModel(const EpisodeSceneModel& scene, const LayerModel& layer, const LayerModel& pickup);
  std::vector<EpisodeLayerNodeListDataRef> DataList;
  MessageID NoElementsMessageId;
  int PickupIndex = 0;                          // −1: it is not among them
};

// A picture that fills the row, or a small one beside the titles.
class EpisodeLayerNodeView : public Engine::Component {
  DECLARE_COMPONENT(EpisodeLayerNodeView, Component)
  FIELD(image, Ref<RawImage>);
  FIELD(titleText, Ref<StreamingText>);
  FIELD(subtitleText, OptionalRef<Text>);
  RECORD_END
public:
  void Render(const EpisodeNodeData& data, const std::string& imageName);
};

class EpisodeLayerNodePresenter : public ScrollListNodeBase {
  DECLARE_COMPONENT(EpisodeLayerNodePresenter, ScrollListNodeBase)
  FIELD(infoButton, Ref<Button>);
  FIELD(imageButtonView, Ref<EpisodeLayerNodeView>);
  FIELD(thumbnailView, Ref<EpisodeLayerNodeView>);
  FIELD(cardIconView, Ref<EpisodeLayerNodeView>);
  FIELD(campaignBalloon, Ref<Object>);
  FIELD(newBalloon, Ref<Object>);
  FIELD(lockIcon, Ref<Object>);
  FIELD(bookmarkIcon, Ref<Object>);
  FIELD(savedDateObject, Ref<Object>);
  FIELD(savedDateText, Ref<Text>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;
  void OnDestroy() override { shaking.Cancel(); }

private:
  void ShowPictures(const EpisodeNodeData& data);
  CancelSource shaking;
};

class EpisodeLayerScrollList : public ScrollList {
  DECLARE_COMPONENT(EpisodeLayerScrollList, ScrollList)
  FIELD(listAnimationWaitSec, float) = 0.2f;
  RECORD_END
public:
  Stream<LayerModel> OnSelectLayer() { return selected; }
  Stream<> OnRelease() { return released; }     // something that was locked
  void Initialize() override;
  Task<> MakeListAsync(EpisodeLayerListModel model);

protected:
  void dispose() override;

private:
  void Select(int index);
  Task<> ReleaseAsync(LayerModel layer);
  Subject<LayerModel> selected;
  Subject<> released;
};

}
