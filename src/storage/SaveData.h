#pragma once
// The account of this device: who the player is, and the secret that signs every request. Never log it.
#include <cstdint>
#include <string>

class SaveData {
public:
  SaveData();                                   // as it is stored
  int64_t UserID = 0;                           // 0: none
  std::string UUID;
  bool IsExistUserData() const { return !UUID.empty() && UserID != 0; }

  // The secret as it arrives, in hexadecimal digits. Throws std::invalid_argument when it is not that.
  static std::string DecryptUUID(const std::string& encUUID, const std::string& iv);
  // Stores the account at once; nothing changes when the secret cannot be read.
  void Save(int64_t userId, const std::string& encUUID, const std::string& iv);
  void Delete();
};
