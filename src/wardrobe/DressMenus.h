#pragma once
// Chooses a dress for an idol from those that the player has and that fit her. A dress can be worn by as many at once as
// there are copies of it: when all are taken, one of the wearers gives hers up.
#include "FittingRoom.h"
#include "net/messages/Reward.h"
#include "ui/lists/GridScrollList.h"
#include "ui/widgets/Panels.h"

// A dress in a list; 0 is everybody's own. So many of its copies of so many: worn ones of those that the player has, or
// those of all that she may have.
struct DressListData : IListData {
  DressListData(const LiveDressMaster& master, int64_t num, int64_t all) : Master(master), Num(num), All(all) {}
  const LiveDressMaster& Master;
  int64_t Num, All;
  Ref<DressCharacter> Owner;                     // of her own dress
};

// How many of each the player has, of so many that she may have. A tap tells more.
void ListDresses(GridScrollList& list, const std::vector<int64_t>& dressIds);

class LiveStageUnitEditDressIcon : public ScrollListNodeBase {
  DECLARE_COMPONENT(LiveStageUnitEditDressIcon, ScrollListNodeBase)
  FIELD(image, Ref<RawImage>);
  FIELD(text, Ref<Text>);                        // how many of how many
  FIELD(countFrame, Ref<Object>);
  FIELD(dressName, OptionalRef<Text>);
  FIELD(checkMark, Ref<Object>);
  FIELD(own, OptionalRef<DressCharacter>);       // shows an idol's own dress
  RECORD_END
public:
  void UpdateData() override;

private:
  const LiveDressMaster* seen = nullptr;
};

class DressDetachMenu;

// Only for a look, as on an idol's own page: nobody's dress changes.
class DressListMenu : public MenuBase {
  DECLARE_COMPONENT(DressListMenu, MenuBase)
protected:
  FIELD(room, Ref<FittingRoom>);
  FIELD(dressList, Ref<GridScrollList>);
  FIELD(shopButton, Ref<Button>);
  RECORD_END
public:
  void OnCreate() override;
  void SetTarget(DressCharacter& target);
  void SetTarget(int64_t characterId, bool isVavada);            // in her own dress, and nobody else
  // The other idols who may wear some of the player's dresses.
  void SetCharacters(std::vector<Ref<DressCharacter>> all) { characters = std::move(all); }

protected:
  void ChangeDress(int64_t dressId);
  std::vector<Ref<DressCharacter>> WearersOf(int64_t dressId) const;
  Ref<DressCharacter> Target;
  int64_t chosen = 0;
  std::function<void(std::function<void()> leave)> askFirst;     // before the way to the shop

private:
  void MakeList();
  std::vector<Ref<DressCharacter>> characters;
  std::vector<std::shared_ptr<DressListData>> items;
};

class DressChangeMenu : public DressListMenu {
  DECLARE_COMPONENT(DressChangeMenu, DressListMenu)
  FIELD(okButton, Ref<Button>);
  FIELD(detachMenu, Ref<DressDetachMenu>);
  RECORD_END
public:
  void OnCreate() override;
  void AskBeforeShop(std::function<void(std::function<void()> leave)> question) { askFirst = std::move(question); }

private:
  void Apply();
};

class DressWearer : public Component {
  DECLARE_COMPONENT(DressWearer, Component)
public:
  FIELD(icon, Ref<RawImage>);
  FIELD(toggle, Ref<Toggle>);
  RECORD_END
};

// Who gives the dress up?
class DressDetachMenu : public MenuBase {
  DECLARE_COMPONENT(DressDetachMenu, MenuBase)
  FIELD(dressName, Ref<Text>);
  FIELD(dressIcon, Ref<RawImage>);
  FIELD(okButton, Ref<Button>);
  FIELD(iconBase, Ref<DressWearer>);
  FIELD(group, Ref<ToggleGroup>);
  RECORD_END
public:
  using Wearers = std::vector<Ref<DressCharacter>>;
  void OnCreate() override;
  void Open(const LiveDressMaster& dress, Wearers wearers, std::function<void(DressCharacter&)> onDecide);

private:
  std::vector<Ref<DressWearer>> icons;
  Wearers characters;
  std::function<void(DressCharacter&)> decide;
};
