/*
 * Notices that the master tables on disk have changed by comparing one MD5 over all their names
 * and contents with the digest kept in the store. A difference sets the master revision to 0, so
 * that NeedsToUpdateMaster holds for every other server revision.
 */
#include "MasterFiles.h"
#include "LocalPath.h"
#include "Revision.h"
#include "SaveManager.h"
#include "engine/core/Log.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"

namespace MasterFiles {

using namespace Engine;

static Task<std::string> DigestAsync() {
  return OnPool([directory = OvoSystem::Resource::LocalPath::Instance().MasterDir()] {
    Digest digest(DigestKind::Md5);
    // Names and bytes run into one digest, so it also depends on the order in which the files are
    // listed.
    for (auto& name : Files::List(directory)) {
      digest.Add(name);
      if (auto file = Files::Map(directory + name)) digest.Add(file->View());
    }
    return ToHex(digest.Finish());
  });
}

Task<> RememberAsync() { SaveManager::SetString(SaveKey::masterDigest, co_await DigestAsync()); }

Task<> CheckAsync() {
  auto now = co_await DigestAsync();
  auto known = SaveManager::GetString(SaveKey::masterDigest, "");
  auto& revision = OvoSystem::Resource::Revision::Instance();
  if (now == known || revision.Master() == 0) co_return;         // without a revision they come anyway
  // With nothing remembered yet, the present files become the measure; this way out does not save
  // the store.
  if (known.empty()) {
    SaveManager::SetString(SaveKey::masterDigest, now);
    co_return;
  }
  LogWarning("the master tables are not as they came, and come again");
  revision.SetMaster(0);
  SaveManager::Save();
}

}
