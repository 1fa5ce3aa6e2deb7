/*
 * Keeps a list of buttons for the back key of the device, which arrives here as Escape.
 */
#include "AndroidBackButton.h"
#include "InputBlocker.h"
#include "engine/scene/ui/Input.h"

void AndroidBackButton::OnUpdate() {
  if (!acts || !Input::KeyWentDown(Key::Escape) || InputBlocker::Instance().IsBlocking()) return;
  // Dead entries go first, so that back() is the newest living button.
  std::erase_if(ButtonList, [](auto& button) { return !button || button->Host().Root().IsDestroyed(); });
  if (ButtonList.empty()) return;
  auto last = ButtonList.back();
  // A disabled newest button swallows the key: no older one is pressed instead.
  if (last->IsInteractable()) last->Press();
}

namespace ButtonExtensionForAndroidBackButton {

void SetAndroidBackButton(Button& button) { AndroidBackButton::Instance().ButtonList.push_back(&button); }

void UnsetAndroidBackButton(Button& button) {
  auto& list = AndroidBackButton::Instance().ButtonList;
  if (auto found = std::ranges::find(list, &button, &Ref<Button>::Get); found != list.end()) list.erase(found);
}

}

DEFINE_COMPONENT(AndroidBackButton)
