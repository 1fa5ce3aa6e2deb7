#include "ScorePhase.h"
#include "foundation/Sounds.h"
#include "foundation/text/Format.h"
#include "live/select/SongSelectModels.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/ClearMessage.h"

Task<> LiveResultScorePhasePresenter::InitializeAsync(LiveResultModel& newModel) {
  model = &newModel;
  leader->Host().SetActive(false);
  auto card = model->LeaderSurfaceCardMaster;
  if (!card) co_return;
  // Nobody cheers about a live that failed.
  auto file = model->IsFailed ? Format("character_sd_{0:D2}_sad.png", card->CharacterId) : std::string(card->GetStandUpIllustFileName());
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(file);
  if (!picture) co_return;
  leader->SetTexture(picture);
  leader->Host().SetActive(true);
  auto size = leader->Host().Size();
  leader->Host().SetWidth(size.y * static_cast<float>(picture->Width()) / static_cast<float>(std::max(picture->Height(), 1)));
}

void LiveResultScorePhasePresenter::Reset() {
  for (auto* part : {&message, &rank, &newRecord, &comboBadge, &rating}) (*part)->SetActive(false);
  for (auto* text : {&score, &highScore, &combo}) (*text)->SetText("0");
  for (auto& text : judges) text->SetText("0");
  for (auto& bar : judgeBars) bar->SetWidth(0);
  for (auto& text : timings) text->SetText("-");
  isPlayedVoice = false;
}

static uint32_t ColorOf(ScoreRank rank) {
  constexpr uint32_t colors[]{0x9a94a8, 0x2fbf87, 0x3d9dff, 0xff4f86, 0xffa500};
  return colors[static_cast<size_t>(rank)];
}

Task<> LiveResultScorePhasePresenter::ShowAsync() {
  auto& play = model->PlayResult();
  Appear(*frame, 0.9f);
  Appear(leader->Host(), 0.94f);
  leader->Host().SetActive(leader->GetTexture() != nullptr);
  co_await Wait(0.35f);

  PlaySE(CueName::GaugeUp);
  co_await CountUp(score, 0, play.Score, 0.9f);
  if (model->IsReplay()) highScore->SetText("-");
  else highScore->SetText(Format("{0:#,0}", model->HighScore()));
  if (model->IsHighScore()) {
    Appear(*newRecord, 2);
    PlaySE(CueName::GaugeMax);
    co_await Wait(0.25f);
  }
  co_await CountUp(combo, 0, play.MaxCombo, 0.4f);
  ShowJudges();
  if (play.IsFullCombo || play.IsFullPerfect) {
    comboBadgeText->SetText(play.IsFullPerfect ? "ALL PERFECT" : "FULL COMBO");
    Appear(*comboBadge, 2);
    PlaySE(play.IsFullPerfect ? CueName::FullPerfect : CueName::FullCombo);
    co_await Wait(0.3f);
  }
  co_await Wait(0.2f);

  rankLetter->SetText(model->IsFailed ? "-" : NameOf(play.Rank));
  rankPlate->SetColor(Color::Hex(ColorOf(model->IsFailed ? ScoreRank::D : play.Rank)));
  Appear(*rank, 3);
  if (!model->IsFailed && play.Rank >= ScoreRank::A) confetti->Play();
  PlaySE(SE::BattleShowCombo);
  co_await Wait(0.35f);
  ShowRating();
  messageText->SetText(model->IsFailed ? "くやしいけど、次はきっと大丈夫。\nもう一回いこう！" : model->LeaderVoice ? model->LeaderVoice->Message : "");
  if (!messageText->GetText().empty()) Appear(*message);
}

void LiveResultScorePhasePresenter::ShowJudges() {
  auto& play = model->PlayResult();
  int32_t most = std::max(*std::ranges::max_element(play.Evaluations), 1);
  for (size_t i = 0; i < judges.size() && i < play.Evaluations.size(); ++i) {
    judges[i]->SetText(std::to_string(play.Evaluations[i]));
    Vec2 size{JudgeBarLength * static_cast<float>(play.Evaluations[i]) / static_cast<float>(most), judgeBars[i]->SizeDelta().y};
    if (IsSkipped()) judgeBars[i]->SetSizeDelta(size);
    else Tween::Size(*judgeBars[i], size, 0.4f).SetEase(Ease::OutCubic);
  }
  for (size_t i = 0; i < timings.size(); ++i) timings[i]->SetText(Format("{0}%", play.TapTiming.Percentage(static_cast<TapTimingCategory>(i))));
}

void LiveResultScorePhasePresenter::ShowRating() {
  auto& result = model->Result().score;
  if (!result || !result->ratingInfo) return;
  auto& info = *result->ratingInfo;
  ratingText->SetText(RatingNumber::GetText(info.rating.value_or(0), model->Chart.Level()));
  ratingDiff->SetText(info.RatingDiff() > 0 ? Format("+{0:0.00}", info.RatingDiff()) : "");
  Appear(*rating);
}

// However the player got here, the leader has her say once.
Task<> LiveResultScorePhasePresenter::UnskippedShowAsync() {
  if (!std::exchange(isPlayedVoice, true) && model->LeaderVoice && !model->IsFailed) Forget(CharacterVoiceUseCase::PlayVoiceWithLoadCueSheetAsync(model->LeaderVoice));
  auto& score = model->Result().score;
  if (model->Chart.IsMedley() || !score || !score->legendNewlyReleased.value_or(false)) co_return;
  bool isEvent = ChartCategoryExtension::IsEventChart(model->Chart.Category());
  auto banner = co_await ClearMessage::CreateInstanceAsync(isEvent ? ClearMessageType::LegendUnlimitedOpenEventLive : ClearMessageType::LegendUnlimitedOpen);
  co_await banner->ShowAsync(5, true);
}

DEFINE_COMPONENT(LiveResultScorePhasePresenter)
