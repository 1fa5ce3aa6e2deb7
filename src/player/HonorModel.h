#pragma once
// The honors of a player, and what the honor screen shows and has chosen.
#include "HonorMaster.h"
#include "engine/core/Stream.h"
#include "foundation/Scene.h"
#include "net/messages/Mission.h"
#include "ui/lists/ListData.h"

// One honor as somebody holds it.
class HonorInfoModel {
public:
  HonorInfoModel(int64_t honorId, int64_t rank, int64_t characterId) : HonorId(honorId), Rank(rank), CharacterId(characterId) {}
  explicit HonorInfoModel(const NetworkModel::HonorInfoNetworkModel& data) : HonorInfoModel(data.honorId, data.rank, data.characterId) {}
  explicit HonorInfoModel(const NetworkModel::HonorRewardInfoNetworkModel& data)
    : HonorInfoModel(data.honorId, data.rank, data.characterId) {
    IsNew = data.isNew;
  }

  int64_t HonorId;
  int64_t Rank;                                 // in an event; else 0
  int64_t CharacterId;                          // pictured on it; 0 for none
  bool IsNew = false;

  const HonorMaster* Master() const { return HonorMaster::GetByPK(HonorId); }
  const HonorDecoMaster* DecoMaster() const {
    auto row = Master();
    return row ? HonorDecoMaster::Get(row->HonorDecoId, Rank) : nullptr;
  }
  std::string HonorFileName() const { return HonorMaster::GetFileName(HonorId); }
  std::string HonorName() const {
    auto row = Master();
    return row ? row->GetName(Rank) : std::string();
  }
  std::string Description() const {
    auto row = Master();
    return row ? row->GetDescription(Rank) : std::string();
  }
};

// One cell of the honor list.
struct HonorListData : IListData {
  HonorListData(HonorInfoModel held, const std::vector<int64_t>& wornIds);
  explicit HonorListData(int64_t honorId) : Data(honorId, 0, 0), IsLocked(true) {}       // not held
  HonorInfoModel Data;
  bool IsLocked = false;
  std::optional<::HonorSlotType> HonorSlotType; // where it is worn
  bool IsSecret() const {
    auto row = Data.Master();
    return row && row->SecretFlg > 0;
  }
  bool IsNew() const { return Data.IsNew; }
};

struct HonorLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(HonorLoadParameter, ISceneLoadParameter)
  FIELD(HonorSlotTypeIndex, HonorSlotType) = HonorSlotType::Main;
  FIELD(HonorKey, std::optional<int32_t>);      // chosen in the list
  FIELD(HonorFilterType, ::HonorFilterType) = ::HonorFilterType::All;
  RECORD_END
  HonorLoadParameter() = default;
  HonorLoadParameter(HonorSlotType slot, std::optional<int32_t> honorKey, ::HonorFilterType filter)
    : HonorSlotTypeIndex(slot), HonorKey(honorKey), HonorFilterType(filter) {}
};

class HonorModel {
public:
  static constexpr size_t MaxNumEquipmentHonor = 2;
  using Cell = std::shared_ptr<HonorListData>;
  explicit HonorModel(const NetworkModel::ResHonorMain& reply, const HonorLoadParameter* loadParameter = nullptr);

  std::vector<Cell> HonorList;                  // all, in their order
  std::vector<int64_t> UserOwnedHonorIds;
  std::vector<HonorInfoModel> EquipmentHonor;   // worn: the main one, then the sub one
  bool HasEquippedSubHonor() const { return EquipmentHonor.size() == MaxNumEquipmentHonor; }

  HonorSlotType CurrentHonorSlotType = HonorSlotType::Main;
  HonorFilterType CurrentHonorFilterType = HonorFilterType::All;
  std::vector<Cell> CurrentHonorList;           // as the filter has it
  int CurrentSelectNodeIndex = 0;
  Cell CurrentSelectHonor;                      // none while there are no honors
  int UserOwnedHonorNum = 0;                    // held ones in the current list
  Engine::Subject<> OnChangedCurrentHonorSlotType, OnChangedCurrentHonorList, OnChangedCurrentSelectNodeIndex;

  void UpdateHonorList(HonorFilterType filterType);            // keeps the selected honor when it is still there
  void UpdateCurrentHonorSlotType(HonorSlotType type);
  void UpdateCurrentSelectHonor(int index);
};
