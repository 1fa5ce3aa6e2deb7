#pragma once
// From the top into a room: a caution, the boost, whatever is missing for it, and one of the songs that the player asks for.
#include "events/core/top/EventTopModels.h"
#include "live/stage/LiveResourceInfo.h"
#include "player/StatusViews.h"

namespace ovo::Event::Vslive {

struct VsliveWaitingMemberLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(VsliveWaitingMemberLoadParameter, ISceneLoadParameter)
  FIELD(CpConsumeRate, int32_t) = 1;
  FIELD(BoostItemNum, int32_t) = 0;
  FIELD(SelectedMusicId, int32_t) = 0;          // 0: whatever the room sings
  FIELD(IsMain, bool) = true;
  RECORD_END
};

namespace VsliveEntryUseCase {
Task<> EntryAsync(EventTopEventModel event, LiveResourceInfoModel cost, Ref<ovo::Component::CharismaGauge> gauge);
}

}
