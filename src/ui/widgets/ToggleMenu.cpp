/*
 * Switches the looks of an option and shows the container whose index is chosen, hiding the
 * others.
 */
#include "ToggleMenu.h"

void ToggleMenuNode::Render(bool active) {
  if (frameImage) frameImage->Host().SetActive(active);
  // The chosen option cannot be clicked again.
  button->SetInteractable(!active);
  for (auto& object : activeObjects) object->SetActive(active);
  for (auto& object : nonActiveObjects) object->SetActive(!active);
}

std::vector<IToggleMenuNode*> ToggleMenu::createNodes() {
  std::vector<IToggleMenuNode*> all;
  for (auto& node : nodes) all.push_back(node.Get());
  return all;
}

void ToggleMenu::OnStart() {
  initialize();
  OnChanged().Subscribe(*this, [this](int index) {
    // With three containers, index 1 shows the second; an index past the end hides them all.
    for (int i = 0; i < static_cast<int>(containers.size()); ++i) containers[i]->SetActive(i == index);
  });
}

DEFINE_COMPONENT(ToggleMenuNode)
DEFINE_COMPONENT(ToggleMenu)
