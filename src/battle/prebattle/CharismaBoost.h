#pragma once
// How many times over a scout battle is paid for, and brings.
#include "live/select/Boost.h"
#include "ui/popups/PopupBase.h"

class CharismaBoostSelectPopup : public BooleanPopupBase<CharismaBoostSelectPopup> {
  DECLARE_COMPONENT(CharismaBoostSelectPopup, BooleanPopupBase<CharismaBoostSelectPopup>)
  FIELD(titleText, Ref<Text>);
  FIELD(descriptionText, Ref<Text>);
  FIELD(helpButton, Ref<Button>);
  FIELD(resourceBoostPanel, Ref<ResourceBoostPanel>);
  RECORD_END
public:
  void SetData(ConsumeSituation situation, int32_t cost, int32_t max);
  void SaveValue() { resourceBoostPanel->SaveValue(false); }
};

class PreBossCharismaBoostPanel : public Component {
  DECLARE_COMPONENT(PreBossCharismaBoostPanel, Component)
  FIELD(boostButton, Ref<Button>);
  FIELD(boostCoefficientText, Ref<Text>);
  FIELD(lockButton, Ref<Button>);               // of a battle that cannot be boosted: says why
  RECORD_END
public:
  // `onCost` hears what a battle takes now.
  void Initialize(bool newCanBoost, int32_t costCp, std::function<void(int64_t cost)> newOnCost);
  void UpdateRate();

private:
  Task<> ChooseAsync();
  bool canBoost = false;
  int32_t baseCostCp = 0, maxCoefficient = 1;
  std::function<void(int64_t)> onCost;
};
