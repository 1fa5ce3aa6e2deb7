#pragma once
// Explains the player's total rate: the charts it is made of, those that would raise it, and what its steps bring.
#include "RateModels.h"
#include "ui/popups/PopupBase.h"

namespace RateDetailPopupUseCase {
// From the song list; `onPlay` takes the player to a chart.
Task<> ShowAsync(std::vector<const ChartModel*> charts, int64_t totalRating, std::function<void(const ChartModel&)> onPlay);
}
