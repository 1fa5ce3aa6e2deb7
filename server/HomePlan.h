#pragma once
// What the built world says of the home screen: "home.json" beside its files. Without one the room is quiet.
#include "Content.h"
#include "net/messages/Home.h"
#include "net/ResponseTop.h"

struct CardMaster;

namespace Server {

class Call;

struct HomeBanner {
  RECORD(HomeBanner, Engine::NoBase)
  FIELD(image, std::string);
  FIELD(scene, std::string);
  FIELD(campaign, int32_t) = 0;                // whose missions it opens instead
  FIELD(url, std::string);                     // or one of the server's pages
  FIELD(month, int32_t) = 0;                   // only then; 0: all year
  RECORD_END
};

// What an idol says on the days of her login bonus, or on the one day of the year that it is for.
struct LoginWeek {
  RECORD(LoginWeek, Engine::NoBase)
  FIELD(name, std::string);
  FIELD(words, std::vector<std::string>);      // from the first day
  FIELD(date, std::string);                    // "4/12"; empty: it has its turn among the others
  RECORD_END
};

struct HomePlan {
  RECORD(HomePlan, Engine::NoBase)
  using Lines = Engine::OrderedMap<int32_t, std::vector<int32_t>>;
  using Weeks = Engine::OrderedMap<int64_t, LoginWeek>;
  FIELD(voices, Lines);                        // what the idol of a card may say there
  FIELD(birthdayVoices, Lines);                // and what an idol does on her birthday
  FIELD(loginWeeks, Weeks);                    // by login bonus
  FIELD(banners, std::vector<HomeBanner>);
  FIELD(notices, std::vector<NetworkModel::ForcePopupInfoNetworkModel>);
  FIELD(backgrounds, std::vector<int32_t>);    // that everybody may choose
  FIELD(illustrations, std::vector<int32_t>);
  FIELD(forAll, NetworkModel::ResHome);        // what every player is told besides; what is forced, once
  RECORD_END

  static HomePlan Read(const Content& content) { return content.ReadAs<HomePlan>("home.json"); }
};

// Who receives the player there, unless she chose somebody: the idol on her profile, and in the place of a thing somebody else.
const CardMaster* ProfileIdol(Call& call);
int32_t& CardAtHome(Call& call);                // whom she chose; 0: nobody

}
