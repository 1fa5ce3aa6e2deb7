#pragma once
// All dancers together: their places, who hides whom, and the motions that a song has for them.
#include "LiveStageSkeletonController.h"
#include "SDConfig.h"
#include "live/stage/LiveStageOption.h"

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
