/*
 * Plays through tab lists, toggles, sliding menus, pages, panels and touch effects, checking
 * events, positions and sounds along the way. The small components at the top give the tests a way
 * in: they open up members of their base, log calls, or make loading slow or fail. A test builds
 * its layout with Make, taps or moves something, lets App::Play carry the animations on, and
 * compares. Input blocking and the back key's list live outside a test's own objects, so menus
 * have to clean up after themselves there.
 */
#include "tests/support/AtLayout.h"
#include "foundation/AndroidBackButton.h"
#include "ui/widgets/Panels.h"
#include "ui/widgets/SelectionTabs.h"
#include "ui/widgets/TouchSwipeEffect.h"
#include "ui/widgets/TabListSceneBase.h"
#include "ui/widgets/ToggleMenu.h"

// A page panel whose content takes 0.3 s to load and can be made to fail at the end of that time,
// when the change of page has already begun.
class TestPages : public SlidePanel {
  COMPONENT(TestPages, SlidePanel)
  RECORD_END
public:
  int loads = 0;
  bool fails = false;
  int Current() const { return currentIndex; }
  Task<> loadAsync() override {
    ++loads;
    co_await Delay(0.3);
    if (fails) throw std::runtime_error("no page");
  }
};
// Makes the base class's panel calls public, so that a test can start and interrupt them itself.
class TestPanel : public PanelDisplayer {
  COMPONENT(TestPanel, PanelDisplayer)
  RECORD_END
public:
  using PanelDisplayer::expandPanel;
  using PanelDisplayer::hidePanel;
  using PanelDisplayer::showPanel;
};
// Owner of a tab menu. The menu calls Activate with the node to be picked, and handing that node
// back through OnPickup completes the pick; the log keeps the order of these calls.
class TestTabOwner : public Component, public ITabListManager {
  COMPONENT(TestTabOwner, Component)
  FIELD(menu, Ref<TabListMenu>);
  RECORD_END
public:
  std::string log;
  // When false, a pick that scrolls out of sight stays picked instead of passing to a node still
  // seen.
  bool letsFollow = true;
  TabListMenu& Menu() { return *menu; }
  void Activate(TabListMenuNode& node) override {
    log += std::to_string(node.Index) + " ";
    menu->OnPickup(node);
  }
  bool LetsPickFollow() const override { return letsFollow; }
};
class TestTabScene : public TabListSceneBase {
  COMPONENT(TestTabScene, TabListSceneBase)
  RECORD_END
public:
  Task<> LoadAsync() override {
    Row items;
    for (auto text : {"ふく", "くつ"}) {
      items.push_back(std::make_shared<TabListMenuData>());
      items.back()->description = text;
    }
    co_await initialize(items, 1);
  }
  TabListMenu& Menu() { return *menu; }
};

struct Menus : AtLayout {};

// Nodes are 60 high and the view 300, so node n fills 60 * n to 60 * n + 60 and five fit at a
// time. Ten of them make 600, which lets the content scroll from 0 to 300.
TEST_F(Menus, ThePickStaysWhereItIsSeen) {
  auto root = Make(R"(
    <object name="Column" size="100,300"><RectMask/><ScrollView content="Content" enabled="false"/>
      <object name="Content" anchor="top" size="100,0"><VerticalLayout/><FitSize/>
        <object name="Node" active="false" size="100,60"><Image/><object name="Frame" anchor="stretch"><Image raycastTarget="false"/></object><Button/>
          <TabListMenuNode menuFrame="Frame" menuButton="Node"/></object>
      </object>
      <TabListMenu nodeBaseList="Content/Node" viewRectTransform="Content"/></object>
    <TestTabOwner menu="Column"/>)");
  auto owner = root->Get<TestTabOwner>();
  auto& menu = owner->Menu();
  auto content = root->FindChild("Column/Content");
  auto scrolled = [&] { return content->AnchoredPosition().y; };
  std::vector<TabListMenuDataRef> items;
  for (int i = 0; i < 10; ++i) items.push_back(std::make_shared<TabListMenuData>());
  Forget(menu.Initialize({items}, owner, 3));
  App::Play(0.2);
  EXPECT_EQ(owner->log, "3 ");
  EXPECT_EQ(scrolled(), 180);                                   // at the top
  EXPECT_TRUE(menu.Get<ScrollView>()->IsEnabled());

  // `tap` is a node's index, or -1 to scroll to `scrollTo` instead. `picked` is what the owner
  // should log, `end` where the content should rest.
  struct Step {
    int tap;
    float scrollTo;
    const char* picked;
    float end;
  };
  // At 180 the view shows 180 to 480, and node 5 at 300 to 360 lies inside. At 0 it shows 0 to
  // 300: 5 is out, and 4, at 240 to 300, is the nearest one seen whole. At 30 the view ends at
  // 330, so tapping 5 moves it to 360 - 300 = 60.
  for (auto [tap, scrollTo, picked, end] : {Step{5, -1, "5 ", 180},                                     // seen as a whole: nothing moves
         Step{-1, 300, "", 300}, Step{-1, 120, "", 120},                                     // 2 to 6 are seen
         Step{-1, 0, "4 ", 0},                                       // 0 to 4: the pick comes along
         Step{-1, 30, "", 30},                                       // 4 is seen as a whole
         Step{5, -1, "5 ", 60},                                      // half hidden: just so far that it is seen
         Step{1, -1, "1 ", 60}}) {
    owner->log.clear();
    heard.clear();
    if (tap >= 0) Click(menu.Nodes[size_t(tap)]->Host());
    else content->SetAnchoredPosition(Vec2{0, scrollTo});
    App::Play(0.6);
    auto at = "tap " + std::to_string(tap) + ", scroll " + std::to_string(scrollTo);
    EXPECT_EQ(owner->log, picked) << at;
    EXPECT_NEAR(scrolled(), end, 0.01) << at;
    // A tap sounds se_001, a pick that follows the scrolling se_006, and scrolling that leaves the
    // pick alone is silent.
    EXPECT_EQ(heard, tap >= 0 ? "se_001 " : *picked ? "se_006 " : "") << at;
  }
  EXPECT_EQ(menu.SelectedNode()->Index, 1);
  owner->log.clear();
  owner->letsFollow = false;                     // then it stays, out of sight
  content->SetAnchoredPosition(Vec2{0, 180});
  App::Play(0.1);
  EXPECT_EQ(owner->log, "");
  EXPECT_EQ(menu.SelectedNode()->Index, 1);
  owner->letsFollow = true;
  // Picking the same node again brings it back into view: it starts at 60, above the 180 shown, so
  // the content returns to 60.
  menu.OnPickup(*menu.SelectedNode());
  App::Play(0.6);
  EXPECT_EQ(scrolled(), 60);
  menu.AddData(std::make_shared<TabListMenuData>());
  EXPECT_EQ(menu.Nodes.back()->Index, 10);

  // A first index outside the ten nodes falls back to 0. The log is read without App::Play, so the
  // pick has to happen within the call itself.
  for (int first : {-1, 99}) {
    owner->log.clear();
    Forget(menu.Initialize({items}, owner, first));
    EXPECT_EQ(owner->log, "0 ");
  }
  owner->log.clear();
  Forget(menu.Initialize({}, owner, 2));
  App::Play(0.1);
  EXPECT_EQ(owner->log, "");
}

TEST_F(Menus, ScenesDescribeThePickedTab) {
  // The two templates used below have to be known before Make runs.
  Layouts::AddFolder("src/ui");
  auto scene = Make(
    R"(<use template="Menu/TabColumn" name="Column"/><use template="Bars/MessageBar" name="Bar"/><TestTabScene menu="Window" messageBar="Bar"/>)")
                 ->Get<TestTabScene>();
  auto bar = scene->GetBelow<MessageBar>();
  App::Play(0.5);
  EXPECT_EQ(bar->CurrentText(), "くつ");
  Click(scene->Menu().Nodes[0]->Host());
  EXPECT_EQ(bar->CurrentText(), "ふく");
  Layouts::Forget();
}

TEST_F(Menus, TogglesTellWhatIsNew) {
  auto root = Make(R"(
    <object name="A" size="50,50" position="-100,0"><Image/><Button/><ToggleMenuNode button="A"/></object>
    <object name="B" size="50,50"><Image/><Button/><ToggleMenuNode button="B"/></object>
    <object name="First"/><object name="Second"/>
    <ToggleMenu nodes="A,B" containers="First,Second"/>)");
  auto menu = root->Get<ToggleMenu>();
  std::string log;
  menu->OnChanged().Subscribe(*menu, [&](int value) { log += std::to_string(value); });
  Click(*root->FindChild("B"));
  Click(*root->FindChild("B"));
  // The 0 is told without a tap, the 1 by the first tap. The second finds B already chosen and
  // adds neither a value nor a sound.
  EXPECT_EQ(log, "01");
  EXPECT_EQ(heard, "se_001 ");
  EXPECT_TRUE(!root->FindChild("First")->IsActive() && root->FindChild("Second")->IsActive());
  menu->Render(0);
  EXPECT_EQ(log, "010");
  EXPECT_TRUE(root->FindChild("B")->Get<Button>()->IsInteractable());
}

TEST_F(Menus, TheSelectedTabLiesAbove) {
  auto root = Make(R"(<object name="Tabs">
    <object name="A" size="50,50" position="-100,0"><Image/><Button/><SingleSelectableTabGraphicColorChangeableComponent targetGraphic="A" selectedColor="#f00" unselectedColor="#00f"/>
      <SingleSelectableTab tabButton="A" components="A"/></object>
    <object name="B" size="50,50"><Image/><Button/><SingleSelectableTab tabButton="B"/></object>
    <object name="C" size="50,50" position="100,0"><Image/><Button/><SingleSelectableTab tabButton="C"/></object>
    <TrapezoidTabList tabList="A,B,C"/></object>)");
  auto tabs = root->FindChild("Tabs");
  auto list = tabs->Get<ovo::Component::TrapezoidTabList>();
  auto order = [&] {
    std::string names;
    for (auto child : tabs->Children()) names += child->name;
    return names;
  };
  list->OnClickedTab().Subscribe(*list, [&](int index) { list->Select(index); });
  Click(*tabs->FindChild("B"));
  EXPECT_EQ(order(), "ACB");
  EXPECT_EQ(tabs->FindChild("A")->Get<Image>()->GetColor(), Color::Hex(0x0000ff));
  list->Select(-1);
  list->Select(3);
  EXPECT_EQ(order(), "ACB");
  Click(*tabs->FindChild("A"));
  // Moving just A to the end of ACB would give CBA. BCA shows that the others return to the order
  // of the list under the selected one.
  EXPECT_EQ(order(), "BCA");
  EXPECT_EQ(tabs->FindChild("A")->Get<Image>()->GetColor(), Color::Hex(0xff0000));
}

TEST_F(Menus, MenusSlideUpAndLeaveNothingBehind) {
  auto make = [&] {
    auto root = Make(R"(<object name="Outside" anchor="stretch"><Image/><Button/></object>
      <object name="Menu" size="400,300" position="0,-852"><Image/><object name="Close" size="50,50"><Image/><Button/></object><MenuBase outside="/Outside" close="Close"/></object>)");
    return root->GetBelow<MenuBase>(InactiveToo);
  };
  auto& back = AndroidBackButton::Instance().ButtonList;
  // The first four ways close a menu that has arrived. The last two break into the slide upwards,
  // by destroying the menu at once or hiding it after 0.1 s; both must free the input, which is
  // blocked while it slides.
  for (auto way : {"close", "outside", "back key", "immediately", "destroyed", "quick"}) {
    auto menu = make();
    auto outside = menu->Host().Parent()->FindChild("Outside");
    std::string log;
    menu->OnShow.Add([&] { log += "show "; });
    menu->OnShowComplete.Add([&] { log += "shown "; });
    menu->OnHide.Add([&] { log += "hide "; });
    menu->OnHideComplete.Add([&] { log += "hidden "; });
    menu->Show();
    EXPECT_TRUE(InputBlocker::Instance().IsBlocking()) << way;
    if (way == std::string("destroyed")) {
      menu->Host().Destroy();
      App::Play(0.5);
      EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
      continue;
    }
    if (way == std::string("quick")) {
      App::Play(0.1);
      menu->Hide();
      App::Play(0.5);
      EXPECT_FALSE(outside->IsActive());
      EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
      continue;
    }
    App::Play(0.5);
    EXPECT_EQ(log, "show shown ") << way;
    EXPECT_FALSE(InputBlocker::Instance().IsBlocking()) << way;
    EXPECT_NEAR(menu->Host().LocalPosition().y, 0, 0.01) << way;
    // While shown, the menu has one entry in the back key's list. It has to be gone after hiding,
    // or the key would still press a closed menu's button.
    EXPECT_EQ(back.size(), 1u) << way;
    if (way == std::string("close")) Click(*menu->Host().FindChild("Close"));
    else if (way == std::string("outside")) {
      Pointer::Down(0, {20, 20});
      Pointer::Up(0, {20, 20});
    } else if (way == std::string("immediately")) menu->HideImmediately();
    else {
      // With the background tap off, the tap at 20, 20 must not start hiding; free input shows
      // that nothing slides. The back key's entry still works.
      menu->DisableBackgroundTap();
      Pointer::Down(0, {20, 20});
      Pointer::Up(0, {20, 20});
      EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
      back.back()->Press();
    }
    App::Play(0.5);
    // HideImmediately tells OnHide but not OnHideComplete.
    EXPECT_EQ(log, way == std::string("immediately") ? "show shown hide " : "show shown hide hidden ") << way;
    EXPECT_FALSE(outside->IsActive()) << way;
    EXPECT_NEAR(menu->Host().LocalPosition().y, -852, 0.01) << way;
    EXPECT_TRUE(back.empty()) << way;
    menu->Host().Root().DestroyNow();
  }
}

TEST_F(Menus, PagesChangeWithTheirContent) {
  auto root = Make(R"(<object name="Swipe" size="600,300"><Image/>
    <object name="Panel" size="400,200"><Image raycastTarget="false"/></object>
    <object name="Left" size="50,50" position="-250,0"><Image/><Button/></object><object name="Right" size="50,50" position="250,0"><Image/><Button/></object>
    <TestPages panel="Panel" leftArrow="Left" rightArrow="Right"/></object>)");
  auto pages = root->GetBelow<TestPages>();
  auto panel = root->FindBelow("Panel")->Get<Image>();
  // Input is blocked from this call until the page is there; one second is more than the 0.3 s of
  // loading and the animation together.
  pages->SetData(0);
  EXPECT_TRUE(InputBlocker::Instance().IsBlocking());
  App::Play(1);
  EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
  Click(*root->FindBelow("Right"));
  App::Play(0.15);
  EXPECT_LT(panel->Host().LocalPosition().x, -100);
  App::Play(1);
  EXPECT_EQ(pages->Current(), 1);
  EXPECT_EQ(panel->Host().LocalPosition().x, 0);
  // A swipe of 200 pixels to the left goes to the next page, as the right arrow does. The index
  // changes by the release, before the content is loaded.
  Pointer::Down(0, {700, 320});
  Pointer::Move(0, {500, 320});
  Pointer::Up(0, {500, 320});
  EXPECT_EQ(pages->Current(), 2);
  App::Play(1);
  // When loading throws, the change must still end: input is free and the panel fully visible, not
  // left faded out.
  pages->fails = true;
  pages->SetData(1);
  App::Play(1);
  EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
  EXPECT_EQ(panel->Opacity(), 1);
}

TEST_F(Menus, PanelsComeFromTheirSide) {
  auto root = Make(R"(<object name="P" size="100,100" position="30,0"><Image/><TestPanel/></object>
    <object name="Menu" size="100,100"><Image/><object name="Button" size="20,20"><Image/><Button/></object>
      <object name="Content" size="100,0"><VerticalLayout/><TweenerSize durationSec="0.2"/><object name="Row" size="100,80"/></object>
      <AccordionMenu button="Button" content="Content" sizeTween="Content"/></object>)");
  auto panel = root->GetBelow<TestPanel>();
  auto x = [&] { return panel->Host().LocalPosition().x; };
  std::string log;
  panel->Initialize();
  // Comes from 100 to the right of its place in the layout, x = 30, and so starts at 130.
  panel->showPanel(100, 0.3f, [&] { log += "shown "; });
  EXPECT_EQ(x(), 130);
  App::Play(0.4);
  EXPECT_EQ(x(), 30);
  panel->hidePanel(50, 0.3f, [&] { log += "lost "; });
  App::Play(0.1);
  // Showing cancels the hiding in progress: the panel starts from 130 again, and the callback that
  // would log "lost" is not run.
  panel->showPanel(100, 0.3f);                                  // takes over
  EXPECT_EQ(x(), 130);
  App::Play(0.4);
  panel->hidePanel(50, 0.3f, [&] { log += "hidden "; });
  App::Play(0.4);
  EXPECT_FALSE(panel->Host().IsActive());
  // A hidden panel has nothing to slide, so the callback comes within the call.
  panel->hidePanel(50, 0.3f, [&] { log += "at once"; });
  EXPECT_EQ(log, "shown hidden at once");

  auto content = root->FindBelow("Content");
  App::Play(0.3);
  EXPECT_NEAR(content->Size().y, 0, 0.01);
  Click(*root->FindBelow("Button"));
  App::Play(0.3);
  EXPECT_NEAR(content->Size().y, 80, 0.01);
}

TEST_F(Menus, TouchesAreSeen) {
  auto root = Make(
    R"(<object name="Touch"><object name="Effect" size="50,50"><Image/><TweenerAlpha durationSec="0.3"/><TweenerScale durationSec="0.3"/><TouchEffectAnimation alpha="Effect" scale="Effect"/></object>
    <object name="Trail"><TrailRenderer color="#000" endColor="#000"/></object><TouchSwipeEffect touchEffectBase="Effect" swipeEffect="Trail" trailRenderer="Trail"/></object>)");
  auto effect = root->GetBelow<TouchSwipeEffect>(InactiveToo);
  effect->Show();
  auto send = [](std::vector<Touch> touches) {
    FrameInput input;
    input.touches = touches;
    Input::Feed(input, {1136, 640});
    App::Frame(0.005);
  };
  auto seen = [&] { return effect->GetAllBelow<TouchEffectAnimation>().size(); };
  // Twelve rounds of three 5 ms frames take 0.18 s, less than the 0.3 s of an effect's animation,
  // so none ends in between; the ten counted afterwards are the limit on effects at once.
  for (int i = 0; i < 12; ++i) {
    send({{.finger = 0, .phase = TouchPhase::Began, .position = {600, 320}},
      {.finger = 1, .phase = TouchPhase::Began, .position = {100, 100}}});
    // The second finger is dropped on the way in. The trail begins with the first one's move, not
    // with its touch.
    EXPECT_EQ(Input::Touches().size(), 1u);
    EXPECT_FALSE(root->GetBelow<TrailRenderer>()->emitting);
    send({{.finger = 0, .phase = TouchPhase::Moved, .position = {620, 320}},
      {.finger = 1, .phase = TouchPhase::Ended, .position = {100, 100}}});
    EXPECT_TRUE(root->GetBelow<TrailRenderer>()->emitting);
    send({{.finger = 0, .phase = TouchPhase::Ended, .position = {620, 320}}});
  }
  EXPECT_EQ(seen(), 10u);
  EXPECT_NEAR(root->FindBelow("Trail")->WorldPosition().x, 52, 0.001);
  // Between two taps there is no line.
  send({{.finger = 0, .phase = TouchPhase::Began, .position = {100, 100}}});
  send({{.finger = 0, .phase = TouchPhase::Moved, .position = {100, 100}}});
  // The finger went from 620, 320 to 100, 100 while lifted. A line between them would cross column
  // 350 in black, so red must be 255 in every row.
  auto between = Drawing::Capture(1136, 640);
  for (int y = 0; y < 640; ++y) EXPECT_EQ(between.At(350, y)[0], 255) << y;
  send({{.finger = 0, .phase = TouchPhase::Ended, .position = {100, 100}}});
  App::Play(0.5);
  EXPECT_EQ(seen(), 0u);
  effect->Hide();
  Input::Feed({}, {1136, 640});
}
