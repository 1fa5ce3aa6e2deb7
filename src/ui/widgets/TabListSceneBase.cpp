/*
 * Hands a picked tab to the menu and shows its description.
 */
#include "TabListSceneBase.h"

void TabListSceneBase::Activate(TabListMenuNode& node) {
  menu->OnPickup(node);
  if (messageBar && node.Data && messageBar->CurrentText() != node.Data->description) messageBar->UpdateText(node.Data->description);
}
