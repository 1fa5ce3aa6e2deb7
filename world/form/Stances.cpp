#include "Stances.h"

#include <map>

namespace World::Form {

namespace Ways {

using enum Art::Hand;
using enum Reach::On;
using Art::Stance;

constexpr Reach hangs{Chest, {116, 296, 22}, {0.5f, 0, -1}, {0.1f, 1, 0.12f}, {1, -0.1f, 0.35f}, Relaxed};
constexpr Reach onHip{Trunk, {46, 218, 36}, {1, 0, -0.3f}, {-0.75f, 0.5f, 0.4f}, {0.4f, -0.1f, 0.9f}, Flat};
constexpr Step bears{14, -4, 10}, rests{42, 30, 26};
// Weight on the leg at the right or left of the picture: that hip rises, the shoulder above it sinks.
constexpr Sway toRight{12, -5, 4}, toLeft{-12, 5, -4};

// A stick held in the fist points to `stick`, on the side of the thumb.
constexpr Vec3 backOf(Vec3 stick, Vec3 fingers) {
  return {fingers.y * stick.z - fingers.z * stick.y, fingers.z * stick.x - fingers.x * stick.z, fingers.x * stick.y - fingers.y * stick.x};
}
constexpr Reach grips(Vec3 at, Vec3 elbow, Vec3 stick, Vec3 fingers, Reach::On on = Chest) {
  return {on, at, elbow, fingers, backOf(stick, fingers), Grip};
}

const std::map<Stance, Posture> postures{
  {Stance::Stand, {hangs, hangs}},
  {Stance::Puppet, {hangs, hangs}},
  {Stance::Wave, {hangs, {Chest, {152, -58, 44}, {0.7f, 1, -0.3f}, {0.16f, -1, 0}, {-0.1f, 0, -1}, Open}, bears, rests, toLeft, 0, 0, 5}},
  {Stance::Sing,
    {{Chest, {214, 34, 70}, {0.3f, 1, -0.5f}, {1, -0.5f, 0.3f}, {0.3f, 0.7f, -0.6f}, Open},
      grips({24, -10, 92}, {1, 0.5f, 0}, {-0.4f, -0.85f, -0.2f}, {-0.8f, 0.1f, 0.6f}), rests, bears, toRight, 0, 0, -5}},
  {Stance::Heart, {hangs, {Chest, {16, 64, 50}, {1, 0.7f, 0}, {-0.9f, -0.35f, 0.15f}, {0.15f, 0, 1}, Flat}, bears, rests, toLeft, 0, 0, 5}},
  {Stance::Point,
    {onHip, {Chest, {166, -176, 34}, {1, 0.3f, -0.4f}, {0.2f, -1, 0.05f}, {0.3f, 0, -1}, Point}, rests, bears, toRight, 0, 0, -4}},
  {Stance::Peace, {onHip, {Chest, {116, -50, 76}, {0.6f, 1, -0.2f}, {0.12f, -1, 0.05f}, {0, 0, -1}, Peace}, bears, rests, toLeft, 0, 0, 6}},
  {Stance::Sit,
    {{Chest, {44, 262, 76}, {1, 0.3f, -0.4f}, {-0.5f, 0.5f, 0.8f}, {0.2f, -1, 0.4f}, Flat},
      {Chest, {44, 262, 76}, {1, 0.3f, -0.4f}, {-0.5f, 0.5f, 0.8f}, {0.2f, -1, 0.4f}, Flat}}},
  {Stance::Hold, {onHip, grips({70, 74, 84}, {1, 0.8f, -0.2f}, {0.08f, -1, 0.1f}, {-0.6f, -0.1f, 0.8f}), bears, rests, toLeft, 0, 0, 5}},
  {Stance::Carry,
    {{Chest, {54, 146, 84}, {1, 0.6f, -0.3f}, {-0.45f, -0.2f, 0.85f}, {0.8f, 0.5f, 0.3f}, Flat},
      {Chest, {54, 146, 84}, {1, 0.6f, -0.3f}, {-0.45f, -0.2f, 0.85f}, {0.8f, 0.5f, 0.3f}, Flat}}},
  {Stance::Guitar,
    {grips({150, 66, 66}, {0.7f, 1, -0.2f}, {0.6f, -0.7f, -0.1f}, {0.4f, -0.4f, 0.8f}),
      {Chest, {36, 170, 66}, {1, 0.2f, -0.5f}, {-0.9f, 0.3f, 0.1f}, {0.1f, 0, 1}, Pinch}, {52, 0, 22}, {52, 0, 22}, {0, 0, -4}}},
  {Stance::Cheeks,
    {{Head, {86, 70, 52}, {0.8f, 1, 0.4f}, {-0.05f, -1, -0.15f}, {0.9f, 0.1f, 0.3f}, Flat},
      {Head, {86, 70, 52}, {0.8f, 1, 0.4f}, {-0.05f, -1, -0.15f}, {0.9f, 0.1f, 0.3f}, Flat}, {30, 0, -12}, {30, 0, -12}}},
  {Stance::Cheer,
    {{Chest, {164, -150, 30}, {1, 0.2f, -0.4f}, {0.2f, -1, 0}, {-0.1f, 0, -1}, Open},
      {Chest, {164, -150, 30}, {1, 0.2f, -0.4f}, {0.2f, -1, 0}, {-0.1f, 0, -1}, Open}, bears, {40, -150, 0, 110}, toLeft}},
  {Stance::Hair,
    {onHip, {Head, {116, 0, 20}, {1, -0.2f, 0}, {-0.5f, -0.7f, -0.4f}, {0.6f, -0.5f, 0.6f}, Relaxed}, rests, bears, toRight, 0, 0, -5}},
  // Their own ways to stand.
  {Stance::Skip,
    {{Chest, {178, 208, -30}, {0.6f, 0.2f, -1}, {0.8f, 0.5f, -0.1f}, {0.2f, -0.7f, 0.6f}, Open},
      {Chest, {162, -80, 60}, {0.8f, 1, -0.3f}, {0.2f, -1, 0.1f}, {-0.1f, 0, -1}, Open}, {12, 4, 4}, {46, -160, 0, 130}, {-12, 5, -6}, -8,
      3, 7}},
  {Stance::Captain,
    {onHip, {Head, {92, -22, 62}, {1, 0.1f, -0.1f}, {-0.75f, -0.65f, 0.1f}, {0.25f, -0.3f, 0.9f}, Flat}, {46, 0, 18}, {46, 10, 20},
      {6, -4, 4}, 8, 0, -5}},
  {Stance::Bashful,
    {{Chest, {20, 4, 84}, {0.7f, 1, -0.2f}, {-0.35f, -0.9f, -0.1f}, {0.5f, -0.1f, 0.85f}, Fist},
      {Chest, {20, 4, 84}, {0.7f, 1, -0.2f}, {-0.35f, -0.9f, -0.1f}, {0.5f, -0.1f, 0.85f}, Fist}, {30, 0, -16}, {34, 14, -22}, {4, -2, 2},
      4, 0, -8}},
  {Stance::Notes,
    {{Chest, {6, 150, 74}, {1, 0.5f, -0.3f}, {-0.95f, -0.1f, 0.1f}, {0.1f, 0.3f, 0.9f}, Flat},
      {Chest, {-4, 108, 78}, {1, 0.7f, -0.3f}, {-0.9f, -0.3f, 0.1f}, {0.15f, 0, 1}, Flat}, {20, 0, 4}, {22, 6, 6}, {}, 0, 0, 4}},
  {Stance::Poise,
    {{Chest, {-52, 146, 56}, {1, 0.4f, -0.2f}, {-1, 0, -0.05f}, {0.1f, -0.5f, 0.85f}, Relaxed},
      {Chest, {48, -20, 80}, {0.5f, 1, 0.1f}, {-0.35f, -0.9f, -0.1f}, {0.8f, -0.1f, 0.55f}, Relaxed}, {4, -4, 8}, {0, 34, 14}, {-12, 5, -4},
      -10, 0, 5}},
  {Stance::Pocket,
    {{Trunk, {70, 262, 20}, {1, 0.1f, -0.4f}, {-0.3f, 1, 0.2f}, {0.9f, 0, 0.4f}, Hidden},
      {Head, {64, 40, -86}, {1, -0.2f, 0.2f}, {-0.8f, -0.1f, -0.3f}, {0, 0, -1}, Flat}, {20, 0, 14}, {60, 20, 30}, {-14, 6, -6}, 6, -2, 8}},
  {Stance::Fight,
    {{Chest, {96, 40, 90}, {1, 0.9f, -0.3f}, {-0.2f, -1, 0.2f}, {0.6f, 0, 0.8f}, Fist},
      {Chest, {150, -160, 30}, {1, 0.2f, -0.3f}, {0.05f, -1, 0.05f}, {0.5f, 0, -0.9f}, Fist}, {84, 20, 30}, {78, -10, 30}, {-4, 3, -7}, -8,
      0, -5}},
  {Stance::Still,
    {{Trunk, {-4, 236, 58}, {1, 0.1f, -0.4f}, {-0.75f, 0.6f, 0.1f}, {0.15f, 0.1f, 1}, Flat},
      {Trunk, {2, 232, 66}, {1, 0.1f, -0.4f}, {-0.8f, 0.55f, 0.1f}, {0.15f, 0.1f, 1}, Flat}, {18, 0, 0}, {18, 0, 0}}},
  {Stance::Curtsy,
    {{Chest, {140, 270, 40}, {0.8f, 0.1f, -0.8f}, {0.25f, 1, 0.2f}, {0.8f, -0.3f, 0.5f}, Pinch},
      {Chest, {140, 270, 40}, {0.8f, 0.1f, -0.8f}, {0.25f, 1, 0.2f}, {0.8f, -0.3f, 0.5f}, Pinch}, {12, 20, 14}, {6, -50, 30}, {0, 0, 3}, 5,
      4, -6}},
  {Stance::Proud,
    {onHip, {Head, {74, 84, 74}, {1, 0.7f, 0}, {-0.7f, -0.7f, 0.1f}, {-0.3f, 0.4f, -0.8f}, Relaxed}, {6, 0, 8}, {14, 40, 20}, toRight, -10,
      -4, 7}},
  {Stance::Snack,
    {{Chest, {24, -22, 92}, {0.7f, 1, -0.1f}, {-0.6f, -0.6f, 0.1f}, {0.5f, -0.2f, 0.85f}, Pinch},
      {Head, {86, 66, 50}, {0.8f, 1, 0.3f}, {-0.1f, -1, -0.1f}, {0.9f, 0.1f, 0.3f}, Flat}, {28, 0, -12}, {30, 0, -14}, {-5, 2, -2}, 0, 0,
      9}},
  {Stance::Drowsy,
    {hangs, {Head, {62, 14, 84}, {1, 0.5f, -0.1f}, {-0.8f, -0.5f, 0}, {0.2f, -0.3f, 0.9f}, Fist}, {26, 0, 6}, {30, 10, -10}, {5, -3, 6}, 4,
      4, 11}},
  // For pictures of a moment.
  {Stance::Jump,
    {{Chest, {190, -66, 30}, {1, 0.4f, -0.4f}, {0.6f, -0.8f, 0.1f}, {0, 0, -1}, Open},
      {Chest, {150, -176, 40}, {1, 0.2f, -0.3f}, {0.1f, -1, 0}, {-0.1f, 0, -1}, Open}, {30, -170, 0, 240}, {50, -100, 0, 70}, {6, 4, -6}, 6,
      0, -5}},
  {Stance::Run,
    {{Chest, {150, 176, -60}, {0.5f, 0, -1}, {0.4f, 0.6f, 0.6f}, {1, -0.2f, 0}, Fist},
      {Chest, {80, 36, 100}, {0.9f, 0.8f, -0.4f}, {-0.35f, -0.8f, 0.4f}, {0.9f, 0, 0.3f}, Fist}, {16, 90, 0, 130}, {40, -190, 0, 120},
      {6, 3, -6}, -10, 4, -4}},
  {Stance::Ledge,
    {{Trunk, {112, 286, 0}, {0.5f, 0, -1}, {0.25f, 0.4f, 0.9f}, {0.2f, -1, 0.2f}, Flat},
      {Trunk, {112, 286, 0}, {0.5f, 0, -1}, {0.25f, 0.4f, 0.9f}, {0.2f, -1, 0.2f}, Flat}, {20, 250, 0, 290}, {38, 280, 0, 304}, {0, 0, -3},
      4, -4, 6, true}},
  {Stance::Umbrella, {hangs, grips({62, 62, 84}, {1, 1, -0.2f}, {0.12f, -1, -0.1f}, {-0.6f, -0.1f, 0.8f}), bears, rests, toLeft, -6, 0, 6}},
  {Stance::Reach,
    {hangs, {Chest, {92, 22, 214}, {0.8f, 1, 0}, {0, -0.35f, 1}, {0.2f, -1, -0.4f}, Relaxed}, bears, rests, {-12, 5, -7}, -12, 2, 5}},
  {Stance::Lean,
    {{Chest, {30, 206, 110}, {1, 0.2f, -0.2f}, {-0.9f, 0.1f, 0.3f}, {0.1f, -0.9f, 0.4f}, Flat},
      {Chest, {26, 198, 122}, {1, 0.2f, -0.2f}, {-0.9f, 0.1f, 0.3f}, {0.1f, -0.9f, 0.4f}, Flat}, bears, rests, {8, -4, 4}, 0, 10, 9}},
  {Stance::Lying,
    {{Head, {150, -20, 0}, {1, 0, -0.2f}, {-0.2f, -1, 0}, {0, 0, -1}, Relaxed},
      {Chest, {16, 64, 50}, {1, 0.7f, 0}, {-0.9f, -0.35f, 0.15f}, {0.15f, 0, 1}, Relaxed}, {14, 0, -10}, {30, 30, 10, 40}, {12, 5, -5}, 0,
      0, -4}},
  {Stance::Pane,
    {{Chest, {20, 76, 66}, {1, 0.9f, -0.2f}, {-0.5f, -0.8f, 0.1f}, {0.4f, -0.1f, 0.9f}, Fist},
      {Chest, {126, -30, 150}, {0.8f, 1, -0.2f}, {0.1f, -1, 0.06f}, {0, 0, -1}, Open}, bears, rests, toLeft, -6, 0, 4}},
  {Stance::Write,
    {{Chest, {40, 206, 96}, {1, 0.2f, -0.2f}, {-0.9f, 0.1f, 0.3f}, {0.1f, -0.9f, 0.4f}, Flat},
      {Chest, {66, 150, 130}, {1, 0.5f, -0.2f}, {-0.5f, 0.4f, 0.8f}, {0.7f, -0.6f, 0.3f}, Pinch}, bears, rests, toLeft, -4, 6, 5}},
  {Stance::Ribbon,
    {{Head, {104, -120, 0}, {1, -0.2f, 0.2f}, {-0.5f, -0.8f, 0}, {0.5f, -0.3f, 0.8f}, Pinch},
      {Head, {104, -120, 0}, {1, -0.2f, 0.2f}, {-0.5f, -0.8f, 0}, {0.5f, -0.3f, 0.8f}, Pinch}, bears, rests, {-6, 3, -3}, 0, 0, 5}},
};

}

const Posture& PostureOf(Art::Stance stance) { return Ways::postures.at(stance); }

}
