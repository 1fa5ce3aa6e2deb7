/*
 * Lets the player choose how far an event live is boosted, by resource and by item, and in which
 * mode it is played. SetData fills the popup and ties both sliders to ShowTotal, so the total
 * follows each change. The caller then waits on WaitDecision, which the mode panel answers with a
 * mode and HideAsync with none. SaveValue and HasEnoughAsync are separate steps for the caller,
 * and neither hides the popup, so a start that fails for want of something can be tried again.
 */
#include "EventBoost.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "player/Player.h"
#include "storage/SaveManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

// ---- the item

static SaveManager::Key FixMaxKey(ItemID item) { return {SaveKey::BoostFixMax, std::string(NameOf(item))}; }
// A locked slider starts at 0, so the stored number of items does not count in the total.
int32_t ItemBoostSlider::getInitialCoefficient() const { return isUsable ? ItemIDExtension::GetItemUseNum(itemId, 0) : 0; }
bool ItemBoostSlider::getInitialFixMax() const { return isUsable && SaveManager::GetBool(FixMaxKey(itemId), false); }

// The two getters above read itemId and isUsable, so both must be set before the base is
// initialized and may ask for them.
void ItemBoostSlider::Initialize(ItemID item, bool canBeUsed, int32_t limit, std::function<void(int32_t)> onUpdate) {
  itemId = item;
  isUsable = canBeUsed;
  lock->SetActive(!isUsable);
  auto master = ItemMaster::GetByPK(static_cast<int32_t>(item));
  itemNameText->SetText(master ? master->ItemName : std::string());
  if (master) ResourceManager::Instance().LoadTexture(*itemIcon, master->GetSmallIconFileName());
  itemNumText->SetText(Format("×{0}", Player::Instance().GetItemNum(item)));
  shopButton->SetItem(item);
  // Each step takes one item. The stock is a function and not a number, so each call asks Player
  // anew.
  BoostSliderBase::Initialize({.Cost = 1,
    .MaxCoefficient = limit,
    .GetCurrentResourceNum = [item] { return int64_t{Player::Instance().GetItemNum(item)}; },
    .OnUpdate = {onUpdate}});
}

void ItemBoostSlider::SaveValue(bool isUpdate) {
  // Leaves here so that the 0 of a locked slider does not replace the number stored for lives
  // where the item can be used.
  if (!isUsable) return;
  if (isUpdate) updateValue(isNowFixMax, NowCoefficient());
  SaveManager::SetBool(FixMaxKey(itemId), isNowFixMax);
  ItemIDExtension::SaveItemUseNum(itemId, NowCoefficient());
}

// ---- the popup

std::string MacaronsAreMissing(const std::string& name) {
  return MessageManager::GetMessage(MessageID::ConsumePointShortage, name) + "\nいつもの曲をうたうと、もらえます。";
}

void EventBoostSelectPopup::SetData(const EventBoostModel& model, const ConsumeResourceConfig& resource) {
  kind = model.Kind;
  idolEffect = model.IdolEffect.value_or(0);
  resourceName = resource.ResourceName;
  if (resource.IsMacaron()) title->SetText(MessageManager::GetMessage(MessageID::BoostRateSelect));
  else if (kind.Situation == LiveSituation::GalaliveEventSong) title->SetText(resourceName + " ブースト");
  costGauge->ShowCost(kind.Resource, EventDataStore::Instance().EventType(), resource.CurrentNum());
  consumeNameText->SetText(MessageManager::GetMessage(
    MessageID::ConsumePoint, resource.IsMacaron() ? resourceName : ConsumeResourceTypeExtension::GetResourceShortName(kind.Resource)));
  pointsNameText->SetText(model.Points);
  idolEffectValueText->SetText(Format("＋{0}%", idolEffect));
  // The parent is switched, so whatever stands beside the value goes with it.
  idolEffectValueText->Host().Parent()->SetActive(model.IdolEffect.has_value());

  itemBoostSlider->Host().SetActive(kind.BoostItem.has_value());
  descriptionText->Host().SetActive(!kind.BoostItem);
  descriptionText->SetText(MessageManager::GetMessage(
    MessageID::BoostDescriptionForLiveEvent, resource.ResourceName, resource.MacaronName.empty() ? model.Points : resource.MacaronName));
  // Without an item itemEffect keeps its old value, but ItemUseNum() is 0 then and the product
  // adds nothing.
  if (kind.BoostItem) {
    auto item = ItemMaster::GetByPK(static_cast<int32_t>(*kind.BoostItem));
    itemEffect = item ? item->Effect : 0;
    itemBoostSlider->Initialize(*kind.BoostItem, kind.IsUsableItemBoost(), model.ItemLimit, [this](int32_t) { ShowTotal(); });
  }
  // The callback goes into a config of its own, as the caller's is const.
  ResourceBoostSelectConfig config = resource;
  config.OnUpdate = {[this](int32_t) { ShowTotal(); }};
  resourceBoostPanel->Initialize(config);
  ShowTotal();
  liveModeSelectPanel->SetData(model.PlayMode, [this](LivePlayMode mode) { decision.Set(mode); });
}

void EventBoostSelectPopup::ShowTotal() {
  auto total = TotalEffect(Coefficient(), idolEffect, ItemUseNum(), itemEffect);
  // With coefficient 1, idol effect 5 and no items the total is 105, shown as ×1.05; without D2 it
  // would read ×1.5.
  totalBoostValueText->SetText(Format("×{0}.{1:D2}", total / 100, total % 100));
}

void EventBoostSelectPopup::SaveValue(bool isUpdate) {
  if (kind.BoostItem) itemBoostSlider->SaveValue(isUpdate);
  resourceBoostPanel->SaveValue(isUpdate);
}

Task<bool> EventBoostSelectPopup::HasEnoughAsync() {
  // Items come first: when they are short the player is led to the shop and the resource is not
  // looked at.
  if (kind.BoostItem && Player::Instance().GetItemNum(*kind.BoostItem) < ItemUseNum()) {
    co_await MoveToShopUseCase::LoadSceneAsync(RewardType::Item, static_cast<int64_t>(*kind.BoostItem), MessageID::NoItemGoShop);
    co_return false;
  }
  co_return co_await resourceBoostPanel->HasEnoughAsync([this] { return RecoverAsync(); });
}

Task<bool> EventBoostSelectPopup::RecoverAsync() {
  if (ConsumeResourceTypeExtension::IsRecoverableType(kind.Resource)) co_return co_await costGauge->RecoverAsync();
  co_await DevuPopupCreator::OkPopupAsync(MacaronsAreMissing(resourceName));
  co_return false;
}

Task<> EventBoostSelectPopup::HideAsync() {
  // Wakes a caller that still waits for a mode. This is no coroutine, so it happens at the call
  // and not when the task is awaited.
  decision.Set(std::nullopt);
  return PopupBase::HideAsync();
}

DEFINE_COMPONENT(ItemBoostSlider)
DEFINE_COMPONENT(EventBoostSelectPopup)
