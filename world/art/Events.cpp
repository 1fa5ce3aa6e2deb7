/*
 * Fills the album with the pictures for events, battles, the city map and the raid. An entry is a
 * file name with a function that paints it, or a twin, which gives a picture added before a second
 * name. Painters that need the cast hold it by reference, so it has to live as long as they may
 * still run. AddJack has to come before AddEvents, whose table names two pictures that AddJack
 * adds.
 */
#include "Events.h"

#include <fmt/format.h>

#include "Banners.h"
#include "Bosses.h"
#include "Glyphs.h"
#include "People.h"
#include "engine/files/Table.h"
#include "events/live/episode/EpliveScenarioMaster.h"
#include "map/MapMasters.h"

namespace World::Art {

namespace {

// An event has a title, which is also its banner at home. Its place and whoever invites to it are pictures that are there anyway.
struct Invitation {
  int event;                                   // OpenEventType
  const char* place;
  const char* host;
  Banner banner;
};
// The painters in AddEvents keep references to these rows, which works because the table lives as
// long as the program. The row for event 7 takes both its pictures from AddJack.
const Invitation invitations[]{
  {2, "bg_021.jpg", "card_chara_00705.png",
    {{1, 7}, Place::Festival, "ちからをあわせて", {"巨大スピーカー", "をおさえて！"}, 0xF0563C, 0xD8283C, 0xFFD84C, Glyph::Bolt}},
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
    {{11, 3, 7}, Place::Stage, "いっしょにうたうイベント", {"みんなで", "ステージ"}, 0x4F6BFF, 0x2F4CE0, 0xFFD84C, Glyph::Friends}},
  {14, "bg_007.jpg", "title_02_people.png",
    {{6, 8}, Place::Sky, "ミッションをこなす旅", {"うたう", "旅びと"}, 0x2FB59F, 0x12806E, 0xFFE04C, Glyph::Map}},
  {15, "bg_023.jpg", "card_chara_00707.png",
    {{5, 7}, Place::Crowd, "どちらの歌がひびく？", {"対バン！"}, 0xE83C4C, 0xC01C3C, 0x8FD8FF, Glyph::Guitar}},
  {16, "bg_016.jpg", "card_chara_00106.png",
    {{1, 2}, Place::Cape, "みんなで挑む特別公演", {"光の女神"}, 0x3C78C8, 0x245CB8, 0xFFE88C, Glyph::Lighthouse}}};

// Who waits where on the battle stage. A legend's is also needed with its lights out.
void addBattleStages(Album& album, const Cast& cast) {
  // Areas above 100 are the legends'. They get fixed colours, a stage outfit and a second, dark
  // picture; the others take their colours from the idol.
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
    bool isLegend = stage.area > 100;            // on the colours of the plate around it
    c.FillAll(
      Brush::Down(0, height, {{0, isLegend ? Rgb(0x7A1038) : Tone(light, 0.72f)}, {1, isLegend ? Rgb(0x1C0A42) : Tone(light, 0.2f)}}));
    // Each beam is 16 wide at the top and 140 at the bottom, so the one at 20 runs from 12 to 28
    // above and from -50 to 90 below. Neighbours overlap there, and all fade to nothing at the
    // floor.
    for (float x : {20.f, 120.f, 220.f})         // lamps above her
      c.Fill({{x - 8, 0}, {x + 8, 0}, {x + 70, height}, {x - 70, height}},
        Brush::Down(0, height, {{0, isLegend ? Rgb(0xFFE27A, 0.45f) : Rgb(0xFFFFFF, 0.5f)}, {1, Rgb(0xFFFFFF, 0)}}));
    auto& idol = cast.Get(stage.idol);
    if (!isLegend) c.FillAll(Brush::Down(120, height, {{0, Tone(idol.main, 0).WithAlpha(0)}, {1, Tone(idol.main, -0.2f).WithAlpha(0.6f)}}));
    // The portrait is 320 wide on a canvas of 240, so -40 keeps her in the middle with 40 cut off
    // on either side. From 60 down its 400 reach 460, past the lower edge at 412.
    c.Draw(PaintPortrait(idol, 320, 400, isLegend ? Outfit::Stage : Outfit::Casual, stage.stance, Mood::Smile), {-40, 60});
    return c;
  };
  for (auto stage : stages) {
    if (stage.area < 100) {
      album.Add(fmt::format("battle_stage_thumbnail_01_{:03}.png", stage.area), [=] { return paint(stage); });
      continue;
    }
    auto name = fmt::format("battle_stage_thumbnail_02_{:03}", stage.area);
    album.Add(name + ".png", "", name + "_dark.png", [=]() -> Painting {
      // One run of paint serves both pictures: the dark one is a full-size cut of the lit one
      // under a veil of 72 percent, so the two match exactly.
      auto lit = paint(stage), dark = lit.Cut(0, 0, width, height);
      dark.FillAll(Rgb(0x14063A, 0.72f));
      return {std::move(lit), std::move(dark)};
    });
  }
}

// Each day of the week has its area.
void addDailyBanners(Album& album, const Cast& cast) {
  // Raised before it is used, so the first row becomes scout_daily_banner_ss_01.png and the
  // seventh 07. The order of the rows is therefore the order of the areas.
  int area = 0;
  // Only the first row needs to name Banner; it sets the type of the list. The list ends with the
  // loop, so each painter takes its own copy of b.
  for (auto& b : {Banner{{1}, Place::Town, "ことり商店街", {"のど自慢"}, 0xFF9A2C, 0xF03A6C, 0xFFCC3C, Glyph::Microphone},
         {{2}, Place::Seaside, "朝凪海岸", {"ダンス", "バトル"}, 0x35B4F0, 0x1478D8, 0x7FE8FF, Glyph::Shoe},
         {{3}, Place::Park, "若葉通り", {"コレクション"}, 0x58B848, 0x1E8C50, 0xFFE04C, Glyph::Dress},
         {{4}, Place::NightStreet, "星見坂", {"セッション"}, 0x3A4CC8, 0x4A3CE0, 0x6FD8FF, Glyph::Guitar},
         {{10}, Place::Cape, "灯台通り", {"レビュー"}, 0x28BCC8, 0x0E8CA8, 0xB8F080, Glyph::Lighthouse},
         {{5}, Place::Stage, "彗星ドーム前", {"ライブ"}, 0x7A3CD0, 0x9A48D8, 0xFFB0E0, Glyph::Star},
         {{9}, Place::Park, "月うさぎ公園", {"日曜市"}, 0xB58CF0, 0x9A48D8, 0xFFB0E0, Glyph::Dumplings}})
    album.Add(fmt::format("scout_daily_banner_ss_{:02}.png", ++area), [&cast, b] { return PaintBanner(cast, b).Scaled(300, 120); });
}

}

void AddBattles(Album& album, const Cast& cast) {
  addBattleStages(album, cast);
  addDailyBanners(album, cast);
}

void AddEvents(Album& album, const Cast& cast) {
  for (auto& event : invitations) {
    album.AddTwin(event.place, fmt::format("event_bg_{:03}.jpg", event.event));
    album.AddTwin(event.host, fmt::format("event_chara_jacket_{:03}.png", event.event));
    album.Add(fmt::format("event_logo_{:03}.png", event.event), [&event] {
      Canvas c(268, 240);
      PaintBannerTitle(c, event.banner);
      return c;
    });
    album.Add(fmt::format("home_banner_event_{:03}.jpg", event.event), [&] { return PaintBanner(cast, event.banner); });
  }
  album.Add("home_banner_gala_campaign.jpg", [&] {
    return PaintBanner(
      cast, {{6, 10}, Place::StarDome, "ガラ・ナイト", {"応援", "キャンペーン"}, 0xE0569A, 0xC8327C, 0xFFE07C, Glyph::Megaphone});
  });
}

// Whoever presents an episode stands on its event's screen before a band in her colour.
void AddEpisodeEvent(Album& album, const Cast& cast, const std::filesystem::path& world) {
  // A row with a scenario uses the current background and moves on by 4, so three of them get 6,
  // 10 and 14. Rows without one do not use up a place.
  int place = 6;                                // a bedroom, a table, and the night
  for (auto& row : Engine::ReadGrid<EpliveScenarioMaster>(world / "tables/EpliveScenario.txt")) {
    // A card number holds the idol in front of its last two digits: 705 belongs to idol 7 and its
    // picture is card_chara_00705.png.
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
    // A row without a scenario gets no square picture; the twins and the band above are added all
    // the same.
    if (row.ScenarioId == 0) continue;
    album.Add(row.GetEpisodeSquareFileName(), [&idol, place] {
      Canvas c(240, 240);
      {
        // The block ends the coarser setting before the portrait is drawn. Only the background,
        // shrunk to 0.42, can do with less detail.
        Canvas::Finer coarse(0.5f);
        c.Draw(PaintBackground(place), {-240, -60}, 0.42f);
      }
      c.Draw(PaintPortrait(idol, 320, 400, Outfit::Casual, Stance::Peace, Mood::Smile), {-40, 8});
      return c;
    });
    place += 4;
  }
}

// The city that the teams take over, and where raids lead about: from above, seen closer than as a background; behind other screens it is out of focus.
void AddJack(Album& album, const Cast& cast) {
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
    // Drawn in this order, so whoever comes last covers the others where they overlap: idol 1,
    // placed lowest.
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
    {std::pair{Glyph::Fan, 0xFF6FA8}, {Glyph::Megaphone, 0xFF8F3C}, {Glyph::Towel, 0x5FB8FF}, {Glyph::LunchBox, 0xF5A83A}})
    album.Add(fmt::format("jack_gimmick_{:02}.png", id++), [=] { return PaintSmallGlyph(120, glyph, Rgb(static_cast<uint32_t>(color))); });
}

// The raid: speakers that have grown too loud, the districts that they shake, and who goes there.
void AddRaid(Album& album, const std::filesystem::path& world) {
  for (int number = 1; number <= SpeakerCount; ++number) {
    album.Add(fmt::format("raid_boss_image_{}.png", number), [number] { return PaintSpeaker(number); });
    album.Add(fmt::format("raid_boss_face_{}.png", number), [number] { return PaintSpeakerFace(number); });
  }
  album.Add("raid_rare_area.png", [] { return PaintSmallGlyph(96, Glyph::Crown, Rgb(0xFFC822)); });
  // Only the background's number is kept in the painter, by value, since the rows read from the
  // table are gone after the loop.
  for (auto& city : Engine::ReadGrid<CityMaster>(world / "tables" / "City.txt"))
    album.Add(fmt::format("area_icon{:02}.png", city.CityId), [ground = city.BgImageId] {
      Canvas c(132, 132);
      auto disc = Ellipse({66, 66}, 58, 58);
      {
        auto clip = c.Clip(disc);
        Canvas::Finer coarse(0.4f);
        c.Draw(PaintBackground(ground), {-137, -30}, 0.27f);
      }
      // The rim comes after the clip has ended; under it, whatever lies outside the disc would be
      // cut away.
      c.Outline(disc, 9, Rgb(0xFFFFFF));
      return c;
    });
}

}
