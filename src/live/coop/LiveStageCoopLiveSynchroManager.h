#pragma once
// The synchro gauge of a co-op live: this player's part, how many of the room have filled theirs, and the time that is left.
#include "PvpTimer.h"
#include "SynchroLane.h"
#include "engine/anim/Clip.h"
#include "engine/scene/graphics/Image.h"
#include "live/stage/LiveStageOption.h"
#include "live/view/Overlays.h"
#include "ui/skin/Icon.h"

class LiveStageCoopLiveSynchroManager : public Component {
  DECLARE_COMPONENT(LiveStageCoopLiveSynchroManager, Component)
  FIELD(synchroCanvas, Ref<Object>);
  FIELD(plate, OptionalRef<Object>);             // behind the gauge and what is counted
  FIELD(canvasHideAnimation, Ref<ClipPlayer>);
  FIELD(synchroCurrentNum, OptionalRef<Text>);
  FIELD(synchroNeedNum, OptionalRef<Text>);
  FIELD(countGroup, OptionalRef<Object>);
  FIELD(timer, OptionalRef<PvpTimer>);
  FIELD(timerGroup, OptionalRef<Object>);
  FIELD(countDownAnimation, OptionalRef<ClipPlayer>);
  FIELD(redObjects, std::vector<Ref<Graphic>>);  // take on the red colour when time runs out
  FIELD(redColor, Color) = Color::Hex(0xff4a5e);
  FIELD(gaugeAnimation, OptionalRef<ClipPlayer>);
  FIELD(synchroGauge, OptionalRef<Image>);       // a ring, drawn by its material
  FIELD(synchroRate, OptionalRef<Text>);
  FIELD(synchroMaxGlow, OptionalRef<Object>);
  FIELD(meteorsTimeStartFlash, OptionalRef<Object>);
  FIELD(startAnimation, OptionalRef<Object>);
  FIELD(readyAnimation, OptionalRef<Object>);
  FIELD(successAnimation, OptionalRef<Object>);
  FIELD(lane, OptionalRef<SynchroLane>);
  FIELD(laneAnimation, OptionalRef<ClipPlayer>);
  FIELD(laneSuccessColor, Color) = Color::Hex(0xffc93c);
  RECORD_END
public:
  // What the options leave out is gone for the whole live.
  void Initialize(const LiveStageOption& option);
  void SetValues(int32_t synchroNoteNum, int64_t needNum);
  void StartSynchroZone(float availableTime);
  void UpdateSynchroPoint(int32_t currentSynchroPoint);
  void UpdateSynchroClearNum(int64_t clearNum);
  void HideSynchroLane() {
    if (laneAnimation) laneAnimation->Play("SynchroLaneDisappear");
  }
  void ChangeSynchroLaneColor();
  void FailSynchro();
  void StartMeteorsTime() {
    if (meteorsTimeStartFlash) meteorsTimeStartFlash->SetActive(true);
  }
  void HideSynchroCanvas() { canvasHideAnimation->Play("Hide"); }

  bool IsClearSynchroZoneLocal = false;          // this player has filled the gauge
  bool IsClearSynchroZoneGlobal = false;         // enough of the room have
  int64_t ClearNum() const { return synchroZoneClearNum; }

private:
  void ShowRate(float rate);
  void CountDown(int64_t remaining);
  void stopCountDown(bool isDisplay);
  int32_t meteorsTimeNeedPoint = 0;
  int64_t synchroZoneClearNum = 0, meteorsTimeNeedNum = 0;
  bool isTimerGreen = true;
};
