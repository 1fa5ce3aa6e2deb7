/*
 * Converts UTF-8 to UTF-16 and asks ICU's Japanese collator for a sort key, bytes whose plain
 * order is the order of the texts. The collator is opened at the first call and kept. Invalid
 * bytes become U+FFFD.
 */
#include "ReadingOrder.h"
#include <memory>
#include <stdexcept>
#include <unicode/ucol.h>
#include <unicode/ustring.h>

namespace Engine {

static UCollator* Japanese() {
  struct Close {
    void operator()(UCollator* collator) const { ucol_close(collator); }
  };
  static const std::unique_ptr<UCollator, Close> collator = [] {
    UErrorCode error = U_ZERO_ERROR;
    std::unique_ptr<UCollator, Close> made(ucol_open("ja", &error));
    // Throwing leaves the static unset, so the next call tries again.
    if (U_FAILURE(error)) throw std::runtime_error("no Japanese order");
    return made;
  }();
  return collator.get();
}

std::string ReadingOrder(std::string_view text) {
  std::u16string letters(text.size(), 0);       // never more than bytes
  int32_t count = 0;
  UErrorCode error = U_ZERO_ERROR;
  u_strFromUTF8WithSub(
    letters.data(), static_cast<int32_t>(letters.size()), &count, text.data(), static_cast<int32_t>(text.size()), 0xFFFD, nullptr, &error);
  std::string key(text.size() * 2 + 8, 0);
  auto write = [&] {
    return static_cast<size_t>(
      ucol_getSortKey(Japanese(), letters.data(), count, reinterpret_cast<uint8_t*>(key.data()), static_cast<int32_t>(key.size())));
  };
  // ICU returns the length it needs even when the buffer is too small, so the second write fits.
  size_t length = write();
  if (length > key.size()) {
    key.resize(length);
    write();
  }
  key.resize(length);
  return key;
}

}
