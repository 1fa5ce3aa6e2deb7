#pragma once
// How far the player has come with each idol, and what the idols of a unit take home from a live: intimacy with the player, and
// points for their own level, which opens episodes about them and brings rewards.
#include "State.h"
#include "cards/CharacterMaster.h"
#include "net/messages/CardBattle.h"
#include "net/messages/LiveResult.h"

namespace Server {

// Guests have no level, and no parties, birthday auditions or votes either.
inline bool IsResident(const CharacterMaster& idol) { return idol.IsDressable() && idol.ExistsAuraIdol(); }

// As it stands now: cards, letters, dresses, episodes, all that their pages count.
Engine::OrderedMap<int32_t, NetworkModel::CharacterNetworkModel> CountIdols(Call& call);

// Kinds of cards that the player has met, as albums count them: without lesson material.
int64_t CountKinds(const Cards& cards);

// The star lesson of one form of a card counts for its other forms. Each wears the star once it has its own highest level.
void ShareStar(NetworkModel::PotentialNetworkModel& potential);

// `rate` is how often the live was paid for. `unitId` 0: the medley unit.
void GrowInLive(Call& call, int64_t unitId, int64_t rate, NetworkModel::ResLiveResult& answer);
void GrowInBattle(Call& call, NetworkModel::ResCardBattleResult& answer);      // of an event

}
