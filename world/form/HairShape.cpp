#include "Hair.h"

#include <map>
#include <mutex>

namespace World::Form::Hairs {

namespace {

constexpr Vec3 middle{0, -20, -6}, radii{107, 128, 112};

}

Vec3 OnScalp(float degrees, float y, float lift) {
  float a = degrees * Engine::pi / 180, h = std::clamp((y - middle.y) / radii.y, -1.f, 0.f), r = std::sqrt(1 - h * h);
  Vec3 p{middle.x + radii.x * r * std::sin(a), y, middle.z + radii.z * r * std::cos(a)};
  Vec3 out = r < 0.02f ? Vec3{0, -1, 0} : OutOfScalp(p);
  return p + out * lift;
}

Vec3 OutOfScalp(Vec3 p) {
  Vec3 d = p - middle;
  return Unit({d.x / (radii.x * radii.x), std::min(0.f, d.y) / (radii.y * radii.y), d.z / (radii.z * radii.z)});
}

// Swelling from the root, then running out into a point.
static float breadth(const Cut& cut, float t) {
  if (t < cut.bulge) return std::sqrt(std::min(1.f, t * 14 + 0.1f)) * Lerp(cut.root, 1.f, std::sin(Engine::pi / 2 * t / cut.bulge));
  float u = (t - cut.bulge) / (1 - cut.bulge);
  return Lerp(cut.tip, 1.f, std::pow(std::max(0.f, 1 - std::pow(u, 1.7f)), 0.85f));
}

Mesh Lock(const Way& way, const Cut& cut) {
  // Flat below, arched above; the edges look sideways.
  struct Corner {
    float across, up, normalAcross, normalUp;
  };
  static constexpr std::array<Corner, 6> ring{{{1, 0, 0.92f, 0.4f}, {0.6f, 0.74f, 0.5f, 0.87f}, {0, 1, 0, 1}, {-0.6f, 0.74f, -0.5f, 0.87f},
    {-1, 0, -0.92f, 0.4f}, {0, -0.4f, 0, -1}}};
  Mesh mesh;
  auto count = (uint32_t)way.at.size(), around = (uint32_t)ring.size();
  for (uint32_t i = 0; i < count; i++) {
    float t = (float)i / (count - 1);
    Vec3 along = Unit(way.at[std::min(i + 1, count - 1)] - way.at[i ? i - 1 : 0]);
    Vec3 broad = Unit(Cross(way.out[i], along)), out = Cross(along, broad);
    float half = cut.width / 2 * breadth(cut, t), deep = half * 2 * cut.thick + 0.4f;
    for (auto& corner : ring)
      mesh.points.push_back(
        {.at = way.at[i] + broad * (corner.across * half) + out * (corner.up * deep - corner.across * corner.across * half * half / 170),
          .normal = Unit(broad * corner.normalAcross + out * corner.normalUp),
          .paint = {cut.column + corner.across * 0.1f, Lerp(cut.from, cut.to, t)},
          .edge = Lerp(0.35f, 1.f, Smooth(0, 0.4f, t)) * Lerp(1.f, 0.5f, Smooth(0.6f, 1, t)),
          .grain = along});
  }
  for (uint32_t i = 0; i + 1 < count; i++)
    for (uint32_t k = 0; k < around; k++) {
      uint32_t a = i * around + k, b = i * around + (k + 1) % around, c = a + around, d = b + around;
      mesh.faces.push_back({a, b, c});
      mesh.faces.push_back({b, d, c});
    }
  return mesh;
}

// ---- colours

// From the roots down to the tips, with strands along the grain.
std::shared_ptr<const Art::Canvas> PaintStrands(const Art::Look& look) {
  static std::mutex guard;
  static std::map<std::pair<uint32_t, uint32_t>, std::shared_ptr<const Art::Canvas>> kept;
  std::lock_guard lock(guard);
  auto& picture = kept[{look.hair.Packed(), look.hairTip.Packed()}];
  if (picture) return picture;
  constexpr int width = 320, height = 256;
  Art::Canvas canvas(width, height);
  canvas.FillAll(Art::Brush::Down(0, height,
    {{0, Art::Tone(look.hair, -0.1f)}, {0.2f, look.hair}, {0.5f, Lerp(look.hair, look.hairTip, 0.15f)},
      {0.8f, Lerp(look.hair, look.hairTip, 0.7f)}, {1, look.hairTip}}));
  Chance chance{7};
  for (int i = 0; i < 110; i++) {
    float x = chance(0, width), top = chance(-120, 160), length = chance(80, 260), sway = chance(-5, 5);
    bool isDark = chance() < 0.6f;
    Color tone = isDark ? Art::Tone(look.hair, -0.32f) : Art::Tone(Lerp(look.hair, look.hairTip, 0.5f), 0.4f);
    canvas.Ink(Art::Curve({{x, top}, {x + sway, top + length / 2}, {x, top + length}}), chance(1, 4), tone.WithAlpha(chance(0.12f, 0.34f)));
  }
  return picture = std::make_shared<Art::Canvas>(std::move(canvas));
}

Material HairOf(const Art::Look& look) {
  return {.stuff = Stuff::Hair,
    .color = look.hair,
    .line = Lerp(Art::Tone(look.hair, -0.6f), Art::Rgb(0x5A2E50), 0.35f),
    .paint = PaintStrands(look)};
}

}
