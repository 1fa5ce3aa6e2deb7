/*
 * Changes the idol's dress under a flash: Enter sets everything at once, while TryOn starts a
 * ChangeAsync that is kept in change.
 */
#include "FittingRoom.h"
#include "engine/anim/Tween.h"

void FittingRoom::Enter(int64_t characterId, int64_t dressId, bool isVavada) {
  // A change under way is dropped first; then the alpha and scale it may have left halfway are put
  // back.
  change = {};
  Tween::KillAll(*flash);
  Tween::KillAll(character->Host());
  flash->SetAlpha(0);
  character->Host().SetScale(1);
  character->SetData(characterId, dressId, isVavada);
  ShowNames(dressId);
}

void FittingRoom::TryOn(int64_t characterId, int64_t dressId) {
  // Set before ShowNames, which takes the name from the character.
  character->CharacterId = characterId;
  ShowNames(dressId);
  change = ChangeAsync(dressId);
}

void FittingRoom::ShowNames(int64_t dressId) {
  characterName->SetText(character->CharacterName());
  auto dress = LiveDressMaster::GetByPK(dressId);
  dressName->SetText(dress ? dress->DressName : "");
}

Task<> FittingRoom::ChangeAsync(int64_t dressId) {
  Tween::KillAll(*flash);
  Tween::Scale(character->Host(), {0.94f, 1.05f, 1}, 0.12f).SetEase(Ease::OutQuad);
  co_await Tween::Alpha(*flash, 1, 0.12f);
  co_await character->ChangeDressAsync(dressId);
  Tween::Scale(character->Host(), 1, 0.3f).SetEase(Ease::OutBack);
  co_await Tween::Alpha(*flash, 0, 0.3f);
}

DEFINE_COMPONENT(FittingRoom)
