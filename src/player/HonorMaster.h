#pragma once
#include "Types.h"
#include "storage/MasterBase.h"

// A title. {0} in its texts is the number of the event that gave it, {1} the rank reached there.
struct HonorMaster : MasterBase<HonorMaster> {
  RECORD(HonorMaster, Engine::NoBase)
  FIELD(HonorId, int32_t) = 0;
  FIELD(Category, int32_t) = 0;
  FIELD(HonorName, std::string);
  FIELD(Description, std::string);
  FIELD(EventNum, int32_t) = 0;
  FIELD(HonorDecoId, int32_t) = 0;
  FIELD(SecretFlg, int32_t) = 0;                // nothing is told of it before one has it
  FIELD(SortOrder, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &HonorMaster::HonorId;
  static std::string GetFileName(int64_t honorId);
  std::string GetName(int64_t rank) const;
  std::string GetDescription(int64_t rank) const;
};

// How an honor's icon is framed at a rank.
struct HonorDecoMaster : MasterBase<HonorDecoMaster> {
  RECORD(HonorDecoMaster, Engine::NoBase)
  FIELD(HonorDecoId, int32_t) = 0;
  FIELD(UpperRank, int32_t) = 0;                // the better one, a smaller number
  FIELD(LowerRank, int32_t) = 0;
  FIELD(Rarity, int32_t) = 0;
  RECORD_END

  static const HonorDecoMaster* Get(int32_t honorDecoId, int64_t rank);
};
