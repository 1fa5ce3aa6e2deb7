#pragma once
// The song list without its screen: which charts there are, which are open, and what is chosen.
#include "SongSelectStatus.h"
#include "live/stage/LiveResourceInfo.h"
#include "live/stage/MedleyChart.h"
#include "net/messages/LiveStart.h"
#include "ui/sorting/SortModel.h"

namespace ChartCategoryExtension {
constexpr bool IsMedley(ChartCategory category) { return ChartUtility::IsMedley(category); }
constexpr bool IsLockTarget(ChartCategory category) { return category == ChartCategory::Normal || category == ChartCategory::Tutorial; }
constexpr bool IsEventChart(ChartCategory category) {
  return category == ChartCategory::GalaliveNewSong || category == ChartCategory::GalamedleyEventSong ||
    category == ChartCategory::QstLive || category == ChartCategory::Limited;
}
std::string_view GetName(ChartCategory category);
}

namespace OpenTypeExtension {
constexpr bool IsReleased(ChartOpenType type) { return type == ChartOpenType::Released; }
constexpr bool IsReleasable(ChartOpenType type) { return type == ChartOpenType::Releasable; }      // open, but not yet celebrated
constexpr bool IsLock(ChartOpenType type) { return type == ChartOpenType::Lock; }
}

namespace SongSelectTextureScaleCalculator {
float JacketTextureScale();
}

// Every chart that the player may see, in the server's order.
class SongSelectAllChartModel {
public:
  explicit SongSelectAllChartModel(const NetworkModel::ResLiveStageMain& reply);
  std::vector<ChartModel> AllChartList;         // stays as it is: others point into it
  Engine::OrderedMap<Difficulty, std::shared_ptr<MedleyChartModel>> MedleyChartList;
  int32_t MedleyPrice = 0;                      // of another one
  std::vector<ChartCategory> PlayableCategories;               // in the order of the tabs
  Engine::OrderedMap<ChartCategory, std::vector<int32_t>> PlayableMusicIdsByCategory;

  ChartModel* GetByChartId(int64_t chartId);
  std::vector<ChartModel*> GetListByMusicId(int64_t musicId);
  std::vector<ChartModel*> GetCharts(ChartCategory category, Difficulty difficulty);
  std::vector<Difficulty> GetDifficultiesByCategory(ChartCategory category) const;
  void UpdateMedley(const NetworkModel::MedleyInfo& medleyInfo);
  // Songs whose opening has been shown are not opened with a celebration again.
  void SaveEffectPlayStatus() const;

private:
  void AddSongs(const NetworkModel::ResLiveStageMain& reply);
  void AddMedley(const NetworkModel::EventInfo& event, const NetworkModel::ResLiveStageMain& reply);
  void AddLockedSongsOfTutorial();
  void MakeMedley(const NetworkModel::MedleyInfo& medleyInfo, const std::optional<NetworkModel::EventRating>& rating);
  OpenEventType eventType = OpenEventType::None;
  ChartCategory medleyCategory = ChartCategory::None;
};

// What stands above the songs: tries at LEGEND and music keys, which the screen's parts use up and win back.
class SongSelectUserStatusModel {
public:
  explicit SongSelectUserStatusModel(int64_t legendPlayableCount) : CurrentLegendPlayableCount(legendPlayableCount) {}
  Engine::ReactiveValue<int64_t> CurrentLegendPlayableCount;
  Engine::Subject<> OnUpdateMusicKeyCount;
  void UpdateLegendPlayableCount(int64_t count) { CurrentLegendPlayableCount = count; }
  void OnConsumedMusicKey() { OnUpdateMusicKeyCount.Publish(); }
};

class SongSelectModel {
public:
  using ChartFilter = std::function<bool(const ChartModel&)>;
  using ChartSort = std::function<SortKey(const ChartModel&)>;

  // None: what was chosen last.
  SongSelectModel(const NetworkModel::ResLiveStageMain& reply, ChartCategory targetCategory, Difficulty targetDifficulty,
    std::optional<int64_t> targetMusicId);

  Engine::ReactiveValue<ChartCategory> CurrentCategory = ChartCategory::None;
  Engine::ReactiveValue<Difficulty> CurrentDifficulty = Difficulty::None;
  Engine::ReactiveValue<const IChartModel*> SelectedChart = nullptr;          // a song, or a medley in its category
  Engine::Subject<> OnPlayableChartsChanged;    // another category or difficulty: the list is to be filtered and sorted anew
  ChartModel* SelectedSoloChart() const { return selectedSolo; }
  const MedleyChartModel* SelectedMedleyChart() const;
  std::vector<ChartModel*> PlayableCharts() { return charts.GetCharts(CurrentCategory, CurrentDifficulty); }  // also what is not displayed
  const std::vector<ChartModel*>& DisplayedCharts() const { return displayed; }
  const std::vector<Difficulty>& DisplayedDifficulties() const { return difficulties; }
  const SongSelectAllChartModel& AllCharts() const { return charts; }
  LiveResourceInfoModel GetLiveResourceInfo(ChartCategory category) const;
  // The same song at another difficulty; none when it has none.
  const IChartModel* GetChart(const IChartModel& chart, Difficulty difficulty);

  void ChangeCategory(ChartCategory category);
  void ChangeDifficulty(Difficulty difficulty);
  void UpdateSelectedIndex(int listIndex);
  // The reel runs towards a song: it's chosen when that is there, or as soon as the choice matters.
  void AimAt(int listIndex) { aim = listIndex; }
  void Settle();
  void UpdateMedley(const NetworkModel::MedleyInfo& medleyInfo);
  // Shows the charts that pass, in order, and keeps the song that was chosen. The new index.
  int UpdateSelectedIndexByFilterAndSort(const ChartFilter& filter, const ChartSort& sort, bool isAscending);
  void Release(ChartModel& chart);  // shown as open from now on
  void SaveSelectedChart();

private:
  void PublishSelected();
  SongSelectAllChartModel charts;
  LiveStageSongSelectStatus& status = LiveStageSongSelectStatus::Load();
  Engine::OrderedMap<ChartCategory, LiveResourceInfoModel> resources;
  std::vector<ChartModel*> displayed;
  std::vector<Difficulty> difficulties;
  ChartModel* selectedSolo = nullptr;
  int aim = -1;
};
