/*
 * Breaks a text into lines by its own rules before the text component gets it. GetWordList cuts it
 * into pieces that must stay together, and GetFormatedText measures them one after another and
 * puts a line break before a piece that no longer fits. The unbroken text is kept, so a new width
 * breaks it afresh and not on top of earlier breaks.
 */
#include "HyphenationJpn.h"
#include "engine/text/Utf8.h"
#include <array>

constexpr std::u32string_view HYP_FRONT =
  U",)]｝、。）〕〉》」』】〙〗〟’”｠»ァィゥェォッャュョヮヵヶっぁぃぅぇぉっゃゅょゎ‐゠–〜ー?!！？‼⁇⁈⁉・:;。.々ヽゝ";
constexpr std::u32string_view HYP_BACK = U"(（[｛〔〈《「『【〘〖〝‘“｟«";
constexpr std::u32string_view HYP_LATIN = U"abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789<>=/().,#";

bool HyphenationJpnBase::IsLatin(char32_t c) { return c && HYP_LATIN.contains(c); }
bool HyphenationJpnBase::CHECK_HYP_FRONT(char32_t c) { return c && HYP_FRONT.contains(c); }
bool HyphenationJpnBase::CHECK_HYP_BACK(char32_t c) { return c && HYP_BACK.contains(c); }

void HyphenationJpnBase::SetText(std::string_view str) {
  text = str;
  isSet = true;
  UpdateText(text);
}

// Setting the text may change the size of its own element: that is no reason to begin anew.
void HyphenationJpnBase::UpdateText(std::string_view str) {
  updating = true;
  laidOutFor = TextWidth();
  TextComponent().SetText(GetFormatedText(str));
  updating = false;
}

void HyphenationJpnBase::OnResize() {
  // Only another width matters here; a change of height alone leaves the line breaks valid.
  if (isSet && !updating && TextWidth() != laidOutFor) UpdateText(text);
}

std::vector<std::string> HyphenationJpnBase::GetWordList(std::string_view tmpText) {
  std::vector<std::string> words;
  std::string word;
  char32_t before = 0;
  for (size_t at = 0; at < tmpText.size();) {
    char32_t current = NextCharacter(tmpText, at);
    size_t peek = at;
    char32_t next = at < tmpText.size() ? NextCharacter(tmpText, peek) : 0;
    AppendCharacter(word, current);
    // A piece ends where the next character may begin a line and this one may end it. "ab い。う"
    // gives "ab", " ", "い。" and "う". A character before a Latin one stays with it: "ab cd" gives
    // "ab" and " cd".
    if ((!IsLatin(current) && CHECK_HYP_BACK(before)) || (!IsLatin(next) && !CHECK_HYP_FRONT(next) && !CHECK_HYP_BACK(current)) ||
      at >= tmpText.size())
      words.push_back(std::exchange(word, {}));
    before = current;
  }
  return words;
}

// Tags take no room. A colour reaches to the last bracket of its piece.
static std::string WithoutTags(std::string_view word) {
  constexpr std::array<std::string_view, 6> plain{"</color>", "</size>", "<b>", "</b>", "<i>", "</i>"};
  std::string left;
  for (size_t at = 0; at < word.size();) {
    auto rest = word.substr(at);
    if (rest.starts_with("<color="))
      if (auto end = rest.rfind('>'); end != rest.npos) {
        at += end + 1;
        continue;
      }
    if (rest.starts_with("<size=") && rest.size() >= 9 && rest.substr(7, 2) == "n>") {
      at += 9;
      continue;
    }
    auto tag = std::ranges::find_if(plain, [&](auto candidate) { return rest.starts_with(candidate); });
    if (tag != plain.end()) {
      at += tag->size();
      continue;
    }
    // Goes byte by byte. In UTF-8 no byte of a longer character equals '<', so a tag is never
    // found inside one.
    left += word[at++];
  }
  return left;
}

std::string HyphenationJpnBase::GetFormatedText(std::string_view msg) {
  if (msg.empty()) return {};
  auto& component = TextComponent();
  component.SetOverflow(TextOverflow::Overflow);
  TextLayout measure;
  auto format = component.Layout().Format();
  auto widthOf = [&](std::string_view word) {
    measure.Set(word, format);
    return measure.PreferredWidth();
  };
  constexpr float tolerance = 0.01f;
  // The tolerance keeps a line that fits exactly from breaking through rounding. The space is
  // measured between two letters, as the difference it makes there, and is added for a piece that
  // is a lone space.
  float maxWidth = TextWidth() + tolerance, spaceWidth = widthOf("m m") - widthOf("mm"), lineWidth = 0;
  std::string result;
  for (auto& word : GetWordList(msg)) {
    if (word == "\n") lineWidth = 0;
    else {
      float width = widthOf(component.IsRich() ? WithoutTags(word) : word);
      lineWidth += width + (word == " " ? spaceWidth : 0);
      // With a width of 100, a line at 90 and a piece of 20 make 110: the break goes before the
      // piece and the new line starts at 20. A piece wider than the line is not split.
      if (lineWidth > maxWidth) {
        result += '\n';
        lineWidth = width;
      }
    }
    result += word;
  }
  return result;
}

DEFINE_COMPONENT(HyphenationJpnForRichText)
DEFINE_COMPONENT(HyphenationJpn)
