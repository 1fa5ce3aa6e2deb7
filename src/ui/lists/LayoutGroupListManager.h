/*
 * Lists whose nodes are cloned from a template on demand. MakeList stores the items, hides the
 * template and calls Begin, which subscribes to scrolling, measures the viewport and reloads; each
 * scroll then adds nodes until getNumOfCreatableNodes is met. The core drives this through virtual
 * methods, the manager template holds items and nodes, and the vertical and grid versions supply
 * the arithmetic. Node i shows item i, so scrolling never binds a node to another index.
 */
#pragma once
// Older; new screens take ScrollList or GridScrollList. Here a layout group arranges the nodes, which are made as far as one
// has scrolled, and kept.
//
//   class CardIconListManager : public GridListManager<CardIconNode, UserCard> { DECLARE_COMPONENT(CardIconListManager, GridListManager<CardIconNode, UserCard>) RECORD_END };
#include "VirtualList.h"

template<class T> class LayoutGroupListNode : public Component {
  ABSTRACT_COMPONENT(LayoutGroupListNode, Component)
  RECORD_END
public:
  std::shared_ptr<ScrollListContext> Context;
  virtual void SetData(const T& data, int dataId) = 0;
};

// What does not depend on the data.
class LayoutGroupListCore : public Component {
  ABSTRACT_COMPONENT(LayoutGroupListCore, Component)
protected:
  FIELD(scrollRect, Ref<ScrollView>);
  FIELD(emptyMessage, OptionalRef<Object>);
  RECORD_END
public:
  float MaskHeight = 0;
  virtual void reload();
  ScrollListContext& context() { return *Context(); }

protected:
  virtual bool isScrollPosisionResetOnReload() const { return true; }
  virtual int getNumOfRow() const = 0;
  virtual float getContentSize(int rowNum) const = 0;
  virtual int getNumOfCreatableNodes() const = 0;
  virtual int DataCount() const = 0;
  virtual int NodeCount() const = 0;
  virtual void MakeNode() = 0;
  virtual void BindNode(int index) = 0;
  void Begin();
  // Only adds; scrolling back removes nothing. The loop ends because both versions below cap the
  // number at DataCount and MakeNode adds one node each time.
  void onScroll() {
    while (NodeCount() < getNumOfCreatableNodes()) MakeNode();
  }
  float Scrolled() const { return scrollRect->content->AnchoredPosition().y; }
  const std::shared_ptr<ScrollListContext>& Context();

private:
  std::shared_ptr<ScrollListContext> _context;
};

template<class Node, class Data> class LayoutGroupListManager : public LayoutGroupListCore {
  ABSTRACT_COMPONENT(LayoutGroupListManager, LayoutGroupListCore)
protected:
  FIELD(nodeBase, Ref<Node>);
  RECORD_END
public:
  using Items = std::vector<std::shared_ptr<Data>>;
  virtual void MakeList(Items data) {
    datas = std::move(data);
    nodeBase->Host().SetActive(false);
    Begin();
  }

protected:
  int DataCount() const override { return static_cast<int>(datas.size()); }
  int NodeCount() const override { return static_cast<int>(nodes.size()); }
  void MakeNode() override {
    auto object = nodeBase->Host().Clone(nodeBase->Host().Parent());
    nodes.push_back(object->template Get<Node>());
    // Before BindNode, so that SetData can already use the shared context.
    nodes.back()->Context = Context();
    BindNode(NodeCount() - 1);
  }
  // Nodes beyond the data are hidden, not destroyed, and serve again when a longer list comes.
  void BindNode(int index) override {
    auto at = static_cast<size_t>(index);
    nodes[at]->Host().SetActive(at < datas.size());
    if (at < datas.size()) nodes[at]->SetData(*datas[at], index);
  }
  Items datas;
  std::vector<Ref<Node>> nodes;
};

template<class Node, class Data> class VerticalListManager : public LayoutGroupListManager<Node, Data> {
  ABSTRACT_COMPONENT(VerticalListManager, LayoutGroupListManager<Node, Data>)
protected:
  FIELD(vertical, Ref<VerticalLayout>);
  RECORD_END
public:
  float NodeHeight = 0, DefaultContentsSize = 0;
  void MakeList(typename LayoutGroupListManager<Node, Data>::Items data) override {
    // Read before the base MakeList, whose Begin reloads and already computes with this height.
    NodeHeight = this->nodeBase->Host().SizeDelta().y;
    LayoutGroupListManager<Node, Data>::MakeList(std::move(data));
  }
  void reload() override {
    DefaultContentsSize = getContentSize(getNumOfRow());
    LayoutGroupListManager<Node, Data>::reload();
  }

protected:
  int getNumOfRow() const override { return this->DataCount(); }
  // Three rows of 100 with a spacing of 10 and no padding: 300 + 20 = 320.
  float getContentSize(int rows) const override {
    return NodeHeight * static_cast<float>(rows) + vertical->spacing * static_cast<float>(rows - 1) + vertical->padding.top +
      vertical->padding.bottom;
  }
  // Spacing and padding are left out, which makes the count rather too high than too low. Scrolled
  // by 250 in a mask of 400, nodes of 100 give ceil(6.5) = 7.
  int getNumOfCreatableNodes() const override {
    return std::min(static_cast<int>(std::ceil((this->Scrolled() + this->MaskHeight) / NodeHeight)), this->DataCount());
  }
};

template<class Node, class Data> class GridListManager : public LayoutGroupListManager<Node, Data> {
  ABSTRACT_COMPONENT(GridListManager, LayoutGroupListManager<Node, Data>)
protected:
  FIELD(grid, Ref<GridLayout>);
  RECORD_END
protected:
  // Rounds up: 10 items at 4 to a row are (10 + 3) / 4 = 3 rows. The test keeps a count of 0 from
  // being divided by.
  int getNumOfRow() const override {
    return grid->constraintCount > 0 ? (this->DataCount() + grid->constraintCount - 1) / grid->constraintCount : 0;
  }
  float getContentSize(int rows) const override {
    return grid->spacing.y * static_cast<float>(rows - 1) + grid->cellSize.y * static_cast<float>(rows) + grid->padding.top +
      grid->padding.bottom;
  }
  // Whole rows: 300 scrolled, a mask of 500 and cells 150 high give ceil(5.33) = 6 rows, at 4 to a
  // row 24 nodes, or as many as there are items.
  int getNumOfCreatableNodes() const override {
    return std::min(
      static_cast<int>(std::ceil((this->Scrolled() + this->MaskHeight) / grid->cellSize.y)) * grid->constraintCount, this->DataCount());
  }
};
