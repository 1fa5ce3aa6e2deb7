#pragma once
// A tailor's tools. Garments are modelled for somebody who stands straight: places on them are an angle around her (0 in front, 90 at
// the right of the picture, ±180 behind) and a height, and they follow her as she stands now.
#include "Person.h"

namespace World::Form::Tailor {

using Art::Brush;
using Art::Canvas;
using Art::Rgb;
using Art::Tone;
using Paint = std::shared_ptr<const Canvas>;

// Cloth of a dress: bodice and its panel; the skirt's layers from the top, the first running into another colour; edges, bows.
struct Colors {
  Color main, accent, pale, dark, bodice, panel, over, hem, middle, under, trim, knot;
};
Colors ColorsOf(const Art::Look& look, const Art::Pose& pose);
bool PassesForSkin(Color cloth);               // peach, cream and tan: nobody wears them from neck to knee

inline const Color gold = Rgb(0xF6C453), silver = Rgb(0xDCE2F2);

inline float Sin(float degrees) { return std::sin(degrees * Engine::pi / 180); }
inline float Cos(float degrees) { return std::cos(degrees * Engine::pi / 180); }
// Gathered cloth: round ridges, sharp valleys; from −1 to 1.
inline float Gather(float turns) { return 2 * std::pow(std::abs(std::sin(turns * Engine::pi)), 0.7f) - 1; }
// Pressed pleats: each runs outwards and jumps back.
float Pleat(float turns);
// How far a sleeve's folds stand out around the elbow.
float ElbowFolds(float angle, float along);
// How much less wide a sleeve is within its bend.
float ElbowDent(float angle, float along);

// Like Sheet, but with edges that turn in a little, so that they get lines too.
Mesh Cloth(int across, int along, const Surface& at, bool closed, float thick = 2.4f);
// The other side of it.
Mesh Lining(const Mesh& cloth, float behind = 1.6f);
// What is painted once and worn often. `name` tells everything that changes it.
Paint Printed(const std::string& name, int width, int height, float dots, const std::function<void(Canvas&)>& painter);
std::string NameOf(std::initializer_list<Color> colors);

// ---- what is painted on cloth

Color LineOn(Color cloth);                     // seams and creases
Color ShadeOn(Color cloth);                    // of folds and of what lies above it: the cloth is multiplied with it
Vec2 Scattered(int i);                         // from 0 to 1 each, evenly strewn
void Sprinkle(Canvas& p, float width, float height, int count, Color color);                 // stars, denser towards the lower edge
void Check(Canvas& p, float width, float height, Color ground, Color broad, Color fine, float size = 18);
void PaintTrunkFolds(Canvas& p, Color cloth, bool isLoose);                                 // on a Dresser's Print; ClothesFolds.cpp
void PaintBibFolds(Canvas& p, Color cloth);                                                     // 90 × 110
void PaintLegFolds(Canvas& p, Color cloth, float knee);                                         // on trousers; at that height
void Firework(Canvas& p, Vec2 at, float size, Color inner, Color outer);
// On a skirt: where cloth dips between two folds a line runs up from the hem. A strip holds two folds.
void PaintCreases(Canvas& p, float width, float height, Color cloth, float reach = 0.7f);
enum class Layer { Over, Middle, Under };
void PaintSkirt(Canvas& p, float width, float height, Layer layer, const Colors& colors, int cut, int dress);

// The cone that all layers of a skirt share.
struct Bell {
  float top = 196, hem = 420, flare = 140;     // half its width at the hem
  float curve = 0.8f;                          // 1 runs straight, less puffs out below the waist
  float deep = 0.8f;                           // from front to back, as a share of its width
};
// One layer of it, from one height to another.
struct Tier {
  float from = 196, to = 420;
  float out = 2, end = 10;                     // above the cone where it begins, and at its hem
  int folds = 12;                              // an even number
  float depth = 12;                            // of the folds at the hem
  bool isPressed = false;
  float back = 0;                              // longer there by so much
  float open = 0;                              // degrees to each side of the middle
  float apron = 0;                             // only in front, so many degrees to each side
  float puff = 0;                              // between its ends it is so much wider
  float slant = 0;                             // an open one is longer behind by so much, from the opening on
};

class Dresser {
public:
  Dresser(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones);

  // ---- the trunk
  Vec3 Trunk(float angle, float y, float ease) const;
  using Rim = std::function<float(float angle)>;                                // its height
  using Ease = std::function<float(float angle, float v)>;
  // A piece around the trunk between two rims. What is painted on it is 360 wide, its middle in front, and reaches from `from` to `to`; when
  // these are the same, from rim to rim.
  Mesh Around(const Rim& top, const Rim& bottom, const Ease& ease, int rows = 16, int across = 64, float from = -30, float to = 330) const;
  // The same, open in front by so many degrees to each side at each height. Both halves show the right one of what is painted.
  Mesh Coat(
    const Rim& top, const Rim& bottom, const std::function<float(float y)>& open, const Ease& ease, int rows = 16, int across = 56) const;
  // A piece laid on her front between two lines.
  Mesh Laid(const std::vector<Vec3>& left, const std::vector<Vec3>& right, float lift, int across = 6, int along = 14) const;
  // What is painted on a bodice; it is drawn around the pit of the neck and lies on pieces made `Around` from `paintTop` to `paintEnd`.
  // `loose`: the colour of cloth that hangs from the bust.
  Paint Print(const std::string& name, const std::function<void(Canvas&)>& painter, Color loose = {0, 0, 0, 0}) const;
  static constexpr float paintTop = -30, paintEnd = 220;
  void Yoke(Color color);  // of a dress that begins below the shoulders: cloth from there to the neck
  Frame Pin(float angle, float y, float ease, float tilt = 0) const;  // where brooches and bows are fastened
  Vec3 Front(Vec2 p, float ease) const;  // as seen from in front

  // ---- what hangs from the hips
  Vec3 Hang(Vec3 straight, float hem) const;  // of the skirt to which it belongs
  Vec3 BesideLegs(Vec3 at, float ease) const;  // pushed out of them
  Mesh Make(const Bell& bell, const Tier& tier) const;  // painted in mirrored strips of two folds each
  // A frill that begins above the hem of a layer and hangs below it.
  Mesh Frill(const Bell& bell, const Tier& tier, float above, float below, int folds, float depth) const;

  // ---- limbs; `side` is −1 at the left of the picture, 1 at the right, and `more` how far above the skin
  using Girth = std::function<float(float angle, float v)>;
  Mesh Sleeve(int side, float from, float to, const Girth& more, int along = 14, int around = 20) const;  // 180: inside the elbow
  // One that begins on her shoulder, which runs over into it: for AddSleeve it is one from `setIn` on.
  Mesh SetIn(int side, float to, const Girth& more, int along, int around) const;
  static constexpr float setIn = -0.05f;
  // What is painted on it has its middle at the inside of the elbow; folds are laid over it.
  using Painter = std::function<void(Canvas&, float width, float height)>;
  void AddSleeve(const Mesh& sleeve, float from, float to, Color color, const std::string& name = "", const Painter& painter = nullptr,
    Stuff stuff = Stuff::Cloth);
  Mesh Leg(int side, float from, float to, const Girth& more, int along = 16, int around = 18) const;  // 0: the knee
  void Ruffle(int side, float from, float to, float ease, float flare, int gathers, Color color);  // a frill around an arm
  // Stage dresses, and what else is made like them.
  bool IsDressedUp() const { return pose.outfit == Art::Outfit::Stage || pose.outfit >= Art::Outfit::Festival; }
  // A dress in the shop comes without shoes and ribbons.
  bool IsOnHanger() const { return pose.show == Art::Pose::Show::Clothes && !pose.small; }
  Frame Foot(int side) const { return bones.legs[side > 0].foot.Scaled(bones.feet); }

  void Add(Mesh mesh, Material material) { bodies.push_back({std::move(mesh), std::move(material)}); }
  void Add(const Mesh& mesh, Color color, Paint paint = nullptr, Stuff stuff = Stuff::Cloth, float nearer = 0);
  // `tails`: how long its ends are, as a share of its size; `away`: degrees by which they stand out, as over a skirt.
  void Bow(const Frame& at, float size, Color color, float tails = 0, Color edge = {0, 0, 0, 0}, float away = 0);
  void Belt(float from, float to, float ease, Color color, Paint paint = nullptr, Stuff stuff = Stuff::Cloth);
  void Flower(const Frame& at, float size, Color color);
  void Button(const Frame& at, float size, Color color);
  void Star(const Frame& at, float size, Color color);
  void Cord(const std::vector<Vec3>& way, float width, Color color);  // already where she is

  Bodies& bodies;
  const Art::Look& look;
  const Art::Pose& pose;
  const Bones& bones;
  Colors colors;

private:
  std::vector<Vec3> legs[2];
  float lively = 0;  // how much her skirts fly
  int steps(int fine) const;  // into so many parts cloth is divided: fewer for who is only seen from afar
  std::vector<float> girths[2];  // half the thickness of each leg, where these points are
};

void AddStage(Dresser& d);  // ClothesStage.cpp
void AddShopTop(Dresser& d);  // ClothesShop.cpp: of the dresses that belong to no group
void AddDaily(Dresser& d);  // ClothesDaily.cpp: uniform, casual, lesson
void AddStageSkirt(Dresser& d);  // ClothesSkirts.cpp, with all that follows
void AddPetticoat(Dresser& d);  // worn below every skirt; when she sits, it fills the space below her lap
void AddLegs(Dresser& d, float end, float ease, float hem, Color color, Color trim);  // shorts and trousers
void AddPlainSkirt(Dresser& d, const Bell& bell, const Tier& tier, Color color, const std::string& name,
  const std::function<void(Canvas&, float, float)>& painter);
void AddShoes(Dresser& d);  // ClothesShoes.cpp: with socks and stockings

}
