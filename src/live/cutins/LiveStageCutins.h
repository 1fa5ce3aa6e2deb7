#pragma once
// The pictures that flash up when a skill acts.
#include "cards/CardMaster.h"
#include "engine/anim/Clip.h"
#include "engine/scene/graphics/Image.h"
#include "foundation/Basics.h"

namespace LiveStage::Main {

// None when it is missing. It is on the graphics device before anybody plays: the frame that first shows it must not wait.
Task<TextureRef> LoadPictureAsync(std::string fileName, CancelToken token);

// The card's idol with the name of her skill. There are two, used in turn.
class LiveStageCutinSkill : public Component {
  DECLARE_COMPONENT(LiveStageCutinSkill, Component)
  FIELD(character, Ref<RawImage>);
  FIELD(skillName, Ref<RawImage>);
  FIELD(skillBase, Ref<RawImage>);
  FIELD(animation, Ref<ClipPlayer>);
  RECORD_END
public:
  Task<> InitializeAsync(std::vector<const CardMaster*> unit, bool isLeftCutin, CancelToken token);
  // Nothing without the pictures of the skill. The figure is the name of her picture.
  void Play(const CardMaster& card, TextureRef charaSprite, std::string_view figure);
  void Stop() { animation->Stop(); }

private:
  struct Pictures {
    TextureRef name, base;
  };
  Task<> LoadAsync(int32_t skillId, TextureRef Pictures::* picture, std::string fileName, CancelToken token);
  void PlaceFace(std::string_view figure, bool areTwins);
  std::map<int32_t, Pictures> pictures;          // by skill
};

// One picture: of the whole group, or of the leader.
class LiveStageCutinOneImage : public Component {
  DECLARE_COMPONENT(LiveStageCutinOneImage, Component)
  FIELD(image, Ref<RawImage>);
  FIELD(animation, Ref<ClipPlayer>);
  RECORD_END
public:
  void Play(TextureRef sprite);
  void Stop() { animation->Stop(); }
};

}
