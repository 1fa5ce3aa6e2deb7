#pragma once
// What the levels of idols bring, and the player's own over all of them.
#include "cards/CharacterMaster.h"
#include "player/RewardData.h"

struct AuraLevelBonusData {
  std::string IconFileName, BonusName;
  int32_t Percent = 0;
};

// All that one level brings.
struct AuraLevelRewardModel {
  int64_t Level = 0;
  IdolSegmentType Segment = IdolSegmentType::Total;
  std::vector<RewardData> Rewards;              // episodes first, then letters, then ornaments
  std::vector<AuraLevelBonusData> AuraLevelBonusDatas;
};

struct AuraRewardMaster : MasterBase<AuraRewardMaster> {
  RECORD(AuraRewardMaster, Engine::NoBase)
  FIELD(CharacterId, int64_t) = 0;              // variants of an idol have hers
  FIELD(Level, int64_t) = 0;
  FIELD(RewardType, int64_t) = 0;
  FIELD(RewardId, int64_t) = 0;
  FIELD(RewardNum, int64_t) = 0;
  RECORD_END

  static constexpr int64_t TotalId = 0;         // in place of an idol: the level over all of them
  static std::vector<AuraLevelRewardModel> GetAllByCharacterId(int64_t characterId);
  static std::vector<int32_t> GetRewardCharacterIdList();
};
