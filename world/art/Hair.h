#pragma once
// Hair as a mass of locks, each with its own light, shade and line. They are listed in ../cast/hair.txt as seen from the front.
// Layers lie behind neck and shoulders (Back), stand out there in the light (Tail), fall beside the face and over the
// shoulders (Side), over the forehead (Fringe) and above it all (Loose). What stands first in the list lies lowest.
#include "Skull.h"

namespace World::Art {

class Hair {
public:
  Hair(Canvas& canvas, const Look& look, const Skull& skull, float fall);
  void PaintBehind();
  void PaintFront();
  std::vector<Points> OverFace() const;        // what throws a shadow on the face

private:
  struct Strand {
    Knots knots;
    float width, root, bulge, tip;
    HairLayer layer;
    HairKind kind;
  };
  Canvas& c;
  const Look& look;
  const Skull& skull;
  std::vector<Strand> strands;
  Color line, shade, deep, light;
  Vec2 place(const Strand& strand, Vec2 p) const;
  Points spineOf(const Strand& strand) const;
  static float halfAt(const Strand& strand, float t);
  Points crown(float from, float to) const;
  Points areaOf(const Strand& strand) const;
  void outlineLayer(HairLayer layer);
  void paintLayer(HairLayer layer);
  void paintStrand(const Strand& strand);
  void paintShine(const Strand& strand);
  void paintBraid(const Strand& strand);
  void paintCurl(const Strand& strand);
  void paintBun(const Strand& strand);
};

}
