// The present box, and surprises.
#include "server/Presents.h"
#include "server/Calendar.h"
#include "server/Missions.h"
#include "server/Surprises.h"
#include "server/WorldTable.h"
#include "cards/CardGrowthMasters.h"
#include "cards/CardMaster.h"
#include "cards/LiveDressMaster.h"
#include "player/ItemMaster.h"
#include "player/RewardData.h"
#include "storage/SystemConfigMaster.h"
#include <algorithm>
#include <fmt/format.h>

namespace Server {

using namespace NetworkModel;

// Days a present may stay in the waiting list before it counts as late; presents in the box itself
// get no deadline.
static constexpr int64_t daysToWait = 30;

// What everybody finds there on the first visit.
struct WelcomeGift {
  RECORD(WelcomeGift, Engine::NoBase)
  FIELD(gift, Thing);
  // At 0 the card is sent without CardInfo and so arrives untrained.
  FIELD(level, int32_t) = 0;                    // of a card that has been trained
  FIELD(message, std::string);
  RECORD_END
};

// How many of it the player may hold in all.
static int64_t MostOf(Call& call, RewardType type, int64_t id) {
  // A limit of zero or less in the masters or the config, or a missing master row, means no limit,
  // not room for nothing.
  auto limit = [](int64_t most) { return most > 0 ? most : std::numeric_limits<int64_t>::max(); };
  switch (type) {
    // Stock cards have a limit of their own. Any other card is bounded by the size of the player's
    // roster, whichever card it is.
    case RewardType::Card:
      if (auto card = CardMaster::GetByPK(id); card && card->IsStock()) return limit(GetValue(ConfigDefinition::MaxStockCardNum));
      return call.State<UserStatus>().maxCardNum;
    case RewardType::Item: return limit(ItemMaster::GetByPK(id) ? ItemMaster::GetByPK(id)->MaxNum : 0);
    case RewardType::Dress: return limit(LiveDressMaster::GetByPK(id) ? LiveDressMaster::GetByPK(id)->LimitNum : 0);
    case RewardType::Money: return limit(GetValue(ConfigDefinition::MaxGold));
    case RewardType::FriendPoint: return limit(GetValue(ConfigDefinition::MaxFriendPoint));
    case RewardType::CostumeTicket: return limit(GetValue(ConfigDefinition::MaxCostumeTicket));
    case RewardType::UserPoint: return limit(GetValue(ConfigDefinition::MaxUserPoint));
    case RewardType::Ornament: return limit(GetValue(ConfigDefinition::MaxOwnOrnamentNum));
    default: return limit(0);
  }
}

// How many more the player can take, never below zero, even when a limit has dropped under what is
// held already.
int64_t RoomFor(Call& call, RewardType type, int64_t id) {
  // An item that widens the roster is bounded by how far the roster may still grow, not by a
  // number held. With a maximum of 500, a roster of 480 and an Effect of 6, 20 / 6 leaves room for
  // 3.
  if (auto item = type == RewardType::Item ? ItemMaster::GetByPK(id) : nullptr;
    item && item->Is(ItemCategory::Other, ItemEffectType::CardExtend) && item->Effect > 0)
    return std::max<int64_t>((GetValue(ConfigDefinition::MaxTamselNum) - call.State<UserStatus>().maxCardNum) / item->Effect, 0);
  auto card = type == RewardType::Card ? CardMaster::GetByPK(id) : nullptr;
  // What is counted here must match what MostOf limits: all ornaments together, all cards of the
  // roster together, and for the rest the amount of this one id.
  int64_t held = type == RewardType::Ornament                ? std::ssize(call.State<Items>().ornaments)
    : type == RewardType::Card && !(card && card->IsStock()) ? std::ssize(call.State<Cards>().owned)
                                                             : Owned(call, type, id);
  return std::max<int64_t>(MostOf(call, type, id) - held, 0);
}

// Box and waiting list draw their ids from the same counter, so an id is unique across both and a
// higher one is newer. The deadline is left to the caller, since only waiting presents have one.
static UserPresent& Fill(
  Presents& presents, UserPresent& present, RewardType type, int64_t id, int64_t count, std::string message, int64_t now) {
  present.userPresentId = ++presents.lastId;
  present.presentType = static_cast<int64_t>(type);
  present.presentId = id;
  present.presentNum = count;
  present.message = std::move(message);
  present.presentedAt = now;
  return present;
}

// The box takes at least one present, even if the configured size is zero.
static bool HasRoom(const Presents& presents) { return std::ssize(presents.box) < std::max(GetValue(ConfigDefinition::MaxPresentNum), 1); }

void SendPresent(Call& call, RewardType type, int64_t id, int64_t count, std::string message, std::optional<CardInfo> trained) {
  auto& presents = call.State<Presents>();
  // Asked once and kept, because the answer changes as soon as the present is added. Asking again
  // after filling the last place of the box would set a deadline on the back of a waiting list
  // that may be empty.
  bool hasRoom = HasRoom(presents);
  UserPresent& place = hasRoom ? presents.box.emplace_back() : presents.waiting.emplace_back();
  Fill(presents, place, type, id, count, std::move(message), call.Now()).cardInfo = trained;
  // 30 days of 86400 seconds, so 2,592,000 seconds from now.
  if (!hasRoom) presents.waiting.back().receiveDeadline = call.Now() + daysToWait * 86400;
}

// Gives what fits and sends the remainder: of 10 with room for 4, 4 are given and 6 become a
// present. False tells the caller that not everything went straight to the player.
bool GiveOrSend(Call& call, RewardType type, int64_t id, int64_t count, Acquisition& gains, const std::string& message) {
  auto room = RoomFor(call, type, id);
  if (room >= count) return Give(call, type, id, count, gains);
  if (room > 0) Give(call, type, id, room, gains);
  SendPresent(call, type, id, count - room, message);
  return false;
}

// All or nothing, unlike GiveOrSend: what does not fit whole is refused. For cards of the roster
// NeedRoom is asked first, so that its refusal comes before the general one.
void GiveWithRoom(Call& call, RewardType type, int64_t id, int64_t count, Acquisition& gains) {
  if (auto card = type == RewardType::Card ? CardMaster::GetByPK(id) : nullptr; card && !card->IsStock()) NeedRoom(call, count);
  if (RoomFor(call, type, id) < count) throw Refusal{CannotHoldMore, RewardData(type, id, count).Name()};
  if (!Give(call, type, id, count, gains)) throw Refusal{CannotBeReceived};
}

// For ZenithCoin the amount is the free coins alone; every other type reports what Owned says.
ResourceInfo Holding(Call& call, RewardType type, int64_t id) {
  return {.type = static_cast<int64_t>(type),
    .id = id,
    .amount = type == RewardType::ZenithCoin ? call.State<UserStatus>().freeCoin : Owned(call, type, id)};
}

// ---- the box

// What is a lot for its kind comes in parts, so that there is room for one while the player still holds some of it.
template<class Present> static void Divide(Call& call, std::vector<Present>& list, int64_t& lastId) {
  // Goes by index and reads the size anew each time: push_back may move the elements, and the
  // remainder added at the end must be visited too, to be divided further.
  for (size_t i = 0; i < list.size(); ++i) {
    // A quarter of the limit. With a limit of 100 a part is 25, so a present of 60 becomes 25, 25
    // and 10. Without a limit the quarter is so huge that nothing is divided in practice.
    auto part = std::max<int64_t>(MostOf(call, static_cast<RewardType>(list[i].presentType), list[i].presentId) / 4, 1);
    if (list[i].presentNum <= part) continue;
    // The copy keeps message, date, training and any deadline; only the number and the id differ.
    auto rest = list[i];
    list[i].presentNum = part;
    rest.presentNum -= part;
    rest.userPresentId = ++lastId;
    list.push_back(std::move(rest));
  }
}

// Whose time is up is out of sight, and gone when it still is on a later day: the clock may have been wrong.
static void PutAsideWhatIsLate(Presents& presents, int64_t now) {
  auto &waiting = presents.waiting, &late = presents.late;
  auto isLate = [now](auto& present) { return present.receiveDeadline <= now; };
  // Drops only what was set aside before and is still late, and only on the first call of a later
  // day. This must come before the waiting list is looked through, or presents that have just
  // become late would go at once.
  if (auto day = std::exchange(presents.lateDay, DayOf(now)); day < presents.lateDay) std::erase_if(late, isLate);
  // Both lists are sorted afresh, so a present set aside while the clock ran ahead returns to the
  // waiting list once its deadline lies in the future again.
  auto all = std::exchange(late, {});
  std::ranges::move(waiting, std::back_inserter(all));
  waiting.clear();
  for (auto& present : all) (isLate(present) ? late : waiting).push_back(std::move(present));
}

// The operations on the box start here, so that they see the same state: welcome gifts sent once,
// late presents set aside, large ones divided. Dividing comes last, so that welcome gifts are
// divided as well and late presents are left alone.
static Presents& Opened(Call& call) {
  auto& presents = call.State<Presents>();
  if (!std::exchange(presents.isWelcomed, true))
    for (auto& [gift, level, message] : TableOf<WelcomeGift>())
      SendPresent(
        call, gift.type, gift.id, gift.count, message, level ? std::optional(CardInfo{.sparkleTime = 3, .level = level}) : std::nullopt);
  PutAsideWhatIsLate(presents, call.Now());
  Divide(call, presents.box, presents.lastId);
  Divide(call, presents.waiting, presents.lastId);
  return presents;
}

// Counts after dividing, so one large present may count as several. Late ones are not counted.
int32_t PresentsToTake(Call& call) {
  auto& presents = Opened(call);
  return static_cast<int32_t>(presents.box.size() + presents.waiting.size());
}

// Null stands for the roster, which is what an id of zero or less asks for. The pointer leads into
// the player's list of rooms and holds only while that list does not change.
static Dormitory* DestinationOf(Call& call, int64_t id) {
  auto& rooms = call.State<Dormitories>().list;
  auto found = std::ranges::find(rooms, id, &Dormitory::id);
  if (id > 0 && found == rooms.end()) throw Refusal{DormitoryIsLocked};
  return id > 0 ? &*found : nullptr;
}

OPERATION(ResPresentBox) {
  auto& presents = Opened(call);
  answer.userPresentList = presents.box;
  answer.interimPresentList = presents.waiting;
  answer.userStatus = UserStatusForPresentMain{.friendPoint = call.State<UserStatus>().friendPoint};
  if (auto room = DestinationOf(call, asked.destinationDormitoryId))
    answer.dormitoryInfo = DormitoryInfoNetworkModel{
      .userDormitoryId = room->id, .name = room->name, .cardNum = std::ssize(room->cards), .maxNum = room->maxNum};
}

// All sparkles of a card that comes trained are those of its first gauge.
static void Train(UserCardNetworkModel& card, const CardInfo& trained) {
  // Level and experience have to agree, so the experience is set to the total at which the level's
  // row begins.
  card.level = trained.level.value_or(1);
  for (auto row : ovo::CardStatusUtility::GetCardLevelMasters(card.cardId))
    if (row->Level == card.level) card.exp = row->AccumulateExp;
  if (auto row = CardSparkleLevelMaster::GetByPK(trained.sparkleTime, CardMaster::GetByPK(card.cardId)->RarityId, 1))
    card.sparkleExpList.at(0) = row->AccumulateExp;
}
static bool GiveAsSent(Call& call, const UserPresent& present, Acquisition& gains) {
  // gains may already hold cards from earlier presents; only those added from this index on belong
  // to this one and get its training. The trained card is then written back, so that the player's
  // cards and the answer agree.
  auto before = gains.userCardList.size();
  if (!Give(call, static_cast<RewardType>(present.presentType), present.presentId, present.presentNum, gains)) return false;
  for (; present.cardInfo && before < gains.userCardList.size(); ++before) {
    auto& card = gains.userCardList[before];
    Train(card, *present.cardInfo);
    *call.State<Cards>().Find(card.userCardId) = card;
  }
  return true;
}

// Out of the box and into the player's hands. False: there is no room for it.
static bool Take(Call& call, const UserPresent& present, Dormitory* room, Acquisition& gains) {
  auto type = static_cast<RewardType>(present.presentType);
  auto card = type == RewardType::Card ? CardMaster::GetByPK(present.presentId) : nullptr;
  // Only a card that is not stock can live in a dormitory. Everything else goes the usual way,
  // even when a room was chosen.
  if (!room || !card || card->IsStock()) {
    if (RoomFor(call, type, present.presentId) < present.presentNum) return false;
    return GiveAsSent(call, present, gains);
  }
  // Only the places in the room count here; a full roster does not matter, as the cards just pass
  // through it.
  if (std::ssize(room->cards) + present.presentNum > room->maxNum) return false;
  // Collected apart, so that the answer lists these cards under the dormitory and not as new in
  // the roster.
  Acquisition inRoster;
  GiveAsSent(call, present, inRoster);
  auto& owned = call.State<Cards>().owned;
  for (auto& moved : inRoster.userCardList) {
    std::erase_if(owned, [&](auto& one) { return one.userCardId == moved.userCardId; });
    room->cards.push_back(moved);
    gains.dormitoryUserCardList.push_back(moved);
  }
  for (auto& [id, one] : inRoster.acquiredCardList) gains.acquiredCardList[id] = one;
  Tell(call, gains);
  return true;
}

static void Sell(const UserPresent& present, Proceeds& proceeds) {
  auto card = present.presentType == static_cast<int64_t>(RewardType::Card) ? CardMaster::GetByPK(present.presentId) : nullptr;
  if (!card || !card->RarityMaster()) throw Refusal{PresentCannotBeSold};
  AddPrice(proceeds, *card, present.presentNum);
}

OPERATION(ResPresentResult) {
  auto& presents = Opened(call);
  bool isWaiting = asked.sceneType == 1, isSold = asked.sellFlg == 1;
  // A sale needs no destination, so the room asked for is not even looked up.
  auto room = isSold ? nullptr : DestinationOf(call, asked.cardDestinationId);
  auto& gains = answer.acquisition.emplace();

  Proceeds proceeds;
  size_t left = 0;
  // Generic because the two lists hold different types. An id named twice is found only the first
  // time, as the present is erased by then.
  auto takeFrom = [&](auto& list) {
    for (auto id : asked.userPresentId) {
      auto found = std::ranges::find(list, id, [](auto& present) { return present.userPresentId; });
      if (found == list.end()) continue;                  // too late, or taken already
      if (isSold) Sell(*found, proceeds);
      else if (!Take(call, *found, room, gains)) {
        // It stays in its list, and the following ids are still tried, since they may be of a kind
        // that has room.
        ++left;
        continue;
      }
      answer.userPresentIdList.push_back(id);
      list.erase(found);
    }
  };
  if (isWaiting) takeFrom(presents.waiting);
  else takeFrom(presents.box);
  PayOut(call, proceeds, gains);
  // Sold presents do not count towards the player's deeds.
  if (!isSold) call.State<Deeds>().presents += std::ssize(answer.userPresentIdList);
  if (left) answer.resultMessage = fmt::format("もちものがいっぱいで、{}個は受け取れませんでした。", left);

  // What came while the client had the box open, and what a sale has brought. What moves up is told by itself.
  auto newer = [](auto& list, int64_t latest, auto& more) {
    for (auto& present : list)
      if (present.userPresentId > latest) more.push_back(present);
  };
  // Must run before presents move up: those get fresh ids above the client's latest and would be
  // told twice.
  newer(presents.box, asked.latestUserPresentId, answer.additionalPresentList);
  while (!isWaiting && !presents.waiting.empty() && HasRoom(presents)) {
    auto first = presents.waiting.front();
    presents.waiting.erase(presents.waiting.begin());
    auto& present = presents.box.emplace_back();
    // Copies the fields of the base type only, so the deadline stays behind.
    Engine::CopyFields(present, static_cast<UserPresent&>(first));
    // The new id makes it the newest in the box; the old one goes along in the answer, so that the
    // client can match the two.
    present.userPresentId = ++presents.lastId;
    auto& moved = answer.movedPresentList.emplace_back();
    Engine::CopyFields(moved, present);
    moved.interimUserPresentId = first.userPresentId;
  }
  newer(presents.waiting, asked.latestInterimUserPresentId, answer.additionalInterimPresentList);
  answer.interimPresentNum = std::ssize(presents.waiting);
}

// ---- surprises

std::vector<Surprise> SurprisesOf(int64_t table) {
  // A copy, so that erasing the rows of other tables leaves the world's table as it is.
  auto surprises = TableOf<Surprise>();
  std::erase_if(surprises, [=](auto& one) { return one.table != table; });
  return surprises;
}

RewardItem Surprise::AsReward() const {
  return {.rewardType = static_cast<int64_t>(type), .rewardId = id, .rewardNum = count, .rareFlg = isRare};
}

OPERATION(ResRandomRewardMain) {
  for (auto& one : SurprisesOf(asked.rewardTableId)) answer.rewardList.push_back(one.AsReward());
  if (answer.rewardList.empty()) throw Refusal{SurpriseIsUnknown};
}

}
