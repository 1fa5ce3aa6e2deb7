/*
 * Checks how pictures are stored, resized, packed and found by name, and how touches are dealt out
 * to frames. Noise supplies pixels that are the same in each run. The lookup test writes a folder
 * of its own first, since names come from the files in it. The touch test is one sequence, in
 * which each frame depends on the fingers left by the one before.
 */
#include "engine/draw/Pictures.h"
#include "engine/platform/Touches.h"
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <gtest/gtest.h>

using namespace Engine;

static Picture Noise(int width, int height) {
  Picture picture(width, height);
  uint32_t seed = 1;
  // The seed wraps at 32 bits and only its top byte is used, because the low bits of such a
  // generator repeat soon. The first value is 1015568748 >> 24, which is 60.
  for (auto& value : picture.pixels) value = static_cast<uint8_t>((seed = seed * 1664525 + 1013904223) >> 24);
  return picture;
}

TEST(Pictures, SurviveTheirFileAndBrokenOnesAreRefused) {
  auto picture = Noise(37, 21);
  auto file = EncodePng(picture);
  auto read = DecodePicture(file);
  ASSERT_TRUE(read);
  EXPECT_EQ(read->pixels, picture.pixels);
  for (size_t length = 0; length < file.size(); length += 7) {
    auto cut = DecodePicture(std::span(file).first(length));
    EXPECT_TRUE(!cut || cut->width == 37) << length;
  }
  // The size that a file claims is not believed.
  auto huge = file;
  // Byte 16 of a PNG is the highest byte of the width, after 8 bytes of signature and 8 of chunk
  // header, so the width now claims 0x7f000025.
  huge[16] = 0x7f;
  EXPECT_FALSE(DecodePicture(huge));
  EXPECT_FALSE(DecodePicture(std::vector<uint8_t>{0xff, 0xd8, 0xff, 0xe0, 0, 16, 'J', 'F', 'I', 'F'}));
}

TEST(Pictures, ResizeTakesNoColourFromClearPixels) {
  Picture picture(4, 1);
  for (int x = 0; x < 4; ++x)
    std::ranges::copy(x < 2 ? std::array<uint8_t, 4>{200, 100, 50, 255} : std::array<uint8_t, 4>{0, 0, 0, 0}, picture.At(x, 0));
  auto small = Resize(picture, 3, 1);
  // The middle pixel takes equal parts of an opaque and a clear one: alpha is 127.5, read as 128.
  // Colours are weighted by alpha, or 200 would have dropped to 100.
  EXPECT_EQ(std::vector<int>(small.At(1, 0), small.At(1, 0) + 4), (std::vector<int>{200, 100, 50, 128}));
  Texture texture(Noise(101, 51));
  texture.Resize(0.5f);
  EXPECT_EQ(std::pair(texture.Width(), texture.Height()), std::pair(50, 25));
  // Without its pixels a texture can't be resized and keeps its width of 50.
  texture.DropPixels();
  texture.Resize(0.5f);
  EXPECT_EQ(texture.Width(), 50);
}

TEST(Pictures, PackWithoutOverlap) {
  std::vector<std::pair<int, int>> sizes;
  for (int i = 0; i < 60; ++i) sizes.emplace_back(10 + i * 7 % 40, 10 + i * 13 % 50);
  auto places = PackRects(sizes, 400);
  ASSERT_TRUE(places);
  std::vector<int> taken(400 * 400);
  for (size_t i = 0; i < sizes.size(); ++i) {
    auto [x, y, width, height] = (*places)[i];
    EXPECT_EQ(std::pair(width, height), sizes[i]);
    ASSERT_TRUE(x >= 0 && y >= 0 && x + width <= 400 && y + height <= 400);
    // Each cell may be claimed once; a second rectangle on it finds 1 instead of 0.
    for (int row = y; row < y + height; ++row)
      for (int column = x; column < x + width; ++column) ASSERT_EQ(taken[row * 400 + column]++, 0);
  }
  EXPECT_FALSE(PackRects(sizes, 150));
}

TEST(Pictures, AreFoundByName) {
  auto folder = std::filesystem::path(testing::TempDir()) / "pomoro-pictures";
  std::filesystem::create_directories(folder / "icons");
  ASSERT_TRUE(WritePng(Noise(20, 10), folder / "icons/digits.png"));
  // The stream is a temporary and closes at the end of the statement, so the whole text is on disk
  // before AddFolder.
  std::ofstream(folder / "icons/sprites.xml") << R"(<sprites><sprite name="digits" border="3"/>
    <sheet name="digits"><sprite name="0" region="0,0,10,10"/><sprite name="1" region="10,0,10,10" pivot="0,0"/></sheet></sprites>)";
  Pictures::AddFolder(folder);
  auto whole = Pictures::FindSprite("icons/digits"), one = Pictures::FindSprite("icons/digits/1");
  ASSERT_TRUE(whole && one);
  EXPECT_EQ(whole->border, (Edges{3, 3, 3, 3}));
  EXPECT_EQ(whole->texture, one->texture);
  // The region starts at 10 of 20 pixels and is 10 wide, hence 0.5 and 0.5.
  EXPECT_EQ(one->Coordinates(), (Rect{0.5f, 0, 0.5f, 1}));
  EXPECT_EQ(Pictures::Sheet("icons/digits").size(), 2u);
  SpriteRef written;
  EXPECT_TRUE(SpriteRef::FromText(written, "icons/digits/0"));
  EXPECT_EQ(written.ToText(), "icons/digits/0");
  EXPECT_FALSE(SpriteRef::FromText(written, "icons/letters"));
  std::filesystem::remove_all(folder);
}

TEST(Touches, EachFingerOncePerFrame) {
  Touches touches;
  auto frame = [&] {
    std::string text;
    for (auto& touch : touches.NextFrame(0.1f)) text += fmt::format("{}{}@{:g} ", touch.finger, NameOf(touch.phase), touch.position.x);
    return text;
  };
  // A tap shorter than a frame, and the next one in the same frame.
  touches.Down(7, {1, 0});
  // The end of the tap waits for the next frame, as a finger reports one phase per frame. Number 0
  // is therefore still taken when 7 comes down again, and the new touch gets 1.
  touches.Up(7, {2, 0});
  touches.Down(7, {3, 0});
  EXPECT_EQ(frame(), "0Began@1 1Began@3 ");
  EXPECT_EQ(frame(), "0Ended@2 1Stationary@3 ");
  touches.Move(7, {5, 0});
  touches.Down(8, {9, 0});          // takes the lowest free number
  EXPECT_EQ(frame(), "1Moved@5 0Began@9 ");
  touches.CancelAll();
  EXPECT_EQ(frame(), "1Canceled@5 0Canceled@9 ");
  touches.multiTouch = false;
  touches.Down(1, {1, 0});
  touches.Down(2, {2, 0});
  EXPECT_EQ(frame(), "0Began@1 ");
}
