#pragma once
// Sits on what dims the screen below a popup or a menu: the darker that gets, the further the screen goes out of focus. It keeps
// the look that it had when the popup came.
#include "engine/scene/graphics/Image.h"

class ScreenBehind : public Component {
  DECLARE_COMPONENT(ScreenBehind, Component)
  RECORD_END
public:
  // Lies over popups, too, and is not what they came up in front of: the old scene that is still on its way out.
  static inline Ref<Object> InFront;
  void Leave();                              // its popup is on the way out, and no longer behind those that come
  void OnEnable() override { isNew = true; }
  void OnLateUpdate() override;
  void OnDisable() override;

private:
  void Take();
  static inline std::vector<Ref<Object>> leaving;
  Ref<RawImage> picture;                     // just below what dims it
  bool isNew = false;
};
