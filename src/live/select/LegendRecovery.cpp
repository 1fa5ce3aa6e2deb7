/*
 * Offers the items that give more LEGEND tries and shows the count against the daily maximum; the
 * view only reports clicks, so its owner opens the popup and passes the new count to SetData.
 */
#include "LegendRecovery.h"
#include "foundation/text/Format.h"
#include "player/Player.h"
#include "player/Recovery.h"
#include "storage/SystemConfigMaster.h"

void LegendPlayableCountRecoveryUseCase::ShowItemSelectPopup(std::function<void(int64_t)> onRecovered) {
  Engine::Forget(
    SelectRecoveryItemUseCase::SelectAndUseAsync({.EffectType = ItemEffectType::Legend, .CpMessageId = MessageID::LegendPlayableCountName},
      [onRecovered = std::move(onRecovered)] { onRecovered(Player::Instance().LegendPlayableCount); }));
}

void LegendPlayableCountView::SetData(int64_t count) {
  countText->SetText(Format("{0}/{1}", count, GetValue(ConfigLiveStage::MaxLegendPlayableCountADay)));
}
Stream<> LegendPlayableCountView::OnClick() { return recoveryButton->Clicked(); }

DEFINE_COMPONENT(LegendPlayableCountView)
