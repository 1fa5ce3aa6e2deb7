#pragma once
// Stands for a scene when the debug tools play through the game without showing it.
#include "Scene.h"

class VirtualSceneBase {
public:
  virtual ~VirtualSceneBase() = default;
  virtual void Initialize(const std::vector<std::string>& parameters) {}
  virtual Task<> SimulateAsync(SceneParameter param) = 0;
  virtual void Dispose() {}
  SceneParameter NextSceneParam;
};
