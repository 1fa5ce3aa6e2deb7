// A live that is paid for without being sung: the best one counts once more.
#include "Boost.h"
#include "foundation/SceneManager.h"
#include "foundation/Sounds.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"
#include "home/Hooks.h"
#include "live/scene/LiveResultLoadParameter.h"
#include "live/stage/LiveResourceInfo.h"
#include "live/stage/LiveStageBehavior.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "net/SceneRequest.h"
#include "player/Gauges.h"
#include "player/Player.h"
#include "player/Recovery.h"
#include "storage/Session.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupBase.h"
#include "ui/popups/PopupCreator.h"
#include "units/Types.h"

namespace LiveSkip {

// Types without a case, None included, count as an ordinary live. It serves twice: for the boost
// panel with the caller's event, and for the result with the event that the reply names.
static LiveSituation SituationIn(OpenEventType event) {
  switch (event) {
    case OpenEventType::Galamedley: return LiveSituation::GalamedleyNormalSong;
    case OpenEventType::QstLive: return LiveSituation::QstLiveNormalSong;
    default: return LiveSituation::Normal;
  }
}

// Initialize fills the popup and ties the button to CheckSkipLiveAsync, which makes sure of the
// charisma before SkipLiveAsync asks the server and leaves for the result scene. The song named in
// the popup is worked out here for display only; the one in the result comes from the reply.
class LiveSkipPopup : public PopupBase<LiveSkipPopup> {
  COMPONENT(LiveSkipPopup, PopupBase<LiveSkipPopup>)
  FIELD(resourceBoostPanel, Ref<ResourceBoostPanel>);
  FIELD(currentCpText, Ref<Text>);
  FIELD(maxCpText, Ref<Text>);
  FIELD(defaultColor, Color);
  FIELD(overflowColor, Color);
  FIELD(liveSkipButton, Ref<Button>);
  FIELD(bestText, Ref<Text>);
  RECORD_END
public:
  static Task<> ShowAndWaitHideAsync(NetworkModel::LiveResourceInfoNetworkModel resource, OpenEventType event, Hooks::Changed onChange) {
    auto popup = co_await PopupCreator::CreatePopupAsync<LiveSkipPopup>();
    popup->Initialize(LiveResourceInfoModel(resource), SituationIn(event), std::move(onChange));
    co_await popup->ShowAndWaitHidePopupAsync();
  }

private:
  // The live that the server takes: the highest score of all that were cleared.
  static const LiveMusicMaster* BestSong() {
    const LiveMusicMaster* best = nullptr;
    // Below any real score, so that a cleared song with a best score of 0 can still be chosen.
    int32_t score = -1;
    for (auto& chart : LiveMusicDifficultyMaster::Load()) {
      auto record = LiveRecordRepository::Instance().Get({chart.MusicId, chart.Difficulty});
      // A record without a clear is passed over, however high its score. Equal scores keep the
      // earlier chart: of 500, 800 and 800 the second one stays.
      if (!record || record->ClearCount == 0 || record->BestScore <= score) continue;
      score = record->BestScore;
      best = LiveMusicMaster::GetByPK(chart.MusicId);
    }
    return best;
  }
  static int64_t Charisma() { return GaugeUtility::GetCurrentRecoveryPoint(CharismaGaugeModel()); }

  void Initialize(LiveResourceInfoModel resource, LiveSituation situation, Hooks::Changed newOnChange) {
    onChange = std::move(newOnChange);
    resourceBoostPanel->Initialize(ConsumeResourceConfig::Of(
      ConsumeResourceType::Charisma, LiveSituationExtension::ToConsumeSituation(situation), resource.ResourceNum, resource.MaxRate));
    SetCharismaPoint(Charisma());
    // With nothing cleared there is no best song, and the text is left as it was.
    if (auto song = BestSong()) bestText->SetText(Format("「{0}」", song->MusicName));
    liveSkipButton->Clicked().Subscribe(*this, [this] { Forget(CheckSkipLiveAsync()); });
  }
  void SetCharismaPoint(int64_t current) {
    int64_t most = Player::Instance().UserStatus.maxCharisma;
    RichTextExtension::SetText(*currentCpText, current);
    RichTextExtension::SetText(*maxCpText, most);
    // Only a value above the maximum changes colour: 100 of 100 keeps the default, 101 of 100 does
    // not.
    currentCpText->SetColor(current > most ? overflowColor : defaultColor);
  }

  Task<> CheckSkipLiveAsync() {
    // The recovery is handed in for the case that charisma falls short; on false nothing is sent
    // and the popup stays as it is.
    if (co_await resourceBoostPanel->HasEnoughAsync([this] { return RecoverAsync(); })) co_await SkipLiveAsync();
  }
  Task<bool> RecoverAsync() {
    // The popup is held as a Ref and tested, as it may be gone by the time an item has been used.
    // After that its own text is renewed first, then whoever opened it is told through onChange.
    return RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([popup = Ref(this)] {
      if (!popup) return;
      popup->SetCharismaPoint(Charisma());
      popup->onChange();
    });
  }

  Task<> SkipLiveAsync() {
    auto unit = LiveStagePlayStatus::UsualUnit();
    // Tested before anything is saved or sent, since ShowResult needs this unit for its leader and
    // its tension after the server has already answered.
    if (!unit || !FaceOf(*unit)) co_return co_await DevuPopupCreator::OkPopupAsync("NobodyInUnits"_text);
    resourceBoostPanel->SaveValue(true);
    PlaySE(CueName::SongSelectDecide);
    // Cost and coefficient are both read before the wait, so the amount taken off the display fits
    // the rate that was sent.
    auto cost = resourceBoostPanel->BoostedResourceNum();
    auto reply = co_await Ask<NetworkModel::ResLiveSkip>({.cpConsumeRate = resourceBoostPanel->Coefficient()});
    // Only the text is lowered here. With 50 left and a cost of 20 it shows 30; if the value read
    // now is already under the cost, the text is left alone and cannot turn negative.
    if (Charisma() >= cost) SetCharismaPoint(Charisma() - cost);
    ShowResult(*unit, std::move(reply));
  }

  // The best live is shown again as far as its record tells.
  static LiveStagePlayResultModel PlayedAgain(const NetworkModel::LiveResultSkipInfoNetworkModel& skipped) {
    LiveStagePlayResultModel play(skipped);
    auto chart = LiveMusicDifficultyMaster::GetByPK(skipped.musicId, skipped.difficulty);
    // Both flags are derived and need the chart: with 500 notes a combo of 500 is full and 499 is
    // not. A full perfect asks for the highest rating of that level as well. Without a chart both
    // are false.
    play.IsFullCombo = chart && skipped.combo >= chart->Notes;
    play.IsFullPerfect = chart && play.IsFullCombo && RatingNumber::IsMax(skipped.rating, chart->Level);
    // Only a full perfect keeps the timing that the model took from the reply; otherwise an empty
    // one takes its place.
    if (!play.IsFullPerfect) play.TapTiming = LiveStage::TapTimingModel({});
    return play;
  }

  static void ShowResult(const NetworkModel::UserUnitNetworkModel& unit, NetworkModel::ResLiveSkip reply) {
    if (!reply.skipInfo) throw std::runtime_error("the server did not say which live was skipped");
    // A reference into the reply, so it must not be used once the reply has been moved into the
    // parameter below.
    auto& skipped = *reply.skipInfo;
    LiveRecordRepository::Instance().Update(reply.skipInfo);
    ChartModel chart(
      skipped.musicId, static_cast<Difficulty>(skipped.difficulty), static_cast<ChartCategory>(skipped.category), ChartOpenType::Released);
    auto situation = SituationIn(reply.eventInfo ? static_cast<OpenEventType>(reply.eventInfo->eventType) : OpenEventType::None);
    // Unit and play status are set by hand before the scene loads, because no live stage has run
    // that could have left them.
    Session::Set(SessionKey::SelectUnit, unit);
    LiveStagePlayStatus::Record(chart.ChartId, chart.UserAchieveList(), LiveStagePlayStatus::SurfaceOf(unit.GetLeader(UnitGroupId::First)),
      LivePlayMode::Skip, ConsumeResourceType::Charisma, situation);
    auto parameter = std::make_shared<LiveResultLoadParameter>(PlayedAgain(skipped), unit.CalculateTension());
    parameter->SetLiveResultResponse(std::move(reply));
    SceneManager::Instance().LoadScene(Scene::LiveResult, parameter);
  }

  Hooks::Changed onChange;
};

// The popup class is local to this source, so callers reach it through this hook.
AT_START { Hooks::showLiveSkip = LiveSkipPopup::ShowAndWaitHideAsync; }

}
