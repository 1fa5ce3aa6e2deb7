/*
 * Paints a whole card from a Moment: a person in a framing, at a place, in its light. PaintMoment
 * leads: it settles light and lamp, renders her with the friends near her, builds the background,
 * fits her into it with StandIn, then adds the layers before her and grades everything in develop.
 * One Around passes through all of this; paintHer fills in the spots to keep, and flags and seed
 * change between the calls of PaintPieces, so their order matters. Framed, CameraOf and Beside
 * turn a framing into posed bodies and the camera that sees them. Dots are read and written
 * directly, in blue, green, red and alpha, with colours already multiplied by alpha.
 */
#include "Moments.h"

#include "Cards.h"
#include "Pieces.h"
#include "world/form/Person.h"
#include "world/form/Stances.h"
#include <array>
#include <sstream>

namespace World::Art {

namespace Views {

constexpr float W = cardWidth, H = cardHeight;

// What is out of focus need not be fine.
float dotsFor(float blur) { return std::clamp(1.3f / (0.6f + 0.45f * blur), 0.4f, 1.5f); }

// Lays the place so that the point ground.x, ground.y, given as shares of the scene, comes to the
// middle of the card. wide and high are half the extent of the card as seen from the turned scene;
// zoom is raised until the scene is at least that high. At no slant this means a zoom of 1 or
// more.
void paintGround(Canvas& c, const Moment& m) {
  auto& f = m.framing;
  // Aslant more of it is needed.
  float a = std::abs(f.slant) * Engine::pi / 180, wide = W / 2 * std::cos(a) + H / 2 * std::sin(a),
        high = H / 2 * std::cos(a) + W / 2 * std::sin(a), zoom = std::max(f.ground.z, 2 * high / H), scale = H / sceneHeight * zoom;
  // As many dots as the final size can show, or fewer if the blur hides them: dotsFor gives 1.5
  // when sharp, about 0.87 at a blur of 2 and never less than 0.4.
  Canvas::Finer coarse(std::min(c.Dots() * scale, dotsFor(f.blur) * zoom));
  auto scene = PaintPlace(m.place, m.tint);
  // The blur is meant in units of the card, but the scene is scaled only when it is drawn: a blur
  // of 4 at a scale of 2 is 2 here.
  if (f.blur > 0) scene.Blur(f.blur / scale);
  auto turned = c.Place({W / 2, H / 2}, 1, f.slant);
  // Keeps the scene's borders out of the card. This needs a scene at least twice as wide as the
  // turned half width, or the bounds of the clamp would cross.
  float x = std::clamp(sceneWidth * scale * f.ground.x, wide, sceneWidth * scale - wide),
        y = std::clamp(sceneHeight * scale * f.ground.y, high, sceneHeight * scale - high);
  c.Draw(scene, {-x, -y}, scale);
}

// A coarse picture, read at the places of a finer one.
class Soft {
public:
  // Takes the picture's dots by pointer, so the picture must outlive this and keep its dots where
  // they are. across and down are the size in dots of the finer picture that is walked through.
  // Call Row for a line before At for its dots.
  Soft(const Canvas& picture, int across, int down)
    : pixels(picture.Pixels()),
      few(DotsOf(picture, picture.Width())),
      rows(DotsOf(picture, picture.Height())),
      right(static_cast<float>(few) / static_cast<float>(across)),
      lower(static_cast<float>(rows) / static_cast<float>(down)),
      row(static_cast<size_t>(few + 1)) {}
  static int DotsOf(const Canvas& picture, int length) {
    return static_cast<int>(std::lround(static_cast<float>(length) * picture.Dots()));
  }
  void Row(int y) {
    float at = std::clamp((static_cast<float>(y) + 0.5f) * lower - 0.5f, 0.f, static_cast<float>(rows) - 1.01f), low = at - std::floor(at);
    const uint32_t* above = pixels + static_cast<size_t>(at) * few;
    // One entry more than there are dots repeats the last one, so At may read its right neighbour
    // at the edge too.
    for (int x = 0; x <= few; x++) {
      int i = std::min(x, few - 1);
      row[x] = Lerp(partsOf(above[i]), partsOf(above[i + few]), low);
    }
  }
  // Blue, green, red, as in the picture.
  std::array<float, 3> At(int x) const {
    float u = std::max(0.f, (static_cast<float>(x) + 0.5f) * right - 0.5f), share = u - std::floor(u);
    auto &a = row[static_cast<size_t>(u)], &b = row[static_cast<size_t>(u) + 1];
    return {Lerp(a.x, b.x, share), Lerp(a.y, b.y, share), Lerp(a.z, b.z, share)};
  }

private:
  const uint32_t* pixels;
  int few, rows;
  float right, lower;
  std::vector<Engine::Vec3> row;
  static Engine::Vec3 partsOf(uint32_t dot) {
    constexpr float unit = 1 / 255.f;
    return {static_cast<float>(dot & 255) * unit, static_cast<float>(dot >> 8 & 255) * unit, static_cast<float>(dot >> 16 & 255) * unit};
  }
};

// Of skin, which is bright and a little red, unlike gold and fair hair: shade must not make it grey.
float warmthOf(uint32_t dot) {
  // Three ramps multiplied: red must be above 170, exceed blue, and not exceed it by 125 or more.
  // Skin of FFE9DC is 35 redder than blue and gives 1; gold of F0AC2C is 196 redder and gives 0,
  // and so does white.
  float red = static_cast<float>(dot >> 16 & 255), more = red - static_cast<float>(dot & 255);
  return std::clamp((red - 170) / 40, 0.f, 1.f) * std::clamp(more / 24, 0.f, 1.f) * std::clamp((125 - more) / 40, 0.f, 1.f);
}

}

// Changes the figure in place so that it belongs to what is behind it: shade on the side away from
// the lamp, light of the surroundings at the edges, a rim towards the lamp. The background must be
// finished but must not contain the figure yet.
void StandIn(Canvas& figure, const Canvas& behind, Engine::Vec3 lamp, Vec2 face, const Light& light, const std::vector<Friend>& friends) {
  using Views::Soft;
  // From units of the card to shares of it, as the loop below measures.
  face = {face.x / figure.Width(), face.y / figure.Height()};
  Color shade = Lerp(Rgb(0xFFFFFF), light.shade, 0.42f);
  Vec2 from{lamp.x, lamp.y};
  auto coarse = [](const Canvas& picture, float dots, float blur) {
    Canvas::Finer fewer(dots);
    auto out = picture.Scaled(picture.Width(), picture.Height());
    out.Blur(blur);
    return out;
  };
  auto glow = coarse(behind, 0.25f, 12);
  // Takes the figure's own shape out of the background, so what is left of the glow reaches over
  // her outline but hardly into her middle.
  glow.Draw(coarse(figure, 0.25f, 9), {}, 1, 1, Blend::Erase);
  int across = Soft::DotsOf(figure, figure.Width()), down = Soft::DotsOf(figure, figure.Height());
  Soft around(glow, across, down);
  // The bound of 0.2 avoids a division by zero when the lamp stands straight ahead, and lets the
  // direction fade: a lamp only 0.1 aside gives a way of half the length.
  float length = std::max(0.2f, std::sqrt(from.x * from.x + from.y * from.y));
  Vec2 way = from * (-1 / length);
  // fall is what full shade takes from blue, green and red; spared is how much of that skin is let
  // off. Red is spared most, which keeps shaded skin warm.
  const float fall[3]{1 - shade.b, 1 - shade.g, 1 - shade.r}, spared[3]{0.55f, 0.75f, 0.95f};
  uint32_t* dot = figure.Pixels();
  for (int y = 0; y < down; y++) {
    around.Row(y);
    for (int x = 0; x < across; x++, dot++) {
      if (!*dot) continue;
      // Shade begins 0.09 beyond the face. With the lamp far to the left, a dot 0.4 to the right
      // at the height of the face has far 0.31 and a share of 0.465; what lies more than 0.2 below
      // the face gets some in addition.
      float far = way.x * (static_cast<float>(x) / across - face.x) + way.y * (static_cast<float>(y) / down - face.y) - 0.09f,
            share = std::clamp(far * 1.5f + std::max(0.f, static_cast<float>(y) / down - face.y - 0.2f) * 0.9f, 0.f, 1.f),
            alpha = static_cast<float>(*dot >> 24);
      // Friends' faces are kept clear as well: the share falls with the square of the distance, so
      // at half of 130 times their size a quarter of it remains.
      for (auto& one : friends) {
        Vec2 off = (Vec2{static_cast<float>(x), static_cast<float>(y)} * (1 / figure.Dots()) - one.face) * (1 / (one.size * 130));
        share *= std::min(1.f, off.x * off.x + off.y * off.y);
      }
      auto shining = around.At(x);
      float warmth = Views::warmthOf(*dot);
      uint32_t out = *dot & 0xFF000000;
      for (int part = 0; part < 3; part++) {
        float tone = static_cast<float>(*dot >> (part * 8) & 255) * (1 - fall[part] * share * (1 - warmth * spared[part]));
        // Moves towards alpha, not 255, since colours are multiplied by it; the clamp below keeps
        // to the same limit. Exceeding it would make half-covered dots at the outline shine.
        tone += (shining[part] * 0.2f + warmth * 0.14f) * (alpha - tone);
        out |= static_cast<uint32_t>(std::clamp(tone, 0.f, alpha)) << (part * 8);
      }
      *dot = out;
    }
  }
  // The bounds stand in falling order, so the rim gets fainter as lamp.z rises from 0.3 to 0.95.
  AddRim(figure, from, light.rim.WithAlpha(Form::Smooth(0.95f, 0.3f, lamp.z)));
}

// Starts from the light of the place and lets the framing replace single colours. An alpha of 0
// there means that the framing leaves this colour to the place.
Light LightIn(const Framing& f, Place place, Color tint) {
  Light light = LightOf(place, tint);
  for (auto [mine, own] : {std::pair{&light.air, &f.air}, {&light.shade, &f.shade}, {&light.rim, &f.rim}, {&light.back, &f.back}})
    if (own->a > 0) *mine = *own;
  return light;
}

// Only about a third of the place's shade goes into the rendering; StandIn shades the figure again
// from the same light.
Form::Lamp LampFor(const Framing& f, const Light& light) {
  return {.from = f.lamp,
    .air = light.air,
    .shade = Lerp(Rgb(0xE6DCF6), light.shade, 0.34f),
    .rim = light.rim,
    .back = light.back.WithAlpha(0.6f)};
}

namespace Views {

// Turn brings a direction from space into the picture, Back the other way. It has to agree with
// CameraOf, since hands and hair are placed by it.
Form::Frame viewOf(const Framing& f) { return Form::Frame::Turned(-f.camera.x, f.camera.y, f.lean); }

}

// Turns what hangs from her head around it, as it is seen in the picture, the more the longer it is.
void Blow(Form::Person& person, Vec2 wind, const Form::Frame& view) {
  Engine::Vec3 middle = person.bones.head.at;
  float radius = person.bones.head.right.Length() * 150;
  for (auto& body : person.hair)
    for (auto& point : body.mesh.points) {
      auto p = view.Turn(point.at - middle);
      // How far a point lies beyond the head, in radii. Points within the radius or high above the
      // head stay where they are.
      float far = std::max(0.f, p.Length() / radius - 1);
      if (far <= 0 || p.y < -60) continue;
      // The sines let strands swing unevenly. wind.x moves everything one way, while wind.y is
      // multiplied by the side and so drives the two halves apart.
      float loose = 1 + 0.16f * std::sin(p.z * 0.02f + p.x * 0.02f) + 0.06f * std::sin(far * 4), side = std::clamp(p.x / 60, -1.f, 1.f);
      // With wind.x 20, far 1 and y 60 the turn is 20 * 0.9 * 1, or 18 degrees, before loose. The
      // factors reach 0 at far 0 and at y -60, exactly where the skipping above begins, so no
      // strand is torn there.
      float a = -(wind.x + wind.y * side) * loose * std::min(1.f, far * 0.9f) * std::min(1.f, p.y / 120 + 0.5f) * Engine::pi / 180;
      point.at = middle + view.Back({p.x * std::cos(a) - p.y * std::sin(a), p.x * std::sin(a) + p.y * std::cos(a), p.z});
    }
}

namespace Views {

// How she has to hold her head to be seen like this.
Engine::Vec3 headIn(const Form::Frame& view, Engine::Vec3 seen) {
  // The head's axes are set up as the picture shows them, brought back into space, and the angles
  // read off there as turn, nod and tilt. The nod is taken with the tilt undone; the clamps keep
  // rounding from pushing asin out of its range.
  auto head = Form::Frame::Turned(seen.x, seen.y, seen.z);
  auto right = view.Back(head.right), near = view.Back(head.near);
  float tilt = std::atan2(right.y, right.x), nod = near.y * std::cos(tilt) - near.x * std::sin(tilt);
  constexpr float degrees = 180 / Engine::pi;
  return Engine::Vec3{-std::asin(std::clamp(right.z, -1.f, 1.f)), std::asin(std::clamp(nod, -1.f, 1.f)), tilt} * degrees;
}

// Arms are borrowed from other stances by name: the busier one, after a minus the other; a dot leaves her own. After a colon
// stands where in the picture the hand is, and how far before her face.
class Arms {
public:
  // Holds references to bones and framing, so it must not outlive them; standAs uses it up at
  // once.
  Arms(const Form::Bones& bones, const Framing& f, Glyph prop) : bones(bones), f(f), prop(prop), view(viewOf(f)) {}
  void Lead(Form::Posture& posture) const {
    // The first word is for the left arm, the next for the right. "-Hold ." gives her left arm
    // that of Hold's left and leaves the right one as it was.
    std::stringstream words(f.arms);
    int side = -1;
    for (std::string word; words >> word; side = 1)
      if (word != ".") (side < 0 ? posture.left : posture.right) = read(word, side);
  }

private:
  const Form::Bones& bones;
  const Framing& f;
  Glyph prop;
  Form::Frame view;

  Form::Reach read(const std::string& word, int side) const {
    size_t colon = word.find(':');
    bool isOther = word[0] == '-';
    // Without a colon the count is npos or one less, and substr takes the rest of the word.
    auto stance = Engine::ParseEnum<Stance>(word.substr(isOther, colon - isOther));
    Engine::Vec3 at;
    if (!stance || (colon != word.npos && !Engine::Vec3::FromText(at, word.substr(colon + 1))))
      throw std::runtime_error("nobody has an arm like " + word + ", in framings.txt or stills.txt");
    auto& posture = Form::PostureOf(*stance);
    Form::Reach arm = isOther ? posture.left : posture.right;
    if (!isOther && (*stance == Stance::Hold || *stance == Stance::Offer)) Form::Take(arm, prop);
    if (colon == word.npos) return arm;
    // From the picture back into space, and to how arms are told: both sides alike.
    auto sided = [&](Engine::Vec3 v) { return Engine::Vec3{v.x * static_cast<float>(side), v.y, v.z}; };
    auto inChest = [&](Engine::Vec3 seen) { return bones.chest.Back(bones.chest.at + view.Back(seen)); };
    // Undoes the perspective: with the camera at 1000, a hand 200 before the face appears 1.25
    // times as large, so its distance from the face in the picture is divided by that too.
    float near = f.size * f.camera.z / (f.camera.z - at.z);
    Engine::Vec3 face = bones.head({0, 30, 0}), seen{(at.x - f.face.x) / near, (at.y - f.face.y) / near, at.z};
    // From the face point that CameraOf aims at, out to the hand, and then into the frame of the
    // chest.
    at = sided(bones.chest.Back(face + view.Back(seen)));
    // The place is divided by the measures of the body, because a reach is told without them.
    float wide = std::max(bones.tall, bones.slim);
    arm.on = Form::Reach::On::Chest;
    arm.at = {at.x / wide, at.y / bones.tall, at.z / bones.slim};
    // Fingers and back are directions, told for one side. The inner call mirrors them for a left
    // arm before they are turned, the outer one mirrors the result back.
    arm.fingers = sided(inChest(sided(arm.fingers)));
    arm.back = sided(inChest(sided(arm.back)));
    return arm;
  }
};

// Builds the skeleton of a framing. Stand as the legs' stance means that the legs stay those of
// the pose.
Form::Bones standAs(const Look& look, const Pose& pose, const Framing& f) {
  auto posture = Form::PostureOf(look, pose);
  if (f.legs != Stance::Stand) {
    Pose other = pose;
    other.stance = f.legs;
    auto legs = Form::PostureOf(look, other);
    posture.leftFoot = legs.leftFoot;
    posture.rightFoot = legs.rightFoot;
    posture.dip = legs.dip;
  }
  // Framed works out the whole tilt of the head, so one from the stance would come on top of it.
  posture.headTilt = 0;
  auto bones = Form::Stand(look, pose, posture, posture, 1, 1);
  if (!f.arms.empty()) {
    // The arms are aimed within the frames of chest and head, which exist only once she stands. So
    // she is stood up once to measure and again with the arms led.
    Arms(bones, f, pose.prop).Lead(posture);
    bones = Form::Stand(look, pose, posture, posture, 1, 1);
  }
  // Set after the last Stand, which replaces the bones as a whole.
  bones.drift = f.drift;
  bones.flight = f.flight;
  return bones;
}

// Where a hand is seen, and how large.
Engine::Vec3 handIn(const Form::Bones& bones, int side, const Framing& f) {
  // The reverse of what Arms does: from the hand in space to its spot in the picture, with a
  // radius as the third number. The bound below keeps the division sound for a hand level with the
  // camera or behind it.
  auto seen = viewOf(f).Turn(bones.arms[side].hand({0, 45, 0}) - bones.head({0, 30, 0}));
  float near = f.size * f.camera.z / std::max(1.f, f.camera.z - seen.z);
  return {f.face.x + seen.x * near, f.face.y + seen.y * near, 50 * near};
}

}

// Poses somebody for a framing. Angles and gaze of the head are overwritten, its mood is kept.
// Wind comes last, since it moves the points of the finished hair.
Form::Person Framed(const Look& look, Pose pose, const Framing& f) {
  auto view = Views::viewOf(f);
  pose.mirrored = f.mirrored;
  auto head = Views::headIn(view, f.head);
  pose.head.turn = head.x;
  pose.head.nod = head.y;
  pose.head.tilt = head.z;
  pose.head.gaze = f.gaze;
  auto person = Form::MakePerson(look, pose, Views::standAs(look, pose, f));
  if (f.wind.x || f.wind.y) Blow(person, f.wind, view);
  return person;
}

// The point 30 below the head's origin lands at f.face at the size f.size; handIn and Arms measure
// from the same point.
Form::Camera CameraOf(const Framing& f, const Form::Person& person) {
  return {.target = person.bones.head({0, 30, 0}),
    .center = f.face,
    .scale = f.size,
    .distance = f.camera.z,
    .turn = f.camera.x,
    .nod = f.camera.y,
    .tilt = f.lean};
}

namespace Views {

// A framing without ground, its zoom 0, means that she lies and is looked down upon.
bool doesLie(const Framing& f) { return f.ground.z == 0; }

// They turn to us as well, from wherever the camera sees them; but for her whose back we see. Those at the left have an eye on her.
Framing framingOf(const Friend& one, const Framing& f) {
  Framing own;
  own.face = one.face;
  own.size = one.size;
  // Somebody half as large stands twice as far from the camera, with the same lens: the distance
  // grows by f.size / one.size.
  own.camera = {one.turn, doesLie(f) ? 0 : f.camera.y * 0.8f, f.camera.z * f.size / one.size};
  own.lean = one.lean;
  // For a turn of 30 the head is seen at 39, with 9 degrees of tilt added to the lean. From 90 on
  // the back is seen, and the head turns the other way.
  own.head = std::abs(one.turn) < 90 ? Engine::Vec3{one.turn * 1.3f, 0, one.lean + one.turn * 0.3f}
                                     : Engine::Vec3{-one.turn, own.camera.y, one.lean};
  if (one.face.x < f.face.x) own.gaze = {0.7f, 0.1f};
  own.mirrored = one.turn < 0;
  own.arms = one.arms;
  own.wind = f.wind;
  own.drift = f.drift;
  return own;
}

// Clothes and the rest come from her pose. The prop goes, and the head starts afresh with nothing
// but its mood set.
Pose poseOf(const Friend& one, Pose pose) {
  pose.prop = Glyph::None;
  pose.stance = one.stance;
  pose.head = {.mood = one.mood};
  return pose;
}

}

// Decides which way a friend is painted: those above 0.7 of her size, or all when she lies, share
// her rendering; paintFriends takes the others. Both must ask here, or somebody appears twice or
// not at all.
bool IsBeside(const Friend& one, const Framing& f) { return Views::doesLie(f) || one.size > f.size * 0.7f; }

// Poses the friend for a camera of their own, then moves them to where her camera sees the same
// thing at the same spot and size.
Form::Person Beside(const Form::Person& her, const Framing& f, const Friend& one, const Look& look, const Pose& pose, bool isApart) {
  auto own = Views::framingOf(one, f);
  auto person = Framed(look, Views::poseOf(one, pose), own);
  auto view = Views::viewOf(f), hers = Views::viewOf(own);
  Vec2 aside = (own.face - f.face) * (1 / own.size);
  // What is at the side is seen aslant, but for who is painted apart.
  Vec2 aslant = aside * (isApart ? 1 / own.camera.z : 0);
  auto turned = [&](Engine::Vec3 axis) {
    auto seen = hers.Turn(axis);
    return view.Back({seen.x - aslant.x * seen.z, seen.y - aslant.y * seen.z, seen.z});
  };
  Form::Frame frame{turned({1, 0, 0}), turned({0, 1, 0}), turned({0, 0, 1})};
  // Faces are brought to their distance by depth: at half her size the camera distance is doubled,
  // so the friend goes back by one whole distance, where things appear at exactly one.size.
  frame.at =
    her.bones.head({0, 30, 0}) + view.Back({aside.x, aside.y, f.camera.z - own.camera.z}) - frame.Turn(person.bones.head({0, 30, 0}));
  person.MoveTo(frame);
  return person;
}

namespace Views {

// With those who stand beside her.
Canvas paintHer(const Look& look, const Moment& m, const Form::Lamp& lamp, Around& around) {
  auto& f = m.framing;
  auto person = Framed(look, m.pose, f);
  // Her hands, the faces of others, and where the game lays the badge and her signature.
  around.kept = {handIn(person.bones, 0, f), handIn(person.bones, 1, f), {85, 90, 95}, {430, 875, 60}, {550, 875, 60}};
  std::vector<Form::Person> beside;
  for (auto& one : ReadFriends(f.friends)) {
    // Noted for every friend, before the distant ones are skipped, so the pieces know those faces
    // too.
    around.kept.push_back({one.face.x, one.face.y, 60 * one.size});
    if (!IsBeside(one, f)) continue;
    beside.push_back(Beside(person, f, one, m.friends(one.idol), m.pose));
  }
  // All bodies go into one rendering, so that arms and hair of people side by side can cover each
  // other by depth.
  auto crowd = person.All();
  for (auto& one : beside) std::ranges::copy(one.All(), std::back_inserter(crowd));
  return Form::Render(crowd, CameraOf(f, person), lamp, cardWidth, cardHeight);
}

// Light spreads around her; on the ground she throws a shadow.
void paintHalo(Canvas& c, const Canvas& figure, const Framing& f, const Light& light) {
  // Her outline, filled with one colour and blurred, goes either way: as a shadow it moves away
  // from the lamp and darkens, as light it moves towards the lamp and brightens. With lamp.x -0.5
  // that is 10 to the right or 13 to the left.
  bool lies = doesLie(f);
  Canvas::Finer coarse(0.4f);
  auto halo = figure.Scaled(cardWidth, cardHeight);
  halo.FillAll(lies ? Tone(light.shade, -0.35f) : light.rim, Blend::Inside);
  halo.Blur(lies ? 9 : 24);
  if (lies) c.Draw(halo, Vec2{f.lamp.x, f.lamp.y} * -20.f, 1, 0.8f, Blend::Multiply);
  else c.Draw(halo, Vec2{f.lamp.x, f.lamp.y} * 26.f, 1, 0.24f, Blend::Screen);
}

// Out of focus, and fainter by the air between.
void paintFriends(Canvas& c, const Moment& m, const Form::Lamp& lamp, const Light& light) {
  Canvas::Finer coarse(0.8f);
  // One sheet for all of them, so that haze and blur are laid on once, also where they overlap.
  // Those listed later cover the earlier ones.
  Canvas sheet(cardWidth, cardHeight);
  for (auto& one : ReadFriends(m.framing.friends)) {
    if (IsBeside(one, m.framing)) continue;
    auto own = framingOf(one, m.framing);
    auto person = Framed(m.friends(one.idol), poseOf(one, m.pose), own);
    sheet.Draw(Form::Render(person.All(), CameraOf(own, person), lamp, cardWidth, cardHeight));
  }
  sheet.FillAll(Turn(light.shade, 0, 1.1f).WithAlpha(0.2f), Blend::Inside);
  sheet.Blur(1.2f);
  c.Draw(sheet);
}

// Where people end.
std::vector<Around::Edge> edgesOf(const Canvas& people) {
  constexpr float dots = 0.25f;
  Canvas::Finer coarse(dots);
  auto soft = people.Scaled(people.Width(), people.Height());
  soft.Blur(8);
  int across = Soft::DotsOf(soft, soft.Width()), down = Soft::DotsOf(soft, soft.Height());
  auto alpha = [&, pixels = soft.Pixels()](int x, int y) { return static_cast<float>(pixels[y * across + x] >> 24) / 255; };
  std::vector<Around::Edge> edges;
  // The outermost dots are left out because each one is compared with its four neighbours.
  for (int y = 1; y < down - 1; y++)
    for (int x = 1; x < across - 1; x++) {
      // Only the band with alpha between 0.3 and 0.6 counts as edge.
      if (std::abs(alpha(x, y) - 0.45f) > 0.15f) continue;
      // Points to where alpha falls, that is outwards: 0.7 at the left and 0.2 at the right give
      // 0.5 to the right. Flat spots have no clear direction and are dropped.
      Vec2 out{alpha(x - 1, y) - alpha(x + 1, y), alpha(x, y - 1) - alpha(x, y + 1)};
      if (float length = out.Length(); length > 0.05f)
        edges.push_back({Vec2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} * (1 / dots), out * (1 / length)});
    }
  return edges;
}

// On people it is faint and warm, and their faces are spared.
void paintShadow(Canvas& c, const Canvas& figure, const Framing& f, const Around& around) {
  Canvas::Finer coarse(0.5f);
  Canvas shadow(cardWidth, cardHeight);
  // White changes nothing when multiplied, so the shadow is painted on white and laid over the
  // card at the end.
  shadow.FillAll(Rgb(0xFFFFFF));
  PaintPieces(shadow, f.shadow, around);
  shadow.Blur(7);
  // Screening lifts the shadow on people to at least this pale tone, so even black falls on them
  // as a light, warm one.
  shadow.Draw(figure.Silhouette(Rgb(0xEBC0B0)), {}, 1, 1, Blend::Screen);
  auto spare = [&](Vec2 face, float size) { shadow.Glow(face, 140 * size, 140 * size, Rgb(0xFFFFFF)); };
  spare(f.face, f.size);
  for (auto& one : ReadFriends(f.friends)) spare(one.face, one.size);
  c.Draw(shadow, {}, 1, 1, Blend::Multiply);
}

// How far soft light can take each tone down and up.
const std::array<std::array<float, 256>, 2>& softLight() {
  // Reckoned once, since develop needs it for every dot. The first row is v - v², the second the
  // root of v less v, each times 255: for a quarter that is about 48 down and 64 up.
  static const auto lifts = [] {
    std::array<std::array<float, 256>, 2> out;
    for (int i = 0; i < 256; i++) {
      float v = static_cast<float>(i) / 255;
      out[0][i] = 255 * v * (1 - v);
      out[1][i] = 255 * (std::sqrt(v) - v);
    }
    return out;
  }();
  return lifts;
}

// Dark parts become darker and take the hue of the shade, bright ones that of the light: how much is added to blue, green and red of
// each brightness. What is bright all over is exposed less, but for faces and clouds.
std::array<std::array<float, 256>, 3> paletteOf(const Light& light, float strength, float brightness) {
  // Starts at a brightness of 0.56 and reaches its full 0.12 at 0.76.
  float less = std::clamp((brightness - 0.56f) * 0.6f, 0.f, 0.12f);
  std::array<std::array<float, 256>, 3> out;
  Color dark = Turn(light.shade, 0, 1.5f), bright = Lerp(light.rim, light.air, 0.3f);
  for (int i = 0; i < 256; i++) {
    float v = static_cast<float>(i) / 255, dim = 1 - Form::Smooth(0.1f, 0.75f, v), lit = Form::Smooth(0.4f, 0.9f, v);
    // What remains of a colour without its grey; weighted as grey is, it adds up to 0, so it tints
    // without changing brightness.
    auto hue = [](Color c) {
      float grey = c.r * 0.3f + c.g * 0.59f + c.b * 0.11f;
      return std::array{c.b - grey, c.g - grey, c.r - grey};
    };
    auto low = hue(dark), high = hue(bright);
    // The first sine takes about 13 from tones at a quarter and gives as much at three quarters;
    // the second lowers the middle tones of bright pictures.
    float contrast = -0.05f * std::sin(2 * Engine::pi * v) - less * std::sin(Engine::pi * v);
    for (int part = 0; part < 3; part++)
      out[part][i] = 255 * (contrast + strength * (low[part] * dim + high[part] * lit) * std::min(1.f, v * 4));
  }
  return out;
}

float brightnessOf(const Canvas& picture) {
  int count = Soft::DotsOf(picture, picture.Width()) * Soft::DotsOf(picture, picture.Height()), sum = 0;
  // Every sixteenth dot, and of it only green, is enough for an average.
  for (int i = 0; i < count; i += 16) sum += picture.Pixels()[i] >> 8 & 255;
  return static_cast<float>(sum) * 16 / 255 / static_cast<float>(count);
}

// What is bright spreads a soft veil, figure and place take one palette, and the edges fall back but for the side of the lamp: all at
// once, since cards have many dots.
void develop(Canvas& c, const Light& light, Vec2 from) {
  constexpr float bloom = 0.3f;
  auto veil = [&] {
    Canvas::Finer coarse(0.5f);
    auto soft = c.Scaled(cardWidth, cardHeight);
    soft.Blur(14);
    return soft;
  }();
  // From here on one pass does it all. Every dot is read before it is written, and the
  // neighbourhood comes from the veil, a copy, so dots already changed do not affect later ones.
  auto& lifts = softLight();
  auto palette = paletteOf(light, 0.16f, brightnessOf(veil));
  int across = Soft::DotsOf(c, c.Width()), down = Soft::DotsOf(c, c.Height());
  Soft soft(veil, across, down);
  const float fall[3]{(1 - light.shade.b) * 0.55f, (1 - light.shade.g) * 0.55f, (1 - light.shade.r) * 0.55f},
    shine[3]{light.rim.b, light.rim.g, light.rim.r};
  // Towards the lamp here, unlike in StandIn, where the way leads away from it.
  Vec2 way = from * (1 / std::max(0.2f, std::sqrt(from.x * from.x + from.y * from.y)));
  uint32_t* dot = c.Pixels();
  for (int y = 0; y < down; y++) {
    soft.Row(y);
    float dy = static_cast<float>(y) / static_cast<float>(down) - 0.42f;
    for (int x = 0; x < across; x++, dot++) {
      float dx = static_cast<float>(x) / across - 0.5f, toLamp = dx * way.x + dy * way.y;
      float edge =
              std::clamp((std::sqrt(dx * dx * 0.444f + dy * dy) / 0.78f - 0.6f) * 2.5f, 0.f, 1.f) * std::clamp(0.8f - toLamp, 0.f, 1.f),
            lit = std::max(0.f, toLamp - 0.12f);
      // Squared, so the light grows gently: a toLamp of 0.42 leaves 0.3 and gives 0.054.
      lit *= lit * 0.6f;
      auto near = soft.At(x);
      // The card comes out opaque. The weights 77, 151 and 28 add up to 256, so grey stays within
      // 0 to 255 and can index the palette.
      uint32_t red = *dot >> 16 & 255, green = *dot >> 8 & 255, blue = *dot & 255, out = 0xFF000000,
               grey = (red * 77 + green * 151 + blue * 28) >> 8;
      // Faint colours gain; loud ones would look cheap, dark ones above all.
      float loud = static_cast<float>(std::max({red, green, blue}) - std::min({red, green, blue})) / 255,
            more = 0.15f - loud * (0.5f - 0.0008f * static_cast<float>(grey));
      for (int part = 0; part < 3; part++) {
        float tone = static_cast<float>(*dot >> (part * 8) & 255);
        // Pushes the tone away from grey by more, which is negative for loud colours, and away
        // from its blurred surroundings by a tenth, which sharpens.
        tone += (tone - static_cast<float>(grey)) * more + (tone - 255 * near[part]) * 0.1f;
        // The clamp is needed before the next line, which uses the tone as an index into 256
        // entries.
        tone = std::clamp(tone * (1 - fall[part] * edge) + palette[part][grey], 0.f, 255.f);
        tone += bloom * 1.4f * (2 * near[part] - 1) * lifts[near[part] > 0.5f][static_cast<int>(tone)];
        // Adds a share of what is missing to 255, so bright tones are not cut off.
        tone += (bloom * 0.16f * near[part] + lit * shine[part]) * (255 - tone);
        out |= static_cast<uint32_t>(std::clamp(tone + 0.5f, 0.f, 255.f)) << (part * 8);
      }
      *dot = out;
    }
  }
}

}

Canvas PaintMoment(const Look& look, const Moment& m) {
  using namespace Views;
  auto& f = m.framing;
  auto light = LightIn(f, m.place, m.tint);
  auto lamp = LampFor(f, light);
  Around around{.seed = m.seed, .face = f.face, .clear = 105 * f.size, .lamp = lamp};
  Canvas c(cardWidth, cardHeight);
  // Comes before the background, because the halo needs her outline and the pieces need the kept
  // spots that this fills in.
  auto figure = paintHer(look, m, lamp, around);
  {
    // What is out of focus needs fewer dots.
    Canvas::Finer coarse(f.ground.z > 0 && f.blur >= 2 ? std::min(c.Dots(), 1.f) : c.Dots());
    Canvas behind(cardWidth, cardHeight);
    if (f.ground.z > 0) paintGround(behind, m);
    // Six channels adding up to 6 mean white above and below, which would change nothing.
    if (f.above.r + f.above.g + f.above.b + f.below.r + f.below.g + f.below.b < 6)
      behind.FillAll(Brush::Down(0, cardHeight, {{0, f.above}, {1, f.below}}), Blend::Multiply);
    PaintPieces(behind, f.behind, around);
    if (!f.friends.empty()) paintFriends(behind, m, lamp, light);
    paintHalo(behind, figure, f, light);
    // The same pieces are painted twice, here behind her and later before her; the flag tells the
    // two calls apart.
    around.isBehind = true;
    PaintPieces(behind, f.around, around);
    around.isBehind = false;
    c.Draw(behind);
    // Needs the finished background, and so comes after all that is painted into it.
    StandIn(figure, behind, f.lamp, f.face, light, ReadFriends(f.friends));
  }
  c.Draw(figure);
  if (!f.nest.empty()) {
    // Reckoned just for the nest, from her with the friends beside her, and cleared so that later
    // pieces do not see them.
    around.edges = edgesOf(figure);
    PaintPieces(c, f.nest, around);
    around.edges.clear();
  }
  if (!f.shadow.empty()) paintShadow(c, figure, f, around);
  PaintPieces(c, f.around, around);
  // Another seed, or the pieces before her would repeat the scatter of those around her.
  around.seed += 100;
  PaintPieces(c, f.before, around);
  if (!f.close.empty()) {
    Canvas::Finer coarse(0.5f);
    Canvas close(cardWidth, cardHeight);
    // What is close to the lens is large and blurred, so a wider space is kept free around her
    // face.
    around.clear *= 1.25f;
    around.isClose = true;
    PaintPieces(close, f.close, around);
    close.Blur(7);
    c.Draw(close, {}, 1, 0.9f);
  }
  // Last, since it grades all layers as one picture and reckons its palette from their common
  // brightness.
  develop(c, light, {f.lamp.x, f.lamp.y});
  return c;
}

}
