/*
 * Lets the player multiply the charisma spent on a scout battle and reports the resulting price.
 * Initialize sets up the panel and calls UpdateRate, which works out the coefficient, shows it and
 * passes the total to onCost. The boost button opens the popup through ChooseAsync; a confirmed
 * choice is saved first and then read back by UpdateRate. The saved coefficient is thus what links
 * the popup and the panel.
 */
#include "CharismaBoost.h"
#include "device/pages/WebView.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "player/Gauges.h"
#include "storage/SystemConfigMaster.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

void CharismaBoostSelectPopup::SetData(ConsumeSituation situation, int32_t cost, int32_t max) {
  auto name = ConsumeResourceTypeExtension::GetResourceName(ConsumeResourceType::Charisma);
  titleText->SetText(MessageManager::GetMessage(MessageID::Boost, name));
  descriptionText->SetText(MessageManager::GetMessage(MessageID::BoostDescription, name));
  helpButton->Clicked().Subscribe(*this, [] { WebViewOpener::OpenHelp(HelpClientLocationId::BattleCpBoost); });
  resourceBoostPanel->Initialize(ConsumeResourceConfig::Of(ConsumeResourceType::Charisma, situation, cost, max));
}

void PreBossCharismaBoostPanel::Initialize(bool newCanBoost, int32_t costCp, std::function<void(int64_t)> newOnCost) {
  Host().SetActive(true);
  canBoost = newCanBoost;
  baseCostCp = costCp;
  onCost = std::move(newOnCost);
  maxCoefficient = GetValue(ConfigBattleStage::MaxCharismaCoefficientForScoutBattle);
  boostButton->SetInteractable(canBoost);
  // The lock button takes over when boosting is not possible, and a tap on it tells the condition.
  lockButton->Host().SetActive(!canBoost);
  boostButton->Clicked().Subscribe(*this, [this] { Forget(ChooseAsync()); });
  lockButton->Clicked().Subscribe(
    *this, [] { Forget(DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::CharismaBoostableCondition))); });
  UpdateRate();
}

void PreBossCharismaBoostPanel::UpdateRate() {
  using namespace ConsumeResourceTypeExtension;
  constexpr auto type = ConsumeResourceType::Charisma;
  constexpr auto situation = ConsumeSituation::ScoutBattle;
  // Without a boost onCost is not called, so the price stays as the owner of the panel has set it.
  if (!canBoost) return;
  // The saved value may lie above the present maximum and is cut down to it.
  auto coefficient = std::min(GetCoefficient(type, situation), maxCoefficient);
  if (GetFixMax(type, situation)) {
    // Counts how many times the base cost fits into the current points: 50 points at a cost of 15
    // give 3. A base cost of 0 would divide by zero, so it counts as 0 and ends at the minimum.
    int64_t affordable = baseCostCp > 0 ? GaugeUtility::GetCurrentRecoveryPoint(CharismaGaugeModel()) / baseCostCp : 0;
    // The coefficient never falls below the minimum, even when the points do not cover one battle.
    // The upper limit is applied in 64 bits, before the value is narrowed to 32.
    coefficient = affordable < ResourceBoostSelectConfig::MinCoefficient
      ? ResourceBoostSelectConfig::MinCoefficient
      : static_cast<int32_t>(std::min<int64_t>(affordable, maxCoefficient));
    // The choice of "always the maximum" follows the points, so the new result is stored for
    // whoever reads the coefficient next.
    SaveCoefficient(type, situation, coefficient);
  }
  boostCoefficientText->SetText(Format("×{0}", coefficient));
  // Widened before multiplying, so that the product cannot overflow 32 bits.
  onCost(int64_t{coefficient} * baseCostCp);
}

Task<> PreBossCharismaBoostPanel::ChooseAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<CharismaBoostSelectPopup>();
  popup->SetData(ConsumeSituation::ScoutBattle, baseCostCp, maxCoefficient);
  // A popup closed without confirming leaves the saved coefficient and the price as they were.
  if (!co_await popup->ShowAndWaitHidePopupAsync(false)) co_return;
  // Has to come before UpdateRate, which reads the saved value and not the popup.
  popup->SaveValue();
  UpdateRate();
}

DEFINE_COMPONENT(CharismaBoostSelectPopup)
DEFINE_COMPONENT(PreBossCharismaBoostPanel)
