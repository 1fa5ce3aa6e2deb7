#include "Covers.h"

#include "Album.h"
#include "Lettering.h"

namespace World::Art {

namespace {

Canvas paint(const Cast& cast, const Cover& cover) {
  float w = cover.IsButton() ? 1560 : 576, h = cover.IsButton() ? 260 : 324;
  Canvas c((int)w, (int)h);
  auto ground = PaintBackground(std::stoi(cover.place));
  float zoom = w / sceneWidth;
  c.Draw(ground, {0, (h - sceneHeight * zoom) * 0.62f}, zoom);
  c.Blur(2);
  std::vector<const Idol*> people;
  for (int id : cover.people) people.push_back(&cast.Get(id));
  Color tint = people.empty() ? Rgb(0x7C94D8) : people[0]->main;
  if (cover.IsButton())
    c.Fill(Box(0, 0, w, h), Brush::Line({0, 0}, {w * 0.62f, 0}, {{0, Tone(tint, -0.55f).WithAlpha(0.92f)}, {1, tint.WithAlpha(0)}}));
  // Whoever says most stands in the middle, before the others.
  for (int i = (int)people.size() - 1; i >= 0; i--) {
    float side = i == 0 ? 0 : i % 2 ? -1.f : 1.f, step = (i + 1) / 2;
    float middle = cover.IsButton() ? w * 0.74f : w / 2;
    float gap = h * (cover.IsButton() ? 0.66f : 0.43f), size = h / (cover.IsButton() ? 320 : 385);
    if (people.size() == 2 || people.size() == 4) middle += gap * 0.46f;
    Pose pose;
    pose.outfit = cover.IsButton() ? Outfit::Stage : Outfit::Casual;
    pose.head.mood = i ? Mood::Calm : Mood::Smile;
    pose.head.turn = -side * 8;
    pose.head.tilt = side * 4;
    auto figure =
      PaintFigure((int)w, (int)h, *people[i], pose, {{middle + side * step * gap, h * (0.5f + 0.05f * step)}, size * (1 - 0.08f * step)});
    auto halo = figure.Silhouette(Rgb(0xFFFFFF, 0.85f));
    halo.Blur(5);
    c.Draw(halo);
    c.Draw(figure);
  }
  if (!cover.IsButton()) return c.Scaled(288, 162);
  PaintWord(
    c, cover.title, {w * 0.27f, h * 0.56f}, 88, {.bottom = Rgb(0xFFFFFF), .edge = Tone(tint, -0.6f), .edgeWidth = 0.05f}, w * 0.42f);
  c.Text(cover.subtitle, {w * 0.27f, h * 0.82f}, 32, Rgb(0xFFFFFF), bold, true, 6, Tone(tint, -0.75f));
  // Round corners, and the idol's colour along the lower edge.
  c.Fill(Box(0, h - 12, w, 12), tint);
  Canvas button((int)w, (int)h);
  {
    auto sheet = button.Within(Box(0, 0, w, h, 34));
    button.Draw(c);
  }
  return button.Scaled((int)w / 2, (int)h / 2);
}

// Beside the way to the stories, when this week's idol has one that is not read.
Canvas badge() {
  Canvas c(220, 92);
  c.Fill(Box(22, 22, 176, 48, 24), Rgb(0xF2495C));
  c.Text("今週の子", {110, 56}, 27, Rgb(0xFFFFFF), heavy);
  return c.Scaled(110, 46);
}

}

void PaintCovers(const Cast& cast, const std::vector<Cover>& covers, const std::filesystem::path& folder, const std::string& only,
  const std::function<void(size_t done, size_t total)>& onPainted) {
  Album album;
  for (auto& cover : covers) album.Add(cover.name, [&] { return paint(cast, cover); });
  album.Add("episode_badge_001.png", badge);
  album.Paint(folder, only, onPainted);
}

}
