/*
 * Ties the figures, their Formation and two menus together. The Position of a figure is what tells
 * where she is: PlaceOf picks her container from it, and saving sends her at that place. After
 * Formation changes, AlignAll has to run so that the screen shows it. Edits stay here until
 * SaveAsync sends them.
 */
#pragma once
// Dresses a unit's stage: who dances where, in which dress, up to three guests among them. Idols are carried between the
// stage and the row of those who wait.
#include "StageUnitGuestMenu.h"
#include "StageUnitLoadParameter.h"
#include "engine/scene/ui/ScrollView.h"
#include "foundation/NewReturner.h"
#include "foundation/SceneBase.h"
#include "net/messages/Twins.h"
#include "net/messages/UnitEdit.h"
#include "wardrobe/DressMenus.h"

class LiveStageUnitEditScene : public SceneBase {
  DECLARE_COMPONENT(LiveStageUnitEditScene, SceneBase)
  FIELD(returner, Ref<NewReturner>);
  FIELD(titleText, Ref<Text>);
  FIELD(baseChara, Ref<LiveStageUnitEditCharacter>);
  FIELD(useContainer, Ref<Object>);
  FIELD(standbyContainer, Ref<Object>);
  FIELD(way, Ref<Object>);                       // above all others: where idols are carried
  FIELD(scrollRect, Ref<ScrollView>);
  FIELD(formationNum, Ref<Text>);
  FIELD(noOne, Ref<Object>);                     // seen while nobody stands on the stage
  FIELD(decideButton, Ref<Button>);
  FIELD(removeAllButton, Ref<Button>);
  FIELD(shopButton, Ref<Button>);
  FIELD(dressChangeMenu, Ref<DressChangeMenu>);
  FIELD(characterSelectMenu, Ref<LiveStageUnitEditCharacterSelectMenu>);
  RECORD_END
public:
  // SqrNearDist is a squared distance, so 4000 reaches about 63 units.
  static constexpr float SqrNearDist = 4000, InOutBorder = -100;
  // Both twins carry this id and are told apart by IsVavada.
  static constexpr int64_t SymmetryCharacterId = NetworkModel::Twins;
  static constexpr int FormationNumFontSize = 47;
  static constexpr size_t ExtraNum = 3;

  // Holds pointers to the figures in characters, so both have to name the same ones.
  StageFormation Formation;
  // Gives null when nobody is in reach.
  LiveStageUnitEditCharacter* GetDropTarget(Vec2 position, const LiveStageUnitEditCharacter& carried) const;
  void Tapped(LiveStageUnitEditCharacter& character);
  void ChooseGuest(LiveStageUnitEditCharacter& guest) { characterSelectMenu->Open(guest); }
  void AlignAll();
  Object& Way() const { return *way; }
  // Position 0 means waiting; places on the stage count from 1.
  Object& PlaceOf(const StagePlace& one) const { return one.Position ? *useContainer : *standbyContainer; }
  ScrollView& Standby() const { return *scrollRect; }

protected:
  Task<> LoadAsync() override;
  BgmID bgm() const override { return BgmID::None; }
  bool hasCover() const override { return true; }

private:
  using Unit = NetworkModel::UserUnitNetworkModel;
  Unit& EditedUnit() const;
  LiveStageUnitEditCharacter& Make(int64_t characterId, int64_t dressId, bool isTwin, int64_t position);
  std::vector<int64_t> MemberIds() const;
  void MakeCharacters(const std::vector<int64_t>& members);
  void MakeMenus(std::vector<int64_t> members);
  void Approach(int64_t count);
  // LineUp reads the figures as they stand now, StoredLineUp what the unit holds since the last
  // save.
  std::vector<NetworkModel::CharacterDress> LineUp() const, StoredLineUp() const;
  bool IsChanged() const;
  Task<> SaveConfirmAsync(std::function<void()> onFinish);
  Task<bool> SaveAsync();
  Task<> DecideAsync();
  Task<> RemoveAllAsync();
  int64_t userUnitId = 0;
  // Also holds the guests who have no idol yet, with CharacterId 0.
  std::vector<Ref<LiveStageUnitEditCharacter>> characters;
};
