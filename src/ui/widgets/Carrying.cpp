/*
 * Moves a dragged object after the finger and tilts it by its sideways speed. Lift and Land first
 * kill running tweens, which would otherwise work against the new ones.
 */
#include "Carrying.h"
#include "engine/anim/Tween.h"
#include "engine/core/Clock.h"

void Carrying::Lift(Object& body, Object& above, float scale) {
  Tween::KillAll(body);
  body.SetParent(&above, KeepWorldPlacement);
  body.MoveLast();
  Tween::Scale(body, scale, 0.18f).SetEase(Ease::OutBack);
}

void Carrying::Follow(Object& body, Vec2 finger) {
  float delta = Time::UnscaledDelta();
  // At 60 frames a second exp(-0.5) leaves about 61% of the gap each frame; the exponent makes the
  // pace independent of the frame rate.
  Vec2 now(body.WorldPosition()), next = finger + (now - finger) * std::exp(-30 * delta);
  body.SetWorldPosition(Vec3(next, 0));
  float swing = std::clamp((now.x - next.x) / std::max(delta, 0.001f) * 0.009f, -12.f, 12.f), tilt = body.Rotation().z;
  body.SetRotation(swing + (tilt - swing) * std::exp(-11 * delta));
}

void Carrying::Land(Object& body, float scale) {
  Tween::KillAll(body);
  Tween::Scale(body, scale, 0.22f).SetEase(Ease::OutBack);
  Tween::Rotation(body, {}, 0.2f).SetEase(Ease::OutCubic);
}
