#include "World.h"
#include "Letters.h"
#include "Episodes.h"
#include "Sources.h"
#include "Stories.h"
#include "Tables.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include "net/messages/TutorialId.h"
#include "cards/CardSkillMasters.h"
#include "live/stage/MusicMasters.h"
#include "server/ContentBuilder.h"
#include "storage/resources/ResourceManager.h"
#include "story/data/ScenarioMasters.h"
#include "world/art/Album.h"
#include "world/art/Art.h"
#include "world/art/Lettering.h"
#include "world/art/Marks.h"
#include "world/charts/Charts.h"
#include "world/help/HelpPages.h"
#include "world/music/Sheets.h"
#include <algorithm>
#include <chrono>
#include <fmt/ranges.h>
#include <future>
#include <mutex>
#include <unistd.h>

namespace World {

using namespace Engine;
using Orrery::Crypt::EncVersion;
namespace fs = std::filesystem;

namespace {

// One line that is written over and over, or one for each step where nobody watches.
class Progress {
public:
  void Step(const std::string& text) {
    std::lock_guard lock(mutex);
    if (isWatched) fmt::print("\r\033[K{}", text);
    else fmt::print("{}\n", text);
    std::fflush(stdout);
  }
  void Count(const char* text, size_t done, size_t total) {
    if (!isWatched || (done % 8 && done != total)) return;
    std::lock_guard lock(mutex);
    auto full = done * 30 / total;
    std::string bar;
    for (size_t i = 0; i < 30; ++i) bar += i < full ? "━" : "─";
    fmt::print("\r\033[K{} {} {}/{}", text, bar, done, total);
    std::fflush(stdout);
  }
  void End(const std::string& text) {
    fmt::print("{}{}\n", isWatched ? "\r\033[K" : "", text);
    std::fflush(stdout);
  }

private:
  std::mutex mutex;
  bool isWatched = isatty(STDOUT_FILENO);
};

// ---- pictures are the long part: they are painted again only when something that they are made of has changed

void renew(const fs::path& folder, const std::string& digest, const std::function<void()>& paintAll) {
  auto stamp = folder.string() + ".md5";
  if (Files::ReadText(stamp) == digest) return;
  fs::remove(stamp);
  fs::remove_all(folder);
  paintAll();
  Files::Write(stamp, digest);
}

std::string digestOfPictures(const fs::path& world) {
  return DigestOf({world / "art", world / "form", world / "cast", world / "stage", world / "music/songs"});
}

void paint(const fs::path& world, const fs::path& folder, const std::string& only, Progress& progress) {
  renew(folder, digestOfPictures(world), [&] {
    progress.Step("Painting the pictures");
    PaintWorld(world, folder, only, [&](size_t done, size_t total) { progress.Count("Painting", done, total); });
  });
}

// They depend on who is in a layer and what it is called, not on what is said in its episodes.
void paintCovers(const Tables& tables, const fs::path& folder, const std::string& only, Progress& progress) {
  auto covers = Covers(tables);
  Digest digest(DigestKind::Md5);
  digest.Add(AsBytes(DigestOf({tables.world / "art", tables.world / "form", tables.world / "cast"})));
  for (auto& cover : covers)
    digest.Add(AsBytes(fmt::format("{} {} {} {} {} {}|", cover.name, cover.place, fmt::join(cover.people, ","), cover.title, cover.subtitle,
      static_cast<int>(cover.mark))));
  renew(folder, ToHex(digest.Finish()), [&] {
    Art::PaintCovers(
      tables.cast, covers, folder, only, [&](size_t done, size_t total) { progress.Count("Painting the covers", done, total); });
  });
}

void paintActing(const Tables& tables, const fs::path& folder, const std::string& only, Progress& progress) {
  std::set<Acting> acts;
  for (auto& story : ReadStories(tables.world, tables.cast)) acts.insert(story.acts.begin(), story.acts.end());
  Digest digest(DigestKind::Md5);
  digest.Add(AsBytes(DigestOf({tables.world / "art", tables.world / "form", tables.world / "cast"})));
  for (auto& acting : acts) digest.Add(AsBytes(acting.PictureName() + "|"));
  renew(folder, ToHex(digest.Finish()), [&] {
    Art::PaintActing(
      tables.cast, acts, folder, only, [&](size_t done, size_t total) { progress.Count("Painting the stories", done, total); });
  });
}

// What cards do in a live, by the names that stand on them.
Art::Album skillPictures() {
  using namespace Art;
  // By LiveSkillType.
  constexpr uint32_t colors[]{
    0, 0x4C8FF0, 0xFF5C8F, 0xFF8A2C, 0xE0A020, 0xF0902C, 0x2FB89A, 0xC06FF0, 0x4FB86A, 0xFF6FB0, 0xFFB02C, 0x5C9CFF, 0xE8404C};
  Album album;
  std::set<std::string> known;
  for (auto& skill : LiveSkillMemberMaster::Load()) {
    auto color = Rgb(colors[skill.Type]);
    auto type = skill.GetSkillTypeString(), name = fmt::format("skill_name_{}_{}.png", type, skill.Level);
    if (!known.insert(name).second) continue;    // each group has its own skill of one kind
    album.Add(name, [=] { return PaintTab(320, 56, fmt::format("{} Lv.{}", skill.SkillName, skill.Level), color, true); });
    if (skill.Level > 1) continue;
    album.Add(fmt::format("skill_cutin_base_{}.png", type), [=] { return PaintSkillBase(900, 240, color); });
    for (char side : {'l', 'r'})
      album.Add(fmt::format("skill_cutin_name_{}_{}.png", type, side),
        [=, text = skill.SkillName] { return PaintSkillStrip(520, 110, text, color, side == 'l'); });
  }
  return album;
}

// Of the stories whose cards are lettered by hand.
Art::Album titlePictures(const std::vector<Story>& stories) {
  using namespace Art;
  Album album;
  for (auto& story : stories) {
    if (!story.isLettered) continue;
    album.Add(story.TitlePicture("number"), [text = story.title] {
      Canvas c(400, 52);
      PaintWord(c, text, {200, 39}, 32, {.top = Rgb(0x7A5AB0), .bottom = Rgb(0x5A3F86), .edge = Rgb(0xFFFFFF)}, 360);
      return c;
    });
    album.Add(story.TitlePicture("name"), [text = story.subtitle] {
      Canvas c(960, 110);
      PaintWord(c, text, {480, 82}, 74, {.edge = Rgb(0xE0508C), .outer = Rgb(0xFFFFFF)}, 900);
      return c;
    });
  }
  return album;
}

// Its pages show the game as it draws itself: cards, songs and the lane, in its dress.
Sources sourcesOfHelp(const fs::path& world) {
  auto sources = IncludedBy(world / "help");
  for (auto part : {"art", "cast", "help"}) sources.push_back(world / part);
  for (auto part :
    {"src/engine", "src/ui", "src/live/view", "src/live/scene/LiveStage.xml", "src/live/select/SongSelect.xml", "src/cards/CardIcon.xml"})
    sources.push_back(part);
  return sources;
}

void paintHelp(const fs::path& world, const Cast& cast, const fs::path& painted, const fs::path& folder, Progress& progress) {
  renew(folder, DigestOf(sourcesOfHelp(world)), [&] {
    progress.Step("Painting the help");
    PaintHelp(world, cast, painted, folder);
  });
}

// ---- what of the game is in the built world: which tables it knows, their columns, how files are written, and the help

std::string digestOfAll(const fs::path& world) {
  auto sources = sourcesOfHelp(world);
  for (auto& file : IncludedBy(world)) sources.push_back(file);
  for (auto part : {world, fs::path("pomoro.json"), fs::path("src/storage/crypt")}) sources.push_back(part);
  return DigestOf(sources) + fmt::format(" {}", fmt::join(NamesOfTables("src"), " "));
}

// ---- every file under the name and in the form in which the game asks for it

// Archives, and what begins the names of their files: the first one that fits has it. `start` is all that a new player sees and hears
// until her first song has ended.
struct Archive {
  const char* name;
  std::vector<std::string_view> beginnings;
};
const std::vector<Archive> archives{
  {"start",
    {"SE.acb", "AdvSE", "LiveSE", "bgm_003", "bgm_005", "bgm_adv_gentle", "bgm_system_006", "icon_c", "icon_f", "icon_g", "item_",
      "mail_icon_", "bg_001", "bg_003", "bg_005", "bg_006", "bg_015", "bg_022", "bg_023", "bg_03.", "adv_flash", "adv_chara_001_01",
      "adv_chara_001_02", "adv_chara_001_03", "characterFace", "gacha_visual_001", "gacha_banner_001", "gacha_logo_001", "gacha_balloon",
      "gacha_chara_default", "gacha_card_offset", "gacha_autograph_", "help_popup_13008_", "total_rating_", "music_", "song_001", "M001",
      "livevoice_", "livedialog_", "prologue_", "tutorial_"}},
  {"cards", {"card_", "autograph_", "leader_bonus_", "character_name_"}}, {"stories", {"adv_"}},
  {"stage", {"skeleton", "spine", "M0", "sabi_fx_", "live_fx_"}}, {"songs", {"song_"}}, {"voices", {"mypage_", "Stamp_", "Eplive"}},
  {"sound", {"bgm_", "EventSE", "Calibration"}}, {"pictures", {""}}};

std::string archiveOf(const std::string& name) {
  for (auto& archive : archives)
    for (auto beginning : archive.beginnings)
      if (name.starts_with(beginning)) return archive.name;
  return "pictures";
}

// What the game shows and plays before its first download comes with the program.
bool isShipped(const std::string& name) {
  return name.starts_with("title_0") || name == "logo.png" || name == "builtInCharaFacePosition.txt" ||
    name.starts_with("download_chara_") || name.starts_with("BuiltIn.");
}

class Packer {
public:
  Packer(const fs::path& to, Server::ContentBuilder& content) : shipped(to / "app"), content(content) { fs::create_directories(shipped); }

  void Add(const fs::path& folder, const std::string& archive = {}) {
    std::vector<fs::path> files;
    for (auto& entry : fs::directory_iterator(folder)) files.push_back(entry.path());
    std::ranges::sort(files);
    for (auto& file : files) {
      auto data = Files::Map(file.string());
      if (!data) throw std::runtime_error("cannot read " + file.string());
      Add(file.filename().string(), data->View(), archive);
    }
  }
  // Voices come when somebody wants to hear them; those of the first steps are there from the start.
  void AddStories(const fs::path& folder) {
    for (auto& entry : fs::directory_iterator(folder))
      if (auto data = Files::Map(entry.path().string())) {
        auto name = entry.path().filename().string();
        if (name.ends_with(".acb")) Keep(name, data->View(), archiveOf(name) == "start" ? "start" : "");
        else Add(name, data->View(), "scripts");
      }
  }
  // Without an archive it goes where files of its name belong.
  void Add(std::string name, ByteView data, std::string archive = {}) {
    std::string extension(Files::Extension(name));         // the name changes below
    bool isSound = extension == ".acb" || extension == ".awb",
         isText = extension == ".txt" || extension == ".json" || extension == ".atlas", isChart = extension == ".bin";
    // These are asked for without their ending.
    if (name.starts_with("skeletonMotion_") || name == "spineEevent.json" || name.starts_with("spineMotion_") ||
      ((name.starts_with("skeleton_") || name.starts_with("spine_")) && extension == ".png"))
      name = name.substr(0, name.rfind('.'));
    if (name.starts_with("card_l_")) {                     // fetched one by one, as they are looked at
      names.insert(name);
      return content.AddImage(name, data);
    }
    if (name.starts_with("help_line_")) return content.AddPlain("share/" + name, data);      // for the server's own pages
    if (name.starts_with("comic_")) return content.AddPlain("share/" + name, data);
    if (name.starts_with("mail_icon_")) content.AddPlain("share/" + name, data);
    if (name.starts_with("home_banner_")) content.AddPlain("share/" + name, data);           // which are headed by these
    if (name.starts_with("episode_") && extension == ".jpg") content.AddPlain("share/" + name, data);      // for people without the game
    // The first title has no index yet, nor have the pages that are read meanwhile.
    if (name == "title_winter.jpg" || name == "logo_winter.png" || name == "bg_010_m.jpg") content.AddImage(name, data);
    if (archive.empty()) archive = archiveOf(name);
    if (isShipped(name)) Ship(name, data, isSound, isText);
    else if (isSound || extension == ".and" || name == "credit.txt") Keep(name, data, archive);
    else names.insert(content.AddEnciphered(name, data, isChart ? EncVersion::Ver1 : EncVersion::Ver2, isText, archive));
  }
  // Those of the first songs come with all the rest: nobody waits for a second download.
  void AddMovie(const std::string& name, ByteView data) { Keep(name, data, "videos-" + name.substr(0, name.rfind('.'))); }
  bool Has(const std::string& name) const {
    return names.contains(name) || names.contains(Orrery::Crypt::Manager::ConvertToNewEncFileName(name));
  }
  int64_t SizeOf(const std::string& name) const {
    return content.SizeOf(name) + content.SizeOf(Orrery::Crypt::Manager::ConvertToNewEncFileName(name));
  }

private:
  void Keep(const std::string& name, ByteView data, const std::string& archive) {
    content.Add(name, data, archive);
    names.insert(name);
  }
  void Ship(const std::string& name, ByteView data, bool isSound, bool isText) {
    auto stored = isSound ? name : Orrery::Crypt::Manager::ConvertToNewEncFileName(name);
    names.insert(stored);
    auto file = isSound ? CopyBytes(data) : Orrery::Crypt::Manager::Encrypt(data, isText, EncVersion::Ver2, Md5(data)).value();
    auto path = (shipped / stored).string();
    if (Files::Read(path) != file) Files::Write(path, file);                 // writing waits for the disk
  }

  fs::path shipped;
  Server::ContentBuilder& content;
  std::set<std::string> names;
};

std::string credits(const fs::path& world, const Cast& cast) {
  std::string text = "ポモロ\n\n\n";
  for (auto& group : cast.groups) {
    text += group.name + "\n\n";
    for (auto* idol : cast.Members(group.id)) text += idol->name + "\n";
    text += "\n\n";
  }
  text += "楽曲\n\n";
  for (auto& song : MakeCharts(world))
    text += fmt::format("「{}」\n作詞　{}\n作曲　{}\n\n", song.song.About("title"), song.song.About("words"), song.song.About("music"));
  return text + "\nうた・声　ぽもろ歌声工房\n絵　ぽもろ絵の具箱\n\n\nそして、いっせーのっ！と\n声を合わせてくれた\nあなた\n";
}

}

void RepaintWorld(const fs::path& world, const fs::path& to, const std::string& only) {
  auto parts = to.parent_path() / "parts", folder = parts / "pictures";
  PaintWorld(world, folder, only, {});
  fs::remove(parts / "world.md5");             // or nothing would be packed
  Files::Write(folder.string() + ".md5", digestOfPictures(world));
}

std::vector<std::string> SkillPictureNames() { return skillPictures().Names(); }

bool BuildWorld(const fs::path& world, const fs::path& to, const std::string& only) {
  auto started = std::chrono::steady_clock::now();
  auto parts = to.parent_path() / "parts";
  auto digest = digestOfAll(world);
  auto stamp = (parts / "world.md5").string();
  if (Files::ReadText(stamp) == digest && fs::exists(to / "plan.json")) return true;
  fs::remove(stamp);
  fs::create_directories(parts);
  for (auto part : {"sound", "charts", "stories"}) fs::remove_all(parts / part);

  Progress progress;
  auto sound = std::async(std::launch::async, [&] { BuildSheets(world, parts / "sound"); });
  auto charts = std::async(std::launch::async, [&] { BuildCharts(world, parts / "charts"); });
  paint(world, parts / "pictures", only, progress);
  sound.get();
  charts.get();

  progress.Step("Writing the tables");
  Tables tables(world);
  AddAll(tables);
  BuildStories(world, tables.cast, parts / "stories");
  paintCovers(tables, parts / "covers", only, progress);
  paintActing(tables, parts / "acting", only, progress);
  skillPictures().Paint(parts / "skills", "");
  titlePictures(ReadStories(world, tables.cast)).Paint(parts / "titles", "");
  if (only.empty()) paintHelp(world, tables.cast, parts / "pictures", parts / "help", progress);

  progress.Step("Packing");
  Server::ContentBuilder content(to.string() + "/");
  // Whoever keeps the game's saves must still be offered the new world, also where another one was built before, or on another machine.
  content.leastRevision =
    std::chrono::duration_cast<std::chrono::minutes>(std::chrono::system_clock::now().time_since_epoch()).count() - 29'000'000;
  // Of some 10 MB: no more has to come again when a picture changes, or when a download breaks off.
  content.parts = {{"cards", 7}, {"pictures", 10}, {"songs", 2}, {"stage", 3}, {"start", 4}, {"stories", 9}};
  Packer packer(to, content);
  for (auto part : {"pictures", "sound", "charts"}) packer.Add(parts / part);
  packer.Add(parts / "covers", "stories");
  packer.Add(parts / "acting");
  packer.Add(parts / "skills");
  packer.Add(parts / "titles");
  if (only.empty()) packer.Add(parts / "help");
  packer.AddStories(parts / "stories");
  packer.Add("credit.txt", AsBytes(credits(world, tables.cast)));
  for (auto& entry : fs::directory_iterator(world / "movies")) {
    auto movie = Files::Map(entry.path().string());
    auto name = entry.path().stem().string();
    // M001 is the video of the first song; live_tutorial shows how songs are played, newyear greets; the others belong to stories.
    if (movie && name.starts_with('M')) packer.AddMovie(name + ".enc", movie->View());
    else if (movie && (name == "live_tutorial" || name == "newyear")) packer.AddMovie(name + ".mp4", movie->View());
    else if (movie) packer.Add(ResourceManager::GetHashedMp4FileName(name, false), movie->View(), "stories");
  }
  // Whoever likes a song may have it for herself.
  for (auto& song : LiveMusicMaster::Load())
    if (auto music = Files::Map((world / fmt::format("sound/songs/{:03}.opus", song.MusicId)).string()))
      content.AddPlain(fmt::format("share/song_{:03}.opus", song.MusicId), music->View());
  content.onDemand = {"^M\\d+\\.enc$"};
  for (auto& episode : ScenarioMaster::Load()) content.onDemand.push_back("^" + episode.VoiceCueName() + "\\.acb$");
  content.tutorialArchives = {"start", "scripts"};
  content.tutorialStart = static_cast<int32_t>(TutorialId::TutorialResourceDownload);
  AddDownloadSizes(tables, [&](auto& name) { return packer.SizeOf(name); });
  auto empty = tables.AddEmptyOnes();
  for (auto& [name, dump] : tables.dumps) content.AddMasterDump(name, dump);
  content.newPlayer = MakeNewPlayer(tables);
  auto& plan = content.Write();
  Files::Write((to / "home.json").string(), MakeHomePlan(tables));
  if (only.empty()) BuildReplays(tables, to / "replays");
  Files::Write((to / "songs.json").string(), MakeSongPlan(tables));
  Files::Write((to / "letters.json").string(), Engine::Json::Stringify(ReadLetters(tables)));
  Files::Write((to / "help.json").string(), MakeHelpPlan(world));

  auto faults = only.empty() ? FindFaults(tables, [&](auto& name) { return packer.Has(name); }) : std::vector<std::string>();
  int64_t size = 0;
  for (auto& archive : plan.archives) size += archive.size;
  progress.End(fmt::format("The world is built: {} tables, {} MB, {:.1f} s", tables.dumps.size(), size >> 20,
    std::chrono::duration<double>(std::chrono::steady_clock::now() - started).count()));
  if (!empty.empty()) fmt::print("  still without rows: {}\n", fmt::join(empty, ", "));
  for (auto& fault : faults) fmt::print("  {}\n", fault);
  Files::Write(stamp, digest);
  return faults.empty();
}

}
