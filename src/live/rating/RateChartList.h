#pragma once
// Charts with what they bring to the total rate.
#include "live/stage/Chart.h"
#include "ui/lists/ScrollList.h"

namespace RateDetail {
void ShowCharts(
  ovo::ScrollList& list, const std::vector<const ChartModel*>& charts, bool isRanked, std::function<void(const ChartModel&)> onPlay);
}
