/*
 * Shows two kinds of message: a banner on a canvas of its own, and a short alert beside an object.
 * A banner is made hidden by Make, then ShowAsync opens it, waits, closes it and destroys its
 * root, so each serves for one showing. TextAlert keeps its frame and uses it again, and a new
 * message replaces the running one.
 */
#include "ClearMessage.h"
#include "TweenExtension.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/scene/Layout.h"
#include "engine/scene/graphics/Canvas.h"
#include "foundation/SceneManager.h"
#include "foundation/Sounds.h"
#include "foundation/TaskExtensions.h"
#include "foundation/text/MessageManager.h"

Ref<ClearMessage> ClearMessage::Make(std::string_view content, const std::function<void(Object&)>& fill) {
  auto canvas = Layouts::Create("ClearMessageCanvas");
  // Destroys the canvas if a later step throws; once the banner is complete the pointer is cleared
  // and the canvas stays.
  struct Unfinished {
    Object* canvas;
    ~Unfinished() {
      if (canvas) canvas->Destroy();
    }
  } unfinished{canvas};
  canvas->Get<Canvas>()->SetCamera(SceneManager::Instance().Over3dCamera());
  auto banner = Layouts::Create<ClearMessage>("ClearMessage", canvas);
  auto inside = Layouts::Create("ClearMessage/" + std::string(content), &*banner->contentBox);
  if (fill) fill(*inside);
  canvas->SetActive(false);
  banner->Host().SetActive(false);
  unfinished.canvas = nullptr;
  return banner;
}

Task<Ref<ClearMessage>> ClearMessage::CreateInstanceAsync(ClearMessageType type) { co_return Make(NameOf(type)); }
Task<Ref<ClearMessage>> ClearMessage::CreateSimpleInstanceAsync(std::string title, std::string description) {
  // Holding the texts by reference is fine, since Make calls this before it returns.
  co_return Make("Simple", [&](Object& content) { content.Get<ClearMessageSimpleView>()->SetData(title, description); });
}

Task<> ClearMessage::ShowAsync(float displaySecond, bool canSkip) {
  // However it ends, nothing stays on the screen.
  struct Gone {
    Ref<Object> root;
    ~Gone() {
      if (root) root->Destroy();
    }
  } gone{&Host().Root()};
  Host().Parent()->SetActive(true);
  Host().SetActive(true);
  auto play = [canSkip](TweenerBase& tween) {
    return canSkip ? TweenExtension::ToCanSkip(tween.PlayAnimation()) : TweenExtension::ToTask(tween.PlayAnimation());
  };
  PlaySE(CueName::ClearMessageOpen2);
  co_await play(*showTween);
  // Counted from the end of the opening, in whole milliseconds: 1.2345 becomes 1.234.
  double end = Time::ScaledSeconds() + std::floor(displaySecond * 1000) / 1000;
  // Waits before it asks, so even a time of 0 lasts one frame.
  do co_await NextFrame();
  while (Time::ScaledSeconds() < end && !(canSkip && TaskExtensions::WasTapped()));
  ParticleSystem::StopAll(Host());
  PlaySE(CueName::ClearMessageClose2);
  co_await play(*closeTween);
}

void TextAlert::Show(MessageID messageId, Object& target) { Show(MessageManager::GetMessage(messageId), target); }

void TextAlert::Show(std::string message, Object& target) {
  // Drops the old task before ShowAsync is called; with the assignment alone, the old one would
  // still be held during that call.
  showing = {};
  showing = ShowAsync(std::move(message), &target);
}

void TextAlert::Hide() {
  showing = {};
  frameRectTrans->SetActive(false);
}

// Puts the frame above the target, or below it where it would stick out over the top of a list,
// and then keeps it within the sides of the canvas.
void TextAlert::PlaceOver(Object& target) {
  auto canvas = GetAbove<Canvas>();
  float half = canvas ? canvas->Host().Size().x * 0.5f : ObjectWorld::ScreenSize().x * 0.5f;
  float scale = canvas ? canvas->Host().World().x.x : 1;
  // Cancels the scale of the host: in a row at 0.5 under a canvas at 1 the frame gets 2, and so
  // appears at canvas size.
  frameRectTrans->SetScale(scale / Host().World().x.x);       // to be read beside a small row too
  if (auto own = frameRectTrans->Get<Canvas>(); own && canvas)     // of two with one order the later one lies above: a popup covers it
    own->SetSortingOrder(std::max(own->SortingOrder(), canvas->SortingOrder()));
  auto bounds = target.Bounds();
  // Both are in the target's own units: a frame 40 high at canvas scale 1 is 80 high for a target
  // scaled to 0.5.
  float foot = bounds.Top() + posYMargin, height = frameRectTrans->Size().y * scale / target.World().x.x;
  if (auto list = target.GetAbove<RectMask>()) {              // what stands over a list stays free
    auto& window = list->Host();
    // With a target from 0 to 100, a margin of 10, a height of 40 and the window's top at 130, the
    // frame would reach 150. So its foot goes to -50 instead.
    if (foot + height > target.ToLocal(window.ToWorld(Vec3(window.Bounds().Center() + Vec2{0, window.Size().y / 2}))).y)
      foot = bounds.y - posYMargin - height;
  }
  auto top = target.ToWorld({bounds.Center().x, foot, 0});
  float middle = canvas ? canvas->Host().ToWorld(Vec3(canvas->Host().Bounds().Center())).x : 0;
  // Never below 0, as clamp needs its lower bound not to exceed the upper; a frame too wide for
  // the canvas is centred.
  float limit = std::max(half - frameRectTrans->Size().x * 0.5f - posXMargin, 0.f);
  frameRectTrans->SetWorldPosition({std::clamp(top.x, middle - limit, middle + limit), top.y, 0});
}

Task<> TextAlert::ShowAsync(std::string message, Ref<Object> target) {
  StopRoutines();                            // a fade that still runs
  frameRectTrans->SetActive(true);
  Fade(0);
  warningText->SetText(message);
  // The new text stands unseen for a frame before PlaceOver reads the frame's size.
  co_await NextFrame();
  PlaceOver(*target);
  frameRectTrans->MoveLast();
  Fade(1);
  co_await Delay(std::floor(showTime * 1000) / 1000);
  // The fade runs on as a routine of this component after the task has ended. Dropping showing
  // does not stop it, which is why the next ShowAsync begins with StopRoutines.
  CanvasRendererExtension::FadeAlphaEach(renders, {1, 0, fadeDuration, *this});
}

DEFINE_COMPONENT(ClearMessageSimpleView)
DEFINE_COMPONENT(ClearMessage)
DEFINE_COMPONENT(TextAlert)
