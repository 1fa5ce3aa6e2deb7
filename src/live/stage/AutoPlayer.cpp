/*
 * Plays a live by itself by turning its notes into a timed list of touches. Play plans the list
 * anew whenever the song index changes, then sends every touch that is due, in order, to the touch
 * input. Perform drives this frame by frame and keeps the player between calls, so that a live can
 * be played in portions.
 */
#include "AutoPlayer.h"
#include "engine/App.h"

namespace Live {

static constexpr float low = -0.35f, high = 0.1f;     // below and above the line that ends sky holds
static constexpr float leftOut = 100;

AutoPlayer::AutoPlayer(const Live::Play& play, float accuracy, uint64_t seed) : play(play), accuracy(accuracy), random(seed) {}

// Below an accuracy of 1, the hit share lands within 0.03 seconds and the rest picks one of five
// entries evenly. At 0.9, about 4% of notes are off by 0.07 and 2% are left out.
float AutoPlayer::Error() {
  if (accuracy >= 1) return 0;
  float side = random.Next() & 1 ? 1.f : -1.f;
  if (random.Value() < accuracy) return side * random.Range(0.f, 0.03f);
  constexpr float errors[]{0.07f, 0.07f, 0.12f, 0.17f, leftOut};
  return side * errors[random.Range(int64_t{0}, int64_t{5})];
}

void AutoPlayer::Plan() {
  song = play.Notes.SongIndex();
  actions.clear();
  next = 0;
  // Notes with a predecessor are skipped, as PlanNote reaches them from the head of their chain.
  for (auto& note : play.Notes.AllNotes())
    if (!NoteTypeExtension::HasPreviousNote(note.Type)) PlanNote(note);
  // At equal times a finger's actions keep the order down, move, up, which is the order of the
  // enum.
  std::ranges::sort(actions, {}, [](auto& action) { return std::tuple(action.time, action.finger, action.kind); });
}

void AutoPlayer::PlanNote(const NoteBase& note) {
  float error = Error();
  if (std::abs(error) >= leftOut) return;
  int64_t id = ++finger;
  auto act = [&](float time, Kind kind, float x, float y) { actions.push_back({time, kind, id, {x, y}}); };
  // The error shifts only the first touch; the later notes of a hold are met at their exact times.
  float time = note.Time + error, y = NoteTypeExtension::IsSky(note.Type) ? high : low;
  act(time, Kind::Down, note.Position, y);
  if (note.Type == NoteType::Flick) act(time + 0.005f, Kind::Move, note.Position, y += 0.2f);
  if (!note.IsLong() || !note.Next) return act(time + 0.06f, Kind::Up, note.Position, y);

  // For notes at 10 and 10.5 the slide comes at 10.46; at 10 and 10.02 the midpoint, 10.01, keeps
  // it from preceding the earlier note.
  for (const NoteBase *from = &note, *to = note.Next; to; from = to, to = to->IsLong() ? to->Next : nullptr) {
    // Slides over shortly before it has to be there.
    if (to->Position != from->Position) act(std::max(to->Time - 0.04f, (from->Time + to->Time) / 2), Kind::Move, to->Position, y);
    switch (to->Type) {
      case NoteType::LongEnd: return act(to->Time, Kind::Up, to->Position, y);
      case NoteType::SkyLongEnd: act(to->Time, Kind::Move, to->Position, low); return act(to->Time + 0.06f, Kind::Up, to->Position, low);
      case NoteType::LongEndFlick:
        act(to->Time, Kind::Move, to->Position, y + 0.2f);
        return act(to->Time + 0.06f, Kind::Up, to->Position, y + 0.2f);
      default: break;
    }
  }
  act(actions.back().time + 0.06f, Kind::Up, note.Position, y);      // a hold without an end
}

void AutoPlayer::Play(Engine::Touches& fingers, float time) {
  if (song != play.Notes.SongIndex()) Plan();
  for (; next < actions.size() && actions[next].time <= time; ++next) {
    auto& action = actions[next];
    auto pixel = play.Settings().Screen.ToPixel(action.place);
    // How long ago the touch was due, since a frame rarely falls exactly on it.
    float age = time - action.time;
    if (action.kind == Kind::Down) fingers.Down(action.finger, pixel, age);
    if (action.kind == Kind::Move) fingers.Move(action.finger, pixel);
    if (action.kind == Kind::Up) fingers.Up(action.finger, pixel, age);
  }
}

void Perform(Engine::Touches& fingers, float accuracy, double seconds) {
  constexpr double frame = 1 / 60.0, patience = 30;
  auto* play = Play::Current();
  if (!play) throw std::runtime_error("no live is running");
  static std::optional<AutoPlayer> kept;
  static const Play* keptFor = nullptr;
  static float reached = 0;                             // a later live may lie where the one before lay
  if (!kept || keptFor != play || play->Time() < reached || kept->IsDone()) {
    kept.emplace(*play, accuracy);
    keptFor = play;
  }
  // Drops the kept player on every way out, exceptions included, except when the seconds run out:
  // then the next call goes on with the same plan.
  struct End {
    ~End() {
      if (isOver) kept.reset();
    }
    bool isOver = true;
  } end;
  auto& player = *kept;
  double waited = 0;
  while (Play::Current() == play && !(play->IsOver() && player.IsDone())) {
    reached = play->Time();
    if ((seconds -= frame) < 0) {
      end.isOver = false;
      return;
    }
    float before = play->Time();
    player.Play(fingers, before + static_cast<float>(frame));
    Engine::App::Frame(frame);
    // Counts only frames in a row without progress; any movement of the live's time sets it back
    // to 0.
    waited = Play::Current() == play && play->Time() == before ? waited + frame : 0;
    if (waited > patience) throw std::runtime_error("the live stands still");
  }
}

}
