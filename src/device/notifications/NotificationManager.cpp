/*
 * Registers the device for push messages in a chain of callbacks: the advertising id comes first,
 * then the push service starts and yields a player id, and both go to the server.
 */
#include "NotificationManager.h"
#include "device/Device.h"
#include "net/ApiClient.h"
#include "net/messages/Account.h"
#include "ui/widgets/Ticker.h"

using Orrery::Network::ApiClient;

static Task<> sendPlayerId(std::string playerId, std::string advertisingId) {
  auto request = ApiClient::Instance().MakeRequest<NetworkModel::ResRegistDeviceToken>(
    {.token = playerId, .adid = Hooks::attributionId(), .os_adid = advertisingId, .os_idfv = UniDeviceInfo::DeviceInfo::Get().deviceId});
  // The user is tagged only after the server has accepted the registration.
  if (!(co_await request->ConnectAsync()).isError) Hooks::tagPush("UserID", std::to_string(ApiClient::Instance().UserId()));
}

void NotificationManager::Initialize() {
  Hooks::requestAdvertisingId([](std::string advertisingId) {
    Hooks::startPush(
      [advertisingId](std::string playerId) { Forget(sendPlayerId(std::move(playerId), advertisingId)); }, OnReceivedNotification);
  });
}

void NotificationManager::OnReceivedNotification(const std::string& text) { Ticker::ShowMessage(text); }
