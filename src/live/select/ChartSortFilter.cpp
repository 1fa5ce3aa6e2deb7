/*
 * Gives each chart a sort key and a yes or no for the list, and lets the player edit both choices
 * in a popup. The sort model turns the selected item into a key; the filter model shows a chart
 * only if favourite, clear state, type, artist and level all agree. The popup works directly on
 * the model it is given and counts the matching charts after each change. ChartSortFilter opens it
 * and remembers whether the list was reset since the last confirmed choice.
 */
#include "ChartSortFilter.h"
#include "engine/text/ReadingOrder.h"
#include "foundation/Utility.h"
#include "foundation/text/MessageManager.h"
#include "live/stage/LiveArtistMaster.h"
#include "live/view/ChartLook.h"
#include "net/TutorialManager.h"
#include "storage/SaveManager.h"
#include "ui/popups/PopupCreator.h"

using ovo::Component::IndexedToggleModel;

// ---- sorting

static IndexedToggleModel SortOption(ChartSortRootModel::SortItem item, MessageID text, std::string_view sign, uint32_t color) {
  return {item, MessageManager::GetMessage(text), false, sign, Engine::Color::Hex(color)};
}

ChartSortRootModel::ChartSortRootModel()
  : SortModelBase(SortSaveKey::Chart, SortFilterSlotSaveKey::Common,
      {SortOption(SortItem::Default, MessageID::LiveStageSortDefault, "star", 0xf5a524),
        SortOption(SortItem::MusicName, MessageID::LiveStageSortName, "note", 0xf0609a),
        SortOption(SortItem::Artist, MessageID::LiveStageSortArtist, "microphone", 0x9a6bf0),
        SortOption(SortItem::Level, MessageID::LiveStageSortDifficultyStar, "bolt", 0xf2603c),
        SortOption(SortItem::HighScore, MessageID::LiveStageSortScore, "crown", 0xe8a012),
        SortOption(SortItem::ClearCount, MessageID::LiveStageSortPlayCount, "flag", 0x2cae86),
        SortOption(SortItem::Rating, MessageID::LiveStageSortRating, "trophy", 0x3b8fe8),
        SortOption(SortItem::EvaluationPrecision, MessageID::LiveStageSortPrecision, "sparkle", 0x22a9bf),
        SortOption(SortItem::TotalNoteCount, MessageID::TotalNoteCount, "heart", 0xe0508c)},
      SortItem::Default) {}

// One choice gives the same kind of key for each chart, text, whole number or fraction, so the
// keys of a list can be compared with each other. A new item has to keep to this.
SortKey ChartSortRootModel::GetSortKey(const ChartModel& chart) const {
  auto& record = chart.LiveRecordModel;
  switch (static_cast<SortItem>(SortGroupModel.SelectedValue())) {
    using enum SortItem;
    // Leaves the switch for the default order at the end, where a saved value that matches no item
    // arrives too.
    case Default: break;
    case MusicName: return Engine::ReadingOrder(chart.MusicInfo.MusicReadName());
    case Artist: return int64_t{chart.MusicInfo.ArtistSortId};
    case Level: return int64_t{chart.Level};
    case HighScore: return int64_t{record.Of(AchieveType::Score).HighValue};
    case ClearCount: return int64_t{record.Of(AchieveType::Clear).HighValue};
    case Rating: return double{chart.Rating()};
    // How far the rating lies above the level: a rating of 12.75 on level 12 gives 0.75, so charts
    // of different levels can be compared.
    case EvaluationPrecision: return double{chart.Rating() - static_cast<float>(chart.Level)};
    case TotalNoteCount: return int64_t{chart.TotalNoteCount};
  }
  return int64_t{chart.MusicInfo.DefaultOrder()};
}

// ---- filtering

namespace ChartFilters {

static std::vector<IndexedToggleModel> Types() {
  using enum MusicType;
  // Icon and colour are asked from ChartLook by type, so a change there shows here as well.
  auto option = [](MusicType type, std::string name) {
    return IndexedToggleModel(type, std::move(name), true, ChartLook::IconOf(type), ChartLook::ColorOf(type));
  };
  return {option(Vocal, "ボーカリスト"), option(Variety, "バラドル"), option(Model, "モデル"), option(Player, "プレイヤー"),
    option(Dancer, "ダンサー")};
}
// One option for each row of the artist table, in its order; a new artist needs no change here.
static std::vector<IndexedToggleModel> Artists() {
  std::vector<IndexedToggleModel> options;
  for (auto& artist : LiveArtistMaster::Load()) options.emplace_back(artist.ArtistId, artist.ArtistName, true);
  return options;
}
static std::pair<int32_t, int32_t> Levels() {
  auto& rows = LiveMusicDifficultyMaster::Load();
  // minmax must not be given an empty range, so without rows both ends are 0.
  if (rows.empty()) return {};
  // Levels 3, 9 and 5 give 3 and 9. The two results are copies of rows, not references into the
  // table.
  auto [lowest, highest] = std::ranges::minmax(rows, {}, &LiveMusicDifficultyMaster::Level);
  return {lowest.Level, highest.Level};
}

}

ChartFilterRootModel::ChartFilterRootModel()
  : FilterModelBase({&FavoriteFilterModel, &ClearStateFilterModel, &TypeFilterModel, &ArtistFilterModel, &LevelFilterModel}),
    FavoriteFilterModel(FilterSaveKey::FavoriteChartFilter,
      {{FavoriteFilterItem::All, "すべて"}, {FavoriteFilterItem::On, "お気に入りのみ"}, {FavoriteFilterItem::Off, "お気に入り以外"}},
      FavoriteFilterItem::All),
    ClearStateFilterModel(FilterSaveKey::ClearStateChartFilter,
      {{ClearStateFilterItem::All, "すべて"}, {ClearStateFilterItem::Playable, "プレイ可能"}, {ClearStateFilterItem::NotClear, "未クリア"},
        {ClearStateFilterItem::NotScoreS, "SCORE S 未達成"}, {ClearStateFilterItem::NotComboS, "COMBO S 未達成"},
        {ClearStateFilterItem::NotClearS, "CLEAR S 未達成"}, {ClearStateFilterItem::NotFullPerfect, "FULL PERFECT 未達成"},
        {ClearStateFilterItem::NotClearLegendMission, "LEGENDミッション 未クリア"}},
      ClearStateFilterItem::All),
    TypeFilterModel(FilterSaveKey::TypeChartFilter, SortFilterSlotSaveKey::Common, ChartFilters::Types()),
    ArtistFilterModel(FilterSaveKey::ArtistChartFilter, SortFilterSlotSaveKey::Common, ChartFilters::Artists()),
    LevelFilterModel(FilterSaveKey::LevelChartFilter, ChartFilters::Levels().first, ChartFilters::Levels().second) {
  // Comes before loading, so that a choice left from the tutorial is already replaced in the save
  // data when it is read.
  ForgetFirstChoice();
  LoadSaveData();
}

// In the tutorial her song is shown whatever is chosen. Afterwards the same choice might leave her without any.
void ChartFilterRootModel::ForgetFirstChoice() {
  constexpr auto chosenInTutorial = "songFilterOfTutorial";
  // During the tutorial only the mark is set; the choice itself stays until the models are built
  // again afterwards.
  if (TutorialManager::Instance().InTutorial()) return SaveManager::SetBool(chosenInTutorial, true);
  if (!SaveManager::HasKey(chosenInTutorial)) return;
  // Without the mark nothing is reset, so deleting it makes this happen once and later choices of
  // the player survive.
  SaveManager::DeleteKey(chosenInTutorial);
  Reset();
  Save();
}

bool ChartFilterRootModel::CanDisplay(const ChartModel& chart) const {
  // The chart's own state is put as a filter item, to be compared with the selected one: a
  // favourite gives On, so it passes with All or On and is hidden with Off.
  auto favorite = chart.IsFavorite().Value() ? FavoriteFilterItem::On : FavoriteFilterItem::Off;
  return (FavoriteFilterModel.Is(FavoriteFilterItem::All) || FavoriteFilterModel.Is(favorite)) && HasClearState(chart) &&
    TypeFilterModel.Passes(chart.MusicType()) && ArtistFilterModel.Passes(chart.MusicInfo.ArtistId()) &&
    LevelFilterModel.Passes(chart.Level);
}

bool ChartFilterRootModel::HasClearState(const ChartModel& chart) const {
  auto& record = chart.LiveRecordModel;
  // Relies on the ranks being declared in ascending order: S itself and whatever lies above it
  // count as reached.
  auto isBelowS = [&](AchieveType type) { return record.Of(type).HighRank < AchieveRank::S; };
  // The items with Not keep the charts where something is still to be done, so a chart leaves the
  // list once it is achieved.
  switch (static_cast<ClearStateFilterItem>(ClearStateFilterModel.SelectedValue())) {
    using enum ClearStateFilterItem;
    case All: break;
    case Playable: return chart.OpenType().Value() == ChartOpenType::Released;
    case NotClear: return record.ClearCount() == 0;
    case NotScoreS: return isBelowS(AchieveType::Score);
    case NotComboS: return isBelowS(AchieveType::Combo);
    case NotClearS: return isBelowS(AchieveType::Clear);
    // The highest rating depends on the level, so both are needed to tell whether it is reached.
    case NotFullPerfect: return !RatingNumber::IsMax(chart.RatingInt(), chart.Level);
    case NotClearLegendMission: return chart.IsNotClearLegendMission();
  }
  // All comes here, and so does a saved value that matches no item: rather every chart than an
  // empty list.
  return true;
}

// ---- the popup

void ChartSortFilterPopup::Edit(ChartSortFilterModel& edited, std::vector<ChartModel*> targetModels, SortFilterTab tab) {
  // Only the address is kept, and the charts are pointers too, so both must outlive the editing.
  // They are set first because Render and ShowCount read them.
  model = &edited;
  charts = std::move(targetModels);
  auto& sort = edited.SortModel;
  auto& filter = edited.FilterModel;
  // The level range is missing from these groups as it has no toggles: the two steppers edit it,
  // and ShowLevels brings them up to date.
  SortFilterPopup::Edit(edited,
    {&sort.SortGroupModel, &sort.AscDescModel, &filter.FavoriteFilterModel.Options, &filter.ClearStateFilterModel.Options,
      &filter.TypeFilterModel.Options, &filter.ArtistFilterModel.Options},
    tab);
  Render();
}

void ChartSortFilterPopup::initialize() {
  SortFilterPopup::initialize();
  // The handlers read model only when something changes, so they can be registered before Edit has
  // set it.
  for (auto& group : groups) group->OnValueChanged().Subscribe(*this, [this] { ShowCount(); });
  lowerStepper->OnValueChanged().Subscribe(*this, [this](int64_t level) {
    model->FilterModel.LevelFilterModel.UpdateLowerRange(level);
    ShowCount();
  });
  upperStepper->OnValueChanged().Subscribe(*this, [this](int64_t level) {
    model->FilterModel.LevelFilterModel.UpdateUpperRange(level);
    ShowCount();
  });
  // Ends in ShowLevels, since the steppers still hold the old numbers after the model is reset;
  // the count follows from there.
  levelResetButton->Clicked().Subscribe(*this, [this] {
    model->FilterModel.LevelFilterModel.Reset();
    ShowLevels();
  });
}

// Resets only the tab in view, so clearing the filters leaves the order as it was.
void ChartSortFilterPopup::Reset() {
  if (Tab() == SortFilterTab::Sort) model->SortModel.Reset();
  else model->FilterModel.Reset();
}

void ChartSortFilterPopup::Render() {
  SortFilterPopup::Render();
  ShowLevels();
}

void ChartSortFilterPopup::ShowLevels() {
  auto& level = model->FilterModel.LevelFilterModel;
  // Both steppers run over the whole range and are not limited by each other here; the current
  // ends are read back from the model.
  lowerStepper->Initialize(level.CurrentLowerRange(), level.MaxNum, level.MinNum);
  upperStepper->Initialize(level.CurrentUpperRange(), level.MaxNum, level.MinNum);
  ShowCount();
}

void ChartSortFilterPopup::ShowCount() {
  // Asks the same CanDisplay as the filter itself, over all charts given to Edit. With 120 charts
  // of which 30 pass, the message gets 120 first and then 30.
  auto shown = std::ranges::count_if(charts, [this](auto* chart) { return model->FilterModel.CanDisplay(*chart); });
  currentChartNumText->SetText(MessageManager::GetMessage(MessageID::ChartFilterLiveMusicNum, charts.size(), shown));
}

// ---- above the list

Task<bool> ChartSortFilter::EditAsync(SortFilterTab tab) {
  auto popup = co_await PopupCreator::CreatePopupAsync<ChartSortFilterPopup>();
  popup->Edit(model, targetModels, tab);
  bool isChosen = co_await popup->ShowAndWaitHidePopupAsync();
  // A confirmed choice ends the reset state. If the popup is closed without one after a Reset, the
  // model is reset again: a lower level moved to 10 in the popup is taken back. Without an earlier
  // Reset, nothing is undone here.
  if (isChosen) isReset = false;
  else if (isReset) model.Reset();              // the list still shows every song
  co_return isChosen;
}

void ChartSortFilter::Reset() {
  // Stays set through any number of popups closed without a choice, until EditAsync sees a
  // confirmed one.
  isReset = true;
  model.Reset();
  Changed();
}

DEFINE_COMPONENT(ChartSortFilterPopup)
DEFINE_COMPONENT(ChartSortFilter)
