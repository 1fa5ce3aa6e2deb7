#include "Poses.h"
#include "Dance.h"

namespace World::Stage {

const std::vector<StagePose>& StagePoses() {
  static const std::vector<StagePose> poses = [] {
    struct Row {
      const char *name, *left, *right, *feet;
      float turn, nod;
      const char* via;
    };
    constexpr Row rows[]{{"rest", "down", "hip", "right", -10, 0, "rest"}, {"ready", "fist", "fist", "wide", 0, 4, "ready"},
      {"open", "open", "open", "both", 0, 0, "open"}, {"sky", "hip", "point", "left", -14, -4, "ready"},
      {"both", "high", "high", "wide", 0, -4, "open"}, {"jump", "high", "high", "air", 8, -4, "ready"},
      {"punch", "hip", "punch", "lungeR", -16, -3, "ready"}, {"peace", "hip", "peace", "left", -16, 0, "ready"},
      {"wave", "low", "wave", "kickL", -10, 0, "open"}, {"wave2", "low", "wave2", "left", -10, 0, "open"},
      {"clap", "clap", "clap", "right", 8, 2, "open"}, {"heart", "heart", "heart", "left", 0, 3, "ready"},
      {"give", "heart", "give", "left", -18, 0, "ready"}, {"aim", "hip", "aim", "right", -20, 0, "ready"},
      {"wings", "side", "side", "wide", 0, 0, "open"}, {"spread", "low", "high", "lungeL", 16, -2, "open"},
      {"kick", "side", "up", "kickR", 10, -2, "ready"}, {"run", "fist", "swing", "kneeR", 16, 3, "ready"},
      {"song", "side", "heart", "right", 14, -2, "open"}, {"halo", "low", "halo", "left", -8, 0, "open"}};
    std::vector<StagePose> all;
    for (auto& row : rows) all.push_back({row.name, MakePosture(row.left, row.right, row.feet, row.turn, row.nod), row.via});
    return all;
  }();
  return poses;
}

const StagePose& StagePoseOf(std::string_view name) {
  for (auto& pose : StagePoses())
    if (name == pose.name) return pose;
  throw std::runtime_error("nobody on the stage knows the pose " + std::string(name));
}

Art::Pose PuppetPose(Art::Mood mood) {
  Art::Pose pose;
  pose.small = true;
  pose.swing = 0;
  pose.stance = Art::Stance::Puppet;
  pose.head.mood = mood;
  return pose;
}

Form::Bones BonesOf(const StagePose& pose, const Art::Look& look) {
  // What arms say is read from afar, beside a large head.
  constexpr float longer = 1.38f;
  auto stands = PuppetPose();
  stands.reach = longer;
  auto posture = pose.posture;
  for (auto* arm : {&posture.left, &posture.right}) {
    // What is done before the chest must not cover the mouth.
    if (arm->on == Form::Reach::On::Chest && arm->at.y >= 0 && arm->at.x < 60) arm->at.y = std::max(arm->at.y, 128.f);
    if (arm->at.y >= 0 && arm->on != Form::Reach::On::Head) continue;
    bool isAtHead = arm->on == Form::Reach::On::Head;
    if (isAtHead) *arm = {Form::Reach::On::Chest, {arm->at.x + 40, arm->at.y - 130, 60}, arm->elbow, arm->fingers, arm->back, arm->hand};
    arm->at = {std::max(arm->at.x, 120.f) * 1.4f, arm->at.y * 2.2f, arm->at.z};
  }
  return Form::Stand(look, stands, posture, posture, 1, 1);
}

}
