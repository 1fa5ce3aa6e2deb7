/*
 * Draws the track of an event's point rewards and plays the gain from one total to another.
 * Initialize builds the list and both gauge values and shows the state before the gain;
 * PlayAnimation then runs Show from 0 to 1, which moves the bar, counts the numbers and achieves
 * the rewards it passes. Manager and list work on shared reward data, so a state must be changed
 * before a node is updated. The panel on the event's top uses the same list without a gain.
 */
#include "PointTrack.h"
#include "device/sound/SoundManager.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/RichTextExtension.h"
#include "ui/widgets/AnimationUtility.h"

namespace ovo::Event {

static std::string BorderText(const EventRewardData& reward) {
  return MessageManager::GetMessage(MessageID::EventPointRewardPt, FormatNumber(reward.Border, "#,0"));
}

// ---- a reward

void EventPointRewardScrollListNode::UpdateData() {
  auto item = Data<EventPointRewardListData>();
  if (!item) return;
  icon->SetData(item->Reward.RewardData);
  borderPointText->SetText(hasUnit ? BorderText(item->Reward) : FormatNumber(item->Reward.Border, "#,0"));
  achievedMark->SetActive(item->IsAchieved());
  // A marked reward loses its marker once achieved, and the achieved mark takes over.
  markedObject->SetActive(item->Reward.IsMarked && !item->IsAchieved());
}

// Starts at one and a half times the size and springs back to it: 1 jumps to 1.5 and returns to 1
// in 0.4 seconds.
void EventPointRewardScrollListNode::PlayAchieveAnimation() {
  for (auto part : {&icon->Host(), achievedMark.Get()}) {
    auto size = part->Scale().x;
    part->SetScale(size * 1.5f);
    Tween::Scale(*part, size, 0.4f).SetEase(Ease::OutBack);
  }
}

// ---- all of them

void EventPointRewardListManager::OnStart() {
  // The index is read at the click, so this one subscription holds after Initialize has run again.
  markedRewardButton->Clicked().Subscribe(*this, [this] {
    if (markedIndex)
      Forget(
        eventPointRewardScrollList->ScrollTo(static_cast<int>(*markedIndex), 1, Ease::OutQuart, ovo::ScrollList::AlignmentType::Center));
  });
}

void EventPointRewardListManager::Initialize(OpenEventType type, int64_t beforeTotalPoint, int64_t afterTotalPoint) {
  rewards.clear();
  std::vector<int64_t> borders;
  for (auto& reward : EventPointRewardMaster::GetAllRewards(type)) {
    borders.push_back(reward.Border);
    // Judged by the total before the gain, so that rewards earned by it are still open for the
    // animation to achieve.
    rewards.push_back(std::make_shared<EventPointRewardListData>(reward, beforeTotalPoint));
  }
  Host().SetActive(!rewards.empty());           // some events give nothing for points
  before = GaugeValueModelCalculator::Create(borders, beforeTotalPoint);
  after = GaugeValueModelCalculator::Create(borders, afterTotalPoint);
  gaugeObject->SetActive(rewards.size() >= GaugeMinNum);
  gaugeObject->SetWidth(gaugeUnitSize * static_cast<float>(rewards.size()));
  // Begins at the last reward reached: a progress of 4.6 gives index 3, the fourth one. Below 2 it
  // is held at 0.
  eventPointRewardScrollList->MakeList(rewards, std::max(static_cast<int>(before.Progress) - 1, 0));
  ShowMarkedReward(beforeTotalPoint);
  // Comes last, because it uses the gauges, the list and the marked index set above.
  Show(0);
}

// The next one; the last when all have been reached.
void EventPointRewardListManager::ShowMarkedReward(int64_t totalPoint) {
  markedIndex.reset();
  for (size_t i = 0; i < rewards.size(); ++i)
    if (auto& reward = rewards[i]->Reward; reward.IsMarked) {
      // Overwritten until a border lies above the total, which leaves the last marked one when
      // none does. With marks at 100, 500 and 900, a total of 300 picks 500 and a total of 1000
      // picks 900.
      markedIndex = i;
      if (reward.Border > totalPoint) break;
    }
  markedReward->SetActive(markedIndex.has_value());
  if (!markedIndex) return;
  auto& marked = *rewards[*markedIndex];
  markedRewardIcon->SetData(marked.Reward.RewardData);
  markedRewardEventPointText->SetText(BorderText(marked.Reward));
  markedRewardAchieved->SetActive(marked.IsAchieved());
}

void EventPointRewardListManager::Show(float ratio) {
  // Worked out in double, as a float would lose digits of large totals.
  auto between = [ratio](int64_t from, int64_t to) { return from + std::llround(static_cast<double>(to - from) * ratio); };
  // The bar moves evenly in rewards, not in points. With borders 100 and 300 and a gain from 50 to
  // 200, progress goes from 0.5 to 1.5: halfway the bar stands at the first reward while the text
  // says 125.
  auto progress = before.Progress + (after.Progress - before.Progress) * ratio;
  gaugeBar->SetWidth(gaugeUnitSize * progress);
  // Reward i is reached at a progress of i + 1. Those already achieved are skipped, so the effect
  // isn't repeated on later steps.
  for (size_t i = 0; i < rewards.size() && static_cast<float>(i + 1) <= progress; ++i)
    if (!rewards[i]->IsAchieved()) Achieve(i);
  if (totalEventPoint) RichTextExtension::SetText(*totalEventPoint, between(before.Amount, after.Amount), {.hasComma = true});
  if (nextRewardEventPointText) {
    // Both ends are needed to count between them. If the gain reaches the last border, the dashes
    // stand from the first step.
    if (before.Remain && after.Remain)
      RichTextExtension::SetText(*nextRewardEventPointText, between(*before.Remain, *after.Remain), {.hasComma = true});
    else nextRewardEventPointText->SetText("--------");
  }
  // Read after the loop above, which may just have achieved the last reward.
  completeObject->SetActive(!rewards.empty() && rewards.back()->IsAchieved());
}

void EventPointRewardListManager::Achieve(size_t index) {
  rewards[index]->State = EventPointRewardListData::AchievedState::AchievedNow;
  if (markedIndex == index) markedRewardAchieved->SetActive(true);
  // A reward without a node in the list changes its state silently, with neither animation nor
  // sound.
  for (auto node : eventPointRewardScrollList->NodeList())
    if (node->DataId == static_cast<int>(index)) {
      node->UpdateData();
      node->Get<EventPointRewardScrollListNode>()->PlayAchieveAnimation();
      PlaySE(CueName::GaugeMax);
    }
}

Task<> EventPointRewardListManager::PlayAnimation(CancelToken token) {
  if (rewards.empty()) co_return;
  auto gain = after.Progress - before.Progress;
  // Remembered before anything moves, so the closing sound is kept for a track completed by this
  // very gain.
  bool wasComplete = rewards.back()->IsAchieved();
  // Time grows with the rewards passed: a gain of 0.3 takes the minimum, 2.5 takes two and a half
  // times that. An already canceled token goes straight to the end.
  auto duration = token.IsCanceled() ? 0 : MinAnimationDuration * std::max(gain, 1.f);
  // Scrolls when at least three more rewards are reached, for as long as the bar moves. From 1.4
  // to 4.2 it goes to index 3, the last one reached.
  if (auto reached = static_cast<int>(after.Progress); reached > static_cast<int>(before.Progress) + 2)
    Forget(eventPointRewardScrollList->ScrollTo(reached - 1, duration, Ease::Linear, ovo::ScrollList::AlignmentType::Center));
  if (gain > 0 && duration > 0) PlaySE(CueName::GaugeUp);
  try {
    co_await ovo::Component::Animation::AnimationUtility::PlayEase(
      EasingType::Linear, [this](float ratio) { Show(ratio); }, duration, token);
  } catch (const Canceled&) {}                  // the player has tapped: the end is shown
  // Achieves whatever a canceled animation hadn't passed yet and sets the exact final numbers.
  Show(1);
  if (!wasComplete && rewards.back()->IsAchieved()) PlaySE(SE::LoginBonusComplete);
}

std::vector<RewardData> EventPointRewardListManager::GetRewards() const {
  std::vector<RewardData> reached;
  // The lower end is excluded and the upper included: from 100 to 300, a border of 100 was earned
  // earlier and 300 is new. It compares totals, so it doesn't depend on the animation having run.
  for (auto& reward : rewards)
    if (reward->Reward.Border > before.Amount && reward->Reward.Border <= after.Amount) reached.push_back(reward->Reward.RewardData);
  return reached;
}

void EventTopRewardPanel::Initialize(OpenEventType type, int64_t eventTotalPoint) {
  // The same total twice means no gain, so the state shown by Initialize is already final.
  rewardListManager->Initialize(type, eventTotalPoint, eventTotalPoint);
  auto marked = EventPointRewardMaster::GetNextMarkedReward(type, eventTotalPoint);
  // Counts to the next marked reward, not simply the next one; 0 is passed when no marked one is
  // left.
  RichTextExtension::SetValueOrHyphen(*remaining, marked ? marked->Remain : 0, {.hasComma = true});
  RichTextExtension::SetValueOrHyphen(*totalPoint, eventTotalPoint, {.hasComma = true});
}

}

DEFINE_COMPONENT(ovo::Event::EventPointRewardScrollListNode)
DEFINE_COMPONENT(ovo::Event::EventPointRewardListManager)
DEFINE_COMPONENT(ovo::Event::EventTopRewardPanel)
