#pragma once
// People taken apart for those who are moved as puppets. The pit of the neck always stands at `neck`.
#include "Person.h"
#include <optional>

namespace World::Form {

class PuppetHead {
public:
  enum class Layer { Behind, Head, Face };       // hair that falls behind her body; all else; only what a mood changes
  PuppetHead(const Art::Look& look, const Art::Pose& pose);
  Art::Canvas Paint(Layer layer, int width, int height, Vec2 neck, float scale) const;

private:
  Art::Pose pose;
  Bones bones;
  Bodies behind, head;
};

// From the neck down, however she stands.
class PuppetBody {
public:
  PuppetBody(const Art::Look& look, const Art::Pose& pose, const Bones& bones);
  // Raised arms apart, to be laid over her head.
  std::pair<Art::Canvas, std::optional<Art::Canvas>> Paint(int width, int height, Vec2 neck, float scale) const;
  // What she has in her hands when she stands like that, as far as they don't hide it.
  Art::Canvas PaintHeld(Art::Stance stance, int width, int height, Vec2 neck, float scale) const;

private:
  const Art::Look& look;
  Art::Pose pose;
  Person body;
  int armOf(const Mesh& mesh) const;           // −1: none
};

}
