#pragma once
// Dances in space, for music videos: video/moves.txt says which posture falls on which count, a video's own table who dances which of
// them where. Bodies go down on the beat, arms arrive with it and swing on a little, hair and skirts follow later.
#include "world/cast/Cast.h"
#include "world/form/Person.h"
#include "world/form/Stances.h"
#include "world/music/Score.h"

namespace World::Stage {

using Engine::Vec2;
using Engine::Vec3;

// One row of a video's table: what is danced from here on, and how it is seen until the next row. Pairs run from the first to the second.
struct Shot {
  RECORD(Shot, Engine::NoBase)
  FIELD(part, std::string);                    // of the song
  FIELD(beat, float) = 0;                      // within it
  FIELD(place, Art::Place) = Art::Place::Stage;
  // Where in the picture they are: Dance.cpp. >form when they walk there, form~ with left and right the other way round; only a dash
  // leaves them where they were.
  FIELD(form, std::string);
  // 31: the third has its first place and the first its second; all others come after them. Stages take the colour of the last one named.
  FIELD(who, std::string);
  FIELD(move, std::string);  // with a ~ behind it to the other side; as many as there are places: bold/shy~
  FIELD(late, float) = 0;  // so many counts after the one before
  FIELD(size, Vec2);  // so much of them fills the picture's height; they are 1200 tall
  FIELD(high, Vec2);  // above the ground, in the middle of the picture
  FIELD(turn, Vec2);  // see Form::Camera
  FIELD(nod, Vec2);
  FIELD(tilt, Vec2);
  RECORD_END
  double from = 0, to = 0;  // beats of the song
  size_t PlaceOf(size_t dancer) const;  // among those of its form
  bool IsNamed(size_t dancer) const { return who.contains(static_cast<char>('1' + dancer)); }
};

// Of arms and feet as they are called in video/moves.txt.
Form::Posture MakePosture(std::string_view left, std::string_view right, std::string_view feet, float turn, float nod);

std::vector<Shot> ReadShots(const std::filesystem::path& file, const Song& song);

class Dance {
public:
  Dance(const std::filesystem::path& moves, const std::vector<Shot>& shots, size_t dancers);

  struct Moment {
    Form::Posture from, to;  // on the way between them
    float body = 1, arms = 1;
    Vec3 at;  // on the ground, or above it
    float facing = 0;  // degrees, to the right of the picture
    Vec3 drift;  // see Form::Bones
    float swirl = 0;
    Art::Mood mood = Art::Mood::Smile;
  };
  Moment At(size_t who, double beat) const;

private:
  struct Key {
    double beat;
    float take;  // beats of the way there
    Form::Posture posture;
    float facing, hop, bounce;
    Art::Mood mood;
  };
  struct Spot {
    double beat;
    Vec3 at;
    float facing;
    bool isCut;  // she was elsewhere before
  };
  struct Dancer {
    std::vector<Key> keys;
    std::vector<Spot> spots;
  };
  std::vector<Dancer> dancers;
  Moment still(const Dancer& dancer, double beat) const;  // without what hangs
};

}
