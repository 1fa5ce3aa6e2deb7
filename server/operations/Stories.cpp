// Episodes: opened with keys, read, rewarded once, and left with a bookmark.
#include "server/Growth.h"
#include "server/Stories.h"
#include "net/messages/Scenario.h"
#include "net/messages/Sync.h"
#include "cards/CharacterMaster.h"
#include "map/ReleaseConditionMaster.h"
#include "map/story/StoryMapMasters.h"
#include "server/Missions.h"
#include "server/Presents.h"
#include "story/data/LayerModels.h"
#include "storage/SystemConfigMaster.h"
#include <fmt/format.h>
#include <set>

namespace Server {

using namespace NetworkModel;

// Joins the release conditions of the master tables into one Episode per scenario and weighs them
// against the player's Stories to decide what is open, read and rewarded. Episodes is built anew
// at each call; what the player did is kept in the status bits, bookmarks, shared list and resumed
// episode of Stories. Reports of reading, sharing and interrupting first pass OpenEpisode, which
// also admits the episodes of the week although their Open bit is not set. Reading then sets Read,
// gives rewards under the Rewarded bit and tells which episodes follow; sharing requires Read.
std::vector<Episode> Episodes() {
  std::vector<Episode> all;
  for (auto& row : ScenarioMaster::Load()) {
    Episode episode{.id = row.ScenarioId};
    // Conditions of different types fill different fields of the same Episode; of two with the
    // same type, the later one overwrites the earlier.
    for (auto condition : ReleaseConditionMaster::GetByReleaseTypeAndReleaseId(ReleaseType::Scenario, row.ScenarioId)) {
      if (condition->ConditionType == ConditionType::Item) episode.keys = condition->ConditionNum;
      if (condition->ConditionType == ConditionType::Eplive) episode.eventPoints = condition->ConditionNum;
      if (condition->ConditionType == ConditionType::Scenario) episode.after = condition->ConditionId;
      if (condition->ConditionType == ConditionType::IntimateMax) episode.friendCard = condition->ConditionId;
      if (condition->ConditionType == ConditionType::AuraLv) {
        episode.idol = condition->ConditionId;
        episode.level = condition->ConditionNum;
      }
      if (condition->ConditionType == ConditionType::LegendBoss) {
        episode.legend = condition->ConditionId;
        episode.wins = condition->ConditionNum;
      }
    }
    all.push_back(episode);
  }
  return all;
}

// The episodes that are free this week: Sub episodes with one chosen idol as their only main
// character, in table order. The choice rests on the master table and the time alone, so nothing
// has to be stored and two players asking at the same time get the same answer.
std::vector<int64_t> CampaignEpisodes(int64_t now) {
  std::vector<int32_t> idols;
  // Each idol enters once, in order of first appearance, so having many episodes doesn't bring her
  // more turns. Changing the order of the table changes whose turn it is.
  for (auto& episode : ScenarioMaster::Load())
    if (episode.Category == EpisodeCategory::Sub && episode.MainCharacterIdsString.size() == 1 &&
      !std::ranges::count(idols, episode.MainCharacterIdsString[0]))
      idols.push_back(episode.MainCharacterIdsString[0]);
  std::vector<int64_t> ids;
  // Without idols the modulo below would divide by zero.
  if (idols.empty()) return ids;
  // With 5 idols, a quotient of 12 picks index 2 and the next one, 13, picks index 3; after the
  // last idol the first follows again.
  auto idol = idols[static_cast<size_t>(BeginOf(Period::Week, now) / 7) % idols.size()];
  for (auto& episode : ScenarioMaster::Load())
    if (episode.Category == EpisodeCategory::Sub && episode.MainCharacterIdsString == std::vector{idol}) ids.push_back(episode.ScenarioId);
  return ids;
}

// The parts of the story that wait for an episode to be read. The others are open.
static Engine::OrderedMap<int64_t, bool> LayersFor(const Stories& stories) {
  Engine::OrderedMap<int64_t, bool> layers;
  for (auto& condition : ReleaseConditionMaster::Load())
    if (condition.ReleaseType == ReleaseType::ScenarioLayer) layers[condition.ReleaseId] = stories.HasRead(condition.ConditionId);
  return layers;
}

// Counts only for idols already in the map and adds none. It starts from zero, so it can be called
// again after any change to the stories.
void CountEpisodes(const Stories& stories, Engine::OrderedMap<int32_t, NetworkModel::CharacterNetworkModel>& idols) {
  // This also gives each counter a value, which the increments below rely on when they dereference
  // it.
  for (auto& [id, idol] : idols) idol.episodes = idol.releasedEpisodes = idol.newReleasedEpisodes = 0;
  auto layers = LayersFor(stories);
  for (auto& episode : Episodes()) {
    auto& row = *ScenarioMaster::GetByPK(episode.id);
    auto layer = layers.find(ovo::Episode::ScenarioLayerUtility::GetLayerUniqueId(static_cast<int32_t>(row.Category), row.ParentLayerId));
    // A layer without a release condition is open. In a closed layer the status counts as 0, so
    // its episodes add to the total but not to the released ones.
    auto status = layer == layers.end() || layer->second ? stories.StatusOf(episode) : 0;
    // As a set, so that an idol listed both as main and as side character is counted once for the
    // episode.
    std::set<int32_t> people(row.MainCharacterIdsString.begin(), row.MainCharacterIdsString.end());
    people.insert(row.SubCharacterIdsString.begin(), row.SubCharacterIdsString.end());
    for (auto id : people) {
      auto idol = idols.find(id);
      if (idol == idols.end()) continue;
      // An open, unread episode adds 1 to all three counters, an open and read one to the first
      // two, a closed one only to the first.
      ++*idol->second.episodes;
      *idol->second.releasedEpisodes += (status & Stories::Open) != 0;
      *idol->second.newReleasedEpisodes += (status & Stories::Open) && !(status & Stories::Read);
    }
  }
}

// The first episode of the week, in table order, that the player hasn't read; null when none is
// left, which ends both the badge and the news.
static const ScenarioMaster* UnreadOfWeek(const Stories& stories, int64_t now) {
  for (auto id : CampaignEpisodes(now))
    if (!stories.HasRead(id)) return ScenarioMaster::GetByPK(id);
  return nullptr;
}
std::optional<NetworkModel::EpisodeBadgeNetworkModel> EpisodeBadgeFor(const Stories& stories, int64_t now) {
  if (!UnreadOfWeek(stories, now)) return {};
  return NetworkModel::EpisodeBadgeNetworkModel{.image = "episode_badge_001.png", .style = 1};
}
// The client tells of an episode once, and the first one is for her birthday: the news bear the number of her last one.
std::optional<NetworkModel::ForceScenarioInfoNetworkModel> EpisodeNewsFor(const Stories& stories, int64_t now) {
  auto episode = UnreadOfWeek(stories, now);
  auto idol = episode ? CharacterMaster::GetByPK(episode->MainCharacterIdsString.front()) : nullptr;
  if (!idol) return {};
  // If the week has episodes 11, 12 and 13 and 11 is read, the news bear number 13 but show and
  // lead to 12. The list can't be empty here, since an unread episode was found in it.
  return NetworkModel::ForceScenarioInfoNetworkModel{.popupKind = 2,
    .scenarioId = static_cast<int32_t>(CampaignEpisodes(now).back()),
    .title = "今週のエピソード",
    .description = fmt::format("今週は、{}のお話をだれでも読めます。\n鍵はいりません。会いに行ってみませんか？", idol->CharacterName),
    .image = episode->ImgPath,
    .toScene = fmt::format("Episode,{},0", episode->ScenarioId)};
}

static NetworkModel::ForceScenarioInfoNetworkModel Offer(const ScenarioMaster& episode, std::string title) {
  return {.popupKind = 1,
    .scenarioId = episode.ScenarioId,
    .title = std::move(title),
    .description = fmt::format("{}　{}\n\nいま、読んでみますか？", episode.Title, episode.Subtitle),
    .image = episode.ImgPath};
}

// The offer comes back until the first Main episode of the table is read; that it was made is not
// recorded.
std::optional<NetworkModel::ForceScenarioInfoNetworkModel> FirstEpisodeFor(const Stories& stories) {
  auto first = ScenarioMaster::Find([](auto& row) { return row.Category == EpisodeCategory::Main; });
  if (!first || stories.HasRead(first->ScenarioId)) return {};
  auto offer = Offer(*first, "メインエピソード");
  offer.description += "\n（エピソードから、いつでも読めます）";
  return offer;
}

// Looks at the first resident whose next birthday falls on today's date, and at her first solo Sub
// episode. Once that one is read there is no offer, even if she has others unread.
std::optional<NetworkModel::ForceScenarioInfoNetworkModel> BirthdayEpisodeFor(const Stories& stories, int64_t now) {
  auto idol =
    CharacterMaster::Find([=](auto& row) { return IsResident(row) && NextAnniversary(row.BirthMonth, row.Birthday, now) == DateOf(now); });
  if (!idol) return {};
  auto own = ScenarioMaster::Find(
    [&](auto& row) { return row.Category == EpisodeCategory::Sub && row.MainCharacterIdsString == std::vector{idol->CharacterId}; });
  if (!own || stories.HasRead(own->ScenarioId)) return {};
  return Offer(*own, idol->FirstName + "の誕生日");
}

// Used both for the points given and for the reward shown, so that the two agree.
static constexpr int64_t friendPointsForSharing = 100;

// An episode without an entry is unread. Whether it is open doesn't matter: one read in its free
// week counts too.
bool Stories::HasRead(int64_t episode) const {
  auto known = status.find(episode);
  return known != status.end() && known->second & Read;
}

// The episode beside it in its layer: 1 after it, -1 before it.
static const ScenarioMaster* Beside(int64_t episode, int place) {
  // Neighbours go by position in the table, not by number, and end where category or parent layer
  // changes.
  auto& all = ScenarioMaster::Load();
  auto at = std::ranges::find(all, episode, &ScenarioMaster::ScenarioId) - all.begin(), other = at + place;
  // An unknown episode gives at == size. With place -1 the other index would still be in range,
  // and all[at] below would read past the end.
  if (at == std::ssize(all) || other < 0 || other >= std::ssize(all)) return nullptr;
  return all[other].Category == all[at].Category && all[other].ParentLayerId == all[at].ParentLayerId ? &all[other] : nullptr;
}
bool Stories::CanReadOnWith(int64_t episode) const {
  auto before = Beside(episode, -1);
  return !before || HasRead(before->ScenarioId);
}

// Adds Open to the stored bits when the episode is free or the one it waits for has been read. Ask
// here rather than in the status map, which doesn't learn of such openings by itself. The free
// week is not included.
int32_t Stories::StatusOf(const Episode& episode) const {
  auto known = status.find(episode.id);
  bool isOpen = episode.IsFree() || (episode.after && HasRead(episode.after));
  return (known == status.end() ? 0 : known->second) | (isOpen ? Open : 0);
}

std::vector<int64_t> OpenEpisodes(Call& call, Acquisition& gains, const std::function<bool(const Episode&)>& isDue) {
  auto& stories = call.State<Stories>();
  std::vector<int64_t> opened;
  for (auto& episode : Episodes()) {
    // Episodes already open are passed over, also those open without an entry, so a repeated call
    // doesn't report them as gains again.
    if (!isDue(episode) || stories.StatusOf(episode) & Stories::Open) continue;
    gains.userScenarios[episode.id] = stories.Unlock(episode.id);
    opened.push_back(episode.id);
  }
  return opened;
}

// Opens whatever is due but tells only of episodes whose predecessor in the layer has been read.
// The others are announced by ResScenarioResult once the player gets there.
void OfferEpisodes(
  Call& call, Acquisition& gains, std::vector<FeatureReleaseNetworkModel>& told, const std::function<bool(const Episode&)>& isDue) {
  for (auto id : OpenEpisodes(call, gains, isDue))
    if (call.State<Stories>().CanReadOnWith(id)) told.push_back({.type = static_cast<int64_t>(ReleaseType::Scenario), .id = id});
}

// Throws for an unknown number, so callers can use the result, and its master row, without testing
// for null.
static Episode EpisodeOf(int64_t id) {
  for (auto& episode : Episodes())
    if (episode.id == id) return episode;
  throw Refusal{EpisodeIsUnknown};
}

// Whoever began an episode in its week may read it to the end, also when a new week begins meanwhile.
static Episode OpenEpisode(Call& call, int64_t id) {
  auto episode = EpisodeOf(id);
  auto& stories = call.State<Stories>();
  // Also asked for the time one day ago: during the first 24 hours of a new week, last week's
  // episodes still pass. After that only the episode resumed last from a bookmark does, if it
  // isn't open.
  auto wasFree = [&](int64_t time) { return std::ranges::count(CampaignEpisodes(time), id) > 0; };
  constexpr int64_t day = 86400;
  if (!(stories.StatusOf(episode) & Stories::Open) && stories.resumed != id && !wasFree(call.Now()) && !wasFree(call.Now() - day))
    throw Refusal{EpisodeIsLocked};
  return episode;
}

OPERATION(ResSyncScenario) {
  auto& stories = call.State<Stories>();
  // Closed episodes are sent too, with their stored bits or 0. Those of the week may look closed
  // here; ResScenarioMain sends their numbers separately.
  for (auto& episode : Episodes()) answer.userScenarios[episode.id] = stories.StatusOf(episode);
  answer.userScenarioLayers = LayersFor(stories);
  answer.userBookmarks = stories.bookmarks;
}

OPERATION(ResScenarioMain) {
  answer.campaignScenarioIds = CampaignEpisodes(call.Now());
  answer.challenge = RunningCampaign(call);
}

OPERATION(ResScenarioRelease) {
  auto episode = EpisodeOf(asked.scenarioId);
  auto& stories = call.State<Stories>();
  // Both refusals come before Pay, so neither costs keys. An episode that has no key condition
  // can't be bought.
  if (stories.StatusOf(episode) & Stories::Open) throw Refusal{EpisodeIsOpen};
  if (episode.keys == 0) throw Refusal{EpisodeIsLocked};
  auto key = static_cast<int64_t>(ItemID::EpisodeKeyId);
  Pay(call, RewardType::Item, key, episode.keys);
  // Read after paying, so it is what remains: of 5 keys, an episode for 2 leaves 3.
  answer.userItem = {.itemId = key, .itemNum = Owned(call, RewardType::Item, key)};
  answer.acquisition.emplace().userScenarios[episode.id] = stories.Unlock(episode.id);
}

static ResRewardData ThanksForSharing() {
  return {.rewardType = static_cast<int64_t>(RewardType::FriendPoint), .rewardNum = friendPointsForSharing};
}

// The main story is what people talk about; each of its episodes is thanked for once.
static void OfferSharing(Call& call, const Episode& episode, ResScenarioResult& answer) {
  auto row = ScenarioMaster::GetByPK(episode.id);
  if (row->Category != EpisodeCategory::Main || std::ranges::count(call.State<Stories>().shared, episode.id)) return;
  answer.imageUrl = DownloadFrom(call).baseUrl + "share/" + row->ImgPath;
  answer.shareMessage = fmt::format("「{}　{}」を読みました！ #ポモロ", row->Title, row->Subtitle);
  // Only announced here; the points are given when ResScenarioShared arrives.
  answer.shareRewards.push_back(ThanksForSharing());
}

// What lies on the story map between the episode before and this one: whoever reads it has come past there.
static std::vector<RewardData> FoundOnTheWay(int64_t episode) {
  std::vector<RewardData> found;
  for (auto& map : MapMaster::Load()) {
    auto row = MapSquareMaster::GetMapSquareMasterList(map.Id);
    std::vector squares(row.begin(), row.end());
    // The walk below depends on the order of steps, which the list isn't relied on to have.
    std::ranges::sort(squares, {}, &MapSquareMaster::Step);
    // What lies behind the last episode of one map must not be carried over to the next.
    found.clear();
    for (auto square : squares) {
      auto content = SquareMaster::GetByPK(square->SquareId);
      if (!content || !content->RewardType) continue;
      // With item A, episode 5, items B and C, then episode 6 along the steps, episode 5 yields A
      // and episode 6 yields B and C, because passing episode 5 empties the list.
      if (!content->IsEpisode()) found.emplace_back(*content);
      else if (content->RewardId == episode) return found;
      else found.clear();
    }
  }
  // An episode that stands on no map finds nothing; the leftovers of the last map are dropped.
  return {};
}

OPERATION(ResScenarioResult) {
  auto episode = OpenEpisode(call, asked.scenarioId);
  auto& stories = call.State<Stories>();
  // Must be taken before the new status is stored below; afterwards HasRead would be true and the
  // episodes that follow would not be announced.
  bool isFirst = !stories.HasRead(episode.id);
  auto status = stories.StatusOf(episode) | Stories::Read;
  // What an idol's level or friendship has opened meanwhile can be read on now.
  if (auto next = stories.HasRead(episode.id) ? nullptr : Beside(episode.id, 1))
    if (auto other = EpisodeOf(next->ScenarioId);
      (other.level || other.friendCard || other.eventPoints) && stories.StatusOf(other) & Stories::Open && !stories.HasRead(other.id))
      answer.featureReleases.push_back({.type = static_cast<int64_t>(ReleaseType::Scenario), .id = other.id});
  // One that was read in its week stays closed for the others, and its rewards wait until it is opened.
  if (status & Stories::Open && !(status & Stories::Rewarded)) {
    // A closed episode read in its week stores Read without Rewarded. Once keys have opened it,
    // the next result comes through here and gives the rewards, and later ones don't.
    status |= Stories::Rewarded;
    auto& gains = answer.acquisition.emplace();
    auto rewards = ScenarioRewardMaster::GetRewardDatas(episode.id);
    std::ranges::copy(FoundOnTheWay(episode.id), std::back_inserter(rewards));
    for (auto& reward : rewards) {
      GiveOrSend(call, reward.Type, reward.Id, reward.Num, gains, "エピソードの報酬です。");
      answer.rewardList.push_back({.rewardType = static_cast<int64_t>(reward.Type), .rewardId = reward.Id, .rewardNum = reward.Num});
    }
  }
  // An Open bit that StatusOf worked out is stored along with the rest, so the episode stays open
  // even if its conditions change later.
  answer.status = stories.status[episode.id] = status;
  // These need no Unlock: StatusOf finds them open now that the episode they wait for is stored as
  // read.
  if (isFirst)
    for (auto& next : Episodes())
      if (next.after == episode.id && !stories.HasRead(next.id))
        answer.featureReleases.push_back({.type = static_cast<int64_t>(ReleaseType::Scenario), .id = next.id});
  // Skipping still counts as reading and brings the rewards; only the offer to share is left out.
  if (!asked.skipped) OfferSharing(call, episode, answer);
}

OPERATION(ResScenarioShared) {
  auto episode = OpenEpisode(call, asked.scenarioId);
  auto& stories = call.State<Stories>();
  if (!(stories.StatusOf(episode) & Stories::Read)) throw Refusal{EpisodeIsUnread};
  // A repeated report is not refused, but its answer carries no reward.
  if (std::ranges::count(stories.shared, episode.id)) return;
  stories.shared.push_back(episode.id);
  Give(call, RewardType::FriendPoint, 0, friendPointsForSharing, answer.acquisition.emplace());
  answer.rewardList.push_back(ThanksForSharing());
}

// ---- bookmarks

OPERATION(ResScenarioInterrupt) {
  auto episode = OpenEpisode(call, asked.scenarioId);
  auto& stories = call.State<Stories>();
  if (asked.page < 0) throw Refusal{PageIsUnknown};
  // One bookmark per episode. Removing the old one before the limit is checked lets a player with
  // a full list still move a bookmark: of 10, 9 remain and the new one fits.
  std::erase_if(stories.bookmarks, [&](auto& bookmark) { return bookmark.scenarioId == episode.id; });
  if (std::ssize(stories.bookmarks) >= GetValue(ConfigDefinition::MaxBookmarkNum)) throw Refusal{NoMoreBookmarks};
  // The number comes from a counter that only goes up here, so an old number can't meet a newer
  // bookmark.
  answer.userBookmark = stories.bookmarks.emplace_back(
    UserBookmarkNetworkModel{.userBookmarkId = ++stories.lastBookmark, .scenarioId = episode.id, .page = asked.page, .date = call.Now()});
}

OPERATION(ResScenarioResume) {
  auto& stories = call.State<Stories>();
  auto bookmark = std::ranges::find(stories.bookmarks, asked.userBookmarkId, &UserBookmarkNetworkModel::userBookmarkId);
  if (bookmark == stories.bookmarks.end()) throw Refusal{BookmarkIsGone};
  // Lets OpenEpisode accept this episode after its week is over, until another bookmark is
  // resumed. It has to come before the erase, which makes the iterator invalid.
  stories.resumed = bookmark->scenarioId;
  stories.bookmarks.erase(bookmark);
}

}
