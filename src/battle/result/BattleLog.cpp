/*
 * Puts a finished battle into words, once for the popup and once for the clipboard. Bonuses,
 * combos and turns each yield a section with both texts, built from the units, their effects and
 * the card and skill masters. The popup fills one menu per section, hides those without words, and
 * joins the copies behind the status text into one plain string.
 */
#include "BattleLog.h"
#include "cards/CardMaster.h"
#include "cards/CardSkillMasters.h"
#include "cards/ProfilePotential.h"
#include "cards/Types.h"
#include "engine/Program.h"
#include "foundation/SequenceExtension.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "units/ComboMaster.h"

using namespace NetworkModel;

namespace BattleLog {

using MessageManager::GetMessage;

// An unknown card gives an empty name, so the rest of its line can still be written.
static std::string NameOf(int64_t cardId) {
  auto card = CardMaster::GetByPK(cardId);
  return card ? card->CardName : "";
}

// Flattens the teams in order, which is what the positions in BonusOf count through. The pointers
// lead into the unit, so it must outlive the result.
static std::vector<const BattleCardNetworkModel*> CardsOf(const UnitNetworkModel& unit) {
  std::vector<const BattleCardNetworkModel*> cards;
  for (auto& team : unit.teamList)
    for (auto& card : team.cardList) cards.push_back(&card);
  return cards;
}

std::string CopyOfStatus(const BattleResult& battle) {
  return GetMessage(MessageID::BattleLogClipboardTextStatus, battle.playerUnit->baseHp, battle.playerUnit->baseAtk,
    battle.enemyUnit->baseHp, battle.enemyUnit->baseAtk);
}

// ---- what made them stronger

struct SideOfLog {
  std::string words, rows;
  int64_t hp, atk;                              // with its type bonuses
};

// Collects one side's type bonuses as lines for the popup and rows for the clipboard, along with
// HP and ATK after those bonuses.
static SideOfLog BonusOf(const BattleResult& battle, int64_t side) {
  BattleSide one(battle, side);
  SideOfLog log{.hp = one.Unit->GetBonusAffectedHp(*one.TypeEffects), .atk = one.Unit->GetBonusAffectedAtk(*one.TypeEffects)};
  auto cards = CardsOf(*one.Unit);
  for (auto& bonus : *one.TypeEffects)
    for (auto& effect : bonus.effectList) {
      // Positions count from 1 across the whole unit: with teams of five, 7 is the second card of
      // the second team. Anything outside the list is skipped, as it would be read out of bounds
      // below.
      if (effect.position < 1 || effect.position > std::ssize(cards)) continue;
      auto name = NameOf(cards[effect.position - 1]->cardId);
      auto description = GetMessage(
        effect.hp < 1 ? MessageID::BattleLogBonusAdvantage : MessageID::BattleLogBonusMatchType, effect.rate, effect.hp, effect.atk);
      log.words += "「" + name + "」" + description + "\n";
      log.rows += GetMessage(MessageID::BattleLogClipboardTextBonusRow, name, description);
    }
  return log;
}

Section Bonuses(const BattleResult& battle) {
  auto own = BonusOf(battle, BattleSide::Player), enemy = BonusOf(battle, BattleSide::Enemy);
  // An empty section hides the menu and adds nothing to the clipboard. If just one side has
  // bonuses, both are still shown with their totals.
  if (own.words.empty() && enemy.words.empty()) return {};
  auto total = [](std::string_view who, const SideOfLog& log) {
    return fmt::format("{} HP {} ATK {}\n{}", who, log.hp, log.atk, log.words);
  };
  return {total("自分", own) + total("相手", enemy),
    GetMessage(MessageID::BattleLogClipboardTextBonus, own.hp, own.atk, own.rows, enemy.hp, enemy.atk, enemy.rows)};
}

static std::string CombosOf(const BattleResult& battle, int64_t side) {
  BattleSide one(battle, side);
  if (one.Combos->empty()) return {};
  // The sums start from the values with type bonuses, and each combo adds to them. From 1000 HP,
  // combos of 50 and 30 make the heading say 1080, which is why it is put together after the loop.
  auto hp = one.Unit->GetBonusAffectedHp(*one.TypeEffects), atk = one.Unit->GetBonusAffectedAtk(*one.TypeEffects);
  std::vector<std::string> lines;
  for (auto& combo : *one.Combos) {
    hp += combo.effectHp;
    atk += combo.effectAtk;
    auto master = ComboMaster::GetByPK(combo.comboId);
    // Effect 1 is worded as HP and 2 as ATK. Any other value, and a combo without master data,
    // gets the wording with both.
    auto id = master && master->Effect == 1 ? MessageID::BattleLogComboHp
      : master && master->Effect == 2       ? MessageID::BattleLogComboAtk
                                            : MessageID::BattleLogComboHpAtk;
    lines.push_back(
      GetMessage(id, master ? master->ComboName : "", combo.effectHpRate, combo.effectHp, combo.effectAtkRate, combo.effectAtk));
  }
  return fmt::format("HP {} ATK {}\n{}", hp, atk, SequenceExtension::Join(lines, "\n"));
}

Section Combos(const BattleResult& battle) {
  auto own = CombosOf(battle, BattleSide::Player), enemy = CombosOf(battle, BattleSide::Enemy);
  if (own.empty() && enemy.empty()) return {};
  std::vector<std::string> sides;
  // The popup leaves out a side without combos, while the copied message is given both sides, even
  // an empty one.
  if (!own.empty()) sides.push_back("自分 " + own);
  if (!enemy.empty()) sides.push_back("相手 " + enemy);
  return {SequenceExtension::Join(sides, "\n"), GetMessage(MessageID::BattleLogClipboardTextCombo, own, enemy)};
}

// ---- the turns

static std::string WordsOf(const SkillActivated& skill) {
  auto master = skill.Master();
  if (!master) return {};
  auto values = master->BattleSkill();
  auto say = [&](MessageID id) { return GetMessage(id, values.SkillName, skill.effectVolume); };
  // The effect is a plain number in the master data. Types not listed here have no sentence and
  // give an empty text.
  switch (static_cast<BattleSkillType>(values.Effect)) {
    case BattleSkillType::AtkDown: return say(MessageID::BattleLogTurnDescriptionSkillTriggerAtkDown);
    case BattleSkillType::HpDown: return say(MessageID::BattleLogTurnDescriptionSkillTriggerHpDown);
    case BattleSkillType::HpUpOnDamage: return say(MessageID::BattleLogTurnDescriptionSkillTriggerHpUp);
    case BattleSkillType::Reflect: return say(MessageID::BattleLogTurnDescriptionSkillTriggerReflect);
    case BattleSkillType::SkillDown: return say(MessageID::BattleLogTurnDescriptionSkillTriggerSkillDown);
    case BattleSkillType::NoDamage: return say(MessageID::BattleLogTurnDescriptionSkillTriggerNoDamage);
    default: return {};
  }
}

static std::string WordsOf(const SkillEffect& skill, const TeamNetworkModel& team) {
  auto master = skill.Master();
  // A skill without master data falls back to default values, so the line is still made.
  auto values = master ? master->BattleSkill() : IBattleSkillMaster::Values{};
  // Here the position counts from 1 within this one team, not across the unit as in BonusOf. It
  // must lie between 1 and the team's size.
  return GetMessage(skill.skillType == static_cast<int64_t>(SkillType::Leader) ? MessageID::BattleLogTurnDescriptionLeaderSkillActivate
                                                                               : MessageID::BattleLogTurnDescriptionMemberSkillActivate,
    NameOf(team.cardList[skill.position - 1].cardId), values.SkillName, values.Description);
}

// Skills that work from the start, those that are used now, the damage, what that sets off, and what is left.
static std::string WordsOf(const Turn& turn, const UnitNetworkModel& unit) {
  auto words = GetMessage(MessageID::BattleLogClipboardTextTurnRow, turn.turnNum);
  // A label is written only when there are lines to stand under it.
  auto add = [&](MessageID label, const std::vector<std::string>& lines) {
    if (!lines.empty())
      words += GetMessage(MessageID::BattleLogClipboardTextTurnItem, GetMessage(label), SequenceExtension::Join(lines, "\n"));
  };
  // Takes the test as a pointer to a member function, so the same list can be gone through twice:
  // for skills from the start of the turn, and for those set off by damage.
  auto addTriggered = [&](bool (SkillActivated::*isMeant)() const) {
    std::vector<std::string> lines;
    for (auto& skill : turn.skillActivatedList)
      if ((skill.*isMeant)()) lines.push_back(WordsOf(skill));
    add(MessageID::BattleLogTurnLabelSkillTrigger, lines);
  };
  addTriggered(&SkillActivated::IsTurnStartSkill);
  std::vector<std::string> used;
  // The team number also counts from 1, and the unit must be the attacker's, as Turns passes it.
  for (auto& skill : turn.skillEffectList) used.push_back(WordsOf(skill, unit.teamList[turn.team - 1]));
  add(MessageID::BattleLogTurnLabelSkillActivate, used);
  // A turn without damage gets no damage line, but the remaining HP is still told at the end.
  if (turn.totalDamage > 0) words += GetMessage(MessageID::BattleLogClipboardTextTurnDamage, turn.totalDamage);
  addTriggered(&SkillActivated::IsOnDamageSkill);
  return words + GetMessage(MessageID::BattleLogClipboardTextTurnRemainingHp, turn.afterHp);
}

Section Turns(const BattleResult& battle) {
  std::string words, copy;
  for (auto& turn : battle.turn) {
    // The attacker decides both the heading and the unit in which the names of the skills' cards
    // are looked up.
    bool isOwn = turn.attacker == BattleSide::Player;
    auto one = WordsOf(turn, isOwn ? *battle.playerUnit : *battle.enemyUnit);
    // The coloured heading goes into the popup's words alone; the copy takes the bare text of the
    // turn. The line break is put between turns, not before the first.
    words += (words.empty() ? "" : "\n") +
      std::string(isOwn ? "<color=#D9480F>▶ 自分の攻撃</color> " : "<color=#4A5BC8>◀ 相手の攻撃</color> ") + one;
    copy += one;
  }
  return {words, GetMessage(MessageID::BattleLogClipboardTextTurn, copy)};
}

}

// ---- the popup

void BattleLogCard::SetData(const BattleCardNetworkModel& card, const UnitNetworkModel& unit) {
  // Done before the card is looked up, so an unknown card still takes its place in the row, with a
  // cleared icon.
  Host().SetActive(true);
  auto master = CardMaster::GetByPK(card.cardId);
  if (!master) return icon->Clear();
  ovo::Idol::PotentialModel potential(master, FindPotential(unit.userCardPotential, *master));
  icon->SetData(master, potential, card.surfaceCardId);
  cardNameText->SetText(master->CardName);
  hpText->SetText(std::to_string(card.baseHp));
  atkText->SetText(std::to_string(card.baseAtk));
}

void BattleLogStatus::Initialize(const UnitNetworkModel& unit) {
  unitHpText->SetText(fmt::format("{}/{}", unit.baseHp, unit.maxHp));
  unitAtkText->SetText(std::to_string(unit.baseAtk));
  // Each card gets a clone of the template under the same parent, in the order of the teams.
  for (auto card : BattleLog::CardsOf(unit)) cardBase->Host().Clone(cardBase->Host().Parent())->Get<BattleLogCard>()->SetData(*card, unit);
}

Task<> BattleLogPopup::OpenAsync(std::shared_ptr<const BattleResult> battle) {
  // The coroutine holds its own share of the battle, so it is still alive when the popup has been
  // created.
  auto popup = co_await PopupCreator::CreatePopupAsync<BattleLogPopup>();
  popup->Initialize(*battle);
  co_await popup->ShowAsync();
}

void BattleLogPopup::Initialize(const BattleResult& battle) {
  statuses[0]->Initialize(*battle.playerUnit);
  statuses[1]->Initialize(*battle.enemyUnit);
  // The status has no menu of its own but always opens the copied text.
  std::vector copies{BattleLog::CopyOfStatus(battle)};
  // The order must match that of the menus and texts in the layout, since the loop pairs them by
  // index.
  BattleLog::Section sections[]{BattleLog::Bonuses(battle), BattleLog::Combos(battle), BattleLog::Turns(battle)};
  for (size_t i = 0; i < std::size(sections); ++i) {
    menus[i]->SetActive(!sections[i].Words.empty());
    texts[i]->SetText(sections[i].Words);
    // Words decide whether the menu is seen, Copy whether the section is taken along; the two are
    // tested separately.
    if (!sections[i].Copy.empty()) copies.push_back(sections[i].Copy);
  }
  // Markup is removed once, after joining, so names or messages that carry tags come out plain as
  // well.
  clipboardText = StringExtension::ToNonRichText(SequenceExtension::Join(copies, "\n\n"));
  // The tap comes long after this method has ended, so the text is read from a member and not from
  // a local.
  copyToClipboardButton->Clicked().Subscribe(*this, [this] {
    Program::Current()->GetWindow().SetClipboard(clipboardText);
    Forget(DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::CopyCompleted)));
  });
}

DEFINE_COMPONENT(BattleLogCard)
DEFINE_COMPONENT(BattleLogStatus)
DEFINE_COMPONENT(BattleLogPopup)
