/*
 * Keeps the rules for what a player owns: cards, items, coins, stamina, experience and the status
 * that goes back with an answer. Pay and Give both look up a kind's balance through Counter;
 * coins, experience and things held as single records have branches of their own. What changed is
 * written into an Acquisition as new totals, and Tell adds the status last, once the numbers are
 * final. Refusals are thrown before the balance concerned is touched. Many helpers hand out
 * references or pointers into vectors, which hold only until that vector grows or shrinks.
 */
#include "Presents.h"
#include "Pushes.h"
#include "cards/CardMaster.h"
#include "cards/LiveDressMaster.h"
#include "cards/Ornament.h"
#include "engine/text/Utf8.h"
#include "player/HonorMaster.h"
#include "player/ItemMaster.h"
#include "player/RewardData.h"
#include "player/UserLevel.h"
#include "presents/RewardSellMaster.h"
#include <algorithm>

namespace Server {

using namespace NetworkModel;

UserCardNetworkModel& Cards::Add(int64_t cardId, int64_t now) {
  // The owned cards are looked through as well, so a counter that lags behind catches up: with
  // lastId 5 and an owned card 7, the new one becomes 8.
  for (auto& card : owned) lastId = std::max(lastId, card.userCardId);
  Meet(cardId);
  auto& card = owned.emplace_back();
  card.userCardId = ++lastId;
  card.cardId = cardId;
  card.level = 1;
  card.sparkleExpList.assign(4, 0);             // by gauge
  card.createTime = now;
  return card;
}

UserAcquiredCardNetworkModel& Cards::Meet(int64_t cardId) {
  auto id = static_cast<int32_t>(cardId);
  auto& card = acquired[id];
  // Only an empty choice is filled, so meeting a card again leaves the leader skill chosen since
  // then alone.
  if (!card.leaderSkillId)
    if (auto skills = CardSkillMaster::GetByCardIdAndSkillType(id, SkillType::Leader); !skills.empty())
      card.leaderSkillId = skills.front()->SkillId;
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
  // Taking more than there is ends at 0 without a refusal: 3 and a difference of -5 give 0.
  // Whoever needs a refusal must check Count first, or use Pay.
  item.itemNum = std::max<int64_t>(item.itemNum + difference, 0);
  return item;
}

DownloadConfig DownloadFrom(const Call& call) {
  return {.baseUrl = call.request.address + "content/", .resource = "resource/", .imagePath = "images/"};
}

std::string Written(std::string text, size_t most) {
  // Characters are counted, not bytes, so Japanese text gets the same length as Latin. Exactly
  // `most` characters still pass.
  if (Engine::CountCharacters(text) > most) throw Refusal{TextIsTooLong, most};
  return text;
}

// The roster is searched first, then the dormitories. The pointer leads into the vector that holds
// the card, so it must not be kept across moving or adding cards.
UserCardNetworkModel* FindCard(Call& call, int64_t userCardId) {
  if (auto card = call.State<Cards>().Find(userCardId)) return card;
  for (auto& room : call.State<Dormitories>().list)
    for (auto& card : room.cards)
      if (card.userCardId == userCardId) return &card;
  return nullptr;
}

// Her places in all units and in the teams of medleys.
static std::vector<UnitCardNetworkModel*> PlacesOf(Call& call, int64_t userCardId) {
  std::vector<UnitCardNetworkModel*> places;
  auto search = [&](auto& unit) {
    for (auto& place : unit.unitCardList)
      if (place.userCardId == userCardId) places.push_back(&place);
  };
  auto& units = call.State<Units>();
  for (auto& unit : units.units) search(unit);
  if (units.medley)
    for (auto& medley : *units.medley)
      for (auto& [number, team] : medley.teamList) search(team);
  return places;
}
bool IsInUnit(Call& call, int64_t userCardId) { return !PlacesOf(call, userCardId).empty(); }
void LeaveUnits(Call& call, int64_t userCardId) {
  // Writing 0 keeps the place itself, with its group and position. No list changes its size here,
  // so the pointers collected beforehand stay good.
  for (auto place : PlacesOf(call, userCardId)) place->userCardId = 0;
}

// All cards of a group share one record. It is created on first use, so even a mere look leaves an
// entry behind.
PotentialNetworkModel& PotentialOf(Call& call, int64_t cardId) {
  auto& all = call.State<Cards>().potentials;
  auto group = ovo::CardUtility::GetGroupIdByCardId(cardId);
  auto found = std::ranges::find(all, group, &PotentialNetworkModel::cardGroupId);
  return found == all.end() ? all.emplace_back(PotentialNetworkModel{.cardGroupId = group}) : *found;
}

void Recover(UserStatus& status, int64_t now) {
  // A time that is still to come was written while the clock was wrong.
  if (status.charisma >= status.maxCharisma || status.charismaRecoveryTime == 0 || status.charismaRecoveryTime > now) {
    status.charismaRecoveryTime = now;
    return;
  }
  auto points = (now - status.charismaRecoveryTime) / charismaRecoverySeconds;
  status.charisma = std::min(status.charisma + points, status.maxCharisma);
  // Only the time that became whole points is used up. After 400 seconds there are 2 points and
  // the clock moves on by 360; the other 40 count towards the next point.
  status.charismaRecoveryTime += points * charismaRecoverySeconds;
}

void PayCharisma(Call& call, int64_t count) {
  auto& status = call.State<UserStatus>();
  Recover(status, call.Now());
  if (count < 0 || status.charisma < count) throw Refusal{NotEnoughCharisma};
  // Recover may just have filled the stamina and left a remainder of up to 179 seconds on the
  // clock. From full, the wait for the next point starts with this payment.
  if (status.charisma >= status.maxCharisma) status.charismaRecoveryTime = call.Now();
  status.charisma -= count;
}

// ---- paying and giving

void Tell(Call& call, Acquisition& gains) {
  auto& status = call.State<UserStatus>();
  // A status already in the answer is overwritten, so Tell can be called after each of several
  // gains and the last call counts.
  auto& now = gains.userStatus ? *gains.userStatus : gains.userStatus.emplace();
  Engine::CopyFields(now, status);
  now.cardNum = std::ssize(call.State<Cards>().owned);
  now.nextLvExp = UserLevelMaster::CalculateNextExp(status.level, status.exp);
  if (auto level = UserLevelMaster::GetByPK(status.level)) now.maxFriendNum = level->MaxFriendNum;
}

// The element with this id, new if there is none yet.
template<auto Id, class T> static T& Of(std::vector<T>& list, int64_t id) {
  auto found = std::ranges::find(list, id, Id);
  if (found != list.end()) return *found;
  // The new element has only its id set. A reference handed out earlier for the same list may be
  // stale after this.
  auto& added = list.emplace_back();
  added.*Id = id;
  return added;
}

// Where the count of a kind stands; none for kinds that are not counted.
static int64_t* Counter(Call& call, RewardType type, int64_t id) {
  // Looking up an item, dress, point or stock card creates its row with the count it starts with,
  // so even Owned can add one.
  auto& status = call.State<UserStatus>();
  switch (type) {
    case RewardType::Money: return &status.money;
    case RewardType::FriendPoint: return &status.friendPoint;
    case RewardType::CostumeTicket: return &status.costumeTicket;
    case RewardType::Item: return &Of<&UserItem::itemId>(call.State<Items>().items, id).itemNum;
    case RewardType::Dress: return &Of<&UserDress::dressId>(call.State<Items>().dresses, id).num;
    case RewardType::UserPoint: return &Of<&UserPointNetworkModel::id>(call.State<Cards>().points, id).ownNum;
    case RewardType::Card:
      // Stock cards are a mere number. Other cards have a record each, with level and lock, and so
      // no counter.
      if (auto card = CardMaster::GetByPK(id); card && card->IsStock())
        return &Of<&UserStockCardNetworkModel::cardId>(call.State<Cards>().stock, id).num;
      return nullptr;
    default: return nullptr;
  }
}

static void TellCount(Call& call, RewardType type, int64_t id, int64_t count, Acquisition& gains) {
  // The total is set, not the difference, so repeated gains of one id end in one entry. Money,
  // friend points and costume tickets need no list: they are part of the status.
  if (type == RewardType::Item) Of<&UserItem::itemId>(gains.userItemList, id).itemNum = count;
  else if (type == RewardType::Dress) Of<&UserDress::dressId>(gains.userDressList, id).num = count;
  else if (type == RewardType::UserPoint) Of<&UserPointNetworkModel::id>(gains.userPointList, id).ownNum = count;
  else if (type == RewardType::Card) Of<&UserStockCardNetworkModel::cardId>(gains.userStockCardList, id).num = count;
  Tell(call, gains);
}

int64_t Owned(Call& call, RewardType type, int64_t id) {
  auto& status = call.State<UserStatus>();
  if (type == RewardType::ZenithCoin) return status.coin;
  if (type == RewardType::PaidCoin) return status.PaidCoin();
  if (type == RewardType::Card && !CardMaster::GetByPK(id)) return 0;
  if (type == RewardType::Card && !CardMaster::GetByPK(id)->IsStock())
    return std::ranges::count(call.State<Cards>().owned, id, &UserCardNetworkModel::cardId);
  auto counter = Counter(call, type, id);
  return counter ? *counter : 0;
}

void Pay(Call& call, RewardType type, int64_t id, int64_t count, Acquisition* gains) {
  // A negative count would turn the payment into a gift, so it is refused like a lack.
  if (count < 0 || Owned(call, type, id) < count) throw Refusal{NotEnough, RewardData(type, id, count).Name()};
  if (RewardTypeExtension::IsZenithCoin(type)) {
    auto& status = call.State<UserStatus>();
    status.coin -= count;
    // With 100 coins, 30 of them free, a price of 50 leaves 50 coins and none free. Paying in
    // PaidCoin skips this line, and the 30 stay.
    if (type == RewardType::ZenithCoin) status.freeCoin = std::max<int64_t>(status.freeCoin - count, 0);
    if (gains) Tell(call, *gains);
    return;
  }
  auto counter = Counter(call, type, id);
  // Owned can count cards that have a record each, so they pass the check above, but no number
  // stands for them that could be lowered.
  if (!counter) throw Refusal{CannotPayWithThis};
  *counter -= count;
  if (type == RewardType::Card) call.State<Cards>().Meet(id);        // met, even when none are left
  if (gains) TellCount(call, type, id, *counter, *gains);
}

void NeedRoom(Call& call, int64_t cards) {
  // A roster filled to the last place is fine: 98 cards and 2 more fit into 100. Cards in stock or
  // in dormitories take no room here.
  if (std::ssize(call.State<Cards>().owned) + cards > call.State<UserStatus>().maxCardNum) throw Refusal{RosterIsFull};
}

static bool Exists(RewardType type, int64_t id) {
  switch (type) {
    case RewardType::Card: return CardMaster::GetByPK(id);
    case RewardType::Item: return ItemMaster::GetByPK(id);
    case RewardType::Dress: return LiveDressMaster::GetByPK(id);
    case RewardType::Ornament: return AuraOrnamentMaster::GetByPK(id);
    case RewardType::Honor: return HonorMaster::GetByPK(id);
    // Kinds without a table of their own here pass. Give still answers false for those it does not
    // handle.
    default: return true;
  }
}

bool Give(Call& call, RewardType type, int64_t id, int64_t count, Acquisition& gains) {
  if (count <= 0 || !Exists(type, id)) throw Refusal{CannotBeReceived};
  auto& status = call.State<UserStatus>();
  auto& cards = call.State<Cards>();
  auto& items = call.State<Items>();
  // Must come before cards.Add, which calls Meet itself: Acquire would then take the card for
  // known and leave out the idol's new figures.
  if (type == RewardType::Card) Acquire(call, id, gains);

  if (auto counter = Counter(call, type, id)) {
    *counter += count;
    // The roster grows along with the item's count: an effect of 5, given twice, makes 10 more
    // places. This happens before TellCount, so the answer already has the new limit.
    if (type == RewardType::Item && ItemMaster::GetByPK(id)->Is(ItemCategory::Other, ItemEffectType::CardExtend))
      status.maxCardNum += ItemMaster::GetByPK(id)->Effect * count;
    TellCount(call, type, id, *counter, gains);
    return true;
  }
  switch (type) {
    case RewardType::ZenithCoin:
      status.coin += count;
      status.freeCoin += count;
      break;
    case RewardType::PaidCoin: status.coin += count; break;
    case RewardType::Exp: GiveExperience(call, count, gains); break;
    case RewardType::Card:
      for (int64_t i = 0; i < count; ++i) {
        auto& card = cards.Add(id, call.Now());
        // The lock is set before the card goes into the gains, so the client sees it at once.
        card.isLocked = CardMaster::GetByPK(id)->RarityId > SettingsOf(call).Game.AutoLockBorder;
        gains.userCardList.push_back(card);
      }
      break;
    case RewardType::Ornament:
      for (int64_t i = 0; i < count; ++i) {
        // The number follows the highest one held and is looked up anew for each piece, so several
        // ornaments in one gift get different numbers.
        int64_t last = 0;
        for (auto& ornament : items.ornaments) last = std::max(last, ornament.userOrnamentId);
        auto& ornament = items.ornaments.emplace_back();
        ornament.ornamentId = id;
        ornament.userOrnamentId = last + 1;
        ornament.slotPosition = -1;
        gains.userOrnamentList.push_back(ornament);
      }
      break;
    // A title is held once. Neither a higher count nor a second gift adds another entry.
    case RewardType::Honor: gains.userHonorList.push_back(Of<&HonorInfoNetworkModel::honorId>(items.honors, id)); break;
    // Nothing has been given or told at this point, so the caller can still handle the kind
    // itself.
    default: return false;
  }
  Tell(call, gains);
  return true;
}

void CountCards(const Cards& cards, CharacterNetworkModel& idol) {
  auto isMet = [&](const CardMaster& card) {
    auto held = std::ranges::find(cards.stock, card.CardId, &UserStockCardNetworkModel::cardId);
    // A stock card counts as met while some are held, even without an entry among the acquired.
    return cards.acquired.contains(card.CardId) || (held != cards.stock.end() && held->num > 0);
  };
  // Everything is counted afresh, so calling this again does no harm. Of four cards with three
  // met, two of which share a face, come 4 kinds, 3 acquired and 2 faces.
  idol.cardKinds = idol.acquiredCardKinds = 0;
  auto& faces = idol.acquiredFacialImageIds.emplace();
  for (auto card : CardMaster::AllBy<&CardMaster::CharacterId>(idol.characterId)) {
    if (card->CardId == CardMaster::ZeroProfileCardID) continue;               // nobody can have it
    ++*idol.cardKinds;
    if (!isMet(*card)) continue;
    ++*idol.acquiredCardKinds;
    if (!std::ranges::count(faces, card->FacialImageId)) faces.push_back(card->FacialImageId);
  }
}

void Acquire(Call& call, int64_t cardId, Acquisition& gains) {
  auto& cards = call.State<Cards>();
  auto id = static_cast<int32_t>(cardId);
  // Has to be asked before Meet, which creates the entry.
  bool isNew = !cards.acquired.contains(id);
  gains.acquiredCardList[id] = cards.Meet(cardId);
  auto card = CardMaster::GetByPK(cardId);
  auto& idols = call.State<Idols>().list;
  auto idol = card ? idols.find(card->CharacterId) : idols.end();
  if (!isNew || idol == idols.end()) return;
  CountCards(cards, idol->second);
  gains.characters[card->CharacterId] = idol->second;
}

void GiveExperience(Call& call, int64_t count, Acquisition& gains) {
  auto& status = call.State<UserStatus>();
  auto last = UserLevelMaster::GetLast();
  if (!last) return;
  auto before = status;
  bool isCompleted = false;                     // the highest level, once more
  if (status.level >= last->Level) {
    // At the top level experience goes round in a circle: with 1000 needed, 900 held and 300
    // gained, 200 remain and stamina is refilled once. A gain worth several rounds also refills it
    // only once. The lower bound of 1 keeps the remainder from dividing by zero.
    int64_t whole = std::max(last->NecessaryExp, 1), sum = status.subExp + count;
    isCompleted = sum >= whole;
    status.subExp = sum % whole;
    if (isCompleted) status.charisma += status.maxCharisma;
  } else {
    status.exp += count;
    // AccumulateExp is compared with the running total, which is never reset, so one large gain
    // can climb several levels. The test for the last level comes first, as no row is asked for
    // beyond it.
    while (status.level < last->Level && status.exp >= UserLevelMaster::GetByPK(status.level + 1)->AccumulateExp) {
      ++status.level;
      // Each third level raises the maximum before the refill uses it: reaching level 3 with
      // stamina 4 of 10 gives 15 of 11.
      status.maxCharisma += status.level % 3 == 0;
      status.charisma += status.maxCharisma;    // a new level refills it
    }
  }
  Tell(call, gains);
  if (status.level == before.level && !isCompleted) return;
  auto& rise = gains.levelUpInfo ? *gains.levelUpInfo : gains.levelUpInfo.emplace();
  // The values before the first rise stay, so two gains in one answer show as a single climb from
  // the very start.
  if (rise.beforeLevel) return;                 // rose before, in the same answer
  rise.beforeLevel = before.level;
  rise.beforeCharisma = before.charisma;
  rise.beforeMaxCharisma = before.maxCharisma;
  rise.beforeMaxFriend = UserLevelMaster::GetByPK(before.level)->MaxFriendNum;
}

void AddPrice(Proceeds& proceeds, const CardMaster& card, int64_t count) {
  auto rarity = card.RarityMaster();
  if (!rarity) return;
  // A missing key starts at 0, so calls for different cards add up: three cards at 100 make 300
  // under one entry.
  proceeds[{RewardType::Money, 0}] += rarity->SalesPrice * count;
  if (!card.IsStock()) proceeds[{RewardType::UserPoint, rarity->SellPointId}] += rarity->SellPointAmount * count;
  proceeds[{RewardType::UserPoint, RewardSellMaster::GStarPointId}] += RewardSellMaster::GetAmountGStarPointByCard(card.CardId) * count;
}

void PayOut(Call& call, const Proceeds& proceeds, Acquisition& gains) {
  // Entries of 0 arise when a card brings nothing of a kind. They are left out, since Give refuses
  // a count of 0.
  for (auto& [kind, amount] : proceeds)
    if (amount > 0) GiveOrSend(call, kind.first, kind.second, amount, gains, "売却したときに、持ちきれなかった分です。");
}

}
