#pragma once
// The last look before a medley live: its songs, and the three teams who sing them.
#include "MedleyChartList.h"
#include "MedleyGauge.h"
#include "MedleyTeams.h"
#include "LiveStageConnectMedley.h"
#include "live/select/LiveViews.h"

class MedleyUnitConfirmScene : public EventSceneBase {
  DECLARE_COMPONENT(MedleyUnitConfirmScene, EventSceneBase)
  FIELD(medleyGauge, Ref<MedleyGauge>);
  FIELD(difficultyText, Ref<Text>);
  FIELD(difficultyPlate, Ref<Panel>);
  FIELD(chartInfoBase, Ref<MedleyChartInfoNode>);
  FIELD(optionButton, Ref<Button>);
  FIELD(icons, std::vector<Ref<Object>>);       // the cards of each team lie in one of these
  FIELD(statusPanel, Ref<MedleyUnitStatusPanel>);
  FIELD(unitEditButton, Ref<Button>);
  FIELD(startButton, Ref<Button>);
  FIELD(startCaption, Ref<Text>);
  FIELD(targetConnect, Ref<LiveStageConnectMedley>);
  RECORD_END
protected:
  Task<> LoadAsync() override;

private:
  void ShowSongs(const NetworkModel::Chart& chart);
  void ShowUnit(const NetworkModel::UserMedleyUnitNetworkModel& unit, const NetworkModel::Chart& chart);
  Task<> StartAsync(NetworkModel::UserMedleyUnitNetworkModel unit);
};
