#include "GameUtility.h"
#include "Services.h"
#include "engine/App.h"
#include <array>

namespace GameUtility {

static auto& Caches() {
  static std::array<std::function<void()>, 16> caches;
  return caches;
}

void SetCache(GameCache cache, std::function<void()> clear) { Caches()[static_cast<size_t>(cache)] = std::move(clear); }

void ClearAllCache() { for (auto& clear : Caches()) if (clear) clear(); }

void PrepareForNewGame() {
  Services::Get().forgetAccount();
  ClearAllCache();
}

void QuitApplication() { App::Quit(); }

}
