#pragma once
// The steps of a new player's first minutes. The server keeps the present one; which scene goes with it stands in TutorialFlowMaster.
#include "foundation/Basics.h"

ENUMERATION(TutorialId, int32_t, TutorialEnd = 0, TutorialResourceDownload = 10, PrologueADV = 20, SelectTypeADV = 30, SelectType = 40,
  Gacha = 50, GachaResult = 60, SongRelease = 70, SongSelect = 80, LiveResult = 90, MainResourceDownload = 100,
  MainResourceDownloadEnd = 110)
