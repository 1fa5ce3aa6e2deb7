#include "RewardPhase.h"
#include "device/sound/SoundManager.h"
#include "player/LevelUp.h"
#include "ui/widgets/AnimationUtility.h"

// ---- the level

void ResultUserLevelGauge::Initialize(const LiveResultUserStatusModel& newStatus) {
  status = newStatus;
  levelEchoCompleted = false;
  levelEcho->Host().SetActive(false);
  SetLevelAndGauge(status.PrevLevel, status.PrevExp, status.PrevSubExp);
}
void ResultUserLevelGauge::SetAfterStatus() {
  if (auto& after = status.AfterUserStatus) SetLevelAndGauge(after->level, after->exp, after->subExp);
}

void ResultUserLevelGauge::SetLevelAndGauge(int64_t level, int64_t exp, int64_t subExp) {
  levelText->SetText(std::to_string(level));
  bool isMax = UserLevelMaster::IsMax(level);
  remainingNextLevel->Host().Parent()->SetActive(!isMax);
  if (!isMax) remainingNextLevel->SetText(std::to_string(UserLevelMaster::CalculateNextExp(level, exp)));
  SetRate(UserLevelMaster::GetRateForNextLevel(level, exp, subExp));
}
// Only a full level looks full.
void ResultUserLevelGauge::SetRate(float rate) {
  gaugeMask->SetWidth(nextLvGauge->Size().x * std::clamp(rate, 0.f, 1.f) * (rate >= 1 ? 1 : 0.98f));
}

void ResultUserLevelGauge::PlayLevelUpEcho(int64_t newLevel) {
  PlaySE(CueName::GaugeMax);
  levelText->SetText(std::to_string(newLevel));
  levelEcho->SetText(std::to_string(newLevel));
  levelEcho->Host().SetActive(true);
  levelEcho->Host().SetScale(1);
  levelEcho->SetAlpha(0.8f);
  Tween::Scale(levelEcho->Host(), 2.2f, 0.5f);
  Tween::Alpha(*levelEcho, 0, 0.5f);
}

Task<> ResultUserLevelGauge::StartLevelAndGaugeAnimationAsync(int32_t earnedExp, CancelToken token) {
  if (earnedExp > 0 && !token.IsCanceled()) {
    SoundManager::Instance().PlaySE(CueName::GaugeUp, false, 0.2f);
    int maxLevel = UserLevelMaster::GetMaxLevel();
    int64_t start = status.PrevLevel >= maxLevel ? status.PrevSubExp : status.PrevExp;
    auto row = [maxLevel](int level) { return UserLevelMaster::GetByPK(std::min(level, maxLevel)); };
    auto show = [this, row](auto& progress) {
      SetRate(progress.Rate);
      if (auto next = row(progress.Level + 1))
        remainingNextLevel->SetText(std::to_string(std::lround(static_cast<float>(next->NecessaryExp) * (1 - progress.Rate))));
    };
    try {
      co_await ovo::Component::Animation::AnimationUtility::PlayLevelGaugeAnimation(
        earnedExp, static_cast<int>(std::min<int64_t>(status.PrevLevel, maxLevel)), static_cast<int>(start), row, show,
        [this](int level) { PlayLevelUpEcho(level); }, GaugeDuration, token, maxLevel);
      levelEchoCompleted = true;
    } catch (const Canceled&) {}                // the player has tapped: the end is shown
  }
  SetAfterStatus();
  PlayLevelEchoIfNeeded();
}

void ResultUserLevelGauge::PlayLevelEchoIfNeeded() {
  if (!std::exchange(levelEchoCompleted, true) && status.AfterUserStatus && status.AfterUserStatus->level > status.PrevLevel)
    PlayLevelUpEcho(status.AfterUserStatus->level);
}

Task<> ResultUserLevelGauge::PlayLevelUpAnimationIfNeed() {
  auto& after = status.AfterUserStatus;
  if (!status.LevelUpInfoModel || !after || std::exchange(levelUpAnimationCompleted, true)) co_return;
  co_await LevelUpUseCase::ShowPopupAsync(*status.LevelUpInfoModel,
    {.Level = after->level, .Charisma = after->charisma, .MaxCharisma = after->maxCharisma, .FriendCount = after->maxFriendNum});
}

// ---- the screen

Task<> LiveResultRewardPhasePresenter::InitializeAsync(LiveResultModel& newModel) {
  co_await LiveResultPhasePresenterBase::InitializeAsync(newModel);
  MakeIcons();
  InitializeView();
}

void LiveResultRewardPhasePresenter::MakeIcons() {
  auto& reward = *model->Result().reward;
  std::vector<RewardData> all;
  for (auto* list : {&reward.scoreRewardList, &reward.comboRewardList, &reward.clearRewardList})
    for (auto& item : *list) all.emplace_back(item);
  for (auto& data : MergeRewards(all))
    icons.emplace_back(Layouts::Create<LiveResultRewardIcon>("LiveResult/Reward", rewards.Get()))->icon->SetData(data, true);
  noRewards->SetActive(icons.empty());
}

void LiveResultRewardPhasePresenter::InitializeView() {
  levelGauge->Initialize(model->UserStatusModel);
  for (auto* text : {&exp, &money, &friendPoint}) (*text)->SetText("0");
  for (auto& icon : icons) {
    icon->tween->Initialize();
    icon->tween->Host().SetActive(false);
  }
}

Task<> LiveResultRewardPhasePresenter::ShowAsync() {
  auto& reward = *model->Result().reward;
  commonFrontView->SetActiveBoost(true);
  SetActiveView(true);
  co_await ResultParts::PlayInAsync(frameTween, source);
  co_await WhenAll(
    ResultParts::CountUpAsync(exp, 0, reward.earnedExp, source), levelGauge->StartLevelAndGaugeAnimationAsync(reward.earnedExp, source));
  if (!source.IsCanceled()) PlaySE(SE::ScoutGetMoney);
  co_await WhenAll(ResultParts::CountUpAsync(money, 0, reward.earnedMoney, source),
    ResultParts::CountUpAsync(friendPoint, 0, reward.earnedFriendPoint, source));
  for (auto& icon : std::vector(icons)) co_await ResultParts::PlayInAsync(icon->tween, source);
}

Task<> LiveResultRewardPhasePresenter::UnskippedShowAsync() { return levelGauge->PlayLevelUpAnimationIfNeed(); }

Task<> LiveResultRewardPhasePresenter::HideAsync() {
  co_await LiveResultPhasePresenterBase::HideAsync();
  InitializeView();
}

DEFINE_COMPONENT(ResultUserLevelGauge)
DEFINE_COMPONENT(LiveResultRewardIcon)
DEFINE_COMPONENT(LiveResultRewardPhasePresenter)
