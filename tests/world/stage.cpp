// The jointed idols: what the world makes is what the engine's figures can wear and dance.
#include "engine/anim/Skeleton.h"
#include "engine/App.h"
#include "engine/json/Json.h"
#include "world/stage/Dance.h"
#include "world/stage/Formations.h"
#include "world/stage/Motions.h"
#include "world/stage/Puppets.h"
#include "world/music/Notation.h"
#include <cstring>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <map>
#include <set>

using namespace Engine;
using namespace World;

namespace {

// Each test gets an app that moves only when it is stepped, and a small screen that is quick to
// capture. The screen size belongs to ObjectWorld and not to the app, so TearDown sets it back for
// the tests that follow.
class StageTest : public testing::Test {
protected:
  void SetUp() override {
    App::Start({.stepped = true});
    ObjectWorld::SetScreenSize({240, 320});
  }
  void TearDown() override {
    App::End();
    ObjectWorld::SetScreenSize({1136, 640});
  }

  // The canvas keeps alpha in the top byte and colours already multiplied by it; the texture gets
  // them divided out again. A channel of 64 under an alpha of 128 becomes 64 * 255 / 128 = 127.
  // The cap at 255 catches a channel greater than its alpha, and an alpha of 0 gives black instead
  // of a division by zero.
  static TextureRef TextureOf(const Art::Canvas& from) {
    Picture page(from.Width(), from.Height());
    for (int y = 0; y < from.Height(); ++y) {
      for (int x = 0; x < from.Width(); ++x) {
        uint32_t p = from.Pixels()[y * from.Width() + x], a = p >> 24;
        uint8_t* to = page.At(x, from.Height() - 1 - y);     // lowest row first
        for (int c = 0; c < 3; ++c) to[c] = a ? std::min(255u, ((p >> (16 - 8 * c)) & 255) * 255 / a) : 0;
        to[3] = a;
      }
    }
    return std::make_shared<Texture>(std::move(page));
  }

  // The idol in a dress, as the stage puts her together.
  SkeletonAnimation* Make(const Idol& idol, const Art::Painting& dress) {
    auto puppet = Stage::MakePuppet(idol);
    // The order of the two texts decides the order of the pages: the dress is page 0 and the
    // puppet page 1, and the textures below rely on it.
    auto atlas = std::make_shared<Atlas>(*Atlas::Parse(dress.texts[0].second + puppet.texts[0].second));
    atlas->pages[0].texture = TextureOf(dress.picture);
    atlas->pages[1].texture = TextureOf(puppet.picture);
    auto data = SkeletonData::Parse(puppet.texts[1].second, atlas), worn = SkeletonData::Parse(dress.texts[1].second, atlas);
    if (!data || !worn) return nullptr;
    data->AddAnimations(Json::Parse(Stage::MakeMotions("world/stage/motions.txt")));
    // The dress is parsed as a skeleton of its own, but its pictures are worn on the puppet's.
    // Slots are matched by name: the number comes from the puppet's data, the picture from the
    // dress under "00/slot/name".
    auto skin = std::make_shared<Skin>();
    for (auto& [slot, pictures] : Json::Parse(dress.texts[1].second)["skins"]["00"].Entries())
      for (auto& [name, settings] : pictures.Entries()) skin->Add(data->FindSlot(slot), name, worn->FindPicture("00/" + slot + "/" + name));
    auto* view = Object::Create("Idol")->Add<SkeletonAnimation>();
    view->Host().SetLocalPosition({0, -140, 0});
    view->SetData(data, "00");
    view->SetSkin(skin);
    return view;
  }
};

}

TEST_F(StageTest, IdolsDanceInTheirDresses) {
  Cast cast = LoadCast("world/cast");
  auto& idol = cast.Get(1);
  auto* view = Make(idol, Stage::MakeDress("own", idol, 0));
  ASSERT_TRUE(view);
  // Counts the lit pixels in a band of rows, row 0 being the lowest. The sum of the channels is
  // compared before it is added, so a pixel counts as 1 or 0.
  auto count = [](const Picture& p, int from, int to) {
    int n = 0;
    for (int y = from; y < to; ++y)
      for (int x = 0; x < 240; ++x) n += p.At(x, y)[0] + p.At(x, y)[1] + p.At(x, y)[2] > 60;
    return n;
  };
  // Taken before any motion plays, as the measure for all of them.
  auto still = Drawing::Capture(240, 320);
  EXPECT_GT(count(still, 0, 120), 3000) << "legs and dress";
  EXPECT_GT(count(still, 160, 280), 3600) << "the head";
  for (auto& [name, motion] : Json::Parse(Stage::MakeMotions("world/stage/motions.txt")).Entries()) {
    view->Play(name, true);
    ASSERT_EQ(view->Playing(), name);
    int most = 0;
    bool moved = false;
    // One second of each motion in ten steps. The fullest picture counts, so a pose that is narrow
    // or partly out of view for a moment does no harm.
    for (int i = 0; i < 10; i++) {
      App::Frame(0.1);
      auto now = Drawing::Capture(240, 320);
      most = std::max(most, count(now, 0, 320));
      moved |= memcmp(now.At(0, 0), still.At(0, 0), 240 * 320 * 4) != 0;
    }
    EXPECT_TRUE(moved) << name;
    EXPECT_GT(most, count(still, 0, 320) * 3 / 4) << name << " loses parts of her";
  }
}

// Wherever a unit stands each face is on the screen and below the displays, and others' hair covers no more than a quarter of it.
TEST(Formations, HideNoFace) {
  constexpr float screenEdge = 545, displays = 250;
  // Half of a face, and of a head with its hair, in front; dancers are smaller the farther back they stand.
  constexpr Vec2 face{34, 28}, head{60, 48};
  constexpr float faceHeight = 133, headHeight = 141;
  // A dancer at y 0 has full size, one at y 100 has 1 - 0.21 = 0.79 of it.
  auto sizeAt = [](Vec2 feet) { return 1 - feet.y * 0.0021f; };
  // Each formation comes twice, with i % 2 as its second argument, and the last round is for
  // PlaceTogether: i = 5 is formation 2 with 1.
  for (int i = 0; i <= Stage::formations * 2; i++) {
    // Dancers are sorted by the size of their unit, as units of different sizes never stand on the
    // stage together in this test.
    std::map<int, std::vector<Vec2>> units;
    for (auto dancer : Stage::AllDancers()) {
      bool isTogether = i == Stage::formations * 2;
      units[dancer.total].push_back(
        isTogether ? Stage::PlaceTogether(dancer) : Stage::PlaceOf(static_cast<Stage::Formation>(i / 2), i % 2, dancer));
    }
    for (auto& [total, unit] : units)
      for (size_t k = 0; k < unit.size(); k++) {
        SCOPED_TRACE(fmt::format("formation {}, {} of {}", i, k + 1, total));
        Vec2 middle = unit[k] + Vec2{0, faceHeight} * sizeAt(unit[k]);
        EXPECT_LT(std::abs(middle.x), screenEdge);
        EXPECT_LT(middle.y, displays);
        // A point is hidden when it lies in the head ellipse of somebody with a smaller y, who
        // stands nearer. Dividing by the other's size brings the distance back to full scale,
        // where head applies. The strict comparison also keeps a dancer from hiding her own face.
        auto isHidden = [&](Vec2 at) {
          return std::ranges::any_of(unit, [&](Vec2 other) {
            Vec2 off = (at - other) / sizeAt(other) - Vec2{0, headHeight};
            return other.y < unit[k].y && std::hypot(off.x / head.x, off.y / head.y) < 1;
          });
        };
        int all = 0, hidden = 0;
        // A grid of 17 by 17 points, of which those within the unit circle are kept and stretched
        // to the face. Steps of 0.125 are exact in floating point, so the edge at 1 is reached.
        for (float x = -1; x <= 1; x += 0.125f)
          for (float y = -1; y <= 1; y += 0.125f)
            if (Vec2 at{x, y}; at.Length() <= 1) {
              all++;
              hidden += isHidden(middle + at * face * sizeAt(unit[k]));
            }
        // Multiplied out, so that no division rounds: exactly a quarter still passes.
        EXPECT_LE(hidden * 4, all);
      }
  }
}

// Whoever can be asked to move so knows how; the others dance without an instrument.
TEST(Timelines, GiveEveryInstrumentItsMotions) {
  auto motionsIn = [](const std::string& file) { return Json::Parse(Stage::MakeMotions("world/stage/" + file + ".txt")); };
  std::map<int, Json> band;
  for (int type : {1, 3, 4, 5}) band[type] = motionsIn(fmt::format("band/{}", type));
  // One song is played by the band, whose motions are kept by instrument, and one is danced by a
  // single kind of player, filed under 0.
  for (auto [song, isBand] : {std::pair("004", true), {"001", false}}) {
    auto players = isBand ? band : std::map<int, Json>{{0, motionsIn("motions")}};
    for (auto& [type, known] : players)
      for (auto name : {"idle", "live_start", "finish"}) EXPECT_TRUE(known.Has(name)) << type << " " << name;
    std::set<int> types;
    for (auto& event : Json::Parse(Stage::MakeTimeline(ReadSong(fmt::format("world/music/songs/{}.song", song))))["Data"].Items()) {
      if (event["Name"].Text().empty()) continue;
      auto type = static_cast<int>(event["Type"].Number());
      for (auto& [player, known] : players)
        if (type == player || type == 0 || type >= 100)
          EXPECT_TRUE(known.Has(event["Name"].Text())) << song << " " << player << " " << event["Name"].Text();
      if (type < 100) types.insert(type);
    }
    // Also proves that each instrument was asked for something, without which the checks above
    // could pass on an empty timeline.
    EXPECT_EQ(types, isBand ? (std::set{0, 1, 3, 4, 5}) : std::set{0});
  }
}

// Between two cuts nobody's hands or feet are somewhere else all of a sudden.
TEST(MusicVideos, AreDancedWithoutJumps) {
  auto cast = LoadCast("world/cast");
  auto shots = Stage::ReadShots("world/stage/video/001.txt", ReadSong("world/music/songs/001.song"));
  Stage::Dance dance("world/stage/video/moves.txt", shots, 4);
  for (auto& shot : shots) {
    if (shot.part != "chorus") continue;
    // Starts empty in each shot, so the first moment has nothing to be compared with and a cut may
    // move her anywhere.
    std::vector<Vec3> before;
    // Stops a little short of the end, so that rounding in the added steps can't take a sample at
    // the cut itself.
    for (double beat = shot.from; beat < shot.to - 0.01; beat += 0.02) {
      auto moment = dance.At(0, beat);
      auto bones = Form::Stand(cast.idols[0], {}, moment.from, moment.to, moment.body, moment.arms);
      // Wrists, ankles and the place she stands at; each may move less than 60 units in 0.02 of a
      // beat.
      std::vector<Vec3> now{bones.arms[0].wrist, bones.arms[1].wrist, bones.legs[0].ankle, bones.legs[1].ankle, moment.at};
      for (size_t i = 0; i < before.size(); i++) EXPECT_LT((now[i] - before[i]).Length(), 60) << "at " << beat;
      before = now;
    }
  }
}
