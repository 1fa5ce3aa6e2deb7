/*
 * Shows the points, the place and the next reward, the last of these while the event is open; a
 * total or rank of 0 leaves its text untouched.
 */
#include "NextRewardPanel.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"

Task<> NextReward::InitializeAsync(ovo::Event::EventTopEventModel event) {
  if (event.TotalPoint > 0) RichTextExtension::SetText(*totalPointText, event.TotalPoint, {.hasComma = true});
  if (event.Rank > 0) RichTextExtension::SetText(*totalPointRankText, event.Rank);
  auto next = event.IsOpening ? event.NextReward : std::nullopt;
  // Switched before the icon is awaited, so the panel already has its final shape while that
  // loads.
  for (auto part : {&rewardIcon->Host(), &rewardName->Host(), nextRewardPoint.Get()}) part->SetActive(next.has_value());
  // Goes by the event's own value, not by `next`, which is also empty once the event has ended.
  getAllReward->SetActive(!event.NextReward);
  getAllReward->Parent()->SetActive(event.IsOpening || !event.NextReward);   // once it has ended there is nothing to look forward to
  if (!next) co_return;
  auto reward = next->EventRewardData.RewardData;
  co_await rewardIcon->SetDataAsync(reward);
  rewardName->SetText(Format("{0} ×{1}", reward.Name(), reward.Num));
  RichTextExtension::SetText(*nextRewardPointText, next->Remain, {.hasComma = true});
}

DEFINE_COMPONENT(NextReward)
