#pragma once
// What both screens of an event's box show of it.
#include "EventBox.h"
#include "cards/CardImage.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "player/HonorIcon.h"
#include "player/RewardIcon.h"

namespace ovo::Event {

// The one that everybody hopes for, large. A tap tells more.
class ResetTargetView : public Engine::Component {
  DECLARE_COMPONENT(ResetTargetView, Engine::Component)
  FIELD(targetName, Ref<Text>);
  FIELD(card, Ref<CardImage>);
  FIELD(frame, Ref<Panel>);                     // of a card
  FIELD(frameColors, std::vector<Color>);       // by rarity
  FIELD(reflect, Ref<Object>);                  // from gold on
  FIELD(particle, Ref<Object>);                 // from platinum on
  FIELD(honorIcon, Ref<HonorIcon>);
  FIELD(illustImage, Ref<RawImage>);
  FIELD(otherItemIcon, Ref<RewardIcon>);
  FIELD(detailButton, Ref<Button>);
  RECORD_END
public:
  void Render(RewardData target);
  void OnStart() override;

private:
  void RenderCard(const CardMaster& master);
  RewardData shown;
};

// What can be drawn at once: one, or up to ten, or up to a hundred.
class EventBoxGachaButtonGroupView : public Engine::Component {
  DECLARE_COMPONENT(EventBoxGachaButtonGroupView, Engine::Component)
  FIELD(buttons, std::vector<Ref<Button>>);
  FIELD(price, Ref<Text>);
  FIELD(eventPointIcon, Ref<RawImage>);
  RECORD_END
public:
  static constexpr int64_t RequestTimes[]{1, 10, 100};
  void Render(const EventBoxModel& box);
  void OnStart() override;

private:
  EventBoxModel box;
};

class EventBoxInfoView : public Engine::Component {
  DECLARE_COMPONENT(EventBoxInfoView, Engine::Component)
  FIELD(banner, Ref<RawImage>);
  FIELD(webViewButton, Ref<Button>);
  FIELD(buttonGroupView, Ref<EventBoxGachaButtonGroupView>);
  RECORD_END
public:
  void Render(const EventBoxModel& box);
  void OnStart() override;

private:
  std::string url;
};

}
