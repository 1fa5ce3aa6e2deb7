#include "HomeScene.h"

DEFINE_COMPONENT(HomeScene)
