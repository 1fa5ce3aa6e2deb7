/*
 * Keeps the register of shaders, the numbering of property names and the values of materials. A
 * name gets its number once, and the same number finds its global value. A material holds its own
 * values in a list searched by that number; SetVector, SetFloats and SetTexture go through Get,
 * which adds a missing value, and then raise the version. Globals are stored apart and raise no
 * version.
 */
#include "Material.h"
#include <deque>
#include <stdexcept>
#include <unordered_map>

namespace Engine {

static std::vector<const Shader*>& Shaders() {
  // Made on first use, so that shaders defined as globals in other source files can register
  // whatever the order of initialisation.
  static std::vector<const Shader*> shaders;
  return shaders;
}

Shader::Shader(std::string_view name, std::string_view source, std::initializer_list<std::pair<const char*, float>> defaults)
  : name(name), source(source), defaults(defaults), number(static_cast<int>(Shaders().size())) {
  // The address is kept, so a shader must stay where it was built. Its number is its index in this
  // list.
  Shaders().push_back(this);
}

const std::vector<const Shader*>& Shader::All() { return Shaders(); }

const Shader* Shader::Find(std::string_view name) {
  auto found = std::ranges::find(Shaders(), name, &Shader::name);
  return found == Shaders().end() ? nullptr : *found;
}

namespace {
struct PropertyNames {
  // A deque, because the keys of the map are views of these strings and growth must not move them.
  std::deque<std::string> names;
  std::unordered_map<std::string_view, int> numbers;
  std::vector<Vec4> globals;
};
}
static PropertyNames& Properties() {
  static PropertyNames properties;
  return properties;
}

PropertyId::PropertyId(std::string_view name) {
  auto& all = Properties();
  if (auto found = all.numbers.find(name); found != all.numbers.end()) {
    number = found->second;
    return;
  }
  number = static_cast<int>(all.names.size());
  all.numbers.emplace(all.names.emplace_back(name), number);
  all.globals.emplace_back();
}
std::string_view PropertyId::Name() const { return Properties().names[number]; }

Material::Material(std::string_view shaderName, std::string name) : name(std::move(name)), shader(nullptr) { SetShader(shaderName); }

void Material::SetShader(std::string_view shaderName) {
  // Looked up before anything changes: an unknown name throws and leaves the material as it was.
  auto* found = Shader::Find(shaderName);
  if (!found) throw std::invalid_argument("no shader named " + std::string(shaderName));
  shader = found;
  for (auto& [key, value] : found->defaults)
    if (!Has(key)) Get(key).vector = {value};
  ++version;
}

const Material::Value* Material::Find(PropertyId id) const {
  for (auto& value : values)
    if (value.id == id) return &value;
  return nullptr;
}
Material::Value& Material::Get(PropertyId id) {
  for (auto& value : values)
    if (value.id == id) return value;
  // Growing may move the list, so a reference from Get lasts only until the next value is added.
  return values.emplace_back(Value{id, {}, {}, {}});
}

void Material::SetVector(PropertyId id, Vec4 value) {
  Get(id).vector = value;
  ++version;
}
void Material::SetFloats(PropertyId id, std::span<const float> list) {
  Get(id).list.assign(list.begin(), list.end());
  ++version;
}
void Material::SetTexture(PropertyId id, TextureRef texture) {
  Get(id).texture = std::move(texture);
  ++version;
}
Vec4 Material::GetVector(PropertyId id) const {
  auto* value = Find(id);
  return value ? value->vector : Vec4{};
}
TextureRef Material::GetTexture(PropertyId id) const {
  auto* value = Find(id);
  return value ? value->texture : TextureRef{};
}

void Material::SetGlobalFloat(PropertyId id, float value) { SetGlobalVector(id, {value}); }
void Material::SetGlobalVector(PropertyId id, Vec4 value) { Properties().globals[id.number] = value; }
Vec4 Material::GetGlobal(PropertyId id) { return Properties().globals[id.number]; }

}
