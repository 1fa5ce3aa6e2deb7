#pragma once
// How lists of idols are sorted, and the button above them that tells it:
//
//   <use template="Character/Sort" name="Sort"/>
//   sort->Initialize(Scene::CharacterSelect);
//   sort->Sort().Apply(idols);                    now, and whenever the player has chosen anew:
//   sort->OnSorted().Subscribe(*this, [this] { … });
#include "cards/Character.h"
#include "foundation/Scene.h"
#include "ui/sorting/SortFilterPopup.h"
#include "ui/sorting/SortModel.h"

class CharacterSortGroup : public AbstractSortGroup {
public:
  MEMBER_ENUMERATION(SortItem, int32_t, EpisodeId = 1, FullName = 2, FirstName = 3, CardsRegisteredNum = 4, CardsIntimateMaxNum = 5,
    CardsTotalNum = 6, auraLv = 8, OrnamentAtk = 9, OrnamentHp = 10, OrnamentTotal = 11)
  explicit CharacterSortGroup(Scene scene);      // each remembers its own choice
  SortItem SelectedItem() const { return static_cast<SortItem>(SortGroupModel.SelectedValue()); }
  SortKey GetSortKey(Character::IReadOnlyCharacterModel& idol) const;
  using Idols = std::vector<std::shared_ptr<Character::IReadOnlyCharacterModel>>;
  void Apply(Idols& idols) const;                // equal ones in the order in which idols are always named
};

class CharacterSortPopup : public SortFilterPopup {
  DECLARE_COMPONENT(CharacterSortPopup, SortFilterPopup)
  RECORD_END
protected:
  bool AsksBeforeDiscarding() const override { return false; }
};

class CharacterSortButton : public Component {
  DECLARE_COMPONENT(CharacterSortButton, Component)
  FIELD(button, Ref<Button>);
  FIELD(label, Ref<Text>);
  RECORD_END
public:
  void Initialize(Scene scene);
  const CharacterSortGroup& Sort() const { return *sort; }
  Stream<> OnSorted() { return onSorted.AsStream(); }
  void OnDestroy() override { onSorted.Complete(); }

private:
  Task<> EditAsync();
  std::optional<CharacterSortGroup> sort;
  Subject<> onSorted;
};
