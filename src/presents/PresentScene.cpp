#include "foundation/TimeUtility.h"
#include "net/SceneRequest.h"
#include "net/messages/Present.h"
#include "player/RewardPopups.h"
#include "ui/lists/ScrollList.h"
#include "ui/widgets/TabListSceneBase.h"

namespace Presents {

struct PresentData : IFlexibleSizeListData {
  explicit PresentData(const NetworkModel::UserPresent& present)
    : Id(present.userPresentId), Reward(present.presentType, present.presentId, present.presentNum), Note(present.message) {}
  explicit PresentData(const NetworkModel::InterimPresent& present) : PresentData(static_cast<const NetworkModel::UserPresent&>(present)) {
    Note = TimeUtility::UnixTimeToDateString(present.receiveDeadline, DateFormatType::WithoutYearAndSeconds, true) + "　" + Note;
  }
  int64_t Id;
  RewardData Reward;
  std::string Note;
};

using Box = std::vector<std::shared_ptr<PresentData>>;
template<class T> Box BoxOf(const std::vector<T>& presents) {
  Box box;
  for (auto& present : presents) box.push_back(std::make_shared<PresentData>(present));
  return box;
}

class PresentNode : public ScrollListNodeBase {
  COMPONENT(PresentNode, ScrollListNodeBase)
  FIELD(view, Ref<RewardItemView>);
  FIELD(note, Ref<Text>);
  FIELD(receive, Ref<Button>);
  RECORD_END
  void onCreate() override {
    receive->Clicked().Subscribe(*this, [this] { Context->OnTapped.Invoke(DataId); });
  }
  void UpdateData() override {
    view->SetData(Data<PresentData>()->Reward);
    note->SetText(Data<PresentData>()->Note);
  }
};

class PresentScene : public TabListSceneBase {
  COMPONENT(PresentScene, TabListSceneBase)
  FIELD(list, Ref<ovo::ScrollList>);
  FIELD(receiveAll, Ref<Button>);
  RECORD_END
  Task<> LoadAsync() override {
    list->AddNodeTapEvent([this](int index) { Forget(ReceiveAsync({Shown().at(index)})); });
    receiveAll->Clicked().Subscribe(*this, [this] { Forget(ReceiveAsync(Shown())); });
    co_await FetchAsync();
    co_await initialize(Row(boxes.size(), std::make_shared<TabListMenuData>()), 0);
  }
  void Activate(TabListMenuNode& node) override {
    TabListSceneBase::Activate(node);
    Show(0);
  }

  Task<> FetchAsync() {
    auto reply = co_await Ask<NetworkModel::ResPresentBox>();
    boxes = {BoxOf(reply.userPresentList), BoxOf(reply.interimPresentList)};
  }
  const Box& Shown() const { return boxes.at(menu->SelectedIndex); }
  void Show(float position) {
    list->MakeList(Shown(), 0, position);
    receiveAll->SetInteractable(!Shown().empty());
  }

  Task<> ReceiveAsync(Box chosen) {
    NetworkModel::ReqPresentResult asked{.sceneType = menu->SelectedIndex};
    for (auto& present : chosen) asked.userPresentId.push_back(present->Id);
    auto reply = co_await Ask<NetworkModel::ResPresentResult>(asked);
    if (reply.acquisition) reply.acquisition->ReceiveData();

    std::vector<RewardData> received;
    for (auto& present : chosen)
      if (std::ranges::count(reply.userPresentIdList, present->Id)) received.push_back(present->Reward);
    if (!received.empty() && reply.resultMessage.empty()) reply.resultMessage = MessageManager::GetMessage("PresentReceived"_text);
    co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(
      received, MessageManager::GetMessage(MessageID::ReceiveResult), reply.resultMessage);
    co_await FetchAsync();                       // what waited may have moved up
    Show(list->RectPosition());
  }

  std::array<Box, 2> boxes;                      // as the tabs stand
};

}
