/*
 * Applies DEFINE_MESSAGE once to each response type that Gacha.h declares.
 */
#include "Gacha.h"

DEFINE_MESSAGE(ResGachaTop)
DEFINE_MESSAGE(ResGachaDetail)
DEFINE_MESSAGE(ResGachaLottery)
