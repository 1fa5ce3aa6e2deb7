#pragma once
// A room that plays a song together: begins at the same moment, tells the server how this player does, and shows what the
// others reach. The stage makes one from the template "Live/Coop".
#include "LiveStageCoopLiveSynchroManager.h"
#include "MultiPlayWaitingMeter.h"
#include "MultiScore.h"
#include "CoopLiveErrorManager.h"
#include "events/multiplayer/coop/CoopliveMissionMaster.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "live/view/Overlays.h"
#include "net/MultiPlayRequest.h"
#include "net/messages/CoopLive.h"
#include <deque>

ENUMERATION(CoopLiveState, int32_t, SynchroZoneWait = 0, SynchroZone = 1, SynchroResultWait = 2, MeteorsTimeWait = 3, MeteorsTime = 4)

class LiveStageCoopLiveManager : public Component {
  DECLARE_COMPONENT(LiveStageCoopLiveManager, Component)
  FIELD(achievedMission, OptionalRef<ClipPlayer>);       // the notice
  FIELD(achievedMissionText, OptionalRef<Text>);
  FIELD(achievedMissionRank, OptionalRef<Text>);
  FIELD(synchroManager, Ref<LiveStageCoopLiveSynchroManager>);
  FIELD(errorManager, Ref<CoopLiveErrorManager>);
  FIELD(multiScorePresenter, Ref<MultiScorePresenter>);
  FIELD(waitingMeterParent, Ref<Object>);
  RECORD_END
public:
  static constexpr int MaxRetryCount = 10;
  struct Stage {
    Live::Play* play = nullptr;                          // for as long as the stage lasts
    std::shared_ptr<LiveStagePlayStatus> status;
    Ref<LiveStage::Main::OverlayAnimationPresenter> overlays;
    CoopLiveErrorManager::MoveScene moveScene;
    std::function<void()> playMeteorsTime;               // of the background, where it has one
  };
  Task<> InitializeAsync(Stage newStage);
  // Until everybody is ready, and the moment at which all begin. After a failure it never ends: the room is being left.
  Task<> WaitMembersAsync();
  void UpdateCoopLiveState(int32_t musicId);             // each frame, before the notes
  void ShowAchievedMissionNotify();                      // each frame, after them
  void CountSkillTap(const NoteBase& note);              // notes that keep the combo
  void CountSynchroNote(const NoteBase& note, Evaluation evaluation);
  Task<> StopConnectStatusSendAsync();                   // until no poll is under way

  int32_t SkillTapCount = 0;
  LiveStageCoopLiveSynchroManager& SynchroManager() { return *synchroManager; }
  CoopLiveState CurrentState() const { return currentState; }
  void OnDestroy() override { StopPolls(); }

private:
  using Error = Orrery::Network::Error;
  void PrepareMissions(int32_t musicId);
  void PrepareZone(int32_t musicId);
  void MakeRequests();
  void RefreshStatus();
  void OnStatus(const NetworkModel::ResCoopLiveStatus& status);
  void Fail(const Error& error);
  void StopPolls();

  Stage stage;
  CoopLiveState currentState = CoopLiveState::SynchroZoneWait;
  int32_t CurrentSynchroPoint = 0, synchroZoneNoteNum = 0, memberCount = 0, ghostCount = 0;
  bool isSynchroZoneAllFinished = false, canMeteorsTime = false;
  struct Mission {
    const CoopliveMissionMaster* master;
    std::string description;
  };
  std::vector<Mission> missions;                         // of this song
  std::vector<int64_t> displayedAchievedMissionIdList;
  std::deque<const Mission*> achievedMissionQueue;
  Ref<MultiPlayWaitingMeter> waitingMeter;
  std::shared_ptr<Orrery::Network::MultiPlayRequest<NetworkModel::ResCoopLiveWait>> coopLiveWaitRequest;
  std::shared_ptr<Orrery::Network::MultiPlayRequest<NetworkModel::ResCoopLiveStatus>> coopLiveStatusRequest;
};
