/*
 * Holds the definitions for the six responses that PrizeShop.h declares.
 */
#include "PrizeShop.h"

DEFINE_MESSAGE(ResPrizeShopMain)
DEFINE_MESSAGE(ResPrizeShopResult)
DEFINE_MESSAGE(ResDressShop)
DEFINE_MESSAGE(ResDressShopResult)
DEFINE_MESSAGE(ResOrnamentUpdate)
DEFINE_MESSAGE(ResOrnamentSell)
