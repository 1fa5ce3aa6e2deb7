/*
 * Finds textures and sprites by name, loading each at its first request and handing out the same
 * object afterwards. AddFolder has to come first: it notes the folder and reads the descriptions
 * below it into entries and sheets, without loading a picture. FindSprite takes its texture from
 * FindTexture and adds what the entry says; Sheet does this for a list of names. At static
 * initialization the finders are also handed to the reference types.
 */
#include "Pictures.h"
#include "../core/Log.h"
#include "Material.h"
#include <filesystem>
#include <fstream>
#include <map>
#include <pugixml.hpp>

namespace Engine::Pictures {

namespace {
struct Entry {
  std::string texture;
  std::optional<Rect> region;
  Edges border;
  Vec2 pivot{0.5f, 0.5f};
  float pixelsPerUnit = 100;
};
// Textures and sprites keep only what was found: a miss is searched for again, so a folder added
// later can still supply it.
struct State {
  std::vector<std::filesystem::path> folders;
  std::map<std::string, Entry, std::less<>> entries;
  std::map<std::string, std::vector<std::string>, std::less<>> sheets;
  std::map<std::string, TextureRef, std::less<>> textures;
  std::map<std::string, SpriteRef, std::less<>> sprites;
};
// Never destroyed, so statics that go at the end of the process can still use it.
State& Get() {
  static auto& state = *new State;
  return state;
}

std::vector<uint8_t> ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

void ReadEntry(pugi::xml_node node, const std::filesystem::path& file, const std::string& name, const std::string& texture) {
  Entry entry{texture, {}, {}};
  auto read = [&](const char* attribute, auto& value) {
    auto text = node.attribute(attribute);
    if (text && !std::remove_reference_t<decltype(value)>::FromText(value, text.value()))
      LogError("{}: {} of {} is \"{}\"", file.string(), attribute, name, text.value());
  };
  Rect region;
  read("region", region);
  if (node.attribute("region")) entry.region = region;
  read("border", entry.border);
  read("pivot", entry.pivot);
  entry.pixelsPerUnit = node.attribute("pixelsPerUnit").as_float(100);
  Get().entries[name] = entry;
}

void ReadDescription(const std::filesystem::path& folder, const std::filesystem::path& file) {
  pugi::xml_document document;
  if (auto result = document.load_file(file.c_str()); !result) {
    LogError("{}: {}", file.string(), result.description());
    return;
  }
  // A description in the subfolder icons gives the prefix "icons/"; in the added folder itself the
  // relative path is "." and names stay bare.
  auto relative = file.parent_path().lexically_relative(folder).generic_string();
  std::string prefix = relative.empty() || relative == "." ? "" : relative + "/";
  for (auto node : document.document_element().children("sprite"))
    ReadEntry(node, file, prefix + node.attribute("name").value(), prefix + node.attribute("name").value());
  for (auto sheet : document.document_element().children("sheet")) {
    std::string name = prefix + sheet.attribute("name").value();
    for (auto node : sheet.children("sprite")) {
      // A part takes the sheet's name as its texture, so all parts share one picture and differ by
      // region.
      Get().sheets[name].push_back(name + "/" + node.attribute("name").value());
      ReadEntry(node, file, Get().sheets[name].back(), name);
    }
  }
}

// Layouts write assets by name.
const bool found = [] {
  TextureRef::find = [](std::string_view name) { return FindTexture(name); };
  SpriteRef::find = [](std::string_view name) { return FindSprite(name); };
  // A material named like a shader is that shader with its own values.
  MaterialRef::find = [](std::string_view name) -> MaterialRef {
    // Whoever names the same shader shares one material, so a value changed in it shows everywhere
    // it is used.
    static auto& shared = *new std::map<std::string, MaterialRef, std::less<>>;
    if (auto known = shared.find(name); known != shared.end()) return known->second;
    if (!Shader::Find(name)) return {};
    return shared[std::string(name)] = std::make_shared<Material>(name, std::string(name));
  };
  return true;
}();
}

void AddFolder(const std::string& folder) {
  Get().folders.push_back(folder);
  // With the error code, a folder that cannot be opened gives an empty walk instead of an
  // exception.
  std::error_code error;
  for (auto& item : std::filesystem::recursive_directory_iterator(folder, error))
    if (item.path().filename() == "sprites.xml") ReadDescription(folder, item.path());
}

TextureRef FindTexture(std::string_view name) {
  auto& state = Get();
  if (auto known = state.textures.find(name); known != state.textures.end()) return known->second;
  if (name == "white") return Texture::White();
  std::string plain(name);
  // The folder added first wins, and within it .png before .jpg; an unsound file is logged and the
  // search goes on.
  for (auto& folder : state.folders)
    for (auto ending : {".png", ".jpg"}) {
      auto path = folder / (plain + ending);
      std::error_code error;
      if (!std::filesystem::is_regular_file(path, error)) continue;
      auto texture = Texture::Decode(ReadFile(path), plain);
      if (!texture) {
        LogError("{} is no sound picture", path.string());
        continue;
      }
      return state.textures[plain] = texture;
    }
  return {};
}

SpriteRef FindSprite(std::string_view name) {
  auto& state = Get();
  if (auto known = state.sprites.find(name); known != state.sprites.end()) return known->second;
  auto described = state.entries.find(name);
  // For "digits/0" the entry leads to the texture "digits"; without an entry the name is the
  // texture's own.
  auto texture = FindTexture(described == state.entries.end() ? name : std::string_view(described->second.texture));
  if (!texture) return {};
  auto sprite = Sprite::Make(texture);
  sprite->name = name;
  if (described != state.entries.end()) {
    auto& entry = described->second;
    if (entry.region) sprite->region = *entry.region;
    sprite->border = entry.border;
    sprite->pivot = entry.pivot;
    sprite->pixelsPerUnit = entry.pixelsPerUnit;
  }
  return state.sprites[std::string(name)] = sprite;
}

// An unknown sheet gives an empty list. Sprites without a texture are left out, so an index need
// not match the place in the file.
std::vector<SpriteRef> Sheet(std::string_view name) {
  std::vector<SpriteRef> sprites;
  if (auto sheet = Get().sheets.find(name); sheet != Get().sheets.end())
    for (auto& item : sheet->second)
      if (auto sprite = FindSprite(item)) sprites.push_back(sprite);
  return sprites;
}

}
