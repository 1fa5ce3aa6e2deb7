/*
 * Describes the raid's tables, whose rows refer to one another by plain ids: a square carries its
 * board's BoardId, a board its page's PageId, and a page its version's VersionId. Members find
 * their boss party by RaidBossPartyId in the same way. Nothing here checks that such an id leads
 * to a row. Tables with one identifying column name it as PrimaryKey, while squares are told apart
 * by a pair and bring their own lookup.
 */
#pragma once
// Raids: boards on the map of cities, walked square by square, and the bosses that are met there.
#include "events/core/NextReward.h"
#include "storage/MasterBase.h"

struct RaidBoardMaster : MasterBase<RaidBoardMaster> {
  RECORD(RaidBoardMaster, Engine::NoBase)
  FIELD(BoardId, int32_t) = 0;
  FIELD(PageId, int32_t) = 0;                   // of the map
  FIELD(CityId, int32_t) = 0;
  FIELD(SquareNum, int32_t) = 0;
  FIELD(UseCharisma, int32_t) = 0;              // a step
  FIELD(Title, std::string);
  FIELD(Subtitle, std::string);
  FIELD(CharaImageId, int32_t) = 0;
  FIELD(BoardName, std::string);
  FIELD(CharaName, std::string);
  FIELD(ShowIconFlg, bool) = false;
  FIELD(RareFlg, bool) = false;                 // hidden until it opens
  FIELD(CampaignId, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &RaidBoardMaster::BoardId;
  std::string GetCharaImageName() const;
  // The same picture for each board, whatever its row says.
  std::string GetBoardImageName() const { return "raid_rare_area.png.enc"; }
};

struct RaidSquareMaster : MasterBase<RaidSquareMaster> {
  MEMBER_ENUMERATION(Kind, int32_t, None = 0, Episode = 1, Battle = 2, Item = 3, RaidBattle = 4)
  RECORD(RaidSquareMaster, Engine::NoBase)
  FIELD(BoardId, int32_t) = 0;
  FIELD(SquareNo, int32_t) = 0;                 // from 1, without gaps
  FIELD(PositionX, int32_t) = 0;
  FIELD(PositionY, int32_t) = 0;
  // Stored as a plain number, so the type does not rule out a value beyond those of Kind.
  FIELD(SquareType, int32_t) = 0;               // Kind
  FIELD(SquareParam1, int32_t) = 0;             // the scenario, the kind of reward, or the boss's icon
  FIELD(SquareParam2, int32_t) = 0;
  FIELD(SquareParam3, int32_t) = 0;
  FIELD(StartFlg, bool) = false;
  FIELD(GoalFlg, bool) = false;
  RECORD_END

  static const RaidSquareMaster* GetByPK(int64_t boardId, int64_t squareNo) {
    // SquareNo repeats from board to board, so the rows are narrowed to the board first and then
    // walked one by one. A number past the last square gives null, which callers have to expect.
    for (auto row : AllBy<&RaidSquareMaster::BoardId>(boardId))
      if (row->SquareNo == squareNo) return row;
    return nullptr;
  }
};

struct RaidPageMaster : MasterBase<RaidPageMaster> {
  RECORD(RaidPageMaster, Engine::NoBase)
  FIELD(PageId, int32_t) = 0;
  FIELD(VersionId, int32_t) = 0;
  FIELD(PageNo, int32_t) = 0;
  FIELD(PageName, std::string);
  FIELD(Description, std::string);              // said of a locked one
  FIELD(ConditionType, int32_t) = 0;
  FIELD(ConditionParam, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &RaidPageMaster::PageId;
};

struct RaidVersionMaster : MasterBase<RaidVersionMaster> {
  RECORD(RaidVersionMaster, Engine::NoBase)
  FIELD(VersionId, int32_t) = 0;
  FIELD(VersionName, std::string);
  RECORD_END

  static constexpr auto PrimaryKey = &RaidVersionMaster::VersionId;
};

// A boss is a party of cards.
struct RaidBossPartyMaster : MasterBase<RaidBossPartyMaster> {
  MEMBER_ENUMERATION(RaidBossType, int32_t, Normal = 0, Rare = 1, Limited = 2)
  RECORD(RaidBossPartyMaster, Engine::NoBase)
  FIELD(RaidBossPartyId, int32_t) = 0;
  FIELD(BossLevel, int32_t) = 0;
  FIELD(PartyName, std::string);
  FIELD(PartyType, int32_t) = 0;
  FIELD(Exp, int32_t) = 0;
  FIELD(Money, int32_t) = 0;
  FIELD(FriendPoint, int32_t) = 0;
  FIELD(BgImageName, std::string);
  FIELD(BgmSoundName, std::string);
  FIELD(PartyImageId, int32_t) = 0;
  // Takes the numbers of RaidBossType.
  FIELD(BossType, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &RaidBossPartyMaster::RaidBossPartyId;
  std::string GetBossFaceFileName() const;
  std::string GetBossImageFileName() const;
  // Rare and Limited both count as special, and so does any other number but 0.
  bool IsSpecialBoss() const { return BossType != 0; }
};

// The party id is shared by the members of one party, so it cannot serve as a PrimaryKey here.
struct RaidBossPartyMemberMaster : MasterBase<RaidBossPartyMemberMaster> {
  RECORD(RaidBossPartyMemberMaster, Engine::NoBase)
  FIELD(RaidBossPartyId, int32_t) = 0;
  FIELD(CardId, int32_t) = 0;
  FIELD(Hp, int32_t) = 0;
  FIELD(Atk, int32_t) = 0;
  FIELD(CardTypeId, int32_t) = 0;
  FIELD(MemberSkillId, int32_t) = 0;
  FIELD(LeaderSkillId, int32_t) = 0;
  FIELD(UnitGroup, int32_t) = 0;
  FIELD(UnitPosition, int32_t) = 0;
  RECORD_END
};

// Adds no columns of its own. It hands itself to the base as the template argument, which gives
// the raid a row type apart from those of other events.
struct RaidPointRewardMaster : PointRewardMaster<RaidPointRewardMaster> {
  RECORD(RaidPointRewardMaster, PointRewardMaster<RaidPointRewardMaster>)
  RECORD_END
};

// The idols whose cards are worth more in the raid.
struct RaidStatusBonusMaster : MasterBase<RaidStatusBonusMaster> {
  // The row holds an idol's id and nothing about how large the bonus is.
  RECORD(RaidStatusBonusMaster, Engine::NoBase)
  FIELD(CharacterId, int32_t) = 0;
  RECORD_END
};
