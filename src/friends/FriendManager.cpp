/*
 * Keeps three lists of people, one per relation, and shows the one whose toggle is on.
 * ConnectAsync fills all three from a single reply. Show then sorts the chosen list in place and
 * hands it to the scroll list, so changing the toggle or the order asks nothing of the server.
 * Initialize has to run first, since Show reads both the relation and the order box.
 */
#include "FriendManager.h"
#include "FriendLoadParameters.h"
#include "engine/text/ReadingOrder.h"
#include "foundation/SceneManager.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "storage/Session.h"
#include "ui/sorting/SortModel.h"

namespace Friends {

using namespace NetworkModel;

// The number of the chosen entry is what the Session keeps, so moving or inserting entries would
// change what a kept choice means.
ENUMERATION(FriendOrder, int32_t, LastLogin, NameDesc, NameAsc, LevelDesc, LevelAsc, Favorite)
const Session::Key<int32_t> lastOrder = SessionKey::Sort["Friend"];

static void Sort(Rows& rows, FriendOrder order) {
  using enum FriendOrder;
  // The login time is sorted first, so that it can settle ties in the second sort, as far as
  // SortByKey leaves equal rows in place.
  SortByKey(rows, false, [](auto& row) { return row->Friend.lastLoginTime; });
  if (order == LastLogin) return;
  // The flag means ascending: LevelAsc, labelled as lowest first, passes true. NameDesc passes
  // true as well, since its label promises plain name order and NameAsc the reverse. Favorite
  // passes false, so 1 comes before 0.
  SortByKey(rows, order == NameDesc || order == LevelAsc, [=](auto& row) -> SortKey {
    auto& profile = row->Friend;
    if (order == NameDesc || order == NameAsc) return ReadingOrder(profile.userName);
    return order == Favorite ? int64_t{profile.isFavorite} : profile.level;
  });
}

void FriendManager::Initialize(RelationType first) {
  // Other relations have neither a toggle nor a list here, so the relation stays as it was.
  if (first >= RelationType::Friend && first <= RelationType::Receiving) relation = first;
  for (size_t i = 0; i < toggles.size(); ++i) {
    auto shown = static_cast<RelationType>(i + 1);
    toggles[i]->SetSilently(shown == relation);
    toggles[i]->onValueChanged.Add(*this, [this, shown](bool isOn) {
      // The toggle that goes off reports too; only the one that goes on may choose the list.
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

DEFINE_COMPONENT(FriendManager)

}
