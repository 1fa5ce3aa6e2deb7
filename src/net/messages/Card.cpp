/*
 * Registers the card records and turns two request records, the potential gauge one and the stock
 * card one, into Base64 text made from their JSON. Both encoders pass the whole record to one
 * shared helper and pick out no fields themselves.
 */
#include "Card.h"
#include "foundation/Utility.h"

DEFINE_RECORD(IntimateGaugeNetworkModel)
DEFINE_RECORD(IntimateNetworkModel)
DEFINE_RECORD(UserCardNetworkModel)
DEFINE_RECORD(IntimatePointDiffNetworkModel)
DEFINE_RECORD(IntimateRewardNetworkModel)
DEFINE_RECORD(CharacterNetworkModel)
DEFINE_RECORD(AuraStatusNetworkModel)
DEFINE_RECORD(ResultAuraStatusNetworkModel)
DEFINE_RECORD(PotentialGaugeNetworkModel)
DEFINE_RECORD(PotentialNetworkModel)
DEFINE_RECORD(PotentialGaugeConsumeInfoBase)
DEFINE_RECORD(PotentialItemConsumeInfo)
DEFINE_RECORD(PotentialGaugeRequestParameter)
DEFINE_RECORD(UserStockCardRequestData)
DEFINE_RECORD(UserStockCardRequestParameter)

namespace NetworkModel {

using Orrery::Common::Utility::ToBase64Json;
std::string PotentialGaugeRequestParameter::EncodeToBase64Json() const { return ToBase64Json(*this); }
std::string UserStockCardRequestParameter::EncodeToBase64Json() const { return ToBase64Json(*this); }

}
