#pragma once
// Rooms in space: surfaces in centimetres, lit by sun, windows and lamps, seen through a lens that keeps upright lines upright.
// x runs right, y up from the floor, z away from the viewer.
#include "Canvas.h"
#include "engine/core/Random.h"
#include "world/form/Mesh.h"
#include <memory>

namespace World::Art {

using Engine::Vec3;
using Picture = std::shared_ptr<const Canvas>;

enum class Grain { Smooth, Planks, Wood, Bricks, Tiles, Cloth };

struct Stuff {
  Color color{1, 1, 1, 1};
  Grain grain = Grain::Smooth;
  float gloss = 0;                             // how much of the room is seen in it, if it lies in one of the mirrors
  float glow = 0;                              // light of its own; 1 is white paper in full light
  float thin = 0;                              // how much light comes through from behind: curtains, leaves, shades of lamps
  Picture paint = nullptr;                     // instead of the colour; a quad's first corner is its upper left one
  bool givesShadow = true;
};

class Space {
public:
  struct Eye {
    Vec3 at{0, 130, 0};
    float turn = 0, nod = 0;                   // to the right, down
    float lens = 1000;                         // dots for a thing as large as it is far
    Vec2 middle;                               // where it looks in the picture: y is the horizon, as long as it does not nod
  };
  struct Bulb {
    Vec3 at;
    Color color;
    float strength, reach;                     // half as bright at that distance
    Vec3 way{0, 0, 0};                         // windows shine to one side only
  };
  struct Mirror {
    Vec3 normal{0, 1, 0};
    float at = 0;
    float blur = 3;                            // in dots
  };

  explicit Space(const Eye& eye) : eye(eye) {}
  // What is added next stands there, turned clockwise as seen from above.
  void Stand(Vec3 at = {}, float turn = 0, float size = 1);
  void Add(const Form::Mesh& mesh, const Stuff& stuff);
  void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, const Stuff& stuff);
  void Box(Vec3 low, Vec3 high, const Stuff& stuff);
  // Turned on a lathe: pairs of radius and height.
  void Round(Vec3 foot, const std::vector<Vec2>& profile, const Stuff& stuff, int sides = 20);
  void Ball(Vec3 middle, float radius, const Stuff& stuff, int sides = 20);
  void Rod(Vec3 from, Vec3 to, float radius, const Stuff& stuff, int sides = 8);
  void Hoop(Vec3 middle, Vec2 radii, float from, float to, float thick, const Stuff& stuff);     // in degrees, from the right upwards
  // A flat shape that faces the viewer, with a rim; its points lie around `middle`, y downwards as on paper.
  void Plate(const Points& area, Vec3 middle, float thick, const Stuff& face, const Stuff& rim);
  void Leaves(Engine::Random& dice, Vec3 middle, Vec3 radii, int count, float size, const Stuff& stuff);
  void Blossoms(Engine::Random& dice, Vec3 middle, Vec3 radii, int count, float size, const Stuff& stuff);

  Vec2 Seen(Vec3 at) const;                    // in the picture
  float Size(Vec3 at) const;                   // of a centimetre there
  void Draw(Canvas& c) const;

  std::vector<Bulb> bulbs;
  std::vector<Mirror> mirrors{{}};
  Vec3 sun{0, 0, 0};                           // where it stands, from the room
  Color sunlight{1, 0.88f, 0.68f, 1};
  float sunStrength = 0;
  Color above{0.80f, 0.84f, 1, 1}, below{0.9f, 0.78f, 0.72f, 1};               // what comes from everywhere
  float ambient = 0.45f;
  Color air{0.8f, 0.85f, 1, 1};                // between near and far
  float haze = 0;                              // share of it ten metres away
  Color behind{0.8f, 0.9f, 1, 1};              // where nothing stands; without alpha what was painted before stays there

private:
  struct Face {
    std::array<Form::Point, 3> corners;
    uint32_t stuff, body;
    bool isFlat;
  };
  friend class Painter;
  Eye eye;
  std::vector<Face> faces;
  std::vector<Stuff> stuffs;
  Form::Frame frame;
  uint32_t bodies = 0;
  Vec3 turned(Vec3 v) const;                   // as the eye sees it
};

}
