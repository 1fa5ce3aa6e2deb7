/*
 * Settles which card, type and picture are shown, and builds the file names from that. The
 * constructor resolves the surface once, and the name methods only read the result.
 */
#include "CardImageModel.h"
#include "foundation/text/Format.h"

CardImageModel::CardImageModel(
  const CardMaster* cardMaster, std::optional<int32_t> mainCardTypeId, std::optional<int64_t> surface, bool isStarRarity)
  : card(cardMaster), isStarRarity(isStarRarity) {
  if (card) mainType = mainCardTypeId ? static_cast<CardType>(*mainCardTypeId) : card->Type();
  surfaceCardId = surface.value_or(card ? card->CardId : 0);
  auto shown = CardMaster::GetByPK(surfaceCardId);
  // A surface id without a row falls back to the card itself, so that picture and face come from
  // the same row.
  if (!shown) shown = card;
  if (shown) {
    surfaceCardId = shown->CardId;
    surfaceFaceId = shown->FacialImageId;
  }
}

std::string CardImageModel::TypeRarityIconFileName() const {
  if (card && card->IsEventVuri()) return std::string(EventVuriTypeRarityIconFileName);
  return Format("icon_card_type_rarity_{0:D2}_{1:D2}{2}.png", static_cast<int>(mainType), RarityId(), isStarRarity ? "_star" : "");
}

std::string CardImageModel::CharaNameImageFileName() const {
  if (!card || !card->CharacterId) return {};
  // The type is reduced to its inferior form first, and platinum colours add a "p" before the
  // extension.
  bool isPlatinum = CardRarityExtention::IsPlatinumColor(static_cast<Rarity>(RarityId()));
  return Format("character_name_{0:D2}_{1:D2}{2}.png", card->CharacterId,
    static_cast<int>(ovo::CardTypeUtility::ToInferiorTypeIfSuperiorType(mainType)), isPlatinum ? "p" : "");
}
