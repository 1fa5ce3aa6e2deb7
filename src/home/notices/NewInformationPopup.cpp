/*
 * Asks the server for the player's news and lists them as rows that can be clicked. OpenAsync
 * drops the kinds that have no text here, adds a last row for the full page when the server has
 * more, and fills the popup before showing it. The kind of an entry serves twice: it picks the
 * text of the row and, when there is no url, the place that a click opens.
 */
#include "NewInformationPopup.h"
#include "device/pages/WebView.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "home/HomeRootPresenter.h"
#include "home/Hooks.h"
#include "net/ApiClient.h"
#include "ui/popups/DevuPopupCreator.h"

using NetworkModel::NewInformationNetworkModel;

namespace {

constexpr int64_t page = 0;                     // the kind that leads to everything there is to read
// The numbers between these belong to other texts.
bool IsKnown(const NewInformationNetworkModel& entry) {
  // 14, 15, negative numbers and anything above 17 are refused: Initialize adds the kind to a
  // MessageID and would otherwise show a foreign text.
  return (entry.infoType >= 0 && entry.infoType <= 13) || entry.infoType == 16 || entry.infoType == 17;
}

void Open(const NewInformationNetworkModel& entry) {
  using enum Hooks::FriendPage;
  auto& scenes = SceneManager::Instance();
  // A url goes before the kind. Without one, kinds such as 1, 4 or 16 reach the default and the
  // click does nothing.
  if (!entry.url.empty()) return WebViewOpener::Open(entry.url, "");
  switch (entry.infoType) {
    case page: return WebViewOpener::Open(WebViewID::NewInformation);
    case 2: return scenes.LoadScene(Scene::Friend, Hooks::friendParameter(Friend));
    case 3: return scenes.LoadScene(Scene::Friend, Hooks::friendParameter(Search));
    case 5: return scenes.LoadScene(Scene::Friend, Hooks::friendParameter(Comment));
    case 6: return scenes.LoadScene(Scene::BattleLog);
    case 8: return scenes.LoadScene(Scene::Honor);
    case 9: return scenes.LoadScene(Scene::PrizeShop, Hooks::prizeShopParameter(53));
    case 10: return scenes.LoadScene(Scene::PrizeShop, Hooks::prizeShopParameter(54));
    case 11: return scenes.LoadScene(Scene::Present);
    case 12: return scenes.LoadScene(Scene::Gacha);
    case 13: return scenes.LoadScene(Scene::PrizeShop, Hooks::prizeShopParameter(65));
    default: return;
  }
}

}

Task<> NewInformationPopup::OpenAsync() {
  auto [isError, reply] = co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResHomeInformation>()->ConnectAsync();
  if (isError || !reply) co_return;
  auto entries = reply->informationList;
  std::erase_if(entries, [](auto& entry) { return !IsKnown(entry); });
  // Tested before the extra row is added, so seesMore alone still ends in the message that there
  // is nothing.
  if (entries.empty()) {
    co_await DevuPopupCreator::OkPopupAsync(MessageID::NewInformationNotExist);
    co_return;
  }
  if (reply->seesMore) entries.push_back({.infoType = page});
  auto popup = co_await PopupCreator::CreatePopupAsync<NewInformationPopup>(ovo::Home::PopupParent());
  popup->Initialize(entries);
  co_await popup->ShowAsync();
}

void NewInformationPopup::Initialize(const std::vector<NewInformationNetworkModel>& entries) {
  for (auto& entry : entries) {
    auto row = entryBase->Clone(entryBase->Parent());
    row->SetActive(true);
    row->GetBelow<Text>(InactiveToo)
      ->SetText(MessageManager::GetMessage(
        static_cast<MessageID>(static_cast<int64_t>(MessageID::NewInformation00) + entry.infoType), entry.infoParam));
    // Captures a copy of the entry, so that a click does not depend on the vector, which belongs
    // to OpenAsync.
    row->Get<Button>()->Clicked().Subscribe(*this, [entry] { Open(entry); });
  }
}

DEFINE_COMPONENT(NewInformationPopup)
