/*
 * Declares the view of a card's skills as two components. The outer one holds the tabs and the
 * switch button and chooses which skills to show; the inner one writes one pair of leader and
 * member skill and can cover the leader's with a mask. Skills go inwards through Show, tab indices
 * come out through OnClickedTab.
 */
#pragma once
// What a card can do, in lives and in battles:
//
//   <use template="Card/Skills" name="Skills"/>              skills->Show(card->SkillModel(), CardSkillTabIndex::LiveSkill);
#include "cards/UserCard.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"

namespace ovo::Idol {

class IdolSelectCardSkillDetailView : public Engine::Component {
  DECLARE_COMPONENT(IdolSelectCardSkillDetailView, Component)
  FIELD(leaderSkillNameText, Ref<Text>);
  FIELD(leaderSkillDetailText, Ref<Text>);
  FIELD(memberSkillNameText, Ref<Text>);
  FIELD(memberSkillDetailText, Ref<Text>);
  FIELD(leaderSkillLockedMaskObject, Ref<Object>);
  RECORD_END
public:
  // Either may be null: its name then reads as a dash and its description is empty.
  void Show(const ICardSkillSummary* leader, const ICardSkillSummary* member);
  void SetLockedStateLeaderSkill(bool isLocked) { leaderSkillLockedMaskObject->SetActive(isLocked); }
};

class IdolSelectCardSkillInfoView : public Engine::Component {
  DECLARE_COMPONENT(IdolSelectCardSkillInfoView, Component)
  FIELD(tabList, std::vector<Ref<Toggle>>);     // lives, battles
  FIELD(emptyObject, OptionalRef<Object>);      // seen while there is no card
public:
  FIELD(skillDetailView, Ref<IdolSelectCardSkillDetailView>);
  // Seen on both tabs, but only if the battle leader skill has several to switch between.
  FIELD(battleLeaderSkillSwitchButton, Ref<Button>);
  RECORD_END
  Subject<int> OnClickedTab;
  void OnCreate() override;
  void OnDestroy() override { OnClickedTab.Complete(); }
  // tab is used directly as an index into tabList, so it must lie within it.
  void Show(const IdolUserCardSkillModel& skills, int tab);
  void ShowEmpty();

private:
  void ShowContent(bool hasCard);
};

}
