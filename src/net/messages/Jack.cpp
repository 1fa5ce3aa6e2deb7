/*
 * Holds the rules for attacking sites, the comparison with the event state seen last, and the
 * message definitions. The site rules need linkedSites filled in first.
 */
#include "Jack.h"
#include <algorithm>

DEFINE_MESSAGE(ResJackTop)
DEFINE_MESSAGE(ResJackCharacterSelect)
DEFINE_MESSAGE(ResJackMap)
DEFINE_MESSAGE(ResJackMapDetail)
DEFINE_MESSAGE(ResJackBattleUserPreparation)
DEFINE_MESSAGE(ResJackBattleBossPreparation)
DEFINE_MESSAGE(ResJackBattleUserChange)
DEFINE_MESSAGE(ResJackBattleUserResult)
DEFINE_MESSAGE(ResJackBattleBossResult)
DEFINE_MESSAGE(ResJackUseItem)

namespace NetworkModel {

// all_of is true for an empty list, so a held site without links counts as jacked, as does one
// whose links are not yet filled in.
bool SiteInfo::IsJacked() const {
  return nowTeam != 0 && std::ranges::all_of(linkedSites, [&](auto site) { return site->nowTeam == nowTeam; });
}

// A jacked site is closed to its holder too. With a site held by 2 and neighbours held by 2 and 1,
// teams 1 and 2 may attack, but team 3 may not.
bool SiteInfo::CanAttack(int64_t teamId) const {
  if (IsJacked()) return false;
  return nowTeam == teamId || nowTeam == 0 || std::ranges::any_of(linkedSites, [&](auto site) { return site->nowTeam == teamId; });
}

// One state for the whole program, created on the first call; the reference lets callers replace
// it in place.
std::optional<JackEventInfoBase>& JackEventInfoBase::LastState() {
  static std::optional<JackEventInfoBase> state;
  return state;
}
// Needs the same round: going from round 2, period 1 to round 2, period 2 plays it, but moving to
// round 3 does not, though IsMapUpdated is then true.
bool JackEventInfoBase::ShouldPlayAnimation() const {
  auto& last = LastState();
  return last && last->roundId == roundId && last->period != period;
}
bool JackEventInfoBase::IsMapUpdated() const {
  auto& last = LastState();
  return last && (last->roundId != roundId || last->period != period);
}

// front() on an empty list is undefined, so a blank entry is added first. Later entries stay
// untouched.
void ResJackBattleUserPreparation::UpdateEnemyInfo(JackEnemyInfo info) {
  if (enemyInfoList.empty()) enemyInfoList.emplace_back();
  enemyInfoList.front() = std::move(info);
}

}
