/*
 * Moves the selection along rows of tabs, on two paths. In SingleSelectionTabList a tap goes
 * straight to ChangeViewOnTap, which restyles the tabs. In ToggleTabList and
 * SingleSelectableTabList a tap only comes out of a stream as the tab's index, and the look
 * changes when Select is called. Where tabs overlap, the order among siblings is part of the look,
 * so the selected tab has to be moved last.
 */
#include "SelectionTabs.h"

namespace ovo {

void RichTextImageChangedSelectionTab::Show(bool selected) {
  button->SetInteractable(!selected);
  text->SetColor(selected ? selectedTextColor : unselectedTextColor);
  // Runs for both states, so an unselected tab also comes to the front until the selected one is
  // moved after it.
  Host().MoveLast();
}

// No index is stored: the selected tab is the first whose button cannot be tapped. A button
// disabled for another reason would count as selected too.
int SingleSelectionTabList::SelectedIndex() const {
  for (size_t i = 0; i < tabList.size(); ++i)
    if (!tabList[i]->Button().IsInteractable()) return static_cast<int>(i);
  return -1;
}

void SingleSelectionTabList::OnCreate() {
  for (int i = 0; i < static_cast<int>(tabList.size()); ++i)
    tabList[i]->Button().Clicked().Subscribe(*this, [this, i] { ChangeViewOnTap(i); });
}

// The others are unselected first, so their callbacks run before the selected tab's. The index
// must be in the list, as at() throws otherwise.
void SingleSelectionTabList::ChangeViewOnTap(int index) {
  for (int i = 0; i < static_cast<int>(tabList.size()); ++i)
    if (i != index) tabList[i]->ChangeToUnselected();
  auto& tab = *tabList.at(index);
  tab.ChangeToSelected();
  tab.Host().MoveLast();
}

// Which one of several says something, as one stream.
template<class Tabs, class Clicks> static Stream<int> IndexesOf(const Tabs& tabs, Clicks clicks) {
  Stream<int> all;
  for (int i = 0; i < static_cast<int>(tabs.size()); ++i) {
    // The index is captured by value, so each tab's stream keeps its own number.
    Stream<int> one = clicks(*tabs[i]).Select([i](const Nothing&) { return i; });
    all = i == 0 ? one : all.Merge(one);
  }
  return all;
}

Stream<int> ToggleTabList::OnSelected() {
  return IndexesOf(tabList, [](TabNode& tab) { return tab.OnSelected(); });
}

void ToggleTabList::SetLook(TabNode& tab, Color color, const MaterialRef& material) {
  tab.SetTextColor(color);
  // Without a material the text keeps the one it has.
  if (material) tab.SetTextMaterial(material);
}

void Component::SingleSelectableTab::SwitchState(bool isSelected) {
  selectedState = isSelected;
  if (isAutoInteractable) tabButton->SetInteractable(!isSelected);
  for (auto& component : components)
    if (component) component->UpdateSelectedState(isSelected);
}

Stream<int> SingleSelectableTabList::OnClickedTab() {
  return IndexesOf(tabList, [](ovo::Component::SingleSelectableTab& tab) { return tab.OnClickedTabButton(); });
}

void SingleSelectableTabList::Select(int index) {
  if (index < 0 || index >= static_cast<int>(tabList.size())) return;
  // Also the tab that is already selected goes through false before it becomes true again, so its
  // components are updated twice.
  for (auto& tab : tabList) tab->SwitchState(false);
  tabList[index]->SwitchState(true);
}

void Component::TrapezoidTabList::Select(int index) {
  if (index < 0 || index >= static_cast<int>(tabList.size())) return;
  // Puts the tabs back in list order before one is raised: with three tabs, Select(1) leaves them
  // lying 0, 2, 1.
  for (auto& tab : tabList) tab->Host().MoveLast();
  SingleSelectableTabList::Select(index);
  tabList[index]->Host().MoveLast();
}

}

DEFINE_COMPONENT(ovo::RichTextImageChangedSelectionTab)
DEFINE_COMPONENT(ovo::SingleSelectionTabList)
DEFINE_COMPONENT(ovo::TabNode)
DEFINE_COMPONENT(ovo::Component::SingleSelectableTab)
DEFINE_COMPONENT(ovo::Component::SingleSelectableTabEnableStateChangeableComponent)
DEFINE_COMPONENT(ovo::Component::SingleSelectableTabGraphicColorChangeableComponent)
DEFINE_COMPONENT(ovo::Component::SingleSelectableTabObjectsToggleComponent)
DEFINE_COMPONENT(ovo::Component::SingleSelectableTabTextMaterialChangeableComponent)
DEFINE_COMPONENT(ovo::SingleSelectableTabList)
DEFINE_COMPONENT(ovo::Component::TrapezoidTabList)
