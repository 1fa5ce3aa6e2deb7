#include "Request.h"
#include "engine/crypt/Encoding.h"

namespace Server {

const std::string* Request::Find(std::string_view name) const {
  for (auto& field : fields)
    if (field.name == name) return &field.value;
  return nullptr;
}

std::vector<Field> ParseQuery(std::string_view text) {
  std::vector<Field> fields;
  while (!text.empty()) {
    auto piece = text.substr(0, text.find('&'));
    text.remove_prefix(std::min(piece.size() + 1, text.size()));
    if (piece.empty()) continue;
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
  return text.substr(0, text.find(end));
}

bool ParseMultipart(std::string_view body, std::string_view contentType, Request& request) {
  auto mark = contentType.find("boundary=");
  if (mark == contentType.npos) return false;
  auto boundary = "--" + std::string(contentType.substr(mark + 9));
  while (body.starts_with(boundary)) {
    body.remove_prefix(boundary.size());
    if (body.starts_with("--")) return true;
    auto headEnd = body.find("\r\n\r\n"), end = body.find("\r\n" + boundary);
    if (headEnd == body.npos || end == body.npos || end < headEnd) return false;
    auto head = body.substr(0, headEnd), content = body.substr(headEnd + 4, end - headEnd - 4);
    if (head.find("filename=") != head.npos) request.file = Engine::CopyBytes(Engine::AsBytes(content));
    else request.fields.push_back({std::string(Between(head, "name=\"", "\"")), std::string(content)});
    body.remove_prefix(end + 2);
  }
  return false;
}

}
