/*
 * Plays back what a live earned: experience and level, then money and friend points, then three
 * reward lists side by side. The presenter builds the lists once in InitializeAsync and resets the
 * view there and after hiding, so ShowAsync can start again from the same state. The level gauge
 * keeps its own copy of the user status and counts from the earlier level towards the later one.
 * Cancelling source cuts the gauge's animation short, yet it still ends on the later status. The
 * level-up popup belongs to UnskippedShowAsync, apart from that sequence.
 */
#include "RewardPhase.h"
#include "cards/detail/CardDetailPopup.h"
#include "device/sound/SoundManager.h"
#include "foundation/text/NumberExtension.h"
#include "live/view/ChartLook.h"
#include "player/LevelUp.h"
#include "ui/widgets/AnimationUtility.h"

// ---- the level

void ResultUserLevelGauge::Initialize(const LiveResultUserStatusModel& newStatus) {
  status = newStatus;
  levelEchoCompleted = levelUpAnimationCompleted = false;
  levelEcho->Host().SetActive(false);
  SetLevelAndGauge(status.PrevLevel, status.PrevExp, status.PrevSubExp);
}
void ResultUserLevelGauge::SetAfterStatus() {
  if (auto& after = status.AfterUserStatus) SetLevelAndGauge(after->level, after->exp, after->subExp);
}

// At the top level the parent of the remaining experience is hidden as a whole, and
// CalculateNextExp is not asked.
void ResultUserLevelGauge::SetLevelAndGauge(int64_t level, int64_t exp, int64_t subExp) {
  levelText->SetText(std::to_string(level));
  bool isMax = UserLevelMaster::IsMax(level);
  remainingNextLevel->Host().Parent()->SetActive(!isMax);
  if (!isMax) remainingNextLevel->SetText(std::to_string(UserLevelMaster::CalculateNextExp(level, exp)));
  SetRate(UserLevelMaster::GetRateForNextLevel(level, exp, subExp));
}
// Only a full level looks full.
void ResultUserLevelGauge::SetRate(float rate) {
  // With a gauge 200 wide, a rate of 0.5 gives 98, 0.999 gives about 196, and 1 or more gives 200.
  gaugeMask->SetWidth(nextLvGauge->Size().x * std::clamp(rate, 0.f, 1.f) * (rate >= 1 ? 1 : 0.98f));
}

void ResultUserLevelGauge::PlayLevelUpEcho(int64_t newLevel) {
  PlaySE(CueName::GaugeMax);
  levelText->SetText(std::to_string(newLevel));
  levelEcho->SetText(std::to_string(newLevel));
  levelEcho->Host().SetActive(true);
  // Scale and alpha are put back before the tweens, since several levels gained in one live run
  // this again on the same text.
  levelEcho->Host().SetScale(1);
  levelEcho->SetAlpha(0.8f);
  Tween::Scale(levelEcho->Host(), 2.2f, 0.5f);
  Tween::Alpha(*levelEcho, 0, 0.5f);
}

// Ends on the later status, if there is one, in three cases: after the full run, after a cancel
// midway, and at once when nothing was earned or the token is already cancelled.
Task<> ResultUserLevelGauge::StartLevelAndGaugeAnimationAsync(int32_t earnedExp, CancelToken token) {
  if (earnedExp > 0 && !token.IsCanceled()) {
    SoundManager::Instance().PlaySE(CueName::GaugeUp, {.startTime = 0.2f});
    int maxLevel = UserLevelMaster::GetMaxLevel();
    // At the top level progress is counted in sub-experience, so the animation starts from
    // PrevSubExp there.
    int64_t start = status.PrevLevel >= maxLevel ? status.PrevSubExp : status.PrevExp;
    // Levels past the top use the top row: with a maximum of 100, asking for 101 gives row 100.
    auto row = [maxLevel](int level) { return UserLevelMaster::GetByPK(std::min(level, maxLevel)); };
    auto show = [this, row](auto& progress) {
      SetRate(progress.Rate);
      // If the next level needs 400 and the rate is 0.25, 300 is shown as remaining.
      if (auto next = row(progress.Level + 1))
        remainingNextLevel->SetText(std::to_string(std::lround(static_cast<float>(next->NecessaryExp) * (1 - progress.Rate))));
    };
    try {
      co_await ovo::Component::Animation::AnimationUtility::PlayLevelGaugeAnimation(
        earnedExp, static_cast<int>(std::min<int64_t>(status.PrevLevel, maxLevel)), static_cast<int>(start), row, show,
        [this](int level) { PlayLevelUpEcho(level); }, GaugeDuration, token, maxLevel);
      // Reached when the animation has run to its end with its own echoes. After a cancel the flag
      // stays false, and PlayLevelEchoIfNeeded makes up for them with a single echo.
      levelEchoCompleted = true;
    } catch (const Canceled&) {}                // the player has tapped: the end is shown
  }
  SetAfterStatus();
  PlayLevelEchoIfNeeded();
}

void ResultUserLevelGauge::PlayLevelEchoIfNeeded() {
  // The flag is set on the first call even if no level was gained, so further calls stay silent
  // until Initialize.
  if (!std::exchange(levelEchoCompleted, true) && status.AfterUserStatus && status.AfterUserStatus->level > status.PrevLevel)
    PlayLevelUpEcho(status.AfterUserStatus->level);
}

Task<> ResultUserLevelGauge::PlayLevelUpAnimationIfNeed() {
  auto& after = status.AfterUserStatus;
  // The flag is exchanged last, so a call without level-up data does not use up the one popup.
  if (!status.LevelUpInfoModel || !after || std::exchange(levelUpAnimationCompleted, true)) co_return;
  co_await LevelUpUseCase::ShowPopupAsync(*status.LevelUpInfoModel,
    {.Level = after->level, .Charisma = after->charisma, .MaxCharisma = after->maxCharisma, .FriendCount = after->maxFriendNum});
}

// ---- a list

std::vector<Object*> ResultParts::ShowRewards(std::vector<ResultRewardData> rewards, std::string_view cell, Object& content) {
  // false sorts before true, so negating RareFlg brings rare rewards to the front; within both
  // groups Order() rises.
  std::ranges::sort(rewards, {}, [](auto& reward) { return std::pair(!reward.RareFlg, reward.Order()); });
  std::vector<Object*> shown;
  // The callbacks share this list, so an icon made early also sees cards added after it. For a
  // card, an item and a card, the indexes are 0 and 1, and the item gets an empty callback.
  auto cards = std::make_shared<Popup::CardDetailPopup::Cards>();
  for (auto& reward : rewards) {
    auto card = reward.RewardData.CardMaster();
    auto onDetail =
      card ? [cards, index = static_cast<int>(cards->size())] { Popup::CardDetailPopup::Open(*cards, index); } : std::function<void()>();
    if (card) cards->emplace_back(*card);
    shown.push_back(Layouts::Create(cell, &content));
    shown.back()->GetBelow<ResultRewardIcon>(InactiveToo)->SetData(reward, onDetail);
  }
  return shown;
}

// Call once per list: icons are appended to those already held. An empty rank or next hides its
// part of the panel.
void LiveResultRewardListView::Initialize(std::vector<ResultRewardData> rewards, std::string_view rank, Color rankColor, std::string next) {
  rankIcon->Host().SetActive(!rank.empty());
  rankIcon->SetColor(rankColor);
  rankLetter->SetText(rank);
  noElementsMessage->SetActive(rewards.empty());
  nextStep->SetText(next);
  nextStep->Host().Parent()->SetActive(!next.empty());
  arrowObject->SetActive(rewards.size() > LiveResultDefine::RewardListNodeShowMaxCount);
  scroll->SetEnabled(rewards.size() > LiveResultDefine::RewardListNodeShowMaxCount);
  // The rewards are moved away here, so the checks of their number have to stay above.
  for (auto cell : ResultParts::ShowRewards(std::move(rewards), "LiveResult/Reward", *content))
    icons.push_back(cell->GetBelow<FrameTween>(InactiveToo));
  if (icons.size() == 1) content->SetScale(1.2f);             // it has the card for itself
  if (scroll->IsEnabled()) scroll->SetNormalizedPosition({});
}

void LiveResultRewardListView::HideIcons() {
  for (auto& icon : icons) {
    icon->Initialize();
    icon->Host().SetActive(false);
  }
}

Task<> LiveResultRewardListView::PlayAnimationAsync(CancelToken token) {
  co_await ResultParts::PlayInAsync(paper, token);
  // The loop walks a copy, so a change to icons during an await cannot upset it. After a cancel it
  // still passes through the remaining icons, without the sound.
  for (auto& icon : std::vector(icons)) {
    if (!token.IsCanceled()) PlaySE(SE::Flick);
    co_await ResultParts::PlayInAsync(icon, token);
  }
}

// ---- the screen

Task<> LiveResultRewardPhasePresenter::InitializeAsync(LiveResultModel& newModel) {
  // The base goes first, as the lines below read model. MakeLists comes before InitializeView,
  // which hides the icons it has made.
  co_await LiveResultPhasePresenterBase::InitializeAsync(newModel);
  idol->Show(model->Singer(1));
  idol->Feel(IdolFeeling::Laugh);
  MakeLists();
  InitializeView();
}

// What the player may look forward to.
std::string LiveResultRewardPhasePresenter::NextStep(AchieveType type) const {
  if (!model->LiveAchieveModel) return {};
  auto& reached = model->LiveAchieveModel->Of(type);
  auto next = reached.NextItem();
  // Having no next step means two things: with no steps at all the text is empty and its panel
  // hidden, while a list already worked through gets the message of completion.
  if (!next) return reached.ItemModelList.empty() ? "" : "すべて達成ずみ！";
  // With a border of 50 and a best of 42, 8 is left; a best beyond the border gives 0.
  auto rest = NumberExtension::ToCommaString(std::max<int64_t>(next->Border - reached.HighValue, 0));
  auto text = type == AchieveType::Clear ? "あと{0}回のクリアで {1}{2}"
    : type == AchieveType::Combo         ? "あと{0}コンボで {1}{2}"
                                         : "スコアあと{0}で {1}{2}";
  return Format(text, rest, next->RewardData.Name(), NumberExtension::ToAmountString(next->RewardData.Num));
}

void LiveResultRewardPhasePresenter::MakeLists() {
  auto& reward = *model->Result().reward;
  auto& play = model->PlayResult();
  // The cast needs both rank enums to agree in their values. A combo without a rank shows "-",
  // while the clear list passes an empty rank and so has no rank icon.
  auto score = static_cast<AchieveRank>(play.Rank), combo = model->Chart.GetComboRank(play.MaxCombo);
  auto make = [&](LiveResultRewardListView& list, const std::vector<NetworkModel::RewardItem>& items, AchieveType type,
                std::string_view rank, Color color) { list.Initialize(ResultRewardData::ListOf(items), rank, color, NextStep(type)); };
  make(*scoreList, reward.scoreRewardList, AchieveType::Score, NameOf(play.Rank), ChartLook::ColorOf(score));
  make(*comboList, reward.comboRewardList, AchieveType::Combo, combo == AchieveRank::None ? "-" : NameOf(combo), ChartLook::ColorOf(combo));
  make(*clearList, reward.clearRewardList, AchieveType::Clear, "", {});
}

void LiveResultRewardPhasePresenter::InitializeView() {
  levelGauge->Initialize(model->UserStatusModel);
  for (auto* text : {&exp, &money, &friendPoint}) (*text)->SetText("0");
  for (auto* list : {&scoreList, &comboList, &clearList}) (*list)->HideIcons();
}

Task<> LiveResultRewardPhasePresenter::ShowAsync() {
  auto& reward = *model->Result().reward;
  commonFrontView->SetActiveBoost(true);
  SetActiveView(true);
  co_await ResultParts::PlayInAsync(pointRewardTween, source);
  // Experience and gauge run together, and the money waits for both.
  co_await WhenAll(
    ResultParts::CountUpAsync(exp, 0, reward.earnedExp, source), levelGauge->StartLevelAndGaugeAnimationAsync(reward.earnedExp, source));
  if (!source.IsCanceled()) PlaySE(SE::ScoutGetMoney);
  co_await WhenAll(ResultParts::CountUpAsync(money, 0, reward.earnedMoney, source),
    ResultParts::CountUpAsync(friendPoint, 0, reward.earnedFriendPoint, source), ResultParts::PlayInAsync(cardAndItemRewardTween, source));
  co_await WhenAll(scoreList->PlayAnimationAsync(source), comboList->PlayAnimationAsync(source), clearList->PlayAnimationAsync(source));
}

Task<> LiveResultRewardPhasePresenter::UnskippedShowAsync() {
  co_await levelGauge->PlayLevelUpAnimationIfNeed();
  // HideAsync initializes the gauge again, which resets its popup flag. With the data gone from
  // the model, the popup still stays away on the next showing.
  model->UserStatusModel.LevelUpInfoModel.reset();             // told once
}

Task<> LiveResultRewardPhasePresenter::HideAsync() {
  co_await LiveResultPhasePresenterBase::HideAsync();
  InitializeView();
}

DEFINE_COMPONENT(ResultUserLevelGauge)
DEFINE_COMPONENT(LiveResultRewardListView)
DEFINE_COMPONENT(LiveResultRewardPhasePresenter)
