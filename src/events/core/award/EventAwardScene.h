#pragma once
// The awards of an event: what points and places bring, and who stands where. One of its lists is seen, with where the player
// stands in it above.
#include "EventAwardCategory.h"
#include "cards/CardIcon.h"
#include "foundation/SceneBase.h"
#include "player/HonorIcon.h"
#include "player/RewardIcon.h"
#include "ui/lists/SceneTabScrollList.h"
#include "ui/widgets/LoopTexts.h"

namespace ovo::Event {

// ---- rows

// The first three wear a crown.
class RankImage : public Engine::Component {
  DECLARE_COMPONENT(RankImage, Engine::Component)
  FIELD(crown, Ref<Graphic>);
  FIELD(crownColors, std::vector<Color>);
  FIELD(rankText, Ref<Text>);
  FIELD(suffix, Ref<Object>);                   // of all others
  RECORD_END
public:
  void SetRankImage(int64_t rank);
};

class UserRankingNodeView : public ScrollListNodeBase {
  DECLARE_COMPONENT(UserRankingNodeView, ScrollListNodeBase)
  FIELD(rank, Ref<RankImage>);
  FIELD(profileCard, Ref<CardIcon>);
  FIELD(userName, Ref<Text>);
  FIELD(level, Ref<Text>);
  FIELD(score, Ref<Text>);
  FIELD(updateTime, Ref<Text>);
  FIELD(honorPanel, Ref<PlayerHonorView>);
  FIELD(idolClass, Ref<Object>);
  FIELD(idolClassText, Ref<Text>);
  FIELD(mine, Ref<Object>);                     // marks the player's own row
  RECORD_END
public:
  void UpdateData() override;
};

class EventRankingRewardNodeView : public ScrollListNodeBase {
  DECLARE_COMPONENT(EventRankingRewardNodeView, ScrollListNodeBase)
  FIELD(rankAreaText, Ref<Text>);
  FIELD(currentBorderText, Ref<Text>);
  FIELD(honorsParent, Ref<Object>);
  FIELD(rewardItemsParent, Ref<Object>);
  FIELD(honorRewardBase, Ref<HonorReward>);
  FIELD(rewardItemNodeBase, Ref<RewardItemView>);
  RECORD_END
public:
  void UpdateData() override;

private:
  std::vector<Ref<HonorReward>> honorRewardViewList;           // kept for later rows
  std::vector<Ref<RewardItemView>> rewardItemViewList;
};

class EventRewardNodeView : public ScrollListNodeBase {
  DECLARE_COMPONENT(EventRewardNodeView, ScrollListNodeBase)
  FIELD(reward, Ref<RewardItemView>);
  FIELD(requiredScore, Ref<Text>);
  FIELD(achieved, Ref<Object>);
  RECORD_END
public:
  void UpdateData() override;
};

// ---- the screen

class EventStatusView : public Engine::Component {
  DECLARE_COMPONENT(EventStatusView, Engine::Component)
  FIELD(topLabelText, Ref<Text>);
  FIELD(topValueText, Ref<Text>);
  FIELD(bottomLabelText, Ref<Text>);
  FIELD(bottomValueText, Ref<Text>);
  RECORD_END
public:
  void Render(EventStanding* standing);         // hidden without one, and when there is nothing to say
};

class EventAwardScene : public SceneBase {
  DECLARE_COMPONENT(EventAwardScene, SceneBase)
  FIELD(tabs, std::vector<Ref<Toggle>>);        // in the order of EventAwardSceneType
  FIELD(categoryList, Ref<SceneTabScrollList>);
  FIELD(headerText, Ref<Text>);
  FIELD(statusView, Ref<EventStatusView>);
  FIELD(selectButton, Ref<Button>);             // another song or boss
  FIELD(selectText, Ref<LoopRichText>);
  FIELD(lists, std::vector<Ref<ScrollList>>);   // in the order of EventAwardScrollListModel::Type
  FIELD(noListMessage, Ref<Object>);
  FIELD(pageView, Ref<Object>);
  FIELD(previousButton, Ref<Button>);
  FIELD(nextButton, Ref<Button>);
  FIELD(jumpFilterButton, Ref<Button>);
  RECORD_END

protected:
  Task<> LoadAsync() override;
  std::optional<std::string> bgmByName() const override {
    return parameter.BgmFileName.empty() ? std::nullopt : std::optional(parameter.BgmFileName);
  }
  bool hasCover() const override { return true; }

private:
  using List = std::optional<EventAwardScrollListModel>;
  void Listen();
  void ShowTab(EventAwardSceneType tab);
  void Select(std::shared_ptr<EventAwardCategoryModel> category);
  void UpdateView();
  void Show(List list);
  Task<> UpdateAsync();
  Task<> TurnToAsync(EventRankingOptionModel page);              // stays where it is when that fails
  Task<> JumpAsync();
  Task<> SelectTargetAsync();
  void GoToProfile(int64_t userId);

  EventAwardSceneLoadParameter parameter;
  std::array<EventAwardCategories, 2> categories;                // by tab
  std::shared_ptr<EventStatusModel> status;
  std::shared_ptr<EventAwardCategoryModel> current;              // none: the event has no such list
  EventRankingOptionModel option;
  List shown;
};

}
