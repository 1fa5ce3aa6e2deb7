/*
 * Describes idols, the segments they belong to, and the client's data for each of their forms.
 * CharacterMaster points to its segment by SegmentId, and CharacterClientMaster points to its
 * birthday colours by BirthdayColorId. The small queries here compare numbers of the row itself;
 * those that need other tables or the player's progress are defined in the source file. The
 * segment number is read through two enumerations, so their values have to agree with each other
 * and with the table.
 */
#pragma once
#include "Types.h"
#include "engine/core/Math.h"
#include "storage/MasterBase.h"

namespace Character {
// A declaration is enough for the shared pointers returned below. Character.h includes this
// header, so including it here would make a circle.
class CharacterModel;
}
namespace Ornament {
class OrnamentModel;
}

// One group of idols; CharacterUtility reads the category from here after finding the idol's row.
struct CharacterSegmentMaster : MasterBase<CharacterSegmentMaster> {
  RECORD(CharacterSegmentMaster, Engine::NoBase)
  FIELD(SegmentId, int32_t) = 0;
  FIELD(SegmentCategory, IdolSegmentCategoryType) = IdolSegmentCategoryType::Total;
  FIELD(Name, std::string);
  // Has no effect on GetAllSegmentCategory, which sorts by category value.
  FIELD(Order, int32_t) = 0;
  FIELD(AuraLevelName, std::string);            // what this segment calls its character level
  RECORD_END

  static constexpr auto PrimaryKey = &CharacterSegmentMaster::SegmentId;
  static std::vector<IdolSegmentCategoryType> GetAllSegmentCategory();       // each once, in their order
};

// An idol.
struct CharacterMaster : MasterBase<CharacterMaster> {
  // The numbers are those stored in SegmentId and are compared with it directly, so renumbering
  // them would move idols to other segments.
  MEMBER_ENUMERATION(Segment, int32_t, Tamselar = 1, Rival = 2, Enemy = 3, Legend = 4, Others = 5, FutureAge3 = 6)
  MEMBER_ENUMERATION(SegmentImageType, int32_t, Color = 0, Sprite = 1)       // the ground of a panel
  RECORD(CharacterMaster, Engine::NoBase)
  FIELD(CharacterId, int32_t) = 0;
  FIELD(CharacterName, std::string);
  // Handed to CardMaster to build the name of the standing picture; it isn't the idol's own id.
  FIELD(CharaNormalImageId, int32_t) = 0;
  FIELD(Nickname, std::string);
  FIELD(FirstName, std::string);
  FIELD(SortName, std::string);                 // how the whole name is read
  // The figures from here to the cup size are text, so they can't be compared or summed as numbers
  // without parsing.
  FIELD(Age, std::string);
  FIELD(Height, std::string);
  FIELD(Weight, std::string);
  FIELD(Bust, std::string);
  FIELD(Waist, std::string);
  FIELD(Hips, std::string);
  FIELD(Cup, std::string);
  FIELD(BirthMonth, int32_t) = 0;
  FIELD(Birthday, int32_t) = 0;
  FIELD(Constellation, int32_t) = 0;
  FIELD(BloodType, int32_t) = 0;
  FIELD(SpecialAbility, std::string);
  FIELD(Favorite, std::string);
  FIELD(Affiliation, std::string);
  FIELD(Cv, std::string);
  FIELD(EpisodeSortId, int32_t) = 0;            // the order of idols everywhere
  // Key of the row in CharacterSegmentMaster, and also the number behind Segment and
  // IdolSegmentType.
  FIELD(SegmentId, int32_t) = 0;
  FIELD(EnglishName, std::string);
  RECORD_END

  static constexpr auto PrimaryKey = &CharacterMaster::CharacterId;
  int32_t GetOriginalChacacterId() const;       // of whom this one is a variant

  // A plain cast without a check: a number that the enumeration doesn't name passes through, where
  // IdolSegmentTypeExtensions would throw.
  IdolSegmentType SegmentType() const { return static_cast<IdolSegmentType>(SegmentId); }
  bool IsTamselar() const { return SegmentId == static_cast<int>(Segment::Tamselar); }
  bool IsEnemy() const { return SegmentId == static_cast<int>(Segment::Enemy); }
  bool IsOthers() const { return SegmentId == static_cast<int>(Segment::Others); }
  bool IsFutureAge3() const { return SegmentId == static_cast<int>(Segment::FutureAge3); }
  // True for segments 1, 2 and 4; enemies, others and FutureAge3 have no dresses to change.
  bool IsDressable() const {
    return IsTamselar() || SegmentId == static_cast<int>(Segment::Rival) || SegmentId == static_cast<int>(Segment::Legend);
  }
  // The suffix keeps a FutureAge3 idol apart from one who bears the same name.
  std::string CharacterNameWithModifier() const { return IsFutureAge3() ? CharacterName + "[Future]" : CharacterName; }
  // FutureAge3 panels take a picture as their ground, the other segments a plain colour.
  SegmentImageType SegmentImageTypeId() const { return IsFutureAge3() ? SegmentImageType::Sprite : SegmentImageType::Color; }
  bool ExistsAuraIdol() const;                  // takes part in the character level
  // Reads the shared repository at the time of the call, so the result follows the player's
  // current state.
  std::shared_ptr<const Character::CharacterModel> AuraEffect() const;
  std::vector<std::shared_ptr<const Ornament::OrnamentModel>> OrnamentList() const;

  // ---- pictures
  std::string GetNormalStandingIllustFileName() const;
  // The methods from here on give names only; none of them checks that the picture exists or loads
  // it.
  std::string GetNameBGFileName() const;
  std::string GetSquareFaceFileName() const;
  std::string GetPosterFileName() const;
  std::string GetBackgroundFaceFileName() const;
  std::string GetCharacterFaceWithNameFileName() const;
  std::string GetCharacterIconWithNameFileName() const;
  std::string GetCharacterNameImageFileName() const;
};

// The colours of a birthday's draw, as codes.
struct BirthdayGachaColorMaster : MasterBase<BirthdayGachaColorMaster> {
  RECORD(BirthdayGachaColorMaster, Engine::NoBase)
  FIELD(ColorId, int32_t) = 0;
  // The three codes stay text in the row; GetBirthdayGachaColorPair parses them on each call.
  FIELD(MainColor, std::string);
  FIELD(SubColor, std::string);
  FIELD(TextOutlineColor, std::string);
  RECORD_END

  static constexpr auto PrimaryKey = &BirthdayGachaColorMaster::ColorId;
};

// What this client needs to know of each form of an idol; 0 is the usual one.
struct CharacterClientMaster : MasterBase<CharacterClientMaster> {
  RECORD(CharacterClientMaster, Engine::NoBase)
  FIELD(CharacterId, int32_t) = 0;
  // CharacterId repeats across the forms of an idol, so a row is found by both ids together. That
  // is why this table has its own GetByPK and declares no PrimaryKey.
  FIELD(CharacterSubId, int32_t) = 0;
  FIELD(FirstName, std::string);
  FIELD(MotivationColor, std::string);
  FIELD(StageColor, std::string);
  FIELD(DressSize, int32_t) = 0;
  FIELD(PersonalityId, int32_t) = 0;
  FIELD(InstrumentType, int32_t) = 0;
  FIELD(InstrumentCategory, int32_t) = 0;
  // Key into BirthdayGachaColorMaster.
  FIELD(BirthdayColorId, int32_t) = 0;
  RECORD_END

  static const CharacterClientMaster* GetByPK(int64_t characterId, int64_t characterSubId);
  // The parsed counterpart of a BirthdayGachaColorMaster row, ready for drawing.
  struct BirthdayGachaColorSet {
    Engine::Color MainColor, SubColor, TextOutlineColor;
  };
  BirthdayGachaColorSet GetBirthdayGachaColorPair() const;
};

// A number that the other enumeration does not have throws std::invalid_argument.
namespace IdolSegmentTypeExtensions {
// The two directions keep the number: 4 is Legend in Segment and becomes whatever IdolSegmentType
// calls 4.
CharacterMaster::Segment ToCharacterMasterSegment(IdolSegmentType segment);
IdolSegmentType FromCharacterMasterSegment(CharacterMaster::Segment segment);
}

namespace CharacterUtility {
IdolSegmentCategoryType GetIdolSegmentCategory(int64_t characterId);         // Age4 when unknown
}
