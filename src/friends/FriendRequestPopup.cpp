// After a live with somebody whom one would like to meet again.
#include "GuestModel.h"
#include "cards/CardIcon.h"
#include "live/result/Hooks.h"
#include "net/SceneRequest.h"
#include "net/TutorialManager.h"
#include "net/messages/Friend.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

class FriendRequestPopup : public PopupBase<FriendRequestPopup> {
  COMPONENT(FriendRequestPopup, PopupBase<FriendRequestPopup>)
  FIELD(cardIcon, Ref<CardIcon>);
  FIELD(guestName, Ref<Text>);
  FIELD(level, Ref<Text>);
  FIELD(info, Ref<Text>);
  FIELD(currentNum, Ref<Text>);
  FIELD(maxNum, Ref<Text>);
  FIELD(okButton, Ref<Button>);
  FIELD(fullColor, Color);                      // of a number of friends to which none can be added
  RECORD_END
public:
  static Task<> ShowAndWaitHideAsync(GuestModel guest) {
    auto popup = co_await PopupCreator::CreatePopupAsync<FriendRequestPopup>();
    popup->SetData(guest);
    co_await popup->ShowAndWaitHidePopupAsync();
  }

private:
  // In the tutorial somebody may be speaking over it.
  PopupBaseModel createPopupBaseModel() const override {
    return TutorialManager::Instance().InTutorial() ? PopupBaseModel{.OrderInLayer = OrderInLayer::UnderAdv} : PopupBaseModel{};
  }
  void SetData(const GuestModel& guest) {
    auto leader = std::ranges::find_if(guest.LeaderCardList, [](auto& card) { return card != nullptr; });
    cardIcon->SetData(leader == guest.LeaderCardList.end() ? nullptr : *leader, true);
    guestName->SetText(guest.UserName());
    level->SetText(Format("Lv.{0,3}", guest.Level()));
    // Nobody is asked what she can't do.
    info->SetText(guest.IsOwnMaxFriend() ? MessageManager::GetMessage("LiveStageFriendFull"_text)
                                         : std::string(MessageManager::GetRawMessage(MessageID::LiveStageFriendRequest)));
    currentNum->SetText(std::to_string(guest.CurrentFriendNum()));
    maxNum->SetText(Format("/{0}", guest.MaxFriendNum()));
    if (guest.IsOwnMaxFriend()) currentNum->SetColor(fullColor);
    okButton->SetInteractable(!guest.IsOwnMaxFriend());
    okButton->Clicked().Subscribe(*this, [this, id = guest.UserId()] { Forget(RequestAsync(id)); });
  }
  // When it fails, she is told, and may try again.
  Task<> RequestAsync(int64_t userId) {
    co_await Ask<NetworkModel::ResFriendRequest>({.userId = {userId}});
    co_await DevuPopupCreator::OkPopupAsync(MessageID::LiveStageFriendRequestResult);
    co_await HideAsync();
  }
};

AT_START { Hooks::requestFriend = FriendRequestPopup::ShowAndWaitHideAsync; }
