#pragma once
// Clips: authored animations of an object and what hangs below it. They stand in the layout:
//
//   <ClipPlayer playOnEnable="true">
//     <clips>
//       <item name="Open" length="0.5">
//         <tracks>
//           <item at="Frame" set="scale" keys="0: 0.8 | 0.3: 1.05 OutQuad | 0.5: 1 InOutSine"/>
//           <item set="CanvasGroup.alpha" keys="0: 0 | 0.2: 1"/>
//           <item at="Frame/Star" set="active" keys="0: false | 0.3: true"/>
//         </tracks>
//         <events><item time="0.5" call="Finish"/></events>
//       </item>
//     </clips>
//   </ClipPlayer>
//
// `set` is position (anchored), rotation, scale, size or active of the object, or a field of a component on it. ".x" to ".z",
// ".r" to ".a" take a single part: "position.y", "Image.color.a". Events call a method that is CALLABLE.
#include "Callable.h"
#include "Keys.h"

namespace Engine {

struct ClipTrack {
  RECORD(ClipTrack, NoBase)
  FIELD(at, std::string);                    // the object, from the player's own
  FIELD(set, std::string);
  FIELD(keys, Keys);
  RECORD_END
};
struct ClipEvent {
  RECORD(ClipEvent, NoBase)
  FIELD(time, float) = 0;
  FIELD(at, std::string);
  FIELD(call, std::string);
  RECORD_END
};
struct Clip {
  RECORD(Clip, NoBase)
  FIELD(name, std::string);
  FIELD(length, float) = 0;                  // 0: until its last key or event
  FIELD(loop, bool) = false;
  FIELD(tracks, std::vector<ClipTrack>);
  FIELD(events, std::vector<ClipEvent>);
  RECORD_END
  float Length() const;
};
using ClipRef = std::shared_ptr<Clip>;       // copies of an object share them

// One clip at work on one object.
class ClipRun {
public:
  void Start(Object& object, const ClipRef& clip);     // finds what the tracks name; reports what is not there
  bool Shows(const Clip* other) const { return clip.get() == other; }
  void Show(float time);
  // Shows the new time and calls the events that lie between, `from` itself included when told so. False when one of them
  // changed `epoch`: then somebody else has taken over.
  bool Pass(float from, float to, bool inclusive, const uint32_t& epoch);

private:
  struct Bound {
    const Keys* keys;
    Ref<Object> object;
    Ref<Component> component;                // none: the placement of the object itself
    const FieldInfo* field = nullptr;
    enum Place : uint8_t { Active, Position, Rotation, Scale, Size } place = Active;
    int8_t part = -1;                        // of a vector or colour, -1 for all
    uint8_t parts = 0;                       // how many numbers the value has; 0: written as text
    const Keys::Key* shown = nullptr;        // of a text value
    void* value = nullptr;                   // the field itself
  };
  bool Bind(const ClipTrack& track, Bound& bound) const;
  static void Write(Bound& bound, float time);
  bool CallEvents(float from, float to, bool inclusive, const uint32_t& epoch);

  Ref<Object> host;
  ClipRef clip;
  std::vector<Bound> bounds;
};

// Plays one clip at a time.
class ClipPlayer : public Component {
  DECLARE_COMPONENT(ClipPlayer, Component)
  FIELD(clips, std::vector<ClipRef>);
  FIELD(playOnEnable, bool) = false;         // the first one, whenever the object becomes active
  FIELD(unscaled, bool) = false;
  RECORD_END
public:
  int Count() const { return static_cast<int>(clips.size()); }
  const std::string& NameOf(int index) const { return clips.at(index)->name; }
  int Find(std::string_view name) const;     // -1 when there is none
  bool Has(std::string_view name) const { return Find(name) >= 0; }

  // From the time that was set for the clip, else from its start; from its end with a speed below 0. One that is playing
  // starts again.
  void Play(int index);
  void Play(std::string_view name);
  void Play() { Play(0); }
  void Stop();                               // leaves everything as it is shown
  bool IsPlaying() const { return playing >= 0; }
  bool IsPlaying(std::string_view name) const { return IsPlaying() && NameOf(playing) == name; }
  int Playing() const { return playing; }
  // Ends when nothing is playing any more; at once when nothing is.
  Task<> WaitEnd();
  void Show(int index, float part);          // the pose at this part of the clip, 0 to 1, and stops there
  void Foresee();                            // looks up now what its clips move, for when every frame counts

  float Length(int index) const { return clips.at(index)->Length(); }
  float Time(int index) const { return Run(index).time; }
  void SetTime(int index, float seconds);    // while it plays it goes on from there; at its length it ends
  float Speed(int index) const { return Run(index).speed; }
  void SetSpeed(int index, float speed) { Run(index).speed = speed; }
  void SetSpeed(float speed) {
    for (int i = 0; i < Count(); ++i) SetSpeed(i, speed);
  }
  CALLABLE(Play)
  CALLABLE(Stop)

  void OnEnable() override;
  void OnAnimate() override;
  void OnDisable() override;

private:
  struct ClipState {
    float time = 0, speed = 1;
  };
  ClipState& Run(int index) const;
  mutable std::vector<ClipState> states;
  ClipRun run;
  int playing = -1;
  uint32_t epoch = 0;
  int64_t born = 0;
  bool inclusive = false;                    // an event at the present moment has not been called yet
};

// A longer piece that can be held and taken up again: entry scenes, stagings.
class Timeline : public Component {
  DECLARE_COMPONENT(Timeline, Component)
  FIELD(clip, ClipRef);
  FIELD(playOnEnable, bool) = false;
  FIELD(unscaled, bool) = false;
  RECORD_END
public:
  void Play();                               // on from where it stands; from the start when it was over
  void Pause();
  void Stop();                               // and back to the start, without showing it
  bool IsPlaying() const { return playing; }
  float Time() const { return time; }
  void SetTime(float seconds);               // shows that moment
  float Length() const { return clip ? clip->Length() : 0; }
  Task<> WaitEnd();                          // until it is over or stopped; holding it is no end
  CALLABLE(Play)
  CALLABLE(Pause)
  CALLABLE(Stop)

  void OnEnable() override;
  void OnAnimate() override;
  void OnDisable() override { Stop(); }

private:
  ClipRun run;
  float time = 0;
  bool playing = false, paused = false, inclusive = true;
  uint32_t epoch = 0;
  int64_t born = 0;
};

// A clip that is a state: when it is over, the next one follows.
struct AnimatorState : Clip {
  RECORD(AnimatorState, Clip)
  FIELD(layer, int) = 0;
  FIELD(speed, float) = 1;
  FIELD(next, std::string);
  RECORD_END
};

// Always in one state on each of its layers; each layer begins with its first.
class StateAnimator : public Component {
  DECLARE_COMPONENT(StateAnimator, Component)
  FIELD(states, std::vector<std::shared_ptr<AnimatorState>>);
  FIELD(speed, float) = 1;                   // 0 freezes
  FIELD(unscaled, bool) = false;
  RECORD_END
public:
  static int HashOf(std::string_view name);
  void Play(std::string_view name, float part = 0);    // part: where in the state, 0 to 1; shown at once
  void SetSpeed(float value) { speed = value; }
  int StateHash(int layer = 0) const;                  // 0 when there is none
  const std::string& StateName(int layer = 0) const;
  float StatePart(int layer = 0) const;                // goes on counting beyond 1, as many times as it was played

  void OnEnable() override;
  void OnAnimate() override;

private:
  struct Layer {
    std::shared_ptr<AnimatorState> state;
    ClipRun run;
    float time = 0;
    bool inclusive = true;
    int64_t born = 0;
  };
  void Enter(int layer, std::shared_ptr<AnimatorState> state, float part);
  std::vector<Layer> layers;
  uint32_t epoch = 0;
};

}
