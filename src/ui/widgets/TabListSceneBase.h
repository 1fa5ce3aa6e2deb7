#pragma once
// A scene whose content is chosen in a column of tabs and described in a message bar.
//
//   void OnStart() override { initialize(items, 0); startTask(); }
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
  virtual void initialize(TabListMenuDataRef item, int firstSelectIndex) { initialize(Row{std::move(item)}, firstSelectIndex); }
  virtual void initialize(Row items, int firstSelectIndex) { initialize(std::vector<Row>{std::move(items)}, firstSelectIndex); }
  virtual void initialize(std::vector<Row> items, int firstSelectIndex) { menu->Initialize(initTask, items, *this, firstSelectIndex); }
};
