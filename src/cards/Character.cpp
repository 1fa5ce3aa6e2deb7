/*
 * Merges server records into one model per idol and derives her progress and bonuses from them.
 * Both public list updates end in the keyed Update, which creates or changes the model and then
 * hands the character level on to the idol's variant or original. Existing models are changed in
 * place, so holders of the shared pointer see the new values. Ornament bonuses can also be
 * recomputed here from the ornaments themselves, which replaces what a record last set.
 */
#include "Character.h"
#include "AuraLevelMasters.h"
#include "foundation/text/Format.h"
#include "foundation/text/StringExtension.h"
#include "storage/SystemConfigMaster.h"

namespace Character {

// An absent value keeps the old one, so a partial record doesn't wipe what an earlier one brought.
template<class T> static void Take(T& value, const std::optional<T>& sent) {
  if (sent) value = *sent;
}

void CharacterModel::Update(const NetworkModel::CharacterNetworkModel& data) {
  // Has to be set before UpdateAura, which looks up the level group by this id.
  CharacterId = data.characterId;
  Slot = data.slot;
  IsLock = data.isLock;
  UpdateAura(data);
  Take(OrnamentBonusHp, data.ornamentBonusHp);
  Take(OrnamentBonusAtk, data.ornamentBonusAtk);
  Take(CardKinds, data.cardKinds);
  Take(AcquiredFacialImageIds, data.acquiredFacialImageIds);
  Take(AcquiredCardKinds, data.acquiredCardKinds);
  Take(IntimateMaxCounts, data.intimateMaxCounts);
  Take(AchievedIntimateMaxList, data.achievedIntimateMaxList);
  Take(AchievedIntimateMaxCounts, data.achievedIntimateMaxCounts);
  Take(Mails, data.mails);
  Take(AcquiredMails, data.acquiredMails);
  Take(NewAcquiredMails, data.newAcquiredMails);
  Take(FitDresses, data.fitDresses);
  Take(AcquiredFitDressIds, data.acquiredFitDressIds);
  Take(AcquiredFitDresses, data.acquiredFitDresses);
  Take(Episodes, data.episodes);
  Take(ReleasedEpisodes, data.releasedEpisodes);
  Take(NewReleasedEpisodes, data.newReleasedEpisodes);
}

void CharacterModel::UpdateAura(const NetworkModel::CharacterNetworkModel& data) {
  Take(AuraLevel, data.auraLevel);
  Take(AuraPoint, data.auraPoint);
  Take(AuraLevelBonusHp, data.auraLevelBonusHp);
  Take(AuraLevelBonusAtk, data.auraLevelBonusAtk);
  // Uses the model's own id, not the one in data, because ShareWithVariant passes in the record of
  // the counterpart.
  auto group = AuraLevel < 1 ? nullptr : AuraPersonalLevelGroupMaster::GetByCharacterId(CharacterId);
  // Without a group, or below level 1, the group and next-level values stay as they were.
  if (!group) return;
  AuraLevelGroup = group->Group;
  auto next = AuraPersonalLevelMaster::GetByPK(AuraLevel + 1, AuraLevelGroup);
  // AuraPoint is a running total: with 500 needed for the next level and 420 reached, 80 remain.
  // No row for the next level means there is none to reach, hence 0.
  NextLevelNecessaryPoint = next ? next->AccumulateExp() - AuraPoint : 0;
  NormalizedNextLevelNecessaryPoint = AuraPersonalLevelMaster::GetRateForNextLevel(AuraLevel, AuraPoint, AuraLevelGroup);
}

void CharacterModel::UpdateOrnamentEffect(
  int64_t characterId, const std::vector<std::shared_ptr<Ornament::IReadOnlyOrnamentModel>>& ornaments) {
  // Starts from zero, so repeated calls don't pile up and an empty list removes the bonus.
  OrnamentBonusAtk = OrnamentBonusHp = 0;
  for (auto& ornament : ornaments)
    if (auto row = ornament->Master()) {
      OrnamentBonusAtk += row->GetEffectAtk(characterId);
      OrnamentBonusHp += row->GetEffectHp(characterId);
    }
}

std::string CharacterModel::GetDisplayString(int32_t value, int32_t percentageSize) {
  // Negative numbers bring their own sign and zero gets none: 5 becomes "+5", -3 stays "-3".
  auto text = Format("{0}{1}<size={2}>%</size>", value >= 1 ? "+" : "", value, percentageSize);
  return StringExtension::SetColor(text, "#6d90ff", value < 0);
}

// ---- all of them

void CharacterRepository::Update(int64_t key, const NetworkModel::CharacterNetworkModel& data) {
  auto found = dictionary.find(key);
  // The constructor already runs Update, so a new model needs no second call.
  if (found == dictionary.end()) Add(key, std::make_shared<CharacterModel>(data));
  else found->second->Update(data);
  ShareWithVariant(data);
}

// An idol and her variant have one character level, whichever of them a record names.
void CharacterRepository::ShareWithVariant(const NetworkModel::CharacterNetworkModel& data) {
  constexpr auto type = static_cast<int32_t>(CompatibleType::Character);
  std::shared_ptr<CharacterModel> other;
  auto variant = CompatibleMaster::GetByOriginalId(type, data.characterId), original = CompatibleMaster::GetByPK(type, data.characterId);
  // The lookup as an original comes first, then the one as a variant. Just the aura part is
  // shared; cards, mails and ornaments stay separate.
  if ((variant && TryGetValue(variant->Id, other)) || (original && TryGetValue(original->OriginalId, other))) other->UpdateAura(data);
}

void CharacterRepository::UpdateAuraStatus(const NetworkModel::AuraStatusNetworkModel& status) {
  AuraTotalLevel = status.totalLevel;
  AuraTotalPoint = status.totalPoint;
  bool isMax = AuraTotalLevel >= AuraTotalLevelMaster::GetMaxLevel();
  // Widened before adding 1, so the sum can't overflow 32 bits. At the top level nothing is left
  // to earn.
  AuraNextTotalLevelNecessaryPoint = isMax ? 0 : AuraTotalLevelMaster::GetTotalNecessaryExp(int64_t{AuraTotalLevel} + 1) - AuraTotalPoint;
  AuraNormalizedNextTotalLevelNecessaryPoint = AuraTotalLevelMaster::GetRateForNextLevel(AuraTotalLevel, AuraTotalPoint);
}

void CharacterRepository::UpdateOrnamentEffects(const std::vector<std::shared_ptr<Ornament::IReadOnlyOrnamentModel>>& ornaments) {
  std::unordered_map<int64_t, std::vector<std::shared_ptr<Ornament::IReadOnlyOrnamentModel>>> worn;
  for (auto& ornament : ornaments) worn[ornament->CharacterId].push_back(ornament);
  // worn[id] yields an empty list for an idol without ornaments, which resets her bonuses to 0.
  for (auto& [id, character] : dictionary) character->UpdateOrnamentEffect(id, worn[id]);
}

bool CharacterRepository::TryGetValue(int64_t characterId, std::shared_ptr<CharacterModel>& model) const {
  auto found = dictionary.find(characterId);
  if (found == dictionary.end()) return false;
  // The caller's pointer is assigned on success alone, so ShareWithVariant can try two ids with
  // one variable.
  model = found->second;
  return true;
}

}
