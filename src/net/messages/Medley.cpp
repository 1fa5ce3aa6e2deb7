/*
 * Registers the medley and gala replies, which FindMessage then finds by path.
 */
#include "Medley.h"

DEFINE_MESSAGE(ResMedleyLottery)
DEFINE_MESSAGE(ResMedleyStart)
DEFINE_MESSAGE(ResMedleyUnit)
DEFINE_MESSAGE(ResMedleyUnitEdit)
DEFINE_MESSAGE(ResGalamedleyLottery)
DEFINE_MESSAGE(ResGalamedleyStart)
DEFINE_MESSAGE(ResGalaliveStart)
DEFINE_MESSAGE(ResGalaliveExtend)
DEFINE_MESSAGE(ResGalamedleyExtend)
DEFINE_MESSAGE(ResGalaliveItem)
