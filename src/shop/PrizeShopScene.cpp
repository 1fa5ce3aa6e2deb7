/*
 * Shows the prizes that one currency buys and carries out the trades. LoadAsync takes the currency
 * from the load parameter, asks the server for the categories and builds tabs and menus, after
 * which Activate and ShowTab put one tab into the list. A tap starts TradeAsync, which asks for a
 * number and sends it through ConnectResultAsync; on success TellResultAsync renews amounts and
 * tabs from the answer and then shows the popups. The steps share currency, tabs and shown, and
 * the menus must keep the order of tabs, since a menu's index picks its tab.
 */
#include "PrizeShopScene.h"
#include "MoveToShop.h"
#include "SingleGachaAnimation.h"
#include "cards/UserCard.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"
#include "home/Hooks.h"
#include "net/SceneRequest.h"
#include "net/messages/Present.h"
#include "player/ItemMaster.h"
#include "player/LevelUp.h"
#include "player/Hooks.h"
#include "player/Player.h"
#include "player/RewardPopups.h"
#include "storage/SystemConfigMaster.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

namespace PrizeShop {

using MessageManager::GetMessage;
using Orrery::Common::Utility::GetUnixTime;

// ---- a prize

PrizeShopListData::PrizeShopListData(const NetworkModel::PrizeItem& item, const PrizeshopItemMaster& master, std::string currencyIcon)
  : IPrizeData{RewardData(master.PrizeType, master.PrizeId, master.PrizeNum), master.PrizeName, master.Price, item.supplyCount},
    Item(item),
    CurrencyIcon(std::move(currencyIcon)),
    Priority(master.Priority) {}

bool PrizeShopListData::IsTradable() const {
  // A supply of 0 is sold out, a negative one has no limit. A time limit of 0 means no deadline;
  // with 1000 the prize can be had at 999 and no longer at 1000.
  if (SupplyCount == 0 || (Item.tradeTimeLimit && Item.tradeTimeLimit - GetUnixTime() < 1)) return false;
  if (Reward.Type == RewardType::Exp) return Player::Instance().UserStatus.nextLvExp >= 1;
  auto item = Reward.ItemMaster();
  // What has no item master is not bounded here, nor are consume items. Others stop at MaxNum:
  // with 99, owning 98 still passes and owning 99 does not.
  return !item || item->IsConsumeItem() || Reward.GetCurrentNum() < item->MaxNum;
}

void PrizeShopNode::UpdateData() {
  auto& prize = *Data<PrizeShopListData>();
  ShowTradable(prize.IsTradable());
  priceText->SetText(NumberExtension::ToCommaString(prize.Price));
  ResourceManager::Instance().LoadTexture(*priceIcon, prize.CurrencyIcon);
  bool isLimited = prize.SupplyCount >= 0;
  tradeCountLimit->Host().SetActive(isLimited);
  noCountLabel->SetActive(!isLimited);
  tradeCountLimit->SetText(GetMessage(MessageID::PrizeShopLeftCount, prize.SupplyCount));
  // Stays after ShowTradable and the count label: a deadline already past runs its callback at
  // once, which hides the count and draws the veil, and the lines above would undo that.
  ShowDeadline();

  // Owning two cards of rarity R and one of SR gives "R:2 SR:1", the numbers in their own size. A
  // rarity that the table lacks is skipped.
  std::string counts;
  for (auto& owned : prize.Item.userItemInfoList)
    if (auto rarity = CardRarityMaster::GetByPK(static_cast<int32_t>(owned.itemRarity)))
      counts +=
        (counts.empty() ? "" : " ") + rarity->RarityAbbreviation + Format(":<size={0}>{1}</size>", CardNumFontSize, owned.itemCount);
  itemNumCount->Host().SetActive(!counts.empty());
  itemNumCount->SetText(counts);
  rewardIcon->SetData(prize.Reward);
  nameText->SetText(prize.Name);
}

void PrizeShopNode::ShowTradable(bool isTradable) {
  button->SetInteractable(isTradable);
  veil->SetActive(!isTradable);
}

void PrizeShopNode::ShowDeadline() {
  auto limit = Data<PrizeShopListData>()->Item.tradeTimeLimit;
  // Ends the countdown of the prize shown before, whose callback would otherwise veil this one,
  // even if this one has no deadline.
  timer->StopTime();
  timer->Host().SetActive(limit != 0);
  if (!limit) return;
  timer->SetLimit(limit - GetUnixTime(), [this] {
    tradeCountLimit->Host().SetActive(false);
    ShowTradable(false);
  });
  timer->SetText(TimeUtility::UnixTimeToDateString(limit, DateFormatType::WithoutYearAndSeconds, {.isLimit = true}));
}

// ---- surprises

void PrizeContentPopup::SetData(const std::vector<RewardData>& rewards, bool canTrade) {
  list->SetView(rewards, 320);
  // Adds to the present height, so a second call on the same popup would make it grow again.
  window->SetHeight(window->Size().y + list->Host().Size().y);
  tradeButton->SetInteractable(canTrade);
}

// ---- the screen

struct PrizeTab : TabListMenuData {
  explicit PrizeTab(std::string path) : path(std::move(path)) {}
  std::string MenuPath() const override { return path; }
  std::string path;
};

Task<> PrizeShopScene::LoadAsync() {
  PrizeShopLoadParameter wanted;
  // Opened without a parameter, the scene keeps the defaults.
  if (auto parameter = SceneManager::Instance().LoadParameter<PrizeShopLoadParameter>()) wanted = *parameter;
  currency = {wanted.Data.Type, wanted.Data.Id, 0};
  title->SetText(GetMessage(MessageID::PrizeShopTitle, currency.Name()));
  auto reply = co_await Ask<NetworkModel::ResPrizeShopMain>({.itemType = static_cast<int64_t>(currency.Type), .itemId = currency.Id});
  // Must come before SetCategories: its sorting asks IsTradable, which reads nextLvExp from this
  // status.
  if (reply.userStatus) Player::Instance().CopyUserStatus(*reply.userStatus);
  // Event points are taken from the reply, other currencies from what the player holds.
  currency.Num =
    currency.Type == RewardType::EventPoint && reply.userStatus ? reply.userStatus->consumableEventPoint : currency.GetCurrentNum();
  list->SetNoElementsMessage(MessageID::NoPrizeWarning);
  // The prize is looked up at the tap, in the tab shown then. TradeAsync gets a shared reference,
  // which lasts although a trade rebuilds tabs.
  list->AddNodeTapEvent([this](int index) { Forget(TradeAsync(tabs[shown][index])); });
  idols->OnClickExtendButton().Subscribe(
    *this, [] { Forget(Hooks::openShop(RewardType::Item, static_cast<int64_t>(ItemID::CardExtension))); });
  // Before initialize, since activating a tab reads tabs.
  SetCategories(reply.prizeCategoryList);
  UpdateStatus();
  Row menus;
  int first = 0;
  for (auto& category : reply.prizeCategoryList) {
    // Compared before the push, so the size is the index this menu will get: 2 for the third.
    // Without a match the first tab stays chosen.
    if (category.prizeCategory == wanted.Category) first = static_cast<int>(menus.size());
    menus.push_back(std::make_shared<PrizeTab>(category.MenuPath()));
  }
  // Without categories there is no tab to activate, so the empty list is made here and can show
  // its message.
  if (menus.empty()) list->MakeList(std::vector<PrizeRef>());
  else co_await initialize(std::move(menus), first);
}

// What can be had comes first. A prize that the tables do not know is left out.
void PrizeShopScene::SetCategories(const std::vector<NetworkModel::PrizeCategory>& categories) {
  tabs.clear();
  auto icon = currency.MiniIconFileName();
  for (auto& category : categories) {
    // A category gets its tab even if none of its prizes is known; otherwise the indexes would
    // drift away from the menus.
    auto& prizes = tabs.emplace_back();
    for (auto& item : category.prizeItemList)
      if (auto master = PrizeshopItemMaster::GetByPK(item.shopPrizeId))
        prizes.push_back(std::make_shared<PrizeShopListData>(item, *master, icon));
    // false sorts before true, then the lower Priority wins, then the lower id: a tradable prize
    // with priority 5 stands before an untradable one with priority 1.
    std::ranges::sort(prizes, {}, [](auto& prize) { return std::tuple(!prize->IsTradable(), prize->Priority, prize->Item.shopPrizeId); });
  }
}

void PrizeShopScene::UpdateStatus() {
  resource->Host().SetActive(currency.Num >= 0);              // some currencies nobody counts
  resource->Render({currency.Type, currency.Id, currency.Num, false, true});
  idols->Render({});
}

void PrizeShopScene::Activate(TabListMenuNode& node) {
  TabListSceneBase::Activate(node);
  ShowTab(node.Index);
}

void PrizeShopScene::ShowTab(int index) {
  shown = index;
  // After a trade there may be fewer categories than before; an index beyond them leaves the list
  // as it is.
  if (static_cast<size_t>(index) < tabs.size()) list->MakeList(tabs[index]);
}

// ---- trading

Task<> PrizeShopScene::TradeAsync(PrizeRef prize) {
  // Asked again at the tap, for the deadline may have passed since the list was sorted.
  if (!prize->IsTradable()) co_return;
  bool isRandom = prize->Reward.Type == RewardType::Random;
  if (isRandom && !co_await WantsRandomPrizeAsync(prize)) co_return;
  for (int64_t num = 1;;) {                     // what the server refuses may be asked for again
    // num goes back in, so after a refusal the popup starts from the number last chosen. 0 or less
    // means that the player gave up.
    num = co_await PrizeTradePopup::AskAsync(*prize, currency, num, !isRandom);
    if (num <= 0 || co_await ConnectResultAsync(prize, num)) co_return;
  }
}

Task<bool> PrizeShopScene::WantsRandomPrizeAsync(PrizeRef prize) {
  auto answer = co_await Orrery::Network::ApiClient::Instance()
                  .MakeRequest<NetworkModel::ResRandomRewardMain>({.rewardTableId = prize->Reward.Id})
                  ->ConnectAsync();
  // Without the contents there is nothing to decide on, and the trade ends here.
  if (answer.isError || !answer.model) co_return false;
  auto popup = co_await PopupCreator::CreatePopupAsync<PrizeContentPopup>();
  auto& rewards = answer.model->rewardList;
  // Enough for one is enough here: at a price of 300, holding 299 shuts the button.
  popup->SetData({rewards.begin(), rewards.end()}, prize->IsTradable() && currency.Num >= prize->Price);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

// False when it was refused: the player has read why.
Task<bool> PrizeShopScene::ConnectResultAsync(PrizeRef prize, int64_t num) {
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResPrizeShopResult>(
    {.shopPrizeId = prize->Item.shopPrizeId, .prizeNum = num});
  // Shared by the handler and this coroutine, so the text lasts whichever of them ends first.
  auto refusal = std::make_shared<std::string>();
  request->OnRefusal([refusal](const Orrery::Network::Error& error) { *refusal = error.errorMessage; });
  auto answer = co_await request->ConnectAsync();
  if (!refusal->empty()) co_await DevuPopupCreator::OkPopupAsync(*refusal);
  // An error without a refusal counts as done and ends the loop in TradeAsync; only a refusal lets
  // the player choose again.
  if (answer.isError || !answer.model) co_return refusal->empty();
  // Three at a price of 50 take away 150. This must precede TellResultAsync, which reads the
  // amount left through GetCurrentNum.
  if (currency.Type == RewardType::Item) Player::Instance().ConsumeItem(currency.Id, prize->Price * num);
  co_await TellResultAsync(prize, num, std::move(*answer.model));
  co_return true;
}

// The result is taken by value, so drawn stays valid over the waits.
Task<> PrizeShopScene::TellResultAsync(PrizeRef prize, int64_t num, NetworkModel::ResPrizeShopResult result) {
  auto& drawn = result.randomReward;
  // Created while currency still holds the amount before the trade, but shown only when the screen
  // behind it is up to date.
  Ref<PrizeTradePopup> traded;
  if (drawn.empty())
    traded = co_await PrizeTradePopup::CreateResultAsync(*prize, currency, num,
      GetMessage(result.isPresentBox ? MessageID::PrizeShopTradedToPresent : MessageID::PrizeShopTraded, prize->Name));
  if (result.acquisition) result.acquisition->ReceiveData();
  currency.Num = currency.Type == RewardType::EventPoint ? result.consumableEventPoint : currency.GetCurrentNum();
  SetCategories(result.prizeCategoryList);
  UpdateStatus();
  // The list still holds the prizes from before the trade, so it is filled again from the new
  // tabs.
  ShowTab(shown);

  if (traded) co_await traded->ShowAndWaitHidePopupAsync();
  else co_await TellDrawnAsync({drawn.begin(), drawn.end()}, result.isPresentBox);
  // Waits until the popup of the prize is gone, so the two do not overlap.
  if (result.acquisition && result.acquisition->levelUpInfo)
    co_await LevelUpUseCase::ShowPopupAsync(LevelUpInfoModel(*result.acquisition->levelUpInfo));
}

Task<> PrizeShopScene::TellDrawnAsync(std::vector<RewardData> rewards, bool isPresentBox) {
  // Only a single card is played as an animation; several rewards, or one of another type, go
  // straight to the popup.
  if (rewards.size() == 1 && rewards[0].Type == RewardType::Card) co_await SingleGachaAnimation::PlayAsync(rewards[0].Id);
  auto text = GetMessage(MessageID::PrizeShopRandomResult);
  if (isPresentBox) text += "\n" + StringExtension::ToRed(GetMessage(MessageID::PresentDropCardInfo));
  co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(std::move(rewards), GetMessage(MessageID::ButtonLabelResult), std::move(text));
}

AT_START {
  Hooks::prizeShopParameter = [](int64_t itemId) { return std::make_shared<PrizeShopLoadParameter>(RewardType::Item, itemId); };
  ServerCallbackAnalyzer::RegisterScene(Scene::PrizeShop, 2, [](ServerCallbackParameter& pieces) {
    // The type is dequeued before the id, as declarators run left to right.
    int type = pieces.dequeueInt(), id = pieces.dequeueInt();
    return std::make_shared<PrizeShopLoadParameter>(static_cast<RewardType>(type), id);
  });
}

DEFINE_COMPONENT(PrizeShopNode)
DEFINE_COMPONENT(PrizeContentPopup)
DEFINE_COMPONENT(PrizeShopScene)

}
