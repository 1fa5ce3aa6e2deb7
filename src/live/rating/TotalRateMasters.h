/*
 * Holds the tables behind the look of a total rate and its rewards. A frame row says from which
 * rate it counts, which design it uses and how many stars it bears; the design row adds colours
 * and picture names. GetFrameDesignInfo joins the two into one value, so that a view can draw
 * without touching the tables. Reward rows stand apart and are searched by border.
 */
#pragma once
// What a total rate looks like, and what reaching it brings.
#include "engine/core/Math.h"
#include "storage/MasterBase.h"

struct TotalRateFrameDesignMaster : MasterBase<TotalRateFrameDesignMaster> {
  RECORD(TotalRateFrameDesignMaster, Engine::NoBase)
  FIELD(FrameDesignId, int64_t) = 0;
  FIELD(TextColorCode, std::string);
  FIELD(OutlineColorCode, std::string);
  FIELD(HasFrameFlash, bool) = false;
  RECORD_END

  static constexpr auto PrimaryKey = &TotalRateFrameDesignMaster::FrameDesignId;
  std::string FrameFileName() const;
  std::string FrameFlashFileName() const;
  std::string StarFileName() const;
  std::string StarBaseFileName(int32_t starNum) const;
  std::string InfoFileName() const;
};

struct TotalRateFrameMaster : MasterBase<TotalRateFrameMaster> {
  RECORD(TotalRateFrameMaster, Engine::NoBase)
  FIELD(RateFrameId, int32_t) = 0;
  FIELD(FrameDesignId, int32_t) = 0;
  FIELD(StarNum, int32_t) = 0;
  FIELD(TotalRating, int32_t) = 0;              // the lowest that wears it
  RECORD_END

  static const TotalRateFrameMaster* GetByTotalRating(int64_t totalRating);

  // Its defaults can be drawn as they are: an empty file name makes the view hide that picture.
  struct FrameDesignInfo {
    std::string FrameFileName, FrameFlashFileName, StarFileName, StarBaseFileName, InfoFileName;
    Engine::Color TextColor = Engine::Color::Hex(0x3d3350), OutlineColor;
    int32_t StarNum = 0;
    bool HasFrameFlash = false;
    // The same for each design; the view lays it over TextColor when the rate is at its maximum.
    static constexpr std::string_view MaxRateTextColorCode = "#FFEA00";
  };
  // Without a row for it: no pictures, dark letters.
  static FrameDesignInfo GetFrameDesignInfo(int64_t totalRating);
};

// Rows of one border come together.
struct TotalRateRewardMaster : MasterBase<TotalRateRewardMaster> {
  RECORD(TotalRateRewardMaster, Engine::NoBase)
  FIELD(Border, int32_t) = 0;
  FIELD(RewardType, int32_t) = 0;
  FIELD(RewardId, int32_t) = 0;
  FIELD(RewardNum, int32_t) = 0;
  RECORD_END

  static const TotalRateRewardMaster* GetNextRewardMaster(int64_t totalRating);
};
