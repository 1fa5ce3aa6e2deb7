#pragma once
// Conducts one live: what LiveStagePlayStatus describes is made ready, counted in, played to the music, and led on to what
// comes after it.
#include "LiveStageNetworkManager.h"
#include "LiveStageSoundManager.h"
#include "foundation/SceneBase.h"
#include "live/backdrop/BackgroundSpriteRenderers.h"
#include "live/backdrop/LiveStageMode.h"
#include "live/coop/LiveStageCoopLiveManager.h"
#include "live/coop/LiveStageCoopLiveModeManager.h"
#include "live/cutins/LiveStageCutinManager.h"
#include "live/stage/LaneKeys.h"
#include "live/view/BackgroundSettingPopup.h"
#include "live/view/LaneView.h"
#include "live/view/Overlays.h"
#include "live/view/ReplayView.h"
#include "live/view/UIPresenter.h"
#include "ui/widgets/Ticker.h"

// A live that was opened directly has no player and no way back: what then follows it.
struct AfterDirectLive {
  std::function<Task<>(const LiveStagePlayStatus& status, const Live::Play& play)> showResult;
  std::function<void()> back;
};

// What a live changes of screen, pace, sleep and sound is as before when this goes, on whichever way the live was left.
struct OutsideOfLive {
  OutsideOfLive() = default;
  OutsideOfLive(const OutsideOfLive&) = delete;
  ~OutsideOfLive();
};

class LiveStageManager : public SceneBase {
  DECLARE_COMPONENT(LiveStageManager, SceneBase)
  FIELD(lane, Ref<LaneView>);
  FIELD(backdrop, Ref<Object>);                  // holds the manager of the background mode
  FIELD(backgroundSprites, Ref<BackgroundSpriteRenderers>);
  FIELD(uiPresenter, Ref<LiveStage::Main::UIPresenter>);
  FIELD(overlayAnimationPresenter, Ref<LiveStage::Main::OverlayAnimationPresenter>);
  FIELD(backgroundSetting, Ref<BackgroundSettingPopup>);
  FIELD(replay, Ref<LiveStage::Main::ReplayView>);
  FIELD(cutins, Ref<LiveStage::Main::LiveStageCutinManager>);
  FIELD(fader, Ref<CanvasGroup>);                // over everything, when leaving
  FIELD(songName, Ref<Text>);                    // in the count-in
  FIELD(artistName, Ref<Text>);
  FIELD(difficultyName, Ref<Text>);
  FIELD(jacket, Ref<RawImage>);
  FIELD(keyCaps, Ref<Object>);                   // which key plays which lane
  RECORD_END
public:
  static constexpr int32_t LiveStageFps = 60;
  static inline AfterDirectLive direct;       // empty for everybody else
  void FadeOutAndMoveScene(Scene scene, SceneParameter parameter) { Forget(FadeOutAndMoveSceneAsync(scene, std::move(parameter))); }

  void OnPause(bool paused) override;
  void OnLeave() override;
  void OnDestroy() override;

protected:
  Task<> LoadAsync() override;
  void OnEntered() override { Forget(startAsync()); }
  bool isAnimationScene() const override { return true; }
  std::optional<std::string> bgmByName() const override { return ""; }

private:
  friend struct LiveStageTools;                  // of the developers

  // LiveStageSetup.cpp
  Task<> BuildAsync();
  Task<> BuildPlayAsync();
  void BuildBackgroundSetting();
  void BuildDisplays();
  Task<> BuildBackdropAsync();
  Task<> BuildCutinsAsync();
  Task<> initCoopLiveAsync();

  Task<> startAsync();
  Task<> prePlayAsync();
  Task<> playAsync();
  Task<> mainLoopAsync(float endTime);
  Task<> loadNextMusicAsync();
  Task<> postPlayAsync();
  Task<> finishProcessAsync(bool hasSkipped);
  Task<> liveCancelAsync();
  Task<> ShowPauseMenuAsync();
  Task<> enablePauseMenuAsync();
  Task<bool> KeepLookAsync(BackgroundSettingPopup::Look look);
  Task<> FadeOutAndMoveSceneAsync(Scene scene, SceneParameter parameter);
  Task<> LeaveStageAsync();
  void GiveUp();
  bool CanGoOnLater() const;
  void KeepProgress();
  void KeepOnTheWay();
  void mainUpdate();
  void BeginFinale();
  NetworkModel::ReqLiveResult createResultRequestParam();
  void OnEvaluated(const Live::Play::Judged& judged);
  void PauseChanged(bool isPausing);
  // in combo
  LiveBackgroundMode ShownMode() const;
  int32_t DialogInterval() const { return LiveStageConfig::DialogCutinIntervals[static_cast<size_t>(status->Chart->Difficulty())]; }

  std::shared_ptr<LiveStagePlayStatus> status;
  LiveStageOption option;
  std::unique_ptr<Live::Play> play;
  std::unique_ptr<LiveStage::Main::LiveStageSoundManager> sound;
  LiveStage::Main::LaneKeys keys;
  LiveStageNetworkManager network;
  std::optional<Ticker::Pause> noNews;
  std::optional<OutsideOfLive> outside;
  Ref<LiveStageModeBase> modeManager;
  Ref<LiveStageCoopLiveManager> CoopLiveManager;         // of a room; none in any other live
  bool isLiveStarted = false, isLeaving = false, isPauseMenuShown = false, isFinale = false;
  bool hasLeft = false;                          // to another window, while no song played
  double keptAt = 0;
};
