#pragma once
// A picture and the ways to paint on it. x runs right, y runs down, as on paper.
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "Shape.h"

typedef struct _cairo cairo_t;
typedef struct _cairo_surface cairo_surface_t;

namespace World::Art {

using Engine::Color;
using Engine::Lerp;

inline Color Rgb(uint32_t hex, float alpha = 1) { return Color::Hex(hex, alpha); }
// Lighter (above 0) or darker (below 0) the way paint does it: shadows turn cool and rich, lights turn warm and pale.
Color Tone(Color color, float amount);
// The colours in which skin is drawn and shaded.
Color SkinLine(Color skin);
Color SkinShade(Color skin);
Color Turn(Color color, float degrees, float saturation = 1, float lightness = 0);

// How an area is coloured: flat, or blended between stops along a line or from a centre outwards.
struct Brush {
  struct Stop {
    float at;
    Color color;
  };
  enum class Kind { Flat, Line, Round } kind = Kind::Flat;
  Vec2 from, to;
  float radius = 0;
  std::vector<Stop> stops;

  Brush(Color flat) : stops{{0, flat}} {}
  static Brush Line(Vec2 from, Vec2 to, std::vector<Stop> stops);
  static Brush Down(float top, float bottom, std::vector<Stop> stops) { return Line({0, top}, {0, bottom}, std::move(stops)); }
  static Brush Round(Vec2 center, float radius, std::vector<Stop> stops);
};

enum class Blend { Over, Add, Multiply, Screen, SoftLight, Overlay, Erase, Inside };

// Families to write with.
inline const std::string heavy = "M PLUS 1 Black", bold = "M PLUS 1 ExtraBold", plain = "M PLUS 1 Medium";

class Canvas {
public:
  Canvas(int width, int height);
  // Until it goes, this thread's new canvases have so many dots to the unit: the same picture, only finer.
  class Finer {
  public:
    explicit Finer(float dots) : before(std::exchange(dotsOfNew, dots)) {}
    ~Finer() { dotsOfNew = before; }
    Finer(const Finer&) = delete;
  private:
    float before;
  };
  Canvas(Canvas&& other) noexcept;
  Canvas& operator=(Canvas&& other) noexcept;
  ~Canvas();
  int Width() const { return width; }
  int Height() const { return height; }
  float Dots() const { return dots; }          // to the unit

  void Fill(const Points& area, const Brush& brush, Blend blend = Blend::Over);
  void FillAll(const Brush& brush, Blend blend = Blend::Over);
  // A stroke that swells towards its middle: `start` and `end` are the shares of the width left at its ends.
  void Ink(const Points& line, float width, const Brush& brush, float start = 0, float end = 0);
  void Outline(const Points& area, float width, const Brush& brush);        // even, round joints, closed
  void Stroke(const Points& line, float width, const Brush& brush);         // even, round ends
  // Around an area, thin where the light falls on it (from the upper left) and heavy in its shade.
  void Contour(const Points& area, float width, const Brush& brush);
  // Factor on the width of Ink and Outline: close-ups take finer lines, small figures stronger ones.
  void LineScale(float factor) { lineScale = factor; }
  float LineScale() const { return lineScale; }
  // A soft spot that fades to nothing at its edge.
  void Glow(Vec2 center, float rx, float ry, Color color, Blend blend = Blend::Over, float degrees = 0);
  void Draw(const Canvas& picture, Vec2 at = {}, float scale = 1, float alpha = 1, Blend blend = Blend::Over, float degrees = 0);

  // Restores clip and placement when it goes.
  class State {
  public:
    explicit State(Canvas* canvas);
    State(State&& other) noexcept : canvas(std::exchange(other.canvas, nullptr)) {}
    ~State();
  private:
    Canvas* canvas;
  };
  [[nodiscard]] State Clip(const Points& area);
  [[nodiscard]] State Place(Vec2 at, float scale = 1, float degrees = 0, bool mirrored = false);
  // Until it goes, every point is moved by `map`, which works in the placement of this moment: bodies sway and lean by it.
  class Bent {
  public:
    explicit Bent(Canvas* canvas) : canvas(canvas) {}
    Bent(Bent&& other) noexcept : canvas(std::exchange(other.canvas, nullptr)) {}
    ~Bent() {
      if (canvas) canvas->bend = nullptr;
    }
  private:
    Canvas* canvas;
  };
  [[nodiscard]] Bent Bend(std::function<Vec2(Vec2)> map);
  // What is painted until it goes is put down as one sheet.
  class Sheet {
  public:
    Sheet(Canvas* canvas, float alpha, Points mask = {});
    ~Sheet();
    Sheet(const Sheet&) = delete;
  private:
    Canvas* canvas;
    float alpha;
    Points mask;
  };
  [[nodiscard]] Sheet Group(float alpha = 1) { return Sheet(this, alpha); }
  // The same, cut out along `mask`: unlike under a clip, what lies below does not shine through at the cut.
  [[nodiscard]] Sheet Within(Points mask) { return Sheet(this, 1, std::move(mask)); }

  // Text as outlines, its letters side by side from (0, 0): to bend, to stack, to colour one by one.
  static std::vector<std::vector<Points>> Letters(const std::string& text, float size, const std::string& font = heavy, float spacing = 0);
  // Several closed lines as one area with holes.
  void Fill(const std::vector<Points>& areas, const Brush& brush, Blend blend = Blend::Over);
  void Outline(const std::vector<Points>& areas, float width, const Brush& brush);
  static float TextWidth(const std::string& text, float size, const std::string& font = heavy, float spacing = 0);
  // `at` is the middle of the base line when centred, else its left end.
  void Text(const std::string& text, Vec2 at, float size, const Brush& brush, const std::string& font = heavy, bool centred = true,
    float outline = 0, const Brush& outlineBrush = Color{}, float spacing = 0);

  // Pixels, premultiplied, 0xAARRGGBB; of a finer canvas there are more than its width and height say.
  uint32_t* Pixels();
  const uint32_t* Pixels() const;
  Canvas Copy() const;
  Canvas Cut(int x, int y, int width, int height) const;
  Canvas Scaled(int width, int height) const;
  void Blur(float radius);
  // Keeps only the alpha and gives it one colour.
  Canvas Silhouette(Color color) const;
  bool Save(const std::filesystem::path& file) const;   // .png, .jpg by its ending

private:
  cairo_surface_t* surface = nullptr;
  cairo_t* cr = nullptr;
  static thread_local float dotsOfNew;
  int width, height;
  float dots = dotsOfNew;
  int DotsAcross() const { return static_cast<int>(std::lround(static_cast<float>(width) * dots)); }
  int DotsDown() const { return static_cast<int>(std::lround(static_cast<float>(height) * dots)); }
  float lineScale = 1;
  std::function<Vec2(Vec2)> bend;
  double bendPlace[6] = {};
  void trace(const Points& points, bool closed, bool more = false);
  void use(const Brush& brush);
  void mix(Blend blend, const std::function<void()>& paint);
};

}
