/*
 * Defines the three damage race messages that the header declares.
 */
#include "DamageRace.h"

DEFINE_MESSAGE(ResDmgracePrebattle)
DEFINE_MESSAGE(ResDmgraceResult)
DEFINE_MESSAGE(ResDmgraceEscape)
