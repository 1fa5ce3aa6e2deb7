#pragma once
// A player made of code: touches the notes of a live when they are due, through the ordinary touch input.
//
//   Live::AutoPlayer player(play, 0.95f);
//   player.Play(fingers, time);                // before each frame; `time` is what the music will have reached then
#include "Play.h"
#include "engine/core/Random.h"

namespace Live {

class AutoPlayer {
public:
  // The share of notes that are hit perfectly; at 1 every touch is exactly on time. The others are hit too early or too
  // late, or not at all.
  explicit AutoPlayer(const Play& play, float accuracy = 1, uint64_t seed = 1);
  void Play(Engine::Touches& fingers, float time);

  bool IsDone() const { return next == actions.size(); }

private:
  enum class Kind { Down, Move, Up };
  struct Action {
    float time;
    Kind kind;
    int64_t finger;
    Engine::Vec2 place;
  };
  void Plan();
  void PlanNote(const NoteBase& note);
  float Error();                                // seconds; far off when the note is left out
  const Live::Play& play;
  float accuracy;
  Engine::Random random;
  int32_t song = -1;
  int64_t finger = 1000;
  std::vector<Action> actions;
  size_t next = 0;
};

// Plays the live on the stage to its last note, or for some seconds and on with the next call; for walks. Throws
// std::runtime_error when there is none, or it stands still.
void Perform(Engine::Touches& fingers, float accuracy, double seconds = std::numeric_limits<double>::infinity());

}
