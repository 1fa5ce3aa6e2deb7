#pragma once
// A text in its object's rectangle.
//
//   <Text text="おはよう" size="32" font="title" color="#ff4f9a" outline="3" outlineColor="#fff"/>
//   <RichText text="残り<color=#ff2f7f>3</color>回" alignment="MiddleLeft"/>
//
// Sizes are right as soon as the text is set, with and without a screen. Touches pass through unless the layout says
// raycastTarget="true". A material with the shader "Text" may set "_FaceColor", "_OutlineColor" and "_UnderlayColor"; they
// go before the label's own, also in materials with other shaders.
#include "../../text/TextLayout.h"
#include "../graphics/Graphic.h"

namespace Engine {

class Text : public Graphic, public ILayoutElement {
  DECLARE_COMPONENT(Text, Graphic)
protected:
  FIELD(text, std::string);
  FIELD(font, FontName);
  FIELD(size, float) = 24;
  FIELD(smallestSize, float) = 0;              // above 0: shrinks down to this one to fit its rectangle
  FIELD(alignment, TextAlignment) = TextAlignment::MiddleCenter;
  FIELD(overflow, TextOverflow) = TextOverflow::Wrap;
  FIELD(lineSpacing, float) = 0;               // extra, in hundredths of the size
  FIELD(characterSpacing, float) = 0;
  FIELD(bold, bool) = false;
  FIELD(italic, bool) = false;
  FIELD(rich, bool) = false;                   // reads tags, see TextFormat.h
  FIELD(weight, float) = 0;                    // thickens the letters by so many units
  FIELD(outline, float) = 0;
  FIELD(outlineColor, Color);
  FIELD(shadowColor, Color) = { 0, 0, 0, 0 };
  FIELD(shadowOffset, Vec2) = { 0, -2 };
  FIELD(shadowBlur, float) = 0;
  FIELD(shadowSpread, float) = 0;
  RECORD_END

public:
  Text();
  const std::string& GetText() const { return text; }
  void SetText(std::string_view value);
  void Append(std::string_view more);          // costs only what is new
  float FontSize() const { return size; }
  void SetFontSize(float value) { Reset(size, value); }
  void SetAutoSize(bool on, float smallest, float largest);
  TextAlignment Alignment() const { return alignment; }
  void SetAlignment(TextAlignment value) { Reset(alignment, value); }
  TextOverflow Overflow() const { return overflow; }
  void SetOverflow(TextOverflow value) { Reset(overflow, value); }
  void SetLineSpacing(float value) { Reset(lineSpacing, value); }
  void SetCharacterSpacing(float value) { Reset(characterSpacing, value); }
  bool IsRich() const { return rich; }
  void SetRich(bool value) { Reset(rich, value); }
  void SetOutlineColor(Color color) { Set(outlineColor, color); }

  float PreferredWidth() { return Layout().PreferredWidth(); }        // on as few lines as the text itself has
  float PreferredHeight() { return Layout().PreferredHeight(Host().Size().x); }
  int LineCount() { return Layout().LineCount(); }
  Vec2 TextSize();                                                    // of the lines as they stand
  void Foresee(std::string_view letters);      // makes ready for as many, which will come when every frame counts
  TextLayout& Layout();                                               // up to date

  void Draw(DrawBuffer& buffer, const Placement& at, float opacity) override;
  Rect DrawnBounds() const override;
  bool DrawsOwnEffects() const override { return true; }
  Vec2 PreferredSize() override;
  void OnResize() override;

protected:
  // For texts that place their characters in their own way; called after each change.
  virtual void MoveGlyphs(std::span<PlacedGlyph> glyphs) {}
  void OnFieldsChanged() override { Renew(); }

private:
  template<class T> void Reset(T& field, T value) {
    if (!(field == value)) {
      field = std::move(value);
      Renew();
    }
  }
  void Renew();
  TextStyle Style() const;

  TextLayout layout;
  std::vector<GlyphQuad> quads;
  uint32_t movedVersion = 0, quadVersion = 0, quadColor = 0;
  Vec2 quadCorner, reported{-1, -1};           // what the layout groups were last told
};

// The same, reading tags.
class RichText : public Text {
  DECLARE_COMPONENT(RichText, Text)
  RECORD_END
public:
  RichText() { rich = true; }
};

}
