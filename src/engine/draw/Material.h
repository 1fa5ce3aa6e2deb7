#pragma once
// How a surface is shaded: a shader found by name and the values that it reads. Without a material a graphic has the
// ordinary look. Copies are independent; a shared material changes everywhere at once.
#include "Shader.h"
#include "Texture.h"

namespace Engine {

class Material;
using MaterialRef = AssetRef<Material>;

struct Vec4 {
  float x = 0, y = 0, z = 0, w = 0;
  bool operator==(const Vec4&) const = default;
};

// The name of a shader value, looked up once: keep it as a constant where it is written every frame.
class PropertyId {
public:
  PropertyId(std::string_view name);
  PropertyId(const char* name) : PropertyId(std::string_view(name)) {}
  std::string_view Name() const;
  bool operator==(const PropertyId&) const = default;

private:
  friend class Material;
  int number;
};

class Material {
public:
  // Throws when there is no such shader; ask Shader::Find first where that may be.
  explicit Material(std::string_view shader, std::string name = {});
  MaterialRef Copy() const { return std::make_shared<Material>(*this); }

  std::string name;
  const Shader& GetShader() const { return *shader; }
  void SetShader(std::string_view shader);      // values of the same names stay

  void SetFloat(PropertyId id, float value) { SetVector(id, {value}); }
  void SetVector(PropertyId id, Vec4 value);
  void SetColor(PropertyId id, Color value) { SetVector(id, {value.r, value.g, value.b, value.a}); }
  void SetFloats(PropertyId id, std::span<const float> values);
  void SetTexture(PropertyId id, TextureRef texture);
  bool Has(PropertyId id) const { return Find(id); }
  float GetFloat(PropertyId id) const { return GetVector(id).x; }
  Vec4 GetVector(PropertyId id) const;
  Color GetColor(PropertyId id) const {
    auto v = GetVector(id);
    return {v.x, v.y, v.z, v.w};
  }
  TextureRef GetTexture(PropertyId id) const;

  void BeforeDraw() const {                     // to its textures
    for (auto& value : values)
      if (value.texture) value.texture->BeforeDraw();
  }
  // Counts up with every change, for whoever derives something from the values.
  uint32_t Version() const { return version; }

  // Values that every shader may read, such as "_SoundTime". A material's own value goes first.
  static void SetGlobalFloat(PropertyId id, float value);
  static void SetGlobalVector(PropertyId id, Vec4 value);
  static Vec4 GetGlobal(PropertyId id);

private:
  friend class Renderer;
  struct Value {
    PropertyId id;
    Vec4 vector;
    std::vector<float> list;
    TextureRef texture;
  };
  const Value* Find(PropertyId id) const;
  Value& Get(PropertyId id);

  const Shader* shader;
  std::vector<Value> values;
  uint32_t version = 0;
};

}
