#pragma once
// Where the player chooses the next song: a list of songs, the chosen one large beside it, its music playing, the whole
// screen in its colour.
#include "SongSelectActionButton.h"
#include "SongSelectList.h"
#include "SongSelectMenu.h"
#include "SongSelectSelectedChart.h"
#include "SongSelectUserStatus.h"
#include "foundation/SceneBase.h"
#include "live/rating/TotalRateView.h"
#include "presents/campaigns/TrainingCampaign.h"

// Owns what is known and chosen; each part of the screen shows its share of it, and changes it.
class SongSelectRootPresenter : public Component {
  DECLARE_COMPONENT(SongSelectRootPresenter, Component)
  FIELD(categoryPresenter, Ref<SongSelectCategoryPresenter>);
  FIELD(difficultyPresenter, Ref<SongSelectDifficultyPresenter>);
  FIELD(listPresenter, Ref<SongSelectListPresenter>);
  FIELD(selectedChartPresenter, Ref<SongSelectSelectedChartPresenter>);
  FIELD(userStatusPresenter, Ref<SongSelectUserStatusPresenter>);
  FIELD(actionButtonPresenter, Ref<SongSelectActionButtonPresenter>);
  FIELD(totalRate, Ref<LiveStage::TotalRateView>);
  FIELD(animationParent, Ref<Object>);          // moves in whenever it is switched on
  FIELD(screenEcho, Ref<RawImage>);
  RECORD_END
public:
  void Initialize(
    const NetworkModel::ResLiveStageMain& reply, ChartCategory category, Difficulty difficulty, std::optional<int64_t> targetMusicId);
  Stream<const IChartModel*> OnDecidedChart() { return onDecidedChart; }
  Task<> PlayInAnimationAsync();
  LiveResourceInfoModel GetLiveResourceInfo(ChartCategory category) const { return selectedChartModel->GetLiveResourceInfo(category); }
  void OnDestroy() override;

private:
  Task<> DecideAsync();
  void ShowTotalRate(int64_t totalRating);
  std::optional<NetworkModel::MacaronInfo> macarons;
  std::unique_ptr<SongSelectModel> selectedChartModel;
  std::unique_ptr<SongSelectUserStatusModel> userStatusModel;
  Subject<const IChartModel*> onDecidedChart;
};

class SongSelectScene : public SceneBase {
  DECLARE_COMPONENT(SongSelectScene, SceneBase)
  FIELD(presenter, Ref<SongSelectRootPresenter>);
  FIELD(menu, Ref<SongSelectMenu>);
  FIELD(trainingCampaigns, Ref<ovo::Component::TrainingCampaignIconList>);
  RECORD_END
protected:
  Task<> LoadAsync() override;
  void OnEntered() override;
  BgmID bgm() const override { return BgmID::None; }
  bool hasTriangles() const override { return false; }
  HelpPopupId firstViewId() const override { return HelpPopupId::HelpPopupSongSelect; }

private:
  void MoveGuestSelectScene(const IChartModel& chart);
  bool hasEventEnded = false;                   // for whose songs she has come
};
