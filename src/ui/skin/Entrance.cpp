#include "Entrance.h"
#include "engine/scene/graphics/Graphic.h"

using namespace Engine;

void Entrance::PlayEntry() {
  Tween::KillAll(*this);
  auto counted = &Host();
  if (counted->Parent() && counted->Parent()->Children().size() == 1) counted = counted->Parent();
  Show(0);
  auto tween = Tween::Value(0, 1, seconds, [this](float progress) { Show(progress); }, this);
  tween.SetUnscaled().SetDelay(delay + step * static_cast<float>(counted->Index()));
}

void Entrance::OnDisable() {
  Tween::KillAll(*this);
  Show(1);
}

void Entrance::Show(float progress) {
  float way = progress < 1 ? Evaluate(ease, progress) : 1;
  auto next = from * (1 - way);
  if (!(next == shift)) Host().SetAnchoredPosition(Vec2(Host().AnchoredPosition()) + next - shift);
  shift = next;
  if (scale != 1) {
    float size = Lerp(scale, 1.f, way);
    Host().SetScale(Host().Scale() * (size / shown));
    shown = size;
  }
  if (fades) Host().GetOrAdd<CanvasGroup>()->SetAlpha(std::min(progress * 2.5f, 1.f));
}

DEFINE_COMPONENT(Entrance)
