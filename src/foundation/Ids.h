/*
 * Names the numbers of backgrounds and help popups, so that code can refer to them by word.
 */
#pragma once
// Numbers of shared content that scenes name.
#include "engine/core/Enumeration.h"

// The values go into file names, except None and those from 10001 on, which GetFileName treats one
// by one.
ENUMERATION(BackgroundId, int32_t, None = 0, HarrowZenithMap = 1, Office = 2, Audition = 3, Lesson = 4, GrandHall = 8, Stage = 14,
  ZenithStreet = 23, OldScene = 10001, WhiteOneStripeBlue = 10002, WhiteOnly = 10003)

ENUMERATION(HelpPopupId, int32_t, None = 0, HelpPopupSongSelect = 13008, HelpPopupIdolSelect = 13009, HelpPopupUnitEdit = 13010,
  HelpPopupEpisodeTop = 13011, HelpPopupCharacterSelect = 13012, HelpPopupPlayerInfo = 13013, HelpPopupShop = 13014,
  HelpPopupGiftHall = 13015)

namespace BackgroundMaster {
std::string GetFileName(BackgroundId id);        // empty for None
}
