/*
 * Carries one player's part in a co-op live from the waiting room to the end of the song.
 * InitializeAsync must come first, as it makes the requests; WaitMembersAsync then waits on one
 * and starts the other, whose answers arrive in OnStatus while the song plays. OnStatus keeps
 * flags and queues missions, and the calls made each frame turn these into steps of the state and
 * notices. Counts go the other way, from the notes through RefreshStatus into the request. An
 * error of either request ends in Fail.
 */
#include "LiveStageCoopLiveManager.h"
#include "engine/core/Saturated.h"
#include "engine/scene/Layout.h"
#include "foundation/Sounds.h"
#include "foundation/Utility.h"
#include "live/stage/CoopLiveSynchroZoneUtility.h"
#include "net/ApiClient.h"
#include "net/SceneRequest.h"
#include "storage/Session.h"
#include <fmt/ranges.h>

using Orrery::Network::ApiClient;
using namespace NetworkModel;

// ---- getting ready

Task<> LiveStageCoopLiveManager::InitializeAsync(Stage newStage) {
  stage = std::move(newStage);
  auto& option = stage.play->Settings().Option;
  auto& chart = *stage.status->Chart;
  multiScorePresenter->Initialize(option);
  memberCount = Session::GetValue(SessionKey::CoopLiveMemberCount);
  ghostCount = Session::GetValue(SessionKey::CoopLiveGhostCount);
  synchroManager->Initialize(option);
  waitingMeter = Layouts::Create<MultiPlayWaitingMeter>("MultiPlayWaiting", waitingMeterParent.Get());
  waitingMeter->Initialize(MultiPlayWaitingMeter::Mode::WaitingMember);
  waitingMeter->UpdateCounter(ghostCount, memberCount);
  // Without the display the three references are emptied along with the object. PrepareMissions,
  // OnStatus and ShowAchievedMissionNotify test achievedMission alone, so it must be cleared
  // before they run.
  if (!option.ContainsCoopLiveDisplay(LiveStageOption::CoopLiveDisplay::MeteorsMission)) {
    achievedMission->Host().Destroy();
    achievedMission = {};
    achievedMissionText = {};
    achievedMissionRank = {};
  }
  errorManager->Initialize(stage.moveScene);
  PrepareMissions(chart.MusicId());
  PrepareZone(chart.MusicId());
  MakeRequests();

  auto request = ApiClient::Instance().MakeRequest<ResCoopLiveStart>(
    {.chartId = chart.chartId, .unitId = stage.status->UserUnitId, .eventType = static_cast<int32_t>(OpenEventType::CoopLive)});
  request->OnRefusal();                         // the stage does not open, and whoever has led here leaves the room
  stage.status->SetPlayId((co_await Ask(request)).playId);
}

// Their letters too: a notice comes while somebody plays.
void LiveStageCoopLiveManager::PrepareMissions(int32_t musicId) {
  // The queue of notices later holds pointers into missions, so the list must not grow once the
  // polls have begun.
  for (auto& mission : CoopliveMissionMaster::Load())
    if (mission.MusicId == musicId) missions.push_back({&mission, mission.GetDescription()});
  if (!achievedMission) return;
  for (auto& mission : missions) achievedMissionText->Foresee(mission.description);
  for (auto& rank : EnumOf<ScoreRank>().Items()) achievedMissionRank->Foresee(rank.name);
}

// What the notes of the zone count for the gauge: a hold counts where it ends.
void LiveStageCoopLiveManager::PrepareZone(int32_t musicId) {
  stage.play->Notes.SetSynchroZoneNote(musicId);
  for (auto& note : stage.play->Notes.AllNotes()) {
    if (!note.IsSynchroZoneNote || NoteTypeExtension::HasNextNote(note.Type)) continue;
    // A note with a next one adds 0, LongEndFlick 2, any other 1: one of each gives 3.
    synchroZoneNoteNum += note.Type == NoteType::LongEndFlick ? 2 : 1;
  }
}

void LiveStageCoopLiveManager::MakeRequests() {
  // The requests may outlive this component, so each handler tests self before it touches
  // anything.
  auto onError = [self = Ref(this)](const Error& error) {
    if (self) self->Fail(error);
  };
  coopLiveWaitRequest = ApiClient::Instance().MakeMultiPlayRequest<ResCoopLiveWait>(MaxRetryCount);
  coopLiveWaitRequest->OnError.Add(onError);
  coopLiveWaitRequest->WaitAction.Add([self = Ref(this)](const ResCoopLiveWait& answer) {
    // Ghosts count as ready from the start: 2 ready members and 1 ghost show 3.
    if (self && self->waitingMeter) self->waitingMeter->UpdateCounter(AddSat(answer.readyMemberCount, self->ghostCount), self->memberCount);
  });
  coopLiveStatusRequest = ApiClient::Instance().MakeMultiPlayRequest<ResCoopLiveStatus>(MaxRetryCount);
  coopLiveStatusRequest->OnError.Add(onError);
  coopLiveStatusRequest->ReconnectPreProcess.Add([self = Ref(this)] {
    if (self) self->RefreshStatus();
  });
  coopLiveStatusRequest->WaitAction.Add([self = Ref(this)](const ResCoopLiveStatus& status) {
    if (self) self->OnStatus(status);
  });
  RefreshStatus();
}

Task<> LiveStageCoopLiveManager::WaitMembersAsync() {
  auto answer = (co_await coopLiveWaitRequest->ConnectAsync({.isShowConnectingIcon = false, .isInputBlock = false})).model;
  // Without an answer nothing below may run: there is no start time to read, and the song must not
  // begin.
  if (!answer) co_await WaitUntil([] { return false; });
  waitingMeter->UpdateCounter(memberCount, memberCount);
  waitingMeter->ChangeDisplay();
  synchroManager->SetValues(synchroZoneNoteNum, answer->meteorsTimeNeedNum);
  Forget(coopLiveStatusRequest->ConnectAsync({.isShowConnectingIcon = false, .isInputBlock = false}));
  // What is left until the common start, less the response time: start 1000, clock 997 and
  // response time 0.2 leave 2.8. A start already past gives a negative number, which becomes no
  // delay.
  auto rest = static_cast<double>(SubSat(answer->liveStartTime, Orrery::Common::Utility::GetUnixTime({.useRealTime = true}))) -
    static_cast<double>(coopLiveWaitRequest->GetResponseTime());
  PlaySE(SE::ScoutNotification);
  co_await Delay(std::max(rest, 0.0));
  waitingMeter->Host().Destroy();
}

// ---- while the song plays

void LiveStageCoopLiveManager::UpdateCoopLiveState(int32_t musicId) {
  using namespace CoopLiveSynchroZoneUtility;
  using enum CoopLiveState;
  float time = stage.play->Time();
  // At most one step per call: each case returns until its condition holds, so no state is skipped
  // even when the time jumps.
  switch (currentState) {
    case SynchroZoneWait:
      if (!HasStartedSynchroZone(time, musicId)) return;
      synchroManager->StartSynchroZone(GetSynchroAvailableTime(time, musicId));
      currentState = SynchroZone;
      break;
    case SynchroZone:
      if (!HasEndedSynchroZone(time, musicId)) return;
      synchroManager->HideSynchroLane();
      currentState = SynchroResultWait;
      break;
    case SynchroResultWait:
      // canMeteorsTime is enough by itself; a failure is shown only when all have finished and it
      // is still false.
      if (!isSynchroZoneAllFinished && !canMeteorsTime) return;
      if (canMeteorsTime) synchroManager->ChangeSynchroLaneColor();
      else synchroManager->FailSynchro();
      currentState = MeteorsTimeWait;
      break;
    case MeteorsTimeWait:
      // While canMeteorsTime is false the state stays here, if need be until the song ends.
      if (!canMeteorsTime || !HasStartedMeteorsTime(time, musicId)) return;
      if (stage.playMeteorsTime) stage.playMeteorsTime();
      synchroManager->StartMeteorsTime();
      synchroManager->HideSynchroCanvas();
      currentState = MeteorsTime;
      break;
    case MeteorsTime: break;
  }
}

void LiveStageCoopLiveManager::CountSkillTap(const NoteBase& note) {
  if (note.Type == NoteType::Skill) ++SkillTapCount;
}
void LiveStageCoopLiveManager::CountSynchroNote(const NoteBase& note, Evaluation evaluation) {
  // Leaves out the same notes as PrepareZone, so that the points and the number given to SetValues
  // speak of the same notes.
  if (!note.IsSynchroZoneNote || NoteTypeExtension::HasNextNote(note.Type)) return;
  CurrentSynchroPoint += LiveStageConfig::CoopliveSynchroPoints[static_cast<size_t>(evaluation)];
  synchroManager->UpdateSynchroPoint(CurrentSynchroPoint);
}

void LiveStageCoopLiveManager::RefreshStatus() {
  auto& root = stage.play->RootModel;
  auto& notes = root.ComboModel.Evaluations();
  // Totals so far, not changes since the last time. isFinishSynchroZone relies on the numeric
  // order of the states and is true from SynchroResultWait on, so a new state must fit that order.
  coopLiveStatusRequest->Asked = {.notes = {notes.begin(), notes.end()},
    .score = root.ScoreModel.CurrentScore(),
    .combo = root.ComboModel.MaxCombo(),
    .skillTapCount = SkillTapCount,
    .isClearSynchroZone = synchroManager->IsClearSynchroZoneLocal,
    .isFinishSynchroZone = currentState > CoopLiveState::SynchroZone};
}

void LiveStageCoopLiveManager::OnStatus(const ResCoopLiveStatus& status) {
  synchroManager->UpdateSynchroClearNum(status.synchroZoneClearNum);
  isSynchroZoneAllFinished = status.isFinishAllSynchroZone;
  canMeteorsTime = status.canMeteorsTime;
  for (int64_t id : status.achievedMissionIdList) {
    // An id may come again with a later status; the list of those seen keeps its points from being
    // added twice.
    if (std::ranges::find(displayedAchievedMissionIdList, id) != displayedAchievedMissionIdList.end()) continue;
    displayedAchievedMissionIdList.push_back(id);
    auto mission = std::ranges::find(missions, id, [](auto& one) { return one.master->CoopliveMissionId; });
    if (mission == missions.end()) continue;             // the server knows one that this device does not
    // The notice needs the display, the points do not.
    if (achievedMission) achievedMissionQueue.push_back(&*mission);
    multiScorePresenter->AddMultiScore(mission->master->Point);
  }
  // From here on a lost connection no longer costs the others their live.
  if (synchroManager->IsClearSynchroZoneLocal || currentState > CoopLiveState::SynchroZone) coopLiveStatusRequest->MakeInfinityRetriable();
}

void LiveStageCoopLiveManager::ShowAchievedMissionNotify() {
  if (!achievedMission || achievedMission->IsPlaying() || achievedMissionQueue.empty()) return;
  auto mission = achievedMissionQueue.front();
  achievedMissionQueue.pop_front();
  achievedMissionText->SetText(mission->description);
  achievedMissionRank->SetText(NameOf(static_cast<ScoreRank>(mission->master->Rank)));
  // Notices speed up as more wait behind this one: none gives 1, two give 1.5, six or more 2.5.
  achievedMission->SetSpeed(1 + 0.25f * static_cast<float>(std::min<size_t>(achievedMissionQueue.size(), 6)));
  achievedMission->Host().SetActive(true);
  achievedMission->Play();
}

// ---- the end

Task<> LiveStageCoopLiveManager::StopConnectStatusSendAsync() {
  if (coopLiveStatusRequest) co_await coopLiveStatusRequest->StopAsync();
}

// OnDestroy can come before MakeRequests and cannot wait for the polls to end, hence the tests and
// Forget.
void LiveStageCoopLiveManager::StopPolls() {
  if (coopLiveWaitRequest) Forget(coopLiveWaitRequest->StopAsync());
  if (coopLiveStatusRequest) Forget(coopLiveStatusRequest->StopAsync());
}

// Both requests lead here, so it can run twice; errorManager still shows just one popup.
void LiveStageCoopLiveManager::Fail(const Error& error) {
  StopPolls();
  stage.play->RootModel.PauseModel.SetPause(true);
  stage.overlays->PauseOverlay();
  Forget(errorManager->CheckShowErrorPopupAsync(error));
}

DEFINE_COMPONENT(LiveStageCoopLiveManager)
