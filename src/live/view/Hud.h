#pragma once
// The displays around the lane: score, combo, tension, the word for each hit and what it brought. They follow the models of
// the play and change nothing.
#include "engine/anim/Tween.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "foundation/Basics.h"
#include "UIRotater.h"
#include "live/stage/Play.h"
#include "ui/skin/Icon.h"

// A number, word or sign whose white letters show a gradient of these colours.
class GradientWord : public Component {
  DECLARE_COMPONENT(GradientWord, Component)
  FIELD(top, Color);
  FIELD(bottom, Color) = Color::Hex(0xffd0e6);
  FIELD(rainbow, bool) = false;
  RECORD_END
public:
  void Set(Color newTop, Color newBottom, bool isRainbow);
  void OnCreate() override { Set(top, bottom, rainbow); }
  void OnFieldsChanged() override {
    if (material) Set(top, bottom, rainbow);
  }
  void OnCloned() override { material = {}; }

private:
  MaterialRef material;
};

namespace LiveStage::Main {

class ScoreView : public Component {
  DECLARE_COMPONENT(ScoreView, Component)
  FIELD(number, Ref<Text>);
  FIELD(rankLabel, Ref<Text>);
  FIELD(rankPlate, Ref<Object>);
  FIELD(gauge, Ref<Image>);
  FIELD(gaugeLight, Ref<Object>);                // at the end of the filled part
  FIELD(rankUpAnimation, Ref<Object>);
  FIELD(circles, std::vector<Ref<UIRotater>>);   // turn while the live runs
  RECORD_END
public:
  void UpdateScore(int32_t score, ScoreRank rank, float scoreRate);
  void StartAnimations() {
    for (auto& circle : circles) circle->Play();
  }
  void StopAnimations() {
    for (auto& circle : circles) circle->Stop();
  }
  void OnAnimate() override;

private:
  ScoreRank prevRank = ScoreRank::D;
  float target = 0, shown = 0, counted = 0;
  int32_t score = 0, written = -1;
};

class ComboView : public Component {
  DECLARE_COMPONENT(ComboView, Component)
  FIELD(number, Ref<Text>);
  FIELD(label, Ref<Text>);
  FIELD(animationObject, Ref<Object>);           // the pop of every fiftieth
  RECORD_END
public:
  static constexpr int32_t AnimationNumber = 50;
  void UpdateNumber(int32_t combo, ComboStatus comboStatus);
  void OnAnimate() override;

private:
  std::optional<ComboStatus> shown;              // none: of a combo that was lost
  float fading = 0;                              // from 1 to 0, while a lost one shrinks away
};

class HpView : public Component {
  DECLARE_COMPONENT(HpView, Component)
  FIELD(gauge, Ref<Image>);
  FIELD(gaugeOverflow, Ref<Image>);
  FIELD(number, Ref<Text>);
  FIELD(heart, Ref<Icon>);
  FIELD(damage, OptionalRef<Image>);             // a red light at the screen's edge
  FIELD(empty, Ref<CanvasGroup>);                // once nothing is left
  FIELD(emptyWord, Ref<Text>);
  FIELD(circles, std::vector<Ref<UIRotater>>);   // turn while the live runs
  RECORD_END
public:
  static constexpr float DangerBorder = 0.2f;
  void StartAnimations();
  void StopAnimations();
  void UpdateView(int32_t currentHp, int32_t maxHp);
  void WarnOfFailure() { emptyWord->SetText("クリア失敗　最後まで歌えます"); }
  void PlayDamageAnimation();
  void OnAnimate() override;

private:
  float rate = 1, shown = 1, beat = 0, flash = 0;      // of the heart, of the screen's edge
  int32_t last = -1;
  bool isAnimating = false;
};

// Perfect, Great …, over the line; each new one takes the place of the one before.
class EvaluationView : public Component {
  DECLARE_COMPONENT(EvaluationView, Component)
  FIELD(word, Ref<Text>);
  RECORD_END
public:
  void Play(Evaluation evaluation);
  void OnCreate() override;
  void OnAnimate() override;

private:
  std::optional<Evaluation> shown;
  float age = 10;
};

// What a hit was worth floats up beside the score; five at once.
class ScoreDeltaManager : public Component {
  DECLARE_COMPONENT(ScoreDeltaManager, Component)
  FIELD(scoreDeltaBase, Ref<Text>);
  RECORD_END
public:
  static constexpr size_t ScoreDeltaNum = 5;
  void Show(int32_t delta, ScoreDeltaType type);
  void OnCreate() override;
  void OnAnimate() override;

private:
  struct Delta {
    Ref<Text> text;
    Vec2 place;
    float age = 10;
  };
  std::array<Delta, ScoreDeltaNum> scoreDeltas;
  size_t scoreDeltaIndex = 0;
};

}
