/*
 * Reads the text of an enumerator list into a table, numbering the items as it goes, and fills
 * lookups in both directions. The constructor takes the list apart comma by comma; NameOf and
 * ValueOf then just search the maps.
 */
#include "Enumeration.h"
#include "../text/Utf8.h"
#include <charconv>
#include <stdexcept>

namespace Engine {

EnumInfo::EnumInfo(std::string_view name, std::string_view list) : name(name) {
  int64_t next = 0;
  while (!(list = Trim(list)).empty()) {
    auto end = std::min(list.find(','), list.size());
    auto item = Trim(list.substr(0, end));
    list.remove_prefix(std::min(end + 1, list.size()));
    if (item.empty()) continue;
    if (auto equals = item.find('='); equals != item.npos) {
      auto text = Trim(item.substr(equals + 1));
      item = Trim(item.substr(0, equals));
      bool negative = text.starts_with('-');
      auto digits = negative ? text.substr(1) : text;
      int base = digits.starts_with("0x") ? 16 : 10;
      if (base == 16) digits.remove_prefix(2);
      auto [rest, error] = std::from_chars(digits.data(), digits.data() + digits.size(), next, base);
      // Text that is no number is looked up among the names read so far, so a name must be
      // declared before another item refers to it.
      if (error != std::errc{}) {
        auto known = values.find(text);
        if (known == values.end()) throw std::logic_error("enumeration " + std::string(name) + ": value of " + std::string(item));
        next = known->second;
      } else if (negative) next = -next;
    }
    items.push_back({item, next});
    values.emplace(item, next);
    names.emplace(next, item);
    // In "None = 0, Clear = 1, GameOver" this leaves 2 for GameOver, which has no value of its
    // own.
    ++next;
  }
}

std::string_view EnumInfo::NameOf(int64_t value) const {
  auto found = names.find(value);
  return found == names.end() ? std::string_view{} : found->second;
}

std::optional<int64_t> EnumInfo::ValueOf(std::string_view itemName) const {
  auto found = values.find(itemName);
  if (found == values.end()) return std::nullopt;
  return found->second;
}

}
