/*
 * Turns a song into a silent film of its group dancing. Time is counted in beats throughout:
 * `Video` loads all it needs once, and `Frame` then paints the picture of any beat without regard
 * to the frames before it. That lets `eachFrame` paint many at once on threads and still hand them
 * over in order, either to ffmpeg through a pipe or onto one sheet of stills. The threads share
 * one `Video`, and all they change in it is the store of painted places, which a mutex guards.
 */
#include "MusicVideo.h"

#include <fmt/format.h>

#include <deque>
#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <regex>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "Dance.h"
#include "engine/text/Utf8.h"
#include "world/art/Light.h"
#include "engine/files/Table.h"
#include "world/music/Notation.h"

namespace World::Stage {

using namespace Art;

namespace {

constexpr int width = 960, height = 540, framesPerSecond = 24;
constexpr float W = width, H = height;
// `look` keeps scale times distance equal to this, so a closer shot moves the camera and does not
// change the lens. `paintBehind` relies on it too.
constexpr float lens = 2.4f * H;               // dots for a thing as large as it is far

float eased(float t) { return Form::Smooth(0, 1, t); }
// From 0 to 1, always the same for the same number.
float chance(int i) {
  float x = std::sin(i * 127.1f) * 43758.55f;
  // Taking off the floor also brings negative values into the range from 0 up to, but not
  // including, 1. The number 0 always gives 0.
  return x - std::floor(x);
}

// The place behind them, in focus, a little and far out of it, and its light.
struct Ground {
  Canvas sharp, hazy, soft;
  float horizon;                               // share of its height
  Form::Lamp lamp;
};
float horizonOf(Place place) {
  switch (place) {
    case Place::Sky: return 0.9f;             // the meadow ends there
    case Place::SeaStage: return 0.72f;
    case Place::Seaside: return 0.5f;
    case Place::GlassHall:
    case Place::Stage: return 0.66f;
    default: return 0.57f;
  }
}

// How much a hall's own colours deepen for a show.
float depthOf(Place place) {
  // The share at which `lights` multiplies the picture with itself; 0 leaves it as painted.
  switch (place) {
    case Place::Crowd: return 0;
    case Place::Stage: return 0.2f;
    case Place::SeaStage: return 1;           // the evening sky is pale
    default: return 0.7f;
  }
}

// A line of the lyric, and when each syllable of it is sung.
struct Phrase {
  std::string text;
  // Start and end of each syllable, in beats of the song. It is never empty in `phrases`, as
  // `words` takes its front and back.
  std::vector<std::pair<double, double>> sung;
};

class Video {
public:
  // The members are set up in the order of their declaration, and each needs those before: `group`
  // refers into `cast`, `shots` are read against `song`, and `dance` needs `shots` and the number
  // of members. Artists count from 1, so 1 is the first group, and `at` throws for one that isn't
  // there.
  Video(const std::filesystem::path& world, int number)
    : cast(LoadCast(world / "cast")),
      song(ReadSong(world / "music" / "songs" / fmt::format("{:03}.song", number))),
      group(cast.groups.at(std::stoul(song.About("artist")) - 1)),
      members(cast.Members(group.id)),
      shots(ReadShots(world / "stage" / "video" / fmt::format("{:03}.txt", number), song)),
      dance(world / "stage" / "video" / "moves.txt", shots, members.size()) {
    readPhrases();
  }

  double Beats() const { return (double)song.length / ticksPerBeat; }
  double Seconds() const { return song.Seconds(song.length); }
  // The tempo is in beats a minute: at 120, second 1.5 is beat 3.
  double BeatAt(double seconds) const { return seconds * song.tempo / 60; }

  Canvas Frame(double beat) const {
    // Finds the first shot that begins after this beat; the one before it is running. The shots
    // must be sorted by `from`. A beat before them all gets the first.
    auto next = std::upper_bound(shots.begin(), shots.end(), beat, [](double beat, auto& shot) { return beat < shot.from; });
    auto shot = next == shots.begin() ? next : next - 1;
    Canvas c(width, height);
    paint(c, *shot, beat);
    constexpr double change = 0.5;             // beats, to a new part
    // Only a shot whose `beat` is 0 is swept in, and never the first, which has none before it to
    // sweep away.
    if (double since = beat - shot->from; shot->beat == 0 && shot != shots.begin() && since < change) {
      Canvas before(width, height);
      // A hundredth of a beat before the cut, whatever `beat` is, so the old picture stands still
      // while it is swept off.
      paint(before, *(shot - 1), shot->from - 0.01);
      ribbons(c, before, (float)(since / change));
    }
    // After the ribbons, so that a line sung across the cut stays readable.
    words(c, beat);
    return c;
  }

private:
  Cast cast;
  Song song;
  const Group& group;
  std::vector<const Idol*> members;
  std::vector<Shot> shots;
  Dance dance;
  std::vector<Phrase> phrases;
  // Places already painted, by place and by whose colour they have, 0 for the group's. Frames keep
  // references to them after the lock is gone: a map doesn't move its entries, and nothing here
  // removes or repaints one.
  mutable std::map<std::pair<Place, uint32_t>, Ground> grounds;
  mutable std::mutex painting;

  // Stages, and the audience, shine in the colour of one of them.
  const Ground& groundOf(const Shot& shot) const {
    // Only when fewer than the whole group are named is it one member's colour, that of the last
    // named: "13" gives the third.
    bool isHers = IsHall(shot.place) && shot.who.size() < members.size() && shot.who != "-";
    auto leader = isHers ? static_cast<uint32_t>(shot.who.back() - '0') : 0;
    // Held while painting as well, so that two threads which need the same new place don't both
    // paint it; the second waits and finds it.
    std::lock_guard lock(painting);
    auto found = grounds.find({shot.place, leader});
    if (found == grounds.end())
      found =
        grounds.emplace(std::pair(shot.place, leader), paintGround(shot.place, leader ? members[leader - 1]->main : group.main)).first;
    return found->second;
  }
  Ground paintGround(Place place, Color tint) const {
    Canvas::Finer once(1);
    auto light = LightOf(place, tint);
    auto sharp = PaintPlace(place, tint);
    // Copied before the blurring, which works in place and would spoil `sharp`.
    auto hazy = sharp.Copy(), soft = sharp.Copy();
    hazy.Blur(3);
    soft.Blur(8);
    return {std::move(sharp), std::move(hazy), std::move(soft), horizonOf(place),
      {.from = {light.from.x, light.from.y, 0.9f},
        .air = light.air,
        .shade = Lerp(Rgb(0xD2C2EC), light.shade, 0.3f),
        .rim = light.rim,
        .back = light.back.WithAlpha(0.6f)}};
  }

  // How the lyric's first word may be sung, and how many syllables a line has, roughly: one for a kana, one to three for a kanji.
  static std::regex firstWordOf(std::string_view line) {
    // Lyrics are written with kanji and katakana, the notes in hiragana, and this bridges the two.
    // Katakana lie 0x60 above their hiragana: カ, 0x30AB, becomes か, 0x304B. The regex counts
    // bytes, and a kana has three in UTF-8, so "..." is one kana and a kanji stands for one to
    // three of them. Without a wide space the whole line is the word.
    std::string pattern;
    eachSign(line.substr(0, line.find("　")), [&](char32_t sign) {
      bool isKatakana = sign > 0x30a0 && sign < 0x30f7;
      if (sign < 0x3100) Engine::AppendCharacter(pattern, isKatakana ? sign - 0x60 : sign);
      else pattern += "(?:...){1,3}?";
    });
    return std::regex(pattern);
  }
  static int syllablesOf(std::string_view line) {
    int count = 0;
    // A kanji counts as two, the middle of what it may be: 夢を gives 3.
    eachSign(line, [&](char32_t sign) { count += sign < 0x3100 ? 1 : 2; });
    return count;
  }
  static void eachSign(std::string_view line, auto&& take) {
    // `NextCharacter` moves `at` on; the loop has no other step. Latin letters, spaces, 、 and 。
    // fall outside the range and so count for nothing.
    for (size_t at = 0; at < line.size();)
      if (auto sign = Engine::NextCharacter(line, at); sign > 0x3040 && sign < 0xff00 && sign != U'・') take(sign);
  }

  // What is sung in a part begins with a line of the lyric; as many more follow as fit, all equally long.
  void readPhrases() {
    auto* lead = song.Find("lead");
    if (!lead) return;
    std::vector<std::string> lines;
    std::istringstream lyric(song.About("lyric"));
    for (std::string line; std::getline(lyric, line, '/');)
      if (line = Engine::Trim(line); !line.empty()) lines.push_back(line);
    // Each section is matched on its own, so a chorus that returns finds the same line of the
    // lyric again.
    for (auto& section : song.sections) {
      std::vector<const Note*> sung;
      std::string words;
      for (auto& note : lead->notes) {
        if (note.tick < section.tick || note.tick >= section.tick + section.length || note.text.empty()) continue;
        sung.push_back(&note);
        words += note.text;
      }
      // The match must start with the first syllable of the section; the same word later in it
      // doesn't count. The first fitting line wins.
      auto first = std::ranges::find_if(
        lines, [&](auto& line) { return std::regex_search(words, firstWordOf(line), std::regex_constants::match_continuous); });
      if (sung.empty() || first == lines.end()) continue;
      // `left` is how many sung syllables have no line yet. Another line is taken as long as it
      // brings `left` closer to 0. With 30 notes and lines of 12, 10 and 12 it goes 18, 8, -4:
      // three lines. Once below 0, no further line can pass the test.
      int left = (int)sung.size() - syllablesOf(*first), count = 1;
      for (auto line = first + 1; line != lines.end() && std::abs(left - syllablesOf(*line)) < left; ++line, count++)
        left -= syllablesOf(*line);
      std::vector<Phrase> found(count);
      for (auto* note : sung) {
        double from = (double)note->tick / ticksPerBeat;
        // Cuts the section into `count` equal stretches by where a note begins: of two lines, a
        // note exactly halfway goes to the second. The notes were chosen to start before the
        // section's end, so the index stays below `count`.
        found[(size_t)(note->tick - section.tick) * count / section.length].sung.push_back(
          {from, from + (double)note->length / ticksPerBeat});
      }
      for (auto& phrase : found) {
        phrase.text = *first++;
        // More than half of the line must be sung in its stretch, or it is not shown. This also
        // drops a stretch without notes, since 0 is never more than the count.
        bool isWhole = (int)phrase.sung.size() * 2 > syllablesOf(phrase.text);
        if (isWhole) phrases.push_back(phrase);
      }
    }
  }

  // ---- what is seen

  struct View : Form::Camera {
    Form::Frame axes;
    Vec2 Seen(Vec3 p) const {
      Vec3 q = axes.Turn(p - target);
      return center + Vec2{q.x, q.y} * Size(p);
    }
    // Dots for one unit at `p`: `scale` at the target, more when nearer. The lower bound stops it
    // at five times `scale`, so what is close to the lens or behind it neither grows without end
    // nor turns over.
    float Size(Vec3 p) const { return scale * distance / std::max(distance * 0.2f, distance - axes.Turn(p - target).z); }
    Vec3 Eye() const { return target + axes.Back(Vec3{0, 0, distance}); }
  };

  View look(const Shot& shot, double beat) const {
    // Halfway between a steady move and an eased one.
    float t = (float)((beat - shot.from) / (shot.to - shot.from)), on = Lerp(t, eased(t), 0.5f);
    auto between = [&](Vec2 ends) { return Lerp(ends.x, ends.y, on); };
    // Somebody holds it.
    float sway = (float)beat * 0.7f, size = between(shot.size);
    // It gives way on the beat.
    size *= 1 - 0.012f * std::exp(-4 * (float)(beat - std::floor(beat)));
    // For a `size` of 1080 the scale is 0.5 and the distance 2592, whose product is `lens`, 1296.
    // The two sines run at unrelated speeds, so the sway doesn't visibly repeat.
    View view{{.center = {W / 2 + 3 * std::sin(sway), H / 2 + 2.5f * std::sin(sway * 1.37f)},
      .scale = H / size,
      .distance = lens * size / H,
      .turn = between(shot.turn),
      .nod = between(shot.nod),
      .tilt = between(shot.tilt) + 0.3f * std::sin(sway * 0.8f)}};
    // Heights in a shot count upwards, but y grows downwards here.
    view.target.y = -between(shot.high);
    // Last, as it needs the angles set above. Who changes an angle of a view must make its axes
    // again; `center` and `target` may be moved freely, as `strip` does.
    view.axes = Form::Frame::Turned(-view.turn, view.nod, view.tilt);
    return view;
  }

  static float radians(float degrees) { return degrees * Engine::pi / 180; }

  // Paints from back to front: place, beams, far paper, shadows, reflection, dancers, then the
  // light over them all, near paper and sparks, and at the end the colours of the whole. A step
  // moved forward would cover or tint what should lie above it.
  void paint(Canvas& c, const Shot& shot, double beat) const {
    if (shot.form == "panels") return panels(c, shot, beat);
    auto view = look(shot, beat);
    auto& ground = groundOf(shot);
    paintBehind(c, shot, view, ground, beat);
    if (IsHall(shot.place)) lights(c, shot, view, beat);
    c.Glow({W * (0.5f + 0.55f * ground.lamp.from.x), -40}, 620, 420, ground.lamp.rim.WithAlpha(0.25f), Blend::Screen);
    confetti(c, shot, view, beat, false);
    // The streamers start one bar before the end of the song, not at the end itself.
    if (double since = beat - Beats() + (double)ticksPerBar / ticksPerBeat; since > 0) streamers(c, (float)since);
    std::vector<Form::Person> people;
    for (size_t who = 0; who < members.size(); who++) {
      auto moment = dance.At(who, beat);
      float size = view.Size(moment.at), middle = view.Seen(moment.at).x;
      // Far enough outside that no arm or skirt reaches in; at half a dot per unit that is 210
      // dots beyond the edge.
      if (middle < -420 * size || middle > W + 420 * size) continue;
      people.push_back(pose(who, moment, shot, view, beat));
      // On the ground she throws a shadow.
      float high = 1 + moment.at.y / 400;
      // It stays on the ground while she jumps, smaller and paler: y is negative in the air, so
      // 100 units up leave 0.75 of it.
      c.Glow(view.Seen({moment.at.x, 0, moment.at.z}), 170 * size * high, 22 * size * high,
        Tone(ground.lamp.shade, -0.8f).WithAlpha(0.5f * high));
    }
    auto picture = draw(people, view, ground.lamp);
    if (IsHall(shot.place)) {
      // Turned by 180 degrees and mirrored, the picture is upside down with left still left. The
      // floor line stays where it is: with the floor at 450, a hand at 400 is reflected at 500.
      // Drawn before the dancers, so it lies under their feet.
      auto mirrored = c.Place({W, 2 * view.Seen({0, 0, view.target.z}).y}, 1, 180, true);
      c.Draw(picture, {-W, 0}, 1, 0.2f);
    }
    c.Draw(picture);
    if (shot.form.starts_with("portrait")) {
      // And once more, all of her.
      bool isLeft = shot.form.ends_with('~');
      Shot whole = shot;
      whole.size = {1080, 1020};
      whole.high = {760, 770};
      // `who` of a portrait must begin with a member's number. `whole` is only for the camera; her
      // pose still follows the real shot. With 1 added, the strip is in place from the cut on.
      strip(
        c, shot.who.front() - '1', W * (isLeft ? 0.19f : 0.81f), 118, (float)(beat - shot.from) * 2.5f + 1, shot, look(whole, beat), beat);
    }
    takeLight(c, ground.lamp);
    confetti(c, shot, view, beat, true);
    lensLights(c, ground.lamp, beat);
    Bloom(c, 6, 0.12f);
    // Full colours and deep shades, which the lights of a live would wash out.
    auto all = c.Copy();
    // The copy was taken before both blends, so the second doesn't build on the first. Multiplied
    // with itself at a fifth, a tone of 0.5 sinks to 0.45, while white stays white.
    c.Draw(all, {}, 1, 0.2f, Blend::Multiply);
    c.Draw(all, {}, 1, 0.3f, Blend::SoftLight);
  }

  // The air of the place between the camera and what it sees: bright where the light comes from, dim towards the ground.
  static void takeLight(Canvas& c, const Form::Lamp& lamp) {
    Vec2 sun{W * (0.5f + 0.6f * lamp.from.x), -60};
    Color shade = Lerp(lamp.shade, Rgb(0x6A5CB8), 0.45f);
    // White leaves the picture as it is, up to 413 dots from the sun; from there the shade grows
    // to about a third.
    c.FillAll(Brush::Round(sun, 1180, {{0.35f, Rgb(0xFFFFFF)}, {1, Lerp(Rgb(0xFFFFFF), shade, 0.32f)}}), Blend::Multiply);
    c.FillAll(Brush::Round(sun, 820, {{0, lamp.rim.WithAlpha(0.4f)}, {1, lamp.rim.WithAlpha(0)}}), Blend::SoftLight);
    c.FillAll(Brush::Round(sun, 420, {{0, lamp.rim.WithAlpha(0.1f)}, {1, lamp.rim.WithAlpha(0)}}), Blend::Screen);
  }

  // Sparks close to the lens, far out of focus.
  static void lensLights(Canvas& c, const Form::Lamp& lamp, double beat) {
    for (int i = 0; i < 12; i++) {
      float side = i % 2 ? 1.f : -1.f, r = 16 + 40 * chance(i + 40),
            drift = (float)beat * (0.02f + 0.03f * chance(i + 70)) + chance(i + 20);
      // They rise, from 54 dots below the picture to as far above it, and begin again. Sideways
      // they keep at least 211 dots from the middle, where the dancers are.
      Vec2 at{W / 2 + side * W * (0.22f + 0.3f * chance(i)), H * (1.1f - 1.2f * (drift - std::floor(drift)))};
      float seen = 0.10f + 0.07f * std::sin((float)beat * 0.8f + i * 2);
      c.Fill(Ellipse(at, r, r),
        Brush::Round(
          at, r, {{0, lamp.rim.WithAlpha(seen * 0.5f)}, {0.85f, lamp.rim.WithAlpha(seen)}, {1, lamp.rim.WithAlpha(seen * 1.4f)}}),
        Blend::Screen);
    }
  }

  // Finer than the film: thin lines keep whole.
  static Canvas draw(const std::vector<Form::Person>& people, const View& view, const Form::Lamp& lamp) {
    auto crowd = Form::Together(people);
    auto fine = [&] {
      // Lives only inside the lambda, so the finer drawing is over before the picture is scaled
      // back to the usual size.
      Canvas::Finer finer(1.5f * Canvas(1, 1).Dots());
      return Form::Render(crowd, view, lamp, width, height);
    };
    return fine().Scaled(width, height);
  }

  // Each in a strip of her own, one after the other; the lane has the middle.
  void panels(Canvas& c, const Shot& shot, double beat) const {
    size_t count = shot.who == "-" ? members.size() : shot.who.size();
    auto& ground = groundOf(shot);
    paintBehind(c, shot, look(shot, beat), ground, beat);
    for (size_t who = 0; who < members.size(); who++) {
      size_t place = shot.PlaceOf(who);
      if (place >= count) continue;
      // Even places stand left, odd ones right. With four, the middles are at 230, 730, 76 and
      // 884; with two, at 170 and 790.
      float aside = count > 2 ? place < 2 ? 250.f : 404.f : 310.f, late = (float)(beat - shot.from) - shot.late * place;
      // A strip needs 0.4 beats to come in and arrives `shot.late` beats after the one before it.
      // With `late` 1 the second sets off at beat 0.6 of the shot and is there at 1; the first is
      // there from the cut.
      strip(c, who, W / 2 + (place % 2 ? aside : -aside), count > 2 ? 74 : 146, late * 2.5f + 1, shot, look(shot, beat), beat);
    }
  }

  // It comes from above or below, and is there when `in` is 1.
  void strip(Canvas& c, size_t who, float x, float half, float in, const Shot& shot, View view, double beat) const {
    if (in <= 0) return;
    constexpr float slant = 16;
    float y = (x > W / 2 ? 1 : -1) * H * (1 - eased(in));
    // `view` is a copy, so it may be moved: the dancer slides in together with her strip.
    view.center += Vec2{x - W / 2, y};
    auto area = [&](float half) {
      return Points{{x - half + slant, y}, {x + half + slant, y}, {x + half - slant, y + H}, {x - half - slant, y + H}};
    };
    c.Fill(area(half + 4), Rgb(0xFFFFFF));
    // `clip` lives to the end of the method and keeps the rays and the dancer inside; the white
    // edge, four dots wider, had to come first.
    auto clip = c.Clip(area(half));
    Color color = members[who]->main;
    c.FillAll(Brush::Down(0, H, {{0, Tone(color, 0.5f)}, {1, Tone(color, -0.1f)}}));
    Vec2 middle{x, H * 0.4f};
    // Fourteen steps of a seventh of pi make the full circle, each half filled. They turn by one
    // step in five beats.
    for (int i = 0; i < 14; i++) {
      auto ray = [&](float turn) {
        float a = (i + turn + (float)beat * 0.2f) * Engine::pi / 7;
        return middle + Vec2{std::cos(a), std::sin(a)} * 600.f;
      };
      c.Fill({middle, ray(0), ray(0.5f)}, Rgb(0xFFFFFF, 0.3f));
    }
    auto moment = dance.At(who, beat);
    // Follows her over the floor but not upwards, so that a jump is still seen as one.
    view.target += Vec3{moment.at.x, 0, moment.at.z};
    std::vector<Form::Person> alone;
    alone.push_back(pose(who, moment, shot, view, beat));
    c.Draw(draw(alone, view, groundOf(shot).lamp));
  }

  // Of silver and of their colours, shot over the stage with the last note.
  void streamers(Canvas& c, float beats) const {
    float bright = 0.75f + 0.4f * std::exp(-1.5f * beats);
    c.Glow({W / 2, H * 0.3f}, 420, 300, Rgb(0xFFE3A0, 0.6f * bright), Blend::Screen);
    for (int i = 0; i < 24; i++) Beam(c, {W / 2, H * 0.3f}, i * 15 + beats * 6, 620, 3.2f, Rgb(0xFFF0C0, 0.8f * bright));
    constexpr int count = 46, joints = 16;
    for (int i = 0; i < count; i++) {
      float side = i % 2 ? 1.f : -1.f, far = chance(i + 7), high = chance(i + 61);
      // Where the head of a tape is `t` beats after the shot: fast at first, then slowing, while
      // the squared term pulls it down, 416 dots after four beats. Before 0 it waits outside the
      // picture, 58 dots beyond the edge.
      auto at = [&](float t) {
        float out = 1 - std::exp(-1.9f * std::max(0.f, t));
        return Vec2{W / 2 + side * W * (0.56f - 0.5f * far * out) + 13 * std::sin(8 * t + i * 2),
          H * (0.8f - (0.62f + 0.4f * high) * out) + 26 * t * t};
      };
      Points tape;
      // Each joint is where the head was a little earlier, so the tape trails along its own path.
      for (int k = 0; k < joints; k++) tape.push_back(at(beats - 0.05f * k * (0.6f + chance(i + 30))));
      Color color = i % 3 ? Tone(members[i % members.size()]->main, 0.35f) : Rgb(0xFFF6DC);
      c.Stroke(tape, 4 + 4 * chance(i + 90), color.WithAlpha(0.9f));
    }
  }

  // Ribbons in their colours sweep to the right and take the picture before with them.
  void ribbons(Canvas& c, const Canvas& before, float t) const {
    constexpr float slant = 130, wide = 34;
    // At both ends the slanted ribbons are just out of the picture. With five of them, `x` runs
    // from -300 to 1090.
    float all = wide * members.size(), x = Lerp(-slant - all, W + slant, t);
    auto strip = [&](float left, float right) {
      return Points{{left + slant, 0}, {right + slant, 0}, {right - slant, H}, {left - slant, H}};
    };
    {
      // The old picture remains from the ribbons on to the right. The braces end the clip, or the
      // ribbons would be cut by it as well.
      auto clip = c.Clip(strip(x, 3 * W));
      c.Draw(before);
    }
    // Half a dot of overlap, so that no gap shows between two colours.
    for (size_t i = 0; i < members.size(); i++) c.Fill(strip(x + wide * i, x + wide * (i + 1) + 0.5f), members[i]->main);
  }

  // A stage is dimmed behind them, as for every show; beams swing with the music, and each dancer has one of her colour.
  void lights(Canvas& c, const Shot& shot, const View& view, double beat) const {
    bool isNight = shot.place == Place::Stage;
    auto dim = [&](uint32_t color) { return Lerp(Rgb(0xFFFFFF), Rgb(color), isNight ? 1 : 0.2f); };
    c.Draw(c.Copy(), {}, 1, depthOf(shot.place), Blend::Multiply);
    c.FillAll(Brush::Down(0, H, {{0, dim(0x7468C8)}, {0.5f, dim(0xD8B4E4)}, {1, dim(0x5A4AA8)}}), Blend::Multiply);
    float pulse = std::exp(-3 * (float)(beat - std::floor(beat)));
    for (int i = 0; i < 6; i++)
      Beam(c, {W * (i + 0.5f) / 6, -30}, 26 * std::sin((float)beat * 0.39f + i * 1.3f), 640, 7, Rgb(0xFFFFFF, 0.13f + 0.05f * pulse));
    for (size_t who = 0; who < members.size(); who++) {
      auto moment = dance.At(who, beat);
      Vec2 head = view.Seen(moment.at + Vec3{0, -1000, 0});
      if (head.x < -100 || head.x > W + 100) continue;
      float size = view.Size(moment.at), lean = 16 * std::sin((float)beat * 0.39f + who);
      Color color = Tone(members[who]->main, 0.35f);
      // The lamp hangs 60 dots above the picture, shifted so that its slanted beam meets her head:
      // at a lean of 16 degrees and a head at 200 it hangs 75 dots to the right of her.
      Beam(c, {head.x + std::tan(radians(lean)) * (head.y + 60), -60}, lean, 900, 11, color.WithAlpha(0.5f + 0.2f * pulse));
      c.Glow(head + Vec2{0, 120 * size}, 420 * size, 460 * size, color.WithAlpha(0.34f + 0.1f * pulse), Blend::Screen);
    }
  }

  void paintBehind(Canvas& c, const Shot& shot, const View& view, const Ground& ground, double beat) const {
    float plateLens = IsHall(shot.place) ? 1500 : 1100;   // halls were painted through a longer one
    float size = lens / plateLens;
    // What lies far behind moves with the camera's turn and nod, but only by a part of the sway
    // and of a strip's shift.
    Vec2 middle{W / 2 + (view.center.x - W / 2) * 0.3f + lens * std::tan(radians(view.turn)) * 0.7f,
      view.center.y - lens * std::tan(radians(view.nod))};
    // The painted place must reach 30 dots beyond both sides, which leaves room for the tilt. The
    // lower bound must not pass the upper, so a scene has to be at least 1020 dots wide after
    // scaling. The next line does the same for the height, measured from the horizon.
    middle.x = std::clamp(middle.x, W + 30 - sceneWidth * size / 2, sceneWidth * size / 2 - 30);
    middle.y = std::clamp(middle.y, H + 24 - sceneHeight * size * (1 - ground.horizon), sceneHeight * size * ground.horizon - 24);
    auto placed = c.Place(middle, size, view.tilt);
    float near = (shot.size.x + shot.size.y) / 2;
    // The closer the shot, the softer the place behind. The mean of both ends decides, so it
    // doesn't jump from one plate to another during a move.
    c.Draw(near < 500 ? ground.soft : near < 800 ? ground.hazy : ground.sharp, {-sceneWidth / 2.f, -sceneHeight * ground.horizon});
  }

  // A dancer where and as she is at this moment; she looks into the camera.
  Form::Person pose(size_t who, const Dance::Moment& moment, const Shot& shot, const View& view, double beat) const {
    auto& idol = *members[who];
    Pose pose{.stance = Stance::Puppet};
    auto body = Form::Between(moment.from, moment.to, moment.body);
    Vec3 way = view.Eye() - (moment.at + Vec3{0, -1020 * idol.tall, 0});
    // `remainder` takes the short way round: facing 170 with the camera at -170 gives 20, not
    // -340. She looks fully into the camera up to 70 degrees aside and not at all from 130 on.
    float aside = std::remainder(std::atan2(way.x, way.z) * 180 / Engine::pi - moment.facing, 360.f),
          sees = Form::Smooth(130, 70, std::abs(aside)), down = std::atan2(way.y, std::hypot(way.x, way.z)) * 180 / Engine::pi;
    auto& head = pose.head;
    head.turn = Lerp(body.turn * 0.5f, std::clamp(aside, -55.f, 55.f) * 0.8f, sees);
    head.nod = std::clamp(down, -18.f, 18.f) + body.nod * 0.15f;
    head.tilt = 2 * std::sin((float)beat * Engine::pi + who);
    // The eyes do what the head leaves over: at 40 degrees aside the head turns 32, and the gaze
    // takes the other 8 as 0.27.
    head.gaze = Vec2{std::clamp((aside - head.turn) / 30, -0.7f, 0.7f), std::clamp((down - head.nod) / 30, -0.5f, 0.5f)} * sees;
    head.mood = moment.mood;
    // A blink lasts a quarter of a beat in every 21.7; the shift by `who` keeps them from blinking
    // together.
    head.lids = std::fmod((float)beat + who * 5.3f + 5, 21.7f) < 0.25f ? 0 : 1;
    if (head.mood == Mood::Smile) head.voice = 0.6f;
    if (shot.who == "-" || shot.IsNamed(who)) sing(head, beat);
    auto bones = Form::Stand(idol, pose, moment.from, moment.to, moment.body, moment.arms);
    // There is always some wind.
    bones.drift = moment.drift + Vec3{0.13f + 0.07f * std::sin((float)beat * 0.9f + who), -0.05f, 0};
    bones.swirl = moment.swirl;
    bones.flight = std::min(0.6f, std::abs(moment.swirl) * 7 + std::max(0.f, -moment.drift.y));
    auto person = Form::MakePerson(idol, pose, bones);
    person.MoveTo(Form::Frame::Turned(moment.facing, 0, 0, moment.at - Vec3{0, bones.floor, 0}));
    return person;
  }

  // Her mouth has the shape of the vowel.
  void sing(HeadPose& head, double beat) const {
    auto* lead = song.Find("lead");
    if (!lead) return;
    for (auto& note : lead->notes) {
      float since = (float)(beat - (double)note.tick / ticksPerBeat), left = (float)note.length / ticksPerBeat - since;
      // A kana takes three bytes, so shorter texts hold none to sing.
      if (since < 0 || left < 0 || note.text.size() < 3) continue;
      static constexpr std::pair<std::string_view, Vec2> vowels[]{{"あかさたなはまやらわがざだばぱゃ", {1, 0}},
        {"いきしちにひみりぎじびぴ", {0.34f, 0}}, {"うくすつぬふむゆるぐずぶぷゅ", {0.42f, 0.5f}},
        {"えけせてねへめれげぜでべぺ", {0.62f, 0}}, {"おこそとのほもよろをごぞどぼぽょ", {0.78f, 0.5f}}, {"んっ", {0, 0}}};
      Vec2 shape{0.5f, 0};
      for (auto [letters, of] : vowels)
        if (letters.contains(note.text.substr(note.text.size() - 3))) shape = of;
      // The mouth opens within 0.12 beats and closes over the last 0.16, so that equal vowels in a
      // row are still seen apart.
      head.voice = 0.3f + 0.75f * shape.x * Form::Smooth(0, 0.12f, since) * Form::Smooth(0, 0.16f, left);
      head.pout = shape.y;
      if (head.mood == Mood::Laugh) head.mood = Mood::Smile;
      return;
    }
  }

  bool hidesFace(const View& view, Vec3 paper, double beat) const {
    for (size_t who = 0; who < members.size(); who++) {
      Vec3 face = dance.At(who, beat).at + Vec3{0, -1000 * members[who]->tall, 0};
      // Compared in the picture, not in space: paper far before a face would cover it just as
      // well.
      if ((view.Seen(paper) - view.Seen(face)).Length() < 130 * view.Size(face)) return true;
    }
    return false;
  }

  // Paper or petals that whirl down around them, before and behind.
  void confetti(Canvas& c, const Shot& shot, const View& view, double beat, bool isNear) const {
    if (!IsHall(shot.place) && shot.place != Place::Park) return;
    for (int i = 0; i < 100; i++) {
      float t = (float)beat * (0.16f + 0.1f * chance(i)) + chance(i + 500), z = Lerp(-900.f, 900.f, chance(i + 900));
      // `paint` calls this twice, before and after the dancers are drawn. As `chance` gives a
      // piece the same depth both times, each belongs to exactly one of the calls.
      if ((z > 150) != isNear) continue;
      Vec3 at{Lerp(-1700.f, 1700.f, chance(i + 200)) + 60 * std::sin(t * 9 + i), -1500 + 1700 * (t - std::floor(t)), z};
      if (isNear && hidesFace(view, at, beat)) continue;
      // `flip` makes the piece narrow as it turns over, but never less than 0.08, so it doesn't
      // vanish.
      float size = std::min(view.Size(at) * 17, 9.f), flip = 0.08f + std::abs(std::sin((float)beat * (2 + chance(i)) + i));
      const Color paper[]{group.main, group.accent, Rgb(0xFFFFFF), Rgb(0x8FE0FF), Rgb(0xFFD24C)};
      Color color = shot.place == Place::Park ? PetalsOf(shot.place, group.main) : paper[i % 5];
      auto shape = shot.place == Place::Park ? Ellipse({0, 0}, size * 0.8f, size * 0.5f * flip)
                                             : Box(-size, -size * 0.6f * flip, size * 2, size * 1.2f * flip);
      c.Fill(Move(shape, view.Seen(at), 1, (float)beat * 40 + i * 50), Tone(color, 0.25f * flip).WithAlpha(isNear ? 0.9f : 0.75f));
    }
  }

  // The words, filling with colour as they are sung.
  void words(Canvas& c, double beat) const {
    for (auto& phrase : phrases) {
      // A line shows from 0.7 beats before its first syllable to 0.4 after its last, and takes a
      // third of a beat to fade in or out.
      double from = phrase.sung.front().first - 0.7, to = phrase.sung.back().second + 0.4;
      if (beat < from || beat > to) continue;
      auto shown = c.Group(eased((float)std::min(beat - from, to - beat) * 3));
      float size = 31, wide = Canvas::TextWidth(phrase.text, size, bold, 1), left = W / 2 - wide / 2, y = H - 24, sung = 0;
      // Every syllable counts the same, however long it is held: three of eight sung and a fourth
      // half done give 0.44 of the width.
      for (auto [start, end] : phrase.sung) sung += (float)std::clamp((beat - start) / (end - start), 0., 1.) / phrase.sung.size();
      c.Text(phrase.text, {left, y}, size, Rgb(0xFFFFFF), bold, false, 5, Tone(group.main, -0.75f), 1);
      auto clip = c.Clip(Box(left - 8, y - 50, (wide + 8) * sung + 8, 80));
      c.Text(phrase.text, {left, y}, size, Rgb(0xFFFFFF), bold, false, 6, group.main, 1);
      // One line at a time: where two overlap, the earlier in `phrases` stays until it has faded.
      return;
    }
  }
};

// Paints them on all cores and hands them over in their order, until `take` says no.
void eachFrame(const Video& video, int count, auto&& beatOf, auto&& take) {
  int workers = (int)std::max(1u, std::thread::hardware_concurrency());
  std::deque<std::future<Canvas>> coming;
  for (int i = 0, next = 0; i < count; i++) {
    // At most one frame per worker is painted or waiting, which also bounds the memory a slow
    // `take` can fill up.
    for (; next < count && (int)coming.size() < workers; next++)
      coming.push_back(std::async(std::launch::async, [&video, beat = beatOf(next)] { return video.Frame(beat); }));
    // Waits for the oldest, even if later ones are done, and throws here what its thread threw.
    auto done = coming.front().get();
    coming.pop_front();
    // Leaving early still waits for the frames under way, as the futures of `async` do when
    // destroyed, so none outlives `video`.
    if (!take(i, done)) return;
  }
}

void saveFrames(const Video& video, const std::filesystem::path& file, const std::vector<double>& beats) {
  int count = (int)beats.size(), across = std::min(count, 4);
  // Rounded up: six beats make four across and two rows.
  Canvas sheet(width * across, height * ((count + across - 1) / across));
  eachFrame(
    video, count, [&](int i) { return beats[i]; },
    [&](int i, const Canvas& frame) {
      sheet.Draw(frame, Vec2{(float)(i % across * width), (float)(i / across * height)});
      return true;
    });
  if (!sheet.Save(file)) throw std::runtime_error("cannot write " + file.string());
}

}

void BuildMovie(const std::filesystem::path& world, int number, const std::filesystem::path& picture, const std::vector<double>& beats) {
  Video video(world, number);
  if (!picture.empty()) return saveFrames(video, picture, beats);
  std::filesystem::create_directories(world / "movies");
  auto file = world / "movies" / fmt::format("M{:03}.mp4", number);
  // Raw frames carry no header, so size, rate and the order of the colours must be told here and
  // match what is written below.
  auto command = fmt::format(
    "ffmpeg -loglevel error -y -f rawvideo -pix_fmt bgra -s {}x{} -r {} -i - -an -c:v libx264 -preset slow -tune animation -crf 28 -pix_fmt yuv420p -g 240 -movflags +faststart '{}'",
    width, height, framesPerSecond, file.string());
  FILE* encoder = popen(command.c_str(), "w");
  if (!encoder) throw std::runtime_error("ffmpeg cannot be started");
  int count = (int)std::ceil(video.Seconds() * framesPerSecond);
  bool written = true;
  eachFrame(
    video, count, [&](int i) { return video.BeatAt((double)i / framesPerSecond); },
    [&](int, const Canvas& frame) { return written = fwrite(frame.Pixels(), (size_t)width * height * 4, 1, encoder) == 1; });
  // `pclose` comes first so that ffmpeg is waited for after a failed write too.
  if (pclose(encoder) != 0 || !written) throw std::runtime_error("ffmpeg did not finish " + file.string());
  fmt::print("{}: {} frames\n", file.string(), count);
}

}
