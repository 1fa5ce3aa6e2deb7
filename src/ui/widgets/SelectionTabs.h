/*
 * Holds two separate families of tabs. In the first, a tab restyles itself in ChangeToSelected and
 * ChangeToUnselected and then calls its callbacks, while the list decides which tab gets which
 * call. In the second, a tab offers its taps as a stream; the owner subscribes through the list
 * and answers with Select. There SingleSelectableTab keeps the state and hands it to small
 * components, each changing one aspect of the look.
 */
#pragma once
// Older; new screens take Skin/Tabs. Rows of tabs of which one is selected, in the families that screens use: some switch by themselves when tapped, others
// report the tap and are told with Select.
#include "foundation/Buttons.h"

namespace ovo {

// ---- the list reacts to taps itself

class SelectionTabBase : public Engine::Component {
  ABSTRACT_COMPONENT(SelectionTabBase, Component)
  RECORD_END
public:
  // Either may stay empty; it is then skipped.
  std::function<void()> OnSelected, OnUnselected;
  virtual void Switch(bool selected) {
    if (selected) ChangeToSelected();
    else ChangeToUnselected();
  }
  // An override has to call this one as well, or OnSelected is not run.
  virtual void ChangeToSelected() {
    if (OnSelected) OnSelected();
  }
  virtual void ChangeToUnselected() {
    if (OnUnselected) OnUnselected();
  }
  // The list needs it twice: to subscribe to taps, and to read from its interactability which tab
  // is selected.
  virtual Engine::Button& Button() const = 0;
};

class RichTextImageChangedSelectionTab : public SelectionTabBase {
  DECLARE_COMPONENT(RichTextImageChangedSelectionTab, SelectionTabBase)
  FIELD(button, Ref<Engine::Button>);
  FIELD(text, Ref<Text>);
  FIELD(selectedTextColor, Color);
  FIELD(unselectedTextColor, Color);
  RECORD_END
public:
  Engine::Button& Button() const override { return *button; }
  void ChangeToSelected() override {
    // The look changes first, so the callback finds the tab already restyled.
    Show(true);
    SelectionTabBase::ChangeToSelected();
  }
  void ChangeToUnselected() override {
    Show(false);
    SelectionTabBase::ChangeToUnselected();
  }

private:
  void Show(bool selected);
};

// Subscribes to its tabs once, in OnCreate, each with its place in tabList as the index.
// ChangeViewOnTap can also be called from code, for instance to make the first selection, since
// nothing is selected here on creation.
class SingleSelectionTabList : public Engine::Component {
  DECLARE_COMPONENT(SingleSelectionTabList, Component)
  FIELD(tabList, std::vector<Ref<SelectionTabBase>>);
  RECORD_END
public:
  const std::vector<Ref<SelectionTabBase>>& TabList() const { return tabList; }
  int SelectedIndex() const;  // -1 before the first selection
  void ChangeViewOnTap(int index);
  void OnCreate() override;
};

// ---- the owner is told of taps and selects

class TabNode : public Engine::Component {
  DECLARE_COMPONENT(TabNode, Component)
protected:
  FIELD(tab, Ref<Button>);
  FIELD(label, Ref<Text>);
  RECORD_END
public:
  virtual Stream<> OnSelected() { return tab->Clicked(); }
  void SetTextColor(Color color) { label->SetColor(color); }
  void SetTextMaterial(MaterialRef material) { label->SetMaterial(std::move(material)); }
  void SetInteractable(bool interactable) { tab->SetInteractable(interactable); }
  void SetLabelText(std::string_view text) { label->SetText(text); }
};

// Reports taps but leaves Select to the derived class, which can style the tabs with
// setSelectNodeText and setNormalNodeText.
class ToggleTabList : public Engine::Component {
  ABSTRACT_COMPONENT(ToggleTabList, Component)
protected:
  FIELD(tabList, std::vector<Ref<TabNode>>);
  FIELD(tabNodeBase, OptionalRef<TabNode>);
  FIELD(content, OptionalRef<Object>);
  // Set both materials or neither. An unset one is skipped, so with only this one given a tab
  // would keep it after it is unselected.
  FIELD(selectedTextMaterial, MaterialRef);
  FIELD(selectedTextColor, Color);
  FIELD(normalTextMaterial, MaterialRef);
  FIELD(normalTextColor, Color);
  RECORD_END
public:
  virtual Stream<int> OnSelected();  // of the nodes there are when it is subscribed to
  virtual void Select(int selectIndex) = 0;

protected:
  void setSelectNodeText(TabNode& tab) { SetLook(tab, selectedTextColor, selectedTextMaterial); }
  void setNormalNodeText(TabNode& tab) { SetLook(tab, normalTextColor, normalTextMaterial); }

private:
  static void SetLook(TabNode& tab, Color color, const MaterialRef& material);
};

namespace Component {

// How a tab looks is the matter of small components on it.
class SingleSelectableTabComponentBase : public Engine::Component {
  ABSTRACT_COMPONENT(SingleSelectableTabComponentBase, Component)
  RECORD_END
public:
  // Called at every SwitchState, even when the state stays the same, so it must bear being
  // repeated with the same value.
  virtual void UpdateSelectedState(bool isSelectedState) = 0;
};

// Keeps the state of one tab and passes it on. It does not react to its own tap: the list's owner
// has to call Select, which calls SwitchState on every tab.
class SingleSelectableTab : public Engine::Component {
  DECLARE_COMPONENT(SingleSelectableTab, Component)
  FIELD(tabButton, Ref<Button>);
  FIELD(isAutoInteractable, bool) = true;  // the selected one cannot be tapped
  // Updated in this order; empty entries are skipped.
  FIELD(components, std::vector<OptionalRef<SingleSelectableTabComponentBase>>);
  RECORD_END
public:
  Stream<> OnClickedTabButton() { return tabButton->Clicked(); }
  Stream<bool> OnChangeSelectedState() { return selectedState.AsStream(); }
  bool IsSelectedState() const { return selectedState.Value(); }
  void SwitchState(bool isSelected);

private:
  // Starts as false without the components being told, so until the first SwitchState the tab
  // looks as its layout has it.
  ReactiveValue<bool> selectedState{false};
};

// Enables components with the selection, or against it when reversed.
class SingleSelectableTabEnableStateChangeableComponent : public SingleSelectableTabComponentBase {
  DECLARE_COMPONENT(SingleSelectableTabEnableStateChangeableComponent, SingleSelectableTabComponentBase)
  FIELD(components, std::vector<OptionalRef<Engine::Component>>);
  FIELD(isReverse, bool) = false;
  RECORD_END
public:
  void UpdateSelectedState(bool selected) override {
    // The comparison flips the state when isReverse is set: selected gives true with isReverse off
    // and false with it on; unselected gives the opposite.
    for (auto& component : components)
      if (component) component->SetEnabled(selected != isReverse);
  }
};

class SingleSelectableTabGraphicColorChangeableComponent : public SingleSelectableTabComponentBase {
  DECLARE_COMPONENT(SingleSelectableTabGraphicColorChangeableComponent, SingleSelectableTabComponentBase)
  FIELD(targetGraphic, Ref<Graphic>);
  FIELD(selectedColor, Color);
  FIELD(unselectedColor, Color);
  RECORD_END
public:
  void UpdateSelectedState(bool selected) override { targetGraphic->SetColor(selected ? selectedColor : unselectedColor); }
};

// Works as the component above does, but on whole objects, which it switches active or inactive.
// Two of these on one tab, one of them reversed, can swap a selected view for an unselected one.
class SingleSelectableTabObjectsToggleComponent : public SingleSelectableTabComponentBase {
  DECLARE_COMPONENT(SingleSelectableTabObjectsToggleComponent, SingleSelectableTabComponentBase)
  FIELD(selectedActiveObjects, std::vector<Ref<Object>>);
  FIELD(isReverse, bool) = false;
  RECORD_END
public:
  void UpdateSelectedState(bool selected) override {
    // Entries are used without a check, so each must be set.
    for (auto& object : selectedActiveObjects) object->SetActive(selected != isReverse);
  }
};

class SingleSelectableTabTextMaterialChangeableComponent : public SingleSelectableTabComponentBase {
  DECLARE_COMPONENT(SingleSelectableTabTextMaterialChangeableComponent, SingleSelectableTabComponentBase)
  FIELD(tabLabelText, Ref<Text>);
  FIELD(selectedMaterial, MaterialRef);
  FIELD(unselectedMaterial, MaterialRef);
  RECORD_END
public:
  // The material is handed on even when unset, unlike in ToggleTabList, so both should be given.
  void UpdateSelectedState(bool selected) override { tabLabelText->SetMaterial(selected ? selectedMaterial : unselectedMaterial); }
};

}

class SingleSelectableTabList : public Engine::Component {
  DECLARE_COMPONENT(SingleSelectableTabList, Component)
protected:
  // The place in this list is the index that OnClickedTab reports and Select takes.
  FIELD(tabList, std::vector<Ref<ovo::Component::SingleSelectableTab>>);
  RECORD_END
public:
  Stream<int> OnClickedTab();
  virtual void Select(int index);  // nothing happens outside the list
};

namespace Component {

// Its tabs overlap: the selected one lies above the others.
class TrapezoidTabList : public SingleSelectableTabList {
  DECLARE_COMPONENT(TrapezoidTabList, SingleSelectableTabList)
  RECORD_END
public:
  // Restacks the tabs in addition to switching them; an index outside the list changes neither
  // state nor order.
  void Select(int index) override;
};

}

}
