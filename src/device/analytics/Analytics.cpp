/*
 * Turns what the game reports into calls of AnalyticsSink::send, each with a service, an event
 * name and JSON values. The functions here end in Tell, which drops the event while no sink is
 * set. The block at the end puts some of them into Hooks, through which code that doesn't include
 * this header reaches them.
 */
#include "Analytics.h"
#include "foundation/BuildSettings.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "net/ApiClient.h"

// The test is needed: calling an empty std::function throws.
static void Tell(AnalyticsService service, std::string_view event, const Json& values = Json::Map{}) {
  if (AnalyticsSink::send) AnalyticsSink::send(service, event, values);
}

namespace AnalyticsUtility {
void LogScreenView(std::string_view sceneName) { Tell(AnalyticsService::Analytics, "screen_view", Json::Map{{"screen_name", sceneName}}); }
void LogEvent(std::string_view name) { Tell(AnalyticsService::Analytics, name); }
void LogTutorialStart() { LogEvent("tutorial_begin"); }
void LogTutorialComplete() { LogEvent("tutorial_complete"); }
void SetUserId(std::string_view userId) { Tell(AnalyticsService::Analytics, "user_id", Json::Map{{"value", userId}}); }
}

namespace AnalyticsEventSender {

void Send(std::string_view eventName, const Json& data) { Tell(AnalyticsService::Engine, eventName, data); }

void Send(std::string_view eventName, Vec3 position, float time, const Json& options) {
  // Tell asks the same, but only after the values have been built, which would be wasted work for
  // every touch.
  if (AnalyticsSink::send)
    Tell(AnalyticsService::Engine, eventName,
      Json::Map{{"x", position.x}, {"y", position.y}, {"z", position.z}, {"time", time}, {"options", options}});
}

// The event's name is made once, from the scene that is loading now: in Gacha it is
// "Gacha.ButtonTap", and later taps keep it. The button's own name is read at the tap. No pointer
// may be null.
void SetButtons(const std::vector<Button*>& buttons) {
  auto event = std::string(NameOf(SceneManager::Instance().LoadingScene())) + ".ButtonTap";
  for (auto button : buttons)
    button->Clicked().Subscribe(*button, [event, button] { Send(event, Json::Map{{"ButtonName", button->Host().name}}); });
}

}

namespace EventTracker {

void Purchase(const Product& product) {
  Tell(AnalyticsService::InstallTracking, "payment",
    Json::Map{{"item", product.storeSpecificId}, {"count", 1}, {"currency", product.isoCurrencyCode}, {"price", product.localizedPrice}});
  Tell(AnalyticsService::Engine, "transaction",
    Json::Map{{"item", product.storeSpecificId}, {"price", product.localizedPrice}, {"currency", product.isoCurrencyCode}});
}

void SendEventToInstallTracker(std::string_view name) {
  // "UserLevel5" is sent as "44937"; an unknown name parses to nothing.
  if (auto event = ParseEnum<InstallTrackerEvent>(name)) SendEventToInstallTracker(*event);
}
void SendEventToInstallTracker(InstallTrackerEvent event) {
  if (event != InstallTrackerEvent::None) Tell(AnalyticsService::InstallTracking, std::to_string(static_cast<int32_t>(event)));
}

void SendEventToAttribution(AttributionEvent kind, std::string_view code) {
  if (kind == AttributionEvent::None || InReview) return;
  auto& tokens = Orrery::BuildSettings::Get().attributionTokens;
  // The kind Gacha with the code "RookieSelectGacha" looks for "Gacha.RookieSelectGacha". Where
  // the settings have no token for it, or an empty one, nothing is sent.
  auto token = tokens.find(fmt::format("{}.{}", NameOf(kind), code));
  if (token == tokens.end() || token->second.empty()) return;
  auto id = Orrery::Network::ApiClient::Instance().UserId();
  // A negative id goes out as an empty text.
  Tell(AnalyticsService::Attribution, token->second, Json::Map{{"user_id", id < 0 ? std::string() : std::to_string(id)}});
}

}

AT_START {
  Hooks::setAnalyticsUser = AnalyticsUtility::SetUserId;
  Hooks::logScreenView = AnalyticsUtility::LogScreenView;
  Hooks::sendEvent = [](std::string_view event, const Json& values) { AnalyticsEventSender::Send(event, values); };
  Hooks::sendHeatmap = [](std::string_view event, Vec3 position, float time, const Json& options) {
    // Send has two overloads; the lambda picks the one with a position.
    AnalyticsEventSender::Send(event, position, time, options);
  };
}
