/*
 * Runs small independent widgets: touch effects, a hovering motion, a count badge and images
 * filled from files. Touch effects come from a pool and go back to it when their animation ends or
 * when the whole is hidden. The image widgets load asynchronously, so PaintedSign checks after the
 * wait whether its picture is still the wanted one.
 */
#include "SmallWidgets.h"
#include "engine/scene/ui/Input.h"
#include "foundation/GameUtility.h"
#include "foundation/ImageExtensions.h"
#include "foundation/text/RichTextExtension.h"
#include "storage/LocalPath.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"

// ---- touches

void TouchSwipeEffect::OnCreate() {
  instance = this;
  touchEffectBase->Host().SetActive(false);
  // An effect returns itself to the pool when its alpha motion ends; without that, MaxCount would
  // soon be reached and no more would appear.
  effects.Initialize(*touchEffectBase, {}, {}, [this](auto& effect) { effect.OnFinish = [this, &effect] { effects.Return(effect); }; });
  Host().SetActive(false);
}

void TouchSwipeEffect::Show() {
  Host().SetActive(true);
  Input::SetMultiTouch(false);
}

void TouchSwipeEffect::Hide() {
  Host().SetActive(false);
  Input::SetMultiTouch(true);
  // Effects cut off by hiding may not reach their OnFinish, so they are taken back here.
  effects.ReturnAll();
}

void TouchSwipeEffect::OnUpdate() {
  if (!Input::IsPointerHeld()) return;
  auto at = GameUtility::ConvertScreenPosToWorldPos(Input::PointerPixel());
  at.z = 10;
  swipeEffect->SetWorldPosition(at);
  if (!Input::PointerWentDown()) {
    // The trail starts a frame after the touch at the earliest, when the object is already at the
    // finger, and it does not start while time stands still.
    if (Time::Scale() > 0) trailRenderer->emitting = true;
    return;
  }
  trailRenderer->emitting = false;           // no line from where the last touch ended
  if (effects.Used().size() < MaxCount) effects.Get(&Host()).Host().SetWorldPosition(at);
}

// ---- others

void Hoverer::StartHover() {
  // Remembered only once, so a later start floats around the first place and not around wherever
  // the last hover stopped.
  if (!defaultPos) defaultPos = Vec2(Host().LocalPosition());
  StartRoutine(HoverAsync());
}

Task<> Hoverer::HoverAsync() {
  for (float t = 0; endTime == 0 || t < endTime; t += Time::Delta()) {
    // With a range of (0, 10) and a cycleTime of 1 it is 10 up at 0.25 s, back at 0.5 s and 10
    // down at 0.75 s. cycleTime must not be 0.
    Host().SetLocalPosition(Vec3(*defaultPos + range * std::sin(2 * pi * t / cycleTime)));
    co_await FrameWait(Phase::Routines, {});
  }
  // Not reached when endTime is 0.
  if (OnFinish) OnFinish();
}

void NotifyIcon::Draw(int count) {
  Host().SetActive(count != 0);
  if (count == 0) return;
  RichTextExtension::SetText(*countText, static_cast<int64_t>(count));
  Forget(FitAsync());
}

Task<> NotifyIcon::FitAsync() {
  co_await NextFrame();
  // The width is read a frame after the text was set. A count 18 wide with a padding of 12 makes
  // the badge 30 wide; its height stays.
  layoutElement->Set(layoutElement->preferred, {countTransform->Size().x + paddingWidth, layoutElement->preferred.y});
}

Task<> ImageReplacer::ReplaceAsync() {
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(fileName);
  Get<Image>()->SetSprite(Texture2DExtension::ToSprite(std::move(texture), {}, border));
}

Task<> ImageReplacer::ReplaceAllAsync(Ref<Component> component) {
  std::vector<Task<>> loading;
  for (auto replacer : component->GetAllBelow<ImageReplacer>(InactiveToo)) loading.push_back(replacer->ReplaceAsync());
  co_await WhenAll(std::move(loading));
}

std::string LittleIdolPicture(size_t characterId, std::string_view pose) {
  constexpr size_t idols = 12;
  // Wraps into 1 to 12: 12 stays 12, 13 becomes 1, and 0 becomes 12. Adding 11 instead of
  // subtracting 1 keeps the unsigned number from going below zero.
  return Format("character_sd_{0:D2}_{1}.png", (characterId + idols - 1) % idols + 1, pose);
}

void PaintedSign::SetPicture(std::string name) {
  // The exchange yields the old name, which is compared with the new one. Before OnStart the name
  // is only stored, and ShowAsync picks it up then.
  if (std::exchange(picture, std::move(name)) != picture && isShown) Forget(ShowAsync());
}

Task<> PaintedSign::ShowAsync() {
  isShown = true;
  // A copy, because SetPicture may change the name during the load; the late result is then
  // dropped and the newer call does the showing.
  auto wanted = picture;
  using OvoSystem::Resource::LocalPath;
  bool isThere =
    LocalPath::IsInitialized() && ResourceManager::Instance().FileExists(Orrery::Crypt::Manager::ConvertToNewEncFileName(wanted));
  if (!isThere) {                              // an ornament is not worth a download of its own
    Get<RawImage>()->SetEnabled(false);        // nor does whoever was here before stand in for it
    co_return;
  }
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(wanted, {.useDummy = false});
  if (!texture || wanted != picture) co_return;
  Get<RawImage>()->SetTexture(texture);
  Get<RawImage>()->SetEnabled(true);
  if (instead) instead->SetEnabled(false);
  if (together) together->SetActive(true);
}

DEFINE_COMPONENT(TouchSwipeEffect)
DEFINE_COMPONENT(TouchEffectAnimation)
DEFINE_COMPONENT(Hoverer)
DEFINE_COMPONENT(NotifyIcon)
DEFINE_COMPONENT(ImageReplacer)
DEFINE_COMPONENT(PaintedSign)
DEFINE_COMPONENT(RaycastDetector)
DEFINE_COMPONENT(GraphicIgnoreRaycast)
