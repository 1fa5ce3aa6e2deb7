// What the player has opened by living, reading and winning is told at once; an episode may be read right away.
#include "battle/CardBattleMasters.h"
#include "foundation/SceneManager.h"
#include "live/result/Hooks.h"
#include "map/ReleaseConditionMaster.h"
#include "story/browser/EpisodeConfirmor.h"
#include "story/data/ScenarioMasters.h"
#include "story/player/AdvUseCase.h"
#include "ui/popups/DevuPopupCreator.h"

namespace FeatureReleasePopupUseCase {

using Kind = ReleaseType;
// Compared with the id only for releases of type Function. For the other kinds the id names
// something else, such as a boss or a scenario.
constexpr int64_t scoutBattle = 1;

// An empty text means that there is nothing to tell, and ShowAsync() then opens no popup.
struct Words {
  std::string text;
  MessageID attention = MessageID::None;
};
static Words WordsOf(const NetworkModel::FeatureReleaseNetworkModel& release) {
  // A boss that the master does not know falls through to the empty answer at the end, just like
  // an unknown kind.
  if (static_cast<Kind>(release.type) == Kind::LegendBoss)
    if (auto boss = CardBattleEnemyMaster::GetLegendBoss(release.id, 1))
      return {MessageManager::GetMessage(MessageID::OpenLegendBattle, boss->Name), MessageID::OpenLegendBattleAttention};
  if (static_cast<Kind>(release.type) == Kind::Function && release.id == scoutBattle)
    return {std::string(MessageManager::GetRawMessage(MessageID::OpenScoutBattle)), MessageID::OpenScoutBattleAttention};
  return {};
}

static Task<> OfferEpisodeAsync(int32_t scenarioId) {
  auto answer = co_await ovo::Episode::EpisodeConfirmor::ShowConfirmWithRewardAndDownloadAsync(scenarioId);
  if (!answer.isPlay) co_return;
  auto option = std::make_shared<ovo::Adv::AdvOption>();
  option->IsPlayVoice = answer.isWithVoice;
  // True only when the offer comes up on the live result screen; from any other scene the episode
  // is played with false.
  option->IsBetweenSteps = SceneManager::Instance().IsCurrentScene(Scene::LiveResult);
  co_await ovo::Adv::AdvUseCase::PlayScenarioAsync(*ScenarioMaster::GetByPK(scenarioId), option);
}

// Kinds of which this version knows nothing are passed over.
static Task<> ShowAsync(NetworkModel::FeatureReleaseNetworkModel release) {
  // Episodes are taken out first, since they have a dialog of their own and need no words from
  // WordsOf(). The release is a copy, so it lasts through the waits whatever the caller does with
  // its own.
  if (static_cast<Kind>(release.type) == Kind::Scenario) co_return co_await OfferEpisodeAsync(static_cast<int32_t>(release.id));
  auto [text, attention] = WordsOf(release);
  if (!text.empty()) co_await DevuPopupCreator::OkPopupAsync(text, attention, "確認");
}

// Callers reach the popup through the hook and need not know this code.
AT_START { Hooks::showFeatureRelease = ShowAsync; }

}
