/*
 * Shows one notice at a time: a new one destroys the last before it is filled in, and once started
 * it slides in, waits and destroys itself.
 */
#include "Toast.h"
#include "engine/scene/Layout.h"
#include "engine/scene/graphics/Canvas.h"
#include "foundation/Hook.h"

using namespace Engine;

Toast& Toast::Show(std::string_view text, std::string_view icon) {
  static Ref<Toast> last;
  if (last) last->Host().Destroy();
  auto made = Layouts::Create<Toast>("Skin/Toast");
  made->label->SetText(text);
  made->icon->SetName(icon);
  // Popups have a camera of their own; this is read above them too.
  for (auto camera : Camera::All())
    if (!camera->target) made->Get<Canvas>()->SetCamera(camera);
  last = made;
  return *made;
}

void Toast::OnStart() {
  auto& moved = *plate;
  Vec2 rest = moved.AnchoredPosition();
  moved.SetWidth(label->PreferredWidth() + 112);
  // The way out is the plate's own height plus 40, so a plate 80 high starts and ends 120 from its
  // resting place.
  float away = moved.Size().y + 40;
  moved.SetAnchoredPosition(rest + Vec2{0, away});
  Tween::Sequence()
    .SetTarget(Host())
    .Append(Tween::Anchored(moved, rest, 0.4f).SetEase(Ease::OutBack).SetUnscaled())
    .Wait(seconds)
    .Append(Tween::Anchored(moved, rest + Vec2{0, away}, 0.24f).SetEase(Ease::InCubic).SetUnscaled())
    .OnComplete([object = Ref<Object>(&Host())] {
      // Show may have destroyed the object before the sequence ends, so the reference is tested
      // first.
      if (object) object->Destroy();
    });
}

AT_START {
  Hooks::sayNotOpenYet = [] { Toast::Show("ただいまレッスン中！　公開まで、もう少し待っていてね", "microphone"); };
}

DEFINE_COMPONENT(Toast)
