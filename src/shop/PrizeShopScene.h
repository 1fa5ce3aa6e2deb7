/*
 * Declares the screen on which prizes are traded for a currency: the row data, the cell that draws
 * a row, the popup for random prizes, and the scene that owns them. The scene keeps the rows by
 * tab, together with the currency they are paid in. A trade is split into awaited steps: asking,
 * sending, and telling the result. Each row is also an IPrizeData, which ties the screen to the
 * counting and the popup in PrizeTrade.h.
 */
#pragma once
// Prizes for what one collects: an item, or the points of an event.
#include "LimitedShopTimer.h"
#include "PrizeShopLoadParameter.h"
#include "PrizeTrade.h"
#include "PrizeshopItemMaster.h"
#include "ResourceOwnNumPresenter.h"
#include "idols/StorageViews.h"
#include "net/messages/PrizeShop.h"
#include "ui/lists/GridScrollList.h"
#include "ui/widgets/LoopTexts.h"
#include "ui/widgets/TabListSceneBase.h"

namespace PrizeShop {

// Deriving from IPrizeData lets a row go straight into the PrizeTrade functions. Those that take
// the prize by value copy only that base part, so Item, CurrencyIcon and Priority do not reach
// them.
struct PrizeShopListData : IListData, IPrizeData {
  PrizeShopListData(const NetworkModel::PrizeItem& item, const PrizeshopItemMaster& master, std::string currencyIcon);
  NetworkModel::PrizeItem Item;
  std::string CurrencyIcon;
  int32_t Priority;
  bool IsTradable() const;
};
using PrizeRef = std::shared_ptr<PrizeShopListData>;

class PrizeShopNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(PrizeShopNode, ScrollListNodeBase)
  FIELD(rewardIcon, Ref<RewardIconWithAmount>);
  FIELD(nameText, Ref<LoopRichText>);
  FIELD(priceIcon, Ref<RawImage>);
  FIELD(priceText, Ref<Text>);
  FIELD(tradeCountLimit, Ref<Text>);
  FIELD(noCountLabel, Ref<Object>);
  FIELD(timer, Ref<LimitedShopTimer>);
  FIELD(itemNumCount, Ref<Text>);
  FIELD(button, Ref<Button>);
  FIELD(veil, Ref<Object>);                     // over what cannot be traded now
  RECORD_END
public:
  static constexpr int CardNumFontSize = 19;
  void UpdateData() override;

private:
  void ShowTradable(bool isTradable);
  void ShowDeadline();
};

// What may come out of a surprise. Its value: whether to try.
class PrizeContentPopup : public BooleanPopupBase<PrizeContentPopup> {
  DECLARE_COMPONENT(PrizeContentPopup, BooleanPopupBase<PrizeContentPopup>)
  FIELD(window, Ref<Object>);                    // as high as it is without the list
  FIELD(list, Ref<Popup::RewardItemList>);
  FIELD(tradeButton, Ref<Button>);
  RECORD_END
public:
  void SetData(const std::vector<RewardData>& rewards, bool canTrade);
};

class PrizeShopScene : public TabListSceneBase {
  DECLARE_COMPONENT(PrizeShopScene, TabListSceneBase)
  FIELD(list, Ref<GridScrollList>);
  FIELD(title, Ref<LoopRichText>);
  FIELD(resource, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(idols, Ref<ovo::DormitoryStatusView>);  // a card needs room
  RECORD_END
public:
  void Activate(TabListMenuNode& node) override;

protected:
  Task<> LoadAsync() override;
  bool hasCover() const override { return true; }

private:
  void SetCategories(const std::vector<NetworkModel::PrizeCategory>& categories);
  void UpdateStatus();
  void ShowTab(int index);
  // The trade steps take PrizeRef by value: a coroutine then holds its own share of the row, which
  // stays valid across an await even when tabs is filled anew.
  Task<> TradeAsync(PrizeRef prize);
  Task<bool> WantsRandomPrizeAsync(PrizeRef prize);
  Task<bool> ConnectResultAsync(PrizeRef prize, int64_t num);
  Task<> TellResultAsync(PrizeRef prize, int64_t num, NetworkModel::ResPrizeShopResult result);
  Task<> TellDrawnAsync(std::vector<RewardData> rewards, bool isPresentBox);

  // PrizeTradePopup reckons with the Num of the currency it is given and does not look it up, so
  // this has to be current whenever a trade is asked for.
  RewardData currency;                          // and how much of it the player has
  std::vector<std::vector<PrizeRef>> tabs;
  int shown = 0;
};

}
