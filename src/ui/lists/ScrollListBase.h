#pragma once
// Older; new screens take ScrollList. A fixed number of rows passes round, one of them picked up. It stands on the content of
// a scroll view (see "List/Vertical") and is filled by its manager (ListManagerBase.h).
//
//   class FriendScrollList : public ScrollListBase<FriendListData> {
//     DECLARE_COMPONENT(FriendScrollList, ScrollListBase<FriendListData>)
//     RECORD_END
//   };
#include "ListData.h"
#include "ListScrollRect.h"
#include "engine/anim/Tween.h"

// An item that says how much room it takes along the list.
struct IListDataVariableSize {
  virtual ~IListDataVariableSize() = default;
  virtual float GetNodeSize() const = 0;
};

class ScrollListCore : public Component {
  ABSTRACT_COMPONENT(ScrollListCore, Component)
protected:
  FIELD(ScrollBarPinkColor, Color) = { 248 / 255.f, 142 / 255.f, 246 / 255.f, 1 };
  FIELD(pickupOnStart, bool) = true;
  FIELD(hasAnimation, bool) = true;            // the rows slide in one by one
  FIELD(doPlayScrollSe, bool) = true;
  FIELD(nodeBase, Ref<Object>);                // anchored where the content begins
  FIELD(instantateNodeCount, int) = 9;         // rows at least; more where more are seen
  FIELD(isNodeSizeVariable, bool) = false;     // then every item has its own row
  FIELD(paddingTop, float) = 0;
  RECORD_END
public:
  static constexpr float AnimationDelay = 0.2f, AnimationTime = 0.4f, ScrollBarFadeTime = 0.4f;
  EventList<> OnAnimationFinished;

  virtual void InitiateParams(DataList<IListData> data, std::function<void()> callback, bool animationFlg, int pickupId);
  virtual void SetNewData(DataList<IListData> data);           // other items in the rows that are there
  void OnPickup(ListNode& node, bool forceMove);               // by the node: comes into sight
  void UpdateAllNode() {
    for (auto& node : nodeInstances) node->UpdateData();
  }
  void UpdateNode(int dataIndex) {
    if (auto node = FindNode(dataIndex)) node->UpdateData();
  }
  ListNode* FindNode(int dataIndex) const;
  const std::vector<Ref<ListNode>>& NodeInstances() const { return nodeInstances; }

  bool HasAnimation() const { return hasAnimation; }
  void SetHasAnimation(bool value) { hasAnimation = value; }
  int MaxData() const { return listData.Count(); }
  ListScrollRect& ScrollRect();
  Object& RectTrans() const { return Host(); }
  int PickupNodeIndex() const { return pickupIndex; }
  void SetPickupNodeIndex(int index) { pickupIndex = index; }
  bool IsFollowing() const { return isFollowing; }             // the pickup moves because the list was scrolled
  Vec2 MaskSize() const { return maskSize; }
  void UpdateMaskSize(Vec2 size) { maskSize = size; }
  void ToPink() {
    if (scrollHandle) scrollHandle->SetColor(ScrollBarPinkColor);
  }
  void OnDisable() override { move.Kill(); }

protected:
  virtual bool checkCanScroll() const;
  virtual void setViewSize();
  virtual void OnUpdateNode(int dataIndex, ListNode& node);
  DataList<IListData> listData;

private:
  void Initialize();
  void Measure();
  float Start(int index) const;
  float SizeOf(int index) const { return Start(index + 1) - Start(index); }
  float Along(Vec2 v) const { return isVertical ? v.y : v.x; }
  float Scrolled() const;
  void SetScrolled(float position);
  void Bind(bool all);
  void SetScroll();
  void movePickup();
  void PickupQuietly(int dataIndex);
  void MoveTo(float position);
  Task<> EnterAsync(std::vector<Ref<ListNode>> entering);
  void StopAnimation();
  void enableScroll();
  void disableScroll(float duration);
  void FadeHandle(float alpha, float seconds);

  OptionalRef<ListScrollRect> scrollRect;
  OptionalRef<Graphic> scrollHandle;
  std::vector<Ref<ListNode>> nodeInstances;
  std::vector<float> starts;                   // where sizes differ
  std::vector<Ref<Object>> sliding;
  Task<> entry;
  Tween move, handleFade;
  Vec2 maskSize, originalPosition;
  float nodeScale = 0, viewSize = 0;
  int currentNodeNo = 0, pickupIndex = 0;
  bool isVertical = true, canScroll = false, isQuiet = false, isFollowing = false;
};

template<class T> class ScrollListBase : public ScrollListCore {
  ABSTRACT_COMPONENT(ScrollListBase, ScrollListCore)
  RECORD_END
public:
  T& DataAt(int index) const { return static_cast<T&>(listData[index]); }
};
