/*
 * Turns the dump of a master table into records, and records back into such a dump. The column
 * list is read first and resolved into a plan with one entry per column; every row is then read by
 * running that plan over a cursor that only moves forward. The readers share one convention: they
 * start on the separator before a value, '(' or ',', and leave the cursor behind its closing
 * quote, on the next separator or on ')'. A dump that ends inside a value throws SqlParseError.
 */
#include "SqlParser.h"
#include "foundation/text/StringExtension.h"
#include <charconv>
#include <cstring>

using namespace Engine;

namespace {

enum class Form { Skip, Int, Long, UnsignedLong, Float, Bool, Text, IntArray, Number };
struct Column {
  Form form;
  uint32_t offset;
  const TypeInfo* type;
};

// Types are compared by address, so each must have a single TypeInfo. A type that fits no form
// throws, but only once the dump has a column for it.
Form FormOf(const TypeInfo& type) {
  if (&type == &TypeOf<std::string>()) return Form::Text;
  if (&type == &TypeOf<int32_t>()) return Form::Int;
  if (&type == &TypeOf<int64_t>()) return Form::Long;
  if (&type == &TypeOf<uint64_t>()) return Form::UnsignedLong;
  if (&type == &TypeOf<bool>()) return Form::Bool;
  if (&type == &TypeOf<float>()) return Form::Float;
  if (&type == &TypeOf<std::vector<int32_t>>()) return Form::IntArray;
  if (type.kind == Kind::Integer || type.kind == Kind::Unsigned || type.kind == Kind::Enumeration) return Form::Number;
  throw SqlParseError("a master table cannot hold a " + std::string(type.name));
}

// Between quotes: the bytes stand in the dump, with doubled quotes where `isDoubled`.
struct Quoted {
  // A view into the dump, so it must not outlive the data.
  std::string_view text;
  bool isDoubled;
  char quote;
};

class Cursor {
public:
  explicit Cursor(ByteView data) : at(reinterpret_cast<const char*>(data.data())), end(at + data.size()) {}
  const char* at;
  const char* const end;

  char Peek() const { return at < end ? *at : Broken(); }

  // The cursor stands on the separator before the value.
  Quoted ReadText() {
    if (end - at < 2) Broken();
    char quote = at[1];
    const char *start = at + 2, *from = start;
    bool isDoubled = false;
    for (;;) {
      auto* close = static_cast<const char*>(std::memchr(from, quote, end - from));
      if (!close) Broken();
      // A doubled quote belongs to the text, so the search goes on behind the pair: 'It''s me'
      // ends at its last quote, not in the middle.
      if (close + 1 < end && close[1] == quote) {
        isDoubled = true;
        from = close + 2;
        continue;
      }
      at = close + 1;
      return {{start, static_cast<size_t>(close - start)}, isDoubled, quote};
    }
  }

  int64_t ReadNumber() {
    Open();
    return ReadDigits();
  }

  void ReadArray(std::vector<int32_t>& values) {
    Open();
    char quote = at[-1];
    // An empty list is two quotes in a row: only the closing one is left to pass.
    if (Peek() == quote) {
      ++at;
      return;
    }
    // ReadDigits has already passed the character that ended the number, so at[-1] tells whether
    // more follow. '3,5' gives 3, goes on after the comma, gives 5 and stops at the quote.
    do values.push_back(static_cast<int32_t>(ReadDigits()));
    while (at[-1] == ',');
  }

private:
  void Open() {
    if (end - at < 3) Broken();
    at += 2;
  }
  int64_t ReadDigits() {
    bool isNegative = Peek() == '-';
    if (isNegative) ++at;
    // Unsigned, so that the whole range of uint64_t survives the way through int64_t, and the
    // smallest int64_t can be negated without overflow.
    uint64_t number = 0;
    for (; at < end; ++at) {
      auto digit = static_cast<unsigned char>(*at - '0');
      // Characters below '0' wrap to large values, so one test finds every non-digit. An empty
      // value ends here at once as 0.
      if (digit > 9) {
        ++at;
        return static_cast<int64_t>(isNegative ? 0 - number : number);
      }
      number = number * 10 + digit;
    }
    Broken();
  }
  [[noreturn]] static char Broken() { throw SqlParseError("the dump ends in the middle of a value"); }
};

void Unquote(const Quoted& value, std::string& text) {
  if (!value.isDoubled) {
    text.assign(value.text);
    return;
  }
  // This way appends, so the string must be empty before.
  text.reserve(value.text.size());
  for (size_t i = 0; i < value.text.size(); ++i) {
    text += value.text[i];
    // A quote in here is the first of a pair, since a single one would have ended the text; the
    // second is dropped.
    if (value.text[i] == value.quote) ++i;
  }
}

// Blank, "0" and "false" in any mix of capitals are false; all else, such as "2", is true.
bool IsTrue(std::string_view text) {
  if (text == "0" || StringExtension::IsNullOrWhiteSpace(text)) return false;
  if (text.size() != 5) return true;
  static constexpr std::string_view no = "false";
  for (size_t i = 0; i < 5; ++i)
    if ((text[i] | 32) != no[i]) return true;
  return false;
}

void ReadValue(Cursor& cursor, const Column& column, char* row) {
  auto place = [&]<class T>(T) -> T& { return *reinterpret_cast<T*>(row + column.offset); };
  switch (column.form) {
    // Read all the same, to bring the cursor to the next separator.
    case Form::Skip: cursor.ReadText(); break;
    case Form::Int: place(int32_t{}) = static_cast<int32_t>(cursor.ReadNumber()); break;
    case Form::Long: place(int64_t{}) = cursor.ReadNumber(); break;
    case Form::UnsignedLong: place(uint64_t{}) = static_cast<uint64_t>(cursor.ReadNumber()); break;
    case Form::Float: place(float{}) = StringExtension::ToFloat(cursor.ReadText().text); break;
    case Form::Bool: place(bool{}) = IsTrue(cursor.ReadText().text); break;
    case Form::Text: Unquote(cursor.ReadText(), *reinterpret_cast<std::string*>(row + column.offset)); break;
    case Form::IntArray: cursor.ReadArray(*reinterpret_cast<std::vector<int32_t>*>(row + column.offset)); break;
    case Form::Number: column.type->SetInteger(row + column.offset, cursor.ReadNumber()); break;
  }
}

}

void SqlParserDetail::Parse(ByteView data, const RecordInfo& record, void* list, void* (*addRow)(void*, size_t)) {
  Cursor cursor(data);
  auto find = [&] { return static_cast<const char*>(std::memchr(cursor.at, '(', cursor.end - cursor.at)); };
  if (data.empty() || !(cursor.at = find())) return;

  std::vector<Column> columns;
  while (cursor.Peek() != ')') {
    auto field = record.Find(StringExtension::SnakeToCamel(cursor.ReadText().text));
    if (!field || field->use == FieldUse::ReadOnly) columns.push_back({Form::Skip, 0, nullptr});
    else columns.push_back({FormOf(field->type()), static_cast<uint32_t>(field->offset), &field->type()});
  }

  // The estimate is made once, before the 17th row. If the first 16 took 1600 bytes, a row counts
  // as 1600 / 16 + 1 = 101 bytes, and 10100 bytes left give 10100 / 101 + 1 = 101 expected rows.
  constexpr size_t measured = 16;
  const char* first = cursor.at;
  for (size_t count = 0; auto* open = find(); ++count) {
    cursor.at = open;
    // A backtick here opens the column list of a further INSERT. It is passed over, so its columns
    // must be those of the first list in the same order.
    if (open + 1 < cursor.end && open[1] == '`') {
      ++cursor.at;
      continue;
    }
    // After a few rows their length tells how many are left.
    size_t expected =
      count == measured ? static_cast<size_t>(cursor.end - open) / (static_cast<size_t>(open - first) / measured + 1) + 1 : 0;
    auto* row = static_cast<char*>(addRow(list, expected));
    for (auto& column : columns) ReadValue(cursor, column, row);
  }
}

std::string WriteSqlDump(const TypeInfo& listType, const void* list, std::string_view tableName) {
  auto& record = listType.element().record();
  std::string text = "INSERT INTO `" + std::string(tableName) + "` (";
  for (auto& field : record.fields) {
    if (&field != &record.fields[0]) text += ',';
    text += "`" + StringExtension::CamelToSnake(field.name).substr(1) + "`";
  }
  text += ") VALUES ";
  char separator = 0;
  listType.Each(list, [&](const void*, const void* row) {
    if (separator) text += separator;
    separator = ',';
    for (auto& field : record.fields) {
      text += &field == &record.fields[0] ? "('" : ",'";
      auto& type = field.type();
      auto* value = field.In(row);
      // Enumerations go out as numbers, since ReadNumber takes only digits and a sign.
      std::string plain = type.kind == Kind::Bool ? type.GetInteger(value) ? "1" : "0"
        : type.kind == Kind::Enumeration          ? std::to_string(type.GetInteger(value))
        : type.kind == Kind::Text                 ? *static_cast<const std::string*>(value)
                                                  : WriteText(type, value);
      // Doubles each quote, It's to It''s, which Unquote undoes.
      for (char c : plain) text.append(c == '\'' ? 2 : 1, c);
      text += '\'';
    }
    text += ')';
  });
  return text + ";\n";
}
