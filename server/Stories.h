#pragma once
// Which episodes the player may read, has read and was rewarded for.
#include "State.h"
#include "player/RewardData.h"

namespace Server {

// As the tables tell it.
struct Episode {
  int64_t id;
  int64_t keys = 0;                             // it costs to open
  int64_t eventPoints = 0;                      // that open it
  int64_t after = 0;                            // the episode that must have been read
  int32_t idol = 0, level = 0;                  // whose own level opens it
  int32_t legend = 0, wins = 0;                 // the area of a legend who must have been beaten so often
  int64_t friendCard = 0;                       // with whose idol the player must be as close as can be
  bool IsFree() const { return keys == 0 && eventPoints == 0 && after == 0 && level == 0 && wins == 0 && friendCard == 0; }
};
std::vector<Episode> Episodes();

struct Stories {
  enum Status { Open = 1, Read = 2, Rewarded = 4 };
  RECORD(Stories, Engine::NoBase)
  FIELD(status, Engine::OrderedMap<int64_t, int32_t>);   // by episode: what has changed since the start
  FIELD(bookmarks, std::vector<NetworkModel::UserBookmarkNetworkModel>);
  FIELD(lastBookmark, int64_t) = 0;
  FIELD(shared, std::vector<int64_t>);
  FIELD(resumed, int64_t) = 0;                  // left at a bookmark and taken up again: may be read on, though its week is over
  RECORD_END

  int32_t StatusOf(const Episode& episode) const;
  bool HasRead(int64_t episode) const;
  int32_t Unlock(int64_t episode) { return status[episode] |= Open; }          // it may have been read in its week
  // The one before it in its layer has been read: then the player hears that it is open.
  bool CanReadOnWith(int64_t episode) const;
};

// Opens those that are closed and due, and yields them.
std::vector<int64_t> OpenEpisodes(Call& call, NetworkModel::Acquisition& gains, const std::function<bool(const Episode&)>& isDue);
// The same, and tells of those that can be read at once.
void OfferEpisodes(Call& call, NetworkModel::Acquisition& gains, std::vector<NetworkModel::FeatureReleaseNetworkModel>& told,
  const std::function<bool(const Episode&)>& isDue);
// How many episodes an idol is in, and how many of them the player can read, has yet to read.
void CountEpisodes(const Stories& stories, Engine::OrderedMap<int32_t, NetworkModel::CharacterNetworkModel>& idols);
// Each week the episodes about one idol can be read by everybody.
std::vector<int64_t> CampaignEpisodes(int64_t now);
// A picture on the way to the stories, when there is something new of this week's idol.
std::optional<NetworkModel::EpisodeBadgeNetworkModel> EpisodeBadgeFor(const Stories& stories, int64_t now);
// The beginning of the main story, to be read at once, for whoever has not.
std::optional<NetworkModel::ForceScenarioInfoNetworkModel> FirstEpisodeFor(const Stories& stories);
// On her birthday an idol offers her own story to whoever has not read it.
std::optional<NetworkModel::ForceScenarioInfoNetworkModel> BirthdayEpisodeFor(const Stories& stories, int64_t now);
// What the badge tells in a few words, with the way there.
std::optional<NetworkModel::ForceScenarioInfoNetworkModel> EpisodeNewsFor(const Stories& stories, int64_t now);

}
