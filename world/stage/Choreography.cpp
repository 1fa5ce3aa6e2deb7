// Writes the stage timeline of a song: who does which steps, who goes where, and how it is lit, from the parts of the song.
#include "Formations.h"
#include "Motions.h"

#include "engine/json/Json.h"

#include <algorithm>
#include <functional>

namespace World::Stage {

using Engine::Json;

namespace Choreography {

constexpr int motion = 0, chorusStarts = 98, chorusEnds = 99, firstFormation = 100, firstLight = 200;
constexpr double bar = 4, way = 2;             // beats; so long they walk to their next places

// The order in which the stage knows them.
enum class Light { Calm, Verse, Build, Chorus, Break };

struct Part {
  std::string_view name;                       // what its sections begin with
  Light light;
  std::vector<const char*> steps, leading;     // of the unit, of her who leads
};
// The first fitting one counts. Raised arms and quiet ones take turns, so that neighbours never look alike.
const std::vector<Part> parts{{"lead", Light::Calm, {"idle", "sway"}, {"idle"}},
  {"intro", Light::Build, {"groove", "clap", "point", "step"}, {"call", "shine"}},
  {"chorus", Light::Chorus, {"wave", "heart", "cross", "clap", "reach", "sway", "jump", "march"}, {"shine", "call", "wave", "mic"}},
  {"drop", Light::Break, {"jump", "clap", "spin", "march"}, {"shine", "spin", "jump"}},
  {"pre", Light::Build, {"reach", "march", "groove", "clap"}, {"mic", "call"}},
  {"build", Light::Build, {"reach", "march", "cross", "clap"}, {"mic", "call"}},
  {"solo", Light::Break, {"groove", "clap", "kick", "sway"}, {"spin", "shine", "kick"}},
  {"break", Light::Calm, {"heart", "sway", "step"}, {"mic"}}, {"quiet", Light::Calm, {"sway", "heart", "step"}, {"mic", "heart"}},
  {"inter", Light::Build, {"spin", "step", "point", "groove"}, {"call", "spin"}},
  {"chant", Light::Break, {"reach", "clap", "cross", "march"}, {"call", "point"}},
  {"smile", Light::Chorus, {"wave", "heart", "groove", "spin"}, {"shine", "heart"}},
  {"bridge", Light::Build, {"cross", "heart", "point", "sway"}, {"mic", "shine"}},
  {"outro", Light::Chorus, {"wave", "sway", "point", "clap"}, {"call", "shine"}},
  {"", Light::Verse, {"groove", "step", "point", "sway", "wave", "march"}, {"mic", "call", "mic", "heart"}}};
// Slow songs are danced with the arms.
const std::vector<const char*> gentle{"wave", "sway", "reach", "heart", "sing"}, gentleLeading{"mic", "heart", "shine"};

const Part& partOf(const Section& section) {
  return *std::ranges::find_if(parts, [&](auto& part) { return section.name.starts_with(part.name); });
}

class Writer {
public:
  explicit Writer(const Song& song) : song(song), isBand(song.About("type") == "Player"), isSlow(song.tempo < 100) {}

  std::string Write() {
    bool isShining = false;
    for (auto& section : song.sections) {
      auto& part = partOf(section);
      double start = beats(section.tick), length = beats(section.length);
      bool isChorus = section.name.starts_with("chorus") || section.name.starts_with("drop");
      if (isChorus != isShining) add(start, isChorus ? chorusStarts : chorusEnds, "", false);
      isShining = isChorus;
      add(start, firstLight + static_cast<int>(part.light), "", false);
      bool isLast = &section == &song.sections.back();
      if (isBand) play(section, start, length);
      else dance(part, start, isLast ? std::max(0., length - bar) : length);
      if (isLast) finish(start + std::max(0., length - bar));
    }
    if (isShining) add(beats(song.length), chorusEnds, "", false);
    std::ranges::sort(events, {}, [](auto& event) { return std::pair(event.time, event.number); });
    Json::List list;
    for (auto& event : events) list.push_back(std::move(event.json));
    Json::Map timeline;
    timeline["Data"] = Json(std::move(list));
    return Json::Stringify(Json(std::move(timeline)));
  }

private:
  using Who = std::function<bool(Dancer)>;
  struct Event {
    double time;
    size_t number;
    Json json;
  };

  static double beats(int ticks) { return static_cast<double>(ticks) / ticksPerBeat; }

  void add(double time, int type, const std::string& name, bool loops, const Who& who = {}) {
    Json::Map event;
    event["Type"] = Json(type);
    event["Time"] = Json(time);
    event["Name"] = Json(name);
    event["Loop"] = Json(loops);
    if (who) {
      Json::List keys;
      for (auto dancer : AllDancers())
        if (who(dancer)) keys.push_back(Json(dancer.Key()));
      event["Positions"] = Json(std::move(keys));
    }
    events.push_back({time, events.size(), Json(std::move(event))});
  }

  // To the places of a formation; neighbours change places each time.
  void move(double time, Formation formation, const char* steps) {
    isTurned = !isTurned;
    add(std::max(0., time), firstFormation + static_cast<int>(formation) * 2 + isTurned, steps, true);
  }

  void dance(const Part& part, double start, double length) {
    auto& steps = isSlow ? gentle : part.steps;
    auto& leading = isSlow ? gentleLeading : part.leading;
    double phrase = bar * (PaceOf(song) > 1 ? 4 : 2);
    for (int i = 0; i * phrase < length || i == 0; i++) {
      double time = start + i * phrase;
      // Long parts change their picture half way.
      if (i % 4 == 0) {
        auto formation =
          part.light == Light::Calm ? Formation::Alone : static_cast<Formation>((song.About("title").size() + moves++ * 5) % formations);
        move(time - way, formation, isSlow ? "sway" : "run");
      }
      step(time, steps, i);
      add(time, motion, leading[led++ % leading.size()], true, [](Dancer dancer) { return dancer.IsLead(); });
    }
  }

  // Both wings as in a mirror, but each pair has steps of its own, and nobody comes in at quite the same moment; in every third
  // phrase one follows the other.
  void step(double time, const std::vector<const char*>& steps, int phrase) {
    constexpr double late = 0.09;
    bool isCanon = phrase % 3 == 1;
    for (int pair = 0; pair < largestUnit / 2; pair++)
      for (bool isLeft : {false, true}) {
        std::string name = steps[(danced + static_cast<size_t>(pair)) % steps.size()];
        double delay = isCanon ? pair * PaceOf(song) : late * (pair % 3 * 2 + isLeft);
        add(time + delay, motion, isLeft ? name : name + "~", true,
          [=](Dancer dancer) { return !dancer.IsLead() && dancer.IsLeft() == isLeft && dancer.Pair() == pair; });
      }
    danced++;
  }

  // Each idol of a band has the motions of her instrument, and stays with it.
  void play(const Section& section, double start, double length) {
    auto is = [&](auto... names) { return (section.name.starts_with(names) || ...); };
    if (events.size() < 3) add(0, firstFormation + static_cast<int>(song.tempo % 2 ? Formation::Stairs : Formation::Wings) * 2, "", false);
    bool isLoud = is("chorus", "drop", "solo");
    for (int i = 0; i * 16 < length || i == 0; i++) {
      double time = start + i * 16;
      add(time, 1, isLoud ? "rock" : "strum", true);
      add(time, 3, "keys", true);
      add(time, 4, "drum", true);
      add(time, 5, is("chorus") ? "call" : is("lead", "intro", "solo", "inter", "outro") ? "idle" : "sing", true);
    }
  }

  // A picture to remember: each pair has its part in it.
  void finish(double time) {
    if (isBand) return add(time, motion, "finish", false);
    add(time, motion, "finish", false, [](Dancer dancer) { return dancer.IsLead(); });
    for (int part = 0; part < 4; part++)
      for (bool isLeft : {false, true})
        add(time, motion, "finish" + std::to_string(part + 1) + (isLeft ? "~" : ""), false,
          [=](Dancer dancer) { return !dancer.IsLead() && dancer.IsLeft() == isLeft && dancer.Pair() % 4 == part; });
  }

  const Song& song;
  bool isBand, isSlow, isTurned = false;
  size_t danced = 0, led = 0;
  int moves = 0;
  std::vector<Event> events;
};

}

std::string MakeTimeline(const Song& song) { return Choreography::Writer(song).Write(); }

}
