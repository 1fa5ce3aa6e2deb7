#include "Phrases.h"
#include <algorithm>
#include <memory>
#include <unicode/ubrk.h>

namespace Engine {

// The dictionary takes these for words of their own.
static bool BelongsToWordBefore(std::u16string_view rest) {
  constexpr std::u16string_view endings[]{
    u"さん", u"ちゃん", u"ちゃう", u"ちゃっ", u"くん", u"たち", u"しょう", u"ました", u"ません", u"へん", u"かも"};
  return std::ranges::any_of(endings, [&](auto ending) { return rest.starts_with(ending); });
}

// すぐお|返事: a polite お belongs to the word that it adorns.
static bool HasPoliteEnd(std::u16string_view phrase) { return phrase.size() > 1 && (phrase.ends_with(u'お') || phrase.ends_with(u'ご')); }
static bool IsKatakana(char16_t c) { return (c >= u'ァ' && c <= u'ヺ') || c == u'ー'; }
static bool IsKanji(std::u16string_view rest) { return !rest.empty() && rest[0] >= 0x4E00 && rest[0] <= 0x9FFF; }

// マロング|ラッセ: what the dictionary lacks.
static bool IsInsideWord(std::u16string_view text, size_t place) {
  return place < text.size() && IsKatakana(text[place - 1]) && IsKatakana(text[place]);
}

// 『返事の|場所』: a short name.
static bool IsInsideName(std::u16string_view text, size_t place) {
  constexpr size_t longest = 8;
  auto quote = text.substr(0, place).find_last_of(u"『』");
  return quote != text.npos && text[quote] == u'『' && place - quote <= longest;
}

void FindPhrases(std::u16string_view text, const std::function<void(size_t place)>& found) {
  struct Close {
    void operator()(UBreakIterator* iterator) const { ubrk_close(iterator); }
  };
  static const std::unique_ptr<UBreakIterator, Close> phrases = [] {
    UErrorCode error = U_ZERO_ERROR;
    return std::unique_ptr<UBreakIterator, Close>(ubrk_open(UBRK_LINE, "ja-u-lw-phrase", nullptr, 0, &error));
  }();
  UErrorCode error = U_ZERO_ERROR;
  if (phrases) ubrk_setText(phrases.get(), text.data(), static_cast<int32_t>(text.size()), &error);
  if (!phrases || U_FAILURE(error)) return;                // lines then break at any character
  size_t last = 0;
  ubrk_first(phrases.get());
  for (int32_t next; (next = ubrk_next(phrases.get())) != UBRK_DONE;) {
    auto place = static_cast<size_t>(next);
    if (HasPoliteEnd(text.substr(last, place - last)) && IsKanji(text.substr(place))) --place;
    // A letter alone belongs to what follows it.
    if (place - last == 1 || BelongsToWordBefore(text.substr(place)) || IsInsideWord(text, place) || IsInsideName(text, place)) continue;
    found(place);
    last = place;
  }
}

}
