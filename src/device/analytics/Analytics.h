#pragma once
// What players do, told to the services that count it: which screens are seen, which ways are taken, what is bought.
//
//   AnalyticsUtility::LogEvent("tutorial_download_start");
//   AttributionUseCase::SendMyPage("Gacha");
//
// A desktop has none of these services. Where there is one, it takes the place of AnalyticsSink::send.
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"
#include "engine/json/Json.h"

ENUMERATION(AnalyticsService, int32_t, Analytics, Attribution, InstallTracking, Engine)

struct AnalyticsSink {
  static inline std::function<void(AnalyticsService service, std::string_view event, const Json& values)> send;
};

namespace AnalyticsUtility {
void LogScreenView(std::string_view sceneName);
void LogEvent(std::string_view name);
void LogTutorialStart();
void LogTutorialComplete();
void SetUserId(std::string_view userId);
}

namespace AnalyticsEventSender {
void Send(std::string_view eventName, const Json& data);
void Send(std::string_view eventName, Vec3 position, float time, const Json& options);      // for every touch
// Each tap tells the button's name.
void SetButtons(const std::vector<Button*>& buttons);
inline void SetAllButtons(Object& root) { SetButtons(root.GetAllBelow<Button>(InactiveToo)); }
}

namespace EventTracker {

ENUMERATION(AttributionEvent, int32_t, None = 0, BeginnerMissionClear = 1, TutorialAdv = 2, TutorialName = 3, LoginBonusBeginner = 4,
  TutorialMission = 5, LiveStage = 6, MyPageTop = 7, Idol = 8, Episode = 9, Gacha = 10, TutorialResourceDownload = 11, App = 12)
// The numbers are the service's own.
ENUMERATION(InstallTrackerEvent, int32_t, None = 0, TutorialLiveStageClear = 44912, TutorialClear = 44913, DownloadCompleted = 44914,
  UserLevel5 = 44937, UserLevel10 = 44938, UserLevel15 = 44939, Episode1Clear = 44940, Episode2Clear = 44941, Episode3Clear = 44942,
  Episode4Clear = 44943)

inline bool InReview = false;                // the store's reviewers play: attribution hears nothing

struct Product {
  std::string storeSpecificId, isoCurrencyCode;
  double localizedPrice = 0;
};
void Purchase(const Product& product);
void SendEventToInstallTracker(std::string_view name);       // nothing for a name that is no event
void SendEventToInstallTracker(InstallTrackerEvent event);
void SendEventToAttribution(AttributionEvent kind, std::string_view code);

}
