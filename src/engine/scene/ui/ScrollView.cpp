/*
 * Moves a content object behind a viewport and keeps scroll bars in step with it. Drags place the
 * content directly, while the wheel and the release of a finger only leave distance or speed
 * behind, which OnLateUpdate turns into movement. That frame step also refreshes the bars and
 * tells listeners, whatever caused the change. Ends are judged in the viewport's units through
 * ContentIn and Overshoot. A bar moved by hand reports its value and so moves the content; one
 * updated from here is set silently, which keeps the two from calling each other in a circle.
 */
#include "ScrollView.h"
#include "../../core/Clock.h"

namespace Engine {

// ---- ScrollBar

void ScrollBar::Set(float next, float part) {
  next = std::clamp(next, 0.f, 1.f);
  // The handle never gets shorter than a twentieth of the track, however long the content is.
  part = std::clamp(part, 0.05f, 1.f);
  if (next == value && part == size) return;
  value = next;
  size = part;
  // The handle travels over what its own size leaves free: value 0.5 and size 0.2 give anchors
  // from 0.4 to 0.6, value 1 gives 0.8 to 1.
  auto min = handle->AnchorMin(), max = handle->AnchorMax();
  (vertical ? min.y : min.x) = value * (1 - size);
  (vertical ? max.y : max.x) = value * (1 - size) + size;
  handle->SetAnchors(min, max);
}

void ScrollBar::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  Follow(event);
}

void ScrollBar::Follow(const PointerEvent& event) {
  // A handle that fills the track has nowhere to go, and `1 - size` would be a division by zero
  // below.
  if (!CanBeTouched() || size >= 1) return;
  auto track = handle->Parent();
  auto bounds = track->Bounds();
  auto local = track->ToLocal(event.position);
  float length = vertical ? bounds.height : bounds.width;
  if (length <= 0) return;
  float part = (vertical ? local.y - bounds.y : local.x - bounds.x) / length;
  // Puts the middle of the handle under the finger. At size 0.2, half of the track gives (0.5 -
  // 0.1) / 0.8 = 0.5; a touch at 0.05 gives a negative value, which Set clamps to 0.
  Set((part - size / 2) / (1 - size), size);
  onValueChanged.Invoke(value);
}

// ---- ScrollView

void ScrollView::OnStart() {
  ConnectBar(horizontalBar.Get(), false);
  ConnectBar(verticalBar.Get(), true);
  lastPosition = content->AnchoredPosition();
  ShowBars();
}

void ScrollView::ConnectBar(ScrollBar* bar, bool isVertical) {
  if (!bar) return;
  bar->onValueChanged.Add(*this, [this, isVertical](float value) {
    // Leftover inertia or wheel distance would otherwise carry the content away from where the bar
    // was put.
    StopMovement();
    auto position = NormalizedPosition();
    (isVertical ? position.y : position.x) = value;
    SetNormalizedPosition(position);
  });
}

void ScrollView::OnDisable() {
  // A finger may still be down: its further OnDrag calls are ignored until a new drag begins.
  dragging = false;
  StopMovement();
}

// The content's rectangle in the viewport's units.
static Rect ContentIn(const Object& viewport, const Object& content) {
  // Two opposite corners go through world space; minimum and absolute value keep the size positive
  // when an axis is mirrored.
  auto bounds = content.Bounds();
  auto a = viewport.ToLocal(content.ToWorld({bounds.x, bounds.y, 0}));
  auto b = viewport.ToLocal(content.ToWorld({bounds.Right(), bounds.Top(), 0}));
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

// Signed distance beyond the ends after `move`; subtracting it puts the content back at its end.
// For a view from 0 to 100 and content from 0 to 300, a move of 20 gives 20 and one of -230 gives
// -30. An axis that does not scroll stays at zero.
Vec2 ScrollView::Overshoot(Vec2 move) const {
  if (movement == ScrollMovement::Unrestricted) return {};
  auto view = Viewport().Bounds();
  auto inside = ContentIn(Viewport(), *content);
  auto beyond = [](float low, float high, float viewLow, float viewHigh) {
    // Content smaller than the window keeps its leading edge where it belongs.
    if (high - low <= viewHigh - viewLow) return 0.f;
    if (low > viewLow) return low - viewLow;
    if (high < viewHigh) return high - viewHigh;
    return 0.f;
  };
  Vec2 over;
  if (horizontal) {
    over.x = beyond(inside.x + move.x, inside.Right() + move.x, view.x, view.Right());
    // Content that fits is held at the left edge, so any distance from there counts as overshoot.
    if (inside.width <= view.width) over.x = inside.x + move.x - view.x;
  }
  if (vertical) {
    over.y = beyond(inside.y + move.y, inside.Top() + move.y, view.y, view.Top());
    // Upright, the leading edge is the top: content 40 high in a view from 0 to 100 belongs at 60
    // to 100.
    if (inside.height <= view.height) over.y = inside.Top() + move.y - view.Top();
  }
  return over;
}

// The moves made in this class all end here, so an axis that is switched off keeps its place
// whatever was computed for it.
void ScrollView::SetContentPosition(Vec2 position) {
  auto current = Vec2(content->AnchoredPosition());
  if (!horizontal) position.x = current.x;
  if (!vertical) position.y = current.y;
  content->SetAnchoredPosition(position);
}

Vec2 ScrollView::NormalizedPosition() const {
  auto view = Viewport().Bounds();
  auto inside = ContentIn(Viewport(), *content);
  auto part = [](float hidden, float length, float window, float otherwise) {
    // The hidden part before the window over all that can be hidden: 300 units in a window of 100
    // with 50 below it give 50 / 200 = 0.25. Content that fits reports left and top, the edges
    // Overshoot holds it to.
    return length > window ? std::clamp(hidden / (length - window), 0.f, 1.f) : otherwise;
  };
  return {part(view.x - inside.x, inside.width, view.width, 0), part(view.y - inside.y, inside.height, view.height, 1)};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  auto view = Viewport().Bounds();
  auto inside = ContentIn(Viewport(), *content);
  Vec2 wanted{
    view.x - position.x * std::max(0.f, inside.width - view.width), view.y - position.y * std::max(0.f, inside.height - view.height)};
  if (inside.height <= view.height) wanted.y = view.Top() - inside.height;
  // The content's anchored position has another origin than the viewport's units, so only the
  // difference between wanted and present place is added.
  SetContentPosition(Vec2(content->AnchoredPosition()) + wanted - Vec2{inside.x, inside.y});
}

// One that lies across turns with the only wheel that most mice have. Where nothing is left in that direction nothing moves: the
// list around it would run away under somebody who turned a notch too far.
bool ScrollView::OnWheel(Vec2 turned) {
  auto view = Viewport().Size();
  auto inside = ContentIn(Viewport(), *content);
  bool isAcross = horizontal && inside.width > view.x + 0.5f, isUpright = vertical && inside.height > view.y + 0.5f;
  // False lets Pointer::Turn ask the objects further up.
  if (!isAcross && !isUpright) return false;
  if (dragging) return true;
  velocity = {};
  // The content goes against the wheel: one notch upwards at a speed of 90 moves it 90 units down
  // and shows what is above.
  Vec2 way{isAcross ? -turned.x : 0, isUpright ? -turned.y : 0};
  if (!isUpright) way.x += turned.y;
  // Notches add up here, and OnLateUpdate pays them out over several frames.
  rolling += way * wheelSpeed;
  return true;
}

void ScrollView::OnDragBegin(const PointerEvent& event) {
  dragging = true;
  StopMovement();
  // OnDrag works from these two starting points instead of adding up deltas, so the resistance at
  // the ends does not build up into a drift.
  dragStart = Viewport().ToLocal(event.position);
  contentStart = content->AnchoredPosition();
  onDragBegin.Invoke(event);
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!dragging || !IsActive()) return;
  auto target = contentStart + Viewport().ToLocal(event.position) - dragStart;
  // Overshoot expects a move from the present place, while `target` is a position.
  auto over = Overshoot(target - Vec2(content->AnchoredPosition()));
  if (movement == ScrollMovement::Clamped) target -= over;
  if (movement == ScrollMovement::Elastic) {
    // The further beyond the end, the harder it pulls.
    auto view = Viewport().Size();
    auto give = [](float beyond, float length) {
      // Approaches `length` but never reaches it: 100 units beyond in a window of 100 show as
      // about 35.
      return length > 0 ? (1 - 1 / (std::abs(beyond) * 0.55f / length + 1)) * length * (beyond < 0 ? -1.f : 1.f) : 0;
    };
    target = target - over + Vec2{give(over.x, view.x), give(over.y, view.y)};
  }
  SetContentPosition(target);
}

void ScrollView::OnDragEnd(const PointerEvent& event) {
  dragging = false;
  onDragEnd.Invoke(event);
}

void ScrollView::OnLateUpdate() {
  float delta = Time::UnscaledDelta();
  auto position = Vec2(content->AnchoredPosition());
  if (!dragging && delta > 0) {
    auto over = Overshoot({});
    auto settle = [&](float& at, float& speed, float beyond) {
      if (movement == ScrollMovement::Elastic && beyond != 0) {
        // A critically damped spring brings the end back.
        float stiffness = 2 / std::max(elasticity, 0.0001f), x = stiffness * delta;
        // Close to exp(-x), and between 0 and 1 for every positive x, so a long frame cannot throw
        // the content about. With 10 units beyond, no speed and x = 1, it is 0.368 and leaves
        // about 7.4 units.
        float fade = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        float pull = (speed + stiffness * beyond) * delta;
        speed = (speed - stiffness * pull) * fade;
        at += (beyond + pull) * fade - beyond;
        if (std::abs(speed) < 1) speed = 0;
        // Puts the content exactly on its end once the rest is too small to see; the spring would
        // otherwise only creep closer.
        if (std::abs((beyond + pull) * fade) < 0.1f && speed == 0) at -= (beyond + pull) * fade;
      } else if (inertia && speed != 0) {
        // A power of the frame time makes the slowing independent of the frame rate: 1000 units
        // per second are 135 after one second, in however many steps.
        speed *= std::pow(deceleration, delta);
        if (std::abs(speed) < 1) speed = 0;
        at += speed * delta;
      } else speed = 0;
    };
    auto next = position;
    if (horizontal) settle(next.x, velocity.x, over.x);
    if (vertical) settle(next.y, velocity.y, over.y);
    if (rolling != Vec2{}) {
      // Takes a share of what remains: at 0.05 seconds about 63 percent, or 57 of 90 units. The
      // last unit is taken whole, or it would never end.
      auto step = rolling * (1 - std::exp(-20 * delta));
      if (rolling.Length() < 1) step = rolling;
      rolling -= step;
      next += step;
      // The wheel stops hard at the ends, with Elastic too.
      next -= Overshoot(next - position);
    }
    if (movement == ScrollMovement::Clamped) next -= Overshoot(next - position);
    if (next != position) SetContentPosition(next);
  } else if (dragging && inertia && delta > 0) {
    auto speed = (position - lastPosition) / delta;
    // Blends the measured speed in over several frames, 20 percent at 0.02 seconds. A finger that
    // rests before it is lifted thus lets the speed die away instead of flinging the content.
    velocity = Lerp(velocity, speed, std::min(1.f, delta * 10));
  }
  // Read back, because SetContentPosition may have kept an axis or been overridden.
  position = content->AnchoredPosition();
  auto sizes = std::pair(Viewport().Size(), content->Size());
  if (position != lastPosition || sizes != shownSizes) ShowBars();
  shownSizes = sizes;
  // `told` makes the first frame report even without movement. The position is stored before the
  // call, so a listener that moves the content is told again in the next frame.
  if (position != lastPosition || !told) {
    told = true;
    lastPosition = position;
    onValueChanged.Invoke(NormalizedPosition());
  }
}

void ScrollView::ShowMore() {
  auto window = Viewport().Get<RectMask>();
  if (!window) return;
  auto view = Viewport().Bounds();
  auto inside = ContentIn(Viewport(), *content);
  // Each side fades by as much as is hidden there, up to 20 units: 7.4 hidden give 7, 300 give 20,
  // and nothing hidden gives no fade.
  auto fade = [](bool scrolls, float hidden) { return scrolls ? std::clamp(std::round(hidden), 0.f, 20.f) : 0.f; };
  window->SetFade({fade(horizontal, view.x - inside.x), fade(vertical, inside.Top() - view.Top()),
    fade(horizontal, inside.Right() - view.Right()), fade(vertical, view.y - inside.y)});
}

void ScrollView::ShowBars() {
  ShowMore();
  auto view = Viewport().Size();
  auto inside = ContentIn(Viewport(), *content);
  auto position = NormalizedPosition();
  auto show = [](ScrollBar& bar, float place, float seen, float all) {
    // The handle's share is the visible part: a window of 100 on content of 400 gives 0.25.
    bar.Set(place, all > 0 ? seen / all : 1);
    bar.Host().SetActive(all > seen + 0.5f);               // nothing to scroll
  };
  if (horizontalBar) show(*horizontalBar, position.x, view.x, inside.width);
  if (verticalBar) show(*verticalBar, position.y, view.y, inside.height);
}

}

DEFINE_COMPONENT(Engine::ScrollBar)
DEFINE_COMPONENT(Engine::ScrollView)
