// Profiles, friends and greetings.
#include "server/Calendar.h"
#include "server/Growth.h"
#include "server/People.h"
#include "cards/AuraLevelMasters.h"
#include "cards/CardMaster.h"
#include "live/stage/LiveRecord.h"
#include "live/stage/MusicMasters.h"
#include "player/HonorMaster.h"
#include "player/UserLevel.h"
#include "server/Songs.h"
#include "server/Stories.h"
#include "server/WorldTable.h"

namespace Server {

using namespace NetworkModel;

// ---- who knows whom

struct Profile {
  // Keeps the player's friends, requests and greetings, and describes her and the computer's
  // players to the game. Nothing runs while she is away: Friends::Of makes up for the time since
  // the last call, so the operations get their Friends from it and not from the state directly.
  // Three marks divide the greetings by time: until is how far visits were thought of, seen how
  // far she has read, told how far was pushed. A greeting may be dated ahead and stays hidden
  // until the time has come.
  RECORD(Profile, Engine::NoBase)
  FIELD(comment, std::string) = "よろしくお願いします！";
  FIELD(hideFlag, int64_t) = 0;                 // bits of PlayerInfoHideFlag
  RECORD_END
};

static constexpr size_t commentLength = 30;     // of greetings, and of the line on the profile

static void Greet(Friends& friends, const Neighbour& from, std::string comment, int64_t at) {
  Greeting greeting;
  greeting.userId = from.id;
  greeting.userName = from.name;
  greeting.comment = std::move(comment);
  // Greetings and friend requests share this counter. As it is above 0 after the first of either,
  // it also shows Friends::Of that the welcome is done.
  greeting.greetingHistoryId = ++friends.lastId;
  if (auto cards = from.Cards(at); !cards.empty()) greeting.profileCardId = cards[0].cardId;
  greeting.at = at;
  auto& all = friends.greetings;
  // Keeps the newest first, which Tell relies on. With 30, 20 and 10 in the list, another 20 goes
  // before the old one.
  all.insert(std::ranges::find_if(all, [=](auto& other) { return other.at <= at; }), std::move(greeting));
  // Past fifty, the oldest by date goes, which is the new one itself if it is older than all the
  // others.
  if (all.size() > 50) all.pop_back();
}

static int64_t MaxFriends(Call& call) {
  auto level = UserLevelMaster::GetByPK(call.State<UserStatus>().level);
  // A level that isn't in the table allows 30 friends.
  return level ? level->MaxFriendNum : 30;
}

// Somebody is glad about every new player.
static void Welcome(Friends& all, int64_t now) {
  auto& people = Neighbours();
  // These are places in the table of neighbours, so it needs at least eleven of them, and another
  // order would change who welcomes her.
  for (int i : {0, 2, 6}) all.friends.push_back({.userId = people[i].id, .since = now});
  for (int i : {1, 10}) all.asking.push_back({.userId = people[i].id, .requestId = ++all.lastId, .since = now});
  Greet(all, people[5], "ぽん！よろしくぽん！", now);
  Greet(all, people[0], "はじめまして！いっしょにステージを楽しみましょう♪", now);
  // Visits are thought of from now on, not for the time before she began. As told is also now, the
  // two greetings above aren't pushed; seen is left alone, so they can still count as unread.
  all.until = all.told = now;
}

// What somebody says at her time of the year, beside what she always says.
struct SeasonGreeting {
  RECORD(SeasonGreeting, Engine::NoBase)
  FIELD(who, std::string);
  FIELD(months, std::vector<int32_t>);
  FIELD(line, std::string);
  RECORD_END
};
static const std::string& HelloOf(const Neighbour& person, int64_t visit) {
  auto month = static_cast<int32_t>(static_cast<unsigned>(MonthOf(visit).month()));
  // Pointers to the lines, so nothing is copied; the two that fit at any time come first and the
  // list is never empty.
  std::vector lines{&person.hello, &person.other};
  for (auto& greeting : TableOf<SeasonGreeting>())
    if (greeting.who == person.name && std::ranges::count(greeting.months, month)) lines.push_back(&greeting.line);
  // ThinkOfHer only calls this for a whim divisible by 3. Without the division, three lines would
  // always give the first one. With it, whims of 0, 3 and 6 choose the first, second and third.
  return *lines[person.Whim(visit) / 3 % lines.size()];
}

// Whenever they come by: friends say hello now and then, and once in a while a stranger would like to be one.
static void ThinkOfHer(Friends& all, int64_t now) {
  static constexpr int64_t memory = 3 * 86400, patience = 14 * 86400;
  // Takes the old mark and sets the new one in one step, then looks back three days at most. After
  // ten days away, only visits of the last three are made up.
  auto since = std::max(std::exchange(all.until, now), now - memory);
  for (auto& person : Neighbours())
    for (auto visit = person.NextVisit(since); visit <= now; visit = person.NextVisit(visit)) {
      auto whim = person.Whim(visit);
      // Asked anew at each visit: somebody who asked at an earlier visit is now Receiving and
      // doesn't ask twice.
      auto relation = all.RelationTo(person.id);
      // A friend says hello on about one visit in three, and only if she has hours.
      if (relation == RelationType::Friend && !person.hours.empty() && whim % 3 == 0) Greet(all, person, HelloOf(person, visit), visit);
      // A stranger asks on a whim divisible by 60, while fewer than three requests are waiting,
      // and not if the player refused or released her before.
      if (relation == RelationType::NoRelation && person.manner == Manner::Open && whim % 60 == 0 && all.asking.size() < 3 &&
        !std::ranges::count(all.parted, person.id))
        all.asking.push_back({.userId = person.id, .requestId = ++all.lastId, .since = visit});
    }
  // A request left alone for more than 14 days goes away. It isn't noted in parted, so the same
  // person may ask again.
  std::erase_if(all.asking, [=](auto& request) { return request.since + patience < now; });
}

Friends& Friends::Of(Call& call) {
  auto& all = call.State<Friends>();
  auto now = call.Now();
  // Zero means that no greeting or request has ever been made: she is new.
  if (all.lastId == 0) Welcome(all, now);
  if (all.until > now + 86400) all.until = all.seen = all.told = now;            // the clock was ahead: they would stay away so long
  if (all.until < now) ThinkOfHer(all, now);
  std::erase_if(all.asked, [&](const Friendship& request) {
    // The pointer is used unchecked because ResFriendRequest only puts known neighbours into
    // asked.
    auto& person = *FindNeighbour(request.userId);
    auto at = person.AnswersAt(request.since);
    // The request goes on waiting until the answer is due, and after that while the player's list
    // is full, unless the person is shy.
    if (at > now || (!person.IsShy() && std::ssize(all.friends) >= MaxFriends(call))) return false;
    // Somebody shy doesn't accept: when the answer is due, the request just disappears.
    if (person.IsShy()) return true;
    // Dated to the moment of the answer, not to this call, so the friendship and the greeting look
    // as if they had come in her absence.
    all.friends.push_back({.userId = person.id, .since = at, .isNews = true});
    Greet(all, person, person.welcome, at);
    return true;
  });
  return all;
}

int64_t Friends::Unread() const {
  // Greetings dated after until are answers still to come and must not be counted yet.
  return std::ranges::count_if(greetings, [this](auto& greeting) { return greeting.at > seen && greeting.at <= until; });
}
int64_t Friends::News() const { return Unread() + std::ssize(asking) + std::ranges::count(friends, true, &Friendship::isNews); }

std::vector<Orrery::Network::TickerInfo> Friends::Tell() {
  static constexpr size_t most = 1;              // it covers a part of the screen
  std::vector<Orrery::Network::TickerInfo> lines;
  // The mark moves on at once, so what is passed over here isn't pushed later. With told at 100,
  // until at 200 and greetings at 250, 180 and 150, the one at 250 is skipped for now, 180 is
  // told, and 150 is only found in the history.
  for (auto since = std::exchange(told, until); auto& greeting : greetings) {
    // Stopping at the first old one is right only because Greet keeps the newest first.
    if (greeting.at <= since || lines.size() == most) break;
    auto card = CardMaster::GetOrDefault(greeting.profileCardId);
    if (greeting.at <= until)
      lines.push_back({fmt::format("{}さん「{}」", greeting.userName, greeting.comment), card ? card->GetCardFaceFileName() : ""});
  }
  return lines;
}

// The pointer leads into the list itself and is good only until that list changes.
static const Friendship* Among(const std::vector<Friendship>& list, int64_t userId) {
  auto found = std::ranges::find(list, userId, &Friendship::userId);
  return found == list.end() ? nullptr : &*found;
}

const Friendship* Friends::Find(int64_t userId) const {
  for (auto* list : {&friends, &asked, &asking})
    if (auto found = Among(*list, userId)) return found;
  return nullptr;
}

RelationType Friends::RelationTo(int64_t userId) const {
  // The order matches that of Find, so both speak of the same entry.
  return Among(friends, userId) ? RelationType::Friend
    : Among(asked, userId)      ? RelationType::Requesting
    : Among(asking, userId)     ? RelationType::Receiving
                                : RelationType::NoRelation;
}

// What the lists and the profile have in common.
template<class T> static void Describe(T& profile, const Neighbour& person, const Friends& friends, int64_t now) {
  // Must come first, as the friend count below adds to what Introduce filled in.
  person.Introduce(profile, now);
  profile.lastLoginTime = person.LastVisit(now);
  profile.comment = person.comment;
  auto known = friends.Find(person.id);
  // The player herself counts as one more of her friends, but the number shown doesn't go above
  // the maximum.
  profile.currentFriendNum += friends.RelationTo(person.id) == RelationType::Friend && profile.currentFriendNum < profile.maxFriendNum;
  // Friends from the welcome or from an accepted request have no request id, and then the field is
  // left alone.
  if (known && known->requestId) profile.friendRequestId = known->requestId;
  profile.isFavorite = known && known->isFavorite;
}

void IntroduceMe(PlayerProfileNetworkModelBase& profile, Call& call) {
  auto& status = call.State<UserStatus>();
  profile.userId = call.Me().id;
  profile.userName = status.userName;
  profile.level = status.level;
  profile.profileCardId = status.profileCardId;
  profile.currentFriendNum = std::ssize(Friends::Of(call).friends);
  profile.maxFriendNum = MaxFriends(call);
  profile.userCardPotential = call.State<Cards>().potentials;
  auto& items = call.State<Items>();
  // Goes by the worn ones outside, so they appear in the order in which she wears them. One that
  // she doesn't own is passed over.
  for (int64_t worn : items.wornHonors)
    for (auto& honor : items.honors)
      if (honor.honorId == worn) Engine::CopyFields(profile.honorInfoList.emplace_back(), honor);
}
// A player is of the type of the idol whom she shows.
static int64_t TypeOf(const PlayerProfileNetworkModelBase& profile) {
  // Reads the card from the profile, so the profile must be filled in before this is called.
  auto card = CardMaster::GetOrDefault(profile.profileCardId);
  return card ? card->CardTypeId : 0;
}
template<class T> static void DescribeMe(T& profile, Call& call) {
  IntroduceMe(profile, call);
  profile.lastLoginTime = call.Now();
  profile.comment = call.State<Profile>().comment;
}

// ---- friends

OPERATION(ResFriend) {
  auto& friends = Friends::Of(call);
  auto list = [&](const std::vector<Friendship>& from, std::vector<FriendProfileNetworkModel>& to) {
    // Somebody who is no longer among the neighbours is left out of the list rather than refused.
    for (auto& one : from)
      if (auto person = FindNeighbour(one.userId)) Describe(to.emplace_back(), *person, friends, call.Now());
  };
  list(friends.friends, answer.friendList);
  list(friends.asked, answer.requestList);
  list(friends.asking, answer.noticeList);
  // Looking at the list takes away the marks that News counts.
  for (auto& one : friends.friends) one.isNews = false;
}

// By the user code or a part of the name. Without a text: whoever is not known yet. Those who have just been here come first.
OPERATION(ResFriendSearch) {
  static constexpr int64_t pageSize = 20;
  auto& wanted = asked.searchParam;
  auto& friends = Friends::Of(call);
  // Any part of a name will do, but an id must match as a whole. An empty text is part of every
  // name, which is why it is handled separately below.
  auto matches = [&](std::string_view name, int64_t id) { return name.contains(wanted) || std::to_string(id) == wanted; };
  std::vector<FriendSearchResultNetworkModel> found;
  if (auto& status = call.State<UserStatus>(); !wanted.empty() && (matches(status.userName, call.Me().id) || wanted == status.userCode)) {
    DescribeMe(found.emplace_back(), call);
    found.back().relationType = static_cast<int64_t>(RelationType::Myself);
  }
  for (auto& person : Neighbours()) {
    auto relation = friends.RelationTo(person.id);
    // Without a text, only strangers remain; with one, friends and those with open requests are
    // found too.
    if (wanted.empty() ? relation != RelationType::NoRelation : !matches(person.name, person.id)) continue;
    Describe(found.emplace_back(), person, friends, call.Now());
    found.back().relationType = static_cast<int64_t>(relation);
  }
  std::ranges::sort(found, std::greater(), [](auto& one) { return std::pair(one.lastLoginTime, one.userId); });
  // Pages begin at 1 and hold 20: page 3 skips 40, so with 45 found it shows the last five. The
  // page is limited before it is multiplied, so 0 gives the first page and one far too high an
  // empty list.
  auto skipped = std::clamp<int64_t>(asked.page - 1, 0, std::ssize(found)) * pageSize;
  for (auto i = skipped; i < std::min(skipped + pageSize, std::ssize(found)); ++i) answer.searchList.push_back(std::move(found[i]));
}

OPERATION(ResFriendRequest) {
  auto& friends = Friends::Of(call);
  for (int64_t id : asked.userId) {
    auto person = FindNeighbour(id);
    if (!person) throw Refusal{UserIsUnknown};
    if (friends.RelationTo(id) == RelationType::Receiving)       // while she was asking
      throw Refusal{AsksToBeFriends};
    // Also catches an id given twice: the first time has already made it Requesting.
    if (friends.RelationTo(id) != RelationType::NoRelation) throw Refusal{CannotAskToBeFriends};
    // Only real friends count, not open requests. If the list fills up meanwhile, Friends::Of lets
    // the answers wait.
    if (std::ssize(friends.friends) >= MaxFriends(call)) throw Refusal{FriendsAreFull};
    if (person->FriendCount() >= person->MaxFriends()) throw Refusal{TheirFriendsAreFull};
    // The id made here goes back in the answer, and ResRequestCancel finds the request by it.
    friends.asked.push_back({.userId = id, .requestId = ++friends.lastId, .since = call.Now()});
    answer.requestList.push_back({.userId = id, .friendRequestId = friends.lastId});
  }
  if (answer.requestList.empty()) throw Refusal{UserIsUnknown};
}

// Takes these requests out of the list.
static std::vector<Friendship> TakeRequests(const std::vector<int64_t>& ids, std::vector<Friendship>& list) {
  std::vector<Friendship> taken;
  for (int64_t id : ids) {
    auto found = std::ranges::find(list, id, &Friendship::requestId);
    // One missing id refuses the whole call, and so does the same id given twice, since the first
    // has taken the entry out.
    if (found == list.end()) throw Refusal{FriendRequestIsGone};
    // Copied before the erase, which would leave found pointing at another entry or at the end.
    taken.push_back(*found);
    list.erase(found);
  }
  if (taken.empty()) throw Refusal{FriendRequestIsGone};
  return taken;
}

OPERATION(ResRequestCancel) { TakeRequests(asked.friendRequestId, Friends::Of(call).asked); }
OPERATION(ResRequestRefusal) {
  auto& friends = Friends::Of(call);
  // Those refused are remembered, so ThinkOfHer doesn't let them ask again. The player may still
  // ask them.
  for (auto& request : TakeRequests(asked.friendRequestId, friends.asking)) friends.parted.push_back(request.userId);
}

OPERATION(ResRequestConsent) {
  auto& friends = Friends::Of(call);
  for (auto& request : TakeRequests(asked.friendRequestId, friends.asking))
    friends.friends.push_back({.userId = request.userId, .since = call.Now()});
  // Counted with the new ones included: at a limit of 30, the thirtieth friend is accepted and the
  // next refused.
  if (std::ssize(friends.friends) > MaxFriends(call)) throw Refusal{FriendsAreFull};
}

static Friendship& FriendOf(Friends& friends, int64_t userId) {
  auto found = std::ranges::find(friends.friends, userId, &Friendship::userId);
  if (found == friends.friends.end()) throw Refusal{NoFriend};
  return *found;
}

OPERATION(ResFriendRelease) {
  auto& friends = Friends::Of(call);
  // FriendOf gives a reference into the list, so the distance from its start is the place to
  // erase. It refuses an unknown friend before anything is changed.
  friends.friends.erase(friends.friends.begin() + (&FriendOf(friends, asked.userId) - friends.friends.data()));
  // Somebody released doesn't come asking by herself later.
  friends.parted.push_back(asked.userId);
}

OPERATION(ResFavoriteResult) { FriendOf(Friends::Of(call), asked.friendUserId).isFavorite = asked.isFavorite != 0; }

// ---- greetings: whoever is greeted greets back, when she comes by

OPERATION(ResGreetingHistory) {
  auto& friends = Friends::Of(call);
  for (auto& greeting : friends.greetings)
    if (greeting.at <= friends.until) answer.historyList.emplace_back(greeting).greetingDate = DateText(greeting.at);
  // Set to until, not to the newest greeting in the list: an answer dated later is still unread
  // when its time comes.
  friends.seen = friends.until;
}

OPERATION(ResGreeting) {
  auto& friends = Friends::Of(call);
  auto person = FindNeighbour(asked.userId);
  if (!person) throw Refusal{UserIsUnknown};
  if (Written(asked.comment, commentLength).empty()) throw Refusal{CommentIsMissing};
  // An answer dated after until is still on its way. Greeting the same person again before then is
  // accepted, but brings no second answer.
  bool isAnswering = std::ranges::any_of(friends.greetings, [&](auto& one) { return one.userId == person->id && one.at > friends.until; });
  // The answer is written now but dated to when she replies, so it appears once Friends::Of has
  // passed that time.
  if (!isAnswering) Greet(friends, *person, person->answer, person->AnswersAt(call.Now()));
}

OPERATION(ResGreetingCommentDelete) {
  std::erase_if(Friends::Of(call).greetings,
    [&](auto& greeting) { return std::ranges::count(asked.greetingHistoryId, greeting.greetingHistoryId) > 0; });
}

// ---- profiles

static UserRecordNetworkModel RecordOf(Call& call) {
  auto& songs = call.State<Songs>();
  UserRecordNetworkModel record;
  record.totalRating = songs.TotalRating();
  // Merely naming the key creates the entry, so all five difficulties appear even if she has
  // cleared nothing.
  for (int32_t difficulty = 1; difficulty <= 5; ++difficulty) record.liveStageDifficulties[difficulty];
  for (auto& chart : LiveMusicDifficultyMaster::Load()) {
    // Songs are counted by their Easy chart, and those with a Legend chart once more. This comes
    // before the check below, because the totals include what she hasn't played.
    if (chart.Difficulty == static_cast<int32_t>(Difficulty::Easy)) ++record.maxMusicCount;
    if (chart.Difficulty == static_cast<int32_t>(Difficulty::Legend)) ++record.maxLegendMusicCount;
    auto known = songs.records.find(Songs::KeyOf(chart.MusicId, chart.Difficulty));
    if (chart.Difficulty > 5 || known == songs.records.end()) continue;
    auto& mine = known->second;
    auto& count = record.liveStageDifficulties[chart.Difficulty];
    count.clear += mine.clear > 0;
    count.score += mine.scoreRank >= static_cast<int32_t>(AchieveRank::S);
    count.combo += mine.comboRank >= static_cast<int32_t>(AchieveRank::S);
    count.fullPerfect += RatingNumber::IsMax(mine.rating, chart.Level);
  }
  auto& legend = record.liveStageDifficulties[static_cast<int32_t>(Difficulty::Legend)];
  record.legendClearCount = legend.clear;
  record.maxLegendCount = record.maxLegendMusicCount;
  record.userLibraryCount = CountKinds(call.State<Cards>());
  // Counts what can be collected, so stock cards and the empty profile card are left out.
  record.maxLibraryCount = CardMaster::Count([](auto& card) { return !card.IsStock() && card.CardId != CardMaster::ZeroProfileCardID; });
  for (auto& [id, status] : call.State<Stories>().status) record.episodeReadCount += (status & Stories::Read) != 0;
  record.maxEpisodeCount = std::ssize(Episodes());
  for (auto& [id, idol] : call.State<Idols>().list) record.characterAuraLevelTotalCount += idol.auraLevel.value_or(0);
  for (auto& honor : call.State<Items>().honors)
    if (auto master = HonorMaster::GetByPK(honor.honorId)) {
      record.missionHonorCount += master->Category == static_cast<int32_t>(HonorCategory::Mission);
      record.eventHonorCount += master->Category == static_cast<int32_t>(HonorCategory::Event);
    }
  return record;
}

// A computer's player has reached what her level says.
static UserRecordNetworkModel RecordOf(const Neighbour& person, UserRecordNetworkModel mine) {
  // Level times ease is the percentage reached, held between 0 and 100. At level 50 with an ease
  // of 170 that is 85, so 170 of 200.
  auto part = [&](int64_t all, int64_t ease) { return all * std::clamp<int64_t>(person.level * ease / 100, 0, 100) / 100; };
  for (auto& [difficulty, record] : mine.liveStageDifficulties) {
    auto all = difficulty == static_cast<int32_t>(Difficulty::Legend) ? mine.maxLegendMusicCount : mine.maxMusicCount;
    // From 170 for difficulty 1 down to 50 for difficulty 5. Scores, combos and full perfects get
    // less, so they don't exceed the clears.
    auto ease = 200 - difficulty * 30;
    record.clear = static_cast<int32_t>(part(all, ease));
    record.score = static_cast<int32_t>(part(all, ease - 20));
    record.combo = static_cast<int32_t>(part(all, ease - 40));
    record.fullPerfect = static_cast<int32_t>(part(all, ease / 5));
  }
  std::vector<int64_t> ratings;
  for (auto& chart : LiveMusicDifficultyMaster::Load())
    if (chart.IsTotalRateTarget) ratings.push_back(part(int64_t{chart.Level} * RatingNumber::Magnification(), 100));
  mine.totalRating = TotalRatingNumber::MeanOfBest(std::move(ratings));
  mine.legendClearCount = mine.liveStageDifficulties[static_cast<int32_t>(Difficulty::Legend)].clear;
  mine.userLibraryCount = part(mine.maxLibraryCount, 90);
  mine.episodeReadCount = part(mine.maxEpisodeCount, 130);
  mine.characterAuraLevelTotalCount = person.level * 2;
  mine.missionHonorCount = std::ssize(person.honors);
  mine.eventHonorCount = 0;
  return mine;
}

OPERATION(ResPlayerMain) {
  auto id = asked.userId;
  auto& profile = answer.userStatus.emplace();
  // Made for a neighbour as well: her record is worked out from the totals in this one, which are
  // the same for everybody.
  answer.userRecord = RecordOf(call);
  if (id == call.Me().id) {
    auto& status = call.State<UserStatus>();
    DescribeMe(profile, call);
    profile.nextLvExp = UserLevelMaster::CalculateNextExp(status.level, status.exp);
    profile.userTypeId = TypeOf(profile);
    profile.userCode = status.userCode.empty() ? std::to_string(id) : status.userCode;
    auto& aura = call.State<Idols>().total;
    profile.auraTotalLevel = aura.totalLevel;
    profile.auraNextLvExp = AuraTotalLevelMaster::CalculateNextExp(aura.totalLevel, aura.totalPoint);
    profile.relationType = static_cast<int64_t>(RelationType::Myself);
    profile.replayInfo = ShownReplay(call);
    answer.hideFlag = call.State<Profile>().hideFlag;
    return;                                     // her own unit is on the device
  }
  auto person = FindNeighbour(id);
  if (!person) throw Refusal{UserIsUnknown};
  auto& friends = Friends::Of(call);
  Describe(profile, *person, friends, call.Now());
  profile.userTypeId = TypeOf(profile);
  profile.userCode = std::to_string(id);
  // All of them have just reached their levels.
  profile.nextLvExp = UserLevelMaster::CalculateNextExp(profile.level, UserLevelMaster::GetTotalNecessaryExp(profile.level));
  profile.auraTotalLevel = profile.level;
  profile.auraNextLvExp =
    AuraTotalLevelMaster::CalculateNextExp(profile.auraTotalLevel, AuraTotalLevelMaster::GetTotalNecessaryExp(profile.auraTotalLevel));
  profile.relationType = static_cast<int64_t>(friends.RelationTo(id));
  // At gives her as she is at this time. The player's record is handed over and comes back with
  // the neighbour's numbers in place of her own.
  answer.userRecord = RecordOf(person->At(call.Now()), std::move(*answer.userRecord));
  answer.hideFlag = person->IsSecretive() ? 511 : 0;
  profile.replayInfo = ShownReplay(call, *person);
  auto& unit = answer.userAppealUnit.emplace();
  unit.unitName = person->unit;
  for (auto& card : person->Cards(call.Now())) {
    // Taken before the card is added, so the first is 0. Groups hold three: place 4 is group 2,
    // position 2.
    auto place = std::ssize(unit.unitCardList);
    auto& shown = unit.unitCardList.emplace_back();
    static_cast<UserCardNetworkModel&>(shown) = card;
    shown.group = place / 3 + 1;
    shown.position = place % 3 + 1;
    unit.userCardPotential.push_back(person->At(call.Now()).PotentialOf(card));
  }
}

OPERATION(ResHideFlagSet) {
  // Nine bits, so 511 is everything hidden; that is also what a secretive neighbour shows.
  if (asked.hideFlag < 0 || asked.hideFlag > 511) throw Refusal{SettingIsUnknown};
  call.State<Profile>().hideFlag = asked.hideFlag;
}

// Unlike a greeting, the line on the profile may be left empty.
OPERATION(ResPlayerCommentEdit) { call.State<Profile>().comment = Written(asked.comment, commentLength); }

}
