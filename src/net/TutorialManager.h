#pragma once
// Where the player stands in the tutorial, as the server's replies say.
#include "ResponseTop.h"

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
  bool InTutorialResourceDownload() const { return tutorialId == 10; }
  bool InMainResourceDownload() const { return tutorialId == 100; }

private:
  bool inTutorial = false;
  int64_t tutorialId = 0;
};
