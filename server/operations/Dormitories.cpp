// Dormitories: rooms for cards beside the main roster, bought and made larger with premium coin.
#include "net/messages/CardBattle.h"
#include "server/State.h"
#include "storage/SystemConfigMaster.h"

namespace Server {

using namespace NetworkModel;

static constexpr size_t rooms = 8;
static constexpr int64_t beds = 50;             // at first, and more with each extension
static constexpr int64_t priceOfRoom = 300, priceOfBeds = 100;

static std::string FirstName(size_t number) { return "寮" + std::to_string(number); }

// An id that is not in the list is refused, and so are the unbought rooms that ResDormitoryList
// adds to its answer. The reference points into the player's own list, so it must not be kept
// across a push_back there.
static Dormitory& DormitoryOf(Call& call, int64_t id) {
  auto& list = call.State<Dormitories>().list;
  auto found = std::ranges::find(list, id, &Dormitory::id);
  if (found == list.end()) throw Refusal{DormitoryIsLocked};
  return *found;
}

// 0: it is as large as can be
static int64_t NextPrice(const Dormitory& room) {
  // An extension is all fifty beds or none. If the limit were 120, a room of 50 could grow to 100
  // for 100 coins, and at 100 the answer would be 0, since 150 is too many.
  return room.maxNum + beds <= GetValue(ConfigDefinition::MaxDormitoryNum) ? priceOfBeds : 0;
}

static void PayCoin(Call& call, int64_t price, ResChangeCoinBase& answer) {
  // Paid before the balances are read, so the answer carries what is left.
  Pay(call, RewardType::ZenithCoin, 0, price);
  auto& status = call.State<UserStatus>();
  answer.userStatus = UserStatusForZenithCoinMain{.coin = status.coin, .freeCoin = status.freeCoin};
}

OPERATION(ResDormitoryList) {
  for (auto& room : call.State<Dormitories>().list)
    answer.dormitoryInfoList.push_back(
      {.userDormitoryId = room.id, .name = room.name, .cardNum = std::ssize(room.cards), .maxNum = room.maxNum, .price = NextPrice(room)});
  // The answer is filled up to eight rooms: with three bought, 寮4 to 寮8 follow at the price of a
  // new room.
  auto& list = answer.dormitoryInfoList;
  while (list.size() < rooms) list.push_back({.name = FirstName(list.size() + 1), .maxNum = beds, .price = priceOfRoom});
}

OPERATION(ResDormitoryMain) {
  auto& room = DormitoryOf(call, asked.userDormitoryId);
  answer.name = room.name;
  answer.maxNum = room.maxNum;
  answer.dormitoryCardList = room.cards;
}

OPERATION(ResDormitoryAdd) {
  auto& list = call.State<Dormitories>().list;
  if (asked.userDormitoryID != 0 || list.size() >= rooms) throw Refusal{DormitoryIsOpen};
  PayCoin(call, priceOfRoom, answer);
  // Ids begin at 1, because ResDormitoryMove takes 0 for the main roster. Nothing here removes a
  // room, so the count plus one is free.
  auto id = std::ssize(list) + 1;
  list.push_back({.id = id, .name = FirstName(list.size() + 1), .maxNum = beds});
  answer.userDormitoryId = id;
  answer.price = NextPrice(list.back());
}

OPERATION(ResDormitoryExtend) {
  auto& room = DormitoryOf(call, asked.userDormitoryId);
  auto price = NextPrice(room);
  // Refused before paying: a price of 0 means there is nothing to sell, not that it is free.
  if (price == 0) throw Refusal{DormitoryIsLargest};
  PayCoin(call, price, answer);
  answer.maxNum = room.maxNum += beds;
  answer.price = NextPrice(room);
}

OPERATION(ResDormitoryRename) {
  auto name = Written(asked.name, 20);
  if (name.empty()) throw Refusal{DormitoryNameIsMissing};
  DormitoryOf(call, asked.userDormitoryId).name = name;
}

// 0 is the main roster.
OPERATION(ResDormitoryMove) {
  auto& cards = call.State<Cards>();
  auto from = asked.from, to = asked.to;
  auto& source = from ? DormitoryOf(call, from).cards : cards.owned;
  auto& target = to ? DormitoryOf(call, to).cards : cards.owned;
  // With from == to, source and target would be one vector, and the push_back below could
  // invalidate the iterator that is erased afterwards.
  if (asked.userCardId.empty() || from == to) throw Refusal{NothingToMove};
  for (auto id : asked.userCardId) {
    // Searched anew for each id, as every erase shifts the cards behind it. An id sent twice is no
    // longer in the source the second time and is refused.
    auto card = std::ranges::find(source, id, &UserCardNetworkModel::userCardId);
    if (card == source.end()) throw Refusal{CardIsGone};
    if (from == 0 && IsInUnit(call, id)) throw Refusal{CardIsInUnit};
    cards.lastId = std::max(cards.lastId, id);  // nobody else gets the number of one who has moved out
    answer.userCardList.push_back(*card);
    target.push_back(std::move(*card));
    source.erase(card);
  }
  // The arrivals are already counted here, so a room of 50 may end with exactly 50 cards, but not
  // 51.
  if (std::ssize(target) > (to ? DormitoryOf(call, to).maxNum : call.State<UserStatus>().maxCardNum)) throw Refusal{DormitoryIsFull};
  answer.userStatus = UserStatusForDormitoryMove{.cardNum = std::ssize(cards.owned)};
}

}
