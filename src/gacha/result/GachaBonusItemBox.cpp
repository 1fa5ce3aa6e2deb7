/*
 * Fills the bonus box and stamps the items that are new. SetData must come first: it makes the
 * icons and remembers which are new, and ShowStampAsync goes by that.
 */
#include "GachaBonusItemBox.h"
#include "foundation/InputBlocker.h"
#include "foundation/Sounds.h"
#include "foundation/text/MessageManager.h"

namespace ovo::Gacha {

void GachaBonusItemIcon::SetData(const NetworkModel::BonusBoxItemNetworkModel& item) {
  isNew = item.isNew;
  itemImage->SetData(::RewardData(item.itemType, item.itemId, item.itemNum));
  itemNumText->SetText(fmt::format("×{}", item.itemNum));
  if (lockImage) lockImage->SetActive(!item.isGet);
  // A new item shows no stamp yet, even if it is already owned; ShowStampAsync lands it later.
  getImage->Host().SetActive(item.isGet && !item.isNew);
}

Task<> GachaBonusItemIcon::ShowStampAsync() {
  PlaySE(SE::LoginBonus);
  getImage->Host().SetActive(true);
  getImage->Play("Land");
  co_await getImage->WaitEnd();
}

void GachaBonusItemBoxPopup::SetData(const NetworkModel::BonusBoxInfoNetworkModel& boxInfo) {
  constexpr int64_t normal = 1;
  int64_t open = 0;
  completeBonusIcon->Host().SetActive(false);
  for (auto& item : boxInfo.bonusList) {
    // Any other type goes to the single complete bonus icon and stays out of the count; a later
    // one would overwrite it.
    if (item.type != normal) {
      completeBonusIcon->Host().SetActive(true);
      completeBonusIcon->SetData(item);
      continue;
    }
    auto icon = normalItemIconBase->Host().Clone(normalItemIconBase->Host().Parent())->Get<GachaBonusItemIcon>();
    icon->Host().SetActive(true);
    icon->SetData(item);
    normalItemIcons.push_back(icon);
    // Counts what is still to be had: of six normal items with two received, the text gets 4 and
    // 6.
    open += !item.isGet;
  }
  // The template is gone after this, so SetData can fill a popup only once.
  normalItemIconBase->Host().Destroy();
  titleText->SetText(boxInfo.message);
  stepNumText->SetText(fmt::format("STEP {}", boxInfo.stepNum));
  stepNumText->Host().SetActive(boxInfo.stepNum > 0);
  itemBoxCount->SetText(MessageManager::GetMessage(MessageID::GachaItemBoxCount, open, normalItemIcons.size()));
}

Task<> GachaBonusItemBoxPopup::ShowStampAsync() {
  InputBlock block;
  std::vector<Task<>> stamps;
  for (auto& icon : normalItemIcons)
    if (icon->IsNew()) stamps.push_back(icon->ShowStampAsync());
  // The normal stamps run together, and all must end before the complete bonus has its turn.
  for (auto& stamp : stamps) co_await std::move(stamp);
  if (!completeBonusIcon->Host().IsActive() || !completeBonusIcon->IsNew()) co_return;
  PlaySE(SE::LoginBonusComplete);
  completeAnimation->Host().SetActive(true);
  completeAnimation->Play();
  co_await completeAnimation->WaitEnd();
  completeAnimation->Host().SetActive(false);
  co_await completeBonusIcon->ShowStampAsync();
}

}

DEFINE_COMPONENT(ovo::Gacha::GachaBonusItemIcon)
DEFINE_COMPONENT(ovo::Gacha::GachaBonusItemBoxPopup)
