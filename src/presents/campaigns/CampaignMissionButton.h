#pragma once
// On a screen that has a campaign running: <use template="Campaign/Button"/>
#include "engine/scene/ui/Button.h"
#include "home/HomeMenus.h"
#include "net/messages/Scenario.h"

namespace ovo {

struct ChallengeCampaignInfo {
  explicit ChallengeCampaignInfo(const NetworkModel::ResChallengeCampaignInfo& data) : Id(data.id), Badge(data.badge) {}
  int64_t Id, Badge;
};

namespace Component {

class CampaignMissionButton : public Engine::Component {
  DECLARE_COMPONENT(CampaignMissionButton, Engine::Component)
  FIELD(button, Ref<Button>);
  FIELD(notifyIcon, Ref<NotifyBadgeIcon>);
  RECORD_END
public:
  void Initialize(std::optional<ChallengeCampaignInfo> info);    // without one there is no button

private:
  static Task<> ShowAsync(Ref<CampaignMissionButton> self, int64_t campaignId);
};

}

}
