#include "RewardPhase.h"
#include "foundation/Sounds.h"
#include "foundation/text/Format.h"
#include "player/LevelUp.h"
#include "ui/widgets/AnimationUtility.h"

// ---- the level

void ResultUserLevelGauge::Initialize(const LiveResultUserStatusModel& newStatus) {
  status = newStatus;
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
void ResultUserLevelGauge::SetRate(float rate) { gaugeMask->SetWidth(nextLvGauge->Size().x * std::clamp(rate, 0.f, 1.f) * (rate >= 1 ? 1 : 0.98f)); }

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
    PlaySE(CueName::GaugeUp);
    int maxLevel = UserLevelMaster::GetMaxLevel();
    int64_t start = status.PrevLevel >= maxLevel ? status.PrevSubExp : status.PrevExp;
    auto row = [maxLevel](int level) { return UserLevelMaster::GetByPK(std::min(level, maxLevel)); };
    try {
      co_await ovo::Component::Animation::AnimationUtility::PlayLevelGaugeAnimation(earnedExp, static_cast<int>(status.PrevLevel), static_cast<int>(start), row,
        [this](auto& progress) { SetRate(progress.Rate); }, [this](int level) { PlayLevelUpEcho(level); }, GaugeDuration, token, maxLevel);
    } catch (const Canceled&) {}                // the player has tapped: the end is shown
  }
  SetAfterStatus();
}

// ---- the screen

Task<> LiveResultRewardPhasePresenter::InitializeAsync(LiveResultModel& newModel) {
  model = &newModel;
  auto& reward = *model->Result().reward;
  std::vector<RewardData> together;             // equal ones in one picture
  for (auto* list : {&reward.scoreRewardList, &reward.comboRewardList, &reward.clearRewardList}) for (auto& item : *list) {
    RewardData data(item);
    auto same = std::ranges::find_if(together, [&](auto& other) { return other.Type == data.Type && other.Id == data.Id; });
    if (same == together.end()) together.push_back(data);
    else same->Num += data.Num;
  }
  for (auto& data : together) {
    auto place = Object::Create("Reward", rewards.Get());
    place->SetSizeDelta({104, 104});
    auto icon = Layouts::Create<RewardIconWithAmount>("Reward/IconWithAmount", place);
    icon->SetData(data, true);
    icons.push_back(&icon->Host());           // its place stays: a row would arrange it by its momentary scale
  }
  noRewards->SetActive(icons.empty());
  return {};
}

void LiveResultRewardPhasePresenter::Reset() {
  levelGauge->Initialize(model->UserStatusModel);
  for (auto* text : {&exp, &money, &friendPoint}) (*text)->SetText("0");
  for (auto& icon : icons) icon->SetActive(false);
}

Task<> LiveResultRewardPhasePresenter::ShowAsync() {
  auto& reward = *model->Result().reward;
  Appear(*frame, 0.9f);
  co_await Wait(0.3f);
  co_await CountUp(exp, 0, reward.earnedExp, 0.3f);
  co_await levelGauge->StartLevelAndGaugeAnimationAsync(reward.earnedExp, Token());
  PlaySE(SE::ScoutGetMoney);
  co_await CountUp(money, 0, reward.earnedMoney, 0.35f);
  co_await CountUp(friendPoint, 0, reward.earnedFriendPoint, 0.2f);
  for (auto& icon : icons) {
    Appear(*icon, 1.6f);
    co_await Wait(0.1f);
  }
}

Task<> LiveResultRewardPhasePresenter::UnskippedShowAsync() {
  auto& status = model->UserStatusModel;
  if (!status.LevelUpInfoModel || std::exchange(wasLevelUpShown, true)) co_return;
  auto& after = status.AfterUserStatus;
  if (after) co_await LevelUpUseCase::ShowPopupAsync(*status.LevelUpInfoModel, {.Level = after->level, .Charisma = after->charisma, .MaxCharisma = after->maxCharisma, .FriendCount = after->maxFriendNum});
}

DEFINE_COMPONENT(ResultUserLevelGauge)
DEFINE_COMPONENT(LiveResultRewardPhasePresenter)
