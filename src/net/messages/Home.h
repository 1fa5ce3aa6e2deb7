/*
 * Holds the data behind the home screen and the screens reached from it. ResHome is one large
 * answer made of many small records, most of them optional, so each part of the screen tests for
 * its own data. The customisation, mail, library, image and download calls are separate pairs or
 * lone responses. Background records are shared between ResHome and ResHomeCustom, so changing one
 * affects both the display and the editor.
 */
#pragma once
// The home screen and what it opens: notices, customisation, mails, library.
#include "Acquisition.h"
#include "EventInfo.h"
#include "Declarations.h"
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

// maxCharisma starts at 0, so a gauge must test it before dividing.
struct UserStatusNetworkModel {
  RECORD(UserStatusNetworkModel, NoBase)
  FIELD(charisma, int32_t) = 0;
  FIELD(maxCharisma, int32_t) = 0;
  FIELD(charismaRecoveryTime, int64_t) = 0;
  FIELD(coin, int32_t) = 0;
  FIELD(freeCoin, int32_t) = 0;
  RECORD_END
};

struct LoginBonus {
  RECORD(LoginBonus, NoBase)
  FIELD(loginBonusName, std::string);
  FIELD(loginBonusId, int64_t) = 0;
  FIELD(loginCount, int64_t) = 0;
  FIELD(isComplete, bool) = false;
  FIELD(deadline, std::string);
  // A plain string has no absent state: test for empty before showing a speech bubble.
  FIELD(message, std::string);                  // what the idol of the sheet says today; not every server has her speak
  RECORD_END

  const LoginBonusCoordinateMaster* Master() const;
  std::string GetFileName() const;
};

struct BeginnerMissionNetworkModel {
  RECORD(BeginnerMissionNetworkModel, NoBase)
  FIELD(missionId, int32_t) = 0;
  FIELD(achievedNum, int32_t) = 0;
  RECORD_END
};

struct LiveSkipInfoNetworkModel {
  RECORD(LiveSkipInfoNetworkModel, NoBase)
  FIELD(skipCount, int32_t) = 0;
  FIELD(liveResourceInfo, std::optional<LiveResourceInfoNetworkModel>);
  FIELD(eventType, int32_t) = 0;                // OpenEventType, for which a skipped live brings points
  RECORD_END
};

// A banner need not belong to an event or a campaign, hence the optional ids.
// EventBannerInfoNetworkModel below has eventId and eventType as plain numbers because it is made
// for events alone.
struct BannerInfoNetworkModel {
  RECORD(BannerInfoNetworkModel, NoBase)
  FIELD(campaignId, std::optional<int32_t>);
  FIELD(eventId, std::optional<int32_t>);
  FIELD(eventType, std::optional<int32_t>);
  FIELD(imgPath, std::string);
  FIELD(endTime, std::optional<int64_t>);
  FIELD(sceneName, std::string);
  FIELD(url, std::string);
  RECORD_END
};

struct EventBannerInfoNetworkModel {
  RECORD(EventBannerInfoNetworkModel, NoBase)
  FIELD(eventId, int32_t) = 0;
  FIELD(eventType, int32_t) = 0;
  FIELD(eventImgPath, std::string);
  FIELD(endTime, std::optional<int64_t>);
  RECORD_END
};

struct BackgroundCharaInfoNetworkModel {
  RECORD(BackgroundCharaInfoNetworkModel, NoBase)
  FIELD(cardId, int32_t) = 0;
  FIELD(backgroundId, int32_t) = 0;
  FIELD(showCover, bool) = false;
  FIELD(showSpeech, bool) = false;
  FIELD(charaVoiceIds, std::vector<int32_t>);
  RECORD_END
};

struct BackgroundIllustInfoNetworkModel {
  RECORD(BackgroundIllustInfoNetworkModel, NoBase)
  FIELD(illustId, int32_t) = 0;
  FIELD(showIllustCover, bool) = false;
  RECORD_END
};

// Neither, one or both parts can be present as far as the type goes, and there is no selector
// here, unlike in CustomBackgroundInfoNetworkModel.
struct BackgroundInfoNetworkModel {
  RECORD(BackgroundInfoNetworkModel, NoBase)
  FIELD(charaInfo, std::optional<BackgroundCharaInfoNetworkModel>);
  FIELD(illustInfo, std::optional<BackgroundIllustInfoNetworkModel>);
  RECORD_END
};

// Comparing an optional with a number, as in type == 1, is false when type is absent, so that test
// needs no check beforehand. param still needs its own.
struct GachaBadgeNetworkModel {
  RECORD(GachaBadgeNetworkModel, NoBase)
  FIELD(type, std::optional<int32_t>);
  FIELD(param, std::optional<int32_t>);  // a number, for type 1
  RECORD_END
};

struct EpisodeBadgeNetworkModel {
  RECORD(EpisodeBadgeNetworkModel, NoBase)
  FIELD(image, std::string);
  FIELD(style, std::optional<int32_t>);
  RECORD_END
};

struct UpdateInfoNetworkModel {
  RECORD(UpdateInfoNetworkModel, NoBase)
  FIELD(pageCount, int32_t) = 0;
  FIELD(version, std::string);
  RECORD_END
};

struct ForceScenarioInfoNetworkModel {
  RECORD(ForceScenarioInfoNetworkModel, NoBase)
  FIELD(popupKind, int32_t) = 0;
  FIELD(scenarioId, int32_t) = 0;
  FIELD(title, std::string);
  FIELD(description, std::string);
  FIELD(image, std::string);
  FIELD(toScene, std::string);
  RECORD_END
};

// An empty movie is the only sign that there is none, since the field is a plain string;
// scenarioInfo shows the same by being absent.
struct ForceInfoNetworkModel {
  RECORD(ForceInfoNetworkModel, NoBase)
  FIELD(movie, std::string);
  FIELD(scenarioInfo, std::optional<ForceScenarioInfoNetworkModel>);
  FIELD(showWebview, bool) = false;
  RECORD_END
};

struct QuestionnaireInfoNetworkModel {
  RECORD(QuestionnaireInfoNetworkModel, NoBase)
  FIELD(id, int32_t) = 0;
  FIELD(image, std::string);
  RECORD_END
};

// hallId is unsigned, unlike the other ids here. Keep it in a uint64_t: a signed copy could turn
// large values negative.
struct GiftHallInfoNetworkModel {
  RECORD(GiftHallInfoNetworkModel, NoBase)
  FIELD(hallId, uint64_t) = 0;
  FIELD(buttonImage, std::string);
  RECORD_END
};

struct GiftHallEntryPopupNetworkModel {
  RECORD(GiftHallEntryPopupNetworkModel, NoBase)
  FIELD(title, std::string);
  FIELD(message, std::string);
  // Five halls with col 2 fill (5 + 2 - 1) / 2 = 3 rows. The initial 0 must not reach such a
  // division.
  FIELD(col, int32_t) = 0;  // buttons in a row
  FIELD(hallInfos, std::vector<GiftHallInfoNetworkModel>);
  RECORD_END
};

// Either hallId leads straight to one hall or popupInfo offers several. Both are optional, so
// handle the case where neither came.
struct GiftHallEntryInfoNetworkModel {
  RECORD(GiftHallEntryInfoNetworkModel, NoBase)
  FIELD(banner, std::string);
  FIELD(hallId, std::optional<uint64_t>);  // when there is no choice
  FIELD(popupInfo, std::optional<GiftHallEntryPopupNetworkModel>);
  RECORD_END
};

// subRev stands in the request and in ResHome alike; left untouched, the request sends 0.
struct ReqHome {
  RECORD(ReqHome, NoBase)
  FIELD(subRev, int32_t) = 0;
  RECORD_END
};
// No part implies another: an absent record means only that this part has nothing, so one missing
// part should not stop the rest from being shown.
struct ResHome : BaseResponse {
  RESPONSE(ResHome, BaseResponse, "home")
  using Takes = ReqHome;
  FIELD(userStatus, std::optional<UserStatusNetworkModel>);
  FIELD(eventInfo, std::optional<EventInfo>);
  FIELD(loginBonusList, std::vector<LoginBonus>);
  FIELD(subRev, int32_t) = 0;
  FIELD(deleteList, std::vector<std::string>);
  FIELD(beginnerMission, std::optional<BeginnerMissionNetworkModel>);
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(liveSkipInfo, std::optional<LiveSkipInfoNetworkModel>);
  FIELD(bannerList, std::vector<BannerInfoNetworkModel>);
  FIELD(eventBannerList, std::vector<EventBannerInfoNetworkModel>);
  FIELD(backgroundInfo, std::optional<BackgroundInfoNetworkModel>);
  // A badge type without an entry is simply missing, so look the key up instead of expecting a 0
  // for each type.
  FIELD(badgeIdAmountMap, OrderedMap<int32_t, int32_t>);  // by BadgeIconType
  FIELD(gachaBadge, std::optional<GachaBadgeNetworkModel>);
  FIELD(episodeBadge, std::optional<EpisodeBadgeNetworkModel>);
  FIELD(updateInfo, std::optional<UpdateInfoNetworkModel>);
  FIELD(forceInfo, std::optional<ForceInfoNetworkModel>);
  FIELD(questionnaireInfo, std::optional<QuestionnaireInfoNetworkModel>);
  FIELD(hasRaidRequest, bool) = false;
  FIELD(giftHallEntryInfo, std::optional<GiftHallEntryInfoNetworkModel>);
  RECORD_END
};

// The text is found by offset: infoType 3 selects the message three after NewInformation00. The
// message ids must therefore stay consecutive and in order, and inserting one in between would
// shift the texts.
struct NewInformationNetworkModel {
  RECORD(NewInformationNetworkModel, NoBase)
  FIELD(infoType, int64_t) = 0;  // added to MessageID.NewInformation00
  FIELD(infoParam, std::string);
  FIELD(url, std::string);
  RECORD_END
};

struct ResHomeInformation : BaseResponse {
  RESPONSE(ResHomeInformation, BaseResponse, "home/information")
  FIELD(informationList, std::vector<NewInformationNetworkModel>);
  FIELD(seesMore, bool) = false;
  RECORD_END
};

// Both parts can be present at once, and selectType tells which one is in use, so the settings of
// the other are not lost.
struct CustomBackgroundInfoNetworkModel {
  RECORD(CustomBackgroundInfoNetworkModel, NoBase)
  FIELD(charaInfo, std::optional<BackgroundCharaInfoNetworkModel>);
  FIELD(illustInfo, std::optional<BackgroundIllustInfoNetworkModel>);
  FIELD(selectType, int32_t) = 0;  // HomeBackgroundType
  RECORD_END
};

struct ResHomeCustom : BaseResponse {
  RESPONSE(ResHomeCustom, BaseResponse, "home/custom")
  FIELD(backgroundInfo, std::optional<CustomBackgroundInfoNetworkModel>);
  FIELD(backgroundIds, std::vector<int32_t>);
  FIELD(illustIds, std::vector<int32_t>);
  RECORD_END
};

// Set the first four fields for an idol before a background, or the last two for a picture, and
// leave the others absent. The flags are numbers, and a 0 that is set means off, which is not the
// same as leaving the field out.
struct ReqHomeCustomResult {
  RECORD(ReqHomeCustomResult, NoBase)
  FIELD(cardId, std::optional<int32_t>);  // an idol before a background
  FIELD(backgroundId, std::optional<int32_t>);
  FIELD(showCover, std::optional<int32_t>);
  FIELD(showSpeech, std::optional<int32_t>);
  FIELD(illustId, std::optional<int32_t>);  // or a picture
  FIELD(showIllustCover, std::optional<int32_t>);
  RECORD_END
};
struct ResHomeCustomResult : BaseResponse {
  DEED(ResHomeCustomResult, BaseResponse, "home/custom/result")
  using Takes = ReqHomeCustomResult;
  RECORD_END
};

// The return type is written ::CharacterMaster because the method of the same name hides the type
// inside this struct; without the colons the declaration would not compile.
struct MailNetworkModel {
  RECORD(MailNetworkModel, NoBase)
  FIELD(mailId, int64_t) = 0;
  FIELD(characterId, int64_t) = 0;
  FIELD(subject, std::string);
  FIELD(body, std::string);
  FIELD(unread, bool) = false;
  FIELD(createTime, int64_t) = 0;
  RECORD_END

  const ::CharacterMaster* CharacterMaster() const;
  // Changes only this copy and sends nothing; ReqMailRead is what reports the mail as read.
  // Calling it twice does no harm.
  void SetToRead() { unread = false; }
};

struct ResMail : BaseResponse {
  RESPONSE(ResMail, BaseResponse, "mail")
  FIELD(list, std::vector<MailNetworkModel>);
  RECORD_END
};

// The ids go out as JoinedNumbers, not as the std::vector used for other id lists here, so
// collected mailId values must be put into that type.
struct ReqMailRead {
  RECORD(ReqMailRead, NoBase)
  FIELD(mails, JoinedNumbers);
  RECORD_END
};
struct ResMailRead : BaseResponse {
  RESPONSE(ResMailRead, BaseResponse, "mail/read")
  using Takes = ReqMailRead;
  RECORD_END
};

struct LibraryCharacter {
  RECORD(LibraryCharacter, NoBase)
  FIELD(characterId, int64_t) = 0;
  FIELD(newFlg, bool) = false;
  RECORD_END
};

// newFlg is kept for each character, while the two totals cover the whole library; test
// totalLibraryNum for 0 before computing a share.
struct ResLibraryMain : BaseResponse {
  RESPONSE(ResLibraryMain, BaseResponse, "library/main")
  FIELD(userLibraryNum, int64_t) = 0;
  FIELD(totalLibraryNum, int64_t) = 0;
  FIELD(libraryCharacterList, std::vector<LibraryCharacter>);
  RECORD_END
};

struct ReqImage {
  RECORD(ReqImage, NoBase)
  FIELD(cardId, int64_t) = 0;
  RECORD_END
};
struct ResImage : BaseResponse {
  RESPONSE(ResImage, BaseResponse, "image/result")
  using Takes = ReqImage;
  FIELD(imgPath, std::string);
  RECORD_END
};

// Has no Takes, so the call declares no fields of its own. Both lists start empty.
struct ResOnDemandDownloadInfo : BaseResponse {
  RESPONSE(ResOnDemandDownloadInfo, BaseResponse, "ondemand/download/info")
  FIELD(targetRegexList, std::vector<std::string>);
  FIELD(ignoreList, std::vector<std::string>);
  RECORD_END
};

}

// One line for each response above, outside the namespace; requests and nested records are not
// listed.
DECLARE_RECORD(ResHome)
DECLARE_RECORD(ResHomeInformation)
DECLARE_RECORD(ResHomeCustom)
DECLARE_RECORD(ResHomeCustomResult)
DECLARE_RECORD(ResMail)
DECLARE_RECORD(ResMailRead)
DECLARE_RECORD(ResLibraryMain)
DECLARE_RECORD(ResImage)
DECLARE_RECORD(ResOnDemandDownloadInfo)
