#pragma once
// Quads ready to be drawn, with what they need: texture, material, clip, mask. Writing them makes no call to the graphics
// device and, once warm, no allocation. A buffer may be kept and drawn again as long as what it shows stays alive.
#include "Material.h"
#include "Sprite.h"
#include "../core/Enumeration.h"

namespace Engine {

// Radius of each corner.
struct Corners {
  float topLeft = 0, topRight = 0, bottomRight = 0, bottomLeft = 0;
  Corners() = default;
  Corners(float all) : topLeft(all), topRight(all), bottomRight(all), bottomLeft(all) {}
  Corners(float topLeft, float topRight, float bottomRight, float bottomLeft)
    : topLeft(topLeft), topRight(topRight), bottomRight(bottomRight), bottomLeft(bottomLeft) {}
  bool operator==(const Corners&) const = default;
  static bool FromText(Corners& value, std::string_view text);   // one number for all, or all four
  std::string ToText() const;
};

ENUMERATION(PanelPattern, uint8_t, None, Dots, Stripes, Checks)

// The dress of a rounded surface, from the lowest layer to the highest. What is clear costs nothing.
struct PanelStyle {
  Corners radius;
  Color shadowColor{0, 0, 0, 0};
  Vec2 shadowOffset;                 // from below the lip
  float shadowBlur = 0, shadowSpread = 0;
  Color lipColor{0, 0, 0, 0};        // the thickness seen below the surface
  float lip = 0;
  Color color, endColor;             // gradient
  float angle = 0;                   // its direction: 0 runs down, 90 to the right
  PanelPattern pattern = PanelPattern::None;
  Color patternColor{1, 1, 1, 0.15f};
  float patternSize = 24;
  Color glowColor{1, 1, 1, 0};       // light along the inner edge, from where glowOffset points away
  Vec2 glowOffset{0, -3};
  float glowBlur = 4;
  Color borderColor;
  float border = 0;
};

// One glyph of a distance-field page.
struct GlyphQuad {
  Rect box;                          // where, in the text's own units
  Rect region;                       // texture coordinates
  const Texture* page = nullptr;
  uint32_t color = 0xffffffff;       // Color::Packed
  float slant = 0;                   // how far the upper edge leans to the right
};

struct TextStyle {
  Color color;                       // multiplied with each glyph's own
  float weight = 0;                  // thickens the letters, in units of the text
  Color outlineColor{0, 0, 0, 0};
  float outline = 0;
  Color shadowColor{0, 0, 0, 0};
  Vec2 shadowOffset;
  float shadowBlur = 0, shadowSpread = 0;
  float fieldRange = 16;             // texels between "far outside" (0) and "deep inside" (1) on the page
};

enum class Surface : uint8_t { Picture, Glyph, Shape, RoundedPicture };

struct Vertex {
  Vec3 position;
  Vec2 texture;                      // of a shape: half its size
  uint32_t color;
  Vec2 local;                        // 0 to 1 across the element; of a shape: units from its centre
  int16_t data[8];                   // by surface, see Shaders.cpp
  Surface surface;
  uint8_t additive, unit, extra;
  void SetNormal(Vec3 n) {
    for (int i = 0; i < 3; ++i) data[i] = static_cast<int16_t>(std::clamp((&n.x)[i] * 1024, -32767.f, 32767.f));
  }
};

struct QuadLook {
  const Texture* texture = nullptr;  // none: white
  const Material* material = nullptr;
  bool additive = false;             // adds light instead of covering
};

class DrawBuffer {
public:
  void Clear();
  bool Empty() const { return items.empty(); }

  // Room for quads: four vertices each, lower left, upper left, upper right, lower right. Valid until the next call.
  Vertex* Quads(const QuadLook& look, Surface surface, uint32_t count);

  void AddPicture(const Placement& at, Rect box, Rect coordinates, Color color, const QuadLook& look);
  void AddRoundedPicture(const Placement& at, Rect box, Rect coordinates, Corners radius, Color color, const QuadLook& look);
  // Borders in units of the box; they shrink when the box is smaller than they are together.
  void AddSliced(const Placement& at, Rect box, const Sprite& sprite, Edges border, bool fillCenter, Color color, const QuadLook& look);
  void AddPanel(const Placement& at, Rect box, const PanelStyle& style, Color tint, const Material* material = nullptr);
  // Shadows and outlines of all glyphs first, then the faces, so that no letter darkens its neighbour.
  void AddText(
    const Placement& at, std::span<const GlyphQuad> glyphs, const TextStyle& style, float opacity, const Material* material = nullptr);
  // Triangles by index, three each.
  void AddTriangles(const Placement& at, std::span<const Vec3> points, std::span<const Vec2> coordinates, std::span<const uint32_t> colors,
    std::span<const uint16_t> indices, const QuadLook& look);

  // Everything between push and pop shows only inside the rectangle (its bounds, where it is turned); nested ones intersect.
  // Towards a side it may fade away, so many units long.
  void PushClip(const Placement& at, Rect box, Edges fade = {});
  void PopClip();
  // False when nothing at all of the rectangle could be seen through the present clip.
  bool Visible(const Placement& at, Rect box) const;

  // A mask of any form: what is drawn after BeginMask is the form, what is drawn after UseMask shows only where the form is.
  void BeginMask(bool showForm);
  void UseMask();
  void EndMask();

  struct Clip {
    Vec3 low, high;
  };
  struct Window : Clip {
    static constexpr float far = 1e5f;
    // Where everything is gone, and from where on it is seen in full: outside of all that is drawn when it does not fade.
    Edges gone{-far, far, far, -far}, full{1 - far, far - 1, far - 1, 1 - far};
    bool Fades() const { return gone != Window{}.gone; }
    bool operator==(const Window& other) const {
      return low == other.low && high == other.high && gone == other.gone && full == other.full;
    }
  };
  enum class Stencil : uint8_t { Test, Write, WriteHidden, Erase };
  struct Item {
    const Texture* texture;
    const Material* material;
    uint32_t first, count;           // vertices
    uint16_t clip;                   // 0: none
    uint8_t mask;                    // how many masks enclose it
    Stencil stencil;
    Surface surface;
    bool additive;
  };
  std::span<const Item> Items() const { return items; }
  const Vertex* Vertices() const { return vertices.data(); }
  uint32_t VertexCount() const { return used; }
  // to change what was just added
  std::span<Vertex> VerticesFrom(uint32_t first) { return std::span(vertices).subspan(first, used - first); }
  const Window& WindowAt(uint16_t index) const { return windows[index]; }
  void Split() { split = true; }     // the next quads begin an item of their own

private:
  friend class DrawList;
  void AddShape(
    const Placement& at, Rect box, const Corners& radius, const Color corners[4], const struct ShapeCut& cut, const QuadLook& look);

  std::vector<Vertex> vertices;
  uint32_t used = 0;
  std::vector<Item> items;
  std::vector<Window> windows{1};
  std::vector<uint16_t> openClips;
  struct OpenMask {
    uint32_t firstItem, lastItem;
  };
  std::vector<OpenMask> openMasks;
  uint16_t clip = 0;
  uint8_t mask = 0;
  Stencil stencil = Stencil::Test;
  bool split = false;
};

}
