#pragma once
// The home screen's reply as its panels read it. Built once, then only read.
#include "BackgroundInfoModel.h"
#include "events/core/EventDataStore.h"
#include "net/messages/BadgeIconType.h"
#include "ui/lists/BannerCarousel.h"
#include <map>

struct CharacterVoiceMaster;

struct HomeCharacterVoiceModel {
  explicit HomeCharacterVoiceModel(const CharacterVoiceMaster& row);
  std::string Message, CueName;
  int32_t VoiceType, Rate;                      // flags of CharacterVoiceType; how often it is picked
};

// The idol of the home screen and what she may say there.
class HomeCharacterModel {
public:
  static constexpr int SpeechIntervalSec = 60;
  explicit HomeCharacterModel(const std::optional<ovo::Home::BackgroundInfoModel>& background);
  std::optional<int32_t> CharacterId;
  std::string CardFileName, PlaceFileName;       // where she stands
  bool IsShowCharacter = false, IsShowSpeech = false;
  // None when she has no line for it. Lines come as often as their rates ask; of equal ones none comes again before all the others.
  const HomeCharacterVoiceModel* GetRandomVoiceModel(int32_t voiceType);

private:
  std::vector<HomeCharacterVoiceModel> characterVoiceModelList;
  std::map<int32_t, std::vector<size_t>> said;  // places in the list, by situation
};

class BannerInfoModel {
public:
  explicit BannerInfoModel(const NetworkModel::BannerInfoNetworkModel& data);
  explicit BannerInfoModel(const NetworkModel::EventBannerInfoNetworkModel& data);
  std::optional<int32_t> CampaignId, EventId;
  OpenEventType EventType = OpenEventType::None;
  std::string ImagePath, SceneName, WebViewUrl;
  std::optional<int64_t> EndTime;               // Unix seconds
  bool IsCampaign() const { return CampaignId.has_value(); }
  bool IsMoveScene() const { return !SceneName.empty(); }
  bool IsWebView() const { return !WebViewUrl.empty(); }
  bool IsEvent() const { return EventId && EventType != OpenEventType::None && EventType != OpenEventType::EventWebview; }

  static std::string GetRemainingTimePrefixText(int64_t seconds);
  static std::string GetRemainingTimeText(int64_t seconds);
};

struct NotifyBadgeModel {
  static constexpr int32_t NotifyMarkNumber = 0;
  explicit NotifyBadgeModel(int32_t amount = 0) : Amount(amount) {}
  int32_t Amount;
  bool IsMark() const { return Amount == NotifyMarkNumber; }   // there is something, but no number
};
using NotifyBadgeModelMap = OrderedMap<BadgeIconType, NotifyBadgeModel>;

struct GachaBadgeModel {
  explicit GachaBadgeModel(const NetworkModel::GachaBadgeNetworkModel& data) : Type(data.type.value_or(0)), Param(data.param.value_or(0)) {}
  int32_t Type, Param;                          // GachaBadgeType; free draws
  bool IsShowImage() const { return Type > 0; }
  bool IsShowParam() const { return Type == static_cast<int32_t>(GachaBadgeType::Free); }
};

struct EpisodeBadgeModel {
  explicit EpisodeBadgeModel(const NetworkModel::EpisodeBadgeNetworkModel& data) : Image(data.image), Style(data.style) {}
  std::string Image;
  std::optional<int64_t> Style;
};

struct BeginnerMissionModel {
  explicit BeginnerMissionModel(const NetworkModel::BeginnerMissionNetworkModel& data)
    : MissionId(data.missionId), AchievedNum(data.achievedNum) {}
  int32_t MissionId, AchievedNum;
};

struct LiveSkipInfoModel {
  explicit LiveSkipInfoModel(const NetworkModel::LiveSkipInfoNetworkModel& data)
    : SkipCount(data.skipCount), EventType(static_cast<OpenEventType>(data.eventType)), LiveResourceInfo(data.liveResourceInfo) {}
  int32_t SkipCount;
  OpenEventType EventType;
  std::optional<NetworkModel::LiveResourceInfoNetworkModel> LiveResourceInfo;
};

namespace ovo::Home {

// News of an update, a page a picture. Shown once for each version, except for the one that the game was installed with.
struct UpdateInfoModel {
  UpdateInfoModel() = default;
  explicit UpdateInfoModel(const NetworkModel::UpdateInfoNetworkModel& data) : PageCount(data.pageCount), Version(data.version) {}
  int32_t PageCount = 0;
  std::string Version;
  bool Exists() const { return PageCount > 0 && !Version.empty(); }
  bool IsShowUpdateInfo() const;
  void SaveUpdateInfoVersion() const;
};

// An episode that the server wants to offer. Each is offered once on a device.
class ForceScenarioInfoModel {
public:
  explicit ForceScenarioInfoModel(const NetworkModel::ForceScenarioInfoNetworkModel& data);
  int32_t PopupKind, ScenarioId;
  std::string TitleNameText, Description, Image, ToScene;
  bool IsChecked() const;
  void SaveScenarioId();

private:
  std::vector<int32_t> checkedScenarioPopupIdList;
};

struct ForceInfoModel {
  explicit ForceInfoModel(const NetworkModel::ForceInfoNetworkModel& data);
  std::string Movie;
  std::optional<ForceScenarioInfoModel> ScenarioInfo;
  bool ShowWebview;
};

struct QuestionnaireInfoModel {
  explicit QuestionnaireInfoModel(const NetworkModel::QuestionnaireInfoNetworkModel& data)
    : QuestionnaireId(data.id), BannerImageFileName(data.image) {}
  int32_t QuestionnaireId;
  std::string BannerImageFileName;
};

class HomeModel {
public:
  explicit HomeModel(const NetworkModel::ResHome& reply);

  std::vector<NetworkModel::LoginBonus> LoginBonusList;        // empty: nothing to hand over
  int32_t SubRev;
  std::vector<std::string> DeleteList;
  std::optional<BeginnerMissionModel> BeginnerMission;
  std::optional<LiveSkipInfoModel> LiveSkipInfo;
  std::vector<BannerInfoModel> BannerList, EventBannerInfoList;
  std::optional<BackgroundInfoModel> BackgroundInfo;
  ::NotifyBadgeModelMap NotifyBadgeModelMap;
  std::optional<GachaBadgeModel> GachaBadge;
  std::optional<EpisodeBadgeModel> EpisodeBadge;
  UpdateInfoModel UpdateInfo;
  std::optional<ForceInfoModel> ForceInfo;
  std::optional<QuestionnaireInfoModel> QuestionnaireInfo;
  bool IsExistsRaidRequest;
  HomeCharacterModel CharacterModel;
  std::optional<NetworkModel::GiftHallEntryInfoNetworkModel> GiftHallEntryInfo;

  bool IsShowForceMovie() const { return ForceInfo && !ForceInfo->Movie.empty(); }
  bool IsShowForceScenario() const { return ForceInfo && ForceInfo->ScenarioInfo; }
  bool IsShowForceWebView() const { return ForceInfo && ForceInfo->ShowWebview; }
  bool IsPresentBoxFull() const;
  const NotifyBadgeModel* Badge(BadgeIconType type) const;     // none when there is nothing new
};

}
