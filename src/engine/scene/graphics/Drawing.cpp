/*
 * Turns the active scene into one draw list and hands it to the window, a captured picture or a
 * texture. Canvas quads are kept in pages, one for each active root and each separate canvas below
 * it, and are written again only when a flag or a placement version says so. Drawables register
 * themselves and write anew for each build. A build first renews the set of pages if the tree
 * changed, then rebuilds the stale ones from outer to inner, and last fills the list camera by
 * camera. Whoever wants a frame goes through BuildAt, so that the shaders know the pixel height.
 */
#include "Canvas.h"
#include "Snapshot.h"
#include "../../core/Clock.h"
#include "../../draw/Renderer.h"
#include "../../platform/Window.h"

namespace Engine {

// ---- what is no part of a canvas

static std::vector<Drawable*>& Drawables() {
  static std::vector<Drawable*> drawables;
  return drawables;
}

void Drawable::OnEnable() { Drawables().push_back(this); }
void Drawable::OnDisable() {
  // Mostly the youngest go first.
  auto& all = Drawables();
  // A reverse iterator's base() lies one element further on, so the step by next() makes it point
  // at the found element itself. One that isn't registered changes nothing.
  auto found = std::find(all.rbegin(), all.rend(), this);
  if (found != all.rend()) all.erase(std::next(found).base());
}

// ---- building a frame

static CameraView ScreenView() {
  CameraView view;
  // Orthographic takes half extents: a screen of 1920 by 1080 units gives 960 and 540.
  Vec2 half = ObjectWorld::ScreenSize() / 2;
  view.projection = Matrix::Orthographic(half.x, half.y);
  view.clear = true;
  return view;
}

// Each canvas that stands by itself keeps its quads until something in it changes: a part says so, an object moved, came
// or went.
class CanvasDrawer {
public:
  DrawList list;
  int rebuilt = 0;

  // Room for all that is written anew in a rich frame.
  CanvasDrawer() {
    list.SetCamera({});
    for (int order = 0; order < 256; ++order) list.At(order).Quads({}, Surface::Picture, 16);
    list.Clear();
  }

  DrawList& Build() {
    rebuilt = 0;
    // Shaders that move read them: what belongs to the scene stands still with it, what says that something is on its way
    // does not. Small, so that single precision stays fine enough.
    static const PropertyId time("_Time"), realTime("_RealTime");
    // Both times start again at 0 after an hour: 3605 seconds become 5. Below 3600 a float still
    // tells steps of about a quarter of a millisecond apart. A movement whose period doesn't
    // divide 3600 jumps at that moment.
    Material::SetGlobalFloat(time, static_cast<float>(std::fmod(Time::ScaledSeconds(), 3600)));
    Material::SetGlobalFloat(realTime, static_cast<float>(std::fmod(Time::Seconds(), 3600)));
    if (base != Palette::Base()) {
      base = Palette::Base();
      // The complement differs from the present version whatever that is, so the test below is
      // sure to collect again, which gives each page the new base palette and marks it.
      canvasVersion = ~ObjectWorld::canvasVersion;
    }
    bool moved = false;                    // canvases may have changed places inside another one
    // Only the shape bit of a page with others inside counts here. Changed() sets the look bit, so
    // a new colour rebuilds its page without a walk through the whole tree.
    for (size_t i = 0; i < used; ++i) moved |= pages[i]->holdsPages && (pages[i]->state & otherShape);
    if (moved || canvasVersion != ObjectWorld::canvasVersion) Collect();
    // Rebuilding an outer page may mark pages inside it through PassOn. Those come later in the
    // array, so this same pass still catches them; in another order they would show the old
    // opacity for a frame.
    for (size_t i = 0; i < used; ++i)
      if (IsStale(*pages[i])) Rebuild(*pages[i]);
    list.Clear();
    auto& cameras = Camera::All();
    if (cameras.empty()) Add(nullptr, ScreenView());
    for (auto camera : cameras) Add(camera, camera->View());
    return list;
  }

private:
  // Bits of Page::state. CanvasPart::Changed() writes the first one as a plain 1, so the two must
  // stay equal.
  static constexpr uint8_t otherLook = 1, otherShape = 2;
  struct Watch {
    const Object* object;
    uint32_t version;
  };
  // The kept quads of one root object or one separate canvas, with what it inherits from outside
  // and what tells that it is out of date.
  struct Page {
    // Turns empty when the object is gone, which frees the page for another one; root is the plain
    // pointer to the same object.
    Ref<Object> owner;
    Object* root;
    Canvas* canvas;                        // none for objects outside of any
    float opacity;                         // of the groups around it
    PaletteRef palette;                    // of the scope around it
    DrawBuffer buffer;
    std::vector<Watch> watched;
    uint8_t state;                         // what is out of date, 0: nothing
    bool holdsPages;                       // other canvases stand inside it
  };

  // Pages are kept for ever: parts point to their flags. While its object lives, a hidden one waits for it, with the room
  // that its quads need.
  void AddPage(Object& root, Canvas* canvas) {
    // Pages from used on are free. The object's own earlier page is preferred, then one whose
    // object is gone, and only then is a new one made.
    auto free = pages.begin() + static_cast<std::ptrdiff_t>(used);
    auto own = std::find_if(free, pages.end(), [&](auto& page) { return page->owner == &root; });
    if (own == pages.end()) own = std::find_if(free, pages.end(), [](auto& page) { return !page->owner; });
    if (own == pages.end()) {
      pages.push_back(std::make_unique<Page>());
      own = pages.end() - 1;
    }
    // Swaps the pointers, not the pages, so addresses of state flags handed out earlier stay
    // right.
    std::swap(*own, pages[used]);
    auto& page = *pages[used++];
    page.owner = &root;
    page.root = &root;
    root.drawnState = &page.state;
    page.canvas = canvas;
    // Starting values only: when the page around this one is rebuilt, PassOn puts in the real
    // opacity and palette before this page's turn comes.
    page.opacity = 1;
    page.palette = Palette::Base();
    page.state = otherLook;
    page.holdsPages = false;
  }

  static Canvas* CanvasOf(const Object& object) {
    for (auto component : object.Components())
      if (auto part = component->AsCanvasPart(); part && part->IsActive() && part->GetRole() == CanvasPart::Role::Canvas)
        return static_cast<Canvas*>(part);
    return nullptr;
  }

  // In the order of the tree, so that an outer canvas comes before those inside it.
  void Collect() {
    canvasVersion = ObjectWorld::canvasVersion;
    // Objects that get no page this time must not keep pointing at a flag, so all are unhooked
    // before pages are given out again.
    for (size_t i = 0; i < used; ++i)
      if (pages[i]->owner) pages[i]->owner->drawnState = nullptr;
    used = 0;
    for (auto root : ObjectWorld::Roots())
      if (root->IsActive()) {
        AddPage(*root, CanvasOf(*root));
        CollectBelow(*root);
      }
  }
  void CollectBelow(const Object& object) {
    for (auto child : object.Children())
      if (child->IsActive()) {
        // A canvas that isn't separate gets no page; Visit writes its quads into the page around
        // it.
        if (auto canvas = CanvasOf(*child); canvas && canvas->IsSeparate()) AddPage(*child, canvas);
        CollectBelow(*child);
      }
  }

  static bool IsStale(const Page& page) {
    if (page.state) return true;
    for (auto& watch : page.watched)
      if (watch.object->PlacementVersion() != watch.version) return true;
    return false;
  }

  void Rebuild(Page& page) {
    // Cleared before the visit, so that a part calling Changed() while it is drawn marks the page
    // for the next build instead of being forgotten.
    page.state = 0;
    page.watched.clear();
    page.buffer.Clear();
    Palette::Use palette(page.palette);
    Visit(*page.root, page, page.opacity);
    ++rebuilt;
  }

  // A separate canvas inside another writes nothing into the outer page; it only inherits. The
  // opacity doesn't yet contain the group on the canvas's own object, since the inner page
  // multiplies that in itself. Equal values leave the inner page untouched.
  void PassOn(Object& root, float opacity, Page& outer) {
    outer.holdsPages = true;
    auto& palette = Palette::Current();
    for (size_t i = 0; i < used; ++i)
      if (pages[i]->root == &root && (pages[i]->opacity != opacity || pages[i]->palette != palette)) {
        pages[i]->opacity = opacity;
        pages[i]->palette = palette;
        pages[i]->state |= otherLook;
      }
  }

  void Visit(Object& object, Page& page, float opacity) {
    CanvasGroup* group = nullptr;
    RectMask* clip = nullptr;
    Mask* mask = nullptr;
    // Lives until Visit returns, so the children are drawn under this palette too.
    std::optional<Palette::Use> palette;
    // Both lists are shared by the whole recursion and emptied by each Visit, so they must be used
    // up before the first child is visited.
    graphics.clear();
    effects.clear();
    bool any = false;
    for (auto component : object.Components()) {
      auto part = component->AsCanvasPart();
      if (!part || !part->IsActive()) continue;
      any = true;
      switch (part->GetRole()) {
        case CanvasPart::Role::Canvas:
          if (&object != page.root && static_cast<Canvas*>(part)->IsSeparate()) return PassOn(object, opacity, page);
          break;
        case CanvasPart::Role::Group: group = static_cast<CanvasGroup*>(part); break;
        case CanvasPart::Role::Clip: clip = static_cast<RectMask*>(part); break;
        case CanvasPart::Role::Mask: mask = static_cast<Mask*>(part); break;
        case CanvasPart::Role::Graphic: graphics.push_back(static_cast<Graphic*>(part)); break;
        case CanvasPart::Role::Effect: effects.push_back(part); break;
        case CanvasPart::Role::Palette: palette.emplace(static_cast<PaletteScope*>(part)->GetPalette()); break;
      }
      part->drawnIn = &page.state;
    }
    // Objects without an active part write no quads of their own and are not watched.
    if (any) page.watched.push_back({&object, object.PlacementVersion()});
    // Groups multiply down the tree: 0.5 inside 0.5 leaves 0.25.
    if (group) opacity *= group->Alpha();
    if (opacity <= 0 && !page.holdsPages) return;
    auto& buffer = page.buffer;
    // Without a graphic there is no shape to mask with, so the mask is dropped and the children
    // show whole. Setting it to null also skips UseMask and EndMask, which must pair with
    // BeginMask.
    if (mask && !graphics.empty()) buffer.BeginMask(mask->ShowsGraphic());
    else mask = nullptr;
    for (auto graphic : graphics) DrawGraphic(*graphic, buffer, opacity);
    if (mask) buffer.UseMask();
    // Opened after the object's own graphics, so these are not cut, only the children. The clip
    // closes before the mask, as it was opened inside it.
    if (clip) buffer.PushClip(object.World(), clip->Visible(), clip->Fade());
    for (auto child : object.Children())
      if (child->IsActive()) Visit(*child, page, opacity);
    if (clip) buffer.PopClip();
    if (mask) buffer.EndMask();
  }

  void DrawGraphic(Graphic& graphic, DrawBuffer& buffer, float opacity) {
    opacity *= graphic.Opacity();
    auto& at = graphic.Host().World();
    if (opacity <= 0 || !buffer.Visible(at, graphic.DrawnBounds())) return;
    // Without effects the graphic is placed while it is written; otherwise the vertices first stay
    // in the object's units for Place.
    if (effects.empty()) return graphic.Draw(buffer, at, opacity);
    if (!graphic.DrawsOwnEffects()) {
      for (auto effect : effects) {
        auto shadow = dynamic_cast<Shadow*>(effect);
        if (!shadow) continue;
        Vec2 d = shadow->Distance();
        // An Outline is a Shadow as well, so it is asked for here: a distance of (1, -1) gives
        // copies at all four diagonals, a plain shadow just one.
        if (dynamic_cast<Outline*>(effect))
          for (Vec2 side : {Vec2{d.x, d.y}, {-d.x, d.y}, {d.x, -d.y}, {-d.x, -d.y}})
            DrawBelow(graphic, buffer, side, shadow->GetColor(), opacity);
        else DrawBelow(graphic, buffer, d, shadow->GetColor(), opacity);
      }
    }
    Place(graphic, buffer, {}, opacity);
  }

  void DrawBelow(Graphic& graphic, DrawBuffer& buffer, Vec2 offset, Color color, float opacity) {
    auto first = buffer.VertexCount();
    Place(graphic, buffer, offset, opacity);
    // The colour is replaced but the graphic's own alpha stays as a factor, so soft edges and
    // fading carry over: alpha 255 with a shadow of 0.5 becomes 128.
    uint32_t rgb = color.Packed() & 0xffffff;
    for (auto& vertex : buffer.VerticesFrom(first))
      vertex.color = rgb | static_cast<uint32_t>(float(vertex.color >> 24) * color.a + 0.5f) << 24;
  }

  // Through the vertex effects, then to its place.
  void Place(Graphic& graphic, DrawBuffer& buffer, Vec2 offset, float opacity) {
    auto first = buffer.VertexCount();
    graphic.Draw(buffer, {}, opacity);
    // Taken only after Draw, which may make the buffer grow. The offset is added before the
    // placement, so it turns and scales with the object.
    auto vertices = buffer.VerticesFrom(first);
    for (auto effect : effects)
      if (auto modifier = dynamic_cast<VertexEffect*>(effect)) modifier->Modify(vertices, graphic);
    auto& at = graphic.Host().World();
    for (auto& vertex : vertices) vertex.position = at.Apply(vertex.position + offset);
  }

  void Add(Camera* camera, const CameraView& view) {
    list.SetCamera(view);
    for (size_t i = 0; i < used; ++i) {
      auto& page = *pages[i];
      // Objects outside of any canvas belong to the main camera and sort at 0.
      if (page.buffer.Empty() || (page.canvas ? page.canvas->GetCamera() : Camera::Main()) != camera) continue;
      list.Add(page.canvas ? page.canvas->SortingOrder() : 0, view.Depth(page.root->World().origin), page.buffer);
    }
    // What is scaled to nothing has no place, either.
    for (auto drawable : Drawables())
      if (Shows(camera, drawable->Host().layer) && drawable->Host().World().x.Length() > 0) drawable->Draw(list);
  }

  // Each layer is shown by the first camera that has it.
  static bool Shows(const Camera* camera, int layer) {
    if (!camera) return true;
    // The drawing order decides: if two cameras list layer 3, only the earlier one shows it. A
    // layer that no camera lists is not drawn.
    for (auto candidate : Camera::All())
      if (std::ranges::find(candidate->layers, layer) != candidate->layers.end()) return candidate == camera;
    return false;
  }

  // The first used ones are in use, in tree order. They are held by pointer because parts and
  // objects keep the address of a page's state while this vector grows.
  std::vector<std::unique_ptr<Page>> pages;
  size_t used = 0;
  uint32_t canvasVersion = 0xffffffff;
  PaletteRef base;
  std::vector<Graphic*> graphics;          // of the object that is being visited
  std::vector<CanvasPart*> effects;
};

static CanvasDrawer& Drawer() {
  // Never destroyed, so the flags that parts point to outlive them even when the program ends.
  static auto& drawer = *new CanvasDrawer;
  return drawer;
}

DrawList& Drawing::Build() { return Drawer().Build(); }

// Who looked last: in which frame, and at how many pixels.
static struct {
  // Half the minimum, since subtracting the minimum itself from a frame number would overflow; the
  // distance is still far above any limit in Remember.
  int64_t frame = std::numeric_limits<int64_t>::min() / 2;
  int width = 0, height = 0;
} seen;
int Drawing::RebuiltCanvases() { return Drawer().rebuilt; }

// For a picture so many pixels high.
static DrawList& BuildAt(int height) {
  static const PropertyId unit("_Unit");
  // Pixels for each unit of the screen's height: 1080 pixels for 720 units give 1.5.
  Material::SetGlobalFloat(unit, static_cast<float>(height) / ObjectWorld::ScreenSize().y);
  return Drawing::Build();
}

void Drawing::Show(Window& window) {
  auto& renderer = Renderer::Get();
  auto area = window.Picture();
  renderer.ClearWindow(area.windowWidth, area.windowHeight, {0, 0, 0, 1});
  Renderer::Target target{nullptr, area.x, area.y, area.width, area.height};
  static RenderTextureRef& reduced = *new RenderTextureRef;
  // The full size in the window is noted, not the reduced one, so Remember makes its texture at
  // full size.
  seen = {Time::Frame(), area.width, area.height};
  if (float scale = window.RenderScale(); scale == 1) {
    reduced.reset();
    renderer.Draw(BuildAt(area.height), target);
  } else {
    // At least one pixel each way, however small the scale. The texture is made anew only when its
    // size changes and let go when the scale is 1 again.
    int width = std::max(static_cast<int>(area.width * scale), 1), height = std::max(static_cast<int>(area.height * scale), 1);
    if (!reduced || reduced->Width() != width || reduced->Height() != height) reduced = std::make_shared<RenderTexture>(width, height);
    renderer.Draw(BuildAt(height), {reduced.get(), 0, 0, width, height});
    renderer.Show(*reduced, target);
  }
  window.Show();
}

Picture Drawing::Capture(int width, int height) {
  seen = {Time::Frame(), width, height};
  return Renderer::Get().Capture(BuildAt(height), width, height);
}

// Draws the scene once more into a texture the size of the canvas area, leaving out the given
// objects. Returns none if nobody has looked for 3600 frames, a minute at 60 a second.
RenderTextureRef Drawing::Remember(std::vector<Ref<Object>> without) {
  constexpr int64_t attention = 3600;            // frames
  if (Time::Frame() - seen.frame > attention) return nullptr;
  std::erase(without, nullptr);
  std::vector<Vec3> scales;
  for (auto& object : without) {
    scales.push_back(object->Scale());
    // Scale 0 hides an object without switching it off, so no OnDisable runs; Add skips drawables
    // of that size.
    object->SetScale(0);
  }
  Vec2 screen = ObjectWorld::ScreenSize(), canvas = ObjectWorld::CanvasSize();
  // Takes the pixel density last seen: 1000 pixels for 1000 units and a canvas of 1200 give 1200
  // pixels, with the screen's part starting at (1200 - 1000) / 2 = 100.
  int width = std::max(static_cast<int>(std::lround(seen.width * canvas.x / screen.x)), 1),
      height = std::max(static_cast<int>(std::lround(seen.height * canvas.y / screen.y)), 1);
  auto picture = std::make_shared<RenderTexture>(width, height);
  Renderer::Get().DrawScreen(
    BuildAt(seen.height), {picture.get(), (width - seen.width) / 2, (height - seen.height) / 2, seen.width, seen.height});
  // Backwards, because of duplicates: the second entry of the same object has stored 0, and the
  // first one, restored last, brings the true scale back.
  for (size_t i = without.size(); i-- > 0;) without[i]->SetScale(scales[i]);
  return picture;
}

}
