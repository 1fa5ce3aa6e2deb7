/*
 * Sorts tap gaps into the 15 intervals between neighbouring thresholds and adds them up in blocks
 * of five for the three categories. The counts are made once, in the constructor, and percentages
 * are worked out from them on request.
 */
#pragma once
// How early or late the player taps, for the result.
#include "LiveStageConfig.h"
#include <vector>

// The values are block numbers in gapCountList: Just is 1 and covers intervals 5 to 9, which is
// -0.05 to 0.05.
ENUMERATION(TapTimingCategory, int32_t, Slow = 0, Just = 1, Fast = 2)

namespace LiveStage {

class TapTimingModel {
public:
  static constexpr std::array<float, 16> ThresholdArray{
    -1.0f, -0.17f, -0.14f, -0.11f, -0.08f, -0.05f, -0.03f, -0.01f, 0.01f, 0.03f, 0.05f, 0.08f, 0.11f, 0.14f, 0.17f, 1.0f};
  static constexpr int32_t CategorizedNum = 5, JustTimingThresholdIndex = 7;

  explicit TapTimingModel(std::span<const float> gapList) : sumGapNum(static_cast<int32_t>(gapList.size())) {
    for (float gap : gapList)
      for (size_t i = 0; i + 1 < ThresholdArray.size(); ++i)
        if (ThresholdArray[i] <= gap && gap <= ThresholdArray[i + 1]) {
          ++gapCountList[i];
          // Neighbours share a threshold, so without the break a gap of exactly 0.03 would count
          // twice; it goes to the lower interval. A gap beyond 1 second is in no interval but
          // still in the total.
          break;
        }
  }
  static TapTimingModel FullPerfect() {
    TapTimingModel model({});
    model.sumGapNum = model.gapCountList[JustTimingThresholdIndex] = 100;
    return model;
  }
  bool HasGapList() const { return sumGapNum > 0; }
  const std::array<int32_t, 15>& GapCountList() const { return gapCountList; }
  int32_t Percentage(TapTimingCategory category) const {
    int32_t sum = 0;
    for (int32_t i = 0; i < CategorizedNum; ++i) sum += gapCountList[static_cast<int32_t>(category) * CategorizedNum + i];
    return sumGapNum ? LiveStageConfig::Round(static_cast<float>(sum) * 100 / static_cast<float>(sumGapNum)) : 0;
  }

private:
  int32_t sumGapNum;
  std::array<int32_t, 15> gapCountList{};
};

}
