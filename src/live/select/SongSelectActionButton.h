#pragma once
// The large button beside the chosen song.
#include "MusicRelease.h"
#include "SongSelectModels.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "ui/skin/Icon.h"

// Decide, see what opens the song, open it, try LEGEND, or win new tries: whichever the chart calls for.
class SongSelectActionButtonPresenter : public Component {
  DECLARE_COMPONENT(SongSelectActionButtonPresenter, Component)
  FIELD(decide, Ref<Button>);
  FIELD(decideLabel, Ref<Text>);
  FIELD(decideCaption, Ref<Text>);
  FIELD(decideIcon, Ref<Icon>);
  FIELD(resourceImage, Ref<RawImage>);          // of what an event's songs are paid with; its parent stands in the caption's place
  FIELD(resourceImageText, Ref<Text>);
  FIELD(flashCircle, Ref<Graphic>);             // goes along with the finger that holds the button
  FIELD(jacket, Ref<Button>);
  FIELD(releaseAnimation, Ref<SongSelectMusicReleaseAnimation>);
  RECORD_END
public:
  void Initialize(SongSelectUserStatusModel& userStatusModel, SongSelectModel& model);
  Stream<> OnDecide() { return decided; }
  Stream<> OnTapActionButtonOrJacket() { return tapped; }
  void OnUpdate() override;
  void OnDestroy() override { decided.Complete(); }

private:
  enum class Action { Nothing, Locked, Release, Decide, TryLegend, RecoverLegend };
  Action GetAction() const;
  void Render();
  void Press(Action action);
  void PressJacket();
  Task<> ShowReleaseConditionsAsync(ChartModel& chart);
  Task<> ReleaseAsync(ChartModel& chart);
  std::string RenderPrice();                    // none in words where a picture says it
  SongSelectUserStatusModel* userStatusModel = nullptr;
  SongSelectModel* model = nullptr;
  Subject<> decided, tapped;
  bool isLit = false;
  Subscription openState;
};
