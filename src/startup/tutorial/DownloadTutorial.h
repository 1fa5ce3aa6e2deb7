#pragma once
// What the download screen does in the tutorial: at its first step all that is seen and heard until the first song has ended,
// at the last but one what the background has not brought yet.
#include "device/analytics/AttributionUseCase.h"
#include "download/DownloadScene.h"

class DownloadTutorialAction : public TutorialActionBase {
  DECLARE_COMPONENT(DownloadTutorialAction, TutorialActionBase)
  FIELD(downloadScene, Ref<DownloadScene>);
  FIELD(rootPresenter, Ref<DownloadRootPresenter>);
  FIELD(downloadView, Ref<DownloadView>);
  FIELD(leftArrow, Ref<Button>);
  FIELD(rightArrow, Ref<Button>);
  FIELD(playVoice, Ref<Button>);
  FIELD(newsButton, Ref<Button>);
  FIELD(comicButton, Ref<Button>);
  RECORD_END
public:
  Task<> SetActionAsync() override;
  void OnPause(bool isPaused) override;
  void OnLeave() override;

private:
  void SetTutorialResourceAction();
  void SetMainResourceAction();
  Task<> CloseTutorialResourceAsync();
  bool TryAgainIfFailed();
};
