#pragma once
// Plays a live by itself, as well as the tools say.
#include "live/stage/InputManager.h"

class DebugAutoPlayInput : public LiveStage::Main::AutoTicketLiveInputManager {
public:
  using AutoTicketLiveInputManager::AutoTicketLiveInputManager;

protected:
  Evaluation getEvaluation(const NoteBase& note, std::span<const float>) override;
  Evaluation getEvaluationTrack(const NoteBase& note, int32_t) override;

private:
  const NoteBase* previous = nullptr;
  Evaluation evaluation = Evaluation::Perfect;
};
