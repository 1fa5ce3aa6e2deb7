/*
 * Turns the reason for which a request is refused into the Japanese text for the player. It is a
 * plain lookup without state, so calls can come in any order. Four texts have a gap, written {},
 * that is handed back unfilled, and six entries carry a second string beside the text, such as
 * "Home" or "Shop". The compiler guards the table: a new enumerator of Reason needs its case here
 * before the file builds.
 */
#include "Refusals.h"

// A reason without a text is an error, as is a number that two of them have.
#pragma GCC diagnostic error "-Wswitch"

namespace NetworkModel {

// Returns the entry by value and leaves filling a gap to the caller, since the missing word or
// number is not known here. A text shown without that step would have a bare {} in it.
ReasonText TextOf(Reason reason) {
  // Must stay without a default label: that would silence -Wswitch, and a forgotten reason would
  // build unnoticed. The order of the cases has no effect; the groups are there for the reader.
  switch (reason) {
    // ---- requests and accounts
    case RequestIsFaulty: return {"通信の内容が正しくありません。"};
    // One text for a wrong ID and a wrong password, so the answer does not tell which of them
    // failed.
    case PasswordIsWrong: return {"IDまたはパスワードが違います。"};
    case NameIsMissing: return {"名前を入力してください。"};
    // The ten minutes are written into the text, here and in the next case, so both have to change
    // along with the waiting time.
    case TooManyPasswords: return {"まちがいが続いたので、10分たってから、もう一度お試しください。"};
    case TooManyNewPlayers: return {"新しいユーザーが続いたので、10分たってから、もう一度お試しください。"};
    // The gap takes the greatest length: with 20 it reads 20文字以内で入力してください。
    case TextIsTooLong: return {"{}文字以内で入力してください。"};
    case DeleteSaveDataErrorCode: return {"はじめからプレイしてください。"};
    // ---- what the player owns
    case NotEnoughItems: return {"アイテムが足りません。"};
    // The gap takes the name of what is short. With マカロン the result equals the fixed text of
    // NotEnoughMacarons.
    case NotEnough: return {"{}が足りません。"};
    case CannotPayWithThis: return {"これは支払いに使えません。"};
    case CannotHoldMore: return {"{}は、もうこれ以上持てません。"};
    case CannotBeReceived: return {"受け取れないものが含まれています。"};
    // The line break parts the problem from the two ways out, moving idols to a dormitory or
    // selling cards.
    case RosterIsFull: return {"所属アイドルがいっぱいです。\n寮に移すか、カードを売却してから、もう一度お試しください。"};
    case ItemCannotBeSold: return {"このアイテムは売れません。"};
    case ItemHasNoUseHere: return {"このアイテムは、ここでは使えません。"};
    case CharismaIsFull: return {"CPは、もういっぱいです。"};
    case LegendLivesAreFull: return {"LEGENDの挑戦回数は、減っていません。"};
    case PresentCannotBeSold: return {"売却できないプレゼントが含まれています。"};
    case SurpriseIsUnknown: return {"中身がわかりません。"};
    // ---- cards
    case CardIsUnknown: return {"このカードは見つかりません。"};
    case CardIsGone: return {"このアイドルは、もうここにいません。"};
    case CardHasOneSurface: return {"このカードの絵柄は、1種類だけです。"};
    case SkillIsLocked: return {"このスキルは、まだ使えません。"};
    case CardCannotBeSold: return {"売却できないカードが含まれています。"};
    // Covers two causes, protection and a place in a unit, without saying which one applies.
    case CardIsStillNeeded: return {"保護中のカードや、ユニットに入っているカードは、売却できません。"};
    // ---- lessons
    case PupilIsMissing: return {"レッスンを受けるアイドルが見つかりません。"};
    case LessonNeedsCards: return {"レッスンに使うカードを選んでください。"};
    case CardIsNoMaterial: return {"このカードは、このレッスンでは使えません。"};
    case LevelIsFull: return {"レベルは、もう上限まで上がっています。"};
    case SparkleIsFull: return {"このSPARKLEゲージは、もういっぱいです。"};
    case CardCannotEvolve: return {"このアイドルは、スペシャルレッスンを受けられません。"};
    case PartnerIsMissing: return {"パートナーのアイドルを選んでください。"};
    case PartnerIsLocked: return {"保護中のアイドルは、パートナーになれません。"};
    case PotentialIsFull: return {"この才能は、もう育ちきっています。"};
    case PotentialIsUnknown: return {"このアイドルには、この才能がありません。"};
    case StarLessonIsLocked: return {"STAR LESSONの条件を満たしていません。"};
    case StarPartnerIsWrong: return {"STAR LESSONのパートナーが違います。"};
    case LessonNeedsItems: return {"レッスンに使うものを選んでください。"};
    case ItemIsNoMaterial: return {"このアイテムは、このレッスンでは使えません。"};
    // ---- dormitories and units
    case DormitoryIsLocked: return {"この寮は、まだ使えません。"};
    case DormitoryIsOpen: return {"この寮は、もう使えます。"};
    case DormitoryIsLargest: return {"この寮は、これ以上広げられません。"};
    case DormitoryNameIsMissing: return {"寮の名前を入れてください。"};
    case NothingToMove: return {"移動するアイドルと行き先を選んでください。"};
    case CardIsInUnit: return {"ユニットに入っているアイドルは、移動できません。"};
    case DormitoryIsFull: return {"行き先がいっぱいです。"};
    case UnitIsUnknown: return {"ユニットが見つかりません。"};
    case UnitHasWrongPlaces: return {"ユニットの並びが正しくありません。"};
    case UnitHasUnknownCard: return {"いないアイドルが、ユニットに入っています。"};
    case UnitHasCardTwice: return {"同じアイドルが、ふたつの場所に入っています。"};
    case NoMoreUnits: return {"ユニットは、これ以上ふやせません。"};
    case NotEnoughDresses: return {"衣装の数が足りません。"};
    case StageHasWrongPlaces: return {"ステージの並びが正しくありません。"};
    // ---- missions, honors, home
    case MissionsAreNew: return {"ミッションが新しくなっています。\nもう一度たしかめてください。", "Mission"};
    case CampaignIsOver: return {"このキャンペーンは終了しました。"};
    case MissionHasNoReward: return {"このミッションの報酬は、受け取れません。"};
    case NoRewardIsWaiting: return {"受け取れる報酬がありません。"};
    case HonorIsNotOwned: return {"この称号は、まだ持っていません。"};
    case MainHonorStays: return {"メインの称号は、はずせません。"};
    case NotForHome: return {"これは、ホームに飾れません。"};
    case GiftHallIsClosed: return {"このホールは、いまは閉まっています。"};
    case EnoughGifts: return {"もう、両手いっぱいに受け取ってくれました。"};
    // Promises that the place works again tomorrow, so it fits a limit that is counted by day.
    case CheckedInToday: return {"ここでのチェックインは、今日はもうすんでいます。\nまた明日、来てくださいね。"};
    case QuestionnaireIsClosed: return {"このアンケートは、受け付けていません。"};
    // ---- shops
    case ProductIsGone: return {"この商品は、もう売っていません。", "Shop"};
    case CannotBuySoMany: return {"一度に買える数を超えています。"};
    case ShelvesStay: return {"ラインナップは変えられません。"};
    case ShopStaysOpen: return {"このお店は閉められません。"};
    case PrizeIsGone: return {"この景品は、もう交換できません。"};
    case CannotTradeSoMany: return {"交換できる数を超えています。"};
    case DressIsGone: return {"この衣装は、もう交換できません。"};
    case CannotTradeSoManyAtOnce: return {"一度に交換できる数を超えています。"};
    case OrnamentIsGone: return {"このコーデアイテムは、もうありません。"};
    case NoOrnamentIsChosen: return {"コーデアイテムを選んでください。"};
    case OrnamentDoesNotFit: return {"ここには、まだつけられません。"};
    case OrnamentsShareAPlace: return {"ひとつの場所に、ふたつはつけられません。"};
    case AlreadyPurchasedErrorCode: return {"この購入は、すでに反映されています。"};
    case PurchaseIsUnproven: return {"購入を確認できませんでした。"};
    // Asks the player to try again, so it fits a purchase that can still be repeated, unlike
    // AlreadyPurchasedErrorCode, whose purchase has already taken effect.
    case PurchaseIsNotSaved: return {"サーバーに保存できませんでした。\nディスクの空きを確かめて、もう一度お試しください。"};
    case CanceledPurchaseErrorCode: return {"この購入は、取り消されています。"};
    // ---- gachas
    case TimeOverExceptionCode: return {"このオーディションは終了しました。"};
    case GachaHasChanged: return {"オーディションの内容が変わりました。もう一度選んでください。"};
    case CannotDrawSoMany: return {"一度に引ける数を超えています。"};
    case DrawnToday: return {"きょうはもう終わりました。またあした！"};
    case NoIdolIsChosen: return {"アイドルを選んでください。"};
    case FirstDrawIsOver: return {"いまは、このガチャを引けません。"};
    // ---- lives
    case SongIsNotOffered: return {"この曲は、いまはライブできません。"};
    case SongIsUnknown: return {"この曲は見つかりませんでした。"};
    case CannotBoost: return {"このブーストは使えません。"};
    case NotEnoughCharisma: return {"CPが足りません。"};
    case NoAutoLivesLeft: return {"オートライブはもうできません。"};
    case NoLegendLivesLeft: return {"きょうのLEGENDは、もう挑戦できません。"};
    case SongIsOpen: return {"この曲は、もう開放されています。"};
    case SongIsLocked: return {"この曲は、まだ開放されていません。"};
    case SongCannotBeOpened: return {"この曲の開放条件が、まだそろっていません。"};
    case SongIsForEvent: return {"この曲は、イベントの中でだけライブできます。"};
    case LiveIsOver: return {"このライブはすでに終わっています。", "Home"};
    case NotClearedYet: return {"一度クリアすると、スキップできるようになります。"};
    case NoSkipsLeft: return {"きょうのスキップは、もうおしまいです。"};
    case CannotSingByItself: return {"オートライブは、一度クリアした譜面でできます。"};
    case RoomIsClosed: return {"ルームはすでに閉じています。"};
    case RoomHasNoSongs: return {"いまはライブできる曲がありません。"};
    // The opening hour, six in the morning in Japan, is fixed in the text and has to follow the
    // real one.
    case VersusIsClosed: return {"いまは受付の時間外です。\n日本時間の朝6時から参加できます。"};
    case ReplayIsNotSent: return {"このリプレイは、まだ送られていません。"};
    case ReplayIsDamaged: return {"リプレイのデータがこわれています。"};
    case ReplayIsGone: return {"このリプレイは、もう見られません。"};
    // ---- events
    case EventIsNotHeld: return {"このイベントは開催されていません。", "Home"};
    // The same text as NotEnough under a reason of its own, and its gap needs filling as well.
    case NotEnoughEventCp: return {"{}が足りません。"};
    case EventIsOver: return {"このイベントは終わりました。"};
    case BoxStays: return {"目玉の賞品が出るまで、BOXは新しくできません。"};
    case NotEnoughInBox: return {"BOXの残りが足りません。"};
    case NotEnoughPoints: return {"ポイントが足りません。"};
    case MedleyIsUnknown: return {"この難易度のメドレーはありません。"};
    case NotEnoughSongs: return {"メドレーの曲が足りません。"};
    case PickedMedleyIsWaiting: return {"選んだ曲のメドレーを、先にライブしてください。"};
    case MedleyIsImpossible: return {"この組み合わせのメドレーは作れません。"};
    case CannotExtend: return {"これ以上は延長できません。"};
    case NotEnoughMacarons: return {"マカロンが足りません。"};
    case QuestCannotBeSkipped: return {"このミッションは、スキップできません。"};
    // ---- battles
    case NoTeamIsChosen: return {"まずは、応援するチームを選んでください。", "JackTop"};
    case IdolHasNoTeam: return {"このアイドルのチームには入れません。"};
    case TeamStays: return {"チームは、このイベントが終わるまで変えられません。"};
    case SiteIsUnknown: return {"このサイトは、地図にありません。"};
    case SiteIsClosed: return {"このサイトには、いまは挑戦できません。"};
    case NotEnoughGuerrillaPoints: return {"ゲリラポイントが足りません。"};
    case BattleIsOver: return {"このバトルは、もう終わっています。"};
    case OpponentStays: return {"もう相手は変えられません。"};
    case CannotUseGimmick: return {"このしかけは使えません。"};
    case BattlesHaveNotBegun: return {"バトルは、まだはじまっていません。", "JackTop"};
    // Reads exactly like EventIsOver, so the two can be told apart by the reason alone, not by the
    // text.
    case OutOfTermErrorCode: return {"このイベントは終わりました。"};
    case UnitIsEmpty: return {"バトルに出るユニットに、アイドルがいません。"};
    case CannotFight: return {"この相手とは、いまはバトルできません。"};
    case BattleLevelIsLocked: return {"このレベルには、まだ挑戦できません。"};
    case GuestHasLeft: return {"相手はもう帰ってしまいました。"};
    case BossIsUnknown: return {"このボスは、もういません。"};
    case BossHasLeft: return {"時間切れで、このボスは帰ってしまいました。"};
    // Sends the player to the event's top page for the points. The next case promises none, so the
    // two must not be exchanged.
    case BossIsBeaten: return {"みんなの応援で、このボスに勝ちました！\nレイドptは、イベントのトップで受けとれます。"};
    case BossIsBeatenByOthers: return {"このボスには、ほかのみんなが勝ちました。"};
    case HelpIsComing: return {"もう応援をよびました。"};
    case NoFriendsToHelp: return {"応援をたのめるフレンドがいません。"};
    // The limit of five is spelled 五, so a search for the digit 5 does not find it.
    case TooManyBosses: return {"同時に戦えるボスは五体までです。"};
    case NotPlayAreaErrorCode: return {"このボードには、いまは入れません。"};
    // ---- stories
    case EpisodeIsUnknown: return {"このエピソードは見つかりませんでした。"};
    case EpisodeIsLocked: return {"このエピソードは、まだ読めません。"};
    case EpisodeIsOpen: return {"このエピソードは、もう読めます。"};
    case EpisodeIsUnread: return {"最後まで読むと、シェアできます。"};
    case PageIsUnknown: return {"このページには、しおりをはさめません。"};
    case NoMoreBookmarks: return {"しおりは、これ以上はさめません。"};
    case BookmarkIsGone: return {"このしおりは、もうありません。"};
    // ---- people
    case UserIsUnknown: return {"このユーザーは見つかりませんでした。"};
    case CannotAskToBeFriends: return {"このユーザーには、もう申請できません。"};
    // Speaks of the player's own list; TheirFriendsAreFull is for the other side.
    case FriendsAreFull: return {"フレンドがいっぱいです。"};
    case FriendRequestIsGone: return {"この申請は、もうありません。"};
    case NoFriend: return {"このユーザーはフレンドではありません。"};
    case CommentIsMissing: return {"コメントを入力してください。"};
    case SettingIsUnknown: return {"この設定は使えません。"};
    // The other user has asked already, so the text leads to the friend screen to answer instead
    // of to a second request.
    case AsksToBeFriends: return {"このユーザーからも、申請が届いています。\nフレンド画面でお返事してください。"};
    case TheirFriendsAreFull: return {"相手のフレンドがいっぱいです。"};
  }
  // Reached when the value matches no case, as a number cast to Reason can do; -Wswitch checks the
  // enumerators, not the values at run time. Without this line such a call would run off the end
  // of the function, which is undefined behaviour. Callers get a value-initialised ReasonText and
  // have to cope with it.
  return {};                                    // no reason at all
}

}
