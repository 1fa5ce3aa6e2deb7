#pragma once
// A few songs on which the player may try the settings of lives.
#include "device/options/OptionManager.h"

class TestLiveSelectPopup : public FlatPopup<TestLiveSelectPopup> {
  DECLARE_COMPONENT(TestLiveSelectPopup, FlatPopup<TestLiveSelectPopup>)
  FIELD(songs, std::vector<Ref<Button>>);        // named by the chart that each begins
  FIELD(close, Ref<Button>);
  FIELD(cancel, Ref<Button>);
  RECORD_END
public:
  void SetData(Ref<OptionManager> optionManager);       // shows the dialog
};
