#pragma once
// How a card shows its moment: where the camera stands, how she holds her head, the light, and all that is behind and before her.
// ../cast/framings.txt lists them; places in the picture are those of a card, 640 × 960.
#include "Look.h"
#include "Scenes.h"

namespace World::Art {

// What a picture may hold besides its people: lights, the sky, a hall, the ground she lies on, what fills the air, what stands near.
// Of what fills the air there are `at.x` pieces, `at.y` large. Besides these any Glyph may stand there, as a thing in space.
ENUMERATION(Motif, int32_t, Thing, Glow, Rays, Spot, Sun, Moon, Stars, Galaxy, Comet, Aurora, Firework, Curtain, Meadow, Clover,
  FallenLeaves, Snowfield, Petals, Leaves, Flakes, Rain, Spray, Sparks, Confetti, Streamers, Feathers, Notes, Pages, Hearts, Twinkles,
  Bokeh, Crowd, Blossom, Branch, Lantern, Grass, Sprout, Table, Cup, Pane, Frost, Bulbs, Cat, Paws, Rabbit, Chestnut, MontBlanc, Takoyaki,
  Rose, Garland, Balloon, Letters, Trail, Stave, Tufts, Daisies, Clovers, Dusk, Dapples, Panes)

struct Piece {
  Motif motif = Motif::Glow;
  Glyph glyph = Glyph::None;
  Engine::Vec2 at;
  float size = 100, turn = 0;
  Engine::Color color{1, 1, 1, 1};
};
// "Moon 480,200 130 #FFF0C0 / Stars 90,3": each has a place, a size, an angle and a colour, as far as it needs them.
std::vector<Piece> ReadPieces(const std::string& text);

struct Friend {
  int idol = 0;
  Stance stance = Stance::Stand;
  Mood mood = Mood::Smile;
  Engine::Vec2 face;
  float size = 1, turn = 0, lean = 0;
  std::string arms;                            // as in Framing
};
std::vector<Friend> ReadFriends(const std::string& text);

struct Framing {
  RECORD(Framing, Engine::NoBase)
  FIELD(id, int32_t) = 0;                      // of the card
  FIELD(face, Engine::Vec2) = { 320, 380 };
  FIELD(size, float) = 1.6f;
  FIELD(camera, Engine::Vec3) = { 0, 0, 2400 };  // around her, from above, how far away
  FIELD(lean, float) = 0;
  FIELD(head, Engine::Vec3) = { 0, 0, 0 };       // turn, nod, tilt, as they are seen in the picture
  FIELD(gaze, Engine::Vec2) = { 0, 0 };
  FIELD(mirrored, bool) = false;
  FIELD(arms, std::string);                    // at the left and the right of the picture: see Arms in Moments.cpp
  FIELD(legs, Stance) = Stance::Stand;         // borrowed too; Stand: her own
  FIELD(drift, Engine::Vec3) = { 0, 0, 0 };      // where air takes her hair and skirt, as a share of their weight
  FIELD(flight, float) = 0;                    // how high her skirt flies
  FIELD(wind, Engine::Vec2) = { 0, 0 };          // degrees by which long hair is blown to the right, and spread to both sides
  FIELD(lamp, Engine::Vec3) = { -0.6f, -0.7f, 0.9f };
  FIELD(air, Engine::Color) = Rgb(0, 0);       // left out, light is as in her place
  FIELD(shade, Engine::Color) = Rgb(0, 0);
  FIELD(rim, Engine::Color) = Rgb(0, 0);
  FIELD(back, Engine::Color) = Rgb(0, 0);
  FIELD(ground, Engine::Vec3) = { 0.5f, 0.5f, 1 };               // what of her place is seen: its middle, and how near
  FIELD(slant, float) = 0;
  FIELD(blur, float) = 3;
  FIELD(above, Engine::Color) = Rgb(0xFFFFFF);                 // the place is seen through these, from above down
  FIELD(below, Engine::Color) = Rgb(0xFFFFFF);
  FIELD(behind, std::string);
  FIELD(friends, std::string);                 // who else is there: "2 Cheer Laugh 120,420 0.9 20 / …"
  FIELD(nest, std::string);                    // what grows over the edges of whoever lies in it
  FIELD(shadow, std::string);                  // what keeps light from everything: Dapples, Panes, Dusk
  FIELD(around, std::string);                  // what winds around her: a Trail or a Stave
  FIELD(before, std::string);
  FIELD(close, std::string);                   // too near to be sharp
  RECORD_END
};

}
