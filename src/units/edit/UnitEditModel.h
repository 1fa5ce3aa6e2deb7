#pragma once
// The player's units while they are edited: which one is on the screen, and which held the roles when it came there.
#include "engine/core/Stream.h"
#include "net/messages/UnitEdit.h"
#include <map>

class UnitEditModel {
public:
  using Unit = NetworkModel::UserUnitNetworkModel;
  using UnitFlag = NetworkModel::UnitFlag;
  UnitEditModel();

  size_t Count() const { return unitIds.size(); }
  Unit& UnitAt(size_t index) const;             // by their numbers
  Unit& SelectedUnit() const { return UnitAt(selected); }
  size_t IndexOf(int64_t userUnitId) const;     // the first one for an id that none has
  void UpdateSelectedUnit(size_t index);
  void AddUnit(const Unit& unit);

  // Whether there is something to save.
  const Engine::ReactiveValue<bool>& CanTappedSaveButton() const { return isChanged; }
  Engine::Stream<bool> OnUnitStatusChanged() { return isChanged.AsStream(); }
  void UpdateCanTappedSaveButton(bool value) { isChanged.Set(value); }
  void UpdateUnitList(const NetworkModel::ResUnitEditResult& answer);

  // A role goes to the unit on the screen or back to who had it; false: it stays where it is.
  bool ToggleFlag(UnitFlag flag, bool isEmpty);
  void ResetCurrentFlagUnitDic();

private:
  void RememberHolders();
  std::vector<int64_t> unitIds;
  size_t selected = 0;
  std::map<UnitFlag, int64_t> holders;
  Engine::ReactiveValue<bool> isChanged{false};
};
