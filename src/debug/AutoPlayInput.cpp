/*
 * Judges the notes of a live that plays itself, with the rating chosen in the tools or one drawn
 * at random, before skills are applied. The hook set at start supplies this input only if AutoPlay
 * is on and the setup has none yet.
 */
#include "AutoPlayInput.h"
#include "DebugPanel.h"
#include "live/scene/Hooks.h"
#include "engine/core/Random.h"

// What one hand does at one moment is judged alike.
Evaluation DebugAutoPlayInput::getEvaluation(const NoteBase& note, std::span<const float>) {
  bool isSame = previous && previous->Time == note.Time && previous->Hand == note.Hand;
  previous = &note;
  if (!isSame) {
    auto worst = static_cast<int>(DebugPanel::AutoPlayEvaluation);
    evaluation =
      static_cast<Evaluation>(DebugPanel::AutoPlayRandom ? Engine::Random::Shared().Range(int64_t{0}, int64_t{worst} + 1) : worst);
  }
  return getSkillAppliedEvaluation(evaluation);
}

Evaluation DebugAutoPlayInput::getEvaluationTrack(const NoteBase& note, int32_t) {
  // A track stays unjudged, None, until its remaining time has run out.
  return note.RemainingTime(stage.clock.Time) > 0 ? Evaluation::None : getEvaluation(note, {});
}

AT_START {
  Hooks::changeLive = [](Live::Setup& setup) {
    if (DebugPanel::AutoPlay && !setup.MakeInput) setup.MakeInput = [](auto& stage) { return std::make_unique<DebugAutoPlayInput>(stage); };
  };
}
