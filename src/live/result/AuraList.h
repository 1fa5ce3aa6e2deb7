#pragma once
// The idols whose levels have risen, side by side, and the player's own level over all of them.
#include "AuraStatus.h"
#include "cards/AuraLevelView.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/scene/ui/Button.h"

namespace AuraPhase {
class ResultAuraListNode;
}

class ResultAuraList : public Component {
  DECLARE_COMPONENT(ResultAuraList, Component)
  FIELD(auraTotalLevelView, Ref<AuraLevelView>);
  FIELD(auraTotalLevelUp, Ref<Text>);
  FIELD(sparks, Ref<ParticleSystem>);
  FIELD(rewardButton, Ref<Button>);
  FIELD(content, Ref<Object>);                  // the idols stand here
  RECORD_END
public:
  Task<> InitializeAsync(AuraStatusData newStatus);
  void ShowBefore(CancelToken entry);           // they are heard as they come in
  Task<> FillAsync(CancelToken token);
  Task<> PlayTotalLevelUpAsync();               // if it has risen

private:
  void FitOnScreen();
  void ShowTotal(const AuraStatusData::Total& total);
  Task<> PlayEntrySoundsAsync(CancelToken token);
  std::optional<AuraStatusData> status;
  std::vector<Ref<AuraPhase::ResultAuraListNode>> nodes;
};
