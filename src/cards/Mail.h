#pragma once
// Mails that idols write to the player.
#include "Repository.h"
#include "engine/core/Task.h"
#include "net/messages/Home.h"

namespace Mail {

struct MailModel {
  explicit MailModel(const NetworkModel::MailNetworkModel& data)
    : MailId(data.mailId),
      CharacterId(data.characterId),
      Subject(data.subject),
      Body(data.body),
      Unread(data.unread),
      CreateTime(data.createTime) {}
  int64_t MailId, CharacterId;
  std::string Subject, Body;
  bool Unread;
  int64_t CreateTime;
};
using IReadOnlyMailModel = const MailModel;

class MailRepository : public Repository<int64_t, MailModel> {
public:
  static MailRepository& Instance() {
    static MailRepository repository;
    return repository;
  }
  // Adds what the server has; nothing when that failed and the player was told.
  Engine::Task<std::optional<std::vector<View>>> FetchAsync();
  Engine::Task<bool> ReadAsync(int64_t mailId);
};

}
