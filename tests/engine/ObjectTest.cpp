/*
 * Checks scene objects and their components: the order of hooks, cloning, errors in layout text,
 * rectangles and a hook that throws. Layout text builds the objects, and Frame then runs the
 * start, update and removal steps by hand. Witness components write each hook into one shared
 * string, which the checks read and empty as they go. The fixture sets clock, screen size and
 * string anew for each test, since all of them are global state.
 */
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Layout.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

std::string story;
void Tell(std::string_view word) { (story += word) += ' '; }
// Hands over the words and leaves the story empty, so each check sees just the hooks since the one
// before.
std::string Told() { return std::exchange(story, {}); }

class Witness : public Component {
  COMPONENT(Witness, Component)
public:
  FIELD(label, std::string);
  FIELD(friendRef, OptionalRef<Witness>);
  FIELD(others, std::vector<Ref<Object>>);
  FIELD(colors, OrderedMap<std::string, Color>);
  RECORD_END
  void OnCreate() override { Tell("create:" + label); }
  void OnEnable() override { Tell("enable:" + label); }
  void OnStart() override { Tell("start:" + label); }
  void OnUpdate() override { Tell("update:" + label); }
  void OnDisable() override { Tell("disable:" + label); }
  void OnDestroy() override { Tell("destroy:" + label); }
};

// Its target is a Ref and not an OptionalRef, so a layout that leaves it unwired is refused.
class Needy : public Component {
  COMPONENT(Needy, Component)
  FIELD(target, Ref<Witness>);
  RECORD_END
};

class Faulty : public Component {
  COMPONENT(Faulty, Component)
  RECORD_END
  void OnUpdate() override { throw std::runtime_error("broken"); }
};

class ObjectTest : public testing::Test {
protected:
  void SetUp() override {
    Time::Reset(0);
    ObjectWorld::SetScreenSize({1000, 500});
    Told();
  }
  // Told comes last, so that words from hooks run while the world is cleared are dropped too.
  void TearDown() override {
    ObjectWorld::Clear();
    Scheduler::Reset();
    Told();
  }
  // Starting comes before updating, so a new component has its start before its first update.
  // Removal comes last, which keeps handles to destroyed objects usable until then.
  void Frame() {
    ObjectWorld::StartNew();
    ObjectWorld::Update();
    ObjectWorld::RemoveDestroyed();
  }
};

}

TEST_F(ObjectTest, HooksComeInTheirOrder) {
  // C is inactive, so its Witness stays silent, even its create, until the object is activated
  // below. The others are all created before the first is enabled.
  auto root = Layouts::CreateFromText(R"(<template name="R"><Witness label="a"/>
    <object name="B"><Witness label="b"/></object>
    <object name="C" active="false"><Witness label="c"/></object></template>)");
  EXPECT_EQ(Told(), "create:a create:b enable:a enable:b ");
  Frame();
  EXPECT_EQ(Told(), "start:a start:b update:a update:b ");
  auto c = root->FindChild("C");
  c->SetActive(true);
  // Activation runs create and enable inside the call, without a frame.
  EXPECT_EQ(Told(), "create:c enable:c ");
  c->SetActive(false);
  c->SetActive(true);
  EXPECT_EQ(Told(), "disable:c enable:c ");
  Ref<Object> handle = root;
  root->Destroy();
  EXPECT_TRUE(handle);                      // until the end of the frame
  Frame();
  EXPECT_FALSE(handle);
  EXPECT_THROW(handle->name.size(), ObjectGone);
  // There is no start:c, because root was destroyed before the next frame could start it.
  EXPECT_EQ(Told(), "disable:a disable:b disable:c destroy:a destroy:b destroy:c ");
}

TEST_F(ObjectTest, ClonesAimAtTheirOwnParts) {
  auto outside = Layouts::CreateFromText(R"(<template name="Outside"><Witness label="out"/></template>)");
  // In others, "In" is the child and "." the object itself. With the two added below, the list has
  // four entries.
  auto original = Layouts::CreateFromText(R"(<template name="T"><Witness label="t" friendRef="In" others="In, ."/>
    <object name="In"><Witness label="in"><colors><item key="day">#ff0000</item><item key="night">blue</item></colors></Witness></object></template>)");
  auto witness = original->Get<Witness>();
  witness->label = "changed";
  auto added = Object::Create("Added", original);
  witness->others.push_back(added);
  witness->others.push_back(outside);
  // References to parts of the cloned tree are turned to the matching parts of the copy, also for
  // children added after loading. A reference to something outside, such as others[3], keeps its
  // target.
  auto copy = original->Clone()->Get<Witness>();
  EXPECT_EQ(copy->label, "changed");
  EXPECT_EQ(copy->friendRef, copy->Host().FindChild("In")->Get<Witness>());
  ASSERT_EQ(copy->others.size(), 4u);
  EXPECT_EQ(copy->others[1], &copy->Host());
  EXPECT_EQ(copy->others[2], copy->Host().FindChild("Added"));
  EXPECT_EQ(copy->others[3], outside);
  EXPECT_EQ(copy->friendRef->colors.at("night"), (Color{0, 0, 1, 1}));
}

TEST_F(ObjectTest, FaultyLayoutsAreRefusedWithTheirLine) {
  struct {
    const char* xml;
    const char* problem;
  } cases[] = {
    {"<template name=\"T\">\n<Needy/></template>", "text:2: Needy: target is not wired"},
    {"<template name=\"T\">\n\n<Needy target=\"X\"/></template>", "text:3: Needy: target should be X, which is not here"},
    {"<template name=\"T\"><object name=\"X\"/><Needy target=\"X\"/></template>", "which is no"},
    {"<template name=\"T\"><Nobody/></template>", "text:1: there is no component Nobody"},
    {"<template name=\"T\"><Witness size=\"3\"/></template>", "Witness has no setting size"},
    {"<template name=\"T\"><object anchor=\"nowhere\"/></template>", "there is no anchor nowhere"},
    {"<template name=\"T\"><use template=\"Missing\"/></template>", "there is no layout named Missing"},
    {"<template name=\"T\">\n<Witness label=\"#Missing\"/></template>", "text:2: there is no text named Missing"},
    {"<template name=\"T\">\n<Witness><colors>red</colors></Witness></template>", "text:2: colors has several values"},
    {"<template name=\"T\">\n<object", "text:2: "},
  };
  // Each problem need only be a part of the message. The number after "text:" is the line of the
  // faulty element, so two newlines before Needy give 3.
  for (auto& item : cases) {
    try {
      Layouts::CreateFromText(item.xml);
      ADD_FAILURE() << item.xml;
    } catch (const LayoutError& error) { EXPECT_NE(std::string(error.what()).find(item.problem), std::string::npos) << error.what(); }
  }
  // A refused layout must leave no half-built objects in the world.
  EXPECT_TRUE(ObjectWorld::Roots().empty());
}

TEST_F(ObjectTest, RectanglesFollowTheirAnchors) {
  auto root = Layouts::CreateFromText(R"(<template name="R" anchor="stretch">
    <object name="Bar" anchor="stretch-top" insets="10,20,30,0" size="0,40"/>
    <object name="Corner" anchor="bottom-right" position="-5,5" size="100,50"/>
    <object name="Zoomed" scale="2" size="100,100"><object name="In" position="10,0" size="10,10"/></object></template>)");
  auto bar = root->FindChild("Bar");
  // The origin is the middle of the 1000 by 500 screen. Insets of 10 and 30 leave 1000 - 10 - 30 =
  // 960. The left edge is at -500 + 10 = -490, the lower one at 250 - 40 = 210.
  EXPECT_EQ(bar->Size(), (Vec2{960, 40}));
  Vec3 corners[4];
  bar->WorldCorners(corners);
  EXPECT_EQ(corners[0], Vec3(-490, 210));
  auto corner = root->FindChild("Corner");
  corner->WorldCorners(corners);
  // Corner 0 is the lower left and corner 2 the upper right: 500 - 5 = 495 and -250 + 5 + 50 =
  // -195.
  EXPECT_EQ(corners[2], Vec3(495, -195));
  ObjectWorld::SetScreenSize({1200, 500});
  EXPECT_EQ(bar->Size().x, 1160);
  ObjectWorld::SetCanvasLimit({1100, 800});
  corner->WorldCorners(corners);
  // The limit caps only the width, 1200 to 1100, so the right edge is 550 - 5 = 545. The height of
  // 500 is below 800 and stays.
  EXPECT_EQ(corners[2], Vec3(545, -195));
  ObjectWorld::SetCanvasLimit({INFINITY, INFINITY});
  auto inner = root->FindBelow("In");
  EXPECT_EQ(inner->WorldPosition(), Vec3(20, 0));
  // The position of 10 counted double under the parent's scale of 2. To stay in place at the same
  // size, the child takes over that scale.
  inner->SetParent(root, KeepWorldPlacement);
  EXPECT_EQ(inner->WorldPosition(), Vec3(20, 0));
  EXPECT_EQ(inner->Scale().x, 2);
  bar->SetOffsets({0, -10}, {0, 0});
  EXPECT_EQ(bar->Size(), (Vec2{1200, 10}));
}

TEST_F(ObjectTest, FailingHookLeavesTheOthersRunning) {
  int errors = 0;
  LogListener listener([&](auto& entry) { errors += entry.level == LogLevel::Error; });
  auto root = Object::Create("Root");
  root->Add<Faulty>();
  root->Add<Witness>()->label = "w";
  // Drops what the hooks told during Add, when the label was still empty.
  Told();
  Frame();
  EXPECT_EQ(Told(), "start:w update:w ");
  EXPECT_EQ(errors, 1);
}
