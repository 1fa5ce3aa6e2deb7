/*
 * Supplies a sprite for a character in one of the number styles. Find asks its cache first, then
 * the sheet under the name that NameOf builds, and draws the character from the number font as a
 * last resort. The style table serves both ways: its affixes make the name, its height and colours
 * guide the drawing.
 */
#include "DigitSprites.h"
#include "engine/draw/Pictures.h"
#include "engine/text/DistanceField.h"
#include "engine/text/Font.h"
#include "engine/text/Utf8.h"
#include <map>
#include <stdexcept>

using namespace Engine;

namespace DigitSprites {

namespace {
struct Style {
  std::string_view before, behind;           // the character's name stands between them
  bool namesSigns;                           // "comma" instead of ","
  float height;
  Color top, bottom, outline;
};

const Style& StyleOf(ImageStringType type) {
  static const Color white = Color::Hex(0xffffff), ink = Color::Hex(0x5a3d6b), pink = Color::Hex(0xff4f9a), rose = Color::Hex(0xff8ec2),
                     blue = Color::Hex(0x2f8fe8), sky = Color::Hex(0x8fd6ff), orange = Color::Hex(0xff8a1e), sun = Color::Hex(0xffd34d),
                     grey = Color::Hex(0x8e8a9c), mist = Color::Hex(0xc9c6d4);
  // Indexed by the value of ImageStringType, so the rows must stay in the order of that
  // enumeration.
  static const Style styles[] = {
    {"mypage_lv_", "", false, 34, white, rose, pink},
    {"mypage_tex_wh_", "", false, 24, white, white, ink},
    {"1_tex02_", "", true, 28, white, sky, blue},
    {"1a_tex_", "", false, 44, sun, orange, white},
    {"3_tex_", "", false, 26, white, white, ink},
    {"4a_tex_", "_30_bl", true, 30, white, sky, blue},
    {"4a_tex_", "_30", false, 30, rose, pink, white},
    {"4a_tex_", "_36", false, 36, rose, pink, white},
    {"4a_tex_", "_48", false, 48, rose, pink, white},
    {"4c_tex_", "_gr", false, 28, mist, grey, white},
    {"4c_tex_", "_pk", false, 28, rose, pink, white},
    {"pvp_live_2_tex_", "_wait", false, 40, white, sky, blue},
    {"pvp_live_1_tex_", "", false, 28, white, white, ink},
    {"pvp_live_1_tex_", "_recover", false, 28, sky, blue, white},
    {"pvp_live_1_tex_", "_pk", false, 28, rose, pink, white},
    {"pvp_live_4_tex_pk_", "_l", false, 56, rose, pink, white},
    {"1_tex02_", "", false, 28, white, sky, blue},
    {"4b_tex_", "_30_or", false, 30, sun, orange, white},
    {"number_liveresult_rankingscore_", "", true, 40, sun, orange, white},
  };
  auto index = static_cast<size_t>(type);
  // A negative type turns into a huge index in the cast and is caught here too.
  if (index >= std::size(styles)) throw std::out_of_range("there are no digits of this style");
  return styles[index];
}

std::string_view SignName(char32_t character) {
  switch (character) {
    case ',': return "comma";
    case '-': return "hyphen";
    case '.': return "dot";
    case '/': return "bar";
    default: return {};
  }
}

// Twice as fine as it is shown, for screens with more pixels than units.
SpriteRef Draw(const Style& style, char32_t character, std::string name) {
  constexpr float fine = 2;
  auto& font = Font::Named("number");
  // The field reaches two pixels beyond the outline, so that its soft rim is not cut off. Height
  // 28 gives size 56, edge 5.04 and reach 7.04.
  float size = style.height * fine, edge = size * 0.09f, reach = edge + 2;
  auto cell = font.Find('0'), glyph = font.Find(character);
  // The width comes from the cell of '0', whatever the character, which keeps all pictures of a
  // style equally large.
  int width = static_cast<int>(std::ceil(cell.advance * size + edge * 0.5f)), height = static_cast<int>(std::ceil(size));
  Picture picture(width, height);
  GlyphOutline outline;
  LoadOutline(glyph.id, outline);
  DistanceField field;
  if (!outline.ends.empty()) MakeDistanceField(outline, size, reach, field);
  // The digits stand in the middle of their height, commas no deeper than the picture; narrower signs in the middle of the cell.
  float left = (static_cast<float>(width) - glyph.advance * size) / 2 + field.corner.x, low = std::max(size * 0.14f + field.corner.y, 0.f);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      int fx = x - static_cast<int>(std::lround(left)), fy = y - static_cast<int>(std::lround(low));
      if (fx < 0 || fy < 0 || fx >= field.width || fy >= field.height) continue;
      // Texels hold a distance around 128: 128 becomes 0, on the contour, and 255 becomes reach,
      // that many pixels inside.
      float inside =
        (static_cast<float>(field.texels[static_cast<size_t>(fy) * static_cast<size_t>(field.width) + static_cast<size_t>(fx)]) - 128) /
        127 * reach;
      // The half pixel softens the rims. With edge 5.04, a pixel 2 outside the contour has face 0
      // and all 1: pure outline colour, opaque.
      float face = std::clamp(inside + 0.5f, 0.f, 1.f), all = std::clamp(inside + edge + 0.5f, 0.f, 1.f);
      // Smoothstep from bottom to top colour between 20% and 80% of the height: row 28 of 56 gives
      // 0.5, an even mix.
      float up = std::clamp((static_cast<float>(y) / size - 0.2f) / 0.6f, 0.f, 1.f);
      Color color = Lerp(style.outline, Lerp(style.bottom, style.top, up * up * (3 - 2 * up)), face);
      auto pixel = picture.At(x, y);
      // Reads r, g and b as an array, so they must remain adjacent floats in Color.
      for (int i = 0; i < 3; ++i) pixel[i] = static_cast<uint8_t>((&color.r)[i] * 255 + 0.5f);
      pixel[3] = static_cast<uint8_t>(all * 255 + 0.5f);
    }
  auto sprite = Sprite::Make(std::make_shared<Texture>(std::move(picture), name));
  sprite->pixelsPerUnit = 100 * fine;
  return sprite;
}
}

std::string NameOf(ImageStringType type, char32_t character) {
  auto& style = StyleOf(type);
  // This one sign has a name outside the pattern of its style.
  if (type == ImageStringType::MyPageInformation && character == '+') return "mypage_tex_+";
  std::string name(style.before);
  // LiveStageScoreBlue turns ',' into "4a_tex_comma_30_bl"; a style without namesSigns puts the
  // character itself there.
  if (auto sign = SignName(character); style.namesSigns && !sign.empty()) name += sign;
  else AppendCharacter(name, character);
  return name += style.behind;
}

SpriteRef Find(ImageStringType type, char32_t character) {
  // Allocated and never freed, so the sprites last as long as the process.
  static auto& known = *new std::map<std::pair<ImageStringType, char32_t>, SpriteRef>;
  // Inserts an empty entry at once; if StyleOf throws below, it stays empty and the next call
  // tries again.
  auto& sprite = known[{type, character}];
  if (sprite) return sprite;
  auto name = NameOf(type, character);
  sprite = Pictures::FindSprite("Images/number/" + name);
  if (!sprite) sprite = Draw(StyleOf(type), character, name);
  return sprite;
}

}
