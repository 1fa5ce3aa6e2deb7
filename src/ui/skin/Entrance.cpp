/*
 * Moves objects from an offset to their places, and lets a child trail behind a jumping parent.
 * PlayEntry ends any earlier run, collects the parts and starts one linear tween whose value is
 * the elapsed time; Show turns that time into each part's position, size and alpha.
 */
#include "Entrance.h"
#include "engine/core/Clock.h"
#include "engine/scene/graphics/Graphic.h"

using namespace Engine;

void Entrance::Add(Object& object) {
  Vec2 place = object.AnchoredPosition();
  // With the defaults the third part starts at 0 + 0.045 * 2 = 0.09 s.
  parts.push_back({&object, delay + step * static_cast<float>(parts.size()), place, place, object.Scale()});
}

void Entrance::PlayEntry() {
  // Puts the parts of an unfinished run in place first; otherwise Add would record a half-way
  // position as the place.
  OnDisable();
  if (!each) Add(Host());
  else
    for (auto child : Host().Children())
      if (child->IsActiveSelf()) {
        auto face = child->FindChild("Face");
        Add(face ? *face : *child);
      }
  if (parts.empty()) return;
  ShowAll(0);
  float length = parts.back().start + seconds;
  Tween::Value(0, length, length, [this](float time) { ShowAll(time); }, this).SetEase(Ease::Linear).SetUnscaled();
}

void Entrance::OnDisable() {
  Tween::KillAll(*this);
  for (auto& part : parts) Show(part, 1);
  parts.clear();
}

void Entrance::ShowAll(float time) {
  for (auto& part : parts) Show(part, std::clamp((time - part.start) / std::max(seconds, 0.001f), 0.f, 1.f));
}

void Entrance::Show(Part& part, float progress) {
  auto object = part.object.Get();
  if (!object) return;
  float way = progress < 1 ? Evaluate(ease, progress) : 1;
  Vec2 now = object->AnchoredPosition();
  // Something else moved the object since the last step, so its new position becomes the goal.
  if (!(now == part.shown)) part.place = now;
  part.shown = progress < 1 ? part.place + from * (1 - way) : part.place;
  object->SetAnchoredPosition(part.shown);
  if (scale != 1) object->SetScale(progress < 1 ? part.size * Lerp(scale, 1.f, way) : part.size);
  if (fades) object->GetOrAdd<CanvasGroup>()->SetAlpha(std::min(progress * 2.5f, 1.f));
}

void Glide::OnEnable() {
  place = Host().Parent()->AnchoredPosition();
  behind = {};
}

void Glide::OnAnimate() {
  Vec2 now = Host().Parent()->AnchoredPosition();
  if (now == place && behind == Vec2{}) return;
  Vec2 rest = Vec2(Host().AnchoredPosition()) - behind;
  // What is left halves every `seconds`: a parent's jump by 20 gives -20, and -10 after 0.06 s.
  behind = (behind + place - now) * std::exp2(-Time::UnscaledDelta() / seconds);
  if (behind.Length() < 0.1f) behind = {};
  place = now;
  Host().SetAnchoredPosition(rest + behind);
}

DEFINE_COMPONENT(Entrance)
DEFINE_COMPONENT(Glide)
