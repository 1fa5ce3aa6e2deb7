#include "PlaceLight.h"
#include "engine/draw/Renderer.h"

namespace PlaceColors {

static float Brightness(Color color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b; }

// As strong as colours come, and with more colour the higher the power.
static Color Hue(Color color, float power) {
  auto most = std::max({color.r, color.g, color.b, 0.01f});
  return {std::pow(color.r / most, power), std::pow(color.g / most, power), std::pow(color.b / most, power)};
}

// Of all colours, each with its weight.
struct Mixture {
  void Add(Color color, Vec2 at, float weight) {
    sum = {sum.r + color.r * weight, sum.g + color.g * weight, sum.b + color.b * weight};
    place += at * weight;
    total += weight;
  }
  Color Middle() const { return {sum.r / total, sum.g / total, sum.b / total}; }
  Color sum{0, 0, 0};
  Vec2 place;
  float total = 0.0001f;
};

static PlaceLight Read(const Texture& place, Color tint) {
  constexpr int width = 48, height = 27, ground = 8;
  RenderTexture small(width, height);
  Renderer::Get().Blit(place, small);
  auto seen = Renderer::Get().Read(small);
  Mixture bright, all, low;
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      auto pixel = seen.At(x, y);
      auto part = [&](int channel) { return static_cast<float>(pixel[channel]) / 255; };
      Color color = Color{part(0), part(1), part(2)} * tint;
      Vec2 at{(static_cast<float>(x) + 0.5f) / width, (static_cast<float>(y) + 0.5f) / height};
      all.Add(color, at, 1);
      if (y < ground) low.Add(color, at, 1);
      else bright.Add(color, at, std::pow(Brightness(color), 24.f) + 1e-12f);
    }
  PlaceLight light{.source = bright.place / bright.total, .air = Hue(all.Middle(), 1), .ground = Hue(low.Middle(), 1.4f)};
  light.brightness = std::clamp((Brightness(all.Middle()) - 0.2f) / 0.45f, 0.f, 1.f);
  light.key = Hue(bright.Middle(), 2.4f);
  // The sky is blue, not its sun; and a low sun is golden, however red the sky.
  if (light.brightness > 0.6f && light.key.b >= light.key.r * 0.9f) light.key = Color::Hex(0xfff0cc);
  else if (light.key.r > light.key.b && light.key.g > light.key.b) light.key = {1, 0.76f, 0.42f};
  return light;
}

}

// Reading pixels back makes everything wait, and all who stand in a place ask for the same.
PlaceLight PlaceLight::Of(const TextureRef& place, Color tint) {
  static std::weak_ptr<Texture> lastPlace;
  static Color lastTint;
  static PlaceLight last;
  if (lastPlace.lock() != place || lastTint != tint) {
    last = PlaceColors::Read(*place, tint);
    lastPlace = place;
    lastTint = tint;
  }
  return last;
}
