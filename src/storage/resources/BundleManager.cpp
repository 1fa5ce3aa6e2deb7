/*
 * Finds a downloaded effect by its name and extension, reads it on a worker thread and wraps the
 * layout in it as a BundleObject. Absent, unreadable or unfitting files give an empty
 * BundleObject, which callers must test before they create anything from it.
 */
#include "BundleManager.h"
#include "Loader.h"
#include "ResourceManager.h"
#include "engine/files/Files.h"

static BundleObject Open(const std::string& name, const std::string& text) {
  try {
    if (auto make = Layouts::ReadText(text, name)) return BundleObject(std::move(make));
    LogWarning("the effect file {} holds something else", name);
  } catch (const LayoutError& error) { LogWarning("the effect {} cannot be read: {}", name, error.what()); }
  return {};
}

Task<BundleObject> BundleManager::LoadSceneObjectAsync(std::string name) {
  auto path = ResourceManager::Instance().GetFilePath(name + GetAssetBundleExtension());
  if (path.empty()) co_return BundleObject();
  // Not waited for: this load takes the file as it lies, and a mended one serves a later load.
  OvoSystem::Resource::Loader::MendForNextTime(name + GetAssetBundleExtension());
  auto text = co_await OnPool([path] { return Files::ReadText(path); });
  co_return text ? Open(name, *text) : BundleObject();
}

// Both parameters are taken by value, so that they live in the coroutine until the loading is
// over. The callback also runs when the file turns out to be unreadable, with an empty object.
static Task<> Pass(Task<BundleObject> loading, std::function<void(BundleObject)> callback) { callback(co_await loading); }

void BundleManager::LoadTemplate(std::string name, std::function<void(BundleObject)> callback) {
  if (ResourceManager::Instance().FileExists(name + GetAssetBundleExtension()))
    StartRoutine(Pass(LoadSceneObjectAsync(std::move(name)), std::move(callback)));
}

DEFINE_COMPONENT(BundleManager)
