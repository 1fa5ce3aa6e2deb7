/*
 * Describes the skills of cards as table rows and as what a screen shows of them. Live skills and
 * battle skills have tables of their own, and the two battle tables share an interface that hands
 * out their common values. A further table lists which battle skills a card may use. For display,
 * a row is turned into a summary that copies its name and description, so a view need not know
 * which table a skill came from.
 */
#pragma once
// A card carries four skills: a leader's and a member's for lives, and the same two for card battles.
#include "Types.h"
#include "storage/MasterBase.h"

// ---- lives

struct LiveSkillMemberMaster : MasterBase<LiveSkillMemberMaster> {
  RECORD(LiveSkillMemberMaster, Engine::NoBase)
  FIELD(LiveMemberSkillId, int32_t) = 0;
  FIELD(SkillName, std::string);
  FIELD(Description, std::string);
  FIELD(Level, int32_t) = 0;
  // Cast to LiveSkillType without a check. It decides how Params is read and which pictures are
  // asked for.
  FIELD(Type, int32_t) = 0;
  FIELD(EffectType, int32_t) = 0;               // artwork of the cut-in's base
  FIELD(Params, std::vector<int32_t>);          // of Multiple: the skills it is made of; else the values of its effect
  FIELD(Time, float) = 0;                       // seconds
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &LiveSkillMemberMaster::LiveMemberSkillId;
  LiveSkillType SkillType() const { return static_cast<LiveSkillType>(Type); }
  // In the order of Params, which is also the order of the numbers in the picture names. Empty
  // unless the type is Multiple.
  std::vector<const LiveSkillMemberMaster*> MultipleSkillMasterList() const;
  std::string GetSkillTypeString() const { return WithParts(&LiveSkillMemberMaster::Type); }    // "5_2_6": a multiple of 2 and 6
  std::string GetSkillNameFileName() const;
  std::string GetCutinSkillNameFileName(bool isLeftCutin) const;
  std::string GetSkillCutinBaseFileName() const;
  bool NeedBestFit() const;                     // a long description: shrunk to fit

private:
  // Takes a pointer to a member, so that Type and EffectType are joined by the same code. For a
  // skill without parts the result is just its own number.
  std::string WithParts(int32_t LiveSkillMemberMaster::* value) const;
};

// Simpler than a member's skill: a single Effect, and neither parts nor a duration.
struct LiveSkillLeaderMaster : MasterBase<LiveSkillLeaderMaster> {
  RECORD(LiveSkillLeaderMaster, Engine::NoBase)
  FIELD(LiveLeaderSkillId, int32_t) = 0;
  FIELD(SkillName, std::string);
  FIELD(Description, std::string);
  FIELD(Type, int32_t) = 0;
  FIELD(Effect, int32_t) = 0;                   // percent added to the ATK of matching cards
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &LiveSkillLeaderMaster::LiveLeaderSkillId;
};

// ---- battles

class IBattleSkillMaster {
public:
  virtual ~IBattleSkillMaster() = default;
  // A view of a row, not a copy: the two string_views point into the row's own strings, so it must
  // not outlive the row.
  struct Values {
    std::string_view SkillName, Description;
    // Both overrides fill these by position and all are int32_t, so a changed order here would
    // still compile and swap values silently. Change the overrides along with it.
    int32_t Effect, EffectParam, EffectTarget, EffectRange, EffectLimit, TurnLag;
  };
  virtual Values BattleSkill() const = 0;
};

struct SkillLeaderMaster : MasterBase<SkillLeaderMaster>, IBattleSkillMaster {
  RECORD(SkillLeaderMaster, Engine::NoBase)
  FIELD(LeaderSkillId, int32_t) = 0;
  FIELD(SkillName, std::string);
  FIELD(Description, std::string);
  FIELD(Effect, int32_t) = 0;
  FIELD(EffectParam, int32_t) = 0;
  FIELD(EffectTarget, int32_t) = 0;
  FIELD(EffectRange, int32_t) = 0;
  FIELD(EffectLimit, int32_t) = 0;
  FIELD(TurnLag, int32_t) = 0;
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  static constexpr int32_t NonEffectLeaderSkillId = 0;
  static constexpr auto PrimaryKey = &SkillLeaderMaster::LeaderSkillId;
  // An ordinary lookup of id 0, so the result is null when the table has no such row.
  static const SkillLeaderMaster* GetNonEffectMaster() { return GetByPK(NonEffectLeaderSkillId); }
  std::string GetImageFileName() const;
  Values BattleSkill() const override {
    return {SkillName, Description, Effect, EffectParam, EffectTarget, EffectRange, EffectLimit, TurnLag};
  }
};

struct SkillMemberMaster : MasterBase<SkillMemberMaster>, IBattleSkillMaster {
  RECORD(SkillMemberMaster, Engine::NoBase)
  FIELD(MemberSkillId, int32_t) = 0;
  FIELD(SkillName, std::string);
  FIELD(Description, std::string);
  FIELD(Effect, int32_t) = 0;
  FIELD(EffectParam, int32_t) = 0;
  FIELD(EffectTarget, int32_t) = 0;
  FIELD(EffectRange, int32_t) = 0;
  FIELD(EffectLimit, int32_t) = 0;
  // The three trigger fields are not part of Values. Code that needs them has to hold the row
  // itself, not the interface.
  FIELD(TriggerTurn, int32_t) = 0;
  FIELD(TriggerAction, int32_t) = 0;
  FIELD(TriggerActionParam, int32_t) = 0;
  FIELD(TurnLag, int32_t) = 0;
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &SkillMemberMaster::MemberSkillId;
  Values BattleSkill() const override {
    return {SkillName, Description, Effect, EffectParam, EffectTarget, EffectRange, EffectLimit, TurnLag};
  }
};

// The battle skills that a card may use. Its first leader skill is the one it starts with.
struct CardSkillMaster : MasterBase<CardSkillMaster> {
  // One card can have several rows, so there is no primary key; rows are found by CardId and then
  // filtered by Type.
  RECORD(CardSkillMaster, Engine::NoBase)
  FIELD(CardId, int32_t) = 0;
  FIELD(Type, int32_t) = 0;                     // SkillType
  // Which table this id belongs to depends on Type, so the two have to be read together.
  FIELD(SkillId, int32_t) = 0;
  RECORD_END

  static std::vector<const CardSkillMaster*> GetByCardIdAndSkillType(int32_t cardId, SkillType skillType);
};

// ---- any of them as a screen shows it

namespace ovo {

// Holds its own copies of both texts, so it stays valid without the row. It has no virtual
// destructor: do not delete a derived model through a pointer to this class.
class ICardSkillSummary {
public:
  // Taken by value and moved, so a row's string is copied once and a temporary not at all.
  ICardSkillSummary(std::string name, std::string description) : name(std::move(name)), description(std::move(description)) {}
  const std::string& SkillName() const { return name; }
  const std::string& SkillDescription() const { return description; }

private:
  std::string name, description;
};

struct BattleLeaderSkillModel : ICardSkillSummary {
  explicit BattleLeaderSkillModel(const SkillLeaderMaster& row)
    : ICardSkillSummary(row.SkillName, row.Description), SkillId(row.LeaderSkillId) {}
  // Kept beside the texts because they alone do not tell which skill a model stands for.
  int32_t SkillId;
};
struct BattleMemberSkillModel : ICardSkillSummary {
  explicit BattleMemberSkillModel(const SkillMemberMaster& row) : ICardSkillSummary(row.SkillName, row.Description) {}
};
struct LiveLeaderSkillModel : ICardSkillSummary {
  explicit LiveLeaderSkillModel(const LiveSkillLeaderMaster& row) : ICardSkillSummary(row.SkillName, row.Description), Effect(row.Effect) {}
  // Widened from the row's int32_t, with the same meaning of percent.
  int64_t Effect;
};
struct LiveMemberSkillModel : ICardSkillSummary {
  explicit LiveMemberSkillModel(const LiveSkillMemberMaster& row) : ICardSkillSummary(row.SkillName, row.Description) {}
};

}
