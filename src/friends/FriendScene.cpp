// The player's friends, those who are to become friends, whom she might look for, and what others have written to her.
#include "CommentButton.h"
#include "FriendRelationButton.h"
#include "cards/CardIcon.h"
#include "cards/ProfilePotential.h"
#include "engine/text/ReadingOrder.h"
#include "foundation/InputFieldEvent.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/StringExtension.h"
#include "home/Hooks.h"
#include "net/SceneRequest.h"
#include "net/messages/Friend.h"
#include "player/HonorIcon.h"
#include "player/profile/PlayerInfoModel.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/sorting/ComboBox.h"
#include "ui/sorting/SortModel.h"
#include "ui/widgets/TabListSceneBase.h"

ENUMERATION(FriendSceneType, int32_t, Friend = 0, Search = 1, Comment = 2)

struct FriendLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(FriendLoadParameter, ISceneLoadParameter)
  FIELD(RelationType, ::RelationType) = ::RelationType::Friend;
  RECORD_END
  FriendLoadParameter() = default;
  explicit FriendLoadParameter(::RelationType relationType) : RelationType(relationType) {}
};
struct FriendTopLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(FriendTopLoadParameter, ISceneLoadParameter)
  FIELD(Type, FriendSceneType) = FriendSceneType::Friend;
  FIELD(SubParam, FriendLoadParameter);          // which of the lists of friends
  RECORD_END
  FriendTopLoadParameter() = default;
  FriendTopLoadParameter(FriendSceneType type, ::RelationType relationType) : Type(type), SubParam(relationType) {}
};

namespace Friends {

using namespace NetworkModel;

// ---- what a tab shows: people, whose profiles open with a tap

struct PersonRow : IFlexibleSizeListData {
  virtual int64_t UserId() const = 0;
};

class FriendContentManager : public Component {
  ABSTRACT_COMPONENT(FriendContentManager, Component)
protected:
  FIELD(list, Ref<ovo::ScrollList>);
  RECORD_END
public:
  virtual Task<> ConnectAsync() = 0;
  virtual void Reload() = 0;                     // the list, with what has arrived
  void OnCreate() override {
    list->AddNodeTapEvent([this](int index) {
      auto userId = dynamic_cast<PersonRow&>(list->ListData()[index]).UserId();
      SceneManager::Instance().LoadScene(Scene::PlayerInfo, std::make_shared<PlayerInfoLoadParameter>(userId));
    });
  }
};

// ---- friends, and who may become one

struct FriendListData : PersonRow {
  FriendListData(FriendProfileNetworkModel profile, ::RelationType relation) : Friend(std::move(profile)), RelationType(relation) {}
  void OnRelationChange(const FriendRelationButton::Change& change) {
    RelationType = change.Relation;
    Friend.OnRelationChange(change.RequestId);
  }
  int64_t UserId() const override { return Friend.userId; }
  FriendProfileNetworkModel Friend;
  ::RelationType RelationType;
};
using Rows = std::vector<std::shared_ptr<FriendListData>>;

struct LoginColor {
  RECORD(LoginColor, NoBase)
  FIELD(Day, int32_t) = 0;                       // from so many days on
  FIELD(Color, Engine::Color);
  RECORD_END
};

class FriendNode : public ScrollListNodeBase {
  COMPONENT(FriendNode, ScrollListNodeBase)
  FIELD(profileCard, Ref<CardIcon>);
  FIELD(userNameText, Ref<Text>);
  FIELD(levelText, Ref<Text>);
  FIELD(lastLoginTimeText, Ref<Text>);
  FIELD(loginMarkImage, Ref<Graphic>);
  FIELD(loginColors, std::vector<LoginColor>);
  FIELD(commentText, Ref<Text>);
  FIELD(honorPanel, Ref<PlayerHonorView>);
  FIELD(favoriteIcon, Ref<Object>);
  FIELD(friendNumText, Ref<Text>);
  FIELD(commentButton, Ref<CommentButton>);
  FIELD(relationButton, Ref<FriendRelationButton>);
  RECORD_END
  void onCreate() override;
  void UpdateData() override;
  Color GetLastLoginColor(int64_t lastLoginTime) const {
    auto days = static_cast<double>(Orrery::Common::Utility::GetUnixTime() - lastLoginTime) / 86400;
    Color color{0, 0, 0, 0};
    for (auto& from : loginColors)
      if (from.Day <= days) color = from.Color;
    return color;
  }
};

void FriendNode::UpdateData() {
  auto row = Data<FriendListData>();
  if (!row) return;
  auto& profile = row->Friend;
  if (auto card = CardMaster::GetOrDefault(profile.profileCardId)) profileCard->SetData(card, ProfilePotential(*card, profile));
  else profileCard->Clear();
  userNameText->SetText(profile.userName);
  levelText->SetText(std::to_string(profile.level));
  lastLoginTimeText->SetText(TimeUtility::GetLastLoginTimeString(profile.lastLoginTime));
  loginMarkImage->SetColor(GetLastLoginColor(profile.lastLoginTime));
  commentText->SetText(StringExtension::ToNonBreakingSpace(profile.comment));
  honorPanel->SetData(profile.honorInfoList);
  favoriteIcon->SetActive(profile.isFavorite);
  friendNumText->SetText(
    StringExtension::ToRed(std::to_string(profile.currentFriendNum), profile.currentFriendNum >= profile.maxFriendNum) + "/" +
    std::to_string(profile.maxFriendNum));
  commentButton->UpdateData(profile.userId);
  relationButton->UpdateData(profile.userId, profile.friendRequestId, row->RelationType, profile.currentFriendNum, profile.maxFriendNum);
}

class FriendManager : public FriendContentManager {
  COMPONENT(FriendManager, FriendContentManager)
  FIELD(order, Ref<ComboBox>);
  FIELD(notifier, Ref<Object>);                  // somebody waits for an answer
  FIELD(toggles, std::vector<Ref<Toggle>>);      // by RelationType, from Friend on
  FIELD(friendCount, Ref<Text>);
  FIELD(maxFriendCount, Ref<Text>);
  RECORD_END
public:
  void Initialize(RelationType first);
  Task<> ConnectAsync() override;
  void Reload() override { Show(0); }
  Task<> OnRelationChangeAsync() {
    co_await ConnectAsync();
    Show(list->RectPosition());
  }

private:
  void Show(float position);
  RelationType relation = RelationType::Friend;
  std::array<Rows, 4> listData;                  // by RelationType
};

void FriendNode::onCreate() {
  relationButton->OnRelationChange().Subscribe(*this, [this](auto& change) {
    if (auto row = Data<FriendListData>()) row->OnRelationChange(change);
    if (auto manager = GetAbove<FriendManager>()) Forget(manager->OnRelationChangeAsync());
  });
}

ENUMERATION(FriendOrder, int32_t, LastLogin, NameDesc, NameAsc, LevelDesc, LevelAsc, Favorite)
const Session::Key<int32_t> lastOrder = SessionKey::Sort["Friend"];

static void Sort(Rows& rows, FriendOrder order) {
  using enum FriendOrder;
  SortByKey(rows, false, [](auto& row) { return row->Friend.lastLoginTime; });
  if (order == LastLogin) return;
  SortByKey(rows, order == NameDesc || order == LevelAsc, [=](auto& row) -> SortKey {
    auto& profile = row->Friend;
    if (order == NameDesc || order == NameAsc) return ReadingOrder(profile.userName);
    return order == Favorite ? int64_t{profile.isFavorite} : profile.level;
  });
}

void FriendManager::Initialize(RelationType first) {
  if (first >= RelationType::Friend && first <= RelationType::Receiving) relation = first;
  for (size_t i = 0; i < toggles.size(); ++i) {
    auto shown = static_cast<RelationType>(i + 1);
    toggles[i]->SetSilently(shown == relation);
    toggles[i]->onValueChanged.Add(*this, [this, shown](bool isOn) {
      if (!isOn) return;
      relation = shown;
      Reload();
    });
  }
  using enum FriendOrder;
  order->Initialize({{LastLogin, "最終ログイン順", true}, {NameDesc, "フレンド名順"}, {NameAsc, "フレンド名逆順"},
                      {LevelDesc, "レベル高い順"}, {LevelAsc, "レベル低い順"}, {Favorite, "お気に入り優先", true}},
    Session::GetValue(lastOrder));
  order->OnItemChange().Subscribe(*this, [this](int32_t chosen) {
    Session::Set(lastOrder, chosen);
    Reload();
  });
}

Task<> FriendManager::ConnectAsync() {
  auto reply = co_await Ask<ResFriend>();
  auto read = [this](std::vector<FriendProfileNetworkModel>& profiles, RelationType type) {
    auto& rows = listData[static_cast<size_t>(type)];
    rows.clear();
    for (auto& profile : profiles) rows.push_back(std::make_shared<FriendListData>(std::move(profile), type));
  };
  notifier->SetActive(!reply.noticeList.empty());
  friendCount->SetText(std::to_string(reply.friendList.size()));
  maxFriendCount->SetText(Format("/{0}", Player::Instance().GetMaxFriendCount()));
  read(reply.friendList, RelationType::Friend);
  read(reply.requestList, RelationType::Requesting);
  read(reply.noticeList, RelationType::Receiving);
}

void FriendManager::Show(float position) {
  SceneManager::Instance().ChangeBackParameter(std::make_shared<FriendTopLoadParameter>(FriendSceneType::Friend, relation));
  auto& rows = listData[static_cast<size_t>(relation)];
  Sort(rows, static_cast<FriendOrder>(order->Item()));
  list->SetNoElementsMessage(relation == RelationType::Friend ? MessageID::NoFriendWarning
      : relation == RelationType::Requesting                  ? "NoFriendRequested"_text
                                                              : "NoFriendReceived"_text);
  list->MakeList(rows, 0, position);
}

class FriendSearchManager : public FriendContentManager {
  COMPONENT(FriendSearchManager, FriendContentManager)
  FIELD(inputField, Ref<InputFieldEvent>);
  FIELD(searchButton, Ref<Button>);
  FIELD(playerIdText, Ref<Text>);
  RECORD_END
  void OnCreate() override {
    FriendContentManager::OnCreate();
    inputField->Initialize("");
    inputField->onEndEdit.Add(*this, [this](const std::string& text) { inputField->SetSilently(StringExtension::Trim(text)); });
    searchButton->Clicked().Subscribe(*this, [this] { Forget(SearchAsync()); });
    playerIdText->SetText(Player::Instance().UserStatus.userCode);
  }
  Task<> ConnectAsync() override {
    auto reply = co_await Ask<ResFriendSearch>({.searchParam = inputField->GetText()});
    listData.clear();
    for (auto& found : reply.searchList)
      listData.push_back(std::make_shared<FriendListData>(found, static_cast<RelationType>(found.relationType)));
  }
  void Reload() override { list->MakeList(listData); }
  Task<> SearchAsync() {
    co_await ConnectAsync();
    Reload();
  }
  Rows listData;
};

// ---- what others have written

struct CommentListData : PersonRow {
  explicit CommentListData(NetworkModel::History history) : History(std::move(history)) {}
  int64_t UserId() const override { return History.userId; }
  NetworkModel::History History;
};

class FriendCommentManager : public FriendContentManager {
  COMPONENT(FriendCommentManager, FriendContentManager)
  RECORD_END
public:
  Task<> ConnectAsync() override {
    auto reply = co_await Ask<ResGreetingHistory>();
    listData.clear();
    for (auto& greeting : reply.historyList) listData.push_back(std::make_shared<CommentListData>(std::move(greeting)));
  }
  void Reload() override { list->MakeList(listData); }
  void OnDeleteComment(int64_t greetingHistoryId) {
    std::erase_if(listData, [=](auto& row) { return row->History.greetingHistoryId == greetingHistoryId; });
    list->MakeList(listData, 0, list->RectPosition());
  }

private:
  std::vector<std::shared_ptr<CommentListData>> listData;
};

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
    auto picture = card ? co_await ResourceManager::Instance().LoadTextureAsync(card->GetCardFaceFileName()) : nullptr;
    if (auto row = Data<CommentListData>(); row && row->History.profileCardId == cardId) idolImage->SetTexture(std::move(picture));
  }
  Task<> DeleteAsync(int64_t greetingHistoryId) {
    if (!co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::ConfirmCommentDelete))) co_return;
    co_await Ask<ResGreetingCommentDelete>({.greetingHistoryId = {greetingHistoryId}});
    GetAbove<FriendCommentManager>()->OnDeleteComment(greetingHistoryId);
  }
};

// ---- the scene

class FriendScene : public TabListSceneBase {
  COMPONENT(FriendScene, TabListSceneBase)
  FIELD(friendManager, Ref<FriendManager>);
  FIELD(contents, std::vector<Ref<FriendContentManager>>);       // by FriendSceneType
  RECORD_END
  bool hasCover() const override { return true; }
  Task<> LoadAsync() override;
  void Activate(TabListMenuNode& node) override;
  Task<> ShowAsync(Ref<TabListMenuNode> node);
};

Task<> FriendScene::LoadAsync() {
  auto given = SceneManager::Instance().LoadParameter<FriendTopLoadParameter>();
  if (!given) given = std::make_shared<FriendTopLoadParameter>();
  friendManager->Initialize(given->SubParam.RelationType);
  co_await initialize(Row(menu->LabelCount()), static_cast<int>(given->Type));
  co_await ShowAsync(menu->SelectedNode());
}

// Each time anew, and seen once it is there.
void FriendScene::Activate(TabListMenuNode& node) {
  if (DidFinishLoad()) Forget(ShowAsync(&node));
  else TabListSceneBase::Activate(node);
}

Task<> FriendScene::ShowAsync(Ref<TabListMenuNode> node) {
  auto& chosen = *contents.at(node->Index);
  co_await chosen.ConnectAsync();
  TabListSceneBase::Activate(*node);
  for (auto& content : contents) content->Host().SetActive(content.Get() == &chosen);
  SceneManager::Instance().ChangeBackParameter(
    std::make_shared<FriendTopLoadParameter>(static_cast<FriendSceneType>(node->Index), RelationType::Friend));
  chosen.Reload();
}

AT_START {
  Hooks::friendParameter = [](Hooks::FriendPage page) -> SceneParameter {
    return std::make_shared<FriendTopLoadParameter>(static_cast<FriendSceneType>(page), RelationType::Friend);
  };
  ServerCallbackAnalyzer::RegisterScene(Scene::Friend, 1, [](ServerCallbackParameter& pieces) {
    auto type = static_cast<FriendSceneType>(pieces.dequeueInt());
    return std::make_shared<FriendTopLoadParameter>(
      type, pieces.Count() ? static_cast<RelationType>(pieces.dequeueInt()) : RelationType::Friend);
  });
}

}
