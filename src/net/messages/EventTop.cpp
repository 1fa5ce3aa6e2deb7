/*
 * Defines the two event messages that the header declares.
 */
#include "EventTop.h"

DEFINE_MESSAGE(ResEventTop)
DEFINE_MESSAGE(ResEventStatus)
