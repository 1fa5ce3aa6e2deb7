/*
 * Writes numbers into texts and animates them by writing again each frame. Whole numbers are laid
 * out in one static buffer, which the next call overwrites; floats go through Format.
 */
#include "RichTextExtension.h"
#include "Format.h"
#include "../TaskExtensions.h"
#include <array>

using namespace Engine;

namespace RichTextExtension {

// The longest signed number with its commas. All texts take turns.
static std::array<char, 26> buffer;

void SetText(Text& text, int64_t value, NumberOptions options) {
  // Negated as unsigned, because the smallest int64_t has no positive counterpart of its own type.
  uint64_t rest = value < 0 ? 0 - static_cast<uint64_t>(value) : static_cast<uint64_t>(value);
  // Filled from the back, as the digits come out last one first. 19 digits, six commas and a sign
  // take exactly the 26 places.
  size_t start = buffer.size();
  int digits = 0;
  // The body runs once even for 0, which gives "0". For 1234 the comma goes in after 4, 3 and 2
  // are written.
  do {
    if (options.hasComma && digits > 0 && digits % 3 == 0) buffer[--start] = ',';
    buffer[--start] = static_cast<char>('0' + rest % 10);
    ++digits;
  } while ((rest /= 10) > 0);
  if (value < 0) buffer[--start] = '-';
  text.SetText({buffer.data() + start, buffer.size() - start});
}

void SetText(Text& text, float value) { text.SetText(Format("{0}", value)); }

void SetValueOrHyphen(Text& text, std::optional<int64_t> value, NumberOptions options) {
  if (value.value_or(0) != 0) SetText(text, *value, options);
  else text.SetText("-");
}

static Task<> Count(Ref<Text> text, int step, int64_t from, int64_t to, NumberOptions options, CancelToken token) {
  // Starts at 1 so that the last round gives exactly the end: 0 to 10 in 4 steps shows 2, 5, 7,
  // 10.
  for (int64_t i = 1; i <= step; ++i) {
    // Exact, however far apart they are.
    SetText(*text, from + static_cast<int64_t>((static_cast<__int128>(to) - from) * i / step), options);
    co_await NextFrame(token);
  }
}

Task<> StartNumberAnimationAsync(
  Ref<Text> text, int step, int64_t from, int64_t to, NumberOptions options, std::optional<CancelSource> source) {
  if (!options.canSkip) {
    co_await Count(text, step, from, to, options, {});
    co_return;
  }
  // Counting and the tap share one source, a caller's if there is one. The callback writes the end
  // value itself, since a cancelled count stops at the number it wrote last.
  CancelSource skip = source.value_or(CancelSource());
  co_await TaskExtensions::ToCanForceCompleteByTap(Count(text, step, from, to, options, skip), skip, [=] {
    if (text) SetText(*text, to, options);
  });
}

}
