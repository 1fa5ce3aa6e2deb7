/*
 * Connects the client to a server inside the same process and logs a player in without going
 * through the title. Requests travel through the local network to the server, which reports each
 * one so that a test can look it up in requests. Finish drives a task to its end by playing the
 * program, and closes the dialogs that would otherwise hold it up. The network is replaced before
 * the server it was built on goes away.
 */
#pragma once
// Pieces of the game for a player of a few cards, before a server of their own, which may fail.
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include "device/options/Option.h"
#include "device/sound/SoundManager.h"
#include "engine/Walk.h"
#include "foundation/InputBlocker.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "net/ApiClient.h"
#include "player/Player.h"
#include "server/LocalNetwork.h"
#include "server/State.h"
#include "ui/popups/DevuPopup.h"
#include <gtest/gtest.h>

struct AtClient : testing::Test, CardTables, Pictures {
  // The directory comes from a base, so it is ready before the server is built from it. The server
  // counts in seconds, hence the division.
  AtClient() : server({.content = directory + "world/", .now = [] { return Engine::Time::UtcMilliseconds() / 1000; }}) {
    Network::Use(std::make_shared<Server::LocalNetwork>(server));
    server.onRequest = [this](auto& request) { requests.push_back(request); };
    AtStart::Run();
    account = &server.players.Create();
    // The uuid must be the same as the one the client is given below.
    account->Get<Server::Account>() = {.uuid = "secret", .isActive = true};
    auto& client = Orrery::Network::ApiClient::Instance();
    client.SetBaseUrl("http://local/");
    client.SetUserId(account->id);
    client.SetUUID("secret");
    Player::Instance().IsLoggedIn = true;
    Player::Instance().UserStatus = {.userId = account->id, .userName = "あなた", .level = 7};
  }
  ~AtClient() override {
    Network::Use(nullptr);
    AnyHook::ResetAll();
  }
  // Closes the dialogs that tell of something, and keeps their texts.
  template<class T> T Finish(Task<T> task) {
    std::optional<T> result;
    Forget(Keep(std::move(task), &result));
    EXPECT_TRUE(App::PlayUntil([&] {
      auto dialog = ObjectWorld::Find<DevuPopup>();
      if (dialog && !InputBlocker::Instance().IsBlocking()) {
        // Replaced with each dialog, so after several only the texts of the last one remain.
        told = Walks::Texts();
        if (auto button = dialog->GetBelow<Button>()) button->Press();
      }
      return result.has_value();
    }));
    return *result;
  }
  bool WasTold(std::string_view text) const {
    return std::ranges::any_of(told, [&](auto& one) { return one.find(text) != one.npos; });
  }
  void Tap(std::string_view name) { Walks::Tap(program, name); }
  Server::GameServer server;
  Server::Player* account;
  std::vector<Server::Request> requests;
  std::vector<std::string> told;

private:
  template<class T> static Task<> Keep(Task<T> task, std::optional<T>* result) { *result = co_await task; }
};
