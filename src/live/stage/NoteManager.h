#pragma once
// The notes of a live: made from the chart, brought into view when they are due, missed when they have passed.
//
// A view draws ActiveNotes() and BarLines() as they are after each frame; notes stay where they are in memory until the
// next song of a medley.
#include "ChartInformation.h"
#include "NoteBase.h"
#include "SkillManager.h"

// What judgements are told to.
class ILiveStage {
public:
  virtual ~ILiveStage() = default;
  virtual void OnEvaluated(NoteBase& note, Evaluation evaluation) = 0;
  virtual void GoTo(float time) = 0;            // before and after the touches of that moment
  virtual void PlayTapSE(std::string_view name) = 0;
  virtual void StartLoopSE() = 0;               // a hold begins
  virtual void StopLoopSE() = 0;
};

struct MedleySong {
  ChartInformation Chart;
  float MusicStartTime = 0, MusicEndTime = 0, MusicLength = 0;
  float GetEndTimeWithFadeDurationConsidered() const {
    return std::min(MusicLength - LiveStageConfig::MedleyBGMFadeDuration, MusicEndTime);
  }
};

struct BarLine {
  float tick, addTick, soflanTime, t = 1;
};

class NoteManager {
public:
  // The cards of the unit in order, none for an empty place. Trigger effects belong to the animated stage.
  struct Settings {
    std::vector<const CardMaster*> skillCards;
    LiveStageOption option;
    bool allowTriggerEffects = false;
    std::vector<int32_t> judged = {};           // of the first song, by their numbers: they don't come again
  };
  NoteManager(const LiveStage::Clock& clock, SkillManager& skillManager, ILiveStage& stage, Settings settings);

  void Initialize(ChartInformation chart, float startTime);
  void InitializeMedley(std::vector<MedleySong> medley, int32_t medleyIndex, float startTime);
  void CreateNextMedleyNotes();
  void SetSynchroZoneNote(int32_t musicId);

  void ShowNotes();                             // at most one a frame
  void ShowNotesInReach();                      // whatever could be hit now
  NoteBase* TakePassedNote();                   // no longer to be hit; none when there is no such note
  void UpdatePlaces();                          // last in a frame: where everything is drawn
  void EvaluateNote(NoteBase& note, Evaluation evaluation);

  // Where a live that is cut off now goes on: not later than the first note that is still to be hit. Of those that come after
  // it, some have been judged already. `followed`: what fingers rest on.
  struct Rest {
    float from;
    std::vector<int32_t> judged;
  };
  Rest GetRest(std::span<NoteBase* const> followed) const;

  int32_t TotalCombo() const { return totalCombo; }
  const std::vector<int32_t>& TriggerEffectIds() const { return ownChart.TriggerEffectIds; }     // none in a medley
  const MedleySong* CurrentSong() const { return songs.empty() ? nullptr : &songs[songIndex]; }
  int32_t SongIndex() const { return static_cast<int32_t>(songIndex); }
  bool IsLastSong() const { return songIndex + 1 >= songs.size(); }
  bool IsEmpty() const { return nextWaiting == waitingNotes.size() && DisplayNotes.empty(); }
  const LiveStageOption& Option() const { return settings.option; }
  const std::vector<NoteBase>& AllNotes() const { return allNotes; }
  std::span<NoteBase* const> ActiveNotes() const { return activeNotes; }
  std::span<const BarLine> BarLines() const { return barLines; }
  float GetSoundSoflanTime() const;

  std::vector<NoteBase*> DisplayNotes;          // in view and still to be hit, in the order of the chart

private:
  void CreateNotes(float startTime, float endTime, int32_t skillIndex);
  void CreateGuideLine();
  void ShowNext();

  const LiveStage::Clock& clock;
  SkillManager& skillManager;
  ILiveStage& stage;
  Settings settings;
  float displayTime;
  int32_t totalCombo = 0;
  ChartInformation ownChart;
  const ChartInformation* chart = &ownChart;
  std::vector<MedleySong> songs;
  size_t songIndex = 0;
  int32_t skillNoteCount = 0;                   // of the songs before this one
  std::vector<NoteBase> allNotes;
  std::vector<NoteBase*> waitingNotes, activeNotes;
  size_t nextWaiting = 0;
  std::vector<BarLine> barLines;
};
