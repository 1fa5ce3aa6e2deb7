#pragma once
// The server leads the player somewhere with a key and a value: from web pages, notices, banners, missions, episodes and
// error replies. Scenes and commands are known through the folders that own them:
//
//   ServerCallbackAnalyzer::RegisterScene(Scene::Gacha, 1, [](ServerCallbackParameter& pieces) {
//     return std::make_shared<GachaLoadParameter>(pieces.dequeueInt());          // "Gacha,1234"
//   });
//   ServerCallbackAnalyzer::RegisterCommand("coin", [](const std::string&) { … });
#include "Scene.h"
#include <deque>

// The value of a command, cut at its commas.
class ServerCallbackParameter {
public:
  explicit ServerCallbackParameter(std::string_view value);
  size_t Count() const { return pieces.size(); }
  std::string Dequeue();                       // throws when there is none left, or no number
  int dequeueInt();
  std::string Rest() const;                    // the others, with their commas

private:
  std::deque<std::string> pieces;
};

namespace ServerCallbackAnalyzer {

// Runs a command that comes from the game's own data. True: whoever carried it should close.
//   sceneto    a scene, see LoadScene                 close      nothing
//   webviewto  a page of the server                   webto, webtos   an address without its "http:" or "https:"
//   coin       buys coins                             share      a message, and the address of a picture
//   movie      plays a movie file                     adv        plays a script file, then goes to a scene
//   challenge  a campaign's missions                  inherit    an account's id and password
//   errorlog   sends the kept errors
bool Analyze(std::string_view key, std::string_view value);
// The same from a web page. Only pages of the game server may do that, and only its account page may bring an account.
bool AnalyzeFromPage(std::string_view pageUrl, std::string_view key, std::string_view value);

// "Gacha,1234", or as JSON {"SceneName": …, "LoadParamType": …, "LoadParamJson": …}. Goes back where that is possible.
void LoadScene(std::string_view value, SceneLoadOptions options = {});

using ReadPieces = std::function<SceneParameter(ServerCallbackParameter& pieces)>;
void RegisterScene(Scene scene, size_t needs, ReadPieces read);        // with fewer pieces it is entered without a parameter
void RegisterCommand(std::string_view key, std::function<void(const std::string& value)> run);

}
