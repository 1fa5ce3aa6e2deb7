#pragma once
// The song list without its screen: which charts there are, which are open, and what is chosen.
#include "LiveResourceInfo.h"
#include "SongSelectStatus.h"
#include "live/stage/Chart.h"
#include "net/messages/LiveStart.h"

namespace ChartCategoryExtension {
constexpr bool IsMedley(ChartCategory category) { return ChartUtility::IsMedley(category); }
constexpr bool IsLockTarget(ChartCategory category) { return category == ChartCategory::Normal || category == ChartCategory::Tutorial; }
constexpr bool IsEventChart(ChartCategory category) {
  return category == ChartCategory::GalaliveNewSong || category == ChartCategory::GalamedleyEventSong || category == ChartCategory::QstLive || category == ChartCategory::Limited;
}
std::string_view GetName(ChartCategory category);
}

// Every chart that the player may see, in the server's order.
class SongSelectAllChartModel {
public:
  explicit SongSelectAllChartModel(const NetworkModel::ResLiveStageMain& reply);
  std::vector<ChartModel> AllChartList;         // stays as it is: others point into it
  std::vector<ChartCategory> PlayableCategories;

  ChartModel* GetByChartId(int64_t chartId);
  std::vector<ChartModel*> GetListByMusicId(int64_t musicId);
  std::vector<ChartModel*> GetCharts(ChartCategory category, Difficulty difficulty);
  std::vector<Difficulty> GetDifficultiesByCategory(ChartCategory category) const;
  // Songs whose opening has been shown are not opened with a celebration again.
  void SaveEffectPlayStatus() const;
};

class SongSelectModel {
public:
  using ChartFilter = std::function<bool(const ChartModel&)>;
  using ChartSort = std::function<int64_t(const ChartModel&)>;

  // None: what was chosen last.
  SongSelectModel(const NetworkModel::ResLiveStageMain& reply, ChartCategory targetCategory, Difficulty targetDifficulty, std::optional<int64_t> targetMusicId);

  Engine::ReactiveValue<ChartCategory> CurrentCategory = ChartCategory::None;
  Engine::ReactiveValue<Difficulty> CurrentDifficulty = Difficulty::None;
  Engine::ReactiveValue<ChartModel*> SelectedChart = nullptr;
  const std::vector<ChartModel*>& DisplayedCharts() const { return displayed; }
  const std::vector<Difficulty>& DisplayedDifficulties() const { return difficulties; }
  const std::vector<ChartCategory>& AllChartCategories() const { return charts.PlayableCategories; }
  int SelectedIndex() const;                    // -1: none
  const LiveResourceInfoModel* GetLiveResourceInfo(ChartCategory category) const;
  // The same song at another difficulty; none when it has none.
  ChartModel* GetChart(int64_t musicId, Difficulty difficulty);

  void ChangeCategory(ChartCategory category);
  void ChangeDifficulty(Difficulty difficulty);
  void UpdateSelectedIndex(int listIndex);
  // Shows the charts that pass, in order, and keeps the song that was chosen. The new index.
  int UpdateSelectedIndexByFilterAndSort(const ChartFilter& filter, const ChartSort& sort, bool isAscending);
  void Release(ChartModel& chart);              // shown as open from now on
  void SaveSelectedChart();

private:
  SongSelectAllChartModel charts;
  LiveStageSongSelectStatus& status = LiveStageSongSelectStatus::Load();
  Engine::OrderedMap<ChartCategory, LiveResourceInfoModel> resources;
  std::vector<ChartModel*> displayed;
  std::vector<Difficulty> difficulties;
};
