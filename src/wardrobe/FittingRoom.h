#pragma once
// Where an idol tries dresses on: <use template="Dress/Room"/>. Each change is hidden by a flash of light.
//
//   room->Enter(characterId, dressId);
//   room->TryOn(otherDressId);                // or TryOn(otherIdol, dressId)
#include "DressCharacter.h"
#include "engine/scene/text/Text.h"

class FittingRoom : public Component {
  DECLARE_COMPONENT(FittingRoom, Component)
  FIELD(character, Ref<DressCharacter>);
  FIELD(flash, Ref<CanvasGroup>);
  FIELD(characterName, Ref<Text>);
  FIELD(dressName, Ref<Text>);
  RECORD_END
public:
  DressCharacter& Idol() const { return *character; }
  void Enter(int64_t characterId, int64_t dressId, bool isVavada = false);
  void TryOn(int64_t dressId) { TryOn(character->CharacterId, dressId); }
  void TryOn(int64_t characterId, int64_t dressId);              // the latest one alone is put on

private:
  void ShowNames(int64_t dressId);
  Task<> ChangeAsync(int64_t dressId);
  Task<> change;
};
