/*
 * Turns the skills of a unit's cards into timed effects, kept in one slot per skill type.
 * Initialize must run before ActivateSkill, which lets a card's skills settle their values and
 * hands them to Activate; two cards with the same type therefore write to the same slot. Queries
 * read the remaining time stored in the slot, not the clock, so a timed effect ends only when
 * UpdateStatus is called.
 */
#include "SkillManager.h"
#include "LiveArtistMaster.h"

LiveMemberSkillEffectModel::LiveMemberSkillEffectModel(int32_t cardId, const LiveSkillMemberMaster& skill, Unit unit)
  : Type(skill.SkillType()), Time(skill.Time), params(skill.Params) {
  Effect = Param(0);
  if (Type == LiveSkillType::ScoreUpWithUnitBonus) {
    auto artist = LiveArtistMaster::GetByPK(Param(2));
    // Each character of the artist must be on some card of the unit; order and extra cards don't
    // matter.
    HasUnitBonus = artist && std::ranges::all_of(artist->CharacterIds(), [&](int32_t id) {
      return std::ranges::any_of(unit, [=](auto* card) { return card && card->CharacterId == id; });
    });
  }
  if (Type == LiveSkillType::ScoreUpWithLeaderBonus) {
    auto place = std::ranges::find_if(unit, [=](auto* card) { return card && card->CardId == cardId; });
    // Places count from 0 in groups of three, so places 0, 3 and 6 earn the bonus and place 4 does
    // not.
    HasLeaderBonus = place != unit.end() && (place - unit.begin()) % 3 == 0;
  }
  if (HasUnitBonus || HasLeaderBonus) Effect += Param(1);
}

void LiveMemberSkillEffectModel::UpdateEffect(LiveStage::HpModel& hpModel) {
  if (Type != LiveSkillType::ScoreFrenzy) return;
  bool isPaid = hpModel.CurrentHp() >= Param(0);
  // With Param(0) at 300, an HP of 300 gives Param(1) and 299 gives Param(2). HP is compared
  // before Damage runs, so the payment can't change the effect it pays for.
  Effect = Param(isPaid ? 1 : 2);
  if (isPaid) hpModel.Damage(-Param(3), true);
}

SkillManager::SkillManager(const LiveStage::Clock& clock, LiveStage::HpModel& hpModel) : clock(clock), hpModel(hpModel) {
  for (size_t type = 0; type < effects.size(); ++type) effects[type].Type = static_cast<LiveSkillType>(type);
}

void SkillManager::Initialize(LiveMemberSkillEffectModel::Unit unit) {
  skills.clear();
  for (auto* card : unit) {
    if (!card || !SkillsOf(*card).empty()) continue;
    auto row = card->LiveSkillMemberMaster();
    std::vector<LiveMemberSkillEffectModel> acting;
    auto add = [&](const LiveSkillMemberMaster& skill) {
      auto type = skill.SkillType();
      // The type becomes an index into effects, so it must lie below Max. Multiple is only a
      // wrapper: its parts are added one by one below.
      if (type > LiveSkillType::None && type < LiveSkillType::Max && type != LiveSkillType::Multiple)
        acting.emplace_back(card->CardId, skill, unit);
    };
    if (row) {
      add(*row);
      for (auto* part : row->MultipleSkillMasterList()) add(*part);
    }
    skills.emplace_back(card, std::move(acting));
  }
}

std::span<const LiveMemberSkillEffectModel> SkillManager::SkillsOf(const CardMaster& card) const {
  for (auto& [owner, acting] : skills)
    if (owner == &card) return acting;
  return {};
}

void SkillManager::ActivateSkill(const CardMaster& card) {
  for (auto& [owner, acting] : skills)
    if (owner == &card)
      for (auto& skill : acting) {
        skill.UpdateEffect(hpModel);
        Activate(skill.Type, skill.Effect, skill.Time);
      }
  OnCardActivated.Publish(&card);
}

void SkillManager::Activate(LiveSkillType type, int32_t effectValue, float effectTime) {
  auto& state = effects[static_cast<size_t>(type)];
  state.effect = state.maxNum = effectValue;
  // The value is replaced but the end can only move back: at time 10 with an end at 14, a new
  // effect of 3 seconds still ends at 14.
  state.finishTime = std::max(state.finishTime, clock.Time + effectTime);       // never shorter than it was
  state.remainingTime = state.finishTime - clock.Time;
  if (type == LiveSkillType::TensionUp && !hpModel.IsZero()) hpModel.AddHp(effectValue);
  OnSkillActivated.Publish({type, effectValue});
}

void SkillManager::UpdateStatus() {
  for (auto& state : effects) {
    if (state.isPausing || state.remainingTime <= 0) continue;
    state.remainingTime = state.finishTime - clock.Time;
    // Clearing the end keeps an old one from stretching a later effect if the clock starts over.
    if (state.remainingTime <= 0) state.finishTime = 0;
  }
}

ScoreDeltaType SkillManager::GetScoreDeltaType(Evaluation evaluation) const {
  using enum LiveSkillType;
  if (evaluation == Evaluation::Perfect && IsActivating(ScoreUpPerfect)) return ScoreDeltaType::ScoreUpPerfect;
  for (auto type : {ScoreUp, ComboBonusUp, ScoreUpWithUnitBonus, ScoreUpWithLeaderBonus, ScoreHarmony, ScoreFrenzy})
    if (IsActivating(type)) return ScoreDeltaType::ScoreUp;
  return ScoreDeltaType::Normal;
}

void SkillManager::PauseSkillEffect() {
  for (auto& state : effects) state.isPausing = true;
}
void SkillManager::ResumeSkillEffect(float startOffset) {
  for (auto& state : effects) {
    state.isPausing = false;
    // While paused, UpdateStatus leaves remainingTime alone, and here it is set against the new
    // clock: 3 seconds left and an offset of 2 end at 5.
    state.finishTime = state.remainingTime > 0 ? state.remainingTime + startOffset : 0;
  }
}
