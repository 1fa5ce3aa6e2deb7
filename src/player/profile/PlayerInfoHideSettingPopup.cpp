/*
 * Turns a set of bits into switches and, on OK, the switches back into bits that are sent to the
 * server and become the popup's value.
 */
#include "PlayerInfoHideSettingPopup.h"
#include "PlayerInfoModel.h"
#include "net/ApiClient.h"
#include "net/messages/Friend.h"

namespace Profile {

void PlayerInfoHideSettingPopup::Initialize(int32_t hideFlag) {
  auto& flags = EnumOf<PlayerInfoHideFlag>().Items();
  // A hideFlag of 5 is 1 + 4, so the first and third switches start on.
  for (size_t i = 0; i < switches.size(); ++i) switches[i]->Initialize((hideFlag & flags.at(i).value) != 0);
  okButton->Clicked().Subscribe(*this, [this] { Forget(SaveAsync()); });
}

Task<> PlayerInfoHideSettingPopup::SaveAsync() {
  auto& flags = EnumOf<PlayerInfoHideFlag>().Items();
  int32_t hideFlag = 0;
  for (size_t i = 0; i < switches.size(); ++i)
    if (switches[i]->Value()) hideFlag |= static_cast<int32_t>(flags.at(i).value);
  auto answer =
    co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResHideFlagSet>({.hideFlag = hideFlag})->ConnectAsync();
  // A failed request sets no value.
  if (!answer.isError) setResultValue(hideFlag);
}

DEFINE_COMPONENT(PlayerInfoHideSettingPopup)

}
