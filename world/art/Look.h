#pragma once
// How somebody looks, stands and feels: everything the figure painter needs to know.
#include <string>

#include "Canvas.h"
#include "Glyphs.h"
#include "engine/core/TypeInfo.h"

namespace World::Art {

ENUMERATION(Bangs, int32_t, Soft, Straight, Parted, Swept, Curtain, Wild)
ENUMERATION(Hairdo, int32_t, Short, Bob, Long, Wavy, TwinTails, LowTwins, Ponytail, SideTail, Buns, Braids, HalfUp)
ENUMERATION(Mood, int32_t, Calm, Smile, Laugh, Shy, Angry, Sad, Surprised, Wink, Sing)
ENUMERATION(Stance, int32_t, Stand, Wave, Sing, Heart, Point, Peace, Sit, Hold, Carry, Guitar, Cheeks, Cheer, Hair, Puppet)
ENUMERATION(Outfit, int32_t, Stage, Uniform, Casual, Lesson)
ENUMERATION(Trinket, int32_t, None, Ribbon, Flower, Star, Clip, Headphones, Beret, Crown, Glasses, Band)

struct Look {
  RECORD(Look, Engine::NoBase)
  FIELD(hair, Color) = Rgb(0xF2A65A);
  FIELD(hairTip, Color) = Rgb(0xF8C98B);       // the colour runs into this one towards the tips
  FIELD(eye, Color) = Rgb(0xE0763B);
  FIELD(eyeGlow, Color) = Rgb(0xFFE08A);       // the light in the lower half of the iris
  FIELD(skin, Color) = Rgb(0xFFE9DC);
  FIELD(hairdo, Hairdo) = Hairdo::Bob;
  FIELD(bangs, Bangs) = Bangs::Soft;
  FIELD(hairLength, float) = 1;
  FIELD(hairWave, float) = 0;
  FIELD(sideLock, float) = 1;                  // length of the locks before the ears; 0 for none
  FIELD(ahoge, int32_t) = 0;                   // loose hairs standing up on the crown
  FIELD(eyeWidth, float) = 1;
  FIELD(eyeHeight, float) = 1;
  FIELD(eyeTilt, float) = 0;                   // above 0: outer corner raised
  FIELD(jaw, float) = 0;                       // above 0: a slender face, below: a round one
  FIELD(mole, int32_t) = 0;                    // beauty spot under the left (−1) or right (1) eye
  FIELD(fang, bool) = false;
  FIELD(browTilt, float) = 0;
  FIELD(browWeight, float) = 1;
  FIELD(trinket, Trinket) = Trinket::None;
  FIELD(main, Color) = Rgb(0xFF8FB8);          // her own colour
  FIELD(accent, Color) = Rgb(0xFFF3C4);
  FIELD(cut, int32_t) = 0;                     // of the stage dress, one for each group: 0 pop, 1 parade, 2 dream
  RECORD_END
};

struct HeadPose {
  float turn = 0;                              // degrees; above 0 she looks to the right of the picture
  float nod = 0;                               // above 0: down
  float tilt = 0;
  Vec2 gaze;                                   // −1..1 each
  Mood mood = Mood::Smile;
};

struct Pose {
  HeadPose head;
  Stance stance = Stance::Stand;
  Outfit outfit = Outfit::Stage;
  Glyph prop = Glyph::None;                    // in the hand (Hold) or before the chest (Carry)
  Color propColor = Rgb(0xFF7FA8);
  bool small = false;                          // two and a half heads tall, as on the little stage
  enum class Show { All, Clothes, Behind, Head } show = Show::All;
  int dress = 0;                               // of the stage dress: 0 her own colour, 1 white and gold, 2 night
  float lean = 0;                              // degrees, of the whole body
  float swing = 1;                             // of the hips: −1 to the left, 1 to the right
  bool mirrored = false;
};

}
