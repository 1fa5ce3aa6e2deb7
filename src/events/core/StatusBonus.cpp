/*
 * Fills the bonus tables from the server's message and works out what they add to a card. Without
 * a message the tables stay empty, and the answers are then false and 0.
 */
#include "StatusBonus.h"

namespace ovo::Event {

StatusBonusModel::StatusBonusModel(const std::optional<NetworkModel::StatusBonusNetworkModel>& model) {
  if (!model) return;
  if (auto& character = model->character) {
    CharacterBonus.IdList = character->idList;
    CharacterBonus.AtkBonus = character->atk;
    CharacterBonus.HpBonus = character->hp;
  }
  for (auto& [cardId, bonus] : model->card) CardBonusTable[cardId] = {bonus.atk, bonus.hp};
  for (auto& bonus : model->rarity) RarityBonusList.push_back({{bonus.atk, bonus.hp}, static_cast<Rarity>(bonus.rarityId), bonus.star});
}

bool StatusBonusModel::Any(bool (BonusValues::*exists)() const) const {
  return (CharacterBonus.*exists)() || std::ranges::any_of(CardBonusTable, [=](auto& entry) { return (entry.second.*exists)(); }) ||
    std::ranges::any_of(RarityBonusList, exists);
}

// A card's own bonus counts for whichever idol it shows; the idol's and the rarity's count only
// for bonus idols. With 10 for the card, 20 for the idol and 5 for the rarity a card gets 35, but
// just 10 if its idol is not among them.
float StatusBonusModel::Total(const CardMaster& master, bool isStar, float BonusValues::* value) const {
  auto own = CardBonusTable.find(master.CardId);
  float card = own == CardBonusTable.end() ? 0 : own->second.*value;
  if (!CharacterBonus.IsBonusCharacter(master.CharacterId)) return card;
  // Rarity and star must both match, and the first match counts. Without one the idol's bonus is
  // still added.
  auto rarity =
    std::ranges::find_if(RarityBonusList, [&](auto& bonus) { return bonus.Rarity == master.Rarity() && bonus.IsStar == isStar; });
  return card + ((rarity == RarityBonusList.end() ? 0 : (*rarity).*value) + CharacterBonus.*value);
}

}
