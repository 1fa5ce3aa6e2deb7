/*
 * Holds the definitions for the eight replies of the vslive calls.
 */
#include "VersusLive.h"

DEFINE_MESSAGE(ResVsliveJoin)
DEFINE_MESSAGE(ResVsliveMember)
DEFINE_MESSAGE(ResVsliveLeave)
DEFINE_MESSAGE(ResVsliveMusics)
DEFINE_MESSAGE(ResVsliveMatched)
DEFINE_MESSAGE(ResVsliveWait)
DEFINE_MESSAGE(ResVsliveStart)
DEFINE_MESSAGE(ResVsliveFinish)
