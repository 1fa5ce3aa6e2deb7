#pragma once
// Beside a canvas: what it shows is seen over popups too, which have a camera of their own. It is no part of the screen: pictures
// that are taken of that leave it out.
#include "Basics.h"

class OverPopups : public Component {
  DECLARE_COMPONENT(OverPopups, Component)
  RECORD_END
public:
  static std::vector<Ref<Object>> All();
  void OnCreate() override;

private:
  static inline std::vector<Ref<Object>> all;
};
