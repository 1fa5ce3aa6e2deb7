#pragma once
// The parts of the score screen. Each comes in by itself; under a cancelled token it stands there at once.
#include "LiveResultPhase.h"
#include "device/characters/LivingIdol.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/scene/graphics/Image.h"
#include "ui/widgets/ImageString.h"

class NormalScorePanel : public Component {
  DECLARE_COMPONENT(NormalScorePanel, Component)
  FIELD(scoreText, Ref<Text>);
  FIELD(highScoreText, Ref<Text>);
  FIELD(highScoreLabel, Ref<Object>);
  FIELD(newRecordTween, Ref<FrameTween>);
  RECORD_END
public:
  void Initialize(bool isReplay, bool hasHighScore);
  Task<> ShowAsync(int32_t score, int32_t highScore, bool isReplay, CancelToken token);
  Task<> ShowNewRecordBadgeAsync(CancelToken token);
};

// A medley's score as it counts for its event, and what has raised it.
class MedliveScorePanel : public Component {
  DECLARE_COMPONENT(MedliveScorePanel, Component)
  FIELD(medley, Ref<Object>);
  FIELD(medleyEventScoreNumber, Ref<ImageString>);
  FIELD(medleyBonusText, Ref<Text>);
  RECORD_END
public:
  void Initialize(const std::optional<NetworkModel::EventScoreInfo>& info);     // none: another live
  Task<> ShowAsync(CancelToken token);

private:
  int64_t eventScore = 0;
};

// How many notes were hit how well.
class JudgePanel : public Component {
  DECLARE_COMPONENT(JudgePanel, Component)
  FIELD(tween, Ref<FrameTween>);
  FIELD(fullPerfectTween, Ref<FrameTween>);
  FIELD(judgeTexts, std::vector<Ref<Text>>);    // Perfect to Miss
  FIELD(judgeBars, std::vector<Ref<Object>>);
  RECORD_END
public:
  static constexpr float BarLength = 150;
  void Initialize();
  Task<> ShowAsync(std::array<int32_t, 5> evaluations, CancelToken token);
  Task<> ShowUnknownAsync(CancelToken token);
  Task<> ShowFullPerfectAsync(CancelToken token) { return ResultParts::PlayInAsync(fullPerfectTween, std::move(token)); }
};

class LiveResultComboPanel : public Component {
  DECLARE_COMPONENT(LiveResultComboPanel, Component)
  FIELD(comboTween, Ref<FrameTween>);
  FIELD(fullComboTween, Ref<FrameTween>);
  FIELD(comboText, Ref<Text>);
  RECORD_END
public:
  void Initialize();
  Task<> ShowAsync(int32_t maxCombo, CancelToken token);
  Task<> ShowFullComboBadgeAsync(CancelToken token) { return ResultParts::PlayInAsync(fullComboTween, std::move(token)); }
};

// Whether the player taps early or late.
class TapTimingPanel : public Component {
  DECLARE_COMPONENT(TapTimingPanel, Component)
  FIELD(tween, Ref<FrameTween>);
  FIELD(bars, std::vector<Ref<Object>>);        // from the latest taps to the earliest
  FIELD(ratioTexts, std::vector<Ref<Text>>);    // slow, just, fast
  RECORD_END
public:
  static constexpr float LowestBar = 3;
  void Initialize();
  Task<> ShowAsync(LiveStage::TapTimingModel model, CancelToken token);
};

class ScoreRankPanel : public Component {
  DECLARE_COMPONENT(ScoreRankPanel, Component)
  FIELD(tween, Ref<FrameTween>);
  FIELD(letter, Ref<Text>);
  FIELD(word, Ref<Text>);
  FIELD(plate, Ref<Panel>);
  FIELD(twinkles, Ref<Object>);
  FIELD(confetti, Ref<ParticleSystem>);
  RECORD_END
public:
  void Initialize(std::optional<ScoreRank> rank);              // none: the live was lost
  Task<> PlayAnimationAsync(CancelToken token);

private:
  bool isCelebrated = false, isPlayedSe = false;
};

// What the song is worth for the player's rate, and the rate.
class LiveResultRatePanel : public Component {
  DECLARE_COMPONENT(LiveResultRatePanel, Component)
  FIELD(tween, Ref<FrameTween>);
  FIELD(ratingLabel, Ref<Text>);
  FIELD(ratingText, Ref<Text>);
  FIELD(ratingUpText, Ref<Text>);
  FIELD(warning, Ref<Object>);                  // this chart does not count for the total rate
  FIELD(totalRating, Ref<Object>);
  FIELD(totalRatingText, Ref<Text>);
  FIELD(totalRatingUpText, Ref<Text>);
  RECORD_END
public:
  void Initialize(const LiveResultModel& model);
  Task<> ShowAsync(CancelToken token) { return ResultParts::PlayInAsync(tween, std::move(token)); }
};

// The leader who has something to say about it.
class LeaderViewPanel : public Component {
  DECLARE_COMPONENT(LeaderViewPanel, Component)
  FIELD(chara, Ref<LivingIdol>);
  FIELD(charaTween, Ref<FrameTween>);
  FIELD(messageTween, Ref<FrameTween>);
  FIELD(messageText, Ref<Text>);
  RECORD_END
public:
  void Initialize();
  void SetLeader(TextureRef standUpIllust, std::string_view fileName, int32_t characterId);
  void MakeRoomForButtons();                    // the last of them are many
  Task<> ShowLeaderAsync(CancelToken token);
  Task<> ShowMessageAsync(std::string message, CancelToken token);
};
