/*
 * Runs a separate browser program and steers it through a socket pair with lines of text. Commands
 * such as "load" and "place" go out, and "error", "loaded" and "message" come back and become page
 * events. A callback on every frame takes at most one such line, then moves the browser's window
 * if the area has moved on the desktop. Create gives null if the program, the desktop position or
 * the start of the process is lacking.
 */
#include "BrowserView.h"
#include "PageText.h"
#include "engine/Program.h"
#include "foundation/Basics.h"
#include <csignal>
#include <filesystem>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

extern char** environ;

namespace {

class View : public PageView {
public:
  View(const std::string& program, Object& area, PageEvents events) : area(&area), events(std::move(events)) {
    int ends[2];
    // On failure process stays 0 and link -1, which IsRunning reports and the destructor passes
    // over.
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) return;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // The child has one end of the pair as both standard input and output. The copies made by dup2
    // lack the close-on-exec flag, so they outlive the exec while the originals close.
    for (int stream : {0, 1}) posix_spawn_file_actions_adddup2(&actions, ends[1], stream);
    const char* words[] = {program.c_str(), nullptr};
    if (posix_spawn(&process, program.c_str(), &actions, nullptr, const_cast<char**>(words), environ) != 0) process = 0;
    posix_spawn_file_actions_destroy(&actions);
    // The child has its own copies. If this one stayed open, the link would not notice that the
    // browser has ended.
    close(ends[1]);
    link = ends[0];
    frames = EveryFrame().Subscribe([this](auto&) {
      Listen();
      Follow();
    });
  }
  ~View() override {
    // The frame callback uses link and this, so it has to end before either goes.
    frames.reset();
    if (link >= 0) close(link);
    if (process > 0) {
      kill(process, SIGTERM);
      // Waits for the end of the child, which would otherwise remain as a zombie.
      waitpid(process, nullptr, 0);
    }
  }
  bool IsRunning() const { return process > 0; }

  void Load(const std::string& url) override { Say("load " + url); }
  void LoadText(const std::string& html) override {
    Say("text <meta charset=utf-8><body style='font-family:sans-serif;margin:3em'>" + html);
  }
  void SetVisible(bool visible) override {
    // The place goes out before "show", so that the browser knows it when its window appears.
    Follow();
    Say(visible ? "show" : "hide");
  }
  bool CanGoBack() const override { return canGoBack; }
  void GoBack() override { Say("back"); }

private:
  // Lines and nothing else: an address cannot bring a command of its own.
  void Say(std::string line) {
    std::ranges::replace(line, '\n', ' ');
    line += '\n';
    if (process > 0 && send(link, line.data(), line.size(), MSG_NOSIGNAL) < 0) LogWarning("the browser does not listen");
  }

  // One line a frame: whoever hears it may close this view.
  void Listen() {
    char piece[4096];
    // MSG_DONTWAIT ends the loop when nothing more has come, so the frame doesn't wait. An
    // unfinished line stays in heard until its newline arrives.
    for (ssize_t size; (size = recv(link, piece, sizeof piece, MSG_DONTWAIT)) > 0;) heard.append(piece, size);
    auto end = heard.find('\n');
    if (end == heard.npos) return;
    auto line = heard.substr(0, end);
    heard.erase(0, end + 1);
    // Takes the first word off the text: "loaded 1 address" gives "loaded", then "1", and leaves
    // the address. Without a blank the whole text is the word and nothing remains.
    auto cut = [](std::string& text) {
      auto blank = std::min(text.find(' '), text.size());
      auto first = text.substr(0, blank);
      text.erase(0, blank + 1);
      return first;
    };
    auto word = cut(line);
    if (word == "error") {
      auto url = cut(line);
      events.onError(url, line);
    } else if (word == "loaded") {
      canGoBack = cut(line) == "1";
      events.onLoaded(line);
    } else if (word == "message") {
      auto page = cut(line);
      events.onMessage(page, ReadMessage(line));
    }
  }

  void Follow() {
    auto program = Program::Current();
    auto corner = program ? program->GetWindow().PlaceOnDesktop() : std::nullopt;
    if (!corner || !area) return;
    Vec3 corners[4];
    area->WorldCorners(corners);
    auto picture = program->GetWindow().Picture();
    auto screen = ObjectWorld::ScreenSize();
    // The world's origin is the middle of the screen. With a screen 1000 wide and a picture 500
    // wide, -250 becomes (-0.25 + 0.5) * 500 = 125 from the picture's left edge. The y axis is
    // turned round, since the desktop counts downwards.
    auto x = [&](float at) { return corner->x + picture.x + static_cast<int>((at / screen.x + 0.5f) * static_cast<float>(picture.width)); };
    auto y = [&](
               float at) { return corner->y + picture.y + static_cast<int>((0.5f - at / screen.y) * static_cast<float>(picture.height)); };
    auto place = fmt::format(
      "place {} {} {} {}", x(corners[1].x), y(corners[1].y), x(corners[3].x) - x(corners[1].x), y(corners[3].y) - y(corners[1].y));
    if (std::exchange(placed, place) != place) Say(place);
  }

  Ref<Object> area;
  PageEvents events;
  pid_t process = 0;
  int link = -1;
  std::string heard, placed;
  bool canGoBack = false;
  std::optional<Subscription> frames;
};

}

std::unique_ptr<PageView> BrowserView::Create(Object& area, PageEvents events) {
  auto game = Program::Current();
  std::error_code missing;
  auto program = std::filesystem::read_symlink("/proc/self/exe", missing).parent_path() / "pomoro-browser";
  if (!game || !game->GetWindow().PlaceOnDesktop() || !std::filesystem::exists(program, missing)) return nullptr;
  auto view = std::make_unique<View>(program.string(), area, std::move(events));
  return view->IsRunning() ? std::move(view) : nullptr;
}
