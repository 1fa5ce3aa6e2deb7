/*
 * Moves a strip of nodes so that one of them, the pickup, stands at the target. Initialize builds
 * the strip and OnEnable places it; later moves go through toCenter, which changes the pickup and
 * then eases the strip into place. A drag shifts the strip directly and ends in inertia, which
 * finishes in toCenter too. The motion under way is held in moving, where a new one replaces it.
 */
#include "Carousel.h"
#include "foundation/GameUtility.h"
#include "foundation/RectTransformExtensions.h"
#include "foundation/Sounds.h"
#include "ui/widgets/FrameTween.h"

void Carousel::Initialize(std::vector<CarouselNode*> made, int pickupIndex, bool infinite, MoveDir autoMove) {
  // The carousel's own object is what moves, so the target is made its sibling, at the place where
  // the carousel stands now.
  if (!targetRect) {
    targetRect = Object::Create("TargetPosition", Host().Parent());
    RectTransformExtensions::SetAnchor(*targetRect, LayoutAlignment::MiddleLeft);
    targetRect->SetLocalPosition(Host().LocalPosition());
  }
  moving = {};
  for (auto& node : nodes)
    if (node) node->Host().Destroy();
  nodes.assign(made.begin(), made.end());
  pickup = {};
  isInfiniteScroll = infinite;
  autoMoveDir = autoMove;
  if (nodes.empty()) return;
  // Without an end the pickup begins in the middle of the strip.
  int count = static_cast<int>(nodes.size());
  for (int i = 0; i < count; ++i) {
    // Five endless nodes with pickup 0 are laid out as 3, 4, 0, 1, 2, the pickup in the middle.
    // The vector nodes keeps the order 0 to 4, by which indices count.
    auto node = made[infinite ? (pickupIndex + count / 2 + i + 1) % count : i];
    node->Carousel = this;
    node->Host().SetParent(&Host());
    node->Host().MoveLast();
    if (!node->Button) continue;
    node->Button->Clicked().Subscribe(*this, [this, node = Ref(node)] { toCenter(*node, MoveTime); });
  }
  nodeSize = made[0]->Size();
  pickup = made[std::clamp(pickupIndex, 0, count - 1)];
  pickup->Pickup();
  isUnplaced = true;
  if (IsActive()) OnEnable();
}

int Carousel::PickupIndex() const {
  auto found = std::ranges::find(nodes, pickup);
  return found == nodes.end() ? 0 : static_cast<int>(found - nodes.begin());
}

// ---- the first placement: at once, and when the layout of this frame is settled once more

void Carousel::OnEnable() {
  if (!std::exchange(isUnplaced, false)) return;
  PutFirst();
  moving = FirstPlacementAsync();
}

void Carousel::PutFirst() {
  auto first = Vec2(nodes.front()->Host().LocalPosition());
  size = first - Vec2(nodes.back()->Host().LocalPosition());
  // With this offset the scroll bar gets 0 for the first node at the target and 1 for the last:
  // nodes at 0, 100 and 200 make size -200, and the middle one gives -100 / -200 = 0.5.
  scrollBarOffset = first - PlaceOf(*targetRect);
  if (moveFirst) setPosition(Place() + ToTarget() + moveFirstOffset());
  else if (!Get<ovo::tween::Tween>()) setPosition(Place() + ToTarget());
}

Task<> Carousel::FirstPlacementAsync() {
  co_await NextFrame();
  PutFirst();
  bool slidesIn = !moveFirst && Get<ovo::tween::Tween>();
  // Changes nothing in this class, but lets overrides of ChangePickup set up what depends on the
  // pickup.
  ChangePickup(*pickup);
  if (!slidesIn) moving = moveToCenterAsync(moveFirst ? MoveTime : 0, {});
}

// ---- moving

void Carousel::setPosition(Vec2 position) {
  auto at = Host().LocalPosition();
  (moveAxis == MoveAxis::X ? at.x : at.y) = Along(position);
  Host().SetLocalPosition(at);
  if (scrollBar && Along(size) != 0) scrollBar->Set(Along(position + scrollBarOffset) / Along(size), scrollBar->HandleSize());
}

void Carousel::addPosition(Vec2 movement) {
  setPosition(Place() + movement);
  auto nearest = FindNearest((moveAxis == MoveAxis::Y ? movement.y < 0 : movement.x > 0) ? 1 : -1);
  if (nearest != pickup.Get()) ChangePickup(*nearest);
}

// Of several at the same distance the pickup stays, then the first in that direction.
CarouselNode* Carousel::FindNearest(int dir) const {
  auto target = PlaceOf(*targetRect);
  auto distance = [&](const CarouselNode& node) {
    auto way = PlaceOf(node.Host()) - target;
    return std::hypot(way.x, way.y);
  };
  auto best = pickup.Get();
  float least = distance(*best);
  int count = static_cast<int>(nodes.size()), start = PickupIndex();
  for (int i = 1; i < count; ++i) {
    auto& node = *nodes[GameUtility::RepeatValue(start + dir * i, count)];
    if (!node.Host().IsActiveSelf()) continue;
    if (float d = distance(node); d < least) {
      best = &node;
      least = d;
    }
  }
  return best;
}

void Carousel::ChangePickup(CarouselNode& next) {
  if (pickup == &next) return;
  if (isInfiniteScroll) {
    // Nodes go round to the other end, and the strip moves so that nobody sees it.
    std::vector<Object*> strip;
    for (auto child : Host().Children())
      if (child->Get<CarouselNode>()) strip.push_back(child);
    auto placeInStrip = [&](CarouselNode& node) { return std::ranges::find(strip, &node.Host()) - strip.begin(); };
    // How far next stands from the pickup. In A B C D E with pickup C, D gives 1 and A goes to the
    // end; B gives -1 and E goes to the front. Either way next takes the pickup's old place in the
    // strip.
    auto turns = placeInStrip(next) - placeInStrip(*pickup);
    auto before = PlaceOf(next.Host());
    if (autoMoveDir != MoveDir::None) autoMoveDir = turns > 0 ? MoveDir::Right : MoveDir::Left;
    for (auto i = 0; i < turns; ++i) strip[i]->MoveLast();
    for (auto i = 0; i > turns; --i) strip[strip.size() - 1 + i]->MoveFirst();
    setPosition(Place() + before - PlaceOf(next.Host()));
  }
  // During both calls pickup is still the old node, so a handler that asks PickupIndex gets the
  // former index.
  pickup->RemovePickup();
  next.Pickup();
  pickup = &next;
  if (playSE) PlaySE(PickupSE());
}

std::string Carousel::PickupSE() const { return SEExtension::GetCueName(SE::SelectCursor); }

void Carousel::MovePickup(MoveDir dir) {
  if (nodes.empty()) return;
  auto next = pickup.Get();
  if (dir == MoveDir::First) {
    auto first = std::ranges::find_if(nodes, [](auto& node) { return node->Host().IsActiveSelf(); });
    if (first == nodes.end()) return;
    next = first->Get();
  } else if (dir != MoveDir::None) {
    int index = PickupIndex() + static_cast<int>(dir), count = static_cast<int>(nodes.size());
    if (isInfiniteScroll) index = GameUtility::RepeatValue(index, count);
    // At the end of a strip with ends nothing moves, and the automatic movement stops there too.
    if (index < 0 || index >= count) return;
    next = nodes[index].Get();
  }
  toCenter(*next, MoveTime);
}

void Carousel::toCenter(CarouselNode& node, float moveTime, std::function<void()> onFinished) {
  ChangePickup(node);
  moving = moveToCenterAsync(moveTime, std::move(onFinished));
}

Task<> Carousel::moveToCenterAsync(float moveTime, std::function<void()> onFinished) {
  co_await NextFrame();
  // Measured after the wait, so that a frame lies between a change of pickup and the measuring.
  // Each step is set from these two values, so no error adds up.
  auto from = Place(), way = ToTarget();
  co_await GameUtility::EasingAsync(moveTime, [this, from, way](float value) { setPosition(from + way * std::clamp(value, 0.f, 1.f)); });
  OnMoveEnd(Along(way) > 0 ? MoveDir::Right : MoveDir::Left);
  if (onFinished) onFinished();
  if (autoMoveDir == MoveDir::None) co_return;
  co_await DelayUnscaled(AutoMoveInterval);
  // Leads back here through toCenter and replaces the task that is running, so it must remain the
  // last statement.
  MovePickup(autoMoveDir);
}

// ---- by hand

void Carousel::OnDragBegin(const PointerEvent&) {
  if (!canDrag || nodes.empty()) return;
  moving = {};
  velocity = {};
}

void Carousel::OnDrag(const PointerEvent& event) {
  if (!canDrag || nodes.empty()) return;
  auto& parent = *Host().Parent();
  auto delta = parent.ToLocal(event.position) - parent.ToLocal(event.position - event.delta);
  addPosition(delta);
  // Time since the last frame in thirtieths of a second: at 60 frames a second it is 0.5, and a
  // step of 10 units counts as speed 20. The floor of 0.1 guards the division against a zero or
  // tiny time.
  float frames = std::max(Time::UnscaledDelta() * 30, 0.1f);
  velocity = (velocity + delta / frames) / 2;
  velocity = {std::clamp(velocity.x, -MaxScrollSpeed, MaxScrollSpeed), std::clamp(velocity.y, -MaxScrollSpeed, MaxScrollSpeed)};
  lastDrag = Time::Seconds();
}

void Carousel::OnDragEnd(const PointerEvent&) {
  if (!canDrag || nodes.empty()) return;
  if (Time::Seconds() - lastDrag > 0.1) velocity = {};       // the finger had come to rest
  // Runs at once up to its first wait. A slow strip goes straight to toCenter, which fills moving;
  // assigning the finished task would drop that motion.
  auto running = inertiaScrollAsync();
  if (running.IsRunning()) moving = std::move(running);      // otherwise it moves to the target already
}

// Beyond the first or last node there is nothing to run to.
bool Carousel::IsLeaving() const {
  int index = PickupIndex(), count = static_cast<int>(nodes.size());
  if (isInfiniteScroll || (index > 0 && index < count - 1)) return false;
  if (count == 1) return true;
  // Points from the end node to its neighbour. With the neighbour at +100, a speed of +50 carries
  // it away from the target, so the strip is leaving; -50 brings it in.
  auto inner = PlaceOf(nodes[index == 0 ? 1 : count - 2]->Host()) - PlaceOf(pickup->Host());
  return Along(inner) * Along(velocity) > 0;
}

Task<> Carousel::inertiaScrollAsync() {
  // Nodes 200 wide run on while the speed is above 6.
  while (std::abs(Along(velocity)) > Along(nodeSize) * MovePickupMaxSpeed && !IsLeaving()) {
    float frames = Time::UnscaledDelta() * 30;
    addPosition(velocity * frames);
    // The power makes the fading independent of the frame rate: two steps of half a frame slow as
    // much as one whole.
    velocity = velocity * std::pow(Inertia(), frames);
    co_await NextFrame();
  }
  toCenter(*pickup, MoveTime);
}

DEFINE_COMPONENT(Carousel)
