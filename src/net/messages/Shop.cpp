/*
 * Holds the definitions that match the DECLARE_RECORD lines of Shop.h.
 */
#include "Shop.h"

DEFINE_MESSAGE(ResShopMain)
DEFINE_MESSAGE(ResShopPurchase)
DEFINE_MESSAGE(ResShopShuffle)
DEFINE_MESSAGE(ResShopClose)
DEFINE_MESSAGE(ResZenithCoinMain)
