#pragma once
#include "foundation/VirtualSceneBase.h"

// Draws as many as there are at once from the first usual gacha, and nobody sees the screen.
class GachaVirtualScene : public VirtualSceneBase {
public:
  Task<> SimulateAsync(SceneParameter param) override;
};
