#pragma once
// The title: its look and sound may come from the server, its idols dance to the music. A tap logs the player in, or begins
// a new game on a device without an account.
#include "TitleMenu.h"
#include "ui/widgets/BackgroundChanger.h"
#include "foundation/SceneBase.h"
#include "net/messages/Account.h"
#include "ui/widgets/Tweeners.h"
#include "engine/scene/text/Text.h"

namespace TitleScene {

struct TitleModel {
  explicit TitleModel(const std::optional<NetworkModel::ResTitleTop>& reply);
  std::string BackgroundImageName, LogoImageName, BgmName, VoiceFileName, VoiceCueName;
};

namespace PlayTitleCallUseCase {
inline constexpr int DefaultCueNum = 20;
Task<> PlayTitleCallVoiceAsync(TitleModel titleModel);           // ends with the voice
}

class TitleBackgroundView : public Component {
  DECLARE_COMPONENT(TitleBackgroundView, Component)
  FIELD(commonBackgroundView, Ref<CommonBackgroundView>);
  FIELD(stage, Ref<Object>);                   // where the server names no background
  FIELD(logo, Ref<RawImage>);
  FIELD(plainLogo, Ref<Object>);               // until there is a picture
  FIELD(versionText, Ref<Text>);
  FIELD(startButton, Ref<Button>);
  FIELD(fadeTween, Ref<TweenerAlpha>);
  RECORD_END
public:
  Task<> RenderAsync(std::string backgroundImageName, std::string logoImageName);
  Task<> FadeInAsync();
  Stream<> OnClickStartButton() { return startButton->Clicked(); }

private:
  Task<> replaceLogoIfNeededAsync(std::string logoImageName);
};

class TitleView : public Component {
  DECLARE_COMPONENT(TitleView, Component)
  FIELD(menuButton, Ref<Button>);
  FIELD(loginAnimationTween, Ref<TweenerScale>);
  FIELD(tapToStartRenderer, Ref<CanvasGroup>);
  FIELD(tapToStartFadeTween, Ref<TweenerAlpha>);
  RECORD_END
public:
  static constexpr float TapToStartFadeDuration = 0.5f;
  void Initialize() { SetActiveTapToStart(true); }
  void SetActiveTapToStart(bool isActive);
  Task<> PlayLoginAnimationAsync();
  void HideLoginAnimation() { loginAnimationTween->Host().SetActive(false); }
  Stream<> OnClickMenuButton() { return menuButton->Clicked(); }
};

class TitleRootPresenter : public Component {
  DECLARE_COMPONENT(TitleRootPresenter, Component)
  FIELD(backgroundView, Ref<TitleBackgroundView>);
  FIELD(view, Ref<TitleView>);
  FIELD(menuPresenter, Ref<TitleMenuPresenter>);
  FIELD(androidBackButton, Ref<Button>);
  RECORD_END
public:
  Task<> InitializeAsync(TitleModel model);
  void CheckLoadParameter();                   // once the scene is in view: a popup would go with the one before
  Stream<> OnCompletedStartProcess() { return onCompletedStartProcess; }
  void ShowAgain();                            // the next scene did not come
  void OnDestroy() override { onCompletedStartProcess.Complete(); }

private:
  void setAndroidBackButton();
  Task<> executeStartProcessAsync();
  Task<bool> executeLoginProcessAsync();
  Task<bool> checkNeedRepairResourceAsync();
  bool isStarting = false;
  bool isLoginProcessCompleted = false;
  Subject<> onCompletedStartProcess;
};

class TitleScene : public SceneBase {
  DECLARE_COMPONENT(TitleScene, SceneBase)
  FIELD(rootPresenter, Ref<TitleRootPresenter>);
  RECORD_END
  bool isAnimationScene() const override { return true; }
  std::optional<std::string> bgmByName() const override { return model.BgmName; }
  Task<> LoadAsync() override;
  void OnEntered() override;
  Task<> GoNextPageAsync();
  TitleModel model{std::nullopt};
};

}
