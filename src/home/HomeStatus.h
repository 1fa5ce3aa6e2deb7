#pragma once
// Who the player is and what she may do next: level and coins, skipping a live, the mission for beginners.
#include "HomeModel.h"
#include "player/RewardIcon.h"
#include "player/StatusViews.h"

class HomeStatusPresenter : public Component {
  DECLARE_COMPONENT(HomeStatusPresenter, Component)
  FIELD(playerExpView, Ref<PlayerExpView>);
  FIELD(nameText, Ref<Text>);
  FIELD(levelText, Ref<Text>);
  FIELD(coinText, Ref<Text>);
  FIELD(infoButton, Ref<Button>);
  FIELD(coinPlusButton, Ref<Button>);
  FIELD(saleCoinBalloonObject, Ref<Object>);
  RECORD_END
public:
  void Initialize(const ovo::Home::HomeModel& model);
  void UpdateModelAndRender();                  // after coins were bought or won
};

class HomeLiveSkipPresenter : public Component {
  DECLARE_COMPONENT(HomeLiveSkipPresenter, Component)
  FIELD(panel, Ref<Object>);
  FIELD(liveSkipButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(const std::optional<LiveSkipInfoModel>& info);
  Stream<> OnUpdateCharismaPoint() { return updateCharismaPoint; }
  void OnDestroy() override { updateCharismaPoint.Complete(); }

private:
  Subject<> updateCharismaPoint;
};

class HomeBeginnerMissionPresenter : public Component {
  DECLARE_COMPONENT(HomeBeginnerMissionPresenter, Component)
  FIELD(panel, Ref<Object>);
  FIELD(descriptionText, Ref<Text>);
  FIELD(itemIcon, Ref<ItemIcon>);
  FIELD(button, Ref<Button>);
  RECORD_END
public:
  Task<> InitializeAsync(std::optional<BeginnerMissionModel> mission);
  void Celebrate();                             // when another mission stood here the last time
  Stream<std::string> OnMoveScene() { return onMoveScene; }
  void OnDestroy() override { onMoveScene.Complete(); }

private:
  int32_t missionId = 0;
  Subject<std::string> onMoveScene;
};
