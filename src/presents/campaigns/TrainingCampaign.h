/*
 * Declares the model of a training campaign, the signs that stand for it on a screen and the popup
 * with its list. A screen hands its models to MakeList, and the signs pass them on to the popup
 * when tapped. There each model is wrapped as list data, which a list node draws as one row.
 * Models are copied on the way, so the popup does not depend on the screen's list staying
 * unchanged.
 */
#pragma once
// Campaigns for a limited time, as song select and the battle stage show them: a few signs, and all about them in a popup.
//
//   if (!reply.trainingCampaignList.empty()) campaigns->MakeList(ovo::TrainingCampaignModel::ListOf(reply.trainingCampaignList));
#include "net/messages/EventInfo.h"
#include "ui/lists/FlexibleSizeScrollList.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/LoopTexts.h"

namespace ovo {

struct TrainingCampaignModel {
  explicit TrainingCampaignModel(const NetworkModel::TrainingCampaignNetworkModel& networkModel);
  std::string IconImagePath;
  // Has to stay declared above RemainingTime: members are initialised in this order, and that one
  // is computed from this.
  int64_t EndTime;
  std::string CampaignName, CampaignDescription;
  int64_t RemainingTime;                        // seconds, when it was made
  // Works from RemainingTime as stored, so calling it again later gives the same text.
  std::string GetEndTimeMessage() const;
  static std::vector<TrainingCampaignModel> ListOf(const std::vector<NetworkModel::TrainingCampaignNetworkModel>& campaigns);
};

namespace Component {

class TrainingCampaignIconView : public Engine::Component {
  DECLARE_COMPONENT(TrainingCampaignIconView, Engine::Component)
  FIELD(iconImage, Ref<RawImage>);
  FIELD(iconButton, Ref<Button>);
  FIELD(campaignEndTimeText, Ref<Text>);
  RECORD_END
public:
  Task<> RenderAsync(TrainingCampaignModel model);               // is seen when its picture is there
  Stream<> OnTappedIconButton() { return iconButton->Clicked(); }

private:
  // Counts the calls of RenderAsync; one that finds a higher number after its wait has been
  // overtaken.
  int request = 0;
};

class TrainingCampaignIconList : public Engine::Component {
  DECLARE_COMPONENT(TrainingCampaignIconList, Engine::Component)
  FIELD(maxDisplayedIconCount, int) = 3;
  FIELD(iconViewBase, Ref<TrainingCampaignIconView>);
  RECORD_END
public:
  // Replaces the earlier list and reuses its signs.
  void MakeList(std::vector<TrainingCampaignModel> newModels);

private:
  std::vector<TrainingCampaignModel> models;
  // Only grows, up to the most signs ever drawn at once; those not needed are hidden.
  std::vector<Ref<TrainingCampaignIconView>> iconViewList;
};

}

// Carries a model through the list, which knows its items only as IFlexibleSizeListData.
struct TrainingCampaignListData : IFlexibleSizeListData {
  explicit TrainingCampaignListData(TrainingCampaignModel model) : Model(std::move(model)) {}
  TrainingCampaignModel Model;
  // The same for each row, however long the description.
  float NodeSize() const override { return 98; }
};

class TrainingCampaignListNode : public ovo::Component::FlexibleSizeScrollListNodeBase {
  DECLARE_COMPONENT(TrainingCampaignListNode, ovo::Component::FlexibleSizeScrollListNodeBase)
  FIELD(iconImage, Ref<RawImage>);
  FIELD(campaignNameText, Ref<StreamingText>);
  FIELD(campaignDescriptionText, Ref<Text>);
  FIELD(campaignEndTimeText, Ref<Text>);
  RECORD_END
protected:
  void render(IFlexibleSizeListData& data) override;
};

}

class TrainingCampaignPopup : public PopupBase<TrainingCampaignPopup> {
  DECLARE_COMPONENT(TrainingCampaignPopup, PopupBase<TrainingCampaignPopup>)
  FIELD(scrollList, Ref<ovo::Component::FlexibleSizeScrollList>);
  RECORD_END
public:
  void SetData(const std::vector<ovo::TrainingCampaignModel>& models);
  // Creates, fills and shows the popup. The using declaration is needed beside it, as this name
  // alone would hide the base's ShowAsync, which is called at the end.
  static Task<> ShowAsync(std::vector<ovo::TrainingCampaignModel> models);
  using PopupBase::ShowAsync;
};
