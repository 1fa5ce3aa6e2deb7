#include "StepAside.h"
#include <span>

namespace Faces {

using namespace Engine;

// Also with a thin arm that is not all there in so small a picture.
static bool Covers(const StandingFigure& figure, Vec2 point) {
  auto& shape = *figure.shape;
  auto x = (point.x - figure.corner.x) / figure.size.x, y = (point.y - figure.corner.y) / figure.size.y;
  if (!Rect{0, 0, 1, 1}.Contains({x, y})) return false;
  return shape.At(static_cast<int>(x * static_cast<float>(shape.width)), static_cast<int>(y * static_cast<float>(shape.height)))[3] > 15;
}

// The share of her face that lies under the others or beyond the screen; of twins the one who is worse off.
static float Hidden(const StandingFigure& figure, std::span<const StandingFigure> before, Vec2 screen) {
  constexpr int side = 9;
  float most = 0;
  for (auto& face : figure.faces) {
    int dots = 0, hidden = 0;
    for (int i = 0; i < side * side; ++i) {
      Vec2 dot{static_cast<float>(i % side) * 2 / (side - 1) - 1, static_cast<float>(i / side) * 2 / (side - 1) - 1};
      if (dot.Length() > 1) continue;
      auto point = figure.corner + figure.size * (face.Center() + dot * face.Size() / 2);
      bool isSeen =
        Rect{0, 0, screen.x, screen.y}.Contains(point) && std::ranges::none_of(before, [=](auto& one) { return Covers(one, point); });
      ++dots;
      hidden += !isSeen;
    }
    most = std::max(most, static_cast<float>(hidden) / static_cast<float>(dots));
  }
  return most;
}

// Where she may go, the best place first: her own one, then those nearest to where she leans.
static std::vector<Vec2> Steps(float lean) {
  constexpr float aside = 80, up = 240, step = 8;
  std::vector<Vec2> steps;
  for (float y = 0; y <= up; y += step)
    for (float x = -aside; x <= aside; x += step) steps.push_back({x, y});
  std::ranges::stable_sort(steps, {}, [=](Vec2 to) { return to == Vec2{} ? -1 : (to - Vec2{lean, 0}).Length(); });
  return steps;
}

struct Places {
  std::vector<Vec2> moves;
  float mostHidden = 2;
};

// Those in front choose first: nobody behind them hides them. With `stillSeen` of her face hidden, or less, she is content.
static Places Choose(std::vector<StandingFigure> figures, Vec2 screen, float stillSeen, float lean) {
  Places places{std::vector<Vec2>(figures.size()), 0};
  auto steps = Steps(lean);
  for (size_t i = figures.size(); i-- > 0;) {
    auto& figure = figures[i];
    auto before = std::span(figures).subspan(i + 1);
    auto home = figure.corner;
    float least = 2;
    for (auto move : steps) {
      if (move.y > std::max(-home.y, 0.f)) continue;
      figure.corner = home + move;
      float hidden = Hidden(figure, before, screen);
      if (hidden >= least) continue;
      least = hidden;
      places.moves[i] = move;
      if (hidden <= stillSeen) break;
    }
    figure.corner = home + places.moves[i];
    places.mostHidden = std::max(places.mostHidden, least);
  }
  return places;
}

}

// Where somebody finds no place, it helps that the others go another way, or not so far.
std::vector<Engine::Vec2> StepAside(const std::vector<StandingFigure>& figures, Engine::Vec2 screen) {
  Faces::Places best;
  for (float stillSeen : {0.05f, 0.15f})
    for (float lean : {0.f, 24.f, -24.f}) {
      if (best.mostHidden <= 0.2f) break;
      auto places = Faces::Choose(figures, screen, stillSeen, lean);
      if (places.mostHidden < best.mostHidden) best = std::move(places);
    }
  return best.moves;
}
