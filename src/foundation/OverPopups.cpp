/*
 * Gives its canvas the camera that draws over popups and lists its host; entries that have become
 * null are dropped when the list is asked for.
 */
#include "OverPopups.h"
#include "SceneManager.h"

std::vector<Ref<Object>> OverPopups::All() {
  std::erase(all, nullptr);
  return all;
}

void OverPopups::OnCreate() {
  Get<Canvas>()->SetCamera(SceneManager::Instance().Over3dCamera());
  all.push_back(&Host());
}

DEFINE_COMPONENT(OverPopups)
