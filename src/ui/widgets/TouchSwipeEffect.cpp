/*
 * Plays a pooled effect where a touch begins and drags a trail after the pointer. Show and Hide
 * switch the whole object together with multi-touch, and Hide also takes back the effects still
 * playing.
 */
#include "TouchSwipeEffect.h"
#include "engine/scene/ui/Input.h"
#include "foundation/GameUtility.h"

void TouchSwipeEffect::OnCreate() {
  instance = this;
  touchEffectBase->Host().SetActive(false);
  // Each pooled effect returns itself when its alpha motion ends, which makes room under MaxCount.
  effects.Initialize(*touchEffectBase, {}, {}, [this](auto& effect) { effect.OnFinish = [this, &effect] { effects.Return(effect); }; });
  Host().SetActive(false);
}

void TouchSwipeEffect::Show() {
  Host().SetActive(true);
  Input::SetMultiTouch(false);
}

void TouchSwipeEffect::Hide() {
  Host().SetActive(false);
  Input::SetMultiTouch(true);
  effects.ReturnAll();
}

void TouchSwipeEffect::OnUpdate() {
  if (!Input::IsPointerHeld()) return;
  auto at = GameUtility::ConvertScreenPosToWorldPos(Input::PointerPixel());
  at.z = 10;
  swipeEffect->SetWorldPosition(at);
  if (!Input::PointerWentDown()) {
    // The trail is left off while time stands still.
    if (Time::Scale() > 0) trailRenderer->emitting = true;
    return;
  }
  trailRenderer->emitting = false;           // no line from where the last touch ended
  trailRenderer->Clear();
  // With ten effects in use, a new touch gets only the trail.
  if (effects.Used().size() < MaxCount) effects.Get(&Host()).Host().SetWorldPosition(at);
}

DEFINE_COMPONENT(TouchSwipeEffect)
DEFINE_COMPONENT(TouchEffectAnimation)
