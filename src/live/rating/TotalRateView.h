#pragma once
// A total rate in the frame that it has earned.
//
//   <use template="Live/TotalRate" name="TotalRate"/>          view->Render(totalRating, TotalRatingNumber::IsMaxRate(totalRating), true);
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"

namespace LiveStage {

class TotalRateView : public Component {
  DECLARE_COMPONENT(TotalRateView, Component)
  FIELD(frame, Ref<RawImage>);
  FIELD(frameFlash, Ref<RawImage>);
  FIELD(starBase, Ref<RawImage>);
  FIELD(infoIcon, Ref<RawImage>);
  FIELD(stars, std::vector<Ref<RawImage>>);
  FIELD(infoButton, Ref<Button>);
  FIELD(totalRate, Ref<Text>);
  FIELD(texts, std::vector<Ref<Text>>);
  RECORD_END
public:
  void Render(int64_t totalRating, bool isMaxRate, bool isShowInfo);
  auto OnClickInfo() { return infoButton->Clicked(); }
};

}
