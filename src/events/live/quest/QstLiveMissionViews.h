#pragma once
// What the mission popup is made of: a row for each mission, a card for each difficulty, what stands above the others.
#include "QstLiveMissionModel.h"
#include "player/RewardIcon.h"
#include "ui/lists/ScrollList.h"
#include "ui/widgets/LockedButton.h"
#include "ui/widgets/LoopTexts.h"
#include "ui/widgets/ToggleMenu.h"

namespace ovo::Event::QstLive {

// "達成！": stands there, or comes down with an echo.
class QstLiveStamp : public Engine::Component {
  DECLARE_COMPONENT(QstLiveStamp, Engine::Component)
  FIELD(echo, Ref<Object>);
  FIELD(tweeners, std::vector<Ref<TweenerBase>>);
  RECORD_END
public:
  void Show(bool isShown);
  void PlayAnimation();
  void OnDisable() override;
};

// One of a chain: full behind the player, a ring where she is.
class QstLiveMissionStep : public Engine::Component {
  DECLARE_COMPONENT(QstLiveMissionStep, Engine::Component)
  FIELD(image, Ref<Graphic>);
  FIELD(hole, Ref<Object>);
  FIELD(number, Ref<Text>);
  RECORD_END
public:
  void Render(bool isCurrent, Color color);
};

class QstLiveMissionScrollList : public ovo::ScrollList {
  DECLARE_COMPONENT(QstLiveMissionScrollList, ovo::ScrollList)
public:
  FIELD(isSkippable, bool) = false;
  RECORD_END
  static constexpr int ShowableNodeCount = 4;
  void MakeList(const MissionList& missions);
  std::vector<RewardData> GetAchievedRewards() const;
  // Those in sight, one after the other; `isFocus` scrolls to the others.
  Task<> PlayAllAchievedAnimationAsync(bool isFocus);
  void TapSkip(int dataId, bool isAllSkip);
  Stream<QstLiveMissionSkipModel> OnSkipMission() { return onSkipMission; }
  void OnDestroy() override {
    ScrollList::OnDestroy();
    onSkipMission.Complete();
  }

private:
  Task<> ConfirmSkipAsync(QstLiveMissionSkipModel skip, int32_t steps);
  MissionList missions;
  Subject<QstLiveMissionSkipModel> onSkipMission;
  bool isConfirming = false;
};

// How many tickets of each kind a skip takes: the free ones first.
struct SkipTickets {
  SkipTickets(int64_t free, int64_t paid, int64_t steps);
  int64_t Free, Paid, UsedFree, UsedPaid;
  bool CanSkip() const { return Free > 0 || Paid > 0; }
};

class QstLiveMissionScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(QstLiveMissionScrollListNode, ScrollListNodeBase)
  FIELD(genreAreaImage, Ref<Graphic>);
  FIELD(genreText, Ref<Text>);
  FIELD(icon, Ref<RewardIconWithAmount>);
  FIELD(titleText, Ref<Text>);
  FIELD(descriptionText, Ref<LoopRichText>);
  FIELD(steps, Ref<Object>);
  FIELD(stepImages, std::vector<Ref<QstLiveMissionStep>>);
  FIELD(skipButton, Ref<Button>);
  FIELD(allSkipButton, Ref<Button>);
  FIELD(skipItemImage, Ref<ItemIcon>);
  FIELD(allSkipItemImage, Ref<ItemIcon>);
  FIELD(allSkipItemNumText, Ref<Text>);         // the steps left
  FIELD(achievedMark, Ref<QstLiveStamp>);       // this step
  FIELD(clearedMark, Ref<QstLiveStamp>);        // all of them
  FIELD(outlineColors, std::vector<Color>);     // by genre; the first is nobody's
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;
  void PlayAchievedAnimation();
  void PlayClearedAnimation();

private:
  void ShowSteps(const QstLiveMissionListData& mission);
  void ShowSkipButtons(const QstLiveMissionListData& mission);
  Color ColorOf(MissionGenre genre) const { return outlineColors.at(static_cast<size_t>(genre)); }
};

// Above challenges, and the missions that change.
class QstLiveMissionSubMenuView : public Engine::Component {
  DECLARE_COMPONENT(QstLiveMissionSubMenuView, Engine::Component)
  FIELD(iconBase, Ref<RewardIconWithAmount>);
  FIELD(achievedCountText, Ref<Text>);
  FIELD(achievedMark, Ref<QstLiveStamp>);
  FIELD(initialRatingText, OptionalRef<Text>);
  FIELD(completeCountText, OptionalRef<Text>);
  FIELD(shuffleCostText, OptionalRef<Text>);
  FIELD(shuffleButton, OptionalRef<Button>);
  RECORD_END
public:
  void Initialize(const QstLiveChallengeMissionInfo& challenges);
  void Initialize(const QstLiveRandomMissionInfo& missions, bool isOpenEvent);
  void PlayAchievedAnimation();
  Stream<> OnClickShuffleButton() { return shuffleButton->Clicked(); }

private:
  void Render(const std::vector<RewardData>& rewards, const MissionList& missions);
  std::vector<Ref<RewardIconWithAmount>> rewardIconList;
};

class QstLiveMissionDifficultyNode : public ToggleMenuNode {
  DECLARE_COMPONENT(QstLiveMissionDifficultyNode, ToggleMenuNode)
  FIELD(difficultyText, Ref<Text>);
  FIELD(icon, Ref<RewardIconWithAmount>);
  FIELD(achievementCountText, Ref<Text>);
  FIELD(achievedMark, Ref<QstLiveStamp>);
  FIELD(lockedButton, Ref<LockedButton>);
  RECORD_END
public:
  void SetData(MissionDifficulty difficulty, const QstLiveMainMissionInfo& info);
  void PlayAchievedAnimation() { achievedMark->PlayAnimation(); }
  Task<> PlayUnlockedAnimation() { return lockedButton->PlayUnlockedAnimation(false); }

private:
  bool hasLock = false;
};

// Says what is to be cleared first.
void TellUnlockCondition(MissionDifficulty difficulty);

}
