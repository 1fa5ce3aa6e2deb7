/*
 * Checks the scene from layout text to pixels: Make builds objects from a template, Look captures
 * the screen and returns the colours at some points, and tests change components between two
 * looks. Objects, screen size, input and the base palette are shared by the whole program, so the
 * fixture or the test puts them back. Other tests count rebuilt canvases or ask cameras and the
 * pointer for places.
 */
#include "engine/anim/Tween.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Layout.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/graphics/Sprites.h"
#include "engine/scene/ui/Input.h"
#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace Engine;

namespace {

class Lean : public VertexEffect {
  COMPONENT(Lean, VertexEffect)
  RECORD_END
  void Modify(std::span<Vertex> vertices, Graphic&) override {
    // Shears by the height: at y 8 a square from -10 to 10 covers x -2 to 18, at y -8 it covers
    // -18 to 2.
    for (auto& vertex : vertices) vertex.position.x += vertex.position.y;
  }
};

class TestPalette : public PaletteScope {
  COMPONENT(TestPalette, PaletteScope)
  RECORD_END
  const PaletteRef& GetPalette() const override { return palette; }
public:
  // Tests replace this directly, which tells nobody. Once something has been drawn, Changed must
  // follow.
  PaletteRef palette = std::make_shared<Palette>();
};

// Shows the width in units as grey, 100 being white. It stands at namespace level so that its name
// is known before a layout asks for it.
Shader measured("Test/Measured", "vec4 Shade() { return vec4(vec3(Size().x / 100.0), 1.0); }");

class SceneDrawTest : public testing::Test {
protected:
  void SetUp() override {
    ObjectWorld::SetScreenSize({100, 100});
    Input::Feed({}, {100, 100});
  }
  void TearDown() override {
    ObjectWorld::Clear();
    // Other tests expect this size, so it is set again after the objects are gone.
    ObjectWorld::SetScreenSize({1136, 640});
    Input::Feed({}, {1136, 640});
  }
  Object* Make(const std::string& inside) {
    return Layouts::CreateFromText("<template name=\"T\" size=\"100,100\">" + inside + "</template>");
  }
  // The colours at the given points, -50 to 50.
  std::string Look(std::initializer_list<std::pair<int, int>> points) {
    auto picture = Drawing::Capture(100, 100);
    std::string colors;
    for (auto [x, y] : points) {
      auto* p = picture.At(x + 50, y + 50);
      // Rounds each channel to one hex digit, whose steps are 17 apart: 153 gives 161 / 17 = 9,
      // and 255 gives f.
      colors += fmt::format("{:x}{:x}{:x} ", (p[0] + 8) / 17, (p[1] + 8) / 17, (p[2] + 8) / 17);
    }
    return colors;
  }
};

}

TEST_F(SceneDrawTest, OrdersGroupsAndMasks) {
  auto root = Make(R"(
    <object name="Back" size="100,100"><Canvas sortingOrder="1"/><Image color="#f00"/>
      <object name="Faded" position="-30,0" size="20,20"><CanvasGroup alpha="0.6"/><Image color="#00f"/>
        <object name="Above" size="10,10"><Canvas overrideSorting="true" sortingOrder="5"/><Image color="#00f"/></object>
      </object>
      <object name="Window" position="30,0" size="20,20"><RectMask/>
        <object name="Large" size="90,90"><Image color="#0f0"/></object>
      </object>
      <object name="Round" position="0,30" size="20,20"><Panel radius="10" color="#fff"/><Mask showGraphic="false"/>
        <object name="Inside" size="90,90"><Image color="#ff0"/></object>
      </object>
    </object>
    <object name="Front" position="-30,0" size="16,16"><Canvas sortingOrder="3"/><Image color="#fff"/></object>)");
  // Between the canvases by its order: over the red one, below the white one.
  auto sprite = Object::Create("Sprite")->Add<SpriteRenderer>();
  sprite->sprite = Sprite::Make(Texture::White());
  sprite->sortingOrder = 2;
  sprite->color = {0, 1, 1, 1};
  sprite->Host().SetLocalPosition({-24, 0});
  sprite->Host().SetScale(1200);
  // Drawn from below: Back 1, the sprite 2, Front 3, Above 5. At -39,9 blue at 0.6 over red leaves
  // 102 of red and 153 of blue, which is 609. Above has a canvas of its own and still takes the
  // alpha of its group.
  EXPECT_EQ(Look({{0, 0}, {-39, 9}, {-30, 0}, {-36, 7}, {-19, 0}}), "f00 609 66f fff 0ff ");    // 0.6 of blue over white
  // 30,12 lies outside the window, which ends at y 10. 8,38 is 11.3 from the centre of the round
  // mask, more than its radius of 10, so the red shows.
  EXPECT_EQ(Look({{30, 0}, {30, 12}, {0, 30}, {8, 38}}), "0f0 f00 ff0 f00 ");
  root->FindChild("Back/Faded")->Get<CanvasGroup>()->SetAlpha(0);
  EXPECT_EQ(Look({{-39, 9}, {-30, 0}}), "f00 fff ");
  root->FindChild("Back/Faded")->Get<CanvasGroup>()->SetAlpha(1);
  EXPECT_EQ(Look({{-39, 9}, {-30, 0}}), "00f 00f ");
  root->FindChild("Front")->Get<Canvas>()->SetSortingOrder(9);
  EXPECT_EQ(Look({{-30, 0}}), "fff ");
}

// As in a window that has been enlarged.
TEST_F(SceneDrawTest, ShadersMeasureInUnitsAtEverySize) {
  Make(R"(<Canvas/><object name="Frame" size="60,60"><Image material="Test/Measured"/></object>)");
  // The width is 60 units, so 0.6 of 255 is 153. Measured in pixels, the larger capture would give
  // 150 and turn white.
  for (int pixels : {100, 250}) EXPECT_NEAR(Drawing::Capture(pixels, pixels).At(pixels / 2, pixels / 2)[0], 153, 2) << pixels;
}

TEST_F(SceneDrawTest, RolesTakeTheColorsOfTheirPlace) {
  int warm = Palette::Declare("warm");
  auto one = [&](Color color) {
    auto palette = std::make_shared<Palette>();
    palette->Set(warm, color);
    return palette;
  };
  // The base palette is shared by the program and is put back at the end.
  auto before = Palette::Base();
  Palette::SetBase(one({1, 0, 0}));
  auto root = Make(R"(<Canvas/>
    <object name="Plain" position="-30,0" size="20,20"><Image color="@warm"/></object>
    <object name="Scope"><TestPalette/>
      <object name="Mixed" size="20,20"><Panel color="@warm" endColor="@warm/0.5"/></object>
      <object name="Inner" position="30,0" size="20,20"><Canvas overrideSorting="true" sortingOrder="2"/><Image color="@warm"/></object>
    </object>)");
  auto scope = root->FindChild("Scope")->Get<TestPalette>();
  scope->palette = one({0, 1, 0});
  EXPECT_EQ(Look({{-30, 0}, {30, 0}, {0, 8}}).substr(0, 8), "f00 0f0 ");
  scope->palette = one({0, 0, 1});
  scope->Changed();
  EXPECT_EQ(Look({{-30, 0}, {30, 0}}), "f00 00f ");
  // The new base reaches Plain without a call of Changed, while Inner stays with the palette of
  // its scope.
  Palette::SetBase(one({1, 1, 1}));
  EXPECT_EQ(Look({{-30, 0}, {30, 0}}), "fff 00f ");
  // Fading starts from what is seen there.
  auto image = root->FindChild("Scope/Inner")->Get<Image>();
  Tween::Color(*image, {1, 1, 1}, 1).Complete();
  EXPECT_EQ(image->GetColor(), Color{});
  Color read;
  EXPECT_TRUE(Color::FromText(read, "@warm/0.25") && read.a == 0.25f && read.ToText() == "@warm/0.25");
  EXPECT_FALSE(Color::FromText(read, "@nobody"));
  EXPECT_FALSE(Color::FromText(read, "@warm/x"));
  Palette::SetBase(before);
}

TEST_F(SceneDrawTest, BuildsOnlyWhatChanged) {
  auto root = Make(R"(
    <object name="A" size="50,50"><Canvas/><Image/><object name="Inner" size="10,10"><Image color="#f00"/></object><object name="Other" size="10,10"><Image color="#00f"/></object></object>
    <object name="B" position="40,0" size="10,10"><Canvas/><Image/></object>)");
  // Building comes first, as the number tells of the latest build. A second call without a change
  // must give 0.
  auto rebuilt = [] {
    Drawing::Build();
    return Drawing::RebuiltCanvases();
  };
  rebuilt();
  EXPECT_EQ(rebuilt(), 0);
  auto inner = root->FindChild("A/Inner");
  // The order matters: each change touches canvas A alone, so 1 means that B was left as it was.
  // "destroyed" needs the child made before it, and "activity" leaves Inner hidden for the check
  // after the loop.
  const std::pair<const char*, std::function<void()>> changes[] = {{"color", [&] { inner->Get<Image>()->SetColor({0, 1, 0, 1}); }},
    {"place", [&] { inner->SetAnchoredPosition(Vec2{3, 0}); }}, {"parent's place", [&] { root->FindChild("A")->SetScale(0.5f); }},
    {"sibling order", [&] { inner->MoveLast(); }}, {"activity", [&] { inner->SetActive(false); }},
    {"component", [&] { root->FindChild("A/Other")->Get<Image>()->SetEnabled(false); }},
    {"new child", [&] { Object::Create("New", root->FindChild("A"))->Add<Image>(); }},
    {"destroyed", [&] { root->FindChild("A/New")->Destroy(); }}};
  for (auto& [name, change] : changes) {
    change();
    EXPECT_EQ(rebuilt(), 1) << name;
    EXPECT_EQ(rebuilt(), 0) << name;
  }
  inner->Get<Image>()->SetColor({1, 1, 0, 1});       // hidden: seen again when it comes back
  inner->SetActive(true);
  // A is now at half scale, so Inner, moved by 3 and 10 wide, covers x -1 to 4 and still holds the
  // middle.
  EXPECT_EQ(Look({{0, 0}}), "ff0 ");
}

TEST_F(SceneDrawTest, EffectsAndFillings) {
  auto root = Make(R"(
    <object name="Leaning" size="20,20"><Image color="#f00"/></object>
    <object name="Shadowed" position="30,0" size="10,10"><Image color="#fff"/><Outline color="#00f" distance="3,3"/></object>
    <object name="Half" position="0,30" size="20,20"><Image color="#0f0" type="Filled" fillAmount="0.25"/></object>
    <object name="Pie" position="-30,0" size="20,20"><Image color="#0f0" type="Filled" fillMethod="Radial" fillAmount="0.7"/></object>)");
  root->FindChild("Leaning")->Add<Lean>();
  EXPECT_EQ(Look({{15, 8}, {-8, 8}, {-15, -8}}), "f00 000 f00 ");
  // The copies are shifted by 3 along both diagonals, so blue reaches from 22 to 38 around a white
  // square that ends at 25 and 35.
  EXPECT_EQ(Look({{30, 0}, {37, 7}, {23, -7}}), "fff 00f 00f ");
  EXPECT_EQ(Look({{-8, 30}, {-3, 30}}), "0f0 000 ");
  // 0.7 of a turn is 252 degrees; the part left empty is at the upper left.
  EXPECT_EQ(Look({{-25, 5}, {-25, -5}, {-35, -8}, {-38, 5}}), "0f0 0f0 0f0 000 ");
}

TEST_F(SceneDrawTest, CamerasSeeAndTouchTheSamePlace) {
  auto root = Make(R"(
    <object name="Main" position="10,5"><Camera order="0" size="25"/></object>
    <object name="Lane"><Camera order="1" orthographic="false" fieldOfView="90" layers="3"/></object>
    <object name="Over"><Camera order="2" layers=""/></object>
    <object name="Low" size="100,100"><Canvas sortingOrder="2000"/><Image color="#f00"/></object>
    <object name="High" size="20,20"><Canvas camera="Over"/><Image color="#00f"/></object>)");
  auto lane = root->FindChild("Lane")->Get<Camera>();
  // With an angle of 90 degrees half the visible height equals the distance. From z -50 the sprite
  // at z 50 is 100 away, so its x of 60 lands at 60 / 100 * 50 = 30.
  lane->Host().SetLocalPosition({0, 0, -50});
  auto sprite = Object::Create("Far")->Add<SpriteRenderer>();
  sprite->sprite = Sprite::Make(Texture::White());
  sprite->Host().layer = 3;
  sprite->Host().SetLocalPosition({60, 0, 50});      // at twice the distance it stands at 30
  sprite->Host().SetScale(2000);
  // The sprite covers Low in spite of the order 2000, because the camera Lane draws later. High
  // goes to Over, the last camera.
  EXPECT_EQ(Look({{0, 0}, {30, 0}, {41, 0}, {30, 12}}), "00f fff f00 f00 ");
  for (auto camera : Camera::All()) {
    auto pixel = camera->ToPixel(camera->ToWorld({20, 70}));
    EXPECT_NEAR(pixel.x, 20, 0.01);
    EXPECT_NEAR(pixel.y, 70, 0.01);
  }
  // The size is half the visible height: the right edge lies at 10 + 25, the middle row at the
  // camera's own y.
  EXPECT_EQ(root->FindChild("Main")->Get<Camera>()->ToWorld({100, 50}), Vec3(35, 5, 0));
  EXPECT_EQ(Pointer::HitTest({50, 50}), root->FindChild("High"));      // a later camera goes before any order
  EXPECT_EQ(Pointer::HitTest({50, 65}), root->FindChild("Low"));
}
