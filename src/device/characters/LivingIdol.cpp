#include "LivingIdol.h"
#include "device/sound/SoundManager.h"
#include "engine/core/Random.h"
#include "engine/draw/Shader.h"
#include "foundation/text/Format.h"
#include "foundation/text/StringExtension.h"
#include "storage/resources/ResourceManager.h"

// She breathes, leans a little and lets hair and skirt follow; the lower edge stands still. Eyes and mouth may come from two faces.
static Engine::Shader alive("Idol/Alive", R"(
uniform float _Time;
uniform vec4 _Face;
uniform sampler2D _Eyes;
uniform sampler2D _Mouth;
vec4 Her(vec2 at) {
  vec4 body = Surface(at);
  if (_Face.z <= 0.0) return body;
  vec2 on = (at - _Face.xy) / _Face.zw;
  if (on.x < 0.0 || on.y < 0.0 || on.x > 1.0 || on.y > 1.0) return body;
  vec4 face = on.y > 0.31 ? Tex(_Eyes, on) : Tex(_Mouth, on);
  return face + body * (1.0 - face.a);
}
vec4 Shade() {
  float height = uv.y;
  float breath = 0.5 - 0.5 * Wave(_Time * 1.75);
  float chest = smoothstep(0.12, 0.52, height);
  float lean = Wave(_Time * 0.62) * 0.6 + Wave(_Time * 0.41 + 1.3) * 0.4;
  float far = abs(uv.x - 0.5) * 2.0;
  vec2 at = uv;
  at.y -= 0.0052 * breath * chest;
  at.x -= 0.0068 * lean * height * height;
  at.x += 0.0026 * Wave(_Time * 1.25 + height * 5.0) * smoothstep(0.1, 0.7, far) * smoothstep(0.0, 0.25, height);
  return Her(at) * tint;
})");

IdolFeeling FeelingOf(std::string_view line) {
  using enum IdolFeeling;
  // The first word that is found decides.
  static constexpr std::pair<std::string_view, IdolFeeling> words[]{{"ごめん", Sad}, {"泣", Sad}, {"さみし", Sad}, {"くやし", Sad},
    {"照れ", Shy}, {"べ、別に", Shy}, {"くすぐったい", Shy}, {"えへへ", Laugh}, {"ふふ", Laugh}, {"最高", Laugh}, {"すごい", Laugh},
    {"やった", Laugh}, {"楽し", Laugh}, {"びっくり", Surprised}, {"わっ", Surprised}, {"ひゃ", Surprised}, {"えっ", Surprised},
    {"こら", Angry}, {"遅刻", Angry}, {"怒", Angry}, {"燃え", Angry}, {"なーんて", Wink}, {"まかせ", Wink}, {"ないしょ", Wink},
    {"ひみつ", Wink}, {"歌", Sing}, {"……", Calm}};
  for (auto& [word, feeling] : words)
    if (line.find(word) != line.npos) return feeling;
  return Smile;
}

std::map<std::string, Vec2, std::less<>> ReadFacePositions(std::string_view text) {
  std::map<std::string, Vec2, std::less<>> positions;
  for (auto& line : StringExtension::Split(text, "\n")) {
    auto fields = StringExtension::Split(line, ",");
    if (fields.size() == 3) positions.emplace(fields[0], Vec2{StringExtension::ToFloat(fields[1]), StringExtension::ToFloat(fields[2])});
  }
  return positions;
}

void LivingIdol::SetPicture(TextureRef texture, std::string_view fileName, int32_t characterId) {
  auto image = Get<RawImage>();
  image->SetTexture(std::move(texture));
  image->SetMaterial(std::make_shared<Material>("Idol/Alive"));
  faces = {};
  Forget(LoadFacesAsync(std::string(fileName.substr(0, fileName.rfind('.'))), characterId));
}

Task<> LivingIdol::LoadFacesAsync(std::string picture, int32_t characterId) {
  uint32_t mine = ++loading;
  auto& resources = ResourceManager::Instance();
  auto positions = ReadFacePositions((co_await resources.LoadTextAsync("characterFacePosition.txt")).value_or(""));
  auto place = positions.find(picture);
  if (place == positions.end()) co_return;
  std::array<TextureRef, 10> loaded;
  for (size_t i = 0; i < loaded.size(); ++i)
    loaded[i] =
      co_await resources.LoadTextureAsync(Format("adv_chara_{0:D3}_01_{1:D2}.png", characterId, static_cast<int>(i) + 1), 1, true, false);
  auto image = Get<RawImage>();
  if (mine != loading || !image->GetTexture() || std::ranges::find(loaded, nullptr) != loaded.end()) co_return;
  faces = std::move(loaded);
  auto size = [](const TextureRef& picture) { return Vec2{static_cast<float>(picture->Width()), static_cast<float>(picture->Height())}; };
  Vec2 body = size(image->GetTexture()), face = size(faces[0]);
  image->GetMaterial()->SetVector(
    "_Face", {place->second.x / body.x, 1 - (place->second.y + face.y) / body.y, face.x / body.x, face.y / body.y});
}

void LivingIdol::OnUpdate() {
  static const PropertyId eyesId = "_Eyes", mouthId = "_Mouth";
  if (!faces[0]) return;
  constexpr float blinkSeconds = 0.13f;
  untilBlink -= static_cast<float>(Time::Delta());
  if (untilBlink < -blinkSeconds) untilBlink = Random::Shared().Range(0.f, 1.f) < 0.2f ? 0.12f : Random::Shared().Range(1.8f, 5.5f);
  using enum IdolFeeling;
  auto eyes = untilBlink < 0 && feeling != Laugh ? Blink : feeling, mouth = feeling;
  if (SoundManager::Instance().IsPlayingVoice()) {
    float loud = SoundManager::Instance().VoiceLevel();
    mouth = loud > 0.5f ? Sing : loud > 0.16f ? Blink : Calm;
  }
  auto& material = *Get<RawImage>()->GetMaterial();
  if (material.GetTexture(eyesId) != Face(eyes)) material.SetTexture(eyesId, Face(eyes));
  if (material.GetTexture(mouthId) != Face(mouth)) material.SetTexture(mouthId, Face(mouth));
}

DEFINE_COMPONENT(LivingIdol)
