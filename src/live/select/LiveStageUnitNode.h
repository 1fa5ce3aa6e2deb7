#pragma once
// One of the player's units, where she leafs through them before a live.
#include "LiveViews.h"
#include "device/characters/StandingIdol.h"
#include "net/messages/Unit.h"
#include "ui/lists/Carousel.h"

class LiveStageUnitNode : public CarouselNode {
  DECLARE_COMPONENT(LiveStageUnitNode, CarouselNode)
  FIELD(face, Ref<Object>);
  FIELD(number, Ref<Text>);
  FIELD(name, Ref<Text>);
  FIELD(idols, std::vector<Ref<StandingIdol>>);        // the leaders in person
  FIELD(icons, std::vector<Ref<LiveStageIcon>>);       // three groups of three, the leader first
  FIELD(press, Ref<::Button>);
  RECORD_END
public:
  using Unit = NetworkModel::UserUnitNetworkModel;
  void Initialize(const Unit& unit, MusicType musicType, std::function<void()> onPickupChange);
  void ShowIdols();                              // large pictures: only where the player looks
  void Pickup() override;
  void RemovePickup() override;

private:
  std::function<void()> onPickupChange;
  std::vector<std::shared_ptr<Card::UserCard>> cards;
};
