#pragma once
// What a live or a battle has brought goes into the player's stores: once for each reply, after screens have read what was before.
#include "cards/Character.h"
#include "cards/Intimate.h"

namespace ResultGains {

template<class Reply> void Receive(const Reply& reply) {
  ovo::IntimateModelService::TakeIntimateRewards(reply.intimate);
  if (auto& aura = reply.aura) {
    auto& idols = Character::CharacterRepository::Instance();
    if (aura->user) idols.UpdateAuraStatus(*aura->user);
    idols.Update(aura->characters);
  }
  if (reply.acquisition) reply.acquisition->ReceiveData();
}

}
