#include "Phrases.h"
#include <memory>
#include <unicode/ubrk.h>

namespace Engine {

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
  ubrk_first(phrases.get());
  for (int32_t place; (place = ubrk_next(phrases.get())) != UBRK_DONE;) found(static_cast<size_t>(place));
}

}
