#pragma once
// What fingers do becomes judgements. One core for touches, automatic play and replays.
#include "LiveStageFrameData.h"
#include "NoteManager.h"

namespace LiveStage::Main {

class InputManagerBase {
public:
  static constexpr float LaneWidth = 914;       // of all seven lanes, in units of the design
  static constexpr int32_t LaneNum = 7;
  static constexpr std::string_view SeNameMiss = "Miss", SeNameEmpty = "Empty";

  struct Stage {
    const Clock& clock;
    ILiveStage& events;
    NoteManager& noteManager;
    SkillManager& skillManager;
    LiveStageFrames& frames;
  };
  explicit InputManagerBase(const Stage& stage);
  virtual ~InputManagerBase() = default;

  virtual void UpdateStatus(std::span<const Engine::Touch> engineTouches) = 0;      // once a frame
  virtual void Pause(std::span<const Engine::Touch>) {}
  virtual void Resume() {}
  void RemoveTrackNotes();                      // all holds end as missed
  int32_t TrackingCount() const { return static_cast<int32_t>(trackNotes.size()); }
  std::span<NoteBase* const> Followed() const { return trackNotes; }
  const std::vector<float>& GapList() const { return gapList; }       // how early each tap was, in seconds
  const std::array<bool, LaneNum>& IsLaneCovered() const { return isLaneCovered; }

protected:
  virtual Evaluation getEvaluationTrack(const NoteBase& note, int32_t fingerId);
  virtual Evaluation getEvaluation(const NoteBase& note, std::span<const float> windows);
  Evaluation getSkillAppliedEvaluation(Evaluation evaluation);
  void updateStatus(const LiveStageFrameData& frame);
  void JudgeTap(size_t displayIndex, int32_t fingerId);
  void evaluateTrack();

  Stage stage;
  std::vector<NoteBase*> trackNotes;            // heads of holds, and flicks that a finger rests on
  float currentTime = 0;
  std::array<bool, LaneNum> isLaneCovered{};

private:
  struct Touches {
    std::array<LiveTouch, LiveStageFrameData::MaxTouches> byFinger;
    uint32_t present = 0;
    const LiveTouch* Find(int32_t finger) const { return present >> finger & 1 ? &byFinger[finger] : nullptr; }
  };
  void FindNote(const LiveTouch& touch);
  Touches touches, previousFrameTouches;
  std::vector<float> gapList;
};

// The part of the screen that is played on.
struct TouchScreen {
  Engine::Vec2 resolution;                      // pixels
  float scaledWidth = 1136;                     // the same width in units of the design
  float dpi = 160;
  static TouchScreen Current();

  Engine::Vec2 ToLane(Engine::Vec2 pixel) const;
  Engine::Vec2 ToPixel(Engine::Vec2 lane) const;
  float PointToLane() const { return scaledWidth * 0.5f / (InputManagerBase::LaneWidth / 14); }
};

// Fingers on the screen. The engine tells when within a frame each went down and up: every such moment is judged as a
// frame of its own, so that hits are as exact at 30 frames a second as at 144.
class InputManager : public InputManagerBase {
public:
  static constexpr float XHalf = 5.7f, YHalf = 0.5f;
  InputManager(const Stage& stage, const TouchScreen& screen) : InputManagerBase(stage), screen(screen) {}
  void UpdateStatus(std::span<const Engine::Touch> engineTouches) override;
  void Pause(std::span<const Engine::Touch> engineTouches) override { pausingTouches.assign(engineTouches.begin(), engineTouches.end()); }
  void Resume() override { isResuming = true; }

private:
  void Process(float age, std::span<const Engine::Touch> all, bool isBeforeLifting);
  TouchScreen screen;
  std::vector<Engine::Touch> pausingTouches, leavingTouches;
  std::array<Engine::Vec2, LiveStageFrameData::MaxTouches> lastPlaces;         // in lanes, at the end of the frame before
  float now = 0;                                // when this frame began
  bool isResuming = false;
};

// Fingers as they were recorded, when their time comes.
class ReplayInputManager : public InputManagerBase {
public:
  ReplayInputManager(const Stage& stage, const LiveStageFrames& recorded)
    : InputManagerBase(stage), recorded(recorded) {}      // must outlive it
  void UpdateStatus(std::span<const Engine::Touch>) override;
  const LiveStageFrameData& CurrentFrame() const { return current; }     // what the fingers do now

private:
  const LiveStageFrames& recorded;
  LiveStageFrameData current;
  size_t next = 0;
  float lastClock = 0;
};

// Every note on time, without a finger.
class AutoTicketLiveInputManager : public InputManagerBase {
public:
  using InputManagerBase::InputManagerBase;
  void UpdateStatus(std::span<const Engine::Touch>) override;

protected:
  Evaluation getEvaluation(const NoteBase&, std::span<const float>) override { return Evaluation::Perfect; }
  Evaluation getEvaluationTrack(const NoteBase& note, int32_t) override;
};

}
