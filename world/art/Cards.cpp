/*
 * Paints the pictures a card appears in: its front with the square face, its back, the standing
 * figure, the autograph and the cut-in, and the same for stock items. Bronze cards get a cut-out
 * figure on a pattern, the others a painted moment; both end under `frame`. Random choices start
 * from fixed seeds, mostly made from the ids of card and idol, so painting again gives the same
 * picture. The pose of a card comes from `poseOf`, which the standing figure then adapts. Standing
 * figures are kept in a short list shared by the threads.
 */
#include "Cards.h"

#include "Handwriting.h"
#include "Lettering.h"
#include "Marks.h"
#include "Moments.h"
#include "People.h"
#include "Pieces.h"
#include "engine/core/Random.h"
#include "world/form/Person.h"
#include <array>
#include <deque>
#include <mutex>
#include <optional>

namespace World::Art {

namespace {

constexpr float W = cardWidth, H = cardHeight;

// The light of a rare card runs along its edges, into the picture.
void shineIn(Canvas& c, Color tint, bool isBrighter, uint64_t seed) {
  // A block of its own, so that the coarse dots end before anything else is painted. A quarter of
  // the dots each way is a sixteenth of the work, and the blur hides it.
  auto light = [&] {
    Canvas::Finer coarse(0.25f);
    Canvas light(cardWidth, cardHeight);
    light.Outline(Box(0, 0, W, H, 12), isBrighter ? 16 : 12,
      Brush::Line({0, 0}, {W, H}, {{0, Rgb(0xFF9CD8)}, {0.3f, tint}, {0.5f, Rgb(0xFFE08A)}, {0.7f, tint}, {1, Rgb(0x8AB8FF)}}));
    light.Blur(isBrighter ? 7 : 5);
    return light;
  }();
  // The light has fewer dots than the card, and Draw stretches it to the same size in units.
  c.Draw(light, {}, 1, 0.9f, Blend::Screen);
  Engine::Random dice(seed);
  for (int i = 0; i < (isBrighter ? 10 : 6); i++) {
    float along = dice.Value(), off = dice.Range(6.f, 34.f);
    // Goes round the edges in turn: top, right, bottom, left for i = 0 to 3. `off` is the distance
    // from that edge, `along` the share of its length.
    Vec2 at = i % 2 ? Vec2{i % 4 == 1 ? W - off : off, along * H} : Vec2{along * W, i % 4 ? H - off : off};
    Twinkle(c, at, dice.Range(8.f, isBrighter ? 30.f : 20.f), Rgb(0xFFFFFF, 0.95f));
  }
}

// The comparisons need Rarity to be in rising order. The light is laid first, so that the metal
// covers its outer part.
void frame(Canvas& c, Rarity rarity, Color tint, uint64_t seed) {
  std::vector<Brush::Stop> metal;
  switch (rarity) {
    case Rarity::Bronze: metal = {{0, Rgb(0xF2C9A0)}, {0.5f, Rgb(0xC98A5A)}, {1, Rgb(0xF2C9A0)}}; break;
    case Rarity::Silver: metal = {{0, Rgb(0xE9EEF6)}, {0.5f, Rgb(0xB9C4D6)}, {1, Rgb(0xE9EEF6)}}; break;
    case Rarity::Gold:
    case Rarity::GoldPlus: metal = {{0, Rgb(0xFFE9A0)}, {0.35f, Rgb(0xFFC93C)}, {0.65f, Rgb(0xFFE9A0)}, {1, Rgb(0xF0A828)}}; break;
    // Platinum and above.
    default: metal = {{0, Rgb(0xFF7AC8)}, {0.25f, Rgb(0xFFD84A)}, {0.5f, Rgb(0x5AD8FF)}, {0.75f, Rgb(0xFF7AC8)}, {1, Rgb(0xFFD84A)}}; break;
  }
  if (rarity >= Rarity::Platinum) shineIn(c, tint, rarity == Rarity::PlatinumS, seed);
  auto brush = Brush::Line({0, 0}, {W, H}, metal);
  auto shade = Rgb(0x3A2048, 0.35f);
  // The metal reaches one unit over the edge of the card, so no gap shows there. A width of 13 has
  // its middle at 5.5 and runs from -1 to 12.
  float width = rarity >= Rarity::Platinum ? 13 : 8, middle = width / 2 - 1;
  // Wider and further in, so 2.5 units of shade stay visible inside the metal.
  c.Outline(Box(middle + 1, middle + 1, W - 2 * middle - 2, H - 2 * middle - 2, 12), width + 3, shade);
  c.Outline(Box(middle, middle, W - 2 * middle, H - 2 * middle, 12), width, brush);
  if (rarity < Rarity::Gold) return;
  // The finest have a bright edge on either side, as cut glass has.
  if (rarity >= Rarity::Platinum)
    for (float edge : {1.5f, width - 2}) c.Outline(Box(edge, edge, W - 2 * edge, H - 2 * edge, 12), 1.6f, Rgb(0xFFFFFF, 0.85f));
  // A twig of metal with a jewel in each corner.
  for (int k = 0; k < 4; k++) {
    // The first bit of k is right, the second low. Each turn points both axes into the card, so
    // one drawing serves the four corners.
    bool right = k % 2, low = k / 2;
    auto placed = c.Place({right ? W - 7 : 7, low ? H - 7 : 7}, 1, right ? (low ? 180.f : 90.f) : (low ? 270.f : 0.f));
    // The shade of all twigs comes before the metal, or it would fall on the twig beside it.
    for (bool isShade : {true, false})
      for (bool isDown : {false, true}) {
        auto twig = [&](const Knots& knots, float width) {
          auto line = Curve(knots);
          // Swapping x and y mirrors the twig along the diagonal, so one runs along each edge from
          // the corner.
          for (auto& p : line) p = (isDown ? Vec2{p.y, p.x} : p) + (isShade ? Vec2{1, 2} : Vec2{});
          c.Fill(Leaf(line, width, 0.6f, 0.25f), isShade ? Brush(shade) : Brush::Line({0, 0}, {90, 90}, metal));
        };
        twig({{6, 6}, {46, 5}, {96, 0}}, 9);
        twig({{14, 10}, {38, 17}, {60, 10}}, 7);
      }
    auto gem = Star({13, 13}, 13, 8, 4, 45);
    c.Fill(Move(gem, {1, 2}), shade);
    c.Fill(gem, Brush::Line({0, 0}, {26, 26}, metal));
    c.Fill(Ellipse({13, 13}, 6, 6), Brush::Round({11, 10}, 8, {{0, Rgb(0xFFFFFF)}, {0.5f, Tone(tint, 0.3f)}, {1, Tone(tint, -0.2f)}}));
  }
}

// Cut out along its edge, with a rim of white paper.
void stick(Canvas& c, const Canvas& picture, float rim, Vec2 at = {}, float degrees = 0) {
  // The rim is the white outline of the picture put down 16 times in a circle around it, a step of
  // 22.5 degrees each. The picture needs transparent surroundings, or a white slab comes out.
  auto paper = picture.Silhouette(Rgb(0xFFFFFF));
  for (int i = 0; i < 16; i++)
    c.Draw(paper, at + Vec2{std::cos(i * Engine::pi / 8), std::sin(i * Engine::pi / 8)} * rim, 1, 1, Blend::Over, degrees);
  c.Draw(picture, at, 1, 1, Blend::Over, degrees);
}

// What each of them cannot do without, and how large it is shown.
constexpr std::pair<Glyph, float> favourites[]{{Glyph::Cookie, 120}, {Glyph::Drink, 60}, {Glyph::Crepe, 58}, {Glyph::Book, 56},
  {Glyph::Note, 60}, {Glyph::Bag, 58}, {Glyph::Guitar, 66}, {Glyph::Microphone, 62}, {Glyph::Letter, 62}, {Glyph::Crown, 48},
  {Glyph::Cake, 56}, {Glyph::Star, 60}};

// Flat and merry: a pattern in her colour with a great dot behind her.
void pattern(Canvas& c, const Idol& idol, int kind) {
  // `kind` 0 gives dots, 1 slanting bands, anything else a check. The great dot and the small
  // shapes are laid over each of them.
  Color light = Lerp(idol.main, Rgb(0xFFFFFF), 0.62f), lighter = Lerp(idol.main, Rgb(0xFFFFFF), 0.76f);
  c.FillAll(Brush::Line({0, 0}, {W, H}, {{0, lighter}, {1, light}}));
  if (kind == 0) {
    // Starts one step outside the card, and odd rows are shifted by half a step.
    for (int y = -1; y < 17; y++)
      for (int x = -1; x < 12; x++) c.Fill(Ellipse({x * 64.f + (y % 2 ? 32 : 0), y * 62.f}, 13, 13), Rgb(0xFFFFFF, 0.7f));
  } else if (kind == 1) {
    // The bands lean 480 to the right on their way down, so they have to begin far to the left to
    // fill the lower corner.
    for (int i = -12; i < 14; i++)
      c.Fill({{i * 90.f, 0}, {i * 90.f + 42, 0}, {i * 90.f + 42 + 480, H}, {i * 90.f + 480, H}}, Rgb(0xFFFFFF, 0.45f));
  } else {
    // Where bands cross, the white adds up to about 0.54, which makes the squares of the check.
    for (int i = 0; i < 14; i++) {
      c.Fill(Box(i * 80.f, 0, 36, H), Rgb(0xFFFFFF, 0.32f));
      c.Fill(Box(0, i * 80.f, W, 36), Rgb(0xFFFFFF, 0.32f));
    }
  }
  c.Fill(Ellipse({W / 2, 430}, 306, 306), idol.main);
  c.Fill(Ellipse({W / 2, 430}, 284, 284), Lerp(idol.main, Rgb(0xFFFFFF), 0.25f));
  c.Outline(Ellipse({W / 2, 430}, 262, 262), 4, Rgb(0xFFFFFF, 0.8f));
  // Seeded by the idol, so her shapes lie the same on each of her Bronze cards.
  Engine::Random dice(idol.id * 7 + 1);
  for (int i = 0; i < 22; i++) {
    Vec2 p{dice.Range(20.f, W - 20), dice.Range(30.f, H - 40)};
    float s = dice.Range(10.f, 27.f), a = dice.Range(-30.f, 30.f);
    Color color = i % 2 ? Rgb(0xFFFFFF) : Lerp(idol.accent, idol.main, 0.15f);
    c.Fill(idol.group == 1 ? Star(p, s, s * 0.5f, 5, a)
        : idol.group == 2  ? Star(p, s, s * 0.25f, 4, a)
                           : Heart(p, s * 0.8f, a),
      color.WithAlpha(0.9f));
  }
  constexpr int size = 170;
  Canvas thing(size, size);
  // Ids count from 1. With twelve things, idol 13 begins again at the first.
  auto [glyph, large] = favourites[static_cast<size_t>(idol.id - 1) % std::size(favourites)];
  PaintPiece(thing, {.motif = Motif::Thing, .glyph = glyph, .at = {size / 2, size / 2}, .size = large, .color = idol.main}, {});
  // Places partly outside the card, so the things look cut off by its edge.
  for (auto [x, y, degrees] : {std::tuple{-24.f, 200.f, -14.f}, {486.f, -6.f, 16.f}, {-60.f, 560.f, 12.f}, {530.f, 640.f, -18.f}})
    stick(c, thing, 5, {x, y}, degrees);
}

}

// Translates a shot and a light into what Form understands. A `near` of 0 or less keeps the
// camera's own distance, and the lean of the pose tilts the camera. The shade stays mostly a fixed
// violet with a part of the light's own, so figures match from place to place.
Canvas PaintFigure(int width, int height, const Look& look, const Pose& pose, Shot shot, const Light& light, Vec2 from) {
  Form::Camera camera{.center = shot.at, .scale = shot.scale, .turn = shot.turn, .nod = shot.nod, .tilt = pose.lean};
  if (shot.near > 0) camera.distance = shot.near;
  Form::Lamp lamp{.from = {from.x, from.y, 0.9f},
    .air = light.air,
    .shade = Lerp(Rgb(0xD2C2EC), light.shade, 0.3f),
    .rim = light.rim,
    .back = light.back.WithAlpha(0.6f)};
  return Form::Paint(look, pose, camera, lamp, width, height);
}

namespace {

uint64_t seedOf(const Card& card) { return (uint64_t)card.id * 31 + 7; }

// The same pose in every picture of one card.
Pose poseOf(const Card& card) {
  // The order of the draws is part of the look: one more in between would change what follows on
  // every card.
  Engine::Random dice(seedOf(card));
  Pose pose;
  pose.mirrored = dice.Value() < 0.5f;
  pose.outfit = card.outfit;
  pose.stance = card.stance;
  pose.prop = card.prop;
  dice.Value();                                // or all heads would turn to another side
  pose.head.mood = card.mood;
  float aside = dice.Range(-14.f, 14.f);
  // Pushed 12 further to the side it is on, so she does not face straight ahead: 5 becomes 17, -3
  // becomes -15, and the limits are 26.
  pose.head.turn = aside + std::copysign(12.f, aside);
  pose.head.tilt = dice.Range(-9.f, 9.f);
  pose.head.nod = dice.Range(-4.f, 5.f);
  // The eyes go against the turn of the head, back towards us: -0.6 for a turn of 20.
  pose.head.gaze = {-pose.head.turn * 0.03f, 0};
  pose.dress = card.rarity == Rarity::Platinum ? 1 : card.rarity == Rarity::PlatinumS ? 2 : 0;
  return pose;
}

}

Pose PoseOfStandUp(const Card& card) {
  // Starts from the pose on the card, so head and side agree in both pictures. The changes below
  // run in order, and each sees the stance the one before has left.
  Pose pose = poseOf(card);
  // She stands there for long, whatever good happens: with a kind face, and without keeping her mouth open.
  if (!std::ranges::count(std::array{Mood::Calm, Mood::Laugh, Mood::Wink}, pose.head.mood)) pose.head.mood = Mood::Smile;
  // Nor does she lean on what is not there, or hang in the air.
  using enum Stance;
  if (std::ranges::count(std::array{Umbrella, Ledge, Lean, Lying, Jump, Cheer}, pose.stance)) pose.stance = Stand;
  // What she held out to us is eaten.
  if (pose.stance == Stance::Offer) {
    pose.stance = Stance::Stand;
    pose.prop = Glyph::None;
  }
  if (pose.stance == Stance::Sing) pose.stance = Stance::Croon;
  // Hands find no way out of wide sleeves to her hip.
  if (pose.stance == Stance::Point && pose.outfit == Outfit::Festival) pose.stance = Stance::Cheeks;
  return pose;
}

namespace {

// A square around her head, as lists show it: the rarer the card, the nearer she is.
Canvas cutFace(const Canvas& picture, Vec2 face, float size, Rarity rarity) {
  constexpr int tile = 192;
  // How much is shown at a size of 1. A Bronze face of size 1.92 gives a side of 456, if the card
  // is wide enough.
  float wide = rarity >= Rarity::Platinum ? 198 : rarity >= Rarity::Gold ? 216 : 238;
  // At most 16 less than the width. This also keeps the lower limit of the clamp below its upper
  // one, which `clamp` requires.
  int side = static_cast<int>(std::min(size * wide, W - 16));
  auto start = [&](float middle, float share, float whole) {
    // Near an edge the square is pushed back until 4 units remain, so her face may then be off its
    // middle.
    return static_cast<int>(std::clamp(middle - static_cast<float>(side) * share, 4.f, whole - 4 - static_cast<float>(side)));
  };
  // Six tenths of the square lie above her face, which leaves room for hair.
  auto cut = picture.Cut(start(face.x, 0.5f, W), start(face.y, 0.6f, H), side, side);
  // A list tile has 192 dots even if the card was painted finer. Set after the cut, which still
  // takes the dots of the card.
  Canvas::Finer plain(1);
  return cut.Scaled(tile, tile);
}

}

Painting PaintCard(const Card& card, const Cast& cast) {
  auto& idol = cast.Get(card.idol);
  Canvas c(cardWidth, cardHeight);
  Vec2 face{W / 2, 400};
  float size = 1.92f;
  if (card.rarity == Rarity::Bronze) {
    pattern(c, idol, idol.id % 3);
    Pose pose = poseOf(card);
    pose.lean = idol.id % 2 ? 7.f : -7.f;
    pose.head.nod -= 12;
    Shot shot{.at = face, .scale = size, .turn = pose.lean, .nod = 18, .near = 900};
    // The rim follows the figure because PaintFigure leaves the rest transparent, and the small
    // figure is stuck over it afterwards.
    stick(c, PaintFigure(cardWidth, cardHeight, idol, pose, shot, Lamp(Rgb(0xFFFFFF), Rgb(0xB7A4F0)), {-0.7f, -0.7f}), 8);
    stick(c, PaintLittle(idol, 330, 400, idol.id % 2 ? Stance::Cheer : Stance::Skip, Mood::Laugh, Outfit::Stage), 7, {-22, 640}, -7);
    face.y += 36;                              // the middle of her face lies below that of her head
  } else {
    // The lambda names its return type because it would otherwise hand back a copy of the idol.
    c = PaintMoment(
      idol, {card.framing, card.place, idol.main, seedOf(card), poseOf(card), [&](int id) -> const Look& { return cast.Get(id); }});
    face = card.framing.face;
    size = card.framing.size;
    if (idol.twin) {                           // both of them
      // The cut is centred between the twins and half as large again, so that both fit in.
      face.x = W / 2;
      size *= 1.5f;
    }
  }
  // Cut before the frame is laid on, or its metal and jewels could show in the tile.
  auto part = cutFace(c, face, size, card.rarity);
  frame(c, card.rarity, idol.main, seedOf(card));
  return {std::move(c), std::move(part)};
}

Canvas PaintCardBack() {
  Canvas c(cardWidth, cardHeight);
  c.FillAll(Brush::Line({0, 0}, {W, H}, {{0, Rgb(0xFF9EC6)}, {0.5f, Rgb(0xFFB98F)}, {1, Rgb(0x8FB8FF)}}));
  // Twelve beams, 30 degrees apart.
  for (int i = 0; i < 24; i += 2) Beam(c, {W / 2, H / 2}, i * 15.f, 700, 7.5f, Rgb(0xFFFFFF, 0.4f));
  c.Fill(Ellipse({W / 2, H / 2}, 190, 190), Rgb(0xFFFFFF, 0.9f));
  c.Fill(Heart({W / 2, H / 2 + 6}, 110), Rgb(0xFF7FA8));
  Sparkles(c, 4, 50, 18, Rgb(0xFFFFFF));
  // A fixed seed, so all backs are alike.
  frame(c, Rarity::Platinum, Rgb(0xFF7FA8), 4);
  return c;
}

// The figure of a card stands in two pictures, which are painted one after the other.
std::shared_ptr<const Canvas> PaintStandUp(const Card& card, const Idol& idol) {
  // Cards are told apart by their address, so a card must stay where it is and as it is while its
  // picture is kept.
  struct Kept {
    const Card* card;
    std::once_flag once;
    std::optional<Canvas> picture;
  };
  static std::deque<std::shared_ptr<Kept>> all;
  static std::mutex mutex;
  std::shared_ptr<Kept> kept;
  {
    // Held for the search only. Painting takes place outside, so different cards can be painted at
    // once.
    std::lock_guard lock(mutex);
    auto found = std::ranges::find(all, &card, &Kept::card);
    if (found == all.end()) found = all.insert(all.end(), std::make_shared<Kept>(&card));
    kept = *found;
    // The entry that came first goes, however recently it was used. Whoever still holds its
    // picture keeps it alive.
    if (all.size() > 16) all.pop_front();
  }
  // If two threads want the same card, one paints and the other waits. Should painting throw, the
  // next caller tries again. The picture has the dots of the thread that painted it.
  std::call_once(kept->once, [&] { kept->picture = PaintStanding(idol, PoseOfStandUp(card)); });
  // Points to the picture but shares ownership of the whole entry.
  return {kept, &*kept->picture};
}

Canvas PaintCardAutograph(const Idol& idol) {
  Canvas ink(250, 130);
  // Her first name; without a space, the whole.
  PaintAutograph(ink, idol.english.substr(0, idol.english.find(' ')), {15, 116}, {220, 102}, HandOf(idol), Rgb(0xFFFFFF));
  // It reads on white, too.
  auto c = ink.Silhouette(Tone(idol.main, -0.5f));
  c.Blur(4);
  // Blurring thins the glow, and laying it on itself thickens it: an alpha of 0.5 becomes 0.75,
  // then 0.94. The copy is needed because a surface should not be painted from while it is painted
  // on.
  c.Draw(c.Copy());
  c.Draw(c.Copy());
  c.Draw(ink);
  return c;
}

Canvas PaintLeaderCutIn(const Card& card, const Idol& idol) {
  Canvas c = PaintSkillBase(1136, 260, idol.main);
  {
    // Ends with the block, so the band does not hold for the word that follows.
    auto within = StandInBand(c);
    c.Draw(PaintStandUp(card, idol)->Scaled(514, 528), {622, -48});
  }
  // The title up to its first wide space, or all of it if there is none.
  PaintWord(c, card.title.substr(0, card.title.find("　")), {340, 160}, 64,
    {.edge = Tone(idol.main, -0.3f), .outer = Rgb(0xFFFFFF), .slant = 0.2f}, 560);
  return c;
}

// What lessons use up: a thing in its light, with its name; or the star of an idol, with her before it.
Canvas PaintStockCard(const std::string& name, Color color, Glyph glyph, const Idol* idol) {
  Canvas c(cardWidth, cardHeight);
  c.FillAll(Brush::Line({0, 0}, {cardWidth, cardHeight}, {{0, Tone(color, 0.8f)}, {1, Tone(color, 0.2f)}}));
  for (int i = 0; i < 12; i++) Beam(c, {320, 430}, i * 30.f, 900, 7, Rgb(0xFFFFFF, 0.34f));
  c.Glow({320, 430}, 330, 330, Rgb(0xFFFFFF, 0.9f));
  // The seed mixes the length of the name and the id, so stock cards differ in their sparkles but
  // stay the same from one painting to the next.
  Sparkles(c, (uint64_t)name.size() * 7 + (idol ? (uint64_t)idol->id : 0), 40, 20, Rgb(0xFFFFFF, 0.95f), {320, 430}, 190);
  if (idol) {
    // Three stars one inside the other: a white rim, a darker edge and a lighter middle. The tone
    // of 1 stands for plain white.
    for (auto [size, tone] : {std::pair{330.f, 1.f}, {300.f, -0.1f}, {276.f, 0.25f}})
      c.Fill(Star({320, 440}, size, size * 0.56f, 5), tone == 1 ? Rgb(0xFFFFFF) : Tone(color, tone));
  } else {
    auto thing = PaintSmallGlyph(440, glyph, color);
    c.Draw(thing, {(cardWidth - thing.Width()) / 2.f, 430.f - thing.Height() / 2.f});
  }
  if (idol) c.Draw(PaintLittle(*idol, 500, 650, Stance::Cheer, Mood::Laugh, Outfit::Stage), {70, 160});
  // After the figure, so that her feet do not cover the name.
  PaintWord(c, name, {320, 850}, 64, {.edge = Tone(color, -0.5f), .edgeWidth = 0.13f}, 540);
  c.Outline(Box(12, 12, cardWidth - 24, cardHeight - 24, 30), 10, Rgb(0xFFFFFF, 0.85f));
  return c;
}

// Where somebody would stand: the idol with her star, or the thing alone, as large as she is.
Canvas PaintStockStandUp(Color color, Glyph glyph, const Idol* idol) {
  // PaintStanding supplies the canvas here; the branch below makes one and centres the thing
  // across it.
  if (idol) return PaintStanding(*idol, {.stance = Stance::Carry, .outfit = Outfit::Stage, .prop = Glyph::Star});
  Canvas c(standingWidth, standingHeight);
  auto thing = PaintSmallGlyph(460, glyph, color);
  c.Draw(thing, {static_cast<float>(standingWidth - thing.Width()) / 2, 130});
  return c;
}

Canvas PaintStockFace(Color color, Glyph glyph, const Idol* idol) {
  // 192, as large as the faces cut from cards, so that both fit the same lists.
  auto tile = PaintTileGround(192, Tone(color, 0.5f));
  if (idol) {
    tile.Fill(Star({96, 98}, 90, 50, 5), Rgb(0xFFFFFF));
    tile.Fill(Star({96, 98}, 80, 44, 5), Tone(color, 0.2f));
    // Both sides shrink by 0.475, which keeps her proportions. She is taller than the tile, so her
    // lower part is cut off.
    tile.Draw(PaintLittle(*idol, 400, 520, Stance::Cheer, Mood::Laugh, Outfit::Stage).Scaled(190, 247), {1, 2});
  } else {
    // 26 on either side of 140 makes 192, which centres it.
    tile.Draw(PaintSmallGlyph(140, glyph, color), {26, 26});
  }
  return tile;
}

}
