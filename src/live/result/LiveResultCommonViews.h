#pragma once
// What stays while the result screens change: the song and the buttons in front, the rainbow behind.
#include "LiveResultModel.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "events/core/top/EventTopReturner.h"
#include "events/live/quest/QstLiveMissionPopup.h"
#include "live/select/EventLiveGauges.h"
#include "live/select/LegendRecovery.h"
#include "live/select/LiveViews.h"
#include "player/StatusViews.h"
#include "ui/widgets/Tweeners.h"

// Whoever is seen before the hall stands in its light.
class HallLight : public Component {
  DECLARE_COMPONENT(HallLight, Component)
  RECORD_END
public:
  void OnStart() override { Forget(LoadAsync()); }
  void OnUpdate() override;

private:
  Task<> LoadAsync();
  TextureRef hall, lit;                         // lit: the picture of her that the light is made for
};

// Only the buttons that lead on from the present screen are there. After one press on OK, skip or back none of them answers
// until the next screen stands.
class LiveResultCommonFrontView : public Component {
  DECLARE_COMPONENT(LiveResultCommonFrontView, Component)
  FIELD(headerCaption, Ref<Text>);
  FIELD(chartInfo, Ref<ChartInfoView>);
  FIELD(abnormalModeObjects, Ref<Object>);      // how the live was played, if not by the player, or not for real
  FIELD(abnormalModeText, Ref<Text>);
  FIELD(boost, Ref<Text>);                      // its parent is the plate
  FIELD(underButtonsRootCanvasGroup, Ref<CanvasGroup>);
  FIELD(okButton, Ref<Button>);
  FIELD(skipButton, Ref<Button>);
  FIELD(backButton, Ref<Button>);
  FIELD(tweetButton, Ref<Button>);
  FIELD(signature, Ref<Object>);                // on pictures of the result
  FIELD(signatureText, Ref<Text>);
  FIELD(nextButton, Ref<Button>);
  FIELD(nextButtonText, Ref<Text>);
  FIELD(retryButton, Ref<Button>);
  FIELD(homeReturnerButton, Ref<Button>);
  FIELD(legendPlayableCountView, Ref<LegendPlayableCountView>);
  FIELD(liveStageGauges, std::vector<Ref<Object>>);     // what another live would be paid with
  FIELD(eventGauges, Ref<Object>);              // those of them above the last screen
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(musicKeys, Ref<LivePointCounter>);      // beside it after ordinary songs, which are opened with them
  FIELD(eventTopReturner, Ref<EventTopReturner>);
  FIELD(qstLiveMissionButton, Ref<ovo::Event::QstLive::QstLiveMissionButton>);
  RECORD_END
public:
  void Initialize(const LiveResultModel& model);
  void SetBoostRate(ConsumeSituation situation, ConsumeResourceType type, std::string_view macaronName);
  void SetActiveBoost(bool isShow) { boost->Host().Parent()->SetActive(isShow && isShowBoost); }

  void ShowOkButton();
  void ShowSkipButton();
  void HideSkipButton();
  void ShowBackButton();
  void HideBackButton() { backButton->Host().SetActive(false); }
  void ShowTweetButton(bool canTweet);
  void HideTweetButton() { tweetButton->Host().SetActive(false); }
  void ShowMissionButton(const LiveResultModel& model);        // until the next screen; not without missions
  Task<> HideUnderButtonsAsync(bool doAnimation);
  void ShowLastTransitionUi(const LiveResultModel& model);
  void HideLastTransitionUi();
  Task<> ShareLiveResultAsync(NetworkModel::Chart chart);

  Stream<> OnClickOkButton() { return okButton->Clicked(); }
  Stream<> OnClickSkipButton() { return skipButton->Clicked(); }
  Stream<> OnClickBackButton() { return backButton->Clicked(); }
  Stream<> OnClickTweetButton() { return tweetButton->Clicked(); }
  Stream<> OnClickNextButton() { return nextButton->Clicked(); }
  Stream<> OnClickRetryButton() { return retryButton->Clicked(); }
  Stream<> OnClickHomeButton() { return homeReturnerButton->Clicked(); }

private:
  void SetRetry(const LiveResultModel& model);
  void ShowGroup();
  bool isShowBoost = false;
};

class LiveResultCommonView : public Component {
  DECLARE_COMPONENT(LiveResultCommonView, Component)
  FIELD(rainbowTween, Ref<TweenerSize>);
  FIELD(party, std::vector<Ref<Object>>);       // light and paper that celebrate
  RECORD_END
public:
  void EndParty() {
    for (auto& object : party) object->SetActive(false);
  }
  void ShowRainbow() { rainbowTween->PlayAnimation(); }
  void HideRainbow() { rainbowTween->ResetValue(); }
};
