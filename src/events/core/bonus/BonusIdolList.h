/*
 * Holds the row data, row views and popup that show an event's status bonus as three lists: by
 * idol, by rarity and by card. A BonusIdolListPopupModel is built from a StatusBonusModel and
 * carries the finished labels and one vector of shared rows for each list. The popup takes that
 * model in Initialize, and each kind of row has a node type of its own whose UpdateData draws it.
 */
#pragma once
// Whom the event makes stronger: idols, their cards by rarity, and single cards.
#include "cards/CardIcon.h"
#include "events/core/StatusBonus.h"
#include "ui/lists/GridScrollList.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Event {

struct BonusIdolListData : IListData {
  std::string IconImageName;
};
// The leading :: is needed because the member has the same name as its type. The braces start it
// at zero instead of leaving it undefined.
struct BonusRarityListData : IListData {
  ::Rarity Rarity{};
  bool IsStar = false;
  std::string BonusLabel;
};
struct BonusCardListData : IListData {
  // A borrowed pointer that starts as null. The row does not own the master, so it must not delete
  // it.
  const ::CardMaster* CardMaster = nullptr;
  std::string BonusLabel;
};

struct BonusIdolListPopupModel {
  explicit BonusIdolListPopupModel(const StatusBonusModel& bonus);
  std::string SubTitleLabel, CharacterBonusLabel, RarityBonusLabel, CardBonusLabel;
  std::vector<std::shared_ptr<BonusIdolListData>> BonusIdolDataList;
  std::vector<std::shared_ptr<BonusRarityListData>> BonusRarityDataList;        // the rarest first
  std::vector<std::shared_ptr<BonusCardListData>> BonusCardDataList;
};

class BonusIdolIconNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(BonusIdolIconNode, ScrollListNodeBase)
  FIELD(iconImage, Ref<RawImage>);
  RECORD_END
public:
  void UpdateData() override;
};

class BonusRarityNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(BonusRarityNode, ScrollListNodeBase)
  FIELD(rarityIcon, Ref<RarityMark>);
  FIELD(bonusText, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
};

class BonusCardIconNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(BonusCardIconNode, ScrollListNodeBase)
  FIELD(cardIcon, Ref<CardIcon>);
  FIELD(bonusLabel, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
};

class BonusIdolListPopup : public PopupBase<BonusIdolListPopup> {
  DECLARE_COMPONENT(BonusIdolListPopup, PopupBase<BonusIdolListPopup>)
  FIELD(subTitleText, Ref<Text>);
  FIELD(characterBonusText, Ref<Text>);
  FIELD(rarityBonusText, Ref<Text>);
  FIELD(cardBonusText, Ref<Text>);
  FIELD(bonusIdolList, Ref<GridScrollList>);
  FIELD(bonusRarityList, Ref<GridScrollList>);
  FIELD(bonusCardList, Ref<GridScrollList>);
  FIELD(cardBonusListParent, Ref<Object>);
  RECORD_END
public:
  void Initialize(const BonusIdolListPopupModel& model);
};

namespace ShowBonusIdolListUseCase {
// A Task, so the caller either awaits it or hands it to Forget.
Task<> ShowBonusIdolListAsync();                // of the present event
}

}
