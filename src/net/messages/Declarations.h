/*
 * Declares master, card and enumeration types by name, so that headers can refer to them without
 * including their definitions.
 */
#pragma once
#include <cstdint>
#include <memory>

struct CardMaster;
struct CharacterMaster;
struct ItemMaster;
struct JackSiteMaster;
struct LoginBonusCoordinateMaster;
class CardImageModel;
class IBattleSkillMaster;
/* The fixed underlying type makes the enum usable by value here, and its definition must name the
   same one. */
enum class MedleyTeamType : int32_t;
enum class MusicType : int32_t;
enum class UnitGroupId : int32_t;

namespace Card {
class UserCard;
}
