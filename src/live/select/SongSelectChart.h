#pragma once
// The chosen chart: its jacket, names and records, its music, and what can be done with it.
#include "BackGroundModeChangePanel.h"
#include "EventLive.h"
#include "LegendRecovery.h"
#include "MusicRelease.h"
#include "SongSelectModels.h"
#include "device/movie/MovieTexturePlayer.h"
#include "engine/scene/text/Text.h"
#include "events/live/quest/QstLiveMissionPopup.h"
#include "events/core/top/EventTopReturner.h"
#include "events/live/gala/SynchroGauge.h"
#include "player/StatusViews.h"
#include "ui/skin/Icon.h"
#include "ui/skin/Theme.h"

class AchieveView : public Component {
  DECLARE_COMPONENT(AchieveView, Component)
  FIELD(value, Ref<Text>);
  FIELD(rank, Ref<Text>);
  FIELD(plate, Ref<Panel>);
  RECORD_END
public:
  void Render(const UserAchieveModel* achieve);
};

class SongSelectSelectedChartPresenter : public Component {
  DECLARE_COMPONENT(SongSelectSelectedChartPresenter, Component)
  FIELD(theme, Ref<Theme>);
  FIELD(backdrop, Ref<RawImage>);
  FIELD(video, Ref<MovieTexturePlayer>);
  FIELD(veil, Ref<CanvasGroup>);                 // before both
  FIELD(jacket, Ref<RawImage>);
  FIELD(jacketFrame, Ref<Object>);
  FIELD(title, Ref<Text>);
  FIELD(artist, Ref<Text>);
  FIELD(typeIcon, Ref<Icon>);
  FIELD(typeText, Ref<Text>);
  FIELD(typePlate, Ref<Panel>);
  FIELD(length, Ref<Text>);
  FIELD(rating, Ref<Text>);
  FIELD(achieves, std::vector<Ref<AchieveView>>);      // score, combo, clears
  FIELD(content, Ref<CanvasGroup>);
  FIELD(favorite, Ref<Toggle>);
  FIELD(lockCover, Ref<CanvasGroup>);           // over the jacket
  FIELD(lockIcon, Ref<LockIcon>);
  FIELD(lockText, Ref<Text>);
  FIELD(legendLockCover, Ref<Object>);          // no more tries today
  FIELD(achieveButton, Ref<Button>);                   // what the chart still has to give
  FIELD(rewardsLeft, Ref<Text>);
  FIELD(musicInfoButton, Ref<Button>);
  FIELD(backGroundModeChangePanel, Ref<BackGroundModeChangePanel>);
  RECORD_END
public:
  void Initialize(SongSelectUserStatusModel& userStatusModel, SongSelectModel& model);
  // False when the song's video is to be seen and still missing: then it is offered.
  bool IsMVPlayable();
  void OnUpdate() override;

private:
  struct Song {
    std::string name, artist, jacket, length;
    const LiveMusicMaster* look;
  };
  static Song SongOf(const IChartModel& chart);
  void Render(const IChartModel* chart);
  void RenderLocks();
  Task<> ShowJacketAsync(std::string fileName);
  Task<> PlayPreviewAsync(const IChartModel* chart);
  Task<> PlayVideoAsync();
  std::string shownBgm;
  Task<> loading, preview, showing;                     // of the latest song
  SongSelectUserStatusModel* userStatusModel = nullptr;
  SongSelectModel* model = nullptr;
  Subscription openState;
};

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

// What the player has for lives of the present category.
class SongSelectUserStatusPresenter : public Component {
  DECLARE_COMPONENT(SongSelectUserStatusPresenter, Component)
  FIELD(keys, Ref<LivePointCounter>);           // that open ordinary songs
  FIELD(gauges, Ref<EventLiveGauges>);
  FIELD(galaGauge, Ref<Object>);                // one of them
  FIELD(songs, Ref<Object>);                                   // they make room for it
  FIELD(eventTopReturner, Ref<EventTopReturner>);
  FIELD(questMissionButton, Ref<ovo::Event::QstLive::QstLiveMissionButton>);
  FIELD(helpButton, Ref<Object>);               // gives way to the tabs of several kinds of songs
  FIELD(legendPlayableCountView, Ref<LegendPlayableCountView>);
  RECORD_END
public:
  void Initialize(
    SongSelectUserStatusModel& userStatusModel, SongSelectModel& model, const std::optional<NetworkModel::EventInfo>& eventInfo);

private:
  void InitializeEvent(const std::optional<NetworkModel::EventInfo>& eventInfo);
  void ShowGauges(ChartCategory category);
  Subscription openState;
};
