/*
 * Checks the text widgets: digits made of images, Japanese line breaks, running lines, timers,
 * news, banners, alerts and locks. The tests build a widget from markup, set a text, play the
 * clock forward and read what is shown and where it stands. Countdowns go by the time set through
 * SetUnixTime, so it is fixed first. Several widgets live on between steps, such as the news bar
 * and the saved state of a lock, which makes the order of calls part of what is tested.
 */
#include "tests/support/AtLayout.h"
#include "engine/text/GlyphAtlas.h"
#include "foundation/SceneManager.h"
#include "foundation/Utility.h"
#include "foundation/text/MessageManager.h"
#include "net/ResponseTop.h"
#include "storage/SaveManager.h"
#include "ui/widgets/HyphenationJpn.h"
#include "ui/widgets/ImageString.h"
#include "ui/widgets/LockedButton.h"
#include "ui/widgets/SpecialTexts.h"
#include "ui/widgets/Ticker.h"

struct TextWidgets : AtLayout {
  // The tests get a new fixture each, so the saves are opened again before any of them runs.
  TextWidgets() { SaveManager::Open(""); }
};

TEST_F(TextWidgets, DigitsStandInARow) {
  auto digits = Make<ImageString>("<object name=\"Score\" position=\"100,0\"><ImageString align=\"Right\"/></object>");
  digits->Initialize(ImageString::Type::LiveStageScore48);
  // A blank keeps its cell but shows no image. Aligned right, the row moves left by one width less
  // than its length, here 2, so that the last digit stands at 100.
  digits->SetText("1 2");
  auto seen = [&] {
    std::string all;
    for (auto& image : digits->Images()) all += image->Host().IsActiveSelf() ? '#' : '_';
    return all;
  };
  EXPECT_EQ(seen(), "#_#");
  EXPECT_NEAR(digits->Host().LocalPosition().x, 100 - 2 * digits->Width, 0.01);
  EXPECT_NEAR(digits->Images()[2]->Host().LocalPosition().x, 2 * digits->Width, 0.01);
  // The two images that are no longer needed are switched off, not removed, and a single digit
  // stands at 100 itself.
  digits->SetText(7);
  EXPECT_EQ(seen(), "#__");
  EXPECT_NEAR(digits->Host().LocalPosition().x, 100, 0.01);
  EXPECT_EQ(DigitSprites::NameOf(ImageString::Type::MyPageInformation, '+'), "mypage_tex_+");
  EXPECT_EQ(DigitSprites::NameOf(ImageString::Type::MyPageInformation, '5'), "mypage_tex_wh_5");
  EXPECT_EQ(DigitSprites::NameOf(ImageString::Type::LiveResultRankingScore, ','), "number_liveresult_rankingscore_comma");
  EXPECT_THROW(digits->Initialize(static_cast<ImageString::Type>(19)), std::out_of_range);

  struct Case {
    int step;
    int64_t from, to;
    std::vector<std::string> shown;
  };
  // The first number is how many steps to take, not their size: 10 / 3 gives 3 in whole numbers,
  // so 3 and 6 are shown, and the last step goes straight to the target 10 instead of 9.
  for (auto& [step, from, to, shown] : {Case{3, 0, 10, {"3", "6", "10"}}, Case{3, 10, 0, {"7", "4", "0"}}}) {
    bool done = false;
    digits->StartNumberAnimation(step, from, to, [&] { done = true; });
    for (auto& text : shown) {
      // Compares just the first digit, so "10" is recognised by its 1.
      EXPECT_EQ(digits->Images()[0]->GetSprite(), DigitSprites::Find(ImageString::Type::LiveStageScore48, static_cast<char32_t>(text[0])));
      // The callback waits until the last value has been shown for a frame.
      EXPECT_FALSE(done);
      App::Frame(0.03);
    }
    EXPECT_TRUE(done);
  }
}

TEST_F(TextWidgets, LinesBreakAsJapaneseDoes) {
  struct Case {
    std::string text;
    float characters;
    std::string lines;
  };
  auto text = Make<HyphenationJpn>("<object name=\"Text\" size=\"100,100\"><Text size=\"20\"/><HyphenationJpn/></object>");
  // A full-width character is 20 wide, so the limit is given in characters. A full stop may not
  // begin a line and takes the character before it along. "あabc" is one word and too wide, so it
  // gets a break in front even at the very start. A break in the text itself is kept.
  for (auto& [message, characters, lines] : {Case{"あいう", 2, "あい\nう"}, Case{"あい。", 2, "あ\nい。"},
         Case{"「あ」い", 3, "「あ」\nい"}, Case{"あabc", 1.5f, "\nあabc"}, Case{"あ\nいう", 2, "あ\nいう"}, Case{"", 2, ""}}) {
    text->SetTextWidth(characters * 20);
    text->SetText(message);
    EXPECT_EQ(text->Get<Text>()->GetText(), lines) << message;
  }
  text->SetText("あいうえ");
  text->SetTextWidth(60);
  // A new width takes effect with the next frame. The comma makes sure that the frame runs before
  // the text is read.
  EXPECT_EQ((App::Frame(0.01), text->Get<Text>()->GetText()), "あいう\nえ");
  // The blank belongs to the word after it, and a Japanese character directly before Latin letters
  // is not split from them.
  EXPECT_EQ(HyphenationJpnBase::GetWordList("abc def"), (std::vector<std::string>{"abc", " def"}));
  EXPECT_EQ(HyphenationJpnBase::GetWordList("あabc"), (std::vector<std::string>{"あabc"}));
}

TEST_F(TextWidgets, LongLinesRun) {
  auto loop = Make<LoopRichText>("<use template=\"Bars/LoopText\" size=\"100,40\"/>");
  auto text = loop->GetBelow<Text>();
  auto x = [&] { return text->Host().AnchoredPosition().x; };
  loop->SetText("短い");
  App::Play(3);
  EXPECT_EQ(text->GetText(), "短い");
  EXPECT_EQ(x(), 0);
  loop->SetText("小さくなる");                  // a little too long: it shrinks instead
  App::Play(6);
  EXPECT_EQ(text->GetText(), "小さくなる");
  EXPECT_EQ(x(), 0);
  EXPECT_LE(text->TextSize().x, 100);
  // Replaced at once by the next text, of which alone something may be seen afterwards.
  loop->SetText(std::string("とても長い曲の名前なので流れます"));
  loop->SetText("ABCあいうえおかきく", "　　", 0.4f);
  // Eleven characters and two blanks make 13, and at 0.4 seconds each one copy takes 5.2 seconds.
  // After 3 seconds of rest and half of that time, half a copy has gone by. The text holds two
  // copies, so this is a quarter of its width.
  App::Play(3 + 13 * 0.4 * 0.5);                // it stands still at first
  EXPECT_EQ(text->GetText(), "ABCあいうえおかきく　　ABCあいうえおかきく　　");
  EXPECT_NEAR(x(), -text->PreferredWidth() / 4, 4);

  auto bar = Make<MessageBar>("<use template=\"Bars/MessageBar\" size=\"200,40\"/>");
  Orrery::Common::Utility::SetUnixTime(1000, 1000);
  int passes = 0;
  bar->OnFinish.Add([&] { ++passes; });
  // 125 seconds are left, which is 2 minutes and 5 seconds, and D3 fills the seconds up to three
  // digits. Braces that are no placeholder stay as written. The countdown goes on while the bar
  // runs.
  bar->UpdateText("のこり{1}分{2:D3}秒 {x} {", 1000 + 125, MessageBar::Config{MessageBarMode::OneTime, MessageBarSpeed::Fast, true});
  EXPECT_EQ(bar->CurrentText(), "のこり2分005秒 {x} {");
  App::Play(1.3);
  EXPECT_EQ(bar->CurrentText(), "のこり2分004秒 {x} {");
  App::Play(10);
  EXPECT_EQ(passes, 1);
  bar->UpdateText("もう一度", 0, MessageBar::Config{MessageBarMode::Loop, MessageBarSpeed::Fast, true});
  App::Play(40);                                // each stands for a while to be read
  // One pass was counted before, so the loop has to bring at least four more.
  EXPECT_GT(passes, 4);
}

TEST_F(TextWidgets, StreamingTextsThatFitAreSeen) {
  auto streaming = Make<ovo::StreamingText>(R"(<object name="Bar" size="200,40"><object name="Way" anchor="left"><TweenerPosition/>
    <object name="Text" anchor="left" pivot="0,0.5" size="0,40"><Text alignment="MiddleLeft"/><TweenerPosition durationSec="0.2"/></object></object>
    <MessageBarRichText textRectTransform="Text" tweener="Text" slowTweener="Way" messageText="Text"/>
    <StreamingText messageText="Bar"><config StreamingType="Message"/></StreamingText></object>)");
  auto bar = streaming->Get<ovo::MessageBarRichText>();
  auto text = streaming->GetBelow<Text>();
  // Distance of the text's left edge from that of the bar. The bar is 200 wide around its middle,
  // hence the 100, so 0 means flush left.
  auto left = [&] { return text->Host().WorldPosition().x - streaming->Host().WorldPosition().x + 100; };
  streaming->SetText("短い");
  App::Play(1);
  EXPECT_NEAR(left(), 0, 0.01);
  int passes = 0;
  bar->OnFinish().Subscribe(*bar, [&] { ++passes; });
  streaming->SetText("この文はとても長いので右から左へ流れていきます");
  App::Play(2);
  EXPECT_LT(left(), 0);
  App::Play(30);
  EXPECT_GT(passes, 0);
  // A short text after a long one has to stand flush left again and not where the running one was.
  streaming->SetText("短い");
  App::Play(1);
  EXPECT_NEAR(left(), 0, 0.01);
}

TEST_F(TextWidgets, CharactersHaveCells) {
  auto text = Make<MonospacedText>(
    "<object name=\"Text\" size=\"200,40\"><MonospacedText text=\"12:34\" size=\"20\" monospaceSpacing=\"14\"/></object>");
  auto glyphs = text->Layout().Glyphs();
  ASSERT_EQ(glyphs.size(), 5u);
  for (size_t i = 0; i < 5; ++i) {
    auto& ink = GlyphAtlas::Shared().Find(glyphs[i].id).box;
    // The ink box is measured for size 1, so it is multiplied by 20. The middle of the ink, not
    // the pen, lies in the middle of its cell: with cells of 14 around 100 these are 72, 86, 100,
    // 114 and 128.
    EXPECT_NEAR(glyphs[i].pen.x + (ink.x + ink.width / 2) * 20, 100 + 14 * (static_cast<float>(i) - 2), 0.01) << i;
  }
  Orrery::Common::Utility::SetUnixTime(1000, 1000);
  auto timer =
    Make<ovo::Component::CountDownTimer>("<object name=\"Text\" size=\"200,40\"><Text/><CountDownTimer remainTimeText=\"Text\"/></object>");
  // 3725 seconds are 62 minutes and 5 seconds: hours are not split off.
  timer->StartTimer(1000 + 3725);
  EXPECT_EQ(timer->Get<Text>()->GetText(), "62分5秒");
  auto wait = timer->StartAndWaitCountDownAsync(1002);
  App::Play(2.5);
  EXPECT_EQ(timer->Get<Text>()->GetText(), "0分0秒");
  EXPECT_TRUE(wait.IsDone());
  // Waiting for a countdown that is already over returns finished and does not hang.
  EXPECT_TRUE(timer->WaitCountDownAsync().IsDone());
}

TEST_F(TextWidgets, NewsRunOneAfterAnother) {
  auto bars = [] { return ObjectWorld::FindAll<Ticker>().size(); };
  auto said = [] {
    auto bar = ObjectWorld::Find<MessageBar>();
    return bar ? bar->CurrentText() : std::string("nothing");
  };
  // Held by a pointer so that it can be ended in the middle of the test. While it lives, messages
  // queue up and no bar is made.
  auto pause = std::make_unique<Ticker::Pause>();
  Ticker::ShowMessage("{one");
  Ticker::ShowMessage(std::vector<Orrery::Network::TickerInfo>{{.message = "two"}, {.message = "three"}});
  App::Play(1);
  EXPECT_EQ(bars(), 0u);
  pause.reset();
  App::Play(0.6);
  EXPECT_EQ(bars(), 1u);
  EXPECT_EQ(said(), "{one");
  // A new pause does not stop a bar that is already there: it still works through "two" and
  // "three".
  Ticker::Pause another;                                 // what is there goes on
  auto skip = ObjectWorld::Find<Ticker>()->GetBelow<Button>();
  skip->Press();
  App::Play(0.1);
  EXPECT_EQ(said(), "two");
  EXPECT_TRUE(App::PlayUntil([&] { return said() == "three"; }, 30));
  // Nothing follows "three", so skipping it takes the whole bar away.
  skip->Press();
  App::Play(0.1);
  EXPECT_EQ(bars(), 0u);
  // Without this end the next message would be held back.
  another.End();
  Ticker::ShowMessage("four");
  App::Play(0.2);
  Ticker::Close();
  Ticker::Close();
  App::Play(0.2);
  EXPECT_EQ(bars(), 0u);
}

static Task<> Announce(float seconds, bool canSkip) {
  auto banner = co_await ClearMessage::CreateSimpleInstanceAsync("やったね！", "新しい曲が歌えるよ");
  co_await banner->ShowAsync(seconds, canSkip);
}

TEST_F(TextWidgets, BannersComeAndGo) {
  // The template is found by the name of the enum value, so a new type needs a layout of the same
  // name.
  for (auto& item : EnumOf<ClearMessageType>().Items()) EXPECT_TRUE(Layouts::Has("ClearMessage/" + std::string(item.name)));
  for (bool canSkip : {false, true}) {
    heard.clear();
    auto show = Announce(2, canSkip);
    App::Play(0.6);
    EXPECT_EQ(heard, "ClearMessageOpen2 ");
    // The banner has 2 seconds to stand and is tapped after 0.6. It may be gone by 1.0 just when
    // skipping is allowed. Either way it sounds its opening and its closing once and leaves no
    // object behind, not even an inactive one.
    Tap();
    App::Play(0.4);
    EXPECT_EQ(show.IsDone(), canSkip);
    App::Play(3);
    EXPECT_TRUE(show.IsDone());
    EXPECT_EQ(heard, "ClearMessageOpen2 ClearMessageClose2 ");
    EXPECT_EQ(ObjectWorld::Find<ClearMessage>(InactiveToo), nullptr);
  }
  auto alert = Make<TextAlert>(
    R"(<object name="Target" size="100,50" position="540,0"/><object name="List" size="400,100"><RectMask/><object name="First" size="100,50" position="0,25"/></object>
    <object name="Frame" size="300,60"><Image/><object name="Text"><Text/></object></object>
    <TextAlert warningText="Text" frameRectTrans="Frame" renders="Frame" showTime="1"/>)");
  auto frame = alert->Host().FindChild("Frame"), target = alert->Host().FindChild("Target");
  alert->Show("古い", *target);
  // The second call takes the place of the first, so the newer text is shown.
  alert->Show("新しい", *target);
  App::Play(0.5);
  EXPECT_EQ(alert->GetBelow<Text>()->GetText(), "新しい");
  EXPECT_EQ(frame->Get<Image>()->Opacity(), 1);
  // The target is close to the right edge, so the frame is pushed in: 568 less half its width of
  // 150 and a margin of 16. It stands 8 above the target's upper edge at 25.
  EXPECT_EQ(frame->WorldPosition(), Vec3(568 - 150 - 16, 25 + 8, 0));
  App::Play(1);
  EXPECT_EQ(frame->Get<Image>()->Opacity(), 0);
  // Over a list's first row it would cover what stands above the list.
  alert->Show("下へ", *alert->Host().FindChild("List")->FindChild("First"));
  App::Play(0.5);
  // Here the frame goes below the row, whose lower edge is at 0: a gap of 8 and its own height of
  // 60.
  EXPECT_EQ(frame->WorldPosition(), Vec3(0, -8 - 60, 0));
}

TEST_F(TextWidgets, LocksOpenOnce) {
  // Plays one visit to the screen from building to destroying, so that just the saved state
  // carries over to the next. The result names what the player meets: covered or not, told why on
  // a press, and then unlocked if the lock was heard to open.
  auto visit = [&](bool open) {
    auto cover = Make<LockedButton>(R"(<object name="Cover" size="200,80"><Image color="#000"/><Button/>
      <object name="Lock"><ClipPlayer><clips><item name="Unlock" length="0.5"><events><item time="0.1" call="playUnlockSe"/></events></item></clips></ClipPlayer><LockIcon unlockAnimation="Lock"/></object>
      <LockedButton lockedButton="Cover" black="Cover" lockIcon="Lock"/></object>)");
    auto told = std::make_shared<int>(0);
    Forget(cover->InitializeAsync(SaveKey::ShowedBattleOpen, [open] { return open; }, [told] { ++*told; }, ClearMessageType::BattleOpen));
    std::string seen = cover->Host().IsActive() ? "locked " : "open ";
    if (cover->Host().IsActive()) {
      cover->Get<Button>()->Press();
      seen += *told == 1 ? "told " : "silent ";
    }
    // Forgets earlier sounds, as the word "Unlock" in them decides below whether the opening was
    // played.
    heard.clear();
    Forget(cover->PlayIfCanAsync(false));
    App::Play(6);
    if (heard.contains("Unlock")) seen += cover->Host().IsActive() ? "stuck" : "unlocked";
    cover->Host().Root().DestroyNow();
    return seen;
  };
  EXPECT_EQ(visit(false), "locked told ");
  EXPECT_EQ(visit(false), "locked told ");
  // The condition holds now, but the lock was seen closed before, so the cover comes once more to
  // be opened. The next visit finds it open.
  EXPECT_EQ(visit(true), "locked told unlocked");
  EXPECT_EQ(visit(true), "open ");
  SaveManager::DeleteKey(SaveKey::ShowedBattleOpen);
  // With the record deleted and the condition already met there is no lock to show, so nothing is
  // played.
  EXPECT_EQ(visit(true), "open ");
  EXPECT_EQ(visit(true), "open ");
}
