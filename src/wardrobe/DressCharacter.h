#pragma once
// An idol in one of her dresses, as a small figure: what lies behind the dress, the dress, what lies before it.
//
//   figure->SetData(characterId, dressId, false);
#include "cards/CharacterMaster.h"
#include "cards/LiveDressMaster.h"
#include "engine/scene/graphics/Image.h"
#include "foundation/Basics.h"

class DressCharacter : public Component {
  DECLARE_COMPONENT(DressCharacter, Component)
  FIELD(charaLow, Ref<RawImage>);
  FIELD(dresses, std::vector<Ref<RawImage>>);    // layer by layer
  FIELD(charaHigh, Ref<RawImage>);
  RECORD_END
public:
  int64_t CharacterId = 0;                       // 0: the dress alone
  int64_t DressId = 0;                           // 0: her own
  bool IsVavada = false;                         // her twin
  const CharacterMaster* Master() const { return CharacterMaster::GetByPK(CharacterId); }
  std::string FirstName() const;
  std::string CharacterName() const;
  bool CanWear(const LiveDressMaster& dress) const;

  void SetData(int64_t characterId, int64_t dressId, bool isVavada) {
    CharacterId = characterId;
    IsVavada = isVavada;
    ChangeDress(dressId);
  }
  void SetData(const DressCharacter& other) { SetData(other.CharacterId, other.DressId, other.IsVavada); }
  void ChangeDress(int64_t dressId) { shown = ChangeDressAsync(dressId); }
  Task<> ChangeDressAsync(int64_t dressId);      // ends when she is seen in it

protected:
  int64_t FileId() const { return CharacterId + (IsVavada ? 2 : 0); }

private:
  void Wear(RawImage& layer, TextureRef picture) const;
  Task<> shown;                                  // a newer one ends it: never half of one dress and half of another
};
