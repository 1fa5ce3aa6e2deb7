#pragma once
// What the option screen asks of the folders below it. Rows that nobody answers for are not shown.
#include "engine/scene/graphics/Image.h"
#include "foundation/Hook.h"

class OptionItemPlusMinusCalibrationValue;
class OptionManager;
struct LiveStageOption;

namespace Hooks {

// The looks that notes can have, in the order of LiveStageOption::NoteType.
struct NoteSkin {
  bool hideInOption = false;
  Engine::SpriteRef tap, longNote, flick, sky;
};
inline Hook<std::vector<NoteSkin>()> noteSkins;
// Measures how late the player taps, and sets the item to it.
inline Hook<void(OptionItemPlusMinusCalibrationValue& item, std::function<void()> onClose)> openCalibration;
// Lets the player choose a song to try the settings with. Before it starts: options.SetSceneBackAction().
inline Hook<void(OptionManager& options, LiveStageOption& option)> openTestLive;

}
