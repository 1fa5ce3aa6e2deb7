/*
 * Holds the one set of storage callbacks, and hands the lower layer its functions for resources,
 * saved flags, session state and caches. ConnectStorage only registers: the lambdas reach for
 * their managers when they are called, not at start.
 */
#include "StorageServices.h"
#include "MasterBase.h"
#include "Revision.h"
#include "SaveData.h"
#include "SaveManager.h"
#include "Session.h"
#include "foundation/GameUtility.h"
#include "foundation/Services.h"
#include "net/messages/Account.h"
#include "net/messages/Home.h"
#include "resources/ResourceManager.h"

StorageServices& StorageServices::Get() {
  static StorageServices services = [] {
    StorageServices made;
    // These two defaults stand here because the header only declares their reply types, while an
    // optional needs the full definitions included above.
    made.requestPlan = [](auto, auto) { return Now(std::optional<NetworkModel::ResUpdateResource>()); };
    made.requestOnDemandInfo = [] { return Now(std::optional<NetworkModel::ResOnDemandDownloadInfo>()); };
    return made;
  }();
  return services;
}

void ConnectStorage() {
  auto& services = Services::Get();
  services.loadText = [](std::string name) { return ResourceManager::Instance().LoadTextAsync(std::move(name)); };
  services.loadTexture = [](std::string name, float scale, bool dropPixels) {
    return ResourceManager::Instance().LoadTextureAsync(std::move(name), scale, dropPixels);
  };
  services.clearResourceCache = [] { ResourceManager::Instance().ClearCache(); };
  services.isHelpUnseen = [](HelpPopupId help) { return SaveManager::GetHelpPopupFirstViewKey(static_cast<int32_t>(help), 0); };
  services.markHelpSeen = [](HelpPopupId help) {
    // The stored flag means "not seen yet", so false marks the help as seen. It is saved at once,
    // without waiting for a later save.
    SaveManager::SetHelpPopupFirstViewKey(static_cast<int32_t>(help), 0, false);
    SaveManager::Save();
  };
  services.isMyPageButtonDisabled = [] { return Session::HasKey(SessionKey::DisableMypageButton); };
  services.forgetAccount = [] {
    SaveData().Delete();
    SaveManager::SetBool(SaveKey::RepairResource, false);
    OvoSystem::Resource::Revision::Instance().SetResource(0);
    OvoSystem::Resource::Revision::Instance().SetMaster(0);
    SaveManager::Save();
  };
  GameUtility::SetCache(GameCache::Settings, SaveManager::ClearCache);
  GameUtility::SetCache(GameCache::Masters, MasterCache::Reload);
  GameUtility::SetCache(GameCache::Session, Session::Clear);
}
