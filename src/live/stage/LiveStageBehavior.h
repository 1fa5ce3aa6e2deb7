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
  std::function<void()> BackAction = [] {};
  ::ResultSendTiming ResultSendTiming{};
  ::CancelActionType CancelActionType{};

  static LiveStageBehavior& Instance() {
    static LiveStageBehavior behavior;
    return behavior;
  }
  // Kinds that are never played leave the rules as they were.
  static const LiveStageBehavior& LoadValues(LiveSituation situation);
  std::pair<Scene, SceneParameter> GetBackScene() const;
};

namespace LiveSituationExtension {
ConsumeSituation ToConsumeSituation(LiveSituation situation);
bool CanRetryLiveStage(LiveSituation situation);
std::string_view GetNextSceneButtonLabel(LiveSituation situation);
}
