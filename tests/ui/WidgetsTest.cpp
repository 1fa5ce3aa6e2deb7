#include "engine/Walk.h"
#include "foundation/InputBlocker.h"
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
    EXPECT_TRUE(Shows("12:34:56"));
    tab(2);
    tap("Again", 2);
    EXPECT_TRUE(Shows("9"));
    tap("Bottom/Back");
    EXPECT_FALSE(Shows("OutBack"));

    tab(3);
    tap("Buttons/Ticker");
    EXPECT_TRUE(ObjectWorld::Find<Ticker>());
    tap("Buttons/Banner", 0.8);
    EXPECT_TRUE(Shows("新しい曲が歌えるようになったよ！"));
    App::Play(4);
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
  Layouts::Forget();
}
