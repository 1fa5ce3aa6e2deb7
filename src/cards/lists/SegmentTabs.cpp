/*
 * Builds the category tabs for lists of idols and gives the segments of a category in order.
 * SegmentTabs first gathers the segments that hold a listed idol, then adds a tab for each
 * category that has one of them.
 */
#include "SegmentTabs.h"

std::vector<const CharacterSegmentMaster*> SegmentsOf(IdolSegmentCategoryType category) {
  auto segments = CharacterSegmentMaster::FindAll([=](auto& row) { return row.SegmentCategory == category; });
  std::ranges::sort(segments, {}, [](auto* row) { return std::pair(row->Order, row); });
  return segments;
}

RadioButtonGroupModel SegmentTabs(const IdolTest& isListed, IdolSegmentCategoryType first) {
  std::set<int32_t> shown;
  for (auto& idol : Character::CharacterRepository::Instance().GetAll())
    if (auto segment = idol->SegmentMaster(); segment && isListed(*idol)) shown.insert(segment->SegmentId);
  std::vector<ovo::Component::IndexedToggleModel> tabs;
  for (auto category : CharacterSegmentMaster::GetAllSegmentCategory()) {
    auto held = SegmentsOf(category);
    // held is in order, so the tab takes its name from the first segment with somebody to show: if
    // only the second has, the tab is called after that one.
    auto named = std::ranges::find_if(held, [&](auto* segment) { return shown.contains(segment->SegmentId); });
    if (named != held.end()) tabs.emplace_back(category, (*named)->Name);
  }
  // Read before tabs is moved into the model; without any tab it is 0.
  auto fallback = tabs.empty() ? 0 : tabs.front().Index;
  RadioButtonGroupModel model(std::move(tabs), fallback);
  model.Select(static_cast<int32_t>(first));
  return model;
}
