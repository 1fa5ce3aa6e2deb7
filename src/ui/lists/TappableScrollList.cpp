/*
 * Marks one item as selected before the base builds any nodes, so they are bound with the right
 * flag from the start.
 */
#include "TappableScrollList.h"

void ovo::Component::SingleSelectableScrollList::MakeList(
  DataList<IFlexibleSizeListData> dataList, int startPickupId, float startRectPosition) {
  startPickupId = SingleSelection::Begin(dataList, startPickupId);
  ScrollList::MakeList(std::move(dataList), startPickupId, startRectPosition);
}

DEFINE_COMPONENT(ovo::Component::TappableScrollList)
DEFINE_COMPONENT(ovo::Component::SingleSelectableScrollList)
