/*
 * Keeps both revisions as ints in the SaveManager store and holds no copy of its own; an absent
 * one reads as 0.
 */
#include "Revision.h"
#include "SaveManager.h"

namespace OvoSystem::Resource {

int32_t Revision::Resource() const { return SaveManager::GetInt(SaveKey::rev, 0); }
int32_t Revision::Master() const { return SaveManager::GetInt(SaveKey::masterRev, 0); }
void Revision::SetResource(int32_t revision) { SaveManager::SetInt(SaveKey::rev, revision); }
void Revision::SetMaster(int32_t revision) { SaveManager::SetInt(SaveKey::masterRev, revision); }

}
