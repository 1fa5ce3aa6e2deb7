/*
 * Puts charts in order and decides which of them are seen, through one model that is handed to the
 * popup and read by the buttons. A list asks ChartSortFilter, which passes GetSortKey and
 * CanDisplay on to the two root models and keeps no answer of its own, so a list has to ask again
 * after a change. The popup's Edit takes the model by reference and the charts as plain pointers,
 * so neither may go away while the popup uses them.
 */
#pragma once
// How the song list is sorted and what it shows, with the buttons above it and their popup. Every list of songs shares the choice.
#include "live/stage/Chart.h"
#include "player/Stepper.h"
#include "ui/sorting/SortFilterButtons.h"

class ChartSortRootModel : public SortModelBase {
public:
  // The numbers begin at 1, so a zeroed value is none of these.
  MEMBER_ENUMERATION(SortItem, int32_t, Default = 1, MusicName = 2, Artist = 3, Level = 4, HighScore = 5, ClearCount = 6, Rating = 7,
    EvaluationPrecision = 8, TotalNoteCount = 9)
  ChartSortRootModel();
  SortKey GetSortKey(const ChartModel& chart) const;
};

class ChartFilterRootModel : public FilterModelBase {
public:
  MEMBER_ENUMERATION(FavoriteFilterItem, int32_t, All = 1, On = 2, Off = 3)
  MEMBER_ENUMERATION(ClearStateFilterItem, int32_t, All = 1, Playable = 2, NotClear = 3, NotScoreS = 4, NotComboS = 5, NotClearS = 6,
    NotFullPerfect = 7, NotClearLegendMission = 8)
  ChartFilterRootModel();
  RadioButtonFilterModel FavoriteFilterModel, ClearStateFilterModel;
  CheckBoxFilterModel TypeFilterModel, ArtistFilterModel;
  ValueRangeFilterModel LevelFilterModel;
  bool CanDisplay(const ChartModel& chart) const;

private:
  void ForgetFirstChoice();
  bool HasClearState(const ChartModel& chart) const;
};

class ChartSortFilterModel : public ListSettingGroup {
public:
  // The base is constructed before both members, so its constructor may keep these addresses but
  // must not read through them yet.
  ChartSortFilterModel() : ListSettingGroup({&SortModel, &FilterModel}) {}
  ChartSortRootModel SortModel;
  ChartFilterRootModel FilterModel;
};

class ChartSortFilterPopup : public SortFilterPopup {
  DECLARE_COMPONENT(ChartSortFilterPopup, SortFilterPopup)
  FIELD(currentChartNumText, Ref<Text>);
  FIELD(lowerStepper, Ref<ovo::Component::Stepper>);
  FIELD(upperStepper, Ref<ovo::Component::Stepper>);
  FIELD(levelResetButton, Ref<Button>);
  RECORD_END
public:
  void Edit(ChartSortFilterModel& model, std::vector<ChartModel*> targetModels, SortFilterTab tab);

protected:
  void initialize() override;
  bool AsksBeforeDiscarding() const override { return false; }
  void Reset() override;                        // of the page that is seen
  void Render() override;

private:
  void ShowLevels();
  void ShowCount();
  // Not owned, and null until a model is given.
  ChartSortFilterModel* model = nullptr;
  std::vector<ChartModel*> charts;
};

class ChartSortFilter : public SortFilterButtons {
  DECLARE_COMPONENT(ChartSortFilter, SortFilterButtons)
  RECORD_END
public:
  void Initialize() { Render(); }
  // Taken by value, so a later change to the caller's vector is not seen here: call it again with
  // the new charts.
  void UpdateTargetModels(std::vector<ChartModel*> charts) { targetModels = std::move(charts); }       // out of which the popup counts
  // Looks at the filters alone; a changed order makes no difference.
  bool IsDefaultFilter() const { return model.FilterModel.IsDefault(); }
  bool IsAsc() const { return model.SortModel.IsAsc(); }
  SortKey GetSortKey(const ChartModel& chart) const { return model.SortModel.GetSortKey(chart); }
  bool CanDisplay(const ChartModel& chart) const { return model.FilterModel.CanDisplay(chart); }
  void Reset();                                 // so that every song is seen; what is stored stays

protected:
  Task<bool> EditAsync(SortFilterTab tab) override;
  // Hands out the model itself and not a copy, so the base can read the present choice.
  const SortChoice& Sort() const override { return model.SortModel; }
  const FilterModelBase& Filter() const override { return model.FilterModel; }

private:
  ChartSortFilterModel model;
  std::vector<ChartModel*> targetModels;
  bool isReset = false;                         // until the player chooses anew
};
