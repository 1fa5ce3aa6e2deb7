#pragma once
// The mode with dancers: the unit on a small stage. A timeline that belongs to the song tells who moves how from which beat,
// and when the chorus makes the whole stage shine.
#include "LiveStageMode.h"
#include "StageGround.h"
#include "StageLights.h"
#include "device/characters/SkeletonAnimationController.h"
#include "engine/anim/ParticleSystem.h"
#include "net/messages/Unit.h"

// Where somebody stands who shares the stage with so many. Types from 100 on are the formations to which a song leads.
struct LiveSdPositionMaster : MasterBase<LiveSdPositionMaster> {
  MEMBER_ENUMERATION(PositionType, int32_t, Live = 0, Preview = 1)
  RECORD(LiveSdPositionMaster, Engine::NoBase)
  FIELD(Type, int32_t) = 0;
  FIELD(Position, int32_t) = 0;
  FIELD(TotalNum, int32_t) = 0;
  FIELD(X, float) = 0;
  FIELD(Y, float) = 0;
  FIELD(Z, float) = 0;                           // those with less of it stand before the others
  RECORD_END
  static const LiveSdPositionMaster* GetByPK(PositionType type, int64_t position, int64_t totalNum);
};

struct SDConfigData {
  static constexpr int32_t CharaAppear = 97, SabiStart = 98, SabiEnd = 99, FirstFormation = 100, FirstLight = 200;
  RECORD(SDConfigData, Engine::NoBase)
  FIELD(Type, int32_t) = 0;                      // 1 to 96: for those who play that instrument
  FIELD(Time, float) = 0;                        // beats from the start of the song
  FIELD(Name, std::string);                      // the motion
  FIELD(Loop, bool) = false;
  FIELD(Positions, std::optional<std::vector<int32_t>>);      // 503: the third of five; none: everybody
  RECORD_END
  bool IsInstrument() const { return Type >= 1 && Type <= 96; }
  bool IsFormation() const { return Type >= FirstFormation && Type < FirstLight; }           // its motion takes them there
  bool IsLight() const { return Type >= FirstLight; }
};
struct SDConfig {
  RECORD(SDConfig, Engine::NoBase)
  FIELD(Data, std::vector<SDConfigData>);
  RECORD_END
};

class LiveStageSDModeManager;

class LiveStageSkeletonController : public SkeletonAnimationController {
  DECLARE_COMPONENT(LiveStageSkeletonController, SkeletonAnimationController)
  FIELD(stageCircles, std::vector<Ref<Object>>); // by LiveColor; the light she stands in
  FIELD(charaAppEffect, Ref<ParticleSystem>);
  FIELD(spotLight, Ref<LightPlate>);
  RECORD_END
public:
  static constexpr float CharaScale = 120;
  int32_t PositionHash = 0;

  // False when she cannot be put together.
  Task<bool> InitializeAsync(NetworkModel::CharacterDress dress, std::string musicIdStr, ::LiveColor liveColor, bool isInstrument);
  void PlayAppearEffect(double delay);
  void SetLayerAll(int layer);                   // the light below her too
  void SetSpotLight(float brightness);
  void SetStageLight(Color below, Color behind);
  // Whoever is left over when the others are paired, or the first of an even number.
  bool IsLead() const { return PositionHash % 100 == (PositionHash / 100 % 2 ? PositionHash / 100 : 1); }
  // The motion for her part in a picture of all: `name` for her who leads, the others pair by pair outwards, mirrored at the left.
  std::string PartIn(std::string_view name) const;
  void WalkTo(Vec3 place, float seconds, bool isTogether = false);      // then she who leads stands out from the others
  bool IsWalking() const { return walked < 1; }
  bool HasWideHair() const { return hasWideHair; }
  void OnUpdate() override;

private:
  float Prominence(bool isTogether) const;       // how much larger she is than one of many
  static constexpr double never = std::numeric_limits<double>::infinity();
  void Walk();
  double appearsAt = never, dancesAt = never;
  Vec3 from, to;
  float prominence = 1, nextProminence = 1, walked = 1, walkSeconds = 0;       // the part of her way that lies behind her
  std::vector<LightPlate*> circles;
  Color stageColor;
  bool hasWideHair = false;
};

class LiveStageSkeletonManager : public Component {
  DECLARE_COMPONENT(LiveStageSkeletonManager, Component)
  FIELD(charaBase, Ref<LiveStageSkeletonController>);
  FIELD(characterParent, Ref<Object>);
  RECORD_END
public:
  Task<> InitializeAsync(std::string musicIdStr, ::LiveColor liveColor, LiveStageOption option, bool isInstrument);
  void PlayAppearEffect();
  bool PlayMotion(const SDConfigData& event);    // false: goes on in the next frame
  void TakePlaces(const SDConfigData& formation, float seconds);
  const std::vector<Ref<LiveStageSkeletonController>>& CharaList() const { return charaList; }
  void OnUpdate() override;

private:
  void ArrangeLayers();
  Task<> AddAsync(Ref<LiveStageSkeletonController> character, NetworkModel::CharacterDress dress, std::string musicIdStr,
    ::LiveColor liveColor, bool isInstrument);
  std::vector<Ref<LiveStageSkeletonController>> charaList, fromBehind;
  Ref<LiveStageSkeletonController> raised;       // before the lane, as the player wished
  size_t moved = 0;                              // so many have begun the present motion
  bool isArranged = false;
};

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
