/*
 * Holds the player's ornaments and words their effects for display. Changes of the wearer go
 * through Place, which finds the ornament by its own id. The public methods that attach, detach,
 * add or remove then hand the whole list to the character repository once, after all their
 * changes. Replacing the full list from server records skips that step.
 */
#include "Ornament.h"
#include "Character.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "storage/crypt/Manager.h"

std::string AuraOrnamentMaster::GetImageFileName() const { return GameUtility::ConvertToNewEncFileName(Format("ornament_{0:D4}.png", Id)); }

std::string AuraOrnamentMaster::GetEffectText() const {
  if (!EffectText.empty()) return StringExtension::ToNonBreakingSpace(EffectText);
  std::string names;
  // Characters without a master row are left out, so names can stay empty even when ids are given.
  for (int32_t id : BonusCharacterIds)
    if (auto character = CharacterMaster::GetByPK(id)) names += (names.empty() ? "" : "、") + character->CharacterName;
  using enum MessageID;
  std::string text;
  // The order here is the order of the lines. The length of names serves only as a flag: 0 drops
  // the line that names the bonus characters.
  for (auto [number, message] :
    {std::pair(Hp, OrnamentEffectHp), {Atk, OrnamentEffectAtk}, {static_cast<int32_t>(names.size()), OrnamentEffectBonusCondition},
      {BonusHp, OrnamentEffectBonusHp}, {BonusAtk, OrnamentEffectBonusAtk}}) {
    if (!number) continue;
    if (!text.empty()) text += "\n";
    // The sign chooses the word and the number goes in without it: an Hp of -5 passes 5 with
    // OrnamentEffectDown.
    text += MessageManager::GetMessage(
      message, std::abs(number), MessageManager::GetRawMessage(number > 0 ? OrnamentEffectUp : OrnamentEffectDown), names);
  }
  return text;
}

namespace Ornament {

// The views share the stored objects, so a later Place shows through them.
std::vector<OrnamentRepository::View> OrnamentRepository::GetByCharacterId(int64_t characterId) const {
  std::vector<View> worn;
  for (auto& ornament : list)
    if (ornament->CharacterId == characterId) worn.push_back(ornament);
  return worn;
}

void OrnamentRepository::Update(const std::vector<NetworkModel::UserOrnament>& ornaments) {
  list.clear();
  for (auto& data : ornaments) list.push_back(std::make_shared<OrnamentModel>(data));
}

void OrnamentRepository::Place(int64_t userOrnamentId, int64_t slotPosition, int64_t characterId) {
  auto found = std::ranges::find(list, userOrnamentId, [](auto& own) { return own->UserOrnamentId; });
  // An id that isn't owned is ignored. Bonuses are left to the caller, so that a batch renews them
  // once.
  if (found == list.end()) return;
  (*found)->CharacterId = characterId;
  (*found)->SlotPosition = slotPosition;
}

void OrnamentRepository::Update(const std::vector<View>& ornaments) {
  // Only the values are taken over; the views themselves never enter the list.
  for (auto& ornament : ornaments) Place(ornament->UserOrnamentId, ornament->SlotPosition, ornament->CharacterId);
  UpdateBonuses();
}

void OrnamentRepository::Update(int64_t userOrnamentId, int64_t slotPosition, int64_t characterId) {
  Place(userOrnamentId, slotPosition, characterId);
  UpdateBonuses();
}

void OrnamentRepository::Add(const std::vector<NetworkModel::UserOrnament>& ornaments) {
  for (auto& data : ornaments) list.push_back(std::make_shared<OrnamentModel>(data));
  UpdateBonuses();
}

void OrnamentRepository::Remove(const std::vector<View>& ornaments) {
  // Compared by id, so the views need not point to the stored objects.
  std::erase_if(list,
    [&](auto& own) { return std::ranges::any_of(ornaments, [&](auto& gone) { return gone->UserOrnamentId == own->UserOrnamentId; }); });
  UpdateBonuses();
}

void OrnamentRepository::Detach(const std::vector<int64_t>& userOrnamentIds) {
  for (int64_t id : userOrnamentIds) Place(id, -1, 0);
  UpdateBonuses();
}

void OrnamentRepository::UpdateBonuses() const { Character::CharacterRepository::Instance().UpdateOrnamentEffects(Get()); }

}
