/*
 * Counts read, unread and total episodes from the bottom up: a top layer counts its own, and a
 * category adds up its layers. EpisodeTopModel gathers the categories with the campaign data of
 * the server's reply. Building it also decides on the daily reminder, and may save the time of
 * that check.
 */
#include "EpisodeTopModel.h"
#include "foundation/TimeUtility.h"
#include "foundation/Utility.h"
#include "storage/SaveManager.h"

namespace ovo::Episode {

EpisodeCounts& EpisodeCounts::operator+=(const EpisodeCounts& other) {
  EpisodesReadNum += other.EpisodesReadNum;
  EpisodesTotalNum += other.EpisodesTotalNum;
  EpisodesUnreadNum += other.EpisodesUnreadNum;
  return *this;
}

EpisodeSubCategoryModel::EpisodeSubCategoryModel(const ScenarioParentLayerModel& layer)
  : EpisodeCategory(layer.ScenarioLayerMaster.Category),
    LayerId(layer.ScenarioLayerMaster.LayerId),
    Title(layer.LayerTitle()),
    ButtonImageFileName(layer.ScenarioLayerMaster.BtnImgPath),
    IsOpened(UserScenarioLayerModelService::IsOpened(layer)) {
  auto& ids = layer.AllChildScenarioIdList();
  EpisodesTotalNum = static_cast<int>(ids.size());
  // An episode neither read nor open counts in the total alone: of 5, with 2 read and 1 open but
  // unread, this gives 2 read and 1 unread.
  for (auto& state : ScenarioRepository::Instance().GetByScenarioIds(ids)) {
    EpisodesReadNum += state->HasRead;
    EpisodesUnreadNum += state->IsOpening && !state->HasRead;
  }
}

EpisodeCategoryModel::EpisodeCategoryModel(::EpisodeCategory category) : EpisodeCategory(category) {
  for (auto& layer : ScenarioLayerUtility::CreateFirstLayerModels(category)) *this += EpisodeSubCategoryModelList.emplace_back(*layer);
}

// The first visit of a day, as the player's calendar has it.
static bool IsFirstCheckToday() {
  // Without a bookmark nothing is stored, so the day's reminder is not used up.
  if (!EpisodeTopModel::IsExistsBookmark()) return false;
  int64_t now = Orrery::Common::Utility::GetUnixTime(), before = SaveManager::GetLong(SaveKey::CheckedDateForceEpisodeInterruptionPopup, 0);
  SaveManager::SetLong(SaveKey::CheckedDateForceEpisodeInterruptionPopup, now);
  SaveManager::Save();
  // Days are compared, not hours: 23:50 and then 00:10 makes a new day. With nothing stored the
  // earlier time is 0, so the first check is true.
  return TimeUtility::GetDateTime(before).Date() < TimeUtility::GetDateTime(now).Date();
}

EpisodeTopModel::EpisodeTopModel(const NetworkModel::ResScenarioMain& reply)
  : CampaignScenarioIdsTable(std::make_shared<std::set<int64_t>>(reply.campaignScenarioIds.begin(), reply.campaignScenarioIds.end())),
    IsForceInterruptionPopup(IsFirstCheckToday()) {
  for (auto& category : Engine::EnumOf<EpisodeCategory>().Items()) Categories.emplace_back(static_cast<EpisodeCategory>(category.value));
  if (reply.challenge) ChallengeCampaignInfo.emplace(*reply.challenge);
}

}
