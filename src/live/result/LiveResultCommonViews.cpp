/*
 * Drives the frame around the result screens: the header, the boost label, the buttons below,
 * sharing, and the controls after the last screen. Initialize hides nearly everything and sets up
 * retrying; the Show and Hide methods then open and close single parts as the phases go on. The
 * lower buttons share one canvas group, which a tap locks and ShowGroup opens again. Whoever binds
 * the Android back button to a button here also has to release it when that button goes. HallLight
 * stands apart and lays a loaded hall picture behind an idol's image.
 */
#include "LiveResultCommonViews.h"
#include "device/Sharing.h"
#include "device/characters/LivingIdol.h"
#include "engine/scene/ui/Input.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/InputBlocker.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "live/stage/ConsumeResource.h"
#include "net/TutorialManager.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/TouchSwipeEffect.h"

using ButtonExtensionForAndroidBackButton::SetAndroidBackButton, ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton;

void LiveResultCommonFrontView::Initialize(const LiveResultModel& model) {
  chartInfo->Render(model.Chart);
  if (model.Chart.IsMedley())
    headerCaption->SetText(model.PlayEventType() == OpenEventType::Galamedley ? "GALA MEDLEY RESULT" : "MEDLEY RESULT");
  constexpr std::string_view modes[]{"", "オート", "練習", "スキップ"};
  // The play mode is the index, so the names must keep the order of the enum's values. A replay
  // hides the mode it was played in.
  auto mode = model.IsReplay() ? "リプレイ" : modes[static_cast<size_t>(model.PlayMode)];
  abnormalModeObjects->SetActive(!mode.empty());
  abnormalModeText->SetText(mode);
  // One tap locks the whole group, so a second tap cannot start another transition before
  // ShowGroup unlocks it.
  for (auto* button : {&okButton, &skipButton, &backButton})
    (*button)->Clicked().Subscribe(*this, [this] { underButtonsRootCanvasGroup->SetInteractable(false); });
  SetActiveBoost(false);
  HideTweetButton();
  // Without the animation nothing in it waits, so there is nothing to await here.
  Forget(HideUnderButtonsAsync(false));
  HideLastTransitionUi();
  if (!model.IsWatched() && model.CanRetry()) SetRetry(model);
}

void LiveResultCommonFrontView::SetBoostRate(ConsumeSituation situation, ConsumeResourceType type, std::string_view macaronName) {
  auto coefficient = ConsumeResourceTypeExtension::GetCoefficient(type, situation);
  // A coefficient of 1 is no boost and stays hidden; 2 is shown, unless the type is None.
  isShowBoost = coefficient > 1 && type != ConsumeResourceType::None;
  auto name = type == ConsumeResourceType::LivePoint ? std::string(macaronName) : ConsumeResourceTypeExtension::GetResourceName(type);
  boost->SetText(MessageManager::GetMessage(MessageID::LiveResultBoost, name, coefficient));
  SetActiveBoost(isShowBoost);
}

// ---- the buttons

void LiveResultCommonFrontView::ShowGroup() {
  // Undoes all that HideUnderButtonsAsync may have left behind: an inactive host, an alpha of 0
  // and a locked group.
  underButtonsRootCanvasGroup->Host().SetActive(true);
  underButtonsRootCanvasGroup->SetAlpha(1);
  underButtonsRootCanvasGroup->SetInteractable(true);
}
void LiveResultCommonFrontView::ShowOkButton() {
  ShowGroup();
  okButton->Host().SetActive(true);
}
void LiveResultCommonFrontView::ShowSkipButton() {
  skipButton->Host().SetActive(true);
  SetAndroidBackButton(*skipButton);
}
void LiveResultCommonFrontView::HideSkipButton() {
  skipButton->Host().SetActive(false);
  UnsetAndroidBackButton(*skipButton);
}
void LiveResultCommonFrontView::ShowBackButton() { backButton->Host().SetActive(true); }
void LiveResultCommonFrontView::ShowTweetButton(bool canTweet) { tweetButton->Host().SetActive(canTweet); }

Task<> LiveResultCommonFrontView::HideUnderButtonsAsync(bool doAnimation) {
  // Locked before the fade, so that no button can be pressed while it is vanishing.
  underButtonsRootCanvasGroup->SetInteractable(false);
  if (doAnimation) co_await Tween::Alpha(*underButtonsRootCanvasGroup, 0, 0.07f);
  underButtonsRootCanvasGroup->Host().SetActive(false);
  UnsetAndroidBackButton(*nextButton);
  for (auto* button : {&okButton, &retryButton, &nextButton, &homeReturnerButton, &backButton}) (*button)->Host().SetActive(false);
}

// The screen as it is, signed by the player where its buttons were, and without the touch on it.
Task<> LiveResultCommonFrontView::ShareLiveResultAsync(NetworkModel::Chart chart) {
  // Stays hidden until sharing is over, so it cannot be started twice.
  HideTweetButton();
  signatureText->SetText(Player::Instance().UserStatus.userName);
  // Holds the screen ready for the picture as long as it lives, and restores it however the scope
  // is left. The reference is checked at the end because the view may be gone after the wait.
  // Restoring sets the alpha to 1, so the buttons must have been fully visible before.
  struct Pose {
    Ref<LiveResultCommonFrontView> view;
    TouchSwipeEffect::Hidden touch{};
    explicit Pose(LiveResultCommonFrontView* view) : view(view) { Hold(true); }
    ~Pose() {
      if (view) Hold(false);
    }
    void Hold(bool holds) {
      view->underButtonsRootCanvasGroup->SetAlpha(holds ? 0.f : 1.f);
      view->signature->SetActive(holds);
    }
  };
  Bytes picture;
  {
    InputBlock block;                           // this screen stays until it is shared
    Picture screen;
    {
      Pose pose(this);
      // The changed screen has to be drawn once before it can be captured.
      co_await EndOfFrame();
      auto size = Input::ScreenPixels();
      screen = Drawing::Capture(static_cast<int>(size.x), static_cast<int>(size.y));
    }
    // The pose has ended by now, so the buttons are back while the picture is encoded away from
    // this thread. The capture is moved into the job, which then owns it.
    picture = co_await OnPool([screen = std::move(screen)] { return EncodePng(screen); });
  }
  auto me = std::string(MessageManager::GetRawMessage(MessageID::PlayerId)) + Player::Instance().UserStatus.userCode;
  auto difficulty = chart.DifficultyText();
  auto message = chart.IsMedley() ? MessageManager::GetMessage(MessageID::MedleyResultTweetMessage, difficulty, me)
                                  : MessageManager::GetMessage(MessageID::LiveStageResultTweetMessage,
                                      StringExtension::ReplacePeriodToOneDot(chart.Name()), difficulty, me);
  co_await SNSManager::SharePictureAsync(std::move(message), std::move(picture));
  ShowTweetButton(true);
}

// ---- after the last screen

void LiveResultCommonFrontView::ShowLastTransitionUi(const LiveResultModel& model) {
  // Returns before the gauges, retry and event buttons, so the tutorial offers the OK button
  // alone.
  if (TutorialManager::Instance().InTutorial()) return ShowOkButton();       // it leads on alone
  // In a room one does not pay.
  for (auto& gauges : liveStageGauges) gauges->SetActive(model.PlayEventType() != OpenEventType::CoopLive);
  if (model.IsFailed) {                         // only the score is told, and its heading stands there
    eventGauges->SetAnchoredPosition(Vec2{192, -78});
    eventGauges->SetScale(0.84f);
  }
  charismaGauge->Initialize();
  auto category = model.Chart.Category();
  musicKeys->Host().SetActive(category == ChartCategory::Normal || category == ChartCategory::Limited);
  musicKeys->Show(ItemID::MusicKeyId);
  ShowGroup();
  retryButton->Host().SetActive(model.CanRetry());
  nextButtonText->SetText(LiveSituationExtension::GetNextSceneButtonLabel(model.Situation));
  nextButton->Host().SetActive(true);
  // HideUnderButtonsAsync and HideLastTransitionUi both release this again.
  SetAndroidBackButton(*nextButton);
  homeReturnerButton->Host().SetActive(true);
  // The current event waits after other songs, too.
  auto eventId = EventDataStore::Instance().EventId();
  // Without a current event the type is None, whatever the model says.
  eventTopReturner->Initialize(eventId, eventId ? model.EventTopType() : OpenEventType::None);
  if (model.PlayEventType() == OpenEventType::QstLive) ShowMissionButton(model);
}

void LiveResultCommonFrontView::ShowMissionButton(const LiveResultModel& model) {
  auto eventId = model.QstLiveEventId();
  qstLiveMissionButton->Host().SetActive(eventId.has_value());
  // Needs an id; without one the button is only hidden.
  if (eventId) qstLiveMissionButton->Initialize(*eventId, true);
}

void LiveResultCommonFrontView::HideLastTransitionUi() {
  for (auto& gauges : liveStageGauges) gauges->SetActive(false);
  UnsetAndroidBackButton(*nextButton);
  for (auto* button : {&retryButton, &nextButton, &homeReturnerButton}) (*button)->Host().SetActive(false);
  eventTopReturner->Host().SetActive(false);
  qstLiveMissionButton->Host().SetActive(false);
  underButtonsRootCanvasGroup->Host().SetActive(false);
}

// LEGEND can be tried again while tries are left.
void LiveResultCommonFrontView::SetRetry(const LiveResultModel& model) {
  bool isLimited = model.Chart.IsConsumeLegendPlayableCount();
  // Outlives this call in the click handler and in the popup, so it holds a Ref and a copy of
  // isLimited instead of pointing at locals. A limited chart with 0 tries left locks the retry
  // button, with 2 it opens it; an unlimited one stays open even at 0.
  auto show = [self = Ref(this), isLimited](int64_t count) {
    self->legendPlayableCountView->SetData(count);
    self->retryButton->SetInteractable(!isLimited || count > 0);
  };
  show(Player::Instance().LegendPlayableCount);
  legendPlayableCountView->Host().SetActive(isLimited);
  // The popup gets the same function, so a new count can renew both the number and the button.
  legendPlayableCountView->OnClick().Subscribe(*this, [show] { LegendPlayableCountRecoveryUseCase::ShowItemSelectPopup(show); });
}

// ---- the light of the hall

Task<> HallLight::LoadAsync() { hall = co_await ResourceManager::Instance().LoadTextureAsync("bg_023.jpg", {.useDummy = false}); }
void HallLight::OnUpdate() {
  constexpr float standsAt = -0.34f;
  auto& picture = Get<RawImage>()->GetTexture();
  // Runs on every update but acts once for each texture: it waits until both the hall and the
  // image are there, then passes over the texture it has already treated. A new texture in the
  // image is treated again.
  if (!hall || !picture || picture == lit) return;
  lit = picture;
  Get<LivingIdol>()->StandIn(hall, {1, 1, 1, 0.55f}, standsAt);
}

DEFINE_COMPONENT(HallLight)
DEFINE_COMPONENT(LiveResultCommonFrontView)
DEFINE_COMPONENT(LiveResultCommonView)
