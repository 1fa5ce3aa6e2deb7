/*
 * Builds the catalogue of charts from the reply and keeps the player's choice within it.
 * SongSelectAllChartModel owns the charts and decides which are open; SongSelectModel holds
 * pointers into it, along with the present category, difficulty and displayed list. While the reel
 * turns, the choice is just an index, aim, and Settle makes it a selection; once constructed, the
 * model settles before it replaces the displayed list. Selections reach listeners through
 * PublishSelected, and the remembered ones go to storage in SaveSelectedChart.
 */
#include "SongSelectModels.h"
#include "device/Device.h"
#include "net/TutorialManager.h"
#include "storage/SaveManager.h"

std::string_view ChartCategoryExtension::GetName(ChartCategory category) {
  using enum ChartCategory;
  switch (category) {
    case Normal: return "通常";
    case NormalMedley:
    case GalamedleyGuerrillaMedley: return "メドレー";
    case GalaliveEventSong:
    case GalamedleyEventSong:
    case QstLive: return "イベント";
    case GalaliveNewSong: return "新曲";
    case Limited: return "期間限定";
    default: return "";
  }
}

float SongSelectTextureScaleCalculator::JacketTextureScale() { return UniDeviceInfo::DeviceInfo::HasMuchMemory() ? 1 : 0.5f; }

// ---- the catalogue

// In the order of the tabs.
static constexpr std::array SortedCategories{ChartCategory::Tutorial, ChartCategory::Normal, ChartCategory::NormalMedley,
  ChartCategory::GalamedleyGuerrillaMedley, ChartCategory::GalamedleyEventSong, ChartCategory::GalaliveEventSong,
  ChartCategory::GalaliveNewSong, ChartCategory::QstLive, ChartCategory::Limited};

template<class List, class T> static bool Has(const List& list, const T& value) {
  return std::ranges::find(list, value) != std::ranges::end(list);
}

// What has none is not offered.
static bool HasPrice(const NetworkModel::ResLiveStageMain& reply, ChartCategory category) {
  auto price = reply.liveResourceInfoList.find(static_cast<int32_t>(category));
  return price != reply.liveResourceInfoList.end() && price->second.rate > 0;
}

SongSelectAllChartModel::SongSelectAllChartModel(const NetworkModel::ResLiveStageMain& reply) {
  if (reply.music.empty()) return;
  AddSongs(reply);
  if (reply.eventInfo && reply.eventInfo->medleyInfo) AddMedley(*reply.eventInfo, reply);
  // After AddSongs, since it leaves out the songs that AddSongs found playable.
  if (TutorialManager::Instance().InTutorial()) AddLockedSongsOfTutorial();
  // Sort key: place in SortedCategories, then the value itself. Normal is 1 and Limited 8; a
  // category missing from the table gets -1 and comes first.
  auto place = [](ChartCategory category) {
    auto found = std::ranges::find(SortedCategories, category);
    return std::pair(found == SortedCategories.end() ? -1 : static_cast<int>(found - SortedCategories.begin()), category);
  };
  std::ranges::sort(PlayableCategories, {}, place);
}

void SongSelectAllChartModel::AddSongs(const NetworkModel::ResLiveStageMain& reply) {
  // Whoever comes for the first time finds the open songs open.
  if (!TutorialManager::Instance().InTutorial() && !SaveManager::HasKey(SaveKey::LiveOpenedMusicIds)) {
    SaveManager::SetIntArray(SaveKey::LiveOpenedMusicIds, reply.opened);
    SaveManager::Save();
  }
  // Read after the first-visit save above, so on that visit each opened song counts as shown and
  // none waits to be released.
  auto shown = SaveManager::GetIntArray(SaveKey::LiveOpenedMusicIds);
  // Three outcomes for a lockable category: a song not in opened is Lock, one in both lists is
  // Released, and one opened but not yet shown is Releasable. With opened {3, 7} and shown {3},
  // song 7 is Releasable and song 9 is Lock.
  auto openType = [&](int32_t musicId, ChartCategory category) {
    if (!ChartCategoryExtension::IsLockTarget(category)) return ChartOpenType::Released;
    if (!Has(reply.opened, musicId)) return ChartOpenType::Lock;
    return Has(shown, musicId) ? ChartOpenType::Released : ChartOpenType::Releasable;
  };
  for (auto& [musicId, difficulties] : reply.music)
    for (auto& [difficulty, info] : difficulties) {
      LiveRecordRepository::Instance().Update(musicId, difficulty, info.record, info.reward, info.rating);
      for (int32_t number : info.categories) {
        auto category = static_cast<ChartCategory>(number);
        if (!HasPrice(reply, category) || ChartCategoryExtension::IsMedley(category)) continue;
        // One chart per difficulty and category: a song with four difficulties in two priced
        // categories gives eight.
        AllChartList.emplace_back(musicId, static_cast<Difficulty>(difficulty), category, openType(musicId, category));
        if (!Has(PlayableCategories, category)) PlayableCategories.push_back(category);
        if (auto& ids = PlayableMusicIdsByCategory[category]; !Has(ids, musicId)) ids.push_back(musicId);
      }
    }
}

// Adds normal songs under the Tutorial category as Lock, so they stand in the list beside the
// playable ones without being choosable.
void SongSelectAllChartModel::AddLockedSongsOfTutorial() {
  auto playable = PlayableMusicIdsByCategory[ChartCategory::Tutorial];
  for (auto* row : LiveMusicContentsMaster::GetByCategoryBelowDifficulty(
         static_cast<int32_t>(Difficulty::Expert), static_cast<int32_t>(ChartCategory::Normal)))
    if (!Has(playable, row->MusicId))
      AllChartList.emplace_back(row->MusicId, static_cast<Difficulty>(row->Difficulty), ChartCategory::Tutorial, ChartOpenType::Lock);
}

// While the players' gauge is full, the medley is another one.
void SongSelectAllChartModel::AddMedley(const NetworkModel::EventInfo& event, const NetworkModel::ResLiveStageMain& reply) {
  eventType = static_cast<OpenEventType>(event.eventType);
  if (eventType != OpenEventType::Galamedley) return;
  bool isFull = event.synchroInfo && event.synchroInfo->current >= event.synchroInfo->threshold;
  medleyCategory = isFull ? ChartCategory::GalamedleyGuerrillaMedley : ChartCategory::NormalMedley;
  if (!HasPrice(reply, medleyCategory)) return;
  MakeMedley(*event.medleyInfo, event.medleyInfo->eventRating);
  PlayableCategories.push_back(medleyCategory);
}
// Needs medleyCategory and eventType, which AddMedley sets. Each listed difficulty gets a new
// chart of the same songs; the old one lives on as long as somebody shares it, which
// SongSelectModel::UpdateMedley uses.
void SongSelectAllChartModel::MakeMedley(const NetworkModel::MedleyInfo& info, const std::optional<NetworkModel::EventRating>& rating) {
  MedleyPrice = info.needMoney;
  for (auto number : info.difficulties) {
    auto difficulty = static_cast<Difficulty>(number);
    MedleyChartList[difficulty] = std::make_shared<MedleyChartModel>(medleyCategory, difficulty, eventType, info.musics, info.bgm, rating);
  }
}
void SongSelectAllChartModel::UpdateMedley(const NetworkModel::MedleyInfo& info) { MakeMedley(info, {}); }

// The pointers lead into the list itself, so they hold only while it does not grow; AllChartList
// is filled in the constructor, before anyone picks from it.
template<class Test> static std::vector<ChartModel*> Pick(std::vector<ChartModel>& list, Test test) {
  std::vector<ChartModel*> found;
  for (auto& chart : list)
    if (test(chart)) found.push_back(&chart);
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
  if (ChartCategoryExtension::IsMedley(category)) {
    for (auto& [difficulty, chart] : MedleyChartList) list.push_back(difficulty);
    return list;
  }
  for (auto& chart : AllChartList)
    if (chart.Category == category && !Has(list, chart.Difficulty)) list.push_back(chart.Difficulty);
  std::ranges::sort(list);
  return list;
}

void SongSelectAllChartModel::SaveEffectPlayStatus() const {
  // With nothing stored here, the first visit after the tutorial still finds no saved list and
  // takes the opened songs as shown.
  if (TutorialManager::Instance().InTutorial()) return;
  std::vector<int32_t> open;
  // A song still Releasable stays out of the saved list, so its release is offered again next
  // time.
  for (auto& chart : AllChartList)
    if (chart.Category == ChartCategory::Normal && OpenTypeExtension::IsReleased(chart.OpenType().Value()) &&
      !Has(open, chart.MusicInfo.MusicId))
      open.push_back(chart.MusicInfo.MusicId);
  std::ranges::sort(open);
  SaveManager::SetIntArray(SaveKey::LiveOpenedMusicIds, open);
  SaveManager::Save();
}

// ---- the choice

// In the tutorial all but the first song wait, at its only difficulty.
static bool IsHers(const ChartModel& chart) { return !OpenTypeExtension::IsLock(chart.OpenType().Value()); }

SongSelectModel::SongSelectModel(const NetworkModel::ResLiveStageMain& reply, ChartCategory targetCategory, Difficulty targetDifficulty,
  std::optional<int64_t> targetMusicId)
  : charts(reply) {
  for (auto& [category, info] : reply.liveResourceInfoList)
    if (!Engine::NameOf(static_cast<ChartCategory>(category)).empty())
      resources[static_cast<ChartCategory>(category)] = LiveResourceInfoModel(info);

  // The caller's target comes first, then the category saved last time, then the first tab; with
  // no tabs it is None.
  auto category = targetCategory != ChartCategory::None ? targetCategory : static_cast<ChartCategory>(status.Category);
  auto& categories = charts.PlayableCategories;
  if (!Has(categories, category)) category = categories.empty() ? ChartCategory::None : categories.front();
  CurrentCategory = category;
  difficulties = charts.GetDifficultiesByCategory(category);
  auto difficulty = targetDifficulty != Difficulty::None ? targetDifficulty : status.GetDifficulty(category);
  if (!Has(difficulties, difficulty)) difficulty = difficulties.empty() ? Difficulty::None : difficulties.front();
  if (TutorialManager::Instance().InTutorial())
    if (auto first = std::ranges::find_if(charts.AllChartList, IsHers); first != charts.AllChartList.end()) difficulty = first->Difficulty;
  CurrentDifficulty = difficulty;

  displayed = charts.GetCharts(category, difficulty);
  auto first = [this](auto test) {
    auto found = std::ranges::find_if(displayed, test);
    return found == displayed.end() ? nullptr : *found;
  };
  // Each rule is tried when the one before finds nothing: the asked song, one waiting to be
  // released, the one remembered for the category, the first in the list. An empty list, as with a
  // medley, leaves null.
  ChartModel* chosen = targetMusicId ? first([&](auto* chart) { return chart->MusicInfo.MusicId == *targetMusicId; }) : nullptr;
  if (!chosen) chosen = first([](auto* chart) { return OpenTypeExtension::IsReleasable(chart->OpenType().Value()); });
  if (!chosen) chosen = first([&](auto* chart) { return chart->MusicInfo.MusicId == status.GetPickupMusicId(category); });
  if (!chosen && !displayed.empty()) chosen = displayed.front();
  selectedSolo = chosen;
  PublishSelected();
}

const MedleyChartModel* SongSelectModel::SelectedMedleyChart() const {
  if (!ChartCategoryExtension::IsMedley(CurrentCategory.Value())) return nullptr;
  auto found = charts.MedleyChartList.find(CurrentDifficulty.Value());
  return found == charts.MedleyChartList.end() ? nullptr : found->second.get();
}
void SongSelectModel::PublishSelected() {
  if (ChartCategoryExtension::IsMedley(CurrentCategory.Value())) SelectedChart = SelectedMedleyChart();
  else SelectedChart = selectedSolo;
}

LiveResourceInfoModel SongSelectModel::GetLiveResourceInfo(ChartCategory category) const {
  auto found = resources.find(category);
  return found == resources.end() ? LiveResourceInfoModel() : found->second;
}
const IChartModel* SongSelectModel::GetChart(const IChartModel& chart, Difficulty difficulty) {
  if (auto solo = dynamic_cast<const ChartModel*>(&chart)) {
    for (auto* other : charts.GetCharts(CurrentCategory, difficulty))
      if (other->MusicInfo.MusicId == solo->MusicInfo.MusicId) return other;
    return nullptr;
  }
  auto found = charts.MedleyChartList.find(difficulty);
  return found == charts.MedleyChartList.end() ? nullptr : found->second.get();
}

void SongSelectModel::ChangeCategory(ChartCategory category) {
  // aim is an index into displayed, so it has to be turned into a selection before that list is
  // replaced.
  Settle();
  if (selectedSolo) status.UpdatePickupMusicId(selectedSolo->Category, selectedSolo->MusicInfo.MusicId);
  difficulties = charts.GetDifficultiesByCategory(category);
  // The brackets add a 0 for a category not yet seen; a value that is not on offer is overwritten
  // by the first difficulty that is.
  auto& remembered = status.CategoryDifficultyList[static_cast<int32_t>(category)];
  if (!Has(difficulties, static_cast<Difficulty>(remembered)))
    remembered = difficulties.empty() ? 0 : static_cast<int32_t>(difficulties.front());
  auto difficulty = static_cast<Difficulty>(remembered);
  displayed = charts.GetCharts(category, difficulty);
  CurrentCategory = category;
  CurrentDifficulty = difficulty;
  // Category, difficulty and list are set by now, because the list presenter filters and sorts at
  // once and reads them from here.
  OnPlayableChartsChanged.Publish();
  PublishSelected();
}

void SongSelectModel::ChangeDifficulty(Difficulty difficulty) {
  Settle();
  status.CategoryDifficultyList[static_cast<int32_t>(CurrentCategory.Value())] = static_cast<int32_t>(difficulty);
  CurrentDifficulty = difficulty;
  // displayed still holds the former difficulty here; the list presenter answers by calling
  // UpdateSelectedIndexByFilterAndSort, which rebuilds it and finds the same song by MusicId.
  OnPlayableChartsChanged.Publish();
  PublishSelected();
}

void SongSelectModel::UpdateSelectedIndex(int listIndex) {
  // -1 means no song and is accepted; anything else outside the list is ignored and leaves the
  // selection and aim as they were.
  if (listIndex < -1 || listIndex >= std::ssize(displayed)) return;
  selectedSolo = listIndex < 0 ? nullptr : displayed[listIndex];
  // A direct choice cancels what the reel was aiming at; otherwise a later Settle would bring it
  // back.
  aim = -1;
  PublishSelected();
}
void SongSelectModel::Settle() {
  if (aim >= 0) UpdateSelectedIndex(aim);
}

// Listeners hold bare pointers to the old charts. before shares their ownership until the new
// chart is published, so they do not vanish in between.
void SongSelectModel::UpdateMedley(const NetworkModel::MedleyInfo& medleyInfo) {
  auto before = charts.MedleyChartList;         // those who look at the old one are told of the new one first
  charts.UpdateMedley(medleyInfo);
  PublishSelected();
}

int SongSelectModel::UpdateSelectedIndexByFilterAndSort(const ChartFilter& filter, const ChartSort& sort, bool isAscending) {
  Settle();
  bool inTutorial = TutorialManager::Instance().InTutorial();
  auto list = PlayableCharts();
  std::erase_if(list, [&](auto* chart) { return !filter(*chart) && !(inTutorial && IsHers(*chart)); });  // or nothing would lead on
  // Open state outranks the sort key: Releasable, Released and locked songs form three groups, and
  // the key orders only within them.
  SortByKey(list, isAscending, [&](ChartModel* chart) {
    auto open = chart->OpenType().Value();
    return std::tuple(open == ChartOpenType::Releasable, open == ChartOpenType::Released, sort(*chart));
  });

  // Uses the chart's own category, since after ChangeCategory selectedSolo may still belong to the
  // former one.
  if (selectedSolo) status.UpdatePickupMusicId(selectedSolo->Category, selectedSolo->MusicInfo.MusicId);
  int32_t musicId = status.GetPickupMusicId(CurrentCategory);
  displayed = std::move(list);
  auto found =
    std::ranges::find_if(displayed, [=](auto* chart) { return inTutorial ? IsHers(*chart) : chart->MusicInfo.MusicId == musicId; });
  // With songs 5, 9, 7 displayed and 9 remembered the index is 1; if the filter removed 9 it is 0,
  // and with nothing displayed -1.
  int index = displayed.empty() ? -1 : found == displayed.end() ? 0 : static_cast<int>(found - displayed.begin());
  UpdateSelectedIndex(index);
  return index;
}

void SongSelectModel::Release(ChartModel& chart) {
  for (auto* same : charts.GetListByMusicId(chart.MusicInfo.MusicId)) same->ReleaseChart();
  // After the loop, because it reads the open states just set; the song then counts as shown on
  // the next visit.
  charts.SaveEffectPlayStatus();
}

void SongSelectModel::SaveSelectedChart() {
  if (CurrentCategory.Value() != ChartCategory::None) {
    status.Category = static_cast<int32_t>(CurrentCategory.Value());
    status.CategoryDifficultyList[status.Category] = static_cast<int32_t>(CurrentDifficulty.Value());
  }
  // Takes the aimed song if the reel still turns, without settling, so saving publishes nothing.
  if (auto* chart = aim < 0 ? selectedSolo : displayed[aim]) status.UpdatePickupMusicId(CurrentCategory, chart->MusicInfo.MusicId);
  status.Save();
}
