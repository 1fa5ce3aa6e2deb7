#pragma once
// What there is to choose from: categories, difficulties, and the songs of both.
#include "ChartSortFilter.h"
#include "SongSelectModels.h"
#include "engine/scene/text/Text.h"
#include "ui/lists/ScrollList.h"
#include "ui/skin/Icon.h"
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
  ChartCategory fromIndex(int index) const override { return categories[index]; }
  int toIndex(const ChartCategory& category) const override;

private:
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
  std::vector<Difficulty> made;
  std::vector<Ref<SongDifficultyButton>> buttons;
};

// ---- songs

struct SongListData : IFlexibleSizeListData {
  explicit SongListData(const ChartModel& chart) : Chart(&chart) {}
  const ChartModel* Chart;
};

class SongListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(SongListNode, ScrollListNodeBase)
  FIELD(jacket, Ref<RawImage>);
  FIELD(title, Ref<Text>);
  FIELD(artist, Ref<Text>);
  FIELD(level, Ref<Text>);
  FIELD(levelPlate, Ref<Graphic>);
  FIELD(clear, Ref<Icon>);
  FIELD(clearText, Ref<Text>);
  FIELD(rewardCount, Ref<Text>);                // still to be won; its parent is the plate
  FIELD(closed, Ref<Object>);
  FIELD(closedSign, Ref<Icon>);
  RECORD_END
public:
  void UpdateData() override;

private:
  Task<> ShowJacketAsync(std::string fileName);
  int32_t shownMusicId = 0;
  Task<> loading;                               // of the latest song
};

class SongSelectListPresenter : public Component {
  DECLARE_COMPONENT(SongSelectListPresenter, Component)
  FIELD(listView, Ref<ovo::ScrollList>);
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
  void Render(bool isNew);
  void ShowMedley(const MedleyChartModel& chart);
  Task<> DrawMedleyAsync();
  void Mark();                                  // the chosen one
  Task<> SortAgainAsync();
  void ShowInMiddle(int index, float seconds);
  SongSelectModel* model = nullptr;
  std::vector<std::shared_ptr<SongListData>> items;
  std::vector<ChartModel> medleySongs;          // they cannot be chosen alone
  ChartCategory shownCategory = ChartCategory::None;
  Subscription openState;
};
