#pragma once
// A live that comes out as one wants it.
#include "live/stage/Chart.h"
#include "live/stage/Play.h"

ENUMERATION(FinishScoreType, int32_t, CurrentScore, S, A, B, C, D, Optional)
ENUMERATION(FinishComboType, int32_t, CurrentCombo, FP, FC, A, B, C, D)

namespace LiveOutcome {
void SetScore(Live::Play& play, const NetworkModel::Chart& chart, FinishScoreType wanted, int32_t optional = 0);
// The notes that are left fall so that it comes out, if it still can.
void SetCombo(Live::Play& play, const NetworkModel::Chart& chart, FinishComboType wanted);
}
