// Builds the sample world from its sources into build/world/, where the local server finds it. Only what has changed is
// made again. With options it makes single parts of it, for those who draw and compose: see art/ and music/.
#include "art/Art.h"
#include "build/Episodes.h"
#include "build/World.h"
#include "build/Stories.h"
#include "build/Tables.h"
#include "charts/ChartMeasure.h"
#include "form/Person.h"
#include "help/HelpPages.h"
#include "music/Music.h"
#include "music/Sheets.h"
#include "stage/MusicVideo.h"
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <fmt/format.h>
#include <iterator>
#include <malloc.h>
#include <sstream>
#include <string>
#include <vector>

namespace {

// What isn't listed here is refused.
constexpr const char* usage = R"(pomoro-world [OPTIONS]     builds what has changed of the sample world; with options it makes single parts:
  --repaint TEXT         paints the pictures with that text in their names anew, and builds
  --art FOLDER           paints all pictures
    --only TEXT          those with that text in their names; also for --covers
    --sheet FILE.png     small, on one sheet
  --covers FOLDER        paints what episodes are known by
  --help FOLDER          paints the pages of the help
  --person N             shows an idol from all sides, by her number
    --picture FILE.png   where to; also for --movie
    --outfit NAME        Stage, Uniform ...: these three as art/Look.h names them
    --stance NAME
    --mood NAME
    --dress N            for the stage: 0 in her own colour, 1 white and gold, 2 night
    --small              as on the little stage
  --stories FOLDER       reads all episodes, and writes their scripts and voices
  --music [NAME]         renders songs/003, loops/home, effects/tap, voices/vo_mt ... or all
    --waves FOLDER       leaves uncompressed files, too
  --sheets FOLDER        packs what was rendered into cue sheets
  --charts FOLDER        makes the charts of all songs
  --measure              tells how they lie in the hands and on the music
  --movie N              records the video of a song
    --beat "20 24.5"     shows only these moments
)";

// An option is known if it stands between blanks in the usage text, so a new one has to be written
// there first, with no comma or bracket touching it.
bool isListed(const std::string& word) {
  std::istringstream words(usage);
  return word.starts_with("--") && std::find(std::istream_iterator<std::string>(words), {}, word) != std::istream_iterator<std::string>();
}

}

// The parts run in the order in which they stand below, not in that of the arguments, and several
// may be asked for at once. Returns 0 when all went well, 1 after an exception, 2 for an unknown
// argument.
int main(int count, char** words) {
  // Pictures come and go: their memory is kept for the next ones, or the system would clear it each time.
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  // Free memory at the end of the heap goes back to the system only when it exceeds 1 GiB.
  mallopt(M_TRIM_THRESHOLD, 1 << 30);
  // Whenever the heap grows it takes 64 MiB more than needed, so that it seldom has to grow.
  mallopt(M_TOP_PAD, 64 << 20);
  std::vector<std::string> arguments(words + 1, words + count);
  // Gives the value behind the option, the option itself if none follows, or null if it is absent;
  // so it also serves as a yes or no. "--music loops/home" gives "loops/home", "--music --waves
  // out" gives "--music". The first of several equal options counts.
  auto option = [&](std::string_view name) -> const std::string* {
    for (size_t i = 0; i < arguments.size(); ++i)
      if (arguments[i] == name) return i + 1 < arguments.size() && !arguments[i + 1].starts_with("--") ? &arguments[i + 1] : &arguments[i];
    return nullptr;
  };
  auto text = [&](std::string_view name) {
    // An absent option and one without a value both become an empty string; whoever must tell them
    // apart asks option().
    auto* value = option(name);
    return value && *value != name ? *value : std::string();
  };
  for (size_t i = 0; i < arguments.size(); ++i) {
    // One value may follow an option: in "--art out more" the last word follows a value and is
    // refused.
    bool isValue = !arguments[i].starts_with("--") && i > 0 && arguments[i - 1].starts_with("--");
    if (isValue || isListed(arguments[i])) continue;
    fmt::print(stderr, "There is no option {}.\n{}", arguments[i], usage);
    return 2;
  }
  // With a folder behind it, --help means painting the help pages, further below.
  if (option("--help") && text("--help").empty()) {
    fmt::print("{}", usage);
    return 0;
  }
  try {
    if (option("--repaint")) World::RepaintWorld("world", "build/world", text("--repaint"));
    // Comes after the repainting, so that one call both renews the chosen pictures and builds with
    // them.
    if (arguments.empty() || option("--repaint")) World::BuildWorld("world", "build/world");
    if (option("--charts")) World::BuildCharts("world", text("--charts"));
    if (option("--measure")) fmt::print("{}", World::MeasureCharts(World::MakeCharts("world")));
    if (option("--art")) World::BuildArt("world", text("--art"), text("--only"), text("--sheet"));
    if (option("--help")) {
      // The pieces show paintings from build/parts/pictures, and a missing one throws: the
      // pictures have to be built before.
      World::Tables tables("world");
      World::AddAll(tables);
      World::PaintHelp("world", tables.cast, "build/parts/pictures", text("--help"));
    }
    if (option("--covers")) {
      World::Tables tables("world");
      World::Art::PaintCovers(tables.cast, World::Covers(tables), text("--covers"), text("--only"), {});
    }
    if (option("--person")) {
      auto cast = World::LoadCast("world/cast");
      World::Art::Pose pose;
      // A name that is absent or unknown leaves what the pose has by default; a misspelt one isn't
      // reported.
      pose.outfit = Engine::ParseEnum<World::Art::Outfit>(text("--outfit")).value_or(pose.outfit);
      pose.stance = Engine::ParseEnum<World::Art::Stance>(text("--stance")).value_or(pose.stance);
      pose.head.mood = Engine::ParseEnum<World::Art::Mood>(text("--mood")).value_or(pose.head.mood);
      // An absent number is read as 0, which is her own colour.
      pose.dress = std::atoi(text("--dress").c_str());
      pose.small = option("--small");
      World::Form::PaintSheet(cast.Get(std::atoi(text("--person").c_str())), pose, text("--picture"));
    }
    if (option("--stories")) World::BuildStories("world", World::LoadCast("world/cast"), text("--stories"));
    if (option("--sheets")) World::BuildSheets("world", text("--sheets"));
    if (option("--music")) World::BuildMusic("world", text("--music"), text("--waves"));
    if (option("--movie")) {
      std::istringstream list(text("--beat"));
      // Reads up to the first word that is no number: "20 24.5" gives two moments, an absent
      // option an empty list. They need quotation marks in the shell, since an option takes a
      // single value.
      std::vector<double> beats(std::istream_iterator<double>(list), {});
      World::Stage::BuildMovie("world", std::atoi(text("--movie").c_str()), text("--picture"), beats);
    }
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    // An exception also skips the parts that would have followed; what earlier ones wrote stays.
    return 1;
  }
}
