/*
 * Adds up what a unit's cards are worth in one pass, then works out the live ATK for each song
 * type from the groups.
 */
#include "UnitFigures.h"
#include "live/stage/LiveStageAttackCalculator.h"
#include "units/Types.h"

UnitFigures::UnitFigures(std::span<const std::shared_ptr<Card::UserCard>> cards, bool useAuraEffect) {
  int64_t base = 0, weak = 0;                   // a card without HP counts as none here
  for (auto& card : cards) {
    int64_t atk = card ? card->GetAtk({.useAuraEffect = useAuraEffect}) : 0, hp = card ? card->GetHP({.useAuraEffect = useAuraEffect}) : 0;
    // A free place still brings a fixed ATK to a live, but adds nothing to the Atk that is shown.
    base += card ? atk : LiveStageAttackCalculator::EmptyPositionAtk;
    weak += hp == 0;
    Atk += atk;
    Hp += hp;
    if (!card) continue;
    IsEmpty = false;
    EventAtkBonus += card->GetEventAtkBonus();
    EventHpBonus += card->GetEventHpBonus();
  }
  if (!IsEmpty) Tension = TensionOf(Hp, weak);
  LiveAtk.fill(base);
  // The last group may be short: 8 cards give groups of 3, 3 and 2.
  for (size_t first = 0; first < cards.size(); first += GroupSize)
    for (size_t type = 0; type < LiveAtk.size(); ++type)
      LiveAtk[type] += LiveStageAttackCalculator::BonusOf(
        cards.subspan(first, std::min(GroupSize, cards.size() - first)), static_cast<LiveCardType>(type), useAuraEffect);
}
