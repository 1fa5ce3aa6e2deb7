#pragma once
// What the option screen asks of the folders above it. Rows whose entry is missing are not shown.
#include "engine/scene/graphics/Image.h"
#include <functional>
#include <vector>

class OptionItemPlusMinusCalibrationValue;
class OptionManager;
struct LiveStageOption;

struct OptionServices {
  static OptionServices& Get() {
    static OptionServices services;
    return services;
  }

  // The looks that notes can have, in the order of LiveStageOption::NoteType.
  struct NoteSkin {
    bool hideInOption = false;
    Engine::SpriteRef tap, longNote, flick, sky;
  };
  std::function<std::vector<NoteSkin>()> noteSkins;
  // Measures how late the player taps, and sets the item to it.
  std::function<void(OptionItemPlusMinusCalibrationValue& item, std::function<void()> onClose)> openCalibration;
  // Lets the player choose a song to try the settings with. Before it starts: options.SetSceneBackAction().
  std::function<void(OptionManager& options, LiveStageOption& option)> openTestLive;
};
