/*
 * Shows score, combo, HP, judgement and score gains during a live. The update methods store new
 * values and change texts and colours, while OnAnimate moves gauges, scales and opacities towards
 * them frame by frame. GradientWord supplies the two-coloured lettering for rank, combo and
 * judgement. Several views remember what they last showed, so that costly or visible changes
 * happen only when something differs.
 */
#include "Hud.h"
#include "engine/core/Clock.h"

void GradientWord::Set(Color newTop, Color newBottom, bool isRainbow) {
  static const PropertyId topId("_Top"), bottomId("_Bottom"), rainbowId("_Rainbow");
  top = newTop;
  bottom = newBottom;
  rainbow = isRainbow;
  // The material is made on the first call and given to the graphics below, hidden ones too. Later
  // calls only change its values, so a graphic added afterwards would not have it.
  if (!material) {
    material = std::make_shared<Material>("Live/Word");
    for (auto* graphic : GetAllBelow<Graphic>(InactiveToo)) graphic->SetMaterial(material);
  }
  material->SetColor(topId, top);
  material->SetColor(bottomId, bottom);
  material->SetFloat(rainbowId, rainbow);
}

namespace LiveStage::Main {

static std::string Number(int32_t value) { return fmt::format("{}", value); }

// ---- score

struct RankLook {
  const char* letter;
  uint32_t top, bottom;
};
// Indexed by ScoreRank, so the order must follow that enumeration from D up to S.
static constexpr RankLook ranks[]{
  {"D", 0xffffff, 0xa9b4d6}, {"C", 0xe9fff4, 0x2fd28c}, {"B", 0xe6f7ff, 0x2ba6ff}, {"A", 0xffe9f4, 0xff4d97}, {"S", 0xfff7c4, 0xffa800}};

void ScoreView::UpdateScore(int32_t newScore, ScoreRank rank, float scoreRate) {
  score = newScore;
  target = std::clamp(scoreRate, 0.f, 1.f);
  // As long as no number has been written, the label is filled in even if the rank is the same as
  // before.
  if (rank == prevRank && written >= 0) return;
  auto& look = ranks[static_cast<size_t>(rank)];
  rankLabel->SetText(look.letter);
  rankLabel->Get<GradientWord>()->Set(Color::Hex(look.top), Color::Hex(look.bottom), rank == ScoreRank::S);
  if (rank != prevRank) {
    rankPlate->SetScale(1.5f);
    Tween::Scale(*rankPlate, 1, 0.45f).SetEase(Ease::OutBack);
    // Switching off and on starts the animation from its beginning, even if it is still running.
    rankUpAnimation->SetActive(false);
    rankUpAnimation->SetActive(true);
  }
  prevRank = rank;
}

void ScoreView::OnAnimate() {
  // Covers a fixed share of the distance per unit of time, whatever the frame rate: fast at first,
  // then slower.
  float step = 1 - std::exp(-Time::Delta() * 14);
  counted += (static_cast<float>(score) - counted) * step;
  // The approach never quite arrives, so the last few points are skipped: at 993 of 1000 the label
  // already reads 1000.
  auto now = std::abs(static_cast<float>(score) - counted) < 8 ? score : static_cast<int32_t>(counted);
  if (now != written) number->SetText(fmt::format("{:08}", written = now));
  if (std::abs(target - shown) < 0.0005f) return;
  shown += (target - shown) * step;
  gauge->SetFillAmount(shown);
  gaugeLight->SetAnchors({shown, 0.5f}, {shown, 0.5f});
}

// ---- combo

void ComboView::UpdateNumber(int32_t combo, ComboStatus status) {
  if (combo <= 0) {
    // With no combo on show there is nothing to fade. Otherwise the last number turns grey and
    // OnAnimate hides the object when the fade is over.
    if (!shown) return Host().SetActive(false);
    for (auto* text : {number.Get(), label.Get()}) text->Get<GradientWord>()->Set(Color::Hex(0xd8d8e6), Color::Hex(0x6d6d88), false);
    // Forgetting the status makes the next combo set its colours again in place of the grey.
    shown = {};
    fading = 1;
    return;
  }
  fading = 0;
  // A hit during the fade must undo the alpha and scale that OnAnimate has already lowered.
  Get<CanvasGroup>()->SetAlpha(1);
  Host().SetActive(true);
  Host().SetScale(1);
  number->SetText(Number(combo));
  if (shown != status) {
    struct Look {
      uint32_t top, bottom;
    } looks[]{{0xffffff, 0xffc21a}, {0xffffff, 0xff5ca6}, {0xffffff, 0x6fb7ff}};
    auto& look = looks[static_cast<size_t>(status)];
    for (auto* text : {number.Get(), label.Get()}) text->Get<GradientWord>()->Set(Color::Hex(look.top), Color::Hex(look.bottom), false);
    shown = status;
  }
  number->Host().SetScale(combo % AnimationNumber ? 1.16f : 1.55f);
  // An older tween would go on pulling at the scale while the new one runs, so it is removed
  // first.
  Tween::KillAll(number->Host());
  Tween::Scale(number->Host(), 1, combo % AnimationNumber ? 0.14f : 0.4f).SetEase(Ease::OutCubic);
  if (combo == 1 || combo % AnimationNumber == 0) {
    animationObject->SetActive(false);
    animationObject->SetActive(true);
  }
}

void ComboView::OnAnimate() {
  if (fading <= 0) return;
  // The fade takes about 0.36 seconds.
  fading = std::max(0.f, fading - Time::Delta() * 2.8f);
  Get<CanvasGroup>()->SetAlpha(fading);
  Host().SetScale(0.6f + 0.4f * fading);
  if (fading <= 0) Host().SetActive(false);
}

// ---- tension

void HpView::UpdateView(int32_t currentHp, int32_t maxHp) {
  rate = maxHp > 0 ? static_cast<float>(currentHp) / static_cast<float>(maxHp) : 0;
  // HP above the maximum goes to the second gauge: 1200 of 1000 gives 0.2 here, while OnAnimate
  // holds the main gauge at 1.
  gaugeOverflow->SetFillAmount(std::max(rate - 1, 0.f));
  number->SetText(fmt::format("{}/{}", currentHp, maxHp));
  // The heart beats on a loss only; healing just moves the gauge.
  if (last > currentHp) beat = 1;
  last = currentHp;
  gauge->SetColor(Color::Hex(rate <= DangerBorder ? 0xff3b5c : 0xff6fb5));
  if (currentHp < 1) empty->Host().SetActive(true);
}
void HpView::PlayDamageAnimation() { beat = flash = 1; }

void HpView::StartAnimations() {
  isAnimating = true;
  for (auto& circle : circles) circle->Play();
}
void HpView::StopAnimations() {
  isAnimating = false;
  for (auto& circle : circles) circle->Stop();
}

void HpView::OnAnimate() {
  shown += (std::min(rate, 1.f) - shown) * (1 - std::exp(-Time::Delta() * 10));
  gauge->SetFillAmount(shown);
  beat = std::max(0.f, beat - Time::Delta() * 2.6f);
  heart->Host().SetScale(1 + 0.25f * beat);
  // Gauge and heart go on moving after StopAnimations; the damage flash and the pulsing stand
  // still.
  if (!isAnimating) return;
  flash = std::max(0.f, flash - Time::Delta() * 1.6f);
  float wave = std::sin(static_cast<float>(Time::ScaledSeconds()) * 7);
  // In danger the overlay swings between 0.14 and 0.58, and a fresh hit outshines it until its
  // flash has sunk below that.
  if (damage) damage->SetAlpha(std::max(flash, rate <= DangerBorder ? 0.36f + 0.22f * wave : 0));
  if (empty->Host().IsActiveSelf()) empty->SetAlpha(0.75f + 0.25f * wave);
}

// ---- the word

struct WordLook {
  const char* word;
  uint32_t top, bottom;
};
// Indexed by Evaluation, so the order must match.
static constexpr WordLook words[]{{"PERFECT", 0xffe680, 0xff8a2c}, {"GREAT", 0xffa4d2, 0xff2488}, {"GOOD", 0x9fe8ff, 0x1592f2},
  {"BAD", 0xb4b8f4, 0x5a60b8}, {"MISS", 0xb8b8cc, 0x565674}};

void EvaluationView::OnCreate() {
  for (auto& look : words) word->Foresee(look.word);
}

void EvaluationView::Play(Evaluation evaluation) {
  if (shown != evaluation) {
    auto& look = words[static_cast<size_t>(evaluation)];
    word->SetText(look.word);
    word->Get<GradientWord>()->Set(Color::Hex(look.top), Color::Hex(look.bottom), evaluation == Evaluation::Perfect);
    shown = evaluation;
  }
  // Set after shown has a value, because OnAnimate reads shown as soon as the age is below 1.
  age = 0;
  word->Host().SetActive(true);
}
void EvaluationView::OnAnimate() {
  if (age >= 1) return;
  age += Time::Delta();
  // A hit pops up, anything else sinks.
  float pop = std::exp(-age * 22);
  bool isHit = EvaluationExtension::IsConnected(*shown);
  word->Host().SetAnchoredPosition(Vec2{0, isHit ? 0 : 18 * pop - 8});
  word->Host().SetScale(isHit ? Vec3{1 + 0.42f * pop, 1 + 0.30f * pop, 1} : Vec3{0.94f, 0.94f, 1});
  // Fully opaque until 0.47 seconds, gone at 0.55.
  word->SetOpacity(std::clamp((0.55f - age) / 0.08f, 0.f, 1.f));
  if (age >= 0.55f) {
    age = 1;
    word->Host().SetActive(false);
  }
}

// ---- what it brought

void ScoreDeltaManager::OnCreate() {
  auto& base = scoreDeltaBase->Host();
  for (auto& delta : scoreDeltas) {
    // The base serves as a pattern: its copies take over its place and parent, and it is hidden
    // itself.
    auto copy = base.Clone(base.Parent());
    delta = {copy->Get<Text>(), Vec2(base.AnchoredPosition())};
    copy->SetActive(false);
  }
  base.SetActive(false);
}
void ScoreDeltaManager::Show(int32_t value, ScoreDeltaType type) {
  if (value <= 0) return;
  // The slots are used in a ring, so when gains come quickly the oldest one gives way even if it
  // is still visible.
  auto& delta = scoreDeltas[scoreDeltaIndex++ % ScoreDeltaNum];
  delta.age = 0;
  delta.text->SetText(fmt::format("+{}", value));
  delta.text->SetColor(Color::Hex(type == ScoreDeltaType::Normal ? 0xd9ecff : type == ScoreDeltaType::ScoreUp ? 0xffe14d : 0xff8fd0));
  delta.text->Host().SetActive(true);
  delta.text->Host().MoveLast();
}
// Each newer one lifts those before it a line higher, where they are smaller and paler.
void ScoreDeltaManager::OnAnimate() {
  constexpr float seconds = 0.6f, smaller = 0.72f, firstLine = 19;
  for (size_t i = 0; i < ScoreDeltaNum; i++) {
    auto& delta = scoreDeltas[i];
    if (delta.age >= seconds) continue;
    delta.age += Time::Delta();
    // Counts how many gains came after this one. With four slots and an index of 6, slot 1 is the
    // newest and gives 0, slot 0 gives 1.
    size_t newer = (scoreDeltaIndex + ScoreDeltaNum - 1 - i) % ScoreDeltaNum;
    float part = std::min(delta.age / seconds, 1.f), rise = 1 - (1 - part) * (1 - part), size = std::pow(smaller, (float)newer);
    // Sum of the shrinking line heights above the newest: one newer gain lifts by 19, two by 19 +
    // 13.68 = 32.68.
    float lifted = firstLine * (1 - size) / (1 - smaller);
    delta.text->Host().SetAnchoredPosition(delta.place + Vec2{0, 12 * (rise - 1) + lifted});
    delta.text->Host().SetScale(size);
    // Older lines are paler by the same factor as they are smaller, and each fades out in the last
    // fifth of its time.
    delta.text->SetOpacity(size * (part < 0.8f ? 1 : (1 - part) / 0.2f));
    if (part >= 1) delta.text->Host().SetActive(false);
  }
}

}

DEFINE_COMPONENT(GradientWord)
DEFINE_COMPONENT(LiveStage::Main::ScoreView)
DEFINE_COMPONENT(LiveStage::Main::ComboView)
DEFINE_COMPONENT(LiveStage::Main::HpView)
DEFINE_COMPONENT(LiveStage::Main::EvaluationView)
DEFINE_COMPONENT(LiveStage::Main::ScoreDeltaManager)
