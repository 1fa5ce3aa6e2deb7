#include "QstLiveMissionPopup.h"
#include "foundation/TaskExtensions.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "live/result/Hooks.h"
#include "net/ApiClient.h"
#include "player/Player.h"
#include "player/RewardPopups.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Event::QstLive {

using enum MissionCategory;

// ---- its pages

void QstLiveMissionPopup::Initialize(std::shared_ptr<QstLiveMissionPopupModel> model) {
  popupModel = std::move(model);
  randomLock->Initialize([this] { return !popupModel->IsLockedRandom; }, [] { TellUnlockCondition(MissionDifficulty::Normal); });
  masterLock->Initialize([this] { return !popupModel->IsLockedMaster; }, [] { TellUnlockCondition(MissionDifficulty::Hard); });
  auto first = std::max(popupModel->MainCurrentDifficulty, MissionDifficulty::Easy);
  mainDifficultyToggleMenu->Render(static_cast<int>(first) - 1);
  categoryToggleMenu->Render(static_cast<int>(popupModel->CurrentCategory) - 1);
  categoryToggleMenu->OnChanged().Subscribe(*this, [this](int index) {
    popupModel->CurrentCategory = static_cast<MissionCategory>(index + 1);
    SetMission(popupModel->CurrentCategory);
  });
  mainDifficultyToggleMenu->OnChanged().Skip(1).Subscribe(*this, [this](int) { SetMission(Main); });
  randomMissionSubMenu->OnClickShuffleButton().Subscribe(*this, [this] { Forget(ShuffleAsync()); });
  for (auto& list : missionScrollLists)
    list->OnSkipMission().Subscribe(*this, [this](const QstLiveMissionSkipModel& skip) { Forget(SkipMissionAsync(skip)); });
}

QstLiveMissionDifficultyNode* QstLiveMissionPopup::NodeOf(MissionDifficulty difficulty) {
  if (difficulty == MissionDifficulty::VeryHard) return masterDifficultyNode.Get();
  return difficulty == MissionDifficulty::None ? nullptr : mainDifficultyNodes[static_cast<size_t>(difficulty) - 1].Get();
}

void QstLiveMissionPopup::SetMission(MissionCategory category) {
  ListOf(category).MakeList(Missions().GetMissions(category, ShownDifficulty()));
  if (category == Main)
    for (auto one : {MissionDifficulty::Easy, MissionDifficulty::Normal, MissionDifficulty::Hard})
      NodeOf(one)->SetData(one, Missions().MainMissionInfo);
  if (category == Master) masterDifficultyNode->SetData(MissionDifficulty::VeryHard, Missions().MasterMissionInfo);
  if (category == Challenge) challengeMissionSubMenu->Initialize(Missions().ChallengeMissionInfo);
  if (category == Random) randomMissionSubMenu->Initialize(Missions().RandomMissionInfo, Missions().Event.IsOpen);
}

// ---- what has been achieved

static void Add(std::vector<RewardData>& rewards, const std::vector<RewardData>& more) {
  rewards.insert(rewards.end(), more.begin(), more.end());
}

Task<> QstLiveMissionPopup::PlayAnimationIfAchievedAsync(std::optional<Rewards> skippedRewards) {
  auto rewards = std::make_shared<Rewards>();
  {
    InputBlock block;
    for (auto category : {Main, Challenge, Random, Master})
      if (Missions().CheckAnyMissionAchievedNow(category, popupModel->MainCurrentDifficulty))
        co_await ShowAchievedAsync(category, category == Main ? skippedRewards : std::nullopt, rewards);
  }
  if (rewards->empty()) co_return;
  SetMission(popupModel->CurrentCategory);
  popupModel->IsUpdateEventPoint |= std::ranges::count(*rewards, RewardType::EventPoint, &RewardData::Type) > 0;
  {
    InputBlock block;
    co_await WaitForInputOrSeconds(0.5f);
  }
  co_await AchieveRewardPopupPresenter::ShowAchieveRewardPopup(*rewards);
}

Task<> QstLiveMissionPopup::ShowAchievedAsync(
  MissionCategory category, std::optional<Rewards> skippedRewards, std::shared_ptr<Rewards> rewards) {
  auto difficulty = popupModel->MainCurrentDifficulty;
  if (popupModel->CurrentCategory != category) {
    co_await WaitForInputOrSeconds(0.7f);
    categoryToggleMenu->Render(static_cast<int>(category) - 1);
  }
  if (category == Main) mainDifficultyToggleMenu->Render(static_cast<int>(difficulty) - 1);
  auto& list = ListOf(category);
  Add(*rewards, skippedRewards ? *skippedRewards : list.GetAchievedRewards());
  co_await WaitForInputOrSeconds(0.7f);
  co_await list.PlayAllAchievedAnimationAsync(category == Challenge);
  Missions().UpdateMissionAchievedStatus(category, difficulty);
  if (Missions().CheckMissionCompletedNow(category, difficulty)) co_await ShowCompletedAsync(category, rewards);
}

Task<> QstLiveMissionPopup::ShowCompletedAsync(MissionCategory category, std::shared_ptr<Rewards> rewards) {
  co_await WaitForInputOrSeconds(0.7f);
  auto& current = popupModel->MainCurrentDifficulty;
  switch (category) {
    case Main:
      PlaySE(CueName::se_qstlive03);
      NodeOf(current)->PlayAchievedAnimation();
      rewards->push_back(Missions().MainMissionInfo.Find(current)->Reward);
      Missions().UpdateDifficultyStateList();
      co_await PlayUnlockAnimeAsync();
      co_await ShowClearMessageAsync(MissionDifficultyExtension::GetClearMessageType(current));
      current = MissionDifficultyExtension::GetNext(current);
      break;
    case Challenge:
      challengeMissionSubMenu->PlayAchievedAnimation();
      Add(*rewards, Missions().ChallengeMissionInfo.Rewards);
      co_await ShowClearMessageAsync(ClearMessageType::QstliveMissionClearChallenge);
      break;
    case Random:
      randomMissionSubMenu->PlayAchievedAnimation();
      rewards->push_back(Missions().RandomMissionInfo.Reward);
      Missions().ResetRandomMission();
      break;
    case Master:
      PlaySE(CueName::GaugeMax);
      masterDifficultyNode->PlayAchievedAnimation();
      rewards->push_back(Missions().MasterMissionInfo.Find(MissionDifficulty::VeryHard)->Reward);
      Missions().UpdateDifficultyStateList();
      co_await ShowClearMessageAsync(ClearMessageType::QstliveMissionClearVeryHard);
      break;
    case None: break;
  }
}

Task<> QstLiveMissionPopup::PlayUnlockAnimeAsync() {
  co_await WaitForInputOrSeconds(1);
  if (auto next = NodeOf(MissionDifficultyExtension::GetNext(popupModel->MainCurrentDifficulty))) co_await next->PlayUnlockedAnimation();
  if (Missions().RandomNewlyReleased) co_await randomLock->PlayUnlockedAnimation(false);
  if (Missions().MasterNewlyReleased) co_await masterLock->PlayUnlockedAnimation(false);
}

Task<> QstLiveMissionPopup::ShowClearMessageAsync(ClearMessageType type) {
  auto banner = co_await ClearMessage::CreateInstanceAsync(type);
  co_await WaitForInputOrSeconds(1);
  co_await banner->ShowAsync(4, true);
}

// ---- skipping and changing

Task<> QstLiveMissionPopup::SkipMissionAsync(QstLiveMissionSkipModel skip) {
  auto reply = co_await Orrery::Network::ApiClient::Instance()
                 .MakeRequest<NetworkModel::ResQstliveSkip>({.category = static_cast<int32_t>(skip.Category),
                   .missionId = skip.MissionIdStr,
                   .eventId = skip.EventId,
                   .skipAll = skip.IsAllSkip})
                 ->ConnectAsync();
  if (!reply.model) co_return;
  if (reply.model->acquisition) reply.model->acquisition->ReceiveData();
  Missions().UpdateModel(*reply.model);
  std::optional<Rewards> skipped;
  if (skip.IsAllSkip && skip.Category == Main && reply.model->main) skipped = skip.RewardsIn(*reply.model->main, ShownDifficulty());
  co_await PlayAnimationIfAchievedAsync(std::move(skipped));
}

Task<> QstLiveMissionPopup::ShuffleAsync() {
  using MessageManager::GetMessage;
  int64_t money = Player::Instance().UserStatus.money, cost = Missions().RandomMissionInfo.CostForShuffle;
  if (!co_await DevuPopupCreator::ResourceUsePopupAsync(GetMessage(MessageID::MissionShuffleConfirm, NumberExtension::ToCommaString(cost)),
        {money, money - cost, RewardTypeExtension::GetMiniIconFileName(RewardType::Money)},
        GetMessage(MessageID::MissionShuffleConfirmLabel),
        GetMessage(MessageID::MissionShuffleAttentionIncreaseCost) + "\n" + GetMessage(MessageID::MissionShuffleAttentionResetCost)))
    co_return;
  auto reply = co_await Orrery::Network::ApiClient::Instance()
                 .MakeRequest<NetworkModel::ResQstliveShuffle>({.eventId = Missions().Event.EventId})
                 ->ConnectAsync();
  if (!reply.model) co_return;
  if (reply.model->userStatus) Player::Instance().UserStatus.money = reply.model->userStatus->money;
  Missions().UpdateRandomModel(*reply.model);
  SetMission(Random);
}

// ---- the way in

Task<bool> QstLiveEventUsecase::ShowQstLiveMissionPopupAsync(int64_t eventId, bool isOpenEvent) {
  auto reply =
    co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResQstliveList>({.eventId = eventId})->ConnectAsync();
  if (!reply.model) co_return false;
  co_return co_await ShowQstLiveMissionPopupAsync({*reply.model, {eventId, isOpenEvent}});
}

Task<bool> QstLiveEventUsecase::ShowQstLiveMissionPopupAsync(QstLiveMissionModel missions) {
  auto model = std::make_shared<QstLiveMissionPopupModel>(std::move(missions));
  auto popup = co_await PopupCreator::CreatePopupAsync<QstLiveMissionPopup>();
  popup->Initialize(model);
  co_await popup->ShowAsync();
  Forget(popup->PlayAnimationIfAchievedAsync());
  co_await popup->WaitHidePopupAsync();
  Session::Set(SessionKey::QstliveCategory, model->CurrentCategory);
  co_return model->IsUpdateEventPoint;
}

void QstLiveMissionButton::OnStart() {
  missionButton->Clicked().Subscribe(*this, [this] { Forget(ShowAsync()); });
}
Task<> QstLiveMissionButton::ShowAsync() {
  if (co_await QstLiveEventUsecase::ShowQstLiveMissionPopupAsync(eventId, isOpenEvent)) onChangedEventPoint.Publish();
}

// After a live only when there is something new.
static Task<> ShowAfterLiveAsync(const LiveResultModel& result) {
  auto& event = result.Result().eventInfo;
  auto eventId = result.QstLiveEventId();
  if (!eventId || !event->qstliveInfo) co_return;
  QstLiveMissionModel missions(*event->qstliveInfo, {*eventId, true});
  if (missions.CheckAnyMissionAchievedNow()) co_await QstLiveEventUsecase::ShowQstLiveMissionPopupAsync(std::move(missions));
}
AT_START { Hooks::showQuestMissions = ShowAfterLiveAsync; }

}

DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveMissionPopup)
DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveMissionButton)
