/*
 * Fills the blocks of a dialog from their models: text with or without a frame, a scrolling text
 * of limited height, a number with its change, and a button. The texts share one routine for
 * content and style, which has to run before anything is measured. The button block is an empty
 * shell until Initialize puts a designed button into it.
 */
#include "DevuBlocks.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/ImageExtensions.h"
#include "foundation/Hooks.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"

// The shown result is capped at the upper limit, while colour and IsEnough use the uncapped
// number. With limits 0 and 999, 1200 is shown as 999 in red and is enough; -5 is red and not
// enough.
DevuValueChangeModel::DevuValueChangeModel(
  int64_t beforeNum, int64_t afterNum, std::string iconName, int64_t lowerLimit, int64_t upperLimit)
  : BeforeStr(NumberExtension::ToCommaString(beforeNum)),
    AfterStr(StringExtension::ToRed(
      NumberExtension::ToCommaString(std::min(afterNum, upperLimit)), afterNum >= upperLimit || afterNum < lowerLimit)),
    IconName(std::move(iconName)),
    IsEnough(afterNum >= lowerLimit) {}

namespace ovo::Component::DevuPopup {

static void Write(Text& text, std::string_view message, const DevuTextConfigModel& config) {
  text.SetText(message);
  text.SetAlignment(config.AlignmentOptions);
  text.SetFontSize(static_cast<float>(config.FontSize));
  text.SetLineSpacing(config.LineSpacing * 100);
}

void DevuText::Initialize(std::string_view message, const DevuTextConfigModel& config) {
  Write(*text, message, config);
  frameImage->SetEnabled(config.HasFrame);
  rootLayoutGroup->padding.top = rootLayoutGroup->padding.bottom = static_cast<float>(config.HeightMargin);
  if (!config.HasFrame) frameLayoutGroup->padding = {};
  frameLayoutGroup->Refresh();
}

// A frame takes the whole width, bare text no more than it needs: in a width of 600, a text of 250
// gives 250 and one of 900 gives 600.
float DevuText::Width() const {
  float whole = Host().Size().x;
  return frameImage->IsEnabled() ? whole : std::min(text->PreferredWidth(), whole);
}

void DevuScrollText::Initialize(std::string_view message, const DevuTextConfigModel& config) {
  Write(*text, message, config);
  frameImage->SetEnabled(config.HasFrame);
  float margin = static_cast<float>(config.HeightMargin);
  scrollRectTransform->SetOffsets({0, margin}, {0, -margin});
  // Inset and margin count at both ends. A text of 150 with inset 10 and margin 20 gives 210; one
  // of 400 would give 460 and is cut to a MaxFrameHeight of 300, so it scrolls.
  float height = text->PreferredHeight() + 2 * (maskRectTransform->OffsetMin().y + margin);
  frameLayoutElement->Set(
    frameLayoutElement->minimum, {frameLayoutElement->minimum.x, std::min(height, static_cast<float>(config.MaxFrameHeight))});
}

Task<> DevuValueChangeView::RenderAsync(DevuValueChangeModel model) {
  renderNumText(model.BeforeStr, model.AfterStr);
  // Hides the icon while the new one loads, so that an earlier one does not stand beside the new
  // numbers.
  renderIconImage({});
  if (!model.IconName.empty()) renderIconImage(co_await Hooks::loadTexture(model.IconName, {.useDummy = false}));
}

void DevuValueChangeView::renderIconImage(TextureRef texture) {
  iconImage->Host().SetActive(texture != nullptr);
  if (!texture) return;
  iconImage->SetTexture(texture);
  RawImageExtension::FixAspect(*iconImage, originalIconSize);
}

void DevuValueChangeView::renderNumText(std::string_view before, std::string_view after) {
  beforeText->SetText(before);
  afterText->SetText(after);
}

void DevuButton::Initialize(
  std::string_view label, ControlSound sound, DevuButtonDesignType designType, bool isAndroidBackButton, bool isInteractable) {
  auto& design = designPresets.at(designType);
  auto look = Layouts::Create(design.buttonTemplate.name, &Host());
  // Stretches the button over its host, whose layout element then decides the size.
  look->SetAnchors({0, 0}, {1, 1});
  look->SetOffsets({}, {});
  buttonLayoutElement->Set(buttonLayoutElement->minimum, design.defaultButtonSize);
  auto text = look->GetBelow<Text>(InactiveToo);
  text->SetText(label);
  text->SetFontSize(design.textFontSize);
  button = look->Get<Button>();
  button->sound = sound;
  button->SetInteractable(isInteractable);
  if (isAndroidBackButton) ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*button);
  Host().name = label;
}

}

DEFINE_COMPONENT(ovo::Component::DevuPopup::DevuText)
DEFINE_COMPONENT(ovo::Component::DevuPopup::DevuScrollText)
DEFINE_COMPONENT(ovo::Component::DevuPopup::DevuValueChangeView)
DEFINE_COMPONENT(ovo::Component::DevuPopup::DevuButton)
