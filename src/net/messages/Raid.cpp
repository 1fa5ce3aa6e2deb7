/*
 * Holds the definitions for the ten responses that Raid.h declares, in the order of the header.
 */
#include "Raid.h"

DEFINE_MESSAGE(ResRaidMap)
DEFINE_MESSAGE(ResRaidBoard)
DEFINE_MESSAGE(ResRaidBoardNextStep)
DEFINE_MESSAGE(ResRaidBattlePreparation)
DEFINE_MESSAGE(ResRaidBattleRequest)
DEFINE_MESSAGE(ResRaidBattleEscape)
DEFINE_MESSAGE(ResRaidBattleResult)
DEFINE_MESSAGE(ResRaidBattleDetail)
DEFINE_MESSAGE(ResRaidList)
DEFINE_MESSAGE(ResRaidPointGet)
