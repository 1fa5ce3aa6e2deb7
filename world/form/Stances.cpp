/*
 * Holds the poses a figure can take as a table of plain numbers, and the few operations that
 * change one. A pose is looked up by its stance and comes back as a reference into the constant
 * table, so whoever wants to change it works on a copy. Such a copy can be turned into its mirror
 * image, have an arm fitted to a thing that is held or carried, or be blended with another pose.
 * Nothing here touches bones or meshes, and apart from the table, which stays as it is once built,
 * no state is kept between calls.
 */
#include "Stances.h"

#include "Hands.h"
#include <map>

namespace World::Form {

namespace Ways {

using enum Art::Hand;
using enum Reach::On;
using Art::Stance;

// The values of a Reach are what its place is given on, the place of the hand, where the elbow
// points, where the fingers point, where the back of the hand faces, and the shape of the hand. In
// all of them x counts outwards from the middle of the body, y downwards and z towards the viewer.
// That is why one Reach serves either arm: this one hangs at 108 to the left for one and at 108 to
// the right for the other. A negative x reaches across the middle.
constexpr Reach hangs{Trunk, {108, 288, 40}, {0.6f, 0.1f, -0.9f}, {0.1f, 1, 0.3f}, {0.95f, -0.1f, 0.4f}, Relaxed};
constexpr Reach perky{Trunk, {134, 262, 30}, {0.7f, 0.2f, -0.8f}, {0.72f, 0.68f, 0.2f}, {0.6f, -0.7f, 0.4f}, Relaxed};
// Given on the chest and not on the trunk as `hangs` is. The elbow points straight back with
// nothing up or down in it, and the fingers go down with hardly any slant.
constexpr Reach straight{Chest, {112, 316, 18}, {0.5f, 0, -1}, {0.1f, 1, 0.12f}, {1, -0.1f, 0.35f}, Relaxed};
// The elbow goes out and back in nearly equal parts (0.9 and -1) while the fingers turn inwards
// and down, so a gap stays open between arm and waist.
constexpr Reach onHip{Trunk, {60, 202, 18}, {0.9f, 0, -1}, {-0.55f, 0.7f, 0.42f}, {0.75f, 0.25f, 0.6f}, Fist};
// Below the elbow of the other arm, which rests in it.
constexpr Reach bearsElbow{Chest, {-48, 142, 62}, {1, 0.5f, -0.2f}, {-0.8f, -0.35f, -0.5f}, {-0.35f, 0.5f, 0.8f}, Cup};
// A Step is x outwards, z to the front, then turn, lift and knee. `bears` gives just the first
// three and leaves lift and knee at their defaults; `rests` stands further out and to the front
// (40 and 20), with its foot a little lifted.
constexpr Step bears{10, -4, 8}, rests{40, 20, 12, 6, 1};
// Other ways for the free leg: up behind her, straight to the side, before the other one; both knees together.
constexpr Step kicks{62, -130, 0, 120, 0}, juts{76, 30, 34, 0, -0.2f}, crosses{-36, 44, 20, 0, 0}, meek{36, 4, -16, 8, 1.2f};
// Weight on the leg at the right or left of the picture: that hip rises, the shoulder above it sinks.
constexpr Sway toRight{21, -9, 9, -5}, toLeft{-21, 9, -9, 5};

// A stick held in the fist points to `stick`, on the side of the thumb.
constexpr Vec3 backOf(Vec3 stick, Vec3 fingers) {
  // This is the cross product of fingers and stick, in that order: it stands at a right angle to
  // both, and swapping the two would turn the palm to where the back should be. It isn't brought
  // to length 1, and fingers that run along the stick would give zero, so the two must differ in
  // direction. It has to be worked out in the outward coordinates of a Reach, before a side is
  // chosen, as the cross product of two mirrored vectors faces opposite to the mirrored one.
  return {fingers.y * stick.z - fingers.z * stick.y, fingers.z * stick.x - fingers.x * stick.z, fingers.x * stick.y - fingers.y * stick.x};
}
// The stick comes before the fingers here, while a Reach wants the fingers and then the back. With
// the stick at {0.08, -1, 0.1} and the fingers as in `around`, the back becomes about {0.89, 0.04,
// -0.34}: it faces outwards and a little away from the viewer.
constexpr Reach grips(Vec3 at, Vec3 elbow, Vec3 stick, Vec3 fingers) { return {Chest, at, elbow, fingers, backOf(stick, fingers), Grip}; }
// Seen from in front the fingers come around what they hold, and the thumb meets them on its other side.
constexpr Vec3 around{0.35f, -0.1f, 0.9f};

// Each entry gives the arm and then the foot at the left and right of the picture in pairs: left
// arm, right arm, left foot, right foot; then the sway and the angles of body and head. In Wave
// the first foot bears the weight and the sway is `toLeft`, in Sing it is the second with
// `toRight`. What an entry leaves out at its end keeps its default. The values go by position, so
// a new member in the middle of Posture, Reach, Step or Sway would shift the numbers of every
// entry behind it.
const std::map<Stance, Posture> postures{
  {Stance::Stand, {hangs, hangs}},
  {Stance::Puppet, {straight, straight}},
  {Stance::Wave,
    {hangs, {Chest, {172, -34, 62}, {0.3f, 1, -0.2f}, {0.14f, -1, 0.06f}, {0.05f, 0.1f, -1}, Open}, bears, rests, toLeft, -24, 0, 6}},
  {Stance::Sing,
    {{Chest, {236, 40, 66}, {0.3f, 1, -0.5f}, {1, -0.5f, 0.3f}, {0.3f, 0.7f, -0.6f}, Open},
      grips({44, 38, 100}, {0.8f, 1, -0.3f}, {-0.5f, -0.8f, -0.2f}, {0.5f, -0.2f, 0.8f}), rests, bears, toRight, 12, 0, -5}},
  // For whoever stands before her.
  {Stance::Croon,
    {{Chest, {25, 78, 84}, {0.8f, 1, -0.3f}, {-0.8f, -0.6f, 0}, {0.2f, -0.2f, 1}, Flat},
      grips({48, 32, 100}, {0.8f, 1, -0.3f}, {-0.4f, -0.85f, -0.15f}, {0.5f, -0.2f, 0.8f}), rests, bears, toRight, 14, 0, -5}},
  {Stance::Heart,
    {perky, {Chest, {20, 62, 66}, {0.7f, 1, -0.3f}, {-0.85f, -0.5f, 0}, {0.2f, -0.2f, 1}, Flat}, bears, crosses, toLeft, -26, 0, 5}},
  {Stance::Point,
    {onHip, {Chest, {160, -240, 44}, {1, 0.5f, -0.2f}, {0.12f, -1, 0.05f}, {0.3f, 0, -1}, Point}, juts, bears, toRight, 20, 0, -4}},
  {Stance::Peace,
    {onHip, {Chest, {150, -38, 72}, {0.35f, 1, -0.15f}, {-0.1f, -1, 0.05f}, {0.1f, 0, -1}, Peace}, bears, rests, toLeft, -26, 0, 6}},
  {Stance::Hold, {onHip, grips({92, 62, 98}, {0.2f, 1, -0.4f}, {0.08f, -1, 0.1f}, around), bears, rests, toLeft, -22, 0, 5}},
  {Stance::Carry,
    {{Chest, {62, 142, 82}, {0.8f, 0.8f, -0.6f}, {-0.3f, -0.15f, 0.95f}, {0.9f, 0.4f, 0.2f}, Flat},
      {Chest, {62, 142, 82}, {0.8f, 0.8f, -0.6f}, {-0.3f, -0.15f, 0.95f}, {0.9f, 0.4f, 0.2f}, Flat}, bears, rests, {-6, 3, -2}, -8, 0, 4}},
  {Stance::Guitar,
    {grips({126, 52, 72}, {0.5f, 1, -0.2f}, {0.77f, -0.62f, 0}, {0.3f, 0.3f, 0.8f}),
      {Chest, {30, 168, 88}, {1, 0.2f, -0.5f}, {-0.7f, 0.5f, 0.3f}, {0.2f, -0.3f, 0.9f}, Pen}, {62, 10, 26, 0, 0}, {66, -6, 24, 0, 0},
      {6, -3, 3}, -12, 0, -6}},
  {Stance::Cheeks,
    {{Head, {74, 124, 86}, {0.7f, 1, 0.2f}, {0.36f, -1, -0.1f}, {0.7f, 0.3f, 0.7f}, Flat},
      {Head, {74, 124, 86}, {0.7f, 1, 0.2f}, {0.36f, -1, -0.1f}, {0.7f, 0.3f, 0.7f}, Flat}, meek, meek, {-12, 4, -4, 2, 4}}},
  {Stance::Cheer,
    {{Chest, {232, -204, 30}, {1, 0.3f, -0.4f}, {0.35f, -1, 0}, {-0.1f, 0, -1}, Open},
      {Chest, {160, -262, 30}, {1, 0.3f, -0.4f}, {0.1f, -1, 0}, {-0.1f, 0, -1}, Open}, bears, {40, -150, 0, 110}, toLeft, -14}},
  {Stance::Hair,
    {hangs, {Chest, {36, 30, 104}, {0.6f, 1, -0.1f}, {-0.5f, -0.85f, 0}, {0.35f, -0.2f, 0.9f}, Pinch}, rests, bears, toRight, 22, 3, -7}},
  {Stance::Ease, {onHip, hangs, juts, bears, toRight, 24, 0, -4}},
  // Their own ways to stand.
  {Stance::Skip,
    {{Chest, {214, 160, 0}, {0.5f, 0.5f, -1}, {0.85f, 0.4f, 0.1f}, {0.2f, -0.7f, 0.6f}, Relaxed},
      {Chest, {192, -24, 80}, {0.25f, 1, -0.4f}, {0.25f, -1, 0.1f}, {0.1f, 0.1f, -1}, Open}, {12, 4, 4}, {74, -140, 0, 150, 0},
      {-22, 8, -12, 4}, -26, 4, 7}},
  {Stance::Captain,
    {onHip, {Head, {108, -44, 70}, {1, 0.1f, -0.1f}, {-0.8f, -0.6f, 0.1f}, {0.25f, -0.3f, 0.9f}, Flat}, {16, 0, 12, 0, 0}, juts,
      {-21, 7, -8, 4}, 24, 0, -5}},
  {Stance::Bashful,
    {{Chest, {24, 20, 84}, {0.7f, 1, -0.2f}, {-0.3f, -0.95f, 0.25f}, {0.5f, 0.2f, 0.85f}, Fist},
      {Chest, {20, 30, 90}, {0.7f, 1, -0.2f}, {-0.3f, -0.95f, 0.25f}, {0.5f, 0.2f, 0.85f}, Fist}, meek, {42, 14, -22, 18, 1.4f},
      {16, -7, 11, -3, 7}, 24, 3, -8}},
  {Stance::Notes,
    {{Chest, {34, 132, 94}, {0.8f, 0.7f, -0.6f}, {-0.6f, -0.8f, 0}, {0.1f, 0, -1}, Clip},
      {Chest, {34, 130, 94}, {0.6f, 1, -0.5f}, {-0.6f, -0.8f, 0}, {0.1f, 0, -1}, Clip}, {18, 0, 6}, {30, -40, -16, 28, 1.3f},
      {-16, 5, -9, 3, 4}, -22, 2, 4}},
  {Stance::Poise,
    {bearsElbow, {Chest, {58, 4, 74}, {0.5f, 1, 0.1f}, {-0.45f, -0.9f, -0.1f}, {0.25f, -0.2f, 0.95f}, Relaxed}, bears, crosses,
      {-24, 8, -10, 4, -4}, -26, -2, 5}},
  {Stance::Pocket,
    {onHip, {Head, {64, 40, -86}, {1, -0.4f, 0.3f}, {-0.8f, -0.1f, -0.3f}, {0, 0, -1}, Flat}, {22, 0, 12, 0, 0}, {80, 24, 30, 0, 0},
      {-22, 8, -9, 4}, 18, -3, 8}},
  {Stance::Slouch,
    {{Trunk, {14, 228, -50}, {1, 0, -0.5f}, {-0.8f, 0.5f, 0}, {0, 0, -1}, Relaxed}, hangs, {22, 0, 12, 0, 0}, {70, 24, 30, 0, 0},
      {-21, 7, -10, 4, 5}, 24, 4, 8}},
  {Stance::Fight,
    {{Chest, {148, -212, 36}, {1, 0.2f, -0.3f}, {0.1f, -1, 0.05f}, {0.5f, 0, -0.9f}, Fist},
      {Chest, {88, 48, 100}, {0.8f, 1, -0.3f}, {-0.35f, -0.9f, 0.3f}, {0.6f, -0.1f, 0.8f}, Fist}, {78, -20, 30, 0, 0}, {92, 30, 30, 0, 0},
      {18, -7, 14, -5}, 26, 0, 5}},
  {Stance::Still,
    {{Trunk, {2, 240, 58}, {1, 0.1f, -0.6f}, {-0.45f, 0.9f, 0.1f}, {0.3f, 0.1f, 1}, Relaxed},
      {Trunk, {10, 234, 68}, {1, 0.1f, -0.6f}, {-0.6f, 0.75f, 0.1f}, {0.25f, 0.1f, 1}, Relaxed}, {16, 0, 4, 0, 0.3f},
      {24, 10, -8, 14, 1.2f}, {12, -5, 8, -2, 3}, 22, 2, 3}},
  {Stance::Curtsy,
    {{Trunk, {164, 326, 46}, {0.6f, 0, -0.9f}, {0.15f, 1, 0.2f}, {0.9f, -0.2f, 0.45f}, Pinch},
      {Chest, {140, 100, 92}, {0.4f, 1, -0.3f}, {0.75f, -0.15f, 0.6f}, {0.1f, 0.95f, 0.25f}, Relaxed}, {20, 20, 14, 0, 0},
      {-6, -40, 30, 0, 0.5f}, {-22, 8, -8, 4}, 22, 4, -6}},
  {Stance::Proud,
    {onHip, {Chest, {150, -6, 66}, {0.4f, 1, -0.3f}, {0.7f, -0.7f, 0.2f}, {0.3f, 0.7f, -0.65f}, Relaxed}, bears, juts, {-24, 9, -11, 4, -4},
      -26, -5, 7}},
  {Stance::Snack,
    {{Chest, {58, 14, 100}, {0.7f, 1, -0.1f}, {0.05f, -0.98f, 0.2f}, {0.35f, -0.15f, -0.9f}, Pinch},
      {Chest, {-18, 86, 104}, {0.8f, 0.9f, -0.3f}, {-0.8f, 0.1f, 0.5f}, {0.05f, 0.9f, 0.2f}, Open}, meek, {50, -20, -14, 34, 0.8f},
      {-18, 7, -10, 4, 5}, -22, 3, 9}},
  {Stance::Drowsy,
    {bearsElbow, {Chest, {48, 12, 92}, {0.6f, 1, -0.2f}, {-0.55f, -0.8f, 0.1f}, {0.3f, -0.2f, 0.95f}, Relaxed}, {2, 0, 6},
      {-40, 50, -10, 14, 0.6f}, {-18, 7, -10, 3, 5}, -24, 4, 11}},
  // For pictures of a moment.
  {Stance::Jump,
    {{Chest, {262, -92, 30}, {0.8f, 0.6f, -0.4f}, {0.6f, -0.8f, 0.1f}, {0, 0, -1}, Open},
      {Chest, {170, -252, 40}, {1, 0.2f, -0.3f}, {0.1f, -1, 0}, {-0.1f, 0, -1}, Open}, {30, -170, 0, 240}, {50, -100, 0, 70}, {4, 3, -5}, 6,
      0, -5}},
  {Stance::Run,
    {{Chest, {150, 176, -60}, {0.5f, 0, -1}, {0.4f, 0.6f, 0.6f}, {1, -0.2f, 0}, Fist},
      {Chest, {80, 36, 100}, {0.9f, 0.8f, -0.4f}, {-0.35f, -0.8f, 0.4f}, {0.9f, 0, 0.3f}, Fist}, {20, 90, 0, 130, 0}, {34, -190, 0, 120, 0},
      {4, 3, -5}, -10, 4, -4}},
  {Stance::Ledge,
    {{Trunk, {112, 286, 0}, {0.5f, 0, -1}, {0.25f, 0.4f, 0.9f}, {0.2f, -1, 0.2f}, Flat},
      {Trunk, {112, 286, 0}, {0.5f, 0, -1}, {0.25f, 0.4f, 0.9f}, {0.2f, -1, 0.2f}, Flat}, {36, 262, 0, 290}, {30, 296, 0, 300}, {0, 0, -3},
      4, -4, 6, true}},
  {Stance::Umbrella, {hangs, grips({104, 60, 84}, {0.3f, 1, -0.4f}, {0.13f, -1, -0.3f}, around), bears, rests, toLeft, -14, 0, 6}},
  {Stance::Reach,
    {hangs, {Chest, {146, 80, 160}, {0.4f, 1, -0.2f}, {0.45f, -0.3f, 0.85f}, {0.1f, 0.9f, -0.1f}, Open}, bears, rests, {-10, 4, -6}, -16, 2,
      5}},
  // The same with the palm up, for somebody to lay a hand into it.
  {Stance::Invite,
    {hangs, {Chest, {84, 56, 236}, {0.6f, 1, 0}, {0.5f, -0.45f, 0.75f}, {-0.05f, 0.75f, -0.65f}, Flat}, bears, rests, {-10, 4, -6}, -16, 2,
      5}},
  {Stance::Lean,
    {{Chest, {30, 206, 110}, {1, 0.2f, -0.2f}, {-0.9f, 0.1f, 0.3f}, {0.1f, -0.9f, 0.4f}, Flat},
      {Chest, {26, 198, 122}, {1, 0.2f, -0.2f}, {-0.9f, 0.1f, 0.3f}, {0.1f, -0.9f, 0.4f}, Flat}, bears, rests, {6, -3, 4}, 0, 10, 9}},
  {Stance::Lying,
    {{Head, {150, -20, 0}, {1, 0, -0.2f}, {-0.2f, -1, 0}, {0, 0, -1}, Relaxed},
      {Chest, {16, 64, 50}, {1, 0.7f, 0}, {-0.9f, -0.35f, 0.15f}, {0.15f, 0, 1}, Relaxed}, {14, 0, -10}, {30, 30, 10, 40}, {10, 4, -4}, 0,
      0, -4}},
  {Stance::Pane,
    {{Chest, {20, 76, 66}, {1, 0.9f, -0.2f}, {-0.5f, -0.8f, 0.1f}, {0.4f, -0.1f, 0.9f}, Fist},
      {Chest, {134, -40, 172}, {0.6f, 1, -0.2f}, {0.1f, -1, 0.06f}, {0, 0, -1}, Open}, bears, rests, toLeft, -6, 0, 4}},
  {Stance::Write,
    {{Chest, {38, 176, 112}, {0.8f, 0.7f, -0.6f}, {-0.6f, -0.8f, 0}, {0.1f, 0, -1}, Clip},
      {Chest, {42, 102, 108}, {0.7f, 1, -0.4f}, {-0.5f, 0.3f, 0.8f}, {0.6f, -0.75f, 0.4f}, Pen}, bears, rests, toLeft, -4, 6, 5}},
  {Stance::Ribbon,
    {{Head, {104, -120, 0}, {1, -0.2f, 0.2f}, {-0.5f, -0.8f, 0}, {0.5f, -0.3f, 0.8f}, Pinch},
      {Head, {104, -120, 0}, {1, -0.2f, 0.2f}, {-0.5f, -0.8f, 0}, {0.5f, -0.3f, 0.8f}, Pinch}, bears, rests, {-4, 3, -3}, 0, 0, 5}},
  // Something for whoever looks, out of an outstretched hand.
  {Stance::Offer, {onHip, grips({108, -44, 212}, {0.3f, 1, 0}, {0.05f, -1, 0.1f}, around), bears, rests, toLeft, -8, 3, 6}},
  {Stance::Hush,
    {onHip, {Head, {20, 146, 100}, {0.8f, 1, 0}, {-0.1f, -1, -0.02f}, {0.8f, -0.1f, 0.6f}, Point}, bears, crosses, toLeft, -4, 0, 7}},
  {Stance::Tear,
    {{Trunk, {-20, 190, 60}, {1, 0.3f, -0.4f}, {-0.9f, -0.1f, 0.1f}, {0.1f, 0.2f, 1}, Fist},
      {Head, {66, 48, 88}, {0.9f, 1, 0}, {-0.75f, -0.6f, 0}, {0.3f, -0.2f, 0.9f}, Relaxed}, bears, rests, toRight, 6, 5, -7}},
  {Stance::Crowning,
    {{Head, {78, -158, 14}, {1, 0, 0.1f}, {-0.4f, -0.85f, 0.1f}, {0.8f, -0.3f, 0.4f}, Pinch},
      {Head, {78, -158, 14}, {1, 0, 0.1f}, {-0.4f, -0.85f, 0.1f}, {0.8f, -0.3f, 0.4f}, Pinch}, bears, rests, toLeft, 0, 0, 3}},
  {Stance::Listen,
    {onHip, {Head, {122, 18, 50}, {0.7f, 1, 0.4f}, {-0.6f, -0.8f, 0.1f}, {0.55f, 0, -0.8f}, Flat}, bears, meek, toLeft, -8, 0, 9}},
  {Stance::Embrace,
    {{Chest, {-2, 92, 62}, {0.8f, 1, -0.3f}, {-0.75f, -0.6f, 0.1f}, {0.1f, 0, 1}, Relaxed},
      {Chest, {8, 78, 72}, {0.8f, 1, -0.3f}, {-0.85f, -0.45f, 0.1f}, {0.1f, 0, 1}, Relaxed}, meek, rests, toLeft, -20, 2, 8}},
  {Stance::Spread,
    {{Chest, {266, 24, 66}, {0.3f, 1, -0.4f}, {0.9f, -0.3f, 0.2f}, {0.1f, 0.7f, -0.7f}, Open},
      {Chest, {264, -170, 50}, {0.8f, 1, -0.3f}, {0.55f, -0.85f, 0.1f}, {0, 0.3f, -1}, Open}, bears, {40, 30, 26}, toLeft, 0, -3, 5}},
  // The same lower down, for tall people seen from near.
  {Stance::Welcome,
    {{Chest, {262, 34, 66}, {0.3f, 1, -0.4f}, {0.9f, -0.3f, 0.2f}, {0.1f, 0.7f, -0.7f}, Open},
      {Chest, {270, -44, 60}, {0.5f, 1, -0.4f}, {0.75f, -0.65f, 0.15f}, {0.05f, 0.6f, -0.8f}, Open}, bears, {40, 30, 26}, toLeft, 0, -3,
      5}},
  {Stance::Twirl,
    {{Chest, {170, 256, 10}, {0.6f, 0.1f, -0.9f}, {0.4f, 0.9f, 0.2f}, {0.9f, -0.2f, 0.5f}, Pinch},
      {Chest, {136, -206, 20}, {1, 0.1f, -0.2f}, {-0.1f, -1, 0.1f}, {0.3f, 0, -0.9f}, Relaxed}, {12, -4, 4}, {60, -110, 0, 130, 0},
      {-12, 5, -8}, -14, 0, 8}},
  // What people do while they talk, above the waist.
  {Stance::Plead,
    {{Chest, {-6.5f, 36, 90}, {0.8f, 1, -0.2f}, {-0.02f, -1, 0.2f}, {1, 0, 0.2f}, Clip},
      {Chest, {-6.5f, 36, 90}, {0.8f, 1, -0.2f}, {-0.02f, -1, 0.2f}, {1, 0, 0.2f}, Clip}, bears, rests, {-12, 4, -8, 3, 7}, 16, 9, -6}},
  {Stance::Cross,
    {{Chest, {-30, 118, 46}, {1, 0.5f, -0.1f}, {-0.95f, 0.1f, -0.25f}, {0, -0.4f, 1}, Fist},
      {Chest, {-78, 96, 50}, {1, 0.5f, -0.1f}, {-0.8f, -0.1f, -0.5f}, {-0.5f, -0.1f, 0.8f}, Cup}, rests, bears, toRight, 26, -2, -5}},
  {Stance::Gasp,
    {hangs, {Chest, {16, 10, 80}, {0.9f, 1, -0.1f}, {-0.75f, -0.65f, 0}, {0.3f, -0.2f, 0.9f}, Relaxed}, bears, rests, {-14, 5, -10, 2, 6},
      -22, -3, 5}},
  {Stance::Startle,
    {{Chest, {112, 30, 96}, {0.5f, 1, -0.3f}, {0.3f, -0.95f, 0.15f}, {0.6f, 0.1f, -0.8f}, Open},
      {Chest, {110, 14, 100}, {0.5f, 1, -0.3f}, {0.3f, -0.95f, 0.15f}, {0.6f, 0.1f, -0.8f}, Open}, bears, rests, {-15, 5, -11, 4, 8}, -22,
      -5, 5}},
  {Stance::Think,
    {bearsElbow, {Chest, {22, 6, 82}, {0.6f, 1, 0.1f}, {-0.45f, -0.85f, 0}, {0.7f, -0.2f, 0.7f}, Point}, bears, rests, toLeft, -26, 0, 5}},
  {Stance::Huff,
    {{Trunk, {76, 208, 26}, {1, 0, -0.6f}, {-0.5f, 0.75f, 0.5f}, {0.75f, 0.1f, 0.65f}, Fist},
      {Trunk, {76, 208, 26}, {1, 0, -0.6f}, {-0.5f, 0.75f, 0.5f}, {0.75f, 0.1f, 0.65f}, Fist}, {50, 0, 24, 0, -0.1f}, {44, 0, 24, 0, -0.1f},
      {15, -5, 11, -3, -3}, 25, -5, -5}},
  {Stance::Clasp,
    {{Chest, {4, 40, 84}, {1, 0.7f, 0}, {0, -1, 0.3f}, {1, 0, 0.2f}, Fist},
      {Chest, {4, 34, 90}, {0.8f, 1, 0}, {-0.6f, -0.7f, 0.4f}, {0.5f, -0.2f, 0.8f}, Cup}, bears, kicks, {-18, 7, -11, 4, 5}, -26, 0, 7}},
  {Stance::Alone,
    {{Chest, {-100, 138, 32}, {0.9f, 0.8f, 0}, {-0.9f, -0.2f, -0.4f}, {-0.4f, -0.15f, 0.9f}, Cup},
      {Chest, {134, 296, 14}, {1, 0, -0.6f}, {0.05f, 1, 0.12f}, {1, -0.1f, 0.35f}, Relaxed}, bears, meek, {-12, 4, 9, 2, -4}, 26, 6, -6}},
  {Stance::Scratch,
    {onHip, {Head, {108, -84, 104}, {1, 0.1f, 0}, {-0.9f, -0.42f, 0.02f}, {0.1f, -0.35f, 0.9f}, Flat}, rests, bears, {18, -7, -10, -4, 3},
      22, 3, -5}},
  {Stance::Eager,
    {onHip, {Chest, {116, 34, 72}, {0.15f, 1, -0.2f}, {0.06f, -1, 0.1f}, {0.55f, 0.1f, 0.8f}, Fist}, bears, juts, {-21, 7, -11, 4}, -27, 5,
      5}},
  {Stance::Kindly,
    {hangs, {Head, {88, 104, 72}, {0.5f, 1, -0.1f}, {-0.2f, -0.95f, 0.05f}, {0.6f, -0.1f, 0.75f}, Relaxed}, {20, 20, 14, 0, 0},
      {-6, -40, 30, 0, 0.5f}, {-22, 7, -11, 4}, 25, 3, 7}},
  {Stance::Pout,
    {{Chest, {52, 60, 92}, {0.5f, 1, -0.4f}, {-0.25f, -0.9f, 0.3f}, {0.75f, 0, 0.6f}, Fist},
      {Chest, {52, 60, 92}, {0.5f, 1, -0.4f}, {-0.25f, -0.9f, 0.3f}, {0.75f, 0, 0.6f}, Fist}, {38, 0, -6}, {38, 0, -6}, {6, -3, 9, -2, 8},
      20, 3, -5}},
  // Soft ones, for whoever keeps the player company.
  {Stance::Strive,
    {{Chest, {92, 66, 100}, {0.8f, 1, -0.3f}, {-0.2f, -0.95f, 0.25f}, {0.7f, 0, 0.7f}, Fist},
      {Chest, {146, -226, 34}, {1, 0.3f, -0.2f}, {0.12f, -1, 0}, {0.2f, 0, -1}, Fist}, bears, kicks, toLeft, -22}},
  {Stance::Behind,
    {{Trunk, {8, 236, -52}, {1, 0, -0.5f}, {-0.8f, 0.5f, 0}, {0, 0, -1}, Relaxed},
      {Trunk, {8, 230, -60}, {1, 0, -0.5f}, {-0.8f, 0.5f, 0}, {0, 0, -1}, Relaxed}, {18, 0, 4}, {-10, -50, 4, 34, 0.8f},
      {-16, 5, -10, 5, 4}, -26, 7, 8}},
  {Stance::Dream,
    {{Chest, {4, 28, 84}, {0.7f, 1, 0}, {-0.6f, -0.7f, 0.2f}, {0.25f, -0.5f, 0.8f}, Fist},
      {Chest, {2, 22, 96}, {0.7f, 1, 0}, {-0.75f, -0.6f, 0.1f}, {0.25f, -0.5f, 0.8f}, Cup}, meek, {40, 10, -18, 16, 1.3f},
      {-15, 5, -10, 4, 6}, -20, 0, 8}},
  // In a band: above the keys, and with two sticks above the drums.
  {Stance::Keys,
    {{Chest, {76, 196, 92}, {1, 0.3f, -0.5f}, {-0.25f, 0.5f, 0.8f}, {0.1f, -0.8f, 0.5f}, Relaxed},
      {Chest, {76, 196, 92}, {1, 0.3f, -0.5f}, {-0.25f, 0.5f, 0.8f}, {0.1f, -0.8f, 0.5f}, Relaxed}, {34, 0, 10}, {34, 0, 10}, {}}},
  {Stance::Drum,
    {grips({96, 150, 92}, {1, 0.3f, -0.5f}, {-0.3f, 0.75f, 0.6f}, {-0.75f, 0.2f, -0.6f}),
      grips({96, 150, 92}, {1, 0.3f, -0.5f}, {-0.3f, 0.75f, 0.6f}, {-0.75f, 0.2f, -0.6f}), {34, 0, 10}, {34, 0, 10}, {}}},
  {Stance::Love,
    {{Chest, {9, 60, 108}, {1, 0.7f, -0.2f}, {-0.3f, -0.95f, 0}, {0.95f, -0.3f, 0}, Arch},
      {Chest, {9, 60, 108}, {1, 0.7f, -0.2f}, {-0.3f, -0.95f, 0}, {0.95f, -0.3f, 0}, Arch}, bears, kicks, toLeft, -6, 0, 6}},
};

}

// A stance without an entry makes `at` throw std::out_of_range instead of giving some default
// pose. The reference stays valid as long as the program runs, but the table is filled while
// statics are initialised, so no static elsewhere may ask for a posture in its own initialiser.
const Posture& PostureOf(Art::Stance stance) { return Ways::postures.at(stance); }

// Works on its own copy, so an entry of the table can be passed in directly. What leans or turns
// sideways changes its sign; nod, dip and shrug look the same from both sides and stay. Mirroring
// twice gives the first posture again.
Posture Mirrored(Posture posture) {
  // Swapping is enough for the arms: as x counts outwards on either side, a hand at 172 on the
  // right lands at 172 on the left. Negating x as well would send it across the body.
  std::swap(posture.left, posture.right);
  // The feet go along with the arms, since the hips below change their side too and the leg that
  // bears the weight must stay under them.
  std::swap(posture.leftFoot, posture.rightFoot);
  auto& sway = posture.sway;
  // The members go by position, so this must keep the order in which Sway declares them. `toRight`
  // with 21, -9, 9, -5 becomes -21, 9, -9, 5, which is `toLeft`. The shrug lifts both shoulders
  // alike and keeps its sign.
  sway = {-sway.hips, -sway.hipTilt, -sway.shoulderTilt, -sway.chest, sway.shrug};
  // A body turned by -24 is then turned by 24; the tilt of the head follows in the same way, or
  // she would lean against her new sway.
  posture.turn *= -1;
  posture.headTilt *= -1;
  return posture;
}

// Fits the hand to a thing while the arm stays where the stance put it: place and elbow are left
// alone. It writes into the Reach it is given, which therefore has to belong to a copied posture.
void Take(Reach& arm, Art::Glyph thing) {
  using Art::Glyph;
  // Kept in a variable because it decides twice: on the shape of the hand, and on whether the hand
  // is turned as well.
  bool isFlat = thing == Glyph::Cookie || thing == Glyph::Ticket || thing == Glyph::Macaron;
  // Whatever isn't named here ends up in a fist, also a glyph that is added later.
  arm.hand = thing == Glyph::Drink || thing == Glyph::Cup || thing == Glyph::Crepe ? Art::Hand::Cup
    : isFlat                                                                       ? Art::Hand::Pinch
                                                                                   : Art::Hand::Grip;
  // For the others, fingers and back stay as the stance has them. Where that arm came from
  // `grips`, they already agree with the direction of its stick.
  if (!isFlat) return;
  // Up and towards the viewer in equal parts, and a little outwards. This has to be set before the
  // next line, which reads it.
  arm.fingers = {0.3f, -0.7f, 0.7f};
  // Gives {0.77, -0.30, -0.63}: the back of the hand faces outwards and away from the viewer, so
  // the palm side is seen.
  arm.back = Ways::backOf({-0.6f, -0.7f, -0.4f}, arm.fingers);
}

// Places one arm; for a thing held in both hands the same call on the other arm gives the mirrored
// place. Inside, `Cup` means the glyph, so shapes of the hand are written out in full. The Reach
// should come fresh from its stance, since the cup moves it relative to where it was.
void Carry(Reach& arm, Art::Glyph thing) {
  using enum Art::Glyph;
  // The hand lies 17 beyond the side of the thing: for a half breadth of 40 it goes to 57. Most
  // things change nothing else and keep the height, elbow and shape of the stance.
  arm.at.x = HalfBreadthOf(thing) + 17;
  // y counts downwards, so taking away lifts: from the 142 of Carry to 70. A second call on the
  // same arm would lift it again.
  if (thing == Cup) arm.at.y -= 72;              // it is about to be drunk from
  // Here the whole Reach is replaced, also the x from above: the hands stay at 30 however broad
  // the thing is. The back of the hand points down (y is 1), which turns the palm up.
  if (thing == Gift || thing == Cake || thing == Bag) {        // it stands on her palms
    arm = {Reach::On::Chest, {30, 177, 106}, {1, 0.5f, -0.6f}, {-0.5f, -0.12f, 0.8f}, {0.12f, 1, 0.25f}, Art::Hand::Tray};
    return;
  }
  // For a letter the x from above is still used: 17 added and 20 taken away leave the hand 3
  // inside its edge, so that the fingers overlap the paper. The elbow is kept from the stance;
  // height, depth and the direction of the hand are fixed.
  if (thing != Letter) return;
  // By its lower corners.
  arm = {Reach::On::Chest, {arm.at.x - 20, 154, 102}, arm.elbow, {-0.5f, -0.85f, 0}, {0.1f, 0, -1}, Art::Hand::Clip};
}

// Numbers glide from one posture to the other, at 0 giving the first and at 1 the second. Both are
// only read and the result is a new one, so it may be assigned to either of them.
Posture Between(const Posture& from, const Posture& to, float t) {
  // Whatever isn't blended below comes from this copy and changes at once in the middle, above all
  // both arms with the shapes of their hands. At 0.4 a fist that becomes an open hand is still a
  // fist, at 0.5 it is open.
  Posture out = t < 0.5f ? from : to;
  // Takes pointers to members and blends one after the other. A number added to Posture has to be
  // listed in the call, or it jumps in the middle like the arms do.
  auto mix = [&](auto&&... parts) { (((out.*parts) = Engine::Lerp(from.*parts, to.*parts, t)), ...); };
  // From a turn of -24 to one of 12, a quarter of the way gives -15.
  mix(&Posture::turn, &Posture::nod, &Posture::headTilt, &Posture::dip);
  // The members of Sway lie one level deeper, where `mix` doesn't reach. Between `toLeft` and
  // `toRight` the hips pass through 0 halfway, so the weight shifts over both legs.
  for (auto sway : {&Sway::hips, &Sway::hipTilt, &Sway::shoulderTilt, &Sway::chest, &Sway::shrug})
    out.sway.*sway = Engine::Lerp(from.sway.*sway, to.sway.*sway, t);
  // Each foot is blended with the same foot of the other posture, never with the one that has the
  // same task. If the free leg changes sides, both feet move at the same time: from `bears` to
  // `rests` x goes from 10 over 25 to 40 while the other foot may come in.
  for (auto foot : {&Posture::leftFoot, &Posture::rightFoot})
    for (auto part : {&Step::x, &Step::z, &Step::turn, &Step::lift, &Step::knee})
      (out.*foot).*part = Engine::Lerp((from.*foot).*part, (to.*foot).*part, t);
  return out;
}

}
