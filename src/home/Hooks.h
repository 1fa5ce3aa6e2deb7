#pragma once
// Where the home screen leads, as far as other screens have to answer.
#include "foundation/Hook.h"
#include "foundation/Scene.h"
#include "net/messages/Home.h"
#include "player/Types.h"

// How the offer of an episode ended.
enum class ScenarioOffer { Missing, Played, Canceled };

namespace Hooks {

// What their scenes are opened with
inline Hook<SceneParameter(std::vector<NetworkModel::LoginBonus> bonuses)> loginBonusParameter;
enum class FriendPage { Friend, Search, Comment };
inline Hook<SceneParameter(FriendPage page)> friendParameter;
inline Hook<SceneParameter(int64_t itemId)> prizeShopParameter;              // for what is paid with this item
inline Hook<SceneParameter(int32_t eventId)> raidHelpParameter;              // of Scene::RaidBossList

// Each ends when what it opened is closed. `onChange`: coins or stamina have another number.
using Changed = std::function<void()>;
inline Hook<Task<>(int32_t campaignId)> showCampaign = SayNotOpenYet;
inline Hook<Task<>(Changed onChange)> showCoinStore = SayNotOpenYet;
inline Hook<Task<>(bool isSale, Changed onChange)> showCoinDetail = SayNotOpenYet;
inline Hook<Task<>(NetworkModel::LiveResourceInfoNetworkModel resource, OpenEventType event, Changed onChange)> showLiveSkip =
  SayNotOpenYet;
inline Hook<Task<>(NetworkModel::GiftHallEntryInfoNetworkModel info)> enterGiftHall = SayNotOpenYet;  // the one that the player chooses
inline Hook<Task<ScenarioOffer>(int32_t scenarioId)> playScenario;

// The battle stage
inline Hook<Task<bool>()> refreshBattleStage = []() -> Task<bool> { co_return true; };  // false: that failed and was told
inline Hook<bool()> isBattleStageOpen;
inline Hook<void()> explainBattleStage = SayNotOpenYet;  // why it is still closed

}
