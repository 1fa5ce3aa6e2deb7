#pragma once
// Older; new buttons say in their layout what each state looks like. These darken as a whole while pressed and turn grey while
// they cannot be tapped: their pictures, and in copies of their materials their texts.
#include "GrayOut.h"
#include "foundation/Basics.h"
#include "engine/scene/ui/Button.h"
#include "engine/scene/text/Text.h"
#include <map>

// Gives texts a look for a state and their own look back. Copies of materials are made once and shared by everybody.
class TextLooks {
public:
  bool Knows(const Text& text) const { return originals.contains(&text); }
  void Add(Text& text) { originals.emplace(&text, text.GetMaterial()); }
  void SetOriginal(Text& text, MaterialRef material);
  const MaterialRef& Original(const Text& text) const { return originals.at(&text); }
  void Show(Text& text, const std::string& shader) const;          // an empty one: the original look

private:
  std::map<const Text*, MaterialRef> originals;
};

class HighlightButton : public Button {
  DECLARE_COMPONENT(HighlightButton, Button)
  FIELD(pressedMaterial, MaterialRef);
  FIELD(disabledMaterial, MaterialRef);
  FIELD(pressedTextShader, std::string);
  FIELD(disabledTextShader, std::string);
  FIELD(isIgnoreChildren, bool) = false;
  FIELD(ignoreGraphics, std::vector<Ref<Graphic>>);
  RECORD_END
public:
  // The text keeps the new look through the states of its button.
  void ChangeCachedRichTextOutlineColor(RichText& text, Color color) { ChangeColor(text, color, "_OutlineColor", outlineMaterialCache); }
  void ChangeCachedRichTextUnderlayColor(RichText& text, Color color) { ChangeColor(text, color, "_UnderlayColor", underlayMaterialCache); }
  void ChangeCachedRichTextFontMaterial(RichText& text, MaterialRef material);

protected:
  void ShowState(ControlState state, bool instantly) override;

private:
  using ColorMaterials = std::map<std::pair<const Text*, uint32_t>, MaterialRef>;
  void ChangeColor(RichText& text, Color color, PropertyId property, ColorMaterials& cache);
  void FindTexts();
  std::optional<std::vector<Ref<Graphic>>> children;
  std::optional<std::vector<Ref<RichText>>> texts;
  TextLooks looks;
  ColorMaterials outlineMaterialCache, underlayMaterialCache;
};

// Held or not.
class HoldStateButton : public Component, public IPointerDown, public IPointerUp, public IPointerExit {
  DECLARE_COMPONENT(HoldStateButton, Component)
  RECORD_END
public:
  bool IsPointerDown = false;
  EventList<> OnDown, OnUp;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
};

// The same, and its picture has another material meanwhile.
class HighlightHoldStateButton : public HoldStateButton {
  DECLARE_COMPONENT(HighlightHoldStateButton, HoldStateButton)
  FIELD(buttonImage, Ref<Graphic>);
  FIELD(pressedMaterial, MaterialRef);
  RECORD_END
public:
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
};

// One of a group: grey while it is off. The one that is on can't be tapped.
class GrayToggle : public Toggle {
  DECLARE_COMPONENT(GrayToggle, Toggle)
  FIELD(grayMaterial, MaterialRef);
  RECORD_END
public:
  void OnCreate() override;
};

// Turns a whole panel grey: its pictures, and separately its rich texts.
class GrayImageSetter : public Component {
  DECLARE_COMPONENT(GrayImageSetter, Component)
  FIELD(grayMaterial, MaterialRef);
  FIELD(grayTextShader, std::string) = "Grey";
  FIELD(ignoreObjects, std::vector<Ref<Object>>);
  RECORD_END
public:
  void SetGray(bool useGray);
  void SetGrayText(bool useGray);

private:
  bool IsIgnored(const Component& component) const;
  void FindTexts();
  std::optional<std::vector<Ref<Graphic>>> children;
  std::optional<std::vector<Ref<RichText>>> texts;
  std::optional<std::vector<Ref<IGrayOutSetter>>> grayOutSetters;
  TextLooks looks;
};
