#include "Art.h"

#include <map>
#include <optional>
#include <mutex>
#include <memory>
#include <deque>
#include <fmt/format.h>

#include "Album.h"
#include "Auditions.h"
#include "Bosses.h"
#include "Handwriting.h"
#include "Jackets.h"
#include "Keepsakes.h"
#include "Lettering.h"
#include "Ornaments.h"
#include "Marks.h"
#include "Parties.h"
#include "Pieces.h"
#include "Posters.h"
#include "Shopfronts.h"
#include "engine/core/Random.h"
#include "events/live/episode/EpliveScenarioMaster.h"
#include "map/MapMasters.h"
#include "units/ComboMaster.h"
#include "engine/files/Table.h"
#include "world/form/Person.h"
#include "world/music/Notation.h"
#include "world/stage/Motions.h"
#include "world/stage/Puppets.h"
#include "world/stage/Sets.h"

namespace World {

using namespace Art;

namespace {

// Light through thin cloth: wide folds, and discs out of focus.
Canvas pastel(Color color) {
  Canvas c(1491, 852);
  c.FillAll(Brush::Line({0, 0}, {1491, 852}, {{0, Tone(color, 0.86f)}, {0.55f, Tone(color, 0.66f)}, {1, Tone(color, 0.4f)}}));
  for (auto [x, width, light] : {std::tuple{-160.f, 420.f, 0.5f}, {380.f, 180.f, 0.26f}, {700.f, 560.f, 0.4f}, {1330.f, 260.f, 0.3f}})
    c.Fill({{x + 320, 0}, {x + 320 + width, 0}, {x + width, 852}, {x, 852}},
      Brush::Line({x + 160, 426}, {x + 160 + width, 480}, {{0, Rgb(0xFFFFFF, light)}, {1, Rgb(0xFFFFFF, 0)}}));
  c.Blur(2);
  Bokeh(c, 6, 26, 14, 90, {Rgb(0xFFFFFF), Tone(color, 0.8f)}, 0.3f);
  Sparkles(c, 9, 18, 13, Rgb(0xFFFFFF));
  return c;
}

// She stands at its left, so near, before what `gifts` paints, and its title says what it is about.
Canvas giftSheet(const Idol& idol, float near, Mood mood, const char* title, Place place, const std::function<void(Canvas&)>& gifts) {
  Canvas c(1136, 640);
  const uint32_t lamps[]{0xFF7FB0, 0x5F7FF0, 0xA884F0};        // of her group
  c.Draw(PaintPlace(place, Rgb(lamps[(idol.group + 2) % 3])), {-2, -6}, 0.765f);
  c.Blur(1.4f);
  c.FillAll(Brush::Down(330, 640, {{0, Tone(idol.main, -0.5f).WithAlpha(0)}, {1, Tone(idol.main, -0.5f).WithAlpha(0.3f)}}));
  gifts(c);
  auto girl = PaintPortrait(idol, static_cast<int>(620 * near), static_cast<int>(764 * near), Outfit::Stage, idol.greet, mood, 1);
  auto shade = girl.Scaled(girl.Width() / 4, girl.Height() / 4).Silhouette(Rgb(0x4A2A6A));
  shade.Blur(2.2f);
  Vec2 corner{near * (180 - 310), 224 - near * 230};
  c.Draw(shade, corner + Vec2{12, 12}, 4, 0.3f);
  c.Draw(girl, corner);
  PaintWord(c, title, {660, 108}, 66,
    {.top = Tone(idol.main, 0.3f),
      .bottom = Tone(idol.main, -0.14f),
      .edge = Rgb(0xFFFFFF),
      .outer = Tone(idol.main, -0.55f),
      .edgeWidth = 0.1f,
      .outerWidth = 0.15f,
      .arc = 0.08f},
    470);
  return c;
}

// A sheet of card with a rim of lace.
void laceSheet(Canvas& c, Vec2 from, Vec2 to, Color color) {
  constexpr float scallop = 15;
  auto rim = [&](Vec2 by, float grown, Color paint) {
    for (float x = from.x; x <= to.x + 1; x += scallop * 1.4f)
      for (float y : {from.y, to.y}) c.Fill(Ellipse(Vec2{x, y} + by, scallop + grown, scallop + grown, 20), paint);
    for (float y = from.y; y <= to.y + 1; y += scallop * 1.4f)
      for (float x : {from.x, to.x}) c.Fill(Ellipse(Vec2{x, y} + by, scallop + grown, scallop + grown, 20), paint);
  };
  rim({0, 8}, 2, Tone(color, -0.6f).WithAlpha(0.16f));
  rim({}, 0, Rgb(0xFFFFFF));
  for (float x = from.x; x <= to.x + 1; x += scallop * 1.4f)
    for (float y : {from.y - 5, to.y + 5}) c.Fill(Ellipse({x, y}, 3.4f, 3.4f, 12), Tone(color, 0.35f));
  for (float y = from.y; y <= to.y + 1; y += scallop * 1.4f)
    for (float x : {from.x - 5, to.x + 5}) c.Fill(Ellipse({x, y}, 3.4f, 3.4f, 12), Tone(color, 0.35f));
  auto area = Box(from.x, from.y, to.x - from.x, to.y - from.y, 10);
  c.Fill(area, Brush::Line(from, to, {{0, Tone(color, 0.4f)}, {1, Tone(color, 0.05f)}}));
  auto clip = c.Clip(area);
  for (int row = 0; row < 30; row++)
    for (int k = 0; k < 30; k++) c.Fill(Ellipse(from + Vec2{k * 22.f + row % 2 * 11, row * 15.f}, 3.2f, 3.2f, 12), Rgb(0xFFFFFF, 0.35f));
}

Canvas birthdaySheet(const Idol& idol) {
  auto c = giftSheet(
    idol, 1.3f, Mood::Laugh, "ハッピーバースデー", Place::SweetStage, [&](Canvas& c) { PaintBirthdayTable(c, {650, 464}, idol); });
  // Whose, on a ribbon below.
  auto name = fmt::format("{}　{}", idol.name, idol.birthday);
  float half = Canvas::TextWidth(name, 22, bold) / 2 + 26;
  Vec2 at{660, 152};
  Points ribbon{at + Vec2{-half, -18}, at + Vec2{half, -18}, at + Vec2{half - 12, 0}, at + Vec2{half, 18}, at + Vec2{-half, 18},
    at + Vec2{12 - half, 0}};
  c.Fill(Move(ribbon, {0, 4}), Tone(idol.main, -0.7f).WithAlpha(0.35f));
  c.Fill(ribbon, Brush::Down(134, 170, {{0, Tone(idol.main, -0.25f)}, {1, Tone(idol.main, -0.45f)}}));
  c.Text(name, at + Vec2{0, 8}, 22, Rgb(0xFFFFFF), bold);
  return c;
}

void shadowBelow(Canvas& c, const Points& area, Color color) {
  for (int i = 1; i <= 5; i++) c.Outline(Move(area, {0, 6}), i * 4.f, color.WithAlpha(0.04f));
}

// What everybody comes back for.
void lastDay(Canvas& c, Vec2 p) {
  float w = 222, h = 306;
  for (int i = 0; i < 30; i += 2) Beam(c, p, i * 12.f, 460, 6, Rgb(0xFFF0A0, 0.8f));
  c.Glow(p, 260, 290, Rgb(0xFFE68A, 0.9f));
  auto plate = Box(p.x - w / 2, p.y - h / 2, w, h, 32), inner = Box(p.x - w / 2 + 9, p.y - h / 2 + 9, w - 18, h - 18, 25);
  shadowBelow(c, plate, Rgb(0x8A4A10));
  c.Fill(plate,
    Brush::Line(p - Vec2{w / 2, h / 2}, p + Vec2{w / 2, h / 2},
      {{0, Rgb(0xFFF6C4)}, {0.4f, Rgb(0xFFC43A)}, {0.6f, Rgb(0xFFE88C)}, {1, Rgb(0xF29A1C)}}));
  c.Fill(inner, Brush::Round(p + Vec2{0, 16}, 200, {{0, Rgb(0xFFFFFF)}, {0.45f, Rgb(0xFFF3B0)}, {1, Rgb(0xFF9A4A)}}));
  {
    auto clip = c.Clip(inner);
    for (int i = 0; i < 24; i += 2) Beam(c, p + Vec2{0, 16}, i * 15.f + 6, 260, 7.5f, Rgb(0xFFFFFF, 0.55f));
    Sparkles(c, 7, 26, 13, Rgb(0xFFFFFF), p + Vec2{0, 16}, 84);
  }
  c.Outline(inner, 3, Rgb(0xFFFFFF, 0.9f));
  c.Draw(PaintSmallGlyph(104, Glyph::Crown, Rgb(0xFFC22E)), p - Vec2{52, h / 2 + 82});
  PaintWord(c, "7日目", p - Vec2{0, h / 2 - 60}, 42,
    {.bottom = Rgb(0xFFF3B0), .edge = Rgb(0xD2560A), .outer = Rgb(0xFFFFFF), .edgeWidth = 0.09f}, 180);
  for (auto [x, y, size] :
    {std::tuple{-106.f, -126.f, 24.f}, {110.f, -96.f, 17.f}, {-112.f, 112.f, 18.f}, {106.f, 128.f, 27.f}, {122.f, 60.f, 11.f}}) {
    auto star = Star(p + Vec2{x, y}, size, size * 0.5f, 5, x);
    c.Outline(star, 5, Rgb(0xFFFFFF));
    c.Fill(star, Brush::Down(p.y + y - size, p.y + y + size, {{0, Rgb(0xFFE45C)}, {1, Rgb(0xFF9A1C)}}));
  }
}

Canvas loginSheet(const Idol& idol) {
  return giftSheet(idol, 1.1f, Mood::Smile, "ログインボーナス", Place::GlassHall, [&](Canvas& c) {
    laceSheet(c, {426, 154}, {878, 486}, idol.main);
    for (int day = 7; day >= 1; day--) {
      Vec2 p = Vec2{568, 320} + Vec2{LoginSlot(day).x, -LoginSlot(day).y};
      if (day == 7) {
        lastDay(c, p);
        continue;
      }
      auto cell = Box(p.x - 69, p.y - 76, 138, 152, 24);
      shadowBelow(c, cell, Tone(idol.main, -0.5f));
      c.Fill(cell, Brush::Down(p.y - 76, p.y + 76, {{0, Rgb(0xFFFFFF)}, {1, Tone(idol.main, 0.6f)}}));
      {
        auto clip = c.Clip(cell);
        for (int i = 0; i < 16; i++) Beam(c, p + Vec2{0, 18}, i * 22.5f, 120, 5.6f, Tone(idol.main, 0.45f));
        c.Fill(Box(p.x - 69, p.y - 76, 138, 34),
          Brush::Line(p - Vec2{69, 0}, p + Vec2{69, 0}, {{0, Tone(idol.main, -0.2f)}, {1, Tone(idol.main, -0.05f)}}));
        c.Fill(Star(p + Vec2{46, -59}, 9, 4.5f, 5, 0), Rgb(0xFFFFFF, 0.75f));
      }
      c.Outline(cell, 3, Rgb(0xFFFFFF));
      PaintWord(c, fmt::format("{}日目", day), p + Vec2{-26, -51}, 22,
        {.bottom = Rgb(0xFFFFFF), .edge = Tone(idol.main, -0.45f), .edgeWidth = 0.09f});
    }
  });
}

// Each signs in her own way.
Signature handOf(const Idol& idol) {
  float turn = static_cast<float>(idol.id * 5 % 12) / 11;
  return {.slant = 0.12f + 0.3f * turn, .rise = 0.03f + 0.07f * (1 - turn), .tall = 0.9f + 0.25f * turn, .mark = idol.group - 1};
}

constexpr float largeCardDots = 1.25f;          // of the pictures that fill the whole screen

// The figure of a card stands in two pictures, which are painted one after the other.
std::shared_ptr<const Canvas> standUp(const Card& card, const Idol& idol) {
  struct Kept {
    const Card* card;
    std::once_flag once;
    std::optional<Canvas> picture;
  };
  static std::deque<std::shared_ptr<Kept>> all;
  static std::mutex mutex;
  std::shared_ptr<Kept> kept;
  {
    std::lock_guard lock(mutex);
    auto found = std::ranges::find(all, &card, &Kept::card);
    if (found == all.end()) found = all.insert(all.end(), std::make_shared<Kept>(&card));
    kept = *found;
    if (all.size() > 16) all.pop_front();
  }
  std::call_once(kept->once, [&] { kept->picture = PaintStanding(idol, PoseOfStandUp(card)); });
  return {kept, &*kept->picture};
}

void addCards(Album& album, const Cast& cast) {
  album.Add("card_m_00000.jpg", PaintCardBack);
  for (auto& card : cast.cards) {
    auto& idol = cast.Get(card.idol);
    auto name = [&](const char* kind) { return fmt::format("card_{}_{:05}.jpg", kind, card.id); };
    album.Add(name("l"), name("m"), name("chara_face"), [&] {
      Canvas::Finer finer(largeCardDots);
      return PaintCard(card, cast);
    });
    album.Add(fmt::format("card_chara_{:05}.png", card.id), [&] { return standUp(card, idol)->Copy(); });
    if (card.rarity < Rarity::Platinum) continue;
    album.Add(fmt::format("autograph_l_{:05}.png", card.id), [&] {
      Canvas ink(250, 130);
      PaintAutograph(ink, idol.english.substr(0, idol.english.find(' ')), {15, 116}, {220, 102}, handOf(idol), Rgb(0xFFFFFF));
      // It reads on white, too.
      auto c = ink.Silhouette(Tone(idol.main, -0.5f));
      c.Blur(4);
      c.Draw(c.Copy());
      c.Draw(c.Copy());
      c.Draw(ink);
      return c;
    });
    album.Add(fmt::format("leader_bonus_cutin_{:05}.png", card.id), [&] {
      Canvas c = PaintSkillBase(1136, 260, idol.main);
      {
        auto within = StandInBand(c);
        c.Draw(standUp(card, idol)->Scaled(514, 528), {622, -48});
      }
      PaintWord(c, card.title.substr(0, card.title.find("　")), {340, 160}, 64,
        {.edge = Tone(idol.main, -0.3f), .outer = Rgb(0xFFFFFF), .slant = 0.2f}, 560);
      return c;
    });
  }
}

// What lessons use up: a thing in its light, with its name; or the star of an idol, with her before it.
Canvas paintStockCard(const std::string& name, Color color, Glyph glyph, const Idol* idol) {
  Canvas c(cardWidth, cardHeight);
  c.FillAll(Brush::Line({0, 0}, {cardWidth, cardHeight}, {{0, Tone(color, 0.8f)}, {1, Tone(color, 0.2f)}}));
  for (int i = 0; i < 12; i++) Beam(c, {320, 430}, i * 30.f, 900, 7, Rgb(0xFFFFFF, 0.34f));
  c.Glow({320, 430}, 330, 330, Rgb(0xFFFFFF, 0.9f));
  Sparkles(c, (uint64_t)name.size() * 7 + (idol ? (uint64_t)idol->id : 0), 40, 20, Rgb(0xFFFFFF, 0.95f), {320, 430}, 190);
  if (idol) {
    for (auto [size, tone] : {std::pair{330.f, 1.f}, {300.f, -0.1f}, {276.f, 0.25f}})
      c.Fill(Star({320, 440}, size, size * 0.56f, 5), tone == 1 ? Rgb(0xFFFFFF) : Tone(color, tone));
  } else {
    auto thing = PaintSmallGlyph(440, glyph, color);
    c.Draw(thing, {(cardWidth - thing.Width()) / 2.f, 430.f - thing.Height() / 2.f});
  }
  if (idol) c.Draw(PaintLittle(*idol, 500, 650, Stance::Cheer, Mood::Laugh, Outfit::Stage), {70, 160});
  PaintWord(c, name, {320, 850}, 64, {.edge = Tone(color, -0.5f), .edgeWidth = 0.13f}, 540);
  c.Outline(Box(12, 12, cardWidth - 24, cardHeight - 24, 30), 10, Rgb(0xFFFFFF, 0.85f));
  return c;
}

void addStockCards(Album& album, const Cast& cast) {
  auto add = [&](int id, std::string name, Color color, Glyph glyph, const Idol* idol) {
    album.Add(fmt::format("card_l_{:05}.jpg", id), fmt::format("card_m_{:05}.jpg", id), [=] {
      Canvas::Finer finer(largeCardDots);
      return paintStockCard(name, color, glyph, idol);
    });
    album.Add(fmt::format("card_chara_{:05}.png", id),
      [=] { return idol ? PaintLittle(*idol, 828, 852, Stance::Cheer, Mood::Laugh, Outfit::Stage) : PaintSmallGlyph(828, glyph, color); });
    album.Add(fmt::format("card_chara_face_{:05}.jpg", id), [=] {
      auto tile = PaintTileGround(192, Tone(color, 0.5f));
      if (idol) {
        tile.Fill(Star({96, 98}, 90, 50, 5), Rgb(0xFFFFFF));
        tile.Fill(Star({96, 98}, 80, 44, 5), Tone(color, 0.2f));
        tile.Draw(PaintLittle(*idol, 400, 520, Stance::Cheer, Mood::Laugh, Outfit::Stage).Scaled(190, 247), {1, 2});
      } else {
        tile.Draw(PaintSmallGlyph(140, glyph, color), {26, 26});
      }
      return tile;
    });
  };
  for (auto& card : cast.stock) add(card.id, card.name, card.color, card.glyph, nullptr);
  for (auto& idol : cast.idols) add(StarCardOf(idol.id), idol.FirstName() + "の一番星", idol.main, Glyph::Star, &idol);
}

// Who is seen coming when a show begins, and which figures stand elsewhere in it.
void addFigures(Album& album, const Cast& cast) {
  std::string names;
  for (auto& idol : cast.idols) names += fmt::format("{}\"adv_chara_{:03}_03.png\"", names.empty() ? "" : ",", idol.id);
  album.AddText("gacha_chara_default.json",
    fmt::format(
      R"({{"Seed":12,"MinCharaPosX":250,"MaxCharaPosX":720,"MinCharaPosZ":0,"MaxCharaPosZ":2900,"GridColumn":4,"CharacterFileNameList":[{}]}})",
      names));
  album.AddText("gacha_card_offset.json", R"({"OffsetList":[]})");        // everybody has her feet on the ground
}

// What the home screen and the news show: people before a place, and what is new.
struct Banner {
  std::vector<int> people;
  Place place;
  const char* small;
  std::vector<const char*> rows;
  uint32_t ground, color, second;              // below the title, and its own two
  Glyph mark;
};

void paintBannerTitle(Canvas& c, const Banner& b) {
  constexpr float widest = 238, size = 70;
  auto placed = c.Place({134, 118}, 1, -5);
  float ribbon = std::min(25.f, widest / (Canvas::TextWidth(b.small, 1) + 1.6f)), high = ribbon * 1.2f;
  for (auto row : b.rows) high += FitTitle(row, size, widest).height + 12;
  float y = -high / 2 + ribbon;
  PaintRibbon(c, b.small, {0, y}, ribbon, Rgb(b.color));
  for (auto row : b.rows) {
    y += FitTitle(row, size, widest).height + 12;
    PaintTitleRow(
      c, row, {0, y}, size, widest, {.color = Rgb(b.color), .second = Rgb(b.second), .slant = 0.06f, .hop = 0.3f, .isPale = true});
  }
}

Canvas paintBanner(const Cast& cast, const Banner& b) {
  std::vector<const Idol*> people;
  for (int id : b.people) people.push_back(&cast.Get(id));
  Color ground = Rgb(b.ground);
  Canvas c(600, 240);
  bool isFull = people.size() > 3;
  c.Draw(PaintGroup(392, 240, people, b.place, people[0]->main, isFull ? 0.52f : 0.62f, 0.5f, Outfit::Stage, 0, isFull ? 0.76f : 0.92f),
    {256, 0});
  // The words stand on a sail of colour.
  auto sail = [](float edge) { return Join({{0, 240}, {0, 0}}, Curve({{edge + 22, 0}, {edge + 6, 120}, {edge - 34, 240}})); };
  for (auto [edge, tone] : {std::pair{292.f, Rgb(0xFFFFFF, 0.5f)}, {285.f, Rgb(0xFFFFFF)}, {278.f, Rgb(b.second)}})
    c.Fill(sail(edge), tone);
  {
    auto clip = c.Clip(sail(270));
    c.FillAll(Brush::Line({0, 0}, {280, 240}, {{0, Tone(ground, 0.2f)}, {1, Tone(ground, -0.2f)}}));
    LightTitle(c, {138, 118}, 210, Rgb(b.second));
  }
  paintBannerTitle(c, b);
  c.Draw(PaintSmallGlyph(64, b.mark, Rgb(b.second)), {244, 174}, 1, 1, Blend::Over, 10);
  for (auto [x, y, size] : {std::tuple{286.f, 20.f, 13.f}, {18.f, 222.f, 9.f}}) {
    auto star = Star({x, y}, size, size * 0.5f, 5, x);
    c.Outline(star, 5, Rgb(0xFFFFFF));
    c.Fill(star, Rgb(0xFFC822));
  }
  return c;
}

void addBanners(Album& album, const Cast& cast) {
  int number = 0;
  for (auto& b :
    {Banner{{1, 2, 3, 4}, Place::Sky, "夏はまだ、終わらせない", {"ラムネ色", "ダッシュ"}, 0x35B4F0, 0x1478D8, 0x7FE8FF, Glyph::Drink},
      {{5, 6, 8, 7}, Place::Stage, "ノワールコメット 新曲", {"逆光", "ランナー"}, 0x3A4CC8, 0x4A3CE0, 0x6FD8FF, Glyph::Bolt},
      {{9, 12, 11, 10}, Place::Dream, "ストーリー第1話", {"おしまいの、", "そのつづき"}, 0xB58CF0, 0x9A48D8, 0xFFB0E0, Glyph::Book},
      {{1, 5, 9}, Place::Stage, "はじめてのあなたへ", {"いっせーの！", "応援隊"}, 0xFF9A2C, 0xF03A6C, 0xFFCC3C, Glyph::Megaphone},
      {{6, 2, 10}, Place::Sky, "みんなの声をきかせて", {"アンケート"}, 0x28BCC8, 0x0E8CA8, 0xB8F080, Glyph::Speech},
      {{4, 8, 12}, Place::Stage, "集めたメダルで", {"ドリームメダル", "交換所"}, 0x58B848, 0x1E8C50, 0xFFE04C, Glyph::Medal},
      {{11, 7, 3}, Place::Town, "月曜から、日曜まで", {"今週の", "チャレンジ"}, 0xF06CA0, 0xB83C8C, 0xFFE07C, Glyph::Calendar}})
    album.Add(fmt::format("home_banner_{:03}.jpg", ++number), [&cast, b] { return paintBanner(cast, b); });
}

// An event has a title, which is also its banner at home. Its place and whoever invites to it are pictures that are there anyway.
struct Invitation {
  int event;                                   // OpenEventType
  const char* place;
  const char* host;
  Banner banner;
};
const Invitation invitations[]{
  {2, "bg_021.jpg", "card_chara_00705.png",
    {{7, 1}, Place::Festival, "ちからをあわせて", {"巨大スピーカー", "をおさえて！"}, 0xF0563C, 0xD8283C, 0xFFD84C, Glyph::Bolt}},
  {6, "bg_044.jpg", "card_chara_00506.png",
    {{5, 9}, Place::StarDome, "星空のしたの舞踏会", {"ガラ・", "ナイト"}, 0x4A3CB8, 0x4A34C8, 0xFFC8F0, Glyph::Gown}},
  {7, "jack_map_blur.jpg", "jack_people.png",
    {{1, 5, 9}, Place::Market, "アイドルが街を取りあう！", {"街じゅう", "ジャック！"}, 0xFF6A4C, 0xE8304C, 0xFFD23C, Glyph::Map}},
  {10, "bg_010.jpg", "card_chara_00404.png",
    {{4, 8}, Place::Cafe, "うたと物語のイベント", {"わたしたちの", "一日"}, 0x6CB04C, 0x2E8440, 0xFFE890, Glyph::Book}},
  {11, "bg_008.jpg", "card_chara_00105.png",
    {{1, 3}, Place::Park, "つないで、つないで", {"メドレー", "日和"}, 0xFFA02C, 0xE0601C, 0xFFF08C, Glyph::Note}},
  {12, "bg_001.jpg", "card_chara_00905.png",
    {{9, 12}, Place::Stage, "つづけて踊る夜", {"ガラ・", "メドレー"}, 0x9A5CE0, 0x7A38C8, 0xFFD0F0, Glyph::Slipper}},
  {13, "Coop.jpg", "title_01_people.png",
    {{3, 7, 11}, Place::Stage, "いっしょにうたうイベント", {"みんなで", "ステージ"}, 0x4F6BFF, 0x2F4CE0, 0xFFD84C, Glyph::Friends}},
  {14, "bg_007.jpg", "title_02_people.png",
    {{6, 8}, Place::Sky, "ミッションをこなす旅", {"うたう", "旅びと"}, 0x2FB59F, 0x12806E, 0xFFE04C, Glyph::Map}},
  {15, "bg_023.jpg", "card_chara_00707.png",
    {{7, 5}, Place::Crowd, "どちらの歌がひびく？", {"対バン！"}, 0xE83C4C, 0xC01C3C, 0x8FD8FF, Glyph::Guitar}},
  {16, "bg_016.jpg", "card_chara_01005.png",
    {{10, 11}, Place::Cape, "みんなで挑む特別公演", {"光の女神"}, 0x3C78C8, 0x245CB8, 0xFFE88C, Glyph::Lighthouse}}};

// After the pictures that they share.
void addEvents(Album& album, const Cast& cast) {
  for (auto& event : invitations) {
    album.AddTwin(event.place, fmt::format("event_bg_{:03}.jpg", event.event));
    album.AddTwin(event.host, fmt::format("event_chara_jacket_{:03}.png", event.event));
    album.Add(fmt::format("event_logo_{:03}.png", event.event), [&event] {
      Canvas c(268, 240);
      paintBannerTitle(c, event.banner);
      return c;
    });
    album.Add(fmt::format("home_banner_event_{:03}.jpg", event.event), [&] { return paintBanner(cast, event.banner); });
  }
}

void addPeople(Album& album, const Cast& cast) {
  std::string arrangement;
  for (auto& idol : cast.idols) {
    int id = idol.id;
    album.Add({fmt::format("mail_icon_{:03}.png", id), fmt::format("idol_character_{:03}.png", id)},
      [&] { return PaintFace(idol, 200, 200, Mood::Smile, true); });
    album.Add(fmt::format("mail_icon_{:03}_{:02}.png", id, idol.group), [&] { return PaintFace(idol, 160, 160, Mood::Laugh, true); });
    album.Add(fmt::format("aura_character_{:03}_face.png", id), [&] { return PaintFace(idol, 120, 120); });
    album.Add(fmt::format("aura_character_{:03}_s.png", id), [&] { return PaintPoster(idol, 384, 474); });
    album.Add(fmt::format("aura_character_{:03}_l.png", id), [&] { return PaintWallpaper(idol, 960, 540); });
    album.Add(fmt::format("btn_chara_ep_{:03}.png", id), [&] {
      Canvas c = PaintBanner(idol, 420, 130);
      PaintWord(c, idol.FirstName(), {100, 82}, 48, {.edge = Tone(idol.main, -0.2f), .outer = Rgb(0xFFFFFF)}, 170);
      return c;
    });
    album.Add(fmt::format("livedialog_name_{:02}.png", id), [&] { return PaintName(idol, 300, 84, Tone(idol.main, -0.3f)); });
    album.Add(fmt::format("jack_character_{:03}_name.png", id), [&] { return PaintName(idol, 360, 100, Tone(idol.main, -0.3f)); });
    album.Add(fmt::format("pvp_live_3_bg_name_{:02}.png", id), [&] {
      Canvas c = PaintSkillBase(520, 150, idol.main);
      c.Draw(PaintName(idol, 420, 110, Tone(idol.main, -0.25f)), {50, 20});
      return c;
    });
    for (int type = 1; type <= 5; type++) {
      album.Add(fmt::format("character_name_{:02}_{:02}.png", id, type), [&, type] { return PaintName(idol, 440, 120, TypeColor(type)); });
      album.Add(
        fmt::format("character_name_{:02}_{:02}p.png", id, type), [&, type] { return PaintName(idol, 440, 120, TypeColor(type), true); });
    }
    album.Add(fmt::format("gacha_autograph_{:03}.png", id), [&] {
      Canvas c(680, 360);
      PaintAutographInTime(c, idol.english.substr(0, idol.english.find(' ')), {20, 340}, {640, 320}, handOf(idol));
      return c;
    });
    // Small figures in two layers, a dress goes between them.
    for (auto [name, show] : {std::pair{"character_sd_{:02}_low.png", Pose::Show::Fitting},
           {"character_sd_{:02}_high.png", Pose::Show::Head}, {"dress_preview_0000_{:02}_1.png", Pose::Show::Clothes}})
      album.Add(fmt::format(fmt::runtime(name), id), [&, show] { return PaintFitting(idol, show); });
    album.Add(fmt::format("character_sd_{:02}_happy.png", id), [&] { return PaintSticker(idol, 390, 510); });
    album.Add(fmt::format("character_sd_{:02}_sad.png", id), [&] { return PaintSadSticker(idol, 390, 510); });
    album.Add(fmt::format("character_sd_{:02}_writing.png", id), [&] { return PaintWriter(idol); });
    for (int i = 0; i < 5; i++) {
      album.Add(fmt::format("download_chara_{:02}.png", (id - 1) * 5 + i), [&, i] {
        const Outfit outfits[] = {Outfit::Stage, Outfit::Uniform, Outfit::Casual, Outfit::Stage, Outfit::Stage};
        const Stance stances[] = {idol.greet, Stance::Stand, Stance::Stand, Stance::Heart, Stance::Sing};
        const Mood moods[] = {Mood::Smile, Mood::Calm, Mood::Laugh, Mood::Shy, Mood::Sing};
        return PaintPortrait(idol, 600, 640, outfits[i], stances[i], moods[i], i < 3 ? 0 : i - 2);
      });
    }
    arrangement += fmt::format("{},0,0,100\n", id);
  }
  album.AddText("auraCharacterImageArrange.txt", arrangement);
}

// Open eyes that look aside, for whoever listens to somebody.
void addGlances(Album& album, const Idol& idol) {
  for (auto mood : {Mood::Calm, Mood::Smile, Mood::Angry, Mood::Sad, Mood::Surprised})
    for (bool isRight : {false, true})
      album.Add(fmt::format("adv_glance_{:03}_{}_{:02}.png", idol.id, isRight ? "right" : "left", (int)mood + 1),
        [&idol, mood, isRight] { return PaintStandingFace(idol, mood, isRight ? 0.85f : -0.85f); });
}

// Bodies are adv_chara_III_OO, O being the outfit (1 uniform, 2 casual, 3 stage, 4 lesson); faces add the mood's number, from 1.
void addStories(Album& album, const Cast& cast) {
  std::string places;
  for (auto& idol : cast.idols) {
    int number = 0;
    for (Outfit outfit : {Outfit::Uniform, Outfit::Casual, Outfit::Stage, Outfit::Lesson}) {
      auto name = fmt::format("{:03}_{:02}", idol.id, ++number);
      places += fmt::format("{},{},{}\n", name, StandingFace(idol).x, StandingFace(idol).y);
      album.Add("adv_chara_" + name + ".png", [&, outfit] { return PaintStanding(idol, {.outfit = outfit}); });
    }
    addGlances(album, idol);
    // Whatever she wears, her face is the same.
    for (auto& mood : Engine::EnumOf<Mood>().Items()) {
      std::vector<std::string> names;
      for (int outfit = 1; outfit <= number; outfit++)
        names.push_back(fmt::format("adv_chara_{:03}_{:02}_{:02}.png", idol.id, outfit, mood.value + 1));
      album.Add(std::move(names), [&, value = (Mood)mood.value] { return PaintStandingFace(idol, value); });
    }
  }
  // Whoever keeps the player company on a screen of things greets her: some in shops and the like, everybody at lessons.
  auto addGuide = [&](const Idol& idol, const char* number, Outfit outfit) {
    album.Add(fmt::format("adv_chara_{:03}_{}-guide.png", idol.id, number),
      [&idol, outfit] { return PaintStanding(idol, {.stance = idol.greet, .outfit = outfit}); });
  };
  for (int id : {1, 2, 3, 4, 7, 11}) addGuide(cast.Get(id), "03", Outfit::Stage);
  for (auto& idol : cast.idols) addGuide(idol, "04", Outfit::Lesson);
  for (auto& one : cast.others) {
    auto name = fmt::format("{:03}_02", one.id);
    places += fmt::format("{},{},{}\n", name, StandingFace(one).x, StandingFace(one).y);
    addGlances(album, one);
    album.Add("adv_chara_" + name + ".png", [&] { return PaintStanding(one, {.outfit = Outfit::Casual}); });
    for (auto& mood : Engine::EnumOf<Mood>().Items())
      album.Add(fmt::format("adv_chara_{}_{:02}.png", name, mood.value + 1),
        [&, value = (Mood)mood.value] { return PaintStandingFace(one, value); });
  }
  for (auto [name, keepsake] : {std::pair{"postcard", Keepsake::Postcard}, {"returned", Keepsake::Returned}, {"photo", Keepsake::Photo}})
    album.Add(fmt::format("adv_item_{}.png", name), [&cast, keepsake] { return PaintKeepsake(cast, keepsake); });
  for (auto& card : cast.cards) {
    auto face = StandingFace(cast.Get(card.idol));
    places += fmt::format("card_chara_{:05},{},{}\n", card.id, face.x, face.y);
  }
  album.AddText("characterFacePosition.txt", places);
  album.AddText("builtInCharaFacePosition.txt", places);
  // Outlines that stand for players who do not show themselves.
  std::vector<std::vector<std::string>> names(cast.idols.size());
  size_t k = 0;
  for (int number :
    {22, 23, 24, 25, 27, 31, 32, 33, 35, 36, 37, 38, 39, 40, 158, 166, 167, 168, 169, 171, 173, 184, 187, 188, 196, 200, 201, 203, 213, 214,
      216, 218, 219, 220, 221, 224, 225, 226, 227, 228, 240, 263, 264, 265, 266, 273, 274, 276, 277, 286, 287, 288, 289, 296, 297})
    names[k++ % names.size()].push_back(fmt::format("adv_chara_{:03}_01.png", number));
  for (size_t i = 0; i < names.size(); i++)
    album.Add(std::move(names[i]), [&idol = cast.idols[i], stance = (Stance)((i + 1) % 6)] {
      return PaintPortrait(idol, standingWidth, standingHeight, Outfit::Stage, stance, Mood::Smile)
        .Silhouette(Lerp(idol.main, Rgb(0x6A6F98), 0.55f));
    });
}

// Whoever presents an episode stands on its event's screen before a band in her colour.
void addEpisodeEvent(Album& album, const Cast& cast, const std::filesystem::path& world) {
  int place = 6;                                // a bedroom, a table, and the night
  for (auto& row : Engine::ReadGrid<EpliveScenarioMaster>(world / "tables/EpliveScenario.txt")) {
    auto& idol = cast.Get(row.NaviCardId / 100);
    auto standing = fmt::format("card_chara_{:05}.png", row.NaviCardId);
    for (auto& name : {row.GetNaviStandUpIllustFileName(), row.TopChara + ".png", row.TopChara + "_shadow.png"})
      album.AddTwin(standing, name);
    album.AddTwin(fmt::format("character_sd_{:02}_happy.png", idol.id), row.GetNaviFileName());
    album.Add(row.TopChara + "_band.png", [&idol] {
      Canvas c(1300, 300);
      c.FillAll(Brush::Line({0, 0}, {1300, 0}, {{0, Tone(idol.main, 0.25f)}, {1, Tone(idol.main, -0.1f)}}));
      for (float y : {18.f, 268.f}) c.Stroke({{0, y}, {1300, y}}, 8, Rgb(0xFFFFFF, 0.8f));
      return c;
    });
    if (row.ScenarioId == 0) continue;
    album.Add(row.GetEpisodeSquareFileName(), [&idol, place] {
      Canvas c(240, 240);
      {
        Canvas::Finer coarse(0.5f);
        c.Draw(PaintBackground(place), {-240, -60}, 0.42f);
      }
      c.Draw(PaintPortrait(idol, 320, 400, Outfit::Casual, Stance::Peace, Mood::Smile), {-40, 8});
      return c;
    });
    place += 4;
  }
}

// As a place looks behind somebody near: soft in the distance, sharp where she stands, darker around her.
Canvas outOfFocus(Canvas place) {
  constexpr int ground = 560;
  auto floor = place.Cut(0, ground, place.Width(), place.Height() - ground);
  floor.FillAll(Brush::Down(0, 150, {{0, Rgb(0)}, {1, Rgb(0, 0)}}), Blend::Erase);
  {
    Canvas::Finer coarse(0.5f);
    auto soft = place.Cut(0, 0, place.Width(), place.Height());
    soft.Blur(2.5f);
    place.Draw(soft, {-3, -2}, 1.004f, 0.7f);
  }
  place.Draw(floor, {0, ground});
  place.FillAll(Brush::Round({745, 400}, 860, {{0.45f, Rgb(0x2A1650, 0)}, {1, Rgb(0x2A1650, 0.22f)}}));
  return place;
}

// Who waits where on the battle stage. A legend's is also needed with its lights out.
void addBattleStages(Album& album, const Cast& cast) {
  struct Stage {
    int area, idol;
    Stance stance;
  };
  constexpr Stage stages[]{{1, 1, Stance::Peace}, {2, 2, Stance::Cheeks}, {3, 3, Stance::Wave}, {4, 4, Stance::Guitar},
    {5, 10, Stance::Proud}, {6, 5, Stance::Peace}, {7, 9, Stance::Snack}, {101, 1, Stance::Proud}, {102, 5, Stance::Proud}};
  constexpr int width = 240, height = 412;
  auto paint = [&cast](const Stage& stage) {
    Canvas c(width, height);
    auto& light = cast.Get(stage.idol).main;
    c.FillAll(
      Brush::Down(0, height, {{0, Tone(light, stage.area > 100 ? -0.75f : 0.72f)}, {1, Tone(light, stage.area > 100 ? -0.3f : 0.2f)}}));
    for (float x : {20.f, 120.f, 220.f})         // lamps above her
      c.Fill({{x - 8, 0}, {x + 8, 0}, {x + 70, height}, {x - 70, height}},
        Brush::Down(0, height, {{0, Rgb(0xFFFFFF, 0.5f)}, {1, Rgb(0xFFFFFF, 0)}}));
    auto& idol = cast.Get(stage.idol);
    c.FillAll(Brush::Down(120, height, {{0, Tone(idol.main, 0).WithAlpha(0)}, {1, Tone(idol.main, -0.2f).WithAlpha(0.6f)}}));
    c.Draw(PaintPortrait(idol, 320, 400, stage.area > 100 ? Outfit::Stage : Outfit::Casual, stage.stance, Mood::Smile), {-40, 60});
    return c;
  };
  for (auto stage : stages) {
    if (stage.area < 100) {
      album.Add(fmt::format("battle_stage_thumbnail_01_{:03}.png", stage.area), [=] { return paint(stage); });
      continue;
    }
    auto name = fmt::format("battle_stage_thumbnail_02_{:03}", stage.area);
    album.Add(name + ".png", "", name + "_dark.png", [=]() -> Painting {
      auto lit = paint(stage), dark = lit.Cut(0, 0, width, height);
      dark.FillAll(Rgb(0x14063A, 0.72f));
      return {std::move(lit), std::move(dark)};
    });
  }
}

// Each day of the week has its area.
void addDailyBanners(Album& album, const Cast& cast) {
  int area = 0;
  for (auto& b : {Banner{{1}, Place::Town, "ことり商店街", {"のど自慢"}, 0xFF9A2C, 0xF03A6C, 0xFFCC3C, Glyph::Microphone},
         {{2}, Place::Seaside, "朝凪海岸", {"ダンス", "バトル"}, 0x35B4F0, 0x1478D8, 0x7FE8FF, Glyph::Shoe},
         {{3}, Place::Park, "若葉通り", {"コレクション"}, 0x58B848, 0x1E8C50, 0xFFE04C, Glyph::Dress},
         {{4}, Place::NightStreet, "星見坂", {"セッション"}, 0x3A4CC8, 0x4A3CE0, 0x6FD8FF, Glyph::Guitar},
         {{10}, Place::Cape, "灯台通り", {"レビュー"}, 0x28BCC8, 0x0E8CA8, 0xB8F080, Glyph::Lighthouse},
         {{5}, Place::Stage, "彗星ドーム前", {"ライブ"}, 0x7A3CD0, 0x9A48D8, 0xFFB0E0, Glyph::Star},
         {{9}, Place::Park, "月うさぎ公園", {"日曜市"}, 0xB58CF0, 0x9A48D8, 0xFFB0E0, Glyph::Dumplings}})
    album.Add(fmt::format("scout_daily_banner_ss_{:02}.png", ++area), [&cast, b] { return paintBanner(cast, b).Scaled(300, 120); });
}

void addPlaces(Album& album, const Cast& cast) {
  for (int id : Backgrounds()) {
    album.Add(fmt::format("bg_{:03}.jpg", id), [id] { return PaintBackground(id); });
    std::vector names{fmt::format("bg_{:03}_m.jpg", id)};
    if (id == 4) names.push_back("lesson_bg.jpg");               // where idols practise
    album.Add(std::move(names), [id] { return outOfFocus(PaintBackground(id)); });
  }
  struct Pattern {
    const char* name;
    uint32_t color;
  };
  for (auto p : {Pattern{"bg_01", 0xFF9CC0}, {"bg_02", 0x8FC4FF}, {"bg_03", 0xFFC98A}, {"bg_character_search", 0xB9A0F5}}) {
    album.Add(std::string(p.name) + ".jpg", [p] { return pastel(Rgb(p.color)); });
  }
  album.Add("map_verge.png", PaintVerge);
  album.Add("map_slope.png", PaintSlope);
  album.Add("map_stage.png", PaintOpenStage);
  album.Add("bg_idol_top.jpg", [] { return outOfFocus(PaintPlace(Place::DressingRoom, Rgb(0xFF8FB8))); });
  // Scenes with several people, as the credits show them.
  struct Scene {
    const char* name;
    std::vector<int> people;
    Place place;
    Outfit outfit;
  };
  for (auto& s :
    {Scene{"ss_scout_001_01", {1, 2, 3, 4}, Place::Cafe, Outfit::Casual},
      {"ss_scout_002_03", {5, 6, 7, 8}, Place::Rooftop, Outfit::Uniform}, {"ss_scout_003_01", {9, 10, 11, 12}, Place::Park, Outfit::Casual},
      {"ss_scout_004_01", {1, 5, 9}, Place::Classroom, Outfit::Uniform}, {"ss_scout_005_02", {2, 7}, Place::Seaside, Outfit::Casual},
      {"ss_scout_006_03", {11, 3, 12}, Place::Festival, Outfit::Festival}, {"ss_scout_007_02", {8, 12}, Place::Snow, Outfit::Winter},
      {"ss_scout_008_01", {4, 9, 8}, Place::Studio, Outfit::Lesson}, {"ss_scout_009_01", {6, 10}, Place::NightStreet, Outfit::Casual},
      {"ss_scout_010_01", {1, 2, 3, 4}, Place::Studio, Outfit::Lesson}, {"ss_legend_001", {1, 5, 9, 7, 3}, Place::Stage, Outfit::Stage}}) {
    album.Add(std::string(s.name) + ".jpg", [&cast, s] {
      std::vector<const Idol*> people;
      for (int id : s.people) people.push_back(&cast.Get(id));
      Canvas::Finer coarse(0.75f);                 // they are shown as prints in an album
      return PaintGroup(1136, 640, people, s.place, people[0]->main, 1.06f, 0.42f, s.outfit, s.outfit == Outfit::Stage ? 1 : 0);
    });
  }
}

// Everybody has them, to decorate the home screen with.
void addIllustrations(Album& album, const Cast& cast) {
  struct Illustration {
    std::vector<int> people;
    Place place;
    Outfit outfit;
  };
  int id = FirstIllustration;
  for (auto& one : {Illustration{{1, 2, 3, 4}, Place::Seaside, Outfit::Casual}, {{5, 6, 7, 8}, Place::NightStreet, Outfit::Stage},
         {{9, 10, 11, 12}, Place::Dream, Outfit::Stage}, {{1, 5, 9}, Place::Rooftop, Outfit::Uniform},
         {{7, 3, 12}, Place::Festival, Outfit::Festival}})
    album.Add(fmt::format("bg_{:03}.jpg", id++), [&cast, one] {
      std::vector<const Idol*> people;
      for (int who : one.people) people.push_back(&cast.Get(who));
      return PaintGroup(sceneWidth, sceneHeight, people, one.place, people.front()->main, 0.9f, 0.42f, one.outfit, 0, 0.66f);
    });
}

// The city that the teams take over, and where raids lead about: from above, seen closer than as a background; behind other screens it is out of focus.
void addJack(Album& album, const Cast& cast) {
  auto city = [] {
    Canvas c(1500, 1000);
    Canvas::Finer fine(1.4f);
    c.Draw(PaintBackground(20), {-294, -193}, 1.4f);
    return c;
  };
  album.Add("jack_map.jpg", city);
  album.AddTwin("jack_map.jpg", "raid_map.jpg");
  album.Add("jack_map_blur.jpg", [=] {
    auto c = city();
    c.Blur(7);
    c.FillAll(Rgb(0x2A1650, 0.3f));
    return c;
  });
  album.Add("jack_people.png", [&cast] {
    Canvas c(sceneWidth, sceneHeight);
    struct Who {
      int idol;
      Stance stance;
      Mood mood;
      float x, y;
    };
    for (auto who :
      {Who{5, Stance::Poise, Mood::Calm, 180, 20}, {9, Stance::Invite, Mood::Smile, 490, 30}, {1, Stance::Wave, Mood::Laugh, 332, 230}}) {
      Pose pose;
      pose.stance = who.stance;
      pose.head.mood = who.mood;
      c.Draw(PaintStanding(cast.Get(who.idol), pose), {who.x, who.y});
    }
    return c;
  });
  for (int id = 1; auto [glyph, color] :
    {std::pair{Glyph::Ribbon, 0xFF6FA8}, {Glyph::Megaphone, 0xFF8F3C}, {Glyph::Drink, 0x5FB8FF}, {Glyph::Bun, 0xF5A83A}})
    album.Add(fmt::format("jack_gimmick_{:02}.png", id++), [=] { return PaintSmallGlyph(120, glyph, Rgb(static_cast<uint32_t>(color))); });
}

// The raid: speakers that have grown too loud, the districts that they shake, and who goes there.
void addRaid(Album& album, const std::filesystem::path& world) {
  for (int number = 1; number <= SpeakerCount; ++number) {
    album.Add(fmt::format("raid_boss_image_{}.png", number), [number] { return PaintSpeaker(number); });
    album.Add(fmt::format("raid_boss_face_{}.png", number), [number] { return PaintSpeakerFace(number); });
  }
  album.Add("raid_rare_area.png", [] { return PaintSmallGlyph(96, Glyph::Crown, Rgb(0xFFC822)); });
  for (auto& city : Engine::ReadGrid<CityMaster>(world / "tables" / "City.txt"))
    album.Add(fmt::format("area_icon{:02}.png", city.CityId), [ground = city.BgImageId] {
      Canvas c(132, 132);
      auto disc = Ellipse({66, 66}, 58, 58);
      {
        auto clip = c.Clip(disc);
        Canvas::Finer coarse(0.4f);
        c.Draw(PaintBackground(ground), {-137, -30}, 0.27f);
      }
      c.Outline(disc, 9, Rgb(0xFFFFFF));
      return c;
    });
}

void addParties(Album& album, const Cast& cast) {
  album.Add("gifthall_bg.jpg", PaintPartyHall);
  album.Add("gifthall_banner.jpg", [] { return PaintPartyBanner(440, 164); });
  // Where her birthday card was taken.
  for (auto& card : cast.cards)
    if (card.rarity == Rarity::Birthday)
      album.Add(fmt::format("gifthall_{:03}.jpg", card.idol), [&] { return PaintPartyDoor(cast.Get(card.idol), card.place, 400, 260); });
}

void addTitle(Album& album, const Cast& cast) {
  album.Add("logo.png", [] { return PaintLogo(760); });
  album.Add("logo_winter.png", [] {  // with snow on what looks up
    auto logo = PaintLogo(760), snow = logo.Copy();
    snow.FillAll(Rgb(0xFFFFFF), Blend::Inside);
    snow.Draw(logo, {0, 26}, 1, 1, Blend::Erase);
    snow.FillAll(Brush::Down(280, 300, {{0, Rgb(0, 0)}, {1, Rgb(0)}}), Blend::Erase);  // not on the words below
    logo.Draw(snow);
    return logo;
  });
  album.Add("home_custom_preview_ui.png", PaintHomeFrame);
  for (auto& group : cast.groups) {
    album.Add(fmt::format("title_{:02}.jpg", group.id), [&] { return PaintPosterGround(group); });
    album.Add(fmt::format("title_{:02}_people.png", group.id), [&] { return PaintPosterPeople(cast, group); });
  }
}

// The lighthouse's song: its light in the fog, and all who sing on both sides of the lane. Those further away come first.
Canvas paintSingersInFog(const Cast& cast) {
  constexpr float horizon = 350, middle = sceneWidth / 2.f;
  auto c = PaintBackground(19);
  c.FillAll(Rgb(0x3A3C80, 0.3f));
  c.Fill(Box(0, horizon, sceneWidth, sceneHeight - horizon),
    Brush::Down(horizon, sceneHeight, {{0, Rgb(0x8C8CC4, 0)}, {0.3f, Rgb(0x7878B4, 0.9f)}, {1, Rgb(0x46488C)}}));
  for (int i = -12; i <= 12; i++) c.Stroke({{middle + i * 62.f, horizon + 70}, {middle + i * 330.f, sceneHeight}}, 3, Rgb(0xFFFFFF, 0.1f));
  for (int row = 5; row >= 0; row--) {
    float away = 1 - std::pow(1 - row / 5.f, 1.5f), x = Lerp(96.f, 540.f, away), high = Lerp(370.f, 150.f, away);
    for (int side : {0, 1}) {
      Vec2 foot{side ? sceneWidth - x : x, Lerp(650.f, 400.f, away)};
      c.Glow(foot, high * 0.26f, high * 0.05f, Rgb(0x1C1C54, 0.7f));
      auto singer = PaintLittle(cast.idols.at(row * 2 + side), 400, 520, Stance::Sing, Mood::Sing, Outfit::Stage);
      c.Draw(singer, foot - Vec2{high * 200 / 520, high * 0.9f}, high / 520);
    }
    if (row) c.FillAll(Rgb(0xB4B4DC, 0.08f));
  }
  return c;
}

void addMusic(Album& album, const Cast& cast, const std::filesystem::path& world) {
  for (auto& song : FindSongs(world / "music" / "songs")) {
    album.Add(fmt::format("music_{:04}_01_l.jpg", song.id), [&, song] { return PaintJacket(song, cast); });
    album.Add(fmt::format("M{:03}.jpg", song.id), [&, song] {
      using enum Place;
      if (song.id == 12) return paintSingersInFog(cast);
      const Place places[]{Sky, NightStreet, StarDome, SeaStage, Stage, Theatre, Cellar, Seaside, Cafe, Park, Crowd};
      auto c =
        PaintPlace(places[static_cast<size_t>(song.id - 1) % std::size(places)], cast.idols[(size_t)song.id % cast.idols.size()].main);
      c.Blur(4);
      c.FillAll(Rgb(0x1A1440, 0.25f));
      return c;
    });
  }
  album.Add("music_random_l.jpg", PaintRandomJacket);
  album.Add("Coop.jpg", [] { return PaintPlace(Place::Stage, Rgb(0x6FC8FF)); });
  album.Add("event_vslive_general_bg.jpg", [] { return PaintPlace(Place::Cellar, Rgb(0xFF7A3D)); });
  for (auto& group : cast.groups) {
    album.Add(fmt::format("artist_visual_{:02}.png", group.id), [&] {
      const Place places[] = {Place::Sky, Place::NightStreet, Place::Dream};
      return PaintGroup(1136, 640, cast.Members(group.id), places[(group.id - 1) % 3], group.main, 1.1f, 0.42f);
    });
    auto logo = [&group](Canvas& c, Vec2 at, float size, float widest) {
      LetterStyle style{.top = Rgb(0xFFFFFF), .bottom = group.accent, .edge = group.main, .outer = Rgb(0xFFFFFF)};
      if (group.id == 1) style.bounce = 1;
      if (group.id == 2) {
        style.slant = 0.24f;
        style.edge = Rgb(0x1E2A66);
      }
      if (group.id == 3) {
        style.arc = 0.4f;
        style.edgeWidth = 0.07f;
      }
      PaintWord(c, group.name, at, size, style, widest);
    };
    album.Add(fmt::format("artist_logo_{:02}.png", group.id), [&, logo] {
      Canvas c(520, 190);
      logo(c, {260, 116}, 92, 450);
      PaintWord(c, group.english, {260, 170}, 25, {.edge = group.main, .outer = Rgb(0xFFFFFF), .outerWidth = 0.24f, .font = bold}, 420);
      return c;
    });
    album.Add(fmt::format("unit_cutin_{}.png", group.id), [&, logo] {
      Canvas c = PaintSkillBase(1136, 280, group.main);
      // Hair that stands out to the sides goes behind the others' faces.
      std::vector<std::pair<const Idol*, float>> places;
      for (float x = 560; auto* idol : cast.Members(group.id)) {
        places.emplace_back(idol, x);
        x += 158;
      }
      std::ranges::sort(places, {}, [](auto& place) {
        return std::pair(
          std::ranges::none_of(place.first->tresses, [](auto& tress) { return tress.kind == TressKind::Tail; }), place.second);
      });
      for (auto [idol, x] : places) {
        Pose pose;
        pose.head.mood = Mood::Smile;
        pose.head.tilt = 4;
        auto within = StandInBand(c);
        c.Draw(PaintFigure(500, 280, *idol, pose, {{250, 150}, 0.72f}), {x - 250, 0});
      }
      logo(c, {270, 168}, 84, 430);
      return c;
    });
  }
}

// What flashes up when cards of a side belong together; each side has its colours.
void addCombos(Album& album, const std::filesystem::path& world) {
  for (auto& combo : Engine::ReadGrid<ComboMaster>(world / "tables" / "Combo.txt"))
    for (int side : {1, 2})
      album.Add(fmt::format("combo_{:04}_{:02}.png", combo.ComboId, side), [name = combo.ComboName, side] {
        Canvas c(480, 92);
        auto from = Rgb(side == 1 ? 0xFF4B96 : 0x5B46D8), to = Rgb(side == 1 ? 0xFF9A2E : 0xB04BE8);
        c.Fill({{34, 4}, {476, 4}, {446, 88}, {4, 88}}, Rgb(0xFFFFFF));
        c.Fill({{37, 9}, {469, 9}, {443, 83}, {11, 83}}, Brush::Line({0, 0}, {480, 92}, {{0.1f, from}, {1, to}}));
        c.Text("COMBO", {240, 28}, 15, Rgb(0xFFF2A8), bold);
        c.Text(name, {240, 67}, std::min(34.f, 380 / std::max(1.f, Canvas::TextWidth(name, 1, bold))), Rgb(0xFFFFFF), bold);
        return c;
      });
}

void addMarks(Album& album) {
  for (int type = 1; type <= 11; type++) {
    if (type <= 5 || type == 11) album.Add(fmt::format("battle_typeicon{:02}.png", type), [type] { return PaintTypeIcon(72, type); });
    for (int rarity = 1; rarity <= 12; rarity++) {
      album.Add(fmt::format("icon_card_type_rarity_{:02}_{:02}.png", type, rarity), [=] { return PaintTypeRarity(type, rarity, false); });
      album.Add(
        fmt::format("icon_card_type_rarity_{:02}_{:02}_star.png", type, rarity), [=] { return PaintTypeRarity(type, rarity, true); });
    }
  }
  album.Add("icon_card_type_rarity_11_event.png", [] { return PaintTypeRarity(11, 5, false, true); });
  struct Tab {
    const char* name;
    const char* text;
  };
  for (bool active : {false, true}) {
    const char* end = active ? "_active.png" : ".png";
    for (auto t : {Tab{"mission_menu_00", "期間限定"}, {"mission_menu_01", "デイリー"}, {"mission_menu_02", "ウィークリー"},
           {"mission_menu_03", "通常"}, {"mission_menu_04", "イベント"}, {"mission_menu_05", "称号"}, {"mission_menu_06", "みんなで"},
           {"mission_menu_92", "レイド"}, {"mission_menu_999", "はじめて"}, {"prize_menu_01", "アイテム"}, {"prize_menu_02", "アイドル"},
           {"prize_menu_03", "おたのしみ"}, {"menu_cosshop_set", "セット"}, {"menu_cosshop_limited", "期間限定"},
           {"menu_cosshop_all", "すべて"}, {"menu_cosshop_tamsel", "サイダー日和"}, {"menu_cosshop_legend", "レジェンド"},
           {"menu_cosshop_rival1", "ノワールコメット"}, {"menu_cosshop_rival2", "お茶会"}, {"menu_cosshop_everyone", "みんなの"}})
      album.Add(std::string(t.name) + end, [=] { return PaintSideTab(t.text, Rgb(0xFF4B96), active); });
    for (auto t : {Tab{"item_menu_01", "回復"}, {"item_menu_05", "イベント"}, {"item_menu_99", "その他"}, {"chara_menu_01", "ユニット1"},
           {"chara_menu_02", "ユニット2"}, {"chara_menu_03", "ユニット3"}, {"chara_menu_04", "ユニット4"}, {"chara_menu_05", "ユニット5"},
           {"challenge_mission_type_001", "チャレンジ"}, {"challenge_mission_type_002", "ボーナス"},
           {"challenge_mission_type_003", "みんなで"}, {"btn_search_ep_another", "ほかのお話"}, {"coin_menu_01", "コイン"},
           {"coin_menu_02", "お届け便"}, {"coin_menu_03", "パス"}})
      album.Add(std::string(t.name) + end, [=] { return PaintTab(190, 64, t.text, Rgb(0xFF5A9D), active); });
  }
  const char* calls[] = {"歌声の号令", "笑顔の号令", "視線の号令", "演奏の号令", "足音の号令"};
  const char* cheers[] = {"歌声へのエール", "笑顔へのエール", "視線へのエール", "演奏へのエール", "足音へのエール"};
  for (int type = 1; type <= 5; type++) {
    album.Add(fmt::format("battle_leaderskill_{:04}.png", type), [=] { return PaintTab(320, 56, calls[type - 1], TypeColor(type), true); });
    album.Add(
      fmt::format("battle_leaderskill_{:04}.png", 10 + type), [=] { return PaintTab(320, 56, cheers[type - 1], TypeColor(type), true); });
  }
  album.Add("battle_leaderskill_0006.png", [] { return PaintTab(320, 56, "みんなの号令", Rgb(0xFF5A9D), true); });
  struct Skill {
    const char* text;
    uint32_t color;
  };
  const Skill skills[] = {{"", 0}, {"判定アップ", 0x4C8FF0}, {"スコアアップ", 0xFF5C8F}, {"テンションアップ", 0xFF8A2C},
    {"コンボボーナス", 0xE0A020}, {"", 0}, {"コンボガード", 0x2FB89A}, {"パーフェクト！", 0xC06FF0}, {"ダメージガード", 0x4FB86A},
    {"ユニットの絆", 0xFF6FB0}, {"センターの輝き", 0xFFB02C}, {"ハーモニー", 0x5C9CFF}, {"フレンジー", 0xE8404C}};
  for (int type = 1; type <= 12; type++) {
    auto skill = skills[type];
    if (!*skill.text) continue;
    album.Add(fmt::format("skill_cutin_base_{}.png", type), [=] { return PaintSkillBase(900, 240, Rgb(skill.color)); });
    for (char side : {'l', 'r'})
      album.Add(fmt::format("skill_cutin_name_{}_{}.png", type, side),
        [=] { return PaintSkillStrip(520, 110, skill.text, Rgb(skill.color), side == 'l'); });
    for (int level = 1; level <= 5; level++) {
      album.Add(fmt::format("skill_name_{}_{}.png", type, level),
        [=] { return PaintTab(320, 56, fmt::format("{} Lv.{}", skill.text, level), Rgb(skill.color), true); });
    }
  }
}

// Side by side, each worn by somebody else.
Canvas dressSet(const Cast& cast, const std::vector<int>& people, const std::vector<int>& dresses) {
  Canvas c(836, 336);
  auto& first = cast.dresses[(size_t)dresses.front() - 1];
  // Two lamps from above cross behind them, on a curtain of the dress's colour.
  c.FillAll(Brush::Down(0, 336, {{0, Tone(first.main, 0.3f)}, {0.6f, Tone(first.main, 0.05f)}, {1, Tone(first.main, -0.35f)}}));
  for (float x = 14; x < 836; x += 44) c.Fill({{x, 0}, {x + 16, 0}, {x + 22, 336}, {x - 6, 336}}, Rgb(0xFFFFFF, 0.07f));
  for (float side : {-1.f, 1.f})
    c.Fill({{418 + side * 330, -20}, {418 + side * 290, -20}, {418 - side * 250, 336}, {418 + side * 130, 336}}, Rgb(0xFFFFFF, 0.2f));
  c.Glow({418, 130}, 420, 260, Rgb(0xFFFFFF, 0.55f), Blend::Screen);
  for (size_t i : {0, 2, 1}) {
    auto& dress = cast.dresses[(size_t)dresses[i] - 1];
    Idol girl = cast.Get(people[i]);
    for (auto copy : {&Look::main, &Look::accent}) girl.*copy = dress.*copy;
    girl.cut = dress.cut, girl.bottom = dress.bottom, girl.sleeves = dress.sleeves, girl.legwear = dress.legwear;
    Pose pose;
    pose.dress = dress.coloring;
    bool isLeading = i == 1;
    pose.stance = girl.greet;
    pose.head = {.tilt = static_cast<float>(i) * 7 - 7, .mood = isLeading ? Mood::Laugh : Mood::Smile};
    auto figure =
      PaintFigure(836, 336, girl, pose, {{152.f + 262 * static_cast<float>(i), isLeading ? 148.f : 122.f}, isLeading ? 0.9f : 0.78f});
    auto shade = figure.Silhouette(Tone(first.main, -0.7f));
    shade.Blur(9);
    c.Draw(shade, {7, 8}, 1, 0.5f);
    c.Draw(figure);
  }
  Sparkles(c, 4, 30, 12, Rgb(0xFFFFFF));
  return c;
}

// By itself, and all of it, however long it is.
Canvas dressIcon(const Look& dress, int coloring = 0) {
  constexpr float size = 600;
  Pose pose{.stance = Stance::Puppet, .show = Pose::Show::Clothes, .dress = coloring};
  Form::Person hanging{.bones = Form::Stand(dress, pose)};
  Form::AddClothes(hanging.clothes, dress, pose, hanging.bones);
  Points outline;
  for (auto& body : hanging.clothes)
    for (auto& point : body.mesh.points) outline.push_back({point.at.x, point.at.y});
  auto [first, last] = CornersOf(outline);
  Vec2 middle = (first + last) * 0.5f;
  Form::Camera camera{.target = {middle.x, middle.y, 0},
    .center = {size / 2, size / 2},
    .scale = std::min(1.3f, size * 0.96f / std::max(last.x - first.x, last.y - first.y))};
  auto tile = PaintTileGround(160, Lerp(dress.main, Rgb(0xFFFFFF), 0.6f));
  tile.Draw(Form::Render(hanging.All(), camera, {.shade = Rgb(0xD0BEED)}, size, size).Scaled(146, 146), {7, 7});
  return tile;
}

void addDresses(Album& album, const Cast& cast) {
  int set = 0;
  for (auto [people, dresses] :
    {std::pair(std::vector{1, 2, 3}, std::vector{1, 2, 3}), {{5, 7, 8}, {4, 5, 6}}, {{9, 10, 12}, {7, 8, 9}}, {{11, 4, 6}, {14, 13, 15}}})
    album.Add(fmt::format("dress_set_{:03}.jpg", ++set), [&cast, people, dresses] { return dressSet(cast, people, dresses); });
  // Of the one that everybody has of her own: that of the pink idol.
  album.Add("dress_icon_0000.png", [&cast] { return dressIcon(cast.Get(3)); });
  for (auto& dress : cast.dresses) {
    album.Add(fmt::format("dress_icon_{:04}.png", dress.id), [&] { return dressIcon(dress, dress.coloring); });
    album.Add(fmt::format("dress_preview_{:04}_1.png", dress.id), [&] { return PaintShopDress(dress, dress.coloring); });
  }
}

void addThings(Album& album, const Cast& cast) {
  for (auto& item : cast.items) {
    album.Add(fmt::format("item_{:04}.jpg", item.id), [=] { return PaintTile(160, item.glyph, item.color); });
    album.Add(fmt::format("item_{:04}_s.png", item.id), [=] { return PaintSmallGlyph(56, item.glyph, item.color); });
    album.Add(fmt::format("item_{:04}_bd.png", item.id), [=] { return PaintSmallGlyph(120, item.glyph, item.color); });
  }
  album.Add("total_rating_frame_flash.png", PaintRateFlash);
  for (int design = 1; design <= 5; design++) {
    album.Add(fmt::format("total_rating_frame_{:02}.png", design), [=] { return PaintRateFrame(design); });
    album.Add(fmt::format("total_rating_star_{:02}.png", design), [=] { return PaintRateStar(design); });
    album.Add(fmt::format("total_rating_info_{:02}.png", design), [=] { return PaintRateInfo(design); });
    for (int stars = 1; stars <= 3; stars++)
      album.Add(fmt::format("total_rating_starbase_{:02}_{:02}.png", design, stars), [=] { return PaintRateStarBase(design, stars); });
  }
  for (auto& honor : cast.honors)
    album.Add(
      fmt::format("honor_{:05}.png", honor.id), [=] { return PaintHonor(honor.name, honor.color, honor.glyph, honor.id / 100 == 102); });
  struct Thing {
    const char* name;
    Glyph glyph;
    uint32_t color;
  };
  for (auto t :
    {Thing{"icon_default.jpg", Glyph::Gift, 0xFF7FA8}, {"icon_gold.jpg", Glyph::Coin, 0xF5B83A},
      {"icon_friend_point.jpg", Glyph::Heart, 0xFF7FA8}, {"icon_exp.jpg", Glyph::Star, 0x5FB8FF},
      {"icon_memory.jpg", Glyph::Picture, 0xA06FF0}, {"icon_event_point.jpg", Glyph::Flag, 0xFF8F4A},
      {"icon_coin.jpg", Glyph::Gem, 0xFF6FA8}, {"icon_cos_ticket.jpg", Glyph::DressTicket, 0xA06FF0},
      {"icon_raid_point.jpg", Glyph::Flame, 0xFF6A3C}, {"icon_episode.png", Glyph::Book, 0xFF9A5C},
      {"icon_honor.png", Glyph::Crown, 0xF5B83A}, {"icon_background.png", Glyph::Picture, 0x5FB8FF},
      {"icon_music.png", Glyph::Note, 0xFF6FA8}, {"icon_mail.png", Glyph::Letter, 0xFF7FA8}, {"icon_illust.png", Glyph::Picture, 0xFF8FB8},
      {"icon_charisma.png", Glyph::Bolt, 0x2FC892}, {"icon_try_point.png", Glyph::Microphone, 0xFF9440},
      {"icon_live_point.png", Glyph::Macaron, 0xFF9EC0}, {"icon_vivid_energy.png", Glyph::LightStick, 0xFF6FA8},
      {"icon_ep_recorder.png", Glyph::Book, 0x5FB8FF}, {"icon_guerrilla_point.png", Glyph::Flame, 0xA06FF0},
      {"icon_meteors_energy.png", Glyph::Star, 0x8E7FF0}, {"icon_melodic_energy.png", Glyph::Note, 0x5FD8FF},
      {"icon_melodic_energy_s.png", Glyph::Note, 0x5FD8FF}, {"gacha_menu_result.png", Glyph::Gift, 0xFF7FA8}}) {
    std::string name = t.name;
    bool tile = name.ends_with(".jpg");
    album.Add(name, [=] { return tile ? PaintTile(160, t.glyph, Rgb(t.color)) : PaintSmallGlyph(96, t.glyph, Rgb(t.color)); });
    if (tile) album.Add(name.substr(0, name.size() - 4) + "_s.png", [=] { return PaintSmallGlyph(56, t.glyph, Rgb(t.color)); });
  }
  // On the doors of the menus.
  for (auto t : {Thing{"heart", Glyph::Heart, 0xFF6FA8}, {"book", Glyph::Book, 0x4FA8F5}, {"shop", Glyph::Bag, 0xFF9440},
         {"audition", Glyph::Star, 0xFFC93C}, {"news", Glyph::Bell, 0xFFB938}, {"gift", Glyph::Gift, 0xFF7FA8},
         {"mission", Glyph::Flag, 0xFF6A5C}, {"player", Glyph::Person, 0xFF8FB0}, {"friends", Glyph::Friends, 0x6FB0F5},
         {"items", Glyph::Drink, 0xFFC04A}, {"dress", Glyph::Gown, 0xFF7FB8}, {"dresses", Glyph::Bag, 0xB07FF0},
         {"battle", Glyph::Bolt, 0xFFC23C}, {"map", Glyph::Map, 0x6FCB7A}, {"letter", Glyph::Letter, 0xFF7FA8},
         {"live", Glyph::Note, 0xFFD34A}})
    album.Add(fmt::format("menu_{}.png", t.name), [=] { return PaintSmallGlyph(144, t.glyph, Rgb(t.color)); });
  for (int grade = 1; grade <= 5; grade++) album.Add(fmt::format("coins_{}.png", grade), [=] { return PaintCoins(360, 272, grade); });
  for (int percent = 1; percent <= 5; percent++) {
    album.Add(fmt::format("icon_aura_lv_bonus_atk_{:03}.png", percent), [] { return PaintSmallGlyph(96, Glyph::Flame, Rgb(0xFF6A3C)); });
    album.Add(fmt::format("icon_aura_lv_bonus_hp_{:03}.png", percent), [] { return PaintSmallGlyph(96, Glyph::Heart, Rgb(0xFF6F9E)); });
  }
  // What selling cards of each kind brings, and BP.
  for (int i = 1; auto [glyph, color] : {std::pair(Glyph::Medal, 0x8FA6C8), {Glyph::Medal, 0xF0B030}, {Glyph::Medal, 0xB48CF0},
                    {Glyph::Star, 0xFF9440}, {Glyph::Trophy, 0x5FB8FF}}) {
    album.Add(fmt::format("icon_user_point_{:03}.png", i), [=] { return PaintSmallGlyph(120, glyph, Rgb(color)); });
    album.Add(fmt::format("icon_user_point_{:03}_s.png", i++), [=] { return PaintSmallGlyph(56, glyph, Rgb(color)); });
  }
  for (int i = 1; i <= 12; i++) {
    Color color = Turn(Rgb(0xFF7FA8), i * 47.f);
    album.Add(fmt::format("icon_random_{:03}.png", i), [=] { return PaintTile(160, Glyph::Gift, color); });
    album.Add(fmt::format("ornament_{:04}.png", i), [=] { return PaintOrnament(i); });
  }
  // An event's gauge shows the sign of what its songs cost.
  const std::map<int, std::pair<Glyph, uint32_t>> costs = {{6, {Glyph::Microphone, 0xFF9440}}, {7, {Glyph::Map, 0x6FCB7A}},
    {10, {Glyph::Book, 0x5FB8FF}}, {12, {Glyph::LightStick, 0xFF6FA8}}, {13, {Glyph::Star, 0x8E7FF0}}, {14, {Glyph::Note, 0x5FD8FF}}};
  for (int event = 1; event <= 14; event++) {
    auto [glyph, color] = costs.contains(event) ? costs.at(event) : std::pair{Glyph::Flame, 0xFF8F4Au};
    album.Add(fmt::format("icon_event_cp_{:03}.png", event), [=] { return PaintSmallGlyph(72, glyph, Rgb(color)); });
  }
  addDresses(album, cast);
  for (auto& idol : cast.idols) album.Add(fmt::format("login_bonus_{:03}_01.jpg", idol.id), [&] { return loginSheet(idol); });
  for (auto& idol : cast.idols) album.Add(fmt::format("login_bonus_{:03}_01.jpg", 100 + idol.id), [&] { return birthdaySheet(idol); });
  album.Add("login_bonus_tap_to_next.png", [] {
    Canvas c(300, 56);
    c.Fill(Box(32, 9, 236, 38, 19), Rgb(0x3A1C46, 0.62f));
    c.Text("タップして次へ", {150, 35}, 19, Rgb(0xFFFFFF), bold);
    return c;
  });
}

// Skeletons, their dresses and motions, and the timeline of every song.
void addStage(Album& album, const Cast& cast, const std::filesystem::path& world) {
  for (auto& idol : cast.idols) {
    album.Add(fmt::format("skeleton_{:02}.png", idol.id), [&] { return Stage::MakePuppet(idol); });
    album.Add(fmt::format("spine_{:02}.png", idol.id), [&] { return Stage::MakePuppet(idol, true); });
    auto own = fmt::format("skeleton_att_0000_{:02}", idol.id);
    album.Add(own + ".png", [&, own] { return Stage::MakeDress(own, idol, 0); });
  }
  for (auto& dress : cast.dresses) {
    auto name = fmt::format("skeleton_att_{:04}_01", dress.id);
    album.Add(name + ".png", [&, name] { return Stage::MakeDress(name, dress, dress.coloring); });
  }
  auto band = Stage::MakeMotions(world / "stage" / "band.txt");
  for (auto type : Stage::instruments) {
    int number = static_cast<int>(type);
    album.AddText(fmt::format("spineMotion_inst_{}_0.json", number), band);
    if (type != Stage::Instrument::Keyboard)
      album.Add(fmt::format("spine_att_inst_{}_0.png", number), [type] { return Stage::MakeWornInstrument(type); });
    if (type == Stage::Instrument::Keyboard || type == Stage::Instrument::Drums)
      album.Add(fmt::format("spine_inst_{}_0.png", number), [type] { return Stage::MakeStandingInstrument(type); });
  }
  for (auto& song : FindSongs(world / "music" / "songs")) {
    auto score = ReadSong(world / "music" / "songs" / fmt::format("{:03}.song", song.id));
    album.AddText(
      fmt::format("skeletonMotion_M{:03}.json", song.id), Stage::MakeMotions(world / "stage" / "motions.txt", Stage::PaceOf(score)));
    album.AddText(fmt::format("M{:03}.json", song.id), Stage::MakeTimeline(score));
    album.Add(fmt::format("M{:03}_set.jpg", song.id), [song] { return Stage::PaintSet(song.id); });
    auto name = fmt::format("sabi_fx_m{:03}", song.id);
    album.AddText(name + ".and", Stage::ReadEffect(world, "chorus_" + score.About("artist"), name));
  }
  for (auto name :
    {"live_fx_001", "live_fx_002", "adv_flash", "adv_focus", "adv_swoon", "adv_waking", "adv_petals", "adv_snow", "adv_rain", "adv_memory"})
    album.AddText(name + std::string(".and"), Stage::ReadEffect(world, name, name));
  album.AddText("spineEevent.json", "{}");
}

// Hands the album with everything in it to `use`; the painters need the cast for as long as that lasts.
void withAlbum(const std::filesystem::path& world, const std::function<void(const Album&)>& use) {
  Cast cast = LoadCast(world / "cast");
  Album album;
  addTitle(album, cast);
  addPlaces(album, cast);
  addBattleStages(album, cast);
  addDailyBanners(album, cast);
  addIllustrations(album, cast);
  addRaid(album, world);
  addParties(album, cast);
  addJack(album, cast);
  addCards(album, cast);
  addStockCards(album, cast);
  addBanners(album, cast);
  AddShopfronts(album, cast);
  AddAuditions(album, cast);
  addFigures(album, cast);
  addMusic(album, cast, world);
  addEvents(album, cast);
  addPeople(album, cast);
  addStories(album, cast);
  addEpisodeEvent(album, cast, world);
  addMarks(album);
  addCombos(album, world);
  addThings(album, cast);
  addStage(album, cast, world);
  use(album);
}

}

void PaintWorld(const std::filesystem::path& world, const std::filesystem::path& folder, const std::string& only,
  const std::function<void(size_t, size_t)>& onPainted) {
  withAlbum(world, [&](auto& album) { album.Paint(folder, only, onPainted); });
}

Engine::Vec2 LoginSlot(int day) {
  if (day == 7) return {430, 0};
  return {-62.f + (day - 1) % 3 * 146, day > 3 ? -80.f : 80.f};
}

std::vector<std::string> PictureNames(const std::filesystem::path& world) {
  std::vector<std::string> names;
  withAlbum(world, [&](auto& album) { names = album.Names(); });
  return names;
}

void BuildArt(
  const std::filesystem::path& world, const std::filesystem::path& folder, const std::string& only, const std::filesystem::path& sheet) {
  withAlbum(world, [&](auto& album) {
    if (sheet.empty()) fmt::print("{} pictures in {}\n", album.Paint(folder, only), folder.string());
    else if (!album.Sheet(only, 10, 190, 190).Save(sheet)) throw std::runtime_error("cannot write " + sheet.string());
  });
}

}
