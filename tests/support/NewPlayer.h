#pragma once
// A new player at the local server, in the sample world.
#include "tests/support/AtServer.h"
#include "world/build/Tables.h"

struct NewPlayer : AtServer {
  NewPlayer() {
    World::AddAll(tables);
    auto& player = server.players.Create(World::MakeNewPlayer(tables));
    id = player.id;
    player.Get<Server::Account>() = {.uuid = "secret", .isActive = true};
  }
  ~NewPlayer() override { MasterCache::Clear(); }
  World::Tables tables{"world"};
};
