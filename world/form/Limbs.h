#pragma once
// People taken apart for those who are moved as puppets.
#include "Person.h"
#include <optional>

namespace World::Form {

enum class Limb { HairBehind, Leg, Skirt, Trunk, Arm, Shoulder, Head, Face };

class Puppet {
public:
  // Her head, when `pose` shows only that, or all below it.
  Puppet(const Art::Look& look, const Art::Pose& pose);
  // From the neck down only, however she stands.
  Puppet(const Art::Look& look, const Art::Pose& pose, const Bones& bones);
  // `side` is −1 for the left, 1 for the right. The pit of the neck stands at `neck`.
  Art::Canvas Paint(Limb limb, int side, int width, int height, Vec2 neck, float scale) const;

  // All of that; raised arms apart, to be laid over her head.
  std::pair<Art::Canvas, std::optional<Art::Canvas>> PaintPose(int width, int height, Vec2 neck, float scale) const;

private:
  struct Piece {
    Limb limb;
    int side;
    Body body;
  };
  Art::Pose pose;
  Bones bones;
  std::vector<Piece> pieces;
  Person body;                                 // in one piece
  void add(const Bodies& bodies, bool isCloth);
  void addHead(const Art::Look& look);
  std::pair<Limb, int> placeOf(const Mesh& mesh, bool isCloth) const;
};

}
