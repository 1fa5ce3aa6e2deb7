/*
 * Runs a page's effects and filters in two steps: preparing loads a layout and keeps it hidden
 * beneath the host, playing then shows the one the page names and hides the rest. The loaded
 * object is given the name it was asked for, and by that name later pages find it instead of
 * loading it again. The shake goes on in a task of its own, which the next preparation ends.
 */
#include "Effects.h"
#include "engine/core/Random.h"
#include "storage/resources/BundleManager.h"
#include "ui/widgets/AnimationUtility.h"

namespace ovo::Adv {

Task<> EffectBase::PlayAsync() {
  Host().SetActive(true);
  if (!effectAnimation) co_return;
  effectAnimation->Play();
  if (isBlocking) co_await effectAnimation->WaitEnd();
}

// ---- the shake

Task<> Shake::PlayAsync() {
  // Kept in the member so that the shake goes on after this returns and End can stop it.
  shaking = ShakeAsync();
  co_return;
}

Task<> Shake::ShakeAsync() {
  screenBackground->SetActive(true);
  for (int frame = 0; frame < FrameCount; ++frame) {
    float left = Random::Shared().Range(0.f, MaxShake), up = Random::Shared().Range(0.f, MaxShake);
    // Measured from the rest position each time, so offsets never add up: 5 and 12 give (-5, 12,
    // 0), wherever the last frame was.
    screen->SetLocalPosition({-left, up, 0});
    co_await NextFrame();
  }
  screen->SetLocalPosition({});
  screenBackground->SetActive(false);
}

void Shake::End() {
  // The task goes first, so that no further frame moves the screen once it is put back; the task's
  // own last lines are not reached then.
  shaking = {};
  screen->SetLocalPosition({});
  screenBackground->SetActive(false);
}

// ---- those that are downloaded

Task<> AdvHeightEffect::MoveAsync(float from, float to) {
  if (!image->GetMaterial() || image->GetMaterial()->GetShader().name != shader) image->SetMaterial(std::make_shared<Material>(shader));
  auto material = image->GetMaterial();
  // Set before the object is shown, or a second run would begin with a glimpse of the height where
  // the last one stopped.
  material->SetFloat(HeightPropertyName, from);
  Host().SetActive(true);
  co_await ovo::Component::Animation::AnimationUtility::PlayEase(
    heightEasingType, [=](float part) { material->SetFloat(HeightPropertyName, std::lerp(from, to, part)); }, heightEasingDuration);
}

Task<> AdvSlideEffect::PlayAsync() {
  Host().SetActive(true);
  tweenerPosition->Host().SetActive(true);
  auto slide = tweenerPosition->PlayAnimation();
  if (isBlocking) co_await slide;
}

// ---- one for each page

Ref<EffectBase> Effect::Find(std::string_view name) const {
  auto found = std::ranges::find_if(appearedEffects, [&](auto& effect) { return effect->Host().name == name; });
  return found == appearedEffects.end() ? Ref<EffectBase>() : *found;
}

Task<> Effect::PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) {
  shakeEffect->End();
  if (!page.Effect || page.Effect->Name.empty() || Find(page.Effect->Name)) co_return;
  auto name = page.Effect->Name;
  auto bundle = co_await BundleManager::Instance().LoadSceneObjectAsync(name);
  auto effect = bundle ? bundle.Create<EffectBase>(&Host()) : nullptr;
  if (!effect) co_return LogWarning("there is no effect {}", name);
  effect->Host().name = name;
  // PlayAsync takes an active object for one already running, so a new one has to start inactive.
  effect->Host().SetActive(false);
  appearedEffects.push_back(effect);
}

Task<> Effect::PlayAsync(const AdvPageJsonModel& page) {
  auto current = page.Effect ? Find(page.Effect->Name) : Ref<EffectBase>();
  for (auto& effect : appearedEffects)
    if (effect != current) effect->Host().SetActive(false);
  if (!current) co_return;
  // Switched off here, it counts as new below and starts over; in other modes one still active
  // from the page before just goes on.
  if (page.Effect->SameEffectContinuousPlayMode == static_cast<int32_t>(AdvEffectJsonModel::PlayMode::RePlay))
    current->Host().SetActive(false);
  if (!current->Host().IsActiveSelf()) co_await current->PlayAsync();
}

Task<> Filter::PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) {
  if (!page.Filter || page.Filter->Name.empty() || Host().FindChild(page.Filter->Name)) co_return;
  auto name = page.Filter->Name;
  auto bundle = co_await BundleManager::Instance().LoadSceneObjectAsync(name);
  if (!bundle) co_return LogWarning("there is no filter {}", name);
  auto filter = bundle.Create(&Host());
  filter->name = name;
  filter->SetActive(false);
}

void Filter::Play(const AdvPageJsonModel& page, AdvOption& option) {
  // A page without a filter turns all of them off.
  for (auto filter : Host().Children()) filter->SetActive(page.Filter && filter->name == page.Filter->Name);
}

DEFINE_COMPONENT(EffectBase)
DEFINE_COMPONENT(Shake)
DEFINE_COMPONENT(AdvEffectSwoon)
DEFINE_COMPONENT(AdvEffectWaking)
DEFINE_COMPONENT(AdvSlideEffect)
DEFINE_COMPONENT(Effect)
DEFINE_COMPONENT(Filter)

}
