/*
 * Two long walks through sample scenes: names are tapped through Walks, App::Play lets time pass,
 * and the texts then shown tell whether the tap worked. Later steps stand on the state that
 * earlier ones left, so moving or dropping a tap can break checks far below it. The first walk
 * also drives Pointer directly for holds and drags, which a tap cannot express. It runs on a
 * headless Program of its own, the second on the one that Pictures holds.
 */
#include "engine/Walk.h"
#include "foundation/InputBlocker.h"
#include "tests/support/Pictures.h"
#include "ui/widgets/ClearMessage.h"
#include "ui/widgets/Panels.h"
#include "ui/widgets/TabListMenu.h"
#include "ui/widgets/Ticker.h"
#include <gtest/gtest.h>

// Everything that stands on the sample screen, tapped as a player would.
TEST(SampleWidgetsScreen, CanBeWalkedThrough) {
  {
    Program program({.title = "test", .headless = true, .layouts = {"src"}});
    Scenes::Load("SampleWidgets");
    App::Play(1);
    using Walks::Shows;
    auto tap = [&](std::string_view name, double wait = 1) {
      Walks::Tap(program, name);
      App::Play(wait);
    };
    // Nodes count from 0, so tab(1) opens the second page. The button is pressed directly, without
    // a pointer, and 1.5 seconds pass before the next step.
    auto tab = [&](size_t index) {
      ObjectWorld::Find<TabListMenu>()->Nodes[index]->Host().GetBelow<Button>()->Press();
      App::Play(1.5);
    };

    EXPECT_TRUE(Shows("ふんわりした歌声と、\nまっすぐな笑顔。"));
    tap("Segments/B");
    EXPECT_TRUE(Shows("すずしい目元で、\n夜空まで歌いあげる。"));
    tap("Slides/Left");
    EXPECT_TRUE(Shows("ありがとうを形にして"));
    tap("Open");
    tap("Tabs/C");

    tab(1);
    tap("Lights/Blue");
    EXPECT_TRUE(Shows("あおのライトがついた！"));
    // The picked light cannot be pressed again; picking another one frees it.
    EXPECT_FALSE(Walks::Find("Lights/Blue").Get<Toggle>()->IsInteractable());
    tap("Lights/Red");
    EXPECT_TRUE(Walks::Find("Lights/Blue").Get<Toggle>()->IsInteractable());
    EXPECT_TRUE(Walks::Find("Lights/Blue").Get<Graphic>()->GetMaterial());
    auto& hold = Walks::Find("Hold");
    auto pixelOf = [](Object& object) { return Pointer::ToPixel(object.ToWorld(Vec3(object.Bounds().Center())), &object); };
    Pointer::Down(0, pixelOf(hold));
    EXPECT_TRUE(Shows("ラララ～♪") && hold.Get<Graphic>()->GetMaterial());
    // Pixel 5,5 lies far off the held object: the hold must end as soon as the finger slides away,
    // before it is lifted.
    Pointer::Move(0, {5, 5});
    EXPECT_FALSE(Shows("ラララ～♪") || hold.Get<Graphic>()->GetMaterial());
    Pointer::Up(0, {5, 5});
    auto& field = Walks::Find("Field");
    // Touched off the centre, so a star that merely went to the middle of the field would fail.
    auto at = pixelOf(field) + Vec2{60, 40};
    Pointer::Down(0, at);
    Pointer::Up(0, at);
    EXPECT_LT((Pointer::ToPixel(Vec2(Walks::Find("Star").WorldPosition()), &field) - at).Length(), 1);
    auto& near = Walks::Find("Near/Row");
    auto& far = Walks::Find("Far/Row");
    auto nearStart = near.AnchoredPosition().x, farStart = far.AnchoredPosition().x;
    auto finger = pixelOf(Walks::Find("Finger"));
    Pointer::Down(0, finger);
    // Ten steps of 12 pixels, 120 to the left in all. Both rows must follow by the same distance,
    // and by more than 50.
    for (int i = 1; i <= 10; ++i) Pointer::Move(0, finger - Vec2{static_cast<float>(i) * 12, 0});
    EXPECT_LT(near.AnchoredPosition().x, nearStart - 50);
    EXPECT_EQ(near.AnchoredPosition().x - nearStart, far.AnchoredPosition().x - farStart);
    Pointer::Up(0, finger);

    tab(2);
    EXPECT_TRUE(Shows("12:34:56"));
    tab(3);
    tap("Again", 2);
    EXPECT_TRUE(Shows("9"));
    tap("Bottom/Back");
    EXPECT_FALSE(Shows("OutBack"));

    tab(4);
    tap("Buttons/Ticker");
    EXPECT_TRUE(ObjectWorld::Find<Ticker>());
    tap("Buttons/Banner", 0.8);
    EXPECT_TRUE(Shows("新しい曲が歌えるようになったよ！"));
    App::Play(4);
    // InactiveToo looks among hidden objects as well, so the message must be gone and not just
    // switched off.
    EXPECT_FALSE(ObjectWorld::Find<ClearMessage>(InactiveToo));
    tap("Warn", 0.5);
    EXPECT_TRUE(Shows("いまはこのボタンを押せません"));
    tap("Buttons/Menu");
    EXPECT_TRUE(Shows("メニュー"));
    tap("SlideMenu/Close");
    tap("Cover", 2);
    EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
    EXPECT_TRUE(Walks::Find("Hidden").IsActive());
  }
  // Comes after the inner block, when the Program is already destroyed.
  Layouts::Forget();
}

// Popups of parts that answer, and what tells of an idol.
TEST(SamplePartsScreen, CanBeWalkedThrough) {
  Pictures pictures;
  Scenes::Load("SampleParts");
  App::Play(1);
  using Walks::Shows;
  auto tap = [&](std::string_view name) {
    Walks::Tap(pictures.program, name);
    App::Play(1.2);
  };
  tap("Trade");
  tap("Plus");
  EXPECT_TRUE(Shows("1,400") && Shows("10"));              // two of them for 300 each
  tap("SimplePopup/Button");
  EXPECT_TRUE(Shows("スタミナドリンクと交換しますか？") && Shows("×2"));
  tap("SimplePopup/Button");
  EXPECT_TRUE(Shows("2個と交換しました"));
  tap("Use");
  tap("Max");
  EXPECT_TRUE(Shows("420"));                               // 20 and 8 times 50
  tap("CloseButton");
  EXPECT_TRUE(Shows("8個えらびました"));
  tap("Draw");
  tap("Second");
  EXPECT_TRUE(Shows("中吉！"));

  ObjectWorld::Find<TabListMenu>()->Nodes[1]->Host().GetBelow<Button>()->Press();
  App::Play(1.5);
  EXPECT_TRUE(Shows("98/100") && Shows("1,234,567") && Shows("ー/ー"));
  EXPECT_FALSE(Walks::Has("Texts/Locked"));
  tap("Skills/Lock");
  EXPECT_TRUE(Walks::Has("Texts/Locked"));
  tap("Bar/Extend");
  EXPECT_TRUE(Shows("98/105"));
}
