/*
 * Holds the state of a single note and the curve of the lane on which it is drawn. SetData fills a
 * note from the chart, OnEvaluated spreads a judgement along a hold through Next, and UpdatePlace
 * turns the clocks into a place on the lane. Judging uses Time, while the way down the lane uses
 * SoflanTime, so the two must not be mixed.
 */
#include "NoteBase.h"
#include "ChartInformation.h"
#include <stdexcept>
#include <utility>

NoteSkinType NoteTypeExtension::ToSkinType(NoteType type) {
  using enum NoteSkinType;
  // Indexed by the value of NoteType, so the order here must follow that enum.
  constexpr NoteSkinType skins[]{Tap, Skill, Long, Sky, LongLine, SkyLine, Long, Sky, Flick, Flick};
  if (type < NoteType::Tap || type >= NoteType::Max) throw std::out_of_range("note type");
  return skins[static_cast<size_t>(type)];
}
std::span<const float> NoteTypeExtension::GetTapEvaluations(NoteType type) {
  if (type == NoteType::SkyLongStart) return LiveStageConfig::SkyStartEvaluations;
  return LiveStageConfig::TapEvaluations;
}

static float Bend(float t) {
  // Cubes the shifted t, so 0 stays 0 and 1 becomes 1.25³ - 0.015625 = 1.9375. Below t = -0.25 the
  // result no longer changes.
  float u = std::max(0.f, t + LaneCalculator::TOffset);
  return u * u * u - LaneCalculator::TOffsetPow;
}
Engine::Vec3 LaneCalculator::GetPosition(float t) {
  float u = Bend(t);
  return {0, Y1 * u + Y2 * u * u, Z1 * u};
}
// The derivative by the bent value, not by t: it gives the direction of the lane, not a speed.
Engine::Vec3 LaneCalculator::GetGradient(float t) { return {0, Y1 + 2 * Y2 * Bend(t), Z1}; }

void NoteBase::SetData(const ChartInformation& chart, size_t index, const LiveStageOption& option) {
  auto& data = chart.NoteDatas[index];
  Number = static_cast<int32_t>(index);
  Time = data.TapTime;
  SoflanTime = chart.SoflanManager.GetTime(Time);
  Size = data.Size;
  // The middle of the note, with 0 in the centre of the stage: Size 1 at Pos 0 gives 0.5 + 0 - 3.5
  // = -3. That is why mirroring is a mere change of sign.
  Position = static_cast<float>(Size) * 0.5f + static_cast<float>(data.Pos) - 3.5f;
  if (option.Mirror) Position = -Position;
  Type = data.Type;
  EffectType = data.EffectType;
  Hand = data.Hand;
  missTime = Type == NoteType::SkyLongStart ? LiveStageConfig::SkyStartEvaluations.back()
    : Type == NoteType::SkyLongEnd          ? LiveStageConfig::SkyEndEvaluations.back()
                                            : LiveStageConfig::TapEvaluations.back();
}

float NoteBase::currentPosition(float clock) const {
  if (FingerId < 0 || !IsLong() || !Next || Time == Next->Time) return Position;
  // Both differences are negative during a hold: from 10 to 12 at clock 11, -1 / -2 = 0.5,
  // halfway. Equal times were ruled out above, as they would divide by zero.
  return Engine::Lerp(Position, Next->Position, std::clamp(RemainingTime(clock) / (Time - Next->Time), 0.f, 1.f));
}

void NoteBase::OnEvaluated(Evaluation evaluation) {
  if (EvaluationExtension::IsConnected(evaluation)) {
    isHighlighted = true;
    if (!IsLong()) return;
    isHolding = true;
    DoubleLine = nullptr;
    for (auto* note = Next; note && note->IsLong() && !note->isHighlighted; note = note->Next) note->isHighlighted = true;
    return;
  }
  // A broken hold is lost up to its end.
  for (auto* note = this; note; note = note->IsLong() ? note->Next : nullptr) {
    note->isThurough = true;
    note->isHighlighted = note->isHolding = false;
    if (!note->IsLong()) continue;
    note->FingerId = -1;
    note->DoubleLine = nullptr;
  }
}

NoteBase& NoteBase::DetachFromLong() {
  auto& head = *Next;
  // The finger moves on to the next note and this one lets go of it, so that a single note of the
  // hold has it. Next must not be null here.
  head.FingerId = std::exchange(FingerId, -1);
  head.Type = Type;
  head.isHolding = true;
  Deactivate();
  return head;
}

void NoteBase::Deactivate() {
  isActive = isHolding = false;
  DoubleLine = nullptr;
}

void NoteBase::UpdatePlace(float clock, float soflanClock, float displayTime) {
  // What is held stays on the judgement line until the next note's time.
  float shownAt = FingerId >= 0 && IsLong() && Next ? std::min(Next->SoflanTime, soflanClock) : SoflanTime;
  t = std::min((shownAt - soflanClock) / displayTime, 1.f);
  x = currentPosition(clock) * LaneCalculator::LaneUnit;
}
