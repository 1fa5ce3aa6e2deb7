/*
 * Shows the skills of a card under tabs, lives at index 0 and battles at any other. Show turns the
 * content on, selects the tab and hands the leader and member skill to the detail view; ShowEmpty
 * hides all that again. Turning on a tab only publishes its index through OnClickedTab, and the
 * texts change once Show is called with it.
 */
#include "SkillInfoView.h"

namespace ovo::Idol {

void IdolSelectCardSkillDetailView::Show(const ICardSkillSummary* leader, const ICardSkillSummary* member) {
  auto write = [](const ICardSkillSummary* skill, Text& name, Text& detail) {
    name.SetText(skill ? skill->SkillName() : "－");
    detail.SetText(skill ? skill->SkillDescription() : "");
  };
  write(leader, *leaderSkillNameText, *leaderSkillDetailText);
  write(member, *memberSkillNameText, *memberSkillDetailText);
}

void IdolSelectCardSkillInfoView::OnCreate() {
  for (int i = 0; auto& tab : tabList) {
    // i is captured by value, so each handler keeps the index of its own tab.
    tab->onValueChanged.Add([this, i](bool isOn) {
      if (isOn) OnClickedTab.Publish(i);
    });
    ++i;
  }
}

void IdolSelectCardSkillInfoView::ShowContent(bool hasCard) {
  if (emptyObject) emptyObject->SetActive(!hasCard);
  skillDetailView->Host().SetActive(hasCard);
  for (auto& tab : tabList) tab->Host().SetActive(hasCard);
}

// The pointer leads into the optional, which has to live as long as it is used.
template<class Skill> static const ICardSkillSummary* Of(const std::optional<Skill>& skill) { return skill ? &*skill : nullptr; }

void IdolSelectCardSkillInfoView::Show(const IdolUserCardSkillModel& skills, int tab) {
  ShowContent(true);
  tabList[tab]->Set(true);
  auto& battle = skills.UserCardBattleLeaderSkill;
  battleLeaderSkillSwitchButton->Host().SetActive(battle.HasMultiSkill());
  battleLeaderSkillSwitchButton->SetInteractable(battle.CanSkillChangeNow());
  // Only the battle skill can be locked, so on tab 0 the mask is always off.
  skillDetailView->SetLockedStateLeaderSkill(tab != 0 && !battle.IsReleased);
  if (tab == 0) return skillDetailView->Show(Of(skills.LiveLeaderSkill), Of(skills.LiveMemberSkill));
  // Kept in a local, since Of returns a pointer into it that the next line still reads.
  auto leader = battle.CurrentSkill();
  skillDetailView->Show(Of(leader), Of(skills.BattleMemberSkill));
}

void IdolSelectCardSkillInfoView::ShowEmpty() {
  ShowContent(false);
  // ShowContent touches neither the mask nor the switch button, so what an earlier Show left of
  // them is cleared here.
  skillDetailView->SetLockedStateLeaderSkill(false);
  battleLeaderSkillSwitchButton->Host().SetActive(false);
}

}

DEFINE_COMPONENT(ovo::Idol::IdolSelectCardSkillDetailView)
DEFINE_COMPONENT(ovo::Idol::IdolSelectCardSkillInfoView)
