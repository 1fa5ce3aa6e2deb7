/*
 * Gives list tests their items, a node that remembers which item it was handed, and a finger drag
 * played over frames. A test fills a list from Items, moves it with Drag, and compares the node's
 * pointer with the item's address.
 */
#pragma once
#include "tests/support/AtLayout.h"
#include "ui/lists/SceneTabScrollList.h"
#include "ui/lists/GridScrollList.h"

struct TestItem : IFlexibleSizeListData {
  explicit TestItem(float size = 0) : size(size) {}
  float NodeSize() const override { return size; }
  float size;
};

class TestNode : public ScrollListNodeBase {
  COMPONENT(TestNode, ScrollListNodeBase)
  RECORD_END
public:
  IListData* shown = nullptr;
  void UpdateData() override { shown = data(); }
};

struct ListTest : AtLayout {
  static std::vector<std::shared_ptr<TestItem>> Items(int count, const std::function<float(int)>& size = [](int) { return 0.f; }) {
    std::vector<std::shared_ptr<TestItem>> items;
    for (int i = 0; i < count; ++i) items.push_back(std::make_shared<TestItem>(size(i)));
    return items;
  }
  // A finger moves by so many units, a little in each frame, and lets go.
  static void Drag(Object& object, Vec2 way, int frames = 5) {
    // Taken once, before the press: the object may scroll along under the finger, and a start read
    // anew would add that movement to the way.
    auto start = object.ToWorld(Vec3(object.Bounds().Center()));
    Pointer::Down(0, Pointer::ToPixel(start, &object));
    for (int i = 1; i <= frames; ++i) {
      Pointer::Move(0, Pointer::ToPixel(Vec2(start) + way * (static_cast<float>(i) / static_cast<float>(frames)), &object));
      App::Frame(1 / 30.0);
    }
    Pointer::Up(0, Pointer::ToPixel(Vec2(start) + way, &object));
  }
};
