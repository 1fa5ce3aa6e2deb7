#pragma once
// A scene whose content is chosen in a column of tabs and described in a message bar.
//
//   Task<> LoadAsync() override { co_await initialize(); }              // a tab for each of the column's `labels`, or initialize(items, 0)
//   void Activate(TabListMenuNode& node) override { TabListSceneBase::Activate(node); Show(*node.DataAs<ShopTab>()); }
#include "LoopTexts.h"
#include "TabListMenu.h"
#include "foundation/SceneBase.h"

class TabListSceneBase : public SceneBase, public ITabListManager {
  ABSTRACT_COMPONENT(TabListSceneBase, SceneBase)
protected:
  FIELD(menu, Ref<TabListMenu>);
  FIELD(messageBar, OptionalRef<MessageBar>);
  RECORD_END
public:
  void Activate(TabListMenuNode& node) override;

protected:
  using Row = std::vector<TabListMenuDataRef>;
  Task<> initialize() { return initialize(Row(menu->LabelCount()), 0); }
  virtual Task<> initialize(TabListMenuDataRef item, int firstSelectIndex) { return initialize(Row{std::move(item)}, firstSelectIndex); }
  virtual Task<> initialize(Row items, int firstSelectIndex) { return initialize(std::vector<Row>{std::move(items)}, firstSelectIndex); }
  virtual Task<> initialize(std::vector<Row> items, int firstSelectIndex) {
    return menu->Initialize(std::move(items), this, firstSelectIndex);
  }
};
