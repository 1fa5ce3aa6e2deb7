// Tables about what is won, drawn and bought.
#include "Tables.h"
#include "gacha/BuffMaster.h"
#include "presents/MissionMaster.h"
#include "presents/RewardSellMaster.h"
#include "shop/PrizeshopItemMaster.h"
#include "wardrobe/ShopDressMaster.h"

namespace World {

void AddShops(Tables& tables) {
  tables.AddWritten<PrizeshopItemMaster>();
  tables.AddWritten<ShopDressMaster>();
  tables.AddWritten<ShopDressDetailMaster>();
  tables.AddWritten<ShopDressTickerMaster>();
  tables.AddWritten<BuffMaster>();
  tables.AddWritten<MissionMaster>();
  tables.AddWritten<RewardSellMaster>();
}

}
