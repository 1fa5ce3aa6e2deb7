/*
 * Registers the session's clearing and its button flag with the hooks at start.
 */
#include "Session.h"
#include "foundation/Hooks.h"

AT_START {
  Hooks::clearCache[GameCache::Session] = Session::Clear;
  Hooks::isMyPageButtonDisabled = [] { return Session::HasKey(SessionKey::DisableMypageButton); };
}
