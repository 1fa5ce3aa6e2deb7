/*
 * Checks the older list managers, lists arranged by a layout group, scroll view helpers and an
 * object pool: where rows stand, what is picked and what is heard. For OldListManager, Open writes
 * the list templates to a temporary folder, makes the manager and ties its callbacks to one log.
 * MakeList then fills the list, and frames are played before positions and picks are compared. The
 * log gathers until it is cleared, so a test clears it just before the part it looks at.
 */
#include "ListFixture.h"
#include "engine/core/Random.h"
#include "ui/lists/FlexibleSizeScrollList.h"
#include "ui/lists/LayoutGroupListManager.h"
#include "ui/lists/ListManagerBase.h"
#include "ui/widgets/ObjectPool.h"
#include <filesystem>
#include <fstream>
#include <unistd.h>

struct OldItem : IListData, IListDataVariableSize {
  explicit OldItem(int number = 0) : number(number) {}
  int number;
  // Three sizes in turn, 60, 100 and 140: number 4 has remainder 1 and is 60 + 40 = 100 long.
  // Neighbours differ, so a row placed by a fixed size would leave a gap or overlap.
  float GetNodeSize() const override { return 60 + static_cast<float>(number % 3) * 40; }
};
class OldScrollList : public ScrollListBase<OldItem> {
  COMPONENT(OldScrollList, ScrollListBase<OldItem>)
  RECORD_END
};
class OldListManager : public ListManagerBase<OldItem, OldScrollList> {
  COMPONENT(OldListManager, ListManagerBase<OldItem, OldScrollList>)
  RECORD_END
public:
  std::string log;
  void OnDecide(const std::shared_ptr<OldItem>& item) override { log += "decide" + std::to_string(item->number) + " "; }
};
class OldTabListManager : public TabListManagerBase<OldItem, OldScrollList> {
  COMPONENT(OldTabListManager, TabListManagerBase<OldItem, OldScrollList>)
  RECORD_END
};
using AnyOldManager = ListManagerBase<OldItem, OldScrollList>;
class OldNode : public ListNodeBase<OldItem, AnyOldManager, OldScrollList> {
  COMPONENT(OldNode, ListNodeBase<OldItem, AnyOldManager, OldScrollList>)
  FIELD(selectable, bool) = false;
  RECORD_END
public:
  void OnCreate() override {
    ListNodeBase::OnCreate();
    IsSelectable = selectable;
  }
};
class SimpleNode : public LayoutGroupListNode<OldItem> {
  COMPONENT(SimpleNode, LayoutGroupListNode<OldItem>)
  RECORD_END
public:
  int shown = -1;
  void SetData(const OldItem& data, int) override { shown = data.number; }
};
class SimpleVerticalManager : public VerticalListManager<SimpleNode, OldItem> {
  COMPONENT(SimpleVerticalManager, VerticalListManager<SimpleNode, OldItem>)
  RECORD_END
public:
  using VerticalListManager::nodes;
};
class SimpleGridManager : public GridListManager<SimpleNode, OldItem> {
  COMPONENT(SimpleGridManager, GridListManager<SimpleNode, OldItem>)
  RECORD_END
public:
  using GridListManager::nodes;
};
class FlexibleNode : public ovo::Component::FlexibleSizeScrollListNodeBase {
  COMPONENT(FlexibleNode, FlexibleSizeScrollListNodeBase)
  RECORD_END
  void render(IFlexibleSizeListData& data) override { Host().SetSizeDelta({100, data.NodeSize()}); }
};

namespace {
class OlderLists : public ListTest {
protected:
  void SetUp() override {
    ListTest::SetUp();
    Layouts::AddFolder(Folder());
  }
  // Layout folders are known until the process ends.
  static const std::string& Folder() {
    // Made at the first call and removed when the process ends. The process number in the path
    // keeps test processes that run side by side out of each other's files.
    static const struct Temporary {
      std::string path = testing::TempDir() + "lists" + std::to_string(getpid());
      Temporary() { std::filesystem::create_directories(path); }
      ~Temporary() { std::filesystem::remove_all(path); }
    } folder;
    return folder.path;
  }
  // The list's own template comes from a file like any other.
  void Open(const std::string& settings = "", const std::string& node = "", bool horizontal = false) {
    auto size = horizontal ? "450,100" : "400,450";
    root = Make(std::string("<object name=\"Manager\" size=\"400,450\"><OldListManager/></object>"));
    manager = root->GetBelow<OldListManager>();
    for (auto name : {"Old", "OldTab"})
      std::ofstream(Folder() + "/" + name + ".xml") << std::string("<template name=\"List/") + name + "\" size=\"" + size +
          "\"><Image/><RectMask/><ListScrollRect content=\"Rows\" horizontal=\"" + (horizontal ? "true" : "false") + "\" vertical=\"" +
          (horizontal ? "false" : "true") + "\"/><object name=\"Rows\" anchor=\"" + (horizontal ? "stretch-left" : "stretch-top") +
          "\"><OldScrollList nodeBase=\"Row\" " + settings + "/><object name=\"Row\" size=\"" +
          (horizontal ? "100,100\" anchor=\"left" : "400,100\" anchor=\"top") + "\"><Image/><OldNode uiBaseImage=\"Row\" " + node +
          "/></object></object></template>";
    // Comes after the writing: a later Open puts other settings under the same two names, and a
    // template kept from before would hide them.
    Layouts::Forget();
    manager->OnPickupChange = [this] { manager->log += "pickup "; };
    manager->OnSelectChange = [this](bool some) { manager->log += some ? "some " : "none "; };
    manager->OnAllSelectChange = [this](bool all) { manager->log += all ? "all " : "notall "; };
  }
  static std::vector<std::shared_ptr<OldItem>> Olds(int count) {
    std::vector<std::shared_ptr<OldItem>> items;
    for (int i = 0; i < count; ++i) items.push_back(std::make_shared<OldItem>(i));
    return items;
  }
  // This and the helpers below go through manager, which is null until Open has run; tests that
  // just make a root of their own cannot call them.
  OldScrollList& List() { return manager->ScrollList(); }
  float Scrolled() { return List().Host().AnchoredPosition().y; }
  // Walks over the items instead of asking the manager, so that two items flagged at once are
  // noticed. Without a pick the answer is -1.
  int Picked() {
    int picked = -1;
    for (auto& item : manager->GetAllData())
      if (item->IsPickuped) {
        EXPECT_EQ(picked, -1);
        picked = item->number;
      }
    return picked;
  }
  Object* root = nullptr;
  OldListManager* manager = nullptr;
};
}

TEST_F(OlderLists, ThePickStaysInSight) {
  Open("hasAnimation=\"false\"");
  // Row 18 begins at 1800, but twenty rows of 100 in a window of 450 can scroll no further than
  // 2000 - 450 = 1550.
  manager->MakeList(Olds(20), {}, 0, 0, -1, -1, 18);
  App::Play(0.6);
  EXPECT_EQ(Scrolled(), 1550);
  EXPECT_EQ(Picked(), 18);
  EXPECT_EQ(manager->CurrentPickupId(), 18);

  struct Step {
    // With -1 the list is moved to scrollTo instead; a step that taps leaves scrollTo unused.
    int tap;
    float scrollTo;
    int picked;
    float end;
    const char* heard;
  };
  // The window is 450 long. At 980 it ends at 1430, so row 13 (1300 to 1400) is the last whole
  // one; at 1020 it is still whole and nothing is heard. Row 14 ends at 1500, hence 1500 - 450 =
  // 1050, and row 12 already fits there. At 1300 row 12 is gone and 13 is the first whole one. The
  // last tap meets an item already picked, which decides.
  for (auto& [tap, scrollTo, picked, end, sounds] : {Step{-1, 980, 13, 980, "se_006 "},  // the last one that is seen as a whole
         Step{-1, 1020, 13, 1020, ""}, Step{14, -1, 14, 1050, ""},  // just so far that it is seen
         Step{12, -1, 12, 1050, ""}, Step{-1, 1300, 13, 1300, "se_006 "}, Step{13, -1, 13, 1300, "se_001 "}}) {  // once more: decided
    heard.clear();
    manager->log.clear();
    if (tap >= 0) Click(List().FindNode(tap)->Host());
    else List().Host().SetAnchoredPosition(Vec2{0, scrollTo});
    App::Play(0.6);
    auto step = "tap " + std::to_string(tap) + ", scroll " + std::to_string(scrollTo);
    EXPECT_EQ(Picked(), picked) << step;
    EXPECT_NEAR(Scrolled(), end, 0.01) << step;
    EXPECT_EQ(heard, sounds) << step;
  }
  EXPECT_EQ(manager->log, "pickup decide13 ");

  // Other items in the same rows: more can be reached, fewer end where they end.
  List().SetNewData(Olds(40));
  App::Play(0.6);
  EXPECT_EQ(List().Host().Size().y, 4000);
  // Three rows are 300 long, less than the window of 450, so the list comes back to 0 and
  // scrolling is turned off.
  List().SetNewData(Olds(3));
  App::Play(1);
  EXPECT_EQ(Scrolled(), 0);
  EXPECT_FALSE(List().ScrollRect().IsEnabled());
  EXPECT_EQ(std::ranges::count_if(List().NodeInstances(), [](auto& node) { return node->Host().IsActive(); }), 3);
  manager->Reload(Olds(0));
  App::Play(1);
  EXPECT_EQ(std::ranges::count_if(List().NodeInstances(), [](auto& node) { return node->Host().IsActive(); }), 0);
}

TEST_F(OlderLists, RowsPassRound) {
  for (bool variable : {false, true}) {
    Open(variable ? "hasAnimation=\"false\" isNodeSizeVariable=\"true\"" : "hasAnimation=\"false\"");
    int count = variable ? 50 : 5000;
    manager->MakeList(Olds(count));
    Random random(5);
    float length = List().Host().Size().y;
    for (int step = 0; step < 80; ++step) {
      // Every fourth step, from step 0 on, may jump as far as the whole length; the others go at
      // most 250, so that rows pass singly at the edges. The clamp keeps the window inside the
      // content.
      float to = std::clamp(Scrolled() + random.Range(-1.f, 1.f) * (step % 4 ? 250.f : length), 0.f, length - 450);
      List().Host().SetAnchoredPosition(Vec2{0, to});
      App::Frame(1 / 30.0);
      float covered = 0, start;
      for (auto& node : List().NodeInstances()) {
        if (!node->Host().IsActive()) continue;
        start = -node->Host().AnchoredPosition().y;
        float size = variable ? manager->GetData(node->DataId)->GetNodeSize() : 100;
        // The part of the row inside the window, or 0 when it is outside. With the window at 430,
        // a row from 400 to 500 gives 500 - 430 = 70. A missing row makes the sum less than 450, a
        // doubled one more.
        covered += std::max(0.f, std::min(start + size, to + 450) - std::max(start, to));
        EXPECT_EQ(static_cast<OldNode&>(*node).Data->number, node->DataId);
      }
      EXPECT_NEAR(covered, 450, 0.5) << step;
    }
    // With equal sizes 9 rows serve 5000 items; with variable sizes there is one row for each of
    // the 50 items.
    EXPECT_EQ(List().NodeInstances().size(), variable ? 50u : 9u);
    root->DestroyNow();
  }
  // A row opens at its beginning, even when the pick is far from there.
  Open("hasAnimation=\"false\"", "", true);
  manager->MakeList(Olds(30), {}, 0, 0, -1, -1, 20);
  EXPECT_EQ(List().Host().AnchoredPosition().x, 0);
  EXPECT_EQ(Picked(), 20);
}

TEST_F(OlderLists, RowsSlideIn) {
  Open();
  auto x = [&](int index) { return List().FindNode(index)->Host().AnchoredPosition().x; };
  bool finished = false;
  manager->MakeList(Olds(20));
  List().OnAnimationFinished.Add([&] { finished = true; });
  // A row begins 0.2 after the one before it and takes 0.4. At 0.5 row 0 has arrived, while row 3
  // begins at 0.6 and is still at its starting place.
  App::Play(0.5);
  EXPECT_EQ(x(0), 0);
  EXPECT_GT(x(3), 300);
  EXPECT_FALSE(List().ScrollRect().IsEnabled());
  App::Play(0.5);
  EXPECT_FALSE(finished);
  App::Play(0.4);  // five are seen: 4 × 0.2 + 0.4
  EXPECT_TRUE(finished);
  EXPECT_TRUE(List().ScrollRect().IsEnabled());
  manager->Reload();  // again, and once more while they move
  App::Play(0.3);
  manager->Reload({}, {}, false);
  for (int i = 0; i < 5; ++i) EXPECT_EQ(x(i), 0);
  manager->HideList();  // built while hidden: ready when it is shown
  manager->Reload(Olds(12), {}, true, 2);
  manager->ShowList();
  for (int i = 2; i < 6; ++i) EXPECT_EQ(x(i), 0);
  EXPECT_TRUE(List().ScrollRect().IsEnabled());
}

TEST_F(OlderLists, Selection) {
  Open("hasAnimation=\"false\"", "selectable=\"true\" pickuped=\".color:#ff0000\" selected=\".color:#00ff00\"");
  manager->MakeList(Olds(20));
  manager->log.clear();
  // The number limits how many are selected in all: 3, then 10, and a lower 5 takes none away.
  // With room for 100 the other ten follow, so all 20 are selected.
  manager->CheckAll(3);
  manager->CheckAll(10);
  EXPECT_EQ(manager->GetSelectedData().size(), 10u);
  manager->CheckAll(5);
  EXPECT_TRUE(manager->IsEqualSelectedCount(10));
  manager->CheckAll(100, [](auto& item) { return !item.IsSelected; });
  manager->RemoveCheckAll();
  // Callbacks answer changes, not calls: the second and third CheckAll add nothing, as some items
  // were selected before and not all were after.
  EXPECT_EQ(manager->log, "some all none notall ");
  heard.clear();
  Click(List().FindNode(2)->Host());
  EXPECT_TRUE(manager->GetData(2)->IsSelected && manager->GetData(2)->IsPickuped);
  EXPECT_EQ(heard, "se_001 ");
  auto color = [&](int index) { return List().FindNode(index)->Get<Graphic>()->GetColor(); };
  // Item 2 is both picked and selected, and the colour of the pick wins. Once the pick goes to 3,
  // the green of the selection shows on 2.
  EXPECT_EQ(color(2), Color(1, 0, 0, 1));
  Click(List().FindNode(3)->Host());
  EXPECT_EQ(color(2), Color(0, 1, 0, 1));
  EXPECT_EQ(color(4), Color(1, 1, 1, 1));
  Drag(List().FindNode(1)->Host(), {0, 120});  // a drag is no tap
  EXPECT_EQ(Picked(), 3);
  EXPECT_FALSE(manager->GetData(1)->IsSelected);
}

TEST_F(OlderLists, TabsHaveTheirItems) {
  Open("hasAnimation=\"false\"");
  auto tabs = Make(
    R"(<object name="Box"><object name="Warning"><object name="None"><Text/></object></object><OldTabListManager warningText="None" warningMessageIdList="NoFriendWarning,FilterOnOffConfirm"/></object>)")
                ->GetBelow<OldTabListManager>();
  auto warning = [&] {
    auto none = tabs->Host().FindBelow("None");
    return none->IsActive() ? none->Get<Text>()->GetText() : "hidden";
  };
  tabs->SetUp({Olds(12), Olds(0)});
  tabs->MakeList();
  EXPECT_EQ(tabs->CurrentPickupId(), 0);
  EXPECT_EQ(tabs->GetAllData().size(), 12u);
  EXPECT_EQ(warning(), "hidden");
  // The pick of the tab that was left does not decide anything when one comes back.
  tabs->Switch(1);
  EXPECT_EQ(warning(), MessageManager::GetMessage(MessageID::FilterOnOffConfirm));
  EXPECT_FALSE(tabs->IsPickuped());
  tabs->UpdateData(1, Olds(2));
  tabs->Switch(1);
  EXPECT_EQ(tabs->DataCount(), 2);
  EXPECT_EQ(tabs->TabCount(), 2);
}

TEST_F(OlderLists, ArrangedByTheirGroup) {
  auto root = Make(R"(<object name="List" size="300,600"><Image/><ScrollView content="Content"/>
      <object name="Content" anchor="stretch-top"><VerticalLayout/><object name="Node" size="300,120"><Image/><SimpleNode/></object></object>
      <object name="Empty"/><SimpleVerticalManager scrollRect="List" nodeBase="Node" vertical="Content" emptyMessage="Empty"/></object>
    <object name="Grid" size="800,400"><Image/><ScrollView content="Cells"/>
      <object name="Cells" anchor="stretch-top"><GridLayout cellSize="180,200" spacing="20,20" padding="10" constraint="FixedColumns" constraintCount="4"/><object name="Cell" size="180,200"><SimpleNode/></object></object>
      <SimpleGridManager scrollRect="Grid" nodeBase="Cell" grid="Cells"/></object>)");
  auto list = root->GetBelow<SimpleVerticalManager>();
  auto content = root->FindBelow("Content");
  list->MakeList(Olds(100));
  EXPECT_EQ(list->nodes.size(), 5u);
  // Nodes of 120 in a window of 600 are made as they are needed. At 720 the lower edge is 1320 =
  // 11 × 120, so 11 suffice; one unit further touches a twelfth. Back at 0 there are still 12,
  // since made nodes are kept.
  for (auto [to, count] : {std::pair{700.f, 11u}, {720.f, 11u}, {721.f, 12u}, {0.f, 12u}}) {
    content->SetAnchoredPosition(Vec2{0, to});
    App::Frame(0.01);
    EXPECT_EQ(list->nodes.size(), count) << to;
  }
  list->MakeList(Olds(3));
  EXPECT_EQ(std::ranges::count_if(list->nodes, [](auto& node) { return node->Host().IsActive(); }), 3);
  list->MakeList({});
  EXPECT_TRUE(root->FindBelow("Empty")->IsActive());
  auto grid = root->GetBelow<SimpleGridManager>();
  grid->MakeList(Olds(10));
  // Ten cells in four columns make 3 rows: 3 × 200 + 2 × 20 + 2 × 10 = 660. The third row begins
  // at 10 + 2 × 220 = 450, below the window of 400, so two rows of four nodes are enough.
  EXPECT_EQ(root->FindBelow("Cells")->Size().y, 660);
  EXPECT_EQ(grid->nodes.size(), 8u);
  EXPECT_EQ(grid->nodes.back()->shown, 7);
}

TEST_F(OlderLists, AsLargeAsItsContents) {
  // The items take 350, the two gaps 20, the layout's padding 16 and the frame's 10, together 396.
  // Under the limit of 500 the frame gets that height and does not scroll; the limit of 300 cuts
  // it and turns scrolling on.
  for (auto [limit, height, scrolls] : {std::tuple{500.f, 396.f, false}, {300.f, 300.f, true}}) {
    auto root = Make(R"(<object name="Frame" size="300,100"><Image/><LayoutElement/><ScrollView content="Content"/>
      <object name="Content" anchor="stretch-top"><VerticalLayout padding="0,8,0,8" spacing="10"/><object name="Node" size="100,10"><FlexibleNode/></object></object>
      <FlexibleSizeScrollList layoutElement="Frame" scrollRect="Frame" layoutGroup="Content" nodeBase="Node" maskFramePadding="5,5" maxScrollRectSize=")" +
      std::to_string(limit) + "\"/></object>");
    auto list = root->GetBelow<ovo::Component::FlexibleSizeScrollList>();
    list->MakeList(std::vector{std::make_shared<TestItem>(100.f), std::make_shared<TestItem>(150.f), std::make_shared<TestItem>(100.f)});
    EXPECT_EQ(root->GetBelow<LayoutElement>()->minimum.y, height);
    EXPECT_EQ(root->GetBelow<ScrollView>()->IsEnabled(), scrolls);
    EXPECT_EQ(list->NodeList().size(), 3u);
    root->DestroyNow();
  }
}

TEST_F(OlderLists, ScrollViews) {
  auto root = Make(R"(<use template="List/Vertical" name="List" size="400,400"/>)");
  auto view = root->GetBelow<ScrollbarSizeRoundUpScrollRect>();
  EXPECT_FALSE(ScrollRectExtension::IsContentSizeOverViewPort(*view));
  view->content->SetHeight(8000);
  App::Frame(0.01);
  EXPECT_TRUE(ScrollRectExtension::IsContentSizeOverViewPort(*view));
  EXPECT_FLOAT_EQ(view->verticalBar->HandleSize(), 0.12f);  // a twentieth would be hard to hold
  auto window = root->FindBelow("Window");
  view->DisableDrag();
  Drag(*window, {0, 100});
  EXPECT_EQ(view->content->AnchoredPosition().y, 0);
  EXPECT_FALSE(view->IsDragged);
  view->EnableDrag();
  Drag(*window, {0, 100});
  EXPECT_GT(view->content->AnchoredPosition().y, 50);

  std::vector<std::string> words{"a", "b"};
  std::string read;
  for (auto [word, index] : IndexedListEnumerableExtensions::Indexed(words)) read += word + std::to_string(index);
  EXPECT_EQ(read, "a0b1");
}

TEST_F(OlderLists, PooledCopiesAreUsedAgain) {
  ObjectPool<Button> cards;
  cards.Initialize(*Object::Create("Card")->Add<Button>());
  auto &first = cards.Get(), &second = cards.Get();
  // Waiting order is now second, then first; the repeated return must not put first in another
  // time, or two callers would get the same object.
  cards.Return(second);
  cards.Return(first);
  cards.Return(first);                          // once is enough
  EXPECT_FALSE(first.Host().IsActive());
  EXPECT_EQ(&cards.Get(), &second);             // who waits longest
  // Destroyed while it waits in the pool, so the last Get cannot hand it out and makes a third
  // object. That is why CreatedCount ends at 3.
  first.Host().DestroyNow();
  EXPECT_TRUE(cards.Get().Host().IsActive());   // what was destroyed elsewhere is made anew
  EXPECT_EQ(cards.CreatedCount(), 3);
  cards.ReturnAll();
  EXPECT_TRUE(cards.Used().empty());
  EXPECT_FALSE(second.Host().IsActive());
}
