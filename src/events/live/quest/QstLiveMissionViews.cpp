#include "QstLiveMissionViews.h"
#include "foundation/text/Format.h"
#include "foundation/TaskExtensions.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "live/stage/LiveRecord.h"
#include "player/Player.h"
#include "ui/popups/DevuPopupCreator.h"

namespace ovo::Event::QstLive {

void TellUnlockCondition(MissionDifficulty difficulty) {
  Forget(DevuPopupCreator::OkPopupAsync(
    MessageManager::GetMessage(MessageID::UnlockCondition, GetName(difficulty)), MessageManager::GetMessage(MessageID::ReleaseCondition)));
}

// ---- the stamp

void QstLiveStamp::Show(bool isShown) {
  Host().SetActive(isShown);
  echo->SetActive(false);
}
void QstLiveStamp::PlayAnimation() {
  Host().SetActive(true);
  echo->SetActive(true);
  for (auto& tweener : tweeners) tweener->PlayAnimation();
}
void QstLiveStamp::OnDisable() {
  for (auto& tweener : tweeners) tweener->Skip();
  echo->SetActive(false);
}

void QstLiveMissionStep::Render(bool isCurrent, Color color) {
  image->SetColor(color);
  hole->SetActive(isCurrent);
  number->SetColor(isCurrent ? color : Color());
}

// ---- the list

void QstLiveMissionScrollList::MakeList(const MissionList& newMissions) {
  PlaySE(SE::Flick);
  missions = newMissions;
  ScrollList::MakeList(missions);
}

std::vector<RewardData> QstLiveMissionScrollList::GetAchievedRewards() const {
  std::vector<RewardData> rewards;
  for (auto& mission : missions)
    if (mission->IsAchievedNow() && mission->CurrentMissionData) rewards.push_back(mission->CurrentMissionData->RewardData);
  return rewards;
}

Task<> QstLiveMissionScrollList::PlayAllAchievedAnimationAsync(bool isFocus) {
  for (int i = 0; i < std::ssize(missions); ++i) {
    if (!missions[i]->IsAchievedNow()) continue;
    if (isFocus && i >= ShowableNodeCount) co_await ScrollTo(i, 0.3f, Ease::OutQuart, AlignmentType::Bottom);
    auto node = dynamic_cast<QstLiveMissionScrollListNode*>(FindNode(i));
    if (!node) continue;
    node->UpdateData();
    PlaySE(SE::ScoutRecover);
    node->PlayAchievedAnimation();
    PlaySE(CueName::se_qstlive01_3);
    node->PlayClearedAnimation();
    co_await WaitForInputOrSeconds(0.5f);
  }
}

// ---- skipping

SkipTickets::SkipTickets(int64_t free, int64_t paid, int64_t steps)
  : Free(free), Paid(paid), UsedFree(std::min(free, steps)), UsedPaid(CanSkip() ? steps - UsedFree : 0) {}

void QstLiveMissionScrollList::TapSkip(int dataId, bool isAllSkip) {
  if (isConfirming || dataId >= std::ssize(missions) || !missions[dataId]->CurrentMissionData) return;
  auto& mission = *missions[dataId];
  Forget(ConfirmSkipAsync({mission, isAllSkip}, isAllSkip ? mission.CurrentMissionData->StepsLeft() : 1));
}

// One question at a time: a second one would skip the mission that comes after this.
Task<> QstLiveMissionScrollList::ConfirmSkipAsync(QstLiveMissionSkipModel skip, int32_t steps) {
  isConfirming = true;
  auto& player = Player::Instance();
  SkipTickets tickets(player.GetItemNum(ItemID::FreeAutoTicket), player.GetItemNum(ItemID::PaidAutoTicket), steps);
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->UpdateTitle(MessageID::MissionSkipConfirmLabel);
  popup->AddText(MessageManager::GetMessage(MessageID::MissionSkipConfirm, steps));
  auto add = [&](ItemID item, int64_t owned, int64_t used) {
    RewardData ticket(RewardType::Item, static_cast<int64_t>(item), 1);
    popup->AddText(ticket.Name(), {.FontSize = 17});
    popup->AddDevuValueChangeView({owned, owned - used, ticket.MiniIconFileName()});
  };
  add(ItemID::FreeAutoTicket, tickets.Free, tickets.UsedFree);
  add(ItemID::PaidAutoTicket, tickets.Paid, tickets.UsedPaid);
  popup->AddText(MessageID::MissionSkipAttention, {.FontSize = 17});
  popup->AddDevuButton(MessageID::ButtonLabelYes,
    {.designType = DevuPopup::Design::DefaultBlue, .buttonType = DevuPopup::ButtonType::Primary, .isInteractable = tickets.CanSkip()});
  popup->AddCommonButton(DevuCommonButtonType::Cancel);
  auto answer = co_await popup->ShowAndWaitHidePopupAsync();
  isConfirming = false;
  if (answer == DevuPopup::ButtonType::Primary) onSkipMission.Publish(skip);
}

// ---- a row

void QstLiveMissionScrollListNode::onCreate() {
  for (auto& [button, isAll] : {std::pair{skipButton, false}, {allSkipButton, true}})
    button->Clicked().Subscribe(*this, [this, isAll] { GetAbove<QstLiveMissionScrollList>()->TapSkip(DataId, isAll); });
  RewardData ticket(RewardType::Item, static_cast<int64_t>(ItemID::FreeAutoTicket), 1);
  for (auto& icon : {skipItemImage, allSkipItemImage}) Forget(icon->LoadingIconAsync(ticket.MiniIconFileName()));
}

void QstLiveMissionScrollListNode::UpdateData() {
  auto& mission = *Data<QstLiveMissionListData>();
  auto& data = mission.CurrentMissionData;
  auto genre = data ? data->Genre : MissionGenre::None;
  genreAreaImage->SetColor(ColorOf(genre));
  genreText->SetText(GetName(genre));
  icon->Host().SetActive(data.has_value());
  if (data) icon->SetData(data->RewardData);
  bool hasText = data && !data->Details.empty();
  titleText->SetText(hasText ? data->Details[0].title : "");
  descriptionText->SetText(hasText ? data->Details[0].description : "");
  ShowSteps(mission);
  achievedMark->Show(mission.IsAchieved() && !mission.IsAllAchieved());
  clearedMark->Show(mission.IsAllAchieved());
  ShowSkipButtons(mission);
}

void QstLiveMissionScrollListNode::ShowSteps(const QstLiveMissionListData& mission) {
  auto& data = mission.CurrentMissionData;
  bool hasSteps = data && data->CurrentStep && data->MaxStep;
  steps->SetActive(hasSteps);
  if (!hasSteps) return;
  for (int i = 0; i < std::ssize(stepImages); ++i) {
    int step = i + 1;
    stepImages[i]->Host().SetActive(step <= *data->MaxStep);
    stepImages[i]->Render(
      step == *data->CurrentStep && !mission.IsAchieved(), ColorOf(step <= *data->CurrentStep ? data->Genre : MissionGenre::None));
  }
}

void QstLiveMissionScrollListNode::ShowSkipButtons(const QstLiveMissionListData& mission) {
  bool isShown = GetAbove<QstLiveMissionScrollList>()->isSkippable && mission.CurrentMissionData && !mission.IsAllAchieved();
  int32_t left = mission.CurrentMissionData ? mission.CurrentMissionData->StepsLeft() : 0;
  skipButton->Host().SetActive(isShown);
  allSkipButton->Host().SetActive(isShown && left > 1);
  allSkipItemNumText->SetText(std::to_string(left));
  for (auto& button : {skipButton, allSkipButton}) button->SetInteractable(!mission.IsAchieved() && mission.IsOpenEvent);
}

void QstLiveMissionScrollListNode::PlayAchievedAnimation() {
  for (auto& button : {skipButton, allSkipButton}) button->Host().SetActive(false);
  achievedMark->PlayAnimation();
}
void QstLiveMissionScrollListNode::PlayClearedAnimation() {
  auto mission = Data<QstLiveMissionListData>();
  if (!mission->CurrentMissionData || !mission->CurrentMissionData->IsLastStep()) return;
  achievedMark->Show(false);
  clearedMark->PlayAnimation();
}

// ---- what stands above

void QstLiveMissionSubMenuView::Render(const std::vector<RewardData>& rewards, const MissionList& missions) {
  iconBase->Host().SetActive(false);
  for (auto& icon : rewardIconList) icon->Host().SetActive(false);
  for (size_t i = 0; i < rewards.size(); ++i) {
    if (i == rewardIconList.size())
      rewardIconList.emplace_back(iconBase->Host().Clone(iconBase->Host().Parent())->Get<RewardIconWithAmount>());
    rewardIconList[i]->Host().SetActive(true);
    rewardIconList[i]->SetData(rewards[i]);
  }
  int32_t achieved = CountAchieved(missions);
  achievedCountText->SetText(Format("{0} / {1}", achieved, missions.size()));
  achievedMark->Show(achieved >= std::ssize(missions));
}
void QstLiveMissionSubMenuView::Initialize(const QstLiveChallengeMissionInfo& challenges) {
  Render(challenges.Rewards, challenges.MissionDataList);
  initialRatingText->SetText(TotalRatingNumber::GetText(challenges.InitialRating));
}
void QstLiveMissionSubMenuView::Initialize(const QstLiveRandomMissionInfo& missions, bool isOpenEvent) {
  Render({missions.Reward}, missions.MissionDataList);
  completeCountText->SetText(MessageManager::GetMessage(MessageID::FreeScoutLap, missions.CompleteCount + 1));
  shuffleCostText->SetText(NumberExtension::ToCommaString(missions.CostForShuffle));
  shuffleButton->SetInteractable(isOpenEvent);
}
void QstLiveMissionSubMenuView::PlayAchievedAnimation() {
  PlaySE(CueName::se_qstlive03);
  achievedMark->PlayAnimation();
}

// ---- a difficulty

void QstLiveMissionDifficultyNode::SetData(MissionDifficulty difficulty, const QstLiveMainMissionInfo& info) {
  difficultyText->SetText(GetName(difficulty));
  auto model = info.Find(difficulty);
  icon->Host().SetActive(model);
  achievementCountText->SetText(model ? Format("{0} / {1}", model->AchievedCount, model->MissionCount) : "");
  if (model) icon->SetData(model->Reward);
  achievedMark->Show(model && model->AchievedState == MissionAchievedState::Achieved);
  // Opened later, it is taken away with an animation.
  if (std::exchange(hasLock, true)) return;
  lockedButton->Initialize(
    [&] { return info.IsOpened(difficulty); }, [=] { TellUnlockCondition(MissionDifficultyExtension::GetPrev(difficulty)); });
}

}

DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveStamp)
DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveMissionStep)
DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveMissionScrollList)
DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveMissionScrollListNode)
DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveMissionSubMenuView)
DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveMissionDifficultyNode)
