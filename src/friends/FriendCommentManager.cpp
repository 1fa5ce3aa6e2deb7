// What others have written to the player.
#include "CommentButton.h"
#include "FriendContentManager.h"
#include "cards/CardMaster.h"
#include "foundation/text/MessageManager.h"
#include "net/SceneRequest.h"
#include "net/messages/Friend.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

namespace Friends {

// One greeting as a row of the list. Through UserId the base class can open its writer's profile
// without knowing this type.
struct CommentListData : PersonRow {
  explicit CommentListData(NetworkModel::History history) : History(std::move(history)) {}
  int64_t UserId() const override { return History.userId; }
  NetworkModel::History History;
};

// Keeps the rows of received greetings. ConnectAsync only fetches them; Reload has to follow
// before the list shows them.
class FriendCommentManager : public FriendContentManager {
  COMPONENT(FriendCommentManager, FriendContentManager)
  RECORD_END
public:
  Task<> ConnectAsync() override {
    auto reply = co_await Ask<NetworkModel::ResGreetingHistory>();
    // Cleared after the reply, so the old rows stay while the request is waiting.
    listData.clear();
    for (auto& greeting : reply.historyList) listData.push_back(std::make_shared<CommentListData>(std::move(greeting)));
  }
  void Reload() override { list->MakeList(listData); }
  // Takes the row out here without asking the server again. An id that isn't there removes
  // nothing.
  void OnDeleteComment(int64_t greetingHistoryId) {
    std::erase_if(listData, [=](auto& row) { return row->History.greetingHistoryId == greetingHistoryId; });
    // Passes the list's present position along, unlike Reload, which gives only the rows.
    list->MakeList(listData, 0, list->RectPosition());
  }

private:
  std::vector<std::shared_ptr<CommentListData>> listData;
};

// Draws one greeting. A node may be given another row later, so its handlers ask for the row when
// they need it.
class CommentNode : public ScrollListNodeBase {
  COMPONENT(CommentNode, ScrollListNodeBase)
  FIELD(idolImage, Ref<RawImage>);
  FIELD(userNameText, Ref<Text>);
  FIELD(greetingDateText, Ref<Text>);
  FIELD(commentText, Ref<Text>);
  FIELD(commentButton, Ref<CommentButton>);
  FIELD(commentDeleteButton, Ref<Button>);
  RECORD_END
  void onCreate() override {
    commentDeleteButton->Clicked().Subscribe(*this, [this] {
      // The id is copied out at the click, so the deletion keeps to this greeting even if the node
      // changes its row while the popup is open.
      if (auto row = Data<CommentListData>()) Forget(DeleteAsync(row->History.greetingHistoryId));
    });
  }
  void UpdateData() override {
    auto row = Data<CommentListData>();
    if (!row) return;
    auto& greeting = row->History;
    userNameText->SetText(greeting.userName);
    greetingDateText->SetText(greeting.greetingDate);
    commentText->SetText(greeting.comment);
    commentButton->UpdateData(greeting.userId);
    Forget(ShowFaceAsync(greeting.profileCardId));
  }
  Task<> ShowFaceAsync(int64_t cardId) {
    auto card = CardMaster::GetOrDefault(cardId);
    // An unknown card gives a null picture, which is still set below in place of the former one.
    auto picture = card ? co_await ResourceManager::Instance().LoadTextureAsync(card->GetCardFaceFileName()) : nullptr;
    // Loading takes time, and the node may show another row by now. Comparing the card is enough,
    // since rows with the same card share the picture.
    if (auto row = Data<CommentListData>(); row && row->History.profileCardId == cardId) idolImage->SetTexture(std::move(picture));
  }
  // The row goes last, after the player has agreed and the server has replied; a request that
  // throws leaves it in the list.
  Task<> DeleteAsync(int64_t greetingHistoryId) {
    if (!co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::ConfirmCommentDelete))) co_return;
    co_await Ask<NetworkModel::ResGreetingCommentDelete>({.greetingHistoryId = {greetingHistoryId}});
    GetAbove<FriendCommentManager>()->OnDeleteComment(greetingHistoryId);
  }
};

}
