#pragma once
// The popup in which lists of cards are sorted and filtered, and its ten presets.
#include "CardGroups.h"
#include "UserCardSortFilterModel.h"
#include "foundation/InputFieldEvent.h"
#include "ui/sorting/SortFilterPopup.h"

class UserCardSortFilterPopup : public SortFilterPopup {
  DECLARE_COMPONENT(UserCardSortFilterPopup, SortFilterPopup)
  FIELD(presetButton, Ref<Button>);
  RECORD_END
public:
  void Edit(UserCardSortFilterModel& model, SortFilterTab tab);
  // Of cards that are not the player's yet; presets are for those that are.
  void Edit(ListSetting& choice, CardSortGroup& sort, CardFilterGroup& filter, SortFilterTab tab);

protected:
  void initialize() override;

private:
  Task<> OpenPresetsAsync();
  void SuggestDirection();
  UserCardSortFilterModel* model = nullptr;
  bool isFirstOrder = false;                    // the list has the one that it begins with
};

struct PresetData {
  int32_t PresetIndex = 0;                      // 0: none
  bool IsSave = false;
};

// One preset: its name, which the player may change, and what can be done with it.
class PresetRow : public Component {
  DECLARE_COMPONENT(PresetRow, Component)
  FIELD(number, Ref<Text>);
  FIELD(nameField, Ref<InputFieldEvent>);
  FIELD(saveButton, Ref<Button>);
  FIELD(loadButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(int32_t presetIndex);
  Stream<PresetData> OnDecided() { return onDecided.AsStream(); }              // once the player has confirmed it

private:
  std::string DefaultName() const;
  std::string Name() const;
  Task<> RenameAsync(std::string text);
  Task<> DecideAsync(MessageID question, bool isSave);
  int32_t presetIndex = 0;
  Subject<PresetData> onDecided;
};

class PresetPopup : public ValuePopupBase<PresetPopup, PresetData> {
  DECLARE_COMPONENT(PresetPopup, ValuePopupBase<PresetPopup, PresetData>)
  FIELD(rowBase, Ref<PresetRow>);
  RECORD_END
protected:
  void initialize() override;
};
