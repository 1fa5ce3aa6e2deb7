/*
 * Names sites, keeps the last seen map between runs and sums up a player's unit. Load fills
 * LastState from storage; UpdateLastState writes storage and then LastState, so both hold the same
 * map.
 */
#include "JackMasters.h"
#include "cards/CardMaster.h"
#include "cards/UserCard.h"
#include "foundation/text/MessageManager.h"
#include "net/messages/Jack.h"
#include "player/Player.h"
#include "storage/SaveManager.h"
#include "units/Types.h"

std::string JackSiteMaster::Name() const {
  // Type is added to the message for home sites, so those for normal and boss sites must follow it
  // in the order of Kind.
  return MessageManager::GetMessage(static_cast<MessageID>(static_cast<int32_t>(MessageID::JackHomeSiteName) + Type), SiteId);
}

namespace NetworkModel {

const JackSiteMaster* SiteInfo::Master() const { return JackSiteMaster::GetByPK(siteId); }

void JackEventInfoBase::Load() {
  // What cannot be read: as if the map had never been seen.
  if (!LastState()) LastState() = Engine::Json::ParseIfFits<JackEventInfoBase>(SaveManager::GetString(SaveKey::JackEventInfo, ""));
}

void JackEventInfoBase::UpdateLastState() const {
  SaveManager::SetString(SaveKey::JackEventInfo, Engine::Json::Stringify(*this, {.unicodeEscapes = true}));
  SaveManager::Save();
  LastState() = *this;
}

JackUnitInfo JackUnitInfo::CreateFromUserUnit(const UserUnitNetworkModel& unit) {
  auto face = FaceOf(unit);
  // A unit without a face or card ends up with cardId 0.
  auto card = face ? face->CardMaster() : nullptr;
  return {.hp = unit.GetTotalHp(true),
    .atk = unit.GetTotalAtk(true),
    .name = Player::Instance().UserStatus.userName,
    .cardId = card ? card->CardId : 0};
}

}
