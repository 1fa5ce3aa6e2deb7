#pragma once
// Sparks, petals, confetti: many small pictures that are thrown out and pass away. Every setting may be written while they
// fly; those of the start hold for the next ones.
//
//   <ParticleSystem rate="0" bursts="0: 40" lifetime="0.6,1.2" speed="200,420" spread="360" gravity="600" size="8,16"
//                   sizeOverLife="0: 1 | 1: 0" startColor="#ffd84a" otherColor="#ff6fb0" loop="false" sortingOrder="10"/>
#include "Callable.h"
#include "Keys.h"
#include "../core/Random.h"
#include "../scene/graphics/Canvas.h"

namespace Engine {

// Somewhere between the two, both included. As text "3" or "2,5".
struct MinMax {
  float min = 0, max = 0;
  MinMax() = default;
  MinMax(float both) : min(both), max(both) {}
  MinMax(float min, float max) : min(min), max(max) {}
  MinMax operator*(float factor) const { return {min * factor, max * factor}; }
  float Pick(Random& random) const { return min == max ? min : random.Range(min, max); }
  bool operator==(const MinMax&) const = default;
  static bool FromText(MinMax& value, std::string_view text);
  std::string ToText() const;
};

// Where they begin: in the middle, anywhere within the shape, or on the rim of the ellipse, flying away from its middle.
ENUMERATION(ParticleShape, int32_t, Point, Box, Ellipse, Rim)

class ParticleSystem : public Drawable {
  DECLARE_COMPONENT(ParticleSystem, Drawable)
public:
  FIELD(playOnEnable, bool) = true;
  FIELD(startDelay, float) = 0;
  FIELD(duration, float) = 5;                // of the emission; then it ends or begins anew
  FIELD(loop, bool) = true;
  FIELD(unscaled, bool) = false;
  FIELD(seed, int) = 0;                      // 0: another one each time
  FIELD(limit, int) = 1000;                  // at once
  FIELD(local, bool) = true;                 // they move along with the object

  FIELD(rate, MinMax) = 10;                  // per second
  FIELD(bursts, Keys);                       // moments and how many: "0: 30 | 0.5: 10"
  FIELD(shape, ParticleShape) = ParticleShape::Point;
  FIELD(shapeSize, Vec2);
  FIELD(direction, float) = 90;              // degrees: 0 to the right, 90 up
  FIELD(spread, float) = 30;                 // the whole fan
  FIELD(lifetime, MinMax) = 1;
  FIELD(speed, MinMax) = 100;
  FIELD(size, MinMax) = 16;
  FIELD(sizeFactor, float) = 1;              // of all that are there
  FIELD(rotation, MinMax) = 0;
  FIELD(startColor, Color);
  FIELD(otherColor, std::optional<Color>);   // then each has one between the two

  FIELD(gravity, float) = 0;                 // downwards, units per second and second
  FIELD(drag, float) = 0;                    // part of the speed lost per second
  FIELD(spin, MinMax) = 0;                   // degrees per second
  FIELD(sizeOverLife, Keys);                 // from 0, the beginning, to 1
  FIELD(colorOverLife, Keys);                // "0: #ffffff | 0.7: #ffffff | 1: #ffffff00"

  FIELD(texture, TextureRef);                // none: a soft round light
  FIELD(sheet, Vec2) = { 1, 1 };               // columns and rows of pictures in it, from the upper left
  FIELD(sheetAnimation, bool) = false;       // through all of them in a life; else each keeps one of them
  FIELD(material, MaterialRef);
  FIELD(additive, bool) = false;
  RECORD_END

  void Play();                               // emits, from the start when it was over
  void Pause();
  void Stop();                               // no new ones; those that fly end by themselves
  void Clear();                              // none at all
  void Restart() {
    Clear();
    Play();
  }
  void Emit(int count);
  void Advance(float seconds);               // as if so much time had passed
  bool IsPlaying() const { return emitting && !paused; }
  int Count() const { return static_cast<int>(particles.size()); }
  CALLABLE(Play)
  CALLABLE(Stop)
  CALLABLE(Restart)

  // Every one below the object.
  static void PlayAll(const Object& object);
  static void StopAll(const Object& object);

  void OnEnable() override;
  void OnAnimate() override;
  void OnDisable() override;
  void Draw(DrawList& list) override;

private:
  struct Particle {
    Vec2 position, velocity;
    float depth, age, life, size, rotation, spin;
    Color color;
    uint16_t picture;
  };
  void Step(float seconds);
  void EmitDuring(float seconds);
  std::vector<Particle> particles;
  Random random{1};
  float time = 0, owed = 0;                  // since the start of the emission, delay included; parts of a particle
  bool emitting = false, paused = false;
  int64_t born = 0;
};

}
