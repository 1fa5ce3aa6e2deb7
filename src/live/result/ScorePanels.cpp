/*
 * Fills and animates the panels of a live's result, from score and notes to rank, rates and
 * leader. The common pattern is that Initialize puts tweens away and sets starting texts, and a
 * later call brings the panel in with its values, so Initialize has to come first. Where the
 * CancelToken is checked, a cancelled one silences sounds and cuts movement to nothing. Little
 * state is kept between calls: the medley's event score, and for the rank whether to celebrate and
 * whether its sound has been played.
 */
#include "ScorePanels.h"
#include "device/sound/SoundManager.h"
#include "engine/draw/Shader.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"
#include "live/view/ChartLook.h"

using ResultParts::PlayInAsync;

// Letters of polished gold; their outline keeps its own colour.
static Engine::Shader gold("Result/Gold", R"(
vec4 Shade() {
  vec3 low = mix(vec3(1.0, 0.96, 0.62), vec3(1.0, 0.66, 0.16), smoothstep(0.22, 0.50, local.y));
  vec3 metal = mix(low, vec3(1.0, 0.98, 0.86), smoothstep(0.49, 0.54, local.y));
  return Surface(uv) * vec4(tint.rgb * metal, tint.a);
})");

// Used by the Initialize methods, so a panel shown before starts again from its hidden state.
static void PutAway(FrameTween& tween) {
  tween.Initialize();
  tween.Host().SetActive(false);
}

// ---- the score

void NormalScorePanel::Initialize(bool isReplay, bool hasHighScore) {
  highScoreText->Host().SetActive(hasHighScore);
  highScoreLabel->SetActive(hasHighScore);
  PutAway(*newRecordTween);
  scoreText->SetText("0");
  highScoreText->SetText(isReplay ? "-" : "0");
}
Task<> NormalScorePanel::ShowAsync(int32_t score, int32_t highScore, bool isReplay, CancelToken token) {
  if (!token.IsCanceled()) SoundManager::Instance().PlaySE(CueName::GaugeUp, {.startTime = 0.2f});
  // This count runs beside the score's and is not awaited, so the task ends with scoreText alone.
  // For a replay the dash from Initialize stays.
  if (!isReplay) Forget(ResultParts::CountUpAsync(highScoreText, 0, highScore, token));
  co_await ResultParts::CountUpAsync(scoreText, 0, score, token);
}
Task<> NormalScorePanel::ShowNewRecordBadgeAsync(CancelToken token) {
  // Not a coroutine: the sound plays at the call itself, before the returned task is awaited.
  if (!token.IsCanceled()) PlaySE(CueName::GaugeMax);
  return PlayInAsync(newRecordTween, std::move(token));
}

void MedliveScorePanel::Initialize(const std::optional<NetworkModel::EventScoreInfo>& info) {
  medley->SetActive(info.has_value());
  medleyBonusText->SetText("");
  // Without info the medley part stays inactive, and ShowAsync takes that as its sign to do
  // nothing.
  if (!info) return;
  MedleyScoreModel model(*info);
  eventScore = model.EventScore;
  medleyEventScoreNumber->Initialize(ImageString::Type::LiveStageScoreBlue);
  medleyEventScoreNumber->SetText(0);
  // Equal values would show the same factor twice, so the first is left out. A bonus of 1.5 with a
  // scale of 2 shows ×1.50 and then ×2.
  bool isOneFactor = model.DifficultyBonus == model.DifficultyScale;
  medleyBonusText->SetText(Format("テンション +{0:#,0}　{1}難易度 ×{2}", model.TensionBonus,
    isOneFactor ? "" : Format("×{0:F2}　", model.DifficultyBonus), model.DifficultyScale));
}

Task<> MedliveScorePanel::ShowAsync(CancelToken token) {
  if (!medley->IsActive()) return {};
  auto show = [this](float part) {
    // double keeps whole scores exact above 16,777,216, where float begins to lose units. A part
    // of 0.25 of 12,000 shows 3,000.
    medleyEventScoreNumber->SetText(Format("{0:#,0}", static_cast<int64_t>(static_cast<double>(eventScore) * part)));
  };
  return ResultParts::SweepAsync(show, 0.4f, std::move(token));
}

// ---- notes

void JudgePanel::Initialize() {
  PutAway(*tween);
  PutAway(*fullPerfectTween);
}
Task<> JudgePanel::ShowUnknownAsync(CancelToken token) {
  for (auto& text : judgeTexts) text->SetText("-");
  for (auto& bar : judgeBars) bar->SetWidth(0);
  return PlayInAsync(tween, token);
}
Task<> JudgePanel::ShowAsync(std::array<int32_t, 5> evaluations, CancelToken token) {
  // At least 1, so a live without a judged note does not divide by zero. Counts of 200, 50 and 0
  // give a full bar, a quarter and none.
  int32_t most = std::max(*std::ranges::max_element(evaluations), 1);
  for (size_t i = 0; i < evaluations.size() && i < judgeTexts.size(); ++i) {
    RichTextExtension::SetText(*judgeTexts[i], int64_t{evaluations[i]});
    Vec2 size{BarLength * static_cast<float>(evaluations[i]) / static_cast<float>(most), judgeBars[i]->SizeDelta().y};
    judgeBars[i]->SetWidth(0);
    // The width was set to 0 just above, so the bar grows from nothing; after a cancel the
    // duration of 0 leaves out the growth.
    Tween::Size(*judgeBars[i], size, token.IsCanceled() ? 0 : 0.5f).SetEase(Ease::OutCubic);
  }
  co_await PlayInAsync(tween, token);
}

void LiveResultComboPanel::Initialize() {
  PutAway(*comboTween);
  PutAway(*fullComboTween);
  comboText->SetText("0");
}
Task<> LiveResultComboPanel::ShowAsync(int32_t maxCombo, CancelToken token) {
  co_await PlayInAsync(comboTween, token);
  co_await ResultParts::CountUpAsync(comboText, 0, maxCombo, token);
}

void TapTimingPanel::Initialize() { PutAway(*tween); }
Task<> TapTimingPanel::ShowAsync(LiveStage::TapTimingModel model, CancelToken token) {
  // Without a gap list the bars and ratios keep what they had, and the panel still comes in.
  if (model.HasGapList()) {
    auto& counts = model.GapCountList();
    auto highest = static_cast<float>(std::max(*std::ranges::max_element(counts), 1));
    for (size_t i = 0; i < counts.size() && i < bars.size(); ++i) {
      // LowestBar leaves a stub even for a count of 0. In a parent 100 high, counts of 20 and 5
      // give heights of 100 and 25, as long as LowestBar is no higher.
      Vec2 size{bars[i]->Size().x, std::max(bars[i]->Parent()->Size().y * static_cast<float>(counts[i]) / highest, LowestBar)};
      Tween::Size(*bars[i], size, token.IsCanceled() ? 0 : 0.5f).SetEase(Ease::OutCubic);
    }
    // The index is cast to the category, so ratioTexts has to stand in the order of
    // TapTimingCategory.
    for (size_t i = 0; i < ratioTexts.size(); ++i)
      ratioTexts[i]->SetText(Format("{0}%", model.Percentage(static_cast<TapTimingCategory>(i))));
  }
  co_await PlayInAsync(tween, token);
}

// ---- rank and rate

static Color MetalOf(std::optional<ScoreRank> rank) {
  if (rank == ScoreRank::S) return Color::Hex(0xffc22a);                // on metal the others' orange would be copper
  // An empty optional compares below any rank, so a failed live falls to the same grey as D.
  return rank > ScoreRank::D ? ChartLook::ColorOf(static_cast<AchieveRank>(*rank)) : Color::Hex(0x9a94a8);
}

void ScoreRankPanel::Initialize(std::optional<ScoreRank> rank) {
  PutAway(*tween);
  letter->SetText(rank ? NameOf(*rank) : "-");
  word->SetText(rank ? "RANK" : "FAILED");
  plate->SetColor(MetalOf(rank));
  twinkles->SetActive(rank.has_value());
  isCelebrated = rank >= ScoreRank::A;
  isPlayedSe = false;
}
Task<> ScoreRankPanel::PlayAnimationAsync(CancelToken token) {
  // The sound comes once per Initialize, even with a cancelled token. The confetti is not held
  // back by this flag and plays on a repeated call too.
  if (!std::exchange(isPlayedSe, true)) PlaySE(SE::LevelUp);
  if (isCelebrated) confetti->Play();
  return PlayInAsync(tween, std::move(token));
}

void LiveResultRatePanel::Initialize(const LiveResultModel& model) {
  PutAway(*tween);
  for (auto* text : {&ratingText, &totalRatingText}) (*text)->SetText("-");
  for (auto* text : {&ratingUpText, &totalRatingUpText}) (*text)->SetText("");
  warning->SetActive(false);
  ratingLabel->SetText(model.Chart.IsMedley() ? "メドレーのレート" : "この曲のレート");
  // On this early way out the dashes, the empty rises and the hidden warning set above remain.
  if (model.IsWatched() || !model.Score() || !model.Score()->ratingInfo) return;
  auto& info = *model.Score()->ratingInfo;
  // 0.15 becomes "+0.15"; no change or a drop gives an empty text.
  auto rise = [](float difference) { return difference > 0 ? Format("+{0:F2}", difference) : std::string(); };
  warning->SetActive(model.ChartModel && !model.ChartModel->IsTotalRateTarget);
  if (info.rating) ratingText->SetText(RatingNumber::GetText(*info.rating, model.Chart.Level(), "#ffffff"));
  ratingUpText->SetText(rise(info.RatingDiff()));
  totalRating->SetActive(info.totalRating.has_value());
  totalRatingText->SetText(TotalRatingNumber::GetText(info.totalRating.value_or(0)));
  totalRatingUpText->SetText(rise(info.TotalRatingDiff()));
}

// ---- the leader

void LeaderViewPanel::Initialize() {
  PutAway(*charaTween);
  PutAway(*messageTween);
}
void LeaderViewPanel::SetLeader(TextureRef standUpIllust, std::string_view fileName, int32_t characterId) {
  auto& host = chara->Host();
  // The width follows the picture's proportions: a host 900 high with a picture of 600 by 1200
  // becomes 450 wide. This has to be read before the texture is moved away below.
  host.SetWidth(host.Size().y * static_cast<float>(standUpIllust->Width()) / static_cast<float>(std::max(standUpIllust->Height(), 1)));
  chara->SetPicture(std::move(standUpIllust), fileName, characterId);
}
void LeaderViewPanel::MakeRoomForButtons() {
  constexpr Vec2 beforeHer{150, 108};
  messageTween->Host().SetAnchoredPosition(beforeHer);
}
Task<> LeaderViewPanel::ShowLeaderAsync(CancelToken token) {
  // Without a picture there is nothing to bring in, and the task ends at once.
  if (chara->Get<RawImage>()->GetTexture()) co_await PlayInAsync(charaTween, token);
}
Task<> LeaderViewPanel::ShowMessageAsync(std::string message, CancelToken token) {
  // No message leaves the bubble put away and the leader's feeling unchanged.
  if (message.empty()) co_return;
  messageText->SetText(message);
  auto feeling = FeelingOf(message);
  chara->Feel(feeling, feeling == IdolFeeling::Smile ? IdolFeeling::Laugh : feeling);        // who has sung beams
  co_await PlayInAsync(messageTween, token);
}

DEFINE_COMPONENT(NormalScorePanel)
DEFINE_COMPONENT(MedliveScorePanel)
DEFINE_COMPONENT(JudgePanel)
DEFINE_COMPONENT(LiveResultComboPanel)
DEFINE_COMPONENT(TapTimingPanel)
DEFINE_COMPONENT(ScoreRankPanel)
DEFINE_COMPONENT(LiveResultRatePanel)
DEFINE_COMPONENT(LeaderViewPanel)
