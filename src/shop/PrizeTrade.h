#pragma once
// How many of a prize, and what that costs. The prize exchange and the dress shop ask so.
#include "player/OwnResources.h"
#include "player/RewardIcon.h"
#include "player/Stepper.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/LoopTexts.h"

struct IPrizeData {
  RewardData Reward;                            // of one trade
  std::string Name;
  int64_t Price = 0;
  int64_t SupplyCount = -1;                     // trades that are left; -1: any number
};

namespace PrizeTrade {

// What the player can do at most: money, supply, what she may own, or the experience that is still missing.
int64_t GetMaxPrizeNum(const IPrizeData& prize, int64_t owned);

// How many of the reward she has after so many trades.
struct Possession {
  int64_t Before = 0, After = 0;
  bool IsFull = false;                          // more would not fit
};
Possession PossessionAfter(const RewardData& reward, int64_t trades);

// For experience: what is missing to which level then.
struct NextLevel {
  std::string Title, Missing;
};
NextLevel NextLevelAfter(const RewardData& reward, int64_t trades);

}

// Its value: how many; 0: none.
class PrizeTradePopup : public ValuePopupBase<PrizeTradePopup, int64_t> {
  DECLARE_COMPONENT(PrizeTradePopup, ValuePopupBase<PrizeTradePopup, int64_t>)
  FIELD(messageText, Ref<Text>);
  FIELD(rewardIcon, Ref<RewardIcon>);
  FIELD(nameText, Ref<LoopRichText>);
  FIELD(stepper, Ref<ovo::Component::Stepper>);
  FIELD(pointIcon, Ref<RawImage>);
  FIELD(pointBefore, Ref<Text>);
  FIELD(pointAfter, Ref<Text>);
  FIELD(possessionPanel, Ref<Object>);
  FIELD(possessionBefore, Ref<Text>);
  FIELD(possessionAfter, Ref<Text>);
  FIELD(nextLevelPanel, Ref<Object>);           // of experience
  FIELD(nextLvTitleText, Ref<Text>);
  FIELD(nextLvText, Ref<Text>);
  FIELD(tradeButton, Ref<Button>);
  FIELD(tradeLabel, Ref<Text>);
  FIELD(cancelButton, Ref<Button>);
  FIELD(normalColor, Color);
  FIELD(fullColor, Color);
  RECORD_END
public:
  // Without a choice there is one trade to confirm. None when the player cannot pay: she has been told.
  static Task<int64_t> AskAsync(IPrizeData prize, RewardData currency, int64_t num, bool canChoose);
  // What a trade changes, to be shown once it is done. Made before the player's things change.
  static Task<Ref<PrizeTradePopup>> CreateResultAsync(IPrizeData prize, RewardData currency, int64_t num, std::string message);

private:
  void SetData(IPrizeData prize, const RewardData& currency, int64_t num, bool canChoose);
  void Render(int64_t num);
  IPrizeData prize;
  int64_t owned = 0;
};
