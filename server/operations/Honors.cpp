// Titles: which the player has, and which two are worn.
#include "net/messages/Mission.h"
#include "server/Novelties.h"
#include "server/State.h"

namespace Server {

using namespace NetworkModel;

// Ids of the titles already listed to the player. HasNewHonors compares the owned titles with it,
// and ResHonorMain adds to it, so a title is new until it has been listed once.
struct SeenHonors {
  RECORD(SeenHonors, Engine::NoBase)
  FIELD(ids, std::vector<int64_t>);             // not new any more
  RECORD_END
};

bool HasNewHonors(Call& call) {
  auto& seen = call.State<SeenHonors>().ids;
  return std::ranges::any_of(call.State<Items>().honors, [&](auto& honor) { return !std::ranges::count(seen, honor.honorId); });
}

OPERATION(ResHonorMain) {
  auto& items = call.State<Items>();
  auto& seen = call.State<SeenHonors>().ids;
  for (auto& honor : items.honors) {
    auto& shown = answer.userHonorList.emplace_back();
    static_cast<HonorInfoNetworkModel&>(shown) = honor;
    if (std::ranges::count(seen, honor.honorId) == 0) {
      shown.isNew = true;
      seen.push_back(honor.honorId);
    }
  }
  answer.setHonorIdList = items.wornHonors;
}

OPERATION(ResHonorSet) {
  auto& items = call.State<Items>();
  auto id = asked.honorId;
  auto slot = asked.honorSlotType;
  auto& worn = items.wornHonors;
  // This has to come before the cast to size_t below, which would turn a negative slot into a huge
  // number.
  if (std::ranges::find(items.honors, id, &HonorInfoNetworkModel::honorId) == items.honors.end() || slot < 0 || slot > 1)
    throw Refusal{HonorIsNotOwned};
  auto place = std::min<size_t>(static_cast<size_t>(slot), worn.size());       // without a main one there is none beside it
  auto other = std::ranges::find(worn, id);
  // Here the title is appended. With 7 and 9 worn, asking for 9 in slot 0 swaps them instead, so
  // no title is worn twice.
  if (place == worn.size()) {
    if (other != worn.end()) throw Refusal{MainHonorStays};
    worn.push_back(id);
  } else if (other != worn.end()) std::swap(*other, worn[place]);
  else worn[place] = id;
}

}
