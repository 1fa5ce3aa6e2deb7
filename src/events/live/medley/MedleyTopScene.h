#pragma once
// The top of the medley event: whoever has a unit for it goes on to the songs that were drawn for her.
#include "MedleySceneBase.h"
#include "events/core/bonus/EventBonus.h"
#include "events/core/top/EventTop.h"
#include "live/select/LiveResourceInfo.h"

namespace ovo::Event::Medley {

class MedleyTopScene : public MedleySceneBase {
  DECLARE_COMPONENT(MedleyTopScene, MedleySceneBase)
  FIELD(character, Ref<RawImage>);
  FIELD(logoPresenter, Ref<EventTopLogoPresenter>);
  FIELD(sideMenu, Ref<EventSideMenu>);
  FIELD(medleyGauge, Ref<MedleyGauge>);
  FIELD(unitEditButton, Ref<Button>);
  FIELD(playButton, Ref<Button>);
  FIELD(nextReward, Ref<NextReward>);
  FIELD(eventBuffPanel, Ref<EventBuffPanel>);
  RECORD_END
protected:
  Task<> LoadAsync() override;
  void OnEntered() override;

private:
  void Open(std::optional<LiveResourceInfoModel> price);
  std::optional<int32_t> rulePage;              // to be shown at first
};

}
