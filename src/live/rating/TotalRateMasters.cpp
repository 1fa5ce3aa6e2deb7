/*
 * Finds the frame that a total rate wears and the reward border that comes next. A rate picks a
 * frame row, the row names a design, and the design gives pictures and colours, while the number
 * of stars comes from the row. Both searches go through all rows, so the tables need no order.
 */
#include "TotalRateMasters.h"
#include <fmt/format.h>

std::string TotalRateFrameDesignMaster::FrameFileName() const { return fmt::format("total_rating_frame_{:02}.png", FrameDesignId); }
std::string TotalRateFrameDesignMaster::FrameFlashFileName() const { return "total_rating_frame_flash.png"; }
std::string TotalRateFrameDesignMaster::StarFileName() const { return fmt::format("total_rating_star_{:02}.png", FrameDesignId); }
// Both numbers take at least two digits: design 3 with 2 stars gives
// total_rating_starbase_03_02.png.
std::string TotalRateFrameDesignMaster::StarBaseFileName(int32_t starNum) const {
  return fmt::format("total_rating_starbase_{:02}_{:02}.png", FrameDesignId, starNum);
}
std::string TotalRateFrameDesignMaster::InfoFileName() const { return fmt::format("total_rating_info_{:02}.png", FrameDesignId); }

const TotalRateFrameMaster* TotalRateFrameMaster::GetByTotalRating(int64_t totalRating) {
  const TotalRateFrameMaster* best = nullptr;
  // With rows at 0, 1000 and 2000, a rate of 1500 gets the row at 1000 and exactly 2000 gets the
  // last. Null if no row is low enough.
  for (auto& row : Load())
    if (row.TotalRating <= totalRating && (!best || row.TotalRating > best->TotalRating)) best = &row;
  return best;
}

TotalRateFrameMaster::FrameDesignInfo TotalRateFrameMaster::GetFrameDesignInfo(int64_t totalRating) {
  FrameDesignInfo info;
  auto frame = GetByTotalRating(totalRating);
  auto design = frame ? TotalRateFrameDesignMaster::GetByPK(frame->FrameDesignId) : nullptr;
  if (!design) return info;
  info.FrameFileName = design->FrameFileName();
  info.FrameFlashFileName = design->FrameFlashFileName();
  info.StarFileName = design->StarFileName();
  info.StarBaseFileName = design->StarBaseFileName(frame->StarNum);
  info.InfoFileName = design->InfoFileName();
  Engine::Color::FromText(info.TextColor, design->TextColorCode);
  Engine::Color::FromText(info.OutlineColor, design->OutlineColorCode);
  info.StarNum = frame->StarNum;
  info.HasFrameFlash = design->HasFrameFlash;
  return info;
}

const TotalRateRewardMaster* TotalRateRewardMaster::GetNextRewardMaster(int64_t totalRating) {
  const TotalRateRewardMaster* next = nullptr;
  // Strictly above: a rate that stands on a border gets the one after it, and past the last border
  // the result is null.
  for (auto& row : Load())
    if (row.Border > totalRating && (!next || row.Border < next->Border)) next = &row;
  return next;
}
