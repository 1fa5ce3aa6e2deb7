/*
 * Looks up the fields of records and reads, writes and copies values through their run-time
 * descriptions, so one function serves many types. The constructor of a record description
 * flattens the base's fields into its own list, which lookups, text conversion and copying by name
 * then walk. ReadText and WriteText switch on the kind and call themselves for elements and
 * fields; at the bottom, whole numbers pass through the accessors as int64_t. The functions hold
 * no state of their own, and a value must really have the type that its description gives.
 */
#include "TypeInfo.h"
#include "../text/Utf8.h"
#include <charconv>
#include <cmath>
#include <cstring>
#include <fmt/format.h>

namespace Engine {

const FieldInfo* RecordInfo::Find(std::string_view fieldName) const {
  // The index exists only for records of more than eight fields. Both ways find the first field of
  // a name, so an own field hides one of the base with the same name.
  if (byName.empty()) {
    for (auto& field : fields)
      if (field.name == fieldName) return &field;
    return nullptr;
  }
  auto found = byName.find(fieldName);
  return found == byName.end() ? nullptr : &fields[found->second];
}

// An alias has the offset of the field it stands for, and that is how the two are matched. When
// nothing else lies there, the alias itself comes back.
const FieldInfo* RecordInfo::OwnerOf(const FieldInfo& field) const {
  if (field.use == FieldUse::Alias)
    for (auto& other : fields)
      if (other.offset == field.offset && other.use != FieldUse::Alias) return &other;
  return &field;
}

RecordInfo::RecordInfo(std::string_view name, std::span<const FieldInfo> own, const RecordInfo* base, size_t baseOffset)
  : name(name), base(base), fields(own.begin(), own.end()) {
  if (base)
    for (auto field : base->fields) {
      // The base's list is already flat, with offsets counted from the start of the base. With the
      // base at 8, its field at 16 lands at 24 here.
      field.offset += baseOffset;
      fields.push_back(field);
    }
  for (auto& field : fields) hasAliases |= field.use == FieldUse::Alias;
  if (fields.size() <= 8) return;
  // emplace keeps the first entry of a name, and own fields come first.
  for (uint32_t i = 0; i < fields.size(); ++i) byName.emplace(fields[i].name, i);
}

template<class Number> static Number Load(const void* at) {
  Number number;
  // Copying the bytes avoids reading through a pointer of the wrong type, whatever type really
  // lies there.
  std::memcpy(&number, at, sizeof number);
  return number;
}
template<class Number> static void Store(void* at, Number number) { std::memcpy(at, &number, sizeof number); }

int64_t TypeInfo::GetInteger(const void* value) const {
  bool isUnsigned = kind == Kind::Unsigned || kind == Kind::Bool;
  switch (size) {
    case 1: return isUnsigned ? Load<uint8_t>(value) : Load<int8_t>(value);
    case 2: return isUnsigned ? Load<uint16_t>(value) : Load<int16_t>(value);
    case 4: return isUnsigned ? int64_t{Load<uint32_t>(value)} : int64_t{Load<int32_t>(value)};
    default: return Load<int64_t>(value);
  }
}

void TypeInfo::SetInteger(void* value, int64_t number) const {
  if (kind == Kind::Bool) return Store<uint8_t>(value, number != 0);
  switch (size) {
    // The cast keeps the low bits, so it serves unsigned fields too: 200 is stored as the byte of
    // -56, and GetInteger reads it back as 200 from an unsigned field.
    case 1: return Store(value, static_cast<int8_t>(number));
    case 2: return Store(value, static_cast<int16_t>(number));
    case 4: return Store(value, static_cast<int32_t>(number));
    default: return Store(value, number);
  }
}

bool TypeInfo::Fits(int64_t number) const {
  if (kind == Kind::Bool) return number == 0 || number == 1;
  // Answered before the shifts below, since shifting by 64 would be undefined. One byte gives 0 to
  // 255 unsigned and -128 to 127 signed.
  if (size == 8) return kind != Kind::Unsigned || number >= 0;
  int bits = static_cast<int>(size) * 8;
  if (kind == Kind::Unsigned) return number >= 0 && number < (int64_t{1} << bits);
  return number >= -(int64_t{1} << (bits - 1)) && number < (int64_t{1} << (bits - 1));
}

double TypeInfo::GetFloat(const void* value) const { return size == 4 ? Load<float>(value) : Load<double>(value); }
void TypeInfo::SetFloat(void* value, double number) const {
  if (size == 4) Store(value, static_cast<float>(number));
  else Store(value, number);
}

template<class Number> static bool ReadNumber(std::string_view text, Number& number) {
  if (text.starts_with('+')) text.remove_prefix(1);
  auto [rest, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The number must use up the whole text: "12px" and empty text both fail.
  return error == std::errc{} && rest == text.data() + text.size();
}

bool ReadText(const TypeInfo& type, void* value, std::string_view text) {
  switch (type.kind) {
    case Kind::Text: *static_cast<std::string*>(value) = text; return true;
    case Kind::Value: return type.fromText(value, Trim(text));
    case Kind::Bool: {
      text = Trim(text);
      if (text != "true" && text != "false" && text != "1" && text != "0") return false;
      type.SetInteger(value, text == "true" || text == "1");
      return true;
    }
    case Kind::Float: {
      double number;
      if (!ReadNumber(Trim(text), number)) return false;
      type.SetFloat(value, number);
      return true;
    }
    case Kind::Enumeration:
      if (type.enumeration)
        if (auto named = type.enumeration().ValueOf(Trim(text))) return type.SetInteger(value, *named), true;
      // Text that is no known name may still be a number, so values without a name can be read as
      // well.
      [[fallthrough]];
    case Kind::Integer:
    case Kind::Unsigned: {
      int64_t number;
      if (!ReadNumber(Trim(text), number) || !type.Fits(number)) return false;
      type.SetInteger(value, number);
      return true;
    }
    case Kind::Optional: return text.empty() ? (type.clear(value), true) : ReadText(type.element(), type.emplace(value), text);
    case Kind::List: {
      type.clear(value);
      while (!Trim(text).empty()) {
        auto end = std::min(text.find(','), text.size());
        if (!ReadText(type.element(), type.add(value, nullptr), Trim(text.substr(0, end)))) return false;
        // Steps over the comma, but not past the end after the last item. "1,2," therefore gives
        // two items, while "1,,2" passes an empty text to the element, which a number refuses.
        text.remove_prefix(std::min(end + 1, text.size()));
      }
      return true;
    }
    case Kind::Record:
      for (auto& field : type.record().fields) {
        text = Trim(text);
        auto end = std::min(text.find(' '), text.size());
        if (!ReadText(field.type(), field.In(value), text.substr(0, end))) return false;
        text.remove_prefix(end);
      }
      // Words left over are a failure: "1 2 3" for two integers leaves "3". Fields read before a
      // failure keep their new values.
      return Trim(text).empty();
    default: return false;
  }
}

std::string WriteText(const TypeInfo& type, const void* value) {
  switch (type.kind) {
    case Kind::Text: return *static_cast<const std::string*>(value);
    case Kind::Value: return type.toText(value);
    case Kind::Bool: return type.GetInteger(value) ? "true" : "false";
    case Kind::Float:
      // Formatting as float gives the shortest text that reads back the same: 0.1f prints as 0.1,
      // not as 0.10000000149011612.
      return type.size == 4 ? fmt::format("{}", static_cast<float>(type.GetFloat(value))) : fmt::format("{}", type.GetFloat(value));
    case Kind::Enumeration:
      if (type.enumeration)
        if (auto name = type.enumeration().NameOf(type.GetInteger(value)); !name.empty()) return std::string(name);
      [[fallthrough]];
    case Kind::Integer: return fmt::format("{}", type.GetInteger(value));
    // Eight-byte values above the signed range come out of GetInteger negative; the cast restores
    // them.
    case Kind::Unsigned: return fmt::format("{}", static_cast<uint64_t>(type.GetInteger(value)));
    case Kind::Optional: {
      auto held = type.get(value);
      return held ? WriteText(type.element(), held) : "";
    }
    case Kind::List: {
      std::string text;
      type.Each(value, [&](const void*, const void* item) { text += (text.empty() ? "" : ",") + WriteText(type.element(), item); });
      return text;
    }
    case Kind::Record: {
      std::string text;
      for (auto& field : type.record().fields) text += (text.empty() ? "" : " ") + WriteText(field.type(), field.In(value));
      return text;
    }
    default: return {};
  }
}

static bool IsWhole(Kind kind) {
  return kind == Kind::Bool || kind == Kind::Integer || kind == Kind::Unsigned || kind == Kind::Enumeration;
}

int CopyByName(const RecordInfo& toType, void* to, const RecordInfo& fromType, const void* from) {
  int copied = 0;
  for (auto& target : toType.fields) {
    auto source = fromType.Find(target.name);
    if (!source || target.use == FieldUse::ReadOnly) continue;
    auto& a = target.type();
    auto& b = source->type();
    // TypeOf keeps one description per type, so equal addresses mean equal types.
    if (&a == &b && a.copy) a.copy(target.In(to), source->In(from));
    else if (IsWhole(a.kind) && IsWhole(b.kind)) {
      auto number = b.GetInteger(source->In(from));
      // A number that is too large is skipped, not cut: 300 for a uint8_t leaves the target as it
      // was and is not counted.
      if (!a.Fits(number)) continue;
      a.SetInteger(target.In(to), number);
    } else if (a.kind == Kind::Float && b.kind == Kind::Float) a.SetFloat(target.In(to), b.GetFloat(source->In(from)));
    else continue;
    ++copied;
  }
  return copied;
}

}
