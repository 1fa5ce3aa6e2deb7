/*
 * Throws out small pictures, moves them and draws each as a quad. Play starts the emission;
 * OnAnimate then runs Step, which moves the flying particles, removes those past their life and
 * has EmitDuring work out how many new ones are due. Emit makes them and picks their start values,
 * which stay with the particle, while gravity, drag and the settings over life are read anew as it
 * flies. Stop ends only the emission, Clear drops the particles too.
 */
#include "ParticleSystem.h"
#include "../core/Clock.h"

namespace Engine {

bool MinMax::FromText(MinMax& value, std::string_view text) {
  Vec2 both;
  // A pair in the wrong order is refused, and value is then left as it was.
  if (!Vec2::FromText(both, text) || both.x > both.y) return false;
  value = {both.x, both.y};
  return true;
}
std::string MinMax::ToText() const { return Vec2{min, max}.ToText(); }

// ---- playing

// Room for as many as can fly at once, so that none is looked for while they do.
static size_t Room(const ParticleSystem& system) {
  // In a loop, bursts of earlier passes may still be flying. With rate 10, lifetime 1, duration 5
  // and a burst of 30, passes is 1.2, rounded up to 2, and the room is 10 + 60 + 2 = 72.
  float burst = 0, passes = system.loop ? 1 + system.lifetime.max / std::max(system.duration, 1 / 60.f) : 1;
  for (auto& key : system.bursts.All()) burst += key.numbers[0];
  return static_cast<size_t>(
    std::clamp(system.rate.max * system.lifetime.max + burst * std::ceil(passes) + 2, 0.f, static_cast<float>(system.limit)));
}

void ParticleSystem::Play() {
  paused = false;
  // While it still emits, Play only lifts the pause. Restart therefore clears first, which resets
  // emitting.
  if (emitting) return;
  particles.reserve(Room(*this));
  emitting = true;
  time = owed = 0;
  // OnAnimate skips this frame, so the time that passed before the start is not counted.
  born = Time::Frame();
  random.Seed(seed ? static_cast<uint64_t>(seed) : Random::Shared().Next());
}
void ParticleSystem::Pause() { paused = true; }
void ParticleSystem::Stop() { emitting = false; }
void ParticleSystem::Clear() {
  particles.clear();
  emitting = paused = false;
}

static void Each(const Object& object, void (ParticleSystem::*action)()) {
  for (auto component : object.Components())
    if (auto system = dynamic_cast<ParticleSystem*>(component)) (system->*action)();
  for (auto child : object.Children()) Each(*child, action);
}
void ParticleSystem::PlayAll(const Object& object) { Each(object, &ParticleSystem::Play); }
void ParticleSystem::StopAll(const Object& object) { Each(object, &ParticleSystem::Stop); }

void ParticleSystem::OnEnable() {
  Drawable::OnEnable();
  if (playOnEnable) Play();
}
void ParticleSystem::OnDisable() {
  Drawable::OnDisable();
  Clear();
}

void ParticleSystem::OnAnimate() {
  if (paused || born == Time::Frame() || (!emitting && particles.empty())) return;
  Step(unscaled ? Time::UnscaledDelta() : Time::Delta());
}

// Cut into short steps, so that drag and bursts come out much as in normal play: 0.08 seconds
// become two steps of 1/30 and a rest of about 0.013. A pause does not hold it back.
void ParticleSystem::Advance(float seconds) {
  constexpr float step = 1 / 30.f;
  for (; seconds > step; seconds -= step) Step(step);
  Step(seconds);
}

void ParticleSystem::Step(float seconds) {
  if (seconds <= 0) return;
  // Drag 2 over 0.1 seconds leaves 0.8 of the speed. Without the floor a long step would turn the
  // flight round.
  float slower = std::max(1 - drag * seconds, 0.f);
  for (auto& p : particles) {
    p.age += seconds;
    p.velocity.y -= gravity * seconds;
    p.velocity = p.velocity * slower;
    p.position += p.velocity * seconds;
    p.rotation += p.spin * seconds;
  }
  std::erase_if(particles, [](auto& p) { return p.age >= p.life; });
  // After the moving and removing, so new particles start at age 0 and find the places that have
  // just become free.
  if (emitting) EmitDuring(seconds);
}

void ParticleSystem::EmitDuring(float seconds) {
  // from and to count without the delay, while time includes it.
  float from = std::max(time - startDelay, 0.f);
  time += seconds;
  float to = time - startDelay;
  if (to <= 0) return;
  // A duration of 0 would otherwise never use up the step in the loop below.
  float span = std::max(duration, 1 / 60.f);
  while (true) {
    float until = std::min(to, span);
    // The start of the stretch counts and its end does not, so a burst on the border between two
    // steps fires once. One at or after the duration does not fire.
    for (auto& burst : bursts.All())
      if (burst.time >= from && burst.time < until) Emit(static_cast<int>(burst.numbers[0]));
    // Parts of a particle are carried over: at rate 10, steps of 0.016 add 0.16 each, so the
    // seventh reaches 1.12, emits one and keeps 0.12.
    owed += rate.Pick(random) * (until - from);
    int count = static_cast<int>(owed);
    owed -= static_cast<float>(count);
    Emit(count);
    if (to < span) return;
    if (!loop) {
      emitting = false;
      return;
    }
    // What is left of the step belongs to the next pass: with duration 5, a to of 5.02 goes on at
    // 0.02. time still contains the delay, so the delay is not waited for again.
    to -= span;
    time -= span;
    from = 0;
  }
}

void ParticleSystem::Emit(int count) {
  count = std::min(count, limit - Count());
  if (count <= 0) return;
  auto& at = Host().World();
  int pictures = std::max(static_cast<int>(sheet.x * sheet.y), 1);
  for (int i = 0; i < count; ++i) {
    Particle p{};
    float angle = (direction + (random.Value() - 0.5f) * spread) * (pi / 180);
    if (shape == ParticleShape::Box) p.position = shapeSize * Vec2{random.Value() - 0.5f, random.Value() - 0.5f};
    else if (shape != ParticleShape::Point) {
      // The root spreads them evenly over the area; without it they would crowd in the middle.
      float turn = random.Value() * 2 * pi, radius = shape == ParticleShape::Rim ? 1 : std::sqrt(random.Value());
      p.position = shapeSize * Vec2{std::cos(turn), std::sin(turn)} * (radius / 2);
      // On the rim, direction and spread give way to the angle outwards.
      if (shape == ParticleShape::Rim) angle = turn;
    }
    p.velocity = Vec2{std::cos(angle), std::sin(angle)} * speed.Pick(random);
    // Placed in the world once, at birth, so later moves of the object don't carry them along.
    // Draw then uses an empty placement.
    if (!local) {
      Vec3 place = at.Apply(Vec3(p.position));
      p.position = place;
      p.depth = place.z;
      p.velocity = at.ApplyDirection(Vec3(p.velocity));
    }
    // Draw divides the age by this, so it must not be 0.
    p.life = std::max(lifetime.Pick(random), 0.001f);
    p.size = size.Pick(random);
    p.rotation = rotation.Pick(random);
    p.spin = spin.Pick(random);
    p.color = otherColor ? Lerp(startColor, *otherColor, random.Value()) : startColor;
    p.picture = pictures > 1 ? static_cast<uint16_t>(random.Range(int64_t{0}, int64_t{pictures})) : 0;
    particles.push_back(p);
  }
}

// ---- drawing

static const Texture* SoftLight() {
  // Made at the first use and shared by the systems that have no texture.
  static const TextureRef made = [] {
    constexpr int side = 64;
    Picture picture(side, side, 4);
    for (int y = 0; y < side; ++y)
      for (int x = 0; x < side; ++x) {
        float dx = (x + 0.5f) / side * 2 - 1, dy = (y + 0.5f) / side * 2 - 1;
        float light = std::clamp(1 - std::sqrt(dx * dx + dy * dy), 0.f, 1.f);
        auto pixel = picture.At(x, y);
        pixel[0] = pixel[1] = pixel[2] = 255;
        // At light 0.5 this is 0.25 * 1.2 = 0.3, an alpha of 76; the second term brightens the
        // core until the cap of 1.
        pixel[3] = static_cast<uint8_t>(std::min(light * light * 1.2f + std::max(light - 0.55f, 0.f) * 2, 1.f) * 255);
      }
    return std::make_shared<Texture>(std::move(picture), "soft light");
  }();
  return made.get();
}

void ParticleSystem::Draw(DrawList& list) {
  if (particles.empty()) return;
  auto& host = Host().World();
  auto at = local ? host : Placement{};
  const Texture* picture = texture ? texture.get() : SoftLight();
  Vertex* v = list.At(sortingOrder, list.Camera().Depth(host.origin))
                .Quads({picture, material.get(), additive}, Surface::Picture, static_cast<uint32_t>(particles.size()));
  int columns = std::max(static_cast<int>(sheet.x), 1), rows = std::max(static_cast<int>(sheet.y), 1);
  float wide = 1.f / static_cast<float>(columns), high = 1.f / static_cast<float>(rows);
  // Without local the placement no longer scales the quads, so the object's width scale is brought
  // in here.
  float worldScale = local ? 1 : Vec2(host.x).Length();
  for (auto& p : particles) {
    float life = p.age / p.life, half = p.size * sizeFactor * worldScale / 2;
    if (!sizeOverLife.Empty()) half *= sizeOverLife.Sample(life);
    Color tint = p.color;
    // Fewer than three numbers are no colour and change nothing; with three, the alpha stays 1.
    if (float n[4] = {1, 1, 1, 1}; colorOverLife.Sample(life, n) >= 3) tint = tint * Color{n[0], n[1], n[2], n[3]};
    float angle = p.rotation * (pi / 180), c = std::cos(angle) * half, s = std::sin(angle) * half;
    Vec3 middle = at.Apply(Vec3(p.position, p.depth));
    Vec3 x = at.ApplyDirection({c, s}), y = at.ApplyDirection({-s, c});
    // With 4 by 2 pictures, half a life gives index 4: the first column of the second row, whose
    // top is at 0.5. The min keeps a rounded-up product within the sheet.
    int index = sheetAnimation ? std::min(static_cast<int>(life * static_cast<float>(columns * rows)), columns * rows - 1) : p.picture;
    float left = static_cast<float>(index % columns) * wide, top = 1 - static_cast<float>(index / columns) * high;
    uint32_t shade = tint.Packed();
    auto corner = [&](float sx, float sy) {
      Vec2 place{(sx + 1) / 2, (sy + 1) / 2};
      return Vertex{middle + x * sx + y * sy, {left + wide * place.x, top - high * (1 - place.y)}, shade, place, {0, 1024, 1024},
        Surface::Picture, additive, 0, 0};
    };
    *v++ = corner(-1, -1);
    *v++ = corner(-1, 1);
    *v++ = corner(1, 1);
    *v++ = corner(1, -1);
  }
}

}

DEFINE_COMPONENT(Engine::ParticleSystem)
