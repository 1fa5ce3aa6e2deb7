/*
 * Supplies the definitions behind the co-op live replies, one entry for each record that the
 * header declares at its end.
 */
#include "CoopLive.h"

DEFINE_MESSAGE(ResCoopLiveJoin)
DEFINE_MESSAGE(ResCoopLiveMember)
DEFINE_MESSAGE(ResCoopLiveLeave)
DEFINE_MESSAGE(ResCoopLiveMatched)
DEFINE_MESSAGE(ResCoopLiveItem)
DEFINE_MESSAGE(ResCoopLiveStart)
DEFINE_MESSAGE(ResCoopLiveWait)
DEFINE_MESSAGE(ResCoopLiveStatus)
DEFINE_MESSAGE(ResCoopLiveFinish)
