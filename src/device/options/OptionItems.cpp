/*
 * Implements the option rows, most of which keep their value in the controls themselves: a
 * disabled button, a slider's position, the bits of toggles or a text. Taps go through the same
 * SetValue that the screen uses to fill a row, so display and value change together. Listeners
 * hear of it through OnItemValueChange, in most rows even when the value stays the same.
 * Initialize normally connects the controls first and then sets the value; the card lock row does
 * it the other way round.
 */
#include "OptionItems.h"
#include "Hooks.h"
#include "cards/CardRarityMaster.h"
#include "device/sound/SoundManager.h"
#include "foundation/text/Format.h"
#include "player/PlayerNameChange.h"
#include "storage/SystemConfigMaster.h"
#include "ui/popups/DevuPopupCreator.h"

// ---- choices

void OptionItemOnOff::initialize() {
  buttonOn->ButtonTapped.Add([this] { SetValue(true); }, this);
  buttonOff->ButtonTapped.Add([this] { SetValue(false); }, this);
}
void OptionItemOnOff::SetValue(bool value) {
  // The chosen side is disabled, and Value() reads it back from buttonOff: enabled means on.
  buttonOn->SetIsEnabled(!value);
  buttonOff->SetIsEnabled(value);
  OnItemValueChange.Invoke();
}

void OptionItemToggleButton::initialize() {
  for (int32_t i = 0; auto& button : buttons) {
    button->ButtonTapped.Add([this, i] { SetValue(i); }, this);
    ++i;
  }
}
int32_t OptionItemToggleButton::Value() const {
  // The disabled button is the choice. The result is -1 if all are enabled, as can be before the
  // first SetValue.
  auto chosen = std::ranges::find_if(buttons, [](auto& button) { return !button->IsEnabled(); });
  return chosen == buttons.end() ? -1 : static_cast<int32_t>(chosen - buttons.begin());
}
void OptionItemToggleButton::SetValue(int32_t value) {
  // An index outside the list, such as one stored when there were more buttons, falls back to the
  // default.
  if (value < 0 || value >= static_cast<int32_t>(buttons.size())) value = defaultIndex;
  for (int32_t i = 0; auto& button : buttons) button->SetIsEnabled(i++ != value);
  OnItemValueChange.Invoke();
}

void OptionAutoSellButton::initialize() {
  for (int32_t i = 0; auto& button : buttons) {
    button->ButtonTapped.Add([this, i] { Forget(ChooseAsync(i)); }, this);
    ++i;
  }
}
Task<> OptionAutoSellButton::ChooseAsync(int32_t index) {
  bool isRecommended = index == 3;
  // Index 3 is AutoSellType::Recommend. A refusal leaves before SetValue, so the earlier choice
  // stays marked.
  if (isRecommended && !co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::OptionChangeAutoSellConfirm)))
    co_return;
  SetValue(index);
  // Raised only on this path, while SetValue also runs when the screen fills the row.
  Callback.Invoke();
}
void OptionAutoSellButton::ShowActiveOnly() {
  // The one left visible is the disabled button, which is the chosen one.
  for (auto& button : buttons) button->Host().SetActive(!button->IsEnabled());
}

void OptionLiveStageNoteType::initialize() {
  // The check for an empty list keeps a second Initialize from cloning the nodes again.
  if (buttons.empty() && Hooks::noteSkins) {
    for (int number = 1; auto& skin : Hooks::noteSkins()) {
      if (skin.hideInOption) continue;
      auto& source = nodeViewBase->Host();
      auto node = source.Clone(source.Parent())->Get<OptionLiveStageNoteTypeNodeView>();
      node->labelText->SetText(Format(node->labelFormat, number++));
      const SpriteRef sprites[] = {skin.tap, skin.longNote, skin.flick, skin.sky};
      // `sprites` has four entries, so a node may have at most four images, in this same order.
      for (size_t i = 0; i < node->noteImages.size(); ++i) node->noteImages[i]->SetSprite(sprites[i]);
      buttons.push_back(node->button);
    }
  }
  nodeViewBase->Host().SetActive(false);
  // Comes last because it connects the buttons that were just added.
  OptionItemToggleButton::initialize();
}

// ---- numbers

void OptionItemPlusMinus::initialize() {
  minus->ButtonTapped.Add([this] { SetValue(v - 1); }, this);
  plus->ButtonTapped.Add([this] { SetValue(v + 1); }, this);
}
void OptionItemPlusMinus::SetValue(int32_t value) {
  // Needs min <= max. With a max of 10, plus at 10 asks for 11 and gets 10 again, and the event is
  // still raised.
  v = std::clamp(value, min, max);
  valueText->SetText(FormatNumber(static_cast<int64_t>(v), format));
  OnItemValueChange.Invoke();
}

void OptionItemPlusMinusCalibrationValue::initialize() {
  minus->ButtonTapped.Add([this] { SetValue(Value() - 1); }, this);
  plus->ButtonTapped.Add([this] { SetValue(Value() + 1); }, this);
}
void OptionItemPlusMinusCalibrationValue::SetValue(int32_t value) {
  // The model keeps the value in two forms: the buttons step through the one for saving, while the
  // text shows the one for rendering.
  Model.SetValue(value);
  Show();
}
void OptionItemPlusMinusCalibrationValue::Show() {
  valueText->SetText(FormatNumber(static_cast<double>(Model.GetValueForRender()), format));
  OnItemValueChange.Invoke();
}

void OptionItemVolume::initialize() {
  slider->onValueChanged.Add(
    [this](float value) {
      Show();
      OnValueChange.Invoke(value);
    },
    this);
}
void OptionItemVolume::SetValue(float value) {
  float before = slider->Value();
  // Set silently, so that the handler from initialize() does not raise OnValueChange a second
  // time. The comparison below uses what the slider then reports, not the argument.
  slider->SetSilently(value);
  Show();
  if (slider->Value() != before) OnValueChange.Invoke(slider->Value());
}
void OptionItemVolume::Show() {
  // A slider at 0.5 reads 50.
  if (volume) volume->SetText(FormatNumber(static_cast<double>(slider->Value() * 100), "00"));
  OnItemValueChange.Invoke();
}

void OptionItemFlags::initialize() {
  for (auto& toggle : toggles) {
    toggle->onValueChanged.Add([this](bool) { OnItemValueChange.Invoke(); }, this);
  }
}
int32_t OptionItemFlags::Value() const {
  int32_t value = 0;
  for (int32_t bit = 1; auto& toggle : toggles) {
    // The first toggle is bit 1, the next 2, then 4: first and third on give 5. Reordering the
    // toggles would change the meaning of stored values.
    value |= toggle->IsOn() ? bit : 0;
    bit <<= 1;
  }
  return value;
}
// Only a touch makes a sound: the screen sets all of its toggles when it opens.
void OptionItemFlags::SetValue(int32_t value) {
  int32_t before = Value();
  for (int32_t bit = 1; auto& toggle : toggles) {
    toggle->SetSilently(value & bit);
    bit <<= 1;
  }
  // Read back from the toggles, so bits without a toggle are no change: with three toggles, 13 is
  // kept as 5.
  if (Value() != before) OnItemValueChange.Invoke();
}

// ---- special ones

void OptionItemName::initialize() {
  button->ButtonTapped.Add(
    [this] {
      PlayerNameChangePopupCreator::CreateInstance(Value(), [self = Ref<OptionItemName>(this)](std::string name) {
        // The popup may outlast this row, so the reference is checked before the name is set.
        if (self) self->SetValue(std::move(name));
      });
    },
    this);
}
void OptionItemName::SetValue(std::string value) {
  text->SetText(value);
  OnItemValueChange.Invoke();
}

void OptionItemSeType::initialize() {
  // At least 1, since SetValue divides by it.
  maxSeNum = std::max(GetValue(ConfigLiveStage::MaxLiveStageSeNum), 1);
  for (auto [button, step] : {std::pair(minus.Get(), -1), {plus.Get(), 1}}) {
    button->Clicked().Subscribe(*this, [this, step] { SetValue(currentSeId + step); });
  }
  tapTestButton->OnDown.Add([this] { Play("TapPerfect"); }, this);
  flickTestButton->OnDown.Add([this] { Play("FlickPerfect"); }, this);
}
void OptionItemSeType::SetValue(int32_t value) {
  // Wraps at both ends. With 5 sets, minus at 0 gives -1 % 5 = -1, then 4; adding maxSeNum is
  // needed because % keeps the sign in C++.
  currentSeId = (value % maxSeNum + maxSeNum) % maxSeNum;
  valueText->SetText(fmt::format("SE {}", currentSeId + 1));
  OnItemValueChange.Invoke();
}
void OptionItemSeType::Play(std::string_view cue) {
  auto& sound = SoundManager::Instance();
  // Sheets count from 0 and the label from 1: "SE 1" plays from LiveSE00. The member holds the
  // sheet beyond this call.
  sounds = sound.LoadCueSheet(fmt::format("LiveSE{:02}", currentSeId));
  sound.PlayLiveTapSE(cue);
}

void OptionItemAutoCardLock::initialize() {
  for (auto [button, step] : {std::pair(minus.Get(), -1), {plus.Get(), 1}}) {
    button->Clicked().Subscribe(*this, [this, step] {
      SetValue(rarity + step);
      // Raised here and not in SetValue, so in this row only a tap is reported, not a value set by
      // code.
      OnItemValueChange.Invoke();
    });
  }
  ShowButtons();
}
void OptionItemAutoCardLock::SetValue(int32_t value) {
  rarity = std::clamp(value, min, max);
  valueText->SetText(Label());
  ShowButtons();
}
void OptionItemAutoCardLock::ShowButtons() {
  // At either end the button that would lead further is switched off.
  minus->SetInteractable(rarity != min);
  plus->SetInteractable(rarity != max);
}
std::string OptionItemAutoCardLock::Label() const {
  if (rarity == max) return "OFF";
  if (rarity == min) return "すべてのカード";
  // The value is the highest rarity left unlocked, so the label names the next one: 4 shows the
  // name of rarity 5 with "以上". Without such a row in the master, only the suffix remains.
  auto lowest = CardRarityMaster::GetByPK(rarity + 1);
  return (lowest ? lowest->RarityName : std::string()) + "以上";
}

DEFINE_COMPONENT(OptionItemOnOff)
DEFINE_COMPONENT(OptionItemToggleButton)
DEFINE_COMPONENT(OptionAutoSellButton)
DEFINE_COMPONENT(OptionLiveStageNoteType)
DEFINE_COMPONENT(OptionLiveStageNoteTypeNodeView)
DEFINE_COMPONENT(OptionItemPlusMinus)
DEFINE_COMPONENT(OptionItemPlusMinusCalibrationValue)
DEFINE_COMPONENT(OptionItemVolume)
DEFINE_COMPONENT(OptionItemFlags)
DEFINE_COMPONENT(OptionItemName)
DEFINE_COMPONENT(OptionItemSeType)
DEFINE_COMPONENT(OptionItemAutoCardLock)
