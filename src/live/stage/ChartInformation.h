#pragma once
// A chart file read into notes with their times, and the two maps that turn ticks into seconds and seconds into scroll time.
#include "LiveTypes.h"
#include "engine/core/Bytes.h"
#include <stdexcept>
#include <string>
#include <vector>

struct LiveMusicMaster;

// A chart that cannot be played: not there, empty or with values outside their range.
struct ChartError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

namespace ByteExtension {
constexpr uint8_t GetRange(uint8_t num, int start, int length) { return static_cast<uint8_t>(num >> start & 0xFF >> (8 - length)); }
}

// A line bent at the points where it was told to.
class NoteTimeManager {
public:
  struct Data {
    float Tick, Multiplier, TotalTime;
    float GetTime(float x) const { return TotalTime + (x - Tick) * Multiplier; }
  };
  void Add(float tick, float multiplier);             // in increasing order
  float GetTime(float x) const;
  float GetMinMultiplier() const;

private:
  std::vector<Data> pieces;
};

class ChartInformation {
public:
  struct NoteData {
    int32_t EffectType = 0;
    NoteType Type = NoteType::Tap;
    float TapTime = 0;                                // seconds from the start of the song
    int32_t Pos = 0, Size = 1;                        // leftmost lane, width
    int32_t Hand = 0;                                 // the parts of a hold share it
    int32_t TriggerEffectId = -1;
    bool HasTriggerEffect() const { return TriggerEffectId != -1; }
    void ConvertType(NoteType type) {
      Type = type;
      EffectType = 0;
    }
  };

  ChartInformation() = default;
  // Both throw a ChartError.
  ChartInformation(const LiveMusicMaster& master, int32_t difficulty, ChartFileType fileType);
  ChartInformation(Engine::ByteView file, int32_t musicId, int32_t bpm);
  static std::string GetChartFileName(std::string_view musicIdStr, int32_t difficulty, ChartFileType fileType);

  int32_t MusicId = 0;
  int32_t TicksPerMeasure = 0;
  std::vector<NoteData> NoteDatas;                    // in order of time
  NoteTimeManager BpmChangeManager;                   // ticks to seconds
  NoteTimeManager SoflanManager;                      // seconds to scroll time
  std::vector<int32_t> TriggerEffectIds;

  int32_t Count(NoteType type) const;
  // For medleys: only the notes of a time window, with holds that were cut made whole.
  void SetSpan(float startTime, float endTime);
  void ChangeSkillNoteCount(int32_t targetSkillNoteCount);
};
