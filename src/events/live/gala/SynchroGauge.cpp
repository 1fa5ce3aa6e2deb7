/*
 * Draws a gauge that fills through coloured phases and, at its peak, offers an extension for
 * coins. SynchroGaugeBase holds the model and the common course; the two derived gauges supply
 * texts and the request. Initialize has to run first, as extending reads the model it creates.
 * GalaGauge sits above them: its Initialize chooses the one that fits the event, and its Show then
 * decides by category whether it is seen.
 */
#include "SynchroGauge.h"
#include "events/core/EventRate.h"
#include "foundation/Sounds.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "net/SceneRequest.h"
#include "player/Hooks.h"
#include "player/Player.h"
#include "player/RewardData.h"
#include "ui/popups/DevuPopupCreator.h"

using MessageManager::GetMessage;

// A phase leads from one colour to the next, so n colours give n - 1 phases. With 4 colours the
// last phase is 2: a rate of two and a half times MaxSynchroPhaseRate yields phase 2 at half
// width, three times stays in phase 2 at full width. Negative rates count as 0, and fewer than 2
// colours leave only phase 0.
SynchroGaugeBase::Bar SynchroGaugeBase::Bar::Of(int64_t rate, size_t phaseCount) {
  auto phase = static_cast<size_t>(std::max<int64_t>(rate, 0) / MaxSynchroPhaseRate), last = phaseCount < 2 ? 0 : phaseCount - 2;
  if (phase > last) return {last, MaxGaugeWidth};          // more than the gauge has colours for
  return {phase, static_cast<float>(std::max<int64_t>(rate, 0) % MaxSynchroPhaseRate) / MaxSynchroPhaseRate * MaxGaugeWidth};
}

void SynchroGaugeBase::OnStart() {
  synchroExtendButton->Clicked().Subscribe(*this, [this] { Forget(ExtendAsync()); });
}
void SynchroGaugeBase::OnDestroy() {
  if (getRateFade) getRateFade->Finish();
}

void SynchroGaugeBase::Initialize(const NetworkModel::SynchroInfo& info) {
  model.emplace(info);
  Host().SetActive(true);
  SetGauge(*model);
  ShowTexts(*model);
  rateBase->SetActive(!model->IsMax());
  maxBase->SetActive(model->IsMax());
  synchroExtendButton->Host().SetActive(model->IsMax() && model->CanExtend());
  ShowRemainCount();
}
void SynchroGaugeBase::ShowRemainCount() { remainCountText->SetText(GetMessage(MessageID::SynchroRemainCount, model->RemainMaxModeCount)); }

void SynchroGaugeBase::SwitchAlternateFade(bool isPlaying) {
  // Needs exactly two groups to alternate between, otherwise nothing happens. The fade is created
  // at the first use and initialized at each call, before it runs or pauses.
  if (getRateCanvasGroups.size() != 2) return;
  if (!getRateFade) getRateFade.emplace(*getRateCanvasGroups[0], *getRateCanvasGroups[1], FadeTime(), WaitTime());
  getRateFade->Initialize();
  if (isPlaying) getRateFade->Restart();
  else getRateFade->Pause();
}

void SynchroGaugeBase::SetGauge(const SynchroGaugeModel& shown) {
  auto bar = Bar::Of(shown.Current, phaseColors.size());
  auto& over = gaugeOver->Host();
  synchroGaugeRate->SetText(Format("{0}%", shown.Current));
  // At the peak the bar is full whatever Of has computed, and it pulses without end.
  if (shown.IsMax()) {
    bar.Width = MaxGaugeWidth;
    gaugeOver->SetColor(maxColor);
    Tween::Alpha(*gaugeOver, 0.55f, 1).SetLoops(-1, LoopKind::Yoyo);
  } else if (!phaseColors.empty()) {
    gaugeUnder->SetColor(phaseColors[bar.Phase]);
    // The upper bar has the colour of the next phase, the lower one that of the current; with a
    // single colour the minimum keeps the index at 0.
    gaugeOver->SetColor(phaseColors[std::min(bar.Phase + 1, phaseColors.size() - 1)]);
  }
  over.SetSize({0, over.Size().y});
  Tween::Size(over, {bar.Width, over.SizeDelta().y}, 0.6f).SetEase(Ease::OutCubic).SetDelay(0.4f);
}

// ---- more lives at the peak

std::string SynchroGaugeBase::ExtendQuestion(const SynchroGaugeModel& asked) const {
  return GetMessage(MessageID::SynchroCountExtendConfirm, asked.ExtendPrice(), GetMessage(MaxModeName()), asked.ExtendCountAtOnce());
}

Task<> SynchroGaugeBase::ExtendAsync() {
  // The button's visibility is set only in Initialize, so a model changed by an earlier extension
  // is tested again here.
  if (!model->CanExtend()) co_return;
  if (!CanBeExtended(*model)) {
    co_await DevuPopupCreator::OkPopupAsync(WhyNotExtended(*model));
    co_return;
  }
  // Kept before the request, since the model may name another price after UpdateSynchroInfo. With
  // 250 coins left and a price of 50 the popup shows 300 turning into 250.
  int32_t price = model->ExtendPrice();
  if (!co_await Hooks::confirmCoin(price, ExtendQuestion(*model))) co_return;
  auto reply = co_await ConnectExtendAsync();
  if (!reply) co_return;
  PlaySE(SE::Up);
  if (reply->userStatus) Player::Instance().CopyUserStatus(*reply->userStatus);
  int64_t coins = Player::Instance().UserStatus.coin;          // as the server counts them
  if (reply->eventInfo && reply->eventInfo->synchroInfo) model->UpdateSynchroInfo(*reply->eventInfo->synchroInfo);
  ShowRemainCount();
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->AddText(GetMessage(MessageID::SynchroExtended, GetMessage(MaxModeName())));
  popup->AddDevuValueChangeView({coins + price, coins, RewardTypeExtension::GetMiniIconFileName(RewardType::ZenithCoin)});
  popup->AddCommonButton(DevuCommonButtonType::OkOnly);
  co_await popup->ShowAndWaitHidePopupAsync();
}

template<class Response> static Task<std::optional<NetworkModel::ResGalaliveExtend>> AskAsync() {
  auto reply = co_await Orrery::Network::FetchAsync<Response>();
  if (!reply) co_return std::nullopt;
  // Reduces the answer by copy to the one type that ExtendAsync works with, whichever event was
  // asked.
  co_return static_cast<NetworkModel::ResGalaliveExtend&>(*reply);
}

// ---- gala lives

void SynchroGauge::ShowTexts(const SynchroGaugeModel& model) {
  auto show = [](Text& text, int32_t scale) { text.SetText(Format("×{0}", EventRate::PercentOf(scale) / 100)); };
  show(*eventPointGetRateText, model.EventPointBonusScale());
  show(*livePointGetRateText, model.MacaronBonusScale());
  SwitchAlternateFade(true);
}
bool SynchroGauge::CanBeExtended(const SynchroGaugeModel& model) const {
  // With a limit of 10 and 3 at once, 7 remaining may be extended to 10, 8 may not.
  return model.RemainMaxModeCount + model.ExtendCountAtOnce() <= model.MaxModeStockLimit;
}
std::string SynchroGauge::WhyNotExtended(const SynchroGaugeModel& model) const {
  // Names the first count that is refused, 11 for a limit of 10.
  return GetMessage(MessageID::CannotSynchroExtend, model.MaxModeStockLimit + 1);
}
Task<SynchroGaugeBase::Reply> SynchroGauge::ConnectExtendAsync() { return AskAsync<NetworkModel::ResGalaliveExtend>(); }

// ---- gala medleys

void BurstGauge::ShowTexts(const SynchroGaugeModel& model) {
  outOfBurstModeText->SetText(Format("{0}%でゲリラ発生 !", model.Threshold));
  if (model.IsMax()) SwitchAlternateFade(true);
}
std::string BurstGauge::WhyNotExtended(const SynchroGaugeModel&) const {
  return GetMessage(MessageID::LackOfExtendCountMessage) + "\n" + GetMessage(MessageID::LackOfExtendCountCaution);
}
std::string BurstGauge::ExtendQuestion(const SynchroGaugeModel& model) const {
  return SynchroGaugeBase::ExtendQuestion(model) + "\n" +
    GetMessage(MessageID::RemainExtendableCount, model.RemainExtendCount(), model.AvailableExtendCount());
}
Task<SynchroGaugeBase::Reply> BurstGauge::ConnectExtendAsync() { return AskAsync<NetworkModel::ResGalamedleyExtend>(); }

// ---- on the way to a song

void GalaGauge::Initialize(OpenEventType event, const std::optional<NetworkModel::SynchroInfo>& info) {
  // Cleared first, so that an event without a gauge or without info keeps none from before.
  gauge = {};
  if (info && event == OpenEventType::Galalive) gauge = synchroGauge;
  if (info && event == OpenEventType::Galamedley) gauge = burstGauge;
  for (auto one : {&synchroGauge->Host(), &burstGauge->Host()}) one->SetActive(false);
  if (gauge) gauge->Initialize(*info);
}

// Every song of a gala medley fills its gauge, only its own songs that of a gala live.
void GalaGauge::Show(ChartCategory category) {
  bool isEventSong = category == ChartCategory::GalaliveEventSong;
  bool isFilled = gauge == burstGauge || isEventSong || category == ChartCategory::GalaliveNewSong;
  Host().SetActive(gauge && isFilled);
  // SynchroGauge::ShowTexts has started the fade during Initialize; with new songs the gauge stays
  // visible and the fade is paused.
  if (gauge == synchroGauge) gauge->SwitchAlternateFade(isEventSong);           // new ones are paid with macarons and bring none
}

DEFINE_COMPONENT(SynchroGauge)
DEFINE_COMPONENT(BurstGauge)
DEFINE_COMPONENT(GalaGauge)
