#pragma once
// Clips, timelines and eased values as tasks, and what clips call at their frames.
#include "Easing.h"
#include "engine/anim/Clip.h"
#include "engine/scene/ui/EventList.h"
#include "foundation/Sounds.h"
#include "foundation/TaskQueue.h"

// A row of a table of levels.
struct ILevelMaster {
  int Level = 0;
  int NecessaryExp = 0;                      // from the start of this level's gauge
  int AccumulateExp = 0;                     // from the very beginning
};

namespace ovo::Component::Animation::AnimationUtility {

// From 0 to 1 along the curve, cut off at both ends; the last value always comes.
Task<> PlayEase(EasingType type, std::function<void(float)> onUpdate, float duration, CancelToken token = {});

struct LevelGaugeAnimationProgress {
  int Exp = 0;                               // gained in this level so far
  float Rate = 0;                            // of the gauge
  int Level = 0;
};
struct LevelGauge {
  int earnedExp = 0, startLevel = 0, startExp = 0;
  std::function<std::optional<ILevelMaster>(int level)> masterByLevel;
  std::function<void(const LevelGaugeAnimationProgress&)> onUpdate;
  std::function<void(int level)> onLevelUp;
  float gaugeDuration = 1;                   // of a full gauge
  int maxLevel = 0;
};
Task<> PlayLevelGauge(LevelGauge gauge, CancelToken token = {});

// masterGetterByLevel gives something that points to a row, or none beyond the last level: there the gauge stays.
template<class Getter>
Task<> PlayLevelGaugeAnimation(int earnedExp, int startLevel, int startExp, Getter masterGetterByLevel,
  std::function<void(const LevelGaugeAnimationProgress&)> onUpdate, std::function<void(int)> onLevelUp, float gaugeDuration,
  CancelToken token = {}, int maxLevel = 0) {
  auto master = [masterGetterByLevel](int level) -> std::optional<ILevelMaster> {
    auto row = masterGetterByLevel(level);
    if (!row) return {};
    return ILevelMaster{static_cast<int>(row->Level), static_cast<int>(row->NecessaryExp), static_cast<int>(row->AccumulateExp)};
  };
  return PlayLevelGauge(
    {earnedExp, startLevel, startExp, master, std::move(onUpdate), std::move(onLevelUp), gaugeDuration, maxLevel}, std::move(token));
}

}

namespace AnimationExtension {
inline void Play(ClipPlayer& player, int index) { player.Play(index); }
inline void PlayDefault(ClipPlayer& player) { player.Play(0); }
void RandomPlay(ClipPlayer& player);
Task<> PlayAsync(Ref<ClipPlayer> player, int index = 0, bool canSkip = false);         // a tap shows the end
Task<> PlayReverseAsync(Ref<ClipPlayer> player, int index = 0, bool canSkip = false);
Task<> WaitFinished(Ref<ClipPlayer> player);
}

// What authored clips call.
class AnimationCallback : public Component {
  DECLARE_COMPONENT(AnimationCallback, Component)
  FIELD(enableObjects, std::vector<Ref<Object>>);
  FIELD(disableObjects, std::vector<Ref<Object>>);
  FIELD(seList, std::vector<SE>);            // played in turn
  FIELD(seNameList, std::vector<std::string>);
  RECORD_END
public:
  EventList<> OnTrigger, OnFinish;
  void AddTask(std::function<void()> task) { triggerQueue.Enqueue(std::move(task)); }  // for the triggers, where nobody listens to them

  void Trigger();
  void TriggerAll();
  void Finish() { OnFinish.Invoke(); }
  void Enable();
  void Disable();
  void PlaySE();
  void PlaySEWithName();
  CALLABLE(Trigger)
  CALLABLE(TriggerAll)
  CALLABLE(Finish)
  CALLABLE(Enable)
  CALLABLE(Disable)
  CALLABLE(PlaySE)
  CALLABLE(PlaySEWithName)

private:
  TaskQueue triggerQueue;
  size_t seIndex = 0, seNameIndex = 0;
};

namespace AnimatorExtension {
inline constexpr float AnimationEndTime = 0.8f;
// Whether the animator has shown most of that state, or cannot be seen at all.
bool IsEnd(const StateAnimator* animator, int lastAnimStateHash, int layerIndex = 0);
}

namespace TimelinePlaybackExtensions {
Task<> PlayAsync(Ref<Timeline> timeline);
}
