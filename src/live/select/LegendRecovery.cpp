#include "LegendRecovery.h"
#include "foundation/ButtonExtension.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "player/ItemService.h"
#include "player/Player.h"
#include "player/Recovery.h"
#include "storage/SystemConfigMaster.h"
#include "ui/popups/DevuPopupCreator.h"

using Engine::Task;

static Task<> RecoverAsync(std::function<void(int64_t)> onRecovered) {
  auto selection = co_await SelectRecoveryItemUseCase::SelectItemAndNumAsync(
    {.EffectType = ItemEffectType::Legend, .CpMessageId = MessageID::LegendPlayableCountName});
  if (!selection) co_return;
  if (!co_await ConnectUseItemUseCase::ConnectUseItemAsync(selection->ItemId, selection->Num)) co_return;
  onRecovered(Player::Instance().LegendPlayableCount);
  auto item = ItemMaster::GetByPK(selection->ItemId);
  co_await DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::ItemUse, item ? item->ItemName : std::string()));
}
void LegendPlayableCountRecoveryUseCase::ShowItemSelectPopup(std::function<void(int64_t)> onRecovered) {
  Engine::Forget(RecoverAsync(std::move(onRecovered)));
}

void LegendPlayableCountView::SetData(int64_t count) {
  countText->SetText(Format("{0}/{1}", count, GetValue(ConfigLiveStage::MaxLegendPlayableCountADay)));
}
Stream<> LegendPlayableCountView::OnClick() { return ButtonExtension::OnClickAsObservableWithTapSE(*recoveryButton); }

DEFINE_COMPONENT(LegendPlayableCountView)
