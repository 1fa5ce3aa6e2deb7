/*
 * Gives places in the game a short function that fixes the kind of event and leaves at most the
 * code to the caller. They all end in SendEvent. Some first compare an id, a scene or a type and
 * stay silent when it is another one.
 */
#pragma once
// Tells the analytics which ways players take.
#include "Analytics.h"
#include "foundation/Scene.h"
#include "net/messages/BadgeIconType.h"

namespace AttributionUseCase {

using Event = EventTracker::AttributionEvent;

// Two services hear of it. Attribution may drop the code, for want of a token or during a review,
// but the analytics still log it, by the code alone and without its kind.
inline void SendEvent(Event kind, std::string_view code) {
  EventTracker::SendEventToAttribution(kind, code);
  AnalyticsUtility::LogEvent(code);
}
inline void SendLoginBonus(int64_t loginBonusId) {
  if (loginBonusId == 733) SendEvent(Event::LoginBonusBeginner, "Ok");
}
inline void SendHomeBeginnerBanner(int64_t missionId) {
  if (missionId == 310) SendEvent(Event::TutorialMission, "TopMission1Tap");
}
inline void SendInputName(std::string_view code) { SendEvent(Event::TutorialName, code); }
inline void SendMyPage(std::string_view code) { SendEvent(Event::MyPageTop, code); }
inline void SendHomeSideMenu(BadgeIconType type) {
  if (type == BadgeIconType::Mission) SendMyPage("MissionOpen");
}
inline void SendAdvPlayerMenu(std::string_view code) { SendEvent(Event::TutorialAdv, code); }
inline void SendIdolPage(std::string_view code) { SendEvent(Event::Idol, code); }
inline void SendEpisode(std::string_view code) { SendEvent(Event::Episode, code); }
inline void SendGacha(std::string_view code) { SendEvent(Event::Gacha, code); }
inline void SendWebViewPage(std::string_view page) { SendMyPage(page == "webview/campaign/rookie" ? "BannerBeginner" : ""); }
// The server has led the player to a gacha.
inline void SendServerCallbackMoveToScene(Scene scene, int64_t gachaId) {
  // Both must match: another gacha sends nothing.
  if (scene == Scene::Gacha && gachaId == 462) SendGacha("RookieSelectGacha");
}

}
