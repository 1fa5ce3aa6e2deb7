#pragma once
// What cards of a unit do together: how many of those combos there are, and which cards make each.
#include "UnitFigures.h"
#include "cards/CardIcon.h"
#include "ui/lists/ScrollList.h"
#include "ui/widgets/Panels.h"
#include "units/ComboMaster.h"

std::vector<UnitCombo> FindCombos(const UnitCards& cards);

struct ComboListData : IFlexibleSizeListData {
  explicit ComboListData(UnitCombo combo) : Combo(std::move(combo)) {}
  UnitCombo Combo;
};

class ComboNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(ComboNode, ScrollListNodeBase)
  FIELD(comboName, Ref<Text>);
  FIELD(description, Ref<Text>);
  FIELD(button, Ref<Button>);
  RECORD_END
public:
  void UpdateData() override;
};

class UnitEditComboManager : public MenuBase {
  DECLARE_COMPONENT(UnitEditComboManager, MenuBase)
  FIELD(number, Ref<Text>);
  FIELD(showButton, Ref<Button>);
  FIELD(cards, std::vector<Ref<CardIcon>>);      // by place
  FIELD(list, Ref<ovo::ScrollList>);
  RECORD_END
public:
  void OnCreate() override;
  void UpdateData(const UnitCards& cards);

private:
  void Pickup(size_t picked);
  std::vector<std::shared_ptr<ComboListData>> listData;
};
