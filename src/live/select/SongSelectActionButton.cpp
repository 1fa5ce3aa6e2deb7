/*
 * Works out from the selected chart what the one large button does, then draws it and carries it
 * out. GetAction is asked afresh by Render and by each press, so the words shown and the deed
 * follow the same rule and no action has to be stored. Render runs again when the chart, its
 * opening state or the count of LEGEND tries changes. Initialize must run before a tap or Render,
 * since both models are null until then.
 */
#include "SongSelectActionButton.h"
#include "EventLiveKind.h"
#include "LegendRecovery.h"
#include "MusicInfoPopup.h"
#include "device/analytics/AttributionUseCase.h"
#include "engine/draw/Shader.h"
#include "engine/scene/ui/Input.h"
#include "events/core/EventDataStore.h"
#include "foundation/GameUtility.h"
#include "foundation/text/MessageManager.h"
#include "live/stage/ConsumeResource.h"
#include "storage/resources/ResourceManager.h"

void SongSelectActionButtonPresenter::Initialize(SongSelectUserStatusModel& newUserStatusModel, SongSelectModel& newModel) {
  userStatusModel = &newUserStatusModel;
  model = &newModel;
  decide->Clicked().Subscribe(*this, [this] {
    tapped.Publish();
    Press(GetAction());
  });
  jacket->Clicked().Subscribe(*this, [this] {
    tapped.Publish();
    PressJacket();
  });
  userStatusModel->CurrentLegendPlayableCount.Subscribe(*this, [this] { Render(); });
  model->SelectedChart.Subscribe(*this, [this](const IChartModel* chart) {
    auto solo = dynamic_cast<const ChartModel*>(chart);
    // The first value is skipped because Render runs right below. The one openState is replaced
    // with each chart, so the button follows the current one.
    openState = solo ? solo->OnOpenTypeChanged().Skip(1).Subscribe([this] { Render(); }) : Subscription();
    Render();
  });
}

// Distances are multiplied by the size, so the light stays round on a wide button. It fades to
// nothing one height away; at half a height it is 0.25 of the brightness.
static Engine::Shader flashCircleShader("SongSelect/FlashCircle", R"(
uniform vec2 _FlashCirclePos;
uniform float _FlashCircleBrightness;
vec4 Shade() {
  vec2 size = Size();
  float light = max(1.0 - length((local - _FlashCirclePos) * size) / size.y, 0.0);
  return Surface(uv) * tint * (light * light * _FlashCircleBrightness);
})");

void SongSelectActionButtonPresenter::OnUpdate() {
  auto& face = flashCircle->Host();
  auto bounds = face.Bounds();
  auto at = face.ToLocal(Vec2(GameUtility::ConvertScreenPosToWorldPos(Input::PointerPixel())));
  bool isHeld = decide->State() == ControlState::Pressed && Input::IsPointerHeld() && bounds.Contains(at);
  // After letting go one more pass is needed to set the brightness to 0; then isLit is false and
  // nothing more is done.
  if (!isHeld && !isLit) return;
  isLit = isHeld;
  auto& material = flashCircle->OwnMaterial("SongSelect/FlashCircle");
  if (isHeld) material.SetVector("_FlashCirclePos", {(at.x - bounds.x) / bounds.width, (at.y - bounds.y) / bounds.height});
  material.SetFloat("_FlashCircleBrightness", isHeld ? 0.75f : 0);
}

SongSelectActionButtonPresenter::Action SongSelectActionButtonPresenter::GetAction() const {
  // A medley is asked for first, so locks and LEGEND tries are not looked at for it.
  if (model->SelectedMedleyChart()) return Action::Decide;
  auto chart = model->SelectedSoloChart();
  if (!chart) return Action::Nothing;
  if (auto open = chart->OpenType().Value(); !OpenTypeExtension::IsReleased(open))
    return OpenTypeExtension::IsLock(open) ? Action::Locked : Action::Release;
  if (!chart->IsNotClearLegendMission()) return Action::Decide;
  return userStatusModel->CurrentLegendPlayableCount.Value() > 0 ? Action::TryLegend : Action::RecoverLegend;
}

// Gives the price in words for Charisma; for other resources it fills the picture and its text and
// leaves the caption blank. A chart must be selected.
std::string SongSelectActionButtonPresenter::RenderPrice() {
  auto category = model->SelectedChart.Value()->Category;
  auto price = model->GetLiveResourceInfo(category);
  if (!price.IsKnown()) return "";
  auto resource = EventLiveKind::ResourceOf(EventDataStore::Instance().EventType(), category);
  if (resource == ConsumeResourceType::Charisma)
    return MessageManager::GetMessage(
      MessageID::SongSelectDecide, ConsumeResourceTypeExtension::GetResourceName(resource), price.ResourceNum);
  resourceImage->Host().Parent()->SetActive(true);
  ResourceManager::Instance().LoadTexture(*resourceImage, ConsumeResourceTypeExtension::GetIconFileName(resource));
  resourceImageText->SetText(
    MessageManager::GetMessage(MessageID::SongSelectDecideWithImage, EventLiveKind::PriceIn(resource, price.ResourceNum)));
  return "";
}

void SongSelectActionButtonPresenter::Render() {
  struct Words {
    std::string_view label, icon, caption;
  };
  // Indexed by Action: the entries must stay in the order of that enum.
  constexpr Words words[]{{"曲がありません", "microphone", ""}, {"開放条件を見る", "lock", "HOW TO UNLOCK"},
    {"この曲をひらく", "sparkle", "NEW SONG"}, {"この曲で決定", "microphone", ""}, {"LEGENDに挑戦", "microphone", ""},
    {"回数を回復", "microphone", "ONE MORE TRY"}};
  auto action = GetAction();
  auto& [label, icon, caption] = words[static_cast<size_t>(action)];
  bool isDecided = action == Action::Decide || action == Action::TryLegend;
  decide->SetInteractable(action != Action::Nothing);
  decide->sound = isDecided ? ControlSound::None : ControlSound::Tap;          // a decided song has a sound of its own
  decideLabel->SetText(label);
  decideIcon->SetName(icon);
  // Hidden before RenderPrice, which shows it again only for a price with a picture.
  resourceImage->Host().Parent()->SetActive(false);
  decideCaption->SetText(isDecided ? RenderPrice() : std::string(caption));
}

void SongSelectActionButtonPresenter::Press(Action action) {
  switch (action) {
    // GetAction gives Locked and Release only with a solo chart selected, so the pointer is not
    // null here.
    case Action::Locked: return Forget(ShowReleaseConditionsAsync(*model->SelectedSoloChart()));
    case Action::Release: return Forget(ReleaseAsync(*model->SelectedSoloChart()));
    case Action::RecoverLegend:
      // The popup may answer after this button is gone, so the button is held by a Ref and
      // checked.
      return LegendPlayableCountRecoveryUseCase::ShowItemSelectPopup([self = Ref(this)](int64_t count) {
        if (self) self->userStatusModel->UpdateLegendPlayableCount(count);
      });
    case Action::Decide:
    case Action::TryLegend: return decided.Publish();
    default: return;
  }
}

// Of a song that can be played it tells what there still is to win; decided it is with the button.
void SongSelectActionButtonPresenter::PressJacket() {
  auto action = GetAction();
  if (action != Action::Decide && action != Action::TryLegend) return Press(action);
  using Info = LiveStage::LiveAchieveMusicInfoPopup;
  if (auto chart = model->SelectedSoloChart(); chart && !model->SelectedMedleyChart())
    Forget(Info::ShowAndWaitHideAsync(*chart, Info::ViewType::Achieve));
}

Task<> SongSelectActionButtonPresenter::ShowReleaseConditionsAsync(ChartModel& chart) {
  AttributionUseCase::SendEvent(EventTracker::AttributionEvent::LiveStage, "MusicOpening");
  // Without a release it ends here, before a key is counted as used and the animation plays.
  if (!co_await ReleaseMusicUseCase::ReleaseAsync(chart.MusicInfo.MusicId)) co_return;
  userStatusModel->OnConsumedMusicKey();
  co_await ReleaseAsync(chart);
}

Task<> SongSelectActionButtonPresenter::ReleaseAsync(ChartModel& chart) {
  // The model is told only after the animation; chart is a reference and must live through the
  // wait.
  co_await releaseAnimation->PlayAnimationAsync();
  model->Release(chart);
}

DEFINE_COMPONENT(SongSelectActionButtonPresenter)
