/*
 * Works out whether a chart can play itself and fills the buttons that start a live in one mode or
 * another. LivePlayModeModel copies tickets, remaining turns and lock at the moment it is built,
 * so a change afterwards needs a new model. The panel hands the chosen mode back through onDecide,
 * and both it and the practice button explain their locks through TellCondition.
 */
#include "LivePlayMode.h"
#include "device/pages/WebView.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"
#include "player/Player.h"
#include "player/RewardData.h"
#include "storage/SystemConfigMaster.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

LivePlayModeModel::LivePlayModeModel(NetworkModel::Chart newChart, ConsumeSituation situation, int32_t resourceNum, int32_t maxCoefficient)
  : Chart(std::move(newChart)), Situation(situation), Cost(resourceNum), MaxCoefficient(maxCoefficient) {
  auto& player = Player::Instance();
  // Has to come before RemainingAutoCount is read below, or the model would keep the count of the
  // day before.
  if (player.IsUpdateAutoCount()) player.UpdateAutoCount(GetValue(ConfigLiveStage::AutoCountLimitADay));       // a new day
  FreeTicketNum = player.GetItemNum(ItemID::FreeAutoTicket);
  PaidTicketNum = player.GetItemNum(ItemID::PaidAutoTicket);
  RemainingAutoCount = player.RemainingAutoCount;
  // It takes a ticket of either kind and a turn left today: 0 free, 2 paid and 0 turns gives
  // false.
  CanAuto = FreeTicketNum + PaidTicketNum > 0 && RemainingAutoCount > 0;
  // Medleys are not locked at all. Another chart is locked while it uses up LEGEND tries, even if
  // cleared, or until its first clear.
  IsLockAuto = !Chart.IsMedley() && (Chart.IsConsumeLegendPlayableCount() || Chart.ClearCount() < 1);
}
std::string LivePlayModeModel::LockText(const NetworkModel::Chart& chart) {
  // Tested first, so a LEGEND chart that was never cleared names the rate for unlimited play and
  // not the first clear.
  if (chart.IsConsumeLegendPlayableCount())
    return MessageManager::GetMessage(MessageID::LiveSelectPlayModeConditionForLegend, chart.OverRateForUnlimitedLegendPlay());
  return MessageManager::GetMessage(MessageID::LiveSelectPlayModeConditionForFirstClear, chart.DifficultyText());
}

// A locked button tells what it waits for.
static void TellCondition(Component& owner, Button& lock, const NetworkModel::Chart& chart) {
  // The text is made now and captured by value, so the handler does not hold on to the chart,
  // which is only a reference here.
  lock.Clicked().Subscribe(owner, [text = LivePlayModeModel::LockText(chart)] {
    Forget(DevuPopupCreator::OkPopupAsync(text, MessageManager::GetMessage(MessageID::ReleaseCondition)));
  });
}

static void ShowTicket(RawImage& image, ItemID ticket) {
  ResourceManager::Instance().LoadTexture(image, RewardData(RewardType::Item, static_cast<int64_t>(ticket), 1).MiniIconFileName());
}

void LivePlayModeSelectPanel::SetData(const std::optional<LivePlayModeModel>& model, std::function<void(LivePlayMode)> onDecide) {
  // Subscribed before the early return below, so normal play can be started without a model too.
  liveStartButton->Clicked().Subscribe(*this, [onDecide] { onDecide(LivePlayMode::Normal); });
  autoTicketObject->SetActive(model.has_value());
  autoLiveStartButton->Host().SetActive(model.has_value());
  if (!model) return;
  // A free one is spent first.
  bool paysWithPaidOne = model->PaidTicketNum > 0 && model->FreeTicketNum <= 0;
  ShowTicket(*freeTicketImage, ItemID::FreeAutoTicket);
  ShowTicket(*paidTicketImage, ItemID::PaidAutoTicket);
  // The paid image appears only with no free ticket and at least one paid; with none of either the
  // free one stands here.
  ShowTicket(*requiredTicketImage, paysWithPaidOne ? ItemID::PaidAutoTicket : ItemID::FreeAutoTicket);
  RichTextExtension::SetText(*requiredTicketNumText, RequiredTicketNum);
  RichTextExtension::SetText(*freeTicketNumText, model->FreeTicketNum);
  RichTextExtension::SetText(*paidTicketNumText, model->PaidTicketNum);
  RichTextExtension::SetText(*remainingAutoCountText, model->RemainingAutoCount);
  // The limit itself counts as few: 3 turns left take the alert colour, 4 the usual one.
  remainingAutoCountText->SetColor(model->RemainingAutoCount <= AlertTicketNum ? alertColor : usualColor);
  autoLiveHelpButton->Clicked().Subscribe(*this, [] { WebViewOpener::OpenHelp(HelpClientLocationId::AutoLive); });
  autoLiveStartButton->Clicked().Subscribe(*this, [onDecide] { onDecide(LivePlayMode::Auto); });
  // Stays interactable while locked, as the lock button lies over it; it is switched off only when
  // the chart is unlocked and tickets or turns are lacking.
  autoLiveStartButton->SetInteractable(model->IsLockAuto || model->CanAuto);
  autoLiveLockButton->Host().SetActive(model->IsLockAuto);
  requiredTicketNumText->Host().Parent()->SetActive(!model->IsLockAuto);
  TellCondition(*this, *autoLiveLockButton, model->Chart);
}

void LivePlayPracticeButton::Initialize(const NetworkModel::Chart& chart) {
  bool exists = !chart.IsMedley() && chart.Category() == ChartCategory::Normal;
  startPracticeButton->Host().SetActive(exists);
  if (!exists) return;
  lockButton->Host().SetActive(chart.IsConsumeLegendPlayableCount());
  // The lock shows only for charts that use up LEGEND tries, so a player who can tap it gets the
  // LEGEND text from LockText.
  TellCondition(*this, *lockButton, chart);
}

DEFINE_COMPONENT(LivePlayModeSelectPanel)
DEFINE_COMPONENT(LivePlayPracticeButton)
