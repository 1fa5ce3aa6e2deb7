#pragma once
// Lists that have nodes only for what is seen. ScrollList and GridScrollList are made of this; a screen derives its nodes:
//
//   class FriendNode : public ScrollListNodeBase {
//     DECLARE_COMPONENT(FriendNode, ScrollListNodeBase)
//     FIELD(name, Ref<Text>);
//     RECORD_END
//   public:
//     void UpdateData() override { name->SetText(Data<FriendData>()->Name); }
//   };
//
// and its layout puts one such node into the content of "List/Vertical" or "List/Horizontal". One with a Button tells its taps to
// AddNodeTapEvent, one with a LongTapController also that it is held.
#include "ListData.h"
#include "ListScrollRect.h"
#include "engine/scene/text/Text.h"
#include "foundation/text/MessageManager.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/Tweeners.h"

ENUMERATION(Axis, int32_t, Horizontal = 0, Vertical = 1)

// What a list and its nodes tell each other.
class ScrollListContext {
public:
  virtual ~ScrollListContext() = default;
  int PickupedDataId = 0;
  EventList<int> OnPickupChanged, OnTapped, OnLongTapped;  // by the item's index
  Subject<int> OnUpdateData;
  Subject<std::shared_ptr<INotifyData>> OnUpdateIData;
  std::function<IListData*(int dataId)> GetData;
  std::function<bool(const IListData& data)> IsLastData;
  virtual void Dispose() { OnUpdateData.Complete(); }
};

class ScrollListNodeBase : public ListNode {
  ABSTRACT_COMPONENT(ScrollListNodeBase, ListNode)
protected:
  FIELD(tween, OptionalRef<TweenerPosition>);  // the entry of a list whose nodes come one by one
  FIELD(tweenScale, OptionalRef<TweenerScale>);
  FIELD(tweenAlpha, OptionalRef<TweenerAlpha>);
  FIELD(toTweenStartPosVector, Vec3) = { 1000, 0, 0 };  // where it comes from, seen from its place
  FIELD(durationSec, float) = 0.3f;
  RECORD_END
public:
  std::shared_ptr<ScrollListContext> Context;
  void OnCreate(std::shared_ptr<ScrollListContext> context);
  using Component::OnCreate;
  void ChangeData(int dataId, IListData&) override {
    DataId = dataId;
    UpdateData();
  }
  virtual void onCreate() {}  // once, with its context
  virtual void PlayInAnimation();
  void StopAnimation() {
    if (tween) tween->KillAnimation();
  }
  void SetDelaySec(float seconds) {
    if (tween) tween->SetDelaySec(seconds);
  }
  void SetScaleAnimation(float delaySec, float durationSec) { SetTimes(tweenScale.Get(), delaySec, durationSec); }
  void SetAlphaAnimation(float delaySec, float durationSec) { SetTimes(tweenAlpha.Get(), delaySec, durationSec); }
  void PlayScaleAnimation() {
    if (tweenScale) tweenScale->PlayAnimation();
  }
  void PlayAlphaAnimation() {
    if (tweenAlpha) tweenAlpha->PlayAnimation();
  }
  Object& RectTransform() const { return Host(); }

protected:
  IListData* data() const { return Context && Context->GetData ? Context->GetData(DataId) : nullptr; }
  template<class T> T* Data() const { return dynamic_cast<T*>(data()); }

private:
  static void SetTimes(TweenerBase* tween, float delaySec, float durationSec);
};

class VirtualList : public Component {
  ABSTRACT_COMPONENT(VirtualList, Component)
protected:
  FIELD(scrollRect, OptionalRef<ListScrollRect>);  // none: the nearest, from this object upwards
  FIELD(contentRect, OptionalRef<Object>);  // none: what the scroll view moves
  FIELD(scrollBarHandle, OptionalRef<Graphic>);  // none: that of the scroll view's bar
  FIELD(nodeBase, Ref<ScrollListNodeBase>);  // anchored where the content begins
  FIELD(padding, Edges);
  FIELD(startAxis, Axis) = Axis::Vertical;
  FIELD(noElements, OptionalRef<Object>);  // shown by an empty list; none: "Empty" beside the content
  FIELD(noElementsText, OptionalRef<Text>);
  RECORD_END
public:
  static constexpr float HandleFadeSec = 0.5f;
  virtual void Initialize();  // by the first MakeList, unless a screen needs it earlier
  ScrollListContext& context();
  void AddNodeTapEvent(std::function<void(int)> callback) { context().OnTapped.Add(std::move(callback)); }
  void UpdateAllNode() {
    for (auto& node : NodeList()) node->UpdateData();
  }
  void SetNoElementsMessage(std::string_view text);
  template<class... Args> void SetNoElementsMessage(MessageID messageId, const Args&... args) {
    SetNoElementsMessage(MessageManager::GetMessage(messageId, args...));
  }
  const DataList<IListData>& ListData() const { return listData; }
  const std::vector<Ref<ScrollListNodeBase>>& NodeList() const { return pool.Used(); }
  ScrollListNodeBase* FindNode(int dataId) const;  // none: out of sight
  int VisibleNodeCount() const { return last - first + 1; }
  int CreatedNodeCount() const { return pool.CreatedCount(); }
  float RectPosition() const;  // how far it is scrolled
  void SetRectPosition(float position);
  ListScrollRect& ScrollRect();
  void OnDestroy() override { dispose(); }

protected:
  virtual void dispose();
  virtual Vec2 PlaceOf(int index) const = 0;
  virtual void OnScrolled() = 0;
  virtual void OnViewResized() = 0;
  void updateNode(int dataId) {
    if (auto node = FindNode(dataId)) node->UpdateData();
  }
  // Binds the data and takes all nodes back. False for an empty list, which is then shown as such.
  bool Begin(DataList<IListData> data);
  void SetContentLength(float length);
  // Exactly the items from first to last have a node afterwards.
  void ShowItems(int first, int last);
  void ShowHandle(float delaySec);
  bool IsHorizontal() const { return startAxis == Axis::Horizontal; }
  float Along(Vec2 v) const { return IsHorizontal() ? v.x : v.y; }
  float MaskSize() const { return Along(scrollRect->Viewport().Size()); }

  DataList<IListData> listData;
  int first = 0, last = -1;  // the items that have one
  float sign = 1;  // -1: from the right, from below

private:
  std::shared_ptr<ScrollListContext> _context;
  ObjectPool<ScrollListNodeBase> pool;
  Tween handleFade;
};

// Of all items one is selected, by tapping it.
class SingleSelection {
public:
  Subject<int> OnTapNode;  // newly selected
  Subject<> OnTapSelectedNode;  // tapped once more
  static int Begin(const DataList<IListData>& list, int startPickupId);  // the start, where there is such an item
  void Tap(VirtualList& list, int dataId);
  void Dispose() {
    OnTapNode.Complete();
    OnTapSelectedNode.Complete();
  }
};
