#include "State.h"
#include <algorithm>

namespace Server {

using namespace NetworkModel;

UserCardNetworkModel& Cards::Add(int64_t cardId, int64_t now) {
  for (auto& card : owned) lastId = std::max(lastId, card.userCardId);
  acquired[static_cast<int32_t>(cardId)];
  auto& card = owned.emplace_back();
  card.userCardId = ++lastId;
  card.cardId = cardId;
  card.level = 1;
  card.createTime = now;
  return card;
}

UserCardNetworkModel* Cards::Find(int64_t userCardId) {
  auto found = std::ranges::find(owned, userCardId, &UserCardNetworkModel::userCardId);
  return found == owned.end() ? nullptr : &*found;
}

int64_t Items::Count(int64_t itemId) const {
  auto found = std::ranges::find(items, itemId, &UserItem::itemId);
  return found == items.end() ? 0 : found->itemNum;
}

UserItem& Items::Change(int64_t itemId, int64_t difference) {
  auto found = std::ranges::find(items, itemId, &UserItem::itemId);
  auto& item = found == items.end() ? items.emplace_back() : *found;
  item.itemId = itemId;
  item.itemNum = std::max<int64_t>(item.itemNum + difference, 0);
  return item;
}

void Recover(UserStatus& status, int64_t now) {
  if (status.charisma >= status.maxCharisma || status.charismaRecoveryTime == 0) {
    status.charismaRecoveryTime = now;
    return;
  }
  auto points = std::max<int64_t>((now - status.charismaRecoveryTime) / charismaRecoverySeconds, 0);
  status.charisma = std::min(status.charisma + points, status.maxCharisma);
  status.charismaRecoveryTime += points * charismaRecoverySeconds;
}

}
