/*
 * Drives buttons, a text field and button-like widgets with simulated input and a simulated clock,
 * and compares what they tell, play and show. A test builds its objects from a layout text with
 * Make, sends input and lets time run with App::Play. Sounds gather in the fixture until Heard()
 * returns and empties them. Taps go through Click or Pointer, while LongTapController and the text
 * field are fed whole frames of input.
 */
#include "tests/support/AtLayout.h"
#include "foundation/ButtonExtension.h"
#include "foundation/Buttons.h"
#include "foundation/InputFieldEvent.h"
#include "ui/widgets/UnitButton.h"
#include "ui/widgets/HighlightButton.h"

// Half of the 1136 x 640 screen. Layout positions count from here, so an object without a position
// is hit by a plain Click().
constexpr Vec2 middle{568, 320};
struct Buttons : AtLayout {
  static void Click(Vec2 at = middle) { AtLayout::Click(at); }
  std::string Heard() { return std::exchange(heard, {}); }
};

TEST_F(Buttons, SoundAsTheirLayoutSays) {
  auto all = Make(R"(
    <object name="Tap" size="100,100" position="-300,0"><Image/><Button/></object>
    <object name="Cancel" size="100,100" position="-150,0"><Image/><Button sound="Cancel"/></object>
    <object name="Silent" size="100,100"><Image/><Button sound="None"/></object>
    <object name="Tabs">
      <ToggleGroup/>
      <object name="First" size="100,100" position="150,0"><Image/><Toggle isOn="true"/></object>
      <object name="Second" size="100,100" position="300,0"><Image/><Toggle/></object>
    </object>)");
  for (auto button : all->GetAllBelow<Button>()) button->Clicked().Subscribe(*button, [] {});
  auto heardAt = [&](float x) {
    Click(middle + Vec2{x, 0});
    return Heard();
  };
  EXPECT_EQ(heardAt(-300), "se_001 ");
  EXPECT_EQ(heardAt(-150), "se_002 ");
  EXPECT_EQ(heardAt(0), "");
  EXPECT_EQ(heardAt(300), "se_001 ");          // one, though the other tab changes too
  EXPECT_EQ(heardAt(300), "");                 // nothing changes

  auto cancel = all->FindBelow("Cancel")->Get<Button>();
  // Being off stops a tap, but not Press(), which still plays the button's sound.
  cancel->SetInteractable(false);
  EXPECT_EQ(heardAt(-150), "");
  cancel->Press();                             // as the back key does
  EXPECT_EQ(Heard(), "se_002 ");
  all->FindBelow("First")->Get<Toggle>()->Set(true);
  EXPECT_EQ(Heard(), "");
}

TEST_F(Buttons, TapsInTime) {
  auto button = Make<Button>(R"(<object name="B" size="100,100"><Image/><Button/></object>)");
  int doubles = 0, longs = 0;
  std::string counts;
  ButtonExtension::OnDoubleClickAsObservable(*button, 0.3f).Subscribe(*button, [&] { ++doubles; });
  ButtonExtension::OnLongTapAsObservable(*button, 500).Subscribe(*button, [&] { ++longs; });
  ButtonExtension::OnLongTapRepeatAsObservable(*button, 200, 50).Subscribe(*button, [&](int count) { counts += std::to_string(count); });
  auto tapAfter = [](double seconds) {
    App::Play(seconds, 0.01);
    Click();
  };
  // The window is 0.3 s. The second tap completes a pair and uses it up, so the third, though 0.2
  // s later, starts anew. The fourth misses the window, and the fifth pairs with the fourth.
  tapAfter(0);
  tapAfter(0.2);
  EXPECT_EQ(doubles, 1);
  tapAfter(0.2);              // a first one again
  tapAfter(0.4);              // too late, but again a first one
  EXPECT_EQ(doubles, 1);
  tapAfter(0.2);
  EXPECT_EQ(doubles, 2);

  struct Press {
    double seconds;
    int longs;
    const char* counts;
  };
  // Count n of the repeating tap is due at 200 + 50 * n ms: a press of 0.36 s holds those at 250,
  // 300 and 350, hence "123", and 0.24 s holds none. The rows 0.54 and 0.56 enclose the moment
  // when the long tap is told.
  for (auto [seconds, wanted, ticks] :
    {Press{0.24, 0, ""}, {0.36, 0, "123"}, {0.54, 0, "123456"}, {0.56, 1, "1234567"}, {0.9, 1, "12345678901234"}}) {
    counts.clear();
    longs = 0;
    Pointer::Down(0, middle);
    App::Play(seconds, 0.01);
    Pointer::Up(0, middle);
    App::Play(0.5, 0.01);
    EXPECT_EQ(longs, wanted) << seconds;
    // From 10 on a count has two digits while the table writes one, so just the first eight
    // characters are compared.
    EXPECT_EQ(counts.substr(0, 8), std::string(ticks).substr(0, 8)) << seconds;
  }
  longs = 0;
  Pointer::Down(0, middle);
  App::Play(0.3, 0.01);
  Pointer::Move(0, {900, 320});               // away from the button
  App::Play(1, 0.01);
  EXPECT_EQ(longs, 0);
  Pointer::Up(0, {900, 320});
  Pointer::Down(0, middle);
  // The button goes in the middle of a press, and its pending long tap has to go with it.
  button->Host().Destroy();
  App::Play(1, 0.01);
  EXPECT_EQ(longs, 0);
}

TEST_F(Buttons, WhoMovesAListHoldsNothingInIt) {
  auto row = Make<Button>(R"(
    <object name="List" size="300,300">
      <Image/>
      <ScrollView content="Row"/>
      <object name="Row" size="300,900"><Image/><Button/></object>
    </object>)");
  int longs = 0;
  ButtonExtension::OnLongTapAsObservable(*row, 500).Subscribe(*row, [&] { ++longs; });
  // The finger stays down for 1 s both times. Resting, it gives a long tap; moved by 30 pixels it
  // drags the list, and the row must not take that for a hold.
  for (auto [way, wanted] : {std::pair(0.f, 1), {30.f, 0}}) {
    longs = 0;
    Pointer::Down(0, middle);
    Pointer::Move(0, middle + Vec2{0, way});
    App::Play(1, 0.01);
    EXPECT_EQ(longs, wanted);
    Pointer::Up(0, middle + Vec2{0, way});
  }
}

TEST_F(Buttons, OneOfSeveralIsChosen) {
  auto switcher = Make<ButtonSwitcher>(R"(
    <object name="A" size="50,50" position="-100,0"><Image/><Button/></object>
    <object name="B" size="50,50"><Image/><Button/></object>
    <ButtonSwitcher activeColor="#f00" deactiveColor="#00f">
      <switchButtons><item Button="A" Icons="A"/><item Button="B" Icons="B"/></switchButtons>
    </ButtonSwitcher>)");
  int switched = 0;
  switcher->Initialize([&] { ++switched; }, 0);
  EXPECT_EQ(switched, 0);
  Click();
  EXPECT_EQ(switched, 1);
  EXPECT_EQ(switcher->CurrentIndex, 1);
  auto a = switcher->Host().FindChild("A"), b = switcher->Host().FindChild("B");
  // The chosen button is switched off, which is why the second tap on it below is not told.
  EXPECT_TRUE(a->Get<Button>()->IsInteractable() && !b->Get<Button>()->IsInteractable());
  EXPECT_EQ(a->Get<Image>()->GetColor(), Color::Hex(0x0000ff));
  EXPECT_EQ(b->Get<Image>()->GetColor(), Color::Hex(0xff0000));
  Click();
  EXPECT_EQ(switched, 1);
}

TEST_F(Buttons, ALabelDecidesTheSound) {
  auto button = Make<CanvasButton>(R"(<object name="B" size="100,100"><Image/><Button/>
    <object name="L" anchor="stretch"><Text/></object><CanvasButton label="L"/></object>)");
  button->SetType(MessageID::ButtonLabelYes);
  Click();
  EXPECT_EQ(Heard(), "se_001 ");
  button->SetType(MessageID::ButtonLabelBack);
  // Going back to Yes does not bring se_001 back: the sound that came with Back stays. Click and
  // Invoke() count as two taps but make one sound together.
  button->SetType(MessageID::ButtonLabelYes);
  int tapped = 0;
  button->ButtonTapped.Add([&] { ++tapped; });
  Click();
  button->Invoke();
  EXPECT_EQ(Heard(), "se_002 ");
  EXPECT_EQ(tapped, 2);
}

TEST_F(Buttons, ALongTapHoldsStill) {
  auto long_ = Make<LongTapController>(R"(<object name="B" size="100,100"><Image/><LongTapController/></object>)");
  int fired = 0;
  long_->OnLongTap.Add([&] { ++fired; });
  // Touches down, sends a move after 0.1 s and lifts after `seconds` in all. Returns how often the
  // long tap fired and resets the counter.
  auto press = [&](double seconds, Vec2 move) {
    auto send = [](std::vector<Touch> touches) {
      FrameInput input;
      input.touches = touches;
      Input::Feed(input, {1136, 640});
      Input::Dispatch();
    };
    send({{.finger = 0, .phase = TouchPhase::Began, .position = middle}});
    App::Play(0.1);
    send({{.finger = 0, .phase = TouchPhase::Moved, .position = middle + move}});
    App::Play(seconds - 0.1);
    send({{.finger = 0, .phase = TouchPhase::Ended, .position = middle + move}});
    send({});
    App::Play(1);
    return std::exchange(fired, 0);
  };
  EXPECT_EQ(press(0.4, {}), 0);
  EXPECT_EQ(press(0.6, {2, 0}), 0);
  EXPECT_EQ(press(0.6, {}), 1);
  EXPECT_TRUE(long_->IsInvoked);
}

TEST_F(Buttons, FieldsTakeWhatEveryDeviceShows) {
  int count = 0;
  for (char32_t c = 0; c < 0x3400; ++c) count += InputFieldEvent::IsAvailable(c);
  for (char32_t c = 0xFB00; c < 0x20000; ++c) count += InputFieldEvent::IsAvailable(c);
  EXPECT_EQ(count, 694);                         // all but the kanji
  // A string literal also yields its closing zero, which `if (c)` skips. The space is tried as
  // 0xA0, because the field turns spaces into that.
  for (char32_t c : U"あ漢～∥￠￡￢〜♡♥©ⅠⅩｱΩЯ─ 熙髙﨑𠮷")
    if (c) EXPECT_TRUE(InputFieldEvent::IsAvailable(c == ' ' ? 0xA0 : c)) << std::hex << uint32_t(c);
  for (char32_t c : U"①㍉ⅺ－−😀")
    if (c) EXPECT_FALSE(InputFieldEvent::IsAvailable(c)) << std::hex << uint32_t(c);

  auto field = Make<InputFieldEvent>(
    R"(<object name="F" size="400,50"><Image/><object name="L" anchor="stretch"><Text/></object><InputFieldEvent label="L"/></object>)");
  field->Initialize("", 5);
  int told = 0;
  Hooks::showTicker = [&](auto&, auto&) { ++told; };
  // The two emoji are dropped and the space becomes 0xA0; of the eight characters left, five fit.
  // All this is told in one message.
  field->SetText("ab c😀😀defg");
  EXPECT_EQ(told, 1);
  EXPECT_EQ(field->GetText(), "ab\u00a0cd");

  // Full: what is written into the middle does not push out the end.
  field->BeginEdit();
  // The caret goes to the start, where a typed x would push out the d if the text were cut after
  // inserting.
  Input::Feed({.keys = {{Key::Home}}}, {1136, 640});
  field->OnUpdate();
  Input::Feed({.typed = "x"}, {1136, 640});
  field->OnUpdate();
  EXPECT_EQ(field->GetText(), "ab\u00a0cd");
  // Delete takes the a and makes room for one character: the space gets it as 0xA0, the emoji is
  // dropped, and y no longer fits.
  Input::Feed({.keys = {{Key::Delete}}}, {1136, 640});
  field->OnUpdate();
  Input::Feed({.typed = " 😀y"}, {1136, 640});
  field->OnUpdate();
  EXPECT_EQ(field->GetText(), "\u00a0b\u00a0cd");
}

TEST_F(Buttons, TheWholeButtonShowsItsState) {
  auto root = Make(R"(
    <object name="A" size="100,100"><Image/>
      <object name="Icon" size="10,10"><Image/></object><object name="Label" anchor="stretch"><RichText text="A"/></object>
      <HighlightButton pressedMaterial="Pressed" disabledMaterial="Grey" pressedTextShader="Pressed" disabledTextShader="Grey"/></object>
    <object name="B" size="100,100" position="200,0"><Image/><object name="Label" anchor="stretch"><RichText text="B"/></object>
      <HighlightButton pressedMaterial="Pressed" disabledMaterial="Grey" pressedTextShader="Pressed" disabledTextShader="Grey"/></object>)");
  auto a = root->FindChild("A")->Get<HighlightButton>(), b = root->FindChild("B")->Get<HighlightButton>();
  auto icon = a->Host().FindChild("Icon")->Get<Image>();
  auto label = a->Host().FindChild("Label")->Get<RichText>(), other = b->Host().FindChild("Label")->Get<RichText>();
  auto look = [](Graphic* graphic) { return graphic->GetMaterial() ? std::string(graphic->GetMaterial()->GetShader().name) : "own"; };
  Pointer::Down(0, middle);
  EXPECT_EQ(look(icon) + look(label), "PressedPressed");
  Pointer::Up(0, middle);
  EXPECT_EQ(look(icon) + look(label), "ownown");
  // From here on the label has a coloured material of its own. The grey look has to take over its
  // outline, and enabling returns to that material, shader "Text", not to none.
  a->ChangeCachedRichTextOutlineColor(*label, Color::Hex(0xff0000));
  a->SetInteractable(false);
  b->SetInteractable(false);
  EXPECT_EQ(look(icon) + look(label) + look(other), "GreyGreyGrey");
  EXPECT_EQ(label->GetMaterial()->GetColor("_OutlineColor"), Color::Hex(0xff0000));
  // B's label is grey too but has another material, or A's red outline would show on it.
  EXPECT_NE(label->GetMaterial(), other->GetMaterial());
  a->SetInteractable(true);
  EXPECT_EQ(label->GetMaterial()->GetColor("_OutlineColor"), Color::Hex(0xff0000));
  EXPECT_EQ(look(label), "Text");
}
