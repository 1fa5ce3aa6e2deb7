#pragma once
// Why the server refuses what it is asked. Each reason has its own number, what the player reads, and the scene where the game goes
// then, if any; `{}` stands for what the server fills in:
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

struct Reason {
  int64_t number;
  std::string_view text;
  std::string_view toScene{};
  constexpr operator int64_t() const { return number; }
};

template<int64_t number> struct ReasonNumber;
// A number that stands here twice does not compile.
#define REFUSAL(Name, number, ...)                                                                                                         \
  template<> struct ReasonNumber<number> {};                                                                                               \
  inline constexpr Reason Name{number, __VA_ARGS__};

// ---- requests and accounts

REFUSAL(RequestIsFaulty, 1000, "通信の内容が正しくありません。")
REFUSAL(PasswordIsWrong, 1001, "IDまたはパスワードが違います。")
REFUSAL(NameIsMissing, 1002, "名前を入力してください。")
REFUSAL(TooManyPasswords, 1003, "まちがいが続いたので、10分たってから、もう一度お試しください。")
REFUSAL(TooManyNewPlayers, 1004, "新しいユーザーが続いたので、10分たってから、もう一度お試しください。")
REFUSAL(TextIsTooLong, 1005, "{}文字以内で入力してください。")
REFUSAL(DeleteSaveDataErrorCode, 999999999, "はじめからプレイしてください。")

// ---- what the player owns

REFUSAL(NotEnoughItems, 1101, "アイテムが足りません。")
REFUSAL(NotEnough, 1102, "{}が足りません。")
REFUSAL(CannotPayWithThis, 1103, "これは支払いに使えません。")
REFUSAL(CannotHoldMore, 1104, "{}は、もうこれ以上持てません。")
REFUSAL(CannotBeReceived, 1105, "受け取れないものが含まれています。")
REFUSAL(RosterIsFull, 1106, "所属アイドルがいっぱいです。\n寮に移すか、カードを売却してから、もう一度お試しください。")
REFUSAL(ItemCannotBeSold, 1107, "このアイテムは売れません。")
REFUSAL(ItemHasNoUseHere, 1108, "このアイテムは、ここでは使えません。")
REFUSAL(CharismaIsFull, 1109, "CPは、もういっぱいです。")
REFUSAL(LegendLivesAreFull, 1190, "LEGENDの挑戦回数は、減っていません。")
REFUSAL(PresentCannotBeSold, 1191, "売却できないプレゼントが含まれています。")
REFUSAL(SurpriseIsUnknown, 1192, "中身がわかりません。")

// ---- cards

REFUSAL(CardIsUnknown, 1160, "このカードは見つかりません。")
REFUSAL(CardIsGone, 1161, "このアイドルは、もうここにいません。")
REFUSAL(CardHasOneSurface, 1162, "このカードの絵柄は、1種類だけです。")
REFUSAL(SkillIsLocked, 1163, "このスキルは、まだ使えません。")
REFUSAL(CardCannotBeSold, 1164, "売却できないカードが含まれています。")
REFUSAL(CardIsStillNeeded, 1165, "保護中のカードや、ユニットに入っているカードは、売却できません。")

// ---- lessons

REFUSAL(PupilIsMissing, 1110, "レッスンを受けるアイドルが見つかりません。")
REFUSAL(LessonNeedsCards, 1111, "レッスンに使うカードを選んでください。")
REFUSAL(CardIsNoMaterial, 1112, "このカードは、このレッスンでは使えません。")
REFUSAL(LevelIsFull, 1113, "レベルは、もう上限まで上がっています。")
REFUSAL(SparkleIsFull, 1114, "このSPARKLEゲージは、もういっぱいです。")
REFUSAL(CardCannotEvolve, 1115, "このアイドルは、スペシャルレッスンを受けられません。")
REFUSAL(PartnerIsMissing, 1116, "パートナーのアイドルを選んでください。")
REFUSAL(PartnerIsLocked, 1117, "保護中のアイドルは、パートナーになれません。")
REFUSAL(PotentialIsFull, 1118, "この才能は、もう育ちきっています。")
REFUSAL(PotentialIsUnknown, 1119, "このアイドルには、この才能がありません。")
REFUSAL(StarLessonIsLocked, 1120, "STAR LESSONの条件を満たしていません。")
REFUSAL(StarPartnerIsWrong, 1121, "STAR LESSONのパートナーが違います。")
REFUSAL(LessonNeedsItems, 1122, "レッスンに使うものを選んでください。")
REFUSAL(ItemIsNoMaterial, 1123, "このアイテムは、このレッスンでは使えません。")

// ---- dormitories and units

REFUSAL(DormitoryIsLocked, 1130, "この寮は、まだ使えません。")
REFUSAL(DormitoryIsOpen, 1131, "この寮は、もう使えます。")
REFUSAL(DormitoryIsLargest, 1132, "この寮は、これ以上広げられません。")
REFUSAL(DormitoryNameIsMissing, 1133, "寮の名前を入れてください。")
REFUSAL(NothingToMove, 1134, "移動するアイドルと行き先を選んでください。")
REFUSAL(CardIsInUnit, 1135, "ユニットに入っているアイドルは、移動できません。")
REFUSAL(DormitoryIsFull, 1136, "行き先がいっぱいです。")
REFUSAL(UnitIsUnknown, 1140, "ユニットが見つかりません。")
REFUSAL(UnitHasWrongPlaces, 1141, "ユニットの並びが正しくありません。")
REFUSAL(UnitHasUnknownCard, 1142, "いないアイドルが、ユニットに入っています。")
REFUSAL(UnitHasCardTwice, 1143, "同じアイドルが、ふたつの場所に入っています。")
REFUSAL(NoMoreUnits, 1144, "ユニットは、これ以上ふやせません。")
REFUSAL(NotEnoughDresses, 1145, "衣装の数が足りません。")
REFUSAL(StageHasWrongPlaces, 1146, "ステージの並びが正しくありません。")

// ---- missions, honors, home

REFUSAL(MissionsAreNew, 1150, "ミッションが新しくなっています。\nもう一度たしかめてください。", "Mission")
REFUSAL(CampaignIsOver, 1151, "このキャンペーンは終了しました。")
REFUSAL(MissionHasNoReward, 1152, "このミッションの報酬は、受け取れません。")
REFUSAL(NoRewardIsWaiting, 1153, "受け取れる報酬がありません。")
REFUSAL(HonorIsNotOwned, 1154, "この称号は、まだ持っていません。")
REFUSAL(MainHonorStays, 1155, "メインの称号は、はずせません。")
REFUSAL(NotForHome, 1180, "これは、ホームに飾れません。")
REFUSAL(GiftHallIsClosed, 1181, "このホールは、いまは閉まっています。")
REFUSAL(EnoughGifts, 1182, "もう、両手いっぱいに受け取ってくれました。")
REFUSAL(CheckedInToday, 1183, "ここでのチェックインは、今日はもうすんでいます。\nまた明日、来てくださいね。")
REFUSAL(QuestionnaireIsClosed, 1184, "このアンケートは、受け付けていません。")

// ---- shops

REFUSAL(ProductIsGone, 1200, "この商品は、もう売っていません。", "Shop")
REFUSAL(CannotBuySoMany, 1201, "一度に買える数を超えています。")
REFUSAL(ShelvesStay, 1202, "ラインナップは変えられません。")
REFUSAL(ShopStaysOpen, 1203, "このお店は閉められません。")
REFUSAL(PrizeIsGone, 1210, "この景品は、もう交換できません。")
REFUSAL(CannotTradeSoMany, 1211, "交換できる数を超えています。")
REFUSAL(DressIsGone, 1220, "この衣装は、もう交換できません。")
REFUSAL(CannotTradeSoManyAtOnce, 1221, "一度に交換できる数を超えています。")
REFUSAL(OrnamentIsGone, 1230, "このコーデアイテムは、もうありません。")
REFUSAL(NoOrnamentIsChosen, 1231, "コーデアイテムを選んでください。")
REFUSAL(OrnamentDoesNotFit, 1232, "ここには、まだつけられません。")
REFUSAL(OrnamentsShareAPlace, 1233, "ひとつの場所に、ふたつはつけられません。")
REFUSAL(AlreadyPurchasedErrorCode, 3901, "この購入は、すでに反映されています。")
REFUSAL(PurchaseIsUnproven, 3902, "購入を確認できませんでした。")
REFUSAL(PurchaseIsNotSaved, 3903, "サーバーに保存できませんでした。\nディスクの空きを確かめて、もう一度お試しください。")
REFUSAL(CanceledPurchaseErrorCode, 3906, "この購入は、取り消されています。")

// ---- gachas

REFUSAL(TimeOverExceptionCode, 2001, "このオーディションは終了しました。")
REFUSAL(GachaHasChanged, 2002, "オーディションの内容が変わりました。もう一度選んでください。")
REFUSAL(CannotDrawSoMany, 2003, "一度に引ける数を超えています。")
REFUSAL(DrawnToday, 2004, "きょうはもう終わりました。またあした！")
REFUSAL(NoIdolIsChosen, 2005, "アイドルを選んでください。")
REFUSAL(FirstDrawIsOver, 2006, "いまは、このガチャを引けません。")

// ---- lives

REFUSAL(SongIsNotOffered, 1300, "この曲は、いまはライブできません。")
REFUSAL(SongIsUnknown, 1301, "この曲は見つかりませんでした。")
REFUSAL(CannotBoost, 1302, "このブーストは使えません。")
REFUSAL(NotEnoughCharisma, 1303, "CPが足りません。")
REFUSAL(NoAutoLivesLeft, 1304, "オートライブはもうできません。")
REFUSAL(NoLegendLivesLeft, 1305, "きょうのLEGENDは、もう挑戦できません。")
REFUSAL(SongIsOpen, 1306, "この曲は、もう開放されています。")
REFUSAL(SongIsLocked, 1307, "この曲は、まだ開放されていません。")
REFUSAL(SongCannotBeOpened, 1308, "この曲の開放条件が、まだそろっていません。")
REFUSAL(SongIsForEvent, 1309, "この曲は、イベントの中でだけライブできます。")
REFUSAL(LiveIsOver, 1310, "このライブはすでに終わっています。", "Home")
REFUSAL(NotClearedYet, 1311, "一度クリアすると、スキップできるようになります。")
REFUSAL(NoSkipsLeft, 1312, "きょうのスキップは、もうおしまいです。")
REFUSAL(CannotSingByItself, 1313, "オートライブは、一度クリアした譜面でできます。")
REFUSAL(RoomIsClosed, 1320, "ルームはすでに閉じています。")
REFUSAL(RoomHasNoSongs, 1322, "いまはライブできる曲がありません。")
REFUSAL(VersusIsClosed, 1323, "いまは受付の時間外です。\n日本時間の朝6時から参加できます。")
REFUSAL(ReplayIsNotSent, 1330, "このリプレイは、まだ送られていません。")
REFUSAL(ReplayIsDamaged, 1331, "リプレイのデータがこわれています。")
REFUSAL(ReplayIsGone, 1332, "このリプレイは、もう見られません。")

// ---- events

REFUSAL(EventIsNotHeld, 1400, "このイベントは開催されていません。", "Home")
REFUSAL(NotEnoughEventCp, 1401, "{}が足りません。")
REFUSAL(EventIsOver, 1403, "このイベントは終わりました。")      // leads to its top
REFUSAL(BoxStays, 1411, "目玉の賞品が出るまで、BOXは新しくできません。")
REFUSAL(NotEnoughInBox, 1412, "BOXの残りが足りません。")
REFUSAL(NotEnoughPoints, 1413, "ポイントが足りません。")
REFUSAL(MedleyIsUnknown, 1420, "この難易度のメドレーはありません。")
REFUSAL(NotEnoughSongs, 1421, "メドレーの曲が足りません。")
REFUSAL(PickedMedleyIsWaiting, 1422, "選んだ曲のメドレーを、先にライブしてください。")
REFUSAL(MedleyIsImpossible, 1423, "この組み合わせのメドレーは作れません。")
REFUSAL(CannotExtend, 1424, "これ以上は延長できません。")
REFUSAL(NotEnoughMacarons, 1425, "マカロンが足りません。")
REFUSAL(QuestCannotBeSkipped, 1430, "このミッションは、スキップできません。")

// ---- battles

REFUSAL(NoTeamIsChosen, 1440, "まずは、応援するチームを選んでください。", "JackTop")
REFUSAL(IdolHasNoTeam, 1441, "このアイドルのチームには入れません。")
REFUSAL(TeamStays, 1442, "チームは、このイベントが終わるまで変えられません。")
REFUSAL(SiteIsUnknown, 1443, "このサイトは、地図にありません。")
REFUSAL(SiteIsClosed, 1444, "このサイトには、いまは挑戦できません。")
REFUSAL(NotEnoughGuerrillaPoints, 1445, "ゲリラポイントが足りません。")
REFUSAL(BattleIsOver, 1446, "このバトルは、もう終わっています。")
REFUSAL(OpponentStays, 1447, "もう相手は変えられません。")
REFUSAL(CannotUseGimmick, 1448, "このしかけは使えません。")
REFUSAL(BattlesHaveNotBegun, 1449, "バトルは、まだはじまっていません。", "JackTop")
REFUSAL(OutOfTermErrorCode, 3251, "このイベントは終わりました。")          // unless it comes again, as all do here
REFUSAL(UnitIsEmpty, 1450, "バトルに出るユニットに、アイドルがいません。")
REFUSAL(CannotFight, 1451, "この相手とは、いまはバトルできません。")
REFUSAL(BattleLevelIsLocked, 1452, "このレベルには、まだ挑戦できません。")
REFUSAL(GuestHasLeft, 1453, "相手はもう帰ってしまいました。")
REFUSAL(BossIsUnknown, 1460, "このボスは、もういません。")
REFUSAL(BossHasLeft, 1461, "時間切れで、このボスは帰ってしまいました。")
REFUSAL(BossIsBeaten, 1462, "みんなの応援で、このボスに勝ちました！\nレイドptは、イベントのトップで受けとれます。")
REFUSAL(BossIsBeatenByOthers, 1463, "このボスには、ほかのみんなが勝ちました。")
REFUSAL(HelpIsComing, 1464, "もう応援をよびました。")
REFUSAL(NoFriendsToHelp, 1465, "応援をたのめるフレンドがいません。")
REFUSAL(TooManyBosses, 1466, "同時に戦えるボスは五体までです。")
REFUSAL(NotPlayAreaErrorCode, 3315, "このボードには、いまは入れません。")

// ---- stories

REFUSAL(EpisodeIsUnknown, 1500, "このエピソードは見つかりませんでした。")
REFUSAL(EpisodeIsLocked, 1501, "このエピソードは、まだ読めません。")
REFUSAL(EpisodeIsOpen, 1502, "このエピソードは、もう読めます。")
REFUSAL(EpisodeIsUnread, 1503, "最後まで読むと、シェアできます。")
REFUSAL(PageIsUnknown, 1504, "このページには、しおりをはさめません。")
REFUSAL(NoMoreBookmarks, 1505, "しおりは、これ以上はさめません。")
REFUSAL(BookmarkIsGone, 1506, "このしおりは、もうありません。")

// ---- people

REFUSAL(UserIsUnknown, 1600, "このユーザーは見つかりませんでした。")
REFUSAL(CannotAskToBeFriends, 1601, "このユーザーには、もう申請できません。")
REFUSAL(FriendsAreFull, 1602, "フレンドがいっぱいです。")
REFUSAL(FriendRequestIsGone, 1603, "この申請は、もうありません。")
REFUSAL(NoFriend, 1604, "このユーザーはフレンドではありません。")
REFUSAL(CommentIsMissing, 1605, "コメントを入力してください。")
REFUSAL(SettingIsUnknown, 1606, "この設定は使えません。")
REFUSAL(AsksToBeFriends, 1607, "このユーザーからも、申請が届いています。\nフレンド画面でお返事してください。")
REFUSAL(TheirFriendsAreFull, 1608, "相手のフレンドがいっぱいです。")

#undef REFUSAL
}
