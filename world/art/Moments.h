#pragma once
// Pictures of a moment: she stands in the light of a place, with its air around her and something of it before her.
#include "Framing.h"
#include "world/form/Mesh.h"

namespace World::Form {
struct Person;
}

namespace World::Art {

struct Moment {
  const Framing& framing;
  Place place = Place::Stage;
  Color tint;
  uint64_t seed = 1;
  Pose pose;
  std::function<const Look&(int idol)> friends;
};
// As large as a card.
Canvas PaintMoment(const Look& look, const Moment& moment);
// Wind in her hair: degrees to the right, and to both sides, as it is seen by a camera that looks so.
void Blow(Form::Person& person, Vec2 wind, const Form::Frame& view = {});

}
