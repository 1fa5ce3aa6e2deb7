/*
 * Splits a text where ICU's phrase breaking for Japanese allows a new line, then drops breaks that
 * would leave a single letter or cut off an ending. One iterator is kept for all calls and set to
 * each text in turn, so calls must not overlap.
 */
#include "Pauses.h"
#include <algorithm>
#include <memory>
#include <unicode/ubrk.h>
#include <unicode/utext.h>

namespace Engine {

template<auto Close> struct Closed {
  template<class T> void operator()(T* it) const { Close(it); }
};

// The dictionary takes these for words of their own.
static bool ClingsToWordBefore(std::string_view rest) {
  constexpr std::string_view endings[]{"さん", "ちゃん", "くん", "たち", "さま", "しょう", "ました", "ません"};
  return std::ranges::any_of(endings, [&](auto ending) { return rest.starts_with(ending); });
}

std::vector<uint32_t> FindPauses(std::string_view text) {
  UErrorCode error = U_ZERO_ERROR;
  static const std::unique_ptr<UBreakIterator, Closed<ubrk_close>> phrases(ubrk_open(UBRK_LINE, "ja@lw=phrase", nullptr, 0, &error));
  std::unique_ptr<UText, Closed<utext_close>> letters(utext_openUTF8(nullptr, text.data(), static_cast<int64_t>(text.size()), &error));
  std::vector<uint32_t> starts;
  if (!phrases || !letters) return starts;
  // Through a UText the breaks come as byte offsets into the UTF-8, which is what substr needs.
  ubrk_setUText(phrases.get(), letters.get(), &error);
  constexpr uint32_t oneLetter = 3;                // a kana or kanji alone belongs to what follows
  for (auto at = ubrk_first(phrases.get()); U_SUCCESS(error) && at != UBRK_DONE; at = ubrk_next(phrases.get())) {
    auto start = static_cast<uint32_t>(at);
    // The break at 0 is kept unconditionally, so starts.back() exists for later ones. Of 0, 3 and
    // 9, the 3 goes, and 9 is then measured from 0.
    if (start > 0 && (start - starts.back() <= oneLetter || ClingsToWordBefore(text.substr(start)))) continue;
    starts.push_back(start);
  }
  // It must not keep what goes now.
  ubrk_setText(phrases.get(), u"", 0, &error);
  return starts;
}

}
