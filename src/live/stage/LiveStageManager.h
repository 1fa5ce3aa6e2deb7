#pragma once
// Conducts one live: what LiveStagePlayStatus describes is made ready, counted in, played to the music, and led on to what
// comes after it.
#include "LaneKeys.h"
#include "LiveStageSoundManager.h"
#include "foundation/SceneBase.h"
#include "live/view/Hall.h"
#include "live/view/LaneView.h"
#include "live/view/Overlays.h"
#include "live/view/UIPresenter.h"

// What the stage asks of the folders above it.
struct LiveStageServices {
  static LiveStageServices& Get() { static LiveStageServices services; return services; }
  std::function<LiveStageOption(LiveSituation situation, LivePlayMode playMode)> option = [](auto, auto) { return LiveStageOption(); };
  // The live is over: sends the result where the rules say so, and gives what the next scene is told. None: the flow ended.
  struct Ending { std::shared_ptr<LiveStagePlayStatus> Status; const Live::Play& Play; bool HasSkipped; LiveResultType Result; };
  std::function<Task<std::optional<SceneParameter>>(Ending ending)> finish;
  std::function<Task<>(Ending ending)> cancel;                       // tells the server that the live was given up
  std::function<void()> back;                                        // in place of the way back that the rules know
};

class LiveStageManager : public SceneBase {
  DECLARE_COMPONENT(LiveStageManager, SceneBase)
  FIELD(lane, Ref<LaneView>);
  FIELD(hall, Ref<Hall>);
  FIELD(uiPresenter, Ref<LiveStage::Main::UIPresenter>);
  FIELD(overlayAnimationPresenter, Ref<LiveStage::Main::OverlayAnimationPresenter>);
  FIELD(fader, Ref<CanvasGroup>);                // over everything, when leaving
  FIELD(songName, Ref<Text>);                    // in the count-in
  FIELD(artistName, Ref<Text>);
  FIELD(difficultyName, Ref<Text>);
  FIELD(jacket, Ref<RawImage>);
  RECORD_END
public:
  static constexpr int32_t LiveStageFps = 60;
  void FadeOutAndMoveScene(Scene scene, SceneParameter parameter) { Forget(FadeOutAndMoveSceneAsync(scene, std::move(parameter))); }

  void OnStart() override;
  void OnPause(bool paused) override;
  void OnDestroy() override;

protected:
  bool isAnimationScene() const override { return true; }
  std::optional<std::string> bgmByName() const override { return ""; }

private:
  Task<> initializeAsync();
  Task<> buildAsync();
  Task<> startAsync();
  Task<> prePlayAsync();
  Task<> playAsync();
  Task<> mainLoopAsync(float endTime);
  Task<> loadNextMusicAsync();
  Task<> postPlayAsync();
  Task<> finishProcessAsync(bool hasSkipped);
  Task<> liveCancelAsync();
  Task<> showPauseMenuAsync();
  Task<> enablePauseMenuAsync();
  Task<> FadeOutAndMoveSceneAsync(Scene scene, SceneParameter parameter);
  Task<> failAsync(std::string reason);
  void mainUpdate();
  void onEvaluated(const Live::Play::Judged& judged);
  void pauseChanged(bool isPausing);
  LiveStageServices::Ending ending(bool hasSkipped, LiveResultType result) const { return {status, *play, hasSkipped, result}; }
  LiveResultType result() const { return play->RootModel.IsGameOver() ? LiveResultType::Failure : LiveResultType::Success; }

  std::shared_ptr<LiveStagePlayStatus> status;
  LiveStageOption option;
  std::unique_ptr<Live::Play> play;
  std::unique_ptr<LiveStage::Main::LiveStageSoundManager> sound;
  LiveStage::Main::LaneKeys keys;
  std::vector<Subscription> links;
  bool isLiveStarted = false, isResultSent = false, isOver = false, isPauseMenuShown = false;
};
