#include "AuraHomeMenuBase.h"
#include "foundation/AndroidBackButton.h"

void AuraHomeMenuBase::Move(float alpha, bool shown, std::function<void()> then) {
  auto& dark = *outside->Host().Get<Graphic>();
  Tween::KillAll(*panel);
  Tween::Anchored(*panel, shown ? *place : *place + hiddenOffset, FadeTime).SetEase(shown ? Ease::OutCubic : Ease::InCubic);
  Tween::Alpha(dark, alpha, FadeTime).OnComplete([block = std::make_shared<InputBlock>(), then = std::move(then)]() mutable {
    block.reset();
    then();
  });
}

void AuraHomeMenuBase::Show() {
  if (std::exchange(isShown, true)) return;
  if (!place) {
    auto anchored = panel->AnchoredPosition();
    place = {anchored.x, anchored.y};
    outside->Clicked().Subscribe(*this, [this] { Hide(); });
    ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*outside);
  }
  Host().SetActive(true);
  outside->Host().Get<Graphic>()->SetAlpha(0);
  panel->SetAnchoredPosition(*place + hiddenOffset);
  Move(fadeAlpha, true, [this] { OnShow.Invoke(); });
}

void AuraHomeMenuBase::Hide() {
  if (!std::exchange(isShown, false)) return;
  Move(0, false, [this] {
    Host().SetActive(false);
    OnHide.Invoke();
  });
}
