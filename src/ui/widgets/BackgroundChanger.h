#pragma once
// What lies behind the screens and outlives them: a drifting pattern, or a picture that fills the screen with a blurred copy
// of itself where it is too small.
#include "foundation/Ids.h"
#include "foundation/SingletonComponent.h"
#include "engine/scene/graphics/Image.h"

// A picture of a place behind a screen: whoever stands before it is in its light.
class SeenPlace : public Component {
  ABSTRACT_COMPONENT(SeenPlace, Component)
  RECORD_END
public:
  const TextureRef& Place() const { return place; }        // once it has come

protected:
  TextureRef place;
};

class CommonBackgroundView : public SeenPlace {
  DECLARE_COMPONENT(CommonBackgroundView, SeenPlace)
  FIELD(backgroundImage, Ref<RawImage>);
  FIELD(blurBackground, Ref<RawImage>);
public:
  FIELD(defaultImage, SpriteRef);            // when there is no picture of that name
  FIELD(softness, float) = 0;                // how far the picture is out of focus
  FIELD(pattern, OptionalRef<Object>);       // seen only where there is no picture
  RECORD_END
public:
  // Whether there was no such picture, and the default had to do. A later call takes over.
  Task<bool> RenderAsync(std::string backgroundImageName, float scale = 1, bool useDummy = true, CancelToken token = {});

private:
  int request = 0;
};

// A place out of focus behind a screen; the pattern below it until the picture has come.
class PlaceBehind : public SeenPlace {
  DECLARE_COMPONENT(PlaceBehind, SeenPlace)
  FIELD(picture, std::string);
  FIELD(softness, float) = 0;                // as above
  RECORD_END
public:
  void OnStart() override { Forget(ShowAsync()); }

private:
  Task<> ShowAsync();
};

class BackgroundChanger : public Orrery::Common::SingletonComponent<BackgroundChanger> {
  DECLARE_COMPONENT(BackgroundChanger, Component)
  FIELD(triangSsa, Ref<Object>);
  FIELD(commonBackgroundView, Ref<CommonBackgroundView>);
  FIELD(coverObject, Ref<Object>);
  RECORD_END
public:
  Task<> SetBackgroundAsync(std::string fileName, bool hasCover);
  Task<> SetBackgroundAsync(BackgroundId backgroundId, bool hasCover) {
    return SetBackgroundAsync(BackgroundMaster::GetFileName(backgroundId), hasCover);
  }
  void ActivateTriangles() { triangSsa->SetActive(true); }
  void DeactivateTriangles() { triangSsa->SetActive(false); }
  void ActivateBackground() { commonBackgroundView->Host().SetActive(true); }
  void DeactivateBackground() { commonBackgroundView->Host().SetActive(false); }
};
