/*
 * Turns a table of moves and a list of shots into postures on a timeline of beats, and works out
 * how a dancer stands at a given beat. ReadShots has to come first: it fills in from and to, from
 * which the constructor builds a row of keys for the postures and a row of spots for the places of
 * each dancer. At asks still for the moment between two keys, then asks again for many earlier
 * beats, so that hair and skirts can trail behind. Nothing is kept from one call to the next, so
 * beats may be asked for in any order.
 */
#include "Dance.h"

#include <fmt/format.h>
#include <map>

#include "engine/files/Table.h"

namespace World::Stage {

namespace Steps {

using namespace Form;
using enum Art::Hand;
using enum Reach::On;

// One posture of a move.
struct Count {
  // Rows of one move stay in the table's order, which has to be that of their counts: the
  // constructor stops at the first one past the end and takes the length of the move from the
  // last.
  RECORD(Count, Engine::NoBase)
  FIELD(move, std::string);
  // Counted from 1: a row with 1 falls on the beat where the move starts, one with 2.5 a beat and
  // a half later.
  FIELD(count, float) = 1;
  FIELD(inner, std::string);                   // the arm towards the middle of the picture, where nobody stands
  FIELD(outer, std::string);
  FIELD(feet, std::string);
  FIELD(turn, float) = 0;                      // of the chest
  FIELD(nod, float) = 0;
  // Never 0, since still divides by it.
  FIELD(take, float) = 0.75f;                  // beats of the way there
  FIELD(spin, float) = 0;                      // of the whole body, on the way there
  FIELD(hop, float) = 0;                       // in the air on that count, so high
  FIELD(bounce, float) = 1;
  FIELD(face, Art::Mood) = Art::Mood::Smile;
  RECORD_END
};

// The words a row may use for inner and outer; with another one find throws. Thanks to std::less<>
// a string_view is looked up without making a string of it.
const std::map<std::string, Reach, std::less<>> arms{
  {"up", {Chest, {66, -212, 24}, {1, 0, -0.2f}, {0.05f, -1, 0}, {0, 0, -1}, Open}},
  {"high", {Chest, {182, -146, 34}, {0.8f, 0.8f, -0.4f}, {0.55f, -0.85f, 0.05f}, {-0.1f, 0, -1}, Open}},
  {"side", {Chest, {270, 30, 30}, {0, 1, -0.4f}, {1, -0.06f, 0.05f}, {0, -1, 0.1f}, Flat}},
  {"low", {Chest, {196, 190, 44}, {0.4f, 0, -1}, {0.75f, 0.6f, 0.15f}, {0.5f, -0.7f, 0.4f}, Open}},
  {"down", {Chest, {132, 262, 30}, {0.8f, 0, -0.8f}, {0.3f, 0.9f, 0.2f}, {0.9f, -0.3f, 0.35f}, Relaxed}},
  {"hip", {Trunk, {58, 182, 20}, {1, 0, -0.6f}, {-0.55f, 0.7f, 0.42f}, {0.75f, 0.25f, 0.6f}, Fist}},
  {"heart", {Chest, {14, 66, 54}, {1, 0.7f, 0}, {-0.9f, -0.35f, 0.15f}, {0.15f, 0, 1}, Flat}},
  {"point", {Chest, {150, -178, 34}, {1, 0.3f, -0.4f}, {0.4f, -1, 0.05f}, {0.3f, 0, -1}, Point}},
  {"peace", {Head, {112, -2, 74}, {0.8f, 1, 0}, {0.25f, -1, 0}, {0, 0, -1}, Peace}},
  {"wave", {Chest, {164, -66, 46}, {0.7f, 1, -0.3f}, {0.3f, -1, 0}, {-0.1f, 0, -1}, Open}},
  {"wave2", {Chest, {136, -80, 46}, {0.7f, 1, -0.3f}, {-0.25f, -1, 0}, {-0.1f, 0, -1}, Open}},
  {"clap", {Chest, {7, 34, 116}, {1, 0.8f, 0}, {-0.15f, -1, 0.35f}, {1, 0, 0.1f}, Flat}},
  {"open", {Chest, {112, 20, 104}, {1, 0.8f, 0}, {0.25f, -1, 0.2f}, {0.6f, 0, -0.8f}, Open}},
  {"fist", {Chest, {92, 46, 96}, {0.9f, 0.9f, -0.3f}, {-0.2f, -1, 0.25f}, {0.7f, 0, 0.7f}, Fist}},
  {"swing", {Chest, {142, 170, -56}, {0.5f, 0, -1}, {0.3f, 0.7f, 0.6f}, {1, -0.2f, 0}, Fist}},
  {"punch", {Chest, {96, -206, 36}, {1, 0.2f, -0.3f}, {0.05f, -1, 0.05f}, {0.5f, 0, -0.9f}, Fist}},
  {"cheek", {Head, {80, 116, 66}, {0.8f, 1, 0.4f}, {0.38f, -1, -0.25f}, {0.75f, 0.25f, 0.6f}, Flat}},
  {"visor", {Head, {104, -42, 66}, {1, 0.1f, -0.1f}, {-0.8f, -0.6f, 0.1f}, {0.25f, -0.3f, 0.9f}, Flat}},
  {"ear", {Head, {118, 22, 34}, {1, 0.6f, -0.1f}, {-0.15f, -0.95f, 0.1f}, {0.5f, 0.1f, -0.8f}, Flat}},
  {"halo", {Head, {34, -172, 20}, {1, -0.2f, 0}, {-0.9f, -0.35f, 0}, {0.3f, -1, 0}, Flat}},
  {"wink", {Head, {104, 10, 84}, {1, 0.7f, -0.2f}, {-0.5f, -0.85f, 0.1f}, {0, 0, -1}, Peace}},
  {"reach", {Chest, {150, 30, 230}, {0.9f, 0.9f, 0}, {0.25f, -0.5f, 1}, {0.1f, -1, -0.4f}, Open}},
  {"chin", {Head, {46, 128, 70}, {0.9f, 1, 0}, {-0.3f, -1, 0.1f}, {0.4f, 0.3f, 0.8f}, Fist}},
  {"far", {Chest, {250, -120, 60}, {0.5f, 0.8f, -0.3f}, {0.9f, -0.5f, 0.1f}, {0.3f, 0.4f, -0.9f}, Open}},
};

// The dip comes on top of the 10 that MakePosture gives everybody: wide, with 18, ends at 28.
struct Feet {
  Step left, right;
  Sway sway;
  float dip = 0;
};
// One pair of steps serves both sides: in "right" the left foot rests and the right one bears, in
// "left" it is the reverse.
constexpr Step bears{18, -2, 8}, rests{52, 28, 24};
const std::map<std::string, Feet, std::less<>> feet{
  {"both", {{34, 0, 10}, {34, 0, 10}, {}, 4}},
  {"right", {rests, bears, {16, -7, 6}}},
  {"left", {bears, rests, {-16, 7, -6}}},
  {"wide", {{86, 4, 24, 0, 0.2f}, {86, 4, 24, 0, 0.2f}, {}, 18}},
  {"lungeR", {{104, 0, 24, 0, 0.2f}, {72, 6, 26, 0, 0}, {34, -8, 10}, 34}},
  {"lungeL", {{72, 6, 26, 0, 0}, {104, 0, 24, 0, 0.2f}, {-34, 8, -10}, 34}},
  {"kickR", {bears, {58, -120, 0, 120, 0.4f}, {-14, 6, -5}}},
  {"kickL", {{58, -120, 0, 120, 0.4f}, bears, {14, -6, 5}}},
  {"trotR", {{22, -20, 6}, {30, -40, 4, 80, 0.5f}, {-10, 7, -4}}},
  {"sideL", {{100, 0, 24, 30, 0}, {10, -10, 6}, {10, -7, 4}}},
  {"strideR", {{30, -90, 0, 120, 0}, {22, 70, 0, 30, 0}, {6, -3, 3}}},
  {"strideL", {{22, 70, 0, 30, 0}, {30, -90, 0, 120, 0}, {-6, 3, -3}}},
  {"leanR", {{104, 0, 22, 0, 0.2f}, {-14, 0, 12, 0, 0.2f}, {-34, 10, 14, 6}, 10}},
  {"hop", {{34, -40, 0, 90, 0.5f}, {40, -10, 4, 40, 0.3f}, {6, -3, 4}}},
  {"air", {{36, -120, 0, 170, 0.5f}, {52, -70, 0, 80, 0.3f}, {6, 3, -4}}},
};

// Where in the picture somebody stands: from its middle to the right, in its widths; how many times as far as the camera looks.
struct Place {
  float aside, far = 1;
};
// In a live the lane covers the middle. Whoever finds no place is not there.
const std::map<std::string, std::vector<Place>, std::less<>> forms{
  {"portrait", {{-0.3f}}},
  {"lead", {{-0.3f}, {0.235f, 1.5f}, {0.375f, 1.65f}}},
  {"duet", {{-0.3f}, {0.3f}}},
  {"pairs", {{-0.235f}, {0.235f}, {-0.4f, 1.2f}, {0.4f, 1.2f}}},
  {"wings", {{-0.38f}, {0.38f}, {-0.225f, 1.25f}, {0.225f, 1.25f}}},
  {"stage", {{-0.19f, 1.26f}, {0.19f, 1.26f}, {-0.36f}, {0.36f}}},
  {"finale", {{-0.17f, 1.2f}, {0.17f, 1.2f}, {-0.36f}, {0.36f}}},
  {"panels", {{-0.001f}, {0.001f}, {-0.001f}, {0.001f}}},
};

// The result refers into the map and is good only as long as the map is. A misspelt word in a
// table ends here, with the word in the message.
template<class Map> auto& find(const Map& map, std::string_view name) {
  auto found = map.find(name);
  if (found == map.end()) throw std::runtime_error("nobody knows what " + std::string(name) + " is in a dance");
  return found->second;
}

// Where isLeft is set, the constructor mirrors the moves danced from there on.
struct Standing {
  Vec3 at;
  float facing = 0;
  bool isLeft = false;
};
// Needs a form that is a key of forms once its marks are off, so the caller leaves out shots with
// a dash.
Standing standingOf(const Shot& shot, size_t who) {
  std::string_view form = shot.form;
  // The bool counts as 0 or 1 characters, so a form without the mark stays whole; the same goes
  // for the ~ at its end.
  form.remove_prefix(form.starts_with('>'));
  bool isOther = form.ends_with('~');
  form.remove_suffix(isOther);
  auto& places = find(forms, form);
  size_t place = shot.PlaceOf(who);
  // More dancers than places: the rest go a million units aside, far out of any picture, and still
  // have a spot that can be read.
  if (place >= places.size()) return {{1e6f, 0, 0}};
  auto [aside, far] = places[place];
  if (isOther) aside = -aside;
  // Size and turn change during a shot, so the middle between both ends counts. The picture is
  // 16:9 and sizes are heights, hence the width. Whoever stands farther off moves aside by as much
  // more, to appear at the same share of the width. With size 1200, turn 0 and the place {0.235,
  // 1.5}, camera is 2880, x is 0.235 * 1200 * 1.5 * 16 / 9 = 752 and z is -0.5 * 2880 = -1440.
  float size = (shot.size.x + shot.size.y) / 2, turn = (shot.turn.x + shot.turn.y) / 2, camera = 2.4f * size,
        x = aside * size * far * 16 / 9, z = (1 - far) * camera, a = turn * Engine::pi / 180;
  // She looks past the camera, a little towards the middle.
  float facing = turn - std::atan2(x, far * camera) * 180 / Engine::pi - aside * 26;
  // The place is turned along with the camera, so the form looks the same from every side. Only
  // the sign of aside tells left from right: the -0.001 of panels is practically the middle, yet
  // it counts as left and gets the mirrored moves.
  return {{x * std::cos(a) + z * std::sin(a), 0, z * std::cos(a) - x * std::sin(a)}, facing, aside < 0};
}

// Of several words with slashes between them the one that is meant.
std::string_view partOf(std::string_view words, size_t number) {
  // With more dancers than words it begins again at the first: of bold/shy~ number 3 becomes 1,
  // which is shy~. After this there are at least as many slashes as words to skip, so find always
  // meets one.
  number %= std::ranges::count(words, '/') + 1;
  for (; number > 0; number--) words.remove_prefix(words.find('/') + 1);
  return words.substr(0, words.find('/'));
}

// Rows are written for somebody in the right half, where inner is the left arm; for the left half
// the finished posture is mirrored as a whole. Only the three numbers of the sway are enlarged,
// not what MakePosture has already derived from shoulderTilt.
Posture postureOf(const Count& count, bool isMirrored) {
  auto out = MakePosture(count.inner, count.outer, count.feet, count.turn, count.nod);
  // Larger than little figures do it.
  for (auto part : {&Sway::hips, &Sway::hipTilt, &Sway::shoulderTilt}) out.sway.*part *= 1.45f;
  return isMirrored ? Mirrored(out) : out;
}

// First a little back, then there, a little too far, and still.
float arrive(float x) {
  // 1 in the middle, falling softly to 0 at a distance of half and staying there.
  auto bump = [x](float middle, float half) {
    float t = std::min(1.f, std::abs(x - middle) / half);
    return (1 - t * t) * (1 - t * t);
  };
  // The dip back is deepest at 0.14 and the overshoot highest at 0.82, with 0.08. At 1, on the
  // count itself, some 0.003 of it is left; from 1.02 on both bumps are 0 and she is still.
  return Form::Smooth(0.12f, 0.8f, x) - 0.05f * bump(0.14f, 0.14f) + 0.08f * bump(0.82f, 0.2f);
}

// The last item at or before the beat; of several on the same beat, the last of them. Before the
// first item it is the first nevertheless. The list has to be sorted by beat and must not be empty
// if the result is to be read.
template<class List> auto last(const List& list, double beat) {
  auto next = std::upper_bound(list.begin(), list.end(), beat, [](double beat, auto& item) { return beat < item.beat; });
  return next == list.begin() ? next : next - 1;
}

}

Form::Posture MakePosture(std::string_view left, std::string_view right, std::string_view feet, float turn, float nod) {
  auto& on = Steps::find(Steps::feet, feet);
  Form::Posture out{
    Steps::find(Steps::arms, left), Steps::find(Steps::arms, right), on.left, on.right, on.sway, turn, nod, -on.sway.shoulderTilt * 0.9f};
  // Nobody stands with knees quite straight, even where the table has no dip.
  out.dip = 10 + on.dip;
  return out;
}

// With who as 31, dancer 2 finds her digit at 0 and dancer 0 at 1. The others start behind the two
// named: dancer 1 gets place 2, dancer 3 gets 3. A lone dash names nobody and isn't counted, so
// everybody keeps her own number.
size_t Shot::PlaceOf(size_t dancer) const {
  if (IsNamed(dancer)) return who.find(static_cast<char>('1' + dancer));
  size_t place = std::ranges::count_if(who, [](char c) { return c != '-'; });
  for (size_t before = 0; before < dancer; before++) place += !IsNamed(before);
  return place;
}

// Goes through the song, not the table, so a section sung three times gets its rows three times,
// each time with beats of the song.
std::vector<Shot> ReadShots(const std::filesystem::path& file, const Song& song) {
  std::vector<Shot> out;
  auto rows = Engine::ReadGrid<Shot>(file);
  std::map<std::string, int> times;
  for (auto& section : song.sections) {
    auto again = fmt::format("{} {}", section.name, ++times[section.name]);
    // The second chorus takes the rows of "chorus 2" if there are any, and none of the plain
    // "chorus" then; otherwise it looks like the first.
    bool isOther = std::ranges::find(rows, again, &Shot::part) != rows.end();            // than the first time
    for (auto& row : rows) {
      if (row.part != (isOther ? again : section.name)) continue;
      // A shot lasts until the next one starts, even across sections that have no rows of their
      // own. The last is closed after the loop, with the end of the song.
      if (!out.empty()) out.back().to = (double)section.tick / ticksPerBeat + row.beat;
      out.push_back(row);
      out.back().from = (double)section.tick / ticksPerBeat + row.beat;
    }
  }
  if (out.empty()) throw std::runtime_error(file.string() + " shows no part of its song");
  out.back().to = (double)song.length / ticksPerBeat;
  return out;
}

Dance::Dance(const std::filesystem::path& file, const std::vector<Shot>& shots, size_t count) : dancers(count) {
  std::map<std::string, std::vector<Steps::Count>, std::less<>> moves;
  for (auto& row : Engine::ReadGrid<Steps::Count>(file)) moves[row.move].push_back(row);
  for (size_t who = 0; who < count; who++) {
    auto& [keys, spots] = dancers[who];
    // Spins add up over the whole song. Starting from 0 again at a shot would make her unwind all
    // her turns.
    float spun = 0;
    bool isLeft = false;
    for (size_t i = 0; i < shots.size(); i++) {
      auto& shot = shots[i];
      // The first shot is a cut in any case, as there is nowhere to walk from.
      bool isCut = !i || (shot.form != "-" && !shot.form.starts_with('>'));
      if (shot.form != "-") {
        auto [at, facing, isAtLeft] = Steps::standingOf(shot, who);
        spots.push_back({shot.from, at, facing, isCut});
        isLeft = isAtLeft;
      }
      if (shot.move == "-") continue;
      // A move goes on through shots with a dash and ends where the next one is named; 1e9 stands
      // for no such shot.
      double end = 1e9;
      for (size_t k = i + 1; k < shots.size() && end > 1e8; k++)
        if (shots[k].move != "-") end = shots[k].from;
      // Neighbours can dance different moves, as the place picks the word.
      auto name = Steps::partOf(shot.move, shot.PlaceOf(who));
      bool isOther = name.ends_with('~');
      auto& move = Steps::find(moves, name.substr(0, name.size() - isOther));
      // Together they make one picture: the left half is the mirror of the right.
      bool isMirrored = isOther != isLeft;
      // A move fills 2, 4 or 8 beats, whichever its last count fits into: with 3.5 it starts again
      // every 4. With late 0.5, place 2 starts one beat after place 0.
      double length = move.back().count > 4 ? 8 : move.back().count > 2 ? 4 : 2, start = shot.from + shot.late * shot.PlaceOf(who);
      for (; start < std::min(end, shots.back().to); start += length)
        for (size_t k = 0; k < move.size(); k++) {
          auto& on = move[k];
          double beat = start + on.count - 1;
          // This count belongs to the next move already; the 0.01 absorbs rounding.
          if (beat >= end - 0.01) break;
          spun += isMirrored ? -on.spin : on.spin;
          while (!keys.empty() && keys.back().beat > beat - 0.01) keys.pop_back();
          // Nobody moves on before a cut: behind it she is already there.
          float take = isCut && beat < shot.from + 0.01 ? 1e-6f : on.take, follows = 0.6f * (isMirrored ? -on.turn : on.turn);
          // The whole body turns by 0.6 of what the chest does, but only for this key, whereas
          // spun carries over to the next.
          keys.push_back({beat, take, Steps::postureOf(on, isMirrored), spun + follows, on.hop, on.bounce, on.face});
        }
    }
  }
}

// Copies both postures into the moment, so the bounce added below leaves the keys as they are.
Dance::Moment Dance::still(const Dancer& dancer, double beat) const {
  auto& [keys, spots] = dancer;
  auto now = Steps::last(keys, beat), next = now + 1 < keys.end() ? now + 1 : now;
  // How far the way to a key has come: for one at beat 8 with take 0.75 it is 0 at 7.25, 0.5 at
  // 7.625 and 1 at 8, and goes on growing after that.
  auto share = [&](const Key& key, double delay) { return (float)((beat - delay - key.beat) / key.take) + 1; };
  // Just after a count she is still swinging into it; before the next one she is already on her way there.
  bool leaves = next != now && share(*next, 0) > 0;
  // Before the first key has a neighbour, from and to are the same one, and she just holds it.
  auto &to = leaves ? *next : *now, &from = leaves ? *now : now > keys.begin() ? *(now - 1) : *now;
  float x = share(to, 0);
  Moment m{.from = from.posture, .to = to.posture, .mood = x > 0.4f ? to.mood : from.mood};
  m.body = Steps::arrive(x);
  // The delay is a share of take, so arms lag by the same 0.08 of the way in quick and slow moves.
  m.arms = Steps::arrive(share(to, 0.08 * to.take));
  m.facing = Engine::Lerp(from.facing, to.facing, Form::Smooth(0, 1, x));
  auto spot = Steps::last(spots, beat);
  m.at = spot->at;
  float faces = spot->facing;
  float walk = 0;
  // A walk takes 3 beats from the spot's own beat. walk is 1 halfway and 0 at both ends and later,
  // so the feet stop lifting once she is there.
  if (spot > spots.begin() && !spot->isCut) {
    float t = (float)(beat - spot->beat) / 3;
    m.at = Form::Mix((spot - 1)->at, spot->at, Form::Smooth(0, 1, t));
    faces = Engine::Lerp((spot - 1)->facing, spot->facing, Form::Smooth(0, 1, t));
    walk = std::max(0.f, 4 * t * (1 - t));
  }
  m.facing += faces;
  // A parabola reaching 0.55 beats to either side of the count: half of that away she is at three
  // quarters of the height. Up is negative. Both keys are looked at, since she may already leave
  // one while still coming down from it.
  for (auto* key : {&from, &to})
    if (float t = (float)(beat - key->beat) / 0.55f; key->hop > 0 && std::abs(t) < 1) m.at.y = -key->hop * (1 - t * t);
  // Down on the beat; knees give, the head nods, hips go from side to side.
  float on = (float)(beat - std::floor(beat)) * 2 * Engine::pi, pulse = std::pow(0.5f + 0.5f * std::cos(on), 1.4f),
        bounce = Engine::Lerp(from.bounce, to.bounce, std::clamp(m.body, 0.f, 1.f)), side = bounce * std::sin((float)beat * Engine::pi);
  // Only arms that have nearly arrived pulse with the beat; on the way it would disturb the
  // movement.
  m.arms += 0.05f * pulse * bounce * Form::Smooth(0.9f, 1, m.arms);
  // Both ends get the same addition, so it comes through whole however far she is between them.
  for (auto* posture : {&m.from, &m.to}) {
    posture->dip += (m.at.y < 0 ? 0 : 34) * pulse * bounce;
    posture->nod += 3 * pulse * bounce;
    posture->sway.hips += 9 * side;
    posture->sway.hipTilt -= 3 * side;
    posture->sway.shoulderTilt += 2.5f * side;
    posture->turn += 3 * side;
    // The left foot steps in the first half of a beat, the right one in the second, where the sine
    // is negative.
    posture->leftFoot.lift += 46 * walk * std::max(0.f, std::sin((float)beat * 2 * Engine::pi));
    posture->rightFoot.lift += 46 * walk * std::max(0.f, -std::sin((float)beat * 2 * Engine::pi));
  }
  return m;
}

Dance::Moment Dance::At(size_t who, double beat) const {
  auto& dancer = dancers[who];
  // The point that hair and skirts hang from, and where it faces, swayed and dipped as the body
  // is.
  auto body = [&](double beat) {
    auto m = still(dancer, beat);
    auto posture = Form::Between(m.from, m.to, m.body);
    float degrees = posture.turn + m.facing, lean = posture.sway.shoulderTilt;
    return std::pair{m.at + Vec3{posture.sway.hips + lean * 2, posture.dip, 0}, degrees};
  };
  auto m = still(dancer, beat);
  // What hangs is tied to her by a spring and held back by the air.
  constexpr int steps = 70;
  // Three beats before the moment are played through again in 70 steps; what happened earlier has
  // died away by then.
  constexpr double span = 3;
  constexpr float pull = 9.5f, drag = 6.2f, second = 0.4f * span / steps;      // a beat lasts about that long
  auto spot = Steps::last(dancer.spots, beat);
  // Never from before a cut, or the jump to the new place would fling her hair across the picture.
  double first = spot->isCut ? std::max(beat - span, spot->beat) : beat - span;
  auto [at, turned] = body(first);
  Vec3 speed;
  float turning = 0;
  auto [now, facing] = std::pair{at, turned};
  for (int i = 1; i <= steps; i++) {
    std::tie(now, facing) = body(Engine::Lerp(first, beat, (double)i / steps));
    // Speed first, then the place with the new speed, which keeps the spring steady. The drag of
    // 6.2 is well below twice the pull, 19, so it swings past before it settles.
    speed += ((now - at) * (pull * pull) - speed * drag) * second;
    at += speed * second;
    turning += ((facing - turned) * pull * pull - turning * drag) * second;
    turned += turning * second;
  }
  Vec3 left = (at - now) * (1 / 130.f);
  // Turns the lag from the directions of the stage into her own, the reverse of what standingOf
  // does with places.
  float a = m.facing * Engine::pi / 180, c = std::cos(a), s = std::sin(a);
  left = {left.x * c - left.z * s, left.y, left.x * s + left.z * c};
  // Longer than 0.7 is shortened to 0.7 in the same direction: a length of 1.4 is halved.
  m.drift = left * (1 / std::max(1.f, left.Length() / 0.7f));
  // In whole turns: 0.14 is about 50 degrees either way.
  m.swirl = std::clamp((turned - facing) / 360, -0.14f, 0.14f);
  return m;
}

}
