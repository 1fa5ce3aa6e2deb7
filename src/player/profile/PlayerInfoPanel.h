#pragma once
// The pages of a profile, to leaf through.
#include "PlayerInfoModel.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "live/log/LiveLogMenu.h"
#include "ui/lists/Carousel.h"

namespace Profile {

class PlayerInfoPanel;

class PlayerInfoPage : public CarouselNode {
  ABSTRACT_COMPONENT(PlayerInfoPage, CarouselNode)
  RECORD_END
public:
  virtual void Initialize(const PlayerInfoModel& model, PlayerInfoPanel& panel) = 0;
  void Pickup() override;

protected:
  Ref<PlayerInfoPanel> panel;
};

// What is seen of one thing that can be kept secret.
struct HideTarget {
  RECORD(HideTarget, NoBase)
  FIELD(texts, std::vector<Ref<Text>>);         // say so instead
  FIELD(objects, std::vector<Ref<Object>>);
  RECORD_END
};

class PlayerInfoPanel : public Component {
  DECLARE_COMPONENT(PlayerInfoPanel, Component)
  FIELD(carousel, Ref<Carousel>);
  FIELD(pages, std::vector<Ref<PlayerInfoPage>>);
  FIELD(dots, std::vector<Ref<Object>>);        // one for each, lit while it is seen
  FIELD(arrowLeft, Ref<Button>);
  FIELD(arrowRight, Ref<Button>);
  FIELD(hideTargets, std::vector<HideTarget>);  // in the order of PlayerInfoHideFlag
  RECORD_END
public:
  void Initialize(const PlayerInfoModel& model, LiveLogMenu& menu);
  void ShowPlace(const PlayerInfoPage& page);
  Ref<LiveLogMenu> ReplayMenu;                  // of the scene
};

}
