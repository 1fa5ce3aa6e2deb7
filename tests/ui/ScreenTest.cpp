/*
 * Checks how the layout adapts to screens of different shapes, and that changes to anchors and
 * pivots keep an element where it is. The numbers of a screen come from a model that is either
 * made directly or handed to ScreenUtility::Use, where adjusters and the mask look it up. That
 * choice is shared, so a test sets it before it creates or renders anything that reads it. Sizes
 * are compared in canvas units, with 1136 by 640 as the plain case.
 */
#include "tests/support/AtLayout.h"
#include "engine/scene/graphics/Canvas.h"
#include "foundation/RectTransformExtensions.h"
#include "foundation/SceneObjectExtensions.h"
#include "foundation/ScreenAdjusters.h"
#include "foundation/ScreenMask.h"
#include "foundation/TransformExtension.h"
#include "engine/draw/Texture.h"

struct Screen : AtLayout {};

namespace {
void ExpectNear(Vec2 a, Vec2 b, const char* what) {
  EXPECT_NEAR(a.x, b.x, 0.05) << what;
  EXPECT_NEAR(a.y, b.y, 0.05) << what;
}
}

TEST_F(Screen, EveryShapeGetsItsCanvas) {
  struct Case {
    PixelSize screen;
    AspectRatioType type;
    bool mask;
    float scale;
    Vec2 scaled, canvas;
    float camera, z;
    PixelSize inGame;
  };
  // For 1920 by 1080 the height decides: 640 / 1080 = 0.5926, and the width becomes 1137.8. For
  // tablets the width decides: 1136 / 2048 = 0.5547, and the height becomes 852. The canvas ends
  // at 1491 wide and 852 high, and a screen beyond that needs the mask. The camera gets half of
  // the scaled height, and z is that half over 320. A portrait size gives the same numbers as the
  // landscape one.
  for (auto& [screen, type, mask, scale, scaled, canvas, camera, z, inGame] :
    {Case{{1136, 640}, AspectRatioType::Default, false, 1, {1136, 640}, {1136, 640}, 320, 1, {1022, 576}},
      Case{{1920, 1080}, AspectRatioType::Default, false, 0.5926f, {1137.8f, 640}, {1137.8f, 640}, 320, 1, {1136, 639}},
      Case{{1080, 1920}, AspectRatioType::Default, false, 0.5926f, {1137.8f, 640}, {1137.8f, 640}, 320, 1, {1136, 639}},
      Case{{2400, 1080}, AspectRatioType::Slender, false, 0.5926f, {1422.2f, 640}, {1422.2f, 640}, 320, 1, {1136, 511}},
      Case{{2560, 1080}, AspectRatioType::Slender, true, 0.5926f, {1517.04f, 640}, {1491, 640}, 320, 1, {1136, 479}},
      Case{{2048, 1536}, AspectRatioType::Tablet, false, 0.5547f, {1136, 852}, {1136, 852}, 426, 1.3312f, {1136, 852}},
      Case{{1280, 1024}, AspectRatioType::Tablet, true, 0.8875f, {1136, 908.8f}, {1136, 852}, 454.4f, 1.42f, {1136, 908}}}) {
    auto name = std::to_string(screen.x) + "x" + std::to_string(screen.y);
    ResolutionModel model(screen);
    EXPECT_EQ(model.DeviceAspectRatioType, type) << name;
    EXPECT_EQ(model.IsNeedScreenMask, mask) << name;
    EXPECT_NEAR(model.CanvasScale, scale, 1e-4) << name;
    ExpectNear(model.ScaledScreenSize, scaled, name.c_str());
    ExpectNear(model.CanvasSize, canvas, name.c_str());
    EXPECT_NEAR(model.OrthographicCameraSize, camera, 0.01) << name;
    EXPECT_NEAR(model.PerspectiveCameraZScale, z, 1e-4) << name;
    // In game most rows render 1136 wide with the height cut to a whole number: 1136 * 1080 / 2400
    // = 511.2 becomes 511. Going back must restore the size of the device.
    model.SetResolution(ResolutionType::InGame);
    EXPECT_EQ(model.CurrentResolution, inGame) << name;
    model.SetResolution(ResolutionType::OutGame);
    EXPECT_EQ(model.CurrentResolution, model.DeviceSize) << name;
  }
  // The value moves in a straight line with the aspect ratio, from 1136 / 852 up to 1491 / 640,
  // and stops at both ends. 2400 by 1080 lies about 0.892 of the way along: 1.5 + 0.3 * 0.892 =
  // 1.768.
  for (auto [screen, value] : {std::pair<PixelSize, float>{{1024, 768}, 1.5f}, {{2400, 1080}, 1.768f}, {{2560, 1080}, 1.8f}}) {
    ScreenUtility::Use(ScreenModel(screen));
    EXPECT_NEAR(ScreenUtility::GetFloatFilteredByAspectRatio(1.5f, 1.8f), value, 1e-3);
  }
  for (auto [size, shown] :
    {std::pair<PixelSize, PixelSize>{{2048, 1170}, {1491, 852}}, {{1920, 1080}, {1136, 640}}, {{1000, 1000}, {1000, 1000}}}) {
    Texture texture(Picture(size.x, size.y), "picture");
    // Two picture sizes are mapped to canvas sizes here, and a square one comes back unchanged.
    EXPECT_EQ(ScreenUtility::GetBackgroundTransformSize(&texture), shown);
  }
}

TEST_F(Screen, TheCanvasStaysInTheSafeAreaAndBackgroundsFillTheScreen) {
  // The right 90 pixels are cut off. The middle of the rest lies 45 pixels left of the screen's
  // middle, and 45 * 0.5926 = 26.67. The canvas still fits at its full scale.
  ScreenUtility::Use(ScreenModel({2340, 1080}, Rect{0, 0, 2250, 1080}));
  auto& safe = ScreenUtility::GetSafeAreaModel();
  EXPECT_TRUE(safe.HasSafeArea);
  EXPECT_EQ(safe.SafeAreaScale, 1);
  ExpectNear(safe.SafeAreaCenterPosition, {-26.67f, 0}, "centre");
  ExpectNear(safe.SafeAreaCanvasSize, {1333.3f, 640}, "canvas");
  EXPECT_EQ(safe.PixelDiff, Vec2(90, 0));

  ScreenUtility::Use(ScreenModel({2048, 1536}, Rect{100, 0, 1848, 1536}));       // here the canvas has to shrink
  auto canvas = Layouts::CreateFromText(R"(<template name="T" anchor="center"><Canvas/><CanvasAdjuster/>
    <object name="Back" size="10,10"><UiFullScreenAdjuster fitDirection="All"/></object></template>)");
  EXPECT_LT(canvas->Scale().x, 1);
  Vec3 corners[4];
  // The canvas is shrunk and shifted, and the background has to undo both: its corners must lie at
  // half of 1136 and half of 852, the edges of the whole screen.
  canvas->FindChild("Back")->WorldCorners(corners);
  ExpectNear(corners[0], {-568, -426}, "lower left");
  ExpectNear(corners[2], {568, 426}, "upper right");

  auto& mask = ScreenMask::Instance();
  mask.Render(MaskColor::Black);
  EXPECT_FALSE(mask.Host().IsActive());
  // The same mask object is rendered again after the change of screen. It follows the model in use
  // at that moment.
  ScreenUtility::Use(ScreenModel({1280, 1024}));
  mask.Render(MaskColor::Black);
  EXPECT_TRUE(mask.Host().IsActive());
}

TEST_F(Screen, ElementsAreMovedWithoutMoving) {
  auto parent = Object::Create("Parent");
  parent->SetSizeDelta({400, 300});
  auto element = Object::Create("Element", parent);
  element->SetAnchors({0, 0}, {1, 1});
  // Stretched over a parent of 400 by 300, a size delta of -20 means 380 by 280. Once the anchors
  // meet in one point, the delta has to hold that whole size.
  element->SetSizeDelta({-20, -20});
  RectTransformExtensions::SetAnchorWithKeepingPosition(*element, LayoutAlignment::MiddleCenter);
  EXPECT_EQ(element->AnchorMin(), Vec2(0.5f, 0.5f));
  EXPECT_EQ(element->SizeDelta(), Vec2(380, 280));
  EXPECT_EQ(element->AnchoredPosition(), Vec3());

  element->SetSizeDelta({100, 50});
  Vec3 before[4];
  // The pivot goes from the middle to the upper right corner, so the position moves by half the
  // size, 50 and 25, and the element stays in place.
  TransformExtension::SetPivot(*element, {1, 1});
  EXPECT_EQ(element->AnchoredPosition(), Vec3(50, 25, 0));
  // A scale other than 1 shows that the world position is turned back into the element's own
  // units: its upper left corner has to give the pivot (0, 1).
  element->SetScale(2);
  element->WorldCorners(before);
  TransformExtension::SetPivotFromWorldPosition(*element, before[1]);
  EXPECT_EQ(element->Pivot(), Vec2(0, 1));
  element->SetScale(1);
  RectTransformExtensions::SetAnchor(*element, LayoutAlignment::LowerRight, true);
  EXPECT_EQ(element->AnchorMax(), Vec2(1, 0));
  EXPECT_EQ(element->Pivot(), Vec2(1, 0));

  element->SetRotation(90);
  auto place = element->WorldPosition();
  // The step is taken along the element's own x axis, so after a quarter turn 10 units appear in
  // y.
  TransformExtension::AddLocalPositionX(*element, 10);               // its x axis looks up now
  ExpectNear(element->WorldPosition() - place, {0, 10}, "own axis");

  auto inner = Object::Create("Inner", element);
  // This reaches the direct child and leaves the grandchild on its layer.
  SceneObjectExtensions::SetLayerRecursively(*parent, 3);
  EXPECT_EQ(element->layer, 3);
  EXPECT_EQ(inner->layer, 0);
  inner->SetActive(false);
  // Grandchildren are listed too, but an inactive one is counted just when asked for.
  EXPECT_EQ(SceneObjectExtensions::GetChildren(*parent).size(), 1u);
  EXPECT_EQ(SceneObjectExtensions::GetChildren(*parent, true).size(), 2u);
}
