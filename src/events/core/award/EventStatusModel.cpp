/*
 * Turns the server's reply about an event into finished texts, one standing for each kind of
 * ranking. Small helpers format numbers, ranks and points, others read songs or bosses from the
 * reply, and Ranked joins them into a standing or gives null when there are no entries. The
 * constructor calls them for each ranking, and later code only picks an entry through Selected.
 * Raw scores aren't kept apart from the total points, so a later change has to replace the text,
 * as UpdateRank does for the rank.
 */
#include "EventStatusModel.h"
#include "cards/CharacterMaster.h"
#include "foundation/text/MessageManager.h"
#include "live/stage/Chart.h"
#include "live/stage/LiveRecord.h"

namespace ovo::Event {

using MessageManager::GetMessage;

// Zero means that there is no result yet: 0 gives "-", 1234567 gives "1,234,567". Ranks and points
// inherit this.
static std::string NumberOrHyphen(int64_t number) { return number == 0 ? "-" : Format("{0:#,0}", number); }
static std::string RankText(int64_t rank) { return GetMessage(MessageID::AchieveRewardRankForPanel, NumberOrHyphen(rank)); }
static std::string PointText(int64_t points) { return GetMessage(MessageID::TotalPointForPanel, NumberOrHyphen(points)); }

std::string RankingTarget::Name() const {
  // A boss comes first and gets no high score wording. For songs that wording is added even when
  // the song isn't found and its name is empty.
  if (RareBossId) return RareBossName;
  auto song = IsMedley || MusicIds.empty() ? nullptr : LiveMusicMaster::GetByPK(MusicIds.front());
  auto name = IsMedley ? "ゲリラメドレー" : song ? song->MusicName : "";
  if (Difficulty == Difficulty::None) return name + GetMessage(MessageID::HighScoreExceptDifficulty);
  return name + GetMessage(MessageID::HighScorePlusDifficulty, ChartUtility::GetDifficultyText(Difficulty));
}

// Changes the selected entry only; the others keep the rank from the reply.
void EventStanding::UpdateRank(int64_t rank) { Current().BottomValue = RankText(rank); }

// ---- what the server tells

static EventStatusModel::Standing Ranked(std::string label, std::vector<EventStanding::Entry> entries, std::string selectTitle = {}) {
  // Keeps the rule that Entries is never empty. Current() reads Entries[Selected] without a check,
  // and Selected starts at 0.
  if (entries.empty()) return nullptr;
  return std::make_shared<EventStanding>(EventStanding{.TopLabel = std::move(label),
    .BottomLabel = GetMessage(MessageID::UserRankingRankLabel),
    .Entries = std::move(entries),
    .SelectTitle = std::move(selectTitle)});
}

template<class Info> static RankingTarget ChartOf(const Info& info) {
  // A filled musicIds makes it a medley. Otherwise the single id becomes the only element, so
  // musicId 12 gives {12} and a missing one {0}. MusicIds is thus never empty here, which AskIn
  // takes as the sign of a song.
  RankingTarget chart{
    .MusicIds = info.musicIds, .IsMedley = !info.musicIds.empty(), .Difficulty = static_cast<Difficulty>(info.difficulty.value_or(0))};
  if (!chart.IsMedley) chart.MusicIds = {info.musicId.value_or(0)};
  return chart;
}
// MusicIds stays empty, so AskIn writes only the boss into a request.
template<class Info> static RankingTarget BossOf(const Info& info) {
  return {.RareBossId = info.bossId, .RareBossName = info.bossName, .RareBossImage = info.bossImage};
}
template<class Infos, class Read> static std::vector<EventStanding::Entry> EntriesOf(const Infos& infos, Read read) {
  std::vector<EventStanding::Entry> entries;
  // Keeps the order of the reply, on which the index from the selection popup relies.
  for (auto& info : infos) entries.push_back(read(info));
  return entries;
}

// She stands for one idol; those who lead theirs may do so for several.
static EventStatusModel::Standing JackStanding(const NetworkModel::ResEventStatus& reply) {
  // Without an idol led by the player there is no such standing at all.
  if (reply.chairmanshipIds.empty()) return nullptr;
  auto idol = CharacterMaster::GetByPK(reply.selectedCharacterId);
  auto idolClass = NameOf(static_cast<IdolClass>(reply.eachIdolClass));
  EventStanding jack{.TopLabel = GetMessage(MessageID::TotalPointLabel),
    .BottomLabel = idol && !idol->FirstName.empty() ? GetMessage(MessageID::JackRankingLabel, idol->FirstName)
                                                    : GetMessage(MessageID::UserRankingLabel)};
  // Without points the class is left out and the rank reads "-". An unnamed class becomes "-" as
  // well.
  jack.Entries = {{.TopValue = PointText(reply.totalPoint),
    .BottomValue = reply.totalPoint == 0 ? RankText(0)
                                         : GetMessage(MessageID::UserRankingIdolClassRank, idolClass.empty() ? "-" : idolClass,
                                             NumberOrHyphen(reply.eachIdolTotalPointRank))}};
  // The standing has one entry, so this name appears on a button that can't be pressed. It is
  // needed only when several idols are led; with one there is nothing to tell apart.
  if (idol && reply.chairmanshipIds.size() > 1) jack.FixedLabel = idol->CharacterName;
  return std::make_shared<EventStanding>(std::move(jack));
}

static std::string TeamLabel(int64_t team) {
  static constexpr const char* names[]{"ボーカリスト", "バラドル", "モデル", "プレイヤー", "ダンサー"};
  if (team == 0) return GetMessage(MessageID::TeamPoint);
  // Teams count from 1: team 3 takes names[2], "モデル". A number above 5 or below 0 keeps the
  // wording but with an empty name.
  return GetMessage(MessageID::TeamPointWithTeamName, team > 0 && team <= std::ssize(names) ? names[team - 1] : "");
}

EventStatusModel::EventStatusModel(const NetworkModel::ResEventStatus& reply) : TotalEventPoint(reply.totalPoint) {
  // This and the next two have exactly one entry with an empty target, so they are never null and
  // offer no selection.
  TotalEventPointRanking =
    Ranked(GetMessage(MessageID::TotalPointLabel), {{{}, PointText(reply.totalPoint), RankText(reply.totalPointRank)}});
  MaxVoltageRanking =
    Ranked(GetMessage(MessageID::MaxVoltageLabel), {{{}, NumberOrHyphen(reply.maxVoltage), RankText(reply.maxVoltageRank)}});
  ParadeMatchTeamRanking = Ranked(TeamLabel(reply.teamId), {{{}, PointText(reply.teamRankingPoint), RankText(reply.teamRank)}});
  HighScoreRanking = Ranked(GetMessage(MessageID::HighScoreLabel),
    EntriesOf(reply.highScoreRanking,
      [](auto& info) { return EventStanding::Entry{ChartOf(info), NumberOrHyphen(info.highScore), RankText(info.rank)}; }),
    "楽曲別");
  RatingRanking = Ranked(GetMessage(MessageID::RatingLabel),
    EntriesOf(reply.ratingRanking,
      [](auto& info) {
        return EventStanding::Entry{ChartOf(info),
          GetMessage(MessageID::UserRankingRating, TotalRatingNumber::GetText(info.rating), info.count), RankText(info.rank)};
      }),
    "楽曲別");
  // Damage is formatted directly and not through NumberOrHyphen, so zero reads "0" here.
  DamageRanking = Ranked("最大ダメージ",
    EntriesOf(reply.damageRanking,
      [](auto& info) { return EventStanding::Entry{BossOf(info), Format("{0:#,0}", info.maxDamage), RankText(info.rank)}; }),
    "ボス別");
  // The empty label hides the status panel, while the entries still let the player choose a boss.
  RareBossInfo =
    Ranked("", EntriesOf(reply.rareBossInfo, [](auto& info) { return EventStanding::Entry{BossOf(info)}; }), "レアボス勝利報酬");
  // Built without Ranked, because its lower line is the current streak and not a rank.
  WinningStreakStatus = std::make_shared<EventStanding>(EventStanding{.TopLabel = GetMessage(MessageID::MaxWinningStreakLabel),
    .BottomLabel = GetMessage(MessageID::CurrentWinningStreakLabel),
    .Entries = {{{}, GetMessage(MessageID::WinningStreak, NumberOrHyphen(reply.maxWinningStreak)),
      GetMessage(MessageID::WinningStreak, NumberOrHyphen(reply.currentWinningStreak))}}});
  JackRanking = JackStanding(reply);
}

}
