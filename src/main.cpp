// ./play starts this. See `usage` for the options.
#include "engine/Walk.h"
#include "engine/core/Crash.h"
#include "engine/core/Log.h"
#include "engine/files/DirectoryLock.h"
#include "engine/files/Files.h"
#include "engine/net/Network.h"
#include "engine/platform/WindowIcon.h"
#include "live/stage/AutoPlayer.h"
#include "server/LocalNetwork.h"
#include "server/ServerProcess.h"
#include "shop/PracticeTill.h"
#include "startup/Start.h"
#include "storage/Revision.h"
#include "storage/SaveManager.h"
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <malloc.h>
#include <unistd.h>

using namespace Engine;

namespace {

// Goes to standard output for --help, and to standard error when the arguments are not understood.
// Read also takes --from-line and --from-time, which the restart hook in Play adds by itself.
constexpr const char* usage = R"(./play [OPTIONS]     starts the local server and opens the game
  --server ADDRESS     plays on another server, with a player of its own
  --fresh              begins with an empty player
  --data DIR           keeps player and downloads there (saves/, on another server saves-ADDRESS/, headless build/headless/)
  --seed N             fixes chance
  --faults FILE        makes answers of the local server go wrong, as the file says (see server/README.md), and purchases, as one likes
  --size WIDTHxHEIGHT  of the window
  --scene NAME         opens a scene directly, as the player who is stored there or a new one
  --live SONG [LEVEL]  plays a song at once: its number, and 1 (easy) to 5
  --story NAME         plays an episode at once: cider_001
  --coop, --versus     in a room, together with players of the server's or against them
  --headless           without display and sound, at stepped time; needs one of:
  --walk FILE          does the lines of a file (see src/engine/Walk.h), or with - those of the standard input as they come
  --shot FILE.png      writes what is to be seen after --after SECONDS (3)
  --sound FILE.wav     writes what would be heard, and beside it which sound began when
  --date DAY           begins on that day at noon, 2026-12-24, or at "2026-12-24 20:15", in Japan; else on 2026-12-01
)";

// What Read fills in and Play works from. An empty string or a 0 in live or startUtcMilliseconds
// means that the option was not given, and line stays 1 unless a walk has restarted the game. A
// problem is a sentence for the player that main prints in place of the usage.
struct Options {
  std::string server, walk, shot, scene, story, data, sound, faults, problem;
  bool fresh = false, headless = false, help = false;
  LiveSituation situation = LiveSituation::Normal;
  uint64_t seed = 0;
  int width = 1136, height = 640, line = 1, live = 0, difficulty = 2;
  double after = 3;
  int64_t startUtcMilliseconds = 0;
};

// "2026-12-24" or "2026-12-24 20:15", as it is in Japan. 0 for what is no date.
int64_t ReadDate(const std::string& text) {
  using namespace std::chrono;
  int year = 0, month = 0, day = 0, hour = 12, minute = 0, end = 0;
  // Each %n stores how many characters have been read so far, and reading stops at the first
  // mismatch. "2026-12-24" leaves end at 10 and the hour at noon; "2026-12-24 20:15" moves it on
  // to 16. "2026-12-24 20" stops at the missing colon with end still 10, so it differs from the
  // length 13 and is refused below.
  std::sscanf(text.c_str(), "%4d-%2d-%2d%n%*1[ T]%2d:%2d%n", &year, &month, &day, &end, &hour, &minute, &end);
  year_month_day date = std::chrono::year(year) / month / day;
  bool isTime = hour >= 0 && hour < 24 && minute >= 0 && minute < 60;
  if (end != static_cast<int>(text.size()) || !date.ok() || !isTime) return 0;
  // Japan is nine hours ahead of UTC all year, so noon becomes 03:00. An hour before nine turns
  // negative and lands on the day before: 08:00 gives 23:00 UTC.
  return milliseconds(sys_days(date).time_since_epoch() + hours(hour - 9) + minutes(minute)).count();
}

// As it is mostly typed: 192.168.0.7:8600
std::string WholeAddress(std::string server) {
  // FolderFor counts on both additions: it looks for the "://" and takes off the last character as
  // the slash.
  if (!server.contains("://")) server = "http://" + server;
  return server.ends_with('/') ? server : server + "/";
}

// False means that Play must not run: either problem says why, or it is empty and main prints the
// usage. Options without a value are tested first, so the rest can share one check that another
// argument follows.
bool Read(int argc, char** argv, Options& options) {
  for (int i = 1; i < argc; ++i) {
    std::string name = argv[i];
    if (name == "--fresh") options.fresh = true;
    else if (name == "--headless") options.headless = true;
    else if (name == "--coop") options.situation = LiveSituation::CoopLive;
    else if (name == "--versus") options.situation = LiveSituation::Vslive;
    else if (name == "--help") options.help = true;
    else if (i + 1 >= argc) return false;
    else {
      // The next argument is taken whatever it looks like: "--shot --fresh" names the picture
      // "--fresh" and leaves fresh false.
      std::string value = argv[++i];
      if (name == "--server") options.server = WholeAddress(value);
      else if (name == "--walk") options.walk = value;
      else if (name == "--shot") options.shot = value;
      else if (name == "--sound") options.sound = value;
      else if (name == "--scene") options.scene = value;
      else if (name == "--story") options.story = value;
      else if (name == "--faults") options.faults = value;
      else if (name == "--data") options.data = value;
      else if (name == "--live") {
        options.live = std::atoi(value.c_str());
        // The level may be left out, so the next argument is taken only if it begins with a digit:
        // "--live 12 3" plays song 12 at level 3, while "--live 12 --fresh" keeps level 2 and
        // leaves --fresh to the next round. The cast is needed because isdigit is undefined for
        // negative characters.
        if (i + 1 < argc && std::isdigit(static_cast<unsigned char>(argv[i + 1][0]))) options.difficulty = std::atoi(argv[++i]);
        if (options.live <= 0) return false;
      } else if (name == "--seed") options.seed = std::strtoull(value.c_str(), nullptr, 10);
      else if (name == "--after") options.after = std::atof(value.c_str());
      else if (name == "--date") {
        options.startUtcMilliseconds = ReadDate(value);
        // Reading goes on after a bad date, so a later --help is still noticed. Days before 1970
        // come out negative and are refused as well.
        if (options.startUtcMilliseconds <= 0) options.problem = value + " is no date: --date 2026-12-24, or \"2026-12-24 20:15\".";
      } else if (name == "--from-line") options.line = std::atoi(value.c_str());     // a walk that restarted the game
      else if (name == "--from-time") options.startUtcMilliseconds = std::atoll(value.c_str());      // so that its clock goes on
      else if (name == "--size") {
        if (std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height) != 2) return false;
      } else return false;
    }
  }
  // Leaves before the checks below could replace the message about the date with one of their own.
  if (!options.problem.empty()) return false;
  if (options.headless && options.walk.empty() && options.shot.empty())
    options.problem = "--headless needs something to do: --walk FILE or --shot FILE.png.";
  // A restarted walk passes this too, as the hook adds --from-time only when headless.
  if (!options.headless && (options.startUtcMilliseconds || !options.sound.empty()))
    options.problem = "--date and --sound need --headless.";
  return options.problem.empty();
}

// Whoever visits another server finds her own player again at home.
std::string FolderFor(const Options& options) {
  // A folder named with --data wins over everything else, --server included.
  if (!options.data.empty()) return options.data + "/";
  std::string folder = options.live ? "build/live" : options.headless ? "build/headless" : "saves";
  if (options.server.empty()) return folder + "/";
  // Scheme and final slash go, and whatever is not a letter, digit or dot becomes a dash, so that
  // the address makes a single folder name: "host:8600" ends up in saves-host-8600/.
  auto name = options.server.substr(options.server.find("://") + 3);
  name.pop_back();
  std::ranges::replace_if(name, [](unsigned char sign) { return !std::isalnum(sign) && sign != '.'; }, '-');
  return folder + "-" + name + "/";
}

// An idol's face, without the name below it.
void ShowIcon() {
  auto file = Files::Read("build/world/share/mail_icon_001.png");
  auto picture = file ? DecodePicture(*file) : std::nullopt;
  // The icon is dispensable: without a readable picture the game simply goes on.
  if (!picture) return;
  // In whole numbers, a picture of 100 by 100 gives a square of 70 at x 15 and y 26, which leaves
  // 4 beyond its far edge in height.
  int side = picture->width * 7 / 10;
  SetWindowIcon(Crop(*picture, (picture->width - side) / 2, picture->height - side - picture->height / 25, side, side));
}

// Locals are destroyed in reverse order, also when something throws: the program goes first, then
// the server it talks to, and last the lock on the folder. Keep the declarations in this order.
int Play(const Options& options, char** argv) {
  auto data = FolderFor(options);
  try {
    Files::MakeDirectory(data);
    // The folder itself may be writable while one inside it is not, for instance after a start as
    // another user. Those that do not exist yet are passed over.
    for (auto& folder : {data, data + "device", data + "server"})
      if (Files::IsDirectory(folder) && access(folder.c_str(), W_OK) != 0) throw FileError("cannot write", folder, errno);
  } catch (const FileError& error) {
    throw std::runtime_error(std::string("The player cannot be kept here: ") + error.what() + ". --data DIR keeps her in another folder.");
  }
  // Must be held before --fresh deletes anything, or a second start would wipe the player of a
  // game that is still open.
  DirectoryLock alone(data);
  if (alone.IsTaken())
    throw std::runtime_error("The game is already open with the player in " + data + "; --data DIR plays with another one.");
  // A restart hands on all the arguments, --fresh among them. Without the look at line, the walk
  // would lose the player it wants to continue with.
  if (options.fresh && options.line == 1)
    for (auto& entry : std::filesystem::directory_iterator(data)) std::filesystem::remove_all(entry.path());

  // Stepped, the server answers inside this process: one frame after each request, the same every time.
  std::optional<Server::GameServer> inside;
  // At most one of the two servers is filled; with --server both stay empty.
  std::optional<Server::ServerProcess> beside;
  auto url = options.server;
  Program program({.title = "ポモロ",
    .width = options.width,
    .height = options.height,
    .headless = options.headless,
    .soundFile = options.sound,
    .seed = options.seed,
    .startUtcMilliseconds = options.startUtcMilliseconds,
    .layouts = {"src"}});
  if (!options.headless) ShowIcon();
  if (url.empty() && options.headless) {
    // The server reads the game's own clock, in seconds, so --date and stepped time hold for both
    // sides. The run number comes from the real clock instead and so differs between starts.
    inside.emplace(Server::Options{.players = data + "server/",
      .content = "build/world/",
      .now = [] { return Time::UtcMilliseconds() / 1000; },
      .run = std::chrono::system_clock::now().time_since_epoch().count()});
    inside->faults.Watch(options.faults);
    Network::Use(std::make_shared<Server::LocalNetwork>(*inside));
    url = "http://localhost/";
  } else if (url.empty()) {
    // The server's program is looked for beside this one: "./play" gives "./pomoro-server".
    // Without a slash rfind returns npos, adding 1 wraps to 0, and the bare name remains.
    auto self = std::string(argv[0]);
    beside.emplace(self.substr(0, self.rfind('/') + 1) + "pomoro-server", data + "server/", options.faults);
    url = beside->Url();
  }

  PracticeStore::Sheet::offersFailures = !options.faults.empty();
  // There is no download before these.
  auto tables = data + "device/masterData";
  // Has to be asked before PutOnDevice fills the folder. The order within the line counts too, as
  // is_empty throws for a folder that does not exist.
  bool isFirst = !Files::IsDirectory(tables) || std::filesystem::is_empty(tables);
  Server::Content content("build/world/");
  // A song started with --live gets the content every time, a scene or an episode only when the
  // device has no tables yet. An ordinary start gets nothing here.
  bool isHandedOver = options.live || (isFirst && !(options.scene.empty() && options.story.empty()));
  if (isHandedOver) content.PutOnDevice(data + "device");
  Startup::Begin({.server = url,
    .data = data,
    .scene = options.scene,
    .story = options.story,
    .live = options.live,
    .difficulty = options.difficulty,
    .situation = options.situation});
  if (isHandedOver) {
    // The stored revisions must name the content that was just put on the device, and a digest
    // kept from earlier tables would no longer describe them.
    auto& revision = OvoSystem::Resource::Revision::Instance();
    revision.SetResource(static_cast<int32_t>(content.Plan().revision));
    revision.SetMaster(static_cast<int32_t>(content.Plan().masterRevision));
    SaveManager::DeleteKey(SaveKey::masterDigest);
  }
  if (!options.walk.empty()) {
    // The hooks refer to locals of this function, which is sound because Walk is called and ends
    // within it.
    WalkHooks hooks;
    hooks.inputIsFree = Startup::IsInputFree;
    hooks.perform = [&](double accuracy, double seconds) {
      Live::Perform(program.GetWindow().Fingers(), static_cast<float>(accuracy), seconds);
    };
    hooks.restart = [&](int line) {
      // As a phone does it: the game hears that it is paused, then the process is gone.
      App::SetPaused(true);
      // execv replaces the process without running destructors, so the server has to be ended by
      // hand. Otherwise it would live on beside the one that the new start brings up for the same
      // folder.
      beside.reset();
      std::vector<std::string> words;
      // Leaves out what an earlier restart added, each with its value, so that the list does not
      // grow and the new line and time are the ones that count.
      for (char** word = argv; *word; ++word)
        if (std::string(*word) == "--from-line" || std::string(*word) == "--from-time") ++word;
        else words.push_back(*word);
      words.insert(words.end(), {"--from-line", std::to_string(line)});
      if (options.headless) words.insert(words.end(), {"--from-time", std::to_string(Time::UtcMilliseconds())});
      std::vector<char*> pointers;
      // The pointers lead into the strings of words, which must not change from here on.
      for (auto& word : words) pointers.push_back(word.data());
      pointers.push_back(nullptr);
      // Output still in the buffers would vanish with the old process image.
      std::fflush(nullptr);
      // Finds the running program whatever the current folder is, while the first word stays as
      // typed, since the server's path is derived from it. execv returns only if it has failed.
      execv("/proc/self/exe", pointers.data());
      throw std::runtime_error("the game could not be started again");
    };
    // A walk comes before a shot: with both given, --shot is not looked at.
    return Walk(program, options.walk, hooks, options.line);
  }
  if (!options.shot.empty()) {
    App::Play(options.after);
    program.Shot(options.shot);
    return 0;
  }
  return App::Run();
}

// Whoever started the game without a terminal would see nothing at all.
void Tell(const Options& options, const std::string& problem) {
  std::fprintf(stderr, "%s\n", problem.c_str());
  if (!options.headless && !isatty(STDERR_FILENO)) Window::ShowProblem("Pomoro", problem);
}

}

int main(int argc, char** argv) {
  // 128 << 10 is 131072 bytes. glibc begins with that threshold but raises it as large blocks are
  // freed; setting it by hand turns the raising off.
  mallopt(M_MMAP_THRESHOLD, 128 << 10);          // what is large goes back to the machine as soon as it is freed
  TellCrashes();
  Options options;
  bool isUnderstood = Read(argc, argv, options);
  // Asked before isUnderstood, so --help works beside faulty arguments. The comparison makes the
  // exit code 0 when the text was written and 1 when not.
  if (options.help) return std::fputs(usage, stdout) < 0;
  if (!isUnderstood) {
    std::fputs(options.problem.empty() ? usage : (options.problem + "\n").c_str(), stderr);
    return 2;
  }
  try {
    return Play(options, argv);
  } catch (const NoDisplay& error) {
    // Handled apart from other errors in order to add the ways to run without a display.
    Tell(options,
      error.what() + std::string(" ./play --headless --shot FILE.png runs without one and takes a picture; --walk FILE plays by itself."));
    return 1;
  } catch (const std::exception& error) {
    Tell(options, error.what());
    return 1;
  }
}
