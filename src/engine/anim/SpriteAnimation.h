#pragma once
// Keyframe animations made of pictures: cut-ins, draws, lessons, gauges. Parts are numbered in the order in which they
// stand, from 0, and follow their parent. Times are frames, thirty to the second.
//
//   <SpriteAnimation sortingOrder="2100">
//     <animation frames="60">
//       <images><item>effects/star</item><item>effects/card</item></images>
//       <parts>
//         <item name="card" image="1" size="320,400" scale="0: 0 | 12: 1 OutBack" alpha="50: 1 | 59: 0"/>
//         <item name="star" parent="0" position="0: 0,200 | 20: 60,220 OutQuad" rotation="0: 0 | 59: 180" additive="true"/>
//       </parts>
//     </animation>
//   </SpriteAnimation>
#include "Callable.h"
#include "Keys.h"
#include "../scene/graphics/Canvas.h"
#include "../scene/ui/EventList.h"

namespace Engine {

struct AnimationPart {
  RECORD(AnimationPart, NoBase)
  FIELD(name, std::string);
  FIELD(parent, int) = -1;                   // a part that stands before it
  FIELD(image, int) = 0;                     // -1: shows nothing, only carries others
  FIELD(order, int) = 0;                     // higher ones are drawn above
  FIELD(additive, bool) = false;
  FIELD(size, Vec2);                         // none: as large as its pixels
  FIELD(pivot, Vec2) = { 0.5f, 0.5f };
  FIELD(position, Keys);
  FIELD(rotation, Keys);
  FIELD(scale, Keys);
  FIELD(alpha, Keys);
  FIELD(color, Keys);
  FIELD(visible, Keys);                      // "0: 0 | 12: 1 Hold"
  FIELD(region, Keys);                       // pixels of the texture, from its lower left; none: all of it
  RECORD_END
};

struct AnimationSheet {
  RECORD(AnimationSheet, NoBase)
  FIELD(frames, int) = 1;
  FIELD(images, std::vector<TextureRef>);
  FIELD(parts, std::vector<AnimationPart>);
  RECORD_END
};

class SpriteAnimation : public Drawable {
  DECLARE_COMPONENT(SpriteAnimation, Drawable)
  FIELD(animation, std::shared_ptr<AnimationSheet>);
  FIELD(playOnEnable, bool) = true;          // from the first frame, whenever the object becomes active
  FIELD(loop, bool) = false;
  FIELD(speed, float) = 1;
  FIELD(unscaled, bool) = false;
  FIELD(color, Color);
  RECORD_END
public:
  // ---- playing; an inactive object neither advances nor finishes
  void Play();                               // on from the present frame to the end frame
  void Play(int from, int to) {
    SetFrame(static_cast<float>(from));
    SetEndFrame(to);
    Play();
  }
  void Pause() { playing = false; }
  bool IsPlaying() const { return playing; }
  float Frame() const { return frame; }
  void SetFrame(float value);                // nothing happens outside the animation
  int EndFrame() const { return end >= 0 ? end : LastFrame(); }
  void SetEndFrame(int value) {
    if (value >= 0 && value <= LastFrame()) end = value;
  }
  int LastFrame() const { return animation ? std::max(animation->frames - 1, 0) : 0; }
  void SetPlayOnEnable(bool value) { playOnEnable = value; }
  void SetLoop(bool value) { loop = value; }
  void SetSpeed(float value) { speed = value; }
  CALLABLE(Play)
  CALLABLE(Pause)

  // Runs whenever playback reaches or passes the frame, which is shown meanwhile. Actions of one frame run in the order in
  // which they were added; they may do anything: the last one to pause, play or set a frame has its way.
  void AddAction(int atFrame, std::function<void()> action);
  void ClearActions();
  EventList<>& Finished() { return finished; }

  // ---- its pictures
  int PartCount() const { return animation ? static_cast<int>(animation->parts.size()) : 0; }
  // Of one part alone; none hides it.
  void SetPartTexture(int part, TextureRef texture);
  const TextureRef& PartTexture(int part) const;
  // Of every part that is drawn from the image: with one material (0 ordinary, 1 additive) or with all.
  void SetImageTexture(int image, TextureRef texture, int material = -1);
  void SetPartRegion(int part, Rect pixels);
  void ShowPart(int part, std::optional<bool> shown);        // none: as the animation says
  void SetShown(bool value) { shown = value; }               // of the whole, while it goes on playing
  void SetColor(Color value) { color = value; }
  const Color& GetColor() const { return color; }

  void Draw(DrawList& list) override;
  void OnEnable() override;
  void OnAnimate() override;

private:
  struct Action {
    int frame;
    std::function<void()> run;
    bool ended = false;
  };
  struct Change {
    std::optional<TextureRef> texture;
    std::optional<Rect> region;
    std::optional<bool> shown;
  };
  struct Pose {
    Placement at;
    float alpha;
    bool visible;
  };
  Change& ChangeOf(int part);
  const Change* FindChange(int part) const { return part < static_cast<int>(changes.size()) ? &changes[part] : nullptr; }
  const TextureRef& ImageTexture(int image, int material) const;
  bool RunActions(float from, float to, bool inclusive);

  float frame = 0;
  int end = -1;
  bool playing = false, shown = true;
  bool arrived = false;                      // at the present frame by being set there: its actions are still to come
  uint32_t jumps = 0;
  int64_t born = 0;
  std::vector<std::shared_ptr<Action>> actions;
  EventList<> finished;
  std::vector<Change> changes;
  std::vector<TextureRef> images;            // two for each: ordinary and additive; empty while nothing was replaced
  std::vector<Pose> poses;
  std::vector<int> drawOrder;
};

}
