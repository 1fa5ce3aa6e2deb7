#pragma once
// The player's units to leaf through, where there is no time for the whole screen of them.
#include "live/select/LiveStageUnitNode.h"
#include "live/stage/LiveChoice.h"

namespace ovo::Event {

class EventUnitSelector : public Engine::Component {
  DECLARE_COMPONENT(EventUnitSelector, Engine::Component)
  FIELD(recommendButton, Ref<Button>);
  FIELD(decideButton, Ref<Button>);
  FIELD(leftArrow, Ref<Button>);
  FIELD(rightArrow, Ref<Button>);
  FIELD(tensionText, Ref<Text>);
  FIELD(totalAtkText, Ref<Text>);
  FIELD(carousel, Ref<Carousel>);
  FIELD(nodeBase, Ref<LiveStageUnitNode>);
  RECORD_END
public:
  using Unit = NetworkModel::UserUnitNetworkModel;
  void Initialize(const LiveChoice& choice);    // throws when nobody stands in any unit
  Stream<> OnDecideButton() { return decideButton->Clicked(); }
  const Unit& SelectedUnit() const { return pickupedUnit; }

private:
  void UpdatePickupUnit(size_t index);
  MusicType musicType{};
  std::vector<Unit> playerUnitList;
  std::vector<int32_t> totalAtks;               // worked out once
  Unit pickupedUnit;
};

}
