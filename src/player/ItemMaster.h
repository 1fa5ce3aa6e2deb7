#pragma once
#include "Types.h"
#include "storage/MasterBase.h"

struct IGaugeModel;

struct ItemMaster : MasterBase<ItemMaster> {
  RECORD(ItemMaster, Engine::NoBase)
  FIELD(ItemId, int32_t) = 0;
  FIELD(ItemName, std::string);
  FIELD(Description, std::string);
  FIELD(MaxNum, int32_t) = 0;                   // that a player may own
  FIELD(Priority, int32_t) = 0;                 // the order of lists
  FIELD(ItemCategory, int32_t) = 0;
  FIELD(EffectType, int32_t) = 0;               // ItemEffectType within the category
  FIELD(EffectKind, int32_t) = 0;               // how Effect is read
  FIELD(Effect, int32_t) = 0;                   // points, or percent of a gauge
  FIELD(ExpirationFlg, int32_t) = 0;            // the server knows when it expires
  FIELD(ExchangeType, int32_t) = 0;
  FIELD(ExchangeId, int32_t) = 0;
  FIELD(ExchangeUnit, int32_t) = 0;
  FIELD(ExchangeResultNum, int32_t) = 0;
  RECORD_END

  static constexpr int32_t Percentage = 100;

  static constexpr auto PrimaryKey = &ItemMaster::ItemId;
  ::ItemCategory Category() const { return static_cast<::ItemCategory>(ItemCategory); }
  bool Is(::ItemCategory category, ItemEffectType effect) const {
    return Category() == category && EffectType == static_cast<int32_t>(effect);
  }
  static std::string GetFileName(int64_t itemId);
  std::string GetItemFileName() const { return GetFileName(ItemId); }
  std::string GetSmallIconFileName() const;
  bool IsConsumeItem() const { return !Is(::ItemCategory::Other, ItemEffectType::CardExtend); }
  int32_t GetItemRecoveryPoint(const IGaugeModel& gaugeModel) const;         // that one of them restores
};

// How many of a boost item the player took the last time.
namespace ItemIDExtension {
void SaveItemUseNum(ItemID itemId, int32_t useNum);
int32_t GetItemUseNum(ItemID itemId, int32_t defaultValue);
}
