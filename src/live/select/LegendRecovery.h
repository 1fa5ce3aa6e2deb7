#pragma once
// LEGEND can be tried a few times a day; an item gives more.
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"

namespace LegendPlayableCountRecoveryUseCase {
// `onRecovered` is told how many are left now; nothing when the player thinks better of it.
void ShowItemSelectPopup(std::function<void(int64_t)> onRecovered);
}

// How many tries are left today, and the way to more.
class LegendPlayableCountView : public Component {
  DECLARE_COMPONENT(LegendPlayableCountView, Component)
  FIELD(countText, Ref<Text>);
  FIELD(recoveryButton, Ref<Button>);
  RECORD_END
public:
  void SetData(int64_t count);
  Stream<> OnClick();
};
