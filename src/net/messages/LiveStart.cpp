/*
 * Registers the replies that lead into a live by their paths.
 */
#include "LiveStart.h"

DEFINE_MESSAGE(ResLiveStageMain)
DEFINE_MESSAGE(ResLiveStageUnit)
DEFINE_MESSAGE(ResLiveStageGuest)
DEFINE_MESSAGE(ResLiveStageRelease)
DEFINE_MESSAGE(ResLiveStageStart)
