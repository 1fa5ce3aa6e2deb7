/*
 * Holds the table of poses the dancers and the band can take, and turns one into bones for
 * drawing. The table is built at the first call and then stays, so references from `StagePoseOf`
 * remain good. A pose is found by name, and `BonesOf` makes its arms larger than life before the
 * figure is stood up.
 */
#include "Poses.h"
#include "Dance.h"

namespace World::Stage {

const std::vector<StagePose>& StagePoses() {
  static const std::vector<StagePose> poses = [] {
    struct Row {
      const char *name, *left, *right, *feet;
      float turn, nod, lean;
      const char* via;
    };
    constexpr Row rows[]{{"rest", "down", "hip", "right", -10, 0, -0.6f, "rest"}, {"ready", "fist", "fist", "wide", 0, 4, 0, "ready"},
      {"sky", "hip", "point", "right", -14, -4, -2.1f, "ready"}, {"both", "high", "high", "wide", 0, -4, 0, "ready"},
      {"jump", "high", "high", "hop", 8, -4, 2.1f, "ready"}, {"punch", "hip", "punch", "lungeR", -16, -3, 1.5f, "ready"},
      {"peace", "hip", "peace", "left", -16, 0, -2.1f, "ready"}, {"wave", "low", "wave", "kickL", -10, 0, 2.7f, "ready"},
      {"clap", "clap", "clap", "right", 8, 2, 1.2f, "ready"}, {"heart", "heart", "heart", "left", 0, 3, -1.8f, "ready"},
      {"spread", "low", "high", "lungeL", 16, -2, 2.4f, "ready"}, {"kick", "side", "up", "kickR", 10, -2, -2.4f, "ready"},
      {"run", "fist", "swing", "trotR", 16, 3, 1.5f, "ready"}, {"song", "side", "heart", "right", 14, -2, -1.8f, "ready"},
      {"lean", "hip", "side", "leanR", -10, 0, 3.9f, "ready"}, {"star", "low", "up", "sideL", -8, -4, 1.8f, "ready"}};
    std::vector<StagePose> all;
    // The three names of a row are looked up by `MakePosture`; `via` is the name of another pose
    // in this table, or of the row itself.
    for (auto& row : rows) all.push_back({row.name, MakePosture(row.left, row.right, row.feet, row.turn, row.nod), row.via, row.lean});
    // Of a band: how far each hand is from where that stance has it, or what it does instead.
    struct Player {
      const char* name;
      Art::Stance plays;
      Engine::Vec3 left, right;
      const char *freeLeft = "", *freeRight = "";
    };
    using enum Art::Stance;
    constexpr Player players[]{{"strum", Guitar, {}, {0, -12, 0}}, {"strum2", Guitar, {}, {0, 14, 0}},
      {"rock", Guitar, {}, {}, "", "punch"}, {"keys", Keys, {0, -30, 0}, {}}, {"keys2", Keys, {}, {0, -30, 0}},
      {"drum", Drum, {0, -70, 0}, {}}, {"drum2", Drum, {}, {0, -70, 0}}, {"voice", Croon, {}, {-8, -12, 0}, "low"},
      {"call", Croon, {}, {-8, -12, 0}, "high"}};
    for (auto& player : players) {
      auto posture = Form::PostureOf(player.plays);
      // First the shift from where the stance has the hand, then, if a free name is given, the
      // whole arm is replaced and the shift no longer counts. The other names passed along are
      // only needed for the call; one arm is taken from the result.
      posture.left.at += player.left;
      posture.right.at += player.right;
      if (*player.freeLeft) posture.left = MakePosture(player.freeLeft, "down", "both", 0, 0).left;
      if (*player.freeRight) posture.right = MakePosture("down", player.freeRight, "both", 0, 0).right;
      all.push_back({player.name, posture, player.name, 0, player.plays});
    }
    return all;
  }();
  return poses;
}

const StagePose& StagePoseOf(std::string_view name) {
  // "step" and "step~" are the same entry; the side is left to the caller.
  if (name.ends_with('~')) name.remove_suffix(1);
  for (auto& pose : StagePoses())
    if (name == pose.name) return pose;
  throw std::runtime_error("nobody on the stage knows the pose " + std::string(name));
}

Art::Pose PuppetPose(Art::Mood mood) {
  Art::Pose pose;
  pose.small = true;
  pose.print = 0.2f;
  pose.stance = Art::Stance::Puppet;
  pose.head.mood = mood;
  return pose;
}

Form::Bones BonesOf(const StagePose& pose, const Art::Look& look) {
  // What arms say is read from afar, beside a large head.
  constexpr float longer = 1.5f;
  auto stands = PuppetPose();
  stands.reach = pose.IsInBand() ? 1 : longer;
  // Hands on an instrument must stay on it, so the band keeps its normal reach and skips the
  // changes below.
  if (pose.IsInBand()) return Form::Stand(look, stands, pose.posture, pose.posture, 1, 1);
  // A copy, as the table is shared.
  auto posture = pose.posture;
  for (auto* arm : {&posture.left, &posture.right}) {
    // What is done before the chest must not cover the mouth.
    if (arm->on == Form::Reach::On::Chest && arm->at.y >= 0 && arm->at.x < 60) arm->at.y = std::max(arm->at.y, 128.f);
    // Raised hands have a negative y. Those that are neither raised nor placed from the head are
    // done here.
    if (arm->at.y >= 0 && arm->on != Form::Reach::On::Head) continue;
    bool isAtHead = arm->on == Form::Reach::On::Head;
    // Places the hand from the chest instead of the head: {60, 20} becomes {100, -110, 60}. The
    // next step then takes it out to 174 and up to -220, clear of the large head.
    if (isAtHead) *arm = {Form::Reach::On::Chest, {arm->at.x + 40, arm->at.y - 130, 60}, arm->elbow, arm->fingers, arm->back, arm->hand};
    arm->at = {std::max(arm->at.x, 150.f) * 1.16f, arm->at.y * 2, arm->at.z};
  }
  return Form::Stand(look, stands, posture, posture, 1, 1);
}

}
