#pragma once
// The first screen of every result: rank, score, notes, and the leader who has something to say about it.
#include "LiveResultPhase.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/scene/graphics/Image.h"

class LiveResultScorePhasePresenter : public LiveResultPhasePresenterBase {
  DECLARE_COMPONENT(LiveResultScorePhasePresenter, LiveResultPhasePresenterBase)
  FIELD(leader, Ref<RawImage>);
  FIELD(message, Ref<Object>);
  FIELD(messageText, Ref<Text>);
  FIELD(frame, Ref<Object>);
  FIELD(rank, Ref<Object>);
  FIELD(rankLetter, Ref<Text>);
  FIELD(rankPlate, Ref<Panel>);
  FIELD(score, Ref<Text>);
  FIELD(highScore, Ref<Text>);
  FIELD(newRecord, Ref<Object>);
  FIELD(combo, Ref<Text>);
  FIELD(comboBadge, Ref<Object>);
  FIELD(comboBadgeText, Ref<Text>);
  FIELD(judges, std::vector<Ref<Text>>);        // Perfect to Miss
  FIELD(judgeBars, std::vector<Ref<Object>>);
  FIELD(timings, std::vector<Ref<Text>>);       // slow, just, fast
  FIELD(rating, Ref<Object>);
  FIELD(ratingText, Ref<Text>);
  FIELD(ratingDiff, Ref<Text>);
  FIELD(confetti, Ref<ParticleSystem>);
  RECORD_END
public:
  static constexpr float JudgeBarLength = 150;
  LiveResultTransitionId TransitionId() const override { return LiveResultTransitionId::Score; }
  Task<> InitializeAsync(LiveResultModel& newModel) override;
  Task<> UnskippedShowAsync() override;

protected:
  void Reset() override;
  Task<> ShowAsync() override;

private:
  void ShowJudges();
  void ShowRating();
  bool isPlayedVoice = false;
};
