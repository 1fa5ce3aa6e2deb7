#pragma once
// Figures of bones: pictures hang on them, animations turn them. The data is JSON:
//
//   {"bones": [{"name": "hip", "y": 90}, {"name": "arm", "parent": "hip", "x": 12, "y": 60, "rotation": -80}],
//    "slots": [{"name": "arm", "bone": "arm", "attachment": "bare"}],                       from back to front
//    "skins": {"00": {"arm": {"bare": {"path": "arm", "x": 20, "width": 48, "height": 20}}}},
//    "events": {"step": {}},                                                                what its animations may tell of
//    "animations": {"wave": {
//      "bones": {"arm": {"rotate": [{"time": 0, "angle": 0}, {"time": 0.5, "angle": 60, "ease": "InOutSine"}],
//                        "translate": [{"x": 0, "y": 4}], "scale": [{"x": 1, "y": 1}]}},    on top of how the bone is built
//      "slots": {"arm": {"attachment": [{"time": 0.2, "name": "sleeve"}], "color": [{"color": "#ffffff80"}]}},
//      "events": [{"time": 0.5, "name": "step"}]}}}
//
// A picture is the atlas region named by its path, or by its own name. Instead of "width" and "height" a mesh has "uvs",
// "triangles" and "vertices" in its bone, or "weights": for each vertex its bones, each as [bone number, x, y, weight].
#include "Atlas.h"
#include "Keys.h"
#include "../json/Json.h"
#include "../scene/graphics/Canvas.h"
#include "../scene/ui/EventList.h"
#include <map>
#include <set>

namespace Engine {

struct SkeletonPicture {
  AtlasRegion region;
  TextureRef texture;
  // bone -1: that of the slot
  struct Corner {
    int bone;
    Vec2 place;
    float weight;
  };
  std::vector<std::vector<Corner>> corners;                    // four of a plain picture, or those of a mesh
  std::vector<Vec2> coordinates;
  std::vector<uint16_t> triangles;                             // empty for a plain picture
};
using SkeletonPictureRef = std::shared_ptr<const SkeletonPicture>;

// What hangs where: pictures by the number of their slot and their name.
class Skin {
public:
  explicit Skin(std::string name = {}) : name(std::move(name)) {}
  std::string name;
  void Add(int slot, std::string picture, SkeletonPictureRef shown) { pictures[{slot, std::move(picture)}] = std::move(shown); }
  SkeletonPictureRef Find(int slot, std::string_view picture) const;

private:
  std::map<std::pair<int, std::string>, SkeletonPictureRef, std::less<>> pictures;
};
using SkinRef = std::shared_ptr<Skin>;

class SkeletonData {
public:
  // None, and a line in the log, when the text is broken or names what is not there.
  static std::shared_ptr<SkeletonData> Parse(std::string_view json, std::shared_ptr<const Atlas> atlas, float scale = 1);
  // Further animations, given as what stands under "animations"; those of the same name are replaced.
  void AddAnimations(const Json& animations);
  bool HasAnimation(std::string_view name) const { return animations.find(name) != animations.end(); }
  int FindSlot(std::string_view name) const;                   // -1 when there is none
  SkinRef FindSkin(std::string_view name) const;
  // At "skin/slot/picture".
  SkeletonPictureRef FindPicture(std::string_view path) const;

private:
  friend class SkeletonAnimation;
  struct Pose {
    Vec2 position, scale{1, 1};
    float rotation = 0;
  };
  struct Bone {
    std::string name;
    int parent;
    Pose pose;
  };
  struct Slot {
    std::string name;
    int bone;
    std::string picture;
    Color color;
  };
  struct Point {
    float time;
    Ease ease;
    float numbers[4];
    std::string text;
  };
  using Points = std::vector<Point>;
  struct Track {
    int target;
    enum { Rotate, Translate, Scale, Picture, Color } kind;
    Points points;
  };
  struct Motion {
    float length = 0;
    std::vector<Track> tracks;
    Points events;
  };
  SkeletonPictureRef ReadPicture(const std::string& name, const Json& json, const Atlas& atlas) const;
  static Points ReadPoints(const Json& list, std::initializer_list<const char*> keys, float otherwise, float factor);

  std::vector<Bone> bones;
  std::vector<Slot> slots;
  std::vector<SkinRef> skins;
  std::set<std::string> events;
  std::map<std::string, Motion, std::less<>> animations;
  float scale = 1;
};
using SkeletonDataRef = std::shared_ptr<SkeletonData>;

// A figure in the scene. Its tracks play one animation each, higher ones on top of lower ones.
class SkeletonAnimation : public Drawable {
  DECLARE_COMPONENT(SkeletonAnimation, Drawable)
public:
  FIELD(timeScale, float) = 1;
  FIELD(mix, float) = 0.2f;                    // seconds in which one animation passes into the next
  FIELD(color, Color);
  FIELD(groundColor, Color);                   // of the light at its feet, which is gone at this height
  FIELD(groundHeight, float) = 80;
  FIELD(material, MaterialRef);
  FIELD(plainSlot, std::string);               // does without the material: its pictures lie within others
  FIELD(mirrored, float) = 0;                  // how clearly the ground shows what is near it
  FIELD(mirrorDepth, float) = 100;             // so far down
  RECORD_END

  // Without a skin of that name the first one is worn.
  void SetData(SkeletonDataRef data, std::string_view skin = {});
  const SkeletonDataRef& GetData() const { return data; }
  // Over the one given with the data, which fills what the new one leaves open.
  void SetSkin(SkinRef skin);
  void Play(std::string_view animation, bool loop, int track = 0);    // nothing happens when there is no such animation
  void Stop(int track);
  std::string_view Playing(int track = 0) const;                      // empty when there is none
  void SetShown(bool value) { shown = value; }
  float WidthOf(std::string_view slot) const;                         // of what hangs there at rest: twice its wider side

  EventList<std::string>& Event() { return event; }                   // by its name
  EventList<int>& Completed() { return completed; }                   // the track, each time its animation comes to its end

  void OnAnimate() override;
  void Draw(DrawList& list) override;

private:
  using Pose = SkeletonData::Pose;
  struct Playback {
    const SkeletonData::Motion* motion = nullptr;
    std::string_view name;
    float time = 0;
    bool loop = false, over = false;
  };
  struct Track {
    Playback now, before;
    float mixed = 0;
    uint32_t version = 0;
  };
  struct SlotPose {
    const std::string* picture;
    Color color;
  };
  struct Turned {
    Vec2 x, y, origin;
    Vec2 Apply(Vec2 p) const { return x * p.x + y * p.y + origin; }
  };
  void Apply(const Playback& playback, std::vector<Pose>& bones, std::vector<SlotPose>& slots) const;
  bool Advance(size_t index, float step);
  SkeletonPictureRef Worn(int slot, std::string_view picture) const;
  void MakePose();
  void DrawMirrored(DrawBuffer& buffer, const SkeletonPicture& picture, Color shade);

  SkeletonDataRef data;
  SkinRef base, skin;
  std::vector<Track> tracks;
  EventList<std::string> event;
  EventList<int> completed;
  std::vector<Pose> pose, other;
  std::vector<SlotPose> slotPose, otherSlots;
  std::vector<Turned> world;
  std::vector<Vec3> points;                    // of the mesh being drawn
  std::vector<uint32_t> colors;
  bool shown = true;
  int64_t born = 0;
};

}
