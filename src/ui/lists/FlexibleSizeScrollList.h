#pragma once
// Short lists of items of different sizes: as large as what they hold, up to a limit, from where on they scroll.
#include "ListData.h"
#include "ListScrollRect.h"
#include "engine/scene/ui/Groups.h"

namespace ovo::Component {

class FlexibleSizeScrollListNodeBase : public Engine::Component {
  ABSTRACT_COMPONENT(FlexibleSizeScrollListNodeBase, Engine::Component)
  RECORD_END
public:
  void SetData(IFlexibleSizeListData& data) {
    listData = &data;
    render(data);
  }
  float NodeSize() const { return listData ? listData->NodeSize() : 0; }

protected:
  virtual void render(IFlexibleSizeListData& data) = 0;
  IFlexibleSizeListData* listData = nullptr;         // kept by the list
};

class FlexibleSizeScrollList : public Engine::Component {
  DECLARE_COMPONENT(FlexibleSizeScrollList, Engine::Component)
  FIELD(maxScrollRectSize, float) = 0;
  FIELD(layoutElement, Ref<LayoutElement>);          // of the frame
  FIELD(scrollRect, Ref<ScrollView>);
  FIELD(layoutGroup, Ref<LineLayout>);               // of the content
  FIELD(nodeBase, Ref<FlexibleSizeScrollListNodeBase>);
  FIELD(maskFramePadding, Vec2);                     // both along the axis
  RECORD_END
public:
  void MakeList(DataList<IFlexibleSizeListData> dataList);     // once
  const std::vector<Ref<FlexibleSizeScrollListNodeBase>>& NodeList() const { return nodeList; }

private:
  void FitFrame();
  DataList<IFlexibleSizeListData> listData;
  std::vector<Ref<FlexibleSizeScrollListNodeBase>> nodeList;
};

}
