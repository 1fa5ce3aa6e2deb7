/*
 * Chooses the light that suits a place and puts light on painted pictures. LightOf gives four
 * colours and a direction. AddRim and Bloom change a canvas in place, so they come after the
 * painting; they take plain values rather than a Light and do not depend on LightOf.
 */
#include "Light.h"

namespace World::Art {

Light LightOf(Place place, Color tint) {
  switch (place) {
    case Place::Stage:
      return {Rgb(0xFFF2FA), Lerp(Rgb(0x8A6AD8), tint, 0.3f), Tone(tint, 0.8f), Tone(Turn(tint, 60), 0.3f), {-0.4f, -0.9f}};
    case Place::NightStreet: return {Rgb(0xEAE4FF), Rgb(0x5A4CB8), Rgb(0xFFE0B0), Rgb(0x6FA8FF), {0.9f, -0.2f}};
    case Place::Festival: return {Rgb(0xFFEDF0), Rgb(0x6A3FA8), Rgb(0xFFD08A), Rgb(0xFF7FB0), {-0.9f, -0.1f}};
    case Place::Station: return {Rgb(0xFFEADA), Rgb(0xB880B4), Rgb(0xFFE9A8), Rgb(0xFF9A7A), {0.8f, -0.4f}};
    case Place::RedSea: return {Rgb(0xFFEADA), Rgb(0xA87CBC), Rgb(0xFFEBB0), Rgb(0xFF9C90), {0.7f, -0.3f}};
    case Place::Rooftop: return {Rgb(0xFFEADA), Rgb(0xB880B4), Rgb(0xFFE9A8), Rgb(0xFF9A7A), {-0.9f, -0.3f}};
    case Place::Snow: return {Rgb(0xEAEEFF), Rgb(0x98A4EC), Rgb(0xFFE9C4), Rgb(0xC4D8FF), {0.8f, -0.3f}};
    case Place::WinterPark:
    case Place::Cottage: return {Rgb(0xF6F8FF), Rgb(0xA8B4F0), Rgb(0xFFF2E2), Rgb(0xC8D8FF), {-0.6f, -0.8f}};
    case Place::TowerFoot: return {Rgb(0xDCE2FF), Rgb(0x5560B8), Rgb(0xFFE0B0), Rgb(0x7C8CE0), {0.7f, -0.2f}};
    case Place::Kitchen: return {Rgb(0xFFF4E6), Rgb(0xD8A088), Rgb(0xFFF0D0), Rgb(0xFFB88A), {-0.5f, -0.8f}};
    case Place::Landing: return {Rgb(0xFFEADA), Rgb(0x9C7CBC), Rgb(0xFFE0A8), Rgb(0xFF9A8A), {-0.6f, -0.3f}};
    case Place::Autumn: return {Rgb(0xFFF0DC), Rgb(0xC88A8C), Rgb(0xFFF0B0), Rgb(0xFFB070), {-0.8f, -0.5f}};
    case Place::Town:
      // A red part above zero is a switch here: Town then gets the light of the Cape, with
      // `Lighthouse` as its rim. Otherwise it leaves the switch for the general light at the end.
      if (tint.r > 0) return LightOf(Place::Cape, tint);
      break;
    case Place::Seaside: return {Rgb(0xFFFFFF), Rgb(0xB8C0F4), Rgb(0xFFFCE0), Rgb(0xA8F0F0), {0.6f, -0.8f}};
    case Place::Blackout:
    case Place::Cape: return {Rgb(0xDCE2FF), Rgb(0x5560B8), tint.r > 0 ? Lighthouse : Rgb(0xC8D6FF), Rgb(0x7C8CE0), {0.7f, -0.5f}};
    case Place::Fog:
      return {Rgb(0xF4F6FA), Rgb(0xB4BED4), tint.r > 0 ? Tone(Lighthouse, 0.5f) : Rgb(0xFFFFFF), Rgb(0xD4DEEE), {0.5f, -0.8f}};
    case Place::LampRoom: return {Rgb(0xEAE4FF), Rgb(0x5A5AA8), Rgb(0xFFE9B0), Rgb(0x8AA0F0), {0.7f, -0.3f}};
    case Place::Cafe: return {Rgb(0xFFF4E6), Rgb(0xDCA088), Rgb(0xFFF6DC), Rgb(0xFFB88A)};
    case Place::Dream: return {Rgb(0xFFFAFF), Rgb(0xDCBEF4), Rgb(0xFFFFFF), Rgb(0xFFC0E0), {-0.3f, -0.9f}};
    case Place::Crowd: return {Rgb(0xF4EEFF), Lerp(Rgb(0x5A58C8), tint, 0.3f), Tone(tint, 0.7f), Tone(tint, 0.35f), {0.2f, -1}};
    case Place::Theatre: return {Rgb(0xFFF4E4), Rgb(0xC07A90), Rgb(0xFFE9B8), Rgb(0xFF9A8A), {-0.5f, -0.8f}};
    case Place::Cellar:
      return {Rgb(0xFFEAF0), Lerp(Rgb(0x5A3FA8), tint, 0.25f), Tone(tint, 0.45f), Tone(Turn(tint, 60), 0.3f), {-0.8f, -0.6f}};
    case Place::SeaStage: return {Rgb(0xFFF0E6), Rgb(0xB48AD0), Rgb(0xFFE2B0), Tone(tint, 0.5f), {0.4f, -0.7f}};
    case Place::StarDome: return {Rgb(0xEEF0FF), Lerp(Rgb(0x6A74D8), tint, 0.25f), Rgb(0xFFF6DC), Tone(tint, 0.5f), {-0.4f, -0.9f}};
    case Place::SweetStage: return {Rgb(0xFFFFFF), Rgb(0xE4BCE4), Rgb(0xFFFBE8), Tone(tint, 0.6f), {-0.6f, -0.8f}};
    default: break;
  }
  return {Rgb(0xFFFFFF), Rgb(0xCDBEF2), Rgb(0xFFFCE8), Rgb(0xB8E0FF)};
}

void AddRim(Canvas& figure, Vec2 lamp, Color rim, float width) {
  auto dots = [&](float length) { return static_cast<int>(std::lround(length * figure.Dots())); };
  constexpr float line = 1.3f;
  // The lower bound keeps a lamp at {0, 0} from dividing by zero; both probes below then hit the
  // dot itself, and nothing is lit.
  Vec2 way = lamp * (1 / std::max(0.01f, lamp.Length()));
  int across = dots(static_cast<float>(figure.Width())), down = dots(static_cast<float>(figure.Height()));
  // Outside the canvas counts as solid, so a figure cut off by the border gets no rim there. The
  // loop below writes in place but keeps each alpha, so the probes read the same values whatever
  // was painted before.
  auto alphaAt = [&, dots = std::as_const(figure).Pixels()](int x, int y) {       // which stays as it is
    return x < 0 || y < 0 || x >= across || y >= down ? 255 : static_cast<int>(dots[static_cast<size_t>(y) * across + x] >> 24);
  };
  // A dot is lit if the near probe towards the lamp is still in the figure and the far one is out.
  // With one dot per unit, a lamp straight to the right and a width of 3, they lie 1 and 4 dots
  // away: the outermost dot stays dark as the line, and the three inside it are lit.
  int nearX = dots(way.x * line), nearY = dots(way.y * line), farX = dots(way.x * (line + width)), farY = dots(way.y * (line + width));
  uint32_t* dot = figure.Pixels();
  for (int y = 0; y < down; y++)
    for (int x = 0; x < across; x++, dot++) {
      if (*dot >> 24 == 0) continue;
      int far = alphaAt(x + farX, y + farY);
      if (far == 255) continue;
      float edge = static_cast<float>(alphaAt(x + nearX, y + nearY) - far) / 255 * rim.a;
      if (edge <= 0) continue;
      auto part = [&](int shift) { return static_cast<float>(*dot >> shift & 255); };
      float most = std::max({part(16), part(8), part(0), 1.f}), red = part(16) / most, green = part(8) / most, blue = part(0) / most;
      bool isSkin = red - green > 0.05f && red - green < 0.36f && std::abs(green - blue - 0.04f) < 0.09f;
      if (isSkin) edge *= 0.5f;
      // The parts are held multiplied by alpha, so the new colour is scaled by alpha too;
      // otherwise soft edges would come out too bright.
      auto mixed = [&](int shift, float hue, float light) {
        return static_cast<uint32_t>(Lerp(part(shift), (hue + light) * 0.5f * part(24), edge)) << shift;
      };
      *dot = (*dot & 0xFF000000) | mixed(16, red, rim.r) | mixed(8, green, rim.g) | mixed(0, blue, rim.b);
    }
}

// Both layers come from one blurred copy, made before the picture changes. Strength 0.5 lays it on
// at 0.7 in soft light and at 0.08 as screen, which can only brighten.
void Bloom(Canvas& picture, float radius, float strength) {
  auto soft = picture.Copy();
  soft.Blur(radius);
  picture.Draw(soft, {}, 1, strength * 1.4f, Blend::SoftLight);
  picture.Draw(soft, {}, 1, strength * 0.16f, Blend::Screen);
}

}
