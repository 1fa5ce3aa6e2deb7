/*
 * Carries out jump commands. Analyze chooses by key between a scene change, a hook and a
 * registered command; what a web page sends first passes AnalyzeFromPage, which compares the
 * page's address with the server's. Scene readers and commands sit in two maps that other code
 * fills, and must be there before a command that needs them arrives. LoadScene reads the value as
 * comma pieces or as JSON, then Move reports the jump and hands it to the SceneManager.
 */
#include "ServerCallbackAnalyzer.h"
#include "SceneManager.h"
#include "Hooks.h"
#include "Utility.h"
#include "text/MessageManager.h"
#include "text/StringExtension.h"

ServerCallbackParameter::ServerCallbackParameter(std::string_view value) {
  for (auto& piece : StringExtension::Split(value, ",")) pieces.push_back(std::move(piece));
}

// Throws the type that LoadScene catches around a scene's reader, so a reader may take pieces
// without counting them first.
std::string ServerCallbackParameter::Dequeue() {
  if (pieces.empty()) throw std::invalid_argument("a jump command ends too early");
  auto piece = std::move(pieces.front());
  pieces.pop_front();
  return piece;
}

int ServerCallbackParameter::dequeueInt() {
  auto piece = Dequeue();
  if (auto number = StringExtension::ToInt(piece)) return *number;
  throw std::invalid_argument("a jump command needs a number, not " + piece);
}

std::string ServerCallbackParameter::Rest() const {
  std::string rest;
  // Compares addresses, not texts, to find the first piece: "5", "5" must become "5,5".
  for (auto& piece : pieces) rest += (&piece == &pieces.front() ? "" : ",") + piece;
  return rest;
}

namespace ServerCallbackAnalyzer {

namespace {

struct ServerCallbackContainer {
  RECORD(ServerCallbackContainer, NoBase)
  FIELD(SceneName, std::string);
  FIELD(LoadParamType, std::string);
  // JSON within JSON: a string that the reader found under LoadParamType parses on its own.
  FIELD(LoadParamJson, std::string);
  RECORD_END
};

struct SceneEntry {
  // Pieces wanted behind the scene's name: "Gacha,1234" offers one.
  size_t needs;
  ReadPieces read;
};
// Made on first use, so registering works even while other globals are still being set up.
auto& SceneEntries() {
  static std::map<Scene, SceneEntry> scenes;
  return scenes;
}
auto& Commands() {
  // std::less<> lets Run look up a string_view without making a string of it.
  static std::map<std::string, std::function<void(const std::string&)>, std::less<>> commands;
  return commands;
}

void Run(std::string_view key, std::string value) {
  auto found = Commands().find(key);
  if (found != Commands().end()) found->second(value);
  else LogWarning("nobody carries out the jump command {}", key);
}

// A name that leads out of the game's own directory is none.
bool IsPlainName(std::string_view name) {
  return !name.empty() && name.find_first_of("/\\:") == std::string_view::npos && name.find("..") == std::string_view::npos;
}

struct Address {
  std::string_view scheme, host, path;
};
// The views point into url, which must outlive them. The host keeps its port, the path begins with
// the character that ended the host, and without "://" all three are empty.
Address ReadAddress(std::string_view url) {
  auto colon = url.find("://");
  if (colon == std::string_view::npos) return {};
  auto rest = url.substr(colon + 3);
  // With no such character find_first_of gives npos, which min turns into the end of the text.
  auto slash = std::min(rest.find_first_of("/?#\\"), rest.size());
  return {url.substr(0, colon), rest.substr(0, slash), rest.substr(slash)};
}

// Whether the page is one of the game server's, below the given path.
bool IsFromServer(std::string_view pageUrl, std::string_view path) {
  // Kept in a local because server's views point into it.
  auto url = Hooks::serverUrl();
  auto page = ReadAddress(pageUrl), server = ReadAddress(url);
  // Two unreadable addresses would have equal, empty hosts, hence the first test.
  if (page.host.empty() || page.scheme != server.scheme || page.host != server.host) return false;
  auto name = page.host.substr(0, page.host.find(':'));
  bool isSafe = page.scheme == "https" || name == "127.0.0.1" || name == "localhost";  // the server of this machine has no certificate
  return isSafe && page.path.starts_with(std::string(server.path).append(path));
}

void PlayEpisode(std::string_view value) {
  ServerCallbackParameter pieces(value);
  auto file = pieces.Dequeue();
  if (!IsPlainName(file)) return;
  auto rest = pieces.Rest();
  // rest is captured by value since the callback may outlive this call. "ep1,Gacha,1234" plays ep1
  // and then loads "Gacha,1234".
  Hooks::playScript(file, [rest] {
    if (!rest.empty()) LoadScene(rest);
  });
}

}

// Registering a scene again replaces its earlier reader.
void RegisterScene(Scene scene, size_t needs, ReadPieces read) { SceneEntries()[scene] = {needs, std::move(read)}; }
void RegisterCommand(std::string_view key, std::function<void(const std::string&)> run) { Commands()[std::string(key)] = std::move(run); }

bool Analyze(std::string_view key, std::string_view value) {
  std::string text(value);
  if (key == "sceneto") return LoadScene(value, {.forceReload = true}), true;
  if (key == "webviewto" || key == "share") return Run(key, text), false;
  if (key == "webto") return Hooks::openBrowser("http:" + text), false;
  if (key == "webtos") return Hooks::openBrowser("https:" + text), false;
  if (key == "coin" || key == "errorlog" || key == "challenge") return Run(key, text), true;
  if (key == "inherit") {
    // Anything but exactly two pieces is dropped without a word, yet the carrier still closes.
    if (StringExtension::Split(value, ",").size() == 2) Run(key, text);
    return true;
  }
  if (key == "movie") {
    if (IsPlainName(value)) Forget(Hooks::playMovie(text));
    return true;
  }
  if (key == "adv") return PlayEpisode(value), true;
  // An unknown key ends here too: nothing runs and the carrier stays open.
  return key == "close";
}

bool AnalyzeFromPage(std::string_view pageUrl, std::string_view key, std::string_view value) {
  if (IsFromServer(pageUrl, key == "inherit" ? "webview/inheriting/" : "")) return Analyze(key, value);
  LogWarning("a page that may not do so sent the jump command {}", key);
  return false;
}

static void Move(Scene scene, SceneParameter parameter, SceneLoadOptions options) {
  // Must come before ReturnTo, which is given the parameter by move.
  Hooks::reportServerMove(scene, parameter);
  SceneManager::Instance().ReturnTo(scene, std::move(parameter), options);
}

void LoadScene(std::string_view value, SceneLoadOptions options) {
  auto& manager = SceneManager::Instance();
  if (manager.IsCurrentScene(Scene::Download) || manager.IsCurrentSubScene(SubScene::TemplateLikeDownload))
    return Forget(Hooks::showMessage(MessageManager::GetMessage(MessageID::DownloadMoveSceneWarning), ""));
  ServerCallbackParameter pieces(value);
  Scene scene;
  // The first piece decides the form: a scene's name means comma pieces, anything else sends the
  // whole value to the JSON branch. Dequeue has removed the name, so Count below covers the
  // parameters alone.
  if (Orrery::Common::Utility::TryParseEnum(pieces.Dequeue(), scene)) {
    auto entry = SceneEntries().find(scene);
    SceneParameter parameter;
    try {
      if (entry != SceneEntries().end() && pieces.Count() >= entry->second.needs) parameter = entry->second.read(pieces);
    } catch (const std::invalid_argument& error) {      // to a song or an episode, say, that is not there
      LogWarning("a jump command leads nowhere: {}", error.what());
      return SayNotOpenYet();
    }
    return Move(scene, std::move(parameter), options);
  }
  auto json = Json::ParseAny(value);
  // A bare number or a list is valid JSON as well, so only a map is read as a container.
  auto container = json && json->IsMap() ? Json::Parse<ServerCallbackContainer>(value) : std::nullopt;
  if (!container || !Orrery::Common::Utility::TryParseEnum(container->SceneName, scene)) return SayNotOpenYet();
  SceneParameter parameter;
  if (!container->LoadParamJson.empty()) {
    auto type = LoadParameterType::Find(container->LoadParamType);
    if (!type) {
      LogWarning("a jump command names the unknown parameter {}", container->LoadParamType);
      return SayNotOpenYet();
    }
    parameter = type->read(container->LoadParamJson);
  }
  Move(scene, std::move(parameter), options);
}

}
