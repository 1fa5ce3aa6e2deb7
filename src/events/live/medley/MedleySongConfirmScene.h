#pragma once
// The songs that were drawn: the player hears them, chooses how hard they shall be, or has others.
#include "MedleyChartList.h"
#include "MedleyGauge.h"
#include "live/select/BackGroundModeChangePanel.h"
#include "live/stage/LiveResourceInfo.h"
#include "live/stage/MedleyChart.h"
#include "net/messages/Medley.h"

class MedleySongConfirmScene : public EventSceneBase {
  DECLARE_COMPONENT(MedleySongConfirmScene, EventSceneBase)
  FIELD(medleyGauge, Ref<MedleyGauge>);
  FIELD(medleyChartListView, Ref<MedleyChartListView>);
  FIELD(consumeCharisma, Ref<Text>);
  FIELD(totalLevel, Ref<Text>);
  FIELD(difficulties, std::vector<Ref<Toggle>>);        // from Easy on
  FIELD(backGroundModeChangePanel, Ref<BackGroundModeChangePanel>);
  FIELD(shuffleGoldIcon, Ref<RawImage>);
  FIELD(shuffleGoldNum, Ref<Text>);
  FIELD(shuffleButton, Ref<Button>);
  FIELD(playButton, Ref<Button>);
  FIELD(selectSongsButton, Ref<Button>);
  FIELD(selectItemIcon, Ref<RawImage>);
  FIELD(selectItemNum, Ref<Text>);
  RECORD_END
protected:
  Task<> LoadAsync() override;
  void OnEntered() override { UpdateMedleyInfo(false); }

private:
  void MakeButtons();
  void ShowDraw(NetworkModel::ResMedleyLottery draw);
  void UpdateMedleyInfo(bool isChangeDifficultyOnly);
  Task<> ShuffleAsync();
  Task<> SelectSongsAsync();
  void Play();
  LiveResourceInfoModel price;
  NetworkModel::ResMedleyLottery draw;
  std::optional<MedleyChartModel> medleyChart;  // none: there is nothing to be played
};
