/*
 * Turns clips, timelines and eased values into tasks that look once a frame whether they are over.
 * The level gauge is a chain of eases, one for each level it passes, and the reversed clip is an
 * ordinary play with its speed turned round. AnimationCallback works the other way: clips call it,
 * and it passes triggers to listeners or, without them, to its queue.
 */
#include "AnimationUtility.h"
#include "engine/core/Random.h"
#include "foundation/Containers.h"
#include "foundation/TaskExtensions.h"

namespace ovo::Component::Animation::AnimationUtility {

Task<> PlayEase(EasingType type, std::function<void(float)> onUpdate, float duration, CancelToken token) {
  for (double start = Time::ScaledSeconds();;) {
    co_await NextFrame(token);
    float t = static_cast<float>(Time::ScaledSeconds() - start);
    // The small margin forgives float rounding. A duration of 0 is over at the first frame, before
    // t / duration is worked out.
    bool over = t >= duration - 1e-5f;
    onUpdate(over ? 1 : std::clamp(EasingTypeExtension::Calculate(type, t / duration), 0.f, 1.f));
    if (over) co_return;
  }
}

// Experience is counted from the very beginning, not from the level. Say a row has NecessaryExp
// 100 and AccumulateExp 300, cur is 250 and 120 remain: the gauge runs from 0.5 to 1 and 70 are
// left. If the next row needs 200, it then runs to 0.35.
Task<> PlayLevelGauge(LevelGauge gauge, CancelToken token) {
  int level = gauge.startLevel;
  int64_t cur = gauge.startExp;
  for (int64_t remaining = gauge.earnedExp; remaining > 0;) {
    auto master = gauge.masterByLevel(level + 1);
    if (!master || master->NecessaryExp <= 0) co_return;          // as high as it goes
    int64_t width = master->NecessaryExp, gaugeMin = master->AccumulateExp - width;
    bool levelUp = cur + remaining >= master->AccumulateExp;
    int64_t end = levelUp ? master->AccumulateExp : cur + remaining;
    // A part of a gauge takes a part of the time: 70 left of 200 gives 0.35 of gaugeDuration, and
    // more than a full gauge still counts as 1.
    float duration = gauge.gaugeDuration * std::min(static_cast<float>(remaining) / static_cast<float>(width), 1.f);
    // The callback may hold locals by reference, since they live in this coroutine's frame while
    // it waits here.
    co_await PlayEase(
      levelUp ? EasingType::Linear : EasingType::OutCubic,
      [&](float value) {
        float exp = ovo::MathUtility::Map(value, 0, 1, static_cast<float>(cur), static_cast<float>(end));
        if (gauge.onUpdate)
          gauge.onUpdate(
            {static_cast<int>(static_cast<int64_t>(exp) - cur), (exp - static_cast<float>(gaugeMin)) / static_cast<float>(width), level});
      },
      duration, token);
    remaining -= end - cur;
    cur = end;
    // Here end was cur + remaining, so nothing remains and the loop ends.
    if (!levelUp) continue;
    ++level;
    if (gauge.onLevelUp) gauge.onLevelUp(level);
    if (level == gauge.maxLevel) cur = 0;
  }
}

}

namespace AnimationExtension {

void RandomPlay(ClipPlayer& player) { player.Play(static_cast<int>(Random::Shared().Range(int64_t{0}, player.Count()))); }

Task<> WaitFinished(Ref<ClipPlayer> player) {
  do co_await NextFrame();
  while (player->IsPlaying());
}

static Task<> Tapped() {
  do co_await NextFrame();
  while (!TaskExtensions::WasTapped());
}

Task<> PlayAsync(Ref<ClipPlayer> player, int index, bool canSkip) {
  player->Play(index);
  // WhenAny gives the index of what ended first, so 1 is the tap. The clip then jumps to its end,
  // which is time 0 when it runs backwards.
  if (!canSkip) co_await WaitFinished(player);
  else if (co_await WhenAny(WaitFinished(player), Tapped()) == 1)
    player->SetTime(index, player->Speed(index) < 0 ? 0 : player->Length(index));
}

Task<> PlayReverseAsync(Ref<ClipPlayer> player, int index, bool canSkip) {
  // Set before PlayAsync, which reads the sign of the speed to find the end for a skip.
  player->SetSpeed(index, -1);
  player->SetTime(index, player->Length(index));
  co_await PlayAsync(player, index, canSkip);
  if (player->IsPlaying()) co_await WaitFinished(player);          // a skipped one shows its end first
  player->SetSpeed(index, 1);
  player->SetTime(index, 0);
}

}

void AnimationCallback::Trigger() {
  if (OnTrigger.IsEmpty()) triggerQueue.Next();
  else OnTrigger.Invoke();
}
void AnimationCallback::TriggerAll() {
  // Listeners are called once and the queue stays as it is; only without them is it emptied.
  if (!OnTrigger.IsEmpty()) return OnTrigger.Invoke();
  while (triggerQueue.Count() > 0) triggerQueue.Next();
}
void AnimationCallback::Enable() {
  for (auto& object : enableObjects) object->SetActive(true);
}
void AnimationCallback::Disable() {
  Host().SetActive(false);
  for (auto& object : disableObjects) object->SetActive(false);
}
void AnimationCallback::PlaySE() {
  ::PlaySE(seList.at(seIndex));
  // Wraps round: three sounds go 0, 1, 2, 0. With an empty list, at() throws before this division.
  seIndex = (seIndex + 1) % seList.size();
}
void AnimationCallback::PlaySEWithName() {
  ::PlaySE(seNameList.at(seNameIndex));
  seNameIndex = (seNameIndex + 1) % seNameList.size();
}

bool AnimatorExtension::IsEnd(const StateAnimator* animator, int lastAnimStateHash, int layerIndex) {
  if (!animator || !animator->Host().IsActive()) return true;
  // Another state is not the end, however far it has run; the awaited one counts from 0.8 on.
  return animator->StateHash(layerIndex) == lastAnimStateHash && animator->StatePart(layerIndex) >= AnimationEndTime;
}

Task<> TimelinePlaybackExtensions::PlayAsync(Ref<Timeline> timeline) {
  timeline->Play();
  do co_await NextFrame();
  while (timeline->IsPlaying());
}

DEFINE_COMPONENT(AnimationCallback)
