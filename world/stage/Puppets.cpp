/*
 * Paints the jointed figures, their dresses and instruments, and writes for each file one picture
 * page with two texts: an atlas of where the parts lie and a skeleton that hangs them on bones. A
 * Workshop gathers painted parts, cuts each to its visible dots and remembers its place relative
 * to the neck. Finish then packs the parts, draws them on the page and turns each into a mesh in
 * skin "00". Puppets, dresses and instruments are separate files, yet fit together because all
 * count from the same neck and the same bone places. Add parts first and call Finish once at the
 * end, since packing shortens the page.
 */
#include "Puppets.h"

#include <fmt/format.h>

#include "Poses.h"
#include "engine/json/Json.h"
#include "world/form/Limbs.h"

namespace World::Stage {

using namespace Art;
using Engine::Json;

namespace {

// A sheet is counted in picture dots and must hold a part at the shop's scale. At 0.385 dots per
// unit, the neck at y 200 leaves room for about 519 units above it and 727 below.
constexpr int sheetWidth = 560, sheetHeight = 480;
constexpr Vec2 neck{280, 200};                 // where the pit of the neck stands while a part is painted

// The values index boneNames, parents and onTrunk, and are the bone numbers written into mesh
// weights, so the order here must match all of them. Parents come before their children; boneCount
// stays last.
enum Bone { Root, Hip, Chest, HeadBone, Tips, boneCount };
const char* boneNames[] = {"root", "hip", "chest", "head", "tips"};
const Bone parents[] = {Root, Root, Hip, Chest, HeadBone};
// The order is from back to front, as Spine draws its slots: hair lies behind the body, and raised
// arms in "front" cover even the face.
const std::pair<const char*, Bone> slots[] = {
  {"hair", HeadBone}, {"instrument", Chest}, {"body", Chest}, {"head", HeadBone}, {"face", HeadBone}, {"held", Chest}, {"front", Chest}};

// Places of the bones in the drawing, y down.
Vec2 placeOf(int bone) {
  // Computed once, from the default look and not from the idol. That is why a dress made for one
  // wearer fits the bones of another.
  static const auto stands = Form::Stand({}, PuppetPose());
  // Heights down the trunk, indexed by bone. Root's entry is a filler and Tips has none, so both
  // must return before the lookup.
  constexpr float onTrunk[]{0, 208, 138, -14};
  if (bone == Root) return {0, standing};
  if (bone == Tips) return {0, -110};
  return stands.OnTrunk({0, onTrunk[bone], 0});
}

// One painted part, cut to what is there, and how it hangs on the bones from top to bottom.
struct Piece {
  std::string slot, name;
  Canvas picture;
  Vec2 corner;                                 // of the cut, in the drawing
  // Above `from` a point follows only the upper bone, below `to` only the lower one. With the same
  // bone twice the two heights are not used.
  Bone upper, lower;
  float from = 0, to = 0;                      // between these heights the upper bone hands over to the lower one
  float pixels = 1;                            // for one unit of the drawing
  int x = 0, y = 0;
};

class Workshop {
public:
  // The look is kept by reference, so it must outlive the shop. The page height is an upper limit
  // only; pack cuts it to what is used.
  explicit Workshop(const Look& look, int pageWidth = 1024, int pageHeight = 512, float pixels = 0.315f)
    : look(look), pageWidth(pageWidth), pageHeight(pageHeight), pixels(pixels) {}

  void Add(std::string slot, std::string name, const Form::PuppetHead& head, Form::PuppetHead::Layer layer, Bone upper, Bone lower,
    float from = 0, float to = 0) {
    add(std::move(slot), std::move(name), head.Paint(layer, sheetWidth, sheetHeight, neck, pixels), upper, lower, from, to);
  }
  void Add(
    std::string slot, std::string name, const std::function<void(Canvas&)>& paint, Bone upper, Bone lower, float from = 0, float to = 0) {
    Canvas sheet(sheetWidth, sheetHeight);
    sheet.LineScale(1.6f);
    {
      // The placement lives only in this block, so it is gone before the sheet is moved into add.
      auto placed = sheet.Place(neck, pixels);
      paint(sheet);
    }
    add(std::move(slot), std::move(name), std::move(sheet), upper, lower, from, to);
  }

  // A whole body, and its raised arms once more before the head.
  void AddPose(const StagePose& pose, const Look& wearer, int dress) {
    // The bones come from the wearer, the clothes from the plain puppet pose with only the dress
    // number changed.
    auto bones = BonesOf(pose, wearer);
    auto worn = PuppetPose();
    worn.dress = dress;
    // As coarse as their heads: with these, all still goes into one square.
    float scale = pose.IsInBand() ? pixels * 0.72f : pixels;
    auto [body, raised] = Form::PuppetBody(wearer, worn, bones).Paint(bodyWidth, bodyHeight, bodyNeck, scale);
    // The body follows the chest down to 150 and has passed wholly to the root at this pose's own
    // floor. So the feet stay on the ground while the hips may rise.
    add("body", pose.name, std::move(body), Chest, Root, 150, bones.floor, bodyNeck, scale);
    if (raised) add("front", FrontOf(pose), std::move(*raised), Chest, Chest, 0, 0, bodyNeck, scale);
  }
  // What she plays on meanwhile.
  void AddHeld(const StagePose& pose) {
    auto bones = BonesOf(pose);
    auto held = Form::PuppetBody(look, PuppetPose(), bones).PaintHeld(pose.plays, bodyWidth, bodyHeight, bodyNeck, pixels);
    add("held", HeldIn(pose), std::move(held), Chest, Root, 150, bones.floor, bodyNeck);
  }
  // The part before the space becomes the name of the attachment in Finish, so "rest front" is
  // shown as "rest" in its own slot. A pose name must therefore hold no space itself.
  static std::string FrontOf(const StagePose& pose) { return pose.name + std::string(" front"); }
  static std::string HeldIn(const StagePose& pose) { return pose.name + std::string(" held"); }

  // With `whole` the file stands alone as a puppet: it also gets one-dot placeholder regions for
  // each pose and an empty list of animations. Dresses and instruments bring only their own parts.
  Painting Finish(const std::string& file, bool whole) {
    // Must run before the page is made and its size is written, because it places the parts and
    // sets the final page height.
    pack(file);
    Painting painting{Canvas(pageWidth, pageHeight)};
    // An empty line begins a page.
    std::string atlas =
      fmt::format("\n{}.png\nsize: {},{}\nformat: RGBA8888\nfilter: Linear,Linear\nrepeat: none\n", file, pageWidth, pageHeight);
    Json::Map skin;
    for (auto& piece : pieces) {
      painting.picture.Draw(piece.picture, {(float)piece.x, (float)piece.y});
      int w = piece.picture.Width(), h = piece.picture.Height();
      atlas += fmt::format("{0}\n  rotate: false\n  xy: {1},{2}\n  size: {3},{4}\n  orig: {3},{4}\n  offset: 0,0\n  index: -1\n",
        piece.name, piece.x, piece.y, w, h);
      auto mesh = meshOf(piece);
      bool isPose = piece.slot == "body" || piece.slot == "front" || piece.slot == "held";
      // Faces and poses can be exchanged, so each has its own name in its slot; hair, head and a
      // standing instrument are the single "worn" one.
      std::string shown = piece.slot == "face" || isPose ? piece.name.substr(0, piece.name.find(' ')) : "worn";
      wear(skin, piece.slot, shown, mesh);
      // The mirrored pose uses the same region of the picture; only the places of its mesh are
      // turned about the neck, so it takes no more room on the page.
      if (isPose) wear(skin, piece.slot, shown + "~", meshOf(piece, true));
    }
    // Dresses and instruments put their regions in the place of these.
    if (whole)
      for (auto& pose : StagePoses())
        for (auto& name : {std::string(pose.name), FrontOf(pose), HeldIn(pose)})
          atlas += fmt::format("{}\n  rotate: false\n  xy: 0,0\n  size: 1,1\n  orig: 1,1\n  offset: 0,0\n  index: -1\n", name);
    Json::Map skins, figure;
    skins["00"] = Json(std::move(skin));
    figure["bones"] = bones();
    figure["slots"] = slotList();
    figure["skins"] = Json(std::move(skins));
    if (whole) figure["animations"] = Json(Json::Map{});
    painting.texts = {{file + ".atlas", atlas}, {file + ".json", Json::Stringify(Json(std::move(figure)))}};
    return painting;
  }

private:
  void add(
    std::string slot, std::string name, Canvas sheet, Bone upper, Bone lower, float from, float to, Vec2 origin = neck, float scale = 0) {
    if (!scale) scale = pixels;
    int width = sheet.Width(), height = sheet.Height(), left = width, right = 0, top = height, bottom = 0;
    auto* dots = sheet.Pixels();
    for (int y = 0; y < height; y++) {
      for (int x = 0; x < width; x++) {
        // The top byte is the alpha: even the faintest dot counts, so soft edges are not cut off.
        if (dots[y * width + x] >> 24 == 0) continue;
        left = std::min(left, x);
        right = std::max(right, x + 1);
        top = std::min(top, y);
        bottom = std::max(bottom, y + 1);
      }
    }
    if (right <= left) return;                 // some dresses have nothing there
    // The corner goes from dots back to drawing units, which makes parts of different scales line
    // up. A cut starting at x 300, with the neck at 280 and 0.385 dots per unit, begins about 52
    // units right of the neck.
    pieces.push_back({std::move(slot), std::move(name), sheet.Cut(left, top, right - left, bottom - top),
      (Vec2{(float)left, (float)top} - origin) / scale, upper, lower, from, to, scale});
  }

  static void wear(Json::Map& skin, const std::string& slot, const std::string& shown, const Json& mesh) {
    // The slot's entries are taken out, extended and put back, so earlier attachments remain; one
    // of the same name is replaced.
    Json::Map entries = skin[slot].Entries();
    entries[shown] = mesh;
    skin[slot] = Json(std::move(entries));
  }

  // Tall pieces first, side by side in rows.
  void pack(const std::string& file) {
    int used = 0;
    // These pointers lead into `pieces`, which must not grow or be sorted while they are in use.
    std::vector<Piece*> order;
    for (auto& piece : pieces) order.push_back(&piece);
    // Equal heights are settled by name, so the same parts always land in the same places.
    std::sort(order.begin(), order.end(),
      [](auto* a, auto* b) { return std::pair(-a->picture.Height(), a->name) < std::pair(-b->picture.Height(), b->name); });
    // Each new row begins right of the last tall piece that still stands beside it.
    struct Free {
      int x, y, width, height;
    };
    std::vector<Free> free{{0, 0, pageWidth, pageHeight}};
    for (auto* piece : order) {
      // One empty dot on each side keeps linear filtering from drawing in a neighbour's colours.
      int w = piece->picture.Width() + 2, h = piece->picture.Height() + 2;
      auto best = free.end();
      for (auto f = free.begin(); f != free.end(); ++f)
        if (f->width >= w && f->height >= h &&
          (best == free.end() || f->height < best->height || (f->height == best->height && f->y < best->y)))
          best = f;
      if (best == free.end()) throw std::runtime_error(file + ": its parts do not fit the page");
      // Copied first, since erasing makes the iterator invalid.
      Free at = *best;
      free.erase(best);
      piece->x = at.x + 1;
      piece->y = at.y + 1;
      used = std::max(used, at.y + h);
      // What remains is split into a strip right of the part, only as high as the part, and
      // everything below at full width. From 1024 by 512, a part of 200 by 300 leaves 824 by 300
      // beside it and 1024 by 212 under it.
      if (at.width > w) free.push_back({at.x + w, at.y, at.width - w, h});
      if (at.height > h) free.push_back({at.x, at.y + h, at.width, at.height - h});
    }
    pageHeight = used;
  }

  // From the drawing, where y runs down, to the skeleton, where y runs up: the ground at 475
  // becomes -114.
  Vec2 place(Vec2 p) const { return {p.x * units, -p.y * units}; }
  static Json rounded(float value) { return Json(std::round(value * 100) / 100.0); }

  Json meshOf(const Piece& piece, bool isMirrored = false) const {
    Vec2 size = Vec2{(float)piece.picture.Width(), (float)piece.picture.Height()} / piece.pixels;
    // One strip is enough for a stiff part. One that bends gets ten rows of points, so that the
    // passage between its bones looks smooth.
    int rows = piece.upper == piece.lower ? 1 : 9;
    Json::List uvs, weights, triangles;
    for (int r = 0; r <= rows; r++) {
      float v = (float)r / rows, y = piece.corner.y + size.y * v,
            share = piece.upper == piece.lower ? 0 : std::clamp((y - piece.from) / (piece.to - piece.from), 0.f, 1.f);
      // Eases both ends of the passage: a quarter of the way down, the lower bone has a share of
      // 0.16 instead of 0.25.
      share = share * share * (3 - 2 * share);
      for (int k = 0; k < 2; k++) {
        Vec2 at = place({(piece.corner.x + size.x * k) * (isMirrored ? -1.f : 1.f), y});
        uvs.push_back(Json(k));
        uvs.push_back(rounded(v));
        Json::List held;
        for (auto [bone, weight] : {std::pair{piece.upper, 1 - share}, {piece.lower, share}}) {
          if (weight <= 0.001f) continue;
          // Points are stored relative to their bone. For a body handed to the root, the part's
          // own floor takes the place of the common ground, so each pose stands on the root
          // however deep its bones reach.
          Vec2 local = at - (piece.upper != Root && bone == Root ? place({0, piece.to}) : place(placeOf(bone)));
          held.push_back(Json(Json::List{Json((int)bone), rounded(local.x), rounded(local.y), rounded(weight)}));
        }
        weights.push_back(Json(std::move(held)));
      }
      if (r == rows) break;
      // Two triangles between this row and the next, with points numbered left then right: row 1
      // gives 2, 3, 4 and 3, 5, 4. The last row has none below it, hence the break above.
      for (int corner : {0, 1, 2, 1, 3, 2}) triangles.push_back(Json(r * 2 + corner));
    }
    Json::Map mesh;
    mesh["type"] = Json("mesh");
    mesh["path"] = Json(piece.name);
    mesh["uvs"] = Json(std::move(uvs));
    mesh["weights"] = Json(std::move(weights));
    mesh["triangles"] = Json(std::move(triangles));
    return Json(std::move(mesh));
  }

  // Whoever is taller has longer legs. So small, the difference must be greater than in life.
  Json bones() const {
    constexpr float exaggerated = 1.8f, headSize = 1.1f, legLength = 59;
    // A height of 1.05 gives legs of 1.09 and lifts the hip by 0.09 * 59 = 5.3. Chest and head
    // follow as its children, while what hangs on the root stays down, so the body is stretched
    // below the waist.
    float legs = 1 + (look.tall - 1) * exaggerated;
    Json::List list;
    for (int i = 0; i < boneCount; i++) {
      Json::Map bone;
      bone["name"] = Json(boneNames[i]);
      Vec2 at = i == Root ? Vec2{} : place(placeOf(i)) - place(placeOf(parents[i]));
      if (i == Hip) at.y += (legs - 1) * legLength;
      if (i == HeadBone)
        for (const char* way : {"scaleX", "scaleY"}) bone[way] = rounded(headSize);
      if (i != Root) bone["parent"] = Json(boneNames[parents[i]]);
      bone["x"] = rounded(at.x);
      bone["y"] = rounded(at.y);
      list.push_back(Json(std::move(bone)));
    }
    return Json(std::move(list));
  }

  Json slotList() const {
    Json::List list;
    for (auto& [name, bone] : slots) {
      Json::Map slot;
      slot["name"] = Json(name);
      slot["bone"] = Json(boneNames[bone]);
      // As a string_view, so that == compares the letters and not the pointers.
      std::string_view part = name;
      if (part == "face") slot["attachment"] = Json("smile");
      else if (part == "body") slot["attachment"] = Json("rest");
      else if (part != "held" && part != "front") slot["attachment"] = Json("worn");
      list.push_back(Json(std::move(slot)));
    }
    return Json(std::move(list));
  }

  static constexpr int bodyWidth = 320, bodyHeight = 340;
  static constexpr Vec2 bodyNeck{bodyWidth / 2, 136};
  const Look& look;
  int pageWidth, pageHeight;
  float pixels;                                // of the picture for one unit of the drawing
  std::vector<Piece> pieces;
};

// ---- what a band plays on

Color lineOf(Color color) { return Tone(color, -0.6f); }
void put(Canvas& c, const Points& area, Color color, float width = 4) {
  // Starts inside out, so the first point sets all four sides; the shading then runs across the
  // area's own box, whatever its size.
  float left = 1e9f, right = -1e9f, top = 1e9f, bottom = -1e9f;
  for (auto p : area) {
    left = std::min(left, p.x);
    right = std::max(right, p.x);
    top = std::min(top, p.y);
    bottom = std::max(bottom, p.y);
  }
  c.Fill(area, Brush::Line({left, top}, {right, bottom}, {{0, Tone(color, 0.25f)}, {0.45f, color}, {1, Tone(color, -0.2f)}}));
  c.Outline(area, width, lineOf(color));
}

void paintKeyboard(Canvas& c) {
  Color metal = Rgb(0x8C90B4), dark = Rgb(0x2C2550);
  for (float s : {-1.f, 1.f}) {
    c.Stroke({{s * 150, 250}, {-s * 120, 490}}, 20, lineOf(metal));
    c.Stroke({{s * 150, 250}, {-s * 120, 490}}, 13, metal);
  }
  put(c, Box(-236, 196, 472, 74, 16), dark, 5);
  c.Fill(Box(-222, 204, 444, 10, 5), Rgb(0x5CE0FF));
  c.Fill(Box(-216, 220, 432, 40, 4), Rgb(0xFFFFFF));
  constexpr int keys = 18;
  for (int i = 1; i < keys; i++) {
    float x = -216 + 432.f * i / keys;
    c.Stroke({{x, 222}, {x, 258}}, 2, Rgb(0x9A9CBC));
    // The dark keys sit on the borders between white ones, 24 apart. Leaving out the 3rd and 7th
    // of every seven gives groups of two and three, as on a piano.
    if (i % 7 != 3 && i % 7 != 0) c.Fill(Box(x - 6, 220, 12, 23, 2), dark);
  }
}

void paintDrums(Canvas& c) {
  auto placed = c.Place({0, 18}, 0.7f);
  Color shell = Rgb(0x5C6CFF), brass = Rgb(0xF2C04A), metal = Rgb(0x8C90B4);
  for (float s : {-1.f, 1.f}) {
    c.Stroke({{s * 262, 250}, {s * 236, 686}}, 9, metal);
    put(c, Ellipse({s * 262, 246}, 104, 17), brass);
    put(c, Box(s * 190 - 62, 420, 124, 92, 12), shell);
    put(c, Ellipse({s * 190, 420}, 64, 17), Rgb(0xFFFFFF));
    put(c, Box(s * 84 - 58, 316, 116, 84, 12), shell);
    put(c, Ellipse({s * 84, 316}, 60, 16), Rgb(0xFFFFFF));
  }
  // Painted last, so that it covers the inner lower corners of the outer drums.
  put(c, Ellipse({0, 548}, 146, 138), shell, 6);
  put(c, Ellipse({0, 548}, 120, 113), Rgb(0xFFFFFF), 3);
  c.Fill(Star({0, 552}, 74, 34, 5), Rgb(0xFF5C9A));
}

}

Painting MakePuppet(const Idol& idol, bool inBand) {
  // With a dress and an instrument she shares one square texture.
  Workshop shop(idol, 1024, inBand ? 384 : 512, inBand ? 0.29f : 0.385f);
  auto headWith = [&](Mood mood) {
    auto pose = PuppetPose(mood);
    pose.show = Pose::Show::Head;
    return Form::PuppetHead(idol, pose);
  };
  using enum Form::PuppetHead::Layer;
  auto smiling = headWith(Mood::Smile);
  shop.Add("hair", "hair", smiling, Behind, HeadBone, Tips, -160, 160);
  // Her faces are cut out of the same head, so that hair and trinkets are painted once.
  shop.Add("head", "head", smiling, Head, HeadBone, HeadBone);
  for (auto [name, mood] :
    {std::pair{"smile", Mood::Smile}, {"laugh", Mood::Laugh}, {"wink", Mood::Wink}, {"sing", Mood::Sing}, {"calm", Mood::Calm}}) {
    // A band member has only three faces: smile, laugh and sing.
    if (inBand && (mood == Mood::Wink || mood == Mood::Calm)) continue;
    shop.Add("face", name, headWith(mood), Face, HeadBone, HeadBone);
  }
  return shop.Finish(fmt::format("{}_{:02}", inBand ? "spine" : "skeleton", idol.id), true);
}

Painting MakeWornInstrument(Instrument type) {
  static const Look nobody;
  static constexpr std::pair<Instrument, Stance> ways[]{
    {Instrument::Guitar, Stance::Guitar}, {Instrument::Drums, Stance::Drum}, {Instrument::Microphone, Stance::Croon}};
  // The type must be one of those in `ways`; a keyboard has no stance here, since it stands on the
  // ground.
  auto way = std::ranges::find(ways, type, &std::pair<Instrument, Stance>::first);
  Workshop shop(nobody, 512, 256);
  for (auto& pose : StagePoses())
    if (pose.plays == way->second) shop.AddHeld(pose);
  return shop.Finish(fmt::format("spine_att_inst_{}_0", static_cast<int>(type)), false);
}

Painting MakeStandingInstrument(Instrument type) {
  static const Look nobody;
  Workshop shop(nobody, 256, 256);
  // Hung on the root alone: it does not move with her body.
  shop.Add("instrument", "instrument", type == Instrument::Drums ? paintDrums : paintKeyboard, Root, Root);
  return shop.Finish(fmt::format("spine_inst_{}_0", static_cast<int>(type)), false);
}

Painting MakeDress(const std::string& name, const Look& wearer, int dress) {
  Workshop shop(wearer, 1024, 1700);
  for (auto& pose : StagePoses()) shop.AddPose(pose, wearer, dress);
  return shop.Finish(name, false);
}

}
