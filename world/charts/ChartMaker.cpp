/*
 * Writes a playable chart for a song and judges charts. Moments gathers what can be heard, with a
 * weight for each; Choose keeps the weightiest that lie far enough apart for the difficulty; Maker
 * walks through them in order of time and finds a hand, a lane and a kind of note. When each hand
 * is free, where it struck and what it holds is carried from note to note, so the order of the
 * steps matters. AddTriggers needs the sorted notes, while ChartLevel and CheckChart read a
 * finished chart by itself.
 */
#include "ChartMaker.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <fmt/format.h>
#include <utility>

namespace World {
namespace {

using enum ChartNoteType;

struct Taste {
  float rate;             // moments a second in a song of middling pace
  float share;            // of all that is heard, at most
  float gap;              // seconds between one moment and the next
  float sameHand;         // seconds a hand needs to come back
  float hold;             // shortest hold, seconds
  int size;
  float doubles;          // how strong a hit must be for both hands, 9 for never
  float doubleEvery;      // seconds
  float flickEvery;
  float slideEvery;       // holds that move along the tune
  bool sky;
  bool flickEnds;
};

Taste TasteOf(ChartDifficulty difficulty) {
  switch (difficulty) {
    case ChartDifficulty::Easy: return {1.1f, 0.30f, 0.52f, 0.52f, 1.2f, 3, 9, 99, 12, 99, false, false};
    case ChartDifficulty::Normal: return {1.9f, 0.48f, 0.32f, 0.34f, 0.9f, 2, 0.95f, 8, 8, 16, false, true};
    case ChartDifficulty::Hard: return {3.0f, 0.68f, 0.162f, 0.28f, 0.75f, 2, 0.9f, 3.2f, 5, 9, true, true};
    case ChartDifficulty::Expert: return {4.3f, 0.86f, 0.140f, 0.21f, 0.7f, 2, 0.75f, 1.4f, 3.4f, 6, true, true};
    case ChartDifficulty::Legend: return {5.6f, 1, 0.095f, 0.156f, 0.6f, 1, 0.5f, 0.8f, 2.4f, 5, true, true};
    case ChartDifficulty::Another: return {4.6f, 0.88f, 0.130f, 0.20f, 0.6f, 1, 0.75f, 1.2f, 4, 2.5f, true, true};
    case ChartDifficulty::Variety: return {3.2f, 0.70f, 0.195f, 0.28f, 0.6f, 2, 0.9f, 3, 1.2f, 4, true, true};
  }
  return {};
}

// What a lesson brings while such a section lasts. Before the first of them there are only taps, after the last one everything.
struct LessonPart {
  std::string_view section;
  float hold, flickEvery, slideEvery;
  bool sky, isNew;                               // after a rest in which the player sees what is coming
};
constexpr float never = 99;
constexpr LessonPart lessonParts[]{{"verse", never, never, never, false, false}, {"verse2", 0.7f, never, never, false, true},
  {"pre", never, 1.5f, never, false, true}, {"chorus", never, never, 3, false, true}, {"chorusb", 1, 4, 8, false, false},
  {"inter", 1, 4, 8, false, false}, {"quiet", 0.55f, 6, never, true, true}};

struct Moment {
  int tick = 0, length = 0;
  float height = 0.5f;    // of the tune within its section: left to right
  float weight = 0;
  float hit = 0;          // how hard the band strikes
  bool tune = false, phraseEnd = false;
};

float Meter(int tick) {
  int within = tick % ticksPerBar;
  return within == 0 ? 2.2f : within == 2 * ticksPerBeat ? 1.7f : within % ticksPerBeat == 0 ? 1.3f : within % 24 == 0 ? 0.6f : 0.1f;
}

const Section& SectionAt(const Song& song, int tick) {
  // Finds the first section that begins after the tick, then goes one back. A tick before the
  // first section gets the first one. There must be at least one section, and they must stand in
  // order of tick.
  auto next = std::ranges::upper_bound(song.sections, tick, {}, &Section::tick);
  return next == song.sections.begin() ? *next : *std::prev(next);
}

// The tune is the singer; where he rests for a beat, whoever answers him.
std::vector<Moment> Moments(const Song& song) {
  std::vector<Moment> moments;
  std::vector<bool> taken(song.length / ticksPerBeat + 2);
  // Earlier names win: a track further on only gets in where those before it have left the beats
  // free.
  for (auto name : {"lead", "hook", "box", "clarinet", "flute", "sax", "brass", "glass", "bells", "piano"}) {
    auto* track = song.Find(name);
    if (!track) continue;
    // Kept aside until the track is done, or its own notes would block each other within a beat.
    std::vector<int> beats;
    for (size_t i = 0; i < track->notes.size(); ++i) {
      auto& note = track->notes[i];
      if (!moments.empty() && moments.back().tick == note.tick && moments.back().tune) continue;      // a chord is one moment
      bool free = true;
      for (int beat = note.tick / ticksPerBeat; beat <= (note.tick + std::min(note.length, 2 * ticksPerBeat) - 1) / ticksPerBeat; ++beat)
        free = free && !taken[beat];
      if (!free) continue;
      auto section = std::find_if(song.sections.rbegin(), song.sections.rend(), [&](auto& s) { return s.tick <= note.tick; });
      int low = 127, high = 0;
      for (auto& other : track->notes)
        if (other.tick >= section->tick && other.tick < section->tick + section->length) {
          low = std::min(low, other.pitch);
          high = std::max(high, other.pitch);
        }
      // With 60 as the lowest and 72 as the highest pitch of this section, a 66 has height 0.5. A
      // section on one pitch also gets 0.5, the middle.
      Moment moment{note.tick, note.length, high > low ? (note.pitch - low) / static_cast<float>(high - low) : 0.5f};
      // A note of 96 ticks on the first beat of a bar weighs 2 + 2.2 + 1 = 5.2. A drum there of
      // worth 1.5 and velocity 1 gets 1.5 + 0.88 = 2.38, so the tune goes first.
      moment.weight = 2 + Meter(note.tick) + std::min(1.f, note.length / 96.f);
      moment.tune = true;
      auto next = std::find_if(track->notes.begin() + i, track->notes.end(), [&](auto& other) { return other.tick > note.tick; });
      moment.phraseEnd = next == track->notes.end() || next->tick - note.tick - note.length >= ticksPerBeat;
      moments.push_back(moment);
      for (int beat = note.tick / ticksPerBeat; beat <= (note.tick + note.length - 1) / ticksPerBeat; ++beat) beats.push_back(beat);
    }
    for (int beat : beats) taken[std::min<size_t>(beat, taken.size() - 1)] = true;
  }
  std::sort(moments.begin(), moments.end(), [](auto& a, auto& b) { return a.tick < b.tick; });

  std::vector<Moment> drums;
  for (auto& track : song.tracks) {
    if (track.instrument != "machine" && !track.instrument.starts_with("kit:")) {
      // What accompanies fills the gaps of the densest charts.
      for (auto& note : track.notes)
        drums.push_back({note.tick, 0, std::clamp((note.pitch - 48) / 36.f, 0.f, 1.f), 0.3f + Meter(note.tick) * 0.35f});
      continue;
    }
    for (auto& note : track.notes) {
      float worth = note.pitch == 49 || note.pitch == 57           ? 1.5f
        : note.pitch == 38 || note.pitch == 39                     ? 1.1f
        : note.pitch == 36                                         ? 0.9f
        : note.pitch == 47 || note.pitch == 41 || note.pitch == 50 ? 0.9f
                                                                   : 0;
      if (worth == 0 || note.velocity < 0.5f) continue;
      // A drum under the tune makes no moment of its own; its strength goes to the tune's, where
      // it can earn a flick or a second hand.
      auto same = std::find_if(moments.begin(), moments.end(), [&](auto& m) { return m.tick == note.tick; });
      float hit = worth * note.velocity;
      if (same != moments.end()) same->hit = std::max(same->hit, hit);
      else drums.push_back({note.tick, 0, 0.5f + (note.pitch == 36 ? -0.3f : 0.3f), hit + Meter(note.tick) * 0.4f, hit});
    }
  }
  // The heaviest of each tick must stand first, because unique keeps the first one. The weights
  // are swapped between the sides to sort them downwards.
  std::sort(drums.begin(), drums.end(),
    [](auto& a, auto& b) { return std::tie(a.tick, b.weight, a.height) < std::tie(b.tick, a.weight, b.height); });
  drums.erase(std::unique(drums.begin(), drums.end(), [](auto& a, auto& b) { return a.tick == b.tick; }), drums.end());
  std::erase_if(
    drums, [&](auto& drum) { return std::any_of(moments.begin(), moments.end(), [&](auto& moment) { return moment.tick == drum.tick; }); });
  moments.insert(moments.end(), drums.begin(), drums.end());
  for (auto& moment : moments) moment.weight += SectionAt(song, moment.tick).IsClimax() ? 0.8f : 0;
  std::sort(moments.begin(), moments.end(), [](auto& a, auto& b) { return a.tick < b.tick; });
  return moments;
}

// The same place in the first section of that name: where the music comes again, so does its chart.
int FirstTick(const Song& song, int tick) {
  auto& section = SectionAt(song, tick);
  // The search cannot fail, since the section itself bears the name. If a chorus begins at 2000
  // and again at 6000, tick 6048 gives 2048.
  return std::ranges::find(song.sections, section.name, &Section::name)->tick + tick - section.tick;
}

// What matters most comes first, the rest finds room between, until there is as much as wanted.
std::vector<Moment> Choose(const Song& song, std::vector<Moment> moments, float shortest, size_t wanted) {
  int gap = static_cast<int>(std::ceil(shortest / song.Seconds(1) - 0.5f));
  // Of equals, every other bar comes first, so that no part of the song is served before the rest.
  auto turn = [](int tick) {
    // The lowest number is served first: of every eight, bars 7, 3, 5, 1, 6, 2, 4, 0, so the odd
    // ones fill up before the even ones.
    int bar = tick / ticksPerBar;
    return (bar & 1 ? 0 : 4) + (bar & 2 ? 0 : 2) + (bar & 4 ? 0 : 1);
  };
  auto order = [&](const Moment& moment) {
    int first = FirstTick(song, moment.tick);
    // Weights count in whole quarters, so that the turn can decide: 5.2 becomes 20, as does 5.0.
    // The place is that in the first section of the name, so repeats of equal weight stand next to
    // each other.
    return std::tuple(-static_cast<int>(moment.weight * 4), turn(first), first);
  };
  std::ranges::sort(moments, [&](auto& a, auto& b) { return std::pair(order(a), a.tick) < std::pair(order(b), b.tick); });
  std::vector<Moment> chosen;
  for (const Moment* before = nullptr; auto& moment : moments) {
    // Stops only where the order changes, so that a place and its repeats are judged together; the
    // result may exceed what was wanted.
    if (before && chosen.size() >= wanted && order(moment) != order(*before)) break;
    before = &moment;
    auto next = std::ranges::lower_bound(chosen, moment.tick, {}, &Moment::tick);
    if (next != chosen.end() && next->tick - moment.tick < gap) continue;
    if (next != chosen.begin() && moment.tick - std::prev(next)->tick < gap) continue;
    chosen.insert(next, moment);
  }
  return chosen;
}

// Where the tune is silent for long, the band goes on.
void FillRests(const Song& song, const std::vector<Moment>& moments, float shortest, std::vector<Moment>& chosen) {
  constexpr float longest = 2.4f;
  for (size_t i = 0; i < chosen.size(); ++i) {
    int before = i ? chosen[i - 1].tick : 0;
    if (song.Seconds(chosen[i].tick - before) <= longest) continue;
    // A new moment must lie at least 0.8 seconds from both sides, so the filling comes to an end.
    auto isFar = [&](int from, int to) { return song.Seconds(to - from) >= std::max(shortest, longest / 3); };
    const Moment* best = nullptr;
    for (auto& moment : moments)
      if (isFar(before, moment.tick) && isFar(moment.tick, chosen[i].tick) && (!best || moment.weight > best->weight)) best = &moment;
    // Going back by one looks again at the piece before the new moment, then at the one after it;
    // either may still be too long. At i = 0 the index wraps round, and the loop's increment
    // brings it back to 0.
    if (best) chosen.insert(chosen.begin() + static_cast<ptrdiff_t>(i--), *best);
  }
}

std::vector<Moment> Choose(const Song& song, const Taste& taste) {
  auto moments = Moments(song);
  float seconds = static_cast<float>(song.Seconds(song.length));
  float tune = std::ranges::count_if(moments, [](auto& moment) { return moment.tune || moment.hit > 0.6f; }) / seconds;
  constexpr float seen = 1.7f;                   // seconds until the road shows the first note
  std::erase_if(moments, [&](auto& moment) { return moment.tick < ticksPerBar || song.Seconds(moment.tick) < seen; });
  // A quiet song has fewer notes than the hardest chart would like; the easier ones leave out their part all the same.
  float all = static_cast<float>(Choose(song, moments, TasteOf(ChartDifficulty::Legend).gap, moments.size()).size());
  // A song of 200 seconds with 4.5 strong moments a second has factor 1, so Normal asks for 1.9 *
  // 200 = 380. If all is 700, its share is 336, and the smaller number counts.
  float wanted = std::min(taste.rate * seconds * std::clamp(tune / 4.5f, 0.72f, 1.2f), taste.share * all);
  auto chosen = Choose(song, moments, taste.gap, static_cast<size_t>(wanted));
  FillRests(song, moments, taste.gap, chosen);
  return chosen;
}

// Gives the chosen moments to two hands, 0 left and 1 right. Make works once: it moves the chart
// out and leaves the state as the last note made it. The song is kept by reference and must
// outlive the Maker.
class Maker {
public:
  Maker(const Song& song, ChartDifficulty difficulty, bool isLesson) : song(song), taste(TasteOf(difficulty)), isLesson(isLesson) {
    moments = Choose(song, taste);
    if (isLesson) MakeRoom();
  }

  Chart Make() {
    // An index, because Hold and Slide take later moments out of the list on the way; the current
    // one keeps its place.
    for (at = 0; at < moments.size(); ++at) {
      auto& moment = moments[at];
      float now = Time(moment.tick);
      BeginSection(moment.tick);
      int hand = PickHand(moment, now);
      if (hand < 0) continue;
      // Must be read before lastTime moves on. On Expert, notes less than 0.21 * 1.5 = 0.315
      // seconds apart count as taking turns.
      isTurn = now - lastTime < taste.sameHand * 1.5f;
      lastHand = hand;
      lastTime = now;
      // Slide is asked first, as it needs several notes of the tune and Hold would take the first
      // of them.
      if (moment.tune && (Slide(moment, hand, now) || Hold(moment, hand, now))) continue;
      bool flick = now - lastFlick >= taste.flickEvery && (moment.phraseEnd || moment.hit > 0.7f || isLesson);
      bool both =
        !flick && moment.hit >= taste.doubles && now - lastDouble >= taste.doubleEvery && freeAt[1 - hand] <= now && Room(now) > 0.158f;
      if (flick) lastFlick = now;
      int lane = both || Held(1 - hand, now) ? Lane(moment, hand, now) : Wander(FreeLane(moment, hand, now), hand, now);
      Put(moment.tick, flick ? Flick : Tap, lane, hand);
      freeAt[hand] = now + taste.sameHand + (flick ? 0.06f : 0);
      if (both) {
        lastDouble = now;
        // Mirrored: size 2 on lane 1 puts the partner on 7 - 2 - 1 = 4.
        Put(moment.tick, Tap, chartLanes - taste.size - lane, 1 - hand);
        // Both hands are free again just before the next moment, or it would find none and be
        // lost. Room was over 0.158 and the smallest sameHand is 0.156, so the wait stays above
        // the 0.155 that CheckChart asks for.
        freeAt[0] = freeAt[1] = now + std::min(taste.sameHand, Room(now) - 0.001f);
      }
    }
    // Holds and slides wrote their ends ahead of time, and all that follows needs neighbours side
    // by side.
    std::sort(chart.notes.begin(), chart.notes.end(), [](auto& a, auto& b) { return std::tie(a.tick, a.lane) < std::tie(b.tick, b.lane); });
    for (size_t i = 1; i < chart.notes.size(); ++i)
      if (auto &one = chart.notes[i - 1], &other = chart.notes[i]; Collide(one, other)) {
        // A single flick gives way before the end of a hold does; with two such ends the second
        // one becomes plain.
        if (one.type == Flick) one.type = Tap;
        else other.type = other.type == Flick ? Tap : LongEnd;
      }
    SetSkills();
    return std::move(chart);
  }

private:
  // As if nothing had been before: the same notes lie in the same places.
  void BeginSection(int tick) {
    auto* now = &SectionAt(song, tick);
    if (std::exchange(section, now) == now) return;
    holds = slides = lastHand = onTheSpot = 0;
    float start = Time(now->tick);
    // Or the other hand would begin, and all would lie elsewhere.
    std::erase_if(chart.notes, [&](auto& note) { return (note.type == Tap || note.type == Flick) && start - Time(note.tick) < 0.157f; });
    for (int hand : {0, 1})
      if (!Held(hand, start)) freeAt[hand] = std::min(freeAt[hand], start);
    // Far enough back for the first note to choose its hand by height, not by turns.
    lastTime = start - 9;
    lastDouble = start - taste.doubleEvery;
    // The first flick waits half its usual time, on Expert 1.7 seconds. In a lesson this still
    // uses the wait of the section before, as Teach comes last: after a wait of 99, a section that
    // allows flicks may have one at once.
    lastFlick = start - taste.flickEvery / 2;
    lastSlide = start - taste.slideEvery / 2;
    if (isLesson) Teach(tick);
  }

  void MakeRoom() {
    constexpr int toLook = 4 * ticksPerBeat;
    std::erase_if(moments, [](auto& moment) { return moment.tick < 2 * ticksPerBar; });
    for (auto& part : lessonParts)
      if (auto begins = std::ranges::find(song.sections, part.section, &Section::name); part.isNew && begins != song.sections.end())
        std::erase_if(moments, [&](auto& moment) { return moment.tick >= begins->tick - toLook && moment.tick < begins->tick; });
  }

  void Teach(int tick) {
    auto part = std::ranges::find(lessonParts, section->name, &LessonPart::section);
    // A section without a row gets the first one, taps only, in the first half of the song, and
    // the last one, quiet, in the second.
    if (part == std::end(lessonParts)) part = tick < song.length / 2 ? std::begin(lessonParts) : std::prev(part);
    taste.hold = part->hold;
    taste.flickEvery = part->flickEvery;
    taste.slideEvery = part->slideEvery;
    taste.sky = part->sky;
    ringsOn = part->isNew && part->hold < never;
  }

  float Time(int tick) const { return static_cast<float>(song.Seconds(tick)); }
  float Room(float now) const { return at + 1 < moments.size() ? Time(moments[at + 1].tick) - now : 9; }
  bool Held(int hand, float now) const { return heldUntil[hand] > now - 0.01f; }

  // Hands take turns when it goes fast; otherwise the tune goes to the side where it is.
  int PickHand(const Moment& moment, float now) const {
    int wanted = now - lastTime < taste.sameHand * 1.5f ? 1 - lastHand : moment.height > 0.5f ? 1 : moment.height < 0.5f ? 0 : 1 - lastHand;
    if (freeAt[wanted] <= now) return wanted;
    return freeAt[1 - wanted] <= now ? 1 - wanted : -1;
  }

  float Place(const Moment& moment, int lanes) const {
    return std::clamp(moment.height, 0.f, 1.f) * static_cast<float>(lanes - taste.size);
  }

  // The left hand never reaches over the right one; close upon each other they need room.
  int KeepApart(int lane, int hand, float now) const {
    float passed = now - struckAt[1 - hand];
    if (passed > 0.5f) return lane;
    // With size 2 and the left hand on lane 3 a tenth of a second ago, the right hand starts at
    // lane 5; from 0.22 seconds on, lane 4 will do. The edge of the road outranks the distance.
    int apart = passed < 0.22f ? taste.size : 1;
    return hand ? std::max(lane, std::min(lanes[0] + apart, chartLanes - taste.size)) : std::min(lane, std::max(lanes[1] - apart, 0));
  }
  // Beside a hand that holds, the other one has the rest of the road. A hold leaves enough of it.
  int Lane(const Moment& moment, int hand, float now, int width = 3) const {
    int from = hand ? chartLanes - width : 0, to = from + width;
    // A left hold of size 2 on lane 1 has its edge at 3, so the right hand gets lanes 3 to 6. A
    // right hold leaves the left hand the lanes below its own.
    if (Held(1 - hand, now)) (hand ? from : to) = heldEdge[1 - hand];
    int lane = from + static_cast<int>(std::lround(Place(moment, to - from)));
    // A quick hand moves three lanes at most. The inner min and max draw the limits towards its
    // part of the road, or a hand coming from afar would be kept outside of it.
    if (now - struckAt[hand] < 0.4f) lane = std::clamp(lane, std::min(lanes[hand] - 3, to - taste.size), std::max(lanes[hand] + 3, from));
    return KeepApart(lane, hand, now);
  }
  // Otherwise the whole width belongs to the tune. Hands that take turns stand around it, and go no faster than they can.
  int FreeLane(const Moment& moment, int hand, float now) const {
    int last = chartLanes - taste.size, aside = isTurn ? (hand ? 1 : -1) : 0;
    int lane = std::clamp(static_cast<int>(std::lround(Place(moment, chartLanes))) + aside, 0, last);
    // After 0.2 seconds that is 1 + 1 = 2 lanes, after half a second 1 + 4 = 5.
    int reach = 1 + static_cast<int>((now - struckAt[hand]) * 9);
    return KeepApart(std::clamp(lane, std::max(lanes[hand] - reach, 0), std::min(lanes[hand] + reach, last)), hand, now);
  }

  // Hands that have drummed for long on the same spots go on beside them.
  int Wander(int lane, int hand, float now) {
    constexpr int longest = 8;
    // Counts for both hands together, and a note on a new lane starts it anew. The eighth repeat
    // moves one lane aside.
    onTheSpot = lane == lanes[hand] ? onTheSpot + 1 : 0;
    if (onTheSpot < longest) return lane;
    onTheSpot = 0;
    return KeepApart(lane + taste.size < chartLanes ? lane + 1 : lane - 1, hand, now);
  }

  void Put(int tick, ChartNoteType type, int lane, int hand) {
    chart.notes.push_back({tick, type, lane, taste.size, hand});
    // The start of a hold sets the edge afresh; later parts only push it outwards, so that it
    // covers the widest point of a slide when the other hand asks for room.
    if (StartsHold(type)) heldEdge[hand] = hand ? lane : lane + taste.size;
    else heldEdge[hand] = hand ? std::min(heldEdge[1], lane) : std::max(heldEdge[0], lane + taste.size);
    lanes[hand] = lane;
    struckAt[hand] = Time(tick);
  }

  bool Hold(Moment moment, int hand, float now) {
    if (ringsOn) {
      if (now - lastRing < 2.4f) return false;
      lastRing = now;
      RingOn(moment);
    }
    float length = Time(moment.tick + moment.length) - now;
    if (length < taste.hold || moment.length < ticksPerBeat) return false;
    int last = std::min(moment.tick + moment.length, section->tick + section->length - 24);
    if (at + 1 < moments.size() && moments[at + 1].tune) last = std::min(last, moments[at + 1].tick - 12);
    int end = LastHeard(last);                   // who lets go with the music is right
    if (Time(end) - now < 0.4f) return false;
    ++holds;
    // In a lesson the part alone decides. Otherwise, counting all holds of the section, every
    // second one is sky if the tune is high, and numbers 1, 6 and 11 if it is not.
    bool sky = taste.sky && (isLesson || (moment.height > 0.55f ? holds % 2 == 0 : holds % 5 == 1));
    bool flick = !sky && taste.flickEnds && moment.phraseEnd && holds % 3 != 0;
    int lane = Lane(moment, hand, now, 4);
    Put(moment.tick, sky ? SkyLongStart : LongStart, lane, hand);
    Put(end, sky ? SkyLongEnd : flick ? LongEndFlick : LongEnd, lane, hand);
    heldUntil[hand] = Time(end);
    freeAt[hand] = Time(end) + taste.sameHand + (flick || sky ? 0.08f : 0);
    return true;
  }

  // When the band strikes last, up to there.
  int LastHeard(int tick) const {
    // Needs each track in order of tick. With nothing heard up to there it gives 0, which Hold
    // then finds too short.
    int last = 0;
    for (auto& track : song.tracks) {
      auto next = std::ranges::upper_bound(track.notes, tick, {}, &Note::tick);
      if (next != track.notes.begin()) last = std::max(last, std::prev(next)->tick);
    }
    return last;
  }

  // Whoever holds for the first time has two beats for it, and nothing else to do.
  void RingOn(Moment& moment) {
    moment.length = std::max(moment.length, 2 * ticksPerBeat);
    int from = moment.tick, until = from + moment.length + ticksPerBeat;
    std::erase_if(moments, [=](auto& other) { return other.tick > from && other.tick < until; });
  }

  // One finger follows the tune over several notes while the other one drums.
  bool Slide(const Moment& moment, int hand, float now) {
    if (now - lastSlide < taste.slideEvery) return false;
    std::vector<const Moment*> steps{&moment};
    for (size_t next = at + 1; next < moments.size() && steps.size() < 5; ++next) {
      if (moments[next].tick >= section->tick + section->length) break;
      if (!moments[next].tune) continue;
      auto& last = *steps.back();
      if (moments[next].tick - last.tick > ticksPerBeat * 2 || Time(moments[next].tick) - Time(last.tick) < 0.17f || last.phraseEnd) break;
      steps.push_back(&moments[next]);
    }
    if (steps.size() < 3 || Time(steps.back()->tick) - now > 3) return false;
    lastSlide = now;
    ++slides;
    // Within a section, slides 2, 4 and 6 are sky if the taste has any; 3 and 7 end with a flick
    // where they are not sky and the difficulty allows it.
    bool sky = taste.sky && slides % 2 == 0;
    auto end = sky ? SkyLongEnd : taste.flickEnds && slides % 4 == 3 ? LongEndFlick : LongEnd;
    int lane = Lane(moment, hand, now, 4);
    for (size_t i = 0; i < steps.size(); ++i) {
      bool first = i == 0, last = i + 1 == steps.size();
      int wanted = Lane(*steps[i], hand, now, 4);
      // One lane a step, whatever the tune does: wanted 0, 3, 3 becomes 0, 1, 2. CheckChart allows
      // two.
      lane = std::clamp(wanted, lane - 1, lane + 1);
      Put(steps[i]->tick, first ? (sky ? SkyLongStart : LongStart) : last ? end : sky ? SkyLongMiddle : LongMiddle, lane, hand);
    }
    heldUntil[hand] = Time(steps.back()->tick);
    freeAt[hand] = heldUntil[hand] + taste.sameHand + (end == LongEnd ? 0 : 0.08f);
    // The tune is spent; the other hand gets what the drums play meanwhile, off the joints of the slide.
    int until = steps.back()->tick, from = moment.tick;
    // The steps point into this list and are stale from here on, which is why both ticks were read
    // before.
    std::erase_if(moments, [&](auto& other) { return other.tune && other.tick > from && other.tick <= until; });
    return true;
  }

  // Nine of them, as evenly as the plain taps allow.
  void SetSkills() {
    std::vector<ChartNote*> taps;
    // The second round, with paired taps and flicks, runs only if there are fewer than nine lone
    // taps. Its test leaves out the lone ones, so none is listed twice.
    for (bool strict : {true, false}) {
      for (size_t i = 0; i < chart.notes.size(); ++i) {
        auto& note = chart.notes[i];
        bool alone =
          (i == 0 || chart.notes[i - 1].tick != note.tick) && (i + 1 == chart.notes.size() || chart.notes[i + 1].tick != note.tick);
        if (strict ? note.type == Tap && alone : (note.type == Tap && !alone) || note.type == Flick) taps.push_back(&note);
      }
      if (taps.size() >= 9) break;
    }
    for (int i = 0; i < 9; ++i) {
      int wanted = static_cast<int>(song.length * (i + 0.7f) / 9.6f);
      auto best = std::min_element(
        taps.begin(), taps.end(), [&](auto* a, auto* b) { return std::abs(a->tick - wanted) < std::abs(b->tick - wanted); });
      if (best == taps.end()) return;
      (*best)->type = Skill;
      taps.erase(best);
    }
  }

  const Song& song;
  Taste taste;
  bool isLesson;
  std::vector<Moment> moments;
  Chart chart;
  size_t at = 0;
  const Section* section = nullptr;
  std::array<float, 2> freeAt{}, heldUntil{}, struckAt{-9, -9};
  std::array<int, 2> lanes{0, chartLanes - 1}, heldEdge{0, chartLanes};
  bool isTurn = false, ringsOn = false;
  float lastTime = -9, lastDouble = -9, lastFlick = -9, lastSlide = 0, lastRing = -9;
  int lastHand = 0, holds = 0, slides = 0, onTheSpot = 0;
};

}

// The stage answers the first note of every section, and in a chorus that of every fourth bar.
static void AddTriggers(const Song& song, Chart& chart) {
  constexpr int fountains = 1, confetti = 2;
  for (auto& section : song.sections) {
    bool isChorus = section.IsClimax();
    // Outside a chorus the step is the whole section, so the loop runs once.
    for (int tick = section.tick; tick < section.tick + section.length; tick += isChorus ? 16 * ticksPerBeat : section.length) {
      auto note = std::ranges::lower_bound(chart.notes, tick, {}, &ChartNote::tick);
      if (note != chart.notes.end() && note->tick < tick + 2 * ticksPerBeat)
        note->trigger = isChorus && tick == section.tick ? confetti : fountains;
    }
  }
}

Chart MakeChart(const Song& song, ChartDifficulty difficulty, bool isLesson) {
  auto chart = Maker(song, difficulty, isLesson).Make();
  AddTriggers(song, chart);
  if (difficulty == ChartDifficulty::Another) {
    // The road itself dances: a breath before every other section, then on.
    for (size_t i = 2; i < song.sections.size(); i += 2) {
      int tick = song.sections[i].tick;
      // Half speed for one beat and one and a half for the next average to 1, so by the start of
      // the section the road is where it would have been.
      chart.speeds.push_back({tick - ticksPerBeat * 2, 0.5f});
      chart.speeds.push_back({tick - ticksPerBeat, 1.5f});
      chart.speeds.push_back({tick, 1});
    }
  }
  return chart;
}

int ChartLevel(const Chart& chart, int tempo) {
  if (chart.notes.empty()) return 1;
  float second = tempo * ticksPerBeat / 60.f;
  // The busiest eight seconds count most.
  size_t peak = 0;
  // Both ends of the window only move forward, which needs the notes in order of tick.
  for (size_t i = 0, j = 0; i < chart.notes.size(); ++i) {
    while (chart.notes[i].tick - chart.notes[j].tick > 8 * second) ++j;
    peak = std::max(peak, i - j + 1);
  }
  // The added second keeps a chart with all its notes on one tick from dividing by zero.
  float whole = chart.notes.size() / ((chart.notes.back().tick - chart.notes.front().tick) / second + 1);
  // Four notes a second overall and 40 in the busiest stretch give 9.6 + 8.5 = 18.1, level 18.
  return std::clamp(static_cast<int>(std::lround(2.4f * whole + 1.7f * peak / 8)), 1, 30);
}

// Goes through the notes once and keeps, for each hand, its last note and the open part of its
// hold. Faults are collected instead of stopping at the first. The hand must be 0 or 1, as it is
// an index.
std::vector<std::string> CheckChart(const Chart& chart, int tempo) {
  std::vector<std::string> faults;
  auto fault = [&](const ChartNote& note, std::string_view what) {
    faults.push_back(fmt::format("bar {} tick {}: {}", note.tick / chart.ticksPerMeasure, note.tick % chart.ticksPerMeasure, what));
  };
  // Seconds in a tick: at tempo 120 and 192 ticks 240 / 192 / 120 = 0.0104, so one hand needs 15
  // ticks between notes.
  float seconds = 240.f / chart.ticksPerMeasure / tempo;
  std::array<const ChartNote*, 2> last{}, held{};
  int skills = 0, together = 0, tick = -1;
  for (auto& note : chart.notes) {
    if (note.tick < tick) fault(note, "out of order");
    together = note.tick == tick ? together + 1 : 1;
    tick = note.tick;
    if (together > 2) fault(note, "more than two at once");
    if (note.lane < 0 || note.size < 1 || note.lane + note.size > chartLanes) fault(note, "off the road");
    auto*& mine = held[note.hand];
    bool goesOn = InsideHold(note.type) || EndsHold(note.type);
    if (&note != chart.notes.data() && Collide((&note)[-1], note)) fault(note, "thumbs collide");
    if (goesOn != (mine != nullptr)) fault(note, goesOn ? "ends a hold that never began" : "needs a hand that is holding");
    if (goesOn && mine && std::abs(mine->lane - note.lane) > 2) fault(note, "slides too far");
    auto* other = held[1 - note.hand];
    // Twice the middle avoids halves: a hold on lane 1 with size 2 gives 4, a note of that size on
    // lane 4 gives 10 and must belong to the right hand.
    if (other && note.hand == (other->lane * 2 + other->size < note.lane * 2 + note.size ? 0 : 1)) fault(note, "crosses hands");
    if (!goesOn && last[note.hand] && (note.tick - last[note.hand]->tick) * seconds < 0.155f) fault(note, "too soon for the same hand");
    // A middle part replaces the start, so the next one is measured from there; a tap or an end
    // clears the hand.
    mine = StartsHold(note.type) || InsideHold(note.type) ? &note : nullptr;
    last[note.hand] = &note;
    skills += note.type == Skill;
  }
  for (auto* note : held)
    if (note) fault(*note, "never ends");
  if (skills != 9) faults.push_back(fmt::format("{} skill notes", skills));
  return faults;
}

}
