/*
 * Moves one side of the battle: its line-up, fighting team, HP gauge, numbers and effects.
 * Initialize builds the BattleSide and notes the resting positions that later animations return
 * to. Each side plays its own turns in PlayTurnAsync and reaches over to its opponent for damage
 * and effects. The field hp holds the true value at once, while shown follows it in a tween, so
 * calculations start from hp and animations from shown. ToLastState can break in at any point and
 * puts everything where the battle ends.
 */
#include "Battler.h"
#include "StepAside.h"
#include "cards/CardImageModel.h"
#include "cards/CardSkillMasters.h"
#include "cards/Types.h"
#include "foundation/Sounds.h"
#include "foundation/text/RichTextExtension.h"
#include "engine/anim/Tween.h"
#include "foundation/text/Format.h"
#include "storage/resources/ResourceManager.h"
#include <numeric>

// ---- numbers and cut-ins

Task<> BattleNumber::PlayAsync(int64_t volume) {
  text->SetText(prefix + std::to_string(volume));
  auto& host = Host();
  host.SetActive(true);
  host.SetScale(0.4f);
  // The previous run ended with alpha 0, so without this the number would stay invisible from the
  // second time on.
  text->SetAlpha(1);
  co_await Tween::Scale(host, 1, 0.18f).SetEase(Ease::OutBack);
  co_await Delay(0.35f);
  co_await Tween::Alpha(*text, 0, 0.15f);
  // Callers that await this wait about 0.68 seconds, from the pop-up through the pause to the
  // fade.
  host.SetActive(false);
}

Task<> BattleSkillCutin::PlayAsync(int64_t surfaceCardId, bool isLeader, std::string_view name) {
  PlaySE(isLeader ? SE::BattleShowLeaderSkill : SE::BattleShowMemberSkill);
  idol->Show(CardMaster::GetByPK(surfaceCardId));
  label->SetText(isLeader ? "リーダースキル" : "スキル");
  skillName->SetText(name);
  Host().SetActive(true);
  co_await Delay(0.9f);
  Hide();
}

Task<> BattleEffects::PlayAsync(int64_t kind) {
  // The number of a skill type serves directly as the index. A kind without an effect returns at
  // once and costs no time.
  if (kind < 0 || kind >= std::ssize(kinds)) co_return;
  kinds[static_cast<size_t>(kind)]->Restart();
  co_await Delay(0.45f);
}

// ---- a side

void Battler::Initialize(const NetworkModel::BattleResult& battle, std::string_view name) {
  // Has to come first, since the steps below and the methods they call ask Side() for their data.
  side.emplace(battle, type);
  home = team->AnchoredPosition();
  // ShowTeam returns to these places before faces are moved aside. They are appended, so this
  // method is meant to run once.
  for (auto& figure : figures) places.push_back(figure->Host().AnchoredPosition());
  for (auto& text : unitNames) text->SetText(name);
  for (auto& mark : unitTypes) mark->SetType(static_cast<CardType>(Side().Unit->cardTypeId));
  hpFrame->SetActive(false);
  auto leading = Side().Unit->LeaderCardImageModel();
  leader->Show(leading ? CardMaster::GetByPK(leading->SurfaceCardId()) : nullptr);
  // Places follow the team's own number: the second member of team 2 gets (2 - 1) * 3 + 1 = 4. A
  // team left out as empty therefore leaves its row free, and places beyond the figures are
  // skipped.
  for (auto one : Side().Teams)
    for (size_t i = 0; i < one->cardList.size(); ++i)
      if (auto place = static_cast<size_t>(one->no - 1) * BattleSide::MemberInTeam + i; place < lineUpFigures.size())
        lineUpFigures[place]->Show(CardMaster::GetByPK(one->cardList[i].surfaceCardId));
  RaiseLineUp();
  ShowTeam(1);
}

// The last row stands at the same height, however many there are.
void Battler::RaiseLineUp() {
  constexpr float row = 92;
  // Nine figures make three rows; if the last team is number 2, one row is missing and the line-up
  // is placed 92 higher. More teams than rows give 0, not a negative height.
  auto missing = std::ssize(lineUpFigures) / BattleSide::MemberInTeam - Side().Teams.back()->no;
  lineUp->SetAnchoredPosition(Vec2{0, row * static_cast<float>(std::max<int64_t>(missing, 0))});
}

void Battler::ShowTeam(int64_t turnNum) {
  auto& fighting = Side().TeamAt(turnNum);
  teamNo->SetText(std::to_string(fighting.no));
  for (size_t i = 0; i < figures.size(); ++i) {
    auto card = i < fighting.cardList.size() ? CardMaster::GetByPK(fighting.cardList[i].surfaceCardId) : nullptr;
    // ShowFaces adds its moves to the present position, so without this reset they would pile up
    // with every change of team.
    figures[i]->Host().SetAnchoredPosition(places[i]);
    figures[i]->Show(card);
  }
  // The team must stand at home while the faces are measured, because their positions on the
  // screen decide how far they move.
  team->SetAnchoredPosition(home);
  ShowFaces({team.Get()});
}

// From the lower left corner of the screen, which stands elsewhere while it loads.
static Vec2 OnScreen(Object& figure, Vec2 corner) {
  auto& screen = figure.Root();
  // Subtracting the corner of the bounds makes the lower left of the screen 0, 0.
  return screen.ToLocal(figure.ToWorld(corner)) - Vec2{screen.Bounds().x, screen.Bounds().y};
}

void Battler::ShowFaces(std::initializer_list<Object*> groups) {
  std::vector<StandingIdol*> idols;
  // Inactive figures count as well, since the team is first arranged before TakePlaces makes it
  // active.
  for (auto group : groups) group->CollectBelow(idols, InactiveToo);
  // Figures without a shape have nothing to measure. They go before the lists are built, so that
  // idols, standing and moves share one index.
  std::erase_if(idols, [](auto idol) { return idol->Shape().Empty(); });
  if (idols.empty()) return;
  std::vector<StandingFigure> standing;
  for (auto idol : idols) {
    auto& figure = idol->Host();
    auto bounds = figure.Bounds();
    auto corner = OnScreen(figure, {bounds.x, bounds.y});
    standing.push_back({&idol->Shape(), corner, OnScreen(figure, {bounds.Right(), bounds.Top()}) - corner, idol->Faces()});
  }
  auto moves = StepAside(standing, idols[0]->Host().Root().Size());
  for (size_t i = 0; i < idols.size(); ++i) idols[i]->Host().SetAnchoredPosition(idols[i]->Host().AnchoredPosition() + moves[i]);
}

void Battler::TakePlaces() {
  leader->Host().SetActive(false);
  lineUp->SetActive(false);
  comboTitle->Host().SetActive(false);
  team->SetActive(true);
  hpFrame->SetActive(true);
  // ShowHp gives the gauge a fraction of the highest HP, not the HP itself.
  gauge->SetRange(0, 1);
  UpdateHp(Side().FirstHp);
}

// ---- combos

Task<> Battler::ShowCombosAsync() {
  for (auto& combo : *Side().Combos) {
    // Combo 12 of side 1 loads combo_0012_01.png.
    auto title = co_await ResourceManager::Instance().LoadTextureAsync(Format("combo_{0:D4}_{1:D2}.png", combo.comboId, type));
    PlaySE(SE::BattleShowCombo);
    comboTitle->SetTexture(title);
    comboTitle->Host().SetActive(true);
    Light(combo.positionList);
    co_await Delay(1.1f);
    comboTitle->Host().SetActive(false);
  }
  // An empty list gives back the normal colour to the whole line-up, and nobody hops.
  Light({});
}

// They hop, but only as high as their pictures reach below the screen.
void Battler::Light(const std::vector<int64_t>& positions) {
  for (size_t i = 0; i < lineUpFigures.size(); ++i) {
    auto& figure = lineUpFigures[i]->Host();
    // Positions count from 1, so position 4 means index 3.
    bool isMeant = std::ranges::count(positions, static_cast<int64_t>(i) + 1);
    figure.Get<RawImage>()->SetColor(isMeant || positions.empty() ? Color() : Color(0.42f, 0.36f, 0.56f));
    if (!isMeant) continue;
    Vec2 ground = figure.AnchoredPosition();
    // A lower edge 10 below the screen allows a hop of 10, one 40 below is held to 26, and one
    // inside the screen allows none. Any higher, the cut edge of the picture would come into view.
    float below = -OnScreen(figure, {0, figure.Bounds().y}).y;
    Tween::Sequence()
      .SetTarget(figure)
      .Append(Tween::Anchored(figure, ground + Vec2{0, std::clamp(below, 0.f, 26.f)}, 0.14f).SetEase(Ease::OutQuad))
      .Append(Tween::Anchored(figure, ground, 0.18f).SetEase(Ease::InQuad));
  }
}

// ---- HP

void Battler::UpdateHp(int64_t newHp, float seconds) {
  // The target is stored at once, so a second change during the animation still counts from the
  // right value.
  hp = Side().Capped(newHp);
  // Ends the running tween, or two of them would write to the gauge in turn. The new one starts
  // from what is shown, without a jump.
  Tween::KillAll(*gauge);
  Tween::Value(
    0, 1, seconds, [this, from = shown, to = static_cast<double>(hp)](float part) { ShowHp(from + (to - from) * part); }, gauge.Get());
}

// Reflected damage can be more than is left.
void Battler::ShowHp(double shownHp) {
  // Kept as it is, even below zero. Only text and gauge are limited: -20 reads as 0 on an empty
  // gauge.
  shown = shownHp;
  RichTextExtension::SetText(*hpText, static_cast<int64_t>(std::max(shownHp, 0.0)));
  // A highest HP of 0 gives an empty gauge instead of a division by zero.
  gauge->SetSilently(Side().MaxHp > 0 ? static_cast<float>(std::clamp(shownHp / static_cast<double>(Side().MaxHp), 0.0, 1.0)) : 0);
}

Task<> Battler::ChangeTeamAsync(int64_t turnNum) {
  Vec2 away = home - Vec2{Forward() * 700, 0};
  co_await Tween::Anchored(*team, away, 0.22f).SetEase(Ease::InCubic);
  ShowTeam(turnNum);
  // ShowTeam has put the team home to measure it. Nothing is awaited in between, so it is back
  // outside before it slides in.
  team->SetAnchoredPosition(away);
  co_await Tween::Anchored(*team, home, 0.3f).SetEase(Ease::OutBack);
}

void Battler::Feel(IdolFeeling feeling) {
  for (auto& figure : figures) figure->Feel(feeling);
}

void Battler::ToLastState() {
  TakePlaces();
  burst->SetActive(true);
  // Attack and damage tweens would otherwise go on moving the team after it has been set to its
  // place.
  Tween::KillAll(*team);
  team->SetAnchoredPosition(home);
  team->SetRotation(0.f);
  for (auto* number : {&damageNumber, &hpUpNumber, &hpDownNumber}) (*number)->Host().SetActive(false);
  skillCutin->Hide();
  // Also replaces the tween towards FirstHp that TakePlaces has just started.
  UpdateHp(Side().LastHp, 0);
  // Sets text and gauge right now, without waiting for the tween to run.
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
  effects->Cheer();
  // What the skills cost the side itself is paid before its cut-ins and its attack.
  for (auto volume : VolumesOf(turn, BattleSkillType::HpDown)) {
    UpdateHp(hp - volume);
    co_await hpDownNumber->PlayAsync(volume);
    co_await opponent->effects->PlayAsync(static_cast<int64_t>(BattleSkillType::HpDown));
  }
  if (!VolumesOf(turn, BattleSkillType::SkillDown).empty()) co_await effects->PlayAsync(BattleEffects::Weaker);
  for (auto& skill : turn.skillEffectList) {
    co_await UseSkillAsync(turn, skill);
    auto master = skill.Master();
    // Without a callback, as for the enemy, there is neither text nor reading time.
    if (!master || !onSkill) continue;
    onSkill(master->BattleSkill().Description);
    // Compares addresses, which works because the loop takes the skills by reference. The last
    // text stays up and is cleared by the scene after the turn.
    if (&skill == &turn.skillEffectList.back()) continue;      // heard during the attack
    co_await Delay(0.9f);
    onSkill("");
  }
  co_await AttackAsync(turn);
}

Task<> Battler::UseSkillAsync(const NetworkModel::Turn& turn, const NetworkModel::SkillEffect& skill) {
  auto master = skill.Master();
  // Team and position count from 1; MakePlayable has removed the positions that would miss the
  // list.
  auto& card = Side().Unit->teamList[turn.team - 1].cardList[skill.position - 1];
  co_await skillCutin->PlayAsync(
    card.surfaceCardId, skill.skillType == static_cast<int64_t>(SkillType::Leader), master ? master->BattleSkill().SkillName : "");
  if (master) co_await effects->PlayAsync(master->BattleSkill().Effect);
  for (auto& heal : turn.skillActivatedList) {
    // A heal is played with the skill that caused it: type, id and position must all match. Others
    // in the same turn wait for their own cut-in.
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
  // Not awaited: the blow lands while the team is still on its way back.
  Tween::Anchored(*team, home, 0.3f).SetEase(Ease::OutCubic);
  // Only number and effect are played here. The opponent's HP is set once, by the afterHp handed
  // over below.
  for (auto volume : VolumesOf(turn, BattleSkillType::HpUpOnDamage)) {
    PlaySE(SE::Up);
    Forget(opponent->effects->PlayAsync(static_cast<int64_t>(BattleSkillType::HpUpOnDamage)));
    Forget(opponent->hpUpNumber->PlayAsync(volume));
  }
  if (auto reflected = VolumesOf(turn, BattleSkillType::Reflect); !reflected.empty()) {
    // Several reflections become one blow: 30 and 20 take 50 from the attacker and show a single
    // number.
    auto sum = std::reduce(reflected.begin(), reflected.end());
    Forget(opponent->effects->PlayAsync(static_cast<int64_t>(BattleSkillType::Reflect)));
    Forget(DamageAsync(hp - sum, sum));
  }
  // The only damage that is awaited, so the turn lasts as long as the opponent's number.
  co_await opponent->DamageAsync(turn.afterHp, turn.totalDamage);
}

Task<> Battler::DamageAsync(int64_t afterHp, int64_t totalDamage) {
  PlaySE(SE::BattleDamage);
  UpdateHp(afterHp);
  // Whole-number division: with a highest HP of 1001 the limit is 500, so 499 shows the burst and
  // 500 does not.
  if (afterHp < Side().MaxHp / 2) burst->SetActive(true);
  // Tilts at once; the tween then springs back to upright while the number plays.
  team->SetRotation(Forward() * 5);
  Tween::Rotation(*team, {}, 0.4f).SetEase(Ease::OutElastic);
  co_await damageNumber->PlayAsync(totalDamage);
}

DEFINE_COMPONENT(BattleNumber)
DEFINE_COMPONENT(BattleSkillCutin)
DEFINE_COMPONENT(BattleEffects)
DEFINE_COMPONENT(Battler)
