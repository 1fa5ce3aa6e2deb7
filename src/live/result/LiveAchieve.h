#pragma once
// What a chart gives for its steps in score, combo and clears, and which of them a live has brought:
//
//   LiveAchieveModel achieve(chart, RecordAfterLive(playMode, record));         the chart as it was before; without a record: as it is
//   co_await AchievePopup::ShowAndWaitHideAsync(achieve);
#include "engine/anim/ParticleSystem.h"
#include "live/select/LiveViews.h"
#include "player/RewardIcon.h"

namespace LiveStage {

ENUMERATION(AchieveState, int32_t, AlreadyAchieved = 0, AchieveNow = 1, NotAchieved = 2)

// A live that the player did not play herself counts as one more clear, practice not at all.
UserAchieveList RecordAfterLive(LivePlayMode playMode, const NetworkModel::LiveResultLiveRecordNetworkModel& after);

struct LiveAchieveItemModel {
  int64_t Border = 0;
  AchieveRank Rank{};
  ::RewardData RewardData;
  AchieveState State = AchieveState::NotAchieved;
};

struct LiveAchieveTypeItemModel {
  std::vector<LiveAchieveItemModel> ItemModelList;             // from the lowest border up; the one that nobody misses left out
  int64_t HighValue = 0;
  AchieveRank BeforeHighRank{}, AfterHighRank{}, RewardRank{};
  bool IsRankUp() const { return BeforeHighRank < AfterHighRank; }
  const LiveAchieveItemModel* NextItem() const;                // none: all have been reached
};

class LiveAchieveModel {
public:
  explicit LiveAchieveModel(const ChartModel& chart, const std::optional<UserAchieveList>& after = {});
  NetworkModel::Chart Chart;
  std::array<LiveAchieveTypeItemModel, 3> Types;               // by AchieveType
  const LiveAchieveTypeItemModel& Of(AchieveType type) const { return Types[static_cast<size_t>(type)]; }
  std::vector<RewardData> GetRewards() const;                  // of the steps that were reached now
  bool ExistsAchieved() const;                                 // a step was reached, or a rank has risen
  int64_t CountNotAchieved() const;                            // what there is still to win
};

// ---- as it is shown

class AchieveRankIcon : public Component {
  DECLARE_COMPONENT(AchieveRankIcon, Component)
  FIELD(icon, Ref<Panel>);
  FIELD(letter, Ref<Text>);
  FIELD(particle, Ref<ParticleSystem>);
  RECORD_END
public:
  void Render(AchieveRank rank);
  Task<> PlayAsync(AchieveRank rank, float delay, CancelToken token);
};

class AchieveItemIcon : public Component {
  DECLARE_COMPONENT(AchieveItemIcon, Component)
  FIELD(target, Ref<Text>);
  FIELD(rewardIcon, Ref<RewardIconWithAmount>);
  FIELD(achievedBase, Ref<CanvasGroup>);        // the stamp
  FIELD(particle, Ref<ParticleSystem>);
  RECORD_END
public:
  void Render(const LiveAchieveItemModel* item);               // none: not seen
  Task<> PlayAsync(float delay, CancelToken token);

private:
  void ShowAchieved(bool isAchieved);
};

class LiveAchieveTypeItemView : public Component {
  DECLARE_COMPONENT(LiveAchieveTypeItemView, Component)
public:
  FIELD(highValue, Ref<Text>);
  FIELD(achieveRankIcon, Ref<AchieveRankIcon>);
  FIELD(achieveItemIcons, std::vector<Ref<AchieveItemIcon>>);
  RECORD_END
  void Render(const LiveAchieveTypeItemModel& model);
};

class LiveAchieveView : public Component {
  DECLARE_COMPONENT(LiveAchieveView, Component)
  FIELD(chartInfo, Ref<ChartInfoView>);
  FIELD(achieveTypeItemViews, std::vector<Ref<LiveAchieveTypeItemView>>);
  RECORD_END
public:
  static constexpr float AnimationDelayTime = 0.1f;
  void Render(const LiveAchieveModel& model);
  // One stamp after the other; a tap sets all of them at once.
  Task<> PlayEffectAnimationAsync(LiveAchieveModel model);

private:
  Task<> PlayEffectsAsync(LiveAchieveModel model, CancelToken token);
};

}

class AchievePopup : public PopupBase<AchievePopup> {
  DECLARE_COMPONENT(AchievePopup, PopupBase<AchievePopup>)
  FIELD(view, Ref<LiveStage::LiveAchieveView>);
  RECORD_END
public:
  static Task<> ShowAndWaitHideAsync(LiveStage::LiveAchieveModel model);

private:
  PopupBaseModel createPopupBaseModel() const override { return {.OrderInLayer = OrderInLayer::UnderAdv}; }
  Task<> SetDataAsync(LiveStage::LiveAchieveModel model);
};
