/*
 * Gives enums declared through the macros a table of their names and values at run time. A macro
 * emits the enum together with an EnumInfoOf function that takes a pointer to it. The templates
 * find that function through the enum's type, passing a null pointer that serves to pick the
 * overload and is not read. The table is built from the list's text on the first call and then
 * stays as a function-local static.
 */
#pragma once
// Enumerations whose names are data (scenes, settings keys, message ids) are declared from one list:
//
//   ENUMERATION(Ending, int32_t, None = 0, Clear = 1, GameOver)
//
// Values may be plain numbers or names from the same list.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Engine {

// The names are views into the texts given to the constructor, not copies, so those texts must
// outlive the object. The macros pass string literals, which do.
class EnumInfo {
public:
  EnumInfo(std::string_view name, std::string_view list);
  std::string_view Name() const { return name; }
  // The first name declared for the value; empty when there is none.
  std::string_view NameOf(int64_t value) const;
  std::optional<int64_t> ValueOf(std::string_view itemName) const;
  struct Item {
    std::string_view name;
    int64_t value;
  };
  const std::vector<Item>& Items() const { return items; }

private:
  std::string_view name;
  // In order of declaration; names that share a value each have their own item here.
  std::vector<Item> items;
  std::unordered_map<std::string_view, int64_t> values;
  std::unordered_map<int64_t, std::string_view> names;
};

template<class T>
concept IsNamedEnum = std::is_enum_v<T> && requires(T* type) { EnumInfoOf(type); };

template<IsNamedEnum T> const EnumInfo& EnumOf() { return EnumInfoOf(static_cast<T*>(nullptr)); }
template<IsNamedEnum T> std::string_view NameOf(T value) { return EnumOf<T>().NameOf(static_cast<int64_t>(value)); }
// The name must match exactly, including case; an unknown one gives nullopt.
template<IsNamedEnum T> std::optional<T> ParseEnum(std::string_view name) {
  if (auto value = EnumOf<T>().ValueOf(name)) return static_cast<T>(*value);
  return std::nullopt;
}

}

// As a friend, the function is defined inside the class but belongs to the namespace around it,
// and is found through the type of its argument.
#define ENUMERATION_NAMES(linkage, Type, ...)                                                                                              \
  linkage const ::Engine::EnumInfo& EnumInfoOf(Type*) {                                                                                    \
    static const ::Engine::EnumInfo info(#Type, #__VA_ARGS__);                                                                             \
    return info;                                                                                                                           \
  }
#define ENUMERATION(Type, Underlying, ...)                                                                                                 \
  enum class Type : Underlying { __VA_ARGS__ };                                                                                            \
  ENUMERATION_NAMES(inline, Type, __VA_ARGS__)
// The same inside a class.
#define MEMBER_ENUMERATION(Type, Underlying, ...)                                                                                          \
  enum class Type : Underlying { __VA_ARGS__ };                                                                                            \
  ENUMERATION_NAMES(friend, Type, __VA_ARGS__)
