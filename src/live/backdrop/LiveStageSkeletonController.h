#pragma once
// One of the dancers.
#include "StageLights.h"
#include "device/characters/SkeletonAnimationController.h"
#include "engine/anim/ParticleSystem.h"
#include "live/stage/LiveTypes.h"
#include "net/messages/Unit.h"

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
