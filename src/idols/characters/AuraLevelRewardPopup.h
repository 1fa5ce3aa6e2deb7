/*
 * Declares the popup that lists what each aura level brings, with tabs to choose between single
 * idols and the level over all of them. AuraLevelRewardData joins the model of one level to the
 * answer whether it has been reached, and is the kind of item a list of uneven rows takes. A row
 * keeps two sets of icons, for rewards and for bonuses. A tab carries the id it stands for, and
 * that same kind of id runs through the popup's private methods.
 */
#pragma once
// What every level of an idol brings, and of the player's own over all of them; what has been reached is ticked off.
//
//   co_await AuraLevelRewardPopup::ShowAndWaitHideAsync(characterId);             without one it begins with the player's own level
#include "AuraRewardMaster.h"
#include "cards/lists/SegmentTabs.h"
#include "engine/scene/graphics/Image.h"
#include "player/RewardIcon.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"
#include "ui/skin/Theme.h"
#include "ui/sorting/ToggleGroupView.h"
#include "ui/widgets/HighlightButton.h"

struct AuraLevelRewardData : IFlexibleSizeListData {
  // The level that the player stands on counts as reached: at a current level of 5, levels 1 to 5
  // are ticked and 6 is not.
  AuraLevelRewardData(AuraLevelRewardModel model, int64_t currentLevel) : Model(std::move(model)), IsReached(Model.Level <= currentLevel) {}
  // Must stay declared before IsReached. Members are initialised in the order of their
  // declaration, and IsReached reads the level out of this one, not out of the parameter that has
  // been moved from.
  AuraLevelRewardModel Model;
  bool IsReached;
};

class AuraLevelBonusIcon : public Component {
  DECLARE_COMPONENT(AuraLevelBonusIcon, Component)
  FIELD(icon, Ref<ItemIcon>);
  FIELD(percentText, Ref<Text>);
  FIELD(detailButton, Ref<Button>);
  RECORD_END
public:
  void OnCreate() override;
  void SetData(const AuraLevelBonusData& data);

private:
  AuraLevelBonusData currentData;
};

// All of one level.
class AuraLevelRewardListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(AuraLevelRewardListNode, ScrollListNodeBase)
  FIELD(theme, Ref<Theme>);
  FIELD(levelText, Ref<Text>);
  FIELD(rewardIconBase, Ref<RewardIconWithAmount>);
  FIELD(auraLevelBonusIconBase, Ref<AuraLevelBonusIcon>);
  FIELD(achievedObject, Ref<Object>);
  FIELD(grayImageSetter, Ref<GrayImageSetter>);
  RECORD_END
public:
  void UpdateData() override;

private:
  std::vector<Ref<AuraLevelBonusIcon>> bonusIcons;
  std::vector<Ref<RewardIconWithAmount>> rewardIcons;
};

// Whose levels are shown.
class AuraLevelRewardCharacterTab : public Component {
  DECLARE_COMPONENT(AuraLevelRewardCharacterTab, Component)
public:
  FIELD(toggle, Ref<Toggle>);
private:
  FIELD(theme, Ref<Theme>);
  FIELD(face, Ref<RawImage>);
  FIELD(totalSign, Ref<Object>);                // in place of a face
  FIELD(characterNameText, Ref<Text>);
  FIELD(characterLevelText, Ref<Text>);
  RECORD_END
public:
  // Stays 0 until SetData, which is also the value of AuraRewardMaster::TotalId.
  int64_t CharacterId = 0;
  void SetData(int64_t characterId, int32_t level);
};

class AuraLevelRewardPopup : public PopupBase<AuraLevelRewardPopup> {
  DECLARE_COMPONENT(AuraLevelRewardPopup, PopupBase<AuraLevelRewardPopup>)
  FIELD(toggleMenu, Ref<ovo::Component::ToggleGroupView>);
  FIELD(characterTabBase, Ref<AuraLevelRewardCharacterTab>);
  FIELD(rewardListView, Ref<ovo::ScrollList>);
  RECORD_END
public:
  static Task<> ShowAndWaitHideAsync(int64_t characterId = AuraRewardMaster::TotalId);
  void Initialize(int64_t characterId);

private:
  static int32_t LevelOf(int64_t characterId);
  void ShowCategory(int64_t characterId);
  void ShowRewards(int64_t characterId);
  std::optional<RadioButtonGroupModel> categories;
  std::vector<Ref<AuraLevelRewardCharacterTab>> tabs;
  // Keyed by category, with a character id as the value, so each category has at most one entry.
  std::map<int32_t, int64_t> lastShown;          // of each category
};
