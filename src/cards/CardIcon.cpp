/*
 * Draws a card's small icon from a master row, ready-made models or an owned card. The filling
 * methods all go through Clear, which empties the icon and advances request, then set the type
 * icon and hand plain values to DrawAsync. That sets frame and rarity at once, waits for the face
 * and shows it only if request has not moved meanwhile. The rarity mark and level badge are set
 * without waiting, so they are right before the picture arrives.
 */
#include "CardIcon.h"
#include "CardMetal.h"
#include "foundation/text/MessageManager.h"
#include "storage/resources/ResourceManager.h"

using namespace Engine;

// ---- rarity

void RarityMark::SetRarity(Rarity rarity, bool isStarRarity) {
  // None hides the mark, yet the rest still runs, so that no label or colour of the last card
  // stays behind.
  Host().SetActive(rarity != Rarity::None);
  star->SetActive(isStarRarity);
  auto row = CardRarityMaster::GetByPK(static_cast<int32_t>(rarity));
  label->SetText(row ? row->RarityAbbreviation : std::string());
  auto [light, dark] = CardRarityExtention::ColorsOf(rarity);
  plate->SetColor(light);
  plate->SetEndColor(dark);
  if (!metal) return;
  metal->SetEnabled(rarity != Rarity::None);
  auto around = CardMetal::Of(rarity);
  metal->SetColor(around.light);
  metal->SetEndColor(around.dark);
  metal->SetMaterial(around.foil);
  // Without a glow of its own a rarity gets a faint dark shadow at 0.25; a glowing one uses its
  // own colour at 0.65.
  metal->shadowColor = around.glow.value_or(Color::Hex(0x2A1440)).WithAlpha(around.glow ? 0.65f : 0.25f);
  metal->Host().SetSizeDelta(Vec2{2, 2} * around.width);
  metal->Changed();
}

// ---- level

void CardIconLevel::SetData(const Card::UserCard* userCard) {
  Host().SetActive(userCard);
  if (!userCard) return;
  int64_t level = userCard->BasicStatusModel().Level;
  auto card = userCard->CardMaster();
  levelText->SetText(MessageManager::GetMessage(MessageID::CardIconLevel, level));
  // The break maximum is tested first below, so it wins over the default one. With a MaxLevel of
  // 60, level 60 gives pink text on white, and the full break level white text on pink.
  bool isAll = userCard->IsBreakLevelMax(), isDefaultMax = card && level >= card->MaxLevel;
  plate->SetColor(Color::Hex(isAll ? 0xFF3D92 : 0xFFFFFF));
  levelText->SetColor(Color::Hex(isAll ? 0xFFFFFF : isDefaultMax ? 0xFF3D92 : 0x4A3F5C));
}

// ---- the icon

void CardIcon::SetGray(bool isGray) {
  shade->SetActive(isGray);
  body->SetAlpha(isGray ? 0.45f : 1);
}

void CardIcon::Clear() {
  // A face still loading for the last card now holds an older number and will be dropped.
  ++request;
  image->Host().SetActive(false);
  noCard->SetActive(true);
  rarity->SetRarity(Rarity::None, false);
  cardTypeIcon->SetCardMainType(CardType::None);
  cardTypeFrame->SetCardType(CardType::None);
  if (cardIconLevel) cardIconLevel->Clear();
}

// Relies on its caller having called Clear: it does not advance request itself, and for None it
// returns with the icon left empty.
Task<> CardIcon::DrawAsync(CardType frameType, Rarity shownRarity, std::string faceFileName, bool isStarRarity, CancelToken token) {
  if (shownRarity == Rarity::None) co_return;
  cardTypeFrame->SetCardType(frameType);
  rarity->SetRarity(shownRarity, isStarRarity);
  int mine = request;
  auto face = co_await ResourceManager::Instance().LoadTextureAsync(faceFileName, {}, token);
  // If the first filling took number 1 and a second has since made it 2, the first stops here.
  if (mine != request) co_return;
  image->SetTexture(face);
  image->Host().SetActive(true);
  noCard->SetActive(false);
}

Task<> CardIcon::SetDataAsync(const CardMaster* card, CancelToken token) {
  Clear();
  if (!card) return {};
  cardTypeIcon->SetCardMainType(card->Type());
  return DrawAsync(card->Type(), card->Rarity(), card->GetCardFaceFileName(), false, std::move(token));
}

Task<> CardIcon::SetDataAsync(const CardMaster* card, const ovo::Idol::PotentialModel& potential, std::optional<int64_t> surfaceCardId,
  bool shouldViewStarRarity, CancelToken token) {
  if (!card) return SetDataAsync(card);
  // BreakMaxLevel stands in for the card's level, so potentials that need a high level count here.
  CardTypeModel type(card->CardId, card->BreakMaxLevel, &potential);
  bool isStar = shouldViewStarRarity || potential.IsAlreadyStarRarity(card->BreakMaxLevel);
  return SetDataAsync(CardImageModel(card, static_cast<int32_t>(type.MainTypeModel.Type), surfaceCardId, isStar), type, std::move(token));
}

// Not a coroutine: both references are read before it returns and DrawAsync gets copies, so
// callers may pass temporaries.
Task<> CardIcon::SetDataAsync(const CardImageModel& model, const CardTypeModel& type, CancelToken token) {
  Clear();
  cardTypeIcon->SetCardType(type);
  return DrawAsync(
    type.MainTypeModel.Type, static_cast<Rarity>(model.RarityId()), model.FaceFileName(), model.IsStarRarity(), std::move(token));
}

Task<> CardIcon::SetDataAsync(UserCard userCard, bool withLevel, CancelToken token) {
  Clear();
  auto card = userCard ? userCard->CardMaster() : nullptr;
  if (!card) return {};
  cardTypeIcon->SetCardType(userCard->CardTypeModel());
  // Clear has already hidden the level, so it stays hidden unless it is asked for.
  if (withLevel && cardIconLevel) cardIconLevel->SetData(userCard.get());
  return DrawAsync(card->Type(), card->Rarity(), userCard->CardImageModel().FaceFileName(), userCard->IsStarRarity(), std::move(token));
}

DEFINE_COMPONENT(RarityMark)
DEFINE_COMPONENT(CardIconLevel)
DEFINE_COMPONENT(CardIcon)
