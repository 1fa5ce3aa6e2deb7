/*
 * Turns the server's home reply into the models that the panels read, and holds the few rules that
 * go with them. Building a HomeModel converts each part of the reply, and parts that the server
 * left out stay empty. Two things go beyond reading: the idol's model remembers which lines she
 * has told, and the update and scenario notices compare themselves with the save data and write to
 * it what the player has already been offered.
 */
#include "HomeModel.h"
#include "cards/CardMaster.h"
#include "cards/CharacterVoice.h"
#include "engine/core/Random.h"
#include "foundation/GameUtility.h"
#include "foundation/Ids.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/MessageManager.h"
#include "storage/SaveManager.h"
#include "storage/SystemConfigMaster.h"

namespace {

// A missing value counts as 0, and a number that has no name in the enum becomes None, so later
// checks meet named types only.
OpenEventType EventTypeOf(std::optional<int32_t> value) {
  auto type = static_cast<OpenEventType>(value.value_or(0));
  return NameOf(type).empty() ? OpenEventType::None : type;
}

// Searches from the front again after each cut, so a part that the cut itself joins together goes
// too: "a..oggogg" without ".ogg" becomes "a.ogg" and then "a". The part must not be empty, or the
// loop would not end.
std::string Without(std::string text, std::string_view part) {
  for (size_t at; (at = text.find(part)) != text.npos;) text.erase(at, part.size());
  return text;
}

template<class Model, class Data> std::vector<Model> ModelsOf(const std::vector<Data>& list) {
  std::vector<Model> models;
  for (auto& data : list) models.emplace_back(data);
  return models;
}
template<class Model, class Data> std::optional<Model> ModelOf(const std::optional<Data>& data) {
  return data ? std::optional<Model>(*data) : std::nullopt;
}

}

// ---- the idol

HomeCharacterVoiceModel::HomeCharacterVoiceModel(const CharacterVoiceMaster& row)
  : Message(row.Message), CueName(Without(Without(row.FileName, ".ogg"), ".caf")), VoiceType(row.Type), Rate(row.Rate) {}

HomeCharacterModel::HomeCharacterModel(const std::optional<ovo::Home::BackgroundInfoModel>& background) {
  // Without a background, an idol in it or a known card, both flags stay false and CharacterId
  // stays empty.
  if (!background || !background->CharaInfo) return;
  auto& info = *background->CharaInfo;
  auto card = CardMaster::GetByPK(info.CardId);
  if (!card) return;
  IsShowCharacter = true;
  IsShowSpeech = info.IsShowSpeech;
  CharacterId = card->CharacterId;
  CardFileName = card->GetStandUpIllustFileName();
  PlaceFileName = BackgroundMaster::GetFileName(static_cast<BackgroundId>(info.BackgroundId));
  for (int32_t id : info.CharaVoiceIdList)
    if (auto row = CharacterVoiceMaster::GetByPK(id)) characterVoiceModelList.emplace_back(*row);
}

// The result points into this model's own list, so it must not outlive the model. The situation is
// tested as bits: a line with VoiceType 6 fits both 2 and 4. A line with rate 0 or less is never
// picked.
const HomeCharacterVoiceModel* HomeCharacterModel::GetRandomVoiceModel(int32_t voiceType) {
  auto& lines = characterVoiceModelList;
  std::vector<size_t> fitting;
  for (size_t i = 0; i < lines.size(); ++i)
    if (lines[i].VoiceType & voiceType && lines[i].Rate > 0) fitting.push_back(i);
  if (fitting.empty()) return nullptr;
  std::vector<int> rates;
  for (size_t i : fitting) rates.push_back(lines[i].Rate);
  // Rates that differ, such as 1, 1, 3, are drawn by weight, and then the record of told lines is
  // neither read nor changed. Only equal rates go on to the round below.
  if (std::ranges::count(rates, rates[0]) < std::ssize(rates)) return &lines[fitting[GameUtility::WeightRandomPickup(rates)]];
  auto& told = said[voiceType];
  // A finished round starts anew but keeps its last line, so that it does not come twice in a row:
  // with places 0, 2, 5 fitting and 2, 0, 5 told, only 5 is kept and the next is 0 or 2.
  if (told.size() >= fitting.size()) told = {told.back()};
  // At least one place is left, since fewer are told than fit. A lone line is not struck out and
  // simply repeats.
  if (fitting.size() > 1) std::erase_if(fitting, [&](size_t i) { return std::ranges::find(told, i) != told.end(); });
  told.push_back(fitting[Random::Shared().Range(int64_t{0}, std::ssize(fitting))]);
  return &lines[told.back()];
}

// ---- banners

BannerInfoModel::BannerInfoModel(const NetworkModel::BannerInfoNetworkModel& data)
  : CampaignId(data.campaignId),
    EventId(data.eventId),
    EventType(EventTypeOf(data.eventType)),
    ImagePath(data.imgPath),
    SceneName(data.sceneName),
    WebViewUrl(data.url),
    EndTime(data.endTime) {}

// Event banners bring no campaign, scene or page address, so IsCampaign, IsMoveScene and IsWebView
// are false for them.
BannerInfoModel::BannerInfoModel(const NetworkModel::EventBannerInfoNetworkModel& data)
  : EventId(data.eventId), EventType(EventTypeOf(data.eventType)), ImagePath(data.eventImgPath), EndTime(data.endTime) {}

std::string BannerInfoModel::GetRemainingTimePrefixText(int64_t seconds) {
  return MessageManager::GetMessage(seconds >= 1 ? MessageID::RemainingTimeUntilEnd : MessageID::RemainingTimeFinished);
}

// Less than one second counts as finished: no time is given, and the prefix above changes at the
// same limit.
std::string BannerInfoModel::GetRemainingTimeText(int64_t seconds) {
  return seconds < 1 ? std::string() : TimeUtility::SecondsToTimeString(seconds, TimeFormatType::SingleDaysHoursMinutesJapanese);
}

namespace ovo::Home {

// ---- what greets the player

bool UpdateInfoModel::IsShowUpdateInfo() const {
  // Leaves before the save below, so that an empty version is never stored as seen.
  if (Version.empty()) return false;
  auto seen = SaveManager::GetString(SaveKey::UpdateInfoCheckVersion, "");
  // The answer still rests on the old, empty value: with "2" the first call stores it and says no,
  // and a later "3" says yes until it is saved too.
  if (seen.empty()) SaveUpdateInfoVersion();    // the version that this device began with is no news
  return PageCount > 0 && !seen.empty() && seen != Version;
}

void UpdateInfoModel::SaveUpdateInfoVersion() const { SaveManager::SetString(SaveKey::UpdateInfoCheckVersion, Version); }

ForceScenarioInfoModel::ForceScenarioInfoModel(const NetworkModel::ForceScenarioInfoNetworkModel& data)
  : PopupKind(data.popupKind),
    ScenarioId(data.scenarioId),
    TitleNameText(data.title.empty() ? MessageManager::GetMessage(MessageID::Notification) : data.title),
    Description(data.description),
    Image(data.image),
    ToScene(data.toScene),
    checkedScenarioPopupIdList(SaveManager::GetIntArray(SaveKey::CheckedScenarioForcePopupIds)) {}

bool ForceScenarioInfoModel::IsChecked() const {
  return std::ranges::find(checkedScenarioPopupIdList, ScenarioId) != checkedScenarioPopupIdList.end();
}

// The list was read when the model was built, and is written back whole with this id added.
// IsChecked on this same object is true from then on.
void ForceScenarioInfoModel::SaveScenarioId() {
  checkedScenarioPopupIdList.push_back(ScenarioId);
  SaveManager::SetIntArray(SaveKey::CheckedScenarioForcePopupIds, checkedScenarioPopupIdList);
  SaveManager::Save();
}

ForceInfoModel::ForceInfoModel(const NetworkModel::ForceInfoNetworkModel& data)
  : Movie(data.movie), ScenarioInfo(ModelOf<ForceScenarioInfoModel>(data.scenarioInfo)), ShowWebview(data.showWebview) {}

// ---- the whole

static ::NotifyBadgeModelMap BadgesOf(const OrderedMap<int32_t, int32_t>& amounts) {
  ::NotifyBadgeModelMap badges;
  // Numbers without a name are dropped. An amount of 0 is kept, because an entry with 0 means a
  // mark while no entry means nothing new.
  for (auto& [key, amount] : amounts)
    if (auto type = static_cast<BadgeIconType>(key); !NameOf(type).empty()) badges[type] = NotifyBadgeModel(amount);
  return badges;
}

// CharacterModel is built from the BackgroundInfo member and not from the reply, so BackgroundInfo
// must stay declared before it in the class. A missing updateInfo becomes a model with no pages
// and no version, for which Exists is false.
HomeModel::HomeModel(const NetworkModel::ResHome& reply)
  : LoginBonusList(reply.loginBonusList),
    SubRev(reply.subRev),
    DeleteList(reply.deleteList),
    BeginnerMission(ModelOf<BeginnerMissionModel>(reply.beginnerMission)),
    LiveSkipInfo(ModelOf<LiveSkipInfoModel>(reply.liveSkipInfo)),
    BannerList(ModelsOf<BannerInfoModel>(reply.bannerList)),
    EventBannerInfoList(ModelsOf<BannerInfoModel>(reply.eventBannerList)),
    BackgroundInfo(ModelOf<BackgroundInfoModel>(reply.backgroundInfo)),
    NotifyBadgeModelMap(BadgesOf(reply.badgeIdAmountMap)),
    GachaBadge(ModelOf<GachaBadgeModel>(reply.gachaBadge)),
    EpisodeBadge(ModelOf<EpisodeBadgeModel>(reply.episodeBadge)),
    UpdateInfo(ModelOf<UpdateInfoModel>(reply.updateInfo).value_or(UpdateInfoModel())),
    ForceInfo(ModelOf<ForceInfoModel>(reply.forceInfo)),
    QuestionnaireInfo(ModelOf<QuestionnaireInfoModel>(reply.questionnaireInfo)),
    IsExistsRaidRequest(reply.hasRaidRequest),
    CharacterModel(BackgroundInfo),
    GiftHallEntryInfo(reply.giftHallEntryInfo) {}

// Points into the map, so it must not be used after that entry is erased.
const NotifyBadgeModel* HomeModel::Badge(BadgeIconType type) const {
  auto found = NotifyBadgeModelMap.find(type);
  return found == NotifyBadgeModelMap.end() ? nullptr : &found->second;
}

// With a limit of 100, an amount of 100 is full and 99 is not. Without a badge for presents, or
// with a limit of 0 or less, the box never counts as full.
bool HomeModel::IsPresentBoxFull() const {
  auto presents = Badge(BadgeIconType::Present);
  int32_t limit = GetValue(ConfigDefinition::MaxPresentNum);
  return presents && limit > 0 && presents->Amount >= limit;
}

}
