#include "CardAcquiredState.h"
#include "OwnedCounts.h"

ovo::CardAcquiredStateModel::CardAcquiredStateModel(int64_t cardId)
  : IsAcquired(UserAcquiredCardModelService::IsAcquiredCard(cardId)), CanEvolve(EvolutionMaster::CanEvolveCard(static_cast<int32_t>(cardId))),
    IsAcquiredEvolved(CanEvolve && UserAcquiredCardModelService::IsAcquiredEvolvedCard(cardId)) {
  Idol::PotentialModel potential(CardMaster::GetByPK(cardId), true, nullptr);
  if (auto star = potential.StarRarityPotential()) HasStarRarity = true, IsStarRarity = star->IsMaxCurrentPotential();
}
