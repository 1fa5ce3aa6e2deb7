#include "MusicVideo.h"

#include <fmt/format.h>

#include <fstream>
#include <future>
#include <map>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "world/art/Lettering.h"
#include "world/art/People.h"
#include "world/music/Notation.h"

namespace World::Stage {

using namespace Art;

namespace {

constexpr int width = 1136, height = 640, framesPerSecond = 24;
constexpr float W = width, H = height;

float eased(float t) {
  t = std::clamp(t, 0.f, 1.f);
  return 1 - std::pow(1 - t, 3.f);
}
// Shoots over its end and settles.
float springy(float t) {
  t = std::clamp(t, 0.f, 1.f);
  return 1 - std::cos(t * 7) * std::exp(-5 * t) * (1 - t);
}

struct Phrase {
  double from, to;                             // beats
  std::string text;
};

class Video {
public:
  Video(const std::filesystem::path& world, int number)
    : cast(LoadCast(world / "cast")),
      song(ReadSong(world / "music" / "songs" / fmt::format("{:03}.song", number))),
      title(song.About("title")) {
    group = &cast.groups[(size_t)(number - 1) % cast.groups.size()];
    members = cast.Members(group->id);
    readPhrases(world / "music" / "songs" / fmt::format("{:03}.song", number));
    paintSprites();
  }

  double Beats() const { return (double)song.length / ticksPerBeat; }
  double Seconds() const { return song.Seconds(song.length); }
  double BeatAt(double seconds) const { return seconds * song.tempo / 60; }

  Canvas Frame(double beat) const {
    Canvas c(width, height);
    size_t index = 0;
    while (index + 1 < song.sections.size() && (double)song.sections[index + 1].tick / ticksPerBeat <= beat) index++;
    auto& section = song.sections[index];
    float start = (float)section.tick / ticksPerBeat, t = (float)beat - start, length = (float)section.length / ticksPerBeat;
    auto is = [&](std::string_view name) { return section.name.starts_with(name); };
    if (is("lead")) opening(c, t);
    else if (is("intro")) running(c, t);
    else if (is("verse") || is("quiet")) solo(c, t, is("verse2") ? 2 : 0);
    else if (is("pre")) panels(c, t);
    else if (is("chorus")) stage(c, t, index);
    else if (is("outro")) farewell(c, t, length);
    else little(c, t);
    // A white flash where a new part begins.
    if (index && t < 0.6f && !is("pre")) c.FillAll(Rgb(0xFFFFFF, 0.75f * (1 - t / 0.6f)));
    words(c, beat);
    return c;
  }

private:
  enum Pose { Waving, Winking, Cheering, Pointing, Dreaming, Singing, poseCount };
  Cast cast;
  Song song;
  std::string title;
  const Group* group;
  std::vector<const Idol*> members;
  std::vector<Phrase> phrases;
  std::vector<std::vector<Canvas>> sprites, halos, dwarfs;
  std::vector<Canvas> names, places;
  std::unique_ptr<Canvas> together, logo;

  // The words in the order in which they are sung: notes carry single syllables, the song's source knows where words end.
  std::vector<std::string> readWords(const std::filesystem::path& file) const {
    std::map<std::string, std::string> texts, parents;
    std::ifstream in(file);
    std::string section;
    for (std::string line; std::getline(in, line);) {
      std::istringstream words(line);
      std::string key, equals, parent;
      words >> key;
      if (key == "section") {
        words >> section;
        if (words >> equals >> parent) parents[section] = parent;
      } else if (key == "lead.text") {
        std::getline(words, texts[section]);
      }
    }
    std::vector<std::string> all;
    for (auto& part : song.sections) {
      std::string name = part.name.substr(0, part.name.find('+'));
      while (!texts.contains(name) && parents.contains(name)) name = parents[name];
      std::istringstream words(texts[name]);
      for (std::string word; words >> word;) all.push_back(word);
    }
    return all;
  }

  void readPhrases(const std::filesystem::path& file) {
    auto* lead = song.Find("lead");
    if (!lead) return;
    auto words = readWords(file);
    size_t word = 0, sung = 0;
    bool open = false;
    for (auto& note : lead->notes) {
      if (note.text.empty()) continue;
      double from = (double)note.tick / ticksPerBeat;
      if (open && from - phrases.back().to > 0.9) {
        auto& text = phrases.back().text;
        if (text.ends_with("　")) text.resize(text.size() - 3);
        open = false;
      }
      if (!open) {
        phrases.push_back({from, from, ""});
        open = true;
      }
      auto& phrase = phrases.back();
      phrase.text += note.text;
      phrase.to = from + (double)note.length / ticksPerBeat;
      sung += note.text.size();
      if (word >= words.size() || sung < words[word].size()) continue;
      // A word has ended: the next one joins it while the line is short.
      sung = 0;
      word++;
      bool fits = word < words.size() && phrase.text.size() + words[word].size() <= 3 * 13;
      if (!fits) open = false;
      else phrase.text += "　";
    }
  }

  void paintSprites() {
    const std::pair<Stance, Mood> poses[] = {{Stance::Wave, Mood::Laugh}, {Stance::Peace, Mood::Wink}, {Stance::Cheer, Mood::Laugh},
      {Stance::Point, Mood::Smile}, {Stance::Heart, Mood::Smile}, {Stance::Sing, Mood::Sing}};
    for (auto* idol : members) {
      auto& list = sprites.emplace_back();
      auto& small = dwarfs.emplace_back();
      for (auto [stance, mood] : poses) {
        auto figure = PaintPortrait(*idol, 640, 700, Outfit::Stage, stance, mood, 1);
        // With a white rim, like a sticker.
        Canvas made(640, 700);
        auto paper = figure.Silhouette(Rgb(0xFFFFFF));
        for (int i = 0; i < 12; i++) made.Draw(paper, Vec2{std::cos(i * Engine::pi / 6), std::sin(i * Engine::pi / 6)} * 6.f);
        made.Draw(figure);
        list.push_back(std::move(made));
        small.push_back(PaintLittle(*idol, 230, 300, stance == Stance::Point ? Stance::Wave : stance, mood, Outfit::Stage));
      }
      names.push_back(PaintName(*idol, 460, 130, idol->main));
    }
    for (Place p : {Place::Sky, Place::Stage, Place::Park}) places.push_back(PaintPlace(p, group->main));
    together = std::make_unique<Canvas>(PaintGroup(1240, 700, members, Place::Sky, group->main, 4, 1.04f, 0.42f));
    logo = std::make_unique<Canvas>(PaintLogo(420));
  }

  // ---- pieces

  static float beatPulse(float t) { return std::exp(-5 * (t - std::floor(t))); }

  void stripes(Canvas& c, Color color, float t, float slant) const {
    c.FillAll(color);
    for (int i = -12; i < 16; i++) {
      float x = i * 120 + std::fmod(t * 60, 240.f);
      if (i % 2 == 0) c.Fill({{x, 0}, {x + 120, 0}, {x + 120 - slant, H}, {x - slant, H}}, Tone(color, 0.28f));
    }
  }

  void flyingThings(Canvas& c, float t, int count, float alpha) const {
    for (int i = 0; i < count; i++) {
      float speed = 40 + i * 37 % 60, x = std::fmod(i * 173 + t * speed * 0.4f, W + 80) - 40,
            y = std::fmod(i * 97 + t * speed, H + 80) - 40;
      Color color = i % 3 == 0 ? group->accent : i % 3 == 1 ? group->main : Rgb(0xFFFFFF);
      float s = 8 + i * 7 % 13;
      auto shape =
        i % 2 ? Star({x, y}, s, s * 0.5f, 5, t * 50 + i * 40) : Move(Box(-s, -s * 0.4f, s * 2, s * 0.8f, 2), {x, y}, 1, t * 90 + i * 50);
      c.Fill(shape, color.WithAlpha(alpha));
    }
  }

  // Two and two, with the middle free: there the notes come down.
  static constexpr float seats[]{126, 316, W - 316, W - 126};

  // A member whose middle stands at x; she hops on the beat.
  void member(Canvas& c, size_t who, int pose, Vec2 at, float scale, float hop) const {
    auto& sprite = sprites[who % sprites.size()][(size_t)pose % poseCount];
    c.Draw(sprite, {at.x - 320 * scale, at.y - hop}, scale);
  }

  void bigTitle(Canvas& c, Vec2 at, float size, float shown) const {
    LetterStyle style{
      .top = Rgb(0xFFFFFF), .bottom = group->accent, .edge = group->main, .outer = Rgb(0xFFFFFF), .bounce = 1, .slant = 0.12f};
    auto placed = c.Place(at, std::max(0.01f, shown));
    PaintWord(c, title, {0, 0}, size, style, 940);
  }

  // ---- scenes

  void opening(Canvas& c, float t) const {
    stripes(c, Lerp(group->main, Rgb(0xFFFFFF), 0.35f), t, 260);
    int step = (int)t;
    for (int i = 0; i <= step && i < (int)members.size(); i++) {
      float in = springy(t - i);
      member(c, i, Waving, {seats[i % 4], H - 440 * in}, 0.86f, 0);
    }
    bigTitle(c, {W / 2, 150}, 96, springy(t * 0.6f));
  }

  void running(Canvas& c, float t) const {
    auto& sky = places[0];
    float shift = std::fmod(t * 26, 355.f);
    c.Draw(sky, {-shift, -130});
    for (int i = 0; i < 26; i++) {
      float x = W - std::fmod(i * 211 + t * (300 + i % 5 * 60), W + 300);
      c.Ink({{x, 20 + i * 24.f}, {x + 160, 18 + i * 24.f}}, 5, Rgb(0xFFFFFF, 0.7f), 1, 0);
    }
    for (size_t i = 0; i < members.size(); i++) {
      float phase = t * 1 + i * 0.5f, hop = 46 * std::abs(std::sin(phase * Engine::pi));
      member(c, i, (int)(t / 2 + i) % 2 ? Cheering : Waving, {seats[i % 4], 150}, 0.86f, hop);
    }
  }

  // Each member by herself for eight beats.
  void solo(Canvas& c, float t, int first) const {
    int turn = (int)(t / 8);
    size_t who = (size_t)(first + turn) % members.size();
    float local = t - turn * 8;
    auto& idol = *members[who];
    bool left = who % 2 == 0;
    stripes(c, Lerp(idol.main, Rgb(0xFFFFFF), 0.25f), left ? t : -t + 100, left ? 260 : -260);
    c.Glow({left ? 250.f : W - 250, 320}, 420, 420, Rgb(0xFFFFFF, 0.75f));
    flyingThings(c, t, 22, 0.8f);
    float in = eased(local * 1.2f), x = left ? Lerp(-300.f, 250.f, in) : Lerp(W + 300, W - 250, in);
    static const int order[] = {Singing, Dreaming, Singing, Winking};
    member(c, who, order[(int)(local / 2) % 4], {x, 24}, 0.98f + 0.02f * beatPulse(local), 8 * beatPulse(local));
    float side = left ? W - 240 : 240.f;
    c.Draw(names[who], {side - 230, 150 - 20 * beatPulse(local)}, eased(local));
    auto& dwarf = dwarfs[who][(size_t)((int)local % 2 ? Cheering : Waving)];
    c.Draw(dwarf, {side - 115, 268 - 22 * std::abs(std::sin(local * Engine::pi))}, 0.95f);
  }

  void panels(Canvas& c, float t) const {
    float w = W / members.size();
    c.FillAll(Rgb(0xFFFFFF));
    for (size_t i = 0; i < members.size(); i++) {
      float in = eased((t - i * 1.f) * 1.4f), y = (i % 2 ? 1 : -1) * H * (1 - in);
      Points area{{i * w + 26, y}, {(i + 1) * w + 26 - 6, y}, {(i + 1) * w - 26 - 6, y + H}, {i * w - 26, y + H}};
      auto clip = c.Clip(area);
      c.FillAll(Brush::Down(0, H, {{0, Tone(members[i]->main, 0.45f)}, {1, members[i]->main}}));
      float zoom = 1.12f + 0.02f * t + 0.05f * beatPulse(t);
      member(c, i, (int)(t / 4) % 2 ? Winking : Dreaming, {(i + 0.5f) * w, y + 60 - (zoom - 1) * 140}, zoom, 0);
    }
  }

  void stage(Canvas& c, float t, size_t index) const {
    int cut = (int)(t / 8) % 4;
    float local = std::fmod(t, 8.f);
    if (cut == 1 || cut == 3) {
      // A close look at one of them before turning rays.
      size_t who = (index + (size_t)(t / 8)) % members.size();
      auto& idol = *members[who];
      c.FillAll(Lerp(idol.main, Rgb(0xFFFFFF), 0.3f));
      for (int i = 0; i < 12; i++) {
        float a = (i * 30 + t * 9) * Engine::pi / 180, b = a + 0.26f;
        c.Fill(
          {{W / 2, H / 2}, {W / 2 + std::cos(a) * 800, H / 2 + std::sin(a) * 800}, {W / 2 + std::cos(b) * 800, H / 2 + std::sin(b) * 800}},
          Tone(idol.main, 0.55f));
      }
      float middle = who % 2 ? 250.f : W - 250;
      c.Glow({middle, H / 2}, 430, 400, Rgb(0xFFFFFF, 0.8f));
      static const int order[] = {Pointing, Winking, Cheering, Waving};
      float zoom = 1.16f + 0.05f * beatPulse(local);
      member(c, who, order[(int)(local / 2) % 4], {middle + 20 * std::sin(local * 0.8f), 14 - (zoom - 1.16f) * 200}, zoom, 0);
      flyingThings(c, t, 36, 0.95f);
      return;
    }
    float zoom = 0.84f + 0.012f * local;
    c.Draw(places[1], {W / 2 - sceneWidth / 2.f * zoom, -40 - local * 4}, zoom);
    for (int i = 0; i < 5; i++)
      Beam(c, {140 + i * 214.f, -30}, 24 * std::sin(t * 0.8f + i * 1.3f), 760, 9,
        Lerp(group->main, Rgb(0xFFFFFF), i % 2 ? 0.7f : 0.2f).WithAlpha(0.6f));
    // Two and two: some poses together, some in turn.
    for (size_t i : {0u, 3u, 1u, 2u}) {
      if (i >= members.size()) continue;
      bool inner = i == 1 || i == 2;
      static const int order[] = {Waving, Cheering, Pointing, Cheering};
      int pose = order[((int)(local / 2) + (inner ? 0 : 1)) % 4];
      float hop = 52 * std::abs(std::sin((t + (inner ? 0 : 0.5f)) * Engine::pi)) * (pose == Cheering ? 1 : 0.4f);
      float scale = inner ? 0.86f : 0.74f;
      member(c, i, pose, {seats[i % 4], inner ? 150.f : 170.f}, scale, hop);
    }
    flyingThings(c, t, 46, 0.9f);
  }

  void little(Canvas& c, float t) const {
    c.Draw(places[2], {-177 - 20 * std::sin(t * 0.2f), -150});
    c.FillAll(Rgb(0xFFFFFF, 0.25f));
    for (size_t i = 0; i < members.size(); i++) {
      float phase = t + i * 0.25f, hop = 44 * std::abs(std::sin(phase * Engine::pi));
      static const int order[] = {Waving, Cheering, Winking, Cheering};
      auto& dwarf = dwarfs[i][(size_t)order[((int)t + i) % 4]];
      Vec2 at{seats[i % 4] - 129, 220 - hop};
      c.Glow({at.x + 132, 545}, 90 - hop * 0.6f, 15, Rgb(0x2F6B3E, 0.45f));
      c.Draw(dwarf, at, 1.12f);
    }
    bigTitle(c, {W / 2, 110}, 64, 1 + 0.04f * beatPulse(t));
    flyingThings(c, t, 26, 0.8f);
  }

  void farewell(Canvas& c, float t, float length) const {
    float out = eased(t / length), zoom = Lerp(1.12f, 0.925f, out);
    c.Draw(*together, {W / 2 - 620 * zoom, H / 2 - 350 * zoom}, zoom);
    flyingThings(c, t, 44, 0.9f);
    bigTitle(c, {W / 2, 590}, 74, springy(t * 0.4f - 0.4f));
    c.Draw(*logo, {W - 300, 14}, 0.66f);
    if (t > length - 2.5f) c.FillAll(Rgb(0xFFFFFF, std::clamp((t - length + 2.5f) / 2, 0.f, 1.f)));
  }

  // The words, filling with colour as they are sung.
  void words(Canvas& c, double beat) const {
    for (auto& phrase : phrases) {
      if (beat < phrase.from - 0.5 || beat > phrase.to + 0.3) continue;
      float size = 44, wide = Canvas::TextWidth(phrase.text, size, bold, 1), left = W / 2 - wide / 2, y = H - 30;
      float sung = (float)std::clamp((beat - phrase.from) / (phrase.to - phrase.from), 0., 1.);
      c.Text(phrase.text, {left, y}, size, Rgb(0xFFFFFF), bold, false, 6, Rgb(0x5A2A6E), 1);
      auto clip = c.Clip(Box(left - 8, y - 60, wide * sung + 8, 90));
      c.Text(phrase.text, {left, y}, size, Rgb(0xFFFFFF), bold, false, 7, group->main, 1);
      return;
    }
  }
};

}

void BuildMovie(const std::filesystem::path& world, int number, const std::filesystem::path& picture, double beat) {
  Video video(world, number);
  if (!picture.empty()) {
    if (!video.Frame(beat).Save(picture)) throw std::runtime_error("cannot write " + picture.string());
    return;
  }
  std::filesystem::create_directories(world / "movies");
  auto file = world / "movies" / fmt::format("M{:03}.mp4", number);
  auto command = fmt::format(
    "ffmpeg -loglevel error -y -f rawvideo -pix_fmt bgra -s {}x{} -r {} -i - -an -vf scale=960:540 -c:v libx264 -preset medium -tune animation -crf 32 -pix_fmt yuv420p -g 96 -movflags +faststart '{}'",
    width, height, framesPerSecond, file.string());
  FILE* encoder = popen(command.c_str(), "w");
  if (!encoder) throw std::runtime_error("ffmpeg cannot be started");
  int count = (int)std::ceil(video.Seconds() * framesPerSecond), workers = (int)std::max(1u, std::thread::hardware_concurrency());
  bool written = true;
  for (int first = 0; first < count && written; first += workers) {
    std::vector<std::future<Canvas>> batch;
    for (int i = first; i < std::min(count, first + workers); i++) {
      batch.push_back(std::async(std::launch::async, [&video, i] { return video.Frame(video.BeatAt((double)i / framesPerSecond)); }));
    }
    for (auto& frame : batch) {
      auto done = frame.get();
      written = written && fwrite(done.Pixels(), (size_t)width * height * 4, 1, encoder) == 1;
    }
  }
  if (pclose(encoder) != 0 || !written) throw std::runtime_error("ffmpeg did not finish " + file.string());
  fmt::print("{}: {} frames\n", file.string(), count);
}

}
