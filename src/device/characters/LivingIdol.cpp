#include "LivingIdol.h"
#include "PlaceLight.h"
#include "device/sound/SoundManager.h"
#include "engine/core/Random.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Shader.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/ScreenUtility.h"
#include "foundation/text/Format.h"
#include "foundation/text/StringExtension.h"
#include "storage/resources/ResourceManager.h"

// She breathes, leans a little and lets hair and skirt follow; the lower edge stands still. Eyes and mouth may come from two faces.
// In stories she may be a shadow, or a bad picture on a screen; small ones in lists are still.
static Engine::Shader alive("Idol/Alive", R"(
uniform float _Time;
uniform float _Phase;
uniform vec4 _Face;
uniform sampler2D _Eyes;
uniform sampler2D _Mouth;
uniform float _IsShadow;
uniform float _IsNoise;
uniform float _IsLog;
uniform float _PlaceLight;
uniform sampler2D _Form;
uniform sampler2D _Outline;
uniform vec4 _Sun;
uniform vec4 _Key;
uniform vec4 _Rim;
uniform vec4 _Shade;
uniform vec4 _Clear;
uniform vec4 _Ground;
uniform float _Leaves;
// How far from the middle of her face: about 1 where her hair ends.
float FromFace(vec2 at) { return length((at - _Face.xy) / max(_Face.zw, vec2(0.001)) - vec2(0.5, 0.45)); }
// Light that found its way through leaves, which move a little. On her face it would hide what she feels, on her hair it would be spots.
float Dapple(vec2 at) {
  vec2 p = at * vec2(44.0, 40.0) + vec2(0.4 * Wave(_Time * 0.7), 0.3 * Wave(_Time * 0.5 + 1.0));
  float spots = Wave(p.x + 1.9 * Wave(p.y * 0.6)) * Wave(p.y + 1.6 * Wave(p.x * 0.55 + 2.0));
  return mix(0.6, smoothstep(-0.25, 0.85, spots), smoothstep(0.95, 1.5, FromFace(at)));
}
uniform vec4 _Head;
// Her head turns: what lies nearer to us goes further, and the neck follows. _Head: to the right and up, in pixels of her picture,
// and how far it leans to the right.
vec2 Turned(vec2 at) {
  vec2 size = vec2(176.0, 180.0) / _Face.zw, middle = _Face.xy + _Face.zw * vec2(0.5, 0.656);
  vec2 p = (at - middle) * size, neck = vec2(0.0, -80.0);
  float angle = _Head.z * smoothstep(-105.0, -50.0, p.y) * smoothstep(260.0, 150.0, length(p));
  p = neck + mat2(cos(angle), sin(angle), -sin(angle), cos(angle)) * (p - neck);
  vec2 from = (p - vec2(0.0, 12.0)) / vec2(122.0, p.y < 12.0 ? 116.0 : 138.0);
  float near = max(1.0 - dot(from, from), 0.0);
  return middle + (p - _Head.xy * near * (1.6 - 0.6 * near)) / size;
}
vec4 Her(vec2 at) {
  vec4 body = Surface(at);
  if (_Face.z <= 0.0) return body;
  vec2 on = (at - _Face.xy) / _Face.zw;
  if (on.x < 0.0 || on.y < 0.0 || on.x > 1.0 || on.y > 1.0) return body;
  vec4 face = mix(Tex(_Mouth, on), Tex(_Eyes, on), smoothstep(0.325, 0.35, on.y));      // between nose and mouth
  return face + body * (1.0 - face.a);
}
// 1 on skin, whose colour stands apart from that of hair and cloth however dark it is.
float Skin(vec4 her) {
  vec3 hue = her.rgb / max(max(her.r, her.g), max(her.b, 0.01));
  float red = hue.r - hue.g - 0.2;                // more of it in the shade
  return smoothstep(0.9, 0.76, length(vec2(red * (red > 0.0 ? 3.5 : 6.0), (hue.g - hue.b - 0.04) * 12.0)));
}
// Where pale cloth runs into its line or its shade it passes the same hue, but only for a dot.
float WideSkin(vec4 her, vec2 at) {
  float skin = Skin(her);
  if (skin <= 0.0 || FromFace(at) < 0.7) return skin;
  vec2 x = vec2(2.0 * _Face.z / 176.0, 0.0), y = vec2(0.0, 2.0 * _Face.w / 180.0);
  return min(skin, min(max(Skin(Surface(at + x)), Skin(Surface(at - x))), max(Skin(Surface(at + y)), Skin(Surface(at - y)))));
}
// She is round to the light of the place: warm on its side, in the colour of the air on the other one, and the ground shines up at her.
// What is round is told by her softened outlines. All of it only tints her: whatever is drawn on her stays as clear as it was. Skin
// turns to rose instead of the colour of the air. Along the edge that is turned to the light, inside of its line, runs a rim.
vec4 Lit(vec4 her, vec2 at) {
  vec2 x = vec2(0.035, 0.0), y = vec2(0.0, 0.035);
  vec2 outwards = vec2(Tex(_Form, at - x).a - Tex(_Form, at + x).a, Tex(_Form, at - y).a - Tex(_Form, at + y).a) * 2.0;
  float facing = dot(outwards, _Sun.xy), away = smoothstep(0.05, -0.6, facing), towards = smoothstep(0.1, 0.9, facing);
  float skin = WideSkin(her, at);
  vec3 grey = vec3(0.3, 0.59, 0.11), hue = her.rgb / max(max(her.r, her.g), max(her.b, 0.01));
  vec3 light = mix(_Key.rgb, _Shade.rgb, away) + _Ground.rgb * (max(-outwards.y, 0.0) + smoothstep(0.45, 0.1, uv.y)) * _Ground.a;
  if (_Leaves > 0.0) light *= mix(vec3(0.87, 0.87, 0.96), vec3(1.16, 1.12, 1.0), Dapple(at));
  // White cloth is cool in the shade, whatever the air.
  float white = smoothstep(0.8, 0.95, min(hue.g, min(hue.r, hue.b)));
  light = mix(light, max(dot(light, grey), 0.9 * _Clear.g) * vec3(0.99, 0.985, 1.04), 0.7 * white);
  light = mix(light, _Clear.rgb * mix(vec3(1.0), vec3(0.96, 0.84, 0.87), away), 0.9 * skin);
  // Faces are clear everywhere, and the hair around them nearly so.
  light = mix(light, max(light, _Clear.rgb * mix(vec3(1.0), vec3(0.87, 0.8, 0.9), away)), 0.85 * smoothstep(1.6, 0.7, FromFace(at)));
  // On her far side golden and orange only turn deeper: violet air would leave them grey.
  light = mix(light, dot(light, grey) * vec3(1.1, 0.97, 0.84), away * (1.0 - skin) * smoothstep(0.2, 0.5, hue.r - hue.b));
  vec3 lit = her.rgb * light * (1.0 + 0.09 * towards * _Rim.rgb);
  // Coloured light would leave cloth dusty.
  lit = max(mix(vec3(dot(lit, grey)), lit, 1.0 + 0.1 * (1.0 - skin)), vec3(0.0));
  lit /= sqrt(max(max(lit.r, max(lit.g, lit.b)) / max(her.a, 0.01), 1.0));     // cut off, yellow would turn acid
  if (facing > 0.0) {
    vec2 step = _Sun.xy / vec2(textureSize(_Outline, 0));
    float rim = max(Tex(_Outline, at + step * 1.4).a - Tex(_Outline, at + step * 5.6).a, 0.0) * smoothstep(0.0, 0.15, facing);
    lit = mix(lit, mix(hue, _Rim.rgb, 0.6) * her.a, rim * (1.0 - 0.5 * skin));
  }
  return vec4(min(mix(her.rgb, lit, _PlaceLight), vec3(her.a)), her.a);
}
vec4 Shade() {
  vec2 at = uv;
  if (_IsLog < 0.5) {
    float height = uv.y, time = _Time + _Phase;
    float breath = 0.5 - 0.5 * Wave(time * 1.75);
    float chest = smoothstep(0.12, 0.52, height);
    float lean = Wave(time * 0.62) * 0.6 + Wave(time * 0.41 + 1.3) * 0.4;
    float far = abs(uv.x - 0.5) * 2.0;
    at.y -= 0.0052 * breath * chest;
    at.x -= 0.0068 * lean * height * height;
    at.x += 0.0026 * Wave(time * 1.25 + height * 5.0) * smoothstep(0.1, 0.7, far) * smoothstep(0.0, 0.25, height);
    if (_Face.z > 0.0) at = Turned(at);
  }
  float line = floor(uv.y * 130.0), jump = fract(sin(line * 12.9898 + floor(_Time * 14.0) * 78.233) * 43758.5453);
  at.x += _IsNoise * (jump - 0.5) * (jump > 0.9 ? 0.09 : 0.008);
  vec4 her = Her(at);
  if (_PlaceLight > 0.0) {
    if (her.a > 0.0) her = Lit(her, at);
    // Her shadow on whoever is behind her: a breath, or hands beside her would be grey.
    her += (1.0 - her.a) * vec4(_Shade.rgb * vec3(0.5, 0.3, 0.35), 1.0) * 0.16 * _PlaceLight * Tex(_Form, at + _Sun.xy * 0.03 + vec2(0.0, 0.02)).a;
  }
  her.rgb = mix(her.rgb, vec3(0.15, 0.12, 0.26) * her.a, 0.98 * _IsShadow);
  her.rgb = mix(her.rgb, vec3(dot(her.rgb, vec3(0.3, 0.59, 0.11))) * vec3(0.85, 1.0, 1.12), 0.55 * _IsNoise);
  return her * (1.0 - 0.28 * _IsNoise * mod(line, 2.0)) * tint;
})",
  {{"_Phase", 0}, {"_IsShadow", 0}, {"_IsNoise", 0}, {"_IsLog", 0}, {"_PlaceLight", 0}, {"_Leaves", 0}});

IdolFeeling FeelingOf(std::string_view line) {
  using enum IdolFeeling;
  // The first word that is found decides.
  static constexpr std::pair<std::string_view, IdolFeeling> words[]{{"ごめん", Sad}, {"泣けるほど", Laugh}, {"泣", Sad}, {"さみし", Sad},
    {"くやし", Sad}, {"照れ", Shy}, {"べ、別に", Shy}, {"えへへ", Laugh}, {"ふふ", Laugh}, {"最高", Laugh}, {"すごい", Laugh},
    {"やった", Laugh}, {"楽し", Laugh}, {"びっくり", Surprised}, {"わっ", Surprised}, {"ひゃ", Surprised}, {"えっ", Surprised},
    {"こら", Angry}, {"遅刻", Angry}, {"怒", Angry}, {"燃え", Angry}, {"なーんて", Wink}, {"まかせ", Wink}, {"ないしょ", Wink},
    {"ひみつ", Wink}, {"歌", Sing}, {"……", Calm}};
  for (auto& [word, feeling] : words)
    if (line.find(word) != line.npos) return feeling;
  return Smile;
}

namespace FacePositions {

static std::map<std::string, Vec2, std::less<>> places;

std::map<std::string, Vec2, std::less<>> Read(std::string_view table) {
  std::map<std::string, Vec2, std::less<>> positions;
  for (auto& line : StringExtension::Split(table, "\n")) {
    auto fields = StringExtension::Split(line, ",");
    if (fields.size() == 3) positions.emplace(fields[0], Vec2{StringExtension::ToFloat(fields[1]), StringExtension::ToFloat(fields[2])});
  }
  return positions;
}

Task<> LoadAsync() {
  auto& resources = ResourceManager::Instance();
  auto table = co_await resources.LoadTextAsync("characterFacePosition.txt");
  if (!table) table = co_await resources.LoadTextAsync("builtInCharaFacePosition.txt");
  places = Read(table.value_or(""));
}

// The table calls the bodies of stories by their numbers alone; in each posture the face is at the same place.
const Vec2* Find(std::string_view picture) {
  constexpr std::string_view body = "adv_chara_";
  if (picture.starts_with(body)) picture = picture.substr(0, picture.find('-'));
  auto place = places.find(picture.starts_with(body) ? picture.substr(body.size()) : picture);
  return place == places.end() ? nullptr : &place->second;
}

}

static constexpr float glanceFrom = 6;           // eyes go before the head does

static std::optional<float> HeardVoice() {
  auto& sound = SoundManager::Instance();
  return sound.IsPlayingVoice() ? std::optional(sound.VoiceLevel()) : std::nullopt;
}

void LivingIdol::OnCreate() {
  if (!loudness) loudness = HeardVoice;
  phase = Random::Shared().Range(2.4f, 6.f);
}

void LivingIdol::SetPicture(TextureRef texture, std::string_view fileName, int32_t characterId) {
  SetPicture(std::move(texture), fileName.substr(0, fileName.rfind('.')), Format("adv_chara_{0:D3}_01", characterId));
}

void LivingIdol::SetPicture(TextureRef texture, std::string_view picture, std::string_view names) {
  auto image = Get<RawImage>();
  if (!image->GetMaterial() || image->GetMaterial()->GetShader().name != "Idol/Alive")
    image->SetMaterial(std::make_shared<Material>("Idol/Alive"));
  ownFace = nullptr;
  bool isSame = image->GetTexture() && pictureName == picture && faceNames == names;
  image->SetTexture(std::move(texture));
  if (isSame) return;
  image->GetMaterial()->SetVector("_Face", {});
  pictureName = picture;
  faceNames = names;
  faces = {};
  glances = {};
  Forget(LoadFacesAsync(++loading));
}

Task<> LivingIdol::LoadFacesAsync(uint32_t mine) {
  if (!FacePositions::Find(pictureName)) co_await FacePositions::LoadAsync();
  std::array<TextureRef, 10> loaded;
  for (size_t i = 0; i < loaded.size() && FacePositions::Find(pictureName); ++i) {
    auto name = Format("{0}_{1:D2}.png", faceNames, static_cast<int>(i) + 1);
    loaded[i] = co_await ResourceManager::Instance().LoadTextureAsync(name, 1, true, false);
    if (mine != loading) co_return;
  }
  if (!Get<RawImage>()->GetTexture() || std::ranges::find(loaded, nullptr) != loaded.end()) co_return;
  faces = std::move(loaded);
  PlaceFace(faces[0]);
}

Task<> LivingIdol::LoadGlancesAsync(uint32_t mine) {
  using enum IdolFeeling;
  auto loaded = glances;
  for (size_t side = 0; side < loaded.size(); ++side)
    for (auto open : {Calm, Smile, Angry, Sad, Surprised}) {
      auto name = Format("adv_glance_{0}_{1}_{2:D2}.png", faceNames.substr(10, 3), side ? "right" : "left", static_cast<int>(open));
      loaded[side][static_cast<size_t>(open) - 1] = co_await ResourceManager::Instance().LoadTextureAsync(name, 1, true, false);
      if (mine != loading) co_return;
    }
  glances = std::move(loaded);
}

void LivingIdol::Look(Vec3 way, bool atOnce) {
  wantedHead = way;
  if (atOnce) head = way;
  if (std::abs(way.x) > glanceFrom && !glances[0][0] && faceNames.size() > 13) Forget(LoadGlancesAsync(loading));
}

void LivingIdol::StandInPlaceBehind() {
  if (!placeBehind || !placeBehind->Place() || !Get<RawImage>()->GetTexture()) return;
  float aside = Host().ToWorld(Vec3(Host().Bounds().Center())).x / ScreenConst::FullBackgroundSize.x;
  // At night somebody has a lamp on her: she is to be seen.
  auto place = placeBehind->Place();
  StandIn(place, {1, 1, 1, 0.25f + 0.45f * PlaceLight::Of(place, {}).brightness}, aside);
}

void LivingIdol::StandIn(const TextureRef& place, Color tint, float standsAt) {
  placeBehind = nullptr;
  auto& material = *Get<RawImage>()->GetMaterial();
  material.SetFloat("_PlaceLight", place ? tint.a : 0);
  if (!place) return;
  SoftenOutlines(material);
  auto light = PlaceLight::Of(place, tint);
  Color white;
  float night = 1 - light.brightness, aside = light.source.x - 0.5f - standsAt;
  // One right before the light has it on one side, too.
  Vec2 sun{std::copysign(std::max(std::abs(aside), 0.3f), aside), 0.16f};
  sun = sun / std::sqrt(sun.x * sun.x + sun.y * sun.y);
  auto scaled = [](Color color, float by) { return Color{color.r * by, color.g * by, color.b * by}; };
  material.SetVector("_Sun", {sun.x, sun.y});
  material.SetColor("_Key", scaled(Lerp(white, light.key, 0.3f) * Lerp(white, light.air, 0.3f + 0.1f * night), 1.12f - 0.2f * night));
  material.SetColor("_Shade", scaled(Lerp(white, light.air * Color::Hex(0xdcd4ff), 0.6f), 0.87f - 0.16f * night));
  material.SetColor("_Clear", scaled(Lerp(white, light.air, 0.07f * night), 0.99f - 0.03f * night));
  material.SetColor("_Rim", Lerp(white, light.key, 0.4f));
  material.SetColor("_Ground", light.ground.WithAlpha(0.12f));
}

// Her picture, softened until it tells where she is round. For the rim it keeps its size, but has no smaller copies: where only some
// pixels look something up, the wrong copy would be taken.
void LivingIdol::SoftenOutlines(Material& material) {
  auto picture = Get<RawImage>()->GetTexture();
  if (outlinesOf == picture) return;
  outlinesOf = picture;
  material.SetTexture("_Form", picture ? TextureRef(ovo::GaussianBlurTexture(picture, 250, 1.5f, 8).BluredTexture()) : nullptr);
  auto outline = picture ? std::make_shared<RenderTexture>(picture->Width(), picture->Height()) : nullptr;
  if (outline) Renderer::Get().Blit(*picture, *outline);
  material.SetTexture("_Outline", outline);
}

void LivingIdol::SetFace(TextureRef face) {
  ownFace = std::move(face);
  if (ownFace) PlaceFace(ownFace);
}

// One whose place nobody knows lies where the last one did.
void LivingIdol::PlaceFace(const TextureRef& face) {
  auto size = [](const TextureRef& picture) { return Vec2{static_cast<float>(picture->Width()), static_cast<float>(picture->Height())}; };
  auto image = Get<RawImage>();
  Vec2 body = size(image->GetTexture()), own = size(face);
  if (auto place = FacePositions::Find(pictureName)) facePlace = {place->x / body.x, 1 - (place->y + own.y) / body.y};
  image->GetMaterial()->SetVector("_Face", {facePlace.x, facePlace.y, own.x / body.x, own.y / body.y});
}

// Rarely, for a moment, and never together with others: a group would look like one machine.
bool LivingIdol::Blinks() {
  constexpr double shut = 0.11, apart = 0.8;
  static double lastOfAll = 0;
  auto now = Time::Seconds();
  auto later = [&](float least, float most) { return now + Random::Shared().Range(least, most); };
  if (now > blinksAt + shut) blinksAt = later(3, 9);
  else if (now >= blinksAt && blinksAt != lastOfAll) {
    bool isTooSoon = now >= lastOfAll && now < lastOfAll + apart;
    blinksAt = isTooSoon ? later(0.8f, 3) : lastOfAll = now;
  }
  return now >= blinksAt;
}

void LivingIdol::OnUpdate() {
  static const PropertyId eyesId = "_Eyes", mouthId = "_Mouth";
  StandInPlaceBehind();
  bool hasFaces = faces[0] != nullptr;
  if (!hasFaces && !ownFace) return;
  using enum IdolFeeling;
  TextureRef eyes = ownFace ? ownFace : Face(feeling), mouth = hasFaces && mouthFeeling != feeling ? Face(mouthFeeling) : eyes;
  if (auto& glance = glances[wantedHead.x > 0][static_cast<size_t>(feeling) - 1]; glance && std::abs(wantedHead.x) > glanceFrom)
    eyes = glance;
  if (hasFaces && feeling != Laugh && Blinks()) eyes = Face(Blink);
  if (auto loud = loudness(); loud && hasFaces)
    mouth = Face(*loud > 0.5f ? Sing : *loud > 0.16f || feeling == Sad || feeling == Angry ? Blink : Calm);
  auto& material = *Get<RawImage>()->GetMaterial();
  MoveHead(material);
  if (material.GetTexture(eyesId) != eyes) material.SetTexture(eyesId, eyes);
  if (material.GetTexture(mouthId) != mouth) material.SetTexture(mouthId, mouth);
}

// It gets there smoothly, is never quite still, and nods along with what she says.
void LivingIdol::MoveHead(Material& material) {
  static const PropertyId headId = "_Head";
  auto time = static_cast<float>(Time::Seconds()) + phase;
  auto step = 1 - std::exp(-static_cast<float>(Time::Delta()) * 7);
  head += (wantedHead - head) * step;
  voice += (std::clamp(loudness().value_or(0), 0.f, 1.f) - voice) * step;
  material.SetVector(headId,
    {head.x + 1.6f * std::sin(time * 0.53f), head.y + 1.1f * std::sin(time * 0.71f) - 5 * voice,
      head.z + 0.008f * std::sin(time * 0.47f) + 0.012f * voice * std::sin(time * 1.9f)});
}

DEFINE_COMPONENT(LivingIdol)
