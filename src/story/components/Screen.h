#pragma once
// What lies behind everybody, and how long a page stays.
#include "ComponentBase.h"
#include "engine/anim/Clip.h"
#include "engine/scene/graphics/Image.h"

namespace ovo::Adv {

class Screen : public ComponentBase {
  DECLARE_COMPONENT(Screen, ComponentBase)
  FIELD(backImage, Ref<RawImage>);
  FIELD(softImage, Ref<RawImage>);               // the same out of focus, while somebody stands before it
  FIELD(airImage, Ref<RawImage>);                // haze, dust and stray light between her and us
  FIELD(frontImage, Ref<RawImage>);              // fades away over the other one
  FIELD(itemImage, Ref<RawImage>);
  FIELD(crossFadeAnimation, Ref<ClipPlayer>);
  RECORD_END
public:
  static constexpr int FastForwardWaitFrame = 4, AutoWaitFrame = 40;
  bool DidTap = false;                           // the player has touched the screen: texts are shown whole, the page may end
  AdvPlayMode Mode = AdvPlayMode::Normal;

  Task<> PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) override;
  void Play(const AdvPageJsonModel& page, AdvOption& option) override;
  // What whoever stands here has around her; none where nothing is to be seen.
  const TextureRef& Place() const { return surroundingsOf; }
  void Follow(float speakerX, bool isSomebodyHere);        // as a camera would, which is near the people and far from the place
  Color Light() const { return backImage->GetColor(); }
  // Ends when the page may. `dialogueRow`: how many lines there are to be read.
  Task<> WaitAsync(int32_t autoMoveFrame, int32_t dialogueRow);

private:
  void ShowBackground(const AdvPageJsonModel& page);
  int WaitFrames(int32_t autoMoveFrame, int32_t dialogueRow, bool hasVoice) const;
  TextureRef backgroundTexture, crossFadeTexture, itemTexture, surroundings, softPicture, surroundingsOf;
  std::array<int32_t, AdvOption::DialogMaxRow> additionalAutoWaitFrames{};
};

}
