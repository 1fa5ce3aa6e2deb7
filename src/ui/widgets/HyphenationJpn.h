#pragma once
// Texts that break their lines themselves: no closing bracket or small kana begins a line, no opening one ends it, Latin
// words stay whole.
#include "engine/scene/text/Text.h"
#include "foundation/Basics.h"

class HyphenationJpnBase : public Component {
  ABSTRACT_COMPONENT(HyphenationJpnBase, Component)
  RECORD_END
public:
  void SetText(std::string_view str);
  virtual void UpdateText(std::string_view str);
  float TextWidth() const { return Host().Size().x; }
  void SetTextWidth(float width) { Host().SetWidth(width); }
  float FontSize() const { return TextComponent().FontSize(); }
  void SetFontSize(float size) { TextComponent().SetFontSize(size); }
  void OnResize() override;

  static bool IsLatin(char32_t c);
  static bool CHECK_HYP_FRONT(char32_t c);             // may not begin a line
  static bool CHECK_HYP_BACK(char32_t c);              // may not end one
  static std::vector<std::string> GetWordList(std::string_view tmpText);      // what stays together, in order
  std::string GetFormatedText(std::string_view msg);

protected:
  virtual Text& TextComponent() const = 0;

private:
  std::string text;
  bool isSet = false, updating = false;
  float laidOutFor = -1;
};

class HyphenationJpnForRichText : public HyphenationJpnBase {
  DECLARE_COMPONENT(HyphenationJpnForRichText, HyphenationJpnBase)
  RECORD_END
protected:
  Text& TextComponent() const override { return *Get<RichText>(); }
};

class HyphenationJpn : public HyphenationJpnBase {
  DECLARE_COMPONENT(HyphenationJpn, HyphenationJpnBase)
  RECORD_END
protected:
  Text& TextComponent() const override { return *Get<Text>(); }
};
