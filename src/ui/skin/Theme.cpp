/*
 * Derives a whole palette from one main colour and, where given, a light, a dark and an accent
 * one. Colours go through Oklab as lightness, chroma and hue: ShadeOf takes them there,
 * MakePalette varies them, and ColorOf brings them back to what the screen can show. Theme builds
 * its palette when first asked and drops it when a field changes; SceneColors looks for a Theme in
 * the open scenes and falls back to the base palette.
 */
#include "Theme.h"
#include "engine/App.h"
#include "engine/anim/Tween.h"

using namespace Engine;

namespace {

// Lightness, chroma and hue as the eye sees them: shades of all colours then look equally light.
struct Shade {
  // The hue is in radians, from -pi to pi when it comes from ShadeOf.
  float l, c, h;
};

// The sRGB curve and its inverse. Mixing channels and measuring brightness both need linear light.
float ToLinear(float v) { return v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f); }
float FromLinear(float v) { return v <= 0.0031308f ? v * 12.92f : 1.055f * std::pow(v, 1 / 2.4f) - 0.055f; }

// Alpha is dropped here, and ColorOf always returns 1. For a grey the chroma is close to 0 and the
// hue means nothing.
Shade ShadeOf(Color color) {
  float r = ToLinear(color.r), g = ToLinear(color.g), b = ToLinear(color.b);
  float l = std::cbrt(0.4122214708f * r + 0.5363325363f * g + 0.0514459929f * b);
  float m = std::cbrt(0.2119034982f * r + 0.6806995451f * g + 0.1073969566f * b);
  float s = std::cbrt(0.0883024619f * r + 0.2817188376f * g + 0.6299787005f * b);
  float x = 1.9779984951f * l - 2.4285922050f * m + 0.4505937099f * s, y = 0.0259040371f * l + 0.7827717662f * m - 0.8086757660f * s;
  return {0.2104542553f * l + 0.7936177850f * m - 0.0040720468f * s, std::sqrt(x * x + y * y), std::atan2(y, x)};
}

// As strong as the screen can show it.
Color ColorOf(Shade shade) {
  // Lowers the chroma in steps of 0.008, keeping lightness and hue, until red, green and blue all
  // fit. If 0.17 is the most that fits, 0.20 goes through 0.192, 0.184 and 0.176 to 0.168. At
  // 0.008 or less the colour is taken as it is and clamped, which ends the loop.
  for (float chroma = shade.c;; chroma -= 0.008f) {
    float a = chroma * std::cos(shade.h), b = chroma * std::sin(shade.h);
    float l = shade.l + 0.3963377774f * a + 0.2158037573f * b, m = shade.l - 0.1055613458f * a - 0.0638541728f * b,
          s = shade.l - 0.0894841775f * a - 1.2914855480f * b;
    // Cubing undoes the cube roots of ShadeOf.
    l *= l * l;
    m *= m * m;
    s *= s * s;
    float rgb[3] = {4.0767416621f * l - 3.3077115913f * m + 0.2309699292f * s, -1.2684380046f * l + 2.6097574011f * m - 0.3413193965f * s,
      -0.0041960863f * l - 0.7034186147f * m + 1.7076147010f * s};
    // The small tolerance keeps rounding from costing a colour its chroma; the clamp below removes
    // the excess.
    bool shown = std::ranges::all_of(rgb, [](float part) { return part > -0.002f && part < 1.002f; });
    if (!shown && chroma > 0.008f) continue;
    for (float& part : rgb) part = FromLinear(std::clamp(part, 0.f, 1.f));
    return {rgb[0], rgb[1], rgb[2], 1};
  }
}

float Brightness(Color color) { return 0.2126f * ToLinear(color.r) + 0.7152f * ToLinear(color.g) + 0.0722f * ToLinear(color.b); }
// The contrast ratio of WCAG, in either order of the colours: black and white give 1.05 / 0.05 =
// 21.
float Contrast(Color one, Color other) {
  float a = Brightness(one) + 0.05f, b = Brightness(other) + 0.05f;
  return std::max(a, b) / std::min(a, b);
}
// As light as it may be and still be read on that ground.
Color Legible(Shade shade, Color ground, float contrast = 4.6f) {
  while (shade.l > 0.2f && Contrast(ColorOf(shade), ground) < contrast) shade.l -= 0.01f;
  // The loop above only darkens and stops near a lightness of 0.2, so it suits light grounds; on a
  // dark one the contrast may not be reached.
  return ColorOf(shade);
}

// What is left empty here is derived from main.
struct Colors {
  Color main;
  std::optional<Color> light, dark, accent;
};

// The roles are declared once, on the first call, and every palette made here uses the same
// indices.
PaletteRef MakePalette(const Colors& given) {
  static const struct Roles {
    int main = Palette::Declare("main"), mainLight = Palette::Declare("mainLight"), mainPale = Palette::Declare("mainPale"),
        mainDark = Palette::Declare("mainDark"), mainDeep = Palette::Declare("mainDeep"), mainSign = Palette::Declare("mainSign"),
        fill = Palette::Declare("fill"), fillEnd = Palette::Declare("fillEnd"), onFill = Palette::Declare("onFill"),
        onMain = Palette::Declare("onMain"), accent = Palette::Declare("accent"), accentDark = Palette::Declare("accentDark"),
        accentDeep = Palette::Declare("accentDeep"), onAccent = Palette::Declare("onAccent"), ink = Palette::Declare("ink"),
        inkSoft = Palette::Declare("inkSoft"), inkFaint = Palette::Declare("inkFaint"), paper = Palette::Declare("paper"),
        paperSoft = Palette::Declare("paperSoft"), sheet = Palette::Declare("sheet"), line = Palette::Declare("line"),
        shadow = Palette::Declare("shadow"), back = Palette::Declare("back"), backLight = Palette::Declare("backLight"),
        backMark = Palette::Declare("backMark"), off = Palette::Declare("off"), offDark = Palette::Declare("offDark"),
        offText = Palette::Declare("offText"), idle = Palette::Declare("idle"), veil = Palette::Declare("veil"),
        danger = Palette::Declare("danger"), dangerLight = Palette::Declare("dangerLight"), dangerDark = Palette::Declare("dangerDark"),
        good = Palette::Declare("good"), goodDark = Palette::Declare("goodDark"), gold = Palette::Declare("gold"),
        goldDark = Palette::Declare("goldDark"), action = Palette::Declare("action"), actionEnd = Palette::Declare("actionEnd"),
        actionDeep = Palette::Declare("actionDeep");
  } role;
  auto made = std::make_shared<Palette>();
  auto main = ShadeOf(given.main);
  // The turn is in degrees and is added to the main hue: 10 with a turn of 9 gives 19.
  auto shade = [&](float l, float c, float turn = 0) { return ColorOf({l, c, main.h + turn * pi / 180}); };
  auto set = [&](int at, Color color) { made->Set(at, color); };

  // Light gathers towards yellow, or towards green on the cool side; shade goes the other way.
  float hueDegrees = main.h * 180 / pi, warmth = hueDegrees > 170 || hueDegrees < -75 ? -1.f : 1.f;
  // Decides whether main itself can carry light letters. Above 0.8 the fill keeps the given colour
  // and onMain becomes a dark shade; below, the fill is darkened instead.
  bool bright = main.l > 0.8f;

  set(role.main, given.main);
  set(role.mainLight, given.light.value_or(shade(main.l + (0.94f - main.l) * 0.42f, main.c * 0.86f, 9 * warmth)));
  // The cap keeps strong colours from tinting it too much: the chroma is at most 0.16 * 0.2 =
  // 0.032.
  auto pale = shade(0.955f, std::min(main.c, 0.16f) * 0.2f);
  set(role.mainPale, pale);
  set(role.mainDark, given.dark.value_or(shade(main.l * 0.83f, main.c * 0.98f, -7 * warmth)));
  // Made before the deep tones, since Legible measures them against it.
  auto sheet = shade(0.945f, std::min(main.c, 0.16f) * 0.26f);
  auto deep = Legible({std::min(main.l, 0.72f) * 0.78f, std::min(main.c, 0.19f), main.h - 7 * warmth * pi / 180}, sheet);
  set(role.mainDeep, deep);
  // White on yellow cannot be read, nor yellow on white.
  set(role.mainSign, bright ? shade(0.77f, main.c, -10) : given.main);
  set(role.onMain, bright ? shade(0.36f, std::min(main.c, 0.08f)) : Color{});

  // Buttons glow from their own colour into its neighbour, as dark as letters on them need it. Orange would turn brown: it goes redder.
  float redder = std::abs(hueDegrees - 62) < 20 ? 14 * pi / 180 : 0;
  // Dull colours gain more chroma than strong ones: 0.10 becomes 0.16, the full 1.6 times, while
  // 0.19 becomes 0.209, just 1.1 times.
  auto fill = bright ? given.main : Legible({main.l, std::max(main.c * 1.1f, std::min(main.c * 1.6f, 0.2f)), main.h - redder}, {}, 3.05f);
  // The gradient's end starts from the fill as it came out, because Legible may have darkened it
  // and ColorOf may have taken chroma away.
  auto from = ShadeOf(fill);
  set(role.fill, fill);
  set(role.fillEnd,
    bright ? shade(main.l * 0.95f, main.c, -14) : ColorOf({from.l * 0.91f, from.c * 1.1f, from.h - 24 * warmth * pi / 180 + redder}));
  set(role.onFill, bright ? Color{1, 1, 1, 0.5f} : shade(main.l * 0.55f, std::min(main.c, 0.16f), -20 * warmth).WithAlpha(0.55f));

  // A warm yellow stands out against everything but itself.
  float hue = std::remainder(main.h * 180 / pi - 85, 360.f);
  // The remainder measures the distance from 85 degrees the short way round: a main hue of -170
  // gives 105, not -255. Within 40 degrees, as at 100, the accent turns to hue 195 instead of 86.
  auto accent =
    given.accent.value_or(std::abs(hue) < 40 ? ColorOf({0.70f, 0.13f, 195 * pi / 180}) : ColorOf({0.86f, 0.165f, 86 * pi / 180}));
  // The turns of the accent's shades below are in radians, unlike those of shade(): 0.2 is about
  // 11 degrees.
  auto accentShade = ShadeOf(accent);
  set(role.accent, accent);
  set(role.accentDark, ColorOf({accentShade.l * 0.82f, accentShade.c, accentShade.h - 0.2f}));
  set(role.accentDeep, Legible({accentShade.l * 0.7f, accentShade.c, accentShade.h - 0.3f}, sheet));
  set(role.onAccent, Legible({0.38f, 0.07f, accentShade.h - 0.35f}, accent));

  // Greys lean towards violet and a little towards the main colour.
  auto grey = [&](float l, float c) {
    // Adds the two hues as arrows, which works across the jump from 180 to -180 degrees where a
    // plain average would not. With a weight of 0.45, main can pull the violet aside by 27 degrees
    // at most.
    auto own = ShadeOf(Color::Hex(0x7a6cae)), to = main;
    float x = std::cos(own.h) + 0.45f * std::cos(to.h), y = std::sin(own.h) + 0.45f * std::sin(to.h);
    return ColorOf({l, c, std::atan2(y, x)});
  };
  set(role.ink, grey(0.335f, 0.055f));
  set(role.inkSoft, grey(0.52f, 0.045f));
  set(role.inkFaint, grey(0.655f, 0.03f));
  set(role.paper, {});
  // Wells are tinted, never grey.
  float tint = std::min(main.c, 0.16f);
  set(role.paperSoft, shade(0.97f, tint * 0.12f));
  set(role.sheet, sheet);
  set(role.line, shade(0.925f, tint * 0.2f));
  set(role.shadow, grey(0.42f, 0.09f).WithAlpha(0.2f));
  set(role.back, bright ? shade(0.93f, main.c * 0.5f, 2) : shade(0.90f, std::min(main.c, 0.2f) * 0.34f, -14));
  set(role.backLight, shade(0.972f, std::min(main.c, 0.2f) * 0.12f, bright ? 8 : 30));
  set(role.backMark, Color{1, 1, 1, 0.55f});
  set(role.off, shade(0.9f, tint * 0.18f));
  set(role.offDark, grey(0.80f, 0.018f));
  // Kept in a variable because offText must be legible on it.
  auto idle = shade(0.9f, tint * 0.22f);
  set(role.idle, idle);
  set(role.offText, Legible({0.52f, 0.055f, main.h}, idle));
  set(role.veil, Color::Hex(0x1e0a50));

  set(role.danger, Color::Hex(0xf2495c));
  set(role.dangerLight, Color::Hex(0xff8a83));
  set(role.dangerDark, Color::Hex(0xc22a48));
  set(role.good, Color::Hex(0x2cc295));
  set(role.goodDark, Color::Hex(0x0a755a));
  set(role.gold, Color::Hex(0xffc53a));
  set(role.goldDark, Color::Hex(0xe0902a));
  // What leads on looks the same on every screen.
  set(role.action, Color::Hex(0xff4e97));
  set(role.actionEnd, Color::Hex(0xf9484f));
  set(role.actionDeep, Color::Hex(0xb81752));
  return made;
}

constexpr uint32_t ownPink = 0xff5a9d;
// The comma expression is there for its effect: SetDefault runs while the program's statics are
// initialised.
const bool dressed = (Theme::SetDefault(Color::Hex(ownPink)), true);      // before any layout names a role

}

void Theme::SetDefault(Color color) { Palette::SetBase(MakePalette({color, {}, {}, {}})); }

// Returns the member itself, so a caller that needs these colours after a change must copy the
// PaletteRef.
const PaletteRef& Theme::GetPalette() const {
  if (!palette) palette = MakePalette({main, light, dark, accent});
  return palette;
}

void Theme::OnFieldsChanged() {
  // Dropped before the change is announced, so that whoever asks in response gets the new colours.
  palette.reset();
  Changed();
}

void Theme::SetMain(Color color, float seconds) {
  // A tween still running would go on overwriting main.
  Tween::KillAll(*this);
  if (seconds > 0) {
    Tween::Property<Color>(
      this, [this] { return main; },
      [this](Color now) {
        // Each step takes the same way as an edited field, so the palette is derived anew while
        // the colour moves.
        main = now;
        OnFieldsChanged();
      },
      color.WithAlpha(1), seconds)
      .SetUnscaled();
    return;
  }
  main = color;
  OnFieldsChanged();
}

// Below a parent, the answer is that of the parent. A root searches the scenes from the last to
// the first, and in each the root object before its children; the first Theme found wins, and its
// palette is kept, so the search is not repeated while it is set.
const PaletteRef& SceneColors::GetPalette() const {
  if (auto parent = Host().Parent()) return Of(*parent);
  for (int i = Scenes::Count(); !palette && i-- > 0;) {
    auto root = Scenes::RootOf(Scenes::At(i));
    if (!root) continue;
    if (auto theme = root->Get<Theme>()) palette = theme->GetPalette();
    for (auto child : root->Children())
      if (auto theme = child->Get<Theme>(); theme && !palette) palette = theme->GetPalette();
  }
  if (!palette) palette = Palette::Base();
  return palette;
}

DEFINE_COMPONENT(Theme)
DEFINE_COMPONENT(SceneColors)
