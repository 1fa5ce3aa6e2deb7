#pragma once
// The mode with dancers: the unit on a small stage, which the song's timeline leads.
#include "LiveStageMode.h"
#include "LiveStageSkeletonManager.h"
#include "StageGround.h"

class LiveStageSDModeManager : public LiveStageModeBase, public IMedleyMode {
  DECLARE_COMPONENT(LiveStageSDModeManager, LiveStageModeBase)
  FIELD(spectrum, Ref<LiveStageSpectrum>);
  FIELD(skeletonManager, Ref<LiveStageSkeletonManager>);
  FIELD(sabiManager, Ref<LiveStageSabiManager>);
  FIELD(backGrounds, std::vector<Ref<Object>>);  // by LiveColor, each with its "Grid"
  RECORD_END
public:
  bool IsInstrument() const { return isInstrument; }
  Task<> InitializeAsync(LiveStageModeModel modeModel, CancelToken token) override;
  Task<> PrepareForNextMedleyMusicAsync(std::string musicIdStr, float musicStartTime, CancelToken token) override;
  Task<> LoadTriggerEffects(std::vector<int32_t> effectIds) override;
  void PlayTriggerEffect(int32_t id) override;   // nothing when there is no such one
  void PlayAppearEffect() override;              // unless the timeline has a moment for it
  void Play() override;
  void PlayFinale(bool isLost) override;         // together where the lane was, for the last picture
  void Stop() override { sabiManager->StopSabi(); }
  void Dispose() override { spectrum->Dispose(); }
  void SetMusic(float beat, float energy) override;
  void OnUpdate() override;                      // a camera that comes nearer

private:
  Task<> LoadSongAsync(std::string musicIdStr, CancelToken token);
  void BeginAt(float startTime);
  Task<> FollowTimeline();
  Task<> GatherAsync(bool isLost);
  bool isInstrument = false, hasCharacters = false, isBegun = false, isOver = false;
  int songs = 0;                                 // that have begun
  std::vector<SDConfigData> eventList;           // still to come
  std::map<int32_t, Ref<Object>> triggerEffectDic;
  float beatTime = 0.5f, nearness = 1.06f, swing = 0;
  Ref<StageGround> ground;
};
