#pragma once
// The displays of the live and its pause button, as one.
#include "Hud.h"
#include "SkillEffects.h"
#include "UIRotater.h"
#include "engine/anim/Clip.h"
#include "engine/scene/Setting.h"
#include "engine/scene/ui/Button.h"

namespace LiveStage::Main {

class PauseButtonView : public Component {
  DECLARE_COMPONENT(PauseButtonView, Component)
  FIELD(pauseButton, Ref<Button>);
  FIELD(triangles, std::vector<Ref<UIRotater>>); // in its place where players compete
  RECORD_END
public:
  static constexpr float DoubleClickSeconds = 0.3f;
  void Initialize(bool needDoubleClick);
  Stream<> OnClickPauseButton;
  void EnableButton();
  void ShowAsMenu() { pauseButton->GetAllBelow<Icon>().front()->SetName("menu"); }       // a replay has a button that only holds it
  void HideButton(bool isCompetition);
  void DisableButton();
};

class UIPresenter : public Component {
  DECLARE_COMPONENT(UIPresenter, Component)
  FIELD(score, Ref<ScoreView>);
  FIELD(combo, Ref<ComboView>);
  FIELD(tension, Ref<HpView>);
  FIELD(evaluation, Ref<EvaluationView>);
  FIELD(scoreDelta, Ref<ScoreDeltaManager>);
  FIELD(autoPlaying, Ref<Object>);
  FIELD(skill, Ref<ClipPlayer>);                 // whose skill acts
  FIELD(skillName, Ref<Text>);
  FIELD(skillEffects, Ref<LiveStageSkillEffects>);
  FIELD(looks, std::vector<Settings>);           // by LiveColor: what the displays change
public:
  FIELD(pauseButtonView, Ref<PauseButtonView>);
  RECORD_END

  // Until the play is gone.
  void Initialize(Live::Play& play, LiveColor color);
  void StartAnimations();
  void Leave();                                  // nothing is left to hit: the stage belongs to those on it
  void DisableUIs();                             // the live is over

private:
  void ShowSkill(const CardMaster* card);
};

}
