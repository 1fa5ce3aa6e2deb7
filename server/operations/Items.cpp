// Items: listed, sold and used.
#include "net/messages/Present.h"
#include "server/Calendar.h"
#include "server/Songs.h"
#include "player/ItemMaster.h"
#include "presents/RewardSellMaster.h"
#include "storage/SystemConfigMaster.h"

namespace Server {

using namespace NetworkModel;

// Removes count pieces and returns the changed entry. A count of 0 or less is refused, since
// -count would otherwise add items.
static UserItem& Take(Call& call, int64_t id, int64_t count) {
  auto& items = call.State<Items>();
  if (count <= 0 || items.Count(id) < count) throw Refusal{NotEnoughItems};
  return items.Change(id, -count);
}

OPERATION(ResItemMain) { answer.userItemList = call.State<Items>().items; }

OPERATION(ResItemSell) {
  // The id alone does not decide: the row must also be of the kind Item.
  auto price = RewardSellMaster::Find(
    [id = asked.itemId](auto& row) { return row.SellId == id && row.SellType == static_cast<int32_t>(RewardSellMaster::Kind::Item); });
  if (!price) throw Refusal{ItemCannotBeSold};
  // Comes after the price check and before the payout, so useNum is known to be positive and owned
  // when it multiplies the price. Three pieces at 50 bring 150.
  Take(call, asked.itemId, asked.useNum);       // the client counts it down itself
  PayOut(
    call, {{{static_cast<RewardType>(price->RewardType), price->RewardId}, price->RewardNum * asked.useNum}}, answer.acquisition.emplace());
}

OPERATION(ResItemExpiration) { answer.expireTime = static_cast<int32_t>(EndOf(Period::Month, call.Now())); }

// What refills stamina or brings legend plays back. Whatever else can be used has its own request.
OPERATION(ResUseItem) {
  answer.userItem = Take(call, asked.itemId, asked.itemNum);
  auto item = ItemMaster::GetByPK(answer.userItem->itemId);
  auto& status = call.State<UserStatus>();
  Recover(status, call.Now());
  if (item && item->Is(ItemCategory::Recovery, ItemEffectType::Legend)) {
    auto& songs = call.State<Songs>();
    // A new day sets legendLives to 0, so this must run before the counter is read.
    songs.BeginDay(call.Now());
    if (songs.legendLives == 0) throw Refusal{LegendLivesAreFull};
    // The counter holds plays used, so the item lowers it. With 2 used and an effect of 3 it stops
    // at 0, not -1.
    songs.legendLives = std::max<int64_t>(songs.legendLives - asked.itemNum * item->Effect, 0);
    answer.legendPlayableCount = songs.LegendLeft();
  } else if (item && item->Is(ItemCategory::Recovery, ItemEffectType::Charisma)) {
    // A limit of 0 means that there is none, here and at the cut below.
    int64_t most = GetValue(ConfigDefinition::MaxOverflowCharisma);
    if (most && status.charisma >= most) throw Refusal{CharismaIsFull};
    // Either a share of maxCharisma or a fixed amount for each piece. The sum may pass
    // maxCharisma; the overflow limit alone cuts it.
    status.charisma += asked.itemNum *
      (item->EffectKind == static_cast<int32_t>(ItemEffectKind::Percentage) ? status.maxCharisma * item->Effect / ItemMaster::Percentage
                                                                            : item->Effect);
    if (most) status.charisma = std::min(status.charisma, most);
  } else {
    throw Refusal{ItemHasNoUseHere};
  }
  answer.userStatus.emplace();
  Engine::CopyFields(*answer.userStatus, status);
}

}
