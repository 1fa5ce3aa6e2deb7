/*
 * Holds the definitions for the five unit and aura replies.
 */
#include "UnitEdit.h"

DEFINE_MESSAGE(ResAddUnit)
DEFINE_MESSAGE(ResUnitEditResult)
DEFINE_MESSAGE(ResMainUnitChange)
DEFINE_MESSAGE(ResUnitDress)
DEFINE_MESSAGE(ResAuraTrainingStart)
