#pragma once
// The menus of a campaign and the steps of a menu, and the lock over what is not open yet.
#include "ChallengeCampaignModel.h"
#include "ui/widgets/NotifyIcon.h"
#include "ui/widgets/SelectionTabs.h"

// Tapped, it tells how it opens.
class ChallengeCampaignLock : public Component {
  DECLARE_COMPONENT(ChallengeCampaignLock, Component)
  FIELD(maskButton, Ref<Button>);
  FIELD(description, OptionalRef<Text>);
  RECORD_END
public:
  void OnCreate() override;
  void Set(bool isLocked, std::string popupText, std::string_view descriptionText = {});

private:
  std::string popup;
};

class ChallengeCampaignTabNode : public ovo::TabNode {
  DECLARE_COMPONENT(ChallengeCampaignTabNode, ovo::TabNode)
  FIELD(lockMask, Ref<ChallengeCampaignLock>);
  FIELD(notifyIcon, OptionalRef<NotifyIcon>);
  FIELD(newTag, OptionalRef<Object>);
  FIELD(special, OptionalRef<Object>);          // the look of special menus
  FIELD(selected, OptionalRef<Object>);
  FIELD(connector, OptionalRef<Object>);        // to the next one
  RECORD_END
public:
  void Show(std::string_view name, bool isLocked, const std::string& popup);
  void ShowMenu(const ChallengeCampaignMenuModel& menu);
  void SetCount(int count) { notifyIcon->Draw(count); }
  void SetConnector(bool isShown) { connector->SetActive(isShown); }
  void SetSelected(bool isSelected);
};

// Makes as many tabs as there are to show.
class ChallengeCampaignTabList : public ovo::ToggleTabList {
  DECLARE_COMPONENT(ChallengeCampaignTabList, ovo::ToggleTabList)
  RECORD_END
public:
  static constexpr int MaxTabNodeNum = 7, MinTabNodeNum = 3;
  static constexpr float MaxTabNodeWidth = 120, MinTabNodeWidth = 90;
  static float GroupTabWidth(int count);        // the more of them, the narrower
  void DrawMenus(const std::vector<ChallengeCampaignMenuModel>& menus);
  void DrawGroups(const std::vector<ChallengeCampaignGroupModel>& groups);
  void UpdateReceiveCount(const std::vector<ChallengeCampaignMenuModel>& menus);
  void Select(int selectIndex) override;
  Stream<int> OnSelected() override { return selected; }

private:
  ChallengeCampaignTabNode& Tab(size_t index);
  void HideFrom(size_t count);
  Subject<int> selected;
};
