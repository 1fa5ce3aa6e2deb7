/*
 * Reads motions written as curves over beats and writes them as JSON tracks for bones and slots,
 * each motion also mirrored under its name with a ~. MakeMotions parses the lines into curves,
 * Settle adds what follows from the poses, and only then come Mirrored and ToJson, so both sides
 * share the derived curves. Beats become seconds at the very end, as a key is written. ReadEffect
 * stands apart: it loads an effect and puts a name into it.
 */
#include "Motions.h"
#include "Poses.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <map>
#include <set>
#include <sstream>
#include <stdexcept>

#include "engine/core/Math.h"
#include "engine/json/Json.h"

namespace World::Stage {

using Engine::Json;

namespace {

// The length of a beat at pace 1; with pace 2, beat 3 falls on second 3 instead of 1.5.
constexpr float secondsPerBeat = 0.5f;

// Holds number and text alike, whichever the curve needs: from 2:smile come beat 2, number 0 and
// the text smile.
struct Key {
  float beat;
  float number;
  std::string text;
};
using KeyCurve = std::vector<Key>;

// The same soft passage from key to key that the figures are played with.
float at(const KeyCurve& curve, float beat) {
  // No curve is 0, and outside its keys a curve keeps its first or last number. Beats must rise
  // strictly, or the division below would be by 0. From 0 to 10, a quarter of the way gives 1.46
  // and half of it 5.
  if (curve.empty()) return 0;
  auto next = std::find_if(curve.begin(), curve.end(), [&](auto& key) { return key.beat >= beat; });
  if (next == curve.begin()) return next->number;
  if (next == curve.end()) return curve.back().number;
  auto& before = *(next - 1);
  float t = (beat - before.beat) / (next->beat - before.beat);
  return before.number + (next->number - before.number) * (0.5f - 0.5f * std::cos(t * Engine::pi));
}

class Motion {
public:
  std::string name;
  float beats = 4;
  std::map<std::string, KeyCurve> curves;
  float pace = 1;                              // beats of the song for one of the motion

  // The same to the other side.
  Motion Mirrored() const {
    // Pace and curves are copied as they are now, so both have to be settled before.
    Motion other{name + "~", beats, {}, pace};
    for (auto& [key, points] : curves) {
      auto& turned = other.curves[key] = points;
      // Only what goes sideways changes its sign; heights such as dip, high and jump are the same
      // on both sides.
      for (const char* leaning : {"shift", "lean", "chest", "head", "tips"})
        if (key == leaning)
          for (auto& point : turned) point.number = -point.number;
      // A pose that already has its ~ loses it, so mirroring twice leads back to the start.
      if (key == "pose")
        for (auto& point : turned) point.text.back() == '~' ? point.text.pop_back() : point.text.push_back('~');
    }
    return other;
  }

  Json ToJson() const {
    Json::Map bones, slots, motion;
    strike(slots);
    for (const char* bone : {"chest", "head", "tips"}) add(bones, bone, "rotate", {{"angle", {{bone, 1}}}});
    add(bones, "hip", "translate", {{"x", {{"shift", 1}}}, {"y", {{"dip", -1}, {"high", 1}}}});
    add(bones, "root", "rotate", {{"angle", {{"lean", 1}}}});
    add(bones, "root", "translate", {{"x", {}}, {"y", {{"jump", 1}}}});
    // The scale of y has no curve and takes the constant 1; left at 0, she would be flat. Without
    // keys for flip there is no such track at all.
    if (!curve("flip").empty()) add(bones, "root", "scale", {{"x", {{"flip", 1}}}, {"y", {}}}, 0, 1);
    Json::List faces;
    for (auto& key : curve("face")) faces.push_back(entry(key.beat, {{"name", Json(key.text)}}));
    if (!faces.empty()) slots["face"] = Json(Json::Map{{"attachment", Json(std::move(faces))}});
    motion["bones"] = Json(std::move(bones));
    motion["slots"] = Json(std::move(slots));
    return Json(std::move(motion));
  }

  // How high the poses carry the neck, how they tilt the head and all of her, and what goes on meanwhile.
  void Settle() {
    // The reference stays good while other curves are added below, as a std::map doesn't move its
    // entries.
    auto& poses = curves["pose"];
    if (poses.empty()) return;
    constexpr float quick = 0.22f, step = 0.4f;
    KeyCurve high, head, lean;
    for (auto& key : poses) {
      auto& pose = StagePoseOf(key.text);
      float side = key.text.ends_with('~') ? 1 : -1;
      for (auto [curve, value] :
        {std::pair{&high, (BonesOf(pose).floor - standing) * units}, {&head, pose.posture.headTilt * side}, {&lean, pose.lean * side}}) {
        // The old value is held until 0.22 beats before the next pose, so that she doesn't drift
        // there all the time: poses at 0 and 2 give keys at 0, 1.78 and 2. Poses closer together
        // get no such key, which would lie before the last one.
        if (!curve->empty() && key.beat - quick > curve->back().beat) curve->push_back({key.beat - quick, curve->back().number, {}});
        curve->push_back({key.beat, value, {}});
      }
    }
    curves["high"] = high;
    curves["lean"] = lean;
    // Unlike high and lean, a head curve from the file has precedence over the poses.
    if (curves["head"].empty()) curves["head"] = head;
    // Between two poses she sways with the beat, and bounces.
    constexpr float sway = 3.2f, bounce = 1.6f;
    auto& chest = curves["chest"];
    // A motion of 4 beats without chest keys gets five, from 0 to 4, changing sides on each beat,
    // so its end fits its beginning.
    for (float beat = 0; chest.size() < static_cast<size_t>(beats) + 1; beat++)
      chest.push_back({beat, std::fmod(beat, 2.f) < 1 ? sway : -sway, {}});
    // Changes the curves in place, so Settle may run only once per motion: a second time would
    // turn a dip of 10 from 16 into 25.6.
    for (auto& key : curves["dip"]) key.number *= bounce;
    for (auto& key : curves["shift"]) key.number *= step;        // her feet stay on the floor
  }

private:
  // Whole bodies, which come over another one on the way.
  void strike(Json::Map& slots) const {
    constexpr float before = 0.2f, arrives = 0.07f;
    Json::List keys;
    std::string last;
    for (auto& key : curve("pose")) {
      std::string via = StagePoseOf(key.text).via;
      // For a pose on beat 2, via shows at 1.8 and the pose itself at 1.93. Via is left out at the
      // very start, or where she is in it already, mirrored or not.
      if (key.beat > before && via != key.text && !last.starts_with(via)) keys.push_back(entry(key.beat - before, {{"name", Json(via)}}));
      keys.push_back(entry(std::max(0.f, key.beat - arrives), {{"name", Json(key.text)}}));
      last = key.text;
    }
    if (keys.empty()) return;
    // The three slots get the same keys, so the parts of a body change at the same instant.
    for (const char* slot : {"body", "front", "held"}) slots[slot] = Json(Json::Map{{"attachment", Json(keys)}});
  }

  using Parts = std::vector<std::pair<std::string, float>>;

  const KeyCurve& curve(const std::string& key) const {
    // Lives as long as the program, so a reference to it can be returned for a curve that isn't
    // there.
    static const KeyCurve none;
    auto found = curves.find(key);
    return found == curves.end() ? none : found->second;
  }

  static Json rounded(float value) { return Json(std::round(value * 1000) / 1000.0); }

  Json entry(float beat, std::initializer_list<std::pair<std::string, Json>> values) const {
    Json::Map key;
    key["time"] = rounded(beat * secondsPerBeat * pace);
    for (auto& [name, value] : values) key[name] = value;
    return Json(std::move(key));
  }

  // One track from the sum of several curves, with a key wherever one of them has one.
  void add(Json::Map& bones, const std::string& bone, const char* kind, const std::vector<std::pair<std::string, Parts>>& values,
    float start = 0, float constant = 0) const {
    // Sorted and without duplicates, so curves with keys on the same beat share one.
    std::set<float> times;
    for (auto& [name, parts] : values)
      for (auto& [key, factor] : parts)
        for (auto& k : curve(key)) times.insert(k.beat);
    if (times.empty()) return;
    // Every track reaches from the first to the last beat of its motion, whatever keys it has.
    times.insert(0);
    times.insert(beats);
    Json::List keys;
    for (float time : times) {
      Json::Map key;
      key["time"] = rounded(time * secondsPerBeat * pace);
      for (auto& [name, parts] : values) {
        // A value without curves is a constant, such as the 1 of the scale.
        float sum = parts.empty() ? start + constant : start;
        for (auto& [part, factor] : parts) sum += at(curve(part), time) * factor;
        key[name] = rounded(sum);
      }
      // The same cosine passage as in at, so a single curve looks between its keys as it does
      // there.
      if (time > 0) key["ease"] = Json("InOutSine");
      keys.push_back(Json(std::move(key)));
    }
    // Root gets up to three tracks from separate calls; the earlier ones have to be carried over.
    Json::Map tracks = bones[bone].Entries();
    tracks[kind] = Json(std::move(keys));
    bones[bone] = Json(std::move(tracks));
  }
};

}

std::string MakeMotions(const std::filesystem::path& file, float pace) {
  std::ifstream in(file);
  if (!in) throw std::runtime_error("cannot open " + file.string());
  std::vector<Motion> motions;
  int number = 0;
  for (std::string line; std::getline(in, line);) {
    number++;
    auto fail = [&](const std::string& what) { throw std::runtime_error(file.string() + ":" + std::to_string(number) + ": " + what); };
    std::istringstream words(line);
    std::string first;
    if (!(words >> first) || first[0] == '#') continue;
    if (first == "motion") {
      auto& motion = motions.emplace_back();
      if (!(words >> motion.name >> motion.beats) || motion.beats <= 0) fail("a motion has a name and a number of beats");
      continue;
    }
    if (motions.empty()) fail("first comes the motion's name");
    // A curve may go on in a later line of the same motion, as long as its beats keep rising.
    auto& curve = motions.back().curves[first];
    for (std::string word; words >> word;) {
      auto colon = word.find(':');
      if (colon == word.npos) fail(word + " lacks its beat");
      Key key{std::strtof(word.c_str(), nullptr), std::strtof(word.c_str() + colon + 1, nullptr), word.substr(colon + 1)};
      // Equal beats are refused too, since at divides by the distance between neighbours.
      if (key.beat > motions.back().beats || (!curve.empty() && key.beat <= curve.back().beat))
        fail("the beat of " + word + " is out of order");
      curve.push_back(std::move(key));
    }
  }
  Json::Map all;
  for (auto& motion : motions) {
    motion.pace = pace;
    motion.Settle();
    // A later motion of the same name replaces the earlier one.
    for (auto& one : {motion, motion.Mirrored()}) all[one.name] = one.ToJson();
  }
  return Json::Stringify(Json(std::move(all)));
}

std::string ReadEffect(const std::filesystem::path& world, const std::string& file, const std::string& name) {
  std::ifstream in(world / "stage/effects" / (file + ".xml"));
  if (!in) throw std::runtime_error("there is no effect " + file);
  std::string text{std::istreambuf_iterator(in), {}};
  // Only the first NAME in quotes is replaced; the step of 1 leaves the quotes standing. A text
  // without it comes back unchanged.
  if (auto at = text.find("\"NAME\""); at != text.npos) text.replace(at + 1, 4, name);
  return text;
}

}
