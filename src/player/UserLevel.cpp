/*
 * Works out how far the player is within a level, from the level table and the player's status.
 * Below the highest level this is the total experience minus what the levels so far took; at the
 * highest it is the separate subExp, measured against the last row's need.
 */
#include "UserLevel.h"
#include "Player.h"
#include "engine/core/Saturated.h"
#include "foundation/text/Format.h"

const UserLevelMaster* UserLevelMaster::GetLast() {
  auto& rows = Load();
  auto last = std::ranges::max_element(rows, {}, &UserLevelMaster::Level);
  return last == rows.end() ? nullptr : &*last;
}

int64_t UserLevelMaster::CalculateNextExp(int64_t nowLevel, int64_t nowExp) {
  auto next = IsMax(nowLevel) ? nullptr : GetByPK(nowLevel + 1);
  return next ? SubSat(next->AccumulateExp, nowExp) : 0;
}

int64_t UserLevelMaster::GetTotalNecessaryExp(int64_t level) {
  int64_t sum = 0;
  for (auto& row : Load())
    if (row.Level <= level) sum += row.NecessaryExp;
  return sum;
}

// With needs of 0, 100 and 200 for levels 1 to 3, level 2 with 150 experience gives (150 - 100) /
// 200 = 0.25. A missing row or a need of 0 counts as full.
float UserLevelMaster::GetRateForNextLevel(int64_t nowLevel, int64_t nowExp, int64_t subExp) {
  bool isMax = IsMax(nowLevel);
  auto row = isMax ? GetLast() : GetByPK(nowLevel + 1);
  if (!row || row->NecessaryExp == 0) return 1;
  return static_cast<float>(isMax ? subExp : SubSat(nowExp, GetTotalNecessaryExp(nowLevel))) / static_cast<float>(row->NecessaryExp);
}

void PlayerExpModel::FetchAndUpdateExp() {
  auto& status = Player::Instance().UserStatus;
  auto now = UserLevelMaster::GetByPK(status.level), next = UserLevelMaster::GetByPK(AddSat(status.level, 1));
  // The other branch also serves a level whose own row is missing. With an empty table NextExp
  // becomes 0, which Progress reports as 1 instead of dividing by it.
  if (now && next) {
    CurrentExp = static_cast<int32_t>(SubSat(status.exp, now->AccumulateExp));
    NextExp = next->NecessaryExp;
  } else {
    auto last = UserLevelMaster::GetLast();
    CurrentExp = static_cast<int32_t>(status.subExp);
    NextExp = last ? last->NecessaryExp : 0;
  }
}

std::string PlayerExpModel::GetExpString() const { return Format("{0}/{1}", CurrentExp, NextExp); }
float PlayerExpModel::Progress() const {
  return NextExp > 0 ? std::clamp(static_cast<float>(CurrentExp) / static_cast<float>(NextExp), 0.f, 1.f) : 1;
}
