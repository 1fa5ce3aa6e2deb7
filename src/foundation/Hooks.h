#pragma once
// What the foundation and the common parts of screens ask of the folders below them.
#include "Basics.h"
#include "Hook.h"
#include "Ids.h"
#include "Scene.h"
#include "TextureOptions.h"
#include "text/MessageID.h"
#include "engine/draw/Texture.h"
#include "engine/json/Json.h"

// What the game remembers of the player and of the shared content, in the order in which it is forgotten.
ENUMERATION(GameCache, int32_t, Settings, Masters, Session, Intimacy, UserCards, StockCards, AcquiredCards, UserPoints, ScenarioLayers,
  Characters, Ornaments, CharacterMails, Scenarios, LiveRecords, Bookmarks, SongChoices)

namespace Hooks {

// Sound and movies. A cue's sheet is loaded first.
inline Hook<void(std::string_view cue)> playSE;
struct Bgm {
  std::string cue;
  bool loop = false;
  float startTime = 0;
};
inline Hook<void(const Bgm& music)> playBgm;            // an empty cue: the music stays as it is
inline Hook<Bgm()> currentBgm;
inline Hook<Task<>(std::string fileName)> playMovie;
inline Hook<Task<>(std::string fileName)> playMovieWithBar;             // the bar pauses it and leaps
inline Hook<void()> clearAnimationCache;

// Resources
inline Hook<Task<std::optional<std::string>>(std::string fileName)> loadText;
inline Hook<Task<TextureRef>(std::string fileName, TextureOptions options)> loadTexture;
inline Hook<void()> clearResourceCache;

// The settings store and what lasts only while the game runs
inline Hook<bool(HelpPopupId help)> isHelpUnseen;
inline Hook<void(HelpPopupId help)> markHelpSeen;       // on disk at once
inline Hook<bool()> isMyPageButtonDisabled;
// Forgets the account and what was downloaded for it: the next start is a first one, with the player's settings.
inline Hook<void()> forgetAccount;
// Empties it in place, on the way to the title; nothing on the disk is lost.
inline HookFor<GameCache, void()> clearCache;

// The player
inline Hook<bool()> isLoggedIn;
inline Hook<int()> playerLevel;
inline Hook<int64_t()> playerGold;
inline Hook<int64_t()> maxGold;                         // the most that a player can hold; 0: no limit
inline Hook<bool()> inTutorial;

// Analytics
inline Hook<void(const std::string& userId)> setAnalyticsUser;
inline Hook<void(std::string_view name)> logScreenView;
inline Hook<void(std::string_view event, const Json& values)> sendEvent;
inline Hook<void(std::string_view event, Vec3 position, float time, const Json& options)> sendHeatmap;

// The next scene is nearly ready; the present one is still to be seen
inline Hook<void()> leaveScene;

// The background that outlives the scenes; by number or by file name
inline Hook<void(bool shown)> showTriangles;
inline Hook<Task<>(std::string fileName, bool hasCover)> showBackground;

// What greets the player on a scene
inline Hook<bool(HelpPopupId help, int subId)> hasHelpPopup;
inline Hook<void(HelpPopupId help, int subId)> showHelpPopup;
inline Hook<void()> showForcedPopups;

// What is said to the player. The tasks end when that is closed.
inline Hook<Task<>(std::string text, std::string title)> showMessage;
inline Hook<Task<bool>(std::string text, std::string title)> askYesNo;
inline Hook<bool()> isMessageShown;                     // one of these, or a request's
inline Hook<void(const std::string& message, const std::string& iconFileName)> showTicker;

// Where jump commands lead
inline Hook<void()> showMap = SayNotOpenYet;             // over whatever screen the player is on
inline Hook<std::string()> serverUrl;                   // whose pages may send them
inline Hook<void(const std::string& url)> openBrowser;
inline Hook<Task<>(std::string page)> openWebView;       // its end: the page is closed
inline Hook<void(const std::string& fileName, std::function<void()> onFinish)> playScript = [](auto&, auto onFinish) { onFinish(); };
inline Hook<void(Scene scene, const SceneParameter& parameter)> reportServerMove;

}
