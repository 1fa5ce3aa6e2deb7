#pragma once
// The episodes of an event that opens them one by one, and who presents each.
#include "foundation/text/Format.h"
#include "player/RewardData.h"
#include "storage/MasterBase.h"

struct EpliveScenarioMaster : MasterBase<EpliveScenarioMaster> {
  RECORD(EpliveScenarioMaster, Engine::NoBase)
  FIELD(ScenarioId, int32_t) = 0;               // 0: no episode, but somebody who speaks when all have been read
  FIELD(Border, int32_t) = 0;                   // points that open it
  FIELD(RewardType, int32_t) = 0;
  FIELD(RewardId, int32_t) = 0;
  FIELD(RewardNum, int32_t) = 0;
  FIELD(NaviCardId, int32_t) = 0;
  FIELD(NaviText, std::string);
  FIELD(TopChara, std::string);                 // a picture, and beginning of the names of two others
  RECORD_END

  static constexpr auto PrimaryKey = &EpliveScenarioMaster::ScenarioId;
  std::string GetNaviFileName() const { return Format("eplive_navi_{0:D2}.png", ScenarioId % 100); }
  std::string GetNaviStandUpIllustFileName() const { return Format("eplive_navi_stand_up_{0:D2}.png", ScenarioId % 100); }
  std::string GetEpisodeSquareFileName() const { return Format("eplive_episode_square_{0:D2}.png", ScenarioId % 100); }
  std::string NaviVoice() const { return Format("navi_{0}", ScenarioId); }
};
