#pragma once
// Utilities of the whole app.
#include "Basics.h"

// What the game remembers of the player and of the shared content, in the order in which it is forgotten.
ENUMERATION(GameCache, int32_t, Settings, Masters, Session, Intimacy, UserCards, StockCards, AcquiredCards, UserPoints,
  ScenarioLayers, Characters, Ornaments, MapProgress, CharacterMails, Scenarios, LiveRecords, Bookmarks)

namespace GameUtility {

// By the owner of the cache, once.
void SetCache(GameCache cache, std::function<void()> clear);
void ClearAllCache();                  // empties them in place; nothing on the disk is lost
void PrepareForNewGame();              // forgets the account as well; the player's options stay
void QuitApplication();

}
