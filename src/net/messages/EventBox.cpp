/*
 * Defines the three event box messages that the header declares.
 */
#include "EventBox.h"

DEFINE_MESSAGE(ResEventBoxMain)
DEFINE_MESSAGE(ResEventBoxReset)
DEFINE_MESSAGE(ResEventBoxResult)
