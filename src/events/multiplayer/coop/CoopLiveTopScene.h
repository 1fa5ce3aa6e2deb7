#pragma once
// The top of an event whose songs are played together: from here the player looks for a room.
#include "CoopliveMissionModel.h"
#include "events/core/bonus/EventBonus.h"
#include "events/core/top/EventCpGauge.h"
#include "events/core/top/EventTopScene.h"
#include "events/core/top/NextRewardPanel.h"
#include "live/select/Boost.h"
#include "live/stage/LiveResourceInfo.h"

// What lies behind a live in a room. Kept on this device.
class CoopLiveBackgroundModeChangePanel : public Component {
  DECLARE_COMPONENT(CoopLiveBackgroundModeChangePanel, Component)
  FIELD(changeButton, Ref<Button>);
  FIELD(currentModeText, Ref<Text>);
  FIELD(window, Ref<Object>);
  FIELD(outside, Ref<Button>);
  FIELD(buttons, std::vector<Ref<Button>>);     // as the modes; each has a text below it
  FIELD(checkMarks, std::vector<Ref<Object>>);
  RECORD_END
public:
  void Initialize(std::vector<LiveBackgroundMode> enableModes);
  void SetInteractable(bool isInteractable) { changeButton->SetInteractable(isInteractable); }

private:
  void SetShown(bool isShown);
  void UpdateMode(LiveBackgroundMode mode);
  std::vector<LiveBackgroundMode> enableModes;
};

// How many times over the event's stamina is spent. Stays until it is hidden: the player may need more of it first.
class MeteorsEnergyBoostSelectPopup : public PopupBase<MeteorsEnergyBoostSelectPopup> {
  DECLARE_COMPONENT(MeteorsEnergyBoostSelectPopup, PopupBase<MeteorsEnergyBoostSelectPopup>)
  FIELD(resourceBoostPanel, Ref<ResourceBoostPanel>);
  FIELD(decideButton, Ref<Button>);
  RECORD_END
public:
  void SetData(const LiveResourceInfoModel& info);
  Task<bool> HasEnoughAsync(ovo::Component::EventCpGauge& gauge);          // which can be refilled on the way
  TaskSource<bool> WaitDecision() { return decision = {}; }    // false: closed
  Task<> HideAsync() override;

private:
  TaskSource<bool> decision;
};

class CoopLiveTopScene : public ovo::Event::EventTopSceneBase {
  DECLARE_COMPONENT(CoopLiveTopScene, ovo::Event::EventTopSceneBase)
  FIELD(optionButton, Ref<Button>);
  FIELD(entryButton, Ref<Button>);
  FIELD(backgroundModeChangePanel, Ref<CoopLiveBackgroundModeChangePanel>);
  FIELD(meteorsMissionConfirmButton, Ref<Button>);
  FIELD(nextReward, Ref<NextReward>);
  FIELD(eventCpGauge, Ref<ovo::Component::EventCpGauge>);
  FIELD(eventBuffPanel, Ref<EventBuffPanel>);
  RECORD_END
protected:
  Task<> LoadAsync() override;
  void OnEntered() override;

private:
  void Open();
  Task<> ShowMissionsAsync();
  Task<> EnterAsync();
  std::optional<LiveResourceInfoModel> liveResourceInfo;         // none: no room can be entered
  std::optional<ovo::Event::Coop::CoopliveMissionModel> missionModel;
  std::optional<NetworkModel::DisconnectionInfo> disconnectionInfo;
};
