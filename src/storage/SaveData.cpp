/*
 * Loads, stores and removes the player's account through SaveManager, under two keys of its own
 * that are not in SaveKey. The forgetAccount hook removes the account and also resets both
 * revisions.
 */
#include "SaveData.h"
#include "foundation/Hooks.h"
#include "Revision.h"
#include "SaveManager.h"
#include "foundation/BuildSettings.h"
#include "net/Signature.h"
#include <stdexcept>

static constexpr const char *UserIDSaveKey = "pid", *UUIDSaveKey = "id";

// GetLong also reads the four-byte form that Save chooses for ids up to 2147483647.
SaveData::SaveData() : UserID(SaveManager::GetLong(UserIDSaveKey, 0)), UUID(SaveManager::GetString(UUIDSaveKey, "")) {}

std::string SaveData::DecryptUUID(const std::string& encUUID, const std::string& iv) {
  auto text = Orrery::Network::NetworkUtil::DecryptByTripleDES(Orrery::BuildSettings::Get().accountKey, iv, encUUID);
  if (text.empty()) throw std::invalid_argument("an account without a secret");
  return text;
}

void SaveData::Save(int64_t userId, const std::string& encUUID, const std::string& iv) {
  // This has to stay the first step: it may throw, and up to here neither the members nor the
  // store have changed.
  UUID = DecryptUUID(encUUID, iv);
  UserID = userId;
  // Four bytes where they are enough: older versions read no others.
  if (userId == static_cast<int32_t>(userId)) SaveManager::SetInt(UserIDSaveKey, static_cast<int32_t>(userId));
  else SaveManager::SetLong(UserIDSaveKey, userId);
  SaveManager::SetString(UUIDSaveKey, UUID);
  SaveManager::Save();
}

// The members keep their values; only a SaveData made afterwards reads as having no account.
void SaveData::Delete() {
  SaveManager::DeleteKey(UserIDSaveKey);
  SaveManager::DeleteKey(UUIDSaveKey);
  SaveManager::Save();
}

AT_START {
  Hooks::forgetAccount = [] {
    SaveData().Delete();
    SaveManager::SetBool(SaveKey::RepairResource, false);
    OvoSystem::Resource::Revision::Instance().SetResource(0);
    OvoSystem::Resource::Revision::Instance().SetMaster(0);
    // Delete has already saved, but before the flag and the revisions were set, so these need a
    // Save of their own.
    SaveManager::Save();
  };
}
