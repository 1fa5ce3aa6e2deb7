/*
 * Finds the rows that belong to a skill or a card and builds the names of skill pictures. A live
 * skill's name is put together from its own number and those of its parts, then converted to the
 * name under which the file is kept.
 */
#include "CardSkillMasters.h"
#include "foundation/text/Format.h"
#include "storage/crypt/Manager.h"

using GameUtility::ConvertToNewEncFileName;

std::vector<const LiveSkillMemberMaster*> LiveSkillMemberMaster::MultipleSkillMasterList() const {
  std::vector<const LiveSkillMemberMaster*> parts;
  // For other types Params holds effect values, which must not be looked up as ids. An id without
  // a row is skipped.
  if (SkillType() == LiveSkillType::Multiple)
    for (int32_t id : Params)
      if (auto part = GetByPK(id)) parts.push_back(part);
  return parts;
}

std::string LiveSkillMemberMaster::WithParts(int32_t LiveSkillMemberMaster::* value) const {
  auto text = std::to_string(this->*value);
  // Goes one level deep: a part adds its own number, not those of parts it might have itself.
  for (auto part : MultipleSkillMasterList()) text += "_" + std::to_string(part->*value);
  return text;
}

std::string LiveSkillMemberMaster::GetSkillNameFileName() const {
  // The level is in this name but not in the cut-in's, so each level asks for its own picture
  // here.
  return ConvertToNewEncFileName(Format("skill_name_{0}_{1}.png", GetSkillTypeString(), Level));
}

std::string LiveSkillMemberMaster::GetCutinSkillNameFileName(bool isLeftCutin) const {
  return ConvertToNewEncFileName(Format("skill_cutin_name_{0}_{1}.png", GetSkillTypeString(), isLeftCutin ? "l" : "r"));
}

std::string LiveSkillMemberMaster::GetSkillCutinBaseFileName() const {
  return ConvertToNewEncFileName(Format("skill_cutin_base_{0}.png", WithParts(&LiveSkillMemberMaster::EffectType)));
}

bool LiveSkillMemberMaster::NeedBestFit() const {
  using enum LiveSkillType;
  auto type = SkillType();
  return type == ScoreUpPerfect || type == ScoreUpWithUnitBonus || type == ScoreUpWithLeaderBonus || type == ScoreFrenzy;
}

std::string SkillLeaderMaster::GetImageFileName() const {
  // The id is padded to four digits, so 12 becomes battle_leaderskill_0012.png before the
  // conversion.
  return ConvertToNewEncFileName(Format("battle_leaderskill_{0:D4}.png", LeaderSkillId));
}

std::vector<const CardSkillMaster*> CardSkillMaster::GetByCardIdAndSkillType(int32_t cardId, SkillType skillType) {
  std::vector<const CardSkillMaster*> rows;
  for (auto row : AllBy<&CardSkillMaster::CardId>(cardId))
    if (row->Type == static_cast<int>(skillType)) rows.push_back(row);
  return rows;
}
