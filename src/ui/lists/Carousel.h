#pragma once
// A strip of a few nodes, one of which stands at the target: the pickup. It follows the finger, runs on, and comes to rest
// with the nearest node in place. The nodes become children of the carousel's object, where a layout group arranges them.
//
//   carousel->Initialize(nodes, 0, true, Carousel::MoveDir::Right);      // without end, moving on by itself
#include "ListData.h"
#include "engine/scene/ui/ScrollView.h"

class Carousel;

class CarouselNode : public Component {
  ABSTRACT_COMPONENT(CarouselNode, Component)
public:
  FIELD(Button, OptionalRef<Engine::Button>);          // brings the node to the target
  RECORD_END
  Ref<::Carousel> Carousel;
  virtual void Pickup() {}
  virtual void RemovePickup() {}
  virtual Vec2 Size() const { return Host().SizeDelta(); }
};

class Carousel : public Component, public IDragHandler {
  DECLARE_COMPONENT(Carousel, Component)
public:
  enum class MoveDir { None = 0, Left = -1, Right = 1, First = 2 };
  MEMBER_ENUMERATION(MoveAxis, int32_t, X = 0, Y = 1)
protected:
  FIELD(moveAxis, MoveAxis) = MoveAxis::X;
  FIELD(moveFirst, bool) = true;                       // slides in when it is made
  FIELD(playSE, bool) = true;
  FIELD(canDrag, bool) = true;
  FIELD(scrollBar, OptionalRef<ScrollBar>);
  FIELD(targetRect, OptionalRef<Object>);              // none: where the carousel stands in the layout
  RECORD_END
public:
  static constexpr float MoveTime = 0.5f, AutoMoveInterval = 4, MovePickupMaxSpeed = 0.03f, MaxScrollSpeed = 300;
  std::function<void(MoveDir)> OnMoveEnd = [](MoveDir) {};

  // Nodes of an earlier call are destroyed.
  void Initialize(std::vector<CarouselNode*> nodes, int pickupIndex, bool isInfiniteScroll, MoveDir autoMoveDir);
  void MovePickup(MoveDir dir);
  void MovePickupAt(int index) { toCenter(*nodes.at(index), MoveTime); }
  const std::vector<Ref<CarouselNode>>& Nodes() const { return nodes; }
  CarouselNode* PickupNode() const { return pickup.Get(); }
  int PickupIndex() const;
  Object* TargetRect() const { return targetRect.Get(); }

  void OnDragBegin(const PointerEvent& event) final;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnEnable() override;

protected:
  virtual float Inertia() const { return 0.85f; }      // of the speed, thirty times a second
  virtual Vec2 moveFirstOffset() const { return pickup->Host().SizeDelta(); }
  virtual std::string PickupSE() const;
  virtual Task<> inertiaScrollAsync();
  virtual void ChangePickup(CarouselNode& next);
  virtual void addPosition(Vec2 movement);
  virtual void setPosition(Vec2 position);
  void toCenter(CarouselNode& node, float moveTime, std::function<void()> onFinished = {});
  void Run(Task<> motion) {                            // in place of the present one
    if (motion.IsRunning()) moving = std::move(motion);
  }
  Vec2 velocity;                                       // in a thirtieth of a second

private:
  // All places are the parent's: a scene may be moved as a whole meanwhile.
  Vec2 PlaceOf(const Object& object) const { return Host().Parent()->ToLocal(Vec2(object.WorldPosition())); }
  Vec2 Place() const { return Vec2(Host().LocalPosition()); }
  Vec2 ToTarget() const { return PlaceOf(*targetRect) - PlaceOf(pickup->Host()); }
  float Along(Vec2 v) const { return moveAxis == MoveAxis::X ? v.x : v.y; }
  void PutFirst();
  Task<> FirstPlacementAsync();
  Task<> moveToCenterAsync(float moveTime, std::function<void()> onFinished);
  CarouselNode* FindNearest(int dir) const;
  bool IsLeaving() const;

  std::vector<Ref<CarouselNode>> nodes;
  Ref<CarouselNode> pickup;
  Vec2 nodeSize, scrollBarOffset, size;
  bool isInfiniteScroll = false, isUnplaced = false;
  MoveDir autoMoveDir = MoveDir::None;
  double lastDrag = 0;
  Task<> moving;                                       // one at a time
};
