#pragma once
// The vocabulary of what a player owns, spends and reaches. The numbers travel in requests and replies.
#include "engine/core/Enumeration.h"

// ---- rewards
ENUMERATION(RewardType, int32_t, None = 0, Card = 1, Item = 2, Money = 3, FriendPoint = 4, Exp = 5, CollectItem = 6, ScenarioMemory = 7,
  EventPoint = 8, ZenithCoin = 9, ZenithPoint = 10, AuraExp = 11, AuraMotivation = 12, Ornament = 13, Episode = 14, Random = 15, Honor = 16,
  CostumeTicket = 17, PaidCoin = 18, Dress = 19, RaidPoint = 20, Background = 21, Music = 22, Mail = 23, VividEnergy = 24, UserPoint = 25,
  Illust = 26, AuraLvBonus = 27)

// ---- items
ENUMERATION(ItemCategory, int32_t, None = 0, Recovery = 1, ProduceItem = 2, Ticket = 4, EventItem = 5, Other = 99)
ENUMERATION(ItemEffectKind, int32_t, None = 0, Percentage = 1, Fixed = 2)
// Read together with the category: the numbers repeat.
ENUMERATION(ItemEffectType, int32_t, None = 0, Charisma = 2, Legend = 3,  // Recovery
  VocalistPotentialUp = 1, VarietyIdolPotentialUp = 2, ModelPotentialUp = 3, PlayerPotentialUp = 4, DancerPotentialUp = 5,  // ProduceItem
  CanGacha = 1, PrizeShop = 3,  // Ticket
  Mic = 1, Speaker = 3, SpyPipkin = 4, EpCharge = 5, TryPoint = 6, MediaJack = 7, EpRecorder = 8, VividEnergy = 9, MeteorsEnergy = 10,
  MedleyBoost = 11, MedleySongSelect = 12, MelodicEnergy = 13, MelodicLight = 14,  // EventItem
  CorrectGuard = 1, CardExtend = 2, EpKey = 3, AutoTicket = 4, MusicKey = 5, ExchangeTicket = 6, StarLessonTicket = 7)  // Other
// The items that the game itself refers to. Their names are parts of settings keys.
ENUMERATION(ItemID, int32_t, CharismaRefill = 3, CharismaRefillHalf = 4, PCookeyS = 6, PCakeS = 10, PCandyS = 14, PGumS = 18, PIceS = 22,
  RaidBoostItem = 29, CardExtension = 30, EpisodeKeyId = 43, GalaliveRecoveryHalf = 50, StarTicketG = 53, StarTicketP = 54, DreamMedal = 64,
  StarTicketGPlus = 65, FreeAutoTicket = 68, PaidAutoTicket = 69, CoopliveRecovery = 71, MedleyPointBoost = 72, MedleySongSelect = 73,
  MusicKeyId = 75, LegendRecovery = 76, StarLessonTicket = 92, GalamedleyPointBoost = 2121, QstLivePointBoost = 2143,
  VslivePointBoost = 2151, DmgracePointBoost = 2161)

// ---- what recovers with time and what a live or a battle costs
ENUMERATION(GaugeType, int32_t, _ = 0, Charisma = 1, Event = 2, Legend = 3)
ENUMERATION(ConsumeResourceType, int32_t, None = -1, Charisma = 0, TryPoint = 1, LivePoint = 2, VividEnergy = 3, FreeResouceType01 = 4,
  EpRecorder = 5, GuerrillaPoint = 6, MeteorsEnergy = 7, MelodicEnergy = 8)

// ---- honors: titles on a player's profile
ENUMERATION(HonorCategory, int32_t, Mission = 1, Event = 2, CheckIn = 3)
ENUMERATION(HonorSlotType, int32_t, Main = 0, Sub = 1)
ENUMERATION(HonorFilterType, int32_t, All = 0, Mission = 1, Event = 2)

// ---- lives, events, episodes and other players, as far as the player's own state knows them
ENUMERATION(LivePlayMode, int32_t, Normal = 0, Auto = 1, Practice = 2, Skip = 3)
ENUMERATION(LiveStageRecordType, int32_t, None = 0, Score = 1, Combo = 2, Clear = 3, FullPrefact = 4)
ENUMERATION(OpenEventType, int32_t, None = 0, Pvp = 1, Raid = 2, Live = 3, ParadeMatch = 4, EventWebview = 5, Galalive = 6, Jack = 7,
  Vote = 8, LiveFesta = 9, Eplive = 10, Medlive = 11, Galamedley = 12, CoopLive = 13, QstLive = 14, Vslive = 15, Dmgrace = 16)
ENUMERATION(EpisodeCategory, int32_t, Main = 0, Sub = 1, Event = 2)
ENUMERATION(RelationType, int32_t, NoRelation = 0, Friend = 1, Requesting = 2, Receiving = 3, Myself = 4)
