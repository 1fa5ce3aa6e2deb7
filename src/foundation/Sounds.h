/*
 * Lists the music and effects that the game can name, and declares how they become cue names.
 * Effects have two enumerations: SE turns its number into the cue's name, CueName uses the
 * enumerator's own spelling. Both lead to the PlaySE that takes a string, whereas music only gets
 * its name here.
 */
#pragma once
// Music and sound effects by name. They are heard once the sound manager has answered the hooks.
#include "Basics.h"

// The values index the name table behind GetBgmName, so a new one needs its entry at the same
// place. Two ids may share a tune, as Title and JackBoss do.
ENUMERATION(BgmID, int32_t, None = 0, Title = 1, MyPage = 2, UserBattle = 3, RareBoss = 4, ParadeMatchBattle = 5, Credit = 6, JackUser = 7,
  JackBoss = 8, Scout = 9, Raid = 10, ZenithAudition = 11, BuffRoulette = 12)

ENUMERATION(SE, int32_t, ButtonTap = 1, ButtonCancel = 2, ShowItem = 3, Flick = 4, UseItem = 5, SelectCursor = 6, TitleBack = 7, Cheer = 9,
  BattleShowCombo = 36, BattleShowLeaderSkill = 37, BattleCountDown = 38, BattleWin = 39, BattleLose = 40, BattleAttack = 41,
  BattleDamage = 42, ScoutNoise = 45, ScoutWalk = 46, ScoutShowActionIcon = 47, ScoutGetActionIcon = 48, ScoutSlotOK = 49, ScoutSlotNG = 50,
  ScoutClear = 51, ScoutNotification = 52, ScoutGetMoney = 53, ScoutGetCard = 54, ScoutGetItem = 55, ScoutFever = 56, ScoutRecover = 57,
  ScoutShowRaidBoss = 58, LevelUp = 59, SpecialLesson = 60, TypeChange = 61, ItemProduce = 62, ItemProduceGetSkill = 63, GroupLesson = 64,
  ScoutShowScenarioBoss = 66, ScoutBoardWalk = 67, ScoutBoardArrive = 68, ScoutBoardGoal = 69, Up = 75, Down = 76, CaravanGachaTitle = 77,
  GachaDrumRoll = 78, CaravanGachaShow = 79, CaravanGachaShowRare = 80, AuditionGachaTitle = 81, AuditionGachaShow = 82,
  AreaSelectShowLegend = 87, AreaSelectShowCity = 88, LoginBonusComplete = 90, GroupLessonIdolSparkle = 91, BattleShow = 92,
  BattleShowMemberSkill = 93, BattlePowerUp = 94, LoginBonus = 97, CameraShutter = 100, GalamedleyGuerrilla = 101, GaugeUp = 979,
  AuraLevelUp = 985, TabSwitched = 996, AdvPageMove = 997, GachaResultPlatinum = 998, TitlePressStart = 999, None = 9999)

// Played by their names.
ENUMERATION(CueName, int32_t, None = 0, InGameSE_InGameFinish = 1, FullPerfect = 2, FullCombo = 3, RoulettePickup = 4, RouletteDecide = 5,
  MaxBuffButton = 6, didarov_gacha_se_03 = 7, didarov_gacha_se_04_Silver = 8, didarov_gacha_se_04_Gold = 9,
  didarov_gacha_se_04_Platinum = 10, didarov_gacha_se_06_Gold = 11, didarov_gacha_se_06_Platinum = 12, SongSelectReleaseSong = 13,
  SongSelectDecide = 14, ClearMessageOpen1 = 15, ClearMessageOpen2 = 16, ClearMessageOpen3 = 17, ClearMessageClose1 = 18,
  ClearMessageClose2 = 19, ClearMessageClose3 = 20, GaugeUp = 21, GaugeMax = 22, MapBonusStep = 23, MapGeneralSE1 = 24, MapGeneralSE2 = 25,
  MapGeneralSE3 = 26, MapIrisIn = 27, MapIrisOut = 28, MapItemListIn = 29, MapItemSquare = 30, Unlock = 31, UnlockShort = 32,
  se_qstlive01_1 = 33, se_qstlive01_2 = 34, se_qstlive01_3 = 35, se_qstlive02 = 36, se_qstlive03 = 37, se_qstlive04 = 38, se_qstlive05 = 39,
  VsliveMatchingHolo = 40, VsliveMatchingParticle = 41, VsliveResultParticle = 42, VsliveResultRank1 = 43, VsliveResultRank2 = 44,
  VsliveResultRank3 = 45, VsliveResultRank4 = 46)

// empty for None: silence
namespace BgmIDExtension {
// Ids outside the table give an empty name too. The view points at constants and stays valid.
std::string_view GetBgmName(BgmID id);
}
// "se_001"
namespace SEExtension {
// Pads to three digits, so LevelUp, 59, gives "se_059". None isn't held back here and would give
// "se_9999"; PlaySE filters it.
std::string GetCueName(SE se);
}

void PlaySE(SE se);
// Renaming an enumerator changes the cue that is asked for.
void PlaySE(CueName cue);
// Hands any name on as it is, even an empty one.
void PlaySE(std::string_view cueName);
