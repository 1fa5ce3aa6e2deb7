/*
 * Runs the synchro gauge of this player, the count of players who have filled theirs, and the
 * countdown. Initialize empties the refs of parts that the options leave out, and later calls test
 * those refs. SetValues must set the goals before points arrive, as a goal of 0 counts as reached.
 * UpdateSynchroPoint fills the gauge and, once it is full, raises the count through
 * UpdateSynchroClearNum, which declares success when enough players are counted.
 */
#include "LiveStageCoopLiveSynchroManager.h"
#include "engine/core/Saturated.h"
#include "foundation/Sounds.h"
#include "live/stage/LiveStageConfig.h"

// Destroys the object, or the host if the part is a component, and empties the ref so that later
// tests skip it.
template<class T> static void Leave(OptionalRef<T>& part) {
  if (!part) return;
  if constexpr (std::is_same_v<T, Object>) part->Destroy();
  else part->Host().Destroy();
  part = {};
}

void LiveStageCoopLiveSynchroManager::Initialize(const LiveStageOption& option) {
  using Display = LiveStageOption::CoopLiveDisplay;
  if (!option.ContainsCoopLiveDisplay(Display::SynchronizeGauge)) {
    synchroRate = {};
    synchroGauge = {};
    synchroMaxGlow = {};
    Leave(meteorsTimeStartFlash);
    Leave(gaugeAnimation);
  } else ShowRate(0);
  if (option.ContainsCoopLiveDisplay(Display::Count)) timer->Initialize({.useRealTime = true});
  else {
    // StartSynchroZone tests only timer before it uses timerGroup and countDownAnimation, so these
    // three must go together.
    countDownAnimation = {};
    synchroCurrentNum = synchroNeedNum = {};
    Leave(countGroup);
    timer = {};
    redObjects.clear();
    Leave(timerGroup);
  }
  // Stands after the blocks above because they empty both refs: the plate goes only if neither
  // gauge nor timer is left.
  if (!gaugeAnimation && !timer) Leave(plate);
  if (!option.ContainsCoopLiveDisplay(Display::StartDisplay)) Leave(startAnimation);
  if (!option.ContainsCoopLiveDisplay(Display::ReadyDisplay)) Leave(readyAnimation);
  if (!option.ContainsCoopLiveDisplay(Display::SuccessDisplay)) Leave(successAnimation);
  if (!option.ContainsCoopLiveEffect(LiveStageOption::CoopLiveEffect::Lane)) {
    laneAnimation = {};
    Leave(lane);
  }
}

void LiveStageCoopLiveSynchroManager::SetValues(int32_t synchroNoteNum, int64_t needNum) {
  meteorsTimeNeedNum = needNum;
  meteorsTimeNeedPoint = synchroNoteNum * LiveStageConfig::CoopliveSynchroPoints[static_cast<size_t>(Evaluation::Good)];
  if (synchroNeedNum) synchroNeedNum->SetText(fmt::format("/{}", needNum));
}

void LiveStageCoopLiveSynchroManager::StartSynchroZone(float availableTime) {
  synchroCanvas->SetActive(true);
  PlaySE("cooplive_synchro_start");
  if (gaugeAnimation) {
    gaugeAnimation->Host().SetActive(true);
    gaugeAnimation->Play("SynchroGaugeAppear");
  }
  if (laneAnimation) {
    lane->Host().SetActive(true);
    laneAnimation->Play("SynchroLaneAppear");
  }
  if (synchroCurrentNum) synchroCurrentNum->SetText(std::to_string(synchroZoneClearNum));
  if (startAnimation) startAnimation->SetActive(true);
  if (!timer) return;
  timerGroup->SetActive(true);
  timer->StartTimer(
    static_cast<int32_t>(std::ceil(availableTime)), [this] { stopCountDown(true); }, [this](int64_t remaining) { CountDown(remaining); });
  // StartTimer reports its first number at once and CountDown then starts the loop clip, so the
  // appear clip has to come after it.
  countDownAnimation->Play("SynchroCountDownAppear");
}

void LiveStageCoopLiveSynchroManager::CountDown(int64_t remaining) {
  if (!countDownAnimation->IsPlaying("SynchroCountDownAppear")) countDownAnimation->Play("SynchroCountDownLoop");
  if (remaining > 5) return;
  PlaySE("cooplive_synchro_tick");
  // Only the first number at 5 or below turns the objects red; the ticks go on with each further
  // number.
  if (!std::exchange(isTimerGreen, false)) return;
  for (auto& object : redObjects) object->SetColor(redColor);
}

void LiveStageCoopLiveSynchroManager::ShowRate(float rate) {
  static const PropertyId fill("_Fill");
  rate = std::clamp(rate, 0.f, 1.f);
  synchroGauge->OwnMaterial("Live/SynchroRing").SetFloat(fill, rate);
  synchroGauge->Changed();
  synchroRate->SetText(std::to_string(static_cast<int32_t>(rate * 100)));
}

void LiveStageCoopLiveSynchroManager::UpdateSynchroPoint(int32_t currentSynchroPoint) {
  // 300 of 400 points give 0.75, shown as 75; a goal of 0 gives a full gauge instead of a division
  // by zero.
  float rate = meteorsTimeNeedPoint > 0 ? static_cast<float>(currentSynchroPoint) / static_cast<float>(meteorsTimeNeedPoint) : 1;
  if (synchroGauge) {
    ShowRate(rate);
    if (rate >= 1 && !synchroMaxGlow->IsActiveSelf()) {
      synchroMaxGlow->SetActive(true);
      PlaySE("cooplive_synchro_gauge_max");
    }
  }
  if (IsClearSynchroZoneLocal || currentSynchroPoint < meteorsTimeNeedPoint) return;
  IsClearSynchroZoneLocal = true;
  // Shown only while others are missing: with 3 of 5 cleared this player makes 4 and waits, with 4
  // of 5 the goal is met.
  if (readyAnimation && AddSat(synchroZoneClearNum, 1) < meteorsTimeNeedNum) readyAnimation->SetActive(true);
  UpdateSynchroClearNum(AddSat(synchroZoneClearNum, 1));          // counts at once, before the server has confirmed it
}

void LiveStageCoopLiveSynchroManager::UpdateSynchroClearNum(int64_t clearNum) {
  // The count only grows: once it stands at 4 through the local step, a later report of 3 or 4
  // changes nothing.
  if (clearNum <= synchroZoneClearNum) return;
  synchroZoneClearNum = clearNum;
  if (synchroCurrentNum) {
    synchroCurrentNum->SetText(std::to_string(clearNum));
    synchroCurrentNum->Host().SetScale(1.7f);
    Tween::Scale(synchroCurrentNum->Host(), 1, 0.35f).SetEase(Ease::OutBack);
  }
  if (IsClearSynchroZoneGlobal || clearNum < meteorsTimeNeedNum) return;
  IsClearSynchroZoneGlobal = true;
  PlaySE("cooplive_synchro_success");
  if (startAnimation) startAnimation->SetActive(false);
  if (successAnimation) successAnimation->SetActive(true);
  if (readyAnimation) readyAnimation->SetActive(false);
  stopCountDown(false);
}

// UpdateSynchroClearNum sets the global flag before it calls this, so success hides the timer.
// Time that runs out before success leaves it stopped but in view.
void LiveStageCoopLiveSynchroManager::stopCountDown(bool isDisplay) {
  if (!timer) return;
  timer->StopTimer();
  if (IsClearSynchroZoneGlobal) timerGroup->SetActive(isDisplay);
}

void LiveStageCoopLiveSynchroManager::ChangeSynchroLaneColor() {
  if (!laneAnimation) return;
  laneAnimation->Stop();
  lane->Host().SetActive(true);
  lane->color = laneSuccessColor;
  laneAnimation->Play("SynchroLaneChangeColor");
}

void LiveStageCoopLiveSynchroManager::FailSynchro() {
  PlaySE("cooplive_synchro_fail");
  if (gaugeAnimation) gaugeAnimation->Play("SynchroGaugeFail");
  HideSynchroCanvas();
}

DEFINE_COMPONENT(LiveStageCoopLiveSynchroManager)
