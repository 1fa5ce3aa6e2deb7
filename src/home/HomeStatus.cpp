/*
 * Fills the status display, the live skip panel and the beginner mission, each presenter for
 * itself. Level and coins come from the shared Player, so they can be drawn again after a purchase
 * without a new model. The other two hide their panel when there is nothing to offer, and tell
 * their results through streams.
 */
#include "HomeStatus.h"
#include "Hooks.h"
#include "device/analytics/AttributionUseCase.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"
#include "player/Player.h"
#include "presents/MissionMaster.h"
#include "storage/Session.h"
#include "ui/skin/Toast.h"

void HomeStatusPresenter::Initialize(const ovo::Home::HomeModel& model) {
  UpdateModelAndRender();
  saleCoinBalloonObject->SetActive(model.Badge(BadgeIconType::SaleCoin));
  infoButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::PlayerInfo); });
  coinPlusButton->Clicked().Subscribe(*this, [this] {
    // The store may close after this presenter is gone, so the callback holds a Ref and tests it.
    Forget(Hooks::showCoinStore([status = Ref<HomeStatusPresenter>(this)] {
      if (status) status->UpdateModelAndRender();
    }));
  });
}

void HomeStatusPresenter::UpdateModelAndRender() {
  auto& status = Player::Instance().UserStatus;
  playerExpView->Render(PlayerExpModel());
  nameText->SetText(status.userName);
  RichTextExtension::SetText(*levelText, int64_t{status.level});
  RichTextExtension::SetText(*coinText, int64_t{status.coin}, {.hasComma = true});
}

void HomeLiveSkipPresenter::Initialize(const std::optional<LiveSkipInfoModel>& info) {
  bool canSkip = info && info->SkipCount > 0;
  panel->SetActive(canSkip);
  if (!canSkip) return;
  // Copies, because info is only a reference and the tap comes later.
  liveSkipButton->Clicked().Subscribe(*this, [this, resource = info->LiveResourceInfo, event = info->EventType] {
    if (resource)
      Forget(Hooks::showLiveSkip(*resource, event, [skip = Ref<HomeLiveSkipPresenter>(this)] {
        if (skip) skip->updateCharismaPoint.Publish();
      }));
  });
}

Task<> HomeBeginnerMissionPresenter::InitializeAsync(std::optional<BeginnerMissionModel> mission) {
  // row is null without a mission and also when the master has no entry for its id; both hide the
  // panel and leave missionId 0.
  auto row = mission ? MissionMaster::GetByPK(MissionCategory::Beginner, mission->MissionId) : nullptr;
  panel->SetActive(row);
  missionId = row ? mission->MissionId : 0;
  if (!row) co_return;
  descriptionText->SetText(row->Description);
  button->Clicked().Subscribe(*this, [this, id = mission->MissionId, target = row->TargetScene] {
    AttributionUseCase::SendHomeBeginnerBanner(id);
    onMoveScene.Publish(target);
  });
  co_await itemIcon->LoadingIconAsync(RewardData(row->RewardType, row->RewardId, row->RewardNum).IconFileName());
}

// Needs the missionId that InitializeAsync sets. With 3 stored, 4 or 0 (no mission shown) brings
// the toast and 3 again does not; with nothing stored there is no toast.
void HomeBeginnerMissionPresenter::Celebrate() {
  static const Session::Key<int32_t> shown{"BeginnerMission"};
  auto before = Session::GetValue(shown);
  if (before && before != missionId) Toast::Show(MessageManager::GetMessage("BeginnerMissionAchieved"_text), "gift");
  Session::Set(shown, missionId);
}

DEFINE_COMPONENT(HomeStatusPresenter)
DEFINE_COMPONENT(HomeLiveSkipPresenter)
DEFINE_COMPONENT(HomeBeginnerMissionPresenter)
