/*
 * Turns what a client sent into fields, and fields into the members of a record. ParseQuery and
 * ParseMultipart cut the text into names and values in their order of arrival. ReadFields then
 * finds each name in the record's type information and lets ReadValue convert, store and check it.
 * Nothing here throws on purpose: a bad form gives false, a bad field gives its name.
 */
#include "Request.h"
#include "engine/crypt/Encoding.h"
#include "engine/json/JsonText.h"
#include <cmath>

namespace Server {

const std::string* Request::Find(std::string_view name) const {
  // The first of several fields with one name wins. The pointer leads into `fields` and is lost
  // when that grows.
  for (auto& field : fields)
    if (field.name == name) return &field.value;
  return nullptr;
}

std::string Request::Text(std::string_view name) const {
  auto value = Find(name);
  return value ? *value : "";
}

static bool ReadValue(const Engine::TypeInfo& type, void* value, std::string_view text) {
  constexpr size_t longest = 1'000'000;
  // The game has no larger numbers: whatever is counted with them stays within 64 bits.
  constexpr int64_t largest = 1'000'000'000'000'000;
  if (text.size() > longest || !Engine::JsonText::IsText(text)) return false;
  if (type.kind == Engine::Kind::Bool) {
    // The value is stored before it is judged, here and below, so a refused request leaves a
    // partly filled record.
    type.SetInteger(value, text == "True");
    return text == "True" || text == "False";
  }
  if (!Engine::ReadText(type, value, text)) return false;
  switch (type.kind) {
    case Engine::Kind::Integer:
    case Engine::Kind::Unsigned: return type.GetInteger(value) >= -largest && type.GetInteger(value) <= largest;
    case Engine::Kind::Enumeration: return !type.enumeration || !type.enumeration().NameOf(type.GetInteger(value)).empty();
    case Engine::Kind::Float: return std::isfinite(type.GetFloat(value));
    default: return true;
  }
}

std::string ReadFields(const Request& request, const Engine::RecordInfo& record, void* asked) {
  constexpr size_t most = 10'000;               // elements of a list
  for (auto& [name, text] : request.fields) {
    bool isItem = name.ends_with("[]");
    auto field = record.Find(std::string_view(name).substr(0, name.size() - (isItem ? 2 : 0)));
    if (!field) continue;                       // what is common to all requests
    auto type = &field->type();
    auto value = field->In(asked);
    // A value that is already held is kept: with a fresh one for each "ids[]", only the last
    // element would remain.
    if (type->kind == Engine::Kind::Optional) {
      auto held = const_cast<void*>(type->get(value));
      value = held ? held : type->emplace(value);
      type = &type->element();
    }
    if (isItem != (type->kind == Engine::Kind::List)) return name;
    if (isItem) {
      // The 10,000th element still fits, the next one is refused.
      if (type->count(value) == most) return name;
      value = type->add(value, nullptr);
      type = &type->element();
    }
    if (!ReadValue(*type, value, text)) return name;
  }
  return {};
}

constexpr size_t mostFields = 20'000;             // what follows them is not read: no request is so long

// The game puts its own fields behind a page's address with a "?", also where that has some already.
std::vector<Field> ParseQuery(std::string_view text) {
  std::vector<Field> fields;
  while (!text.empty() && fields.size() < mostFields) {
    auto piece = text.substr(0, text.find_first_of("&?"));
    // From "a=1&b=2" this takes four characters. The last piece has no separator behind it, hence
    // the limit.
    text.remove_prefix(std::min(piece.size() + 1, text.size()));
    if (piece.empty()) continue;
    // Without "=" the whole piece is the name and the value is empty; "a=b=c" gives "a" and "b=c".
    auto equals = std::min(piece.find('='), piece.size());
    fields.push_back(
      {Engine::UnescapeUrl(piece.substr(0, equals), true), Engine::UnescapeUrl(piece.substr(std::min(equals + 1, piece.size())), true)});
  }
  return fields;
}

static std::string_view Between(std::string_view text, std::string_view start, std::string_view end) {
  auto from = text.find(start);
  if (from == text.npos) return {};
  text.remove_prefix(from + start.size());
  // Without the closing mark the rest of the text is taken.
  return text.substr(0, text.find(end));
}

bool ParseMultipart(std::string_view body, std::string_view contentType, Request& request) {
  auto mark = contentType.find("boundary=");
  if (mark == contentType.npos) return false;
  auto boundary = "--" + std::string(contentType.substr(mark + 9));
  // Each turn needs the body to begin with a boundary. Only the one followed by "--" ends the form
  // well.
  while (body.starts_with(boundary) && request.fields.size() < mostFields) {
    body.remove_prefix(boundary.size());
    if (body.starts_with("--")) return true;
    auto headEnd = body.find("\r\n\r\n"), end = body.find("\r\n" + boundary);
    if (headEnd == body.npos || end == body.npos || end < headEnd) return false;
    auto head = body.substr(0, headEnd), content = body.substr(headEnd + 4, end - headEnd - 4);
    if (head.find("filename=") != head.npos) request.file = Engine::CopyBytes(Engine::AsBytes(content));
    else request.fields.push_back({std::string(Between(head, "name=\"", "\"")), std::string(content)});
    // Skips the content and its line break, so that the next boundary comes first again.
    body.remove_prefix(end + 2);
  }
  return false;
}

}
