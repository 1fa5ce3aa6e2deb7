/*
 * Builds controls from layout text, moves pointers and the wheel over them and compares what the
 * listeners were told and where things ended up. The fixture starts a stepped App, so time passes
 * only where a test runs frames. Pointer positions are pixels counted from a corner, world
 * positions are counted from the middle of the screen: TestCanvas converts one way, Middle the
 * other. Names in the layouts are how the tests find their objects again.
 */
#include "engine/App.h"
#include "engine/scene/Layout.h"
#include "engine/scene/ui/Groups.h"
#include "engine/scene/ui/Input.h"
#include "engine/scene/ui/ScrollView.h"
#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace Engine;

namespace {

// Stands for a canvas of 1000×500 units on a screen of the same size.
class TestCanvas : public Component, public IHitLayer {
  COMPONENT(TestCanvas, Component)
  FIELD(order, int) = 0;
  RECORD_END
  int64_t HitOrder() const override { return order; }
  // The pixel (500, 250) becomes the world's origin. The offset is half the screen size set in
  // SetUp and is added again in Middle, so the three have to change together.
  Vec2 PixelToWorld(Vec2 pixel) const override { return pixel - Vec2{500, 250}; }
};
// Makes its object something a pointer can hit. The point is taken into the object's own space
// first, so that it can be compared with the bounds wherever the object lies.
class TestArea : public Component, public IHitTarget {
  COMPONENT(TestArea, Component)
  RECORD_END
  bool IsHit(Vec2 world) const override { return Host().Bounds().Contains(Host().ToLocal(world)); }
};

class Controls : public testing::Test {
protected:
  void SetUp() override {
    App::Start({.stepped = true});
    ObjectWorld::SetScreenSize({1000, 500});
  }
  void TearDown() override {
    // Pointers are reached through static calls, not through the fixture, so a press that a test
    // has left open is dropped here, while the App still runs.
    Pointer::CancelAll();
    App::End();
  }
  // Gives the object's position in pixels. For an object that hangs from its upper edge this is
  // the edge and not the middle, which is why some tests subtract half the height. The name has to
  // exist.
  static Vec2 Middle(const char* name) { return ObjectWorld::FindObject(name)->WorldPosition() + Vec3(500, 250); }
  void Tap(const char* name) {
    Pointer::Down(0, Middle(name));
    App::Frame(0.03);
    Pointer::Up(0, Middle(name));
    App::Frame(0.03);
  }
};

}

TEST_F(Controls, ClickReachesTheTopmostAndOnlyWhatIsStillThere) {
  // Low spans -50 to 50 across and High -10 to 90, so the middle of Low lies under High, which
  // comes later and is on top. Label has an area of its own in the middle of High, yet a tap on it
  // has to count for the button above it.
  auto root = Layouts::CreateFromText(R"(<template name="R" anchor="stretch"><TestCanvas/>
    <object name="Low" size="100,100"><TestArea/><Button/></object>
    <object name="High" position="40,0" size="100,100"><TestArea/><Button/><object name="Label" size="100,20"><TestArea/></object></object></template>)");
  // Its order of 5 puts it before the 0 of the other canvas as soon as it is active.
  auto blocker =
    Layouts::CreateFromText(R"(<template name="Blocker" anchor="stretch" active="false"><TestCanvas order="5"/><TestArea/></template>)");
  std::string clicks;
  auto low = root->FindChild("Low")->Get<Button>(), high = root->FindChild("High")->Get<Button>();
  low->Clicked().Subscribe(*low, [&] { clicks += "low "; });
  high->Clicked().Subscribe(*high, [&] { clicks += "high "; });
  Tap("High");
  Tap("Low");                       // covered there by the other one's edge
  EXPECT_EQ(clicks, "high high ");
  clicks.clear();
  Pointer::Down(0, Middle("High"));
  EXPECT_EQ(high->State(), ControlState::Pressed);
  blocker->SetActive(true);         // appeared during the press
  // The release now meets the blocker, so the press that began on the button makes no click.
  Pointer::Up(0, Middle("High"));
  blocker->SetActive(false);
  high->SetInteractable(false);
  Tap("High");
  EXPECT_EQ(clicks, "");
  // Not being interactable keeps fingers away, but a direct call of Press still clicks.
  high->Press();
  EXPECT_EQ(clicks, "high ");
}

TEST_F(Controls, ListenersKeepTheirOrder) {
  EventList<> list;
  std::string calls;
  int tap = 0;
  // The address of the number is the key under which a listener can be removed; its value is never
  // read. Both "tap" listeners share the key, so one Remove is enough for them.
  list.Add([&] { calls += "tap "; }, &tap);
  list.Add([&] {
    calls += "act ";
    list.Remove(&tap);
  });
  list.Add([&] { calls += "tap "; }, &tap);
  list.Invoke();
  list.Invoke();
  EXPECT_EQ(calls, "act act ");
}

TEST_F(Controls, TogglesOfAGroupExcludeEachOther) {
  Layouts::CreateFromText(R"(<template name="R" anchor="stretch"><TestCanvas/><ToggleGroup/>
    <object name="A" position="-100,0" size="50,50"><TestArea/><Toggle group="/" isOn="true"/></object>
    <object name="B" position="100,0" size="50,50"><TestArea/><Toggle group="/"/></object></template>)");
  // Comes before the listeners are added, so that nothing the toggles do on starting gets into the
  // record.
  App::Frame(0.03);
  auto a = ObjectWorld::FindObject("A")->Get<Toggle>(), b = ObjectWorld::FindObject("B")->Get<Toggle>();
  std::string changes;
  a->onValueChanged.Add([&](bool on) { changes += on ? "A1 " : "A0 "; });
  b->onValueChanged.Add([&](bool on) { changes += on ? "B1 " : "B0 "; });
  Tap("B");
  Tap("B");                         // one of them stays on
  // The toggle that goes off speaks before the one that comes on, whether a tap or a call has
  // caused it: B0, then A1.
  a->Set(true);
  EXPECT_EQ(changes, "A0 B1 B0 A1 ");
}

TEST_F(Controls, SliderTellsRealChangesOnly) {
  Layouts::CreateFromText(R"(<template name="R" anchor="stretch"><TestCanvas/>
    <object name="S" size="200,20"><TestArea/><Slider maximum="10" wholeNumbers="true" handle="H"/><object name="H" size="10,20"/></object></template>)");
  App::Frame(0.03);
  auto slider = ObjectWorld::FindObject("S")->Get<Slider>();
  std::vector<float> values;
  slider->onValueChanged.Add([&](float value) {
    values.push_back(value);
    // Setting the same value from within the listener has to be silent, or the slider would call
    // it again without end.
    slider->Set(value);
  });
  // Rounds to 3 because of wholeNumbers, so that the 3 after it is no change.
  slider->Set(3.2f);
  slider->Set(3);
  // 60 units right of the middle is 160 of 200, thus 8 of 10.
  Pointer::Down(0, Middle("S") + Vec2{60, 0});
  Pointer::Up(0, Middle("S") + Vec2{60, 0});
  // The middle would be 5, but no 5 is expected: pressing alone does not set the value, moving or
  // letting go does. The move then goes far beyond the end and is held at 10, with the handle at
  // the right edge, 100.
  Pointer::Down(0, Middle("S"));
  Pointer::Move(0, Middle("S") + Vec2{500, 0});
  Pointer::Up(0, Middle("S") + Vec2{500, 0});
  EXPECT_EQ(values, (std::vector<float>{3, 8, 10}));
  EXPECT_EQ(ObjectWorld::FindObject("H")->WorldPosition().x, 100);
}

TEST_F(Controls, ScrollingLeavesSlidersAsTheyAre) {
  Layouts::CreateFromText(R"(<template name="R" anchor="stretch"><TestCanvas/>
    <object name="View" size="200,200"><TestArea/><ScrollView content="Content"/>
      <object name="Content" anchor="stretch-top" size="0,1000">
        <object name="S" anchor="top" position="0,-90" size="200,20"><TestArea/><Slider value="0.2" handle="H"/><object name="H" size="10,20"/></object>
      </object></object></template>)");
  App::Frame(0.03);
  auto slider = ObjectWorld::FindObject("S")->Get<Slider>();
  auto content = ObjectWorld::FindObject("Content");
  auto drag = [&](Vec2 way) {
    // Asked for anew at each drag, since the first one moves the slider along with the content.
    Vec2 finger = Middle("S") - Vec2{0, 10};              // it hangs from its upper edge
    Pointer::Down(0, finger);
    for (int i = 0; i < 5; ++i) Pointer::Move(0, finger += way);
    Pointer::Up(0, finger);
  };
  // 15 across and 60 up: mostly along the list, so the list takes the drag and the slider keeps
  // its value although it was pressed.
  drag({3, 12});
  EXPECT_EQ(slider->Value(), 0.2f);
  EXPECT_GT(content->AnchoredPosition().y, 30);
  float scrolled = content->AnchoredPosition().y;
  // 60 across and 15 up goes to the slider. The finger ends 160 units from the left of 200, which
  // is 0.8, and the content must not move at all.
  drag({12, 3});
  EXPECT_NEAR(slider->Value(), 0.8f, 0.01);
  EXPECT_EQ(content->AnchoredPosition().y, scrolled);
}

TEST_F(Controls, ScrollViewFollowsGlidesAndComesBack) {
  Layouts::CreateFromText(R"(<template name="R" anchor="stretch"><TestCanvas/>
    <object name="View" size="200,200"><TestArea/><ScrollView content="Content"/>
      <object name="Content" anchor="stretch-top" size="0,1000"><object name="Item" size="200,50"><TestArea/><Button/></object></object></object></template>)");
  auto view = ObjectWorld::FindObject("View")->Get<ScrollView>();
  auto content = ObjectWorld::FindObject("Content");
  int told = 0, clicks = 0;
  view->onValueChanged.Add([&](Vec2) { ++told; });
  auto item = ObjectWorld::FindObject("Item")->Get<Button>();
  item->Clicked().Subscribe(*item, [&] { ++clicks; });
  App::Frame(0.03);
  // 1 is the upper end of the list, 0 the lower.
  EXPECT_EQ(view->NormalizedPosition().y, 1);
  Vec2 finger = Middle("View");
  Pointer::Down(0, finger);
  for (int i = 0; i < 5; ++i) {
    Pointer::Move(0, finger += Vec2{0, 20});
    App::Frame(0.03);
  }
  // The finger has gone 100 up. What it needed to count as a drag may be missing from the way, so
  // anything from about 60 to 100 is right.
  EXPECT_NEAR(content->AnchoredPosition().y, 80, 20.1f);      // the threshold is not scrolled
  Pointer::Up(0, finger);
  float released = content->AnchoredPosition().y;
  App::Play(5);
  EXPECT_GT(content->AnchoredPosition().y, released + 30);
  told = 0;
  App::Play(2);
  EXPECT_EQ(told, 0);                                         // at rest it says nothing
  // Back at the top, where pulling down by 200 drags the content beyond its start. It gives way
  // while held and returns to 0 once released.
  view->SetNormalizedPosition({0, 1});
  Pointer::Down(0, finger = Middle("View"));
  for (int i = 0; i < 10; ++i) {
    Pointer::Move(0, finger -= Vec2{0, 20});
    App::Frame(0.03);
  }
  EXPECT_LT(content->AnchoredPosition().y, -20);
  Pointer::Up(0, finger);
  App::Play(3);
  EXPECT_NEAR(content->AnchoredPosition().y, 0, 0.2f);
  EXPECT_EQ(clicks, 0);
}

TEST_F(Controls, TheWheelMovesTheInnermostListThatHasMore) {
  Layouts::CreateFromText(R"(<template name="R" anchor="stretch"><TestCanvas/>
    <object name="View" size="200,200"><TestArea/><ScrollView content="Content" wheelSpeed="50"/>
      <object name="Content" anchor="stretch-top" size="0,1000">
        <object name="Row" anchor="top" size="200,100"><TestArea/><ScrollView content="Songs" wheelSpeed="50" horizontal="true" vertical="false"/>
          <object name="Songs" anchor="stretch-left" size="500,0"/></object>
        <object name="Short" anchor="top" position="0,-100" size="200,100"><TestArea/><ScrollView content="Few"/>
          <object name="Few" anchor="stretch-top" size="0,40"/></object>
      </object></object></template>)");
  auto at = [](const char* name) { return Vec2(ObjectWorld::FindObject(name)->AnchoredPosition()); };
  auto turn = [&](Vec2 pointer, float notches) {
    Input::Feed({.pointer = pointer, .wheel = {0, notches}}, {1136, 640});
    Input::Dispatch();
    // Takes the wheel back before time passes, so that the notches count once and not in each
    // frame of Play.
    Input::Feed({}, {1136, 640});
    App::Play(1);
  };
  App::Frame(0.03);
  // Two notches of 50 move the songs by 100. The wheel turns vertically, but Row scrolls only
  // sideways and takes it as such; the outer list stays where it is.
  turn(Middle("Row") - Vec2{0, 50}, -2);
  EXPECT_NEAR(at("Songs").x, -100, 1);
  EXPECT_EQ(at("Content").y, 0);
  // Few is 40 high in a window of 100 and has nowhere to go, so the turn passes on to the outer
  // list.
  turn(Middle("Short") - Vec2{0, 50}, -1);
  EXPECT_NEAR(at("Content").y, 50, 1);
  // With the content at 50, this point lies below both inner lists. 5000 units are asked for, but
  // 1000 of content in a window of 200 leave 800.
  turn(Middle("View") - Vec2{0, 90}, -100);                   // its end is the end
  EXPECT_NEAR(at("Content").y, 800, 1);
  turn({10, 10}, 1);
  EXPECT_NEAR(at("Content").y, 800, 1);
}

// To the last bit: a group that finds another size than it has set arranges itself again, for ever.
TEST_F(Controls, ASizeIsWhatWasSet) {
  auto object = Layouts::CreateFromText(R"(<template name="R" size="10,0.1"/>)");
  // Growing by an odd factor gives thirty heights from 0.1 to below 1000, few of them round. The
  // comparison is exact on purpose; a tolerance would hide what is tested.
  for (float height = 0.1f; height < 1000; height *= 1.37f) {
    object->SetSize({10, height});
    EXPECT_EQ(object->Size().y, height);
  }
}

TEST_F(Controls, GroupsArrangeTheirChildren) {
  auto root = Layouts::CreateFromText(
    R"(<template name="R" size="300,10"><VerticalLayout padding="10" spacing="5" controlWidth="true" expandWidth="true" controlHeight="true"/><FitSize/>
    <object name="A"><LayoutElement preferred="50,40"/></object>
    <object name="Row"><HorizontalLayout spacing="10" alignment="MiddleCenter"/><object name="X" size="30,20"/><object name="Y" size="50,60"/></object>
    <object name="Grid"><GridLayout cellSize="100,30" spacing="5" constraint="FixedColumns"/><object name="G1"/><object name="G2"/><object name="G3"/></object></template>)");
  // No frame runs in this test: sizes have to be right as soon as they are asked for. The grid has
  // two columns, so three cells make two rows: 30 + 5 + 30 = 65.
  EXPECT_EQ(root->Size(), (Vec2{300, 10 + 40 + 5 + 60 + 5 + 65 + 10}));
  EXPECT_EQ(root->FindChild("A")->Size(), (Vec2{280, 40}));
  EXPECT_EQ(root->FindBelow("X")->AnchoredPosition(), Vec3(95 + 15, -30));     // centred: 90 units in 280
  EXPECT_EQ(root->FindBelow("G3")->AnchoredPosition(), Vec3(50, -35 - 15));
  // An inactive child gives up its spacing as well as its height: 195 - 40 - 5 = 150.
  root->FindChild("A")->SetActive(false);
  EXPECT_EQ(root->Size().y, 10 + 60 + 5 + 65 + 10);
  root->FindBelow("G3")->DestroyNow();
  EXPECT_EQ(root->Size().y, 10 + 60 + 5 + 30 + 10);
  // Asks to stay where it is in the world, but the grid decides: X gets the third cell, and the
  // second row is back. Row keeps its height of 60, which came from Y.
  root->FindBelow("X")->SetParent(root->FindBelow("Grid"), KeepWorldPlacement);  // takes a place there, wherever it comes from
  EXPECT_EQ(root->Size().y, 10 + 60 + 5 + 65 + 10);
  EXPECT_EQ(root->FindBelow("X")->AnchoredPosition(), Vec3(50, -35 - 15));
}

TEST_F(Controls, StatesShowAsTheLayoutSays) {
  // Declared before the layout is read, which refers to the colour as @testWarm.
  int warm = Palette::Declare("testWarm");
  auto root = Layouts::CreateFromText(R"(<template name="R" anchor="stretch"><TestCanvas/><CanvasGroup/>
    <object name="B" size="100,100"><TestArea/>
      <object name="Face" position="0,8" size="80,80"><Panel color="#fff" lip="6"/></object><object name="Mark" active="false"/>
      <Button pressed="Face.lip:2; Face.position:0,4" selected="Mark.active:true; Face/Panel.color:@testWarm" disabled="Face.color:#888; Face.lip:0"/>
    </object></template>)");
  auto button = root->GetBelow<Button>();
  auto face = root->FindChild("B/Face");
  auto panel = face->Get<Panel>();
  auto looks = [&] {
    return fmt::format(
      "{} {} {} {}", panel->GetColor().ToText(), panel->lip, face->AnchoredPosition().y, root->FindChild("B/Mark")->IsActiveSelf());
  };
  auto plain = looks();
  EXPECT_EQ(plain, "#ffffffff 6 8 false");
  Pointer::Down(0, Middle("B"));
  EXPECT_EQ(looks(), "#ffffffff 2 4 false");
  // The disabled look says nothing of the position, and yet it is 8 again and not 4: a state
  // starts from the plain look, not from the state before it.
  button->SetInteractable(false);  // under the finger
  EXPECT_EQ(looks(), "#888888ff 0 8 false");
  // Cloned while grey. If the copy took its present look for the plain one, it would stay grey
  // when enabled.
  auto copy = button->Host().Clone(root);  // remembers what it was like before
  copy->Get<Button>()->SetInteractable(true);
  EXPECT_EQ(copy->FindChild("Face")->Get<Panel>()->GetColor(), Color{});
  copy->Destroy();
  button->SetInteractable(true);
  // Ends the press away from the button, so that the following looks come from selection alone.
  Pointer::Up(0, {0, 0});
  button->Select(true);
  EXPECT_EQ(panel->GetColor(), Palette::Role(warm));
  EXPECT_TRUE(root->FindChild("B/Mark")->IsActiveSelf());
  button->Select(false);
  // Disabling the group gives the same look as disabling the button itself, and enabling it brings
  // the plain one back.
  root->Get<CanvasGroup>()->SetInteractable(false);  // from above
  EXPECT_EQ(looks(), "#888888ff 0 8 false");
  root->Get<CanvasGroup>()->SetInteractable(true);
  EXPECT_EQ(looks(), plain);
  App::Play(1);
  EXPECT_EQ(button->Host().Scale(), Vec3(1, 1, 1));  // sprung back
}
