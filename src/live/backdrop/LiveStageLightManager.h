#pragma once
// Lights beside a stage, in pairs: one after the other comes on and then plays its own loop, so that a row of equal lights
// moves like a fan.
#include "LiveStageMode.h"
#include "engine/anim/Clip.h"

struct LightGroup {
  RECORD(LightGroup, Engine::NoBase)
  FIELD(lightBase, Ref<ClipPlayer>);             // the first one on the left; the others are its copies
  FIELD(lightNum, int32_t) = 4;                  // on each side
  FIELD(interval, float) = 1;                    // from one pair to the next
  FIELD(flare, OptionalRef<ClipPlayer>);         // shines for as long as the group plays
  RECORD_END

  void Initialize();
  void Play();
  void Stop(bool isDeactive);
  void Update(float seconds);

  std::vector<Ref<ClipPlayer>> Lights[2];        // left, and the right side's mirror image of it
private:
  void LightNext();
  int32_t lit = 0;
  float untilNext = 0;
  bool isPlaying = false;
};

class LiveStageLightManager : public Component {
  DECLARE_COMPONENT(LiveStageLightManager, Component)
  FIELD(lightGroups, std::vector<LightGroup>);
  RECORD_END
public:
  void Initialize();
  void SetColors(Color left, Color right);       // of everything that is lit; how strongly it shines stays
  void Play();
  void Stop(bool isDeactive);                    // where they are, or dark
  void OnUpdate() override;
  const std::vector<LightGroup>& LightGroups() const { return lightGroups; }
};
