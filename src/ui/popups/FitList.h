#pragma once
// A popup's frame that is no higher than the items of its list need. As it stands in the layout it is at its highest.
#include "ui/lists/ListScrollRect.h"

class FitList : public Component {
  DECLARE_COMPONENT(FitList, Component)
  FIELD(list, Ref<ListScrollRect>);            // stretched within the frame
  FIELD(lowest, float) = 320;
  RECORD_END
public:
  void OnCreate() override;

private:
  void Fit();
  float highest = 0;
};
