// Long lists: what opening and a frame of scrolling cost with ten thousand items, beside a hundred. Only the window counts.
#include "engine/App.h"
#include "engine/scene/Layout.h"
#include "foundation/Hooks.h"
#include "ui/lists/GridScrollList.h"
#include "ui/lists/ScrollList.h"
#include "ui/lists/ScrollListBase.h"
#include <benchmark/benchmark.h>

namespace {

// Times opening and scrolling of lists with a hundred and with ten thousand items. Screen starts
// the app and builds a list with its node from layout text, and Items makes the data, whose sizes
// run from 60 to 100 by number. Open and Scroll do this for the newer lists, OpenOlder and
// ScrollOlder for the older one, and the nodes counter tells how many rows were really made.
// OpenWithARowForEach makes a row for every item, to compare with.
struct Item : IFlexibleSizeListData {
  explicit Item(int number) : number(number) {}
  float NodeSize() const override { return 60 + static_cast<float>(number % 5) * 10; }
  int number;
};
class BenchNode : public ScrollListNodeBase {
  COMPONENT(BenchNode, ScrollListNodeBase)
  FIELD(label, Ref<Text>);
  RECORD_END
public:
  // Nodes are used again for other items while scrolling, so the text is set anew at each update.
  void UpdateData() override { label->SetText(std::to_string(Data<Item>()->number)); }
};

// The list of the older screens, whose pickup follows the scrolling.
class BenchOldList : public ScrollListBase<Item> {
  COMPONENT(BenchOldList, ScrollListBase<Item>)
  RECORD_END
};
class BenchOldNode : public ListNode {
  COMPONENT(BenchOldNode, ListNode)
  FIELD(label, Ref<Text>);
  RECORD_END
public:
  // The comma first keeps the item's address for Pickup and then passes the item on to the cast.
  // The node doesn't own it, so the data must live as long as the node shows it.
  void ChangeData(int, IListData& data) override { label->SetText(std::to_string(static_cast<Item&>((item = &data, data)).number)); }
  // Needs a ChangeData before it, since item is null until then.
  void Pickup() override { item->IsPickuped = true; }
private:
  IListData* item = nullptr;
};
constexpr const char* oldList =
  R"(<template name="T" anchor="stretch"><Canvas/><use template="List/Vertical" size="560,440"><at path="Content"><BenchOldList nodeBase="Node" hasAnimation="false"/></at>
  <object name="Node" size="100,80" anchor="top"><Panel/><object name="Label" anchor="stretch"><Text/></object><Button/><BenchOldNode label="Label"/></object></use></template>)";

// Component is pasted in as the start of a tag, so it may bring attributes along, as in ScrollList
// isNodeSizeVariable="true". If whole is given, that is the entire layout and component is
// ignored.
struct Screen {
  explicit Screen(const char* component, const char* whole = nullptr) {
    App::Start({.stepped = true});
    // Where List/Vertical is looked up. The path is relative, so the program has to run from the
    // project's top folder.
    Layouts::AddFolder("src/ui");
    root = whole
      ? Layouts::CreateFromText(whole)
      : Layouts::CreateFromText(
          std::string(R"(<template name="T" anchor="stretch"><Canvas/><use template="List/Vertical" name="List" size="560,440"><)") +
          component +
          R"( nodeBase="Node"/><object name="Node" size="100,80" anchor="top-left"><Panel/><object name="Label" anchor="stretch"><Text/></object><Button/><BenchNode label="Label"/></object></use></template>)");
    App::Frame(1 / 60.0);
  }
  // Takes back what the constructor set up, as the next benchmark in this process starts the app
  // again.
  ~Screen() {
    App::End();
    Layouts::Forget();
  }
  Object* root;
};
std::shared_ptr<const std::vector<std::shared_ptr<Item>>> Items(int64_t count) {
  auto items = std::make_shared<std::vector<std::shared_ptr<Item>>>();
  for (int i = 0; i < count; ++i) items->push_back(std::make_shared<Item>(i));
  return items;
}

// List has to be the class that component names, because the result of GetBelow is used unchecked.
// The items are made before the loop, so a round is MakeList alone.
template<class List> void Open(benchmark::State& state, const char* component) {
  Screen screen(component);
  auto items = Items(state.range(0));
  auto list = screen.root->GetBelow<List>();
  for (auto _ : state) list->MakeList(items, 5);
  state.counters["nodes"] = list->CreatedNodeCount();
}
template<class List> void Scroll(benchmark::State& state, const char* component) {
  Screen screen(component);
  auto list = screen.root->GetBelow<List>();
  list->MakeList(Items(state.range(0)));
  // The furthest position is the content's height less the 440 of the window.
  float at = 0, end = list->ScrollRect().content->Size().y - 440;
  for (auto _ : state) {
    // Steps of 37 don't divide the rows' 80, so rows come in at ever different offsets. Past the
    // end it jumps to the top: with an end of 7560, 7548 is followed by 0, as 7585 would be too
    // far.
    at = at + 37 > end ? 0 : at + 37;
    list->SetRectPosition(at);
    App::Frame(1 / 60.0);
  }
  state.counters["nodes"] = list->CreatedNodeCount();
}

void OpenEqual(benchmark::State& state) { Open<ovo::ScrollList>(state, "ScrollList"); }
// The attribute makes the list ask each item for its size, instead of taking the node's for all.
void OpenEachOfItsSize(benchmark::State& state) { Open<ovo::ScrollList>(state, "ScrollList isNodeSizeVariable=\"true\""); }
void OpenGrid(benchmark::State& state) { Open<GridScrollList>(state, "GridScrollList"); }
void ScrollEqual(benchmark::State& state) { Scroll<ovo::ScrollList>(state, "ScrollList"); }
void ScrollEachOfItsSize(benchmark::State& state) { Scroll<ovo::ScrollList>(state, "ScrollList isNodeSizeVariable=\"true\""); }
void ScrollGrid(benchmark::State& state) { Scroll<GridScrollList>(state, "GridScrollList"); }

void OpenOlder(benchmark::State& state) {
  Screen screen("", oldList);
  auto items = Items(state.range(0));
  auto list = screen.root->GetBelow<BenchOldList>();
  for (auto _ : state) list->InitiateParams(items, {}, false, 5);
}
void ScrollOlder(benchmark::State& state) {
  Screen screen("", oldList);
  auto list = screen.root->GetBelow<BenchOldList>();
  list->InitiateParams(Items(state.range(0)), {}, false, 0);
  // Here the list sits on the content itself, so its own height counts and its own object is
  // moved.
  float at = 0, end = list->Host().Size().y - 440;
  for (auto _ : state) {
    at = at + 37 > end ? 0 : at + 37;
    list->Host().SetAnchoredPosition(Vec2{0, at});
    App::Frame(1 / 60.0);
  }
  state.counters["nodes"] = static_cast<double>(list->NodeInstances().size());
}

// The same rows without a window: one for every item.
void OpenWithARowForEach(benchmark::State& state) {
  Screen screen("ScrollList");
  auto node = screen.root->FindBelow("Node");
  for (auto _ : state) {
    auto rows = Object::Create("Rows", node->Parent());
    for (int i = 0; i < state.range(0); ++i) {
      // A copy of the same node the list uses, switched on whatever the state of the original, and
      // placed 80 below the last: row 3 at -240.
      auto row = node->Clone(rows);
      row->SetActive(true);
      row->SetAnchoredPosition(Vec2{0, static_cast<float>(i) * -80});
      row->FindBelow("Label")->Get<Text>()->SetText(std::to_string(i));
    }
    // Destroyed within the round, so rows don't add up; taking them down is part of the time.
    rows->DestroyNow();
  }
}

// Arg arrives as state.range(0), the number of items. Where only the window counts, the times for
// 100 and 10000 should lie close together.
BENCHMARK(OpenEqual)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(OpenEachOfItsSize)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(OpenGrid)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(OpenOlder)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(OpenWithARowForEach)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(ScrollEqual)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(ScrollEachOfItsSize)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(ScrollGrid)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(ScrollOlder)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);

}

BENCHMARK_MAIN();
