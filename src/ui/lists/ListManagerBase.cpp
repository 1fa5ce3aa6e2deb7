/*
 * Loads a list's template, hands the items to its scroll list and reports changes of selection and
 * pickup. The flags live in the items themselves, so the methods here change those first and then
 * have the nodes drawn again. Nodes come back in through OnPointerClick, which turns the selection
 * and leaves the rest to Pickup.
 */
#include "ListManagerBase.h"
#include "engine/scene/Layout.h"
#include "foundation/text/StringExtension.h"

// ---- loading

void ListManagerCore::Load(Vec2 position, Vec2 size) {
  // A manager FriendListManager in a namespace Ui becomes "Ui.Friend" and loads "List/Ui.Friend";
  // renaming the class therefore means renaming the template.
  auto name = StringExtension::Replace(StringExtension::Replace(GetComponentType().fullName, "ListManager", ""), "::", ".");
  listObj = Layouts::Create("List/" + name, &Host());
  listObj->name = name;
  listObj->SetLocalPosition(Vec3(position));
  // Any given side centres both anchors first, then replaces just the sides that are not -1: {300,
  // -1} sets the width and leaves the height's delta alone.
  if (size != Vec2{-1, -1}) {
    listObj->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    auto delta = listObj->SizeDelta();
    if (size.x != -1) delta.x = size.x;
    if (size.y != -1) delta.y = size.y;
    listObj->SetSizeDelta(delta);
  }
  scrollList = FindScrollList(*listObj);
  if (!scrollList) {
    LogError("アタッチされるはずのスクリプトがリストのプレハブにありません");
    throw LayoutError(Layouts::FileOf("List/" + name) + ": List/" + name + " has no scroll list");
  }
}

void ListManagerCore::resourceLoad(std::function<void()> callback, int pickupId) {
  if (warningText) {
    warningObject = warningText->Host().Parent();
    // The text has to be set first: showWarning shows the parent only when the text is not empty.
    SetWarningText(true);
    showWarning();
  }
  scrollList->InitiateParams(AllData(), std::move(callback), scrollList->HasAnimation(), pickupId);
}

void ListManagerCore::Rebuild(std::function<void()> callback, bool animationFlg, int pickupId) {
  showWarning();
  ReleasePickupAll();
  scrollList->InitiateParams(AllData(), std::move(callback), animationFlg, pickupId);
}

void ListManagerCore::SetWarningText(bool isFilterDefault) {
  if (!warningText) return;
  auto text = warningMessageId == MessageID::None ? std::string() : MessageManager::GetMessage(warningMessageId);
  if (!isFilterDefault) text += "\n" + MessageManager::GetMessage(MessageID::FilterOnOffConfirm);
  warningText->SetText(text);
}

void ListManagerCore::showWarning() {
  if (warningObject) warningObject->SetActive(DataCount() == 0 && !warningText->GetText().empty());
  if (OnWarning) OnWarning();
}

// ---- selection

int ListManagerCore::SelectedCount() const {
  int selected = 0;
  for (int i = 0; i < DataCount(); ++i) selected += ItemAt(i).IsSelected;
  return selected;
}
bool ListManagerCore::IsSelected() const {
  for (int i = 0; i < DataCount(); ++i)
    if (ItemAt(i).IsSelected) return true;
  return false;
}
bool ListManagerCore::IsAllSelected() const { return DataCount() > 0 && SelectedCount() == DataCount(); }
bool ListManagerCore::IsPickuped() const {
  for (int i = 0; i < DataCount(); ++i)
    if (ItemAt(i).IsPickuped) return true;
  return false;
}

// Items selected before count towards max: with max 10 and 7 selected, 3 more are taken. A given
// condition decides alone, so it should turn down what is already selected; such an item would use
// up one of the places left.
void ListManagerCore::CheckAll(int max, std::function<bool(const IListData&)> condition) {
  int left = max - SelectedCount();
  for (int i = 0; i < DataCount() && left > 0; ++i) {
    auto& item = ItemAt(i);
    if (condition ? !condition(item) : item.IsSelected) continue;
    item.IsSelected = true;
    --left;
  }
  updateDisplay();
}

void ListManagerCore::RemoveCheckAll() {
  for (int i = 0; i < DataCount(); ++i) ItemAt(i).IsSelected = false;
  updateDisplay();
}

void ListManagerCore::updateDisplay() {
  if (scrollList) scrollList->UpdateAllNode();                  // none: before the list is made
  CheckSelectChange();
}

// std::exchange stores the new value even when nobody listens, and the callbacks run only when it
// differs. Selecting a second of three items calls neither.
void ListManagerCore::CheckSelectChange() {
  if (scrollList && scrollList->IsFollowing()) return;         // scrolling selects nothing
  if (bool some = IsSelected(); some != std::exchange(isSelected, some) && OnSelectChange) OnSelectChange(some);
  if (bool all = IsAllSelected(); all != std::exchange(isAllSelected, all) && OnAllSelectChange) OnAllSelectChange(all);
}

// Listeners are told once, however many flags were cleared. PickupedData is left as it was, so
// when a tap moves the pickup they are called here with the earlier item still in it, and again
// from OnPickup with the new one.
void ListManagerCore::ReleasePickupAll() {
  bool any = false;
  // While the pickup follows the scrolling it is known which one that is, however long the list.
  int start = scrollList->IsFollowing() ? CurrentPickupId() : 0, end = scrollList->IsFollowing() ? start + 1 : DataCount();
  // The followed index can lie past the end: Reload swaps in its items before Rebuild comes here,
  // and the new list may be shorter.
  for (int i = start; i < std::min(end, DataCount()); ++i) {
    if (!ItemAt(i).IsPickuped) continue;
    ItemAt(i).IsPickuped = false;
    scrollList->UpdateNode(i);
    any = true;
  }
  if (any && OnPickupChange) OnPickupChange();
}

// ---- rows

void ListNodeCore::UpdateData() {
  auto item = ShownData();
  auto manager = Manager();
  if (!item || !manager) return;
  if (uiBaseImage)
    uiBaseImage->SetSprite(item->IsPickuped && manager->PickupedSprite ? manager->PickupedSprite
        : item->IsSelected && manager->SelectedSprite                  ? manager->SelectedSprite
                                                                       : manager->NormalSprite);
  // Apply gives back what it replaced. The row returns to normal before another look is put on;
  // otherwise a step from selected to picked up would save the selected look as the normal one.
  if (!normalLook.Empty()) std::exchange(normalLook, {}).Apply(Host());
  if (item->IsPickuped && !pickupedLook.Empty()) normalLook = pickupedLook.Apply(Host());
  else if (item->IsSelected && !selectedLook.Empty()) normalLook = selectedLook.Apply(Host());
}

void ListNodeCore::OnPointerClick(const PointerEvent&) {
  auto item = ShownData();
  if (!item || List()->ScrollRect().IsDragged) return;
  if (IsSelectable) {
    item->IsSelected = !item->IsSelected;
    // For an item already picked up, ListNodeBase::Pickup plays this sound, so it is left out here
    // and heard once.
    if (!item->IsPickuped) PlaySE(SE::ButtonTap);
  }
  Pickup();
}

// ---- all at once

Stream<bool> SelectAllButton::OnClickedSelectAllButton() {
  return button->Clicked().Select([this] { return isStateToCheck; });
}
void SelectAllButton::SetStateToCheck(bool value) {
  isStateToCheck = value;
  checkAllObj->SetActive(value);
  uncheckAllObj->SetActive(!value);
}

DEFINE_COMPONENT(SelectAllButton)
