/*
 * Turns the table of comic lines into one picture file per comic and picture number. The lines are
 * grouped by those two numbers, and the order in which speakers stand in the table becomes their
 * order from right to left. A picture is built up in layers: the place, blurred and paled, then
 * the figures with their halos, then the bubbles and the frame.
 */
#include "Comics.h"

#include "Cards.h"
#include "Scenes.h"
#include "engine/files/Table.h"
#include <fmt/format.h>
#include <map>
#include <sstream>

namespace World::Art {

namespace Comics {

// Who is in a picture, from the right to the left, as it is read.
struct Line {
  RECORD(Line, Engine::NoBase)
  FIELD(comic, int32_t) = 0;
  FIELD(picture, int32_t) = 0;
  // The place of the first speaker gives the background, but the outfit follows the place in each
  // speaker's own line.
  FIELD(place, Place) = Place::Stage;
  FIELD(idol, int32_t) = 0;
  FIELD(stance, Stance) = Stance::Stand;
  FIELD(mood, Mood) = Mood::Smile;
  FIELD(words, std::string);                   // lines end at a slash
  RECORD_END
};

constexpr int width = 640, height = 360;       // as the page shows pictures
const Color ink = Rgb(0x3E2A4C);

// An empty text gives no lines, a slash at the end adds none, and two slashes in a row leave an
// empty line between them.
std::vector<std::string> linesOf(const std::string& words) {
  std::vector<std::string> lines;
  std::istringstream in(words);
  for (std::string line; std::getline(in, line, '/');) lines.push_back(line);
  return lines;
}

void paintBubble(Canvas& c, const std::string& words, Vec2 top, Vec2 mouth) {
  constexpr float size = 25, step = 31;
  auto lines = linesOf(words);
  float wide = 0, tall = step * static_cast<float>(lines.size()) + 20;
  for (auto& line : lines) wide = std::max(wide, Canvas::TextWidth(line, size, bold) + 34);
  // Keeps the sheet 10 away from both edges: one 200 wide has its middle between 110 and 530. The
  // bounds only stay in order while it is at most 620 wide.
  float middle = std::clamp(top.x, wide / 2 + 10, width - wide / 2 - 10);
  auto sheet = Box(middle - wide / 2, top.y, wide, tall, 24);
  // The tail hangs from top.x, not from the shifted middle, so it still points at its speaker.
  Points tail{{top.x - 13, top.y + tall - 8}, {top.x + 13, top.y + tall - 8}, mouth};
  // Both outlines come before both fills, so no ink is left where the tail joins the sheet.
  for (auto& part : {sheet, tail}) c.Outline(part, 6, ink);
  for (auto& part : {sheet, tail}) c.Fill(part, Rgb(0xFFFFFF));
  float y = top.y + 10 + size * 0.94f;
  for (auto& line : lines) {
    c.Text(line, {middle, y}, size, ink, bold);
    y += step;
  }
}

Canvas paintPicture(const std::vector<Line>& speakers, const Cast& cast) {
  constexpr float W = width, H = height, zoom = W / sceneWidth, scale = 0.37f, face = 232;
  Canvas::Finer fine(1.5f);
  Canvas c(width, height);
  c.Draw(PaintPlace(speakers[0].place), {0, H - sceneHeight * zoom}, zoom);
  c.Blur(1.5f);
  c.FillAll(Rgb(0xFFFFFF, 0.22f));
  float room = W / static_cast<float>(speakers.size());
  // With two speakers the first stands at 480 and the second at 160.
  auto placeOf = [&](size_t i) { return W - room * (static_cast<float>(i) + 0.5f); };
  for (size_t i = 0; i < speakers.size(); i++) {
    auto& one = speakers[i];
    // Whoever stands within a pixel of the middle looks straight ahead; the others turn inwards.
    float x = placeOf(i), toTheOthers = x > W / 2 + 1 ? -1.f : x < W / 2 - 1 ? 1.f : 0.f;
    Pose pose{.stance = one.stance,
      .outfit = IsHall(one.place)    ? Outfit::Stage
        : one.place == Place::Studio ? Outfit::Lesson
                                     : Outfit::Casual,
      .small = true};
    pose.head = {.turn = toTheOthers * 20, .mood = one.mood};
    pose.mirrored = toTheOthers < 0;
    auto figure = PaintFigure(width, height, cast.Get(one.idol), pose, {{x, face}, scale});
    auto halo = figure.Silhouette(Rgb(0xFFFFFF));
    halo.Blur(5);
    c.Draw(halo);
    c.Draw(figure);
  }
  // A second round, so that no figure covers a bubble. Each bubble begins 10 lower than the one
  // before.
  for (size_t i = 0; i < speakers.size(); i++)
    paintBubble(c, speakers[i].words, {placeOf(i), 14 + 10 * static_cast<float>(i)}, {placeOf(i), face - 82});
  c.Outline(Box(2, 2, W - 4, H - 4), 5, ink);
  return c;
}

}

void AddComics(Album& album, const Cast& cast, const std::filesystem::path& world) {
  std::map<std::pair<int, int>, std::vector<Comics::Line>> pictures;
  for (auto& one : Engine::ReadGrid<Comics::Line>(world / "cast/comics.txt")) pictures[{one.comic, one.picture}].push_back(one);
  // The speakers are copied into the task because the map ends with this function; the cast is
  // only referred to and must outlive the painting.
  for (auto& [number, speakers] : pictures)
    album.Add(
      fmt::format("comic_{}_{}.jpg", number.first, number.second), [&cast, speakers] { return Comics::paintPicture(speakers, cast); });
}

}
