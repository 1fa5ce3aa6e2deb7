/*
 * Brings the picture of an idol to life: it chooses eyes and mouth by feeling and voice, lays them
 * on her body, moves her head and tints her by the place behind her. SetPicture comes first, as it
 * makes the material that the rest writes to, and starts loading the faces; OnUpdate then chooses
 * among them. Where the light stands still, KeepLight paints her once into a LitPicture, which
 * works on a copy of the material. So whatever changes her picture, her light or the place of her
 * face has to call KeepLight afterwards.
 */
#include "LivingIdol.h"
#include "PlaceLight.h"
#include "device/sound/SoundManager.h"
#include "engine/core/Random.h"
#include "engine/draw/Renderer.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/ScreenUtility.h"
#include "foundation/text/Format.h"
#include "foundation/text/StringExtension.h"
#include "storage/resources/ResourceManager.h"

IdolFeeling FeelingOf(std::string_view line) {
  using enum IdolFeeling;
  // The first word that is found decides.
  static constexpr std::pair<std::string_view, IdolFeeling> words[]{{"ごめん", Sad}, {"泣けるほど", Laugh}, {"泣", Sad}, {"さみし", Sad},
    {"くやし", Sad}, {"照れ", Shy}, {"べ、別に", Shy}, {"えへへ", Laugh}, {"ふふ", Laugh}, {"最高", Laugh}, {"すごい", Laugh},
    {"やった", Laugh}, {"楽し", Laugh}, {"びっくり", Surprised}, {"わっ", Surprised}, {"ひゃ", Surprised}, {"えっ", Surprised},
    {"こら", Angry}, {"遅刻", Angry}, {"怒", Angry}, {"燃え", Angry}, {"なーんて", Wink}, {"まかせ", Wink}, {"ないしょ", Wink},
    {"ひみつ", Wink}, {"歌", Sing}, {"……", Calm}};
  // The order of the table matters: "泣けるほど" stands before "泣", or laughing until one cries would
  // be sad. A line with both "ごめん" and "最高" is Sad. Without a match, as for an empty line, she
  // smiles.
  for (auto& [word, feeling] : words)
    if (line.find(word) != line.npos) return feeling;
  return Smile;
}

namespace FacePositions {

// Shared by all idols. LoadAsync replaces the whole map, so a pointer from Find must not be kept
// across it.
static std::map<std::string, Vec2, std::less<>> places;

std::map<std::string, Vec2, std::less<>> Read(std::string_view table) {
  std::map<std::string, Vec2, std::less<>> positions;
  for (auto& line : StringExtension::Split(table, "\n")) {
    auto fields = StringExtension::Split(line, ",");
    // Lines without exactly three fields are skipped, and of two with the same name the first one
    // counts.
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
  // "adv_chara_012_01-2" loses its posture here and its prefix below, and is looked up as
  // "012_01".
  if (picture.starts_with(body)) picture = picture.substr(0, picture.find('-'));
  auto place = places.find(picture.starts_with(body) ? picture.substr(body.size()) : picture);
  return place == places.end() ? nullptr : &place->second;
}

}

static constexpr float glanceFrom = 6;           // eyes go before the head does

static std::optional<float> HeardVoice() {
  auto& sound = SoundManager::Instance();
  // Nothing, unlike a level of 0, means that no voice is playing: then OnUpdate leaves the mouth
  // to the feeling.
  return sound.IsPlayingVoice() ? std::optional(sound.VoiceLevel()) : std::nullopt;
}

void LivingIdol::OnCreate() {
  if (!loudness) loudness = HeardVoice;
  // Each has her own offset in time, so that several side by side don't sway in step.
  phase = Random::Shared().Range(2.4f, 6.f);
}

void LivingIdol::SetPicture(TextureRef texture, std::string_view fileName, int32_t characterId) {
  // Number 7 gives "adv_chara_007_01". A name without a dot stays whole, as substr takes npos for
  // the rest.
  SetPicture(std::move(texture), fileName.substr(0, fileName.rfind('.')), Format("adv_chara_{0:D3}_01", characterId));
}

void LivingIdol::SetPicture(TextureRef texture, std::string_view picture, std::string_view names) {
  auto image = Get<RawImage>();
  if (!image->GetMaterial() || !image->GetMaterial()->GetShader().name.starts_with("Idol/"))
    image->SetMaterial(std::make_shared<Material>("Idol/Alive"));
  ownFace = nullptr;
  // Both comparisons need the old texture and must come before SetTexture. One asks for the names,
  // the other for the texture itself: the same picture may arrive as a new texture, and then the
  // faces stay but the light is painted anew.
  bool isSame = image->GetTexture() && pictureName == picture && faceNames == names;
  bool isOther = image->GetTexture() != texture;
  image->SetTexture(std::move(texture));
  // The old face would otherwise lie on the new body until the new ones have loaded.
  if (!isSame) image->GetMaterial()->SetVector("_Face", {});
  if (isOther && image->GetMaterial()->GetFloat("_PlaceLight") > 0) SoftenOutlines(*image->GetMaterial());
  if (isOther || !isSame) KeepLight();
  if (isSame) return;
  pictureName = picture;
  faceNames = names;
  faces = {};
  glances = {};
  // The higher number makes loads still under way give up after their next wait.
  Forget(LoadFacesAsync(++loading));
}

Task<> LivingIdol::LoadFacesAsync(uint32_t mine) {
  if (!FacePositions::Find(pictureName)) co_await FacePositions::LoadAsync();
  Faces loaded;
  // Without a known place no face is loaded, and the gaps end the method below. Files count from
  // 01, the array from 0.
  for (size_t i = 0; i < loaded.size() && FacePositions::Find(pictureName); ++i) {
    auto name = Format("{0}_{1:D2}.png", faceNames, static_cast<int>(i) + 1);
    loaded[i] = co_await ResourceManager::Instance().LoadTextureAsync(name, {.useDummy = false});
    if (mine != loading) co_return;
  }
  if (!loaded.back()) loaded.back() = loaded[static_cast<size_t>(IdolFeeling::Sing) - 1];        // older pictures shout as they sing
  // All or none: a missing face leaves `faces` empty, so that no feeling meets a gap later.
  if (!Get<RawImage>()->GetTexture() || std::ranges::find(loaded, nullptr) != loaded.end()) co_return;
  faces = std::move(loaded);
  PlaceFace(faces[0]);
}

Task<> LivingIdol::LoadGlancesAsync(uint32_t mine) {
  using enum IdolFeeling;
  auto loaded = glances;
  for (size_t side = 0; side < loaded.size(); ++side)
    for (auto open : {Calm, Smile, Angry, Sad, Surprised}) {
      // From "adv_chara_012_01" this takes "012", as in "adv_glance_012_left_" and the feeling's
      // number. A picture that is missing stays null, and OnUpdate then keeps the usual eyes.
      auto name = Format("adv_glance_{0}_{1}_{2:D2}.png", faceNames.substr(10, 3), side ? "right" : "left", static_cast<int>(open));
      loaded[side][static_cast<size_t>(open) - 1] = co_await ResourceManager::Instance().LoadTextureAsync(name, {.useDummy = false});
      if (mine != loading) co_return;
    }
  glances = std::move(loaded);
}

void LivingIdol::Look(Vec3 way, bool atOnce) {
  wantedHead = way;
  if (atOnce) head = way;
  // Loaded only once she looks far enough aside. The length is tested because substr(10, 3) throws
  // on names that are too short. `loading` isn't raised, or the faces would be given up.
  if (std::abs(way.x) > glanceFrom && !glances[0][0] && faceNames.size() > 13) Forget(LoadGlancesAsync(loading));
}

void LivingIdol::StandInPlaceBehind() {
  // Asked anew in each frame until both pictures are there; StandIn then clears placeBehind, which
  // ends it.
  if (!placeBehind || !placeBehind->Place() || !Get<RawImage>()->GetTexture()) return;
  float aside = Host().ToWorld(Vec3(Host().Bounds().Center())).x / ScreenConst::FullBackgroundSize.x;
  // At night somebody has a lamp on her: she is to be seen.
  auto place = placeBehind->Place();
  // The alpha is how strongly the light acts: 0.25 at a brightness of 0, 0.7 at 1.
  StandIn(place, {1, 1, 1, 0.25f + 0.45f * PlaceLight::Of(place, {}).brightness}, aside);
}

void LivingIdol::StandIn(const TextureRef& place, Color tint, float standsAt) {
  placeBehind = nullptr;
  auto& material = *Get<RawImage>()->GetMaterial();
  material.SetFloat("_PlaceLight", place ? tint.a : 0);
  if (!place) return KeepLight();
  SoftenOutlines(material);
  auto light = PlaceLight::Of(place, tint);
  Color white;
  float night = 1 - light.brightness, aside = light.source.x - 0.5f - standsAt;
  // One right before the light has it on one side, too.
  Vec2 sun{std::copysign(std::max(std::abs(aside), 0.3f), aside), 0.16f};
  // Made a direction of length 1. With the light 0.1 to her right, 0.3 is taken instead: (0.3,
  // 0.16) has the length 0.34 and becomes about (0.88, 0.47).
  sun = sun / std::sqrt(sun.x * sun.x + sun.y * sun.y);
  auto scaled = [](Color color, float by) { return Color{color.r * by, color.g * by, color.b * by}; };
  material.SetVector("_Sun", {sun.x, sun.y});
  // By night the light shrinks: its factor goes from 1.12 at full brightness to 0.92 at none, and
  // that of the shade from 0.87 to 0.71.
  material.SetColor("_Key", scaled(Lerp(white, light.key, 0.3f) * Lerp(white, light.air, 0.3f + 0.1f * night), 1.12f - 0.2f * night));
  material.SetColor("_Shade", scaled(Lerp(white, light.air * Color::Hex(0xdcd4ff), 0.6f), 0.87f - 0.16f * night));
  material.SetColor("_Clear", scaled(Lerp(white, light.air, 0.07f * night), 0.99f - 0.03f * night));
  material.SetColor("_Rim", Lerp(white, light.key, 0.4f));
  material.SetColor("_Ground", light.ground.WithAlpha(0.12f));
  // Last, because the copy of the material is made here and wouldn't see values set later.
  KeepLight();
}

// What the light of a place makes of her costs far more than moving her. So it is painted once, and later only where her face changes.
class LitPicture : public RenderTexture {
public:
  LitPicture(TextureRef of, const Material& looks) : RenderTexture(of->Width(), of->Height()), picture(std::move(of)), material(looks) {
    material.SetShader("Idol/Lit");
  }
  void SetFace(PropertyId part, const TextureRef& face) {
    if (material.GetTexture(part) == face) return;
    material.SetTexture(part, face);
    isFaceOld = true;
  }
  void BeforeDraw() override {
    auto face = material.GetVector("_Face");
    // The first time all of her is painted, afterwards only the rectangle of the face, and nothing
    // while the face stays the same.
    if (isNew) Renderer::Get().Blit(*picture, *this, &material);
    else if (isFaceOld) Renderer::Get().Blit(*picture, *this, &material, {face.x, face.y, face.z, face.w});
    isNew = isFaceOld = false;
  }

private:
  TextureRef picture;
  Material material;
  bool isNew = true, isFaceOld = false;
};

// Leaves move, and their light with them.
void LivingIdol::KeepLight() {
  static const PropertyId kept = "_Lit";
  auto image = Get<RawImage>();
  auto& material = *image->GetMaterial();
  bool standsStill = image->GetTexture() && material.GetFloat("_PlaceLight") > 0 && material.GetFloat("_Leaves") == 0;
  // Cleared before the material is copied, or the new LitPicture would hold on to the old one.
  material.SetTexture(kept, nullptr);
  lit = standsStill ? std::make_shared<LitPicture>(image->GetTexture(), material) : nullptr;
  material.SetShader(lit ? "Idol/Kept" : "Idol/Alive");
  if (lit) material.SetTexture(kept, lit);
}

// Her picture, softened until it tells where she is round. For the rim it keeps its size, but has no smaller copies: where only some
// pixels look something up, the wrong copy would be taken.
void LivingIdol::SoftenOutlines(Material& material) {
  auto picture = Get<RawImage>()->GetTexture();
  // Blurring is costly, so it is done once for each new picture.
  if (outlinesOf == picture) return;
  outlinesOf = picture;
  material.SetTexture("_Form", picture ? TextureRef(ovo::GaussianBlurTexture(picture, 250, 1.5f, 8).BluredTexture()) : nullptr);
  auto outline = picture ? std::make_shared<RenderTexture>(picture->Width(), picture->Height()) : nullptr;
  if (outline) Renderer::Get().Blit(*picture, *outline);
  material.SetTexture("_Outline", outline);
}

void LivingIdol::SetFace(TextureRef face) {
  ownFace = std::move(face);
  // Null gives her back the faces of her feeling. PlaceFace reads the size of the body, so a
  // texture must be set before a face is.
  if (ownFace) PlaceFace(ownFace);
}

// One whose place nobody knows lies where the last one did.
void LivingIdol::PlaceFace(const TextureRef& face) {
  auto size = [](const TextureRef& picture) { return Vec2{static_cast<float>(picture->Width()), static_cast<float>(picture->Height())}; };
  auto image = Get<RawImage>();
  Vec2 body = size(image->GetTexture()), own = size(face);
  // The table counts pixels from the top, the shader parts from the bottom. A face of 200 x 180 at
  // (400, 220) on a body of 1000 x 2000 starts at 0.4 and 1 - 400 / 2000 = 0.8.
  if (auto place = FacePositions::Find(pictureName)) facePlace = {place->x / body.x, 1 - (place->y + own.y) / body.y};
  Vec4 at{facePlace.x, facePlace.y, own.x / body.x, own.y / body.y};
  // Without this each call would have her painted anew.
  if (image->GetMaterial()->GetVector("_Face") == at) return;
  image->GetMaterial()->SetVector("_Face", at);
  KeepLight();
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
    // If another idol blinked at 10.0 and hers is due at 10.5, it moves to between 11.3 and 13.5.
    // Otherwise both times become now.
    blinksAt = isTooSoon ? later(0.8f, 3) : lastOfAll = now;
  }
  return now >= blinksAt;
}

void LivingIdol::OnUpdate() {
  static const PropertyId eyesId = "_Eyes", mouthId = "_Mouth";
  // Before the return below, as the light doesn't depend on faces.
  StandInPlaceBehind();
  bool hasFaces = faces[0] != nullptr;
  if (!hasFaces && !ownFace) return;
  using enum IdolFeeling;
  TextureRef eyes = ownFace ? ownFace : Face(feeling), mouth = hasFaces && mouthFeeling != feeling ? Face(mouthFeeling) : eyes;
  // Goes by where she wants to look, not by where the head is, so the eyes get there first. Index
  // 0 is left and 1 is right, as in LoadGlancesAsync.
  if (auto& glance = glances[wantedHead.x > 0][static_cast<size_t>(feeling) - 1]; glance && std::abs(wantedHead.x) > glanceFrom)
    eyes = glance;
  if (hasFaces && feeling != Laugh && Blinks()) eyes = Face(Blink);
  if (auto loud = loudness(); loud && hasFaces) {
    bool isGrave = (feeling == Sad || feeling == Angry) && mouthFeeling != Smile;
    // The shader shows just the lower part of these pictures. A level of 0.7 opens the mouth wide,
    // 0.3 takes the one of Blink, and 0.1 closes it to Calm, unless she is sad or angry.
    mouth = Face(*loud > 0.5f ? (isGrave ? Shout : Sing) : *loud > 0.16f || feeling == Sad || feeling == Angry ? Blink : Calm);
  }
  auto& material = *Get<RawImage>()->GetMaterial();
  MoveHead(material);
  if (material.GetTexture(eyesId) != eyes) material.SetTexture(eyesId, eyes);
  if (material.GetTexture(mouthId) != mouth) material.SetTexture(mouthId, mouth);
  if (!lit) return;
  // The painted copy has its own material and must be told of the faces, too.
  lit->SetFace(eyesId, eyes);
  lit->SetFace(mouthId, mouth);
}

// It gets there smoothly, is never quite still, and nods along with what she says.
void LivingIdol::MoveHead(Material& material) {
  static const PropertyId headId = "_Head";
  auto time = static_cast<float>(Time::Seconds()) + phase;
  // Independent of the frame rate: at 60 frames a second a step covers 0.11 of the way, at 30 it
  // covers 0.21, as much as two of the others.
  auto step = 1 - std::exp(-static_cast<float>(Time::Delta()) * 7);
  head += (wantedHead - head) * step;
  voice += (std::clamp(loudness().value_or(0), 0.f, 1.f) - voice) * step;
  // Small sines of different speeds keep her from repeating herself visibly; a full voice lowers
  // the head by 5 pixels.
  material.SetVector(headId,
    {head.x + 1.6f * std::sin(time * 0.53f), head.y + 1.1f * std::sin(time * 0.71f) - 5 * voice,
      head.z + 0.008f * std::sin(time * 0.47f) + 0.012f * voice * std::sin(time * 1.9f)});
}

DEFINE_COMPONENT(LivingIdol)
