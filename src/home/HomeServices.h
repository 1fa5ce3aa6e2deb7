#pragma once
// Where the home screen leads. What belongs to a folder above is opened through an entry here, which its owner fills in at
// start; until then the player reads that it is not open yet.
#include "events/core/EventDataStore.h"
#include "net/messages/Home.h"
#include "net/messages/Questionnaire.h"

// How the offer of an episode ended.
enum class ScenarioOffer { Played, Canceled, Missing };

namespace ovo::Home {
void SayNotOpenYet();
}

struct HomeServices {
  static HomeServices& Get();

  std::function<SceneParameter(std::vector<NetworkModel::LoginBonus> bonuses)> loginBonusParameter;        // of Scene::LoginBonus
  std::function<SceneParameter(OpenEventType type, int32_t eventId)> eventTopParameter = [](auto, auto) { return SceneParameter(); };
  std::function<SceneParameter(int32_t eventId)> raidHelpParameter = [](auto) { return SceneParameter(); };   // of Scene::RaidBossList
  std::function<SceneParameter()> optionParameter = [] { return SceneParameter(); };
  enum class FriendPage { Friend, Search, Comment };
  std::function<SceneParameter(FriendPage page)> friendParameter = [](auto) { return SceneParameter(); };
  std::function<SceneParameter(int64_t itemId)> prizeShopParameter = [](auto) { return SceneParameter(); };
  std::function<SceneParameter(uint64_t hallId)> giftHallParameter = [](auto) { return SceneParameter(); };
  std::function<SceneParameter()> cacheClearParameter = [] { return SceneParameter(); };                    // of Scene::Title

  // Each ends when what it opened is closed. `onChange`: coins or stamina have another number.
  using Changed = std::function<void()>;
  std::function<Task<>(int32_t campaignId)> showCampaign;
  std::function<Task<>(Changed onChange)> showCoinStore;
  std::function<Task<>(bool isSale, Changed onChange)> showCoinDetail;
  std::function<Task<>(NetworkModel::LiveResourceInfoNetworkModel resource, Changed onChange)> showLiveSkip;
  std::function<Task<>(NetworkModel::ResQuestionnaire questions, int32_t id, std::function<void()> onAnswered)> showQuestionnaire;
  std::function<Task<std::optional<uint64_t>>(NetworkModel::GiftHallEntryInfoNetworkModel info)> enterGiftHall;
  enum class Outside { Website, Account };                               // of the game, in the device's browser
  std::function<void(Outside where)> openOutside = [](auto) { ovo::Home::SayNotOpenYet(); };
  std::function<Task<bool>()> checkIn;                                   // at the place where the player is

  std::function<Task<ScenarioOffer>(int32_t scenarioId)> playScenario;   // none: there are no episodes
  std::function<Task<>(std::string page)> showPage;  // of the server, until it is closed; none: opened without waiting

  struct Mission {
    std::string description, targetScene;
    int64_t rewardType, rewardId, rewardNum;
  };
  std::function<std::optional<Mission>(int32_t missionId)> beginnerMission = [](auto) { return std::nullopt; };

  struct BattleStage {
    std::function<Task<bool>()> refresh;  // what it depends on; false: that failed and was told
    std::function<bool()> isOpen = [] { return false; };
    std::function<void()> explain;  // why it is still closed
  } battleStage;
};

// Pages of the server's own.
namespace WebPage {
inline constexpr const char *Inherit = "webview/inheriting/oauth/set", *News = "webview/newsstatus",
                            *NewInformation = "webview/newsstatus/whatsnew", *Contact = "webview/faq", *Help = "webview/help";
}

namespace ovo::Home {

void SayNotOpenYet();
Ref<Object> PopupParent();  // popups over the home screen wear its colour
void OpenPage(const std::string& page);
Task<> ShowPageAsync(std::string page);

// Opens it where its owner is there.
template<class... A, class... B> void Open(const std::function<Task<>(A...)>& entry, B&&... arguments) {
  if (entry) Forget(entry(std::forward<B>(arguments)...));
  else SayNotOpenYet();
}

}
