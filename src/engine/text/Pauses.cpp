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
  constexpr std::string_view endings[]{"さん", "ちゃん", "くん", "たち", "さま"};
  return std::ranges::any_of(endings, [&](auto ending) { return rest.starts_with(ending); });
}

std::vector<uint32_t> FindPauses(std::string_view text) {
  UErrorCode error = U_ZERO_ERROR;
  static const std::unique_ptr<UBreakIterator, Closed<ubrk_close>> phrases(ubrk_open(UBRK_LINE, "ja@lw=phrase", nullptr, 0, &error));
  std::unique_ptr<UText, Closed<utext_close>> letters(utext_openUTF8(nullptr, text.data(), static_cast<int64_t>(text.size()), &error));
  std::vector<uint32_t> starts;
  if (!phrases || !letters) return starts;
  ubrk_setUText(phrases.get(), letters.get(), &error);
  for (auto at = ubrk_first(phrases.get()); U_SUCCESS(error) && at != UBRK_DONE; at = ubrk_next(phrases.get()))
    if (!ClingsToWordBefore(text.substr(static_cast<size_t>(at)))) starts.push_back(static_cast<uint32_t>(at));
  // It must not keep what goes now.
  ubrk_setText(phrases.get(), u"", 0, &error);
  return starts;
}

}
