#include "Sample.h"
#include "engine/anim/Tween.h"
#include "engine/scene/graphics/Image.h"
#include "ui/skin/Toast.h"

using namespace Engine;

void Sample::OnStart() {
  for (auto button : colors->GetAllBelow<Button>()) {
    button->onClick.Add(*this, [this, button] {
      if (auto face = button->Host().FindChild("Face")) theme->SetMain(face->Get<Panel>()->GetColor(), 0.4f);
    });
  }
  start->onClick.Add(*this, [] { Toast::Show("ライブをはじめます", "microphone"); });
  save->onClick.Add(*this, [] { Toast::Show("設定を保存しました", "check"); });
  popupButton->onClick.Add(*this, [this] { OpenPopup(); });
  closeButton->onClick.Add(*this, [this] { ClosePopup(); });
  volume->onValueChanged.Add(*this, [this](float value) { gauge->Set(value / volume->Maximum() * gauge->Maximum()); });
}

void Sample::OpenPopup() {
  popup->SetActive(true);
  auto frame = popup->FindChild("Frame");
  Tween::KillAll(*frame);
  frame->SetScale(0.8f);
  Tween::Scale(*frame, 1, 0.3f).SetEase(Ease::OutBack).SetUnscaled();
  popup->Get<CanvasGroup>()->SetAlpha(0);
  Tween::Alpha(*popup->Get<CanvasGroup>(), 1, 0.15f).SetUnscaled();
}

void Sample::ClosePopup() {
  Tween::Alpha(*popup->Get<CanvasGroup>(), 0, 0.15f).SetUnscaled().OnComplete([this] { popup->SetActive(false); });
}

DEFINE_COMPONENT(Sample)
