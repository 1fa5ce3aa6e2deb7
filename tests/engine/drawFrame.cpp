/*
 * Checks the lower drawing layer by its pixels. Shapes are recorded in a DrawList, the Renderer
 * draws them into a small picture, and single points are compared with colours worked out by hand.
 * DrawTest holds the camera, list and picture for this path. One test stops earlier and compares
 * the vertex order of a Batcher with a plain sort. The Renderer is shared, so a setting changed on
 * it outlives a test.
 */
#include "engine/core/Log.h"
#include "engine/draw/Renderer.h"
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <random>

using namespace Engine;

namespace {

constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1}, white{1, 1, 1, 1};

class DrawTest : public testing::Test {
protected:
  void SetUp() override {
    // These are half extents, so one unit is one pixel in Capture and row 0 lies at y -50.
    view.projection = Matrix::Orthographic(50, 50);
    view.clear = true;
    list.Clear();
    list.SetCamera(view);
  }
  void Fill(DrawBuffer& buffer, Rect box, Color color, bool additive = false) {
    buffer.AddPicture({}, box, {0, 0, 1, 1}, color, {nullptr, nullptr, additive});
  }
  // The colour at a point, -50 to 50.
  void Capture() { picture = Renderer::Get().Capture(list, 100, 100); }
  std::string At(int x, int y) const {
    auto* p = picture.At(x + 50, y + 50);
    return fmt::format("{:02x}{:02x}{:02x}", p[0], p[1], p[2]);
  }
  CameraView view;
  DrawList list;
  Picture picture;
};

}

TEST_F(DrawTest, JoiningNeverChangesWhatLiesAbove) {
  // The seed is fixed and numbers are taken by remainder, because the standard leaves the results
  // of its distributions open. Braces around the calls of number keep them in order from left to
  // right.
  std::mt19937 random(5);
  auto number = [&](int limit) { return static_cast<float>(random() % limit); };
  Texture textures[4] = {Texture(Picture(1, 1)), Texture(Picture(1, 1)), Texture(Picture(1, 1)), Texture(Picture(1, 1))};
  struct Drawn {
    int order;
    float depth;
    int index;
    Rect box;
  };
  std::vector<Drawn> expected;
  for (int i = 0; i < 400; ++i) {
    Rect box{number(90) - 50, number(90) - 50, 4 + number(12), 4 + number(12)};
    int order = static_cast<int>(number(3)) - 1;
    float depth = number(3) * 1000;
    list.At(order, depth).AddPicture({}, box, {0, 0, 1, 1}, Color::Hex(i), {&textures[random() % 4]});
    // Depth is negated because the greater one lies further back: within one order 2000 is drawn
    // before 1000, and equal depths go by index.
    expected.push_back({order, -depth, i, box});
  }
  std::ranges::sort(expected, {}, [](auto& d) { return std::tuple(d.order, d.depth, d.index); });
  for (bool combine : {false, true}) {
    Batcher batcher;
    batcher.combine = combine;
    batcher.Add(list.Finish()[0]);
    // Fewer batches than the 400 pictures means that some were joined; otherwise the check of the
    // order below would prove little.
    EXPECT_LT(batcher.Batches().size(), 260u);
    std::vector<int> position(400);
    for (size_t v = 0; v < batcher.Vertices().size(); v += 4) {
      auto color = batcher.Vertices()[v].color;
      // The colour carries the index of its picture. Vertices hold red in the lowest byte, so red
      // and blue change places: 300 is 0x012c, stored as 0x2c0100 below alpha.
      position[(color & 255) << 16 | (color & 0xff00) | (color >> 16 & 255)] = static_cast<int>(v);
    }
    for (auto a = expected.begin(); a != expected.end(); ++a)
      for (auto b = a + 1; b != expected.end(); ++b) {
        // Only pictures that overlap must keep their order, the others may change places to be
        // joined. Boxes that merely share an edge count as apart.
        bool apart = a->box.Right() <= b->box.x || b->box.Right() <= a->box.x || a->box.Top() <= b->box.y || b->box.Top() <= a->box.y;
        if (!apart) ASSERT_LT(position[a->index], position[b->index]) << a->index << " " << b->index;
      }
  }
}

TEST_F(DrawTest, ClipsMasksAndLight) {
  auto& buffer = list.At(0);
  buffer.PushClip({}, {-40, -40, 20, 80});
  buffer.PushClip({}, {-50, 0, 100, 50});
  EXPECT_FALSE(buffer.Visible({}, {-10, 10, 5, 5}));
  Fill(buffer, {-50, -50, 100, 100}, red);
  buffer.PopClip();
  buffer.PopClip();
  PanelStyle round;
  round.radius = 20;
  // What is drawn before UseMask gives the form, and what follows up to EndMask shows only within
  // it. The corner at 2,2 is cut: it lies 25.5 from the centre of the rounding at 20,20, beyond
  // the radius.
  buffer.BeginMask(false);
  buffer.AddPanel({}, {0, 0, 40, 40}, round, {});
  buffer.UseMask();
  Fill(buffer, {0, 0, 50, 50}, green);
  buffer.EndMask();
  Fill(buffer, {0, -40, 20, 20}, blue);
  Fill(buffer, {10, -40, 20, 20}, red, true);
  Capture();
  const std::tuple<int, int, const char*> cases[] = {{-30, 20, "ff0000"}, {-30, -20, "000000"}, {-10, 20, "000000"},  // both clips
    {20, 20, "00ff00"}, {2, 2, "000000"}, {45, 20, "000000"},  // inside the round form only
    {5, -30, "0000ff"}, {15, -30, "ff00ff"}, {25, -30, "ff0000"}};  // light adds
  for (auto& [x, y, color] : cases) EXPECT_EQ(At(x, y), color) << x << "," << y;
}

// Towards a side that fades, what lies on its edge is gone; also in a window within, and where an opaque picture would cover all.
TEST_F(DrawTest, WindowsFadeTowardsTheirSides) {
  auto& buffer = list.At(0);
  buffer.PushClip({}, {-50, -40, 100, 80}, {0, 0, 0, 40});
  Fill(buffer, {-50, -50, 50, 100}, white);
  // Fades multiply. The outer one is full 40 units above the lower side at -40, the inner one 20
  // units left of 50. At 40,-20 both stand at one half, which gives 255 / 4, about 64.
  buffer.PushClip({}, {0, -50, 50, 100}, {0, 0, 20, 0});
  Fill(buffer, {0, -50, 50, 100}, white);
  buffer.PopClip();
  buffer.PopClip();
  Capture();
  const std::tuple<int, int, int> cases[] = {
    {-20, 30, 255}, {-20, -45, 0}, {-20, -39, 6}, {-20, -20, 128}, {-20, 1, 255}, {40, 30, 128}, {40, -20, 64}, {10, -20, 128}};
  for (auto& [x, y, brightness] : cases) EXPECT_NEAR(*picture.At(x + 50, y + 50), brightness, 8) << x << "," << y;
}

// What lies below an opaque picture is left out; a hole in it, also one that comes later, shows it again.
TEST_F(DrawTest, HolesShowWhatLiesBelow) {
  view.projection = Matrix::Orthographic(500, 500);
  Picture blank(4, 4);
  for (size_t i = 0; i < blank.pixels.size(); ++i) blank.pixels[i] = i % 4 < 2 ? 0 : 255;
  Texture cover(blank);
  // Without smoothing each of the 4 by 4 pixels covers a sharp 25 by 25 of the capture, so a hole
  // in one corner stays there.
  cover.smooth = cover.mipmaps = false;
  RenderTexture copy(4, 4);
  copy.smooth = false;
  auto draw = [&](const Texture& texture, Color tint) {
    list.Clear();
    list.SetCamera(view);
    auto& buffer = list.At(0);
    Fill(buffer, {-500, -500, 1000, 1000}, red);
    buffer.AddPicture({}, {-500, -500, 1000, 1000}, {0, 0, 1, 1}, tint, {&texture});
    Capture();
    return At(-40, -40) + " " + At(40, 40);
  };
  Renderer::Get().Blit(cover, copy);
  for (int again = 0; again < 2; ++again) EXPECT_EQ(draw(cover, white), "0000ff 0000ff");
  // The pixels are opaque but the tint makes them clear, so the red below must still be drawn.
  EXPECT_EQ(draw(cover, white.WithAlpha(0)), "ff0000 ff0000");
  EXPECT_EQ(draw(copy, white), "0000ff 0000ff");
  std::ranges::fill(std::span(cover.Pixels()->At(0, 0), 4), 0);
  // The bytes were changed in place, so the texture is told which rectangle is new. At(-40, -40)
  // falls on this one pixel, At(40, 40) does not.
  cover.Changed(0, 0, 1, 1);
  for (int again = 0; again < 2; ++again) EXPECT_EQ(draw(cover, white), "ff0000 0000ff");
  Renderer::Get().Blit(cover, copy);
  EXPECT_EQ(draw(copy, white), "ff0000 0000ff");
}

TEST_F(DrawTest, SurfacesLookTheSameHoweverTheyAreBatched) {
  Picture checks(8, 8);
  for (int y = 0; y < 8; ++y)
    for (int x = 0; x < 8; ++x) std::ranges::fill(std::span(checks.At(x, y), 4), (x + y) % 2 ? 255 : 90);
  Texture texture(checks), other(checks);
  Picture field(32, 32, 1);
  for (int y = 0; y < 32; ++y)
    for (int x = 0; x < 32; ++x)
      *field.At(x, y) = static_cast<uint8_t>(std::clamp(255 - std::hypot(x - 15.5f, y - 15.5f) * 12, 0.f, 255.f));
  Texture page(field);
  auto& buffer = list.At(0);
  PanelStyle style;
  style.radius = {12, 0, 8, 4};
  style.color = red;
  style.endColor = blue;
  style.border = 3;
  style.shadowColor = white;
  style.shadowBlur = 6;
  style.lip = 4;
  style.lipColor = green;
  style.glowColor = white;
  style.pattern = PanelPattern::Dots;
  buffer.AddPanel(Placement::Make({-20, -15}, {0, 0, 20}, {1, 1, 1}), {-20, -12, 40, 24}, style, white);
  buffer.AddPicture({}, {5, 5, 20, 20}, {0, 0, 1, 1}, white, {&texture});
  buffer.AddRoundedPicture({}, {15, 15, 20, 20}, {0, 0, 1, 1}, 10, white, {&other});
  GlyphQuad glyph{{0, -40, 30, 30}, {0, 0, 1, 1}, &page};
  TextStyle text;
  text.color = red;
  text.outline = 2;
  text.outlineColor = white;
  text.fieldRange = 21;
  buffer.AddText({}, {&glyph, 1}, text, 1);

  Renderer::Get().SetCombine(false);
  Capture();
  auto apart = picture;
  Renderer::Get().SetCombine(true);
  Capture();
  // The renderer is shared, so combining must not stay on for the tests that follow.
  Renderer::Get().SetCombine(false);
  int different = 0;
  // This counts channel values, not pixels, and forgives differences of up to 3.
  for (size_t i = 0; i < picture.pixels.size(); ++i) different += std::abs(picture.pixels[i] - apart.pixels[i]) > 3;
  EXPECT_LT(different, 12);
  EXPECT_EQ(At(15, -25), "ff0000");
  EXPECT_NE(At(28, 28), "000000");
  EXPECT_EQ(At(33, 33), "000000");  // rounded away
  EXPECT_NE(At(-20, -15), "000000");
}

TEST_F(DrawTest, PicturesPassThroughMaterials) {
  Picture halves(2, 2);
  for (int x = 0; x < 2; ++x) {
    std::ranges::copy(std::array<uint8_t, 4>{255, 0, 0, 255}, halves.At(x, 0));
    std::ranges::copy(std::array<uint8_t, 4>{0, 0, 255, 255}, halves.At(x, 1));
  }
  Texture source(halves);
  source.smooth = false;
  source.mipmaps = false;
  auto fade = Material("Custom/CrossFade").Copy();
  fade->SetTexture("_Texture2", Texture::White());
  // Half way to white, 0 becomes 127.5, read as 128, and 255 stays.
  fade->SetFloat("_Blend", 0.5f);
  RenderTexture target(2, 2);
  Renderer::Get().Blit(source, target, fade.get());
  auto read = Renderer::Get().Read(target);
  EXPECT_EQ(std::vector<int>(read.At(0, 0), read.At(0, 0) + 3), (std::vector<int>{255, 128, 128}));  // the lower row stays below
  EXPECT_EQ(std::vector<int>(read.At(0, 1), read.At(0, 1) + 3), (std::vector<int>{128, 128, 255}));
  // Drawn like any other picture, into a camera's own target first.
  list.At(0).AddPicture({}, {-50, -50, 100, 100}, {0, 0, 1, 1}, white, {&target});
  Capture();
  EXPECT_EQ(At(0, -45), "ff8080");
  EXPECT_THROW(Material("Nobody"), std::invalid_argument);
}

TEST_F(DrawTest, ShadersWorkOnEverySurface) {
  std::vector<std::string> problems;
  LogListener listen([&](const LogEntry& entry) { problems.push_back(entry.message); });
  Texture page(Picture(4, 4, 1));
  // The buffer is given bare pointers, so the materials must live until Capture; unique_ptr keeps
  // their addresses while the vector grows.
  std::vector<std::unique_ptr<Material>> materials;
  for (auto* shader : Shader::All()) {
    auto& material = *materials.emplace_back(std::make_unique<Material>(shader->name));
    auto& buffer = list.At(0);
    buffer.AddPicture({}, {0, 0, 9, 9}, {0, 0, 1, 1}, white, {nullptr, &material});
    if (shader->name != "Grey") continue;
    buffer.AddRoundedPicture({}, {0, 0, 9, 9}, {0, 0, 1, 1}, 3, white, {nullptr, &material});
    buffer.AddPanel({}, {0, 0, 9, 9}, {}, white, &material);
    GlyphQuad glyph{{0, 0, 9, 9}, {0, 0, 1, 1}, &page};
    buffer.AddText({}, {&glyph, 1}, {}, 1, &material);
  }
  Capture();
  EXPECT_EQ(problems, std::vector<std::string>{});
  // Drawing nothing would also leave the log empty, so the batches are counted too.
  EXPECT_GT(Renderer::Get().LastFrame().batches, 15);
}
