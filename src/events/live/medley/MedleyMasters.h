#pragma once
// The medley event: which songs are drawn, how they are cut, and how good a team is.
#include "live/stage/LiveTypes.h"
#include "storage/MasterBase.h"
#include <optional>

// The first row holds.
struct MedleySettingMaster : MasterBase<MedleySettingMaster> {
  RECORD(MedleySettingMaster, Engine::NoBase)
  FIELD(ChartType, int32_t) = static_cast<int32_t>(::MusicType::NoType);     // the cards that shine
  FIELD(LimitedChartPosition, std::vector<int32_t>);
  FIELD(CuttingOrder, std::vector<int32_t>);    // the MedleyCuttingType of each place
  FIELD(ConsumeCharisma, std::vector<int32_t>);
  RECORD_END
  static MedleySettingMaster Current() { return Load().empty() ? MedleySettingMaster() : Load().front(); }
  ::MusicType Type() const { return static_cast<::MusicType>(ChartType); }
};

// The songs that can be drawn.
struct MedleyLotteryMaster : MasterBase<MedleyLotteryMaster> {
  RECORD(MedleyLotteryMaster, Engine::NoBase)
  FIELD(LotteryId, int32_t) = 0;
  FIELD(MusicId, int32_t) = 0;
  FIELD(Difficulty, int32_t) = 0;
  FIELD(Level, int32_t) = 0;
  FIELD(CuttingType, int32_t) = 0;
  FIELD(LimitedFlg, int32_t) = 0;
  RECORD_END
  static std::vector<int32_t> GetAllMusicIds() {                // each once
    std::vector<int32_t> ids;
    for (auto& row : Load())
      if (std::ranges::find(ids, row.MusicId) == ids.end()) ids.push_back(row.MusicId);
    return ids;
  }
};

struct MedleyTeamRankMaster : MasterBase<MedleyTeamRankMaster> {
  RECORD(MedleyTeamRankMaster, Engine::NoBase)
  FIELD(TeamType, int32_t) = 0;                 // MedleyTeamType
  FIELD(Rank, int32_t) = 0;
  FIELD(Border, int32_t) = 0;
  RECORD_END
  // The last one that the value reaches, else the lowest.
  static int32_t RankOf(int32_t teamType, int64_t value) {
    std::optional<int32_t> rank;
    for (auto& row : Load())
      if (row.TeamType == teamType && (!rank || row.Border <= value)) rank = row.Rank;
    return rank.value_or(0);
  }
};
