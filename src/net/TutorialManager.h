#pragma once
// Where the player stands in the tutorial, as the server's replies say, and the way from one step to the next:
//
//   auto reply = co_await Ask<NetworkModel::ResTutorialGacha>();      // names the new step
//   TutorialManager::Instance().LoadSceneByCurrentTutorialId();
//
// While the player is in the prologue, at the audition and on the stage, the rest of the game arrives in the background.
#include "ResponseTop.h"
#include "engine/core/Task.h"
#include "net/messages/TutorialId.h"

class TutorialManager {
public:
  static TutorialManager& Instance() {
    static TutorialManager instance;
    return instance;
  }
  void UpdateState(const NetworkModel::Tutorial& tutorial) {
    inTutorial = tutorial.tutorialFlg;
    tutorialId = tutorial.tutorialId;
  }
  bool InTutorial() const { return inTutorial; }
  int64_t TutorialId() const { return tutorialId; }
  bool InTutorialResourceDownload() const { return IsAt(::TutorialId::TutorialResourceDownload); }
  bool InMainResourceDownload() const { return IsAt(::TutorialId::MainResourceDownload); }

  void LoadSceneByCurrentTutorialId() { LoadSceneOf(tutorialId); }
  void LoadNextScene();                          // of the step after the present one
  Engine::Task<> LoadSceneFromTitleAsync();

  // Ends when the download has begun, or when there is nothing to fetch. Once, until it is stopped.
  Engine::Task<> StartMainResourceBackgroundDownloadAsync();
  void StopMainResourceBackgroundDownload();
  Engine::Task<> CompleteMainResourceDownloadAsync();        // all is here: on to the next step
  // For a screen from which nothing leads on when a request has failed: once the player has read why, she goes on from the title.
  void GoOnFromTitle();

private:
  bool IsAt(::TutorialId step) const { return tutorialId == static_cast<int64_t>(step); }
  void LoadSceneOf(int64_t requested);
  bool inTutorial = false;
  int64_t tutorialId = 0;
  std::optional<Engine::CancelSource> backgroundDownload;
};
