#pragma once
// Episodes, the tree of layers that holds them, and what they bring and weigh.
#include "player/RewardData.h"
#include "player/Types.h"
#include "storage/MasterBase.h"

struct ScenarioDownloadMaster : MasterBase<ScenarioDownloadMaster> {
  RECORD(ScenarioDownloadMaster, Engine::NoBase)
  FIELD(ScenarioId, int32_t) = 0;
  FIELD(VoiceSize, int64_t) = 0;                // bytes
  FIELD(ResourceSizeIos, int64_t) = 0;
  FIELD(ResourceSizeAndroid, int64_t) = 0;
  RECORD_END

  int64_t ResourceSize() const { return ResourceSizeAndroid; }
  static constexpr auto PrimaryKey = &ScenarioDownloadMaster::ScenarioId;
};

struct ScenarioLayerMaster : MasterBase<ScenarioLayerMaster> {
  RECORD(ScenarioLayerMaster, Engine::NoBase)
  FIELD(Category, EpisodeCategory) = EpisodeCategory::Main;
  FIELD(LayerId, int32_t) = 0;                  // within its category
  FIELD(ParentId, int32_t) = 0;                 // 0: a top layer
  FIELD(Title, std::string);
  FIELD(Priority, int32_t) = 0;                 // higher first
  FIELD(IgnoreBreadCrumbs, int32_t) = 0;        // above 0: the trail of where the player is leaves it out
  FIELD(Subtitle, std::string);
  FIELD(ImgPath, std::string);
  FIELD(BtnImgPath, std::string);               // of a top layer's button
  FIELD(BgImgPath, std::string);
  FIELD(CharacterImgPath, std::string);
  RECORD_END

  static const ScenarioLayerMaster* GetByPK(EpisodeCategory category, int32_t layerId);
  static std::vector<const ScenarioLayerMaster*> GetScenarioFirstLayerMasterList(EpisodeCategory category);
  static std::vector<const ScenarioLayerMaster*> GetScenarioChildLayerMasterList(const ScenarioLayerMaster& parent);
};

struct ScenarioMaster : MasterBase<ScenarioMaster> {
  RECORD(ScenarioMaster, Engine::NoBase)
  FIELD(ScenarioId, int32_t) = 0;
  FIELD(Category, EpisodeCategory) = EpisodeCategory::Main;
  FIELD(ParentLayerId, int32_t) = 0;
  FIELD(Title, std::string);
  FIELD(Subtitle, std::string);
  FIELD(Priority, int32_t) = 0;
  FIELD(ImgPath, std::string);
  FIELD(TxtPath, std::string);                  // the script, and the stem of its voices: "cider_001"
  FIELD(MainCharacterIdsString, std::vector<int32_t>);
  FIELD(SubCharacterIdsString, std::vector<int32_t>);
  FIELD(EstimatedReadingTime, int32_t) = 0;     // minutes
  RECORD_END

  static constexpr auto PrimaryKey = &ScenarioMaster::ScenarioId;
  static std::vector<const ScenarioMaster*> GetChildLayerScenarioList(const ScenarioLayerMaster& layer);

  const ScenarioDownloadMaster* DownloadMaster() const { return ScenarioDownloadMaster::GetByPK(ScenarioId); }
  bool IsVoiceScenario() const;                 // mails and extra episodes are only read
  std::string VoiceCueName() const;
  std::string VoiceName() const { return VoiceCueName() + ".acb"; }
  bool IsDownloadedVoice() const;               // also when there is none to be fetched
  bool IsCharaImage() const { return ImgPath.starts_with("card_chara_"); }
  std::string ScenarioName() const { return Title + " " + Subtitle; }
};

// From when on an episode can be seen. Without a row: always.
struct ScenarioContentsMaster : MasterBase<ScenarioContentsMaster> {
  RECORD(ScenarioContentsMaster, Engine::NoBase)
  FIELD(CampaignId, int32_t) = 0;
  FIELD(ScenarioId, int32_t) = 0;
  FIELD(StartTime, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &ScenarioContentsMaster::ScenarioId;
};

// What is given for reading an episode to its end, a row for each.
struct ScenarioRewardMaster : MasterBase<ScenarioRewardMaster> {
  RECORD(ScenarioRewardMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(CampaignId, int32_t) = 0;
  FIELD(ScenarioId, int32_t) = 0;
  FIELD(RewardType, int32_t) = 0;
  FIELD(RewardId, int32_t) = 0;
  FIELD(RewardNum, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &ScenarioRewardMaster::Id;
  static std::vector<RewardData> GetRewardDatas(int64_t scenarioId);
};

struct ScenarioDownloadSetMaster : MasterBase<ScenarioDownloadSetMaster> {
  RECORD(ScenarioDownloadSetMaster, Engine::NoBase)
  FIELD(CategoryId, int32_t) = 0;
  FIELD(SizeIos, int64_t) = 0;
  FIELD(SizeAndroid, int64_t) = 0;
  RECORD_END

  int64_t GetResourceSize() const { return SizeAndroid; }
  static constexpr auto PrimaryKey = &ScenarioDownloadSetMaster::CategoryId;
};

struct ScenarioCharacterDownloadSetMaster : MasterBase<ScenarioCharacterDownloadSetMaster> {
  RECORD(ScenarioCharacterDownloadSetMaster, Engine::NoBase)
  FIELD(CharacterId, int32_t) = 0;
  FIELD(IndividualSizeIos, int64_t) = 0;
  FIELD(IndividualSizeAndroid, int64_t) = 0;
  FIELD(OtherSizeIos, int64_t) = 0;
  FIELD(OtherSizeAndroid, int64_t) = 0;
  RECORD_END

  int64_t GetResourceSize(bool isIndividual) const { return isIndividual ? IndividualSizeAndroid : OtherSizeAndroid; }
  static constexpr auto PrimaryKey = &ScenarioCharacterDownloadSetMaster::CharacterId;
};

namespace ScenarioUtility {
bool IsPublishedScenario(int64_t scenarioId);
// The story before or after the battle of a legend's area.
constexpr int32_t GetLegendEpisodeId(int32_t areaId, bool isBefore) { return areaId * 100 + 402990001 + (isBefore ? 0 : 1); }
// "cider_001.json" → "cider_001": the first two parts of a script's name, by which its voices are called.
std::string GetVoiceCueSheetName(std::string_view scriptName);
}
