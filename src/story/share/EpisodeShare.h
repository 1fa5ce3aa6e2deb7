#pragma once
// Whoever has read an episode to its end may tell others, and is thanked for it.
#include "player/RewardIcon.h"
#include "ui/popups/PopupBase.h"

class EpisodeSharePopup : public BooleanPopupBase<EpisodeSharePopup> {
  DECLARE_COMPONENT(EpisodeSharePopup, BooleanPopupBase<EpisodeSharePopup>)
  FIELD(withRewardObj, Engine::Ref<Engine::Object>);
  FIELD(withoutRewardObj, Engine::Ref<Engine::Object>);
  FIELD(iconBase, Engine::Ref<RewardIconWithAmount>);
  RECORD_END
public:
  void Initialize(const std::vector<RewardData>& rewards);
};
