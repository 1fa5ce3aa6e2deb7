/*
 * Shows a boss with the line colour and sign of her type, then plays her entrance until it ends or
 * is tapped away. An unknown party shows nothing.
 */
#include "RaidBossAppearAnimation.h"
#include "events/board/RaidMasters.h"
#include "foundation/Sounds.h"
#include "foundation/TaskExtensions.h"
#include "storage/resources/ResourceManager.h"

namespace Raids {

Task<> RaidBossAppearAnimation::PlayAsync(int64_t bossPartyId) {
  auto party = RaidBossPartyMaster::GetByPK(bossPartyId);
  if (!party) co_return;
  // Awaited before the object is shown, so she never appears without her picture.
  bossImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(party->GetBossImageFileName()));
  // A type without a colour falls back to the first one.
  auto type = static_cast<size_t>(party->BossType) < bosslineColors.size() ? static_cast<size_t>(party->BossType) : 0;
  line->SetColor(bosslineColors[type]);
  for (size_t i = 0; i < bossTypes.size(); ++i) bossTypes[i]->SetActive(i == type);
  Host().SetActive(true);
  PlaySE(SE::ScoutShowRaidBoss);
  bossAppearAnimation->Play();
  CancelSource hurry;
  co_await TaskExtensions::ToCanForceCompleteByTap(bossAppearAnimation->WaitEnd(), hurry, [this] { bossAppearAnimation->Show(0, 1); });
}

}

DEFINE_COMPONENT(Raids::RaidBossAppearAnimation)
