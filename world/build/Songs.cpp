// Tables about the songs, from the same notes that are heard and played.
#include "Tables.h"
#include "live/rating/TotalRateMasters.h"
#include "live/backdrop/LiveSdPositionMaster.h"
#include "live/backdrop/SDConfig.h"
#include "live/stage/LiveArtistMaster.h"
#include "events/multiplayer/coop/CoopliveMissionMaster.h"
#include "events/live/LivePointRewardMasters.h"
#include "events/multiplayer/coop/CooplivePointRewardMaster.h"
#include "events/multiplayer/versus/VsliveMasters.h"
#include "events/live/medley/MedleyMasters.h"
#include "live/stage/LiveRecord.h"
#include "live/stage/LiveStageConfig.h"
#include "live/stage/MedleyChart.h"
#include "live/stage/MusicMasters.h"
#include "map/ReleaseConditionMaster.h"
#include "server/SongPlan.h"
#include "world/charts/Charts.h"
#include "world/stage/Formations.h"
#include <filesystem>

namespace World {

namespace {

// One row of tables/SongTalk.txt. MakeSongPlan copies the words into the plan, while AddSongs only
// looks whether a song has a row at all.
struct TalkRow {
  RECORD(TalkRow, Engine::NoBase)
  FIELD(song, int32_t) = 0;
  FIELD(idol, int32_t) = 0;
  FIELD(words, std::string);
  RECORD_END
};
// The file is read again on every call, so AddSongs and MakeSongPlan each get their own copy of
// the rows.
std::vector<TalkRow> talkOf(const Tables& tables) { return Engine::ReadGrid<TalkRow>(tables.world / "tables/SongTalk.txt"); }

// AddSongs calls this before its loop, because the loop takes the name of a group from
// LiveArtistMaster when a song names no singers of its own.
void addArtists(Tables& tables) {
  std::vector<LiveArtistMaster> artists;
  std::vector<LiveArtistMemberMaster> members;
  for (auto& group : tables.cast.groups) {
    // Colours count from 0 and groups from 1, so group 1 gets colour 0.
    artists.push_back({.ArtistId = group.id,
      .ArtistName = group.name,
      .SortId = group.id,
      .ArtistColorId = group.id - 1,
      .Description = group.description});
    // DisplayOrder counts through the whole table and does not start again with each group: if the
    // first group has five members, the second begins at 6.
    for (auto* idol : tables.cast.Members(group.id))
      members.push_back({.ArtistId = group.id, .CharacterId = idol->id, .DisplayOrder = static_cast<int32_t>(members.size()) + 1});
  }
  tables.Add(artists);
  tables.Add(members);
}

// Lyrics are written with " / " between lines and " // " between verses.
std::string lyricOf(const Song& song) {
  std::string text = song.About("lyric");
  // The search goes on from where the replacement was put, and as that holds no separator, the
  // loop ends. "a / b // c" becomes "a", "b", an empty line and "c".
  for (auto [from, to] : {std::pair{" // ", "\n\n"}, {" / ", "\n"}})
    for (size_t at = 0; (at = text.find(from, at)) != text.npos;) text.replace(at, std::string_view(from).size(), to);
  return text;
}

// The pointers lead into song.sections, so they are good only while the song lives and its
// sections stay as they are. They keep the order of the song: front() is the first chorus, back()
// the last.
std::vector<const Section*> chorusesOf(const Song& song) {
  std::vector<const Section*> choruses;
  for (auto& section : song.sections)
    if (section.name.starts_with("chorus") || section.name == song.About("preview")) choruses.push_back(&section);
  // A song without any chorus gives its last section, so callers may use front() and back()
  // without asking. The song must have at least one section for that.
  if (choruses.empty()) choruses.push_back(&song.sections.back());
  return choruses;
}

// What a medley takes of a song.
void addCuts(std::vector<MedleyCuttingMaster>& cuts, const Song& song, int id, double seconds) {
  // With choruses at 40 to 60 and 100 to 120 seconds in a song of 150, the cuts are 0 to 150, 0 to
  // 60, 40 to 60 and 100 to 150. If there is just one chorus, Sabi and SabiToEnd begin at the same
  // moment.
  auto choruses = chorusesOf(song);
  auto begin = [&](const Section* section) { return song.Seconds(section->tick); };
  auto end = [&](const Section* section) { return song.Seconds(section->tick + section->length); };
  using enum MedleyCuttingType;
  auto add = [&](MedleyCuttingType type, double from, double to) {
    cuts.push_back(
      {.MusicId = id, .CuttingType = static_cast<int32_t>(type), .StartTime = static_cast<float>(from), .EndTime = static_cast<float>(to)});
  };
  add(Full, 0, seconds);
  add(StartToSabi, 0, end(choruses.front()));
  add(Sabi, begin(choruses.front()), end(choruses.front()));
  add(SabiToEnd, begin(choruses.back()), seconds);
}

// The stars fall in the last chorus of a co-op live, for those who were together in the one before.
CoopliveSynchroZoneMaster zoneOf(const Song& song, int id) {
  auto choruses = chorusesOf(song);
  const Section* last = choruses.back();
  // With two choruses or more this is the last but one. With a single one it is the section just
  // before it, or the chorus itself if the song opens with it. Stepping back by last - 1 works
  // because the pointers lead into song.sections itself and not to copies.
  const Section* before = choruses.size() > 1 ? choruses[choruses.size() - 2] : last == &song.sections.front() ? last : last - 1;
  auto seconds = [&](int tick) { return static_cast<float>(song.Seconds(tick)); };
  return {.MusicId = id,
    .ZoneStartTime = seconds(before->tick),
    .ZoneEndTime = seconds(before->tick + before->length),
    .MeteorsTimeStartTime = seconds(last->tick)};
}

// What a room can do together; the same for every song, in the measure of its easiest chart. That one has too few notes for the
// highest ranks.
void addMissions(std::vector<CoopliveMissionMaster>& missions, int song, int notes) {
  using Category = CoopliveMissionMaster::MeteorsMissionCategory;
  // What first and second mean depends on the category. They become Param1 and Param2, and fill
  // {0} and {1} in the text: for ScoreRankClearNum the rank and the number of people, for
  // EvaluationNum the evaluation and how often.
  struct Mission {
    Category category;
    int first, second, point;
    const char* text;
    ScoreRank rank;
  };
  // Borders that hang on the chart grow with its notes. A chart of 200 asks for a common combo of
  // 200, for 1000, 1800 and 2600 evaluations, and for three people with a combo of 240. The
  // product comes before the division there, since 6 / 5 alone would be 1 in whole numbers.
  const Mission all[]{{Category::SkillActivationNum, 20, 0, 50, "みんなでスキルアイコンを{0}回タップ", ScoreRank::C},
    {Category::TotalMaxCombo, notes, 0, 50, "みんなで合わせて{0}コンボ", ScoreRank::C},
    {Category::TotalScore, 3'000'000, 0, 100, "みんなのスコアを合わせて{0:#,0}点", ScoreRank::B},
    {Category::ScoreRankClearNum, static_cast<int>(ScoreRank::A), 4, 100, "{1}人がスコアランク{0}をとる", ScoreRank::B},
    {Category::EvaluationNum, 1, notes * 5, 150, "{0}をみんなで{1}回", ScoreRank::B},
    {Category::TotalScore, 3'800'000, 0, 150, "みんなのスコアを合わせて{0:#,0}点", ScoreRank::A},
    {Category::MaxComboClearNum, notes * 6 / 5, 3, 150, "{1}人が{0}コンボをつなぐ", ScoreRank::A},
    {Category::EvaluationNum, 2, notes * 9, 200, "{0}をみんなで{1}回", ScoreRank::A},
    {Category::MeteorsTimeClear, 0, 0, 250, "シンクロを成功させてメテオタイムに突入", ScoreRank::S},
    {Category::EvaluationNum, 1, notes * 13, 200, "{0}をみんなで{1}回", ScoreRank::S}};
  // The ids of song 7 are 701 to 710. Two digits are kept for the number, so a list of more than
  // 99 would run into the ids of the next song.
  for (int number = 1; auto& mission : all)
    missions.push_back({.CoopliveMissionId = song * 100 + number++,
      .MusicId = song,
      .Category = static_cast<int32_t>(mission.category),
      .Param1 = mission.first,
      .Param2 = mission.second,
      .Point = mission.point,
      .Description = mission.text,
      .Rank = static_cast<int32_t>(mission.rank)});
}

// Where dancers stand: in lives together at first, then in the formations of the song; for the preview two by two.
void addPositions(Tables& tables) {
  using Row = LiveSdPositionMaster;
  // The dancers' part of the stage, as its layout places it.
  constexpr float scale = 0.62f, lift = 22;
  // One dancer here is a position within a total, so each size of group has rows of its own. Each
  // gets one row for Live, two for each formation and one for Preview.
  std::vector<Row> rows;
  for (auto dancer : Stage::AllDancers()) {
    auto add = [&](int32_t type, float x, float y, float z) {
      rows.push_back({.Type = type, .Position = dancer.position, .TotalNum = dancer.total, .X = x, .Y = y, .Z = z});
    };
    // Turns a place in the layout into the units of the row: a place of (62, 9) becomes X 100 and
    // Y 50, as 9 + 22 = 31 is divided by 0.62. The depth Z comes from the unscaled y.
    auto stand = [&](int32_t type, Engine::Vec2 place) {
      add(type, std::round(place.x / scale), std::round((place.y + lift) / scale), place.y / 100);
    };
    stand(static_cast<int32_t>(Row::PositionType::Live), Stage::PlaceTogether(dancer));
    // Each formation takes two types in a row: i of 0 and 1 are the two variants of formation 0, 2
    // and 3 those of formation 1. Whoever reads the types must split them in the same way.
    for (int i = 0; i < Stage::formations * 2; ++i)
      stand(SDConfigData::FirstFormation + i, Stage::PlaceOf(static_cast<Stage::Formation>(i / 2), i % 2, dancer));

    // Dancers 1 and 2 are pair 1, 3 and 4 are pair 2. In an odd group the last one is left over
    // and becomes pair 0, which stands in the middle: of five, that is dancer 5.
    int pair = dancer.total % 2 && dancer.position == dancer.total ? 0 : (dancer.position + 1) / 2;
    // Odd positions go to the positive side, even ones to the negative. Neighbours are 130 apart
    // until the row would be wider than 960: 5 dancers keep 130, 13 get 960 / 12 = 80. The max
    // keeps a single dancer from dividing by zero. Every other pair stands further back, more so
    // in groups above eight.
    float side = dancer.position % 2 ? 1.f : -1.f, step = std::min(130.f, 960.f / static_cast<float>(std::max(dancer.total - 1, 1))),
          back = pair % 2 ? dancer.total > 8 ? 64.f : 40.f : 0.f;
    // In an even group nobody is in the middle, so half a step is taken off and the first pair
    // stands at plus and minus half a step. The one in the middle of an odd group gets depth -1,
    // below the 0, 0.4 or 0.64 of the others.
    add(static_cast<int32_t>(Row::PositionType::Preview), side * (static_cast<float>(pair) - (dancer.total % 2 ? 0.f : 0.5f)) * step, back,
      pair == 0 ? -1 : back / 100);
  }
  tables.Add(rows);
}

// What a chart gives for reaching a rank: the first row of each type, which nobody misses, gives nothing. On Easy a
// beginner's best unit reaches S when she sings well, and B when she hardly does; the others want cards that have grown.
void addRewards(std::vector<LiveRewardMaster>& rewards, int song, const SongFacts::Difficulty& chart) {
  // Indexed by the number of the difficulty, so a chart must have one from 0 to 9. A new
  // difficulty needs an entry here.
  static constexpr int bestScores[] = {0, 500'000, 600'000, 700'000, 800'000, 1'000'000, 1'000'000, 1'000'000, 800'000, 800'000};
  static constexpr int clears[] = {0, 1, 5, 15, 30};
  static constexpr float combos[] = {0, 0.3f, 0.5f, 0.7f, 1};
  // From the fifth difficulty on, rewards no longer grow.
  int difficulty = static_cast<int>(chart.difficulty), step = std::min(difficulty, 5);
  // Rank 0 gets the type None and the number 0. Ranks 1 to 3 give money and rank 4 coins. On
  // difficulty 3 that is 750, 1500 and 2250 of money, then 15 coins for the score, 30 for the
  // combo and 10 for the clears.
  auto add = [&](AchieveType type, int rank, int border, int coins) {
    auto reward = rank == 4 ? RewardType::ZenithCoin : RewardType::Money;
    rewards.push_back({.MusicId = song,
      .Difficulty = difficulty,
      .AchieveType = static_cast<int32_t>(type),
      .Rank = rank,
      .Border = border,
      .RewardType = static_cast<int32_t>(rank ? reward : RewardType::None),
      .RewardNum = rank == 4 ? coins : rank * step * 250});
  };
  // The tables for clears and combos hold one entry for each of these five ranks. Borders of score
  // and combo are cut down to whole numbers: with 200 notes, rank 2 wants a combo of 100 and rank
  // 4 all 200.
  for (int rank = 0; rank <= 4; ++rank) {
    add(
      AchieveType::Score, rank, static_cast<int>(LiveStageConfig::RankRates[rank] * static_cast<float>(bestScores[difficulty])), 5 * step);
    add(AchieveType::Combo, rank, static_cast<int>(combos[rank] * static_cast<float>(chart.notes)), 10 * step);
    add(AchieveType::Clear, rank, clears[rank], 10);
  }
}

// Songs that are locked at first, for everybody in the first two weeks of a season.
void addLimited(std::vector<LiveMusicContentsMaster>& contents, const SongFacts& song) {
  // Months count from 0, as in std::tm: song 7 has January and October, song 8 April and July.
  constexpr struct {
    int song, month;
  } seasons[]{{7, 0}, {8, 3}, {8, 6}, {7, 9}};
  constexpr int32_t hour = 3600;
  // The times are seconds in an int32_t, which can hold no more than January 2038. The last
  // season, of October 2036, still fits.
  for (int year = 2025; year <= 2036; ++year)
    for (auto& season : seasons) {
      if (season.song != song.id) continue;
      // timegm takes the date as UTC. Four in the morning in Japan is 19:00 UTC on the day before,
      // five hours before that midnight.
      std::tm first{.tm_mday = 1, .tm_mon = season.month, .tm_year = year - 1900};
      auto begin = static_cast<int32_t>(timegm(&first)) - 5 * hour;          // at four in the morning in Japan
      // All charts of the song open and close together, each with a row of its own.
      for (auto& chart : song.charts)
        contents.push_back({.Category = static_cast<int32_t>(ChartCategory::Limited),
          .MusicId = song.id,
          .Difficulty = static_cast<int32_t>(chart.difficulty),
          .StartTime = begin,
          .EndTime = begin + 14 * 24 * hour});
    }
}

}

// The songs must have been added before this runs: a row whose song LiveMusicMaster does not know
// stops the build.
std::string MakeSongPlan(const Tables& tables) {
  Server::SongPlan plan;
  for (auto& row : talkOf(tables)) {
    if (!LiveMusicMaster::GetByPK(row.song)) throw std::runtime_error(fmt::format("SongTalk.txt: there is no song {}", row.song));
    tables.cast.Get(row.idol);
    // Rows of the same song stay in the order of the file, and an idol with several rows keeps all
    // of them.
    plan.talk[row.song].push_back({.idol = row.idol, .words = row.words});
  }
  return Engine::Json::Stringify(plan);
}

// Goes once through the charts of all songs and gathers the rows of nine tables side by side; they
// are handed to the tables only after the loop. So an error in any song throws before the first of
// the nine is added.
void AddSongs(Tables& tables) {
  addArtists(tables);
  std::vector<LiveMusicMaster> songs;
  std::vector<LiveMusicMetaMaster> credits;
  std::vector<LiveMusicDifficultyMaster> difficulties;
  std::vector<LiveMusicContentsMaster> contents;
  std::vector<CoopliveSynchroZoneMaster> zones;
  std::vector<CoopliveMissionMaster> missions;
  std::vector<LiveRewardMaster> rewards;
  std::vector<MedleyCuttingMaster> cuts;
  std::vector<MedleyLotteryMaster> lottery;
  auto talk = talkOf(tables);
  for (auto& facts : MakeCharts(tables.world)) {
    auto& song = facts.song;
    // The artist is the id of a group in the cast, written as a number; std::stoi throws if it
    // does not begin with one.
    int artist = std::stoi(song.About("artist"));
    auto type = Engine::EnumOf<MusicType>().ValueOf(song.About("type"));
    if (!type) throw std::runtime_error(song.About("title") + " has no type");
    // Song 7 looks for movies/M007.mp4. Without that file MvSize is 0.
    auto movie = tables.world / "movies" / fmt::format("M{:03}.mp4", facts.id);
    songs.push_back({.MusicId = facts.id,
      .MusicName = song.About("title"),
      .ReadName = song.About("reading"),
      .ArtistId = artist,
      .ArtistName = song.About("singers").empty() ? LiveArtistMaster::GetByPK(artist)->ArtistName : song.About("singers"),
      .Type = static_cast<int32_t>(*type),
      .Length = static_cast<int32_t>(facts.seconds),
      .Lineup = facts.id,
      .Bpm = song.tempo,
      .Acb = fmt::format("song_{:03}", facts.id),
      .MvSize = std::filesystem::exists(movie) ? static_cast<int64_t>(std::filesystem::file_size(movie)) : 0,
      .SdDefaultColor = static_cast<int32_t>(LiveColor::Black),
      .PreviewOffset = facts.previewBeat});
    credits.push_back({.MusicId = facts.id,
      .LyricistName = song.About("words"),
      .ComposerName = song.About("music"),
      .Lyric = lyricOf(song),
      .PurchaseUrl = fmt::format("site/song?musicId={}", facts.id),
      .ExistsMemberMessage = std::ranges::find(talk, facts.id, &TalkRow::song) != talk.end()});
    for (auto& chart : facts.charts) {
      int difficulty = static_cast<int>(chart.difficulty);
      difficulties.push_back({.MusicId = facts.id,
        .Difficulty = difficulty,
        .Level = chart.level,
        .Notes = chart.notes,
        .IsTotalRateTarget = difficulty <= 5,
        .IsAvailableReplay = true});
      // A row without StartTime and EndTime, unlike those that addLimited makes for the same
      // chart.
      contents.push_back({.Category = static_cast<int32_t>(ChartCategory::Normal), .MusicId = facts.id, .Difficulty = difficulty});
      if (facts.id == firstSong && chart.difficulty == ChartDifficulty::Easy)
        contents.push_back({.Category = static_cast<int32_t>(ChartCategory::Tutorial), .MusicId = facts.id, .Difficulty = difficulty});
      addRewards(rewards, facts.id, chart);
      // Charts above Expert have their difficulty, their Normal row and their rewards by now, but
      // are left out of the lives played together. Whatever is meant for every chart has to stay
      // above this line.
      if (difficulty > static_cast<int>(Difficulty::Expert)) continue;
      for (auto together : {ChartCategory::CoopLive, ChartCategory::Vslive})
        contents.push_back({.Category = static_cast<int32_t>(together), .MusicId = facts.id, .Difficulty = difficulty});
    }
    addLimited(contents, facts);
    addCuts(cuts, song, facts.id, facts.seconds);
    lottery.push_back({.LotteryId = facts.id, .MusicId = facts.id});
    zones.push_back(zoneOf(song, facts.id));
    // The first chart is taken as the easiest, so facts.charts must begin with it and must not be
    // empty.
    addMissions(missions, facts.id, facts.charts.front().notes);
  }
  tables.Add(songs);
  tables.Add(credits);
  tables.Add(difficulties);
  tables.Add(contents);
  tables.Add(zones);
  tables.Add(missions);
  tables.Add(rewards);
  tables.Add(cuts);
  tables.Add(lottery);
  tables.AddWritten<MedleySettingMaster>();
  tables.AddWritten<MedleyTeamRankMaster>();
  tables.AddWritten<ReleaseConditionMaster>();
  tables.AddWritten<TotalRateFrameMaster>();
  tables.AddWritten<TotalRateFrameDesignMaster>();
  tables.AddWritten<TotalRateRewardMaster>();
  tables.AddWritten<CooplivePointRewardMaster>();
  tables.AddWritten<GalalivePointRewardMaster>();
  tables.AddWritten<MedleyPointRewardMaster>();
  tables.AddWritten<GalamedleyPointRewardMaster>();
  tables.AddWritten<VslivePointRewardMaster>();
  tables.AddWritten<VsliveVoltageMaster>();
  addPositions(tables);
  tables.AddWritten<CoopliveMissionRankMaster>();
}

}
