#include "NotificationManager.h"
#include "device/DeviceServices.h"
#include "net/ApiClient.h"
#include "net/messages/Account.h"
#include "ui/widgets/Ticker.h"

using Orrery::Network::ApiClient;

static Task<> sendPlayerId(std::string playerId, std::string advertisingId) {
  auto request = ApiClient::Instance().MakeRequest<NetworkModel::ResRegistDeviceToken>({.token = playerId,
    .adid = PushServices::Get().attributionId(),
    .os_adid = advertisingId,
    .os_idfv = UniDeviceInfo::DeviceInfo::Get().deviceId});
  if (!(co_await request->ConnectAsync()).isError) PushServices::Get().tag("UserID", std::to_string(ApiClient::Instance().UserId()));
}

void NotificationManager::Initialize() {
  PushServices::Get().requestAdvertisingId([](std::string advertisingId) {
    PushServices::Get().start(
      [advertisingId](std::string playerId) { Forget(sendPlayerId(std::move(playerId), advertisingId)); }, OnReceivedNotification);
  });
}

void NotificationManager::OnReceivedNotification(const std::string& text) { Ticker::ShowMessage(text); }
