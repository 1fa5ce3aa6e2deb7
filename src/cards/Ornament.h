#pragma once
// Ornaments: owned one by one, each attached to a slot of one idol, whose cards become stronger by it.
#include "CharacterMaster.h"
#include "net/messages/PrizeShop.h"

struct AuraOrnamentMaster : MasterBase<AuraOrnamentMaster> {
  RECORD(AuraOrnamentMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(Name, std::string);
  FIELD(Description, std::string);
  FIELD(EffectText, std::string);               // empty: made from the numbers
  FIELD(SellType, int32_t) = 0;
  FIELD(SellNum, int32_t) = 0;
  FIELD(Rarity, int32_t) = 0;
  FIELD(BackgroundId, int32_t) = 0;
  FIELD(Atk, int32_t) = 0;                      // percent
  FIELD(Hp, int32_t) = 0;
  FIELD(BonusCharacterIds, std::vector<int32_t>);
  FIELD(BonusAtk, int32_t) = 0;                 // in place of Atk for these characters
  FIELD(BonusHp, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &AuraOrnamentMaster::Id;
  std::string GetImageFileName() const;
  int32_t GetEffectAtk(int64_t characterId) const { return IsBonusCharacter(characterId) ? BonusAtk : Atk; }
  int32_t GetEffectHp(int64_t characterId) const { return IsBonusCharacter(characterId) ? BonusHp : Hp; }
  std::string GetEffectText() const;

private:
  bool IsBonusCharacter(int64_t characterId) const { return std::ranges::count(BonusCharacterIds, characterId); }
};

namespace Ornament {

class OrnamentModel {
public:
  OrnamentModel(int64_t characterId, int64_t ornamentId, int64_t userOrnamentId, int64_t slotPosition)
    : CharacterId(characterId), OrnamentId(ornamentId), UserOrnamentId(userOrnamentId), SlotPosition(slotPosition) {}
  explicit OrnamentModel(const NetworkModel::UserOrnament& data)
    : OrnamentModel(data.characterId, data.ornamentId, data.userOrnamentId, data.slotPosition) {}

  int64_t CharacterId;                          // 0: not attached
  int64_t OrnamentId, UserOrnamentId;
  int64_t SlotPosition;                         // from 0; -1: detached here

  const AuraOrnamentMaster* Master() const { return AuraOrnamentMaster::GetByPK(OrnamentId); }
  const ::CharacterMaster* CharacterMaster() const { return ::CharacterMaster::GetByPK(CharacterId); }
  SerializableOrnamentModel ToSerializable() const {
    return {.character_id = CharacterId, .user_ornament_id = UserOrnamentId, .slot = SlotPosition};
  }
};
using IReadOnlyOrnamentModel = const OrnamentModel;

// All ornaments of the player. Whatever changes who wears them renews the bonuses of all idols; the login brings those
// with it.
class OrnamentRepository {
public:
  using View = std::shared_ptr<IReadOnlyOrnamentModel>;
  static OrnamentRepository& Instance() {
    static OrnamentRepository repository;
    return repository;
  }

  std::vector<View> Get() const { return {list.begin(), list.end()}; }
  std::vector<View> GetByCharacterId(int64_t characterId) const;              // 0: those that nobody wears
  void Update(const std::vector<NetworkModel::UserOrnament>& ornaments);      // these are all
  void Update(const std::vector<View>& ornaments);
  void Update(int64_t userOrnamentId, int64_t slotPosition, int64_t characterId);
  void Add(const std::vector<NetworkModel::UserOrnament>& ornaments);
  void Remove(const std::vector<View>& ornaments);
  void Detach(const std::vector<int64_t>& userOrnamentIds);
  void Clear() { list.clear(); }

private:
  void Place(int64_t userOrnamentId, int64_t slotPosition, int64_t characterId);
  void UpdateBonuses() const;
  std::vector<std::shared_ptr<OrnamentModel>> list;
};

}
