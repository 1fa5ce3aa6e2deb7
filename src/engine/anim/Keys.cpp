/*
 * Reads, samples and writes values that change at given moments. FromText cuts the text at each
 * bar and keeps both the written value and its numbers; Sample blends the numbers, At gives the
 * whole key, and ToText writes the kept text back. All of them rely on times that strictly rise,
 * which FromText enforces.
 */
#include "Keys.h"
#include "../core/TypeInfo.h"
#include "../text/Utf8.h"
#include <fmt/format.h>

namespace Engine {

// Needs at least one key, since the first is returned even when none has been reached.
const Keys::Key& Keys::At(float time) const {
  auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  return next == keys.begin() ? *next : *(next - 1);
}

int Keys::Sample(float time, float* numbers) const {
  if (keys.empty()) return 0;
  auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  auto& before = next == keys.begin() ? *next : *(next - 1);
  // The stretch between two keys is ruled by the later one, its hold as well as its ease. Before
  // the first key, after the last, or where the counts differ, there is nothing to blend.
  if (next == keys.begin() || next == keys.end() || next->hold || next->count != before.count) {
    std::copy(before.numbers, before.numbers + before.count, numbers);
    return before.count;
  }
  float progress = Evaluate(next->ease, (time - before.time) / (next->time - before.time));
  // One such key is enough to have both mixed as colours instead of number by number.
  if (before.count == 4 && std::min(before.numbers[0], next->numbers[0]) <= Color::firstRole) {
    auto color = [](const Key& key) { return Color{key.numbers[0], key.numbers[1], key.numbers[2], key.numbers[3]}; };
    auto mixed = Lerp(color(before), color(*next), progress);
    std::ranges::copy(std::array{mixed.r, mixed.g, mixed.b, mixed.a}, numbers);
    return 4;
  }
  for (int i = 0; i < before.count; ++i) numbers[i] = Lerp(before.numbers[i], next->numbers[i], progress);
  return before.count;
}

bool Keys::FromText(Keys& value, std::string_view text) {
  std::vector<Key> keys;
  for (size_t start = 0; start < text.size();) {
    auto end = std::min(text.find('|', start), text.size());
    auto part = Trim(text.substr(start, end - start));
    start = end + 1;
    auto colon = part.find(':');
    Key key;
    if (colon == part.npos || !ReadText(TypeOf<float>(), &key.time, part.substr(0, colon))) return false;
    if (!keys.empty() && key.time <= keys.back().time) return false;
    part = Trim(part.substr(colon + 1));
    if (auto space = part.rfind(' '); space != part.npos) {
      auto last = part.substr(space + 1);
      key.hold = last == "Hold";
      auto ease = ParseEnum<Ease>(last);
      if (ease) key.ease = *ease;
      // The last word is cut off only if it is Hold or the name of an ease; otherwise it belongs
      // to the value.
      if (key.hold || ease) part = Trim(part.substr(0, space));
    }
    key.text = part;
    Color color;
    std::vector<float> numbers;
    // Behind these signs a broken colour fails the whole text; without them, what is neither
    // numbers nor a colour stays plain text.
    if (part.starts_with('#') || part.starts_with('@')) {
      if (!Color::FromText(color, part)) return false;
      numbers = {color.r, color.g, color.b, color.a};
    } else if (!part.empty() && !ReadText(TypeOf<std::vector<float>>(), &numbers, part)) {
      numbers.clear();
      if (Color::FromText(color, part)) numbers = {color.r, color.g, color.b, color.a};
    }
    // Must come before the copy, as a key has room for four.
    if (numbers.size() > 4) return false;
    key.count = static_cast<uint8_t>(numbers.size());
    std::ranges::copy(numbers, key.numbers);
    keys.push_back(std::move(key));
  }
  value.keys = std::move(keys);
  return true;
}

std::string Keys::ToText() const {
  std::string text;
  for (auto& key : keys) {
    text += fmt::format("{}{}: {}", text.empty() ? "" : " | ", key.time, key.text);
    if (key.hold) text += " Hold";
    else if (key.ease != Ease::Linear) text += fmt::format(" {}", NameOf(key.ease));
  }
  return text;
}

}
