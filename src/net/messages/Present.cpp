/*
 * Holds the per-message definitions for the nine responses that Present.h declares, one line for
 * each.
 */
#include "Present.h"

DEFINE_MESSAGE(ResPresentBox)
DEFINE_MESSAGE(ResPresentResult)
DEFINE_MESSAGE(ResGiftHallIndex)
DEFINE_MESSAGE(ResGiftHallGift)
DEFINE_MESSAGE(ResItemMain)
DEFINE_MESSAGE(ResUseItem)
DEFINE_MESSAGE(ResItemSell)
DEFINE_MESSAGE(ResItemExpiration)
DEFINE_MESSAGE(ResRandomRewardMain)
