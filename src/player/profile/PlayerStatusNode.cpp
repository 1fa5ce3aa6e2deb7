// The page that says who the player is.
#include "PlayerInfoPanel.h"
#include "cards/CardTypeIcon.h"
#include "device/options/Option.h"
#include "device/options/SyncOptionUseCase.h"
#include "engine/Program.h"
#include "foundation/SceneManager.h"
#include "foundation/text/OvoColor.h"
#include "foundation/text/StringExtension.h"
#include "friends/CommentButton.h"
#include "friends/FriendRelationButton.h"
#include "friends/LastLoginView.h"
#include "home/Hooks.h"
#include "net/ApiClient.h"
#include "player/HonorIcon.h"
#include "player/Player.h"
#include "player/PlayerNameChange.h"
#include "player/UserLevel.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/SimplePopup.h"

namespace Profile {

using MessageManager::GetMessage;

// One place in the row of honors. Somebody else's empty place vanishes, while the player's own
// stays visible, because its button is the way to fill it.
class PlayerStatusHonorIcon : public Component {
  COMPONENT(PlayerStatusHonorIcon, Component)
  FIELD(icon, Ref<HonorIcon>);
  FIELD(emptyImage, Ref<Object>);
  FIELD(changeButton, Ref<Button>);
  RECORD_END
public:
  void SetData(const NetworkModel::HonorRewardInfoNetworkModel* honor, bool isMe, int index);
};

// Initialize fills the page from the model and connects the buttons. After that the name, the
// comment and the relation change one at a time, in place: the first two when the server has
// accepted them, the relation when its button reports a change.
class PlayerStatusNode : public PlayerInfoPage {
  COMPONENT(PlayerStatusNode, PlayerInfoPage)
  FIELD(typeMark, Ref<CardTypeMark>);
  FIELD(nameText, Ref<Text>);
  FIELD(nameButton, Ref<Engine::Button>);
  // Also serves as the record of the current comment: the edit button reads its text back from
  // here.
  FIELD(commentText, Ref<Text>);
  FIELD(commentButton, Ref<Engine::Button>);
  FIELD(lastLogin, Ref<LastLoginView>);
  FIELD(relation, Ref<Object>);
  FIELD(relationText, Ref<Text>);
  FIELD(others, Ref<Object>);                   // what can be done with somebody else
  FIELD(relationButton, Ref<FriendRelationButton>);
  FIELD(greetingButton, Ref<CommentButton>);
  FIELD(honors, std::vector<Ref<PlayerStatusHonorIcon>>);
  FIELD(levelText, Ref<Text>);
  FIELD(nextExpTitle, Ref<Text>);
  FIELD(nextExpText, Ref<Text>);
  FIELD(auraLevelText, Ref<Text>);
  FIELD(auraNextExpText, Ref<Text>);
  FIELD(friendText, Ref<Text>);
  FIELD(friendButton, Ref<Engine::Button>);
  FIELD(codeText, Ref<Text>);
  FIELD(copyButton, Ref<Engine::Button>);
  RECORD_END
public:
  // Both comment popups use this limit, so a text typed in the first fits into the second.
  static constexpr int MaxCommentLength = 30;
  void Initialize(const PlayerInfoModel& model, PlayerInfoPanel& panel) override;

private:
  void ShowRelation(RelationType type);
  void ShowLevel(const PlayerInfoModel& model);
  void EditComment(std::string comment);
  void ConfirmComment(std::string comment);
  Task<> SendCommentAsync(std::string comment);
  Task<> SendNameAsync(std::string name);
};

void PlayerStatusHonorIcon::SetData(const NetworkModel::HonorRewardInfoNetworkModel* honor, bool isMe, int index) {
  // The pointer itself is the condition: null shows the empty picture in place of the icon.
  icon->Host().SetActive(honor);
  if (honor) icon->SetData(HonorInfoModel(*honor));
  emptyImage->SetActive(!honor);
  Host().SetActive(honor || isMe);
  changeButton->Host().SetActive(isMe);
  // The index is captured by value and becomes the slot type, so the order of the icons in the
  // scene must follow the numbers of HonorSlotType.
  changeButton->Clicked().Subscribe(*this, [index] {
    SceneManager::Instance().LoadScene(
      Scene::Honor, std::make_shared<HonorLoadParameter>(static_cast<HonorSlotType>(index), std::nullopt, HonorFilterType::All));
  });
}

void PlayerStatusNode::Initialize(const PlayerInfoModel& model, PlayerInfoPanel& newPanel) {
  panel = &newPanel;
  auto& status = model.UserStatus;
  typeMark->SetType(static_cast<CardType>(status.userTypeId));
  nameText->SetText(status.userName);
  commentText->SetText(status.comment);
  // The parent is hidden, not just the view, so whatever stands around the login time goes with it
  // on the player's own page.
  lastLogin->Host().Parent()->SetActive(!model.IsMyStatus);
  lastLogin->Show(status.lastLoginTime);
  auto type = static_cast<RelationType>(status.relationType);
  ShowRelation(type);
  others->SetActive(!model.IsMyStatus);
  greetingButton->UpdateData(status.userId);
  relationButton->UpdateData(status.userId, status.friendRequestId, type, status.currentFriendNum, status.maxFriendNum);
  // The relation sign follows the button from here on, without the model being read again.
  relationButton->OnRelationChange().Subscribe(*this, [this](auto& change) { ShowRelation(change.Relation); });
  // Places beyond the end of the list get null: with three icons and one honor, the second and
  // third are empty. Honors beyond the last icon are not shown.
  for (size_t i = 0; i < honors.size(); ++i)
    honors[i]->SetData(i < status.honorInfoList.size() ? &status.honorInfoList[i] : nullptr, model.IsMyStatus, static_cast<int>(i));

  ShowLevel(model);
  auraLevelText->SetText(std::to_string(status.auraTotalLevel));
  auraNextExpText->SetText(std::to_string(status.auraNextLvExp));
  // The number turns red as soon as the list is full: with a maximum of 50, 50 is red and 49 is
  // not.
  friendText->SetText(StringExtension::ToRed(std::to_string(status.currentFriendNum), status.currentFriendNum >= status.maxFriendNum) +
    "/" + std::to_string(status.maxFriendNum));
  codeText->SetText(status.userCode);

  // The popup starts from the name that Player holds at the moment of the click, not from the one
  // in the model.
  nameButton->Clicked().Subscribe(*this, [this] {
    PlayerNameChangePopupCreator::CreateInstance(
      Player::Instance().UserStatus.userName, [this](std::string chosen) { Forget(SendNameAsync(std::move(chosen))); });
  });
  // Reading the text at the click lets a second edit start from the comment that was accepted
  // last.
  commentButton->Clicked().Subscribe(*this, [this] { EditComment(commentText->GetText()); });
  friendButton->Clicked().Subscribe(
    *this, [] { SceneManager::Instance().LoadScene(Scene::Friend, Hooks::friendParameter(Hooks::FriendPage::Friend)); });
  // The code is copied into the handler, which runs long after the reference to the model has
  // ended.
  copyButton->Clicked().Subscribe(*this, [code = status.userCode] {
    if (auto program = Program::Current()) program->GetWindow().SetClipboard(code);
    Forget(DevuPopupCreator::OkPopupAsync(MessageID::CopyCompleted));
  });
}

// Runs at the start and after each change by the button. A relation without a name hides the whole
// sign, not only its text.
void PlayerStatusNode::ShowRelation(RelationType type) {
  auto name = RelationName(type);
  relation->SetActive(!name.empty());
  relationText->SetText(name);
}

// Below the top level the number is what the server says is left to the next level. At the top
// level title, colour and number switch to the sub experience.
void PlayerStatusNode::ShowLevel(const PlayerInfoModel& model) {
  auto& status = model.UserStatus;
  bool isMax = UserLevelMaster::IsMax(status.level);
  levelText->SetText(std::to_string(status.level));
  if (isMax) levelText->SetColor(OvoColorExtension::ToColor(OvoColor::LevelMax));
  nextExpTitle->SetText(GetMessage(isMax ? MessageID::NextSubExpTitle : MessageID::NextLevelTitle));
  auto missing = std::to_string(status.nextLvExp);
  // A row that needs 1000 with 300 already gathered shows 700. Somebody else's page shows a dash,
  // and so does a level without a row.
  if (isMax) {
    auto row = UserLevelMaster::GetByPK(status.level);         // how far others are is not told
    missing = model.IsMyStatus && row ? std::to_string(row->NecessaryExp - Player::Instance().UserStatus.subExp) : "-";
  }
  nextExpText->SetText(missing);
}

// The page keeps the old name unless the request reports success.
Task<> PlayerStatusNode::SendNameAsync(std::string name) {
  if (co_await SyncOptionUseCase::SendOptionAsync(Option::Current(), name)) nameText->SetText(name);
}

// First of two steps. Confirming sends nothing yet, it only opens ConfirmComment with what was
// typed.
void PlayerStatusNode::EditComment(std::string comment) {
  SimplePopup::CreateInstance([this, comment](SimplePopup& popup) {
    popup.AddTopInformation(MessageID::EditComment);
    popup.AddInputField(comment, MaxCommentLength, {.isMultiLine = true});
    popup.AddBottomInformation(MessageID::EditCommentAttention, TextAlignment::MiddleCenter);
    // The text is read when the button is pressed, not when the popup is built, so it holds what
    // the player has typed by then.
    popup.AddButton(
      MessageID::ButtonLabelConfirm, [this, &popup] { ConfirmComment(popup.InputTexts().front()); }, MessageID::ButtonLabelCancel);
  });
}
// Shows the text once more, locked. Only the decide button sends it. The other one goes back to
// EditComment with the same text, so nothing has to be typed again.
void PlayerStatusNode::ConfirmComment(std::string comment) {
  SimplePopup::CreateInstance([this, comment](SimplePopup& popup) {
    popup.AddTitle();
    popup.AddInputField(comment, MaxCommentLength, {.isInteractable = false, .isMultiLine = true});
    popup.AddBottomInformation(MessageID::EditCommentAttention, TextAlignment::MiddleLeft);
    popup.AddButton(
      MessageID::ButtonLabelDecide, [this, comment] { Forget(SendCommentAsync(comment)); }, MessageID::ButtonLabelModify,
      [this, comment] { EditComment(comment); });
  });
}
Task<> PlayerStatusNode::SendCommentAsync(std::string comment) {
  auto answer =
    co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResPlayerCommentEdit>({.comment = comment})->ConnectAsync();
  // On an error the old comment stays on the page, and with it the text that the next edit begins
  // with.
  if (!answer.isError) commentText->SetText(comment);
}

}
