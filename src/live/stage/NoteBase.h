#pragma once
// A note of a live as the rules know it. What is drawn follows from its fields: see "what is seen".
#include "LiveStageConfig.h"
#include "LiveStageOption.h"
#include "engine/core/Math.h"

struct CardMaster;
class ChartInformation;

namespace NoteTypeExtension {
constexpr bool HasPreviousNote(NoteType type) { return type >= NoteType::LongMiddle && type <= NoteType::LongEndFlick; }
constexpr bool HasNextNote(NoteType type) { return type >= NoteType::LongStart && type <= NoteType::SkyLongMiddle; }
constexpr bool IsSky(NoteType type) {
  return type == NoteType::SkyLongStart || type == NoteType::SkyLongMiddle || type == NoteType::SkyLongEnd;
}
constexpr bool IsFlick(NoteType type) { return type == NoteType::LongEndFlick || type == NoteType::Flick; }
constexpr bool IsMiddle(NoteType type) { return type == NoteType::LongMiddle || type == NoteType::SkyLongMiddle; }
constexpr bool IsEnd(NoteType type) { return type >= NoteType::LongEnd && type <= NoteType::LongEndFlick; }
// It may stay unjudged in a frame.
constexpr bool CanSkipEvaluation(NoteType type) {
  return type == NoteType::SkyLongStart || type == NoteType::SkyLongEnd || type == NoteType::LongEndFlick;
}
NoteSkinType ToSkinType(NoteType type);               // std::out_of_range for anything else
std::span<const float> GetTapEvaluations(NoteType type);
}

// The lane is bent in space; t is 1 where notes come into view and 0 at the judgement line.
namespace LaneCalculator {
inline constexpr float TOffset = 0.25f, TPow = 3, TOffsetPow = 0.015625f, Y1 = 3812.5f, Y2 = 11437.5f, Z1 = 7500;
inline constexpr float LaneUnit = 222;                // the width of a lane
Engine::Vec3 GetPosition(float t);
Engine::Vec3 GetGradient(float t);
constexpr float GetScale(float size) { return 110 * size - 10; }
}

struct NoteBase {
  int32_t Index = 0;                                  // among all notes of the song
  int32_t Number = 0;                                 // in the chart: the same after an interruption
  float Time = 0, SoflanTime = 0;
  float Position = 0;                                 // its middle in lanes, from the middle of the stage
  int32_t Size = 1;
  NoteType Type = NoteType::Tap;                      // while a hold goes on, its head keeps the type of its start
  int32_t EffectType = 0, Hand = 0;
  int32_t TriggerEffectId = 0;                        // 0: none
  bool IsSynchroZoneNote = false;
  float missTime = 0.2f;
  NoteBase* Next = nullptr;                           // along a hold
  const CardMaster* SkillCard = nullptr;
  int32_t FingerId = -1;                              // that holds or follows it

  // ---- what is seen
  bool isActive = false;                              // shown at all
  float t = 1, x = 0;                                 // where on the lane, how far to the side
  bool isThurough = false;                            // not hit: passes by in grey
  bool isHighlighted = false;                         // hit, its image or the ribbon to the next note lights up
  bool isHolding = false;                             // a hold effect burns here
  const NoteBase* DoubleLine = nullptr;               // joined with this note of the same moment

  bool IsLong() const { return NoteTypeExtension::HasNextNote(Type); }
  float RemainingTime(float clock) const { return Time - clock; }
  bool IsTarget(float touchX, float margin, float time) const {
    return std::abs(touchX - Position) < static_cast<float>(Size) * 0.5f + margin && std::abs(Time - time) < missTime;
  }
  bool IsPassed(float clock) const { return RemainingTime(clock) < -missTime; }
  float currentPosition(float clock) const;           // a held one slides towards the next

  void SetData(const ChartInformation& chart, size_t index, const LiveStageOption& option);
  void OnEvaluated(Evaluation evaluation);
  // The hold has reached the next note, which is a middle one: that becomes its head.
  NoteBase& DetachFromLong();
  void Deactivate();
  void UpdatePlace(float clock, float soflanClock, float displayTime);
};
