/*
 * Builds the cue name from the sound's number in two digits, so Perfect (9) plays
 * gear_battle_se_09.
 */
#include "LiveBattleSE.h"
#include "device/sound/SoundManager.h"
#include "foundation/text/Format.h"

void LiveBattleSEExtension::Play(LiveBattleSE se) {
  SoundManager::Instance().PlayLiveTapSE(Format("gear_battle_se_{0:D2}", static_cast<int32_t>(se)));
}
