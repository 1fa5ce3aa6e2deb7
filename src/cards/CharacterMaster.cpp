/*
 * Answers questions about idols that go beyond one master row: their segments, picture names,
 * client data and birthday colours. The methods of CharacterMaster start from the row's own id and
 * reach into other tables or the repositories of character levels and ornaments, so what those
 * return changes as the player progresses. Picture names are built from the id alone, except the
 * standing picture, which goes through CardMaster.
 */
#include "CharacterMaster.h"
#include "CardMaster.h"
#include "Character.h"
#include "Ornament.h"
#include "foundation/text/Format.h"
#include "foundation/text/StringExtension.h"
#include "storage/SystemConfigMaster.h"
#include "storage/crypt/Manager.h"
#include <set>

using GameUtility::ConvertToNewEncFileName;

std::vector<IdolSegmentCategoryType> CharacterSegmentMaster::GetAllSegmentCategory() {
  // The set drops duplicates and sorts by the category's enumeration value, not by the Order of
  // the rows.
  std::set<IdolSegmentCategoryType> categories;
  for (auto& row : Load()) categories.insert(row.SegmentCategory);
  return {categories.begin(), categories.end()};
}

int32_t CharacterMaster::GetOriginalChacacterId() const { return CompatibleMaster::ConvertToOriginalId(CharacterId); }
bool CharacterMaster::ExistsAuraIdol() const {
  // The configuration lists the idols who are left out, so one it doesn't mention takes part.
  return std::ranges::count(SystemConfigMaster::GetDisableAuraCharacterIds(), CharacterId) == 0;
}
std::shared_ptr<const Character::CharacterModel> CharacterMaster::AuraEffect() const {
  return Character::CharacterRepository::Instance().Get(CharacterId);
}
std::vector<std::shared_ptr<const Ornament::OrnamentModel>> CharacterMaster::OrnamentList() const {
  return Ornament::OrnamentRepository::Instance().GetByCharacterId(CharacterId);
}

std::string CharacterMaster::GetNormalStandingIllustFileName() const { return CardMaster::GetStandUpIllustFileName(CharaNormalImageId); }
// Two digits here, three in the other names: id 7 gives "07" in this one and "007" in those. The
// ".enc" ending is already written out, so the name isn't passed through ConvertToNewEncFileName.
std::string CharacterMaster::GetNameBGFileName() const { return Format("pvp_live_3_bg_name_{0:D2}.png.enc", CharacterId); }
std::string CharacterMaster::GetSquareFaceFileName() const {
  // Built with the plain ".png" name first; the conversion then makes the name under which it is
  // requested.
  return ConvertToNewEncFileName(Format("aura_character_{0:D3}_face.png", CharacterId));
}
std::string CharacterMaster::GetPosterFileName() const {
  return ConvertToNewEncFileName(Format("aura_character_{0:D3}_s.png", CharacterId));
}
std::string CharacterMaster::GetBackgroundFaceFileName() const {
  return ConvertToNewEncFileName(Format("aura_character_{0:D3}_l.png", CharacterId));
}
std::string CharacterMaster::GetCharacterFaceWithNameFileName() const {
  return ConvertToNewEncFileName(Format("mail_icon_{0:D3}.png", CharacterId));
}
std::string CharacterMaster::GetCharacterIconWithNameFileName() const { return Format("idol_character_{0:D3}.png", CharacterId); }
std::string CharacterMaster::GetCharacterNameImageFileName() const { return Format("jack_character_{0:D3}_name.png.enc", CharacterId); }

const CharacterClientMaster* CharacterClientMaster::GetByPK(int64_t characterId, int64_t characterSubId) {
  // Two ids make up the key, so the rows of the idol are searched for the matching form. The first
  // match wins, and none gives null.
  for (auto row : AllBy<&CharacterClientMaster::CharacterId>(characterId))
    if (row->CharacterSubId == characterSubId) return row;
  return nullptr;
}

CharacterClientMaster::BirthdayGachaColorSet CharacterClientMaster::GetBirthdayGachaColorPair() const {
  auto row = BirthdayGachaColorMaster::GetByPK(BirthdayColorId);
  // An unknown colour id gives a default-constructed set instead of an error.
  if (!row) return {};
  using StringExtension::ToColor;
  return {ToColor(row->MainColor), ToColor(row->SubColor), ToColor(row->TextOutlineColor)};
}

template<class To, class From> static To Convert(From segment, const char* message) {
  auto value = static_cast<int64_t>(segment);
  // Values carry over by number, not by name. A cast alone would accept any number, so one for
  // which the target enumeration has no name is refused here.
  if (Engine::EnumOf<To>().NameOf(value).empty()) throw std::invalid_argument(Format(message, segment));
  return static_cast<To>(value);
}
CharacterMaster::Segment IdolSegmentTypeExtensions::ToCharacterMasterSegment(IdolSegmentType segment) {
  return Convert<CharacterMaster::Segment>(segment, "CharacterMaster.Segmentに変換できません: {0}");
}
IdolSegmentType IdolSegmentTypeExtensions::FromCharacterMasterSegment(CharacterMaster::Segment segment) {
  return Convert<IdolSegmentType>(segment, "IdolSegmentTypeに変換できません: {0}");
}

IdolSegmentCategoryType CharacterUtility::GetIdolSegmentCategory(int64_t characterId) {
  auto character = CharacterMaster::GetByPK(characterId);
  auto segment = character ? CharacterSegmentMaster::GetByPK(character->SegmentId) : nullptr;
  // A missing idol and a missing segment end in the same fallback, so callers can't tell them
  // apart.
  return segment ? segment->SegmentCategory : IdolSegmentCategoryType::Age4;
}
