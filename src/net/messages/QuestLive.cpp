/*
 * Holds the definitions for the seven responses that QuestLive.h declares.
 */
#include "QuestLive.h"

DEFINE_MESSAGE(ResQstliveList)
DEFINE_MESSAGE(ResQstliveShuffle)
DEFINE_MESSAGE(ResQstliveSkip)
DEFINE_MESSAGE(ResQstliveItem)
DEFINE_MESSAGE(ResEpliveTop)
DEFINE_MESSAGE(ResEpliveStart)
DEFINE_MESSAGE(ResEpliveItem)
