/*
 * MakeList stores the items, Load clones the template and finds its scroll list, and resourceLoad
 * passes the items on to it. A node gets its item through ChangeData and keeps a shared pointer to
 * it; a tap changes the flags in that item, then tells the scroll list and the manager, which
 * calls the screen's callbacks. Manager, scroll list and nodes thus share one state, and whoever
 * changes a flag from outside must have the nodes updated. Most methods need the list to be loaded
 * first.
 */
#pragma once
// Older; new screens fill a ScrollList themselves. The manager owns the items, loads the list by its own name and tells the screen what changes; the
// nodes turn taps into selection, pickup and decision.
//
//   class FriendListManager : public ListManagerBase<FriendListData, FriendScrollList> { … };      // template "List/Friend"
//   class FriendNode : public ListNodeBase<FriendListData, FriendListManager, FriendScrollList> {
//     DECLARE_COMPONENT(FriendNode, ListNodeBase<FriendListData, FriendListManager, FriendScrollList>)
//     FIELD(name, Ref<Text>);
//     RECORD_END
//   public:
//     void ChangeData(int dataId, IListData& data) override { ListNodeBase::ChangeData(dataId, data); name->SetText(Data->Name); }
//   };
#include "ScrollListBase.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Sounds.h"
#include "foundation/text/MessageManager.h"

class ListManagerCore : public Component {
  ABSTRACT_COMPONENT(ListManagerCore, Component)
protected:
  FIELD(warningText, OptionalRef<Text>);  // what an empty list says; its parent is shown and hidden
  // With None the text is empty, and the warning then stays hidden even when the list has no
  // items.
  FIELD(warningMessageId, MessageID) = MessageID::None;
public:
  FIELD(NormalSprite, SpriteRef);  // of the nodes' base images
  FIELD(SelectedSprite, SpriteRef);
  FIELD(PickupedSprite, SpriteRef);
  RECORD_END
public:
  // Called with the new value when it flips, not at each tap.
  std::function<void(bool)> OnSelectChange, OnAllSelectChange;
  // OnWarning runs at every showWarning, also when there are items and the warning is hidden.
  std::function<void()> OnPickupChange, OnWarning;

  virtual int DataCount() const = 0;
  virtual IListData& ItemAt(int number) const = 0;
  virtual bool IsSelected() const;  // some item
  virtual bool IsAllSelected() const;  // there are items, and all of them
  bool IsPickuped() const;
  bool IsEqualSelectedCount(int count) const { return SelectedCount() == count; }
  // Needs a loaded list; scrollList is empty until Load has run.
  int CurrentPickupId() const { return scrollList->PickupNodeIndex(); }

  // Selects what meets the condition until so many are selected; without one, whatever is not selected yet.
  virtual void CheckAll(int max, std::function<bool(const IListData&)> condition = {});
  virtual void RemoveCheckAll();
  void CheckSelectChange();
  void ReleasePickupAll();
  // False adds the FilterOnOffConfirm message on a line of its own, which makes the text non-empty
  // even without a warningMessageId.
  void SetWarningText(bool isFilterDefault);
  // Does nothing before Load, when there is no list object yet; the same goes for HideList.
  void ShowList() {
    if (listObj) listObj->SetActive(true);
  }
  void HideList() {
    if (listObj) listObj->SetActive(false);
  }

protected:
  void Load(Vec2 position, Vec2 size);  // the list's template; -1: as large as it says
  virtual void resourceLoad(std::function<void()> callback, int pickupId);
  void Rebuild(std::function<void()> callback, bool animationFlg, int pickupId);
  virtual DataList<IListData> AllData() const = 0;
  // Called by Load on the new copy of the template; null makes Load throw.
  virtual ScrollListCore* FindScrollList(Object& list) const = 0;
  void updateDisplay();
  void showWarning();
  int SelectedCount() const;
  Ref<ScrollListCore> scrollList;
  Ref<Object> listObj, warningObject;

private:
  // The values last reported, against which CheckSelectChange compares. Both start as false, so
  // items that come in selected are reported at the first check.
  bool isSelected = false, isAllSelected = false;
};

// Adds the items and the concrete types to the core: T is the item, U the scroll list expected in
// the template.
template<class T, class U> class ListManagerBase : public ListManagerCore {
  ABSTRACT_COMPONENT(ListManagerBase, ListManagerCore)
  RECORD_END
public:
  using Items = std::vector<std::shared_ptr<T>>;
  std::shared_ptr<T> PickupedData;

  // Loads the template with no items, to be filled by a later Reload.
  void MakeList(std::function<void()> callback = {}, float x = 0, float y = 0, float width = -1, float height = -1, int pickupId = 0) {
    MakeList(Items(), std::move(callback), x, y, width, height, pickupId);
  }
  void MakeList(
    Items data, std::function<void()> callback = {}, float x = 0, float y = 0, float width = -1, float height = -1, int pickupId = 0) {
    // Before Load and resourceLoad, since the warning and AllData both read listDatas.
    listDatas = std::move(data);
    Load({x, y}, {width, height});
    resourceLoad(std::move(callback), pickupId);
  }
  // Without data the present items are shown anew; an empty vector, in contrast, empties the list.
  virtual void Reload(std::optional<Items> data = {}, std::function<void()> callback = {}, bool animationFlg = true, int pickupId = 0) {
    if (data) listDatas = std::move(*data);
    Rebuild(std::move(callback), animationFlg, pickupId);
  }
  Items& GetAllData() { return listDatas; }
  // The vector is new but the items are shared: changing one of them changes the list's item.
  Items GetSelectedData() const {
    Items selected;
    for (auto& item : listDatas)
      if (item->IsSelected) selected.push_back(item);
    return selected;
  }
  // Throws std::out_of_range for a wrong number, whereas ItemAt does not check.
  const std::shared_ptr<T>& GetData(int number) const { return listDatas.at(number); }
  int DataCount() const override { return static_cast<int>(listDatas.size()); }
  IListData& ItemAt(int number) const override { return *listDatas[number]; }
  // The cast holds because FindScrollList looks for a U; an override of that must keep to it.
  U& ScrollList() const { return static_cast<U&>(*scrollList); }

  // An override should still call this one: it stores the item and reports the selection, which
  // the same tap may have turned just before.
  virtual void OnPickup(const std::shared_ptr<T>& nodeData) {
    PickupedData = nodeData;
    CheckSelectChange();
    if (OnPickupChange) OnPickupChange();
  }
  virtual void OnDecide(const std::shared_ptr<T>& nodeData) {}

protected:
  // Copies the vector of pointers, not the items. Adding to listDatas later does not reach a
  // DataList already handed out; that takes a Reload.
  DataList<IListData> AllData() const override { return listDatas; }
  ScrollListCore* FindScrollList(Object& list) const override { return list.GetBelow<U>(InactiveToo); }
  Items listDatas;
};

// One list of items for each tab.
template<class T, class U> class TabListManagerBase : public ListManagerBase<T, U> {
  ABSTRACT_COMPONENT(TabListManagerBase, ListManagerBase<T, U>)
protected:
  // One entry for each tab; where a list is too short, the sprite of the tab before stays.
  FIELD(normalSpriteList, std::vector<SpriteRef>);
  FIELD(selectedSpriteList, std::vector<SpriteRef>);
  FIELD(pickupSpriteList, std::vector<SpriteRef>);
  FIELD(warningMessageIdList, std::vector<MessageID>);
  FIELD(position, Vec2);
  RECORD_END
public:
  using typename ListManagerBase<T, U>::Items;
  virtual void SetUp(std::vector<Items> lists) { dataList = std::move(lists); }
  void MakeList(std::function<void()> callback = {}, int defaultIndex = 0, int pickupId = 0) {
    setSprites(defaultIndex);
    // The tab's vector is copied, so dataList keeps its own while both share the items. A
    // selection made in one tab is therefore still there on coming back.
    ListManagerBase<T, U>::MakeList(dataList.at(defaultIndex), std::move(callback), position.x, position.y, -1, -1, pickupId);
  }
  virtual void Switch(int index, std::function<void()> callback = {}, bool animationFlg = true, int pickupId = 0) {
    // Before Reload, because nodes take their sprites from the manager when they are bound.
    setSprites(index);
    this->Host().SetActive(true);
    this->Reload(dataList.at(index), std::move(callback), animationFlg, pickupId);
  }
  // Changes the stored list only; a tab that is on show needs another Switch.
  void UpdateData(int index, Items data) { dataList.at(index) = std::move(data); }
  int TabCount() const { return static_cast<int>(dataList.size()); }

protected:
  std::vector<Items> dataList;

private:
  void setSprites(int index) {
    // With two sprites and index 2 nothing is assigned and the result is false.
    auto take = [at = static_cast<size_t>(index)](auto& to, auto& list) {
      if (at < list.size()) to = list[at];
      return at < list.size();
    };
    take(this->NormalSprite, normalSpriteList);
    take(this->SelectedSprite, selectedSpriteList);
    take(this->PickupedSprite, pickupSpriteList);
    if (this->warningText && take(this->warningMessageId, warningMessageIdList)) this->SetWarningText(true);
  }
};

// ---- rows

class ListNodeCore : public ListNode, public IPointerClick {
  ABSTRACT_COMPONENT(ListNodeCore, ListNode)
protected:
  FIELD(uiBaseImage, OptionalRef<Image>);
  FIELD_AS(selectedLook, "selected", Settings);  // like those of a button, for rows without pictures
  FIELD_AS(pickupedLook, "pickuped", Settings);
private:
  // What the look now applied has replaced; empty while the row looks normal.
  FIELD_HIDDEN(normalLook, Settings);
  RECORD_END
public:
  void UpdateData() override;
  void OnPointerClick(const PointerEvent& event) override;

protected:
  // Null until the first ChangeData; UpdateData and OnPointerClick then do nothing.
  virtual IListData* ShownData() const = 0;
  virtual ListManagerCore* Manager() const = 0;
  virtual ScrollListCore* List() const = 0;
};

template<class GenericData, class GenericManager, class GenericScroll> class ListNodeBase : public ListNodeCore {
  ABSTRACT_COMPONENT(ListNodeBase, ListNodeCore)
  RECORD_END
public:
  std::shared_ptr<GenericData> Data;
  void OnCreate() override { FindOwners(); }
  void ChangeData(int dataId, IListData& data) override {
    // Tried again here, as the node may not have been below its owners when it was created.
    FindOwners();
    DataId = dataId;
    // The item must belong to a shared_ptr, or shared_from_this throws. The static cast checks
    // nothing, so node and manager have to agree on the data type.
    Data = std::static_pointer_cast<GenericData>(data.shared_from_this());
    UpdateData();
  }
  // Once more on the same one: it is decided.
  void Pickup() override {
    if (!Data) return;
    if (Data->IsPickuped) {
      listManager->OnPickup(Data);
      PlaySE(SE::ButtonTap);
      // The pickup is unchanged, but OnPointerClick may just have turned the selection.
      UpdateData();
      listManager->OnDecide(Data);
      return;
    }
    // Release comes first: it clears the flags it finds, and would clear this item's too if that
    // were set before.
    listManager->ReleasePickupAll();
    Data->IsPickuped = true;
    UpdateData();
    scrollList->OnPickup(*this, false);
    // Last, so that the callbacks already find the flag set and the row drawn.
    listManager->OnPickup(Data);
  }

protected:
  Ref<GenericManager> listManager;
  Ref<GenericScroll> scrollList;
  IListData* ShownData() const override { return Data.get(); }
  ListManagerCore* Manager() const override { return listManager.Get(); }
  ScrollListCore* List() const override { return scrollList.Get(); }

private:
  // An owner once found is kept, so a node must not be moved below another manager or list.
  void FindOwners() {
    if (!listManager) listManager = this->template GetAbove<GenericManager>();
    if (!scrollList) scrollList = this->template GetAbove<GenericScroll>();
  }
};

// Selects all, or none when all are.
class SelectAllButton : public Component {
  DECLARE_COMPONENT(SelectAllButton, Component)
  FIELD(button, Ref<Button>);
  FIELD(checkAllObj, Ref<Object>);
  FIELD(uncheckAllObj, Ref<Object>);
  RECORD_END
public:
  Stream<bool> OnClickedSelectAllButton();  // true: all are to be selected
  void SetStateToCheck(bool value);

private:
  // The two objects follow this from the first SetStateToCheck on; until then they are as the
  // layout has them.
  bool isStateToCheck = true;
};
