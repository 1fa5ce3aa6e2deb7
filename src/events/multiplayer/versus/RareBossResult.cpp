/*
 * Judges a duel of scores and plays it out on two sides, the player's and the boss's. The model
 * settles both results at once. The presenter prepares each side, then has them fade in, count up
 * and show their marks, and waits for both after each step. If the show is cut short, both sides
 * jump to the same final state. Only then does the button appear, and once it is pressed the
 * rewards follow, if there are some.
 */
#include "RareBossResult.h"
#include "engine/anim/Tween.h"
#include "foundation/Sounds.h"
#include "foundation/TaskExtensions.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Event::Vslive {

// ---- who has won

std::pair<WinOrLoseType, WinOrLoseType> RareBossResultModel::judge(int32_t score, int32_t otherScore) {
  using enum WinOrLoseType;
  // The first result belongs to the first score: 1200 against 900 gives Win, Lose, and equal
  // scores give Draw to both.
  if (score == otherScore) return {Draw, Draw};
  return score > otherScore ? std::pair(Win, Lose) : std::pair(Lose, Win);
}

RareBossResultModel::RareBossResultModel(
  const NetworkModel::VsliveFinishRareBossInfoNetworkModel& info, const VsliveFinishMemberModel& player, int32_t playerIndex)
  : Player{player.UserName, player.UnitName, player.StandUpImage(), player.Score},
    Boss{info.bossName, "", info.bossImage, info.score},
    PlayerIndex(playerIndex) {
  std::tie(Player.Result, Boss.Result) = judge(Player.Score, Boss.Score);
  // Stays unset if the answer has no rewards, and the presenter then skips the popup.
  if (info.rewards) RewardDataList.emplace(info.rewards->begin(), info.rewards->end());
}

// ---- a side

Task<> RareBossResultSideView::PreRenderAsync(RareBossResultModel::Side newSide) {
  // Kept because the later steps read the score and the result from it, long after this call.
  side = std::move(newSide);
  fadeTween->ResetAnimation();
  nameText->SetText(side.Name);
  if (unitNameText) unitNameText->SetText(side.UnitName);
  characterImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(side.ImageFileName));
  // Tint, scale, marks and effect go back to neutral here, since a result shown before would have
  // left its own behind.
  characterImage->SetColor(Color::Hex(0xffffff));
  characterImage->Host().SetScale(1);
  RichTextExtension::SetText(*scoreText, int64_t{0});
  for (auto& icon : resultIcons) icon->Parent()->SetActive(false);
  victoryEffect->SetActive(false);
}

Task<> RareBossResultSideView::PlayFadeInAnimation(float delay, CancelToken token) {
  co_await Delay(delay, token);
  co_await fadeTween->PlayFadeAsync(token);
}

// A tap ends each count by itself: one that ended the other, too, would end the show that waits for both.
Task<> RareBossResultSideView::RenderAsync() {
  return RichTextExtension::StartNumberAnimationAsync(scoreText, numberAnimationStep, 0, side.Score, {.hasComma = true, .canSkip = true});
}

void RareBossResultSideView::ShowMark() {
  // Result() counts from zero, so Win (1) takes icon 0 and Draw (3) icon 2. Icons and scales need
  // three entries each, in that order.
  for (size_t i = 0; i < resultIcons.size(); ++i) resultIcons[i]->SetActive(i == Result());
  resultIcons.at(Result())->Parent()->SetActive(true);
  victoryEffect->SetActive(side.Result == WinOrLoseType::Win);
}

Task<> RareBossResultSideView::ShowResultMarkAsync(CancelToken token) {
  ShowMark();
  // Neither this tween nor the tint is awaited; they run beside the fade of the mark, which alone
  // decides when the step ends.
  Tween::Scale(characterImage->Host(), imageScales.at(Result()), 0.4f).SetEase(Ease::OutBack);
  if (side.Result == WinOrLoseType::Lose) Tween::Color(*characterImage, loseMaskColor, 0.4f);
  co_await resultFadeTween->PlayFadeAsync(token);
}

void RareBossResultSideView::RenderImmediately() {
  // Running tweens must go first, or they would overwrite the final scale and colour set below.
  // The scale is tweened on the host and the colour on the image, hence two calls.
  Tween::KillAll(characterImage->Host());
  Tween::KillAll(*characterImage);
  fadeTween->SkipAnimation();
  ShowMark();
  resultFadeTween->SkipAnimation();
  characterImage->Host().SetScale(imageScales.at(Result()));
  characterImage->SetColor(side.Result == WinOrLoseType::Lose ? loseMaskColor : Color::Hex(0xffffff));
  RichTextExtension::SetText(*scoreText, int64_t{side.Score}, {.hasComma = true});
}

// ---- both

void RareBossResultPresenter::PlayResultSe() {
  // Both the normal course and the shortcut come through here; the flag lets only the first of
  // them play the sound.
  if (!std::exchange(isPlayedResultSE, true)) PlaySE(result == WinOrLoseType::Win ? SE::BattleWin : SE::BattleLose);
}

Task<> RareBossResultPresenter::PlayAsync(CancelToken token) {
  co_await WhenAll(player->PlayFadeInAnimation(0, token), boss->PlayFadeInAnimation(delayFadeInSec, token));
  co_await Delay(pauseSec, token);
  co_await WhenAll(player->RenderAsync(), boss->RenderAsync());
  co_await Delay(pauseSec, token);
  PlayResultSe();
  co_await WhenAll(player->ShowResultMarkAsync(token), boss->ShowResultMarkAsync(token));
}

Task<> RareBossResultPresenter::ShowAndWaitAsync(RareBossResultModel model) {
  result = model.Player.Result;
  theme->SetMain(placeColors.at(static_cast<size_t>(model.PlayerIndex) % placeColors.size()));
  // Hidden until the show is over, so that a tap meant to skip it can't press the button as well.
  okButton->Host().SetActive(false);
  Host().SetActive(true);
  co_await player->PreRenderAsync(model.Player);
  co_await boss->PreRenderAsync(model.Boss);
  CancelSource skip;
  co_await TaskExtensions::ToCanForceCompleteByTap(PlayAsync(skip), skip, [this] {
    PlayResultSe();
    player->RenderImmediately();
    boss->RenderImmediately();
  });
  TaskSource<> closed;
  // Subscribed before the button becomes visible, so no press is missed.
  okButton->Clicked().Subscribe(*this, [closed]() mutable { closed.Set(); });
  okButton->Host().SetActive(true);
  co_await closed;
  if (model.RewardDataList)
    co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(*model.RewardDataList,
      std::string(MessageManager::GetRawMessage(MessageID::VsliveRareBossReward)),
      MessageManager::GetMessage(MessageID::VsliveRareBossRewardMessage, model.Boss.Name));
}

}

DEFINE_COMPONENT(ovo::Event::Vslive::RareBossResultSideView)
DEFINE_COMPONENT(ovo::Event::Vslive::RareBossResultPresenter)
