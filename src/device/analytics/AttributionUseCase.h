#pragma once
// Tells the analytics which ways players take.
#include "foundation/Services.h"
#include "net/messages/BadgeIconType.h"

namespace AttributionUseCase {

inline void SendEvent(std::string_view event, std::string_view code) { Services::Get().sendEvent(event, Json().Set("Code", code)); }
inline void SendMyPage(std::string_view code) { SendEvent("MyPageTop", code); }
inline void SendHomeSideMenu(BadgeIconType type) { if (type == BadgeIconType::Mission) SendMyPage("MissionOpen"); }
inline void SendWebViewPage(std::string_view page) { SendMyPage(page == "webview/campaign/rookie" ? "BannerBeginner" : ""); }
inline void SendHomeBeginnerBanner(int64_t missionId) { if (missionId == 310) SendEvent("TutorialMission", "TopMission1Tap"); }

}
