/*
 * Gives typed access to two master tables: configuration values, and pairs of new and replaced
 * ids. A configuration row is found by two numbers, its type and an id within that type. Each id
 * enumeration belongs to one ConfigType, and its GetValue overload supplies that type, so the
 * enumeration of the argument alone picks the right group of rows.
 */
#pragma once
// Constants that the server may change without a new client:
//
//   GetValue(ConfigDefinition::MaxGold)                 0 when there is no such row
//   ConfigLiveStageExtension::GetIntArray(ConfigLiveStage::MaxLiveStageSeNum)
#include "MasterBase.h"

// These numbers stand in the Type column and must agree with the data. Not every type has an
// enumeration for its ids: DisableAuraCharacter is keyed by character and HowToGetItemsDescription
// by item.
ENUMERATION(ConfigType, int32_t, BattleStage = 1, ResultUiType = 2, DisableAuraCharacter = 3, Description = 4, Definition = 5,
  LiveStage = 6, Event = 7, HowToGetItemsDescription = 8)

ENUMERATION(ConfigBattleStage, int32_t, MaxCharismaCoefficientForScoutBattle = 7)
ENUMERATION(ConfigDefinition, int32_t, RatePrecision = 1, MaxOverflowCharisma = 2, MaxGold = 3, MaxFriendPoint = 4, MaxCostumeTicket = 5,
  MaxOwnOrnamentNum = 6, MaxStockCardNum = 7, MaxPresentNum = 8, MaxSelectableInterimPresentNum = 9, MaxSelectableLessonPartnerNum = 10,
  MaxOrnamentSlotNum = 11, MaxReplayNum = 12, MaxUserRankingListNum = 13, ReviewLoginTargetCount = 14, ReviewMypageCountBorder = 15,
  MaxUserPoint = 16, MaxTamselNum = 17, MaxDormitoryNum = 18, MaxBookmarkNum = 19, AdvAutoWaitFrames = 20)
ENUMERATION(ConfigLiveStage, int32_t, EventRatePrecision = 2, AutoCountLimitADay = 4, LiveContinuePrice = 5, MaxLiveStageSeNum = 6,
  ScoreRankExpectationCoefficient = 7, TotalRatingTargetChartNum = 8, MaxLegendPlayableCountADay = 9, UnlimitedLegendPlayOverRate = 10,
  MaxOverRating = 11, MedleyScoreRankBaseNum = 13, MedleyComboRankBaseNum = 14)
ENUMERATION(ConfigEvent, int32_t, MaxOverflowEventCp = 1, CoopLiveMaxMember = 7, RaidComsumeCp = 203, MaxCharismaCoefficientForJack = 701,
  MaxGuerrillaPointCoefficient = 702, DmgraceConsumeCp = 1202, DmgraceMaxCpScale = 1203, IdolStatusBonus = 1204)

struct SystemConfigMaster : MasterBase<SystemConfigMaster> {
  // Field names are part of the format where SqlParser fills a record: create_time goes to
  // CreateTime, and a column whose field was renamed would be skipped.
  RECORD(SystemConfigMaster, Engine::NoBase)
  FIELD(Type, int32_t) = 0;
  // Means something only together with Type: 1 is RatePrecision under Definition, but
  // MaxOverflowEventCp under Event.
  FIELD(Id, int32_t) = 0;
  FIELD(Value, std::string);                    // an integer, integers with commas between them, or a text
  FIELD(CreateTime, int32_t) = 0;
  FIELD(UpdateTime, int32_t) = 0;
  RECORD_END
  static const SystemConfigMaster* GetByPK(int32_t type, int32_t id);
  static const SystemConfigMaster* GetHowToGetItemsDescriptionMaster(int32_t itemId);
  // Here the ids themselves are the answer; Value is not read.
  static std::vector<int32_t> GetDisableAuraCharacterIds();
  // What cannot be read as a number is 0.
  static int32_t GetNumber(ConfigType type, int32_t id);
  // Gives an empty list when there is no such row.
  static std::vector<int32_t> GetNumbers(ConfigType type, int32_t id);
};

namespace ConfigBattleStageExtension {
inline int32_t GetValue(ConfigBattleStage id) { return SystemConfigMaster::GetNumber(ConfigType::BattleStage, static_cast<int32_t>(id)); }
}
namespace ConfigDefinitionExtension {
// MaxGold becomes GetNumber(Definition, 3), which reads the row with Type 5 and Id 3.
inline int32_t GetValue(ConfigDefinition id) { return SystemConfigMaster::GetNumber(ConfigType::Definition, static_cast<int32_t>(id)); }
}
namespace ConfigLiveStageExtension {
inline int32_t GetValue(ConfigLiveStage id) { return SystemConfigMaster::GetNumber(ConfigType::LiveStage, static_cast<int32_t>(id)); }
// Unlike GetValue it is not brought into the global namespace, so callers write the namespace out.
inline std::vector<int32_t> GetIntArray(ConfigLiveStage id) {
  return SystemConfigMaster::GetNumbers(ConfigType::LiveStage, static_cast<int32_t>(id));
}
}
namespace ConfigEventExtension {
inline int32_t GetValue(ConfigEvent id) { return SystemConfigMaster::GetNumber(ConfigType::Event, static_cast<int32_t>(id)); }
}
using ConfigBattleStageExtension::GetValue;
using ConfigDefinitionExtension::GetValue;
using ConfigLiveStageExtension::GetValue;
using ConfigEventExtension::GetValue;

// Keeps ids of different kinds apart, as ConfigType does for the configuration.
ENUMERATION(CompatibleType, int32_t, Character = 1)

// Ids of renewed content and those that they replace: colours and records of the old id go on.
struct CompatibleMaster : MasterBase<CompatibleMaster> {
  RECORD(CompatibleMaster, Engine::NoBase)
  FIELD(Type, int32_t) = 0;
  FIELD(Id, int32_t) = 0;
  // The id that was replaced; Id is the one that took its place.
  FIELD(OriginalId, int32_t) = 0;
  FIELD(OptsJson, std::string);
  FIELD(CreateTime, int32_t) = 0;
  FIELD(UpdateTime, int32_t) = 0;
  RECORD_END
  static const CompatibleMaster* GetByPK(int32_t type, int32_t id);
  static const CompatibleMaster* GetByOriginalId(int32_t type, int32_t originalId);
  // Looks only at rows of type Character, and gives the id back unchanged when none fits.
  static int32_t ConvertToOriginalId(int32_t characterId);
};
