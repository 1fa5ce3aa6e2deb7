#pragma once
// Forms and signs requests as the game does it, for a server behind an address.
#include "engine/net/Http.h"
#include "foundation/BuildSettings.h"
#include "net/Params.h"

struct Client {
  int64_t userId = -1;
  std::string uuid;
  int64_t rev = 0, clock = 1'800'000'000;      // each request has a second of its own

  Engine::HttpRequest Make(const std::string& url, std::string_view path, Orrery::Network::DefaultParam set = {}) {
    Orrery::Network::AddCommonParameters(set, path,
      {.version = "1.0.0",
        .os = "android",
        .build = "1",
        .device = "電話",
        .platform = "x",
        .osVersion = "14",
        .rev = rev,
        .masterRev = rev,
        .ts = ++clock,
        .userId = userId},
      Key());
    Engine::HttpRequest request{.url = url + std::string(path)};
    request.form.emplace();
    for (auto& [name, value] : set.FormFields()) request.form->push_back({name, value});
    return request;
  }
  std::string Key() const { return Orrery::BuildSettings::Get().signingKey + (uuid.empty() ? "" : "&" + uuid); }
};
