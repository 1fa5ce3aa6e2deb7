/*
 * Carries a popup from its hidden creation through sliding in and out to its close and, unless it
 * is reusable, its destruction. The state decides which calls still count; a close goes through
 * HideImmediately, or through OnDestroy when the object vanishes while leaving. Close listeners
 * and waits are taken out of their lists before they are called, so each is told once. Whoever
 * waits for the close normally goes on at the end of the frame, just before the root is destroyed.
 */
#include "BasePopUp.h"
#include "ScreenBehind.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/SceneManager.h"

// ---- making

SlidingPopup::Making::Making(const std::string& templateName, std::string_view name) : root(Layouts::Create("Popup/Base")) {
  root->name = "PopupCanvas";
  root->Get<Canvas>()->SetCamera(SceneManager::Instance().Over3dCamera());
  main = Layouts::Create(templateName, root.Get());
  main->name = name;
}

// The making keeps its hold on the root until the creator clears it, so a creation that throws
// later still destroys everything.
void SlidingPopup::Begin(Making& making, PopUpAlphaType alpha) {
  rootObject = making.root;
  main = making.main;
  main->SetLocalPosition(PopupBaseModel::DefaultHidePosition);         // out of sight until it slides in
  auto background = rootObject->FindChild("Background");
  backgroundImage = background->Get<Graphic>();
  backgroundButton = background->Get<Button>();
  background->SetActive(false);
  alphaType = alpha;
  showBlock = std::move(making.block);
}

// ---- showing

void SlidingPopup::fade(float from, float to) {
  backgroundImage->SetAlpha(from);
  Tween::Alpha(*backgroundImage, to, FadeTime).SetEase(Ease::OutExpo).SetUnscaled();
}

Subscription SlidingPopup::HideOnTap(Button& button, bool immediately) {
  return button.Clicked().Subscribe([this, immediately] {
    if (immediately) HideImmediately();
    else Hide();
  });
}

// Only a new popup, or a closed one that is kept, fades its background in. One that is arriving or
// standing is merely redirected if the place differs: at {0, 0, 0} a second Show() does nothing,
// while Show(0, 100, 0) moves the panel alone. One that is leaving cannot be called back.
void SlidingPopup::SlideIn(Vec3 to) {
  bool comes = state == State::Created || (state == State::Closed && !destroyOnHide);
  if (!comes && (state >= State::Hiding || place == to)) return;
  if (comes) {
    Tween::KillAll(*backgroundImage);
    // Sets the alpha to 0 before the background becomes active, so its old alpha is not seen.
    fade(0, FadeAlpha());
    backgroundImage->Host().SetActive(true);
    backgroundTap = HideOnTap(*backgroundButton, false);
  }
  state = State::Showing;
  place = to;
  movement.Kill();
  movement = Tween::Position(*main, to, FadeTime).SetEase(Ease::OutBack).SetUnscaled().OnComplete([this] { FinishShow(); });
}

void SlidingPopup::FinishShow() {
  state = State::Shown;
  showBlock.reset();
  // A redirected popup arrives here again; the flag keeps the back key from being registered
  // twice.
  if (!std::exchange(isOnBackKey, true)) ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*backgroundButton);
  OnShow.Invoke();
  for (auto& wait : std::exchange(showWaits, {})) wait.Set();
}

void SlidingPopup::ShowImmediately(bool isHideImmediately) {
  movement.Kill();
  Tween::KillAll(*backgroundImage);
  main->SetWorldPosition({});
  // Read back in local coordinates, because SlideIn compares its goal with this.
  place = main->LocalPosition();
  backgroundImage->Host().SetActive(true);
  backgroundImage->SetAlpha(FadeAlpha());
  backgroundTap = HideOnTap(*backgroundButton, isHideImmediately);
  FinishShow();
}

Task<> SlidingPopup::WaitShownAsync() {
  if (state == State::Shown) co_return;
  TaskSource<> shown;
  showWaits.push_back(shown);
  co_await shown;
}

// ---- closing

void SlidingPopup::Hide() {
  if (state == State::Closed) return;
  // Repeated calls add a block each, even while the popup already leaves; TellClosed drops them
  // together.
  hideBlocks.emplace_back();
  if (std::exchange(isHiding, true)) return;
  state = State::Hiding;
  if (auto screen = backgroundImage->Get<ScreenBehind>()) screen->Leave();
  backgroundTap.End();
  Tween::KillAll(*backgroundImage);
  fade(FadeAlpha(), 0);
  movement.Kill();
  movement = Tween::Position(*main, {0, HideY, 0}, FadeTime).SetEase(Ease::InBack).SetUnscaled().OnComplete([this] { HideImmediately(); });
}

void SlidingPopup::HideImmediately() {
  if (state == State::Closed) return;
  movement.Kill();
  backgroundTap.End();
  backgroundImage->Host().SetActive(false);
  TellClosed();
  // Out of sight at once, though destroyed only at the end of the frame.
  if (destroyOnHide) rootObject->SetActive(false);
  Forget(EndAsync());
}

void SlidingPopup::TellClosed() {
  // Set before the listeners run, so a Hide from one of them returns at once.
  state = State::Closed;
  isHiding = false;
  if (std::exchange(isOnBackKey, false) && backgroundButton) ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*backgroundButton);
  showBlock.reset();
  hideBlocks.clear();
  std::exchange(OnClose, {}).Invoke();
}

void SlidingPopup::TellWaiting() {
  for (auto& action : std::exchange(closeActions, {})) action();
}

// Only now does whoever waited go on: the other listeners of the tapped button have had their turn.
Task<> SlidingPopup::EndAsync() {
  co_await EndOfFrame();
  TellWaiting();
  if (destroyOnHide) rootObject->Destroy();
}

Task<> SlidingPopup::WaitClosedAsync(CancelToken token) {
  TaskSource<> closed;
  AfterClose([closed]() mutable { closed.Set(); });
  auto canceled = token.OnCancel([closed]() mutable { closed.Cancel(); });
  co_await closed;
}

// Its scene went while it was leaving: whoever waits for the close is told all the same.
void SlidingPopup::OnDestroy() {
  // TellClosed leaves the state Closed, so the waits are told next. They are also told here if the
  // popup is destroyed between HideImmediately and the end of the frame.
  if (isHiding) TellClosed();
  if (state == State::Closed) TellWaiting();
}

void SlidingPopup::DisableBackgroundTap(bool isDeleteCloseButton) {
  backgroundButton->SetInteractable(false);
  if (isDeleteCloseButton) FindChild("CloseButton").Destroy();
}

// ---- for the popups themselves

Object& SlidingPopup::FindChild(std::string_view name) const {
  if (auto found = main->FindChild(name)) return *found;
  throw std::logic_error(main->name + " has no " + std::string(name));
}

void SlidingPopup::setCloseButton(bool isHideImmediately) { Keep(HideOnTap(getChild<Button>("CloseButton"), isHideImmediately)); }

Button& SlidingPopup::setOKButton() { return getChild<Button>("OK"); }

void SlidingPopup::setLiveStageCloseButton() { Keep(HideOnTap(getChild<Button>("Close"), false)); }

void SlidingPopup::setUnderAdvOrder() { rootObject->Get<Canvas>()->SetSortingOrder(static_cast<int>(OrderInLayer::UnderAdv)); }
