/*
 * Shows what can be chosen and hands the choice to SongSelectModel, with one presenter each for
 * categories, difficulties and songs. All three take the model in Initialize, subscribe to it and
 * draw again when it publishes. Tabs and difficulty buttons are copies of a template, made at run
 * time to match the model's lists.
 */
#pragma once
// What there is to choose from: categories, difficulties, and the songs of both.
#include "ChartSortFilter.h"
#include "SongReel.h"
#include "SongSelectModels.h"
#include "ui/widgets/ToggleMenu.h"

// ---- categories

class SongSelectCategoryToggleMenuNode : public ToggleMenuNode {
  DECLARE_COMPONENT(SongSelectCategoryToggleMenuNode, ToggleMenuNode)
  FIELD(label, Ref<Text>);
  FIELD(activeTextColor, Color) = { 1, 1, 1, 1 };
  FIELD(inactiveTextColor, Color) = { 0.443f, 0.443f, 0.443f, 1 };
  RECORD_END
public:
  void Initialize(std::string_view labelText);
  void Render(bool active) override;
};

class SongSelectCategoryToggleMenu : public ToggleMenuBase<ChartCategory> {
  DECLARE_COMPONENT(SongSelectCategoryToggleMenu, Component)
  FIELD(nodeBase, Ref<SongSelectCategoryToggleMenuNode>);
  RECORD_END
public:
  void Initialize(ChartCategory category, std::vector<ChartCategory> categories);       // one alone needs no menu

protected:
  std::vector<IToggleMenuNode*> createNodes() override;
  // Unchecked: index has to be that of a node from createNodes.
  ChartCategory fromIndex(int index) const override { return categories[index]; }
  int toIndex(const ChartCategory& category) const override;

private:
  // In tab order; fromIndex and toIndex both rely on a node's place being its place here.
  std::vector<ChartCategory> categories;
};

class SongSelectCategoryPresenter : public Component {
  DECLARE_COMPONENT(SongSelectCategoryPresenter, Component)
  FIELD(toggleMenu, Ref<SongSelectCategoryToggleMenu>);
  RECORD_END
public:
  void Initialize(SongSelectModel& model);
};

// ---- difficulties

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
  void Render(Difficulty difficulty, const IChartModel* chart, bool isChosen);

private:
  // State of the last Render, so that the scale animation runs on a change and not on each redraw.
  bool wasChosen = false;
};

class SongSelectDifficultyPresenter : public Component {
  DECLARE_COMPONENT(SongSelectDifficultyPresenter, Component)
  FIELD(buttonBase, Ref<SongDifficultyButton>);
  RECORD_END
public:
  void Initialize(SongSelectModel& model);

private:
  void MakeButtons();
  void Render();
  SongSelectModel* model = nullptr;
  // The difficulties the buttons were made for, index by index; a differing list in the model has
  // them made anew.
  std::vector<Difficulty> made;
  std::vector<Ref<SongDifficultyButton>> buttons;
};

// ---- songs

class SongSelectListPresenter : public Component {
  DECLARE_COMPONENT(SongSelectListPresenter, Component)
  FIELD(reel, Ref<SongReel>);
  FIELD(sortFilter, Ref<ChartSortFilter>);
  FIELD(emptyText, Ref<Text>);
  FIELD(countText, Ref<Text>);                  // of all songs, and of those that pass
  FIELD(otherMedleyButton, Ref<Button>);
  FIELD(otherMedleyLabel, Ref<Text>);
  RECORD_END
public:
  void Initialize(SongSelectUserStatusModel& userStatusModel, SongSelectModel& model);
  void ScrollTo(const ChartModel& chart, bool isImmediately);   // into its category and difficulty, if need be

private:
  // isNew is passed on to the reel: true for another category or filter, false for another
  // difficulty.
  void Render(bool isNew);
  void ShowMedley(const MedleyChartModel& chart);
  Task<> DrawMedleyAsync();
  void Tap(int index);
  Task<> SortAgainAsync();
  SongSelectModel* model = nullptr;
  std::vector<ChartModel> medleySongs;          // they cannot be chosen alone
  // Category of the last Render; a different one makes the next list new.
  ChartCategory shownCategory = ChartCategory::None;
  // Watches the open state of the selected solo chart, and is replaced with each selection.
  Subscription openState;
};
