#include "Battler.h"
#include "cards/CardMaster.h"
#include "cards/CardSkillMasters.h"
#include "cards/Types.h"
#include "foundation/Sounds.h"
#include "foundation/text/RichTextExtension.h"
#include "engine/anim/Tween.h"
#include <numeric>

// ---- numbers and cut-ins

Task<> BattleNumber::PlayAsync(int64_t volume) {
  text->SetText(prefix + std::to_string(volume));
  auto& host = Host();
  host.SetActive(true);
  host.SetScale(0.4f);
  text->SetAlpha(1);
  co_await Tween::Scale(host, 1, 0.18f).SetEase(Ease::OutBack);
  co_await Delay(0.35f);
  co_await Tween::Alpha(*text, 0, 0.15f);
  host.SetActive(false);
}

Task<> BattleSkillCutin::PlayAsync(int64_t surfaceCardId, bool isLeader, std::string_view name) {
  PlaySE(isLeader ? SE::BattleShowLeaderSkill : SE::BattleShowMemberSkill);
  idol->Show(CardMaster::GetByPK(surfaceCardId));
  label->SetText(isLeader ? "リーダースキル" : "スキル");
  skillName->SetText(name);
  Host().SetActive(true);
  co_await Delay(1.1f);
  Hide();
}

// ---- a side

void Battler::Initialize(const NetworkModel::BattleResult& battle, std::string_view name) {
  side.emplace(battle, type);
  home = team->AnchoredPosition();
  unitName->SetText(name);
  unitType->SetType(static_cast<CardType>(Side().Unit->cardTypeId));
  hpFrame->SetActive(false);
  ShowTeam(1);
}

void Battler::ShowTeam(int64_t turnNum) {
  auto& fighting = Side().TeamAt(turnNum);
  teamNo->SetText(std::to_string(fighting.no));
  for (size_t i = 0; i < figures.size(); ++i) {
    auto card = i < fighting.cardList.size() ? CardMaster::GetByPK(fighting.cardList[i].surfaceCardId) : nullptr;
    figures[i]->Show(card);
  }
}

void Battler::ShowHpBar() {
  hpFrame->SetActive(true);
  gauge->SetRange(0, 1);
  UpdateHp(Side().FirstHp);
}

void Battler::UpdateHp(int64_t newHp, float seconds) {
  hp = Side().Capped(newHp);
  Tween::KillAll(*gauge);
  Tween::Value(
    0, 1, seconds, [this, from = shown, to = static_cast<double>(hp)](float part) { ShowHp(from + (to - from) * part); }, gauge.Get());
}

// Reflected damage can be more than is left.
void Battler::ShowHp(double shownHp) {
  shown = shownHp;
  RichTextExtension::SetText(*hpText, static_cast<int64_t>(std::max(shownHp, 0.0)));
  gauge->SetSilently(Side().MaxHp > 0 ? static_cast<float>(std::clamp(shownHp / static_cast<double>(Side().MaxHp), 0.0, 1.0)) : 0);
}

Task<> Battler::ChangeTeamAsync(int64_t turnNum) {
  Vec2 away = home - Vec2{Forward() * 700, 0};
  co_await Tween::Anchored(*team, away, 0.22f).SetEase(Ease::InCubic);
  ShowTeam(turnNum);
  co_await Tween::Anchored(*team, home, 0.3f).SetEase(Ease::OutBack);
}

void Battler::ToLastState() {
  Tween::KillAll(*team);
  team->SetAnchoredPosition(home);
  team->SetRotation(0.f);
  for (auto* number : {&damageNumber, &hpUpNumber, &hpDownNumber}) (*number)->Host().SetActive(false);
  skillCutin->Hide();
  hpFrame->SetActive(true);
  gauge->SetRange(0, 1);
  UpdateHp(Side().LastHp, 0);
  ShowHp(static_cast<double>(hp));
}

// ---- a turn

Battler::Volume Battler::VolumesOf(const NetworkModel::Turn& turn, BattleSkillType type) {
  Volume volumes;
  for (auto& skill : turn.skillActivatedList)
    if (skill.effect == static_cast<int64_t>(type)) volumes.push_back(skill.effectVolume);
  return volumes;
}

Task<> Battler::PlayTurnAsync(const NetworkModel::Turn& turn, std::function<void(std::string_view)> onSkill) {
  for (auto volume : VolumesOf(turn, BattleSkillType::HpDown)) {
    UpdateHp(hp - volume);
    co_await hpDownNumber->PlayAsync(volume);
  }
  for (auto& skill : turn.skillEffectList) {
    co_await UseSkillAsync(turn, skill);
    if (auto master = skill.Master(); master && onSkill) onSkill(master->BattleSkill().Description);
  }
  co_await AttackAsync(turn);
}

Task<> Battler::UseSkillAsync(const NetworkModel::Turn& turn, const NetworkModel::SkillEffect& skill) {
  auto master = skill.Master();
  auto& card = Side().Unit->teamList[turn.team - 1].cardList[skill.position - 1];
  co_await skillCutin->PlayAsync(
    card.surfaceCardId, skill.skillType == static_cast<int64_t>(SkillType::Leader), master ? master->BattleSkill().SkillName : "");
  for (auto& heal : turn.skillActivatedList) {
    if (heal.effect != static_cast<int64_t>(BattleSkillType::HpUp) || heal.skillType != skill.skillType || heal.skillId != skill.skillId ||
      heal.position != skill.position)
      continue;
    PlaySE(SE::Up);
    UpdateHp(hp + heal.effectVolume);
    co_await hpUpNumber->PlayAsync(heal.effectVolume);
  }
}

Task<> Battler::AttackAsync(const NetworkModel::Turn& turn) {
  PlaySE(SE::BattleAttack);
  co_await Tween::Anchored(*team, home - Vec2{Forward() * 40, 0}, 0.14f).SetEase(Ease::OutCubic);
  co_await Tween::Anchored(*team, home + Vec2{Forward() * 150, 10}, 0.12f).SetEase(Ease::InCubic);
  Tween::Anchored(*team, home, 0.3f).SetEase(Ease::OutCubic);
  for (auto volume : VolumesOf(turn, BattleSkillType::HpUpOnDamage)) {
    PlaySE(SE::Up);
    Forget(opponent->hpUpNumber->PlayAsync(volume));
  }
  auto reflected = VolumesOf(turn, BattleSkillType::Reflect);
  if (!reflected.empty()) {
    auto sum = std::reduce(reflected.begin(), reflected.end());
    Forget(DamageAsync(hp - sum, sum));
  }
  co_await opponent->DamageAsync(turn.afterHp, turn.totalDamage);
}

Task<> Battler::DamageAsync(int64_t afterHp, int64_t totalDamage) {
  PlaySE(SE::BattleDamage);
  UpdateHp(afterHp);
  team->SetRotation(Forward() * 5);
  Tween::Rotation(*team, {}, 0.4f).SetEase(Ease::OutElastic);
  co_await damageNumber->PlayAsync(totalDamage);
}

DEFINE_COMPONENT(BattleNumber)
DEFINE_COMPONENT(BattleSkillCutin)
DEFINE_COMPONENT(Battler)
