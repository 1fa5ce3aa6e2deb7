/*
 * Shows honors as icons: the plate's picture, a frame colored by rarity, and for events the
 * number, the rank and a character. HonorReward and NewHonorPopup hand their honors to
 * HonorIcon::SetData, which looks up the table rows and goes on to SetEvent only for an event
 * honor that has a decoration. The plate shader takes from its tint how far to dim.
 */
#include "HonorIcon.h"
#include "engine/draw/Shader.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "storage/resources/ResourceManager.h"
#include <regex>

// A plate of satin metal with a bevelled rim. One that is dimmed is dark steel with a breath of its colour, on which letters and signs gleam.
static Engine::Shader plate("Honor/Plate", R"(
vec4 Shade() {
  vec4 painted = Surface(uv);
  if (painted.a <= 0.0) return vec4(0.0);
  float gleam = smoothstep(0.62, 0.9, min(painted.r, painted.g) / painted.a), dim = 1.0 - tint.r / max(tint.a, 0.01);
  float bright = dot(painted.rgb, vec3(0.3, 0.55, 0.15));
  vec3 bare = vec3(0.2, 0.17, 0.33) * painted.a + 0.2 * bright;
  vec3 steel = mix(mix(bare, 0.68 * painted.rgb, 0.62), painted.rgb, 0.8 * gleam);
  vec3 color = mix(painted.rgb, steel, min(dim * 1.6, 1.0));
  vec2 aside = vec2(0.0, 0.045);
  float above = Surface(uv + aside).a, below = Surface(uv - aside).a;
  color += painted.a * (0.26 * (painted.a - above) + 0.07 * smoothstep(0.52, 0.56, local.y) * (1.0 - gleam)) - 0.22 * (painted.a - below) * color;
  return vec4(clamp(color, 0.0, 1.0), painted.a) * tint.a;
})");

// A rim around the plate, whose ends are pointed.
static Engine::Shader plateFrame("Honor/Frame", R"(
vec4 Shade() {
  vec2 middle = Size() * 0.5, p = abs(local * 2.0 - 1.0) * middle;
  float inside = min(middle.y - 3.0 - p.y, 0.83 * (middle.x - p.x - 0.667 * p.y));
  return tint * clamp(inside * _Unit, 0.0, 1.0);
})");

// An index out of range takes the nearest end: with 4 rank colors, rank 50 asks for index 49 and
// gets index 3. An empty list gives a transparent color.
template<class List> static Color ColorAt(const List& colors, int64_t index) {
  return colors.empty() ? Color{0, 0, 0, 0} : colors[std::clamp<int64_t>(index, 0, std::ssize(colors) - 1)];
}

// The frame gets its unshaded color here, so ChangeColor has to come after this call for a locked
// honor.
void HonorIcon::SetData(const HonorInfoModel& honor) {
  ResourceManager::Instance().LoadTexture(*honorImage, honor.HonorFileName());
  auto row = honor.Master();
  auto decoration = honor.DecoMaster();
  auto rarity = decoration ? decoration->Rarity : 0;
  frame->SetColor(frameColor = ColorAt(frameColors, rarity));
  sparkle->SetActive(rarity == MaxRarity);
  // A decoration is only found through a master row, so row is not null once decoration is set,
  // and SetEvent can use Master() unchecked.
  bool isOfEvent = decoration && row->Category == static_cast<int32_t>(HonorCategory::Event);
  eventDecoration->SetActive(isOfEvent);
  if (isOfEvent) SetEvent(honor);
}

void HonorIcon::SetEvent(const HonorInfoModel& honor) {
  auto number = honor.Master()->EventNum;
  eventNumText->Host().SetActive(number > 0);
  eventNumText->SetText(MessageManager::GetMessage(MessageID::EventNum, number));
  rankPlate->SetColor(ColorAt(rankColors, honor.Rank - 1));
  rankNumText->SetText(std::to_string(honor.Rank));
  characterImage->SetEnabled(honor.CharacterId != 0);  // the face of the title before may still be on its way
  if (honor.CharacterId) ResourceManager::Instance().LoadTexture(*characterImage, Format("honor_livejack_{0}.png", honor.CharacterId));
}

void HonorIcon::ChangeColor(bool isLocked) {
  auto shade = isLocked ? LockedColor : Color{};
  honorImage->SetColor(shade);
  // Shaded from the remembered color, not from the one the frame has now, so that repeated calls
  // do not darken it further.
  frame->SetColor(frameColor * shade);
}

// "春のライブ祭 12位": the name goes without the place.
void HonorReward::SetData(const HonorInfoModel& honor) {
  honorIcon->SetData(honor);
  // The wide space is an alternative of its own, since a regex over std::string compares single
  // chars and this space takes several bytes in UTF-8; a bracket set would match just one of them.
  static const std::regex withRank(R"((^.+)(?:\s|　)\d+位$)");
  std::smatch found;
  // The match refers into this string, so it has to live until str() has copied the part out.
  auto name = honor.HonorName();
  auto event = std::regex_match(name, found, withRank) ? found[1].str() : "";
  honorName->SetText(MessageManager::GetMessage(MessageID::EventHonorExceptRank, StringExtension::ToNonBreakingSpace(event)));
}

void NewHonorPopup::SetData(const std::vector<HonorInfoModel>& honors) {
  for (auto& honor : honors) {
    auto icon = iconBase->Host().Clone(iconBase->Host().Parent())->Get<HonorIcon>();
    icon->Host().SetActive(true);
    icon->SetData(honor);
  }
  // Hidden only after the loop, as the clones are made from it; with no honors it is hidden too.
  // Clones of an earlier call are not removed, so fill a popup once.
  iconBase->Host().SetActive(false);
  // 3 honors take a height of 270; 4 would need 360 and get 300.
  window->Set(window->minimum, {0, std::min(ItemHeight * static_cast<float>(honors.size()), MaxHeight)});
}

DEFINE_COMPONENT(HonorIcon)
DEFINE_COMPONENT(PlayerHonorView)
DEFINE_COMPONENT(HonorReward)
DEFINE_COMPONENT(NewHonorPopup)
