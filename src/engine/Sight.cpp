/*
 * Looks for texts and buttons on the present screen that something else covers, and gives a line
 * for each finding. A Sight first looks for a curtain, an object about as wide as the screen that
 * takes touches near a corner, and then gathers the texts and buttons not behind it. Covered
 * compares pictures with and without the texts, then the letters' boxes with each other, and last
 * tries touches on the buttons. Boxes are kept in screen pixels. A Sight serves for one call, as
 * Covered moves the findings out.
 */
#include "Sight.h"
#include "draw/Picture.h"
#include "scene/graphics/Canvas.h"
#include "scene/text/Text.h"
#include "scene/ui/Input.h"
#include "scene/ui/Pointer.h"
#include <fmt/format.h>

namespace Engine {

namespace {

struct Seen {
  Text* text;
  std::vector<Rect> letters;               // in pixels
  int hidden = 0;
};

// The shared area is measured against the smaller rectangle: two of 10 x 10, shifted by 5, share
// 50 of 100 and pass 0.3; shifted by 8 they share 20 and don't.
bool Overlap(const Rect& a, const Rect& b, float atLeast) {
  float width = std::min(a.Right(), b.Right()) - std::max(a.x, b.x), height = std::min(a.Top(), b.Top()) - std::max(a.y, b.y);
  return width > 0 && height > 0 && width * height > atLeast * std::min(a.width * a.height, b.width * b.height);
}

class Sight {
public:
  Sight() : size(Input::ScreenPixels()) {
    // The curtain has to be known before Collect runs, which leaves things out by it.
    for (Vec2 corner : {Vec2(3, 3), Vec2(size.x - 3, size.y - 3)}) {
      auto hit = Pointer::HitTest(corner);
      if (hit && Box(*hit, hit->Bounds()).width > size.x * 0.98f) curtain = hit;
    }
    for (auto root : ObjectWorld::Roots()) Collect(*root);
  }

  std::vector<std::string> Covered() {
    FindHiddenLetters();
    // More than a quarter must be hidden: of 8 letters 2 are let pass (8 > 8 fails), 3 are told.
    for (auto& seen : texts)
      if (seen.hidden * 4 > static_cast<int>(seen.letters.size()))
        Tell(seen.text->Host(), fmt::format("\"{}\" can't be read", seen.text->GetText()));
    for (size_t i = 0; i < texts.size(); ++i)
      for (size_t j = i + 1; j < texts.size(); ++j) {
        if (texts[i].text->GetText() == texts[j].text->GetText()) continue;     // one fades into the other
        // Texts are gathered in the order of the tree, parents first, so the later one, j, is told
        // as the upper one.
        auto lie = [&](auto& letter) {
          return std::ranges::any_of(texts[j].letters, [&](auto& other) { return Overlap(letter, other, 0.3f); });
        };
        if (std::ranges::any_of(texts[i].letters, lie))
          Tell(texts[j].text->Host(), fmt::format("\"{}\" lies upon \"{}\"", texts[j].text->GetText(), texts[i].text->GetText()));
      }
    for (auto button : buttons) CheckTouch(*button);
    return std::move(found);
  }

private:
  // Two opposite corners are turned into pixels; min and abs keep the size positive when the
  // object is mirrored.
  Rect Box(const Object& object, const Rect& local) const {
    Vec2 a = Pointer::ToPixel(Vec2(object.ToWorld({local.x, local.y, 0})), &object);
    Vec2 b = Pointer::ToPixel(Vec2(object.ToWorld({local.Right(), local.Top(), 0})), &object);
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
  }
  // Inside of all windows through which the object is seen.
  bool IsInView(const Object& object, const Rect& box) const {
    if (box.x < 0 || box.y < 0 || box.Right() > size.x || box.Top() > size.y) return false;
    for (auto at = &object; at; at = at->Parent()) {
      auto window = at->Get<RectMask>();
      if (!window || !window->IsActive()) continue;
      auto view = Box(*at, window->Visible());
      if (box.x < view.x || box.y < view.y || box.Right() > view.Right() || box.Top() > view.Top()) return false;
    }
    return true;
  }
  void Collect(Object& object) {
    if (!object.IsActive()) return;
    if (&object == curtain) {                    // what was drawn before it is behind it
      std::erase_if(texts, [&](auto& seen) { return OrderOf(seen.text->Host()) == OrderOf(object); });
      std::erase_if(buttons, [&](auto button) { return OrderOf(*button) == OrderOf(object); });
    }
    // A group under half opacity takes everything below it out of the search.
    if (auto group = object.Get<CanvasGroup>(); group && group->IsEnabled() && group->Alpha() < 0.5f) return;
    // The object itself is behind the curtain, but a child may have a canvas of a higher order, so
    // the walk goes on.
    if (curtain && OrderOf(object) < OrderOf(*curtain)) return CollectBelow(object);
    if (auto text = object.Get<Text>(); text && text->IsActive() && text->GetColor().a * text->Opacity() > 0.4f) AddText(*text);
    if (object.Get<IPointerClick>() && StopsTouches(object)) buttons.push_back(&object);
    CollectBelow(object);
  }
  void CollectBelow(Object& object) {
    for (auto child : object.Children()) Collect(*child);
  }
  static int64_t OrderOf(const Object& object) {
    auto canvas = object.GetAbove<Canvas>();
    return canvas ? canvas->HitOrder() : 0;
  }
  static bool StopsTouches(const Object& object) {           // a key of the keyboard doesn't
    auto graphic = object.Get<Graphic>();
    return (graphic && graphic->IsActive() && graphic->IsRaycastTarget()) ||
      std::ranges::any_of(object.Children(), [](auto child) { return child->IsActive() && StopsTouches(*child); });
  }
  void AddText(Text& text) {
    Seen seen{&text, {}};
    auto bounds = text.Host().Bounds();
    auto glyphs = text.Layout().Glyphs();
    for (auto& line : text.Layout().Lines())
      for (uint32_t i = line.first; i < line.first + line.count; ++i) {
        auto& glyph = glyphs[i];
        // A letter reaches to the pen of the next, the last one to the end of its line: pens at 12
        // and 20 make it 8 wide.
        float end = i + 1 < line.first + line.count ? glyphs[i + 1].pen.x : line.x + line.width;
        Rect box = Box(text.Host(), {bounds.x + glyph.pen.x, bounds.Top() + glyph.pen.y, end - glyph.pen.x, glyph.size * 0.7f});
        if (text.GetText()[glyph.position] != ' ' && IsInView(text.Host(), box)) seen.letters.push_back(box);
      }
    if (!seen.letters.empty()) texts.push_back(std::move(seen));
  }
  // A letter that is seen leaves its place changed when all texts go.
  void FindHiddenLetters() {
    int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
    auto with = Drawing::Capture(width, height);
    std::vector<float> opacity;
    // The old opacities are kept in the order of texts, since they have to be put back once the
    // second picture is taken.
    for (auto& seen : texts) {
      opacity.push_back(seen.text->Opacity());
      seen.text->SetOpacity(0);
    }
    auto without = Drawing::Capture(width, height);
    for (size_t i = 0; i < texts.size(); ++i) texts[i].text->SetOpacity(opacity[i]);
    for (auto& seen : texts)
      for (auto& letter : seen.letters) seen.hidden += !Differ(with, without, letter);
  }
  static bool Differ(const Picture& a, const Picture& b, const Rect& box) {
    for (int y = static_cast<int>(box.y); y < std::min(a.height, static_cast<int>(box.Top()) + 1); ++y)
      for (int x = static_cast<int>(box.x); x < std::min(a.width, static_cast<int>(box.Right()) + 1); ++x) {
        auto p = a.At(x, y), q = b.At(x, y);
        // The three channels add up: changes of 20 each make 60 and don't count yet, 25, 20 and 20
        // do. One such pixel is enough.
        if (std::abs(p[0] - q[0]) + std::abs(p[1] - q[1]) + std::abs(p[2] - q[2]) > 60) return true;
      }
    return false;
  }
  void CheckTouch(Object& button) {
    auto box = Box(button, button.Bounds());
    // A button over 90% of the width and 80% of the height isn't checked.
    if (box.width > size.x * 0.9f && box.height > size.y * 0.8f) return;
    int inView = 0, reached = 0;
    Object* above = nullptr;
    for (float x : {0.1f, 0.3f, 0.5f, 0.7f, 0.9f})
      for (float y : {0.1f, 0.3f, 0.5f, 0.7f, 0.9f}) {
        Vec2 pixel{box.x + box.width * x, box.y + box.height * y};
        if (!IsInView(button, {pixel.x, pixel.y, 0, 0})) continue;
        ++inView;
        auto hit = Pointer::HitTest(pixel);
        if (hit && (hit->IsBelow(button) || button.IsBelow(*hit) || IsPartOfOne(button, box, *hit))) ++reached;
        else above = hit;
      }
    // Told when under 70% are reached: of 25 places in view 17 are too few (170 < 175), 18 are
    // enough. With no place in view, above stays null and nothing is told.
    if (above && reached * 10 < inView * 7)
      Tell(button, fmt::format("is touched at {} of {} places, under {}", reached, inView, above->Path()));
  }
  // A row with a button of its own, an icon under the touch of the whole row.
  bool IsPartOfOne(const Object& button, const Rect& box, const Object& hit) const {
    auto other = &hit;
    while (other && !other->Get<IPointerClick>()) other = other->Parent();
    // The row is taken to be two levels above the button; where there is no such parent, the
    // button itself counts as the row.
    auto row = button.Parent() && button.Parent()->Parent() ? button.Parent()->Parent() : &button;
    if (!other || !other->IsBelow(*row)) return false;
    auto over = Box(*other, other->Bounds());
    // Edges may miss each other by one pixel and still count as contained.
    auto contains = [](const Rect& a, const Rect& b) {
      return a.x <= b.x + 1 && a.y <= b.y + 1 && a.Right() >= b.Right() - 1 && a.Top() >= b.Top() - 1;
    };
    return contains(box, over) || contains(over, box);
  }
  void Tell(const Object& object, const std::string& what) { found.push_back(object.Path() + ": " + what); }

  Vec2 size;
  Object* curtain = nullptr;
  std::vector<Seen> texts;
  std::vector<Object*> buttons;
  std::vector<std::string> found;
};

}

std::vector<std::string> FindCovered() { return Sight().Covered(); }

}
