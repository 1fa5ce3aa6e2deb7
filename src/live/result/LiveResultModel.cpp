/*
 * Gathers what the result screens need from the reply and the play status, and keeps the list of
 * screens and the place in it. Initialize reads the play status, then the growth, then picks the
 * screens, as the later steps use what the earlier ones filled in. UpdatePlayerData follows and
 * hands the result to the player's stores, so values from before the live must be copied by then.
 * Moves between screens end in MoveTo, which sets the reactive values.
 */
#include "LiveResultModel.h"
#include "ResultGains.h"
#include "live/select/LiveStageConnect.h"
#include "live/select/SongSelectStatus.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "player/Player.h"
#include "storage/Session.h"

void LiveResultModel::Initialize(std::shared_ptr<LiveResultLoadParameter> param, const std::vector<Id>& served) {
  LoadParam = std::move(param);
  IsFailed = LoadParam->RemainingHp < 1;
  ReadPlayStatus();
  if (!IsWatched()) ReadGrowth();
  // Must follow ReadGrowth: screens are kept or dropped by whether Intimate, AuraStatus and
  // VsliveBlitzResultModel were filled there.
  SetTransition(served);
  if (IsWatched()) return;

  auto& result = Result();
  IsShowFriendRequestPopup = GuestModel && result.relationType == 0 && !Session::GetValue(SessionKey::IsShownFriendRequest);
  Player::Instance().UpdateAutoCount(result.remainingAutoCount);
  EventDataStore::Instance().UpdateEventData(result.eventInfo);
  if (auto& event = result.eventInfo; PlayEventType() == OpenEventType::Medlive)
    Player::Instance().MedleyEventStatus.UpdateStatus(event ? std::optional(event->boostItemLimit) : std::nullopt,
      event && event->buffInfo ? std::optional(event->buffInfo->total) : std::nullopt);
  if (PlayEventType() == OpenEventType::Galamedley && result.eventInfo && result.eventInfo->synchroInfo)
    OpenNextMedley(SynchroGaugeModel(*result.eventInfo->synchroInfo));
  if (result.eventInfo) LiveResultEvent = std::make_shared<ovo::Event::EventModel>(*result.eventInfo);
  if (result.liveResourceInfo) LiveResourceInfo = LiveResourceInfoModel(*result.liveResourceInfo);
  if (auto& score = result.score) {
    if (score->ratingInfo && score->ratingInfo->rating) Chart.UpdateRating(*score->ratingInfo->rating);
    if (score->legendPlayableCount) Player::Instance().UpdateLegendPlayableCount(*score->legendPlayableCount);
  }

  // Copied before UpdatePlayerData receives the result, so that the old level and experience are
  // still there to compare with.
  auto& player = Player::Instance().UserStatus;
  UserStatusModel = {.PrevLevel = player.level, .PrevExp = player.exp, .PrevSubExp = player.subExp};
  if (result.acquisition) {
    UserStatusModel.AfterUserStatus = result.acquisition->userStatus;
    if (result.acquisition->levelUpInfo) UserStatusModel.LevelUpInfoModel.emplace(*result.acquisition->levelUpInfo);
  }
}

// The song list opens with the guerrilla while it lasts, and after it with the usual medley.
void LiveResultModel::OpenNextMedley(const SynchroGaugeModel& gauge) {
  auto chosen = static_cast<ChartCategory>(LiveStageSongSelectStatus::Load().Category);
  // A full gauge moves the list to the guerrilla whatever was chosen; otherwise a medley choice
  // becomes the normal medley, and a category without medleys stays.
  if (gauge.IsMax()) LiveStageSongSelectStatus::UpdateCategory(ChartCategory::GalamedleyGuerrillaMedley);
  else if (ChartUtility::IsMedley(chosen)) LiveStageSongSelectStatus::UpdateCategory(ChartCategory::NormalMedley);
}

// The first one that was not said after the song before.
static const CharacterVoiceMaster* NextLine(int32_t idol, CharacterVoiceType type) {
  static int32_t lastId = 0;
  auto lines = CharacterVoiceMaster::FindAll(idol, type);
  if (lines.empty()) return nullptr;
  auto next = std::ranges::find_if(lines, [](auto line) { return line->CharacterVoiceId != lastId; });
  auto line = next == lines.end() ? lines.front() : *next;
  lastId = line->CharacterVoiceId;
  return line;
}

void LiveResultModel::ReadPlayStatus() {
  auto status = LiveStagePlayStatus::Instance();
  if (!status) return;
  if (status->Chart) Chart = *status->Chart;
  if (status->Guest) GuestModel.emplace(*status->Guest);
  if (auto unit = status->UserUnit()) Unit = *unit;
  Situation = status->Situation;
  PlayMode = status->PlayMode;
  ConsumeSelectType = status->ConsumeSelectType;
  LeaderSurfaceCardMaster = status->LeaderSurfaceCardMaster();
  if (LeaderSurfaceCardMaster)
    LeaderVoice = NextLine(LeaderSurfaceCardMaster->CharacterId,
      PlayResult().Rank == ScoreRank::S ? CharacterVoiceType::LiveResultS : CharacterVoiceType::LiveResult);
  if (Chart.userAchieveList && !Chart.userAchieveList->empty())
    BeforeHighScore = static_cast<int32_t>((*Chart.userAchieveList)[0].highValue);
  // A medley stops here and leaves ChartModel empty, which also keeps ReadGrowth from making a
  // LiveAchieveModel.
  if (Chart.IsMedley()) return;
  auto difficulty = static_cast<int32_t>(Chart.Difficulty());
  if (!IsWatched() && Score() && Score()->liveRecordDiff && Score()->liveRecordDiff->before) {
    // The store gets the record from before the live, so that the chart model made below starts
    // from it; UpdatePlayerData writes the new record later.
    auto& before = *Score()->liveRecordDiff->before;
    LiveRecordRepository::Instance().Update(Chart.MusicId(), difficulty, before.record, before.reward, before.rating);
  }
  ChartModel.emplace(Chart.MusicId(), Chart.Difficulty(), Chart.Category(), ChartOpenType::Released);
}

// Built anew on each call; a card is passed over if its character is in the list already. With
// three singers, number 4 gives 4 % 3 = 1, the second one. Without any singer the answer is null.
const CardMaster* LiveResultModel::Singer(size_t number) const {
  std::vector<const CardMaster*> singers;
  if (LeaderSurfaceCardMaster) singers.push_back(LeaderSurfaceCardMaster);
  for (auto& place : Unit.ActiveList()) {
    auto card = place.Master();
    if (card && std::ranges::none_of(singers, [&](auto one) { return one->CharacterId == card->CharacterId; })) singers.push_back(card);
  }
  return singers.empty() ? nullptr : singers[number % singers.size()];
}

// While the stores still know what was before.
void LiveResultModel::ReadGrowth() {
  auto& result = Result();
  if (ChartModel && Score() && Score()->liveRecordDiff && Score()->liveRecordDiff->after)
    LiveAchieveModel.emplace(*ChartModel, LiveStage::RecordAfterLive(PlayMode, *Score()->liveRecordDiff->after));
  if (!result.intimate.empty()) Intimate.emplace(result.intimate);
  if (auto& event = result.eventInfo; event && event->voltageInfo)
    VsliveBlitzResultModel.emplace(*event->voltageInfo, event->blitzPointInfo);
  if (!result.aura) return;
  auto& medleyUnits = Player::Instance().UserMedleyUnitList;
  AuraStatus.emplace(*result.aura,
    PlayEventType() == OpenEventType::Medlive && !medleyUnits.empty() ? medleyUnits.front().GetGroupLeaderCharacterIdList()
                                                                      : Unit.GetGroupLeaderCharacterIdList());
  // An empty list becomes none, so that SetTransition drops the aura screen.
  if (AuraStatus->CharacterList.empty()) AuraStatus.reset();
}

void LiveResultModel::SetTransition(const std::vector<Id>& served) {
  transition.clear();
  if (IsWatched()) return transition.push_back(Id::Score);
  auto& result = Result();
  auto hasData = [&](Id id) {
    switch (id) {
      case Id::Reward: return result.reward.has_value();
      case Id::Intimate: return Intimate.has_value();
      case Id::AuraStatus: return AuraStatus.has_value();
      case Id::Map: return false;               // the story's map waits on the home screen
      case Id::VsliveResult:
      case Id::VsliveBlitzResult: return VsliveBlitzResultModel.has_value();
      // Leans on the order of the ids: the remaining ones below EventReward need no data, those
      // from it upwards need event info.
      default: return id < Id::EventReward || result.eventInfo.has_value();
    }
  };
  for (auto id : result.transition)
    if (hasData(id) && std::ranges::find(served, id) != served.end()) transition.push_back(id);
}

void LiveResultModel::UpdatePlayerData() {
  if (IsWatched()) return;
  auto& result = Result();
  // The two scenario calls must enclose Receive, since they take the state before and after it.
  ScenarioStatusDiffHolder.SetScenarioBeforeParams();
  ResultGains::Receive(result);
  ScenarioStatusDiffHolder.SetScenarioAfterParams();
  if (Chart.IsMedley() || !Score() || !Score()->liveRecordDiff || !Score()->liveRecordDiff->after) return;
  auto& after = *Score()->liveRecordDiff->after;
  auto difficulty = static_cast<int32_t>(Chart.Difficulty());
  // Written before the chart is updated, because LiveRecordModel is given just the song,
  // difficulty and level, not the values in `after`.
  LiveRecordRepository::Instance().Update(Chart.MusicId(), difficulty, after.record, after.reward, after.rating);
  Chart.UpdateAchieveValues(LiveRecordModel(Chart.MusicId(), difficulty, Chart.Level()).UserAchieveList);
}

ConsumeSituation LiveResultModel::ConsumeSituation() const { return LiveSituationExtension::ToConsumeSituation(Situation); }

bool LiveResultModel::IsHighScore() const {
  auto& event = Result().eventInfo;
  if (Chart.IsMedley()) return event && event->scoreInfo && event->scoreInfo->isHighScore;
  // BeforeHighScore was copied in ReadPlayStatus, so UpdatePlayerData does not change it. The
  // comparison is strict: 900 after a best of 900 is no high score.
  return !IsReplay() && IsNormalPlay() && !IsFailed && BeforeHighScore < PlayResult().Score;
}
LiveChoice LiveResultModel::AnotherTry() const {
  // The play status must still exist at this point, as its guest is read directly.
  return {.Chart = Chart, .Price = LiveResourceInfo, .Guest = LiveStagePlayStatus::Instance()->Guest, .Unit = Unit};
}
bool LiveResultModel::CanRetry() const {
  return !IsLiveSkip() && GuestModel && TargetConnect && LiveSituationExtension::CanRetryLiveStage(Situation);
}

OpenEventType LiveResultModel::EventTopType() const {
  auto type = PlayEventType();
  return type == OpenEventType::CoopLive || type == OpenEventType::Vslive ? OpenEventType::None : EventDataStore::Instance().EventType();
}

// Quests may go on beside the event that the live belongs to.
std::optional<int32_t> LiveResultModel::QstLiveEventId() const {
  // The live's own event goes before the current one. A live without an event gives none, even
  // while a quest event runs.
  if (!LiveResultEvent) return {};
  if (LiveResultEvent->EventType == OpenEventType::QstLive) return LiveResultEvent->EventId;
  auto& current = EventDataStore::Instance();
  return current.EventType() == OpenEventType::QstLive ? std::optional(current.EventId()) : std::nullopt;
}

LiveResultTransitionId LiveResultModel::PrevTransitionId(Id id) const {
  // With Score, Reward and Intimate, Reward gives Score. The first screen and an unlisted id both
  // give the first one.
  auto found = std::ranges::find(transition, id);
  return found == transition.end() || found == transition.begin() ? FirstTransitionId() : *(found - 1);
}

// With three screens, going on from index 2 gives 3, which sets IsFinished and leaves the current
// id alone. An empty list finishes at once, and so does SkipView with an unlisted id.
void LiveResultModel::MoveTo(size_t newIndex) {
  index = newIndex;
  if (index < transition.size()) CurrentViewTransitionId = transition[index];
  else IsFinished = true;
}
