#pragma once
// What lies behind the lane of a live. Each background mode has its template "Live/Mode/…" with one of these managers; the
// stage makes it ready, starts it with the music and lets it go with the scene.
#include "engine/scene/graphics/Canvas.h"
#include "foundation/Basics.h"
#include "live/stage/LiveModels.h"
#include "live/stage/LiveStageOption.h"

struct LiveStageModeModel {
  LiveStage::PauseModel* PauseModel = nullptr;   // for as long as the stage lasts
  ::LiveColor LiveColor = ::LiveColor::White;
  LiveStageOption Option;
  LiveSituation Situation = LiveSituation::None;
  std::string MusicIdStr;                        // "M007"; of a medley the song that plays now
  float MusicStartTime = 0;                      // where in the music this play begins
  bool IsMedley = false;
  std::vector<Color> Colors;                     // of those who sing
};

class LiveStageModeBase : public Component {
  ABSTRACT_COMPONENT(LiveStageModeBase, Component)
  RECORD_END
public:
  using Component::OnPause;
  virtual Task<> InitializeAsync(LiveStageModeModel modeModel, CancelToken token) = 0;
  virtual void Play() {}
  virtual void OnPause() {}
  virtual void OnResume() {}
  virtual void Dispose() {}
  virtual void PlayAppearEffect() {}             // just before the count-in
  virtual void PlayFinale(bool /*isLost*/) {}    // nothing is left to hit
  virtual void Stop() {}                         // the music is over
  // What the notes of a chart set off on the stage.
  virtual Task<> LoadTriggerEffects(std::vector<int32_t>) { return {}; }
  virtual void PlayTriggerEffect(int32_t) {}
  // Each frame of the music: in beats from the song's start, and how well it goes, from 0 to 1.
  virtual void SetMusic(float, float) {}

  // Of the mode; the still image where a mode has no template.
  static LiveStageModeBase& Create(LiveBackgroundMode mode, Object& parent);
};

// A mode that goes on with the next song of a medley.
class IMedleyMode {
public:
  virtual ~IMedleyMode() = default;
  virtual Task<> PrepareForNextMedleyMusicAsync(std::string musicIdStr, float musicStartTime, CancelToken token) = 0;
};

// A surface of light in the scene: a material over the whole screen, or over a size.
class LightPlate : public Drawable {
  DECLARE_COMPONENT(LightPlate, Drawable)
public:
  FIELD(color, Color);
  FIELD(material, MaterialRef);
  FIELD(size, Vec2);                             // 0: the screen
  FIELD(additive, bool) = false;
  RECORD_END
  void Draw(DrawList& list) override;
};
