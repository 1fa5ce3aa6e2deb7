/*
 * Leads the player from other screens into the shop scene. The scene gets a ShopLoadParameter that
 * names a reward or a shop with its tab, or none where the reward is in no line-up. At start two
 * hooks are filled and the scene is registered for server callbacks, so that callers elsewhere get
 * here without including the shop. The offer of a limited shop goes through a popup first, and
 * only its OK loads the scene.
 */
#include "MoveToShop.h"
#include "ShopModels.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "live/result/Hooks.h"
#include "player/Hooks.h"
#include "player/ItemMaster.h"
#include "player/Player.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

namespace MoveToShopUseCase {

Task<bool> LoadSceneAsync(RewardType rewardType, int64_t rewardId, MessageID question) {
  if (question != MessageID::None) {
    auto item = ItemMaster::GetByPK(rewardId);
    auto text = MessageManager::GetMessage(question, item ? item->ItemName : std::string());
    if (!co_await DevuPopupCreator::YesNoPopupAsync(text)) co_return false;
  }
  // Looked up after the answer, so the line-up is that of the moment of leaving. What is not in it
  // still opens the shop.
  bool isSold = Player::Instance().ShopLineup.IsLineup(rewardType, rewardId);
  SceneManager::Instance().LoadScene(Scene::Shop, isSold ? std::make_shared<ShopLoadParameter>(rewardType, rewardId) : nullptr);
  co_return true;
}

void LoadScene(int32_t shopId, int32_t shopTabId) {
  SceneManager::Instance().LoadScene(Scene::Shop, std::make_shared<ShopLoadParameter>(shopId, shopTabId));
}

}

void ItemShopButton::SetItem(ItemID newItem) {
  item = newItem;
  // A tap looks again in LoadSceneAsync, so a line-up that has changed since costs only the load
  // parameter.
  Host().SetActive(Player::Instance().ShopLineup.IsLineup(RewardType::Item, static_cast<int64_t>(item)));
}
void ItemShopButton::OnStart() {
  // The item is read at the tap, not here, so SetItem may come later and change it.
  Get<Button>()->Clicked().Subscribe(*this,
    [this] { Forget(MoveToShopUseCase::LoadSceneAsync(RewardType::Item, static_cast<int64_t>(item), MessageID::ShopLeadWithItemName)); });
}

DEFINE_COMPONENT(ItemShopButton)

namespace ovo::Shop {

void AppearLimitedShopPopup::SetData(const NetworkModel::LimitedShopNetworkModel& shop) {
  auto seen = shop.appearance.value_or(NetworkModel::ShopAppearanceCountNetworkModel{});
  // Tells how many are used up: max 3 with remain 1 gives 2 of 3.
  remainAppearanceText->SetText(MessageManager::GetMessage(MessageID::TodaysAppearCount, seen.max - seen.remain, seen.max));
  okButton->Clicked().Subscribe(*this, [this] { setResultValue(true); });
  Forget(CloseInTimeAsync(shop.endTime));
}

Task<> AppearLimitedShopPopup::CloseInTimeAsync(int64_t endTime) {
  co_await countDownTimer->StartAndWaitCountDownAsync(endTime);
  // The popup itself stays open; only the way to the shop is shut.
  okButton->SetInteractable(false);
}

// Ends when the player has decided. Who goes there leaves the screen that asked.
static Task<> ConfirmAndOpenAsync(NetworkModel::LimitedShopNetworkModel shop) {
  // The last second still counts: an endTime of 100 is passed over from 101 on.
  if (shop.endTime < Orrery::Common::Utility::GetUnixTime()) co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<AppearLimitedShopPopup>();
  popup->SetData(shop);
  if (co_await popup->ShowAndWaitHidePopupAsync()) MoveToShopUseCase::LoadScene(static_cast<int32_t>(shop.shopId), 0);
}

AT_START {
  Hooks::openShop = [](auto type, auto id) { return MoveToShopUseCase::LoadSceneAsync(type, id, MessageID::ShopLeadWithItemName); };
  Hooks::offerLimitedShop = ConfirmAndOpenAsync;
  ServerCallbackAnalyzer::RegisterScene(Scene::Shop, 2, [](ServerCallbackParameter& pieces) {
    // Declarators run left to right, so the shop leaves the queue before the tab.
    int shop = pieces.dequeueInt(), tab = pieces.dequeueInt();
    return std::make_shared<ShopLoadParameter>(shop, tab);
  });
}

DEFINE_COMPONENT(AppearLimitedShopPopup)

}
