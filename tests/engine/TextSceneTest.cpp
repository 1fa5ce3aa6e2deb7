/*
 * Drives texts and a text field as a player would, with touches, keys, typed and composed
 * characters. Each Frame feeds one frame of input, dispatches it, starts and updates the objects
 * and then arranges the layouts. The tests read back sizes, contents and pixels. NameField adds a
 * field in the middle of the screen and records what it tells its listeners: changes in square
 * brackets, ends of editing in round ones.
 */
#include "engine/scene/Layout.h"
#include "engine/scene/graphics/Canvas.h"
#include "engine/scene/text/TextField.h"
#include "engine/scene/ui/Input.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

class TextSceneTest : public testing::Test {
protected:
  void SetUp() override { Input::Feed({}, {1136, 640}); }
  // Empty input is fed last, so no key or touch of this test is left for the next.
  void TearDown() override {
    ObjectWorld::Clear();
    Input::Feed({}, {1136, 640});
  }
  Object* Make(const std::string& inside) {
    return Layouts::CreateFromText("<template name=\"T\" size=\"600,400\">" + inside + "</template>");
  }
  // Layouts are arranged after the update, so sizes take in what the components changed in this
  // frame.
  void Frame(const FrameInput& input = {}) {
    Input::Feed(input, {1136, 640});
    Input::Dispatch();
    ObjectWorld::StartNew();
    ObjectWorld::Update();
    ObjectWorld::ArrangeLayouts();
  }
  void Type(std::string text) { Frame({.typed = std::move(text)}); }
  void Press(Key key, bool shift = false, bool control = false) { Frame({.keys = {{key, true, false, shift, control}}}); }
  // The point is measured from the middle of the screen, touches from its corner, hence half of
  // 1136 by 640 is added. Began and Ended need a frame each. The input only points at the local
  // touch, so that has to outlive the call.
  void Tap(Vec2 world) {
    Touch touch{0, TouchPhase::Began, world + Vec2{568, 320}};
    Frame({.touches = {&touch, 1}});
    touch.phase = TouchPhase::Ended;
    Frame({.touches = {&touch, 1}});
  }
};

// The field is 200 by 40 around the origin: a tap at (0, 0) hits it, one at (0, 150) misses.
class NameField : public TextSceneTest {
protected:
  void SetUp() override {
    TextSceneTest::SetUp();
    Make(R"(
      <object name="Name" size="200,40"><Canvas/><Panel raycastTarget="true"/>
        <object name="Hint" anchor="stretch"><Text text="なまえ"/></object>
        <object name="Label" anchor="stretch"><Text size="20" alignment="MiddleLeft"/></object>
        <TextField label="Label" hint="Hint" limit="6"/>
      </object>)");
    field = ObjectWorld::Find<TextField>();
    field->onValueChanged.Add([this](std::string text) { heard += "[" + text + "]"; });
    field->onEndEdit.Add([this](std::string text) { heard += "(" + text + ")"; });
    // Lets the field start before a test uses it.
    Frame();
  }
  std::string Heard() { return std::exchange(heard, {}); }
  TextField* field;
  std::string heard;
};

}

TEST_F(TextSceneTest, LayoutGroupsFollowTheirTexts) {
  auto root = Make(R"(
    <VerticalLayout controlWidth="true" controlHeight="true" expandWidth="true" spacing="10"/>
    <object name="First"><Text text="短い" size="20"/></object>
    <object name="Second"><RichText text="あと&lt;color=#f00&gt;3&lt;/color&gt;回" size="30"/></object>)");
  ObjectWorld::ArrangeLayouts();
  auto first = root->FindChild("First"), second = root->FindChild("Second");
  // A line takes 1.2 times the text size: 20 gives 24. The width comes from the group, which
  // spreads its children over 600.
  EXPECT_EQ(first->Size(), Vec2(600, 24));
  float top = second->AnchoredPosition().y;

  // 40 characters of 20 at 600: two lines, and the next text moves down at once.
  std::string longer;
  for (int i = 0; i < 40; ++i) longer += "あ";
  first->Get<Text>()->SetText(longer);
  EXPECT_EQ(first->Size(), Vec2(600, 48));
  EXPECT_FLOAT_EQ(second->AnchoredPosition().y, top - 24);
  EXPECT_EQ(first->Get<Text>()->LineCount(), 2);

  // The lines break again when the room changes.
  root->SetSize({300, 400});
  // 300 units hold 15 characters of 20, so 40 characters need three lines: 3 * 24 = 72.
  EXPECT_EQ(first->Size(), Vec2(300, 72));
}

TEST_F(TextSceneTest, ClonesShowTheirOwnText) {
  auto root = Make(R"(<object name="A" size="100,40"><Text text="元" font="title" outline="2" alignment="LowerRight"/></object>)");
  auto original = root->FindChild("A")->Get<Text>();
  original->SetText("いま");
  auto copy = root->FindChild("A")->Clone(root)->Get<Text>();
  // The clone takes the text as it is now, not the one from the layout.
  EXPECT_EQ(copy->GetText(), "いま");
  EXPECT_EQ(copy->Alignment(), TextAlignment::LowerRight);
  copy->SetText("べつ");
  EXPECT_EQ(original->GetText(), "いま");
  // Font::Named falls back to the main font for an unknown role, but a layout that names one is
  // refused.
  EXPECT_THROW(Make(R"(<object name="B"><Text font="nobody"/></object>)"), LayoutError);
}

TEST_F(TextSceneTest, DrawsFaceAndOutlineInTheColoursOfItsMaterial) {
  auto root =
    Make(R"(<object name="A" size="600,400"><Canvas/><Text text="■" size="300" color="#f00" outline="20" outlineColor="#0f0"/></object>)");
  auto text = root->FindChild("A")->Get<Text>();
  // Draws the scene and names the channels brighter than 128 at x units right of the middle: "r"
  // on the face, an empty string on the dark ground.
  auto look = [](int x) {
    auto picture = Drawing::Capture(1136, 640);
    auto pixel = picture.At(568 + x, 320);
    return (pixel[0] > 128 ? "r" : "") + std::string(pixel[1] > 128 ? "g" : "") + (pixel[2] > 128 ? "b" : "");
  };
  int edge = 0;                                // from the middle to where the face ends
  while (edge < 200 && look(edge) == "r") edge += 4;
  // The search goes in steps of 4, so edge may lie slightly past the face. 8 further is still
  // within the outline, 30 further beyond it.
  EXPECT_EQ(look(edge + 8), "g");
  EXPECT_EQ(look(edge + 30), "");
  auto material = std::make_shared<Material>("Text");
  material->SetColor("_OutlineColor", {0, 0, 1});
  text->SetMaterial(material);
  // The material now sets the colour of the outline, while the face keeps that of the component.
  EXPECT_EQ(look(0), "r");
  EXPECT_EQ(look(edge + 8), "b");
  text->SetColor({0, 1, 0});
  text->SetOpacity(0);
  EXPECT_EQ(look(0), "");
  text->SetOpacity(1);
  EXPECT_EQ(look(0), "g");
}

TEST_F(NameField, TellsEachRealChangeAndTheEnd) {
  field->SetText("ひな");
  field->SetText("ひな");                     // equal: nothing
  field->SetSilently("ゆい");
  // The silent change is not told, but the next one shows that it took effect.
  EXPECT_EQ(Heard(), "[ひな]");

  // x = 0 is 100 units from the left edge of the label and right of these short words, so the
  // caret lands at their end.
  Tap({0, 0});
  ASSERT_TRUE(field->IsEditing());
  Type("Type");
  Type("!!!");                                // beyond the limit
  // ゆい and Type make six characters, the limit. The rest is refused and, since nothing changed,
  // not told.
  EXPECT_EQ(Heard(), "[ゆいType]");
  Press(Key::Backspace);
  Press(Key::Left);
  // The first Left puts the caret before p, and with shift the second selects y, which the x then
  // replaces.
  Press(Key::Left, true);
  Type("x");                                  // in place of the selected letter
  EXPECT_EQ(Heard(), "[ゆいTyp][ゆいTxp]");
  Press(Key::Enter);
  EXPECT_FALSE(field->IsEditing());
  EXPECT_EQ(Heard(), "(ゆいTxp)");

  Tap({0, 0});
  Type("?");
  Press(Key::Escape);                         // as on a phone: the keyboard goes, the words stay, and nobody else hears the key
  EXPECT_FALSE(Input::KeyWentDown(Key::Escape));
  EXPECT_EQ(Heard(), "[ゆいTxp?](ゆいTxp?)");
  Press(Key::Escape);
  EXPECT_TRUE(Input::KeyWentDown(Key::Escape));
  Tap({0, 0});
  Press(Key::Backspace);
  Press(Key::Backspace);
  Frame({.composing = "はな"});
  EXPECT_EQ(Heard(), "[ゆいTxp][ゆいTx]");
  Tap({0, 150});                              // what was still being composed is meant as it stood
  // The tap outside first settles the composed text, which is told as a change, and then ends the
  // editing. Four characters and two more just fit the limit.
  EXPECT_EQ(Heard(), "[ゆいTxはな](ゆいTxはな)");
  Tap({0, 0});
  Tap({0, 150});                              // beside the field
  EXPECT_EQ(Heard(), "(ゆいTxはな)");
  Type("lost");
  EXPECT_EQ(Heard(), "");
}

TEST_F(NameField, ListenersMayCorrectWhatIsTyped) {
  // This listener calls SetText from within the change it hears. That comes to rest because the
  // corrected text has no more stars and an equal text isn't told again.
  field->onValueChanged.Add([this](std::string text) {
    std::erase(text, '*');
    field->SetText(text);
  });
  Tap({0, 0});
  Type("a*");
  Type("b");
  EXPECT_EQ(field->GetText(), "ab");
  field->content = TextContent::WholeNumber;
  field->accepts = [](char32_t character) { return character != '0'; };
  field->SetText("");
  Type("-1O20-3");
  // The letter O is no digit, the 0 is refused by accepts, and a minus is taken only in front.
  EXPECT_EQ(field->GetText(), "-123");
}

TEST_F(NameField, DragsSelectWhileEditingAndScrollOtherwise) {
  // Moves in four equal steps, a frame each, as a finger would, and lifts it at the end.
  auto drag = [&](Vec2 from, Vec2 to) {
    Touch touch{0, TouchPhase::Began, from + Vec2{568, 320}};
    Frame({.touches = {&touch, 1}});
    touch.phase = TouchPhase::Moved;
    for (int i = 1; i <= 4; ++i) {
      touch.position = Lerp(from, to, i / 4.f) + Vec2{568, 320};
      Frame({.touches = {&touch, 1}});
    }
    touch.phase = TouchPhase::Ended;
    Frame({.touches = {&touch, 1}});
  };
  field->SetSilently("あいうえお");            // 20 units each, from -100
  drag({-60, 0}, {0, 0});
  EXPECT_FALSE(field->IsEditing());
  Tap({0, 0});
  drag({-60, 0}, {0, 0});
  Type("x");
  // From -60 to 0 lie the third to fifth characters, which x replaces. The same drag before the
  // tap neither selected nor began editing.
  EXPECT_EQ(field->GetText(), "あいx");
}

TEST_F(NameField, ShowsUnsettledInputAndUsesTheClipboard) {
  std::string clipboard;
  // Both functions refer to the local clipboard, so they must be taken out again at the end of the
  // test.
  Typing().copy = [&](const std::string& text) { clipboard = text; };
  Typing().paste = [&] { return clipboard; };
  auto label = field->label.Get();
  auto hint = field->hint.Get();
  EXPECT_TRUE(hint->IsActive());
  Tap({0, 0});
  Frame({.composing = "にほん"});
  // Composed text is shown by the label and hides the hint, but it isn't part of the value and no
  // listener hears of it yet.
  EXPECT_EQ(label->GetText(), "にほん");
  EXPECT_FALSE(hint->IsActive());
  EXPECT_EQ(field->GetText(), "");
  Frame({.keys = {{Key::Backspace}}, .composing = "にほ"});     // belongs to the input method
  Type("二本");
  EXPECT_EQ(Heard(), "[二本]");
  Press(Key::A, false, true);
  Press(Key::X, false, true);
  Press(Key::V, false, true);
  Press(Key::V, false, true);
  // Cutting the whole text tells an empty value, and each paste adds at the caret.
  EXPECT_EQ(Heard(), "[][二本][二本二本]");
  Typing() = {};
}
