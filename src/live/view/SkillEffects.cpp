/*
 * Keeps a row of badges for the acting skills, and lights the score or tension display while a
 * skill of theirs acts. Initialize clones a badge for each entry of looks that the options allow,
 * so the order of the table is the order of the row. From then on OnAnimate reads the state of
 * each skill, lets its badge draw it and places those that act; the activation event only adds a
 * pop.
 */
#include "SkillEffects.h"
#include "engine/anim/Tween.h"

using Display = LiveStageOption::Display;

struct SkillLook {
  LiveSkillType type;
  Display display;
  const char* icon;
  uint32_t color;
};
// All: whatever the player has switched off.
static constexpr SkillLook looks[]{{LiveSkillType::EvaluationExpand, Display::All, "check", 0x4c8ff0},
  {LiveSkillType::ScoreUp, Display::Score, "star", 0xff5c8f}, {LiveSkillType::TensionUp, Display::Tension, "heart", 0xff8a2c},
  {LiveSkillType::ComboBonusUp, Display::Score, "up", 0xe0a020}, {LiveSkillType::ComboContinue, Display::Combo, "clover", 0x2fb89a},
  {LiveSkillType::ScoreUpPerfect, Display::Score, "sparkle", 0xc06ff0}, {LiveSkillType::DamageGuard, Display::Tension, "shield", 0x4fb86a},
  {LiveSkillType::ScoreUpWithUnitBonus, Display::Score, "friend", 0xff6fb0},
  {LiveSkillType::ScoreUpWithLeaderBonus, Display::Score, "crown", 0xffb02c},
  {LiveSkillType::ScoreHarmony, Display::Score, "note", 0x5c9cff}, {LiveSkillType::ScoreFrenzy, Display::Score, "bolt", 0xe8404c}};

static const PropertyId fill("_Fill");

void SkillBadge::Initialize(LiveSkillType type) {
  auto found = std::ranges::find(looks, type, &SkillLook::type);
  icon->SetName(found->icon);
  ring->SetColor(Color::Hex(found->color));
  ring->SetMaterial(look = std::make_shared<Material>("Live/SkillRing"));
  look->SetFloat(fill, 1);
  count->Host().SetActive(type == LiveSkillType::ComboContinue);
}

bool SkillBadge::Update(const LiveStageSkillEffect& effect) {
  bool isActing = effect.IsActivating();
  if (!isActing) whole = 0;
  else if (effect.Type == LiveSkillType::ComboContinue) {
    // Charges left against their maximum; the lower bound of 1 keeps the division from zero.
    look->SetFloat(fill, static_cast<float>(effect.effect) / static_cast<float>(std::max(effect.maxNum, 1)));
    if (std::exchange(shownCount, effect.effect) != effect.effect) count->SetText(std::to_string(effect.effect));
  } else {
    // The longest remaining time seen in this run counts as the full ring: with 5 s seen and 2 s
    // left it is filled to 0.4. A longer time fills it again, and the reset above lets the next
    // run start anew.
    whole = std::max(whole, effect.remainingTime);
    look->SetFloat(fill, effect.remainingTime / whole);
  }
  Host().SetActive(isActing);
  return isActing;
}

void SkillBadge::Pop() {
  Host().SetScale(1.7f);
  Tween::KillAll(Host());
  Tween::Scale(Host(), 1, 0.3f).SetEase(Ease::OutBack);
}

void LiveStageSkillEffects::Initialize(Live::Play& play) {
  skills = &play.Skills;
  auto& option = play.Settings().Option;
  for (auto& look : looks) {
    if (look.display != Display::All && !option.ContainsDisplay(look.display)) continue;
    auto made = badge->Host().Clone(&Host())->Get<SkillBadge>();
    made->Initialize(look.type);
    badges.push_back({look.type, look.display, made});
  }
  // The template goes once its copies are made, so Initialize is meant for one call.
  badge->Host().Destroy();
  play.Skills.OnSkillActivated.Subscribe(*this, [this](auto& activated) {
    auto shown = std::ranges::find(badges, activated.Type, &Shown::type);
    if (shown != badges.end()) shown->badge->Pop();
  });
}

void LiveStageSkillEffects::OnAnimate() {
  if (!skills) return;
  bool isScore = false, isTension = false;
  // Share of the gap that closes in this frame, whatever the frame rate: at 1/60 s about 0.21, so
  // a gap of 40 shrinks to about 32.
  float place = 0, step = 1 - std::exp(-Time::Delta() * 14);
  for (auto& shown : badges) {
    if (!shown.badge->Update(skills->State(shown.type))) {
      // Below zero means not in the row: on its return the badge appears right at its place
      // instead of sliding there.
      shown.place = -1;
      continue;
    }
    isScore |= shown.display == Display::Score;
    isTension |= shown.display == Display::Tension;
    // The row closes up when one of them ends.
    shown.place = shown.place < 0 ? place : shown.place + (place - shown.place) * step;
    shown.badge->Host().SetAnchoredPosition(Vec2{shown.place, 0});
    place += spacing;
  }
  scoreLight->SetActive(isScore);
  tensionLight->SetActive(isTension);
}

DEFINE_COMPONENT(SkillBadge)
DEFINE_COMPONENT(LiveStageSkillEffects)
