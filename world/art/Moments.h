#pragma once
// Pictures of a moment: she stands in the light of a place, with its air around her and something of it before her.
#include "Framing.h"
#include "Light.h"
#include "world/form/Render.h"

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
// The light of a place, but for what a framing says of it; and as it falls on people.
Light LightIn(const Framing& framing, Place place, Color tint);
Form::Lamp LampFor(const Framing& framing, const Light& light);
// As large as a card.
Canvas PaintMoment(const Look& look, const Moment& moment);
// She, held and seen as a framing says.
Form::Person Framed(const Look& look, Pose pose, const Framing& framing);
// Whoever is nearly as large as she stands so near that they may touch; on cards the others are painted apart, each by her own camera.
bool IsBeside(const Friend& one, const Framing& framing);
// A friend in the space where that one shows her. She wears what `pose` says. `isApart`: and looks as if she were painted apart.
Form::Person Beside(
  const Form::Person& her, const Framing& framing, const Friend& one, const Look& look, const Pose& pose, bool isApart = false);
Form::Camera CameraOf(const Framing& framing, const Form::Person& person);
// Away from the lamp people fall back into the shade of the place, but for their faces; what is bright behind them shines around
// their edges, and a lamp behind them draws a seam of light along its side.
void StandIn(
  Canvas& figure, const Canvas& behind, Engine::Vec3 lamp, Vec2 face, const Light& light, const std::vector<Friend>& friends = {});
// Wind in her hair: degrees to the right, and to both sides, as it is seen by a camera that looks so.
void Blow(Form::Person& person, Vec2 wind, const Form::Frame& view = {});

}
