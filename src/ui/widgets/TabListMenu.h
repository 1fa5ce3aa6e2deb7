#pragma once
// The column of tabs at the side of a screen. One is picked; the owner says what that shows:
//
//   co_await menu->Initialize({{first, second}, {third}}, this, 0);      // a row for each node template
//   void Activate(TabListMenuNode& node) override { menu->OnPickup(node); Show(node.DataAs<ShopTab>()); }
//
// What "Menu/TabColumn" is given as `labels` and `icons` stands on the tabs.
// The column scrolls a tapped tab into view; scrolled by hand, the pick stays among the tabs that are seen.
#include "foundation/Buttons.h"
#include "engine/scene/ui/ScrollView.h"

struct TabListMenuData {
  virtual ~TabListMenuData() = default;
  std::string description;
  virtual std::string MenuPath() const { return {}; }        // of the tab's picture; its "_active" twin is shown while picked
};
using TabListMenuDataRef = std::shared_ptr<TabListMenuData>;

class TabListMenuNode;
struct ITabListManager {
  virtual ~ITabListManager() = default;
  virtual void Activate(TabListMenuNode& node) = 0;
  virtual bool LetsPickFollow() const { return true; }         // a push of the column; no: then only a tap picks
};

class TabListMenuNode : public Component {
  DECLARE_COMPONENT(TabListMenuNode, Component)
protected:
  FIELD(notify, OptionalRef<Graphic>);
  FIELD(menuFrame, OptionalRef<Graphic>);
  FIELD(menuButton, Ref<Button>);
  RECORD_END
public:
  TabListMenuDataRef Data;
  template<class T> std::shared_ptr<T> DataAs() const { return std::dynamic_pointer_cast<T>(Data); }
  int Index = 0;
  virtual void SetData(ITabListManager& manager, TabListMenuDataRef data, int index);
  virtual Task<> LoadPicturesAsync();            // of its data
  virtual void SetActive(bool isActive);
  void UpdateNotify(bool isShow) {
    if (notify) notify->Host().SetActive(isShow);
  }

protected:
  void Connect(ITabListManager& manager, int index);
  Ref<ITabListManager> manager;
};

// Two texts, for picked and not.
class CircleTabListMenuNode : public TabListMenuNode {
  DECLARE_COMPONENT(CircleTabListMenuNode, TabListMenuNode)
protected:
  FIELD(activeText, Ref<Text>);
  FIELD(deactiveText, Ref<Text>);
  RECORD_END
public:
  void SetData(ITabListManager& manager, TabListMenuDataRef data, int index) override { Connect(manager, index); }
  void SetActive(bool isActive) override;
};

// A label by category: a picture, or a text with another outline while picked.
class SimpleMenuNode : public TabListMenuNode {
  DECLARE_COMPONENT(SimpleMenuNode, TabListMenuNode)
protected:
  FIELD(label, OptionalRef<Image>);
  FIELD(normalLabels, std::vector<SpriteRef>);
  FIELD(activeLabels, std::vector<SpriteRef>);
  FIELD(labelText, OptionalRef<Text>);
  FIELD(labelStrings, std::vector<std::string>);
  FIELD(labelOutlines, std::vector<Ref<Outline>>);
  FIELD(inactiveOutlineColor, Color);
  FIELD(activeOutlineColor, Color);
  RECORD_END
public:
  std::string LabelTextContainer;
  void SetData(ITabListManager& manager, TabListMenuDataRef data, int index) override;
  void SetActive(bool isActive) override;

protected:
  virtual void setCategory(const TabListMenuDataRef&) {}     // finds categoryNumber
  int categoryNumber = 0;

private:
  void ShowLabel(const std::vector<SpriteRef>& labels);
};

class TabListMenu : public Component {
  DECLARE_COMPONENT(TabListMenu, Component)
  FIELD(nodeBaseList, std::vector<Ref<TabListMenuNode>>);    // hidden templates below the content
  FIELD(viewRectTransform, Ref<Object>);                     // the content
  FIELD(labels, std::vector<std::string>);                   // of the tabs, in their order, for nodes like "Menu/TabNode"
  FIELD(icons, std::vector<std::string>);
  RECORD_END
public:
  static constexpr float AnimationTime = 0.4f;
  std::vector<Ref<TabListMenuNode>> Nodes;
  int SelectedIndex = 0;

  // The nodes are there at once. Ends when they have their pictures and the first one is picked.
  Task<> Initialize(std::vector<std::vector<TabListMenuDataRef>> items, Ref<ITabListManager> manager, int firstSelectIndex);
  void AddData(TabListMenuDataRef item, int nodeBaseIndex = 0);
  void OnPickup(TabListMenuNode& node);
  void OnScroll();
  TabListMenuNode* SelectedNode() const;
  size_t LabelCount() const { return labels.size(); }
  const std::string& LabelAt(int index) const { return labels.at(index); }
  void ForEach(const std::function<void(TabListMenuNode&)>& action) {
    for (auto& node : Nodes) action(*node);
  }
  void OnDisable() override { isMoving = false; }

private:
  TabListMenuNode& AddNode(TabListMenuDataRef data, int nodeBaseIndex);
  float Pitch() const { return nodeBaseList.front()->Host().Size().y; }
  float Length() const { return Pitch() * static_cast<float>(Nodes.size()); }
  float Window() const { return Host().Size().y; }
  void AllowScrolling() {
    if (Window() < Length()) scrollRect->SetEnabled(true);
  }
  void PlaceFor(int index);
  Ref<ITabListManager> manager;
  Ref<ScrollView> scrollRect;
  Vec2 originalPosition;
  bool isMoving = false;
  bool picksBySelf = false;                                  // the pick follows the scrolling, not the other way round
};

// Older; new screens take Skin/Tabs. A row of buttons with a content each.
class TabManager : public Component {
  DECLARE_COMPONENT(TabManager, Component)
protected:
  FIELD(buttons, std::vector<Ref<Button>>);
  FIELD(contents, std::vector<Ref<Object>>);
  FIELD(activeColor, Color);
  FIELD(deactiveColor, Color);
  RECORD_END
public:
  void Initialize(std::function<void(int)> onToggle, int defaultTab = 0);
  virtual void Toggle(int index);

private:
  std::function<void(int)> onToggle;
  std::vector<Ref<Text>> labels;
};
