/*
 * Turns the figures of a medley unit into ranks on screen and builds a unit automatically. The
 * popup yields the team that chooses first. The selector model gives a card one worth per team,
 * and the auto edit model sorts the owned cards once by each of them. AutoEdit then deals from
 * these three lists, evens out empty teams and returns one flat list of places, in the order
 * attack, tension, skills.
 */
#include "MedleyTeams.h"
#include "MedleyMasters.h"
#include "live/stage/LiveStageAttackCalculator.h"
#include "live/view/ChartLook.h"
#include "units/edit/UnitCardUtilities.h"

// ---- what they are worth

void MedleyTeamStatus::Show(MedleyTeamType team, int64_t value, std::optional<int64_t> before) {
  number->Show(value, before);
  // One rank number is read as ScoreRank for the letter and as AchieveRank for the colour, so the
  // two enumerations must keep matching values.
  auto rank = MedleyTeamRankMaster::RankOf(static_cast<int32_t>(team), value);
  rankLetter->SetText(NameOf(static_cast<ScoreRank>(rank)));
  rankPlate->SetColor(ChartLook::ColorOf(static_cast<AchieveRank>(rank)));
}

void MedleyUnitStatusPanel::SetData(const Values& values, const std::optional<Values>& before) {
  for (size_t i = 0; i < std::min(teams.size(), values.size()); ++i)
    teams[i]->Show(static_cast<MedleyTeamType>(i), values[i], before ? std::optional((*before)[i]) : std::nullopt);
}

void MedleyUnitAutoEditPopup::initialize() {
  using enum MedleyAutoEditType;
  // The buttons sit in the popup's fields, hence the pointers: the loop goes over the fields
  // themselves and copies no reference.
  for (auto [button, type] : {std::pair{&atkWeightButton, Atk}, {&tensionWeightButton, Tension}, {&skillWeightButton, Skill}})
    (*button)->Clicked().Subscribe(*this, [this, type] { setResultValue(type); });
}

DEFINE_COMPONENT(MedleyTeamStatus)
DEFINE_COMPONENT(MedleyUnitStatusPanel)
DEFINE_COMPONENT(MedleyUnitAutoEditPopup)

namespace ovo::Event::Medley {

// ---- the worth of a card

MedleyUnitAutoEditSelectorModel::MedleyUnitAutoEditSelectorModel(MusicType medleyType)
  : LiveCardType(LiveStageAttackCalculator::TargetOf(medleyType)) {}

int64_t MedleyUnitAutoEditSelectorModel::AtkSelector(const Card::UserCard& card) const {
  // The rate becomes whole percent before it is multiplied, and further decimals are dropped: a
  // rate of 1.5 and an attack of 2000 give 150 * 2000 = 300000. The result serves for comparing
  // cards and is no attack value to show.
  return static_cast<int32_t>(card.CardTypeModel().GetMatchTypeRate(LiveCardType) * 100) * card.GetAtk();
}

static int32_t Param(const LiveSkillMemberMaster& skill, size_t place) { return place < skill.Params.size() ? skill.Params[place] : 0; }
// Weighs an effect by how long it lasts. With a time of 5, an effect of 30 and a coefficient of
// 17500 this is 5 * 30 * 17500 / 100 = 26250.
static int32_t InTime(const LiveSkillMemberMaster& skill, int32_t effect, int32_t coefficient) {
  return static_cast<int32_t>(skill.Time * static_cast<float>(effect) * static_cast<float>(coefficient) / 100);
}

static int32_t WorthOf(const LiveSkillMemberMaster& skill, bool isPart = false) {
  using enum LiveSkillType;
  using Is = MedleyUnitAutoEditSelectorModel;
  switch (skill.SkillType()) {
    case ScoreUp:
    case ScoreUpPerfect:
    case ScoreUpWithUnitBonus:
    case ScoreUpWithLeaderBonus:
    case ScoreHarmony: return InTime(skill, Param(skill, 0), Is::ScoreUpSkillCoefficient);
    case TensionUp: return Param(skill, 0) * Is::TensionUpSkillCoefficient;
    case ComboBonusUp: return InTime(skill, Param(skill, 0), Is::ComboBonusUpSkillCoefficient);
    // What the skill costs in tension is taken off at the rate at which TensionUp would earn it,
    // so the worth can fall below zero.
    case ScoreFrenzy: return InTime(skill, Param(skill, 1), Is::ScoreUpSkillCoefficient) - Param(skill, 3) * Is::TensionUpSkillCoefficient;
    case Multiple: {
      int32_t sum = 0;
      // Here the parameters are ids of other skills. A part that is itself a Multiple adds 0, and
      // ids without a master are passed over.
      if (!isPart)                               // one made of others that are made of others would have no end
        for (auto id : skill.Params)
          if (auto part = LiveSkillMemberMaster::GetByPK(id)) sum += WorthOf(*part, true);
      return sum;
    }
    default: return 0;
  }
}

int32_t MedleyUnitAutoEditSelectorModel::SkillSelector(const Card::UserCard& card) const {
  auto skill = card.CardMaster() ? card.CardMaster()->LiveSkillMemberMaster() : nullptr;
  return skill ? WorthOf(*skill) : 0;
}

// ---- the teams

MedleyUnitAutoEditModel::MedleyUnitAutoEditModel(MedleyUnitAutoEditSelectorModel selectorModel, const UnitCards& owned)
  : selectorModel(selectorModel),
    sorted{UnitCardUtilities::StrongestFirst(owned, [=](auto& card) { return selectorModel.AtkSelector(card); }),
      UnitCardUtilities::StrongestFirst(owned, [=](auto& card) { return selectorModel.HpSelector(card); }),
      UnitCardUtilities::StrongestFirst(owned, [=](auto& card) { return selectorModel.SkillSelector(card); })} {}

// Nobody stays without a team while another one has several.
static void Share(UnitCards& first, UnitCards& second, UnitCards& third) {
  auto move = [](UnitCards& from, UnitCards& to) {
    to.push_back(from.back());
    from.pop_back();
  };
  // Runs after dealing, with the teams in order of choice. With 12, 0 and 0 cards the third gets
  // one, then the second, which leaves 10, 1 and 1. With 12, 1 and 0 the second gives its only
  // card away and is refilled from the first. The first must have more than 2 to serve the third,
  // so that one is left for the second as well.
  if (third.empty() && !second.empty()) move(second, third);
  else if (third.empty() && first.size() > 2) move(first, third);
  if (second.empty() && first.size() > 1) move(first, second);
}

UnitCards MedleyUnitAutoEditModel::AutoEdit(MedleyAutoEditType type) const {
  std::array<UnitCards, 3> teams;
  if (type != MedleyAutoEditType::None) {
    std::vector<size_t> order{0, 1, 2};
    // The types count from 1 and the teams from 0. Skill gives team 2, and the order becomes 2, 0,
    // 1.
    auto first = static_cast<size_t>(type) - 1;
    std::erase(order, first);
    order.insert(order.begin(), first);
    std::vector<int32_t> taken;
    for (auto team : order)
      for (auto& card : sorted[team]) {
        if (teams[team].size() == TeamSize) break;
        auto id = card->CardMaster()->CardId;
        // Compared by CardId, not by the owned copy: two copies of one card fill a single place in
        // the whole unit.
        if (std::ranges::count(taken, id)) continue;
        taken.push_back(id);
        teams[team].push_back(card);
      }
    Share(teams[order[0]], teams[order[1]], teams[order[2]]);
    // Sorted before the padding below, so the sorting meets real cards alone.
    teams[0] = UnitCardUtilities::SortForLive(teams[0], [this](auto& card) { return selectorModel.AtkSelector(card); }, 4, 3);
  }
  UnitCards unit;
  for (auto& team : teams) {
    // Empty places are null. They keep each team at a fixed offset, 0, 12 and 24, even if few
    // cards are owned; with None all 36 are empty.
    team.resize(TeamSize);
    std::ranges::copy(team, std::back_inserter(unit));
  }
  return unit;
}

}
