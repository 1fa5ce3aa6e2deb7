#pragma once
// How much the player has of what a screen is paid with: <use template="Resource/OwnNum"/> in its header. The plus leads to where
// there is more of it.
#include "CoinPurchasePopup.h"

namespace ovo::Component {

class ResourceOwnNumPresenter : public Engine::Component {
  DECLARE_COMPONENT(ResourceOwnNumPresenter, Engine::Component)
  FIELD(OriginalIconSize, Vec2) = { 45, 45 };
  FIELD(resourceIcon, Ref<RawImage>);
  FIELD(ownNumText, Ref<Text>);
  FIELD(infoButton, Ref<Button>);
  FIELD(purchaseButton, Ref<Button>);
  FIELD(paidCoinBalloon, Ref<Object>);          // of a premium coin: the paid ones among them
  FIELD(paidCoinOwnNumText, Ref<Text>);
  RECORD_END
public:
  void Render(const OwnResourceModel& resource, std::optional<int64_t> paidCoinOwnNum = {});
  // Bought here: whoever owns this renders it anew.
  Stream<CoinResourceModel> OnUpdateCoinNum() { return onUpdateCoinNum; }
  void OnStart() override;
  void OnDestroy() override { onUpdateCoinNum.Complete(); }

private:
  Task<> ShowIconAsync(std::string name);
  void Buy();
  std::optional<OwnResourceModel> targetResource;
  Subject<CoinResourceModel> onUpdateCoinNum;
};

}
