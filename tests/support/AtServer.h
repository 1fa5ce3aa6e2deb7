#pragma once
// A player at the local server: requests formed and signed as the client does it, without a network between them.
//
//   auto room = Ask<ResDormitoryAdd>({.userDormitoryID = 0});
//   EXPECT_EQ(Refused<ResDormitoryAdd>({…}), NotEnough);
#include "tests/support/CardTables.h"
#include "engine/crypt/Encoding.h"
#include "net/Params.h"
#include "net/Signature.h"
#include "net/ResponseTop.h"
#include "server/State.h"
#include <gtest/gtest.h>

struct AtServer : testing::Test, CardTables {
  AtServer() : server({.now = [this] { return time; }}) {
    auto& player = server.players.Create();
    id = player.id;
    player.Get<Server::Account>() = {.uuid = "secret", .isActive = true};
    auto& status = player.Get<NetworkModel::UserStatus>();
    status.level = 1;
    status.charisma = status.maxCharisma = 100;
    status.maxCardNum = 10;
  }
  // Read anew from what is kept: as after a restart.
  Server::Player& Me() {
    server.players.Save();
    server.players.Forget();
    return *server.players.Find(id);
  }
  template<class T> auto State() { return Me().Get<T>(); }

  template<class T> T Ask(const typename T::Takes& asked = {}) {
    auto answer = Send<T>(asked);
    EXPECT_FALSE(answer.normalError) << T::ApiName << ": " << answer.normalError->errorMessage;
    return answer;
  }
  // Its reason (net/messages/Refusals.h), 0 when there was none. Nothing has changed then.
  template<class T> int64_t Refused(const typename T::Takes& asked = {}) {
    auto before = *Engine::Json::ParseAny(Me().Text());
    auto answer = Send<T>(asked);
    if (!answer.normalError) return 0;
    auto after = *Engine::Json::ParseAny(Me().Text());
    for (auto& [name, part] : before.Entries())
      EXPECT_EQ(Engine::Json::Stringify(after[name]), Engine::Json::Stringify(part)) << T::ApiName;
    return answer.normalError->errorCode;
  }

  int64_t time = now, id = 0, sent = 0;
  Engine::Bytes file;                          // sent along with the next request
  std::string machine;                         // that the requests come from; empty: the server's own
  std::string secret = "secret";               // that signs them
  Server::GameServer server;

  // Whatever the path.
  Server::Reply Post(std::string_view path, Orrery::Network::DefaultParam set) { return server.Handle(Form(path, std::move(set))); }
  // One of the server's own pages, by the address that the game makes for it.
  std::string OpenPage(std::string_view path) {
    auto request = Form(path, {});
    for (auto& field : request.fields)
      if (field.name == "sig") field.value = Engine::UnescapeUrl(field.value);
    return server.Handle(request).body;
  }

private:
  Server::Request Form(std::string_view path, Orrery::Network::DefaultParam set) {
    Orrery::Network::AddCommonParameters(set, path,
      {.version = "1.0.0",
        .os = "android",
        .build = "1",
        .device = "x",
        .platform = "x",
        .osVersion = "14",
        .ts = time + ++sent,
        .userId = id},
      Key());
    Server::Request request{.path = std::string(path), .file = std::exchange(file, {}), .address = "http://local/", .from = machine};
    for (auto& [name, value] : set.FormFields()) request.fields.push_back({name, value});
    return request;
  }

  std::string Key() const { return Orrery::BuildSettings::Get().signingKey + "&" + secret; }

  template<class T> T Send(const typename T::Takes& asked) {
    auto reply = Post(T::ApiName, Orrery::Network::ParamsOf(asked));
    EXPECT_EQ(reply.status, 200) << T::ApiName;
    auto top = Orrery::Network::ResponseTop<T>::Parse(reply.body);
    if (!top || !top->Model) {
      ADD_FAILURE() << T::ApiName << ": " << reply.body;
      return {};
    }
    EXPECT_TRUE(top->IsValidResponse(Key())) << reply.body;
    return std::move(*top->Model);
  }
};
