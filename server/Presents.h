#pragma once
// The present box: what waits until the player takes it.
#include "State.h"
#include "cards/Types.h"
#include "net/messages/Home.h"
#include "net/messages/Present.h"

namespace Server {

struct Presents {
  RECORD(Presents, Engine::NoBase)
  FIELD(box, std::vector<NetworkModel::UserPresent>);
  FIELD(waiting, std::vector<NetworkModel::InterimPresent>);     // until the box has room, or their time is over
  FIELD(late, std::vector<NetworkModel::InterimPresent>);        // whose time was up on `lateDay`
  FIELD(lateDay, int64_t) = 0;
  FIELD(lastId, int64_t) = 0;
  FIELD(isWelcomed, bool) = false;
  RECORD_END
};

struct Thing {
  RECORD(Thing, Engine::NoBase)
  FIELD(type, RewardType) = RewardType::None;
  FIELD(id, int64_t) = 0;
  FIELD(count, int64_t) = 0;
  RECORD_END
};

int32_t PresentsToTake(Call& call);
// `message` says where it comes from. A card may have been trained by whoever sends it.
void SendPresent(Call& call, RewardType type, int64_t id, int64_t count, std::string message,
  std::optional<NetworkModel::CardInfo> trained = std::nullopt);
// How many more of it the player may own.
int64_t RoomFor(Call& call, RewardType type, int64_t id);
// Gives what the player has room for, and sends the rest to the present box. True: the player has all of it.
bool GiveOrSend(Call& call, RewardType type, int64_t id, int64_t count, NetworkModel::Acquisition& gains, const std::string& message);
// For answers that cannot tell of the present box: refuses when the player has no room.
void GiveWithRoom(Call& call, RewardType type, int64_t id, int64_t count, NetworkModel::Acquisition& gains);
// What was bought for several days: today's part, together with those of the days on which she was away.
void DeliverOrders(Call& call);

// To the parties of the idols whose birthdays come next. What is only said there has these types.
inline constexpr CharacterVoiceType partyLine{65536}, thanksLine{131072};
NetworkModel::GiftHallEntryInfoNetworkModel InviteToGiftHalls(int64_t now);
std::optional<int32_t> HallForGifts(Call& call);                       // the first one that still takes a gift

// What a player holds of something that can be paid with, as shops and gachas tell it: free and paid coins apart.
NetworkModel::ResourceInfo Holding(Call& call, RewardType type, int64_t id);
template<class Resource> void AddHolding(Call& call, std::vector<Resource>& list, int64_t type, int64_t id) {
  for (auto& known : list)
    if (known.type == type && known.id == id) return;
  auto held = Holding(call, static_cast<RewardType>(type), id);
  auto& added = list.emplace_back();
  added.type = type;
  added.id = id;
  added.amount = *held.amount;
}

}
