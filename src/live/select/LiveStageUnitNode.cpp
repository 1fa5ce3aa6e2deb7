/*
 * Fills one page of the unit carousel and grows or shrinks it as it gains or loses the pickup.
 * Initialize keeps the unit's cards, and ShowIdols draws from them later, so it has to come after.
 */
#include "LiveStageUnitNode.h"
#include "engine/anim/Tween.h"
#include "foundation/ButtonExtension.h"

void LiveStageUnitNode::Initialize(const Unit& unit, MusicType musicType, std::function<void()> onChange) {
  onPickupChange = std::move(onChange);
  Host().SetActive(true);
  number->SetText(unit.UnitIdString());
  name->SetText(unit.unitName);
  cards = unit.GetUserCardList();
  // Icons beyond the unit's cards get null, which clears what an earlier unit left there.
  for (size_t i = 0; i < icons.size(); ++i) icons[i]->SetData(i < cards.size() ? cards[i] : nullptr, true, musicType);
  LiveSkillPopup::Leaders leaders;
  for (auto& place : unit.ActiveList())
    if (place.position == 1) leaders.push_back(place.UserCard());
  ButtonExtension::OnLongTapAsObservable(*press, 500).Subscribe(*this, [leaders, musicType] {
    LiveSkillPopup::CreateInstance(leaders, musicType, true);
  });
}
void LiveStageUnitNode::ShowIdols() {
  // Every third card leads a group, so idols 0, 1 and 2 take cards 0, 3 and 6.
  for (size_t i = 0; i < idols.size(); ++i) idols[i]->Show(i * 3 < cards.size() ? cards[i * 3].get() : nullptr);
}
void LiveStageUnitNode::Pickup() {
  Tween::Scale(*face, 1, 0.22f).SetEase(Ease::OutCubic);
  if (onPickupChange) onPickupChange();
}
void LiveStageUnitNode::RemovePickup() { Tween::Scale(*face, 0.86f, 0.22f).SetEase(Ease::OutCubic); }

DEFINE_COMPONENT(LiveStageUnitNode)
