#pragma once
// Which files show a card: its picture with a type and rarity mark and the idol's name over it.
#include "CardMaster.h"

class CardImageModel {
public:
  static constexpr std::string_view EventVuriTypeRarityIconFileName = "icon_card_type_rarity_11_event.png";

  // Without a main type the card's own; without a surface card its own picture.
  CardImageModel(
    const CardMaster* cardMaster, std::optional<int32_t> mainCardTypeId, std::optional<int64_t> surfaceCardId, bool isStarRarity);

  int32_t RarityId() const { return card ? card->RarityId : 0; }
  int64_t SurfaceCardId() const { return surfaceCardId; }
  std::string CardFileName() const { return CardMaster::GetCardFileName(surfaceCardId); }
  std::string FaceFileName() const { return CardMaster::GetCardFaceFileName(surfaceFaceId); }
  std::string StandUpFileName() const { return CardMaster::GetStandUpIllustFileName(surfaceFaceId); }
  std::string AutographFileName() const { return CardMaster::GetAutographFileName(surfaceFaceId); }
  std::string TypeRarityIconFileName() const;
  std::string CharaNameImageFileName() const;                                // empty for things
  bool HasSign() const { return card && card->HasSign(); }                   // then the picture has no name over it
  bool IsStarRarity() const { return isStarRarity; }

private:
  const CardMaster* card;
  CardType mainType = CardType::None;
  int64_t surfaceCardId = 0;
  int32_t surfaceFaceId = 0;
  bool isStarRarity;
};
