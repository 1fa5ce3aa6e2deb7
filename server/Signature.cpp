/*
 * Makes and checks signatures over a text of the form "path?name=value&name=value" with its names
 * in a fixed order. IsSigned rebuilds that text from the form's fields, folding bracketed names
 * into lists, and compares the result with "sig". SignReply builds it from the reply's members.
 * Both end in Sign, so a change there affects both directions.
 */
#include "Signature.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include <algorithm>
#include <map>

namespace Server {

using namespace Engine;

static std::string Sign(std::string_view key, std::string_view text) {
  // Escaped twice: the text before it is hashed, and the result, which is compared in that form.
  return EscapeUrl(ToBase64(HmacSha1(AsBytes(key), AsBytes(EscapeUrl(text)))));
}

static std::string Join(std::string_view path, const std::map<std::string, std::string>& values) {
  std::string text(path);
  char separator = '?';
  for (auto& [name, value] : values) {
    text += separator + name + "=" + value;
    separator = '&';
  }
  return text;
}

bool IsSigned(const Request& request, std::string_view key, const RecordInfo* takes) {
  // Byte order of UTF-8 names is the order in which the client sorts them.
  std::map<std::string, std::string> values;
  std::string signature;
  for (auto& [name, value] : request.fields) {
    if (name == "sig") {
      signature = value;
      continue;
    }
    auto bracket = name.ends_with(']') ? name.find('[') : name.npos;
    if (bracket == name.npos) {
      values[name] = value;
      continue;
    }
    auto entry = name.substr(bracket + 1, name.size() - bracket - 2);
    auto& list = values[name.substr(0, bracket)];
    // The first entry decides the kind: "ids[]" makes a list, "m[3]" an object.
    if (list.empty()) list = entry.empty() ? "[]" : "{}";
    char end = list.back();
    // The closing bracket is taken off and put back: "ids[]" with 5 and then 6 gives ["5"], then
    // ["5","6"]. More than one character left means that an element is there already.
    list.pop_back();
    if (list.size() > 1) list += ',';
    if (end == '}') list += "\"" + entry + "\":";
    list += "\"" + value + "\"";
    list += end;
  }
  if (signature.empty()) return false;
  // Lists that did arrive stay as they are.
  if (takes)
    for (auto& field : takes->fields)
      if (field.type().kind == Kind::List) values.try_emplace(std::string(field.name), "[]");
  return EqualSecrets(AsBytes(Sign(key, Join(request.path, values))), AsBytes(signature));
}

std::string SignReply(std::string_view path, const Json& reply, std::string_view key) {
  std::vector<std::pair<std::string, std::string>> members;
  for (auto& [name, value] : reply.Entries()) {
    std::string sorted = name;
    // Lower case serves only for sorting; the signed text keeps the name as it is.
    std::ranges::transform(sorted, sorted.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; });
    // Only booleans at the top level become 1 or 0; those further in are written as JSON.
    members.push_back({sorted, name + "=" + (value.GetType() == Json::Type::Bool ? value.Bool() ? "1" : "0" : Json::Stringify(value))});
  }
  std::ranges::sort(members);
  std::string text(path);
  char separator = '?';
  for (auto& member : members) {
    text += separator + member.second;
    separator = '&';
  }
  return Sign(key, text);
}

}
