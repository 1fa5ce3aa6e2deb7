#pragma once
// Texts with numbered places: Format("{0}日{1:D2}時間", days, hours).
//
// A place may say how its number is written: D2 (at least two digits), F1 (one decimal), N0 and #,0 (grouped by three),
// or a pattern of 0 # , . with sections for positive, negative and zero numbers: "+#;-#;0". {0,3} fills up to three
// characters with blanks. "{{" and "}}" stand for braces.
#include "engine/core/Enumeration.h"
#include <concepts>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <variant>

struct FormatError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class FormatArgument {
public:
  FormatArgument(std::nullptr_t) : value(std::string_view{}) {}
  FormatArgument(std::string_view text) : value(text) {}
  FormatArgument(const std::string& text) : value(std::string_view(text)) {}
  FormatArgument(const char* text) : value(text ? std::string_view(text) : std::string_view{}) {}
  FormatArgument(bool value) : value(std::string_view(value ? "True" : "False")) {}
  template<std::integral T>
    requires(!std::same_as<T, bool>)
  FormatArgument(T number) : value(static_cast<int64_t>(number)) {}
  FormatArgument(float number) : value(number) {}
  FormatArgument(double number) : value(number) {}
  template<class T>
    requires std::is_enum_v<T>
  FormatArgument(T item) : value(static_cast<int64_t>(item)) {
    if constexpr (Engine::IsNamedEnum<T>)
      if (auto name = Engine::NameOf(item); !name.empty()) value = name;
  }
  template<class T> FormatArgument(const std::optional<T>& held) : FormatArgument(held ? FormatArgument(*held) : FormatArgument(nullptr)) {}

private:
  friend std::string FormatAll(std::string_view, std::span<const FormatArgument>);
  void Write(std::string& to, std::string_view how) const;
  std::variant<int64_t, float, double, std::string_view> value;
};

std::string FormatAll(std::string_view pattern, std::span<const FormatArgument> arguments);
template<class... Args> std::string Format(std::string_view pattern, const Args&... args) {
  if constexpr (sizeof...(args) == 0) return FormatAll(pattern, {});
  else {
    const FormatArgument arguments[] = {FormatArgument(args)...};
    return FormatAll(pattern, arguments);
  }
}

// One number in the way that a place would write it.
std::string FormatNumber(int64_t number, std::string_view how);
std::string FormatNumber(double number, std::string_view how);
