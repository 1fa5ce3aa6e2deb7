#pragma once
// What several features share of a player's state. A feature of its own keeps its records beside its operations.
#include "GameServer.h"
#include "net/messages/Acquisition.h"
#include "net/messages/Card.h"
#include "net/messages/DownloadConfig.h"
#include "net/messages/Home.h"
#include "net/messages/TutorialId.h"
#include "net/messages/Unit.h"
#include "net/messages/UserStatus.h"
#include "player/Types.h"
#include <map>

struct CardMaster;

namespace Server {

// Money, level, stamina: call.State<NetworkModel::UserStatus>().

struct Cards {
  RECORD(Cards, Engine::NoBase)
  FIELD(owned, std::vector<NetworkModel::UserCardNetworkModel>);
  FIELD(acquired, Engine::OrderedMap<int32_t, NetworkModel::UserAcquiredCardNetworkModel>);   // ever, by card id
  FIELD(stock, std::vector<NetworkModel::UserStockCardNetworkModel>);
  FIELD(intimates, std::vector<NetworkModel::IntimateNetworkModel>);
  FIELD(potentials, std::vector<NetworkModel::PotentialNetworkModel>);
  FIELD(points, std::vector<NetworkModel::UserPointNetworkModel>);
  FIELD(lastId, int64_t) = 0;
  RECORD_END

  NetworkModel::UserCardNetworkModel& Add(int64_t cardId, int64_t now);
  // The player knows this card from now on. In battles it leads with its first skill until another is chosen.
  NetworkModel::UserAcquiredCardNetworkModel& Meet(int64_t cardId);
  NetworkModel::UserCardNetworkModel* Find(int64_t userCardId);
};

struct Items {
  RECORD(Items, Engine::NoBase)
  FIELD(items, std::vector<NetworkModel::UserItem>);
  FIELD(dresses, std::vector<NetworkModel::UserDress>);
  FIELD(ornaments, std::vector<NetworkModel::UserOrnament>);
  FIELD(honors, std::vector<NetworkModel::HonorInfoNetworkModel>);
  FIELD(wornHonors, std::vector<int64_t>);      // the main one, then the one beside it
  RECORD_END

  int64_t Count(int64_t itemId) const;
  NetworkModel::UserItem& Change(int64_t itemId, int64_t difference);   // never below 0
};

// ---- the first minutes

// Never back: what a step has given is not given again. Nothing once the tutorial is over.
void GoTo(Call& call, TutorialId step);
TutorialId StepOf(Call& call);
// From her name on until she has kept what she drew.
inline bool IsAtFirstDraw(Call& call) { return StepOf(call) >= TutorialId::SelectTypeADV && StepOf(call) <= TutorialId::GachaResult; }

// What the tutorial's gacha has shown last: the player's own once she keeps it.
struct TutorialDraw {
  RECORD(TutorialDraw, Engine::NoBase)
  FIELD(cards, std::vector<int64_t>);
  RECORD_END
};

struct Units {
  RECORD(Units, Engine::NoBase)
  FIELD(units, std::vector<NetworkModel::UserUnitNetworkModel>);
  FIELD(medley, std::optional<std::vector<NetworkModel::UserMedleyUnitNetworkModel>>);
  RECORD_END
};

// Rooms beside the main roster. A card that lives there is out of play until it moves back.
struct Dormitory {
  RECORD(Dormitory, Engine::NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(name, std::string);
  FIELD(maxNum, int64_t) = 0;
  FIELD(cards, std::vector<NetworkModel::UserCardNetworkModel>);
  RECORD_END
};
struct Dormitories {
  RECORD(Dormitories, Engine::NoBase)
  FIELD(list, std::vector<Dormitory>);
  RECORD_END
};

struct Idols {
  RECORD(Idols, Engine::NoBase)
  FIELD(list, Engine::OrderedMap<int32_t, NetworkModel::CharacterNetworkModel>);
  FIELD(total, NetworkModel::AuraStatusNetworkModel);
  FIELD(mails, std::vector<NetworkModel::MailNetworkModel>);
  RECORD_END
};

struct Questionnaires {
  RECORD(Questionnaires, Engine::NoBase)
  FIELD(answers, Engine::OrderedMap<int32_t, std::string>);     // by questionnaire, as they came
  RECORD_END
};

struct SavedOptions {
  RECORD(SavedOptions, Engine::NoBase)
  FIELD(json, std::string);                    // as the client sent it
  RECORD_END
};

// Where a device finds the built world.
NetworkModel::DownloadConfig DownloadFrom(const Call& call);

// What the player has written for people to read. Refuses when it is longer than the client lets it grow.
std::string Written(std::string text, size_t most);

NetworkModel::UserCardNetworkModel* FindCard(Call& call, int64_t userCardId);      // wherever it lives
bool IsInUnit(Call& call, int64_t userCardId);
void LeaveUnits(Call& call, int64_t userCardId);                // her places stay empty
// The potential points of a card's group.
NetworkModel::PotentialNetworkModel& PotentialOf(Call& call, int64_t cardId);

// Stamina comes back with time: brings it up to now.
inline constexpr int64_t charismaRecoverySeconds = 180;
void Recover(NetworkModel::UserStatus& status, int64_t now);
void PayCharisma(Call& call, int64_t count);   // refuses when there is less

// ---- whatever something costs or gives. `gains` tells the client its new totals.

// Refuses when the player has less. Of the premium coin the free part goes first; PaidCoin leaves it alone.
void Pay(Call& call, RewardType type, int64_t id, int64_t count, NetworkModel::Acquisition* gains = nullptr);
// False for the kinds that belong to one feature alone (event points, songs, episodes): that gives them itself.
bool Give(Call& call, RewardType type, int64_t id, int64_t count, NetworkModel::Acquisition& gains);
// How many cards of an idol there are, and which of them the player has met.
void CountCards(const Cards& cards, NetworkModel::CharacterNetworkModel& idol);
// The player meets this card: the picture book and the idol's own figures know it from now on.
void Acquire(Call& call, int64_t cardId, NetworkModel::Acquisition& gains);

// What a sale brings of each kind, added up first: what the player cannot hold is then one present, not one for each thing.
using Proceeds = std::map<std::pair<RewardType, int64_t>, int64_t>;
void AddPrice(Proceeds& proceeds, const CardMaster& card, int64_t count);
void PayOut(Call& call, const Proceeds& proceeds, NetworkModel::Acquisition& gains);

void GiveExperience(Call& call, int64_t count, NetworkModel::Acquisition& gains);
int64_t Owned(Call& call, RewardType type, int64_t id);
void NeedRoom(Call& call, int64_t cards);      // refuses when they would not fit into the player's roster
void Tell(Call& call, NetworkModel::Acquisition& gains);     // the status alone, as it is now

}
