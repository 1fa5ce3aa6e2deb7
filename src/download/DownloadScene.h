#pragma once
// The download screen: a scene of its own for new revisions, and the same over the present scene for single files.
//
//   SceneManager::Instance().LoadScene(Scene::Download);                        asks the server what is new
//   GameUtility::ShowDownloadSubSceneAsync(std::make_shared<DownloadSceneLoadParameter>(files, size));
#include "DownloadViews.h"
#include "foundation/GameUtility.h"
#include "foundation/SceneBase.h"
#include "storage/download/DownloadModel.h"

class DownloadRootPresenter : public Component {
  COMPONENT(DownloadRootPresenter, Component)
  FIELD(downloadView, Ref<DownloadView>);
  RECORD_END
public:
  Task<> InitializeAsync(std::shared_ptr<DownloadViewModel> viewModel, std::shared_ptr<DownloadSceneLoadParameter> loadParameter);
  // Ends when the player has closed what is said at the end.
  Task<> StartDownloadAsync();
  bool IsComplete() const { return isComplete; }             // all of it came
  bool IsUpdate() const { return downloadModel && downloadModel->IsUpdate; }
  Stream<> OnStartDownload() { return onStartDownload; }
  Stream<> OnTapClose() { return onTapClose; }
  void OnDestroy() override;

private:
  Task<> TellAsync(std::string text, std::string title);
  Task<> ConfirmSizeAsync();
  Task<std::optional<std::string>> RunAsync();  // what the player has yet to hear of a failure; none when there was none

  std::shared_ptr<DownloadViewModel> viewModel;
  std::optional<DownloadModel> downloadModel;
  bool isComplete = false;
  Subject<> onStartDownload, onTapClose;
};

class DownloadScene : public SceneBase {
  COMPONENT(DownloadScene, SceneBase)
  FIELD(rootPresenter, Ref<DownloadRootPresenter>);
  RECORD_END
public:
  std::function<void()> OnDownloadFinishForTutorial;         // set by the tutorial's script; not after a failure

private:
  Task<> LoadAsync() override;
  void OnEntered() override { Forget(DownloadAsync()); }
  BgmID bgm() const override { return BgmID::Title; }
  bool hasCover() const override { return true; }
  Task<> DownloadAsync();
  void Close();
};

namespace ovo {

class TemplateLikeDownloadScene : public SubSceneBase, public IDownloadPanel {
  COMPONENT(TemplateLikeDownloadScene, SubSceneBase)
  FIELD(rootPresenter, Ref<DownloadRootPresenter>);
  RECORD_END
public:
  Task<> LoadAsync() override;
  Task<> DownloadAsync() override;
};

}
