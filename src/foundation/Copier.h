#pragma once
#include "engine/core/TypeInfo.h"

namespace Copier {
// Gives `to` the value of every field that both records have by name. What only `to` has stays as it is.
template<class From, class To> void CopyProperty(const From& from, To& to) { Engine::CopyFields(to, from); }
}
