#include "Content.h"
#include "engine/core/Log.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"

namespace Server {

using namespace Engine;

std::string FolderOf(std::string_view resource) { return "files/" + ToHex(Md5(AsBytes(resource))).substr(0, 1); }

Content::Content(std::string directory) : directory(std::move(directory)) {}

const ContentPlan& Content::Plan() {
  if (directory.empty()) return plan;
  auto text = Files::ReadText(directory + "plan.json").value_or("");
  if (text == seen) return plan;
  seen = text;
  try {
    plan = Json::Parse<ContentPlan>(text).value_or(ContentPlan{});
  } catch (const JsonError& error) {
    LogError("{}plan.json: {}", directory, error.what());
    plan = {};
  }
  return plan;
}

std::optional<std::string> Content::Read(std::string_view path) const {
  if (directory.empty()) return std::nullopt;
  auto inside = Files::Inside(directory, path);
  return inside ? Files::ReadText(*inside) : std::nullopt;
}

Json Content::NewPlayer() const {
  auto text = Read("newPlayer.json");
  auto document = text ? Json::ParseAny(*text) : std::nullopt;
  return document && document->IsMap() ? std::move(*document) : Json(Json::Map{});
}

}
