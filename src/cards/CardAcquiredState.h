#pragma once
// How far the player's picture book has come with a card.
#include "Potential.h"

namespace ovo {

struct CardAcquiredStateModel {
  explicit CardAcquiredStateModel(int64_t cardId);
  bool IsAcquired, CanEvolve, IsAcquiredEvolved, HasStarRarity = false, IsStarRarity = false;
};

}
