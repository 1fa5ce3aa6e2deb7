// The prize exchanges, the dress shop, and ornaments: worn and sold.
#include "net/messages/PrizeShop.h"
#include "server/Events.h"
#include "server/Missions.h"
#include "server/Presents.h"
#include "server/Shops.h"
#include "server/Surprises.h"
#include "cards/CardMaster.h"
#include "cards/Ornament.h"
#include "shop/PrizeshopItemMaster.h"
#include "wardrobe/ShopDressMaster.h"
#include <algorithm>
#include <fmt/format.h>
#include <set>

namespace Server {

using namespace NetworkModel;

// Lets the player trade: items or event points for prizes, tickets for dresses, ornaments for what
// they sell at. A prize or dress order looks up the offer, refuses it when it is gone or the
// number is out of range, takes the payment and then gives the goods. Trades counts what was taken
// of each prize, and Supply reads those counts back both for the list and for the check of an
// order. Ornaments stay in the player's items; whenever they change places or are sold,
// CountBonuses works out the idols' bonuses anew.
struct Trades {
  RECORD(Trades, Engine::NoBase)
  using Tallies = Engine::OrderedMap<int64_t, Tally>;
  FIELD(done, Tallies);                         // by prize
  RECORD_END
};

static int64_t Supply(Call& call, const PrizeshopItemMaster& prize) {
  bool isTitle = prize.PrizeType == static_cast<int32_t>(RewardType::Honor);
  // Looked at before the limit, so a title that the player has is out of supply even if its row
  // sets no limit.
  if (isTitle && std::ranges::count(call.State<Items>().honors, prize.PrizeId, &HonorInfoNetworkModel::honorId)) return 0;
  // -1 stands for no limit. The order below therefore compares with the supply just when it is 0
  // or more.
  if (!prize.TradeCountLimit) return -1;
  // With a limit of 5 and 3 traded in the current period, 2 are left. The 0 matters: if more was
  // traded than the limit allows, a negative number would read as unlimited.
  return std::max<int64_t>(
    prize.TradeCountLimit - call.State<Trades>().done[prize.ShopPrizeId].In(static_cast<Period>(prize.ResetType), call.Now()), 0);
}
static bool IsOffered(Call& call, const PrizeshopItemMaster& prize) {
  // The start belongs to the time of the offer and the end doesn't; an EndTime of 0 means that it
  // has none.
  return !prize.DeleteFlg && call.Now() >= prize.StartTime && (!prize.EndTime || call.Now() < prize.EndTime);
}

static std::vector<PrizeCategory> Prizes(Call& call, int64_t exchange) {
  std::vector<PrizeCategory> tabs;
  for (auto& row : PrizeshopItemMaster::Load())
    if (row.ShopCategory == exchange && IsOffered(call, row)) {
      // Tabs stand in the order in which their categories first turn up in the table. A prize that
      // is out of supply stays in the list, with 0.
      auto tab = std::ranges::find(tabs, row.Category, &PrizeCategory::prizeCategory);
      if (tab == tabs.end())
        tab = tabs.insert(
          tab, PrizeCategory{.prizeCategory = row.Category, .menuButtonPath = fmt::format("prize_menu_{:02}.png", row.Category)});
      // The points of an event are worth nothing when it is over.
      auto& prize = tab->prizeItemList.emplace_back(PrizeItem{.shopPrizeId = row.ShopPrizeId,
        .supplyCount = Supply(call, row),
        .tradeTimeLimit = row.PaidWithEvent() ? RoundAt(FindEvent(row.PaidWithEvent()), call.Now()).next : row.EndTime});
      if (row.PrizeType == static_cast<int32_t>(RewardType::Card))
        for (auto [rarity, count] : OwnedByRarity(call, row.PrizeId)) prize.userItemInfoList.push_back({rarity, count});
    }
  return tabs;
}

OPERATION(ResPrizeShopMain) {
  auto type = static_cast<RewardType>(asked.itemType);
  auto id = asked.itemId;
  // A mere carrier: Tell fills it, and the two numbers that this screen needs are copied from it.
  Acquisition now;
  Tell(call, now);
  auto& status = answer.userStatus.emplace();
  status.nextLvExp = now.userStatus->nextLvExp;
  status.friendPoint = now.userStatus->friendPoint;
  if (type == RewardType::EventPoint) status.consumableEventPoint = CatchUp(call, FindEvent(id)).purse;
  // Exchanges for event points have the negative event id as their category: event 3 is found
  // under -3. Without the test for a positive id, a request for one kind of exchange could reach
  // into the other.
  if (id > 0 && (type == RewardType::Item || type == RewardType::EventPoint))
    answer.prizeCategoryList = Prizes(call, type == RewardType::Item ? id : -id);
}

OPERATION(ResPrizeShopResult) {
  auto prize = PrizeshopItemMaster::GetByPK(asked.shopPrizeId);
  auto count = asked.prizeNum;
  if (!prize || !IsOffered(call, *prize)) throw Refusal{PrizeIsGone};
  auto most = prize->PrizeType == static_cast<int32_t>(RewardType::Random) ? 999 : 1'000'000;         // each surprise is drawn by itself
  // Supply is asked again here rather than taken from the list that the client saw, which may be
  // out of date.
  if (auto supply = Supply(call, *prize); count < 1 || count > most || (supply >= 0 && count > supply)) throw Refusal{CannotTradeSoMany};
  if (auto event = prize->PaidWithEvent()) {
    // Too few points throw here, before the trade is counted and before something is given.
    PayPoints(call, FindEvent(event), prize->Price * count);
    answer.consumableEventPoint = CatchUp(call, FindEvent(event)).purse;
  } else Pay(call, RewardType::Item, prize->ShopCategory, prize->Price * count);         // which the client takes out of its own list
  call.State<Trades>().done[prize->ShopPrizeId].Add(static_cast<Period>(prize->ResetType), call.Now(), count);
  auto& gains = answer.acquisition.emplace();
  Tell(call, gains);
  auto give = [&](RewardType type, int64_t id, int64_t number) {
    // Once one gift isn't given directly, the flag stays set, however many follow.
    answer.isPresentBox |= !GiveOrSend(call, type, id, number, gains, "交換所の景品です。");
  };
  // A prize of 3 traded twice is given as 6 in one go; a random one is drawn 6 times, and each
  // result is told on its own.
  if (auto type = static_cast<RewardType>(prize->PrizeType); type != RewardType::Random)
    give(type, prize->PrizeId, prize->PrizeNum * count);
  else
    for (int64_t i = 0; i < prize->PrizeNum * count; ++i) {
      auto table = SurprisesOf(prize->PrizeId);
      if (table.empty()) throw Refusal{PrizeIsGone};
      auto& won = Draw(table, &Surprise::weight);
      give(won.type, won.id, won.count);
      answer.randomReward.push_back(won.AsReward());
    }
  // Built after the trade has been counted, so the supply in it is already the new one.
  answer.prizeCategoryList = Prizes(call, prize->ShopCategory);
}

// ---- dresses

struct Wardrobe {
  RECORD(Wardrobe, Engine::NoBase)
  FIELD(seen, std::vector<int32_t>);            // entries of the shop
  RECORD_END
};

// Here the last second still belongs to the sale, unlike with prizes, and an EndTime of 0 doesn't
// mean endless.
static bool IsOnSale(const ShopDressMaster& dress, int64_t now) { return now >= dress.StartTime && now <= dress.EndTime; }

bool HasNewDresses(Call& call) {
  // Just looks and marks nothing; the news ends when the shop is opened and ResDressShop fills the
  // list.
  auto& seen = call.State<Wardrobe>().seen;
  return ShopDressMaster::Find([&](auto& dress) { return IsOnSale(dress, call.Now()) && !std::ranges::count(seen, dress.ShopDressId); }) !=
    nullptr;
}

OPERATION(ResDressShop) {
  auto& seen = call.State<Wardrobe>().seen;
  // Filled anew with what is on sale now. A dress that has left the shop is forgotten at the next
  // visit, and counts as new if it comes back after that.
  seen.clear();
  for (auto& dress : ShopDressMaster::Load())
    if (IsOnSale(dress, call.Now())) seen.push_back(static_cast<int32_t>(dress.ShopDressId));
}

OPERATION(ResDressShopResult) {
  auto offer = ShopDressMaster::GetByPK(asked.shopDressId);
  auto count = asked.num;
  if (!offer || !IsOnSale(*offer, call.Now())) throw Refusal{DressIsGone};
  if (count < 1 || count > 99) throw Refusal{CannotTradeSoManyAtOnce};
  Pay(call, RewardType::CostumeTicket, 0, offer->Price * count);
  Acquisition gains;
  // A set is taken apart: with a part of Num 2 and 3 sets ordered, 6 of that dress are given.
  if (!offer->IsSet()) GiveWithRoom(call, RewardType::Dress, offer->DetailId, count, gains);
  else
    for (auto* part : ShopDressDetailMaster::AllBy<&ShopDressDetailMaster::DetailId>(offer->DetailId))
      GiveWithRoom(call, RewardType::Dress, part->DressId, part->Num * count, gains);
  if (gains.userDressList.empty()) throw Refusal{DressIsGone};
  // One order is one purchase, whatever the number of dresses.
  ++call.State<Deeds>().purchases;
  answer.userDressList = gains.userDressList;
  answer.userStatus = UserStatusForDressShopResult{.costumeTicket = call.State<UserStatus>().costumeTicket};
}

// ---- ornaments

static UserOrnament& OrnamentOf(Call& call, int64_t id) {
  auto& owned = call.State<Items>().ornaments;
  auto found = std::ranges::find(owned, id, &UserOrnament::userOrnamentId);
  if (found == owned.end()) throw Refusal{OrnamentIsGone};
  // This points into the player's list, so it must not be used after something has been added to
  // the list or erased from it.
  return *found;
}

// What an idol's ornaments do for her is told at the next login; until then the client counts itself.
static void CountBonuses(Call& call) {
  for (auto& [id, idol] : call.State<Idols>().list) {
    // Counted from zero and then assigned, not added, so an idol who has lost her last ornament
    // goes back to 0 and a second call changes nothing.
    int32_t atk = 0, hp = 0;
    for (auto& ornament : call.State<Items>().ornaments)
      if (auto row = AuraOrnamentMaster::GetByPK(ornament.ornamentId); row && ornament.characterId == id) {
        atk += row->GetEffectAtk(id);
        hp += row->GetEffectHp(id);
      }
    idol.ornamentBonusAtk = atk;
    idol.ornamentBonusHp = hp;
  }
}

OPERATION(ResOrnamentUpdate) {
  auto& idols = call.State<Idols>().list;
  for (auto& place : asked.updated) {
    auto& ornament = OrnamentOf(call, place.user_ornament_id);
    auto idol = std::ranges::find(idols, place.character_id, [](auto& entry) { return int64_t{entry.first}; });
    // Character 0 takes the ornament off and needs no slot. Otherwise the player must have the
    // idol, and with 3 slots the places are 0 to 2.
    if (place.character_id != 0 && (idol == idols.end() || place.slot < 0 || place.slot >= idol->second.slot))
      throw Refusal{OrnamentDoesNotFit};
    ornament.characterId = place.character_id;
    ornament.slotPosition = place.character_id ? place.slot : -1;
  }
  // Checked after the whole request has been carried out, so that two ornaments can change places:
  // in between, both are in the same one.
  std::set<std::pair<int64_t, int64_t>> taken;
  for (auto& ornament : call.State<Items>().ornaments)
    if (ornament.characterId && !taken.emplace(ornament.characterId, ornament.slotPosition).second) throw Refusal{OrnamentsShareAPlace};
  CountBonuses(call);
}

OPERATION(ResOrnamentSell) {
  Proceeds proceeds;
  for (auto id : asked.targets) {
    // The row is found before the ornament is erased. An id that is sent twice is refused the
    // second time, because OrnamentOf no longer finds it.
    auto row = AuraOrnamentMaster::GetByPK(OrnamentOf(call, id).ornamentId);
    if (row) proceeds[{static_cast<RewardType>(row->SellType), 0}] += row->SellNum;
    std::erase_if(call.State<Items>().ornaments, [id](auto& one) { return one.userOrnamentId == id; });
  }
  if (asked.targets.empty()) throw Refusal{NoOrnamentIsChosen};
  // Something that was worn may have been sold.
  CountBonuses(call);
  Acquisition gains;
  PayOut(call, proceeds, gains);
  // Read after PayOut, so that the proceeds are in it.
  answer.userStatus = OrnamentSellUserStatusNetworkModel{.money = call.State<UserStatus>().money};
}

}
