/*
 * Makes the things a figure carries as printed meshes and sets them into her hands, on her head or
 * before her chest. AddHeld asks a Holder first for what her stance demands, and for the prop of
 * the pose just when that adds nothing. Either way a frame is worked out from the bones, a Thing
 * is opened there, and a builder adds its parts to the list of bodies. MakeThing runs the builders
 * of props without a person, at the origin. Pictures on the surfaces are kept as functions to be
 * painted later, so they carry copies of what they use.
 */
#include "Hands.h"
#include "Person.h"

namespace World::Form {

// Things are built around what is held: y runs down, z out of their front.
namespace Held {

using Art::Canvas;
using Art::Rgb;
using Art::Tone;

class Thing {
public:
  Thing(Bodies& bodies, const Frame& place, bool givesShadow) : bodies(bodies), place(place), givesShadow(givesShadow) {}
  // Moves the mesh to the place of the thing and appends it as one more body. A print is not run
  // here: the painter keeps copies of it and of the canvas size, since it is called later, once
  // the number of dots is known.
  void Add(Mesh mesh, Color color, Stuff stuff = Stuff::Silk, std::function<void(Canvas&)> print = nullptr, int width = 0, int height = 0) {
    // Boards bring their own lines with them.
    Material material{.stuff = stuff, .color = color, .lineWidth = color.a < 0.5f ? 0.f : 1, .givesShadow = givesShadow};
    if (print)
      material.painter = [=](float dots, const Frame&) {
        // Lives until the painter returns, so it spans both the making of the canvas and the
        // painting. 2 dots ask for 2.6, and the limits hold the value between 0.5 and 6.
        Canvas::Finer finer(std::clamp(dots * 1.3f, 0.5f, 6.f));
        auto canvas = std::make_shared<Canvas>(width, height);
        print(*canvas);
        return canvas;
      };
    bodies.push_back({mesh.Placed(place), std::move(material)});
  }

private:
  Bodies& bodies;
  Frame place;
  bool givesShadow;
};

// Turned on a lathe: half its breadth at each height, from the top.
Mesh lathe(const std::vector<Vec2>& profile, Vec3 at = {}) {
  // There is one row for each point of the profile, so v times steps lands on a whole index.
  // lround is needed because a result such as 1.9999 would otherwise be cut down to the point
  // before.
  int steps = (int)profile.size() - 1;
  return Sheet(
    22, steps,
    [&](float u, float v) {
      auto [r, y] = profile[(size_t)std::lround(v * steps)];
      float a = u * 2 * Engine::pi;
      return at + Vec3{r * std::sin(a), y, r * std::cos(a)};
    },
    true);
}

Mesh ball(Vec3 at, float r) {
  std::vector<Vec2> profile;
  for (int i = 0; i <= 10; i++) profile.push_back({r * std::sin(i * Engine::pi / 10), -r * std::cos(i * Engine::pi / 10)});
  return lathe(profile, at);
}

Mesh stick(Vec3 from, Vec3 to, float thick) {
  return Tube(Curve({from, to}, 4), [=](float) { return Section{thick, thick}; }, [](float) { return Vec3{1, 0, 0.1f}; }, 10);
}

// A block with soft edges; what is printed on it lies on its front and its back.
Mesh block(Vec3 half, float soft, Vec3 at = {}) {
  Mesh mesh;
  for (int side = 0; side < 6; side++) {
    int axis = side / 2;
    float sign = side % 2 ? -1 : 1;
    Mesh face = Sheet(3, 3, [&](float u, float v) {
      // Three steps give 0, 1/3, 2/3 and 1, which fall into the four cases: one edge, the start of
      // the flat part, its end and the other edge. Another number of steps would need other
      // limits.
      auto edge = [&](float t, float half) { return t < 0.2f ? -half : t < 0.5f ? soft - half : t < 0.8f ? half - soft : half; };
      if (axis == 0) return Vec3{sign * half.x, edge(v, half.y), -sign * edge(u, half.z)};
      if (axis == 1) return Vec3{edge(u, half.x), sign * half.y, -sign * edge(v, half.z)};
      return Vec3{sign * edge(u, half.x), edge(v, half.y), sign * half.z};
    });
    for (auto& point : face.points) {
      // Points are pulled back into a block that is smaller by `soft` and pushed out again by
      // `soft` along the way they came, which rounds edges and corners. `soft` must not exceed the
      // smallest half: 1.4 on a half depth of 1.6 leaves the limits -0.2 and 0.2, a larger one
      // would swap them.
      Vec3 p = point.at,
           inner{std::clamp(p.x, soft - half.x, half.x - soft), std::clamp(p.y, soft - half.y, half.y - soft),
             std::clamp(p.z, soft - half.z, half.z - soft)};
      point.normal = Unit(p - inner);
      point.at = at + inner + point.normal * soft;
      // Front and back read the picture by the same x, so from behind it is seen mirrored. The
      // other sides take the colour of its first corner.
      point.paint = axis == 2 ? Vec2{0.5f + p.x / half.x / 2, 0.5f + p.y / half.y / 2} : Vec2{0, 0};
    }
    mesh.Add(face);
  }
  return mesh;
}

// Sawn out of a board: what is painted on its front, with the colour of the wood behind.
void board(Thing& thing, float width, float height, float thick, Color wood, const std::function<void(Canvas&)>& paint) {
  auto sheet = [&](float z) { return Sheet(4, 8, [=](float u, float v) { return Vec3{(u - 0.5f) * width, (v - 0.5f) * height, z}; }); };
  // The thickness is a pile of sheets 1.5 apart, with the outline of the picture filled in wood; a
  // board of 13 takes nine of them. The sheets' own colour is almost clear, which also makes Thing
  // leave out the lines around them.
  for (float z = -thick / 2; z < thick / 2; z += 1.5f)
    thing.Add(
      sheet(z), wood.WithAlpha(0.002f), Stuff::Flat,
      [=](Canvas& c) {
        paint(c);
        c = c.Silhouette(wood);
      },
      (int)width, (int)height);
  thing.Add(sheet(thick / 2), wood.WithAlpha(0.002f), Stuff::Cloth, paint, (int)width, (int)height);
  thing.Add(
    sheet(-thick / 2).Flipped(), wood.WithAlpha(0.002f), Stuff::Cloth,
    [=](Canvas& c) {
      paint(c);
      c = c.Silhouette(wood);
    },
    (int)width, (int)height);
}

void microphone(Thing& thing, Color main) {
  thing.Add(lathe({{0.1f, -44}, {6.6f, -43}, {7, -38}, {5.6f, 4}, {4.4f, 34}, {3.6f, 38}, {0.1f, 38}}), main);
  thing.Add(lathe({{8.4f, -47}, {8.8f, -45}, {8.4f, -42}, {7, -41}}), Rgb(0xFFDC8A), Stuff::Metal);
  thing.Add(
    ball({0, -55, 0}, 11.5f), Rgb(0xC9CFE6), Stuff::Metal,
    [](Canvas& c) {
      // Lines lean by 60 over the height of 60, so they start as far out as -64 and 184. With
      // fewer of them, corners of the 120 wide picture would stay bare.
      for (int i = -8; i < 24; i++) {
        c.Stroke({{i * 8.f, 0}, {i * 8.f + 60, 60}}, 1.3f, Rgb(0x6A6F98, 0.7f));
        c.Stroke({{i * 8.f, 0}, {i * 8.f - 60, 60}}, 1.3f, Rgb(0x6A6F98, 0.7f));
      }
    },
    120, 60);
}

void drink(Thing& thing, Color main) {
  thing.Add(lathe({{0.1f, -46}, {15, -46}, {16.6f, -44}, {16.6f, -40}, {15.6f, -39}}), Rgb(0xFFFFFF));
  thing.Add(
    lathe({{15, -41}, {14.6f, -30}, {13.4f, 0}, {12, 28}, {11, 31}, {0.1f, 31}}), Art::Lerp(main, Rgb(0xFFFFFF), 0.25f), Stuff::Silk,
    [=](Canvas& c) {
      c.Fill(Art::Box(0, 0, 90, 9), Rgb(0xFFFFFF, 0.9f));
      // x = 0 and x = 90 are the seam where the round begins, which lies at the front. Half a
      // heart on both edges makes one whole, larger heart there.
      for (float x : {0.f, 90.f}) c.Fill(Art::Heart({x, 26}, 8), Rgb(0xFFFFFF));
      for (int i = 1; i < 6; i++) c.Fill(Art::Heart({i * 15.f, 26}, 5), Rgb(0xFFFFFF, 0.8f));
    },
    90, 72);
  thing.Add(stick({3, -44, 0}, {9, -76, 3}, 1.8f), Tone(main, 0.3f));
}

void cup(Thing& thing) {
  thing.Add(Tube(
              Curve({{14, -18, 0}, {27, -20, 0}, {30, -6, 0}, {24, 6, 0}, {13, 4, 0}}, 14), [](float) { return Section{2.6f, 2.6f}; },
              [](float) { return Vec3{0, 0, 1}; }, 10),
    Rgb(0xFFFDF6));
  thing.Add(
    lathe({{0.1f, -22}, {16, -22}, {16.6f, -30}, {19, -30}, {19.4f, -27}, {19.2f, 0}, {17, 11}, {13, 14}, {0.1f, 14}}), Rgb(0xFFFDF6));
}

void dumplings(Thing& thing) {
  thing.Add(stick({0, 30, 0}, {0, -84, 0}, 1.5f), Rgb(0xE8C48A));
  // Balls 22 across stand 20 apart and so press into one another. The stick ends at -84, 3 above
  // the last.
  for (int i = 0; i < 3; i++) thing.Add(ball({0, -30 - i * 20.f, 0}, 11), Rgb(i == 0 ? 0xB8DC8A : i == 1 ? 0xFFFBF0 : 0xFFB4C8));
}

void crepe(Thing& thing, Color main) {
  thing.Add(lathe({{19, -44}, {17, -30}, {9, 6}, {1.5f, 34}, {0.1f, 36}}), Rgb(0xF6D08C), Stuff::Cloth);
  thing.Add(lathe({{15.4f, -18}, {12, 0}, {3, 34}, {0.1f, 38}}), Art::Lerp(main, Rgb(0xFFFFFF), 0.3f), Stuff::Cloth);
  for (Vec3 p : {Vec3{-9, -48, 3}, {8, -49, 5}, {0, -52, -6}}) thing.Add(ball(p, 10.5f), Rgb(0xFFFFFF));
  thing.Add(ball({2, -58, 6}, 6), Rgb(0xF0465A));
}

void cookie(Thing& thing) {
  Mesh disc = lathe({{0.1f, -3}, {15, -3}, {17.5f, -1.5f}, {17.5f, 1.5f}, {15, 3}, {0.1f, 3}});
  // A lathe turns around y. This frame lays that axis along z, so the flat side faces the front at
  // z = 3, and the small balls below are half sunk into it.
  thing.Add(disc.Placed({{1, 0, 0}, {0, 0, 1}, {0, -1, 0}, {0, -16, 0}}), Rgb(0xE8B070), Stuff::Cloth);
  for (Vec3 p : {Vec3{-7, -21, 3}, {5, -25, 3}, {8, -13, 3}, {-3, -10, 3}, {-10, -13, 3}, {0, -18, 3}})
    thing.Add(ball(p, 2.2f), Rgb(0x6A3A2A));
}

// Two smooth domes with a crumbly foot each, and cream between.
void macaron(Thing& thing) {
  Color shell = Rgb(0xFF9CBE);
  for (float s : {-1.f, 1.f}) {
    auto placed = [&](Mesh half) { return s > 0 ? half.Placed({{1, 0, 0}, {0, -1, 0}, {0, 0, 1}, {}}) : half; };
    thing.Add(placed(lathe({{0.1f, -18}, {8, -17.4f}, {15, -15}, {19.4f, -11}, {20.4f, -7.6f}})), shell, Stuff::Silk);
    thing.Add(placed(Sheet(
                60, 2,
                [](float u, float v) {
                  // 15 crumbs go around, strongest at half the height of the foot, where r reaches
                  // 20.6 + 1.3 * 1.5 = 22.55. At both edges they fade to an even 20.6, or the foot
                  // would end in a ragged line.
                  float a = u * 2 * Engine::pi, r = 20.6f + 1.3f * std::sin(v * Engine::pi) * (1 + 0.5f * std::sin(a * 15));
                  return Vec3{r * std::sin(a), Lerp(-7.6f, -3.4f, v), r * std::cos(a)};
                },
                true)),
      Tone(shell, -0.18f));
  }
  thing.Add(lathe({{18, -4}, {19.4f, 0}, {18, 4}}), Rgb(0xFFFBF0));
}

void book(Thing& thing, Color color) {
  Color main = Tone(color, -0.5f);
  // Open towards her.
  for (float s : {-1.f, 1.f}) {
    // The halves are tilted by 16 degrees in opposite directions: the spine comes to about z =
    // 0.4, while the outer edges go back to about -14.4, towards her.
    float a = s * 16 * Engine::pi / 180;
    Frame half{{std::cos(a), 0, -std::sin(a)}, {0, 1, 0}, {std::sin(a), 0, std::cos(a)}, {s * 27, 0, -7}};
    thing.Add(
      block({27, 37, 1.6f}, 1.4f).Placed(half), main, Stuff::Cloth,
      [=](Canvas& c) {
        c.Outline(Art::Box(5, 5, 98, 138, 6), 2.4f, Tone(main, 0.6f));
        if (s < 0) return c.Fill(Art::Star({54, 60}, 20, 10, 5), Tone(main, 0.6f));
        c.Fill(Art::Box(24, 40, 60, 6, 3), Tone(main, 0.6f));
        c.Fill(Art::Box(34, 54, 40, 4, 2), Tone(main, 0.6f));
      },
      108, 148);
    // Set 4.4 behind the middle of the cover, the pages reach forward to -1.4. The back of the
    // cover is at -1.6, so the two overlap and no slit shows.
    thing.Add(
      block({25, 35, 3}, 1).Placed(half * Frame{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {0, 0, -4.4f}}), Rgb(0xFFFCF0), Stuff::Cloth,
      [=](Canvas& c) {
        for (int i = 0; i < 9; i++) c.Ink({{14, 18 + i * 13.f}, {i == 8 ? 50.f : 86.f, 18 + i * 13.f}}, 2.2f, Tone(main, 0.35f), 1, 1);
      },
      100, 140);
  }
}

void gift(Thing& thing, Color main) {
  Color ribbon = Tone(main, -0.05f);
  thing.Add(
    block({40, 28, 28}, 3, {0, 8, 0}), Rgb(0xFFFDF8), Stuff::Cloth,
    [=](Canvas& c) {
      for (int i = 0; i < 40; i++) c.Fill(Art::Ellipse({(i % 8) * 24.f + (i / 8 % 2) * 12, (i / 8) * 24.f + 10}, 4, 4), Tone(main, 0.6f));
    },
    170, 120);
  thing.Add(block({43, 6, 31}, 2.5f, {0, -20, 0}), Tone(main, 0.35f));
  // Ribbons are a little larger than what they go around: 29 deep over the box's 28, and 31.8 over
  // the lid's 31. With equal sizes both surfaces would lie in one plane and fight for the same
  // dots.
  thing.Add(block({6, 29, 29}, 1.5f, {0, 8, 0}), ribbon);
  thing.Add(block({7, 6.8f, 31.8f}, 1.5f, {0, -20, 0}), ribbon);
  for (float s : {-1.f, 1.f})
    thing.Add(Sheet(14, 6,
                [=](float u, float v) {
                  float a = u * 2 * Engine::pi, wide = std::sin(a / 2);
                  return Vec3{
                    s * 24 * wide * (1.1f - 0.3f * std::cos(a)), -30 - 9 * std::sin(a) * wide - 5 * wide, (v - 0.5f) * 18 * (0.4f + wide)};
                })
                .Thick(1.2f),
      ribbon);
  thing.Add(ball({0, -30, 4}, 5.5f), ribbon);
}

// Cream in her colour hangs from the rim; hearts run around the side.
void iceCake(Canvas& c, Color main) {
  Color icing = Tone(main, 0.42f);
  c.Fill(Art::Box(-4, 46, 488, 24), icing);
  // 20 drips of 24 fill the 480 of the picture, so the pattern closes around the cake. Even ones
  // end at y = 85, odd ones at 78, and the hearts sit below the shorter.
  for (int i = 0; i < 20; i++) {
    float x = i * 24 + 12.f;
    c.Fill(Art::Box(x - 9, 60, 18, i % 2 ? 18 : 25, 9), icing);
    if (i % 2) c.Fill(Art::Heart({x, 97}, 6), Tone(main, 0.25f));
  }
  c.Fill(Art::Box(-4, 111, 488, 13), icing);
}

// The candles stand in a bow behind a chocolate with a heart: none hides another.
void cake(Thing& thing, Color main) {
  thing.Add(lathe({{50, 26}, {52, 27}, {50, 29}, {26, 33}, {0.1f, 33}}), Rgb(0xF4F6FF));
  thing.Add(
    lathe({{0.1f, 26}, {50, 26}}), Rgb(0xF4F6FF), Stuff::Cloth, [=](Canvas& c) { c.Fill(Art::Box(0, 0, 120, 111), Tone(main, 0.6f)); }, 120,
    120);
  thing.Add(
    lathe({{0.1f, -10}, {34, -10}, {38, -8}, {39, -4}, {39, 6}, {39, 16}, {39, 26}}), Rgb(0xFFFDF8), Stuff::Cloth,
    [=](Canvas& c) { iceCake(c, main); }, 480, 120);
  for (int i = 0; i < 10; i++) {
    float a = i * 2 * Engine::pi / 10;
    Vec3 p{31 * std::sin(a), -13, 31 * std::cos(a)};
    thing.Add(lathe({{0.1f, -7}, {3, -4}, {6.6f, 0}, {7.4f, 3}, {5, 5}}, p), Rgb(0xFFFFFF));
    if (i % 2) thing.Add(ball(p + Vec3{0, -8, 0}, 5.2f), Rgb(0xF0465A));
  }
  for (int i = 0; i < 5; i++) {
    Vec3 p{(i - 2) * 10.5f, 0, -14 + std::abs(i - 2) * 4.f};
    thing.Add(stick(p + Vec3{0, -10, 0}, p + Vec3{0, -42, 0}, 1.9f), i % 2 ? Tone(main, 0.5f) : main);
    thing.Add(lathe({{0.1f, -57}, {2, -51}, {3.2f, -46}, {2, -43}, {0.1f, -42}}, p), Rgb(0xFFA63C), Stuff::Flat);
    // The bright core is moved forward by 2.6 and so reaches 4, past the 3.2 of the larger flame,
    // which would otherwise swallow it.
    thing.Add(lathe({{0.1f, -51}, {1.4f, -47}, {0.1f, -43}}, p + Vec3{0, 0, 2.6f}), Rgb(0xFFF3B0), Stuff::Flat);
  }
  thing.Add(
    block({14, 9, 1.4f}, 1.2f, {0, -23, 19}), Rgb(0x7A4230), Stuff::Silk,
    [](Canvas& c) { c.Fill(Art::Heart({56, 36}, 22), Rgb(0xFFF3E0)); }, 112, 72);
}

void letter(Thing& thing, Color main) {
  thing.Add(
    block({40, 28, 1.6f}, 1.2f), Rgb(0xFFFBF2), Stuff::Cloth,
    [=](Canvas& c) {
      c.Ink({{2, 3}, {80, 62}, {158, 3}}, 2.4f, Tone(main, -0.1f), 1, 1);
      c.Ink({{2, 110}, {58, 48}}, 1.6f, Tone(main, 0.2f), 1, 1);
      c.Ink({{158, 110}, {102, 48}}, 1.6f, Tone(main, 0.2f), 1, 1);
      c.Fill(Art::Heart({80, 60}, 15), main);
    },
    160, 112);
}

void bag(Thing& thing, Color main) {
  thing.Add(
    block({38, 34, 18}, 2, {0, 12, 0}), Art::Lerp(main, Rgb(0xFFFFFF), 0.35f), Stuff::Cloth,
    [=](Canvas& c) { c.Fill(Art::Star({76, 68}, 26, 13, 5), Rgb(0xFFFFFF)); }, 152, 136);
  // The handles begin at -20, 2 below the upper edge of the bag at -22, so their ends are hidden
  // inside. Their tops at -48 are what Holder's hanging frame counts on.
  for (float z : {-10.f, 10.f})
    thing.Add(Tube(
                Curve({{-16, -20, z}, {-13, -40, z}, {0, -48, z}, {13, -40, z}, {16, -20, z}}, 16),
                [](float) { return Section{1.6f, 1.6f}; }, [](float) { return Vec3{0, 0, 1}; }, 8),
      Tone(main, -0.2f));
}

void heart(Thing& thing, Color main) {
  auto rim = Art::Heart({0, 0}, 44);
  int count = (int)rim.size();
  for (float s : {-1.f, 1.f}) {
    Mesh half = Sheet(
      count, 8,
      [&](float u, float v) {
        // At u = 1 the remainder leads back to the first point of the rim, which closes the round;
        // without it the index would be one past the end.
        Vec2 p = rim[(size_t)std::lround(u * count) % rim.size()];
        return Vec3{p.x * v, p.y * v, s * 17 * std::sqrt(1 - v * v)};
      },
      true);
    Vec3 first = half.points[half.points.size() / 2].normal;
    if (first.z * s < 0) half.Flipped();
    thing.Add(half, main);
  }
}

// Open at the top; it sits on her head. Gold is dull in the shade of a stage, so its gleams are painted on.
void crown(Thing& thing) {
  constexpr float points = 5, wide = 270, tall = 60;
  // The cosine gets half of the angle times the count, as its absolute value peaks twice in a
  // turn. That makes five peaks at -54, the first at the front, with dips at -20 between them. The
  // balls on the tips rely on these angles and on the breadth there, 42 + 54 * 0.24, about 55.
  auto high = [](float a) { return -20 - 34 * std::pow(std::abs(std::cos(a * points / 2)), 1.3f); };
  auto gold = [](Canvas& c) {
    c.FillAll(Art::Brush::Down(0, tall, {{0, Rgb(0xFFF0A8)}, {0.45f, Rgb(0xFFCB3C)}, {1, Rgb(0xF09A1E)}}));
    for (float x = 0; x < wide; x += wide / points) {
      c.Fill({{x + 10, 0}, {x + 17, 0}, {x + 11, tall}, {x + 4, tall}}, Rgb(0xFFFFFF, 0.7f));
      c.Fill({{x + 20, 0}, {x + 22, 0}, {x + 16, tall}, {x + 14, tall}}, Rgb(0xFFFFFF, 0.6f));
      c.Fill({{x + 30, 0}, {x + 44, 0}, {x + 38, tall}, {x + 24, tall}}, Rgb(0xD8741C, 0.3f));
    }
  };
  thing.Add(Sheet(
              80, 4,
              [&](float u, float v) {
                float a = u * 2 * Engine::pi, y = Lerp(high(a), 0.f, v), r = 42 - y * 0.24f;
                return Vec3{r * std::sin(a), y, r * std::cos(a)};
              },
              true)
              .Thick(3),
    Rgb(0xFFC83E), Stuff::Flat, gold, static_cast<int>(wide), static_cast<int>(tall));
  for (float y : {-1.f, -17.f})
    thing.Add(lathe({{42.5f - y * 0.24f, y - 2.6f}, {46 - y * 0.24f, y}, {42.5f - y * 0.24f, y + 2.6f}}), Rgb(0xFFE27A), Stuff::Flat);
  for (int i = 0; i < points; i++) {
    float a = static_cast<float>(i) * 2 * Engine::pi / points, between = a + Engine::pi / points;
    thing.Add(ball({55 * std::sin(a), -59, 55 * std::cos(a)}, 6.5f), Rgb(0xFFFAF0), Stuff::Metal);
    thing.Add(ball({48 * std::sin(a), -30, 48 * std::cos(a)}, 7), Rgb(0xFF3C7C), Stuff::Metal);
    for (float at : {a, between})
      thing.Add(ball({47 * std::sin(at), -9, 47 * std::cos(at)}, 4.5f), at == a ? Rgb(0x6AD8FF) : Rgb(0xFFFFFF), Stuff::Metal);
  }
}

// Whatever has no body of its own is a board with its sign on it.
void sign(Thing& thing, Art::Glyph glyph, Color main, float size) {
  board(thing, size, size, 5, Tone(main, -0.4f), [=](Canvas& c) {
    auto placed = c.Place({size / 2, size / 2}, size * 0.48f);
    c.LineScale(0.3f);
    PaintGlyph(c, glyph, main);
  });
}

void build(Thing& thing, Art::Glyph glyph, Color main) {
  using enum Art::Glyph;
  switch (glyph) {
    case Drink: return drink(thing, main);
    case Cup: return cup(thing);
    case Dumplings: return dumplings(thing);
    case Crepe: return crepe(thing, main);
    case Cookie: return cookie(thing);
    case Book: return book(thing, main);
    case Gift: return gift(thing, main);
    case Cake: return cake(thing, main);
    case Letter: return letter(thing, main);
    case Bag: return bag(thing, main);
    case Heart: return heart(thing, main);
    case Microphone: return microphone(thing, main);
    case Macaron: return macaron(thing);
    case Crown: return crown(thing);
    default: sign(thing, glyph, main, 84);
  }
}

void guitar(Thing& thing, Color main, Color accent) {
  Color dark = Lerp(Tone(main, -0.6f), Rgb(0x2C2C4E), 0.7f);
  board(thing, 180, 440, 13, dark, [=](Canvas& c) {
    // The middle of the body becomes the origin. Drawn from -322 to 92, the guitar then takes up
    // 14 to 428 of the 440. Holder moves the guitar by an amount that depends on this 336.
    auto placed = c.Place({92, 336});
    Color line = Tone(main, -0.6f), wood = Rgb(0xE8C08A);
    auto part = [&](const Art::Points& area, Color color, float width) {
      c.Outline(area, width, line);
      c.Fill(area, color);
    };
    part(Art::Closed({{-11, -254, true}, {-17, -298}, {-6, -322}, {20, -308}, {11, -254, true}}), dark, 3);
    part(Art::Box(-8, -262, 16, 250, 3), wood, 3);
    auto body = Art::Closed({{-14, -66}, {-52, -104}, {-64, -62}, {-48, -14}, {-74, 44}, {-34, 90}, {30, 92}, {76, 52}, {52, -6}, {66, -58},
      {46, -94}, {14, -58}});
    c.Outline(body, 4, line);
    c.Fill(body, Art::Brush::Line({-60, -90}, {60, 90}, {{0, Tone(main, 0.35f)}, {0.45f, main}, {1, Tone(main, -0.3f)}}));
    part(Art::Closed({{-30, -34}, {30, -42}, {36, 18}, {48, 58}, {-6, 56}, {-24, 14}}), Rgb(0xFFFDF8), 1.4f);
    // The body has been painted over the lower part of the neck, so the neck is laid on once more,
    // now without an outline. Frets and strings have to come after it.
    c.Fill(Art::Box(-8, -262, 16, 218, 3), wood);
    for (float y : {-18.f, 8.f}) {
      c.Fill(Art::Box(-17, y, 34, 9, 4), dark);
      for (int i = 0; i < 6; i++) c.Fill(Art::Ellipse({-11 + i * 4.4f, y + 4.5f}, 1.2f, 1.2f), Rgb(0xE8ECFF));
    }
    c.Fill(Art::Box(-16, 36, 32, 10, 3), Rgb(0xD8DCF0));
    for (float y : {30.f, 46.f}) c.Fill(Art::Ellipse({40 - (y - 30) * 0.2f, y}, 4, 4), Rgb(0xFFDC8A));
    for (int i = 0; i < 13; i++) c.Stroke({{-8, -246.f + i * 15}, {8, -246.f + i * 15}}, 1.2f, Rgb(0xB98A50));
    for (int i = 0; i < 6; i++) c.Stroke({{-5.5f + i * 2.2f, -296}, {-5.5f + i * 2.2f, 40}}, 0.6f, Rgb(0xF8FAFF));
    for (int i = 0; i < 3; i++)
      for (float s : {-15.f, 13.f}) c.Fill(Art::Ellipse({s + i * 1.f, -272.f - i * 13}, 3, 3), Rgb(0xFFDC8A));
    c.Fill(Art::Star({-36, -62}, 12, 6, 5), accent);
  });
}

void drumstick(Thing& thing) {
  thing.Add(lathe({{0.1f, -124}, {4.6f, -122}, {5.2f, -117}, {3, -108}, {4.6f, -40}, {5, 26}, {0.1f, 28}}), Rgb(0xF0CE9A));
}

// Its band runs over her shoulder and down to it.
void strap(Thing& thing, const Bones& bones, Color color) {
  std::vector<Vec3> way;
  // Over the jacket, and in behind the guitar.
  for (Vec3 p : {Vec3{-44, 14, 12}, {-40, 26, 13}, {-24, 62, 13}, {0, 104, 6}, {18, 136, -8}, {30, 156, -20}})
    way.push_back(bones.OnTrunk(OnFront({p.x, p.y}, p.z)));
  thing.Add(
    Tube(Curve(way, 30), [](float) { return Section{6, 1.2f}; }, [&](float t) { return Cross(Along(way, t), {0, 0, 1}); }, 8), color);
}

// A feather; here and there its barbs have parted.
void quill(Thing& thing, Color main) {
  auto spine = Curve({{0, 40, 0}, {0, 0, 0}, {6, -64, -3}, {34, -160, -10}}, 30);
  thing.Add(
    Tube(spine, [](float t) { return Section{1.8f - t * 1.3f, 1.8f - t * 1.3f}; }, [](float) { return Vec3{0, 0, 1}; }, 6), Rgb(0xE8BE78));
  auto parted = [](float v, float side) {
    float gap = 0;
    for (float at : {0.26f, 0.5f, 0.71f}) {
      // A gap starts with half of the breadth and closes over the next 0.07 of the length. The two
      // sides are shifted against each other: near 0.26 one has its gap from 0.33 to 0.40, the
      // other from 0.19 to 0.26, so no two lie opposite each other.
      float t = (v - at - side * 0.07f) / 0.07f;
      if (t > 0 && t < 1) gap = std::max(gap, 0.5f * (1 - t));
    }
    return 1 - gap;
  };
  thing.Add(
    Sheet(8, 56,
      [&](float u, float v) {
        float x = u * 2 - 1, side = x < 0 ? -1.f : 1.f;
        float wide = (side < 0 ? 20.f : 14.f) * std::pow(std::max(0.f, std::sin(std::pow(v, 0.8f) * Engine::pi)), 0.55f) * parted(v, side);
        // Towards the edges the blade sweeps up to 13 nearer to the feather's tip and comes
        // forward by 4, which makes it a shallow trough. The 0.5 keeps it in front of the middle
        // of the shaft.
        return At(spine, 0.34f + 0.67f * v) + Vec3{x * wide, -std::abs(x) * 13, 4 * x * x + 0.5f};
      })
      .Thick(0.8f),
    Rgb(0xFFFDF8), Stuff::Cloth,
    [=](Canvas& c) {
      c.FillAll(Art::Brush::Down(0, 170, {{0, Rgb(0xFFFFFF)}, {0.55f, Tone(main, 0.75f)}, {1, Tone(main, 0.35f)}}));
      for (int i = 0; i < 24; i++)
        for (float s : {-1.f, 1.f}) c.Ink({{30, i * 8.f}, {30 + s * 30, i * 8.f + 7}}, 0.7f, Tone(main, 0.1f).WithAlpha(0.45f), 0.8f, 0.1f);
      c.Ink({{30, 0}, {30, 170}}, 1.6f, Rgb(0xE8BE78), 1, 0.3f);
    },
    60, 170);
}

// Closed, or with a written page turned to us.
void notebook(Thing& thing, Color main, bool isOpen) {
  Color cover = Rgb(0xFFF4DC);
  thing.Add(
    block({35, 46, 4.5f}, 1.5f), cover, Stuff::Cloth,
    [=](Canvas& c) {
      c.Fill(Art::Box(0, 0, 22, 184), Tone(main, -0.25f));
      if (isOpen) {
        c.Fill(Art::Box(12, 6, 124, 172, 4), Rgb(0xFFFFFF));
        for (int i = 0; i < 5; i++)
          c.Ink({{30, 82 + i * 20.f}, {i == 0 ? 84.f : 120.f, 82 + i * 20.f}}, 5, Tone(main, i == 0 ? -0.5f : 0.5f), 1, 1);
        for (int i = 0; i < 3; i++) c.Ink({{30, 22 + i * 20.f}, {i == 1 ? 100.f : 118.f, 22 + i * 20.f}}, 5, Tone(main, -0.5f), 1, 1);
        return;
      }
      c.Outline(Art::Box(32, 10, 98, 164, 8), 2.4f, Tone(main, -0.1f));
      c.Fill(Art::Box(46, 26, 70, 34, 5), Tone(main, 0.2f));
    },
    140, 184);
  // Moved by 3, the pages reach x = 36 and stick out by 1 past the cover's 35. On the other sides
  // they stay within the cover.
  thing.Add(block({33, 44, 3.4f}, 0.8f, {3, 0, 0}), Rgb(0xFFFCF0), Stuff::Cloth);
}

void umbrella(Thing& thing, Color main) {
  constexpr float length = 330, wide = 262, deep = 96;
  constexpr int panels = 8;
  thing.Add(stick({0, 40, 0}, {0, -length - 14, 0}, 2.6f), Rgb(0xF4F6FF), Stuff::Metal);
  thing.Add(Tube(
              Curve({{0, 36, 0}, {0, 54, 0}, {6, 62, 0}, {14, 58, 0}, {15, 50, 0}}, 12), [](float) { return Section{4, 4}; },
              [](float) { return Vec3{0, 0, 1}; }, 8),
    main);
  auto at = [](float u, float v) {
    // `sag` is 0 at the ribs and 1 midway between them, and it counts for more towards the rim:
    // there the cloth draws in from 262 to about 246 and lies 8 higher.
    float a = u * 2 * Engine::pi, sag = std::abs(std::sin(a * panels / 2)),
          r = wide * std::sin(v * 1.35f) / std::sin(1.35f) * (1 - 0.06f * sag * v);
    return Vec3{r * std::sin(a), -length + deep * (1 - std::cos(v * 1.35f)) / (1 - std::cos(1.35f)) - 8 * sag * v, r * std::cos(a)};
  };
  auto print = [=](Canvas& c) {
    Color pale = Lerp(main, Rgb(0xFFFFFF), 0.45f);
    c.FillAll(Art::Brush::Down(0, 240, {{0, Lerp(main, Rgb(0xFFFFFF), 0.7f)}, {0.8f, pale}, {1, main}}));
    c.Fill(Art::Box(0, 216, 960, 6), Rgb(0xFFFFFF, 0.9f));
    for (int i = 0; i < panels * 4; i++) c.Fill(Art::Ellipse({15 + i * 30.f, 200}, 4, 6), Rgb(0xFFFFFF, 0.8f));
  };
  // Six columns to a panel put one exactly on each rib. A number that the panels do not divide
  // would cut across the folds.
  thing.Add(Sheet(panels * 6, 12, at, true).Thick(1.5f), main, Stuff::Cloth, print, 960, 240);
  for (int i = 0; i < panels; i++) {
    std::vector<Vec3> rib;
    for (int k = 0; k <= 8; k++) rib.push_back(at((float)i / panels, k / 8.f) + Vec3{0, 3, 0});
    thing.Add(
      Tube(rib, [](float) { return Section{1.5f, 1.5f}; }, [](float) { return Vec3{0.2f, 1, 0.1f}; }, 6), Rgb(0xF4F6FF), Stuff::Metal);
  }
}

// Where things are in her hands.
class Holder {
public:
  // Someone who merely stands takes on the stance of her look, but a small figure keeps to
  // standing. In a mirrored pose the leading hand is number 0 instead of 1. The look, the pose and
  // the bones are held by reference and must outlive the holder.
  Holder(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones)
    : bodies(bodies),
      look(look),
      pose(pose),
      bones(bones),
      stance(pose.stance == Stance::Stand && !pose.small ? look.stand : pose.stance),
      right(pose.mirrored ? 0 : 1),
      size(Frame{}.Scaled(bones.slim)) {}

  // What belongs to the way she stands; false: nothing does.
  bool AddTool() {
    if (stance == Stance::Sing || stance == Stance::Croon) {
      Frame at = inHand(right);
      add(bones.isSmall ? Frame::Along(at.at, {0.2f, 1, -0.7f}, {0, 0, 1}) : at, microphone, look.main);
    } else if (stance == Stance::Drum) {
      for (int i : {0, 1}) add(inHand(i), drumstick);
    } else if (stance == Stance::Umbrella) add(inHand(right).Scaled(bones.isSmall ? 1.8f : 1), umbrella, look.main);
    else if (stance == Stance::Guitar) {
      auto held = carried(184, 66) * Frame::Turned(0, 0, -52, {34, 0, 0});
      // Short arms have another way to its neck.
      if (bones.isSmall) held = Frame::Along(held.at, held.at - inHand(0).at, {0, 0, 1}) * size;
      // The board has its middle at 220 of its 440, while the guitar's own origin was put at 336.
      // Moving it up by the difference of 116 brings the body to the place worked out above.
      add(held * Frame{.at = {0, -116, 0}}, guitar, look.main, look.accent);
      add({}, strap, bones, Art::Rgb(0xFFF6E0));
    } else if (stance == Stance::Write) {
      // It leans on the root of her index finger.
      add(Frame::Along(inHand(right).at, bones.arms[right].hand.Turn({0, 0.5f, -0.85f}), {0, 0, 1}) * size, quill, look.main);
      // The notebook is held up just when the figure is not small and her other hand has the Clip
      // shape. In other cases a desk is taken for granted and the quill stays the one thing added.
      bool hasDesk = bones.isSmall || bones.arms[1 - right].shape != Art::Hand::Clip;
      if (!hasDesk) add(carried(164, 106) * Frame::Turned(0, 20, right ? -6 : 6), notebook, look.main, true);
    } else if (stance == Stance::Notes) add(carried(116, bones.isSmall ? 108 : 86) * Frame::Turned(0, 0, 5), notebook, look.main, false);
    else if (stance == Stance::Snack) add(inHand(1 - right) * Frame::Turned(0, 0, right ? 40 : -40, {0, -14, 0}), macaron);
    else return false;
    return true;
  }

  // Places the prop by her stance. A crown goes on her head unless she holds or offers it; other
  // props are left out in stances that are not named here.
  void AddProp() {
    using enum Art::Glyph;
    if (pose.prop == None) return;
    Color color = pose.prop == Heart ? Art::Rgb(0xE8486A) : pose.prop == Star ? Art::Rgb(0xFFC83C) : look.main;
    if (stance == Stance::Hold || stance == Stance::Offer) {
      // Bags hang by their handles.
      auto hanging = [&] { return Frame::Along(inHand(right).at, {0, 1, 0}, {0.2f, 0, 1}) * size * Frame{.at = {0, 42, 0}}; };
      add(pose.prop == Bag ? hanging() : inHand(right), build, pose.prop, color);
    } else if (pose.prop == Crown) add(bones.head * Frame{.at = {0, -132, -4}}.Scaled(1.3f), crown);
    else if (stance == Stance::Carry || stance == Stance::Embrace)
      add(pose.prop == Letter       ? betweenHands()
          : stance == Stance::Carry ? carried(pose.prop == Cup ? 60 : 132, 96)
                                    : carried(116, 82) * Frame::Turned(0, -8, -10),
        build, pose.prop, color);
  }

private:
  using Stance = Art::Stance;
  Bodies& bodies;
  const Art::Look& look;
  const Art::Pose& pose;
  const Bones& bones;
  Stance stance;
  int right;                                   // the hand that holds it
  Frame size;

  void add(const Frame& at, auto&& make, auto&&... how) {
    Thing thing(bodies, at, stance != Stance::Umbrella);       // so that her face stays bright
    make(thing, how...);
  }
  // What rises out of a fist does so on the side of the thumb, its front to the viewer.
  Frame inHand(int i) const {
    // HandOf describes the hand that has its thumb at negative x. For hand 0, `s` mirrors both the
    // held place and the downward direction of the thing, so that its upper end comes out beside
    // the thumb in either hand.
    auto& hand = bones.arms[i].hand;
    float s = i ? 1 : -1;
    Vec3 held = HandOf(bones.arms[i].shape, bones.isSmall).held;
    return Frame::Along(hand(Vec3{held.x * s, held.y, held.z} * bones.slim), hand.right * s, {0, 0, 1}) * size;
  }
  Frame carried(float y, float z) const {
    Frame at = bones.chest;
    // The height follows how tall the figure is and the distance to the front how slim, while the
    // thing itself takes one even factor and so is not distorted.
    at.at = bones.chest({0, y * bones.tall, z * bones.slim});
    return at * size;
  }
  // By its sides or by its lower corners.
  Frame betweenHands() const {
    Frame at = bones.chest;
    // Hands in the Clip shape hold the lower corners, so the thing moves up by 22; before scaling
    // that leaves 6 of a letter's half height of 28 below them. Otherwise its middle lies between
    // the hands. Hand 0 decides for both.
    at.at = Mix(inHand(0).at, inHand(1).at, 0.5f) - at.down * (bones.arms[0].shape == Art::Hand::Clip ? 22 * bones.tall : 0);
    return at * size;
  }
};

}

float HalfBreadthOf(Art::Glyph thing) {
  using enum Art::Glyph;
  // These numbers stand apart from the meshes, so a change of size above has to be repeated here:
  // 43 is half the lid of the gift, 50 the flat part of the cake's plate.
  switch (thing) {
    case Drink:
    case Cup:
    case Crepe:
    case Cookie:
    case Macaron: return 17;
    case Dumplings:
    case Microphone: return 9;
    case Cake: return 50;
    default: return 43;
  }
}

Bodies MakeThing(Art::Glyph glyph, Color color) {
  Bodies bodies;
  Held::Thing thing(bodies, {}, true);
  Held::build(thing, glyph, color);
  return bodies;
}

void AddHeld(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones) {
  Held::Holder holder(bodies, look, pose, bones);
  // The tool comes first and rules out the prop: while she plays the guitar, a prop in her pose is
  // not added.
  if (!holder.AddTool()) holder.AddProp();
}

}
