/*
 * Declares the two sides of a coming fight and the popups of the right one. The shared base draws
 * what both sides have, and each side adds its own: bonuses for the player, a record or rewards
 * for the opponent. Initialize has to come before ShowAnimationAsync, because the opponent's
 * entrance reads the parameter stored there. The popups change nothing themselves; they hand back
 * an answer, and the panel acts on it.
 */
#pragma once
// Who will fight for a site: the player's unit on the left, and whoever is met on the right.
#include "JackSceneBase.h"
#include "JackTeams.h"
#include "device/characters/StandingIdol.h"
#include "engine/anim/Clip.h"
#include "player/RewardIcon.h"
#include "ui/widgets/FrameTween.h"

class JackUnitBasePanel : public Component {
  ABSTRACT_COMPONENT(JackUnitBasePanel, Component)
protected:
  FIELD(team, Ref<JackTeamColors>);
  FIELD(charaNameLogo, Ref<RawImage>);
  FIELD(chara, Ref<StandingIdol>);
  FIELD(atk, Ref<Text>);
  FIELD(hp, Ref<Text>);
  FIELD(userName, Ref<Text>);
  // Started together; the end of the last one counts as the end of the entrance, so their order
  // matters.
  FIELD(showAnimations, std::vector<Ref<FrameTween>>);
  RECORD_END
public:
  // Virtual because the opponent's side brings in its battle button and effect after the common
  // part.
  virtual Task<> ShowAnimationAsync();

protected:
  void initialize(const NetworkModel::JackUnitInfo& info);
};

class JackPlayerPanel : public JackUnitBasePanel {
  DECLARE_COMPONENT(JackPlayerPanel, JackUnitBasePanel)
  FIELD(atkUpText, Ref<Text>);                  // their parents are the plates
  FIELD(hpUpText, Ref<Text>);
  RECORD_END
public:
  // Only the team is passed in; the unit is read from Player.
  void Initialize(int64_t teamId);
  void UpdatePowerUp(int64_t atkUp, int64_t hpUp);
};

// One panel for both kinds of opponent. IsUser decides whether the record and the change button or
// the rewards and the difficulty are shown.
class JackEnemyPanel : public JackUnitBasePanel {
  DECLARE_COMPONENT(JackEnemyPanel, JackUnitBasePanel)
  FIELD(enemyChangeButton, Ref<Button>);
  FIELD(record, Ref<Object>);                   // of another player
  FIELD(winCount, Ref<Text>);
  FIELD(loseCount, Ref<Text>);
  FIELD(difficultyChangeButton, Ref<Button>);
  FIELD(difficulty, Ref<Text>);
  FIELD(rewards, Ref<Object>);                  // of a boss
  FIELD(rewardIcons, std::vector<Ref<RewardIconWithAmount>>);
  FIELD(tagText, Ref<Text>);
  FIELD(fadeParts, Ref<CanvasGroup>);
  FIELD(battleButton, Ref<Object>);
  FIELD(readyAnimation, Ref<ClipPlayer>);       // of another player, of a boss
  FIELD(bossEffect, Ref<Object>);
  RECORD_END
public:
  // The time of fading out; coming back takes none.
  static constexpr float UIFadeDuration = 0.3f;
  void Initialize(std::shared_ptr<JackBattleLoadParameter> newParam);
  Task<> ShowAnimationAsync() override;

private:
  // May run any number of times, as it only writes values and subscribes to nothing.
  void UpdateData();
  Task<> UpdateDataWithFadeAsync();
  Task<> ChangeEnemyAsync();
  Task<> ChangeDifficultyAsync();
  // Shared with whoever passed it in, so a change of opponent made here is seen there too.
  std::shared_ptr<JackBattleLoadParameter> param;
};

class JackEnemyChangePopup : public BooleanPopupBase<JackEnemyChangePopup> {
  DECLARE_COMPONENT(JackEnemyChangePopup, BooleanPopupBase<JackEnemyChangePopup>)
  FIELD(confirmText, Ref<Text>);
  FIELD(moneyBeforeText, Ref<Text>);
  FIELD(moneyAfterText, Ref<Text>);
  FIELD(remainCountText, Ref<Text>);
  FIELD(okButton, Ref<Button>);
  RECORD_END
public:
  // Shows the price and what would be left, and bars the yes when the money falls short.
  void SetData(const NetworkModel::ChangeCondition& condition);
};

// Which of a boss's difficulties; none when the player thinks better of it.
class JackDifficultySelectPopup : public ValuePopupBase<JackDifficultySelectPopup, std::optional<int32_t>> {
  DECLARE_COMPONENT(JackDifficultySelectPopup, ValuePopupBase<JackDifficultySelectPopup, std::optional<int32_t>>)
  FIELD(buttonBase, Ref<Button>);
  RECORD_END
public:
  // Makes one button for each enemy in the list, with the present one marked.
  void SetData(const JackBattleLoadParameter& param);
};
