#include "LiveResultModel.h"
#include "events/core/EventDataStore.h"
#include "live/stage/LiveStageBehavior.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "player/Player.h"
#include "storage/Session.h"

void LiveResultModel::Initialize(std::shared_ptr<LiveResultLoadParameter> param, const std::vector<Id>& served) {
  LoadParam = std::move(param);
  IsFailed = LoadParam->RemainingHp < 1;
  Unit = Session::GetValue<NetworkModel::UserUnitNetworkModel>(SessionKey::SelectUnit);
  if (Session::HasKey(SessionKey::LiveStageGuest)) GuestModel.emplace(Session::GetValue<NetworkModel::GuestProfileNetworkModel>(SessionKey::LiveStageGuest));
  if (auto status = LiveStagePlayStatus::Instance()) {
    if (status->Chart) Chart = *status->Chart;
    Situation = status->Situation;
    PlayMode = status->PlayMode;
    LeaderSurfaceCardMaster = status->LeaderSurfaceCardMaster();
  }
  if (Chart.userAchieveList && !Chart.userAchieveList->empty()) BeforeHighScore = static_cast<int32_t>((*Chart.userAchieveList)[0].highValue);
  if (LeaderSurfaceCardMaster)
    LeaderVoice = CharacterVoiceMaster::FirstOrDefault(LeaderSurfaceCardMaster->CharacterId, PlayResult().Rank == ScoreRank::S ? CharacterVoiceType::LiveResultS : CharacterVoiceType::LiveResult);

  auto& result = Result();
  transition.clear();
  if (IsReplay() || IsLegacy()) {
    transition = {Id::Score};
    return;
  }
  Player::Instance().UpdateAutoCount(result.remainingAutoCount);
  EventDataStore::Instance().UpdateEventData(result.eventInfo, false);
  if (result.score && result.score->ratingInfo && result.score->ratingInfo->rating) Chart.UpdateRating(*result.score->ratingInfo->rating);
  if (result.score && result.score->legendPlayableCount) Player::Instance().UpdateLegendPlayableCount(*result.score->legendPlayableCount);
  for (int32_t number : result.transition) {
    auto id = static_cast<Id>(number);
    bool hasData = id != Id::Reward || result.reward;
    if (hasData && std::ranges::find(served, id) != served.end()) transition.push_back(id);
  }

  auto& player = Player::Instance().UserStatus;
  UserStatusModel = {.PrevLevel = player.level, .PrevExp = player.exp, .PrevSubExp = player.subExp};
  if (result.acquisition) {
    UserStatusModel.AfterUserStatus = result.acquisition->userStatus;
    if (result.acquisition->levelUpInfo) UserStatusModel.LevelUpInfoModel.emplace(*result.acquisition->levelUpInfo);
  }
  if (result.liveResourceInfo) LiveResourceInfo = LiveResourceInfoModel(*result.liveResourceInfo);
}

void LiveResultModel::UpdatePlayerData() {
  if (IsReplay() || IsLegacy()) return;
  auto& result = Result();
  if (result.acquisition) result.acquisition->ReceiveData();
  if (!result.score || !result.score->liveRecordDiff || !result.score->liveRecordDiff->after || Chart.IsMedley()) return;
  auto& after = *result.score->liveRecordDiff->after;
  LiveRecordRepository::Instance().Update(Chart.MusicId(), static_cast<int32_t>(Chart.Difficulty()), after.record, after.reward, after.rating);
  Chart.UpdateAchieveValues(LiveRecordModel(Chart.MusicId(), static_cast<int32_t>(Chart.Difficulty()), Chart.Level()).UserAchieveList);
}

bool LiveResultModel::CanRetry() const { return GuestModel && PlayMode != LivePlayMode::Skip && LiveSituationExtension::CanRetryLiveStage(Situation); }

LiveResultTransitionId LiveResultModel::PrevTransitionId(Id id) const {
  auto found = std::ranges::find(transition, id);
  return found == transition.end() || found == transition.begin() ? FirstTransitionId() : *(found - 1);
}

void LiveResultModel::MoveTo(size_t newIndex) {
  index = newIndex;
  if (index < transition.size()) CurrentViewTransitionId = transition[index];
  else IsFinished = true;
}
