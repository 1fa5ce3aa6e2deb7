/*
 * Keeps two tables of login bonuses: where the stamp of a day stands, and what the day gives. Both
 * are searched by bonus and day, so one such pair leads to the stamp and to its gifts. A day may
 * have no stamp row, so callers of GetByPK must expect null, as LoginBonus::GetFileName does.
 */
#pragma once
#include "storage/MasterBase.h"

// Where the stamp of a login bonus's day stands, and on which sheet.
struct LoginBonusCoordinateMaster : MasterBase<LoginBonusCoordinateMaster> {
  RECORD(LoginBonusCoordinateMaster, Engine::NoBase)
  FIELD(LoginBonusCoordinateId, int32_t) = 0;
  FIELD(LoginBonusId, int32_t) = 0;
  FIELD(BonusDay, int32_t) = 0;                 // from 1
  FIELD(SheetId, int32_t) = 0;
  FIELD(X, int32_t) = 0;
  FIELD(Y, int32_t) = 0;
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  static const LoginBonusCoordinateMaster* GetByPK(int64_t loginBonusId, int64_t bonusDay) {
    // The day alone is not enough, as each bonus counts its days from 1.
    return Find([=](auto& row) { return row.LoginBonusId == loginBonusId && row.BonusDay == bonusDay; });
  }
  // A sheet can carry the stamps of several days, so this gives a list.
  static std::vector<const LoginBonusCoordinateMaster*> OnSheet(int64_t loginBonusId, int64_t sheetId) {
    return FindAll([=](auto& row) { return row.LoginBonusId == loginBonusId && row.SheetId == sheetId; });
  }
};

// What a day brings: one row for each gift.
struct LoginBonusDetailMaster : MasterBase<LoginBonusDetailMaster> {
  RECORD(LoginBonusDetailMaster, Engine::NoBase)
  FIELD(LoginBonusDetailId, int32_t) = 0;
  FIELD(LoginBonusId, int32_t) = 0;
  FIELD(BonusDay, int32_t) = 0;
  FIELD(RewardType, int32_t) = 0;
  FIELD(RewardId, int32_t) = 0;
  FIELD(RewardNum, int32_t) = 0;
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &LoginBonusDetailMaster::LoginBonusDetailId;
  // A day with two gifts gives two rows.
  static std::vector<const LoginBonusDetailMaster*> OfDay(int64_t loginBonusId, int64_t bonusDay) {
    return FindAll([=](auto& row) { return row.LoginBonusId == loginBonusId && row.BonusDay == bonusDay; });
  }
};
