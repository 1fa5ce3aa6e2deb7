/*
 * Gives lenient access to a dynamic JSON value and writes values of described types as compact
 * JSON text. The accessors ask the variant for one kind and fall back to a default or a shared
 * empty object, so a chain of lookups can miss at any step without a check. Writing starts in
 * Json::Write, which hands one output string to a Writer; that walks the TypeInfo tree recursively
 * and switches to a second walk, by the kind held at run time, where it meets a Json. Reading is
 * left to ParseAny, which FromText calls.
 */
#include "Json.h"
#include "JsonText.h"

namespace Engine {

// The accessors return references, so a miss needs something that outlives the call. All misses
// share these four constants.
static const Json none;
static const std::string noText;
static const Json::List noItems;
static const Json::Map noEntries;

bool Json::Bool(bool otherwise) const {
  auto held = std::get_if<bool>(&value);
  return held ? *held : otherwise;
}
int64_t Json::Integer(int64_t otherwise) const {
  if (auto held = std::get_if<int64_t>(&value)) return *held;
  // Casting a double outside the int64_t range is undefined, hence the check; 2^63 itself is
  // already one too large, and NaN fails both comparisons. The fraction is cut off: 2.9 gives 2
  // and -2.9 gives -2.
  if (auto held = std::get_if<double>(&value); held && *held >= -0x1p63 && *held < 0x1p63) return static_cast<int64_t>(*held);
  return otherwise;
}
double Json::Number(double otherwise) const {
  if (auto held = std::get_if<double>(&value)) return *held;
  if (auto held = std::get_if<int64_t>(&value)) return static_cast<double>(*held);
  return otherwise;
}
const std::string& Json::Text() const {
  auto held = std::get_if<std::string>(&value);
  return held ? *held : noText;
}
const Json::List& Json::Items() const {
  auto held = std::get_if<List>(&value);
  return held ? *held : noItems;
}
const Json::Map& Json::Entries() const {
  auto held = std::get_if<Map>(&value);
  return held ? *held : noEntries;
}
size_t Json::Size() const { return IsMap() ? Entries().size() : Items().size(); }

const Json& Json::operator[](std::string_view key) const {
  auto& entries = Entries();
  auto found = entries.find(std::string(key));
  return found == entries.end() ? none : found->second;
}
// A negative index arrives here cast to size_t, so it is huge and reads as null like any other
// index past the end.
const Json& Json::At(size_t index) const { return index < Items().size() ? Items()[index] : none; }
bool Json::Has(std::string_view key) const { return Entries().contains(std::string(key)); }

// Whatever is held that is no map is dropped first, a list with its items included.
Json& Json::Set(std::string_view key, Json entry) {
  if (!IsMap()) value = Map{};
  std::get<Map>(value)[std::string(key)] = std::move(entry);
  return *this;
}
Json& Json::Add(Json item) {
  if (!IsList()) value = List{};
  std::get<List>(value).push_back(std::move(item));
  return *this;
}

// `json` keeps its old value when the text cannot be read.
bool Json::FromText(Json& json, std::string_view text) {
  auto read = ParseAny(text);
  if (read) json = std::move(*read);
  return read.has_value();
}

// Only brackets are looked for and nothing is parsed: "x=[1,2];" has them at 2 and 6, so five
// characters, "[1,2]", come back. A text such as "][" throws.
std::string Json::GetRootArrayString(std::string_view text) {
  auto first = text.find('['), last = text.rfind(']');
  if (first == text.npos || last == text.npos || last < first) throw JsonError("no list in the text");
  return std::string(text.substr(first, last - first + 1));
}

namespace {

class Writer {
public:
  Writer(std::string& out, JsonOptions options) : out(out), options(options) {}

  void Value(const TypeInfo& type, const void* value) {
    switch (type.kind) {
      case Kind::Bool: out += type.GetInteger(value) ? "true" : "false"; return;
      case Kind::Enumeration:
      case Kind::Integer: out += std::to_string(type.GetInteger(value)); return;
      // An unsigned value above the signed range would print as negative without the cast: -1
      // becomes 18446744073709551615.
      case Kind::Unsigned: out += std::to_string(static_cast<uint64_t>(type.GetInteger(value))); return;
      case Kind::Float:
        // A four-byte float goes out as a float, since widened to double 0.1f is
        // 0.10000000149011612.
        out += type.size == 4 ? JsonText::Number(static_cast<float>(type.GetFloat(value))) : JsonText::Number(type.GetFloat(value));
        return;
      case Kind::Text: return String(*static_cast<const std::string*>(value));
      case Kind::Optional: {
        auto held = type.get(value);
        if (held) Value(type.element(), held);
        else out += "null";
        return;
      }
      case Kind::List: {
        out += '[';
        Separator separator{out};
        type.Each(value, [&](const void*, const void* item) {
          separator();
          Value(type.element(), item);
        });
        out += ']';
        return;
      }
      case Kind::Map: {
        out += '{';
        Separator separator{out};
        type.Each(value, [&](const void* key, const void* item) {
          // Has to come before separator(), or an entry left out would still leave its comma. List
          // items are not filtered, so they keep their positions.
          if (options.withoutNulls && IsNull(type.element(), item)) return;
          separator();
          String(WriteKey(type.key(), key));
          out += ':';
          Value(type.element(), item);
        });
        out += '}';
        return;
      }
      case Kind::Record: {
        out += '{';
        Separator separator{out};
        for (auto& field : type.record().fields) {
          if (field.use == FieldUse::Hidden || (options.withoutNulls && IsNull(field.type(), field.In(value)))) continue;
          separator();
          String(field.name);
          out += ':';
          Value(field.type(), field.In(value));
        }
        out += '}';
        return;
      }
      case Kind::Value:
        // The address of the TypeInfo tells a Json from other types of this kind. It is written as
        // structure, the others as a quoted string.
        if (&type == &TypeOf<Json>()) return Dynamic(*static_cast<const Json*>(value));
        return String(type.toText(value));
      case Kind::Reference: out += "null"; return;
    }
  }

private:
  struct Separator {
    std::string& out;
    bool first = true;
    void operator()() {
      // The exchange returns true on the first call only, so three items get two commas.
      if (!std::exchange(first, false)) out += ',';
    }
  };

  void String(std::string_view text) { JsonText::AppendString(out, text, options.unicodeEscapes); }

  void Dynamic(const Json& json) {
    Separator separator{out};
    switch (json.GetType()) {
      case Json::Type::Null: out += "null"; return;
      case Json::Type::Bool: out += json.Bool() ? "true" : "false"; return;
      case Json::Type::Integer: out += std::to_string(json.Integer()); return;
      case Json::Type::Double: out += JsonText::Number(json.Number()); return;
      case Json::Type::Text: return String(json.Text());
      case Json::Type::List:
        out += '[';
        for (auto& item : json.Items()) {
          separator();
          Dynamic(item);
        }
        out += ']';
        return;
      case Json::Type::Map:
        out += '{';
        for (auto& [key, entry] : json.Entries()) {
          if (options.withoutNulls && entry.IsNull()) continue;
          separator();
          String(key);
          out += ':';
          Dynamic(entry);
        }
        out += '}';
        return;
    }
  }

  // Looks one level deep: an optional that holds a null Json counts as a value and is written as
  // null.
  static bool IsNull(const TypeInfo& type, const void* value) {
    if (type.kind == Kind::Optional) return !type.get(value);
    return &type == &TypeOf<Json>() && static_cast<const Json*>(value)->IsNull();
  }
  // Enumerations are keys by their number, as their values are.
  static std::string WriteKey(const TypeInfo& type, const void* key) {
    return type.kind == Kind::Enumeration ? std::to_string(type.GetInteger(key)) : WriteText(type, key);
  }

  std::string& out;
  JsonOptions options;
};

}

std::string Json::Write(const TypeInfo& type, const void* value, JsonOptions options) {
  std::string out;
  Writer(out, options).Value(type, value);
  return out;
}

}
