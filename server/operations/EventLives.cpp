// Lives of the events: gala nights with their peak, medleys of drawn songs, and songs that open episodes.
#include "server/EventLives.h"
#include "cards/CardMaster.h"
#include "cards/CharacterMaster.h"
#include "cards/EventIdolMasters.h"
#include "engine/core/Random.h"
#include "events/live/medley/MedleyMasters.h"
#include "foundation/text/StringExtension.h"
#include "live/stage/Chart.h"
#include "net/messages/Medley.h"
#include "server/EventRankings.h"
#include "server/Growth.h"
#include "server/Pages.h"
#include "server/People.h"
#include "server/Stories.h"
#include "storage/SystemConfigMaster.h"

namespace Server {

using namespace NetworkModel;

// What a live brings to which event, and the item that raises it.
struct EventKind {
  OpenEventType type;
  // 0 where the event has no such item; UseBoost then refuses any boost.
  int64_t boostItem;
};
static constexpr EventKind kinds[]{{OpenEventType::Galalive, 0}, {OpenEventType::Eplive, 0},
  {OpenEventType::Medlive, static_cast<int64_t>(ItemID::MedleyPointBoost)},
  {OpenEventType::Galamedley, static_cast<int64_t>(ItemID::GalamedleyPointBoost)},
  {OpenEventType::QstLive, static_cast<int64_t>(ItemID::QstLivePointBoost)}};

// Null for every event that has no entry above. Callers use this to tell whether an event has
// lives of this sort at all.
static const EventKind* KindOf(OpenEventType type) {
  auto found = std::ranges::find(kinds, type, &EventKind::type);
  return found == std::end(kinds) ? nullptr : found;
}

// ---- the two galas: macarons from ordinary songs pay for their own, which fill the gauge up to the peak

static constexpr int64_t macaronsALive = 30, macaronsASong = 10, peak = 100, toThePeak = 20;
// The two galas limit extensions differently: one by the lives that a peak may last (5, so two
// more on top of the usual 3), the other by the number of extensions bought (3).
static constexpr int32_t peakLives = 3, maxPeakLives = 5, extendPrice = 50, maxExtends = 3;

struct Gala {
  RECORD(Gala, Engine::NoBase)
  FIELD(nth, int32_t) = 0;
  FIELD(macarons, int64_t) = 0;
  FIELD(gauge, int64_t) = 0;
  // Counted down only by the gala's own songs during a peak. It is set back to 3 when the peak
  // ends.
  FIELD(peakLives, int32_t) = 0;                // that the next peak lasts
  FIELD(extended, int32_t) = 0;
  FIELD(isGreeted, bool) = false;
  FIELD(before, std::vector<Gala>);
  RECORD_END
};
struct Galas {
  RECORD(Galas, Engine::NoBase)
  FIELD(galas, Engine::OrderedMap<int32_t, Gala>);               // by event
  RECORD_END
};

static bool IsGala(OpenEventType event) { return event == OpenEventType::Galalive || event == OpenEventType::Galamedley; }

// The way to a gala's state, which is made on first use. Events other than the two galas are
// refused, so callers need not test for them.
static Gala& GalaOf(Call& call, OpenEventType event) {
  if (!IsGala(event)) throw Refusal{EventIsNotHeld};
  auto& gala = call.State<Galas>().galas[static_cast<int32_t>(event)];
  // A new round starts with the field's default of 0 lives, so the usual three are put in here.
  if (GoToRound(gala, RoundAt(EventOf(event), call.Now()).nth)) gala.peakLives = peakLives;
  return gala;
}

// ---- medleys

static constexpr size_t medleySize = 4;

struct Medley {
  RECORD(Medley, Engine::NoBase)
  FIELD(songs, std::vector<int32_t>);
  FIELD(isPicked, bool) = false;                // by the player: it stays until it has been played
  // Sets the price of the next draw: 1000 with none paid, 4000 after three, and 10000 from the
  // ninth on, where it stays. EndEventLive puts it back to 0.
  FIELD(draws, int64_t) = 0;                    // paid since the last one was played
  RECORD_END
  int64_t Price() const { return 1000 * std::min<int64_t>(draws + 1, 10); }
};
struct Medleys {
  RECORD(Medleys, Engine::NoBase)
  FIELD(medleys, Engine::OrderedMap<int32_t, Medley>);           // by event
  RECORD_END
};

static void Draw(Medley& medley) {
  auto pool = MedleyLotteryMaster::GetAllMusicIds();
  // Without this check, taking the first four below would reach past the end of a short pool.
  if (pool.size() < medleySize) throw Refusal{NotEnoughSongs};
  // Kept to make sure that the new medley differs. Only the same songs in the same order count as
  // equal, so a pool of just four still yields another one. On the first draw it is empty and a
  // single shuffle will do.
  auto before = medley.songs;
  do Engine::Random::Shared().Shuffle(pool);
  while (std::ranges::equal(before, std::span(pool).first(medleySize)));
  // The first one shows the songs' videos.
  if (before.empty()) std::ranges::stable_partition(pool, [](int32_t song) { return LiveMusicMaster::Of(song).ExistsMvMode(); });
  medley.songs.assign(pool.begin(), pool.begin() + medleySize);
}

// Draws the first medley for nothing, so callers can rely on four songs being there and may read
// songs[0].
static Medley& MedleyOf(Call& call, OpenEventType event) {
  auto& medley = call.State<Medleys>().medleys[static_cast<int32_t>(event)];
  if (medley.songs.empty()) Draw(medley);
  return medley;
}

int64_t MedleyChart(Call& call, OpenEventType event, int32_t difficulty) {
  if (event != OpenEventType::Medlive && event != OpenEventType::Galamedley) throw Refusal{SongIsNotOffered};
  if (difficulty < static_cast<int32_t>(Difficulty::Easy) || difficulty > static_cast<int32_t>(Difficulty::Expert))
    throw Refusal{MedleyIsUnknown};
  // Called for its effect alone: songs are drawn if there are none yet. The chart id carries music
  // id 0 and does not name them.
  MedleyOf(call, event);
  return ChartUtility::CreateChartId(0, static_cast<Difficulty>(difficulty), ChartCategory::NormalMedley);
}

static UserStatusForMedley MoneyOf(Call& call) { return {.money = call.State<UserStatus>().money}; }

static void DrawForMoney(Call& call, OpenEventType event) {
  NeedOpen(call, EventOf(event));
  auto& medley = MedleyOf(call, event);
  // Refused before anything is paid, because a new draw would throw away the songs that the player
  // chose with an item.
  if (medley.isPicked) throw Refusal{PickedMedleyIsWaiting};
  // The price is read before the draw is counted: after two paid draws this one costs 3000, and
  // the answer then offers the next for 4000.
  Pay(call, RewardType::Money, 0, medley.Price());
  ++medley.draws;
  Draw(medley);
}

OPERATION(ResMedleyLottery) {
  auto& medley = MedleyOf(call, OpenEventType::Medlive);
  // An empty list, or a single 0, only asks for the current medley. Other lists are a choice of
  // songs, unless a draw for money is wanted, which goes first.
  auto& songs = asked.musicIds;
  if (asked.isConsumeMoney) DrawForMoney(call, OpenEventType::Medlive);
  else if (songs.size() > 1 || (songs.size() == 1 && songs[0] != 0)) {
    auto pool = MedleyLotteryMaster::GetAllMusicIds();
    // A choice has to be exactly four different songs, all of them from the lottery's pool. All
    // this is tested before the item is spent.
    for (size_t i = 0; i < songs.size(); ++i)
      if (songs.size() != medleySize || std::ranges::count(songs, songs[i]) != 1 || std::ranges::find(pool, songs[i]) == pool.end())
        throw Refusal{MedleyIsImpossible};
    // A waiting choice cannot be replaced, so a second item is not spent on it.
    if (medley.isPicked) throw Refusal{PickedMedleyIsWaiting};
    NeedOpen(call, EventOf(OpenEventType::Medlive));
    Pay(call, RewardType::Item, static_cast<int64_t>(ItemID::MedleySongSelect), 1);
    medley.songs = songs;
    medley.isPicked = true;
  }
  answer.musicIds = medley.songs;
  answer.isMusicSelected = medley.isPicked;
  answer.nextConsumeMoney = medley.Price();
  answer.userStatus = MoneyOf(call);
}

static MedleyInfo GalaMedley(Call& call) {
  auto& medley = MedleyOf(call, OpenEventType::Galamedley);
  MedleyInfo info{
    .difficulties = {1, 2, 3, 4}, .bgm = LiveMusicMaster::GetByPK(medley.songs[0])->Acb, .needMoney = static_cast<int32_t>(medley.Price())};
  for (int32_t song : medley.songs) info.musics[song] = 3;       // the chorus
  // Nothing is told of a rating while the best is still 0.
  if (auto best = RecordOf(call, EventOf(OpenEventType::Galamedley), 0); best.best)
    info.eventRating = EventRating{.rating = best.best, .cnt = best.count};
  return info;
}

OPERATION(ResGalamedleyLottery) {
  DrawForMoney(call, OpenEventType::Galamedley);
  answer.medleyInfo = GalaMedley(call);
  answer.userStatus = MoneyOf(call);
}

// ---- what the galas tell of themselves

LiveResourceInfoNetworkModel Told(const LivePrice& price) {
  return {.type = static_cast<int32_t>(price.with), .unit = static_cast<int32_t>(price.unit), .rate = static_cast<int32_t>(price.maxRate)};
}

// Gathers the gala's state for the client. Call it after any change to macarons, gauge or medley,
// as it copies the values. It fills in the peak's bonuses even when there is no peak; EndEventLive
// takes them out again after a live.
static EventInfo GalaInfo(Call& call, OpenEventType type) {
  auto info = InfoOf(call, EventOf(type));
  auto& gala = GalaOf(call, type);
  info.macaronInfo = MacaronInfo{.name = "マカロン", .current = gala.macarons, .maxConsumeRate = 3};
  auto& gauge = info.synchroInfo.emplace();
  gauge.current = gala.gauge;
  gauge.threshold = peak;
  gauge.remains = gala.peakLives;
  gauge.maxRemains = maxPeakLives;
  gauge.bonusInfo = SynchroBonusInfo{.eventPoint = 20000, .macaron = 20000};
  auto& extend = gauge.extendInfo.emplace();
  extend.extendPrice = extendPrice;
  extend.additionAtExtended = 1;
  // Only this gala limits the number of extensions, so only here are they counted for the player.
  if (type == OpenEventType::Galamedley) {
    extend.extendedCount = gala.extended;
    extend.availableExtend = maxExtends;
    info.medleyInfo = GalaMedley(call);
  }
  return info;
}

// Everybody has a vote for who leads the next gala, and gives it on a day of her own: `gone` is the part of the round that is over.
// Whoever leads this one makes way for the others. One in four is for her favourite; the others talk of a few idols, and of others each
// round, so that everybody leads now and then.
static std::map<int32_t, int64_t> CountVotes(int32_t nth, int32_t star, int32_t own, double gone = 1) {
  // Steps from a starting idol that moves on by five each round. In round 2 with 13 idols the
  // places are 10, 10, 12, 1 and 5: the first is listed twice and so gets two fifths of this talk.
  static constexpr size_t talkedOf[]{0, 0, 2, 4, 8};
  std::map<int32_t, int64_t> votes;
  std::vector<int32_t> idols;
  for (auto& idol : CharacterMaster::Load())
    if (IsResident(idol)) idols.push_back(idol.CharacterId);
  for (auto idol : idols)
    if (idol != star) votes[idol] = idol == own;
  for (auto& other : Neighbours()) {
    size_t whim = other.Whim(nth * 97);
    // The remainder serves as the day of voting. At half of the round the bound is 48.5, so
    // remainders 0 to 48 have voted and the others not yet. With `gone` at 1 everybody has. The
    // test for empty votes also guards the remainders by size below.
    if (votes.empty() || static_cast<double>(whim % 97) > gone * 97) continue;
    auto wanted = whim % 4 ? idols[(static_cast<size_t>(nth) * 5 + talkedOf[whim / 4 % std::size(talkedOf)]) % idols.size()] : other.idol;
    // The wanted idol may be the current star, or a favourite who is not on the ballot. The vote
    // then goes to some other candidate, so that it is not lost.
    if (!votes.contains(wanted)) wanted = std::next(votes.begin(), static_cast<std::ptrdiff_t>(whim / 64 % votes.size()))->first;
    ++votes[wanted];
  }
  return votes;
}

// Decided once for a round and kept in the progress; later calls return the same idol. The votes
// are those of the round before, counted with the star and the player's vote of that time.
int32_t StarOfGala(Call& call) {
  auto& progress = CatchUp(call, EventOf(OpenEventType::Galalive));
  if (progress.star) return progress.star;
  auto votes = CountVotes(progress.nth - 1, progress.lastStar, progress.lastVote);
  // On a tie the player's own choice wins, as true is greater than false in the pair. Among the
  // others the lowest id wins, since max_element keeps the first.
  auto most = std::ranges::max_element(votes, {}, [&](auto& idol) { return std::pair(idol.second, idol.first == progress.lastVote); });
  // With nobody on the ballot, idol 1 leads.
  return progress.star = most == votes.end() ? 1 : most->first;
}
static std::string NameOfStar(Call& call) {
  auto idol = CharacterMaster::GetByPK(StarOfGala(call));
  return idol ? idol->CharacterName : "";
}

// Whoever comes for the first time can try the gala's own songs.
static void Greet(Call& call, OpenEventType type, ResEventTop& answer) {
  auto& gala = GalaOf(call, type);
  // The end is tested first, so a visit after the gala does not use up the greeting. The exchange
  // reads and sets the flag in one step, so the gift of 60 macarons, enough for two songs at the
  // single rate, comes once.
  if (!IsOver(EventOf(type), call.Now()) && !std::exchange(gala.isGreeted, true)) {
    constexpr int32_t gift = 2 * macaronsALive;
    gala.macarons += gift;
    bool isNight = type == OpenEventType::Galalive;              // there they pay for its new songs alone
    answer.livePointPopupList.push_back({.title = "ようこそ、ガラへ！",
      .description =
        fmt::format("マカロンで、{}をうたえます。\nここの「通常」の曲で、もっと集まります。", isNight ? "新曲" : "イベントの曲") +
        (isNight ? fmt::format("\n今回の主役は、{}です！", NameOfStar(call)) : ""),
      .livePointNum = gift});
  }
  // Only now, so that the macarons shown include the gift. The lambdas of the galas rely on
  // eventInfo being set here.
  answer.eventInfo = GalaInfo(call, type);
}

static constexpr const char* votePage = "webview/event/vote";

PAGE(Vote, votePage) {
  if (!IsFromPlayer(call, "idol")) return Html("投票", "<p>イベントのメニューから、もう一度ひらいてください。</p>");
  auto& gala = EventOf(OpenEventType::Galalive);
  // A reference into the player's progress: assigning to it below is what stores the vote.
  auto& vote = CatchUp(call, gala).vote;
  auto round = RoundAt(gala, call.Now());
  auto star = StarOfGala(call);
  // Turned into double before dividing, or whole numbers would give 0 until the end. A quarter of
  // the way through it is 0.25; past the end it exceeds 1, and all votes are counted.
  double gone = static_cast<double>(call.Now() - round.start) / static_cast<double>(round.end - round.start);
  auto chosen = static_cast<int32_t>(StringExtension::ToLong(call.request.Text("idol")).value_or(0));
  bool isOver = IsOver(gala, call.Now());
  // The first vote stays, and none is taken after the end. The count is made here just for its
  // keys: the current star, an unknown idol, or the 0 of a visit without a choice is not among
  // them.
  if (!vote && !isOver && CountVotes(round.nth, star, 0).contains(chosen)) vote = chosen;
  bool isCounted = vote || isOver;
  // Counted again with the player's own vote, and only with those neighbours who have voted by
  // now.
  auto counted = CountVotes(round.nth, star, vote, gone);
  std::vector<std::pair<int32_t, int64_t>> idols(counted.begin(), counted.end());
  // Before voting, the idols stay in the order of their ids and no numbers are shown. Afterwards
  // the most votes come first, and equal ones keep that order.
  if (isCounted) std::ranges::stable_sort(idols, std::greater(), [](auto& idol) { return idol.second; });
  std::string lines;
  for (auto& [id, votes] : idols) {
    auto& name = CharacterMaster::GetByPK(id)->CharacterName;
    if (isCounted) lines += fmt::format("<li>{}　{}票", name, votes);
    else lines += fmt::format("<a href='/{}?{}&amp;idol={}'>{}</a>", votePage, SignedFields(call, "idol"), id, name);
  }
  auto words =
    fmt::format("<p>今回の主役は、{}です。いちばん票を集めたアイドルが、次のガラの主役になり、そのカードでイベントptが増えます。</p>",
      NameOfStar(call));
  words += isOver ? "<p>投票は終わりました。票数は、このとおりです。</p>"
    : vote        ? "<p>投票ありがとうございました！いまの票数です。</p>"
                  : "<p>ひとり一票。タップすると、投票できます。</p>";
  return Html("次のガラの主役は？", words + lines + (isCounted ? "<a href='game:close:'>ゲームに戻る</a>" : ""));
}

static const EventDetails galalive(OpenEventType::Galalive, {.top = [](Call& call, ResEventTop& answer) {
  Greet(call, OpenEventType::Galalive, answer);
  auto& gala = EventOf(OpenEventType::Galalive);
  // The count tells whether a vote is still to be given: 1 until the player has voted or the gala
  // is over.
  answer.eventInfo->voteInfo = VoteInfo{.count = CatchUp(call, gala).vote || IsOver(gala, call.Now()) ? 0 : 1, .url = votePage};
  answer.campaignInfo = CampaignInfo{.url = "webview/campaign/gala", .imageFileName = "home_banner_gala_campaign.jpg"};
}});
static const EventDetails galamedley(OpenEventType::Galamedley, {.top = [](Call& call, ResEventTop& answer) {
  Greet(call, OpenEventType::Galamedley, answer);
  for (auto category : {ChartCategory::GalamedleyEventSong, ChartCategory::NormalMedley})
    answer.liveResourceInfoList[static_cast<int32_t>(category)] = Told(PriceOfLive(OpenEventType::Galamedley, category));
}});

static void Extend(Call& call, OpenEventType type, ResGalaliveExtend& answer) {
  NeedOpen(call, EventOf(type));
  auto& gala = GalaOf(call, type);
  // The first kind counts extensions, the second looks at the lives left. There an extension is
  // possible again once lives have been used, while the other stops at three. Tested before the
  // coin is taken.
  if (type == OpenEventType::Galamedley ? gala.extended >= maxExtends : gala.peakLives >= maxPeakLives) throw Refusal{CannotExtend};
  Pay(call, RewardType::ZenithCoin, 0, extendPrice);
  ++gala.peakLives;
  ++gala.extended;
  auto& status = call.State<UserStatus>();
  answer.userStatus = UserStatusForZenithCoinMain{.coin = status.coin, .freeCoin = status.freeCoin};
  answer.eventInfo = GalaInfo(call, type);
}
OPERATION(ResGalaliveExtend) { Extend(call, OpenEventType::Galalive, answer); }
OPERATION(ResGalamedleyExtend) { Extend(call, OpenEventType::Galamedley, answer); }
OPERATION(ResGalaliveItem) { RefillStamina(call, EventOf(OpenEventType::Galalive), ItemEffectType::TryPoint, asked, answer); }

static const EventDetails medlive(OpenEventType::Medlive, {.top = [](Call& call, ResEventTop& answer) {
  constexpr auto medley = ChartCategory::NormalMedley;
  answer.liveResourceInfoList[static_cast<int32_t>(medley)] = Told(PriceOfLive(OpenEventType::Medlive, medley));
}});

// ---- a day in episodes

OPERATION(ResEpliveTop) {
  ShowTop(call, EventOf(OpenEventType::Eplive), answer);
  answer.liveResourceInfoList[static_cast<int32_t>(ChartCategory::Normal)] =
    Told(PriceOfLive(OpenEventType::Eplive, ChartCategory::Normal));
  auto& read = answer.userEventStatus.emplace().readScenarioIds;
  // The status is a set of flags, so it is masked, not compared.
  for (auto& [episode, status] : call.State<Stories>().status)
    if (status & Stories::Read) read.push_back(episode);
}
OPERATION(ResEpliveItem) { RefillStamina(call, EventOf(OpenEventType::Eplive), ItemEffectType::EpRecorder, asked, answer); }

// ---- starting

OPERATION(ResMedleyStart) { StartLive(call, OpenEventType::Medlive, asked, answer); }
OPERATION(ResGalaliveStart) { StartLive(call, OpenEventType::Galalive, asked, answer); }
OPERATION(ResGalamedleyStart) { StartLive(call, OpenEventType::Galamedley, asked, answer); }
OPERATION(ResEpliveStart) { StartLive(call, OpenEventType::Eplive, asked, answer); }

// Only for categories that belong to one event. Medleys are sung in two of them, so they give None
// here, and their callers have to name the event.
OpenEventType EventOfSongs(ChartCategory category) {
  switch (category) {
    case ChartCategory::GalaliveEventSong:
    case ChartCategory::GalaliveNewSong: return OpenEventType::Galalive;
    case ChartCategory::GalamedleyEventSong: return OpenEventType::Galamedley;
    case ChartCategory::QstLive: return OpenEventType::QstLive;
    default: return OpenEventType::None;
  }
}

// Gives the kind of resource, the amount for a single rate, and the highest rate. The category
// decides first; the event matters only for what the switch leaves over.
LivePrice PriceOfLive(OpenEventType event, ChartCategory category) {
  switch (category) {
    case ChartCategory::GalaliveEventSong:
    case ChartCategory::QstLive: return {LiveResourceType::EventCp, 1, 3};
    case ChartCategory::GalaliveNewSong:
    case ChartCategory::GalamedleyEventSong: return {LiveResourceType::Macaron, macaronsALive, 3};
    case ChartCategory::Tutorial: return {LiveResourceType::NormalCp, 0, 1};         // the first song is a gift
    default: break;
  }
  if (event == OpenEventType::Eplive) return {LiveResourceType::EventCp, 1, 3};
  return {LiveResourceType::NormalCp, liveCost, maxBoost};
}

// A negative count gives back: -2 adds two to the stamina, and -30 adds thirty macarons, as the
// test for enough of them always passes then. Events that are neither paid with stamina nor a gala
// end in the refusal of GalaOf.
void PayForEventLive(Call& call, const Songs& live, int64_t count) {
  auto event = static_cast<OpenEventType>(live.event);
  if (PriceOfLive(event, ChartUtility::GetCategoryByChartId(live.chart)).with == LiveResourceType::EventCp) {
    if (count > 0) PayStamina(call, EventOf(event), count);
    else CatchUp(call, EventOf(event)).stamina -= count;
    return;
  }
  auto& gala = GalaOf(call, event);
  if (gala.macarons < count) throw Refusal{NotEnoughMacarons};
  gala.macarons -= count;
}

// Empty for events without lives of this sort. The galas get the fuller answer, with macarons and
// gauge.
std::optional<EventInfo> LivesOf(Call& call, OpenEventType type) {
  if (!KindOf(type)) return std::nullopt;
  return IsGala(type) ? GalaInfo(call, type) : InfoOf(call, EventOf(type));
}

// Finds the running event in which the player last got points. One without progress is passed over
// before CatchUp is called.
OpenEventType EventAtHome(Call& call) {
  auto last = OpenEventType::None;
  int64_t playedAt = 0;
  for (auto type : {OpenEventType::Dmgrace, OpenEventType::QstLive, OpenEventType::Galamedley, OpenEventType::Galalive}) {
    auto& event = EventOf(type);
    if (!call.State<Events>().progress.contains(event.Id()) || IsOver(event, call.Now())) continue;
    auto at = CatchUp(call, event).pointsAt;
    // The latest time wins, and on equal times the later one in the list. A gala without points
    // counts only when she has been greeted there, and its time of 0 cannot beat an event that was
    // played.
    if (at < playedAt || (!at && !(IsGala(type) && GalaOf(call, type).isGreeted))) continue;
    last = type;
    playedAt = at;
  }
  // The race takes part in the comparison although it is not returned: when it was played last, no
  // older event takes its place.
  return last == OpenEventType::Dmgrace ? OpenEventType::None : last;          // SingInRace
}

void NeedEventOfChoice(Call& call) {
  // The event that ShowEventSongs last offered. If that was None, or one without lives of this
  // sort, there is nothing to check.
  auto event = static_cast<OpenEventType>(call.State<Events>().shown);
  if (KindOf(event)) NeedOpen(call, EventOf(event));
}

// The latest few.
bool IsNewInGala(int32_t musicId) {
  // True for the four highest ids. Of songs 10, 20, 30, 40 and 50, song 20 has three above it and
  // is new; song 10 has four and is not.
  return std::ranges::count_if(LiveMusicMaster::Load(), [=](auto& song) { return song.MusicId > musicId; }) < 4;
}

// Every song can also be sung for the event, where it has songs of its own; of new ones there are a few.
void ShowEventSongs(Call& call, ResLiveStageMain& answer) {
  auto around = EventAround(call);
  if (around == OpenEventType::None || around == OpenEventType::Medlive) around = EventAtHome(call);        // it has nothing but medleys
  // Kept even when it is None, so that NeedEventOfChoice does not go on checking an event that is
  // no longer on offer.
  call.State<Events>().shown = static_cast<int64_t>(around);
  answer.eventInfo = LivesOf(call, around);
  if (!answer.eventInfo) return;
  auto type = static_cast<OpenEventType>(answer.eventInfo->eventType);
  auto offer = [&](ChartCategory category) {
    answer.liveResourceInfoList[static_cast<int32_t>(category)] = Told(PriceOfLive(type, category));
  };
  // Ordinary songs may cost something else during an event, such as its own stamina in Eplive, so
  // the prices already in the answer are set anew.
  for (auto& [category, price] : answer.liveResourceInfoList) price = Told(PriceOfLive(type, static_cast<ChartCategory>(category)));
  if (answer.eventInfo->medleyInfo)
    for (auto medley : {ChartCategory::NormalMedley, ChartCategory::GalamedleyGuerrillaMedley}) offer(medley);
  // Goes through all categories, so one that is added to EventOfSongs is offered here without
  // further change. Each difficulty of a song gets the category; for the gala's new songs, only
  // the latest four do.
  for (auto& item : Engine::EnumOf<ChartCategory>().Items()) {
    auto category = static_cast<ChartCategory>(item.value);
    if (EventOfSongs(category) != type) continue;
    offer(category);
    for (auto& [music, charts] : answer.music)
      for (auto& [difficulty, info] : charts)
        if (category != ChartCategory::GalaliveNewSong || IsNewInGala(music)) info.categories.push_back(static_cast<int32_t>(category));
  }
}

int64_t BoostItemOf(OpenEventType event) {
  auto kind = KindOf(event);
  return kind ? kind->boostItem : 0;
}

int64_t UseBoost(Call& call, OpenEventType event, int64_t count, Engine::OrderedMap<int32_t, int32_t>& newCounts) {
  if (count == 0) return 0;
  auto item = BoostItemOf(event);
  // Tested before paying: the event must have such an item, and the count must lie between 1 and
  // the event's limit.
  if (!item || count < 0 || count > InfoOf(call, EventOf(event)).boostItemLimit) throw Refusal{CannotBoost};
  Pay(call, RewardType::Item, item, count);
  newCounts[static_cast<int32_t>(item)] = static_cast<int32_t>(Owned(call, RewardType::Item, item));
  return count;
}

// ---- afterwards

// In percent: for each card of an idol whom the episodes are about.
static int64_t EpisodeBonus(Call& call, int64_t unitId) {
  auto& units = call.State<Units>().units;
  auto unit = std::ranges::find(units, unitId, &UserUnitNetworkModel::userUnitId);
  // A unit that is gone brings no bonus and does not fail the live. Places whose card is not found
  // are passed over in the same way.
  if (unit == units.end()) return 0;
  int64_t bonus = 0;
  for (auto& place : unit->ActiveList()) {
    auto owned = FindCard(call, place.userCardId);
    auto card = owned ? CardMaster::GetByPK(owned->cardId) : nullptr;
    if (card && EpliveBonusCharacterMaster::FindBy<&EpliveBonusCharacterMaster::CharacterId>(card->CharacterId))
      bonus += EpliveBonusCharacterMaster::PercentForACard;
  }
  return bonus;
}

// As which record of the event the live's score is kept, if any.
static std::optional<int64_t> ScoreRecordOf(const Event& event, int32_t nth, int64_t chart) {
  bool isForScores = event.records == Ranking::HighScore;
  // Scores and ratings must not share a record. In events ranked by score, scores of medleys take
  // record 0 and ratings OtherRecord; in the others it is the reverse. KeepRecords makes the
  // matching choice for ratings.
  if (ChartUtility::IsMedley(ChartUtility::GetCategoryByChartId(chart))) return isForScores ? 0 : EventProgress::OtherRecord;
  auto song = ChartUtility::GetMusicIdByChartId(chart);
  // A single song counts only if it is one of the round's ranked songs and is played at the
  // round's difficulty. Its record is kept under its own id.
  bool isRanked = isForScores && std::ranges::count(RankedSongs(event, nth), song) &&
    ChartUtility::GetDifficultyByChartId(chart) == static_cast<int32_t>(RankedDifficulty(nth));
  return isRanked ? std::optional<int64_t>(song) : std::nullopt;
}

// What counts for the event's rankings: scores of harder charts more, and what is left of a medley's tension.
static void KeepRecords(
  Call& call, const Event& event, const Songs& live, const LiveOutcome& outcome, int64_t rating, LiveResultEventInfo& info) {
  if (event.records == Ranking::Points || !outcome.score) return;
  // Tests whether there is a record, not its number: 0 is a valid one.
  if (auto record = ScoreRecordOf(event, RoundAt(event, call.Now()).nth, live.chart)) {
    // Difficulty 4 gives 13 tenths. In a medley event, a score of 100000 with 500 tension left
    // becomes (100000 + 5000) * 13 / 10 = 136500. Dividing comes last, so little is lost to
    // rounding.
    int64_t tenths = 9 + ChartUtility::GetDifficultyByChartId(live.chart);
    int64_t scale = GetValue(ConfigLiveStage::EventRatePrecision) * tenths / 10;
    int64_t tension = event.type == OpenEventType::Medlive ? outcome.tension * 10 : 0;
    int64_t total = (outcome.score + tension) * tenths / 10;
    // Read before KeepRecord below, or the new total would be compared with itself and never be a
    // high score.
    auto before = RecordOf(call, event, *record).best;
    info.scoreInfo = EventScoreInfo{.difficultyScale = scale,
      .difficultyBonus = scale,
      .tensionBonus = tension,
      .baseScore = outcome.score,
      .eventScore = total,
      .highScore = std::max(before, total),
      .isHighScore = total > before};
    KeepRecord(call, event, total, *record);
  }
  int64_t ratings = event.records == Ranking::HighScore ? EventProgress::OtherRecord : 0;
  // Single songs have no rating for the event, except in QstLive.
  if (event.type != OpenEventType::QstLive && !ChartUtility::IsMedley(ChartUtility::GetCategoryByChartId(live.chart))) return;
  if (!outcome.NoteCount()) return;             // skipped: nobody has hit any
  bool isNew = rating > CatchUp(call, event).records[ratings].best;
  KeepRecord(call, event, rating, ratings);
  // Looked up again after keeping, so that best and count include this live, while isNew was
  // settled before it.
  auto& record = CatchUp(call, event).records[ratings];
  info.eventRating = EventRating{.rating = record.best, .cnt = record.count, .newRecord = isNew, .liveRating = rating};
}

// The event's own screen.
static LiveResultTransitionId ScreenOf(OpenEventType event) {
  using enum LiveResultTransitionId;
  return event == OpenEventType::Galalive ? GalaLiveScore
    : event == OpenEventType::QstLive     ? QstLiveScore
    : event == OpenEventType::Galamedley  ? GalamedleyResult
                                          : EventReward;
}

// Settles a live for its event. The steps depend on their order: gauge and medley first, then the
// info that shows them, then records and points. The caller must have set answer.acquisition. For
// an event without lives of this sort the answer is left as it is.
void EndEventLive(Call& call, const Songs& live, const LiveOutcome& outcome, int32_t level, int64_t rating, ResLiveResult& answer) {
  auto type = static_cast<OpenEventType>(live.event);
  if (!KindOf(type)) return;
  auto category = ChartUtility::GetCategoryByChartId(live.chart);
  bool isItsOwn = !IsOrdinary(category);
  // What macarons pay for has taken several songs to gather.
  int64_t worth = !isItsOwn ? 1 : PriceOfLive(type, category).with == LiveResourceType::Macaron ? 6 : 3;
  // At level 20 and triple rate, an ordinary song brings (50 + 100) * 3 = 450 points, and one paid
  // with macarons six times that, 2700.
  int64_t points = (50 + level * 5) * live.rate * worth, macarons = 0, risen = 0;
  bool isPeak = false;
  if (IsGala(type)) {
    auto& gala = GalaOf(call, type);
    // Judged by the gauge as it was before this live, so the live that fills it is not yet
    // doubled. Ordinary songs neither fill the gauge nor use up the peak.
    isPeak = isItsOwn && gala.gauge >= peak;
    if (isPeak) points *= 2;
    // Songs that cost macarons bring none back. At double rate others bring 20, or 40 in a peak.
    if (!isItsOwn || category == ChartCategory::GalaliveEventSong) gala.macarons += macarons = macaronsASong * live.rate * (isPeak ? 2 : 1);
    // Each live in a peak takes one life, whatever its rate. After the last one the gauge falls by
    // 100. Outside a peak it rises by 20 for each rate, but never past 100: at 90, triple rate
    // adds 10 and not 60.
    if (isPeak && --gala.peakLives <= 0) {
      gala.gauge += risen = -peak;
      gala.peakLives = peakLives;
    } else if (isItsOwn && !isPeak) gala.gauge += risen = std::min(toThePeak * live.rate, peak - gala.gauge);
  }
  auto& event = EventOf(type);
  if (ChartUtility::IsMedley(category)) {       // the next one is another
    // A choice made with an item has now been played, and the price of a draw falls back to 1000.
    // This happens before LivesOf, so the info already tells the next medley.
    auto& medley = MedleyOf(call, type);
    medley.isPicked = false;
    medley.draws = 0;
    Draw(medley);
  }
  auto& info = answer.eventInfo.emplace();
  // Fills only the common part of the result. Following the optional is fine, since KindOf was
  // tested above.
  static_cast<EventInfo&>(info) = *LivesOf(call, type);
  KeepRecords(call, event, live, outcome, rating, info);
  if (info.macaronInfo) info.macaronInfo->earned = macarons;
  if (auto& gauge = info.synchroInfo) {
    // Negative when the peak has just ended: -100.
    gauge->changed = static_cast<int32_t>(risen);
    if (!isPeak) gauge->bonusInfo.reset();      // from the next live on
    else if (!macarons) gauge->bonusInfo->macaron.reset();
    info.guerrillaImage = CardMaster::GetStandUpIllustFileName(905);
  }
  EventGain gain{.basic = points, .boosts = live.boost, .isTold = type != OpenEventType::Eplive && type != OpenEventType::QstLive};
  if (type == OpenEventType::Eplive) gain.bonus = EpisodeBonus(call, live.unit);
  // Before the episodes, which read the total from this info.
  GivePoints(call, event, gain, info, *answer.acquisition);
  // Episodes whose border has been reached open by themselves.
  if (type == OpenEventType::Eplive)
    OfferEpisodes(call, *answer.acquisition, answer.featureReleases,
      [points = info.eventPointInfo->total](auto& episode) { return episode.eventPoints && points >= episode.eventPoints; });
  // QstLive adds what else it has to tell after its own screen has been set.
  answer.transition.push_back(ScreenOf(type));
  if (type == OpenEventType::QstLive) EndQuestLive(call, outcome, answer);
}

}
