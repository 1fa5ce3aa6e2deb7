/*
 * Gives each button a key to rate cards by, and answers a tap with the unit that `GetUnit` builds
 * from the player's cards.
 */
#include "UnitEditAutoPopup.h"
#include "UnitCardUtilities.h"
#include "events/core/EventDataStore.h"

void UnitEditAutoPopup::Initialize(int64_t jackTeamId) {
  // The bonus counts wherever the player comes from; which event is shown, home has forgotten.
  auto& event = EventDataStore::Instance();
  eventBonus->SetActive(event.StatusBonus().IsExistsStatusBonus() && (event.EventType() != OpenEventType::Jack || jackTeamId != -1));
  auto choose = [this](Button& button, UnitCardUtilities::Key key, bool isLive = false) {
    button.Clicked().Subscribe(
      *this, [=, this] { setResultValue(UnitCardUtilities::GetUnit(ovo::UserCardModelService::GetUserCards(), key, isLive)); });
  };
  // The toggle is read whenever a card is rated, so its state at the tap counts, not that at
  // set-up.
  auto withBonus = [this] { return eventBonus->IsActiveSelf() && eventBonusToggle->IsOn(); };
  auto atkOf = [=](auto& card) { return card.GetAtk() + (withBonus() ? card.GetEventAtkBonus() : 0); };
  auto hpOf = [=](auto& card) { return card.GetHP() + (withBonus() ? card.GetEventHpBonus() : 0); };
  choose(*atk, atkOf);
  choose(*hp, hpOf);
  choose(*mixed, [=](auto& card) { return hpOf(card) + 3 * atkOf(card); });
  for (size_t i = 0; i < types.size(); ++i) {
    auto type = static_cast<LiveCardType>(i + 1);
    // The rate becomes a whole percentage to keep the key whole: 1.3 and an attack of 1000 give
    // 130000.
    choose(*types[i], [=](auto& card) { return std::lround(card.CardTypeModel().GetMatchTypeRate(type) * 100) * card.GetAtk(); }, true);
  }
}

DEFINE_COMPONENT(UnitEditAutoPopup)
