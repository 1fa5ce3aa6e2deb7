#pragma once
// The chosen song: its jacket, names and records, its music and video.
#include "BackGroundModeChangePanel.h"
#include "MusicRelease.h"
#include "SongSelectModels.h"
#include "device/movie/MovieTexturePlayer.h"
#include "engine/scene/text/Text.h"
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
