#include "Sample.h"
#include "engine/anim/Tween.h"
#include "engine/scene/graphics/Image.h"
#include "ui/skin/Toast.h"

using namespace Engine;

void Sample::OnStart() {
  for (auto button : colors->GetAllBelow<Button>()) {
    button->Clicked().Subscribe(*this, [this, button] {
      theme->SetMain(button->Host().FindChild("Face")->Get<Panel>()->GetColor(), 0.4f);
      Hop();
    });
  }
  for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->onValueChanged.Add(*this, [this, i](bool on) { pages.at(i)->SetActive(on); });
  auto& tile = *iconNode->Host().Parent();
  for (auto name : Icon::Names()) {
    auto copy = tile.Clone(tile.Parent());
    copy->GetBelow<Icon>(InactiveToo)->SetName(name);
    copy->GetBelow<Text>(InactiveToo)->SetText(name);
    copy->SetActive(true);
  }
  start->Clicked().Subscribe(*this, [] { Toast::Show("ライブをはじめます", "microphone"); });
  save->Clicked().Subscribe(*this, [] { Toast::Show("設定を保存しました", "check"); });
  popupButton->Clicked().Subscribe(*this, [this] { OpenPopup(); });
  for (auto& button : closeButtons) button->Clicked().Subscribe(*this, [this] { ClosePopup(); });
  volume->onValueChanged.Add(*this, [this](float value) { gauge->Set(value / volume->Maximum() * gauge->Maximum()); });
}

void Sample::Hop() {
  auto body = mascot->FindChild("Body");
  if (Tween::IsRunning(*body)) return;
  Tween::Sequence()
    .SetTarget(*body)
    .Append(Tween::Scale(*body, {1.12f, 0.84f, 1}, 0.08f))
    .Append(Tween::Anchored(*body, {0, 22}, 0.16f).SetEase(Ease::OutQuad))
    .Join(Tween::Scale(*body, {0.94f, 1.08f, 1}, 0.16f))
    .Append(Tween::Anchored(*body, {}, 0.14f).SetEase(Ease::InQuad))
    .Append(Tween::Scale(*body, {1.1f, 0.88f, 1}, 0.07f))
    .Append(Tween::Scale(*body, 1, 0.3f).SetEase(Ease::OutBack));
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
