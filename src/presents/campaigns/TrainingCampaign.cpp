/*
 * Turns the server's training campaigns into models and shows them as a few signs on a screen and
 * as a full list in a popup. The sign list keeps every model it is given but draws only the first
 * ones; a tap on any sign opens the popup with them all. The time left is worked out when a model
 * is made, so signs and popup tell the same time until new models come.
 */
#include "TrainingCampaign.h"
#include "foundation/TimeUtility.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

namespace ovo {

TrainingCampaignModel::TrainingCampaignModel(const NetworkModel::TrainingCampaignNetworkModel& networkModel)
  : IconImagePath(networkModel.imagePath),
    EndTime(networkModel.endTime),
    CampaignName(networkModel.name),
    CampaignDescription(networkModel.description),
    RemainingTime(EndTime - Orrery::Common::Utility::GetUnixTime()) {}

std::string TrainingCampaignModel::GetEndTimeMessage() const {
  // A campaign already over counts as zero, not as a negative time.
  return "あと" + TimeUtility::SecondsToTimeString(std::max<int64_t>(RemainingTime, 0), TimeFormatType::SingleDaysHoursMinutesJapanese);
}

std::vector<TrainingCampaignModel> TrainingCampaignModel::ListOf(const std::vector<NetworkModel::TrainingCampaignNetworkModel>& campaigns) {
  return {campaigns.begin(), campaigns.end()};
}

// ---- the signs

Task<> Component::TrainingCampaignIconView::RenderAsync(TrainingCampaignModel model) {
  // Signs are used again, so two loads can overlap: if a second call has raised request to 2, the
  // first, holding 1, gives up and cannot put its older picture over the newer one.
  int own = ++request;
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(model.IconImagePath);
  if (own != request) co_return;
  iconImage->SetTexture(std::move(texture));
  campaignEndTimeText->SetText(model.GetEndTimeMessage());
  Host().SetActive(true);
}

void Component::TrainingCampaignIconList::MakeList(std::vector<TrainingCampaignModel> newModels) {
  models = std::move(newModels);
  for (auto& view : iconViewList) view->Host().SetActive(false);
  auto count = std::min(models.size(), static_cast<size_t>(maxDisplayedIconCount));
  // With five campaigns and a limit of three, three signs are drawn and the popup still lists
  // five.
  for (size_t i = 0; i < count; ++i) {
    if (i == iconViewList.size()) {
      iconViewList.push_back(iconViewBase->Host().Clone(&Host())->Get<TrainingCampaignIconView>());
      // Subscribed once for each clone; models is read at the tap, so a sign used again opens the
      // latest list.
      iconViewList.back()->OnTappedIconButton().Subscribe(*this, [this] { Forget(TrainingCampaignPopup::ShowAsync(models)); });
    }
    Forget(iconViewList[i]->RenderAsync(models[i]));
  }
}

// ---- all about them

void TrainingCampaignListNode::render(IFlexibleSizeListData& data) {
  // Relies on SetData, which puts only this type into the list.
  auto& model = static_cast<TrainingCampaignListData&>(data).Model;
  campaignNameText->SetText(model.CampaignName);
  campaignDescriptionText->SetText(model.CampaignDescription);
  campaignEndTimeText->SetText(model.GetEndTimeMessage());
  ResourceManager::Instance().LoadTexture(*iconImage, model.IconImagePath);
}

}

void TrainingCampaignPopup::SetData(const std::vector<ovo::TrainingCampaignModel>& models) {
  std::vector<std::shared_ptr<ovo::TrainingCampaignListData>> items;
  for (auto& model : models) items.push_back(std::make_shared<ovo::TrainingCampaignListData>(model));
  scrollList->MakeList(std::move(items));
}

Task<> TrainingCampaignPopup::ShowAsync(std::vector<ovo::TrainingCampaignModel> models) {
  auto popup = co_await PopupCreator::CreatePopupAsync<TrainingCampaignPopup>();
  popup->SetData(models);
  co_await popup->ShowAsync();
}

DEFINE_COMPONENT(ovo::Component::TrainingCampaignIconView)
DEFINE_COMPONENT(ovo::Component::TrainingCampaignIconList)
DEFINE_COMPONENT(ovo::TrainingCampaignListNode)
DEFINE_COMPONENT(TrainingCampaignPopup)
