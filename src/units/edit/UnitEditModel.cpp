/*
 * Keeps the player's units in a fixed order by id while they are edited, and tracks which unit
 * held each role. `UnitAt` looks a unit up in the player's list on each call, since that list may
 * be reordered or grow. `UpdateSelectedUnit` and `UpdateUnitList` remember the holders anew;
 * `ToggleFlag` and `ResetCurrentFlagUnitDic` give roles back by that memory.
 */
#include "UnitEditModel.h"
#include "UnitEditLoadParameter.h"
#include "foundation/SceneManager.h"
#include "live/stage/LiveChoice.h"
#include "player/Player.h"

// ---- what the editor is opened with

std::shared_ptr<UnitEditLoadParameter> UnitEditLoadParameter::Current() {
  auto current = SceneManager::Instance().LoadParameter<UnitEditLoadParameter>();
  return current ? current : std::make_shared<UnitEditLoadParameter>();
}

int64_t UnitEditLoadParameter::FirstSelectedUnitId() const {
  auto& units = Player::Instance().UserUnitList;
  // A given id wins and is not looked up; without one, an empty list gives 0.
  if (FirstUnitId || units.empty()) return FirstUnitId;
  if (EditType == UnitEditType::Live) {
    auto chosen = LiveChoice::Now().Unit.userUnitId;
    return chosen ? chosen : units.front().userUnitId;
  }
  auto battle = std::ranges::find_if(units, &NetworkModel::UserUnitNetworkModel::IsBattle);
  return battle == units.end() ? 0 : battle->userUnitId;
}

// ---- the units. Giving one a role may move them in the player's list: they are known by their ids here.

UnitEditModel::UnitEditModel() {
  for (auto& unit : Player::Instance().UserUnitList) unitIds.push_back(unit.userUnitId);
  std::ranges::sort(unitIds);
}

UnitEditModel::Unit& UnitEditModel::UnitAt(size_t index) const {
  auto& units = Player::Instance().UserUnitList;
  auto found = std::ranges::find(units, unitIds.at(index), &Unit::userUnitId);
  if (found == units.end()) throw std::runtime_error("a unit has gone while it was edited");
  return *found;
}

size_t UnitEditModel::IndexOf(int64_t userUnitId) const {
  auto found = std::ranges::find(unitIds, userUnitId);
  return found == unitIds.end() ? 0 : static_cast<size_t>(found - unitIds.begin());
}

void UnitEditModel::UpdateSelectedUnit(size_t index) {
  selected = index;
  RememberHolders();
  isChanged.Set(false);
}

void UnitEditModel::AddUnit(const Unit& unit) {
  Player::Instance().UserUnitList.push_back(unit);
  // Added at the end without sorting again, so the indexes in use stay valid.
  unitIds.push_back(unit.userUnitId);
}

void UnitEditModel::UpdateUnitList(const NetworkModel::ResUnitEditResult& answer) {
  // The answer's unit replaces the selected one whole, so the roles are set after it.
  if (answer.userUnit) SelectedUnit() = *answer.userUnit;
  // `IndexOf` turns an unknown id into 0, so without the check below the first unit would get the
  // role.
  for (auto [flag, holder] : {std::pair(UnitFlag::Battle, answer.mainUnitId), std::pair(UnitFlag::Appeal, answer.appealUnitId),
         std::pair(UnitFlag::Defense, answer.defenseUnitId)})
    if (std::ranges::count(unitIds, holder)) UnitAt(IndexOf(holder)).SetFlag(flag);
  RememberHolders();
}

// ---- roles

void UnitEditModel::RememberHolders() {
  holders.clear();
  for (auto flag : {UnitFlag::Battle, UnitFlag::Appeal, UnitFlag::Defense})
    for (size_t i = 0; i < Count(); ++i)
      if (UnitAt(i).HasFlag(flag)) holders.emplace(flag, unitIds[i]);
}

// Say 7 held the role when 9 was selected. On 9, the first toggle takes the role, unless the unit
// is empty, and the second gives it back to 7; on 7 itself it stays.
bool UnitEditModel::ToggleFlag(UnitFlag flag, bool isEmpty) {
  auto& unit = SelectedUnit();
  auto holder = holders.find(flag);
  if (holder != holders.end() && holder->second == unit.userUnitId) return false;
  if (!unit.HasFlag(flag)) {
    if (isEmpty) return false;
    unit.SetFlag(flag);
  } else if (holder != holders.end()) UnitAt(IndexOf(holder->second)).SetFlag(flag);
  return true;
}

void UnitEditModel::ResetCurrentFlagUnitDic() {
  for (auto& [flag, id] : holders) UnitAt(IndexOf(id)).SetFlag(flag);
}
