#pragma once
// A row of options of which exactly one is chosen. The choice is a value of the menu's own type:
//
//   class ShopMenu : public ToggleMenuBase<ShopKind> { … createNodes, fromIndex, toIndex … };
//   menu->OnChanged().Subscribe(*this, [this](ShopKind kind) { Show(kind); });           // the present one at once
#include "foundation/Buttons.h"

struct IToggleMenuNode {
  virtual ~IToggleMenuNode() = default;
  virtual Stream<> OnClick() = 0;
  virtual void Render(bool active) = 0;
};

template<class T> class ToggleMenuBase : public Component {
public:
  Stream<T> OnChanged() { return selectedValue.AsStream(); }
  const T& Selected() const { return selectedValue.Value(); }
  void Render(T value) { render(toIndex(value)); }

protected:
  virtual std::vector<IToggleMenuNode*> createNodes() = 0;
  virtual T fromIndex(int index) const = 0;
  virtual int toIndex(const T& value) const = 0;
  virtual bool AutomaticallyRerender() const { return true; }

  void initialize() {
    if (std::exchange(initialized, true)) return;
    toggleNodes = createNodes();
    for (int i = 0; i < static_cast<int>(toggleNodes.size()); ++i)
      toggleNodes[i]->OnClick().Subscribe(*this, [this, i] { selectedValue = fromIndex(i); });
    if (AutomaticallyRerender()) selectedValue.Subscribe(*this, [this](const T& value) { render(toIndex(value)); });
  }
  void render(int activeIndex) {
    initialize();
    selectedValue = fromIndex(activeIndex);
    for (int i = 0; i < static_cast<int>(toggleNodes.size()); ++i) toggleNodes[i]->Render(i == activeIndex);
  }

private:
  ReactiveValue<T> selectedValue;
  std::vector<IToggleMenuNode*> toggleNodes;
  bool initialized = false;
};

class ToggleMenuNode : public Component, public IToggleMenuNode {
  DECLARE_COMPONENT(ToggleMenuNode, Component)
protected:
  FIELD(frameImage, OptionalRef<Graphic>);
  FIELD(button, Ref<Button>);
  FIELD(activeObjects, std::vector<Ref<Object>>);
  FIELD(nonActiveObjects, std::vector<Ref<Object>>);
  RECORD_END
public:
  Stream<> OnClick() override { return button->Clicked(); }
  void Render(bool active) override;
};

// The value is the index, and each option has an object to show.
class ToggleMenu : public ToggleMenuBase<int> {
  DECLARE_COMPONENT(ToggleMenu, Component)
  FIELD(nodes, std::vector<Ref<ToggleMenuNode>>);
  FIELD(containers, std::vector<Ref<Object>>);
  FIELD(automaticallyRerender, bool) = true;
  RECORD_END
public:
  void OnStart() override;

protected:
  std::vector<IToggleMenuNode*> createNodes() override;
  int fromIndex(int index) const override { return index; }
  int toIndex(const int& value) const override { return value; }
  bool AutomaticallyRerender() const override { return automaticallyRerender; }
};
