/*
 * Shows the player's charisma beside the number owned of one item, and guards the start of a
 * battle by its charisma cost.
 */
#include "ItemBoostGauge.h"
#include "foundation/text/RichTextExtension.h"
#include "player/ItemMaster.h"
#include "player/Player.h"
#include "player/Recovery.h"

Task<> GaugeBoostItem::InitializeAsync(ItemID item) {
  auto id = static_cast<int64_t>(item);
  RichTextExtension::SetText(*countText, Player::Instance().GetItemNum(id));
  shopButton->SetItem(item);
  auto master = ItemMaster::GetByPK(id);
  // Count and shop button are set before this, so an item without master data still shows them,
  // only without name and icon.
  if (!master) co_return;
  nameText->SetText(master->ItemName);
  co_await icon->LoadingIconAsync(master->GetSmallIconFileName());
}

namespace ovo::Component {

Task<> ItemBoostGaugePresenter::InitializeAsync(ItemID item) {
  charismaGauge->Initialize();
  return boostItem->InitializeAsync(item);
}

Task<bool> ItemBoostGaugePresenter::CheckEnoughCpResourceAsync(int64_t costCp) {
  // Read anew on each pass, since one item may not refill enough: at a cost of 30, going from 10
  // to 20 asks again.
  while (GaugeUtility::GetCurrentRecoveryPoint(CharismaGaugeModel()) < costCp)
    if (!co_await RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([self = Ref(this)] {
          // The component may be gone by the time an item is used, so the reference is tested
          // first.
          if (self) self->charismaGauge->Initialize();
        }))
      co_return false;
  co_return true;
}

}

DEFINE_COMPONENT(GaugeBoostItem)
DEFINE_COMPONENT(ovo::Component::ItemBoostGaugePresenter)
