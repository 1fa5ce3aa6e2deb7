// Long lists: what opening and a frame of scrolling cost with ten thousand items, beside a hundred. Only the window counts.
#include "engine/App.h"
#include "engine/scene/Layout.h"
#include "foundation/Services.h"
#include "ui/lists/GridScrollList.h"
#include "ui/lists/ScrollList.h"
#include <benchmark/benchmark.h>

namespace {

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
  void UpdateData() override { label->SetText(std::to_string(Data<Item>()->number)); }
};

struct Screen {
  explicit Screen(const char* component) {
    App::Start({.stepped = true});
    Layouts::AddFolder("src/ui");
    root = Layouts::CreateFromText(std::string(R"(<template name="T" anchor="stretch"><Canvas/><use template="List/Vertical" name="List" size="560,440"><)") + component
      + R"( nodeBase="Node"/><object name="Node" size="100,80" anchor="top-left"><Panel/><object name="Label" anchor="stretch"><Text/></object><Button/><BenchNode label="Label"/></object></use></template>)");
    App::Frame(1 / 60.0);
  }
  ~Screen() { App::End(); Layouts::Forget(); }
  Object* root;
};
std::shared_ptr<const std::vector<std::shared_ptr<Item>>> Items(int64_t count) {
  auto items = std::make_shared<std::vector<std::shared_ptr<Item>>>();
  for (int i = 0; i < count; ++i) items->push_back(std::make_shared<Item>(i));
  return items;
}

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
  float at = 0, end = list->ScrollRect().content->Size().y - 440;
  for (auto _ : state) {
    at = at + 37 > end ? 0 : at + 37;
    list->SetRectPosition(at);
    App::Frame(1 / 60.0);
  }
  state.counters["nodes"] = list->CreatedNodeCount();
}

BENCHMARK_CAPTURE(Open<ovo::ScrollList>, equal, "ScrollList")->Arg(100)->Arg(10000);
BENCHMARK_CAPTURE(Open<ovo::ScrollList>, each, "ScrollList isNodeSizeVariable=\"true\"")->Arg(100)->Arg(10000);
BENCHMARK_CAPTURE(Open<GridScrollList>, grid, "GridScrollList")->Arg(100)->Arg(10000);
BENCHMARK_CAPTURE(Scroll<ovo::ScrollList>, equal, "ScrollList")->Arg(100)->Arg(10000);
BENCHMARK_CAPTURE(Scroll<ovo::ScrollList>, each, "ScrollList isNodeSizeVariable=\"true\"")->Arg(100)->Arg(10000);
BENCHMARK_CAPTURE(Scroll<GridScrollList>, grid, "GridScrollList")->Arg(100)->Arg(10000);

}

BENCHMARK_MAIN();
