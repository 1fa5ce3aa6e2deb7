#pragma once
// Utilities of the whole app.
#include "Scene.h"
#include "engine/anim/Clip.h"
#include "engine/anim/SpriteAnimation.h"
#include "engine/scene/graphics/Image.h"

namespace GameUtility {

void ClearAllCache();                  // of the player and the shared content; nothing on the disk is lost
void PrepareForNewGame();              // forgets the account as well; the player's options stay
void QuitApplication();
// A downloaded movie over the whole screen, with its controls. Nothing happens when it is not there.
void PlayMovie(const std::string& fileName);

// ---- routines: started with StartRoutine they end with their component
Task<> WaitFrame(std::function<void()> callback, int frames);
Task<> WaitSeconds(std::function<void()> callback, float seconds);
template<class T, class F> Task<> WaitTask(Task<T> task, F callback) {
  if constexpr (std::is_void_v<T>) {
    co_await task;
    callback();
  } else callback(co_await task);
}
// The remaining seconds of the game's clock, five times a second; then onFinished.
Task<> UpdateTimer(
  int64_t limitTime, std::function<void(int64_t)> onUpdate, std::function<void()> onFinished = {}, ClockOptions clock = {});
// From 0 to 1, slowing down.
Task<> Easing(float time, std::function<void(float)> onUpdate, std::function<void()> onFinish = {});
Task<bool> EasingAsync(float time, std::function<void(float)> onUpdate, CancelToken token = {});     // true when it was cancelled
Task<> UpdateRoutine(float time, std::function<void(float elapsed)> onUpdate, std::function<void()> onFinish = {});
Task<> CombineRoutine(std::vector<std::function<Task<>()>> routines);

// ---- turning a card over: it folds, changes its face at onSwitch and opens again
Task<> RotateTransformAsync(
  Ref<Object> transform, bool isXFlip, float duration, std::function<void()> onSwitch = {}, CancelToken token = {});
Task<> FlipImage(Ref<RawImage> image, TextureRef texture, bool isXFlip, std::function<void()> callback = {});

// ---- chance
int WeightRandomPickup(const std::vector<int>& weights);      // the index of the chosen one
bool DrawLots(float rate);

// ---- places and colours
Vec3 ConvertScreenPosToWorldPos(Vec2 screenPos);              // on the plane of the screens
Color GetColor(std::string_view hexColor);                    // all clear when it is none
void ChangeColorRecursive(Object& object, float rate);        // below 1: darker
int RepeatValue(int value, int max);                          // wrapped into 0 … max - 1
template<class T> std::vector<T> GetEnumValues() {
  std::set<T> values;
  for (auto& item : EnumOf<T>().Items()) values.insert(static_cast<T>(item.value));
  return {values.begin(), values.end()};
}

// ---- animations made of pictures
void SetAnimationSpeed(ClipPlayer& animation, const std::function<float(float)>& getSpeed);
void SimpleReplay(SpriteAnimation& sprite);
void Replay(SpriteAnimation& sprite, std::function<void()> onPlay = {});      // not seen before its first frame is ready

// Downloads over the present scene; ends when the panel is closed, with the music of before.
Task<> ShowDownloadSubSceneAsync(SceneParameter loadParameter, std::function<void()> onSceneUnloaded = {});
// The middle of the screen, as large as the canvas there.
Task<TextureRef> CaptureScreenAsync();

}

// The panel of ShowDownloadSubSceneAsync.
struct IDownloadPanel {
  virtual ~IDownloadPanel() = default;
  virtual Task<> DownloadAsync() = 0;
};
