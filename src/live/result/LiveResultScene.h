#pragma once
// After a live: the result, screen by screen, with ways on, back, past it, and into the same song once more.
#include "LiveResultPhase.h"
#include "engine/scene/ui/Button.h"
#include "foundation/SceneBase.h"
#include "live/select/LiveStageConnect.h"
#include "live/select/LiveViews.h"
#include "player/StatusViews.h"

// The buttons below every screen. One press, and none of them answers until the next screen stands.
class LiveResultCommonFrontView : public Component {
  DECLARE_COMPONENT(LiveResultCommonFrontView, Component)
  FIELD(chartInfo, Ref<ChartInfoView>);
  FIELD(modeMark, Ref<Object>);                 // of a live that was no ordinary one
  FIELD(modeText, Ref<Text>);
  FIELD(buttons, Ref<CanvasGroup>);
  FIELD(okButton, Ref<Button>);
  FIELD(skipButton, Ref<Button>);
  FIELD(backButton, Ref<Button>);
  FIELD(nextButton, Ref<Button>);
  FIELD(nextText, Ref<Text>);
  FIELD(retryButton, Ref<Button>);
  FIELD(homeButton, Ref<Button>);
  FIELD(charisma, Ref<ovo::Component::CharismaGauge>);         // what another try would cost is taken from it
  RECORD_END
public:
  enum class Choice { Ok, Skip, Back, Next, Retry, Home };
  Stream<Choice> OnChosen() { return chosen; }
  void Initialize(const LiveResultModel& model);
  void Hide();
  void ShowMiddle(bool canGoBack);
  void ShowLast(const LiveResultModel& model, bool canGoBack);
  void ShowOkOnly();
  void WakeUp() { buttons->SetInteractable(true); }             // what was chosen did not come to pass

private:
  void Show(std::initializer_list<Ref<Button>> shown);
  Subject<Choice> chosen;
};

class LiveResultScene : public SceneBase, public IPointerClick {
  DECLARE_COMPONENT(LiveResultScene, SceneBase)
  FIELD(commonFrontView, Ref<LiveResultCommonFrontView>);
  FIELD(presenters, std::vector<Ref<LiveResultPhasePresenterBase>>);
  FIELD(normalConnect, Ref<LiveStageConnectNormal>);
  RECORD_END
public:
  void OnStart() override { Forget(StartAsync()); }
  void OnPointerClick(const PointerEvent&) override { if (current) current->SkipAnimation(); }

protected:
  bool hasCover() const override { return true; }
  bool hasTriangles() const override { return false; }

private:
  Task<> StartAsync();
  Task<> SwitchPhaseAsync(LiveResultTransitionId id);
  Task<> ShowPhaseAsync();
  void ShowButtons();
  void Choose(LiveResultCommonFrontView::Choice choice);
  void End();
  void Retry();
  LiveResultModel model;
  OptionalRef<LiveResultPhasePresenterBase> current;
};
