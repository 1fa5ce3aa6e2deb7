/*
 * Plays a walk through the program, one command a line, from a file or from standard input. For a
 * file, Walk first unfolds the repeated blocks into a flat list; a Walker then does line after
 * line by moving fingers and keys of the window and letting frames pass. Names are looked up anew
 * for each command through Walks, among objects that IsSeen accepts. What goes wrong is thrown
 * with a description of the screen: a file's walk ends there with 1, while standard input gets an
 * answer and goes on.
 */
#include "Walk.h"
#include "Sight.h"
#include "core/Log.h"
#include "files/Files.h"
#include "scene/graphics/Graphic.h"
#include "scene/text/Text.h"
#include "scene/ui/Pointer.h"
#include "sound/SoundDevice.h"
#include "text/Utf8.h"
#include <charconv>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <iostream>
#include <mutex>
#include <optional>
#include <set>
#include <sstream>

namespace Engine {

namespace {

constexpr double frame = 1 / 30.0;

// Whether the corners' box, as `place` has them, reaches into the rectangle.
template<class Place> bool Reaches(const Vec3 (&corners)[4], const Rect& rect, Place place) {
  Vec2 low = place(corners[0]), high = low;
  for (auto& corner : corners) {
    Vec2 at = place(corner);
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  // Boxes that only touch at an edge don't count, so a list entry scrolled exactly out of its
  // window is not seen.
  return low.x < rect.Right() && high.x > rect.x && low.y < rect.Top() && high.y > rect.y;
}

// A faded group or a list's window anywhere above can hide the object, so all parents are asked.
// What is drawn in front is not looked at; TouchablePoint finds that out by hit tests.
bool IsSeen(const Object& object) {
  if (!object.IsActive()) return false;
  Vec3 corners[4];
  object.WorldCorners(corners);
  for (auto at = &object; at; at = at->Parent()) {
    if (auto group = at->Get<CanvasGroup>(); group && group->IsEnabled() && group->Alpha() <= 0.01f) return false;
    auto window = at->Get<RectMask>();           // of a list: what is scrolled away is not seen
    if (window && window->IsActive() &&
      !Reaches(corners, window->Visible(), [at](const Vec3& corner) { return Vec2(at->ToLocal(Vec2(corner))); }))
      return false;
  }
  auto size = ObjectWorld::ScreenSize();
  // The world's origin is in the middle of the screen: 1136 units of width go from -568 to 568.
  return Reaches(corners, {-size.x / 2, -size.y / 2, size.x, size.y}, [](const Vec3& corner) { return Vec2(corner); });
}

void Collect(Object* object, std::string_view name, std::vector<Object*>& found) {
  if (!object->IsActive()) return;
  // A name in quotes is compared with the whole text, any other with the object's name. The search
  // goes on below a match, so found is in the order of the tree, parents first.
  if (name.starts_with('"')) {
    auto text = object->Get<Text>();
    if (text && text->GetText() == name.substr(1, name.size() - 2)) found.push_back(object);
  } else if (object->name == name) found.push_back(object);
  for (auto child : object->Children()) Collect(child, name, found);
}

// "Menu/List/OK": objects named OK below one named List below one named Menu, however deep.
std::vector<Object*> FindAll(std::string_view path) {
  auto slash = path.rfind('/');
  auto name = path.substr(slash == path.npos ? 0 : slash + 1);
  std::vector<Object*> found, outer;
  // The part before the last slash is solved first: for Menu/List/OK that is Menu/List, which in
  // turn asks for Menu. As each round drops what is not seen, the outer objects must be seen too.
  if (slash != path.npos) outer = FindAll(path.substr(0, slash));
  else outer = ObjectWorld::Roots();
  for (auto object : outer) {
    if (slash == path.npos) Collect(object, name, found);
    else
      for (auto child : object->Children()) Collect(child, name, found);
  }
  std::erase_if(found, [](auto object) { return !IsSeen(*object); });
  return found;
}

void CollectTexts(const Object& object, std::vector<std::string>& texts) {
  if (!object.IsActive()) return;
  if (auto text = object.Get<Text>(); text && !text->GetText().empty() && text->GetColor().a > 0 && IsSeen(object))
    texts.push_back(text->GetText());
  for (auto child : object.Children()) CollectTexts(*child, texts);
}

// By their names, with how many there are of each.
void CountTouchable(const Object& object, std::vector<std::pair<std::string, int>>& names) {
  if (!object.IsActive()) return;
  if (object.Get<IPointerClick>() && IsSeen(object)) {
    auto known = std::ranges::find(names, object.name, [](auto& entry) { return entry.first; });
    if (known == names.end()) names.emplace_back(object.name, 1);
    else ++known->second;
  }
  for (auto child : object.Children()) CountTouchable(*child, names);
}

std::string Situation() {
  std::string scenes, texts, toTap, heard;
  std::vector<std::pair<std::string, int>> names;
  for (auto root : ObjectWorld::Roots()) CountTouchable(*root, names);
  // Several of a name are shown as OK#1-3, and Look takes such a number after the #.
  for (auto& [name, count] : names) toTap += count > 1 ? fmt::format(" {}#1-{}", name, count) : " " + name;
  for (int i = 0; i < Scenes::Count(); ++i) scenes += fmt::format(" {}", Scenes::NameOf(Scenes::At(i)));
  for (auto& name : SoundDevice::Current().Heard()) heard += " " + name;
  for (auto& text : Walks::Texts()) texts += "\n    " + text;
  constexpr int zoneOfJapan = 9 * 3600;
  // The nine hours are added by hand and gmtime_r adds none, so the machine's own time zone plays
  // no part: 20:00 UTC gives 05:00 of the next day.
  time_t now = Time::UtcMilliseconds() / 1000 + zoneOfJapan;
  tm date{};
  char clock[32];
  std::strftime(clock, sizeof clock, "%Y-%m-%d %H:%M", gmtime_r(&now, &date));
  return fmt::format("\n  in Japan: {}\n  scenes:{}\n  to tap:{}\n  heard:{}\n  texts:{}", clock, scenes, toTap, heard, texts);
}

[[noreturn]] void Fail(const std::string& problem) { throw std::runtime_error(problem + Situation()); }

// Somewhere on the object where a touch would reach it.
// A tap that nobody would hear reaches nothing.
Vec2 TouchablePoint(Object& object, bool isTap = false) {
  auto bounds = object.Bounds();
  Object* instead = nullptr;
  // The middle is tried first, then the other places of that row before the next row: 200 wide
  // gives 100, 60, 140, 20 and 180 from the left.
  constexpr float parts[] = {0.5f, 0.3f, 0.7f, 0.1f, 0.9f};
  for (float y : parts)
    for (float x : parts) {
      auto pixel = Pointer::ToPixel(object.ToWorld({bounds.x + bounds.width * x, bounds.y + bounds.height * y, 0}), &object);
      auto hit = Pointer::HitTest(pixel);
      bool isInside = hit && hit->IsBelow(object);
      // A hit below the object counts at once. When the object lies below the hit, a tap also
      // needs a click or release handler found from the hit upwards.
      if (isInside || (hit && object.IsBelow(*hit) && (!isTap || hit->GetAbove<IPointerClick>() || hit->GetAbove<IPointerUp>())))
        return pixel;
      if (!instead) instead = hit;
    }
  Fail(fmt::format("{} can't be touched: {}", object.Path(), instead ? instead->Path() + " is above it" : "a touch falls through"));
}

class Walker {
public:
  Walker(Program& program, const WalkHooks& hooks) : program(program), hooks(hooks) {}

  // Carries out one line and throws when it fails. Optional words that are missing leave their
  // defaults. The number only serves restart.
  void Do(const std::string& line, int number) {
    std::istringstream words(line);
    std::string command;
    words >> command;
    if (command == "wait") {
      std::string name;
      double limit = 30;
      words >> name >> limit;
      // With a window the server is a process of its own: what it sends takes real time, however fast the game is played.
      auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(program.GetWindow().Headless() ? 0 : limit);
      // Headless, end is already over after the first round, so limit binds PlayUntil alone; with
      // a window the rounds repeat until limit seconds of real time are over too.
      while (!App::PlayUntil([&] { return IsFree() && IsShown(name); }, limit, frame))
        if (std::chrono::steady_clock::now() >= end) Fail(fmt::format("{} did not come", name));
      App::Frame(frame);
    } else if (command == "tap") {
      if (!firstTap) firstTap = Time::Seconds();
      if (std::exchange(isPerforming, false)) {  // it may have ended within a held note, and one finger at a time can tap
        program.GetWindow().Fingers().CancelAll();
        App::Frame(frame);
      }
      std::string name;
      float x, y;
      words >> name;
      // A digit first and a second number mean pixels, counted from the top: 100 40 in a window
      // 640 high touches y = 600. Without the second number it is still a name.
      if (std::isdigit(name[0]) && words >> y) {
        std::from_chars(name.data(), name.data() + name.size(), x);
        TapAt({x, program.GetWindow().Height() - y});
      } else Walks::Tap(program, name);
    } else if (command == "drag") {
      std::string name;
      float x = 0, y = 0;
      double seconds = 0.3;
      words >> name >> x >> y >> seconds;
      Drag(name, {x, y}, seconds);
    } else if (command == "type") {
      // Cut from the line itself, as reading words would lose double spaces. The min gives an
      // empty text for a bare command, where substr would throw.
      auto text = line.substr(std::min(line.size(), line.find("type") + 5));
      program.GetWindow().Type(text);
      App::Frame(frame);
    } else if (command == "back") {
      program.GetWindow().Press(Key::Escape);
      App::Frame(frame);
      App::Frame(frame);
    } else if (command == "play") {
      double seconds = 1;
      words >> seconds;
      App::Play(seconds, frame);
    } else if (command == "skip") {
      int32_t seconds = 0;
      if (!App::IsStepped()) Fail("only a run without display has a clock of its own");
      if (!(words >> seconds) || seconds <= 0) Fail("by how many seconds?");
      // The clock jumps with a step of 0: 3600 adds 3600000 milliseconds. The 64-bit factor keeps
      // large numbers from overflowing int32_t.
      Time::Advance(0, Time::UtcMilliseconds() + seconds * int64_t{1000});
      App::Frame(frame);
    } else if (command == "read") {
      ReadAll();
    } else if (command == "within") {
      double limit = 0, passed = firstTap ? Time::Seconds() - *firstTap : 0;
      words >> limit;
      std::printf("%.1f seconds after the first tap\n", passed);
      if (passed > limit) Fail(fmt::format("the first tap is {:.1f} seconds ago", passed));
    } else if (command == "perform") {
      double accuracy = 1, seconds = 0;
      words >> accuracy >> seconds;
      if (!hooks.perform) Fail("nothing here can be performed");
      isPerforming = true;
      hooks.perform(accuracy, seconds > 0 ? seconds : std::numeric_limits<double>::infinity());
    } else if (command == "may") {
      try {
        // The rest of the line is a command of its own. Its runtime_error is dropped, but what it
        // did before failing stays done.
        Do(line.substr(std::min(line.size(), line.find("may") + 4)), number);
      } catch (const std::runtime_error&) {}
    } else if (command == "shot") {
      std::string file;
      words >> file;
      program.Shot(file);
    } else if (command == "texts") {
      for (auto& text : Walks::Texts()) std::printf("%s\n", text.c_str());
      std::fflush(stdout);
    } else if (command == "look") {
      std::printf("%s\n", Situation().c_str() + 1);
      std::fflush(stdout);
    } else if (command == "covered") {
      for (auto& what : FindCovered()) std::printf("%s\n", what.c_str());
      std::fflush(stdout);
    } else if (command == "expect") {
      auto text = line.substr(std::min(line.size(), line.find("expect") + 7));
      // With a quote at its end it must be an object's whole text, and may have a path before it;
      // otherwise any text that contains it will do.
      if (text.ends_with('"') ? FindAll(text).empty() : !Walks::Shows(text)) Fail(fmt::format("{} is not on the screen", text));
    } else if (command == "hear") {
      std::string name;
      words >> name;
      if (!std::ranges::any_of(SoundDevice::Current().Heard(), [&](auto& sound) { return sound.starts_with(name); }))
        Fail(fmt::format("{} is not heard", name));
    } else if (command == "restart") {
      if (!hooks.restart) Fail("this program can't be restarted");
      // Hands on the number of the line after this one. For a file it fits the first that Walk
      // takes, as both count unfolded lines from 1.
      hooks.restart(number + 1);
    } else if (command == "each" || command == "end") Fail("several lines at once need a file");
    else Fail(fmt::format("there is no command {}", command));
  }

  void TapAt(Vec2 pixel) {
    auto& fingers = program.GetWindow().Fingers();
    fingers.Down(1, pixel);
    App::Frame(frame);
    App::Frame(frame);
    fingers.Up(1, pixel);
    App::Frame(frame);
    App::Frame(frame);
  }

private:
  // At an easy pace, and each text once. Nobody reads a whole screen before she taps.
  void ReadAll() {
    constexpr double toFindTheButton = 1, lettersASecond = 8, patience = 6, step = 0.2;
    // Starts with 1 second; 16 new characters add 2. Texts that come up during the loop lengthen
    // it too, up to about 6 seconds in all.
    double needed = toFindTheButton;
    for (double passed = 0; passed < std::min(needed, patience); passed += step) {
      for (auto& text : Walks::Texts())
        if (wasRead.insert(text).second) needed += static_cast<double>(CountCharacters(text)) / lettersASecond;
      App::Play(step, frame);
    }
  }
  bool IsFree() const { return !hooks.inputIsFree || hooks.inputIsFree(); }
  // A scene's name means the scene, though a button that leads there may have it too.
  static bool IsShown(const std::string& name) {
    if (!Scenes::Exists(name)) return Walks::Has(name);
    auto scene = Scenes::Find(name);             // 0 when it is not loaded: what belongs to no scene would be found
    auto root = scene ? Scenes::RootOf(scene) : nullptr;
    return root && IsSeen(*root);
  }
  void Drag(const std::string& name, Vec2 way, double seconds) {
    auto& object = Walks::Find(name);
    auto start = TouchablePoint(object);
    // A difference of two points, so only the scale is left: with 0.5 pixels to a unit, a way of
    // 200 units moves the finger 100 pixels.
    auto unit = Pointer::ToPixel({1, 1}, &object) - Pointer::ToPixel({0, 0}, &object);
    auto& fingers = program.GetWindow().Fingers();
    fingers.Down(1, start);
    App::Frame(frame);
    // Rounded to whole frames and at least one: 0.3 seconds are 9 moves.
    int steps = std::max(1, static_cast<int>(seconds / frame + 0.5));
    for (int i = 1; i <= steps; ++i) {
      fingers.Move(1, start + way * unit * (static_cast<float>(i) / steps));
      App::Frame(frame);
    }
    fingers.Up(1, start + way * unit);
    App::Frame(frame);
  }

  Program& program;
  const WalkHooks& hooks;
  std::optional<double> firstTap;
  bool isPerforming = false;
  // Kept over the whole walk, so a text takes reading time once even if it comes back later.
  std::set<std::string> wasRead;
};

}

namespace Walks {

static Object* Look(std::string_view name) {
  // OK#2 is the second OK that FindAll gives; without a number it is the first. 0 or a number
  // beyond the last gives null, but letters after the # throw.
  size_t number = 1;
  auto path = name;
  if (auto mark = name.rfind('#'); mark != name.npos) {
    auto end = name.data() + name.size();
    if (std::from_chars(name.data() + mark + 1, end, number).ptr != end) Fail(fmt::format("{}: a number stands at the end", name));
    path = name.substr(0, mark);
  }
  auto found = FindAll(path);
  return number == 0 || number > found.size() ? nullptr : found[number - 1];
}

Object& Find(std::string_view name) {
  if (auto found = Look(name)) return *found;
  if (Shows(name)) Fail(fmt::format("{} is no object; it is tapped by its text as \"{}\"", name, name));
  Fail(fmt::format("{} is not on the screen", name));
}
bool Has(std::string_view name) { return Look(name); }

// The empty hooks last to the end of this statement, which is long enough though Walker keeps only
// a reference to them.
void Tap(Program& program, std::string_view name) { Walker(program, {}).TapAt(TouchablePoint(Find(name), true)); }

std::vector<std::string> Texts() {
  std::vector<std::string> texts;
  for (auto root : ObjectWorld::Roots()) CollectTexts(*root, texts);
  return texts;
}

bool Shows(std::string_view text) {
  for (auto& shown : Texts())
    if (shown.find(text) != shown.npos) return true;
  return false;
}

}

namespace {

struct Line {
  size_t number;                             // in the file
  std::string text;
};

// What the game has warned of, from whichever thread.
class Warnings {
public:
  explicit Warnings(Program& program) : isStepped(program.GetWindow().Headless()) {}
  // With a window downloads take real time, however fast the game is played: what comes too late is missing for a while.
  void Check() {
    if (!isStepped) return;
    std::unique_lock lock(mutex);
    // Taken out under the lock, so each warning is told once. The lock is given back before
    // Situation, because a line logged on the way would wait in the listener for the same mutex.
    auto told = std::exchange(all, {});
    lock.unlock();
    // Of long outputs the end is read.
    if (!told.empty()) throw std::runtime_error("the game has warned" + Situation() + "\n  warnings:" + told);
  }

private:
  bool isStepped;
  std::mutex mutex;
  std::string all;
  // Declared last: it starts when mutex and all exist and ends before they do.
  LogListener listener{[this](auto& entry) {
    std::lock_guard lock(mutex);
    if (entry.level != LogLevel::Info) all += "\n    " + entry.message;
  }};
};

// Without what surrounds it; none of a comment.
std::string Bare(const std::string& line) {
  auto begin = line.find_first_not_of(" \t\r");
  return begin == line.npos || line[begin] == '#' ? std::string() : line.substr(begin, line.find_last_not_of(" \t\r") + 1 - begin);
}

// What a word stands for in the lines of an `each`.
using Meanings = std::vector<std::pair<std::string, std::string>>;

// The lines from `at` to the next `end` as they are done one after the other, those of an `each` once for each of its words.
// Gives that `end`, or the end of the file.
size_t Unfold(const std::vector<std::string>& lines, size_t at, const Meanings& meanings, std::vector<Line>& done) {
  // The lines "each N 1 2", "tap ItemN", "end" become "tap Item1", "tap Item2". A block within a
  // block is unfolded by recursion, with the meanings of both.
  for (; at < lines.size() && lines[at] != "end"; ++at) {
    auto text = lines[at];
    // Replaces the name anywhere, also within longer words. It goes on behind the inserted
    // meaning, so a meaning that contains the name can't loop forever.
    for (auto& [name, meaning] : meanings)
      for (size_t from = 0; (from = text.find(name, from)) != text.npos; from += meaning.size()) text.replace(from, name.size(), meaning);
    if (!text.starts_with("each ")) {
      if (!text.empty()) done.push_back({at + 1, text});
      continue;
    }
    std::istringstream words(text.substr(5));
    std::string name, word;
    words >> name;
    auto first = at + 1;
    // Each word does the same lines again from first; at is left on their end, which the loop
    // above steps over.
    while (words >> word) {
      auto inner = meanings;
      inner.emplace_back(name, word);
      at = Unfold(lines, first, inner, done);
    }
  }
  return at;
}

int WalkWithStandardInput(Walker& walker, int number) {
  std::setvbuf(stdin, nullptr, _IONBF, 0);         // the lines after a `restart` are for the process that comes then
  auto answer = [](const char* how) {
    std::printf("--- %s\n", how);
    std::fflush(stdout);
  };
  // An answer goes out before the first line and after each one, blank ones too, and is flushed,
  // so the sender can wait for it.
  answer("ok");
  for (std::string line; std::getline(std::cin, line); ++number) {
    try {
      if (line = Bare(line); !line.empty()) walker.Do(line, number);
      answer("ok");
    } catch (const std::exception& error) {
      std::printf("%s\n", error.what());
      answer("failed");
    }
  }
  return 0;
}

}

int Walk(Program& program, const std::string& file, const WalkHooks& hooks, int first) {
  Walker walker(program, hooks);
  if (file == "-") return WalkWithStandardInput(walker, first);
  Warnings warnings(program);
  auto bytes = Files::Read(file);
  if (!bytes) {
    std::fprintf(stderr, "there is no file %s\n", file.c_str());
    return 1;
  }
  std::istringstream text(std::string(bytes->begin(), bytes->end()));
  std::vector<std::string> lines;
  for (std::string line; std::getline(text, line);) lines.push_back(Bare(line));
  std::vector<Line> all;
  // Unfold stops before the last line is done only at an end that belongs to no each.
  if (auto end = Unfold(lines, 0, {}, all); end < lines.size()) {
    std::fprintf(stderr, "%s:%zu: there is nothing to end\n", file.c_str(), end + 1);
    return 1;
  }
  // first counts from 1 in the unfolded list, not in the file, and so does the number given to Do;
  // messages use the line of the file.
  for (auto next = static_cast<size_t>(first - 1); next < all.size(); ++next) {
    try {
      walker.Do(all[next].text, static_cast<int>(next + 1));
      // Asked after each line, so a warning is laid to the line that was being done.
      warnings.Check();
    } catch (const std::exception& error) {
      std::fprintf(stderr, "%s:%zu: %s\n  %s\n", file.c_str(), all[next].number, all[next].text.c_str(), error.what());
      return 1;
    }
  }
  return 0;
}

}
