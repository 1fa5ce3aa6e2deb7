// simdjson finds where every token starts and checks strings and UTF-8; the rest is one walk over those places,
// straight into the records.
#include "Json.h"
#include "JsonText.h"
#include "../text/Utf8.h"
#include <charconv>
#include <cmath>
#include <cstring>
#include <simdjson.h>

namespace Engine {

namespace {

// Thrown anywhere in the walk and caught in Scanned, which turns it into false. JsonError is
// separate and passes through to the caller.
struct Unreadable {};  // the text is no JSON

// Bounds the recursion of ReadAny and is the depth given to simdjson.
constexpr int deepest = 512;
// simdjson reads in blocks and may look past the end of the text, so this many bytes must follow
// it.
constexpr size_t padding = simdjson::SIMDJSON_PADDING;

// The text, padded, and the places of its tokens. Kept for the thread's next text unless it was a huge one.
struct Scan {
  std::string copy;
  size_t size = 0;
  std::unique_ptr<simdjson::internal::dom_parser_implementation> parser;
  size_t capacity = 0;

  // Copies the text, since the caller's view has no padding, and runs only simdjson's first stage.
  // That yields token positions; whether the tokens form a valid document is up to the walk in
  // Tokens.
  void Of(std::string_view text) {
    size = text.size();
    copy.reserve(size + padding);
    copy.assign(text);
    copy.append(padding, '\0');
    if (!parser || capacity < size) {
      // At least 16384 bytes, so that a run of short texts of growing size does not build a new
      // parser each time.
      capacity = std::max<size_t>(size, 1 << 14);
      parser.reset();
      auto& simd = simdjson::get_active_implementation();
      if (simd->create_dom_parser_implementation(capacity, deepest, parser)) throw std::bad_alloc();
    }
    auto error = parser->stage1(reinterpret_cast<const uint8_t*>(copy.data()), size, simdjson::stage1_mode::regular);
    if (error) throw Unreadable{};
  }
};

// Lends out the thread's spare Scan. While it is out `spare` is null, so a read started inside
// another one, from `placeOf` for instance, makes its own Scan and does not overwrite the text
// being walked.
class ScanLoan {
public:
  // If Of throws, the destructor does not run: this Scan is freed and the next text starts with a
  // new one.
  explicit ScanLoan(std::string_view text) : scan(spare ? std::move(spare) : std::make_unique<Scan>()) { scan->Of(text); }
  ~ScanLoan() {
    // Up to 8 MiB of capacity is kept for the next text; a larger Scan is freed with the loan.
    if (scan->capacity <= size_t{8} << 20) spare = std::move(scan);
  }
  ScanLoan(const ScanLoan&) = delete;
  const Scan* operator->() const { return scan.get(); }

private:
  static thread_local std::unique_ptr<Scan> spare;
  std::unique_ptr<Scan> scan;
};
thread_local std::unique_ptr<Scan> ScanLoan::spare;

bool IsSpace(char c) { return c == ' ' || c == '\n' || c == '\r' || c == '\t'; }

// Eight bytes at once: whether the first `count` are digits.
bool AreDigits(const char* at, size_t count) {
  for (;; at += 8, count -= 8) {
    uint64_t bytes;
    // Loads eight bytes even when fewer count; the padding behind the text keeps that inside the
    // buffer.
    std::memcpy(&bytes, at, 8);
    // Turns the characters '0' to '9' into the values 0 to 9, and other characters into 10 or
    // more.
    bytes ^= 0x3030303030303030;
    // Adding 0x76 sets the top bit from 10 on: 9 gives 0x7F, 10 gives 0x80. Or-ing in `bytes`
    // catches values whose top bit was set before. A carry can wrongly mark a later byte, but only
    // behind a true non-digit, so the answer stays the same.
    uint64_t others = ((bytes + 0x7676767676767676) | bytes) & 0x8080808080808080;
    // On a little-endian machine the first character is the lowest byte, so the shift drops the
    // marks of those past `count`: for 3 it shifts by 40 and keeps three bytes. `count` must be at
    // least 1, as a shift by 64 is undefined.
    if (count <= 8) return count == 8 ? !others : !(others << (64 - 8 * count));
    if (others) return false;
  }
}

// Whether the token is written just as it stands, escapes apart. `end` is where the next one starts.
bool StandsAsWritten(const char* token, const char* end) {
  size_t size = end - token;
  // Whitespace before the next token would not be written, so the stretch up to `end` cannot go
  // out unchanged.
  if (IsSpace(end[-1])) return false;
  if (*token == '"') return true;
  if (*token != '-' && (*token < '0' || *token > '9')) return true;
  bool negative = *token == '-';
  // "0" stands, but "-0" reads as the integer 0 and is written "0". "007" and "0.5" go through the
  // number reader as well.
  if (token[negative] == '0') return size == 1;
  // Up to 18 characters of sign and digits fit int64_t for certain and print back the same. Longer
  // numbers, fractions and exponents count as altered.
  return size > negative && size <= 18 && AreDigits(token + negative, size - negative);
}

// A cursor over the token positions, shared by all the readers below; each one takes exactly its
// own value and leaves the cursor on the token after it. It points into the Scan, which must
// outlive it.
class Tokens {
public:
  explicit Tokens(const Scan& scan)
    : text(scan.copy.data()),
      next(scan.parser->structural_indexes.get()),
      end(next + scan.parser->n_structural_indexes),
      size(static_cast<uint32_t>(scan.size)) {}

  char Peek() const { return next < end ? text[*next] : '\0'; }
  const char* Here() const { return text + Position(next); }
  const char* There() const { return text + Position(next + 1); }  // the token after this one
  size_t Offset() const { return Position(next); }
  void Step() {
    // A gap between neighbours means whitespace only if this token is one character long, as those
    // passed by Take are. RewriteJson steps over longer ones too, but does not ask IsAltered.
    altered |= next[1] != next[0] + 1;
    ++next;
  }
  bool Take(char c) { return Peek() == c && (Step(), true); }
  // Whether anything since the last `Watch` would be written otherwise than it stands, escapes apart.
  bool IsAltered() const { return altered; }
  void Watch() { altered = false; }
  void Expect(char c) {
    if (!Take(c)) throw Unreadable{};
  }
  void ExpectEnd() const {
    if (next != end) throw Unreadable{};
  }

  // Between the quotes, escapes and all.
  std::string_view String() {
    if (Peek() != '"') throw Unreadable{};
    const char* from = text + *next + 1;
    // The closing quote is no token of its own, so it is sought backwards from the next token. In
    // `"a" :` the colon is at 4, the search starts on the space at 3 and finds the quote at 2.
    const char* to = text + Position(++next) - 1;
    while (to > from && *to != '"') {
      --to;
      altered = true;
    }
    return {from, static_cast<size_t>(to - from)};
  }
  // A number, true, false or null.
  std::string_view Word() {
    const char* from = Here();
    altered |= !StandsAsWritten(from, There());
    const char* to = text + Position(++next);
    while (to > from && IsSpace(to[-1])) --to;
    return {from, static_cast<size_t>(to - from)};
  }
  // A whole number of up to 18 digits, which nearly all are; otherwise nothing is taken.
  bool ShortInteger(int64_t& number) {
    const char* at = Here();
    bool negative = *at == '-';
    at += negative;
    auto first = at;
    uint64_t sum = 0;
    // Characters below '0' wrap to large values in uint8_t, so one comparison ends the loop on
    // either side. A sum that overflows on a long run is thrown away by the length check that
    // follows.
    for (uint8_t digit; (digit = static_cast<uint8_t>(*at - '0')) < 10; ++at) sum = sum * 10 + digit;
    // Demands a separator right after the digits. "12.5", "12 ," and a number at the very end of
    // the text return false with the cursor unmoved, and the caller takes the slower path.
    if (at == first || at - first > 18 || (*at != ',' && *at != '}' && *at != ']')) return false;
    // Marks "-0" and "007", which would be written as 0 and 7, but not a plain "0".
    altered |= *first == '0' && at - first + negative > 1;
    number = negative ? -static_cast<int64_t>(sum) : static_cast<int64_t>(sum);
    ++next;
    return true;
  }
  // How many items the list that starts here has.
  size_t CountItems() const {
    // Starts at one unless the list is empty, then adds the commas at depth 1. `[1,[2,3],4]` gives
    // 1 + 2 = 3, as the inner comma is at depth 2. The cursor stays where it is.
    size_t count = next + 1 < end && text[next[1]] != ']';
    int depth = 0;
    for (auto token = next; token < end; ++token) {
      char c = text[*token];
      if (c == ',') count += depth == 1;
      else if (c == '[' || c == '{') ++depth;
      else if ((c == ']' || c == '}') && --depth == 0) break;
    }
    return count;
  }
  // Passes over one value by counting brackets; a scalar leaves the depth at 0 and ends after one
  // turn. It still keeps `altered` up to date, which ReadJsonMembers needs for members it only
  // looks at.
  void Skip() {
    int depth = 0;
    do {
      if (next >= end) throw Unreadable{};
      char c = text[*next];
      depth += (c == '{' || c == '[') - (c == '}' || c == ']');
      altered |= !StandsAsWritten(text + *next, There());
      ++next;
    } while (depth > 0);
    if (depth < 0) throw Unreadable{};
  }

private:
  // Past the last token the end of the text stands in, so the last token can be sliced like the
  // others.
  uint32_t Position(const uint32_t* token) const { return token < end ? *token : size; }
  const char* text;
  const uint32_t* next;
  const uint32_t* end;
  uint32_t size;
  bool altered = false;
};

// Visits the members of the object that starts here.
template<class Visit> void EachMember(Tokens& tokens, Visit&& visit) {
  // `visit` gets the key raw, escapes included, and must take exactly the value, or the check for
  // a comma or brace fails. After a comma a key has to follow, so `{"a":1,}` is unreadable.
  tokens.Expect('{');
  if (tokens.Take('}')) return;
  do {
    auto key = tokens.String();
    tokens.Expect(':');
    visit(key);
  } while (tokens.Take(','));
  tokens.Expect('}');
}
template<class Visit> void EachItem(Tokens& tokens, Visit&& visit) {
  tokens.Expect('[');
  if (tokens.Take(']')) return;
  do visit();
  while (tokens.Take(','));
  tokens.Expect(']');
}

bool HasEscape(std::string_view raw) { return std::memchr(raw.data(), '\\', raw.size()) != nullptr; }
void ReadString(std::string_view raw, std::string& to) {
  if (!HasEscape(raw)) {
    to.assign(raw);
    return;
  }
  to.clear();
  JsonText::AppendUnescaped(to, raw);
}

// One value that is no list and no map, as the reader sees it.
struct Scalar {
  Json::Type type = Json::Type::Null;
  bool truth = false;
  int64_t integer = 0;
  double number = 0;
  std::string text;
};

Scalar ReadScalar(Tokens& tokens) {
  Scalar scalar;
  char c = tokens.Peek();
  if (c == '"') {
    scalar.type = Json::Type::Text;
    ReadString(tokens.String(), scalar.text);
    return scalar;
  }
  auto word = tokens.Word();
  if (word == "true" || word == "false") {
    scalar.type = Json::Type::Bool;
    scalar.truth = word == "true";
  } else if (c == '-' || (c >= '0' && c <= '9')) {
    // What does not parse as a number reads as 0.
    bool whole = word.find_first_of(".eE") == word.npos;
    scalar.type = whole ? Json::Type::Integer : Json::Type::Double;
    auto read = [&](auto& number) {
      auto [rest, error] = std::from_chars(word.data(), word.data() + word.size(), number);
      if (error != std::errc{} || rest != word.data() + word.size()) number = 0;
    };
    whole ? read(scalar.integer) : read(scalar.number);
  } else if (word != "null") throw Unreadable{};
  return scalar;
}

// The whole text must be the number: " +12 " gives 12, "12a" fails. from_chars knows no plus sign,
// so it is removed, except before a minus, which leaves "+-5" to fail.
template<class Number> bool ParseNumber(std::string_view text, Number& number) {
  text = Trim(text);
  if (text.starts_with('+') && text.size() > 1 && text[1] != '-') text.remove_prefix(1);
  auto [rest, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc{} && rest == text.data() + text.size() && !text.empty();
}

[[noreturn]] void Fail(const TypeInfo& type, std::string_view what) {
  throw JsonError(std::string(what) + " does not fit " + std::string(type.name));
}

// A number outside the type's range becomes a JsonError and is not cut to size.
void SetWhole(const TypeInfo& type, void* value, int64_t number) {
  if (!type.Fits(number)) Fail(type, std::to_string(number));
  type.SetInteger(value, number);
}

std::string TextOf(const Scalar& scalar) {
  switch (scalar.type) {
    case Json::Type::Bool: return scalar.truth ? "True" : "False";
    case Json::Type::Integer: return std::to_string(scalar.integer);
    case Json::Type::Double: return JsonText::GeneralNumber(scalar.number);
    default: return scalar.text;
  }
}

// Setting bit 0x20 folds ASCII case. That is exact only for letters, which is enough against
// "true" and "false".
bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, [](char x, char y) { return (x | 0x20) == (y | 0x20); });
}

// Takes a number or a comma-separated list of names whose values are or-ed: names for 1 and 4 give
// 5. One unknown name fails the whole text.
void ReadEnumeration(const TypeInfo& type, void* value, std::string_view text) {
  int64_t sum = 0;
  if (!ParseNumber(text, sum)) {
    for (auto rest = text;;) {
      auto end = std::min(rest.find(','), rest.size());
      auto item = type.enumeration ? type.enumeration().ValueOf(Trim(rest.substr(0, end))) : std::nullopt;
      if (!item) Fail(type, '"' + std::string(text) + '"');
      sum |= *item;
      if (end == rest.size()) break;
      rest.remove_prefix(end + 1);
    }
  }
  SetWhole(type, value, sum);
}

void Convert(const TypeInfo& type, void* value, const Scalar& scalar) {
  using Type = Json::Type;
  bool isText = scalar.type == Type::Text;
  switch (type.kind) {
    case Kind::Text: *static_cast<std::string*>(value) = TextOf(scalar); return;
    case Kind::Bool: {
      // At most one of the three can differ from zero, so this asks whichever the scalar holds.
      bool truth = scalar.truth || scalar.integer != 0 || scalar.number != 0;
      if (isText) {
        truth = EqualsIgnoringCase(Trim(scalar.text), "true");
        if (!truth && !EqualsIgnoringCase(Trim(scalar.text), "false")) Fail(type, '"' + scalar.text + '"');
      }
      return type.SetInteger(value, truth);
    }
    case Kind::Float: {
      double number = scalar.type == Type::Double ? scalar.number : static_cast<double>(scalar.truth ? 1 : scalar.integer);
      if (isText && !ParseNumber(scalar.text, number)) Fail(type, '"' + scalar.text + '"');
      return type.SetFloat(value, number);
    }
    case Kind::Integer:
    case Kind::Unsigned: {
      int64_t number = scalar.type == Type::Bool ? scalar.truth : scalar.integer;
      if (isText) {
        uint64_t large;
        // Texts above the signed range are parsed as unsigned and handed on bit for bit:
        // "18446744073709551615" travels as -1. Other types and sizes have to pass Fits.
        if (type.kind == Kind::Unsigned && type.size == 8 && ParseNumber(scalar.text, large)) number = static_cast<int64_t>(large);
        else if (!ParseNumber(scalar.text, number) || !type.Fits(number)) Fail(type, '"' + scalar.text + '"');
        return type.SetInteger(value, number);
      }
      if (scalar.type == Type::Double) {
        // With the default rounding mode 2.5 gives 2 and 3.5 gives 4. Json::Integer differs, as it
        // cuts the fraction off.
        double rounded = std::nearbyint(scalar.number);  // halves to the even one
        if (!(rounded >= -0x1p63 && rounded < 0x1p63)) Fail(type, JsonText::Number(scalar.number));
        number = static_cast<int64_t>(rounded);
      }
      return SetWhole(type, value, number);
    }
    case Kind::Enumeration: return ReadEnumeration(type, value, TextOf(scalar));
    case Kind::Value: {
      auto text = TextOf(scalar);
      if (!type.fromText(value, text)) Fail(type, '"' + text + '"');
      return;
    }
    default: Fail(type, "a single value");
  }
}

// Room for one value of a type known only at run time: a map's key, an element of a set.
class Temporary {
public:
  explicit Temporary(const TypeInfo& type) : type(type), place(::operator new(type.size)) { type.construct(place); }
  ~Temporary() {
    type.destroy(place);
    ::operator delete(place);
  }
  Temporary(const Temporary&) = delete;
  void* Get() const { return place; }

private:
  const TypeInfo& type;
  void* place;
};

Json ReadAny(Tokens& tokens, int depth) {
  if (depth > deepest) throw Unreadable{};
  if (tokens.Peek() == '{') {
    Json::Map map;
    EachMember(tokens, [&](std::string_view raw) {
      std::string key;
      ReadString(raw, key);
      // A key that occurs twice ends up with its last value.
      map[key] = ReadAny(tokens, depth + 1);
    });
    return map;
  }
  if (tokens.Peek() == '[') {
    Json::List list;
    EachItem(tokens, [&] { list.push_back(ReadAny(tokens, depth + 1)); });
    return list;
  }
  auto scalar = ReadScalar(tokens);
  switch (scalar.type) {
    case Json::Type::Bool: return scalar.truth;
    case Json::Type::Integer: return scalar.integer;
    case Json::Type::Double: return scalar.number;
    case Json::Type::Text: return std::move(scalar.text);
    default: return nullptr;
  }
}

// Declared ahead because lists, maps and records read their contents through it and it calls them
// in turn.
void ReadValue(Tokens& tokens, const TypeInfo& type, void* value);

void ReadList(Tokens& tokens, const TypeInfo& type, void* value) {
  if (tokens.Peek() == '{') Fail(type, "an object");
  if (tokens.Peek() != '[') {
    // Reads the value before complaining, so that a broken word is reported as unreadable text and
    // not as a misfit.
    ReadScalar(tokens);
    Fail(type, "a single value");
  }
  // The text replaces what the list held, a record's defaults included.
  type.clear(value);
  if (type.reserve) type.reserve(value, tokens.CountItems());
  auto& element = type.element();
  size_t index = 0;
  EachItem(tokens, [&] {
    try {
      // In a sorted container the value decides its place, so it is read in full before it is
      // added. Otherwise an empty element is added first and read in place.
      if (type.sorted) {
        Temporary item(element);
        ReadValue(tokens, element, item.Get());
        type.add(value, item.Get());
      } else ReadValue(tokens, element, type.add(value, nullptr));
    } catch (const JsonError& error) { throw error.Within("[" + std::to_string(index) + "]"); }
    ++index;
  });
}

void ReadMap(Tokens& tokens, const TypeInfo& type, void* value) {
  type.clear(value);
  // Null or any other value that is no object leaves the map empty, without an error.
  if (tokens.Peek() != '{') return tokens.Skip();
  auto& keyType = type.key();
  auto& element = type.element();
  // One key object serves all members and is overwritten by each conversion. As the key goes in as
  // a Text scalar, "12" can become an integer key.
  Temporary key(keyType);
  Scalar keyText{.type = Json::Type::Text};
  EachMember(tokens, [&](std::string_view raw) {
    try {
      ReadString(raw, keyText.text);
      Convert(keyType, key.Get(), keyText);
      ReadValue(tokens, element, type.add(value, key.Get()));
    } catch (const JsonError& error) { throw error.Within(std::string(raw)); }
  });
}

// Replies name their members in nearly the same order each time, so the field after the last one is tried first.
void ReadRecord(Tokens& tokens, const RecordInfo& record, void* value) {
  auto fields = record.fields.data();
  size_t count = record.fields.size(), expected = 0;
  std::string unescaped;
  uint64_t seen = 0;
  EachMember(tokens, [&](std::string_view key) {
    // With fields a, b, c and the keys a, c, the guess after a is b; Find then moves `expected` to
    // c. Keys are compared raw, and only a miss pays for unescaping. An unknown key leaves the
    // guess as it was.
    if (expected >= count || fields[expected].name != key) {
      if (HasEscape(key)) {
        ReadString(key, unescaped);
        key = unescaped;
      }
      auto found = record.Find(key);
      if (!found) return tokens.Skip();
      expected = found - fields;
    }
    auto& field = fields[expected++];
    if (field.use == FieldUse::Hidden || field.use == FieldUse::ReadOnly) return tokens.Skip();
    if (record.hasAliases) {
      // A second name of a field counts only where its own name does not occur.
      auto own = record.OwnerOf(field);
      // `seen` has one bit per field, so a record with aliases must stay within 64 fields. If the
      // second name comes first it is read, and the field's own name overwrites it later.
      if (own != &field && (seen >> (own - fields) & 1)) return tokens.Skip();
      seen |= uint64_t{1} << (&field - fields);
    }
    try {
      ReadValue(tokens, field.type(), field.In(value));
    } catch (const JsonError& error) { throw error.Within(std::string(field.name)); }
  });
}

void ReadValue(Tokens& tokens, const TypeInfo& type, void* value) {
  char c = tokens.Peek();
  switch (type.kind) {
    case Kind::Integer:
    case Kind::Unsigned:
      // When ShortInteger declines, nothing has been taken, and the general path below reads the
      // same token.
      if (int64_t number; tokens.ShortInteger(number)) return SetWhole(type, value, number);
      break;
    case Kind::Text:
      if (c == '"') return ReadString(tokens.String(), *static_cast<std::string*>(value));
      break;
    case Kind::Optional:
      if (c == 'n') {
        ReadScalar(tokens);
        return type.clear(value);
      }
      return ReadValue(tokens, type.element(), type.emplace(value));
    case Kind::Record:
      if (c == '{') return ReadRecord(tokens, type.record(), value);
      // Anything but an object, null included, leaves the record as it was. Json::Read checks the
      // top level itself for this reason.
      return tokens.Skip();
    case Kind::Map: return ReadMap(tokens, type, value);
    case Kind::List:
      if (c == 'n') {
        ReadScalar(tokens);
        return type.clear(value);
      }
      return ReadList(tokens, type, value);
    case Kind::Value:
      if (&type == &TypeOf<Json>()) {
        *static_cast<Json*>(value) = ReadAny(tokens, 0);
        return;
      }
      break;
    default: break;
  }
  // Only kinds that want a single value get this far.
  if (c == '{' || c == '[') Fail(type, c == '{' ? "an object" : "a list");
  auto scalar = ReadScalar(tokens);
  if (scalar.type != Json::Type::Null) return Convert(type, value, scalar);
  // Null replaces the value with a newly constructed one, so a default the record had given the
  // field is lost.
  type.destroy(value);
  type.construct(value);
}

// Holds the loan for the whole walk, so views into the Scan must not leave `work`. Tokens left
// over after the value make the text unreadable.
template<class Work> bool Scanned(std::string_view text, Work&& work) {
  try {
    ScanLoan scan(text);
    Tokens tokens(*scan.operator->());
    work(tokens);
    tokens.ExpectEnd();
    return true;
  } catch (Unreadable) { return false; }
}

}

JsonError JsonError::Within(const std::string& outer) const {
  // Builds the path from the inside out: "level", then "[3].level", then "userCardList[3].level".
  // The dot is left out before a bracket. The innermost error has no reason yet, so its message
  // becomes the reason.
  return JsonError(path.empty() || path.starts_with('[') ? outer + path : outer + "." + path, reason.empty() ? what() : reason);
}

// Values are written as they are read, so after false or a JsonError `value` may be partly filled.
bool Json::Read(std::string_view text, const TypeInfo& type, void* value) {
  return Scanned(text, [&](Tokens& tokens) {
    if (type.kind == Kind::Record && tokens.Peek() != '{') throw JsonError("the top level is no object");
    ReadValue(tokens, type, value);
  });
}

std::optional<Json> Json::ParseAny(std::string_view text) {
  std::optional<Json> json(std::in_place);
  if (!Scanned(text, [&](Tokens& tokens) { *json = ReadAny(tokens, 0); })) json.reset();
  return json;
}

Json Json::Parse(std::string_view text) {
  auto json = ParseAny(text);
  if (!json) throw JsonError("the text cannot be read");
  if (!json->IsMap()) throw JsonError("the top level is no object");
  return std::move(*json);
}

std::optional<std::vector<JsonMember>> ReadJsonMembers(std::string_view text, const PlaceOfMember& placeOf) {
  std::vector<JsonMember> members;
  bool read = Scanned(text, [&](Tokens& tokens) {
    if (tokens.Peek() != '{') throw JsonError("the top level is no object");
    EachMember(tokens, [&](std::string_view raw) {
      auto& member = members.emplace_back();
      ReadString(raw, member.key);
      auto from = tokens.Offset();
      // Reset after the key, so that only the value, with any space behind it, decides
      // `standsAsWritten`.
      tokens.Watch();
      auto place = placeOf(member.key);
      try {
        place.type ? ReadValue(tokens, *place.type, place.value) : tokens.Skip();
      } catch (const JsonError& error) { throw error.Within(member.key); }
      // Offsets are the same in the copy and the original. The slice is cut from the caller's text
      // because the copy goes back with the loan.
      member.text = Trim(text.substr(from, tokens.Offset() - from));
      member.standsAsWritten = !tokens.IsAltered() && !HasEscape(member.text);
    });
  });
  if (!read) return std::nullopt;
  return members;
}

void RewriteJson(std::string_view text, const std::function<void(std::string_view piece)>& write) {
  // Asked once for the whole text, so that one without a backslash needs no search in each string.
  bool escapes = HasEscape(text);
  bool read = Scanned(text, [&](Tokens& tokens) {
    const char* run = tokens.Here();  // what stands as it is written goes out in one piece
    auto flush = [&](const char* end) {
      // Pieces point into the Scan's copy or into short-lived strings, so `write` has to use them
      // before it returns.
      if (end > run) write({run, static_cast<size_t>(end - run)});
    };
    while (char c = tokens.Peek()) {
      const char* token = tokens.Here();
      bool escaped = escapes && c == '"' && std::memchr(token, '\\', tokens.There() - token);
      if (!escaped && StandsAsWritten(token, tokens.There())) {
        tokens.Step();
        continue;
      }
      // In `{"a": 1.50}` the colon has a space behind it: the run `{"a"` goes out, then ":" alone,
      // and a new run begins at 1.50, which is rewritten as a number.
      flush(token);
      if (c == '"') {
        std::string plain, written;
        ReadString(tokens.String(), plain);
        JsonText::AppendString(written, plain, false);
        write(written);
      } else if (c == '-' || (c >= '0' && c <= '9')) {
        auto scalar = ReadScalar(tokens);
        write(scalar.type == Json::Type::Integer ? std::to_string(scalar.integer) : JsonText::Number(scalar.number));
      } else write(tokens.Word());
      run = tokens.Here();
    }
    flush(tokens.Here());
  });
  if (!read) throw JsonError("unreadable text");
}

bool Json::HasKey(std::string_view key, std::string_view text) {
  // Entries() of a list or scalar is empty, so the search ends there and does not enter lists.
  // Unreadable text gives false.
  std::function<bool(const Json&)> has = [&](const Json& json) {
    for (auto& [name, entry] : json.Entries())
      if (name == key || has(entry)) return true;
    return false;
  };
  auto json = ParseAny(text);
  return json && has(*json);
}

}
