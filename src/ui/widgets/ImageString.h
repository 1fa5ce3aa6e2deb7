#pragma once
// A number as a row of pictures, one for each character.
//
//   score->Initialize(ImageString::Type::LiveStageScore48);
//   score->SetText(123456);
#include "DigitSprites.h"
#include "engine/scene/graphics/Image.h"
#include "foundation/Basics.h"

struct CharSpritePair {
  RECORD(CharSpritePair, NoBase)
  FIELD(Key, std::string);                   // one character
  FIELD(Sprite, SpriteRef);
  RECORD_END
};

class ImageString : public Component {
public:
  using Type = ImageStringType;
  MEMBER_ENUMERATION(Align, int32_t, Left = 0, Center = 1, Right = 2)
  DECLARE_COMPONENT(ImageString, Component)
protected:
  FIELD(align, Align) = Align::Left;
  FIELD(sprites, std::vector<SpriteRef>);    // of the digits, from 0 on; or a style is chosen by code
  FIELD(customSprites, std::vector<CharSpritePair>);
  FIELD(spaceSize, float) = 0;
  FIELD(charSize, Vec2);                     // a part of 0 keeps the shape; both: as large as the pictures
  RECORD_END
public:
  float Width = 0;                           // from one character to the next
  const std::vector<Ref<Image>>& Images() const { return images; }
  void Initialize(Type type);
  void SetText(std::string_view value);
  template<std::integral T> void SetText(T value) { SetText(std::string_view(std::to_string(value))); }
  void SetMaterial(MaterialRef material);
  // Counts there in so many frames.
  void StartNumberAnimation(int step, int64_t from, int64_t to, std::function<void()> callback = {});
  void SkipAnimation() { isSkip = true; }
  void ResetSkipAnimation() { isSkip = false; }
  void ChangeSprites(std::vector<SpriteRef> value) { sprites = std::move(value); }
  void OnCreate() override { SetUp(); }

private:
  void SetUp();
  void SizeBy(const SpriteRef& sprite);
  SpriteRef CustomSprite(char32_t character) const;
  Image& ImageAt(size_t index);
  Task<> CountAsync(int step, int64_t from, int64_t to, std::function<void()> callback);
  std::function<SpriteRef(char32_t)> spriteGetter;
  std::vector<Ref<Image>> images;
  MaterialRef material;
  Vec2 magnificationRatio{1, 1};
  std::optional<float> defaultX;
  bool isInitialized = false, isSkip = false;
};
