#pragma once
// What each kind of live allows, and where it leads.
#include "LiveTypes.h"
#include "foundation/Scene.h"

struct LiveStageBehavior {
  bool CanPause = false;
  bool CanSaveReplay = false;
  bool CanResume = false;                       // after an interruption
  bool IsMedleyStyle = false;
  bool IsMonitorLeft = false;                   // many misses in a row pause the live
  bool ExistsGameOver = false;
  bool CanPlayDialog = false;
  OpenEventType EventType = OpenEventType::None;
  Scene MoveToScene = Scene::None;              // None: back
  void (*BackAction)() = [] {};
  ::ResultSendTiming ResultSendTiming{};
  ::CancelActionType CancelActionType{};

  static const LiveStageBehavior& Of(LiveSituation situation);
  // Those of the live that is played: its stage loads them.
  static const LiveStageBehavior& Instance() { return current; }
  static const LiveStageBehavior& LoadValues(LiveSituation situation);
  std::pair<Scene, SceneParameter> GetBackScene() const;         // the event's top; the list of songs outside of events

private:
  static LiveStageBehavior current;
};

namespace LiveSituationExtension {
ConsumeSituation ToConsumeSituation(LiveSituation situation);
bool CanRetryLiveStage(LiveSituation situation);
std::string_view GetNextSceneButtonLabel(LiveSituation situation);
}
