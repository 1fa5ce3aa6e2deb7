/*
 * Draws the tabs of a campaign and the lock that lies over a tab or a mission list. A tab list
 * clones its tabs from one base when they are first needed and keeps them, so a tab's place in the
 * list is also the index it reports when tapped. DrawMenus or DrawGroups fills the tabs and hides
 * those left over; Select comes after them, as it makes none itself.
 */
#include "ChallengeCampaignTabs.h"
#include "ui/popups/DevuPopupCreator.h"

void ChallengeCampaignLock::OnCreate() {
  maskButton->Clicked().Subscribe(*this, [this] { Forget(DevuPopupCreator::OkPopupAsync(popup)); });
}
// Without popup text the mask still covers but cannot be tapped. Unlocking leaves the old texts
// alone, as they are set anew with the next lock.
void ChallengeCampaignLock::Set(bool isLocked, std::string popupText, std::string_view descriptionText) {
  Host().SetActive(isLocked);
  if (!isLocked) return;
  popup = std::move(popupText);
  maskButton->SetInteractable(!popup.empty());
  if (description) description->SetText(descriptionText);
}

void ChallengeCampaignTabNode::Show(std::string_view name, bool isLocked, const std::string& popup) {
  Host().SetActive(true);
  SetLabelText(name);
  lockMask->Set(isLocked, popup);
}
void ChallengeCampaignTabNode::ShowMenu(const ChallengeCampaignMenuModel& menu) {
  Show(menu.MenuName, menu.IsLocked, menu.ReleaseDescriptionInPopup);
  SetCount(menu.ReceiveCount());
  newTag->SetActive(menu.HasNew() && !menu.IsLocked);
  special->SetActive(menu.MenuType == ChallengeCampaignMenuType::Special);
}
// The selected tab takes no further tap, so it cannot be chosen twice in a row.
void ChallengeCampaignTabNode::SetSelected(bool isSelected) {
  SetInteractable(!isSelected);
  selected->SetActive(isSelected);
}

// Three tabs or fewer are 120 wide, seven or more 90; five lie halfway, (5 - 3) / (7 - 3) = 0.5,
// and get 105.
float ChallengeCampaignTabList::GroupTabWidth(int count) {
  float part = static_cast<float>(std::clamp(count, MinTabNodeNum, MaxTabNodeNum) - MinTabNodeNum) / (MaxTabNodeNum - MinTabNodeNum);
  return Lerp(MaxTabNodeWidth, MinTabNodeWidth, part);
}

ChallengeCampaignTabNode& ChallengeCampaignTabList::Tab(size_t index) {
  while (tabList.size() <= index) {
    auto tab = tabNodeBase->Host().Clone(content.Get())->Get<ChallengeCampaignTabNode>();
    // The size is read before the tab is added, which makes it the tab's own index.
    tab->OnSelected().Subscribe(*this, [this, own = static_cast<int>(tabList.size())] { selected.Publish(own); });
    tabList.push_back(tab);
  }
  return static_cast<ChallengeCampaignTabNode&>(*tabList[index]);
}
void ChallengeCampaignTabList::HideFrom(size_t count) {
  for (; count < tabList.size(); ++count) tabList[count]->Host().SetActive(false);
}

void ChallengeCampaignTabList::DrawMenus(const std::vector<ChallengeCampaignMenuModel>& menus) {
  for (size_t i = 0; i < menus.size(); ++i) Tab(i).ShowMenu(menus[i]);
  HideFrom(menus.size());
}
void ChallengeCampaignTabList::DrawGroups(const std::vector<ChallengeCampaignGroupModel>& groups) {
  for (size_t i = 0; i < groups.size(); ++i) {
    auto& tab = Tab(i);
    auto& popup = groups[i].ReleaseDescriptionInPopup;
    // A group's tab is locked by having popup text, while the list beneath goes by IsLocked.
    tab.Show(groups[i].Name, !popup.empty(), popup);
    tab.Host().SetWidth(GroupTabWidth(static_cast<int>(groups.size())));
    tab.SetConnector(i + 1 < groups.size());
  }
  HideFrom(groups.size());
}
void ChallengeCampaignTabList::UpdateReceiveCount(const std::vector<ChallengeCampaignMenuModel>& menus) {
  for (size_t i = 0; i < menus.size(); ++i) Tab(i).SetCount(menus[i].ReceiveCount());
}
void ChallengeCampaignTabList::Select(int selectIndex) {
  for (int i = 0; i < std::ssize(tabList); ++i) {
    auto& tab = Tab(static_cast<size_t>(i));
    if (i == selectIndex) setSelectNodeText(tab);
    else setNormalNodeText(tab);
    tab.SetSelected(i == selectIndex);
  }
}

DEFINE_COMPONENT(ChallengeCampaignLock)
DEFINE_COMPONENT(ChallengeCampaignTabNode)
DEFINE_COMPONENT(ChallengeCampaignTabList)
