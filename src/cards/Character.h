#pragma once
// What the player has reached with each idol: character level, ornaments, and how many cards, mails, dresses and
// episodes there are. Login fills it; replies that name an idol update her in place.
#include "CharacterMaster.h"
#include "Ornament.h"
#include "Repository.h"
#include "engine/core/Task.h"
#include "net/messages/Card.h"

namespace Character {

class CharacterModel {
public:
  explicit CharacterModel(const NetworkModel::CharacterNetworkModel& data) { Update(data); }

  int32_t CharacterId = 0;
  int32_t AuraLevel = 0;                        // below 1: not open yet
  int32_t AuraPoint = 0;
  int32_t Slot = 0;                             // open ornament slots
  int64_t NextLevelNecessaryPoint = 0;          // still needed
  float NormalizedNextLevelNecessaryPoint = 0;  // the way to the next level, 0 to 1
  int32_t AuraLevelBonusHp = 0, AuraLevelBonusAtk = 0, OrnamentBonusHp = 0, OrnamentBonusAtk = 0;     // percent
  int32_t HpBonus() const { return AuraLevelBonusHp + OrnamentBonusHp; }
  int32_t AtkBonus() const { return AuraLevelBonusAtk + OrnamentBonusAtk; }
  bool IsLock = false;
  int32_t CardKinds = 0;
  std::vector<int32_t> AcquiredFacialImageIds;
  int32_t AcquiredCardKinds = 0;
  int32_t IntimateMaxCounts = 0;
  Engine::OrderedMap<int32_t, Engine::OrderedMap<int32_t, int32_t>> AchievedIntimateMaxList;
  int32_t AchievedIntimateMaxCounts = 0;
  int32_t Mails = 0, AcquiredMails = 0, NewAcquiredMails = 0;
  int32_t FitDresses = 0;
  std::vector<int32_t> AcquiredFitDressIds;
  int32_t AcquiredFitDresses = 0;
  int32_t Episodes = 0, ReleasedEpisodes = 0, NewReleasedEpisodes = 0;
  int32_t AuraLevelGroup = 0;

  const CharacterMaster* Master() const { return CharacterMaster::GetByPK(CharacterId); }
  const CharacterSegmentMaster* SegmentMaster() const {
    auto row = Master();
    return row ? CharacterSegmentMaster::GetByPK(row->SegmentId) : nullptr;
  }
  bool HasAuraStatus() const {
    auto row = Master();
    return row && row->ExistsAuraIdol();
  }
  bool ExistCard() const { return CardKinds > 0; }
  static std::string GetDisplayString(int32_t value, int32_t percentageSize);       // "+5%", the sign smaller

  void Update(const NetworkModel::CharacterNetworkModel& data);
  void UpdateAura(const NetworkModel::CharacterNetworkModel& data);
  void UpdateOrnamentEffect(int64_t characterId, const std::vector<std::shared_ptr<Ornament::IReadOnlyOrnamentModel>>& ornaments);
};
using IReadOnlyCharacterModel = const CharacterModel;

class CharacterRepository : public Repository<int64_t, CharacterModel> {
public:
  static CharacterRepository& Instance() {
    static CharacterRepository repository;
    return repository;
  }

  // The level over all idols.
  int32_t AuraTotalLevel = 0, AuraTotalPoint = 0, AuraNextTotalLevelNecessaryPoint = 0;
  float AuraNormalizedNextTotalLevelNecessaryPoint = 0;

  // Asks the server for all idols. False when that failed and the player was told: all stay as they were.
  Engine::Task<bool> FetchAsync();
  // Merges: idols that are not named stay as they are.
  void Update(const std::vector<NetworkModel::CharacterNetworkModel>& characters) {
    for (auto& data : characters) Update(data.characterId, data);
  }
  void Update(const Engine::OrderedMap<int32_t, NetworkModel::CharacterNetworkModel>& characters) {
    for (auto& [id, data] : characters) Update(id, data);
  }
  void UpdateAuraStatus(const NetworkModel::AuraStatusNetworkModel& status);
  void UpdateOrnamentEffects(const std::vector<std::shared_ptr<Ornament::IReadOnlyOrnamentModel>>& ornaments);  // all that the player has
  bool TryGetValue(int64_t characterId, std::shared_ptr<CharacterModel>& model) const;
  void Clear() override { *this = {}; }

private:
  void Update(int64_t key, const NetworkModel::CharacterNetworkModel& data);
  void ShareWithVariant(const NetworkModel::CharacterNetworkModel& data);
};

}
