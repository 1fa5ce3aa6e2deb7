#pragma once
// What the players of a co-op live are to achieve together in a song, and the ranks that the points of it reach.
#include "storage/MasterBase.h"

struct CoopliveMissionMaster : MasterBase<CoopliveMissionMaster> {
  MEMBER_ENUMERATION(MeteorsMissionCategory, int32_t, TotalScore = 1, ScoreClearNum = 2, TotalMaxCombo = 3, MaxComboClearNum = 4,
    TotalTension = 5, TensionClearNum = 6, NoteTapNum = 7, EvaluationNum = 8, SkillActivationNum = 9, ScoreRankClearNum = 10,
    MeteorsTimeClear = 11)
  MEMBER_ENUMERATION(RhythmIconNameType, int32_t, Tap = 1, Long = 2, Flick = 3, Sky = 4, Skill = 5)
  RECORD(CoopliveMissionMaster, Engine::NoBase)
  FIELD(CoopliveMissionId, int32_t) = 0;
  FIELD(MusicId, int32_t) = 0;
  FIELD(Category, int32_t) = 0;                 // MeteorsMissionCategory
  FIELD(Param1, int32_t) = 0;
  FIELD(Param2, int32_t) = 0;
  FIELD(Param3, int32_t) = 0;
  FIELD(Point, int32_t) = 0;
  FIELD(Description, std::string);              // with {0} and {1} for what the category counts
  FIELD(Rank, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &CoopliveMissionMaster::CoopliveMissionId;
  std::string GetDescription() const;           // as the player reads it
};

struct CoopliveMissionRankMaster : MasterBase<CoopliveMissionRankMaster> {
  RECORD(CoopliveMissionRankMaster, Engine::NoBase)
  FIELD(Rank, int32_t) = 0;
  FIELD(Border, int32_t) = 0;                   // mission points
  RECORD_END
};
