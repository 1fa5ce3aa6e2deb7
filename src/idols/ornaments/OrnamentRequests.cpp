/*
 * Asks the server to place or sell ornaments and brings the local repository in line after the
 * reply. Placing and taking off share one request, because a detached ornament is simply one
 * placed at character 0 and slot -1.
 */
#include "OrnamentRequests.h"
#include "net/SceneRequest.h"
#include "player/Player.h"

namespace Ornament {

Task<> WearAsync(std::vector<View> places) {
  std::vector<SerializableOrnamentModel> updated;
  for (auto& place : places) updated.push_back(place->ToSerializable());
  co_await Ask<NetworkModel::ResOrnamentUpdate>({.updated = std::move(updated)});
  OrnamentRepository::Instance().Update(places);
}

Task<> DetachAsync(std::vector<View> ornaments) {
  // Placed makes a new model, so the repository's own one stays untouched until Update.
  for (auto& ornament : ornaments) ornament = Detached(*ornament);
  return WearAsync(std::move(ornaments));
}

Task<> SellAsync(std::vector<View> ornaments) {
  NetworkModel::ReqOrnamentSell sold;
  for (auto& ornament : ornaments) sold.targets.push_back(ornament->UserOrnamentId);
  auto reply = co_await Ask<NetworkModel::ResOrnamentSell>(sold);
  if (reply.userStatus) Player::Instance().UserStatus.money = reply.userStatus->money;
  OrnamentRepository::Instance().Remove(ornaments);
}

View Placed(const OrnamentModel& ornament, int64_t characterId, int64_t slotPosition) {
  return std::make_shared<OrnamentModel>(characterId, ornament.OrnamentId, ornament.UserOrnamentId, slotPosition);
}

// If ornament 7 moves from character 3, slot 1 to character 5, slot 0, where 9 lies, the result is
// 7 at 5/0 and 9 at 3/1. Were 7 unworn, 9 would get 0/-1. An ornament already in the slot is not
// listed twice.
std::vector<View> Swap(const OrnamentModel& chosen, int64_t characterId, int64_t slotPosition) {
  std::vector<View> places{Placed(chosen, characterId, slotPosition)};
  for (auto& worn : OrnamentRepository::Instance().GetByCharacterId(characterId))
    if (worn->SlotPosition == slotPosition && worn->UserOrnamentId != chosen.UserOrnamentId)
      places.push_back(Placed(*worn, chosen.CharacterId, chosen.CharacterId ? chosen.SlotPosition : -1));
  return places;
}

}
