/*
 * Reads the built world from its directory and can unpack it onto a device. Plan keeps the text of
 * the plan it last read in seen, and PutOnDevice compares that text with a stamp on the device to
 * tell whether there is work to do.
 */
#include "Content.h"
#include "engine/core/Log.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include "storage/crypt/Manager.h"
#include <filesystem>

namespace Server {

using namespace Engine;

std::string FolderOf(std::string_view resource) { return "files/" + ToHex(Md5(AsBytes(resource))).substr(0, 1); }

std::string ImagePathOf(std::string_view name) { return "images/" + Orrery::Crypt::Manager::ConvertToNewEncFileName(name); }

Content::Content(std::string directory) : directory(std::move(directory)) {}

const ContentPlan& Content::Plan() {
  if (directory.empty()) return plan;
  auto text = Files::ReadText(directory + "plan.json").value_or("");
  if (text == seen) return plan;
  // Remembered before parsing, so a broken plan is logged once and not at every call; until the
  // file changes, an empty plan stands in for it.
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

void Content::PutOnDevice(const std::string& device) {
  auto stamp = device + "/world.json";
  // Fills seen and plan, which everything below uses.
  Plan();
  if (seen.empty()) throw std::runtime_error("the sample world is not built: pomoro-world does it");
  // The stamp holds the plan that was unpacked last.
  if (Files::ReadText(stamp) == seen) return;
  for (auto folder : {"/masterData/", "/resourceMeta/", "/download/"}) Files::MakeDirectory(device + folder);
  Files::Unzip(directory + plan.masterPath, device + "/masterData/");
  Files::Unzip(directory + "resource/" + plan.metaPath, device + "/resourceMeta/");
  for (auto& archive : plan.archives) Files::Unzip(directory + "resource/" + archive.path, device + "/download/");
  // What players fetch only when they want to see it: videos.
  for (auto& file : std::filesystem::recursive_directory_iterator(directory + "resource/files/"))
    if (auto to = device + "/download/" + file.path().filename().string(); file.is_regular_file() && !std::filesystem::exists(to))
      std::filesystem::copy_file(file.path(), to);
  // Written last: if a step before it throws, the next call starts over.
  Files::Write(stamp, seen);
}

Json Content::NewPlayer() const {
  auto text = Read("newPlayer.json");
  auto document = text ? Json::ParseAny(*text) : std::nullopt;
  // A missing or broken file gives an empty map.
  return document && document->IsMap() ? std::move(*document) : Json(Json::Map{});
}

}
