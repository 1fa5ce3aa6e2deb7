/*
 * Lets the player choose a multiple of a live's cost, by slider or fixed to the most that can be
 * paid, and hands it on with the way of playing. Slider, toggle and the frame update all end in
 * updateValue, which settles the number, sets the controls and tells the listeners. The panel
 * shows the total from such a listener, and the popup turns a tap on a mode or its closing into
 * one decision.
 */
#include "Boost.h"
#include "device/pages/WebView.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"

// ---- the slider

void BoostSliderBase::Initialize(BoostSelectConfig newConfig) {
  config = std::move(newConfig);
  // A maximum below the minimum would give std::clamp crossed bounds, which is undefined.
  config.MaxCoefficient = std::max(config.MaxCoefficient, MinCoefficient());
  slider->SetRange(static_cast<float>(MinCoefficient()), static_cast<float>(config.MaxCoefficient));
  RichTextExtension::SetText(*sliderMinText, int64_t{MinCoefficient()});
  RichTextExtension::SetText(*sliderMaxText, int64_t{config.MaxCoefficient});
  // Both ends count: 1 to 10 makes 10 steps.
  steps->OwnMaterial("Skin/Steps").SetFloat("_Count", static_cast<float>(config.MaxCoefficient - MinCoefficient() + 1));
  slider->onValueChanged.Add(*this, [this](float value) { updateValue(isNowFixMax, static_cast<int32_t>(value)); });
  fixMaxToggle->onValueChanged.Add(*this, [this](bool isOn) { updateValue(isOn, nowCoefficient); });
  // The remembered number may be above today's maximum: 8 with a maximum of 5 begins at 5.
  updateValue(getInitialFixMax(), std::clamp(getInitialCoefficient(), MinCoefficient(), config.MaxCoefficient));
}

int32_t BoostSliderBase::selectableMaxCoefficient() const {
  // What is already paid comes on top: 35 in hand at a cost of 10 with 2 paid gives 3 + 2 = 5. A
  // cost of 0 would divide by zero, so it ends at the minimum instead.
  auto affordable = config.Cost > 0 ? config.GetCurrentResourceNum() / config.Cost + config.Paid : 0;
  return static_cast<int32_t>(std::clamp<int64_t>(affordable, MinCoefficient(), config.MaxCoefficient));
}

void BoostSliderBase::updateValue(bool isFixMax, int32_t coefficient) {
  isNowFixMax = isFixMax;
  // With the maximum fixed, the number passed in is ignored.
  nowCoefficient = isFixMax ? selectableMaxCoefficient() : coefficient;
  // Set silently, or the controls would call back into this method.
  fixMaxToggle->SetSilently(isFixMax);
  slider->SetSilently(static_cast<float>(nowCoefficient));
  slider->SetInteractable(!isFixMax && config.MaxCoefficient > MinCoefficient());
  if (currentSliderValueText) currentSliderValueText->SetText(Format("×{0}", nowCoefficient));
  for (auto& tell : config.OnUpdate) tell(nowCoefficient);
}

void BoostSliderBase::OnUpdate() {
  // Compares first, so listeners are not told again in each frame.
  if (isNowFixMax && selectableMaxCoefficient() != nowCoefficient) updateValue(true, nowCoefficient);
}

void ResourceBoostSlider::Initialize(const ResourceBoostSelectConfig& config) {
  // Type and situation must be set before the base initializes, since it asks for the remembered
  // values by them.
  type = config.Type;
  situation = config.Situation;
  if (resourceNameText)
    resourceNameText->SetText(MessageManager::GetMessage(MessageID::Boost, ConsumeResourceTypeExtension::GetResourceShortName(type)));
  BoostSliderBase::Initialize(config);
}
void ResourceBoostSlider::SaveValue(bool isUpdate) {
  if (isUpdate) updateValue(isNowFixMax, NowCoefficient());
  ConsumeResourceTypeExtension::SaveCoefficient(type, situation, NowCoefficient());
  ConsumeResourceTypeExtension::SaveFixMax(type, situation, isNowFixMax);
}

void ResourceBoostPanel::Initialize(ResourceBoostSelectConfig config) {
  // Added before the slider starts, whose first updateValue already fills in the total.
  config.OnUpdate.push_back([this](int32_t) { RichTextExtension::SetText(*totalCostText, BoostedResourceNum(), {.hasComma = true}); });
  if (costText) RichTextExtension::SetText(*costText, int64_t{config.Cost});
  slider->Initialize(config);
}

Task<bool> ResourceBoostPanel::HasEnoughAsync(std::function<Task<bool>()> recover) {
  // Checks again after each recovery, as one may not be enough.
  while (!slider->HasEnough()) {
    if (!co_await recover()) co_return false;
    SaveValue(true);                            // what is always at its most may be more now
  }
  co_return true;
}

// ---- the popup

void CpBoostAndLiveSelectPopup::SetData(const LivePlayModeModel& model) {
  using namespace ConsumeResourceTypeExtension;
  bool isOrdinary = model.Situation == ConsumeSituation::LiveStage;
  auto name = GetResourceName(ConsumeResourceType::Charisma);
  titleText->SetText(
    (isOrdinary ? "" : MessageManager::GetMessage(MessageID::Limited)) + MessageManager::GetMessage(MessageID::Boost, name));
  descriptionText->SetText(isOrdinary ? MessageManager::GetMessage(MessageID::BoostDescription, name)
                                      : MessageManager::GetMessage(MessageID::BoostDescriptionForLiveEvent, name, "イベントpt"));
  helpButton->Host().SetActive(isOrdinary);
  helpButton->Clicked().Subscribe(*this, [] { WebViewOpener::OpenHelp(HelpClientLocationId::CpBoost); });
  closeButton->Clicked().Subscribe(*this, [this] { Hide(); });
  // Sets whatever decision holds when the popup closes. WaitDecision replaces it, so it has to be
  // called before the answer it waits for.
  OnClose.Add([this] { decision.Set(std::nullopt); });

  resourceBoostPanel->Initialize(
    ConsumeResourceConfig::Of(ConsumeResourceType::Charisma, model.Situation, model.Cost, model.MaxCoefficient));
  liveModeSelectPanel->SetData(model, [this](LivePlayMode mode) { decision.Set(mode); });
}

DEFINE_COMPONENT(ResourceBoostSlider)
DEFINE_COMPONENT(ResourceBoostPanel)
DEFINE_COMPONENT(CpBoostAndLiveSelectPopup)
