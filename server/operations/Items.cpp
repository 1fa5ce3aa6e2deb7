// Items: listed, sold and used.
#include "net/messages/Present.h"
#include "server/Songs.h"

namespace Server {

using namespace NetworkModel;

// What the client's item table says of those that can be used here.
static constexpr int64_t charismaRefill = 3, charismaRefillHalf = 4, legendRecovery = 76;
static constexpr int64_t price = 100;

static UserItem& Take(Call& call, const char* countName) {
  auto& items = call.State<Items>();
  int64_t id = call.Integer("itemId"), count = call.Integer(countName);
  if (count <= 0 || items.Count(id) < count) throw Refusal{1101, "アイテムが足りません。"};
  return items.Change(id, -count);
}

OPERATION(ResItemMain) { answer.userItemList = call.State<Items>().items; }

OPERATION(ResItemSell) {
  Take(call, "useNum");
  auto& status = call.State<UserStatus>();
  status.money += price * call.Integer("useNum");
  auto& gains = answer.acquisition.emplace().userStatus.emplace();
  Engine::CopyFields(gains, status);            // the sold item itself is counted down by the client
}

OPERATION(ResItemExpiration) { answer.expireTime = static_cast<int32_t>(call.Now() + 30 * 86400); }

OPERATION(ResUseItem) {
  answer.userItem = Take(call, "itemNum");
  auto& status = call.State<UserStatus>();
  Recover(status, call.Now());
  int64_t id = answer.userItem->itemId, count = call.Integer("itemNum");
  if (id == charismaRefill) status.charisma += status.maxCharisma * count;
  if (id == charismaRefillHalf) status.charisma += status.maxCharisma * count / 2;
  if (id == legendRecovery) {
    auto& songs = call.State<Songs>();
    songs.BeginDay(call.Now());
    songs.legendLives -= count;
    answer.legendPlayableCount = songs.LegendLeft();
  }
  answer.userStatus.emplace();
  Engine::CopyFields(*answer.userStatus, status);
}

}
