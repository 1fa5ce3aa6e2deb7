#pragma once
// More than a tap:
//
//   ButtonExtension::OnLongTapAsObservable(*button, 500).Subscribe(*this, [this] { ShowDetail(); });
#include "Basics.h"
#include "engine/scene/ui/Button.h"

namespace ButtonExtension {
// Each second click that follows its first one in time.
Stream<> OnDoubleClickAsObservable(Button& button, float doubleClickTimeLimit);
// 1, 2, 3 … while the button is held, the first after longTapTimeMs and one span.
Stream<int> OnLongTapRepeatAsObservable(Button& button, int longTapTimeMs, int timeSpanMs);
Stream<> OnLongTapAsObservable(Button& button, int longTapTimeMs);       // once for each press

// The pictures of its states; an empty one leaves what is there.
void ChangeSpriteState(Selectable& button, SpriteRef pressedSprite = {}, SpriteRef disabledSprite = {}, SpriteRef highlightedSprite = {});
}
