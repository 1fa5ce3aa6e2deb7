#pragma once
// A chart as the makers of charts see it: notes on lanes at ticks of the song.
#include <cstdint>
#include <string>
#include <vector>

namespace World {

enum class ChartNoteType : uint8_t {
  Tap,
  Skill,
  LongStart,
  SkyLongStart,
  LongMiddle,
  SkyLongMiddle,
  LongEnd,
  SkyLongEnd,
  LongEndFlick,
  Flick
};
constexpr int chartLanes = 7;

struct ChartNote {
  int tick = 0;
  ChartNoteType type = ChartNoteType::Tap;
  int lane = 0, size = 1;       // leftmost lane, width
  int hand = 0;                 // 0 left, 1 right; the parts of a hold share it
  int effect = 0;               // look and sound within the type, 0 to 7
  int trigger = -1;             // stage effect, 0 to 255
};

struct ChartChange {
  int tick = 0;
  float value = 0;
};

struct Chart {
  int ticksPerMeasure = 192;
  std::vector<ChartNote> notes;          // in order of time
  std::vector<ChartChange> tempos;       // beats per minute, whole numbers; the first one belongs to the song
  std::vector<ChartChange> speeds;       // 1 is normal
};

inline bool StartsHold(ChartNoteType t) { return t == ChartNoteType::LongStart || t == ChartNoteType::SkyLongStart; }
inline bool InsideHold(ChartNoteType t) { return t == ChartNoteType::LongMiddle || t == ChartNoteType::SkyLongMiddle; }
inline bool EndsHold(ChartNoteType t) {
  return t == ChartNoteType::LongEnd || t == ChartNoteType::SkyLongEnd || t == ChartNoteType::LongEndFlick;
}
// Thumbs that flick side by side collide.
inline bool Collide(const ChartNote& a, const ChartNote& b) {
  auto flicks = [](ChartNoteType t) { return t == ChartNoteType::Flick || t == ChartNoteType::LongEndFlick; };
  return a.tick == b.tick && flicks(a.type) && flicks(b.type) && a.lane <= b.lane + b.size && b.lane <= a.lane + a.size;
}

}
