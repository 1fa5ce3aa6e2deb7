#include "ItemBoostGauge.h"
#include "foundation/text/RichTextExtension.h"
#include "player/ItemMaster.h"
#include "player/Player.h"
#include "player/Recovery.h"
#include "shop/MoveToShop.h"

void GaugeBoostItem::OnStart() {
  shopButton->Clicked().Subscribe(*this,
    [this] { Forget(MoveToShopUseCase::LoadSceneAsync(RewardType::Item, static_cast<int64_t>(item), MessageID::ShopLeadWithItemName)); });
}

Task<> GaugeBoostItem::InitializeAsync(ItemID newItem) {
  item = newItem;
  auto id = static_cast<int64_t>(item);
  RichTextExtension::SetText(*countText, Player::Instance().GetItemNum(id));
  shopButton->Host().SetActive(Player::Instance().ShopLineup.IsLineup(RewardType::Item, id));
  auto master = ItemMaster::GetByPK(id);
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
  while (GaugeUtility::GetCurrentRecoveryPoint(CharismaGaugeModel()) < costCp)
    if (!co_await RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([self = Ref(this)] {
          if (self) self->charismaGauge->Initialize();
        }))
      co_return false;
  co_return true;
}

}

DEFINE_COMPONENT(GaugeBoostItem)
DEFINE_COMPONENT(ovo::Component::ItemBoostGaugePresenter)
