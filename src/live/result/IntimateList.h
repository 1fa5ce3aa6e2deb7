#pragma once
// How much closer the cards of a unit have come to the player, gauge by gauge. Made from a reply before it reaches the stores:
//
//   ovo::ResultIntimateModel model(reply.intimate);
//   list->MakeList(model.IntimateList);
//   co_await list->PlayGaugeAnimationAsync(token);            // from before to now; cancelled, they stand at their end
//   co_await IntimatePopup::ShowAndWaitHideAsync(entry);      // what a full gauge has brought
#include "cards/CardIcon.h"
#include "cards/Intimate.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/scene/ui/Button.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"
#include "ui/skin/Theme.h"
#include "ui/widgets/FrameTween.h"

namespace ovo {

struct ResultIntimateModel {
  explicit ResultIntimateModel(const std::vector<NetworkModel::IntimateRewardNetworkModel>& rewards);
  std::vector<IntimateData> IntimateList;
  bool IsAnyIntimateMax = false;                // a gauge became full now
};

class ResultIntimateItemGauge : public Engine::Component {
  DECLARE_COMPONENT(ResultIntimateItemGauge, Engine::Component)
  FIELD(gauge, Ref<Object>);
  FIELD(fresh, Ref<Object>);                    // what this live has brought, behind it
  FIELD(maxTextObj, Ref<Object>);
  FIELD(heart, Ref<Object>);
  FIELD(maxEcho, Ref<ParticleSystem>);
  RECORD_END
public:
  void SetData(const IntimatePointDiffData& difference, bool isAfter);
  void RenderGauge(int64_t value);
  Task<> PlayMaxAnimationAsync();

private:
  int64_t maxValue = 0, before = 0;
};

class ResultIntimateTeamScrollList;

class ResultIntimateItem : public Engine::Component {
  DECLARE_COMPONENT(ResultIntimateItem, Engine::Component)
  FIELD(theme, Ref<Theme>);
  FIELD(icon, Ref<CardIcon>);
  FIELD(gauges, std::vector<Ref<ResultIntimateItemGauge>>);
  FIELD(numberObj, Ref<Object>);
  FIELD(diffText, Ref<Text>);
  FIELD(currentText, Ref<Text>);
  FIELD(maxText, Ref<Text>);
  RECORD_END
public:
  void Initialize(const IntimateData* entry, bool isAfter);    // none: nobody stands there
  Task<> PlayAnimationAsync(Ref<ResultIntimateTeamScrollList> list, CancelToken token);
  void PlayMaxAnimation();

private:
  void Render(bool isAfter);
  std::vector<IntimatePointDiffData> differences;
  int shown = 0;                                // counts who was put here; an animation ends with hers
};

struct ResultIntimateTeamListData : IFlexibleSizeListData {
  ResultIntimateTeamListData(int32_t team, std::vector<IntimateData> entries) : TeamId(team), TeamIntimateList(std::move(entries)) {}
  static constexpr float RowHeight = 411;       // of three groups beside each other
  int32_t TeamId;                               // -1: a unit that belongs to none
  std::vector<IntimateData> TeamIntimateList;
  bool IsAfter = false;
  int GroupCount() const { return TeamId == -1 ? 3 : 4; }
  float NodeSize() const override { return GroupCount() > 3 ? 2 * RowHeight : RowHeight; }
  const IntimateData* Find(int group, int position) const;
};

class ResultIntimateItemGroup : public Engine::Component {
  DECLARE_COMPONENT(ResultIntimateItemGroup, Engine::Component)
public:
  FIELD(originalNumberText, Ref<Text>);
  FIELD(items, std::vector<Ref<ResultIntimateItem>>);
  FIELD(tween, Ref<FrameTween>);
  RECORD_END
};

class ResultIntimateTeamScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(ResultIntimateTeamScrollListNode, ScrollListNodeBase)
  FIELD(teamTypeImage, Ref<Text>);
  FIELD(groups, std::vector<Ref<ResultIntimateItemGroup>>);
  RECORD_END
public:
  static constexpr int AdditionalTweenDelay = 4;               // frames, for each group
  void onCreate() override;
  void UpdateData() override;
};

class ResultIntimateTeamScrollList : public ScrollList {
  DECLARE_COMPONENT(ResultIntimateTeamScrollList, ScrollList)
  RECORD_END
public:
  EventList<> OnGaugeStart, OnGaugeMax;
  void MakeList(const std::vector<IntimateData>& entries);
  Task<> PlayGaugeAnimationAsync(CancelToken token);
  void PlayGaugeMaxAnimation();                 // of all gauges that became full, at once

private:
  std::vector<std::shared_ptr<ResultIntimateTeamListData>> teams;
};

}

class IntimatePopup : public PopupBase<IntimatePopup> {
  DECLARE_COMPONENT(IntimatePopup, PopupBase<IntimatePopup>)
  FIELD(cardIcon, Ref<CardIcon>);
  FIELD(text, Ref<Text>);
  FIELD(reward, Ref<Text>);
  FIELD(playButton, Ref<Button>);               // where an episode is among the rewards
  RECORD_END
public:
  static Task<> ShowAndWaitHideAsync(ovo::IntimateData entry);

private:
  PopupBaseModel createPopupBaseModel() const override { return {.OrderInLayer = OrderInLayer::UnderAdv}; }
  void SetData(const std::vector<NetworkModel::RewardItem>& rewards, const CardMaster& card);
  Task<> PlayEpisodeAsync(int64_t scenarioId);
};
