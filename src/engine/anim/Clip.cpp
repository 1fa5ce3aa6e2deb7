/*
 * Moves objects by clips: ClipRun looks up once what the tracks name, then writes the sampled
 * values for each new time and calls the events passed on the way. ClipPlayer, Timeline and
 * StateAnimator keep the time, advance it in OnAnimate and hand each stretch to ClipRun::Pass. An
 * event may start or stop the very player that called it. Starting and stopping therefore raise
 * epoch, and a caller that finds it changed leaves the new state alone. inclusive marks a moment
 * whose own events are still to be called.
 */
#include "Clip.h"
#include "../core/Clock.h"
#include "../core/Log.h"

namespace Engine {

static constexpr float clipRounding = 1e-5f;     // frames add up to a hair less than the seconds they stand for

float Clip::Length() const {
  float end = length;
  if (end > 0) return end;
  for (auto& track : tracks) end = std::max(end, track.keys.End());
  for (auto& event : events) end = std::max(end, event.time);
  return end;
}

// ---- one clip on one object

void ClipRun::Start(Object& object, const ClipRef& started) {
  // The same clip on the same host keeps its bindings while the bound objects live. Clearing shown
  // has text values written again, as other code may have changed them since.
  if (clip == started && host == &object && std::ranges::all_of(bounds, [](auto& bound) { return bool(bound.object); })) {
    for (auto& bound : bounds) bound.shown = nullptr;
    return;
  }
  host = &object;
  clip = started;
  bounds.clear();
  auto& events = clip->events;               // at one moment they keep their order
  // CallEvents stops at the first event that is too late, so they have to be sorted: 0.5, 0.2, 0.5
  // becomes 0.2, 0.5, 0.5. A list already in order is not moved, so an event can restart its clip
  // while CallEvents walks this same list.
  for (auto at = events.begin(); at != events.end(); ++at)
    std::rotate(std::ranges::upper_bound(events.begin(), at, at->time, {}, &ClipEvent::time), at, at + 1);
  for (auto& track : clip->tracks) {
    Bound bound;
    if (Bind(track, bound)) bounds.push_back(std::move(bound));
    else WriteLog(LogLevel::Error, fmt::format("clip {}: there is no {} at \"{}\"", clip->name, track.set, track.at), object.Path());
  }
}

// How many numbers Write handles in a field; 0 has it written as text. Write copies a type of 2 or
// more as plain floats, so it has to consist of exactly that many in a row.
static int PartsOf(const TypeInfo& type) {
  if (type.kind == Kind::Float || type.kind == Kind::Integer || type.kind == Kind::Unsigned) return 1;
  if (&type == &TypeOf<Vec2>()) return 2;
  if (&type == &TypeOf<Vec3>()) return 3;
  return &type == &TypeOf<Color>() || &type == &TypeOf<Rect>() || &type == &TypeOf<Edges>() ? 4 : 0;
}

bool ClipRun::Bind(const ClipTrack& track, Bound& bound) const {
  if (track.keys.Empty()) return false;
  bound.keys = &track.keys;
  bound.object = track.at.empty() ? host.Get() : host->FindChild(track.at);
  if (!bound.object) return false;
  std::string_view name = track.set, part;
  if (name.size() > 2 && name[name.size() - 2] == '.') {
    part = name.substr(name.size() - 1);
    name.remove_suffix(2);
  }
  auto dot = name.find('.');
  if (dot == name.npos) {
    static constexpr std::pair<std::string_view, Bound::Place> places[] = {{"active", Bound::Active}, {"position", Bound::Position},
      {"rotation", Bound::Rotation}, {"scale", Bound::Scale}, {"size", Bound::Size}};
    auto place = std::ranges::find(places, name, [](auto& item) { return item.first; });
    if (place == std::end(places)) return false;
    bound.place = place->second;
    bound.parts = bound.place == Bound::Active ? 0 : bound.place == Bound::Size ? 2 : 3;
  } else {
    for (auto component : bound.object->Components()) {
      auto& record = component->GetComponentType().record();
      bool fits = false;
      // Base types count too, so a track may name the base of a component. The first component
      // that fits is taken, even when it lacks the field.
      for (auto type = &record; type; type = type->base) fits |= type->name == name.substr(0, dot);
      if (!fits) continue;
      bound.component = component;
      bound.field = record.Find(name.substr(dot + 1));
      break;
    }
    if (!bound.field) return false;
    // The cast gives the start of the complete object, which a Component pointer need not be. The
    // address holds only while the component lives, so Write checks that first.
    bound.value = bound.field->In(dynamic_cast<void*>(bound.component.Get()));
    bound.parts = static_cast<uint8_t>(PartsOf(bound.field->type()));
  }
  if (part.empty()) return true;
  auto index = std::string_view("xyzw").find(part);
  if (index == std::string_view::npos) index = std::string_view("rgba").find(part);
  bound.part = static_cast<int8_t>(index);
  // Refuses unknown letters and parts the value does not have, such as size.z or a part of a text
  // value.
  return index < bound.parts;
}

void ClipRun::Write(Bound& bound, float time) {
  auto object = bound.object.Get();
  if (!object || (bound.field && !bound.component)) return;
  if (bound.parts == 0) {
    auto& key = bound.keys->At(time);
    // Text is written only when another key takes over; between keys, other code may change the
    // value and keep it.
    if (std::exchange(bound.shown, &key) == &key) return;
    if (!bound.field) return object->SetActive(key.text == "true" || key.text == "1");
    if (!ReadText(bound.field->type(), bound.value, key.text))
      WriteLog(LogLevel::Error, fmt::format("a clip sets {} to \"{}\", which does not fit", bound.field->name, key.text), object->Path());
    return bound.component->FieldsChanged();
  }
  float given[4] = {}, value[4] = {};
  int count = bound.keys->Sample(time, given);
  auto place = [&](Vec3 now) {
    value[0] = now.x;
    value[1] = now.y;
    value[2] = now.z;
  };
  bool whole = bound.field && bound.parts == 1 && bound.field->type().kind != Kind::Float;
  if (whole) value[0] = static_cast<float>(bound.field->type().GetInteger(bound.value));
  else if (bound.field && bound.parts == 1) value[0] = static_cast<float>(bound.field->type().GetFloat(bound.value));
  else if (bound.field) std::copy_n(static_cast<const float*>(bound.value), bound.parts, value);
  else if (bound.place == Bound::Position) place(object->AnchoredPosition());
  else if (bound.place == Bound::Rotation) place(object->Rotation());
  else if (bound.place == Bound::Scale) place(object->Scale());
  else place(Vec3(object->SizeDelta()));
  float before[4];
  std::copy_n(value, 4, before);
  // Parts that are not given keep the present value read above: two numbers for a position leave z
  // alone. A single number turns a rotation about z, but fills the other vectors, so a scale of
  // 0.8 means 0.8 in all three.
  if (bound.part >= 0) value[bound.part] = given[0];
  else if (count == 1 && bound.place == Bound::Rotation) value[2] = given[0];
  else if (count == 1) std::fill_n(value, bound.parts, given[0]);
  else std::copy_n(given, std::min<int>(count, bound.parts), value);
  if (std::equal(value, value + bound.parts, before)) return;
  Vec3 now(value[0], value[1], value[2]);
  if (!bound.field) switch (bound.place) {
      case Bound::Position: return object->SetAnchoredPosition(now);
      case Bound::Rotation: return object->SetRotation(now);
      case Bound::Scale: return object->SetScale(now);
      default: return object->SetSizeDelta(now);
    }
  if (whole) bound.field->type().SetInteger(bound.value, std::lround(value[0]));
  else if (bound.parts == 1) bound.field->type().SetFloat(bound.value, value[0]);
  else std::copy_n(value, bound.parts, static_cast<float*>(bound.value));
  bound.component->FieldsChanged();
}

void ClipRun::Show(float time) {
  // By index, since a write may lead to another Start, which refills bounds.
  for (size_t i = 0; i < bounds.size(); ++i) Write(bounds[i], time);
}

bool ClipRun::Pass(float from, float to, bool inclusive, const uint32_t& epoch) {
  auto began = epoch;
  Show(to);
  return epoch == began && CallEvents(from, to, inclusive, epoch);
}

bool ClipRun::CallEvents(float from, float to, bool inclusive, const uint32_t& epoch) {
  auto kept = clip;                          // an event may start another clip
  auto object = host;
  auto began = epoch;
  for (auto& event : kept->events) {
    if (event.time > to + clipRounding) break;
    // Both ends are shifted by the same rounding, so neighbouring frames share out the events: one
    // at 0.5 is called in the frame that ends at 0.5 and passed over in the next, which begins
    // there.
    if (event.time < from + (inclusive ? -clipRounding : clipRounding)) continue;
    auto target = event.at.empty() ? object.Get() : object ? object->FindChild(event.at) : nullptr;
    if (!target || !CallableMethod::Invoke(*target, event.call))
      WriteLog(
        LogLevel::Error, fmt::format("clip {}: nothing can {} at \"{}\"", kept->name, event.call, event.at), object ? object->Path() : "");
    if (epoch != began) return false;
  }
  return true;
}

// In the frame of its start a clip stands still: that frame's delta belongs to the time before.
static float Step(bool unscaled, int64_t born) { return born == Time::Frame() ? 0 : unscaled ? Time::UnscaledDelta() : Time::Delta(); }

// ---- the clip player

int ClipPlayer::Find(std::string_view name) const {
  auto found = std::ranges::find(clips, name, [](auto& clip) -> std::string_view { return clip->name; });
  return found == clips.end() ? -1 : static_cast<int>(found - clips.begin());
}

ClipPlayer::ClipState& ClipPlayer::Run(int index) const {
  states.resize(clips.size());
  return states.at(index);
}

void ClipPlayer::Play(std::string_view name) {
  int index = Find(name);
  if (index < 0) throw std::out_of_range(fmt::format("{} has no clip {}", Host().Path(), name));
  Play(index);
}

void ClipPlayer::Play(int index) {
  auto& state = Run(index);
  ++epoch;
  if (!Host().IsActive() || !IsEnabled()) return;
  float length = Length(index);
  bool backwards = state.speed < 0;
  // Starts over when it is already playing or the set time leaves nothing to play. With length 0.5
  // and speed -1, time 0 becomes 0.5, while a set 0.2 is kept.
  if (playing == index || (backwards ? state.time <= 0 : state.time >= length)) state.time = backwards ? length : 0;
  playing = index;
  born = Time::Frame();
  inclusive = true;
  run.Start(Host(), clips[index]);
  run.Show(state.time);
}

void ClipPlayer::Stop() {
  ++epoch;
  if (playing >= 0) Run(playing).time = 0;
  playing = -1;
}

Task<> ClipPlayer::WaitEnd() {
  co_await WaitUntil([this] { return !IsPlaying(); });
}

void ClipPlayer::Show(int index, float part) {
  // Stop comes first, or a playing clip would write over the pose in the next frame.
  Stop();
  run.Start(Host(), clips.at(index));
  run.Show(Length(index) * part);
}

void ClipPlayer::Foresee() {
  for (int i = 0; i < Count() && !IsPlaying(); ++i) {
    Run(i);
    run.Start(Host(), clips[i]);
  }
}

void ClipPlayer::SetTime(int index, float seconds) {
  Run(index).time = seconds;
  if (playing == index) inclusive = true;
}

void ClipPlayer::OnEnable() {
  if (playOnEnable && !IsPlaying() && !clips.empty()) Play(0);
}
void ClipPlayer::OnDisable() { Stop(); }

void ClipPlayer::OnAnimate() {
  if (playing < 0) return;
  int index = playing;
  auto& state = Run(index);
  float length = Length(index), from = state.time, to = from + Step(unscaled, born) * state.speed;
  bool loops = clips[index]->loop && length > 0;
  if (state.speed < 0) {                     // backwards no events
    bool over = to <= clipRounding;
    // With length 1, a step of -0.05 from 0.02 goes on at 0.97.
    if (over) to = loops ? std::max(to + length, 0.f) : 0;
    state.time = to;
    if (over && !loops) playing = -1;
    return run.Show(to);
  }
  bool all = std::exchange(inclusive, false);
  auto began = epoch;
  if (to < length - clipRounding) {
    state.time = to;
    run.Pass(from, to, all, epoch);
    return;
  }
  if (!loops) {
    state.time = 0;
    playing = -1;                            // over before its last events are called: they may play it again
    run.Pass(from, length, all, epoch);
    return;
  }
  // The step is cut at the end: with length 1, 0.95 to 1.07 becomes 0.95 to 1, then 0 to 0.07 with
  // the events at 0 included. If an event took over, time is no longer set here.
  if (!run.Pass(from, length, all, epoch) || epoch != began) return;
  state.time = std::fmod(to, length);
  run.Pass(0, state.time, true, epoch);
}

// ---- the timeline

void Timeline::Play() {
  if (!clip || !Host().IsActive() || !IsEnabled() || IsPlaying()) return;
  ++epoch;
  playing = true;
  paused = false;
  // inclusive is left as it stands, so that going on after Pause does not call the events of that
  // moment twice. Stop, SetTime and the end set it.
  born = Engine::Time::Frame();
  run.Start(Host(), clip);
  run.Show(time);
}
void Timeline::Pause() {
  if (playing) {
    playing = false;
    paused = true;
    ++epoch;
  }
}
void Timeline::Stop() {
  playing = paused = false;
  time = 0;
  inclusive = true;
  ++epoch;
}
void Timeline::SetTime(float seconds) {
  time = std::clamp(seconds, 0.f, Length());
  inclusive = true;
  if (!clip) return;
  run.Start(Host(), clip);
  run.Show(time);
}
Task<> Timeline::WaitEnd() {
  co_await WaitUntil([this] { return !playing && !paused; });
}
void Timeline::OnEnable() {
  if (playOnEnable) Play();
}

void Timeline::OnAnimate() {
  if (!playing) return;
  float from = time, to = from + Step(unscaled, born), length = Length();
  bool all = std::exchange(inclusive, false);
  if (to < length - clipRounding) {
    // Set before Pass, so that a Stop or SetTime from an event is not overwritten.
    time = to;
    run.Pass(from, to, all, epoch);
  } else if (clip->loop && length > 0) {
    if (!run.Pass(from, length, all, epoch)) return;
    time = std::fmod(to, length);
    run.Pass(0, time, true, epoch);
  } else {
    // Reset before the last events are called, so that one of them can Play again from the start.
    playing = false;
    time = 0;
    inclusive = true;
    run.Pass(from, length, all, epoch);
  }
}

// ---- states

int StateAnimator::HashOf(std::string_view name) {
  uint32_t hash = 2166136261;
  // 32-bit FNV-1a, wrapping as unsigned. With a signed char, UTF-8 bytes above 127 would spread
  // their sign into the upper bits.
  for (unsigned char letter : name) hash = (hash ^ letter) * 16777619;
  return static_cast<int>(hash);
}

void StateAnimator::Enter(int layer, std::shared_ptr<AnimatorState> state, float part) {
  // This can move the layers in memory, which is why OnAnimate goes by index and holds no
  // reference to one.
  if (layer >= static_cast<int>(layers.size())) layers.resize(layer + 1);
  ++epoch;
  auto& entered = layers[layer];
  entered.state = state;
  entered.time = part * state->Length();
  entered.inclusive = true;
  entered.born = Time::Frame();
  entered.run.Start(Host(), state);
  entered.run.Show(entered.time);
}

void StateAnimator::Play(std::string_view name, float part) {
  auto found = std::ranges::find(states, name, [](auto& state) -> std::string_view { return state->name; });
  if (found == states.end()) throw std::out_of_range(fmt::format("{} has no state {}", Host().Path(), name));
  Enter((*found)->layer, *found, part);
}

int StateAnimator::StateHash(int layer) const {
  auto& name = StateName(layer);
  return name.empty() ? 0 : HashOf(name);
}
const std::string& StateAnimator::StateName(int layer) const {
  static const std::string none;
  return layer >= 0 && layer < static_cast<int>(layers.size()) && layers[layer].state ? layers[layer].state->name : none;
}
float StateAnimator::StatePart(int layer) const {
  if (StateName(layer).empty()) return 0;
  float length = layers[layer].state->Length();
  return length > 0 ? layers[layer].time / length : 1;
}

void StateAnimator::OnEnable() {
  // The first state that names an empty layer enters it. Layers that have a state go on where they
  // were when the object is switched on again.
  for (auto& state : states)
    if (state->layer >= static_cast<int>(layers.size()) || !layers[state->layer].state) Enter(state->layer, state, 0);
}

void StateAnimator::OnAnimate() {
  for (size_t i = 0; i < layers.size(); ++i) {
    if (!layers[i].state) continue;
    auto state = layers[i].state;
    float step = Step(unscaled, layers[i].born) * speed * state->speed;
    // Right after Enter even a step of 0 needs a pass, for the events at the beginning.
    if (step == 0 && !layers[i].inclusive) continue;
    float length = state->Length(), from = layers[i].time, to = from + step;
    layers[i].time = to;
    bool all = std::exchange(layers[i].inclusive, false);
    if (state->loop && length > 0) {
      // time runs on through all rounds, and pass is where the present one began. With length 2,
      // going from 3.9 to 4.1 has pass at 2: first 1.9 to 2 is passed, then 0 to 0.1 with the
      // events at 0.
      float pass = std::floor(from / length) * length;
      if (to >= pass + length) {
        if (!layers[i].run.Pass(from - pass, length, all, epoch)) continue;
        pass = std::floor(to / length) * length;
        from = pass;
        all = true;
      }
      layers[i].run.Pass(from - pass, to - pass, all, epoch);
      continue;
    }
    // Once beyond its end a state is not written again. When an event took over, next is not
    // followed, as it could replace the state just entered.
    if (from <= length && !layers[i].run.Pass(from, std::min(to, length), all, epoch)) continue;
    if (to >= length - clipRounding && !state->next.empty()) Play(state->next);
  }
}

}

DEFINE_COMPONENT(Engine::ClipPlayer)
DEFINE_COMPONENT(Engine::Timeline)
DEFINE_COMPONENT(Engine::StateAnimator)
