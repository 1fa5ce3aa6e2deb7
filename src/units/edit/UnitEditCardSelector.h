#pragma once
// Chooses the card of a place: the one that stands there and the one to come, beside all that the player has.
#include "UnitEditCards.h"
#include "cards/lists/CardIconList.h"
#include "ui/widgets/Panels.h"

class UnitEditCardSelector : public MenuBase {
  DECLARE_COMPONENT(UnitEditCardSelector, MenuBase)
  FIELD(cardManager, Ref<UnitEditCardManagerBase>);
  FIELD(cardList, Ref<CardIconList>);
  FIELD(before, Ref<UnitEditComparableCardStatus>);
  FIELD(after, Ref<UnitEditComparableCardStatus>);
  FIELD(removeButton, Ref<Button>);
  FIELD(decideButton, Ref<Button>);
  RECORD_END
public:
  void OnCreate() override;

private:
  void Open(UnitEditCard& place);
  void Choose(std::shared_ptr<Card::UserCard> card);
  void Decide();
  void ReloadList();
  void Changed();                                // something was done with one of the cards
  Ref<UnitEditCard> target;
  CardIconListData::Items all;                   // those that the filter hides, too
};
