/*
 * Moves menus, sections, panels and pages in and out. A menu slides and dims side by side, and the
 * end of its slide gives input back and raises the closing events. A panel remembers its resting
 * place and scale in Initialize, which must come before showing or hiding. A page slides out, is
 * loaded unseen and slides in from the other side, all in one task that a newer change replaces.
 */
#include "Panels.h"
#include "Fades.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/GameUtility.h"
#include "foundation/TransformExtension.h"

// ---- menus

void MenuBase::OnStart() {
  // Show and HideImmediately may have come here before the engine does; a second pass would add
  // every listener twice.
  if (std::exchange(isStarted, true)) return;
  for (auto button : {close.Get(), outside.Get()}) button->Clicked().Subscribe(*this, [this] { Hide(); });
  if (auto dim = outside->Target()) dim->SetOpacity(0);
  outside->Host().SetActive(false);
  OnShow.Add([this] { ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*outside); });
  OnHide.Add([this] {
    outside->Host().SetActive(false);
    ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*outside);
  });
}

void MenuBase::MoveTo(float y, Ease ease) {
  move.Kill();
  // Input stays blocked until MoveEnded or HideImmediately ends the block.
  block = InputBlock();
  auto at = Host().LocalPosition();
  move = Tween::Position(Host(), {at.x, y, at.z}, MoveTime).SetEase(ease).SetUnscaled().OnComplete([this] { MoveEnded(); });
}

void MenuBase::MoveEnded() {
  block.End();
  // Both directions end here, and isHiding tells which one it was.
  if (!std::exchange(isHiding, false)) return OnShowComplete.Invoke();
  OnHide.Invoke();
  OnHideComplete.Invoke();
}

void MenuBase::Fade(float from, float to, std::function<void()> onFinish) {
  StopRoutines();
  if (auto dim = outside->Target()) CanvasRendererExtension::FadeAlpha(*dim, {from, to, MoveTime, *this, std::move(onFinish)});
  else if (onFinish) onFinish();
}

void MenuBase::Show() {
  OnStart();                                 // it may be shown in the frame that made it
  isHiding = false;
  MoveTo(0, Ease::OutBack);
  outside->Host().SetActive(true);
  Fade(0, fadeAlpha, [this] { OnShow.Invoke(); });
}

void MenuBase::Hide() {
  isHiding = true;
  MoveTo(HideY, Ease::InBack);
  Fade(fadeAlpha, 0);
}

Task<> MenuBase::ShowAndWaitHideAsync() {
  TaskSource<> closed;
  // The listener is in place before Show, so no closing can be missed. The wait ends with
  // OnHideComplete.
  auto listener = OnHideComplete.Subscribe([closed]() mutable { closed.Set(); });
  Show();
  co_await closed;
}

// Jumps to the hidden state without a slide and raises OnHide alone, not OnHideComplete.
void MenuBase::HideImmediately() {
  OnStart();
  move.Kill();
  block.End();
  StopRoutines();
  isHiding = false;
  TransformExtension::SetLocalPositionY(Host(), HideY);
  if (auto dim = outside->Target()) dim->SetOpacity(0);
  outside->Host().SetActive(false);
  OnHide.Invoke();
}

// ---- accordions

void AccordionMenu::OnStart() {
  // The height found here counts as the closed one, so it is read before the first Play can change
  // it.
  defaultHeight = content->Size().y;
  open();
  close();
  button->Clicked().Subscribe(*this, [this] {
    if (isOn) close();
    else open();
  });
}

void AccordionMenu::Play(float from, float to) {
  sizeTween->SetTweenParameter({sizeTween->StartSize().x, from}, {sizeTween->EndSize().x, to});
  sizeTween->PlayAnimation();
}

// ---- panels

void PanelDisplayer::Initialize(Object& object) {
  target = &object;
  IsShowed = false;
  targetDefaultPos = Vec2(object.LocalPosition());
  targetDefaultScale = Vec2(object.Scale());
  canvasRenderers.clear();
  for (auto graphic : object.GetAllBelow<Graphic>(InactiveToo)) canvasRenderers.push_back(graphic);
}

void PanelDisplayer::Place(float position) {
  auto at = target->LocalPosition();
  (direction == Direction::Horizontal ? at.x : at.y) = position;
  target->SetLocalPosition(at);
}

void PanelDisplayer::Move(float from, float to, float time, std::function<void()> callback) {
  StartRoutine(GameUtility::Easing(
    time,
    [this, from, to](float part) {
      Place(Lerp(from, to, part));
      // While hiding, the opacity runs backwards: at a quarter of the way it is 0.75. IsShowed
      // therefore has to be set before Move.
      Fade(IsShowed ? part : 1 - part);
    },
    std::move(callback)));
}

void PanelDisplayer::showPanel(float DiffPos, float moveTime, std::function<void()> callback) {
  StopRoutines();
  IsShowed = true;
  target->SetActive(true);
  // Measured from the remembered place, not the current one, so interrupted moves do not add up.
  float rest = On(targetDefaultPos);
  Place(rest + DiffPos);
  Fade(0);
  Move(rest + DiffPos, rest, moveTime, std::move(callback));
}

void PanelDisplayer::hidePanel(float DiffPos, float moveTime, std::function<void()> callback) {
  StopRoutines();
  IsShowed = false;
  // A panel that is already hidden has nothing to move, but the caller is still told.
  if (!target->IsActive()) {
    Fade(0);
    if (callback) callback();
    return;
  }
  // Starts from where the panel is now, which may be halfway through showing.
  float from = On(target->LocalPosition());
  Fade(1);
  Move(from, from + DiffPos, moveTime, [this, callback = std::move(callback)] {
    target->SetActive(false);
    if (callback) callback();
  });
}

void PanelDisplayer::expandPanel(float diffScale, float expandTime, std::function<void()> callback) {
  StopRoutines();
  IsShowed = true;
  target->SetActive(true);
  StartRoutine(GameUtility::Easing(
    expandTime,
    [this, diffScale](float part) {
      auto scale = target->Scale();
      (direction == Direction::Horizontal ? scale.x : scale.y) = On(targetDefaultScale) - diffScale + diffScale * part;
      target->SetScale(scale);
      Fade(part);
    },
    std::move(callback)));
}

// ---- pages

void SlidePanel::OnCreate() {
  leftArrow->Clicked().Subscribe(*this, [this] { SetData(currentIndex - 1); });
  rightArrow->Clicked().Subscribe(*this, [this] { SetData(currentIndex + 1); });
  for (auto graphic : panel->GetAllBelow<Graphic>(InactiveToo)) renderers.push_back(graphic);
}

void SlidePanel::SetData(int index) {
  // Only the direction counts: from page 2 to 5 gives 1. The same index gives 0, which loads the
  // page again and fades it in without moving it.
  int change = index < currentIndex ? -1 : index > currentIndex ? 1 : 0;
  currentIndex = index;
  // Let go first, because the right side of the next line is evaluated while the old task would
  // still be held.
  changing = {};
  changing = ChangePageAsync(change);
}

void SlidePanel::Show(float x, float opacity) {
  TransformExtension::SetLocalPositionX(*panel, x);
  for (auto& renderer : renderers)
    if (renderer) renderer->SetOpacity(opacity);
}

Task<> SlidePanel::SlideAsync(float side, bool reversed) {
  for (float t = 0; t < MoveTime; t += Time::Delta()) {
    // Going to a later page, the old one leaves towards -300 and the new one comes from 300. The
    // last step falls short of the end, and Rest sets the exact final state.
    float part = reversed ? 1 - t / MoveTime : t / MoveTime;
    Show(part * side * MoveX, 1 - part);
    co_await NextFrame();
  }
}

Task<> SlidePanel::ChangePageAsync(int change) {
  // Declared before rest and so destroyed after it: the panel is back in place before input
  // returns.
  InputBlock block;
  // Whatever happens to the loading, the panel is there again afterwards.
  struct Rest {
    SlidePanel* self;
    ~Rest() {
      if (self->panel) self->Show(0, 1);
    }
  } rest{this};
  auto side = static_cast<float>(change);
  if (change != 0) co_await SlideAsync(-side, false);
  // Needed when no slide came before, and because a slide ends slightly above 0.
  for (auto& renderer : renderers)
    if (renderer) renderer->SetOpacity(0);
  co_await loadAsync();
  co_await SlideAsync(side, true);
}

DEFINE_COMPONENT(MenuBase)
DEFINE_COMPONENT(AccordionMenu)
DEFINE_COMPONENT(PanelDisplayer)
