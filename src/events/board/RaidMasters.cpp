/*
 * Builds picture names from the image ids of the rows; boss image id 12 gives
 * raid_boss_image_12.png.enc.
 */
#include "RaidMasters.h"
#include "foundation/text/Format.h"

std::string RaidBoardMaster::GetCharaImageName() const { return Format("raid_boss_image_{0}.png.enc", CharaImageId); }
std::string RaidBossPartyMaster::GetBossFaceFileName() const { return Format("raid_boss_face_{0}.png.enc", PartyImageId); }
std::string RaidBossPartyMaster::GetBossImageFileName() const { return Format("raid_boss_image_{0}.png.enc", PartyImageId); }
