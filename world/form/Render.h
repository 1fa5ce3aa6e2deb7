#pragma once
// Draws bodies in space as an illustrator would: flat light and shade with a crisp edge between them, lines around everything.
#include "Mesh.h"
#include "world/art/Canvas.h"
#include <memory>

namespace World::Form {

// Flat takes no shade. Faces are lit as if their surface looked where Point::grain does.
enum class Stuff { Skin, Cloth, Silk, Hair, Metal, Flat, Face };

struct Material {
  Stuff stuff = Stuff::Cloth;
  Color color{1, 1, 1, 1};                     // thin cloth lets shine through what its alpha leaves
  Color shade{0, 0, 0, 0}, line{0, 0, 0, 0};   // left clear they follow from the colour
  Color tip, front;                            // of hair: see Point::tone
  std::shared_ptr<const Art::Canvas> paint;    // lies over the colour; see Point::paint
  // Paints that only when it is drawn, as finely as it will be seen: so many dots to a unit, and turned like that.
  std::function<std::shared_ptr<const Art::Canvas>(float dots, const Frame& view)> painter;
  float veil = 0;                              // above 0 it is only seen through hair before it, by this share, as brows are
  float lineWidth = 1;                         // 0: none
  bool isFine = false;                         // as fingers are: small figures have fainter lines there, and no marks
  float nearer = 0;                            // by so much it is drawn before what lies at the same place
  bool takesShadow = true, givesShadow = true;
};

struct Body {
  Mesh mesh;
  Material material;                           // of a colour without alpha it only hides what lies behind it
};
using Bodies = std::vector<Body>;
using Crowd = std::vector<const Body*>;        // whatever is drawn together

struct Camera {
  Vec3 target;
  Vec2 center;                                 // where the target is seen
  float scale = 1;                             // dots for a unit at the target
  float distance = 5200;                       // to the target: nearer ones stretch what comes towards the viewer
  float ink = 1;                               // factor on the width of lines
  float turn = 0, nod = 0, tilt = 0;           // around the target: above 0 she is seen from her left; from above; leaning
};

constexpr float littleInk = 1.5f;                // little figures have bold lines

struct Lamp {
  Vec3 from{-0.5f, -0.75f, 0.8f};              // where it stands, as seen in the picture
  Color air{1, 1, 1, 1};                       // on everything
  Color shade{0.80f, 0.74f, 0.92f, 1};         // what is left in the shade
  Color rim{1, 1, 1, 0.7f}, back{1, 1, 1, 0};  // along the edges: on the lamp's side, and on the other
};

// A picture of that size with nothing but them on it.
Art::Canvas Render(const Crowd& bodies, const Camera& camera, const Lamp& lamp, int width, int height);
// How many dots of it would show skin that belongs under clothes.
int CountBare(const Crowd& bodies, const Camera& camera, int width, int height);
// Of each person's face the share that lies behind somebody else; what is beyond the edge of the picture doesn't count.
std::vector<float> HiddenFaces(const std::vector<Crowd>& people, const Camera& camera, int width, int height);

}
