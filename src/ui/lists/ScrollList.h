#pragma once
// Items in a row or column, of one size or each of its own:
//
//   list->MakeList(friends);
//   list->AddNodeTapEvent([this](int index) { Open(index); });
//   co_await list->ScrollTo(12, 0.3f, Ease::OutQuart, ovo::ScrollList::AlignmentType::Center);
#include "VirtualList.h"

namespace ovo {

class ScrollList : public VirtualList {
  DECLARE_COMPONENT(ScrollList, VirtualList)
protected:
  FIELD(spacing, float) = 0;
  FIELD(reverse, bool) = false;                        // begins at the right or below
  FIELD(isNodeSizeVariable, bool) = false;
  FIELD(isUsePickup, bool) = false;                    // one item is always picked up and stays in sight
  FIELD(doNodeAnimation, bool) = false;
  FIELD(nodeAnimeIntervalSec, float) = 0.03f;
  FIELD(topArrowObject, OptionalRef<Object>);          // while there is more on that side
  FIELD(bottomArrowObject, OptionalRef<Object>);
  RECORD_END
public:
  enum class AlignmentType { Top, Center, Bottom };
  void Initialize() override;
  void MakeList(DataList<IFlexibleSizeListData> dataList, int startPickupId = 0, float startRectPosition = 0);
  void SetDoNodeAnimation(bool doAnimation) { doNodeAnimation = doAnimation; }     // of the next lists
  // A finger on the list takes over.
  Tween ScrollTo(float position, float duration, Ease easeType);
  Task<> ScrollTo(int targetIndex, float duration, Ease easeType, AlignmentType alignmentType);
  Stream<float> OnScroll() { return onScrollSubject; }
  void OnDestroy() override {
    VirtualList::OnDestroy();
    onScrollSubject.Complete();
  }

protected:
  virtual void playNodeAnimation();
  virtual void changePickup(int newPickupedId);
  Vec2 PlaceOf(int index) const override;
  void OnScrolled() override;
  void OnViewResized() override;

private:
  float NodeSize(int index) const;
  float Start(int index) const;                        // of an item; of the one after the last: the end of the last
  float Length() const { return Start(listData.Count()) + bottomPadding; }
  void ShowWindow();
  void updateArrow();

  Subject<float> onScrollSubject;
  std::vector<float> nodePositions;                    // where sizes differ
  float nodeSize = 0, topPadding = 0, bottomPadding = 0;
  int scrolls = 0;                                     // only the latest movement counts
};

}
