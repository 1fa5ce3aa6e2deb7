/*
 * Carries touches and wheel turns from raw pixels to the components that handle them. A press
 * hit-tests the scene, climbs from the drawn object to the nearest handlers and keeps these in a
 * slot for the finger. Moves and the release then work from that slot, so they go to what was
 * pressed, not to what lies under the finger now. Handlers run arbitrary code in the middle of
 * this, so objects are held as Ref and state is updated before a call wherever a handler could
 * come back in.
 */
#include "Pointer.h"
#include "../../core/Log.h"
#include "Input.h"

namespace Engine::Pointer {

namespace {

// What one press remembers until it is lifted. The handlers may be different objects: a press on a
// button in a list can have the button as `clicked` and the list as `dragged`.
struct Finger {
  bool down = false;
  PointerEvent event;
  Ref<Object> touched, pressed, clicked, dragged, entered;
  Vec2 pressPixel;
};
// Slots are picked by `number & 15`, so fingers 1 and 17 share one; Down cancels a press still
// running there before it reuses the slot.
Finger fingers[16];
constexpr float dragThreshold = 10;

// Climbs from `from` to the first object with an active component of this kind. It gives the
// object rather than the component, because Tell calls all the matching ones on it.
template<class Handler> Object* HandlerOf(Object* from) {
  for (auto at = from; at; at = at->Parent())
    for (auto component : at->Components())
      if (component->IsActive() && dynamic_cast<Handler*>(component)) return at;
  return nullptr;
}

// Collects the handlers first and calls them afterwards, since a handler may add, remove or switch
// off components. Each is checked again just before its call, and an exception caught here ends
// only that handler's call, not the round.
template<class Handler, class Call> void Tell(Object* object, const char* what, Call call) {
  if (!object) return;
  std::vector<Ref<Component>> handlers;
  for (auto component : object->Components())
    if (component->IsActive() && dynamic_cast<Handler*>(component)) handlers.push_back(component);
  for (auto& ref : handlers) {
    auto component = ref.Get();
    if (!component || !component->IsActive()) continue;
    try {
      call(*dynamic_cast<Handler*>(component));
    } catch (const ObjectGone& error) {
      WriteLog(LogLevel::Error, fmt::format("{} failed: {}", what, error.what()), object->Path());
    } catch (const QuietEnd&) {
    } catch (const std::exception& error) { WriteLog(LogLevel::Error, fmt::format("{} failed: {}", what, error.what()), object->Path()); }
  }
}

struct Layer {
  int64_t order;
  size_t serial;
  Object* object;
  IHitLayer* layer;
};

// Parents come before children, and `serial` is the place in that walk. An inactive object hides
// its whole subtree.
void FindLayers(Object* object, std::vector<Layer>& layers) {
  if (!object->IsActive()) return;
  if (auto layer = object->Get<IHitLayer>()) layers.push_back({layer->HitOrder(), layers.size(), object, layer});
  for (auto child : object->Children()) FindLayers(child, layers);
}

// Later children are drawn above earlier ones, children above their parent.
Object* HitBelow(Object* object, Vec2 world, const Object* layer) {
  // A layer nested in this one is skipped: it has its own entry in the list and is tested there in
  // its own order.
  if (!object->IsActive() || (object != layer && object->Get<IHitLayer>())) return nullptr;
  // A filter that refuses the point rules out this object as well as everything below it.
  for (auto component : object->Components())
    if (auto filter = dynamic_cast<IHitFilter*>(component); filter && component->IsActive() && !filter->LetsThrough(world)) return nullptr;
  auto& children = object->Children();
  // Backwards and before the object's own targets, so that the first hit is the one drawn on top.
  for (size_t i = children.size(); i-- > 0;)
    if (auto hit = HitBelow(children[i], world, layer)) return hit;
  for (auto component : object->Components())
    if (auto target = dynamic_cast<IHitTarget*>(component); target && component->IsActive() && target->IsHit(world)) return object;
  return nullptr;
}

// HitBelow starts at the layer's own object and knows nothing of what is above it; masks around a
// nested layer are asked here.
bool PassesFiltersAbove(const Object* object, Vec2 world) {
  for (auto at = object->Parent(); at; at = at->Parent())
    for (auto component : at->Components())
      if (auto filter = dynamic_cast<IHitFilter*>(component); filter && component->IsActive() && !filter->LetsThrough(world)) return false;
  return true;
}

// Asked for with every touch: the list is kept.
const std::vector<Layer>& Layers() {
  // One vector shared by all calls: the next call refills it, so the returned reference must not
  // be kept across another hit test.
  static std::vector<Layer> layers;
  layers.clear();
  for (auto root : ObjectWorld::Roots()) FindLayers(root, layers);
  // Topmost first: the higher order wins, and at equal order the one found later in the walk.
  std::ranges::sort(layers, [](auto& a, auto& b) { return a.order != b.order ? a.order > b.order : a.serial > b.serial; });
  return layers;
}

void Place(Finger& finger, Vec2 pixel) {
  auto world = ToWorld(pixel, finger.touched.Get());
  // The delta needs the former position, so it is taken before that is overwritten.
  finger.event.delta = world - finger.event.position;
  finger.event.position = world;
  finger.event.pixel = pixel;
}

}

float DragThreshold() { return dragThreshold; }

Object* HitTest(Vec2 pixel) {
  for (auto& layer : Layers()) {
    // Each layer has its own mapping from pixels, so the point is converted anew for each.
    auto world = layer.layer->PixelToWorld(pixel);
    if (!PassesFiltersAbove(layer.object, world)) continue;
    if (auto hit = HitBelow(layer.object, world, layer.object)) return hit;
  }
  return nullptr;
}

Vec2 ToWorld(Vec2 pixel, const Object* near) {
  if (near)
    if (auto layer = near->GetAbove<IHitLayer>()) return layer->PixelToWorld(pixel);
  auto pixels = Input::ScreenPixels(), units = ObjectWorld::ScreenSize();
  // Without a layer the origin is the middle of the screen. With 1000 pixels across 2000 units,
  // pixel 0 becomes -1000 and pixel 1000 becomes 1000.
  return pixel * units / 1.f * Vec2{1 / pixels.x, 1 / pixels.y} - units / 2;
}

Vec2 ToPixel(Vec2 world, const Object* near) {
  // The way there is affine for every canvas: measured by two points.
  auto origin = ToWorld({0, 0}, near), far = ToWorld({1000, 1000}, near);
  // Each axis is solved alone. If pixel 0 lies at -1000 and pixel 1000 at 1000, the span is 2000
  // and world 0 gives pixel 500.
  auto span = far - origin;
  return {(world.x - origin.x) / span.x * 1000, (world.y - origin.y) / span.y * 1000};
}

void Down(int number, Vec2 pixel) {
  auto& finger = fingers[number & 15];
  if (finger.down) Up(number, pixel, true);
  finger = {};
  finger.down = true;
  finger.touched = HitTest(pixel);
  finger.event.finger = number;
  finger.event.touched = finger.touched.Get();
  // Set ahead of Place, so that the first event has a delta of zero instead of the way from the
  // origin.
  finger.event.position = ToWorld(pixel, finger.touched.Get());
  Place(finger, pixel);
  finger.event.press = finger.event.position;
  finger.pressPixel = pixel;
  auto touched = finger.touched.Get();
  if (!touched) return;
  finger.pressed = HandlerOf<IPointerDown>(touched);
  finger.clicked = HandlerOf<IPointerClick>(touched);
  // Holds the object to be told of the exit, which need not be the one told of the enter below.
  finger.entered = HandlerOf<IPointerExit>(touched);
  Tell<IPointerEnter>(HandlerOf<IPointerEnter>(touched), "OnPointerEnter", [&](auto& handler) { handler.OnPointerEnter(finger.event); });
  Tell<IPointerDown>(finger.pressed.Get(), "OnPointerDown", [&](auto& handler) { handler.OnPointerDown(finger.event); });
}

static void Leave(Finger& finger) {
  // Emptied before the handlers run, so that the exit is told once even if they cause another
  // move.
  auto left = std::exchange(finger.entered, nullptr);
  Tell<IPointerExit>(left.Get(), "OnPointerExit", [&](auto& handler) { handler.OnPointerExit(finger.event); });
}

void Move(int number, Vec2 pixel) {
  auto& finger = fingers[number & 15];
  // An unmoved finger sends nothing. This also keeps the Move inside Up silent when the finger is
  // lifted where it last was.
  if (!finger.down || pixel == finger.event.pixel) return;
  Place(finger, pixel);
  finger.event.touched = finger.touched.Get();
  // `entered` is filled only by Down: a finger that has left and comes back causes no second enter
  // or exit.
  if (finger.entered) {
    auto now = HitTest(pixel);
    if (!now || !now->IsBelow(*finger.entered)) Leave(finger);
  }
  // Measured from the press, not from the last event, so slow drags count too: from (100, 100) to
  // (106, 108) is 10 pixels and starts one.
  if (!finger.event.dragging && (pixel - finger.pressPixel).Length() >= dragThreshold) {
    finger.event.dragging = true;
    finger.dragged = finger.touched ? HandlerOf<IDragHandler>(finger.touched.Get()) : nullptr;
    Tell<IDragHandler>(finger.dragged.Get(), "OnDragBegin", [&](auto& handler) { handler.OnDragBegin(finger.event); });
    // Whoever drags something else than what was pressed neither clicks nor holds it.
    if (finger.dragged && !(finger.dragged == finger.clicked)) finger.clicked = nullptr;
    // OnDragBegin may have passed the drag on through ForwardDrag, so `dragged` is read again here
    // and below.
    if (finger.dragged && !(finger.dragged == finger.entered)) Leave(finger);
  }
  if (finger.dragged) Tell<IDragHandler>(finger.dragged.Get(), "OnDrag", [&](auto& handler) { handler.OnDrag(finger.event); });
}

void Up(int number, Vec2 pixel, bool canceled) {
  auto& finger = fingers[number & 15];
  if (!finger.down) return;
  // Brings the drag to the final pixel, and may still start one, before the press is ended.
  if (!canceled) Move(number, pixel);
  finger.down = false;
  auto ended = finger;              // handlers may begin a new press
  ended.event.touched = ended.touched.Get();
  // Looked up at the release, unlike the click and drag handlers, which were settled earlier.
  auto release = HandlerOf<IPointerUp>(ended.touched.Get());
  Tell<IPointerUp>(release, "OnPointerUp", [&](auto& handler) { handler.OnPointerUp(ended.event); });
  // A click needs the same object under the finger now: what appeared meanwhile swallows it.
  if (!canceled && ended.clicked) {
    auto now = HitTest(pixel);
    if (now && HandlerOf<IPointerClick>(now) == ended.clicked.Get())
      Tell<IPointerClick>(ended.clicked.Get(), "OnPointerClick", [&](auto& handler) { handler.OnPointerClick(ended.event); });
  }
  if (ended.dragged) Tell<IDragHandler>(ended.dragged.Get(), "OnDragEnd", [&](auto& handler) { handler.OnDragEnd(ended.event); });
  if (ended.entered) Tell<IPointerExit>(ended.entered.Get(), "OnPointerExit", [&](auto& handler) { handler.OnPointerExit(ended.event); });
}

void CancelAll() {
  // Idle slots return at once. The slot's index is enough for Up: the event keeps the finger's own
  // number.
  for (int i = 0; i < 16; ++i) Up(i, fingers[i].event.pixel, true);
}

void Turn(Vec2 pixel, Vec2 wheel) {
  bool isTaken = false;
  // Goes upwards until a handler returns true; on one object, too, the handlers after the taker
  // are not asked.
  for (Ref<Object> at = HitTest(pixel); at && !isTaken; at = at->Parent())
    Tell<IWheelHandler>(at.Get(), "OnWheel", [&](auto& handler) { isTaken = isTaken || handler.OnWheel(wheel); });
}

// The new receiver is `handler` or the nearest object above it that takes drags. The slot is
// changed before anyone is told.
void ForwardDrag(const PointerEvent& event, Object& handler) {
  auto& finger = fingers[event.finger & 15];
  auto former = std::exchange(finger.dragged, HandlerOf<IDragHandler>(&handler));
  // `event` may be the slot's own event, which can change while handlers run; both sides get this
  // copy.
  auto copy = event;
  if (former && !(former == finger.dragged)) Tell<IDragHandler>(former.Get(), "OnDragEnd", [&](auto& old) { old.OnDragEnd(copy); });
  Tell<IDragHandler>(finger.dragged.Get(), "OnDragBegin", [&](auto& next) { next.OnDragBegin(copy); });
}

}
