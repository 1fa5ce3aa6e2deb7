/*
 * Gathers helpers that screens share: resetting the game's state, routines that call back over
 * several frames, card turning, weighted draws, colours, picture animations and a download panel
 * over the present scene. The routines are coroutines that take callbacks, and several of the
 * later helpers are built on the earlier ones. What belongs to other folders, such as music,
 * movies and caches, is reached through Hooks.
 */
#include "GameUtility.h"
#include "SceneManager.h"
#include "Hooks.h"
#include "Sounds.h"
#include "Utility.h"
#include "engine/anim/Tween.h"
#include "engine/core/Random.h"
#include "engine/scene/ui/Input.h"

namespace GameUtility {

void ClearAllCache() {
  // The map is sorted by its key, so the caches are cleared in the order in which GameCache lists
  // them.
  for (auto& [cache, clear] : Hooks::clearCache) clear();
}

void PrepareForNewGame() {
  Hooks::forgetAccount();
  ClearAllCache();
}

void QuitApplication() {
  App::SetPaused(true);                          // as when the window is closed: what is left to say is said by reminders
  App::Quit();
}
void PlayMovie(const std::string& fileName) { Forget(Hooks::playMovieWithBar(fileName)); }

// ---- routines

Task<> WaitFrame(std::function<void()> callback, int frames) {
  for (; frames > 0; --frames) co_await FrameWait(Phase::Routines, {});
  callback();
}

Task<> WaitSeconds(std::function<void()> callback, float seconds) {
  co_await Delay(seconds, {}, Phase::Routines);
  callback();
}

Task<> UpdateTimer(int64_t limitTime, std::function<void(int64_t)> onUpdate, std::function<void()> onFinished, ClockOptions clock) {
  using Orrery::Common::Utility::GetUnixTime;
  int64_t start = GetUnixTime(clock);
  // Counted from the clock and not from the waits, so late frames add no drift: limit 10, started
  // at 100, now 103 gives 7. Zero is still reported; onFinished comes once the value is below it,
  // or at once for a negative limit.
  for (int64_t remaining = limitTime; remaining >= 0; remaining = limitTime + start - GetUnixTime(clock)) {
    onUpdate(remaining);
    co_await Delay(0.2, {}, Phase::Routines);
  }
  if (onFinished) onFinished();
}

// Fast first, then slower: half of the time gives 0.75 of the way.
static float EaseOut(float part) { return 1 - (1 - part) * (1 - part); }

Task<> Easing(float time, std::function<void(float)> onUpdate, std::function<void()> onFinish) {
  for (float t = 0; t < time; t += Time::Delta()) {
    onUpdate(EaseOut(t / time));
    co_await FrameWait(Phase::Routines, {});
  }
  // The loop stops short of 1, so the end value is given here. With a time of zero this is the
  // only update.
  onUpdate(1);
  if (onFinish) onFinish();
}

Task<bool> EasingAsync(float time, std::function<void(float)> onUpdate, CancelToken token) {
  for (float t = 0; t < time; t += Time::Delta()) {
    onUpdate(EaseOut(t / time));
    try {
      co_await NextFrame(token);
    } catch (const Canceled&) { co_return true; }
  }
  onUpdate(1);
  co_return false;
}

Task<> UpdateRoutine(float time, std::function<void(float)> onUpdate, std::function<void()> onFinish) {
  for (float elapsed = 0; elapsed < time;) {
    // Passes seconds, not a part of 1. The last step may go beyond the time, and the call after
    // the loop brings it back to exactly that.
    onUpdate(elapsed += Time::Delta());
    co_await EndOfFrame();
  }
  onUpdate(time);
  if (onFinish) onFinish();
}

Task<> CombineRoutine(std::vector<std::function<Task<>()>> routines) {
  // Functions and not tasks are taken, so that each routine is started only after the one before
  // it has ended.
  for (auto& routine : routines) co_await routine();
}

// ---- turning over

Task<> RotateTransformAsync(Ref<Object> transform, bool isXFlip, float duration, std::function<void()> onSwitch, CancelToken token) {
  if (!transform) co_return;
  // The picture is squeezed to no height for isXFlip, otherwise to no width, so the change of face
  // can't be seen.
  auto fold = Tween::Scale(*transform, isXFlip ? Vec3(1, 0, 1) : Vec3(0, 1, 1), duration);
  bool canceled = false;
  try {
    co_await WaitUntil([fold] { return !fold.IsPlaying(); }, token);
  } catch (const Canceled&) { canceled = true; }
  if (!canceled && onSwitch) onSwitch();
  // Cancelling skips only the switch. The fold is still waited for and opened again, so the object
  // doesn't stay flat.
  co_await fold;
  co_await Tween::Scale(*transform, {1, 1, 1}, duration);
}

Task<> FlipImage(Ref<RawImage> image, TextureRef texture, bool isXFlip, std::function<void()> callback) {
  Ref<Object> transform = &image->Host();
  co_await RotateTransformAsync(transform, isXFlip, 0.2f, [=] {
    // The image may have gone while the card was folding.
    if (image) image->SetTexture(texture);
  });
  if (callback) callback();
}

// ---- chance

int WeightRandomPickup(const std::vector<int>& weights) {
  int64_t sum = 0;
  for (int weight : weights) sum += weight;
  if (sum <= 0) throw std::out_of_range("nothing with a weight to pick from");
  auto drawn = Random::Shared().Range(int64_t{0}, sum);
  // Takes each weight off the draw until it falls below zero. With weights 2, 0, 3 a draw of 2
  // goes to 0, 0, then -3, which picks index 2; a weight of 0 is never picked.
  for (size_t i = 0; i < weights.size(); ++i)
    if ((drawn -= weights[i]) < 0) return static_cast<int>(i);
  return static_cast<int>(weights.size()) - 1;
}

bool DrawLots(float rate) { return Random::Shared().Value() < rate; }

// ---- places and colours

Vec3 ConvertScreenPosToWorldPos(Vec2 screenPos) {
  auto camera = SceneManager::Instance().MainCamera();
  return camera ? camera->ToWorld(screenPos) : Vec3(Pointer::ToWorld(screenPos));
}

Color GetColor(std::string_view hexColor) {
  Color color;
  return hexColor.starts_with('#') && Color::FromText(color, hexColor) ? color : Color{0, 0, 0, 0};
}

void ChangeColorRecursive(Object& object, float rate) {
  auto change = [=](auto* part) {
    // Works on the present colour, so repeated calls add up: twice 0.5 leaves a quarter. Alpha is
    // kept.
    Color color = part->GetColor();
    part->SetColor({color.r * rate, color.g * rate, color.b * rate, color.a});
  };
  for (auto graphic : object.GetAllBelow<Graphic>()) change(graphic);
  for (auto effect : object.GetAllBelow<Shadow>()) change(effect);
}

// The added max brings negative values into the range: -1 with max 5 gives -1, then 4. max must
// not be 0.
int RepeatValue(int value, int max) { return (value % max + max) % max; }

// ---- animations made of pictures

void SetAnimationSpeed(ClipPlayer& animation, const std::function<float(float)>& getSpeed) {
  for (int i = 0; i < animation.Count(); ++i) animation.SetSpeed(i, getSpeed(animation.Speed(i)));
}

void SimpleReplay(SpriteAnimation& sprite) {
  sprite.Host().SetActive(true);
  sprite.SetFrame(0);
  sprite.Play();
}

void Replay(SpriteAnimation& sprite, std::function<void()> onPlay) {
  SimpleReplay(sprite);
  // Hidden by SetShown, while the object stays active, until the routine shows it a frame later.
  sprite.SetShown(false);
  sprite.StartRoutine(WaitFrame(
    [&sprite, onPlay = std::move(onPlay)] {
      sprite.SetShown(true);
      if (onPlay) onPlay();
    },
    1));
}

// ---- scenes

Task<> ShowDownloadSubSceneAsync(SceneParameter loadParameter, std::function<void()> onSceneUnloaded) {
  // Remembered before the title music starts, so that closing the panel can bring it back.
  auto music = Hooks::currentBgm();
  TaskSource<> closed;
  auto panel = co_await SceneManager::Instance().LoadSubSceneAsync<IDownloadPanel>(
    SubScene::TemplateLikeDownload, std::move(loadParameter), [=](SubSceneResult) mutable {
      if (onSceneUnloaded) onSceneUnloaded();
      Hooks::playBgm(music);
      closed.Set();
    });
  if (!panel) co_return;
  Hooks::playBgm({std::string(BgmIDExtension::GetBgmName(BgmID::Title))});
  // Not waited for: this task ends with the closing of the panel, not with the download.
  Forget(panel->DownloadAsync());
  co_await closed;
}

Task<TextureRef> CaptureScreenAsync() {
  InputBlock block;
  // The capture is taken once the frame has been drawn.
  co_await EndOfFrame();
  Vec2 pixels = Input::ScreenPixels(), units = ObjectWorld::ScreenSize();
  int width = static_cast<int>(pixels.x), height = static_cast<int>(pixels.y);
  // Limits the cut to 1491 by 852 canvas units, converted to pixels: 1000 pixels across 2982 units
  // leave 500, with 250 cut off on either side. Smaller screens are kept whole.
  int canvasWidth = static_cast<int>(pixels.x * std::min(units.x, 1491.f) / units.x),
      canvasHeight = static_cast<int>(pixels.y * std::min(units.y, 852.f) / units.y);
  auto screen = Drawing::Capture(width, height);
  co_return std::make_shared<Texture>(
    Crop(screen, (width - canvasWidth) / 2, (height - canvasHeight) / 2, canvasWidth, canvasHeight), "screen");
}

}
