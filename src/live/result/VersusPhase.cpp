// After a live against others: the points and the voltage, then how far the voltage has come among the ranks.
#include "EventPhase.h"
#include "foundation/Sounds.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"

// The phase for the earned event points and the voltage. Both panels start together, and the track
// follows when the slower one is done. The model must hold a VsliveBlitzResultModel here, in
// either kind of versus live.
class LiveResultVslivePhasePresenter : public LiveResultEventPhasePresenterBase {
  COMPONENT(LiveResultVslivePhasePresenter, LiveResultEventPhasePresenterBase)
  FIELD(voltagePanel, Ref<VsliveResultVoltagePanel>);
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::VsliveResult}; }
  Task<> ShowAsync() override {
    Enter();
    co_await WhenAll(
      earnedEventPointPanelView->ShowAsync(Points(), Parts(), source), voltagePanel->ShowAsync(*model->VsliveBlitzResultModel, source));
    co_await ShowTrackAsync();
  }
  Task<> TellRewardsAsync() override {
    // This method is no coroutine: in a blitz it hands back an empty task instead of the base
    // class's telling of rewards.
    if (model->Situation == LiveSituation::VsliveBlitz) return {};
    return LiveResultEventPhasePresenterBase::TellRewardsAsync();
  }
};

// The figures of a blitz result. Initialize writes the numbers as they stand after the live but
// leaves out the rank icon, because the presenter first shows the old rank and changes it during
// the animation.
class VsliveBlitzVoltageView : public Component {
  COMPONENT(VsliveBlitzVoltageView, Component)
  FIELD(voltageText, Ref<Text>);
  FIELD(rankingText, Ref<Text>);
  FIELD(blitzPointText, Ref<Text>);
  FIELD(earnedBlitzPointText, Ref<Text>);
  FIELD(currentFirstPlaceText, Ref<Text>);
  FIELD(borderLabel, Ref<Text>);
  FIELD(borderText, Ref<Text>);
  FIELD(earnedVoltageView, Ref<LiveResultEarnedVoltageView>);
  FIELD(voltageRank, Ref<ovo::Event::Vslive::VoltageRankIcon>);
  FIELD(blitzPointBonusText, Ref<Text>);        // its parent is the row
  RECORD_END
public:
  void Initialize(const VsliveBlitzResultModel& model) {
    using RichTextExtension::SetText;
    SetText(*voltageText, int64_t{model.Current.Voltage}, {.hasComma = true});
    SetText(*rankingText, int64_t{model.MatchingRank}, {.hasComma = true});
    SetText(*blitzPointText, model.BlitzPoint, {.hasComma = true});
    SetText(*currentFirstPlaceText, int64_t{model.FirstPlaceVoltage}, {.hasComma = true});
    borderLabel->SetText(Format("ランキング{0}位", model.BorderPlace));
    SetText(*borderText, int64_t{model.BorderVoltage}, {.hasComma = true});
    earnedBlitzPointText->SetText("(" + LiveResultEarnedVoltageView::Signed(model.EarnedBlitzPoint) + ")");
    earnedVoltageView->Render(model.DiffVoltage, false);
    // Without a bonus the whole row disappears, not just its text. A bonus of 1500 at a rate of 20
    // reads "+1,500 (20%)".
    blitzPointBonusText->Host().Parent()->SetActive(model.BlitzPointBonus > 0);
    blitzPointBonusText->SetText(Format("+{0:#,0} ({1}%)", model.BlitzPointBonus, model.BlitzPointBonusRate));
  }
  void SetVoltageRank(const VoltageData& data) { voltageRank->Render(data.VoltageRank); }
  Task<> PlayRankUpAnimationVoltageRankAsync(VoltageData data, CancelToken token) {
    auto& icon = voltageRank->Host();
    // The new rank is set before the token is looked at, so a cancelled call still leaves the
    // right icon behind.
    SetVoltageRank(data);
    if (token.IsCanceled()) co_return;
    // The icon's own size is read first, as it is where the tween must end: from a scale of 1 it
    // jumps to 3 and shrinks back to 1 in 0.6 seconds. The token is not asked again on the way.
    auto size = icon.Scale().x;
    icon.SetScale(size * 3);
    co_await Tween::Scale(icon, size, 0.6f).SetEase(Ease::OutBack);
  }
};

// Moves the gauge from the state before the live to the state after it. Without a change of rank
// that is one stretch; with one, the gauge runs to the edge of the old rank, icon and gauge change
// over, and a second stretch runs within the new rank.
class LiveResultVsliveBlitzPhasePresenter : public LiveResultEventPhasePresenterBase {
  COMPONENT(LiveResultVsliveBlitzPhasePresenter, LiveResultEventPhasePresenterBase)
  FIELD(voltageInfoTween, Ref<FrameTween>);
  FIELD(voltageView, Ref<VsliveBlitzVoltageView>);
  FIELD(voltageGaugeView, Ref<VsliveBlitzVoltageGaugeView>);
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::VsliveBlitzResult}; }

  Task<> ShowAsync() override {
    // A copy, so the figures stay the same through all the waits below.
    auto result = *model->VsliveBlitzResultModel;
    Enter();
    voltageView->Initialize(result);
    ShowRank(result.Before);
    voltageGaugeView->SetVoltageGaugeScale(result.Before.VoltageGaugeRate());
    // A tap hurries only the way to the next rank: that it has been reached is celebrated all the same.
    auto rest = source.IsCanceled() ? source.Token() : CancelToken();
    co_await ResultParts::PlayInAsync(voltageInfoTween, source);
    co_await voltageGaugeView->PlayAnimationVoltageGaugeScaleAsync(result.BeforeChangedRankVoltageGaugeRate(), source);
    if (result.IsRankUp()) {
      if (!rest.IsCanceled()) PlaySE(SE::ScoutGetMoney);
      co_await voltageView->PlayRankUpAnimationVoltageRankAsync(result.Current, rest);
    } else if (result.IsRankDown()) rest = source.Token();
    else co_return;
    ShowRank(result.Current);
    // After a rise the gauge starts empty, after a fall full. A new rate of 0.3 is thus reached by
    // growing from 0 after a rise, or by sinking from 1 after a fall.
    voltageGaugeView->SetVoltageGaugeScale(result.IsRankUp() ? 0 : 1);
    co_await voltageGaugeView->PlayAnimationVoltageGaugeScaleAsync(result.Current.VoltageGaugeRate(), rest);
  }

private:
  void ShowRank(const VoltageData& data) {
    voltageView->SetVoltageRank(data);
    voltageGaugeView->Render(data);
  }
};
