#pragma once
// The game from its start to its end, with the server inside, and somebody who plays it.
#include "device/options/Option.h"
#include "engine/Program.h"
#include "engine/Walk.h"
#include "engine/scene/ui/Button.h"
#include "foundation/GameUtility.h"
#include "foundation/Hooks.h"
#include "foundation/SceneManager.h"
#include "live/stage/AutoPlayer.h"
#include "net/ApiClient.h"
#include "server/LocalNetwork.h"
#include "shop/PracticeTill.h"
#include "startup/Start.h"
#include "storage/LocalPath.h"
#include "storage/SaveData.h"
#include "storage/SaveManager.h"
#include <gtest/gtest.h>
#include <regex>

namespace GameLoss {

using namespace Engine;

class Game {
public:
  Game(const std::string& folder, const std::string& content, int64_t startsAt)
    : program({.headless = true, .startUtcMilliseconds = startsAt, .layouts = {"src"}}),
      server({.players = folder + "server/", .content = content, .now = [] { return Time::UtcMilliseconds() / 1000; }}) {
    Network::Use(std::make_shared<Server::LocalNetwork>(server));
    Startup::Begin({.server = "http://local/", .data = folder});
    PracticeStore::Sheet::offersFailures = true;
  }
  ~Game() {
    App::End();
    GameUtility::ClearAllCache();
    Network::Use(nullptr);
    OvoSystem::Resource::LocalPath::Reset();
    SaveManager::Open("");
    AnyHook::ResetAll();
    MasterCache::Clear();
    Orrery::Network::ApiClient::Instance().RemoveUUID();
    Layouts::Forget();
  }
  void Tap(const std::string& name) {
    for (int patience = 60; patience > 0; --patience) {
      App::Play(0.5);
      if (!isFree()) continue;
      try {
        Walks::Tap(program, name);
        return App::Play(0.5);
      } catch (const std::runtime_error&) {}     // not there yet
    }
    Walks::Tap(program, name);
  }
  // Through all that is told after a live.
  void LeaveResult() {
    auto& scenes = SceneManager::Instance();
    for (int patience = 300; patience > 0 && !scenes.IsCurrentScene(Scene::SongSelect); --patience) {
      App::Play(0.5);
      if (!isFree()) continue;
      for (auto name : {"Next", "CloseButton", "OK", "OK#2"}) try {
          Walks::Tap(program, name);
          break;
        } catch (const std::runtime_error&) {}     // not there, or something is above it
    }
    if (!scenes.IsCurrentScene(Scene::SongSelect)) throw std::runtime_error("the result does not end");
  }
  // From the title on, says yes to everything until the player can go on by herself.
  void GoOn() {
    auto isThere = [&] {
      if (!isFree()) return false;
      auto& scenes = SceneManager::Instance();
      auto wayOn = scenes.IsCurrentScene(Scene::Title) ? "Start" : scenes.IsCurrentScene(Scene::LoginBonus) ? "Next" : "OK";
      for (auto name : {"OK", "Yes", "はい", wayOn}) {
        auto found = ObjectWorld::FindObject(name);
        if (!found) continue;
        if (auto button = found->GetBelow<Button>()) button->Press();
        return false;
      }
      return !scenes.IsLoadingScene() && (scenes.IsCurrentScene(Scene::Home) || scenes.IsCurrentScene(Scene::LiveStage));
    };
    if (!App::PlayUntil(isThere, 120)) throw std::runtime_error("no way on: " + testing::PrintToString(Walks::Texts()));
  }
  // A live that was given back leaves no more than its number.
  static Json Played(const Json& songs) {
    Json played(Json::Map{{"playing", songs["playing"].Integer() != 0}});
    for (auto& [chart, record] : songs["records"].Entries())
      if (record["clear"].Integer() > 0) played.Set(chart, record);
    return played;
  }
  // All that is hers, without what each new account has of its own, what shops offer today, and to the second when.
  std::string Belongings() {
    SaveData account;
    auto player = server.players.Find(account.UserID);
    if (!player || player->Get<Server::Account>().uuid != account.UUID) throw std::runtime_error("the account is gone");
    std::map<std::string, Json> all;             // in their own order: what changed last stands last in the file
    for (auto& [name, part] : Json::Parse(player->Text()).Entries()) all[name] = part;
    all.erase("answered");
    all.erase("account");
    all["shopState"] = all["shopState"]["bought"];
    all["songs"] = Played(all["songs"]);
    std::string text(NameOf(SceneManager::Instance().CurrentScene()));
    for (auto& [name, part] : all) text += " " + name + Json::Stringify(part);
    text += " " + Json::Stringify(Option::Current());
    auto store = std::dynamic_pointer_cast<PracticeStore::Till>(OvoSystem::IAP::DeviceStore::instance);
    text += " paid for nothing: " + std::to_string(store->Books().open.size());
    return std::regex_replace(text, std::regex("\\b1[0-9]{9}\\b|POMORO-[0-9A-F]+|" + std::to_string(account.UserID)), "…");
  }

  Program program;
  Server::GameServer server;
  std::function<bool()> isFree = Startup::IsInputFree;           // asked before anything is tapped
};

}
