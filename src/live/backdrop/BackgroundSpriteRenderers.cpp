/*
 * Defines the component whose inline methods shade the background plate and set the lane's
 * opacity.
 */
#include "BackgroundSpriteRenderers.h"

DEFINE_COMPONENT(BackgroundSpriteRenderers)
