#pragma once
// How much of the story there is, and how much of it is read.
#include "EpisodeTypes.h"
#include "presents/campaigns/CampaignMissionButton.h"

namespace ovo::Episode {

struct EpisodeCounts {
  int EpisodesReadNum = 0, EpisodesTotalNum = 0, EpisodesUnreadNum = 0;          // unread: open, and not read yet
  bool IsExistNewEpisode() const { return EpisodesUnreadNum > 0; }
  EpisodeCounts& operator+=(const EpisodeCounts& other);
};

// A top layer: one button.
struct EpisodeSubCategoryModel : EpisodeCounts {
  explicit EpisodeSubCategoryModel(const ScenarioParentLayerModel& layer);
  ::EpisodeCategory EpisodeCategory;
  int32_t LayerId;
  std::string Title, ButtonImageFileName;
  bool IsOpened;
};

struct EpisodeCategoryModel : EpisodeCounts {
  explicit EpisodeCategoryModel(::EpisodeCategory category);
  ::EpisodeCategory EpisodeCategory;
  std::vector<EpisodeSubCategoryModel> EpisodeSubCategoryModelList;
};

struct EpisodeTopModel {
  explicit EpisodeTopModel(const NetworkModel::ResScenarioMain& reply);
  std::vector<EpisodeCategoryModel> Categories;          // by their number
  CampaignScenarioIds CampaignScenarioIdsTable;
  std::optional<ovo::ChallengeCampaignInfo> ChallengeCampaignInfo;
  bool IsForceInterruptionPopup;                         // once a day somebody who left off is reminded
  std::optional<EpisodeCategory> SelectedCategory;
  static bool IsExistsBookmark() { return !BookmarkRepository::Instance().GetAll().empty(); }
};

}
