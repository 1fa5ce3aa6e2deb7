#pragma once
// Where the player chooses the next song: a list of songs, the chosen one large beside it, its music playing, the whole
// screen in its colour.
#include "BackGroundModeChangePanel.h"
#include "SongSelectModels.h"
#include "engine/scene/text/Text.h"
#include "foundation/SceneBase.h"
#include "live/log/LiveLogMenu.h"
#include "player/StatusViews.h"
#include "ui/lists/ScrollList.h"
#include "ui/skin/Icon.h"
#include "ui/skin/Theme.h"

struct SongSelectLoadParameter : RetryableSceneLoadParameter {
  LOAD_PARAMETER(SongSelectLoadParameter, RetryableSceneLoadParameter)
  FIELD(Category, ChartCategory) = ChartCategory::None;          // None: as the last time
  FIELD(Difficulty, ::Difficulty) = ::Difficulty::None;
  FIELD(MusicId, std::optional<int64_t>);
  RECORD_END
};

// ---- parts of the screen

struct SongListData : IFlexibleSizeListData {
  explicit SongListData(ChartModel& chart) : Chart(&chart) {}
  ChartModel* Chart;
};

class SongListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(SongListNode, ScrollListNodeBase)
  FIELD(jacket, Ref<RawImage>);
  FIELD(title, Ref<Text>);
  FIELD(artist, Ref<Text>);
  FIELD(level, Ref<Text>);
  FIELD(levelPlate, Ref<Panel>);
  FIELD(clear, Ref<Icon>);
  FIELD(clearText, Ref<Text>);
  FIELD(lock, Ref<Object>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;

private:
  int32_t shownMusicId = 0;
};

class SongDifficultyButton : public Component {
  DECLARE_COMPONENT(SongDifficultyButton, Component)
public:
  FIELD(button, Ref<Button>);
private:
  FIELD(face, Ref<Panel>);
  FIELD(label, Ref<Text>);
  FIELD(level, Ref<Text>);
  RECORD_END
public:
  void Render(Difficulty difficulty, const ChartModel* chart, bool isChosen);

private:
  bool wasChosen = false;
};

class AchieveView : public Component {
  DECLARE_COMPONENT(AchieveView, Component)
  FIELD(value, Ref<Text>);
  FIELD(rank, Ref<Text>);
  FIELD(plate, Ref<Panel>);
  RECORD_END
public:
  void Render(const UserAchieveModel* achieve);
};

// The chosen song: jacket, names, records.
class SongSelectSelectedChartPresenter : public Component {
  DECLARE_COMPONENT(SongSelectSelectedChartPresenter, Component)
  FIELD(theme, Ref<Theme>);
  FIELD(backdrop, Ref<RawImage>);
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
  RECORD_END
public:
  void Render(const ChartModel* chart);
  void OnUpdate() override;

private:
  Task<> ShowJacketAsync(std::string fileName);
  Task<> PlayPreviewAsync(const ChartModel& chart);
  int32_t shownMusicId = 0;
  Task<> loading, preview;                              // of the latest song
};

class SongSelectRootPresenter : public Component {
  DECLARE_COMPONENT(SongSelectRootPresenter, Component)
  FIELD(listPresenter, Ref<ovo::ScrollList>);
  FIELD(selectedChartPresenter, Ref<SongSelectSelectedChartPresenter>);
  FIELD(difficultyBase, Ref<SongDifficultyButton>);
  FIELD(categories, Ref<Object>);
  FIELD(categoryBase, Ref<Toggle>);
  FIELD(decide, Ref<Button>);
  FIELD(decideLabel, Ref<Text>);
  FIELD(decideCaption, Ref<Text>);
  FIELD(legendCount, Ref<Text>);
  FIELD(total, Ref<Text>);
  FIELD(echo, Ref<Graphic>);
  RECORD_END
public:
  void Initialize(const NetworkModel::ResLiveStageMain& reply, ChartCategory category, Difficulty difficulty, std::optional<int64_t> targetMusicId);
  std::function<bool()> IsMVPlayable = [] { return true; };     // otherwise the player is asked to fetch the video first
  Stream<ChartModel*> OnDecidedChart() { return onDecidedChart; }
  const LiveResourceInfoModel* GetLiveResourceInfo(ChartCategory category) const { return model->GetLiveResourceInfo(category); }
  SongSelectModel* Model() { return model.get(); }
  void OnDestroy() override;

private:
  void MakeCategories();
  void MakeDifficulties();
  void RenderList(bool isNew);
  void RenderChart();
  void RenderAction();
  void Decide();
  std::unique_ptr<SongSelectModel> model;
  std::vector<std::shared_ptr<SongListData>> items;
  std::vector<Ref<SongDifficultyButton>> difficulties;
  Subject<ChartModel*> onDecidedChart;
  Subscription openState;
};

class SongSelectScene : public SceneBase {
  DECLARE_COMPONENT(SongSelectScene, SceneBase)
  FIELD(presenter, Ref<SongSelectRootPresenter>);
  FIELD(charisma, Ref<ovo::Component::CharismaGauge>);
  FIELD(liveLog, Ref<LiveLogMenu>);
  FIELD(liveLogButton, Ref<Button>);
  FIELD(backGroundModeChangePanel, Ref<BackGroundModeChangePanel>);
  RECORD_END
public:
  void OnStart() override;

protected:
  BgmID bgm() const override { return BgmID::None; }
  bool hasTriangles() const override { return false; }
  HelpPopupId firstViewId() const override { return HelpPopupId::HelpPopupSongSelect; }

private:
  Task<> StartAsync();
  void MoveOn(const ChartModel& chart);
};
