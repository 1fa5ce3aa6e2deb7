/*
 * Gives buttons, toggles and panels another look by swapping materials. Pictures get the material
 * of a state or none, while texts go through TextLooks, which remembers their own material so that
 * it can come back. The lists of pictures and texts are gathered at first use and kept, so what is
 * added below later is not reached. A text must be known to TextLooks before Show or Original is
 * asked for it, or the lookup throws.
 */
#include "HighlightButton.h"

// ---- looks of texts

void TextLooks::SetOriginal(Text& text, MaterialRef material) {
  originals[&text] = material;
  text.SetMaterial(std::move(material));
}

void TextLooks::Show(Text& text, const std::string& shader) const {
  auto& original = originals.at(&text);
  if (shader.empty()) {
    text.SetMaterial(original);
    return;
  }
  // The copies outlive the texts and serve every text with the same original and shader. Because
  // the original is part of the key, texts with different materials never share a copy.
  static std::map<std::pair<MaterialRef, std::string>, MaterialRef> copies;
  auto& copy = copies[{original, shader}];
  if (!copy && original) {
    copy = original->Copy();
    copy->SetShader(shader);
  } else if (!copy) copy = std::make_shared<Material>(shader);
  text.SetMaterial(copy);
}

// ---- buttons

void HighlightButton::ShowState(ControlState state, bool instantly) {
  bool pressed = state == ControlState::Pressed, disabled = state == ControlState::Disabled;
  MaterialRef material;
  // A sprite for the state already shows it, so the material is then left empty, for the target as
  // well as for the pictures below.
  if ((pressed || disabled) && !SpriteOf(state)) material = pressed ? pressedMaterial : disabledMaterial;
  auto target = Target();
  if (target) target->SetMaterial(material);
  Button::ShowState(state, instantly);

  if (!children && !isIgnoreChildren) {
    children.emplace();
    // The target was dealt with above and rich texts get their look below. Inactive graphics are
    // listed too, because the search happens only once.
    for (auto graphic : GetAllBelow<Graphic>(InactiveToo))
      if (graphic != target && !graphic->Get<Mask>() && !dynamic_cast<RichText*>(graphic) &&
        std::ranges::find(ignoreGraphics, Ref<Graphic>(graphic)) == ignoreGraphics.end())
        children->push_back(graphic);
  }
  if (children)
    for (auto& child : *children)
      if (child) child->SetMaterial(material);
  FindTexts();
  for (auto& text : *texts)
    if (text) looks.Show(*text, pressed ? pressedTextShader : disabled ? disabledTextShader : std::string());
}

void HighlightButton::FindTexts() {
  if (texts) return;
  texts.emplace();
  for (auto text : GetAllBelow<RichText>(InactiveToo)) {
    texts->push_back(text);
    looks.Add(*text);
  }
}

void HighlightButton::ChangeColor(RichText& text, Color color, PropertyId property, ColorMaterials& cache) {
  // FindTexts must have listed the text first; otherwise the call changes nothing.
  if (!looks.Knows(text)) return;
  // One copy for each text and colour. It starts from the look the text has as its own now, and
  // SetOriginal then makes it the one that Show goes back to.
  auto& material = cache[{&text, color.Packed()}];
  if (!material) {
    auto& original = looks.Original(text);
    material = original ? original->Copy() : std::make_shared<Material>("Text");
    material->SetColor(property, color);
  }
  looks.SetOriginal(text, material);
}

void HighlightButton::ChangeCachedRichTextFontMaterial(RichText& text, MaterialRef material) {
  FindTexts();
  if (looks.Knows(text)) looks.SetOriginal(text, std::move(material));
}

void HoldStateButton::OnPointerDown(const PointerEvent&) {
  IsPointerDown = true;
  OnDown.Invoke();
}
void HoldStateButton::OnPointerUp(const PointerEvent&) {
  IsPointerDown = false;
  OnUp.Invoke();
}
void HoldStateButton::OnPointerExit(const PointerEvent&) {
  // Leaving counts as letting go only while held, so a pointer that merely passes over raises no
  // OnUp.
  if (!std::exchange(IsPointerDown, false)) return;
  OnUp.Invoke();
}

void HighlightHoldStateButton::OnPointerDown(const PointerEvent& event) {
  HoldStateButton::OnPointerDown(event);
  buttonImage->SetMaterial(pressedMaterial);
}
void HighlightHoldStateButton::OnPointerUp(const PointerEvent& event) {
  HoldStateButton::OnPointerUp(event);
  buttonImage->SetMaterial({});
}
void HighlightHoldStateButton::OnPointerExit(const PointerEvent& event) {
  HoldStateButton::OnPointerExit(event);
  buttonImage->SetMaterial({});
}

void GrayToggle::OnCreate() {
  onValueChanged.Add(*this, [this](bool isOn) {
    SetInteractable(!isOn);
    if (auto target = Target()) target->SetMaterial(isOn ? MaterialRef() : grayMaterial);
  });
}

// ---- grey panels

bool GrayImageSetter::IsIgnored(const Component& component) const {
  // Compares the component's own object, so graphics on objects below an ignored one still turn
  // grey.
  return std::ranges::find(ignoreObjects, Ref<Object>(&component.Host())) != ignoreObjects.end();
}

void GrayImageSetter::FindTexts() {
  if (texts) return;
  texts.emplace();
  for (auto text : GetAllBelow<RichText>(InactiveToo))
    if (!IsIgnored(*text)) {
      texts->push_back(text);
      looks.Add(*text);
    }
}

void GrayImageSetter::SetGray(bool useGray) {
  if (!children) {
    children.emplace();
    for (auto graphic : GetAllBelow<Graphic>(InactiveToo))
      if (!IsIgnored(*graphic) && !graphic->Get<Mask>() && !dynamic_cast<RichText*>(graphic)) children->push_back(graphic);
  }
  for (auto& child : *children)
    if (child) child->SetMaterial(useGray ? grayMaterial : MaterialRef());
  // The texts' own materials are noted before the setters run, so that a look given by a setter is
  // not taken for the original.
  FindTexts();
  if (!grayOutSetters) {
    grayOutSetters.emplace();
    for (auto setter : GetAllBelow<IGrayOutSetter>(InactiveToo)) grayOutSetters->push_back(setter);
  }
  for (auto& setter : *grayOutSetters)
    if (setter) setter->SetGrayOut(useGray);
}

void GrayImageSetter::SetGrayText(bool useGray) {
  FindTexts();
  for (auto& text : *texts)
    if (text) looks.Show(*text, useGray ? grayTextShader : std::string());
}

DEFINE_COMPONENT(HighlightButton)
DEFINE_COMPONENT(HoldStateButton)
DEFINE_COMPONENT(HighlightHoldStateButton)
DEFINE_COMPONENT(GrayToggle)
DEFINE_COMPONENT(GrayImageSetter)
