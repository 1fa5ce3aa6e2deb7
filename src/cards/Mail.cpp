#include "Mail.h"
#include "net/ApiClient.h"

using Orrery::Network::ApiClient;

namespace Mail {

Task<std::optional<std::vector<MailRepository::View>>> MailRepository::FetchAsync() {
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResMail>()->ConnectAsync();
  if (answer.isError || !answer.model) co_return std::nullopt;
  for (auto& mail : answer.model->list) Add(mail.mailId, std::make_shared<MailModel>(mail));
  co_return GetAll();
}

Task<bool> MailRepository::ReadAsync(int64_t mailId) {
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResMailRead>({.mails = {mailId}})->ConnectAsync();
  if (answer.isError) co_return false;
  auto mail = dictionary.find(mailId);
  if (mail != dictionary.end()) mail->second->Unread = false;
  co_return true;
}

}
