#pragma once
// JSON text from and to records, and the dynamic value for text whose shape is not known beforehand.
//
//   auto song = Json::Parse<Song>(text);           // none when the text is broken, JsonError when a value does not fit
//   auto text = Json::Stringify(*song);
//   Json reply = Json::Parse(text);  reply["list"][0]["name"].Text();     // missing steps read as null
//
// Reading a record: keys without a field are ignored, fields without a key keep their defaults, null empties.
// Numbers, texts and bools convert into each other where they fit; enumerations take names and numbers.
#include "../core/TypeInfo.h"
#include <concepts>
#include <functional>
#include <stdexcept>
#include <variant>

namespace Engine {

// A value that does not fit its field; the message leads to it: "userCardList[3].level: ...".
class JsonError : public std::runtime_error {
public:
  using std::runtime_error::runtime_error;
  JsonError(const std::string& path, const std::string& reason) : std::runtime_error(path + ": " + reason), path(path), reason(reason) {}
  JsonError Within(const std::string& outer) const;

private:
  std::string path, reason;
};

struct JsonOptions {
  bool unicodeEscapes = false;       // everything but printable ASCII as \u and four digits
  bool withoutNulls = false;         // leaves out entries without a value
};

class Json {
public:
  using List = std::vector<Json>;
  using Map = OrderedMap<std::string, Json>;
  enum class Type { Null, Bool, Integer, Double, Text, List, Map };

  Json() = default;
  Json(std::nullptr_t) {}
  Json(bool value) : value(value) {}
  template<std::integral T>
    requires(!std::same_as<T, bool>)
  Json(T value) : value(static_cast<int64_t>(value)) {}
  Json(double value) : value(value) {}
  Json(std::string value) : value(std::move(value)) {}
  Json(std::string_view value) : value(std::string(value)) {}
  Json(const char* value) : value(std::string(value)) {}
  Json(List value) : value(std::move(value)) {}
  Json(Map value) : value(std::move(value)) {}

  Type GetType() const { return static_cast<Type>(value.index()); }
  bool IsNull() const { return GetType() == Type::Null; }
  bool IsList() const { return GetType() == Type::List; }
  bool IsMap() const { return GetType() == Type::Map; }

  // Another kind of value reads as `otherwise`; integers and doubles convert.
  bool Bool(bool otherwise = false) const;
  int64_t Integer(int64_t otherwise = 0) const;
  double Number(double otherwise = 0) const;
  const std::string& Text() const;                    // empty when it is no text

  size_t Size() const;                                // of a list or map, else 0
  const List& Items() const;                          // empty when it is no list
  const Map& Entries() const;                         // empty when it is no map
  const Json& operator[](std::string_view key) const; // null when there is none
  const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
  template<std::integral T> const Json& operator[](T index) const { return At(static_cast<size_t>(index)); }
  bool Has(std::string_view key) const;
  Json& Set(std::string_view key, Json entry);        // makes a map of it; returns this value
  Json& Add(Json item);                               // makes a list of it; returns this value

  friend bool operator==(const Json& a, const Json& b) { return a.value == b.value; }

  // ---- text

  // JsonError when the text cannot be read, or its top level is not an object.
  static Json Parse(std::string_view text);
  // Any top level; none when the text cannot be read.
  static std::optional<Json> ParseAny(std::string_view text);
  template<class T> static std::optional<T> Parse(std::string_view text) {
    std::optional<T> made(std::in_place);
    if (!Read(text, TypeOf<T>(), &*made)) made.reset();
    return made;
  }
  // Of a stranger's text: none also when a value does not fit.
  template<class T> static std::optional<T> ParseIfFits(std::string_view text) {
    try {
      return Parse<T>(text);
    } catch (const JsonError&) { return std::nullopt; }
  }
  // False when the text cannot be read.
  static bool Read(std::string_view text, const TypeInfo& type, void* value);

  // Compact text.
  template<class T> static std::string Stringify(const T& value, JsonOptions options = {}) { return Write(TypeOf<T>(), &value, options); }
  static std::string Write(const TypeInfo& type, const void* value, JsonOptions options = {});

  // Whether the top-level object, or an object reached from it through objects alone, has the key.
  static bool HasKey(std::string_view key, std::string_view text);
  // From the first "[" to the last "]".
  static std::string GetRootArrayString(std::string_view text);

  template<class T> T As() const {
    T made{};
    Read(Stringify(*this), TypeOf<T>(), &made);
    return made;
  }

  // As a field of a record it stands for whatever is there.
  static bool FromText(Json& json, std::string_view text);
  std::string ToText() const { return Stringify(*this); }

private:
  const Json& At(size_t index) const;
  std::variant<std::monostate, bool, int64_t, double, std::string, List, Map> value;
};

// One member of a text's top-level object, with its value as it stands in that text.
struct JsonMember {
  std::string key;
  std::string_view text;
  bool standsAsWritten = false;                       // RewriteJson would change nothing
};
struct JsonPlace {
  const TypeInfo* type = nullptr;                     // none: the value is only looked at
  void* value = nullptr;
};
// Reads a top-level object member by member in one pass, each into the place that `placeOf` names for its key.
// None when the text cannot be read. The members point into `text`.
using PlaceOfMember = std::function<JsonPlace(std::string_view key)>;
std::optional<std::vector<JsonMember>> ReadJsonMembers(std::string_view text, const PlaceOfMember& placeOf);

// What Stringify(Parse(text)) gives, handed on in pieces without building the values.
void RewriteJson(std::string_view text, const std::function<void(std::string_view piece)>& write);

}
