#pragma once
// The top of the medley event: whoever has a unit for it goes on to the songs that were drawn for her.
#include "MedleyGauge.h"
#include "events/core/bonus/EventBonus.h"
#include "events/core/top/EventTopScene.h"
#include "events/core/top/NextRewardPanel.h"
#include "live/stage/LiveResourceInfo.h"

namespace ovo::Event::Medley {

class MedleyTopScene : public EventTopSceneBase {
  DECLARE_COMPONENT(MedleyTopScene, EventTopSceneBase)
  FIELD(medleyGauge, Ref<MedleyGauge>);
  FIELD(unitEditButton, Ref<Button>);
  FIELD(playButton, Ref<Button>);
  FIELD(nextReward, Ref<NextReward>);
  FIELD(highScoreRank, Ref<Text>);
  FIELD(eventBuffPanel, Ref<EventBuffPanel>);
  RECORD_END
protected:
  Task<> LoadAsync() override;

private:
  void Open(LiveResourceInfoModel price);
};

}
