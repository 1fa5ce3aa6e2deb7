/*
 * Describes the rows that lead from a screen to its help. A HelpClientLocationId leads to a
 * category of the server's page, and a HelpPopupId with a sub id to a numbered set of pictures.
 */
#pragma once
// Where the help of each screen is.
#include "foundation/Ids.h"
#include "storage/MasterBase.h"

// The numbers are the keys of HelpClientMaster rows, so a changed one would open another screen's
// help. None tells HelpOpener that there is no page to open.
ENUMERATION(HelpClientLocationId, int32_t, None = 0, Player = 1, Friend = 2, Map = 3, Option = 4, DressShop = 5, CheckIn = 6, Mission = 7,
  Shop = 8, LiveSkip = 9, IdolTop = 10, IdolPossession = 11, IdolSale = 12, Unit = 13, DanceUnit = 14, Character = 15, CharacterDetail = 16,
  CharacterAura = 17, CharacterOrnament = 18, Ornament = 19, LessonIdol = 20, LessonDetail = 21, EpisodeTop = 22, EpisodeMain = 23,
  EpisodeSub = 24, EpisodeEvent = 25, SongSelect = 26, TotalRating = 27, AutoLive = 28, CpBoost = 29, CardStatus = 30, CardSparkle = 31,
  CardPotential = 32, CardAura = 33, CardOrnament = 34, BattleStage = 35, LegendBoss = 36, BattleCpBoost = 37, Dress = 38,
  MypageCustom = 39, DreamGauge = 40)

// A part of the server's help page.
struct HelpClientMaster : MasterBase<HelpClientMaster> {
  RECORD(HelpClientMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;                    // HelpClientLocationId
  FIELD(CategoryId, int32_t) = 0;
  FIELD(SubId, int32_t) = 0;
  RECORD_END
  static const HelpClientMaster* GetByPK(int32_t id);
};

// A popup of pictures.
struct HelpPopupMaster : MasterBase<HelpPopupMaster> {
  RECORD(HelpPopupMaster, Engine::NoBase)
  FIELD(HelpPopupId, int64_t) = 0;
  // Tells apart several sets under one HelpPopupId; HelpOpener asks for 0.
  FIELD(SubId, int64_t) = 0;
  // With zero or less, HasHelpPopup says no and nothing opens.
  FIELD(NumberOfPages, int64_t) = 0;
  FIELD(BaseFileName, std::string);
  RECORD_END
  static const HelpPopupMaster* GetByPK(::HelpPopupId id, int32_t subId);
};
