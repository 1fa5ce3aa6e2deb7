#pragma once
// What lists show. A screen's items derive from one of these and are shared with the list that shows them:
//
//   struct FriendData : IFlexibleSizeListData { std::string Name; };
//   list->MakeList(std::vector{std::make_shared<FriendData>(), …});      // moved in, it costs nothing however long it is
#include "foundation/Basics.h"
#include <memory>
#include <string>
#include <vector>

struct IListData : std::enable_shared_from_this<IListData> {
  virtual ~IListData() = default;
  bool IsSelected = false, IsPickuped = false;
};
struct IFlexibleSizeListData : IListData {
  virtual float NodeSize() const { return 0; }          // along the list's axis, where sizes differ; 0: the template's
};
struct ISceneTabListData : IFlexibleSizeListData {
  virtual std::string ButtonLabel() const = 0;
  virtual std::string HeaderLabel() const = 0;
  virtual int Order() const = 0;
};
// What nodes tell their list besides taps.
struct INotifyData {
  virtual ~INotifyData() = default;
};

// Items as a list sees them: any vector of shared ones, kept as it is.
template<class I> class DataList {
public:
  DataList() = default;
  template<class T>
    requires std::convertible_to<T*, I*>
  DataList(std::vector<std::shared_ptr<T>> list) : DataList(std::make_shared<const std::vector<std::shared_ptr<T>>>(std::move(list))) {}
  template<class T>
    requires std::convertible_to<T*, I*>
  DataList(std::shared_ptr<const std::vector<std::shared_ptr<T>>> list)
    : count(list ? static_cast<int>(list->size()) : 0),
      items(std::move(list)),
      at([](const void* items, int index) -> I* { return (*static_cast<const std::vector<std::shared_ptr<T>>*>(items))[index].get(); }) {}
  template<class J>
    requires(std::convertible_to<J*, I*> && !std::same_as<I, J>)
  DataList(const DataList<J>& list)
    : count(list.Count()),
      items(std::make_shared<const DataList<J>>(list)),
      at([](const void* items, int index) -> I* { return &(*static_cast<const DataList<J>*>(items))[index]; }) {}

  int Count() const { return count; }
  bool IsEmpty() const { return count == 0; }
  bool Has(int index) const { return index >= 0 && index < count; }
  I& operator[](int index) const { return *at(items.get(), index); }

private:
  int count = 0;
  std::shared_ptr<const void> items;
  I* (*at)(const void*, int) = nullptr;
};

// The model of one list.
struct IScrollListModel {
  virtual ~IScrollListModel() = default;
  virtual DataList<IFlexibleSizeListData> GetDataList() const = 0;
  virtual bool IsExistsData() const = 0;
  virtual int FirstPickupId() const = 0;
};

// Pairs of an item and its index:  for (auto [item, index] : Indexed(list))
namespace IndexedListEnumerableExtensions {
template<class T> class IndexedList {
public:
  struct Item {
    T& item;
    int index;
  };
  class Iterator {
  public:
    Iterator(T* items, int index) : items(items), index(index) {}
    Item operator*() const { return {items[index], index}; }
    Iterator& operator++() {
      ++index;
      return *this;
    }
    bool operator!=(const Iterator& other) const { return index != other.index; }
  private:
    T* items;
    int index;
  };
  IndexedList(T* items, size_t count) : items(items), count(static_cast<int>(count)) {}
  Iterator begin() const { return {items, 0}; }
  Iterator end() const { return {items, count}; }

private:
  T* items;
  int count;
};
template<class List> auto Indexed(List& list) { return IndexedList(std::data(list), std::size(list)); }
}

// One row, cell or card of any list: shows the item with the number DataId.
class ListNode : public Component {
  ABSTRACT_COMPONENT(ListNode, Component)
  RECORD_END
public:
  int DataId = 0;
  bool IsSelectable = false;                            // a tap turns the item's selection
  virtual void ChangeData(int dataId, IListData& data) = 0;
  virtual void UpdateData() {}
  virtual void Pickup() {}
};
