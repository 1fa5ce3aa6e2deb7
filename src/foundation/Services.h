#pragma once
// What the foundation asks of the folders above it. Every entry is harmless until its owner fills it in at start:
//
//   Services::Get().playSE = [](std::string_view cue) { SoundManager::Instance().PlaySE(cue); };
#include "Basics.h"
#include "Ids.h"
#include "Scene.h"
#include "text/MessageID.h"
#include "engine/draw/Texture.h"
#include "engine/json/Json.h"

struct Services {
  static Services& Get();

  // Sound and movies. A cue's sheet is loaded first.
  std::function<void(std::string_view cue)> playSE = [](auto) {};
  struct Bgm {
    std::string cue;
    bool loop = false;
    float startTime = 0;
  };
  std::function<void(const Bgm&)> playBgm = [](auto&) {};            // an empty cue: the music stays as it is
  std::function<Bgm()> currentBgm = [] { return Bgm{}; };
  std::function<Task<>(std::string fileName)> playMovie = [](auto) { return Task<>(); };
  std::function<void()> clearAnimationCache = [] {};

  // Resources
  std::function<Task<std::optional<std::string>>(std::string fileName)> loadText;
  std::function<Task<TextureRef>(std::string fileName, float scale, bool dropPixels)> loadTexture;
  std::function<void()> clearResourceCache = [] {};

  // The settings store and what lasts only while the game runs
  std::function<bool(HelpPopupId help)> isHelpUnseen = [](auto) { return false; };
  std::function<void(HelpPopupId help)> markHelpSeen = [](auto) {};  // on disk at once
  std::function<bool()> isMyPageButtonDisabled = [] { return false; };
  // Forgets the account and what was downloaded for it: the next start is a first one, with the player's settings.
  std::function<void()> forgetAccount = [] {};

  // The player
  std::function<bool()> isLoggedIn = [] { return false; };
  std::function<int()> playerLevel = [] { return 0; };
  std::function<int64_t()> playerGold = [] { return 0; };
  std::function<int64_t()> maxGold = [] { return 0; };              // the most that a player can hold; 0: no limit
  std::function<bool()> inTutorial = [] { return false; };

  // Analytics
  std::function<void(const std::string& userId)> setAnalyticsUser = [](auto&) {};
  std::function<void(std::string_view name)> logScreenView = [](auto) {};
  std::function<void(std::string_view event, const Json& values)> sendEvent = [](auto, auto&) {};
  std::function<void(std::string_view event, Vec3 position, float time, const Json& options)> sendHeatmap = [](auto, auto, auto, auto&) {};

  // The background that outlives the scenes; by number or by file name
  std::function<void(bool shown)> showTriangles = [](auto) {};
  std::function<Task<>(std::string fileName, bool hasCover)> showBackground = [](auto, auto) { return Task<>(); };

  // What greets the player on a scene
  std::function<bool(HelpPopupId help, int subId)> hasHelpPopup = [](auto, auto) { return false; };
  std::function<void(HelpPopupId help, int subId)> showHelpPopup = [](auto, auto) {};
  std::function<void()> showForcedPopups = [] {};
  std::function<void()> sayNotOpenYet = [] {};                       // of a scene that somebody led to and that is not there

  // Where jump commands lead
  std::function<std::string()> serverUrl = [] { return std::string(); };                           // whose pages may send them
  std::function<void(const std::string& url)> openBrowser = [](auto&) {};
  std::function<void(const std::string& page)> openWebView = [](auto&) {};
  std::function<void(const std::string& message, const std::string& iconFileName)> showTicker = [](auto&, auto&) {};
  std::function<void(const std::string& fileName, std::function<void()> onFinish)> playScript = [](auto&, auto) {};
  std::function<void(Scene scene, const SceneParameter& parameter)> reportServerMove = [](auto, auto&) {};
  std::function<Task<>(MessageID message)> showMessage = [](auto) { return Task<>(); };            // ends with its OK button
  std::function<bool()> isMessageShown = [] { return false; };                                     // this one, or a request's

  std::function<void(Color)> showDebugColor = [](auto) {};           // red while touches are blocked
  std::function<std::string()> appVersion = [] { return std::string("1.0.0"); };
};
