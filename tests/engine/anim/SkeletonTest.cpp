/*
 * Draws a small skeleton over a two-coloured atlas page and reads single pixels to see where its
 * pictures are, then feeds broken skeleton and atlas texts to the parsers. SetUp builds the page
 * in memory and lets events and track ends write into story, which Told() empties. The checks
 * build on each other: an animation that is played blends from the pose left by the one before,
 * and track 1 runs on top of track 0.
 */
#include "engine/anim/Skeleton.h"
#include "engine/App.h"
#include "engine/core/Log.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

// The picture green is 4 by 4 on the page but belongs at offset 4 of an original of 8 by 4. Drawn
// 40 wide, it fills its right 20 and leaves the left 20 empty.
constexpr auto atlasText = "\r\nfigure.png\r\nsize: 8,4\nformat: any\nred\n  rotate: false\n  xy: 0, 0\n  size: 4, 4\n  index: -1\n"
                           "green\n  xy: 4, 0\n  size: 4, 4\n  orig: 8, 4\n  offset: 4, 0\n";

// An arm of 40 by 8 that reaches from the middle to the right.
constexpr auto figure = R"({"events": {"begin": {}, "step": {}}, "bones": [{"name": "root"}, {"name": "arm", "parent": "root"}],
  "slots": [{"name": "arm", "bone": "arm", "attachment": "bare"}],
  "skins": {"00": {"arm": {"bare": {"path": "red", "x": 20, "width": 40, "height": 8}, "sleeve": {"path": "green", "x": 20, "width": 40, "height": 8},
    "cloth": {"path": "red", "uvs": [0,0, 1,0, 0,1], "triangles": [0,1,2], "weights": [[[0,-40,0,1]], [[1,40,0,0.5],[0,40,0,0.5]], [[0,-40,-40,1]]]}}}},
  "animations": {"up": {"bones": {"arm": {"rotate": [{"time": 0, "angle": 90}, {"time": 0.5, "angle": 90}]}}, "events": [{"time": 0, "name": "begin"}, {"time": 0.3, "name": "step"}, {"time": 0.4, "name": "other"}]}}})";

class SkeletonTest : public testing::Test {
protected:
  void SetUp() override {
    App::Start({.stepped = true});
    ObjectWorld::SetScreenSize({100, 100});
    Picture page(8, 4);
    for (int y = 0; y < 4; ++y)
      for (int x = 0; x < 8; ++x) {
        auto p = page.At(x, y);
        // Red in the left four columns and green in the right four, where the atlas text has its
        // two regions.
        p[x < 4 ? 0 : 1] = 255;
        p[3] = 255;
      }
    atlas = std::make_shared<Atlas>(*Atlas::Parse(atlasText));
    atlas->pages[0].texture = std::make_shared<Texture>(std::move(page));
    view = Object::Create("Figure")->Add<SkeletonAnimation>();
    view->Event().Add([this](std::string name) { story += name + " "; });
    view->Completed().Add([this](int track) { story += "end" + std::to_string(track) + " "; });
  }
  void TearDown() override {
    App::End();
    ObjectWorld::SetScreenSize({1136, 640});
  }
  // What is seen at a place, from the middle, y up.
  std::string At(int x, int y) {
    auto picture = Drawing::Capture(100, 100);
    auto p = picture.At(50 + x, 50 + y);
    return p[0] > 99 ? "red" : p[1] > 99 ? "green" : "";
  }
  std::string Told() { return std::exchange(story, {}); }
  std::shared_ptr<Atlas> atlas;
  SkeletonAnimation* view = nullptr;
  std::string story;
};

}

TEST_F(SkeletonTest, PicturesFollowTheirBones) {
  auto data = SkeletonData::Parse(figure, atlas);
  ASSERT_TRUE(data);
  // The bone tail does not exist here, so still moves nothing and playing it brings the arm back
  // to rest.
  data->AddAnimations(
    Json::Parse(R"({"dress": {"slots": {"arm": {"attachment": [{"time": 0.2, "name": "sleeve"}, {"time": 0.4, "name": "cloth"}]}}},
    "still": {"bones": {"tail": {"rotate": [{"angle": 3}]}}}})"));
  view->SetData(data, "00");
  EXPECT_EQ(At(30, 0), "red");
  EXPECT_EQ(At(0, 30), "");
  view->Play("up", true);
  App::Frame(0.1);
  EXPECT_EQ(Told(), "begin ");
  App::Frame(0.1);
  EXPECT_EQ(At(0, 30), "red");
  // From 0.2 to 1.1, past the ends at 0.5 and 1. The event other is not told, as the skeleton does
  // not declare it.
  App::Frame(0.9);                                   // through two ends
  EXPECT_EQ(Told(), "step end0 begin step end0 begin ");
  // The change takes 0.2, so after 0.1 the arm stands at 45 degrees and covers 20,20.
  view->Play("still", false);
  App::Frame(0.1);                                   // half-way from one to the other
  EXPECT_EQ(At(20, 20), "red");
  App::Frame(0.1);
  EXPECT_EQ(At(30, 0), "red");

  view->Play("dress", false, 1);
  App::Frame(0.3);
  EXPECT_EQ(At(30, 0), "green");                     // its left half was cut away
  EXPECT_EQ(At(10, 0), "");
  // This skin gives sleeve the whole red picture, so the empty left half fills. It has no cloth,
  // which is still found in the skin of the data.
  auto own = std::make_shared<Skin>("own");
  own->Add(data->FindSlot("arm"), "sleeve", data->FindPicture("00/arm/bare"));
  view->SetSkin(own);
  EXPECT_EQ(At(10, 0), "red");
  // At 0.5 the cloth is on: a triangle of -40,0 and 40,0 and -40,-40. Its slanting edge is at y
  // -35 for x -30 and at -5 for x 30, so just the first place is covered.
  App::Frame(0.2);
  EXPECT_EQ(At(-30, -15), "red");                    // a mesh
  EXPECT_EQ(At(30, -15), "");
  EXPECT_EQ(Told(), "end0 end1 ");
  // An unknown name leaves the animation that was there.
  view->Play("nothing", true);
  EXPECT_EQ(view->Playing(), "still");
}

TEST_F(SkeletonTest, BrokenFilesAreRefused) {
  int errors = 0;
  LogListener listener([&](auto&) { ++errors; });
  // Unfinished text, no object at the top, an unknown parent, a slot on an unknown bone, a
  // triangle corner without a vertex, and a weight on bone 4 of one. One error is logged for each.
  for (auto text :
    {"{", "[]", R"({"bones":[{"name":"a","parent":"b"}]})", R"({"bones":[{"name":"a"}],"slots":[{"name":"s","bone":"b"}]})",
      R"({"bones":[{"name":"a"}],"slots":[{"name":"s","bone":"a"}],"skins":{"00":{"s":{"red":{"triangles":[7],"uvs":[0,0],"vertices":[]}}}}})",
      R"({"bones":[{"name":"a"}],"slots":[{"name":"s","bone":"a"}],"skins":{"00":{"s":{"red":{"triangles":[0],"uvs":[0,0],"weights":[[[4,0,0,1]]]}}}}})"}) {
    EXPECT_FALSE(SkeletonData::Parse(text, atlas)) << text;
  }
  EXPECT_EQ(errors, 6);
  for (auto text : {"size: 3,4", "\npage\nsize: 3", "\npage\nsize: 8,8\nregion\nxy: a,b"}) EXPECT_FALSE(Atlas::Parse(text)) << text;
  // Turned, 30 by 40 takes 40 by 30 on the page, from 10,20 to 50,50. The lower left corner is
  // then at 50,50 and the upper left at 10,50.
  auto turned = Atlas::Parse("\np\nsize: 100,100\nr\nrotate: true\nxy: 10,20\nsize: 30,40\nsplit: 1,2,3,4\n");
  auto& region = *turned->Find("r");
  EXPECT_LT((region.Coordinates({0, 0}) - Vec2{0.5f, 0.5f}).Length(), 1e-6);      // its lower left lies to the right
  EXPECT_LT((region.Coordinates({0, 1}) - Vec2{0.1f, 0.5f}).Length(), 1e-6);
  EXPECT_EQ(region.splits.size(), 4u);
}
