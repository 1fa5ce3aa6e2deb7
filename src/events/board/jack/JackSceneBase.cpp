/*
 * Gives the jack's scenes their common tools: playing an episode, remembering what was shown,
 * waiting for a tap, and telling a queue of news. A scene fills the queue with the Add methods and
 * its own functions and hands it to TellAsync. The load parameter of a battle writes itself to the
 * save data, so that the battle outlasts the scene.
 */
#include "JackSceneBase.h"
#include "JackShows.h"
#include "foundation/text/StringExtension.h"
#include "player/Player.h"
#include "player/RewardPopups.h"
#include "storage/SaveManager.h"
#include "story/player/AdvUseCase.h"

Task<> JackADVTypeExtension::PlayAsync(JackADVType type) {
  auto option = std::make_shared<ovo::Adv::AdvOption>();
  option->HasBgm = false;
  option->SkipMessage = MessageID::ScenarioSkipConfirm;
  // The file name is made from the name of the enumerator, so renaming one changes the file that
  // is looked for.
  co_await ovo::Adv::AdvUseCase::CreateAndPlayAsync("jack" + StringExtension::CamelToSnake(NameOf(type)) + ".json.enc", option);
}

bool JackSceneBase::WasShown(FirstShowType type) {
  // One number stands for all steps: with 2 saved, steps 1 and 2 count as shown and 3 does not.
  return SaveManager::GetInt(SaveKey::JackEventFirstShow, 0) >= static_cast<int32_t>(type);
}

// Asking also marks the step and saves at once, so a second call gives false. WasShown asks
// without marking.
bool JackSceneBase::IsFirstShow(FirstShowType type) {
  if (WasShown(type)) return false;
  SaveManager::SetInt(SaveKey::JackEventFirstShow, static_cast<int32_t>(type));
  SaveManager::Save();
  return true;
}

Task<> JackSceneBase::WaitTapAsync(Ref<Button> tapToNext) {
  tapToNext->Host().SetActive(true);
  TaskSource<> tapped;
  auto heard = tapToNext->Clicked().Subscribe([tapped]() mutable { tapped.Set(); });
  co_await tapped;
  tapToNext->Host().SetActive(false);
}

std::optional<std::string> JackSceneBase::bgmByName() const { return SaveManager::GetString(SaveKey::EventBgm, ""); }

Task<> JackSceneBase::TellAsync(News news) {
  for (auto& tell : news) {
    // The try stands inside the loop, so a failure ends only its own piece of news and the next
    // one still runs.
    try {
      co_await tell();
    } catch (const QuietEnd&) {                 // the player knows why
    } catch (const std::exception& error) { LogError("the media jack could not show something: {}", error.what()); }
  }
}

void JackSceneBase::AddRoundEnd(News& news, const NetworkModel::JackBaseResponse& reply, int64_t teamId) {
  if (!reply.roundEndAnimation) return;
  // The round is copied into the function, which runs only when its turn comes.
  news.push_back([this, teamId, round = *reply.roundEndAnimation] { return JackRoundEndAnimation::PlayAsync(&Host(), teamId, round); });
}

void JackSceneBase::AddEventPointRewards(News& news, const NetworkModel::JackBaseResponse& reply) {
  for (auto& reward : reply.eventPointRewardList)
    news.push_back([reward] {
      return AcquiredRewardsPopup::ShowAndWaitHideAsync(
        {RewardData(RewardType::EventPoint, 0, reward.num)}, reward.title, reward.description);
    });
}

JackBattleLoadParameter::JackBattleLoadParameter(
  const NetworkModel::ReqJackBattlePreparation& asked, NetworkModel::ResJackBattleUserPreparation data)
  : Asked(asked), Data(std::move(data)) {
  // Takes over the player's status after the payment and saves the battle right away. The default
  // constructor does neither.
  if (Data.userStatus) Player::Instance().CopyUserStatus(*Data.userStatus);
  Save();
}

bool JackBattleLoadParameter::IsValid() const {
  // A negative index turns into a huge number and fails the range check. That check must come
  // first, because EnemyInfo throws for an index outside the list. An enemy who is not a user
  // needs boss data.
  auto index = static_cast<size_t>(EnemyIndex);
  return index < Data.enemyInfoList.size() && Data.enemyInfoList[index].enemyUnitInfo && (IsUser() || EnemyInfo().bossInfo);
}

void JackBattleLoadParameter::Save() const {
  SaveManager::SetString(SaveKey::JackBattleStatus, Json::Stringify(*this, {.unicodeEscapes = true}));
  SaveManager::Save();
}
