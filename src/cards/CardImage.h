#pragma once
// A card's big picture, with its type and rarity in the corner and the idol's name, unless she has signed it:
//
//   <use template="Card/Image" name="Picture"/>               two to three, as large as wanted
//   co_await picture->LoadAndRenderAsync(userCard->CardImageModel());
#include "CardImageModel.h"
#include "engine/core/Bytes.h"
#include "engine/core/Task.h"
#include "engine/scene/graphics/Image.h"

struct CardImageTexturesModel {
  Engine::TextureRef CardTexture, TypeRarityIconTexture, CharaNameTexture;   // the last two may be missing
  bool HasTypeRarityIcon() const { return TypeRarityIconTexture != nullptr; }
  bool HasCharaName() const { return CharaNameTexture != nullptr; }
};

namespace CardImageLoader {

Engine::Task<CardImageTexturesModel> LoadCardTexturesAsync(CardImageModel model, Engine::CancelToken token = {}, float scale = 1);
// With the large picture that the server gives out one by one; none when it cannot be had.
Engine::Task<std::optional<CardImageTexturesModel>> LoadLargeCardTexturesAsync(CardImageModel model, Engine::CancelToken token = {});
Engine::Task<std::optional<Engine::Bytes>> GetLargeCardImageBinaryAsync(int64_t cardId);

}

class CardImage : public Engine::Component {
  DECLARE_COMPONENT(CardImage, Component)
  FIELD(cardImage, Engine::Ref<Engine::RawImage>);
  FIELD(typeRarityIconImage, Engine::Ref<Engine::RawImage>);
  FIELD(charaNameImage, Engine::Ref<Engine::RawImage>);
  RECORD_END
public:
  static constexpr float LargeCardHeight = 960;                // at which the marks have their own size

  // Asked again while it still loads, it shows the last card.
  Engine::Task<> LoadAndRenderAsync(CardImageModel model);
  Engine::Task<bool> LoadAndRenderLargeCardAsync(CardImageModel model);      // false: it stays as it was
  Engine::Task<> FlipAnimationAsync(CardImageModel model);     // turns the card over to the other picture
  void RenderTextures(const CardImageTexturesModel& newTextures);
  const CardImageTexturesModel& Textures() const { return textures; }
  void Clear();                                                // until the next picture is there
  float ScaleDownRate() const { return cardImage->Host().Size().y / LargeCardHeight; }

private:
  void RenderMark(Engine::RawImage& mark, const Engine::TextureRef& texture);
  CardImageTexturesModel textures;
  int request = 0;
};
