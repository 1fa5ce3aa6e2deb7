/*
 * Holds the server's address, the user and the signing key, and puts them into the requests to the
 * server. The key is the one from the build settings, joined with the UUID once that is set.
 * CheckInspectionAsync asks without user or UUID, and the address in its reply serves the URLs
 * made afterwards.
 */
#include "ApiClient.h"
#include "Hooks.h"
#include "Notices.h"
#include "foundation/BuildSettings.h"
#include "foundation/Hooks.h"
#include "foundation/Utility.h"
#include "messages/Account.h"
#include "storage/Revision.h"
#include "ui/popups/DevuPopupCreator.h"

namespace Orrery::Network {

ApiClient::ApiClient() : baseUrl(BuildSettings::Get().serverUrl), signingKey(BuildSettings::Get().signingKey) {}

void ApiClient::SetUserId(int64_t id) {
  userId = id;
  Hooks::setAnalyticsUser(std::to_string(id));
}

// Built from the settings' key and not from the current one, so a second call replaces the UUID
// instead of adding another.
void ApiClient::SetUUID(std::string_view uuid) { signingKey = BuildSettings::Get().signingKey + "&" + std::string(uuid); }

void ApiClient::RemoveUUID() {
  signingKey = BuildSettings::Get().signingKey;
  userId = -1;
}

CommonParameters ApiClient::Common() const {
  auto& revision = OvoSystem::Resource::Revision::Instance();
  auto common = Hooks::describeDevice();
  common.version = Common::Utility::GetVersionString();
  common.os = Common::Utility::GetOsName();
  common.rev = revision.Resource();
  common.masterRev = revision.Master();
  common.ts = Common::Utility::GetUnixTime();
  common.userId = userId;
  return common;
}

// Each request has a second of its own: by it the server knows one that comes again from one that asks for the same once more.
static int64_t NextTime() {
  static int64_t last = 0;
  auto now = Orrery::Common::Utility::GetUnixTime();
  // With 100 used last, a clock at 100 gives 101, and at 105 gives 105. If the clock is 1000 or
  // more behind, its time is taken as it is.
  bool isTaken = now <= last && last < now + 1000;             // later than that, the clock has been set
  return last = isTaken ? last + 1 : now;
}

DefaultParam ApiClient::Sign(std::string_view apiName, DefaultParam set) const {
  auto common = Common();
  // Replaces the plain clock time from Common, which two requests within one second would share.
  common.ts = NextTime();
  AddCommonParameters(set, apiName, common, signingKey);
  return set;
}

std::string ApiClient::MakeUrl(std::string_view apiName) { return baseUrl + std::string(apiName) + "?" + Sign(apiName, {}).Param(); }

Task<std::optional<NetworkModel::ResInspection>> ApiClient::CheckInspectionAsync() {
  struct Kept {
    ApiClient& client;
    int64_t userId = client.userId;
    std::string signingKey = client.signingKey;
    // Restores user and key even if making the request throws.
    ~Kept() {
      client.userId = userId;
      client.signingKey = signingKey;
    }
  };
  std::optional<Kept> kept(std::in_place, *this);
  RemoveUUID();
  auto request = MakeRequest<NetworkModel::ResInspection>();
  kept.reset();                                  // the request has what it needs; nobody else signs as nobody
  auto isUnreachable = std::make_shared<bool>();
  request->OnRefusal([isUnreachable](const Error&) { *isUnreachable = true; });
  auto [isError, reply] = co_await request->ConnectAsync();
  if (isError || !reply) {
    // A refusal, or a reply that is empty without an error, shows the connection message; other
    // errors go to NoticeReadAsync. In each case the address stays as it was.
    if (*isUnreachable || !isError) co_await DevuPopupCreator::OkPopupAsync(MessageID::ConnectionErrorCommonMessage);
    else co_await NoticeReadAsync();
    co_return std::nullopt;
  }
  // Copied before the reply is moved out to the caller.
  baseUrl = reply->url;
  co_return std::move(reply);
}

}
