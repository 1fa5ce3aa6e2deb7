#pragma once
#include "engine/scene/graphics/Image.h"
#include "engine/scene/ui/Button.h"
#include "net/messages/EventTop.h"
#include "ui/widgets/Hoverer.h"

// What else there is for the event, floating above its top.
class CampaignBalloon : public Component {
  DECLARE_COMPONENT(CampaignBalloon, Component)
  FIELD(button, Ref<Button>);
  FIELD(buttonImage, Ref<RawImage>);
  FIELD(hoverer, Ref<Hoverer>);
  RECORD_END
public:
  Task<> InitializeAsync(std::optional<NetworkModel::CampaignInfo> campaignInfo);       // none: it stays hidden
};
