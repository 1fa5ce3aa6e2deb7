#pragma once
// The vocabulary of cards and idols. The numbers travel in replies and stand in the master tables.
#include "engine/core/Enumeration.h"

// ---- cards
ENUMERATION(Rarity, int32_t, None = 0, Bronze = 1, BronzeS = 2, Silver = 3, SilverS = 4, Gold = 5, GoldS = 6, GoldPlus = 7, GoldPlusS = 8,
  Platinum = 9, PlatinumS = 10, Birthday = 11, BirthdayS = 12)
// 1 to 5 are the base types; 6 to 10 their superior forms in the same order.
ENUMERATION(CardType, int32_t, None = 0, Vocalist = 1, VarietyIdol = 2, Model = 3, Player = 4, Dancer = 5, GrandVoice = 6, Comedienne = 7,
  Actress = 8, StarPlayer = 9, LeadDancer = 10, NoType = 11)
// What a song asks for.
ENUMERATION(LiveCardType, int32_t, NoType = 0, Vocal = 1, Variety = 2, Model = 3, Player = 4, Dancer = 5)
ENUMERATION(CardRole, int32_t, Normal = 0, SparkleJoker = 1, SpecialLessonJoker = 2, GroupLessonJoker = 3, StarLessonPartner = 4)
ENUMERATION(SkillType, int32_t, Leader = 1, Member = 2)       // of card battles

// ---- what makes a card grow
ENUMERATION(SparkleGaugeId, int32_t, None = 0, Bronze = 1, Silver = 2, Gold = 3, Platinum = 4)
ENUMERATION(PotentialGaugeType, int32_t, None = 0, BattleLeaderSkill = 1, SubType = 2, SuperiorType = 3, StarRarity = 4)
ENUMERATION(IntimatePosition, int32_t, Inferior = 0, Superior = 1)

// ---- what a card does in a live
ENUMERATION(LiveSkillType, int32_t, None = 0, EvaluationExpand = 1, ScoreUp = 2, TensionUp = 3, ComboBonusUp = 4, Multiple = 5,
  ComboContinue = 6, ScoreUpPerfect = 7, DamageGuard = 8, ScoreUpWithUnitBonus = 9, ScoreUpWithLeaderBonus = 10, ScoreHarmony = 11,
  ScoreFrenzy = 12, Max = 13)

// ---- idols
// The groups and generations that they belong to; Total stands for all of them together.
ENUMERATION(IdolSegmentType, int32_t, Total = 0, Tamsel = 1, Rival = 2, Enemy = 3, Legend = 4, Other = 5, FutureAge3 = 6, RavivaRive = 7,
  TamselW = 8, Groves = 9, Zoviv = 10)
// The tabs of their lists.
ENUMERATION(IdolSegmentCategoryType, int32_t, Total = 0, Age1 = 1, Age2 = 2, Age3 = 3, Age4 = 4, Others = 901)
// When a line is spoken; a line may have several of these.
ENUMERATION(CharacterVoiceType, int32_t, MyPageDefault = 2, MyPageTap = 4, MyPageTimer = 8, LiveResultS = 1024, LiveResult = 2048,
  LiveStart = 4096, LiveSkill = 8192, FullCombo = 16384, LiveDialog = 32768)
