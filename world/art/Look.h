#pragma once
// How somebody looks, stands and feels: everything the figure painter needs to know.
#include <string>

#include "Canvas.h"
#include "Glyphs.h"
#include "engine/core/TypeInfo.h"

namespace World::Art {

// The last two are no moods: eyes closed, lips apart, as in blinking and between two syllables; and grief or anger at its loudest.
ENUMERATION(Mood, int32_t, Calm, Smile, Laugh, Shy, Angry, Sad, Surprised, Wink, Sing, Blink, Shout)
ENUMERATION(Stance, int32_t, Stand, Wave, Sing, Heart, Point, Peace, Hold, Carry, Guitar, Cheeks, Cheer, Hair, Puppet, Skip, Captain,
  Bashful, Notes, Poise, Pocket, Fight, Still, Curtsy, Proud, Snack, Drowsy, Jump, Run, Ledge, Umbrella, Reach, Lean, Lying, Pane, Write,
  Ribbon, Offer, Hush, Tear, Crowning, Listen, Embrace, Spread, Twirl, Ease, Plead, Cross, Gasp, Startle, Think, Huff, Clasp, Alone,
  Scratch, Pout, Slouch, Croon, Eager, Kindly, Invite, Behind, Dream, Love, Strive, Keys, Drum, Welcome)
// The last two: what she puts on for a festival by night, and in the snow.
ENUMERATION(Outfit, int32_t, Stage, Uniform, Casual, Lesson, Festival, Winter)
// What she wears on stage, in the colours and with the ornaments of her group.
ENUMERATION(Bottom, int32_t, Frills, Pleats, Bell, Long, Tail, Balloon, Shorts, Trousers)
ENUMERATION(Sleeves, int32_t, Puff, None, Jacket, Wide, Loose)
ENUMERATION(Legwear, int32_t, Socks, Knee, Over, Tights, Boots, Bare)
ENUMERATION(Gleam, int32_t, Round, Heart, Star, Ring)
// What she wears when nobody looks.
ENUMERATION(Casual, int32_t, Overalls, Jersey, Cardigan, Vest, Blouse, Bomber, Band, Parka, Lace, Tweed, Jumper, Pyjamas, Shawl, Sailor)
ENUMERATION(Trinket, int32_t, None, Ribbon, Flower, Star, Clip, Headphones, Beret, Crown, Glasses, Band)

ENUMERATION(TressKind, int32_t, Lock, Wisp, Tail, Braid, Drill, Bun)
// Hair in space, as ../cast/hair.txt lists it: see ../form/Hair.h.
struct Tress {
  RECORD(Tress, Engine::NoBase)
  FIELD(idol, int32_t) = 0;
  FIELD(kind, TressKind) = TressKind::Lock;
  FIELD(twin, bool) = false;                   // there is another on the other side
  FIELD(count, int32_t) = 1;                   // so many side by side, from the first way to the second; in a tail so many around it
  FIELD(width, float) = 30;                    // of each
  FIELD(root, float) = 0.5f;                   // share of the width where it begins
  FIELD(tip, float) = 0;                       // and where it ends: above 0 it is cut
  FIELD(wave, float) = 0;                      // how far it swings to and fro
  FIELD(rough, float) = 0;                     // how unlike its neighbours each is
  FIELD(path, std::string);                    // knots a,b,c from the root to the tip; a second way after a slash
  RECORD_END
  std::vector<std::vector<Engine::Vec3>> ways;
};

struct Look {
  RECORD(Look, Engine::NoBase)
  FIELD(hair, Color) = Rgb(0xF2A65A);
  FIELD(hairTip, Color) = Rgb(0xF8C98B);       // the colour runs into this one towards the tips
  FIELD(wild, float) = 0.5f;                   // how unevenly light breaks on her hair: 0 in one band, 1 lock by lock
  FIELD(shine, float) = 0;                     // above 0 that light lies further up
  FIELD(eye, Color) = Rgb(0xE0763B);
  FIELD(eyeGlow, Color) = Rgb(0xFFE08A);       // the light in the lower half of the iris
  FIELD(skin, Color) = Rgb(0xFFE9DC);
  FIELD(parting, float) = 0;                   // where the hair parts, from the middle of the head
  FIELD(forehead, float) = 0;                  // how much of it is seen: 1 up to the parting
  // Faces: everything here is 0 or 1 for the plainest one and may go somewhat below and above.
  FIELD(cheeks, float) = 0;                    // round
  FIELD(jaw, float) = 0;                       // broad
  FIELD(chin, float) = 0;                      // long
  FIELD(eyeWidth, float) = 1;
  FIELD(eyeHeight, float) = 1;
  FIELD(eyeTilt, float) = 0;                   // above 0: outer corner raised
  FIELD(eyeApart, float) = 0;
  FIELD(eyeLow, float) = 0;                    // children have their eyes further down, and brows with them
  FIELD(lidFlat, float) = 0;                   // above 0 the upper lid runs level, as with proud or sleepy people
  FIELD(lids, float) = 1;                      // how far she keeps her eyes open
  FIELD(iris, float) = 1;                      // size
  FIELD(lashes, float) = 1;
  FIELD(lashTone, float) = 0;                  // above 0 they take the colour of her hair
  FIELD(gleam, Gleam) = Gleam::Round;          // the smaller light in her eyes
  FIELD(browTilt, float) = 0;                  // above 0: the inner ends down
  FIELD(browWeight, float) = 1;
  FIELD(browLength, float) = 1;
  FIELD(browArch, float) = 0.5f;
  FIELD(browHeight, float) = 0;                // above her eyes
  FIELD(mouth, float) = 1;                     // width
  FIELD(grin, float) = 0.6f;                   // how far she opens her mouth to smile; 0: never
  FIELD(laugh, float) = 0.84f;                 // how far her eyes stay open when she laughs; 0: shut
  FIELD(smirk, float) = 0;                     // above 0 the right corner of her mouth goes up more than the other
  FIELD(lips, float) = 0;                      // how much she paints them
  FIELD(catMouth, bool) = false;
  FIELD(fang, int32_t) = 0;                    // on the left (−1) or right (1)
  FIELD(mole, int32_t) = 0;                    // beauty spot under the left (−1) or right (1) eye
  FIELD(freckles, bool) = false;
  FIELD(age, float) = 0;                       // 1: the lines of somebody who has laughed and frowned for seventy years
  FIELD(trinket, Trinket) = Trinket::None;
  FIELD(bottom, Bottom) = Bottom::Frills;
  FIELD(sleeves, Sleeves) = Sleeves::Puff;
  FIELD(legwear, Legwear) = Legwear::Knee;
  FIELD(casual, Casual) = Casual::Cardigan;
  FIELD(build, float) = 1;                     // of her trunk and limbs: below 1 slender
  FIELD(shoulders, float) = 1;
  FIELD(hips, float) = 1;
  FIELD(headTurn, float) = 0;                  // how she holds her head before somebody
  FIELD(headTilt, float) = 0;
  FIELD(stand, Stance) = Stance::Wave;         // how she stands when nothing else is asked of her
  FIELD(ease, Stance) = Stance::Stand;         // and in everyday clothes; Stand: the same
  FIELD(greet, Stance) = Stance::Peace;        // what she does to greet somebody
  FIELD(glad, Stance) = Stance::Clasp;         // and when she laughs while she talks
  FIELD(main, Color) = Rgb(0xFF8FB8);          // her own colour
  FIELD(accent, Color) = Rgb(0xFFF3C4);
  FIELD(cut, int32_t) = 0;                     // of the stage dress: 0 to 2 are those of the groups
  RECORD_END
  std::vector<Tress> tresses;
  float tall = 1;                              // the body against that of somebody of 158 cm; all heads are alike
};

enum class Hand { Relaxed, Open, Flat, Fist, Grip, Cup, Point, Peace, Pinch, Arch, Pen, Clip, Tray, Hidden };

struct HeadPose {
  float turn = 0;                              // degrees; above 0 she looks to the right of the picture
  float nod = 0;                               // above 0: down
  float tilt = 0;
  Vec2 gaze;                                   // −1..1 each; 0: at whoever looks at her
  Mood mood = Mood::Smile;
  float lids = 1;                              // how far they are open, as a share of what her mood says
  float voice = -1, pout = 0;                  // when she sings: how far her mouth is open, how round
  bool small = false;                          // a little figure's: huge eyes set low, no nose
};

struct Pose {
  HeadPose head;
  Stance stance = Stance::Stand;
  Outfit outfit = Outfit::Stage;
  Glyph prop = Glyph::None;                    // in the hand (Hold) or before the chest (Carry)
  bool small = false;                          // two and a half heads tall, as on the little stage
  float print = 1;                             // how finely her clothes are made and printed: less for who is only seen from afar
  float reach = 0;                             // above 0: little arms, so much longer, go wherever they are told
  enum class Show { All, Clothes, Fitting, Head, Face } show = Show::All;
  int dress = 0;                               // of the stage dress: 0 her own colour, 1 white and gold, 2 night
  float lean = 0;                              // degrees, of the whole body
  bool isHeadSet = false;                      // the head stays as `head` says: other faces will be laid over this one
  bool mirrored = false;                       // arms and legs; her hair stays as it is
};

// The head against the body, and where its middle lies.
inline float HeadScale(const Pose& pose) { return pose.small ? 1.5f : 0.712f; }
inline Vec2 HeadAt(const Pose& pose) { return {0, pose.small ? -180.f : -97.f}; }

}
