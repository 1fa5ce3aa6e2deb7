/*
 * Checks lists that can hold far more items than nodes: wherever the list stands, a small set of
 * nodes must cover the window, each with the right item in the right place. The tests build a list
 * from layout text, fill it with MakeList, move it by code or by finger and play some time before
 * they compare. Picking, entering, grids and selection follow the same pattern, in part with just
 * a few items.
 */
#include "ListFixture.h"
#include "engine/core/Random.h"
#include "ui/lists/TappableScrollList.h"

TEST_F(ListTest, TheWindowHasItsNodesAndNothingElse) {
  struct Kind {
    const char *name, *window, *settings, *node;
    bool variable;
  };
  for (auto& [name, window, settings, nodeAt, variable] :
    {Kind{"column", "List/Vertical", "padding=\"8\" spacing=\"10\"", "anchor=\"top\"", false},
      Kind{
        "sizes of their own", "List/Vertical", "padding=\"0,20,0,30\" spacing=\"4\" isNodeSizeVariable=\"true\"", "anchor=\"top\"", true},
      Kind{"row", "List/Horizontal", "padding=\"12\" startAxis=\"Horizontal\"", "anchor=\"left\"", false},
      Kind{"from the right", "List/Horizontal", "startAxis=\"Horizontal\" reverse=\"true\" isNodeSizeVariable=\"true\"", "anchor=\"right\"",
        true}}) {
    auto reversed = std::string(settings).contains("reverse");
    auto root = Make(std::string("<use template=\"") + window + "\" name=\"List\" size=\"400,400\"><ScrollList nodeBase=\"Content/Node\" " +
      settings + "/>" + (reversed ? "<at path=\"Content\" anchor=\"stretch-right\"/>" : "") + "<object name=\"Node\" size=\"80,80\" " +
      nodeAt + "><Image/><Button/><TestNode/></object></use>");
    auto list = root->GetBelow<ovo::ScrollList>();
    // With sizes of their own the items are 30 to 119 long: i = 3 gives 111 % 90 = 21, so 51. The
    // other kinds pass 0 and take the 80 of the node in the layout.
    auto items = Items(10000, [&](int i) { return variable ? 30.f + static_cast<float>(i * 37 % 90) : 0; });
    list->MakeList(items, 0);
    auto view = Vec2(list->ScrollRect().Viewport().Size());
    bool horizontal = std::string(window) == "List/Horizontal";
    float mask = horizontal ? view.x : view.y;
    float length = horizontal ? list->ScrollRect().content->Size().x : list->ScrollRect().content->Size().y;

    auto check = [&](const std::string& when) {
      auto bounds = list->ScrollRect().Viewport().Bounds();
      std::set<int> shown;
      float covered = 0;
      for (auto& node : list->NodeList()) {
        // The assertion leaves this lambda alone; the walk goes on with its next step.
        ASSERT_TRUE(shown.insert(node->DataId).second) << name << when << ": twice " << node->DataId;
        EXPECT_EQ(static_cast<TestNode&>(*node).shown, items[node->DataId].get());
        // In place: as far from the content's beginning as all before it are long.
        float start = horizontal ? 12.f : 8.f;
        if (variable) start = horizontal ? 0 : 20;
        // Item 5 in the column begins at 8 + 5 × (80 + 10) = 458, in the row at 12 + 5 × 80 = 412.
        // With variable sizes the earlier items are summed, with a gap of 4 after each in the
        // column; the row from the right has neither gap nor padding.
        if (variable)
          for (int i = 0; i < node->DataId; ++i) start += items[i]->size + (horizontal ? 0 : 4);
        else start += static_cast<float>(node->DataId) * (horizontal ? 80 : 90);
        auto at = node->Host().AnchoredPosition();
        // Positions downward and leftward are negative, hence the signs. The tolerance grows with
        // the distance, as rounding adds up in a float sum over thousands of items: at 500000 it
        // is 5.01.
        EXPECT_NEAR(horizontal ? at.x : -at.y, reversed ? -start : start, start / 1e5 + 0.01) << name << when;
        float size = variable ? items[node->DataId]->size : 80;
        covered += std::max(0.f, std::min(start + size, list->RectPosition() + mask) - std::max(start, list->RectPosition()));
      }
      // The numbers in shown are distinct, so last - first + 1 equals their count just when none
      // between is missing.
      if (!shown.empty()) EXPECT_EQ(*shown.rbegin() - *shown.begin() + 1, int(shown.size())) << name << when;
      // What is seen is nodes, but for gaps and padding.
      EXPECT_GE(covered, mask * 0.8f) << name << when << " of " << bounds.width;
      EXPECT_LE(shown.size(), 17u) << name << when;
    };
    check(" at the start");
    Random random(7);
    for (int step = 0; step < 60; ++step) {
      // Steps 0, 7, 14 and so on may cross the whole list, other multiples of 3 go up to 500 and
      // the rest up to 60, so nodes are replaced all at once as well as singly.
      float move = random.Range(-1.f, 1.f) * (step % 7 == 0 ? length : step % 3 ? 60.f : 500.f);
      list->SetRectPosition(std::clamp(list->RectPosition() + move, 0.f, length - mask));
      App::Frame(1 / 30.0);
      check(", step " + std::to_string(step));
    }
    // Counts what was made over all the steps: nodes that leave the window have to be used again,
    // or the number would climb with the distance.
    EXPECT_LE(list->CreatedNodeCount(), 17) << name;
    root->DestroyNow();
  }
}

TEST_F(ListTest, ScrollingAndPickup) {
  auto root = Make(
    R"(<use template="List/Vertical" name="List" size="400,500" emptyText="まだありません"><ScrollList nodeBase="Content/Node" spacing="10" isUsePickup="true" topArrowObject="/Up" bottomArrowObject="/Down"/>
    <object name="Node" size="380,100" anchor="top"><Image/><Button/><TestNode/></object></use><object name="Up"/><object name="Down"/>)");
  auto list = root->GetBelow<ovo::ScrollList>();
  auto arrows = [&] {
    return std::string(root->FindChild("Up")->IsActive() ? "up " : "") + (root->FindChild("Down")->IsActive() ? "down" : "");
  };
  std::string picked;
  int tapped = -1;
  list->context().OnPickupChanged.Add([&](int id) { picked += std::to_string(id) + " "; });
  list->AddNodeTapEvent([&](int id) { tapped = id; });

  list->MakeList({});
  App::Frame(0.01);
  EXPECT_TRUE(root->FindBelow("Empty")->IsActive());
  EXPECT_TRUE(list->NodeList().empty());
  EXPECT_FALSE(list->ScrollRect().IsEnabled());
  list->SetNoElementsMessage("");
  list->MakeList({});
  EXPECT_FALSE(root->FindBelow("Empty")->IsActive());          // an empty plate says nothing

  auto items = Items(50);
  list->MakeList(items, 0);
  EXPECT_FALSE(root->FindBelow("Empty")->IsActive());
  EXPECT_EQ(arrows(), "down");
  Click(list->FindNode(3)->Host());
  EXPECT_EQ(tapped, 3);

  using enum ovo::ScrollList::AlignmentType;
  struct Step {
    int index;
    ovo::ScrollList::AlignmentType alignment;
    float end;
    const char* picked;
  };
  // A row and its gap take 110, so row 20 begins at 2200. The window is 490 long: centred it
  // starts at 2200 - (490 - 100) / 2 = 2005, and with the row at the bottom at 2200 - 390 = 1810.
  // Both still hold row 19 whole, so no new pick is told. The indexes 50 and -1 lie outside the 50
  // items and leave the list at 550.
  for (auto [index, alignment, end, picks] : {Step{20, Top, 2200, "19 "}, Step{20, Center, 2005, ""}, Step{20, Bottom, 1810, ""},
         Step{5, Top, 550, "10 "}, Step{50, Top, 550, ""}, Step{-1, Top, 550, ""}}) {
    picked.clear();
    Forget(list->ScrollTo(index, 0, Ease::Linear, alignment));
    App::Play(0.2);
    EXPECT_NEAR(list->RectPosition(), end, 0.01) << index;
    EXPECT_EQ(picked, picks) << index;
    EXPECT_TRUE(items[size_t(list->context().PickupedDataId)]->IsPickuped);
  }
  EXPECT_EQ(std::ranges::count_if(items, [](auto& item) { return item->IsPickuped; }), 1);

  // A flick runs on by itself; a finger stops the movement that code began; new items do not inherit it.
  Drag(list->FindNode(6)->Host(), {0, 300});
  float left = list->RectPosition();
  App::Play(0.3);
  EXPECT_GT(list->RectPosition(), left + 50);
  // Row 10 begins at 10 × 110 = 1100; staying there through 0.3 shows that the speed of the flick
  // is gone.
  list->MakeList(items, 10);
  App::Play(0.3);
  EXPECT_EQ(list->RectPosition(), 1100);
  bool done = false;
  list->ScrollTo(3000, 1, Ease::Linear).OnComplete([&] { done = true; });
  App::Play(0.2);
  Drag(*root->FindBelow("Window"), {0, -40}, 4);
  float held = list->RectPosition();
  App::Play(1.5);
  // A movement stopped by the finger still reports its end, so code that waits for it goes on.
  EXPECT_TRUE(done);
  EXPECT_LT(list->RectPosition(), held + 1);
  list->MakeList(Items(3));
  EXPECT_EQ(arrows(), "");
  EXPECT_EQ(list->RectPosition(), 0);
  EXPECT_FALSE(list->context().IsLastData(TestItem()));
}

TEST_F(ListTest, NodesEnterOneByOne) {
  auto root = Make(R"(<use template="List/Vertical" name="List" size="400,500"><ScrollList nodeBase="Content/Node" doNodeAnimation="true"/>
    <object name="Node" size="380,100" anchor="top"><Image/><Button/><TweenerPosition/><TestNode tween="Node"/></object></use>)");
  auto list = root->GetBelow<ovo::ScrollList>();
  auto x = [&](int index) { return list->FindNode(index)->Host().AnchoredPosition().x; };
  list->MakeList(Items(30));
  App::Frame(0.15);
  App::Frame(0.15);
  // After two frames of 0.15 an earlier row must be ahead of a later one; a smaller x is nearer to
  // its place at 0.
  EXPECT_LT(x(0), x(1));
  EXPECT_LT(x(1), x(4));
  list->SetRectPosition(1000);                    // nodes that are still on their way are needed elsewhere
  App::Play(1);
  for (auto& node : list->NodeList()) EXPECT_EQ(node->Host().AnchoredPosition().x, 0) << node->DataId;
  EXPECT_EQ(root->FindBelow("Handle")->Get<Graphic>()->GetAlpha(), 1);
}

TEST_F(ListTest, Grids) {
  for (bool horizontal : {false, true}) {
    auto root = Make(std::string(R"(<use template="List/)") + (horizontal ? "Horizontal" : "Vertical") +
      R"(" name="List" size="418,600"><SingleSelectableGridScrollList nodeBase="Content/Node" padding="10" spacing="20,20" startAxis=")" +
      (horizontal ? "Horizontal" : "Vertical") +
      R"("/><object name="Node" size="180,180" anchor="top-left"><Image/><Button/><TestNode/></object></use>)");
    auto list = root->GetBelow<SingleSelectableGridScrollList>();
    auto& content = *list->ScrollRect().content;
    auto shown = [&] {
      std::set<int> ids;
      for (auto& node : list->NodeList()) ids.insert(node->DataId);
      return std::pair{*ids.begin(), *ids.rbegin()};
    };
    list->MakeList(Items(10));
    if (!horizontal) {
      EXPECT_EQ(list->ConstraintCount(), 2);
      // Ten items in two columns are 5 rows of 200 plus the padding of 20. Item 3 stands in the
      // second column and row, at 10 + 200 each way. Item 8 is in the fifth row at 800, but the
      // end of the list, 1020 - 600 = 420, comes first.
      EXPECT_EQ(content.Size().y, 1020);
      EXPECT_EQ(shown(), std::pair(0, 9));
      EXPECT_EQ(Vec2(list->FindNode(3)->Host().AnchoredPosition()), Vec2(210, -210));
      list->MakeList(Items(10), 8);
      EXPECT_EQ(list->RectPosition(), 420);
    }
    auto items = Items(10000);
    list->MakeList(items, 500);
    int across = list->ConstraintCount();
    EXPECT_NEAR(list->RectPosition(), 200.f * static_cast<float>(500 / across), 0.01);
    float mask = horizontal ? 418 : 600, length = horizontal ? content.Size().x : content.Size().y;
    Random random(3);
    for (int step = 0; step < 60; ++step) {
      list->SetRectPosition(std::clamp(list->RectPosition() + random.Range(-1.f, 1.f) * (step % 5 ? 300.f : length), 0.f, length - mask));
      App::Frame(1 / 30.0);
      auto [first, last] = shown();
      ASSERT_EQ(last - first + 1, int(list->NodeList().size()));
      // The lines at both edges of the window. At 1000 with two across and a window of 600, top is
      // 990 / 200 = 4 and bottom 1590 / 200 = 7, so at least nodes 8 to 15 must be there.
      int top = static_cast<int>((list->RectPosition() - 10) / 200), bottom = static_cast<int>((list->RectPosition() + mask - 10) / 200);
      EXPECT_LE(first, std::max(0, top * across)) << step;
      EXPECT_GE(last, std::min(9999, bottom * across + across - 1)) << step;
    }
    EXPECT_LE(list->CreatedNodeCount(), 7 * across);

    // One is selected; it keeps that while it is out of sight.
    list->MakeList(items, 10000);
    std::string told;
    list->OnTapNode().Subscribe(*list, [&](int id) { told += std::to_string(id) + " "; });
    list->OnTapSelectedNode().Subscribe(*list, [&] { told += "again "; });
    for (int tap : {1, 1, 0, 0}) Click(list->FindNode(tap)->Host());
    EXPECT_EQ(told, "1 again 0 again ");
    EXPECT_EQ(std::ranges::count_if(items, [](auto& item) { return item->IsSelected; }), 1);

    // A window with another size; one too narrow for a cell still has a column.
    list->MakeListLayoutGroup(items, 0);
    root->FindBelow("List")->SetSize(horizontal ? Vec2{600, 100} : Vec2{100, 600});
    App::Frame(0.01);
    EXPECT_EQ(list->ConstraintCount(), 1);
    EXPECT_EQ(shown().first, 0);
    root->DestroyNow();
  }
}

TEST_F(ListTest, TapsAreToldByTheItem) {
  auto make = [&](const std::string& kind) {
    return Make(R"(<use template="List/Vertical" name="List" size="200,300"><)" + kind +
      R"( nodeBase="Content/Node"/><object name="Node" size="180,100" anchor="top-left"><Image/><Button/><TestNode/></object></use>)");
  };
  std::vector<int> told;
  int again = 0;
  auto list = make("TappableScrollList")->GetBelow<ovo::Component::TappableScrollList>();
  list->OnTapNode().Subscribe(*list, [&](int index) { told.push_back(index); });
  list->MakeList(Items(100), 50);
  App::Frame(0.01);
  Click(list->FindNode(51)->Host());
  EXPECT_EQ(told, std::vector{51});
  list->Host().Root().DestroyNow();

  auto one = make("SingleSelectableScrollList")->GetBelow<ovo::Component::SingleSelectableScrollList>();
  one->OnTapNode().Subscribe(*one, [&](int index) { told.push_back(index); });
  one->OnTapSelectedNode().Subscribe(*one, [&] { ++again; });
  one->MakeList(Items(3), 3);
  App::Frame(0.01);
  // A start of 3 lies past the three items, and item 0 counts as selected. So the tap on 0 is told
  // as again, the first on 2 as new and the second as again: two repeats and one number, behind
  // the 51 from above.
  for (int index : {0, 2, 2}) Click(one->FindNode(index)->Host());
  EXPECT_EQ(told, (std::vector{51, 2}));
  EXPECT_EQ(again, 2);
  EXPECT_FALSE(one->ListData()[0].IsSelected);
}
