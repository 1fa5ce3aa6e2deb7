#pragma once
// The missions of a quest live. It opens with what has been achieved since the player last looked, and goes through it
// page by page.
#include "QstLiveMissionViews.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Event::QstLive {

class QstLiveMissionPopup : public PopupBase<QstLiveMissionPopup> {
  DECLARE_COMPONENT(QstLiveMissionPopup, PopupBase<QstLiveMissionPopup>)
  FIELD(categoryToggleMenu, Ref<ToggleMenu>);
  FIELD(randomLock, Ref<LockedButton>);
  FIELD(masterLock, Ref<LockedButton>);
  FIELD(missionScrollLists, std::vector<Ref<QstLiveMissionScrollList>>);       // by category
  FIELD(mainDifficultyToggleMenu, Ref<ToggleMenu>);
  FIELD(mainDifficultyNodes, std::vector<Ref<QstLiveMissionDifficultyNode>>);
  FIELD(masterDifficultyNode, Ref<QstLiveMissionDifficultyNode>);
  FIELD(challengeMissionSubMenu, Ref<QstLiveMissionSubMenuView>);
  FIELD(randomMissionSubMenu, Ref<QstLiveMissionSubMenuView>);
  RECORD_END
public:
  void Initialize(std::shared_ptr<QstLiveMissionPopupModel> model);
  // After a skip of several steps their rewards are shown in place of the last one's.
  Task<> PlayAnimationIfAchievedAsync(std::optional<std::vector<RewardData>> skippedRewards = {});

private:
  using Rewards = std::vector<RewardData>;
  QstLiveMissionModel& Missions() { return popupModel->MissionModel; }
  QstLiveMissionScrollList& ListOf(MissionCategory category) { return *missionScrollLists[static_cast<size_t>(category) - 1]; }
  MissionDifficulty ShownDifficulty() const { return static_cast<MissionDifficulty>(mainDifficultyToggleMenu->Selected() + 1); }
  QstLiveMissionDifficultyNode* NodeOf(MissionDifficulty difficulty);
  void SetMission(MissionCategory category);
  Task<> ShowAchievedAsync(MissionCategory category, std::optional<Rewards> skippedRewards, std::shared_ptr<Rewards> rewards);
  Task<> ShowCompletedAsync(MissionCategory category, std::shared_ptr<Rewards> rewards);
  Task<> PlayUnlockAnimeAsync();
  static Task<> ShowClearMessageAsync(ClearMessageType type);
  Task<> SkipMissionAsync(QstLiveMissionSkipModel skip);
  Task<> ShuffleAsync();
  std::shared_ptr<QstLiveMissionPopupModel> popupModel;
};

// True when the missions have brought event points.
namespace QstLiveEventUsecase {
Task<bool> ShowQstLiveMissionPopupAsync(int64_t eventId, bool isOpenEvent);
Task<bool> ShowQstLiveMissionPopupAsync(QstLiveMissionModel missions);
}

// Asks for the missions anew each time.
class QstLiveMissionButton : public Engine::Component {
  DECLARE_COMPONENT(QstLiveMissionButton, Engine::Component)
  FIELD(missionButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(int64_t newEventId, bool isOpen) {
    eventId = newEventId;
    isOpenEvent = isOpen;
  }
  Stream<> OnChangedEventPoint() { return onChangedEventPoint; }
  void OnStart() override;
  void OnDestroy() override { onChangedEventPoint.Complete(); }

private:
  Task<> ShowAsync();
  int64_t eventId = 0;
  bool isOpenEvent = false;
  Subject<> onChangedEventPoint;
};

}
