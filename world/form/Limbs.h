#pragma once
// People taken apart for those who are moved as puppets.
#include "Person.h"

namespace World::Form {

enum class Limb { HairBehind, Leg, Skirt, Trunk, Arm, Shoulder, Head, Face };

class Puppet {
public:
  Puppet(const Art::Look& look, const Art::Pose& pose);
  // `side` is −1 for the left, 1 for the right. The pit of the neck stands at `neck`.
  Art::Canvas Paint(Limb limb, int side, int width, int height, Vec2 neck, float scale) const;

private:
  struct Piece {
    Limb limb;
    int side;
    Body body;
  };
  Art::Pose pose;
  Bones bones;
  std::vector<Piece> pieces;
  void add(const Bodies& bodies, bool isCloth);
  std::pair<Limb, int> placeOf(const Mesh& mesh, bool isCloth) const;
};

}
