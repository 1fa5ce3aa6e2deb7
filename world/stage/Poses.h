#pragma once
// What the little dancers strike on the beat: bodies as they are seen in space, under the same heads.
#include "world/form/Stances.h"

namespace World::Stage {

struct StagePose {
  const char* name;
  Form::Posture posture;
  const char* via;                             // shown for a moment on the way there
};
const std::vector<StagePose>& StagePoses();
const StagePose& StagePoseOf(std::string_view name);

Art::Pose PuppetPose(Art::Mood mood = Art::Mood::Smile);
Form::Bones BonesOf(const StagePose& pose, const Art::Look& look = {});

}
