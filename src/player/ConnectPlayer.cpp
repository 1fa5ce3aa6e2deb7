/*
 * Hooks player and card data into the lower layers, which know them only through callbacks. The
 * first half registers how each cache is emptied, the second tells Services how to ask about the
 * player. No values are copied at this point.
 */
#include "ConnectPlayer.h"
#include "Player.h"
#include "cards/Character.h"
#include "cards/Mail.h"
#include "cards/UserCard.h"
#include "foundation/GameUtility.h"
#include "foundation/Services.h"
#include "storage/SystemConfigMaster.h"

void ConnectPlayer() {
  using GameUtility::SetCache;
  // Two services share the one Intimacy entry, so both are cleared within a single callback.
  SetCache(GameCache::Intimacy, [] {
    ovo::IntimateModelService::ClearCache();
    ovo::PotentialModelService::ClearCache();                  // the points of another account count for nothing
  });
  SetCache(GameCache::UserCards, ovo::UserCardModelService::ClearCache);
  SetCache(GameCache::StockCards, ovo::UserStockCardModelService::ClearCache);
  SetCache(GameCache::AcquiredCards, ovo::UserAcquiredCardModelService::ClearCache);
  SetCache(GameCache::UserPoints, ovo::UserPointRepositoryModelService::ClearCache);
  SetCache(GameCache::Characters, [] { Character::CharacterRepository::Instance().Clear(); });
  SetCache(GameCache::Ornaments, [] { Ornament::OrnamentRepository::Instance().Clear(); });
  SetCache(GameCache::CharacterMails, [] { Mail::MailRepository::Instance().Clear(); });

  // Must be a reference; callbacks set on a copy would be lost.
  auto& services = Services::Get();
  // The lambdas ask Player::Instance() at each call, so they follow later logins and changes of
  // status.
  services.isLoggedIn = [] { return Player::Instance().IsLoggedIn; };
  services.playerLevel = [] { return static_cast<int>(Player::Instance().UserStatus.level); };
  services.playerGold = [] { return Player::Instance().UserStatus.money; };
  services.maxGold = [] { return int64_t{GetValue(ConfigDefinition::MaxGold)}; };
}
