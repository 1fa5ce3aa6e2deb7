#pragma once
// Dresses a unit's stage: who dances where, in which dress, up to three guests among them. Idols are carried between the
// stage and the row of those who wait.
#include "StageFormation.h"
#include "StageUnitLoadParameter.h"
#include "engine/scene/ui/ScrollView.h"
#include "foundation/NewReturner.h"
#include "foundation/SceneBase.h"
#include "net/messages/UnitEdit.h"
#include "ui/skin/Icon.h"
#include "ui/skin/Theme.h"
#include "wardrobe/DressMenus.h"

class LiveStageUnitEditScene;

class LiveStageUnitEditCharacter : public DressCharacter, public StagePlace, public IDragHandler {
public:
  MEMBER_ENUMERATION(Drop, int32_t, Nothing = 0, Add = 1, Full = 2, Remove = 3, Swap = 4)
  DECLARE_COMPONENT(LiveStageUnitEditCharacter, DressCharacter)
  FIELD(body, Ref<Object>);
  FIELD(ground, Ref<Object>);
  FIELD(feet, Ref<Object>);                      // around which she sways
  FIELD(plate, Ref<Object>);                     // with her name
  FIELD(spot, Ref<Object>);                      // the light in which she stands on the stage
  FIELD(button, Ref<Button>);
  FIELD(name, Ref<Text>);
  FIELD(theme, Ref<Theme>);                      // she wears her own colour
  FIELD(card, Ref<Object>);                      // behind her while she waits
  FIELD(extraBase, Ref<Object>);                 // where a guest waits
  FIELD(extraEmpty, Ref<Object>);
  FIELD(extraChange, Ref<Button>);
  FIELD(status, Ref<Object>);                    // what would happen if she were let go here
  FIELD(statusIcon, Ref<Icon>);
  FIELD(statusPlate, Ref<Panel>);
  RECORD_END
public:
  bool IsExtra = false;
  void Initialize(LiveStageUnitEditScene& owner);
  void Show();                                   // after another idol or place
  void Align(int64_t useCount);
  void SizePlate(float stageScale);              // a name stays as large as it has to be
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnUpdate() override;

private:
  Drop DropAt(Vec2 finger) const;
  void ShowDrop(Drop drop);
  void Lift();
  void Sway();
  Ref<LiveStageUnitEditScene> scene;
  bool isCarried = false;
  Vec2 finger;
};

class StageGuestIcon : public Component {
  DECLARE_COMPONENT(StageGuestIcon, Component)
public:
  FIELD(button, Ref<Button>);
  FIELD(icon, Ref<RawImage>);
  FIELD(checkMark, Ref<Object>);
  RECORD_END
  int64_t characterId = 0;
};

// Guests from outside of the unit.
class LiveStageUnitEditCharacterSelectMenu : public MenuBase {
  DECLARE_COMPONENT(LiveStageUnitEditCharacterSelectMenu, MenuBase)
  FIELD(iconBase, Ref<StageGuestIcon>);
  RECORD_END
public:
  void Initialize(std::vector<int64_t> ignoreCharacterIds, std::vector<Ref<LiveStageUnitEditCharacter>> extraCharacters);
  void Open(LiveStageUnitEditCharacter& guest) { Forget(OpenAsync(&guest)); }

private:
  Task<> OpenAsync(Ref<LiveStageUnitEditCharacter> guest);
  Task<bool> MakeIconsAsync();
  void Choose(int64_t characterId);
  std::vector<int64_t> ignored;
  std::vector<Ref<LiveStageUnitEditCharacter>> extras;
  std::vector<Ref<StageGuestIcon>> icons;
  Ref<LiveStageUnitEditCharacter> target;
};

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
  static constexpr float SqrNearDist = 4000, InOutBorder = -100;
  static constexpr int64_t SymmetryCharacterId = 48;             // two who are one idol
  static constexpr int FormationNumFontSize = 47;
  static constexpr size_t ExtraNum = 3;

  StageFormation Formation;
  LiveStageUnitEditCharacter* GetDropTarget(Vec2 position, const LiveStageUnitEditCharacter& carried) const;
  void Tapped(LiveStageUnitEditCharacter& character);
  void ChooseGuest(LiveStageUnitEditCharacter& guest) { characterSelectMenu->Open(guest); }
  void AlignAll();
  Object& Way() const { return *way; }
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
  std::vector<NetworkModel::CharacterDress> LineUp() const, StoredLineUp() const;
  bool IsChanged() const;
  Task<> SaveConfirmAsync(std::function<void()> onFinish);
  Task<bool> SaveAsync();
  Task<> DecideAsync();
  Task<> RemoveAllAsync();
  int64_t userUnitId = 0;
  std::vector<Ref<LiveStageUnitEditCharacter>> characters;
};
