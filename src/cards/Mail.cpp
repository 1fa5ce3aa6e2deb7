/*
 * Loads the player's mails into the shared repository and marks single ones as read, on the server
 * first and then here.
 */
#include "Mail.h"
#include "Character.h"
#include "net/ApiClient.h"

using Orrery::Network::ApiClient;

namespace Mail {

Task<std::optional<std::vector<MailRepository::View>>> MailRepository::FetchAsync() {
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResMail>()->ConnectAsync();
  if (answer.isError || !answer.model) co_return std::nullopt;
  for (auto& mail : answer.model->list) Add(mail.mailId, std::make_shared<MailModel>(mail));
  // The answer holds everything stored, including mails from earlier fetches.
  co_return GetAll();
}

Task<bool> MailRepository::ReadAsync(int64_t mailId) {
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResMailRead>({.mails = {mailId}})->ConnectAsync();
  if (answer.isError) co_return false;
  auto mail = dictionary.find(mailId);
  // The server has accepted the read, so a mail that isn't stored here still counts as success.
  if (mail == dictionary.end()) co_return true;
  mail->second->Unread = false;
  auto writer = mail->second->CharacterId;
  std::shared_ptr<Character::CharacterModel> idol;
  // Counting afresh instead of subtracting one keeps the number right when a mail is read twice.
  if (Character::CharacterRepository::Instance().TryGetValue(writer, idol))
    idol->NewAcquiredMails = static_cast<int32_t>(
      std::ranges::count_if(dictionary, [=](auto& entry) { return entry.second->CharacterId == writer && entry.second->Unread; }));
  co_return true;
}

}
