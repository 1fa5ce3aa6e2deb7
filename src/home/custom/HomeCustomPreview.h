#pragma once
// The home screen in small, as it would look with the present choice.
#include "engine/scene/graphics/Image.h"
#include "home/HomeCustomModel.h"

namespace ovo::Home {

class HomeCustomPreview : public Engine::Component {
  DECLARE_COMPONENT(HomeCustomPreview, Engine::Component)
  FIELD(previewImageObject, Ref<Object>);
  FIELD(cannotPreviewWarningObject, Ref<Object>);              // in its place while nothing is chosen
  FIELD(backgroundImage, Ref<RawImage>);
  FIELD(cardImage, Ref<RawImage>);
  FIELD(uiImage, Ref<RawImage>);                               // what lies over the room
  FIELD(coverObject, Ref<Object>);
  FIELD(holoConObject, Ref<Object>);
  FIELD(balloonObject, Ref<Object>);
  RECORD_END
public:
  void OnCreate() override;
  void Show(const CustomBackgroundInfoModel& info);

private:
  Task<> ShowPicturesAsync(std::string card, std::string background);
  Task<> pictures;                               // the latest choice alone is shown
};

}
