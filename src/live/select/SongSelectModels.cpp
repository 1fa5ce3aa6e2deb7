#include "SongSelectModels.h"
#include "net/TutorialManager.h"
#include "storage/SaveManager.h"

std::string_view ChartCategoryExtension::GetName(ChartCategory category) {
  using enum ChartCategory;
  switch (category) {
    case Normal: return "通常";
    case NormalMedley: case GalamedleyGuerrillaMedley: return "メドレー";
    case GalaliveEventSong: case GalamedleyEventSong: case QstLive: return "イベント";
    case GalaliveNewSong: return "新曲";
    case Limited: return "期間限定";
    default: return "";
  }
}

// ---- the catalogue

// In the order of the tabs.
static constexpr std::array SortedCategories{ChartCategory::Tutorial, ChartCategory::Normal, ChartCategory::NormalMedley, ChartCategory::GalamedleyGuerrillaMedley,
  ChartCategory::GalamedleyEventSong, ChartCategory::GalaliveEventSong, ChartCategory::GalaliveNewSong, ChartCategory::QstLive, ChartCategory::Limited};

template<class List, class T> static bool Has(const List& list, const T& value) { return std::ranges::find(list, value) != std::ranges::end(list); }

SongSelectAllChartModel::SongSelectAllChartModel(const NetworkModel::ResLiveStageMain& reply) {
  if (reply.music.empty()) return;
  bool inTutorial = TutorialManager::Instance().InTutorial();
  if (!inTutorial && !SaveManager::HasKey(SaveKey::LiveOpenedMusicIds)) {
    SaveManager::SetIntArray(SaveKey::LiveOpenedMusicIds, reply.opened);
    SaveManager::Save();
  }
  auto shown = SaveManager::GetIntArray(SaveKey::LiveOpenedMusicIds);
  auto openType = [&](int32_t musicId, ChartCategory category) {
    if (!ChartCategoryExtension::IsLockTarget(category)) return ChartOpenType::Released;
    if (!Has(reply.opened, musicId)) return ChartOpenType::Lock;
    return Has(shown, musicId) ? ChartOpenType::Released : ChartOpenType::Releasable;
  };
  for (auto& [musicId, difficulties] : reply.music) for (auto& [difficulty, info] : difficulties) {
    LiveRecordRepository::Instance().Update(musicId, difficulty, info.record, info.reward, info.rating);
    for (int32_t number : info.categories) {
      auto category = static_cast<ChartCategory>(number);
      if (!reply.liveResourceInfoList.contains(number) || ChartCategoryExtension::IsMedley(category)) continue;
      AllChartList.emplace_back(musicId, static_cast<Difficulty>(difficulty), category, openType(musicId, category));
      if (!Has(PlayableCategories, category)) PlayableCategories.push_back(category);
    }
  }
  if (inTutorial) {
    std::vector<int32_t> playable;
    for (auto& chart : AllChartList) if (chart.Category == ChartCategory::Tutorial) playable.push_back(chart.MusicInfo.MusicId);
    for (auto* row : LiveMusicContentsMaster::GetByCategoryBelowDifficulty(static_cast<int32_t>(Difficulty::Expert), static_cast<int32_t>(ChartCategory::Normal)))
      if (!Has(playable, row->MusicId)) AllChartList.emplace_back(row->MusicId, static_cast<Difficulty>(row->Difficulty), ChartCategory::Tutorial, ChartOpenType::Lock);
  }
  auto place = [](ChartCategory category) {
    auto found = std::ranges::find(SortedCategories, category);
    return found == SortedCategories.end() ? -1 : static_cast<int>(found - SortedCategories.begin());
  };
  std::ranges::sort(PlayableCategories, {}, place);
}

template<class Test> static std::vector<ChartModel*> Pick(std::vector<ChartModel>& list, Test test) {
  std::vector<ChartModel*> found;
  for (auto& chart : list) if (test(chart)) found.push_back(&chart);
  return found;
}
ChartModel* SongSelectAllChartModel::GetByChartId(int64_t chartId) {
  auto found = std::ranges::find(AllChartList, chartId, &ChartModel::ChartId);
  return found == AllChartList.end() ? nullptr : &*found;
}
std::vector<ChartModel*> SongSelectAllChartModel::GetListByMusicId(int64_t musicId) {
  return Pick(AllChartList, [=](auto& chart) { return chart.MusicInfo.MusicId == musicId; });
}
std::vector<ChartModel*> SongSelectAllChartModel::GetCharts(ChartCategory category, Difficulty difficulty) {
  return Pick(AllChartList, [=](auto& chart) { return chart.Category == category && chart.Difficulty == difficulty; });
}
std::vector<Difficulty> SongSelectAllChartModel::GetDifficultiesByCategory(ChartCategory category) const {
  std::vector<Difficulty> list;
  for (auto& chart : AllChartList) if (chart.Category == category && !Has(list, chart.Difficulty)) list.push_back(chart.Difficulty);
  std::ranges::sort(list);
  return list;
}

void SongSelectAllChartModel::SaveEffectPlayStatus() const {
  if (TutorialManager::Instance().InTutorial()) return;
  std::vector<int32_t> open;
  for (auto& chart : AllChartList)
    if (chart.Category == ChartCategory::Normal && chart.OpenType().Value() == ChartOpenType::Released && !Has(open, chart.MusicInfo.MusicId)) open.push_back(chart.MusicInfo.MusicId);
  std::ranges::sort(open);
  SaveManager::SetIntArray(SaveKey::LiveOpenedMusicIds, open);
  SaveManager::Save();
}

// ---- the choice

SongSelectModel::SongSelectModel(const NetworkModel::ResLiveStageMain& reply, ChartCategory targetCategory, Difficulty targetDifficulty, std::optional<int64_t> targetMusicId)
  : charts(reply) {
  for (auto& [category, info] : reply.liveResourceInfoList)
    if (!Engine::NameOf(static_cast<ChartCategory>(category)).empty()) resources[static_cast<ChartCategory>(category)] = LiveResourceInfoModel(info);

  auto category = targetCategory != ChartCategory::None ? targetCategory : static_cast<ChartCategory>(status.Category);
  auto& categories = charts.PlayableCategories;
  if (!Has(categories, category)) category = categories.empty() ? ChartCategory::None : categories.front();
  CurrentCategory = category;
  difficulties = charts.GetDifficultiesByCategory(category);
  auto difficulty = targetDifficulty != Difficulty::None ? targetDifficulty : status.GetDifficulty(category);
  if (!Has(difficulties, difficulty)) difficulty = difficulties.empty() ? Difficulty::None : difficulties.front();
  CurrentDifficulty = difficulty;

  displayed = charts.GetCharts(category, difficulty);
  auto first = [this](auto test) { auto found = std::ranges::find_if(displayed, test); return found == displayed.end() ? nullptr : *found; };
  ChartModel* chosen = targetMusicId ? first([&](auto* chart) { return chart->MusicInfo.MusicId == *targetMusicId; }) : nullptr;
  if (!chosen) chosen = first([](auto* chart) { return chart->OpenType().Value() == ChartOpenType::Releasable; });
  if (!chosen) chosen = first([&](auto* chart) { return chart->MusicInfo.MusicId == status.GetPickupMusicId(category); });
  if (!chosen && !displayed.empty()) chosen = displayed.front();
  SelectedChart = chosen;
}

int SongSelectModel::SelectedIndex() const {
  auto found = std::ranges::find(displayed, SelectedChart.Value());
  return found == displayed.end() ? -1 : static_cast<int>(found - displayed.begin());
}
const LiveResourceInfoModel* SongSelectModel::GetLiveResourceInfo(ChartCategory category) const {
  auto found = resources.find(category);
  return found == resources.end() ? nullptr : &found->second;
}
ChartModel* SongSelectModel::GetChart(int64_t musicId, Difficulty difficulty) {
  for (auto* chart : charts.GetCharts(CurrentCategory, difficulty)) if (chart->MusicInfo.MusicId == musicId) return chart;
  return nullptr;
}

void SongSelectModel::ChangeCategory(ChartCategory category) {
  if (auto chart = SelectedChart.Value()) status.UpdatePickupMusicId(CurrentCategory, chart->MusicInfo.MusicId);
  difficulties = charts.GetDifficultiesByCategory(category);
  auto& remembered = status.CategoryDifficultyList[static_cast<int32_t>(category)];
  if (!Has(difficulties, static_cast<Difficulty>(remembered))) remembered = difficulties.empty() ? 0 : static_cast<int32_t>(difficulties.front());
  auto difficulty = static_cast<Difficulty>(remembered);
  displayed = charts.GetCharts(category, difficulty);
  CurrentCategory = category;
  CurrentDifficulty = difficulty;
}

void SongSelectModel::ChangeDifficulty(Difficulty difficulty) {
  status.CategoryDifficultyList[static_cast<int32_t>(CurrentCategory.Value())] = static_cast<int32_t>(difficulty);
  CurrentDifficulty = difficulty;
}

void SongSelectModel::UpdateSelectedIndex(int listIndex) {
  if (listIndex < -1 || listIndex >= std::ssize(displayed)) return;
  SelectedChart = listIndex < 0 ? nullptr : displayed[static_cast<size_t>(listIndex)];
}

int SongSelectModel::UpdateSelectedIndexByFilterAndSort(const ChartFilter& filter, const ChartSort& sort, bool isAscending) {
  auto list = charts.GetCharts(CurrentCategory, CurrentDifficulty);
  std::erase_if(list, [&](auto* chart) { return !filter(*chart); });
  auto key = [&](ChartModel* chart) {
    auto open = chart->OpenType().Value();
    auto place = chart - charts.AllChartList.data();             // equals stay in the catalogue's order
    return std::tuple(open == ChartOpenType::Releasable, open == ChartOpenType::Released, sort(*chart), isAscending ? place : -place);
  };
  if (isAscending) std::ranges::sort(list, std::less(), key);
  else std::ranges::sort(list, std::greater(), key);

  auto before = SelectedChart.Value();
  bool isCategoryChanged = !before || before->Category != CurrentCategory.Value();
  int32_t musicId = isCategoryChanged ? status.GetPickupMusicId(CurrentCategory) : before->MusicInfo.MusicId;
  displayed = std::move(list);
  auto found = std::ranges::find(displayed, musicId, [](auto* chart) { return chart->MusicInfo.MusicId; });
  int index = displayed.empty() ? -1 : found == displayed.end() ? 0 : static_cast<int>(found - displayed.begin());
  UpdateSelectedIndex(index);
  return index;
}

void SongSelectModel::Release(ChartModel& chart) {
  for (auto* same : charts.GetListByMusicId(chart.MusicInfo.MusicId)) same->ReleaseChart();
  charts.SaveEffectPlayStatus();
}

void SongSelectModel::SaveSelectedChart() {
  if (CurrentCategory.Value() != ChartCategory::None) {
    status.Category = static_cast<int32_t>(CurrentCategory.Value());
    status.CategoryDifficultyList[status.Category] = static_cast<int32_t>(CurrentDifficulty.Value());
  }
  if (auto chart = SelectedChart.Value()) status.UpdatePickupMusicId(CurrentCategory, chart->MusicInfo.MusicId);
  status.Save();
}
