#include "Skull.h"

namespace World::Art {

Skull::Skull(const Look& look, const HeadPose& pose) {
  float turn = pose.turn * Engine::pi / 180;
  sinTurn = std::sin(turn);
  cosTurn = std::cos(turn);
  sinNod = std::sin(pose.nod * Engine::pi / 180);
  float cheek = look.cheeks, jaw = look.jaw, chin = look.chin;
  half = Curve({{-86, -40}, {-90, -8}, {-89.f - cheek * 1.5f, 26}, {-82.f - cheek * 5, 56}, {-66.f - cheek * 7 - jaw * 5, 82},
    {-42.f - cheek * 4 - jaw * 7, 103.f + chin * 3}, {-19.f - jaw * 5, 118.f + chin * 7}, {0, 122.f + chin * 8},
    {19.f + jaw * 5, 118.f + chin * 7}});
  half.resize(half.size() - half.size() / 8);  // the last stretch only gave the chin its roundness
}

Vec2 Skull::At(Vec2 p, float depth) const { return {p.x * cosTurn + depth * sinTurn, p.y + (depth - 20) * sinNod}; }

Vec2 Skull::OnFace(Vec2 p, float depth) const {
  float x = p.x / 98;
  return At(p, depth * std::sqrt(std::max(0.f, 1 - x * x * 0.9f)));
}

Vec2 Skull::OnHair(Vec2 p, float front) const {
  float x = p.x / 122, y = std::min(0.f, p.y + 20) / 142, round = std::sqrt(std::max(0.f, 1 - x * x - y * y));
  return At(p, front * (front > 0 ? 92 : 80) * round);
}

// Each height of the head is an ellipse. Where the jaw runs forward to the chin, its middle lies before the neck.
Vec2 Skull::edge(Vec2 p, int side) const {
  float low = std::clamp((p.y - 16) / 106, 0.f, 1.2f), middle = 56 * low * low, wide = -p.x, deep = wide * 0.94f;
  float reach = std::sqrt(wide * wide * cosTurn * cosTurn + deep * deep * sinTurn * sinTurn);
  // Seen from the side the eye lies in a hollow between brow and cheek.
  float bump = side * sinTurn > 0
    ? std::abs(sinTurn) * (7 * std::exp(-std::pow((p.y - 58) / 22, 2.f)) - 12 * std::exp(-std::pow((p.y - 14) / 22, 2.f)))
    : 0;
  return {middle * sinTurn + side * (reach + bump), p.y + (middle - 10) * sinNod};
}

Points Skull::Jaw() const {
  Points line;
  for (auto p : half) line.push_back(edge(p, -1));
  for (size_t i = half.size() - 1; i-- > 0;) line.push_back(edge(half[i], 1));
  return line;
}

Points Skull::FaceArea() const {
  auto jaw = Jaw();
  return Join(jaw,
    Curve({{jaw.back().x, jaw.back().y}, {At({70, -104}, 40).x, -104}, {At({0, -128}, 60).x, -128}, {At({-70, -104}, 40).x, -104},
      {jaw.front().x, jaw.front().y}}));
}

}
