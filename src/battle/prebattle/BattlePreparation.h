#pragma once
// What is done before the battle against one kind of boss; its scene shows her with the parts that only she has.
#include "battle/BattlePanel.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"

// The button that fights, with its price.
class PreBossBattleButtonView : public Component {
  DECLARE_COMPONENT(PreBossBattleButtonView, Component)
  FIELD(cpText, Ref<Text>);
  FIELD(lockObject, Ref<Object>);
  FIELD(lockedText, Ref<Text>);
  FIELD(freeBattleHover, Ref<Object>);
public:
  FIELD(button, Ref<Button>);
  RECORD_END
  void SetCost(int64_t cp);
  void SetFree(bool isFree) { freeBattleHover->SetActive(isFree); }
  // A level that is beaten is not fought again; one further up waits for the one below it.
  void ChangeButton(int64_t level, bool isCleared = false, bool isLocked = false);
};

class BattlePreparation : public Component {
  ABSTRACT_COMPONENT(BattlePreparation, Component)
  FIELD(parts, std::vector<Ref<Object>>);        // seen with these bosses alone
protected:
  FIELD(headerTitleText, Ref<Text>);
  FIELD(bossInfoView, Ref<BattlePanel>);
  FIELD(battleButtonView, Ref<PreBossBattleButtonView>);
  RECORD_END
public:
  void ShowParts(bool isShown) {
    for (auto& part : parts) part->SetActive(isShown);
  }
  virtual Task<> LoadAsync() = 0;                // sets the two names
  virtual void OnEntered() {}
  virtual bool HasCover() const { return false; }
  std::string BgmName, BgFileName;

protected:
  bool isStarting = false;                       // a second press would pay twice
};
