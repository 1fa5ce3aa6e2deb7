#pragma once
// Why the server refuses what it is asked. Each reason has its own number; what the player reads, and the scene where the game goes
// then, stands in Refusals.cpp, which alone is compiled anew when a text changes. A new reason is a line in each of the two:
//
//   throw Refusal{TextIsTooLong, 20};                    // an operation of the server
//   if (error.errorCode == SongIsLocked) …               // the game
//   EXPECT_EQ(Refused<ResLiveStageStart>(song), SongIsLocked);
#include "Message.h"

namespace Orrery::Network {

// These end the session as those do that every request handles alike.
inline constexpr ErrorCode UnreadablePlayer{309}, NotSaved{310};

}

namespace NetworkModel {

// A number that stands here twice, or a reason without a text, does not compile.
enum Reason : int64_t {
  // ---- requests and accounts
  RequestIsFaulty = 1000,
  PasswordIsWrong = 1001,
  NameIsMissing = 1002,
  TooManyPasswords = 1003,
  TooManyNewPlayers = 1004,
  TextIsTooLong = 1005,
  DeleteSaveDataErrorCode = 999999999,

  // ---- what the player owns
  NotEnoughItems = 1101,
  NotEnough = 1102,
  CannotPayWithThis = 1103,
  CannotHoldMore = 1104,
  CannotBeReceived = 1105,
  RosterIsFull = 1106,
  ItemCannotBeSold = 1107,
  ItemHasNoUseHere = 1108,
  CharismaIsFull = 1109,
  LegendLivesAreFull = 1190,
  PresentCannotBeSold = 1191,
  SurpriseIsUnknown = 1192,

  // ---- cards
  CardIsUnknown = 1160,
  CardIsGone = 1161,
  CardHasOneSurface = 1162,
  SkillIsLocked = 1163,
  CardCannotBeSold = 1164,
  CardIsStillNeeded = 1165,

  // ---- lessons
  PupilIsMissing = 1110,
  LessonNeedsCards = 1111,
  CardIsNoMaterial = 1112,
  LevelIsFull = 1113,
  SparkleIsFull = 1114,
  CardCannotEvolve = 1115,
  PartnerIsMissing = 1116,
  PartnerIsLocked = 1117,
  PotentialIsFull = 1118,
  PotentialIsUnknown = 1119,
  StarLessonIsLocked = 1120,
  StarPartnerIsWrong = 1121,
  LessonNeedsItems = 1122,
  ItemIsNoMaterial = 1123,

  // ---- dormitories and units
  DormitoryIsLocked = 1130,
  DormitoryIsOpen = 1131,
  DormitoryIsLargest = 1132,
  DormitoryNameIsMissing = 1133,
  NothingToMove = 1134,
  CardIsInUnit = 1135,
  DormitoryIsFull = 1136,
  UnitIsUnknown = 1140,
  UnitHasWrongPlaces = 1141,
  UnitHasUnknownCard = 1142,
  UnitHasCardTwice = 1143,
  NoMoreUnits = 1144,
  NotEnoughDresses = 1145,
  StageHasWrongPlaces = 1146,

  // ---- missions, honors, home
  MissionsAreNew = 1150,
  CampaignIsOver = 1151,
  MissionHasNoReward = 1152,
  NoRewardIsWaiting = 1153,
  HonorIsNotOwned = 1154,
  MainHonorStays = 1155,
  NotForHome = 1180,
  GiftHallIsClosed = 1181,
  EnoughGifts = 1182,
  CheckedInToday = 1183,
  QuestionnaireIsClosed = 1184,

  // ---- shops
  ProductIsGone = 1200,
  CannotBuySoMany = 1201,
  ShelvesStay = 1202,
  ShopStaysOpen = 1203,
  PrizeIsGone = 1210,
  CannotTradeSoMany = 1211,
  DressIsGone = 1220,
  CannotTradeSoManyAtOnce = 1221,
  OrnamentIsGone = 1230,
  NoOrnamentIsChosen = 1231,
  OrnamentDoesNotFit = 1232,
  OrnamentsShareAPlace = 1233,
  AlreadyPurchasedErrorCode = 3901,
  PurchaseIsUnproven = 3902,
  PurchaseIsNotSaved = 3903,
  CanceledPurchaseErrorCode = 3906,

  // ---- gachas
  TimeOverExceptionCode = 2001,
  GachaHasChanged = 2002,
  CannotDrawSoMany = 2003,
  DrawnToday = 2004,
  NoIdolIsChosen = 2005,
  FirstDrawIsOver = 2006,

  // ---- lives
  SongIsNotOffered = 1300,
  SongIsUnknown = 1301,
  CannotBoost = 1302,
  NotEnoughCharisma = 1303,
  NoAutoLivesLeft = 1304,
  NoLegendLivesLeft = 1305,
  SongIsOpen = 1306,
  SongIsLocked = 1307,
  SongCannotBeOpened = 1308,
  SongIsForEvent = 1309,
  LiveIsOver = 1310,
  NotClearedYet = 1311,
  NoSkipsLeft = 1312,
  CannotSingByItself = 1313,
  RoomIsClosed = 1320,
  RoomHasNoSongs = 1322,
  VersusIsClosed = 1323,
  ReplayIsNotSent = 1330,
  ReplayIsDamaged = 1331,
  ReplayIsGone = 1332,

  // ---- events
  EventIsNotHeld = 1400,
  NotEnoughEventCp = 1401,
  EventIsOver = 1403,  // leads to its top
  BoxStays = 1411,
  NotEnoughInBox = 1412,
  NotEnoughPoints = 1413,
  MedleyIsUnknown = 1420,
  NotEnoughSongs = 1421,
  PickedMedleyIsWaiting = 1422,
  MedleyIsImpossible = 1423,
  CannotExtend = 1424,
  NotEnoughMacarons = 1425,
  QuestCannotBeSkipped = 1430,

  // ---- battles
  NoTeamIsChosen = 1440,
  IdolHasNoTeam = 1441,
  TeamStays = 1442,
  SiteIsUnknown = 1443,
  SiteIsClosed = 1444,
  NotEnoughGuerrillaPoints = 1445,
  BattleIsOver = 1446,
  OpponentStays = 1447,
  CannotUseGimmick = 1448,
  BattlesHaveNotBegun = 1449,
  OutOfTermErrorCode = 3251,  // unless it comes again, as all do here
  UnitIsEmpty = 1450,
  CannotFight = 1451,
  BattleLevelIsLocked = 1452,
  GuestHasLeft = 1453,
  BossIsUnknown = 1460,
  BossHasLeft = 1461,
  BossIsBeaten = 1462,
  BossIsBeatenByOthers = 1463,
  HelpIsComing = 1464,
  NoFriendsToHelp = 1465,
  TooManyBosses = 1466,
  NotPlayAreaErrorCode = 3315,

  // ---- stories
  EpisodeIsUnknown = 1500,
  EpisodeIsLocked = 1501,
  EpisodeIsOpen = 1502,
  EpisodeIsUnread = 1503,
  PageIsUnknown = 1504,
  NoMoreBookmarks = 1505,
  BookmarkIsGone = 1506,

  // ---- people
  UserIsUnknown = 1600,
  CannotAskToBeFriends = 1601,
  FriendsAreFull = 1602,
  FriendRequestIsGone = 1603,
  NoFriend = 1604,
  CommentIsMissing = 1605,
  SettingIsUnknown = 1606,
  AsksToBeFriends = 1607,
  TheirFriendsAreFull = 1608,
};

struct ReasonText {
  std::string_view text;                        // `{}` stands for what the server fills in
  std::string_view toScene{};
};
ReasonText TextOf(Reason reason);

}
