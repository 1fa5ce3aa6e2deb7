#pragma once
#include "engine/json/Json.h"

namespace Orrery::Datas {
using Engine::Json;
}
