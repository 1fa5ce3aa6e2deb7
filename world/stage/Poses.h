#pragma once
// What the little dancers strike on the beat: bodies as they are seen in space, under the same heads.
#include "world/form/Stances.h"

namespace World::Stage {

struct StagePose {
  const char* name;
  Form::Posture posture;
  const char* via;                             // shown for a moment on the way there
  float lean;  // degrees, of the whole body over her feet, to the right of the picture; much of it would push her skirt aside
  Art::Stance plays = Art::Stance::Puppet;       // whose instrument she has in her hands
  bool IsInBand() const { return plays != Art::Stance::Puppet; }
};
const std::vector<StagePose>& StagePoses();
const StagePose& StagePoseOf(std::string_view name);  // also of a mirrored one, "name~"

constexpr float units = 0.24f;  // of the skeletons for one of the drawing: a figure is some 210 high
constexpr float standing = 475;  // below the neck the ground lies there

Art::Pose PuppetPose(Art::Mood mood = Art::Mood::Smile);
Form::Bones BonesOf(const StagePose& pose, const Art::Look& look = {});

}
