/*
 * Turns two text tables, the pages and the topic lines, into a JSON plan for the server and into
 * pictures. PaintHelp works in two stages: first the game draws each needed piece once per colour,
 * then an album paints the files from these finished pieces. The plan and the album take the names
 * of the line pictures from the same helper, so what the server links to is what gets painted.
 * Keys of the piece map have to be built alike where it is filled and where it is read, since a
 * missing one throws.
 */
#include "HelpPages.h"
#include "GamePictures.h"
#include "server/HelpPlan.h"
#include "world/art/Album.h"
#include "world/art/Lettering.h"
#include "world/art/People.h"
#include "engine/files/Table.h"
#include <fmt/format.h>
#include <map>

namespace World {

using namespace Art;

namespace {

constexpr int pageWidth = 952, pageHeight = 500;
using Pieces = std::map<std::pair<std::string, int>, Canvas>;      // by name and by the idol whose colour they have

// Lines between ／, around the height of `left`, smaller where one would be longer than `room`.
void writeLines(Canvas& c, const std::string& text, Vec2 left, float room, float size, Color ink, bool centred = false) {
  // The mark takes several bytes in UTF-8, so the search goes on behind its whole length. "a／b"
  // gives two lines, "a／" a second one that is empty but still counts for the height.
  static const std::string mark = "／";
  std::vector<std::string> lines{""};
  for (size_t at = 0; at < text.size();) {
    auto end = text.find(mark, at);
    lines.back() = text.substr(at, end == text.npos ? text.npos : end - at);
    if (end == text.npos) break;
    lines.emplace_back();
    at = end + mark.size();
  }
  // All lines share one size, which the widest decides: one that is 20 wide at size 1 gets 17.2
  // instead of 24 in a room of 344. The floor of 1 keeps an empty line from dividing by zero.
  for (auto& line : lines) size = std::min(size, room / std::max(1.f, Canvas::TextWidth(line, 1, bold)));
  // The block is centred on left.y, then 0.36 of the size leads from the middle of the letters to
  // their baseline. Two lines of size 24 are 32.64 apart and start at left.y - 16.32 + 8.64.
  float step = size * 1.36f, y = left.y - step * (float)(lines.size() - 1) / 2 + size * 0.36f;
  for (auto& line : lines) {
    c.Text(line, {left.x, y}, size, ink, bold, centred);
    y += step;
  }
}

Canvas paintPage(const HelpPage& page, const Idol& idol, const Pieces& pieces) {
  auto scene = PaintPlace(page.place, idol.main);
  auto c = scene.Scaled(pageWidth, pageWidth * scene.Height() / scene.Width()).Cut(0, 22, pageWidth, pageHeight);
  c.Blur(7);
  // The veil is thin on her side and nearly opaque on the right, where the text has to be read.
  c.FillAll(Brush::Line({0, 0}, {pageWidth, 0},
    {{0, Tone(idol.main, 0.5f).WithAlpha(0.1f)}, {0.36f, Tone(idol.main, 0.66f).WithAlpha(0.62f)},
      {1, Tone(idol.main, 0.72f).WithAlpha(0.92f)}}));

  // She stands on the left and points at what this page is about.
  auto girl = PaintPortrait(idol, 400, 520, Outfit::Stage, Stance::Point, Mood::Smile);
  auto halo = girl.Silhouette(Rgb(0xFFFFFF));
  halo.Blur(12);
  // Drawn before her and at the same place, so that just its blurred rim shows around her.
  c.Draw(halo, {-46, 12});
  c.Draw(girl, {-46, 12});

  PaintWord(c, page.title, {632, 68}, 52, {.edge = Tone(idol.main, -0.15f), .outer = Rgb(0xFFFFFF)}, 560);
  const std::pair<const std::string*, const std::string*> points[] = {
    {&page.picture1, &page.text1}, {&page.picture2, &page.text2}, {&page.picture3, &page.text3}};
  // Rows are 118 high and 127 apart: the third ends at 112 + 254 + 118 = 484, within the 500 of
  // the page.
  float y = 112;
  for (auto& [piece, text] : points) {
    auto row = Box(336, y, 592, 118, 26);
    c.Fill(Move(row, {0, 5}), Tone(idol.main, -0.5f).WithAlpha(0.2f));
    c.Fill(row, Rgb(0xFFFFFF));
    {
      // Lives until the closing brace, so the clipping holds for the picture and the paper but not
      // for the text.
      auto clip = c.Clip(row);
      auto& picture = pieces.at({*piece, idol.id});
      // Scaled to the height of the row: 640 x 360 becomes about 210 x 118 and ends near x = 546.
      // The slanted paper covers its lower right corner.
      c.Draw(picture, {336, y}, 118.f / static_cast<float>(picture.Height()));
      // The paper leans over it.
      c.Fill({{532, y + 118}, {552, y}, {560, y}, {560, y + 118}}, Rgb(0xFFFFFF));
    }
    writeLines(c, *text, {566, y + 59}, 344, 24, Rgb(0x3A2A4E));
    y += 127;
  }

  // Its edge keeps it apart from white clothes.
  auto bubble = Box(18, 424, 292, 54, 27);
  Points tail{{196, 428}, {226, 428}, {222, 402}};
  c.Fill(Move(bubble, {0, 4}), Tone(idol.main, -0.5f).WithAlpha(0.2f));
  // Both outlines come before both fills. Filling one part right after its outline would leave a
  // line across the place where the tail joins the bubble.
  for (auto& part : {bubble, tail}) c.Outline(part, 6, Tone(idol.main, -0.1f));
  for (auto& part : {bubble, tail}) c.Fill(part, Rgb(0xFFFFFF));
  writeLines(c, page.speech, {164, 451}, 268, 19, Tone(idol.main, -0.35f), true);
  return c;
}

std::vector<Server::HelpLine> readLines(const std::filesystem::path& world) {
  return Engine::ReadGrid<Server::HelpLine>(world / "help/topics.txt");
}
// An event's page is recognised first: the first page of set 20003 is rule_popup_003_01.png, that
// of set 5 update_info_5_01.png, that of set 1200 help_popup_1200_01.png.
std::string fileOf(const HelpPage& page, int number) {
  if (page.Event()) return fmt::format("rule_popup_{:03}_{:02}.png", *page.Event(), number);
  return fmt::format("{}_{}_{:02}.png", page.IsNews() ? "update_info" : "help_popup", page.set, number);
}
std::string lineFile(size_t line) { return fmt::format("help_line_{:02}.jpg", line + 1); }

}

std::vector<HelpPage> ReadHelpPages(const std::filesystem::path& world) { return Engine::ReadGrid<HelpPage>(world / "help/pages.txt"); }

std::string MakeHelpPlan(const std::filesystem::path& world) {
  Server::HelpPlan plan{.lines = readLines(world)};
  // Replaces the name of the piece that the table gives here; PaintHelp reads the table anew and
  // so still finds it.
  for (size_t i = 0; i < plan.lines.size(); ++i) plan.lines[i].picture = "share/" + lineFile(i);
  for (auto& page : ReadHelpPages(world))
    if (auto event = page.Event()) ++plan.rulePages[*event];
  return Engine::Json::Stringify(plan);
}

void PaintHelp(
  const std::filesystem::path& world, const Cast& cast, const std::filesystem::path& painted, const std::filesystem::path& folder) {
  auto pages = ReadHelpPages(world);
  auto lines = readLines(world);
  Pieces pieces;
  {
    // The game lives only in this block and has ended before the album begins to paint.
    GamePictures game(painted);
    auto draw = [&](const std::string& piece, const Idol* idol) {
      // 0 stands for no idol and goes with a fixed pink, so no idol may have that id.
      std::pair key(piece, idol ? idol->id : 0);
      if (!pieces.contains(key)) pieces.emplace(key, game.Draw(piece, idol ? idol->main : Rgb(0xFF5A9D)));
    };
    for (auto& page : pages)
      for (auto piece : {&page.picture1, &page.picture2, &page.picture3}) draw(*piece, &cast.Get(page.idol));
    for (auto& line : lines) draw(line.picture, nullptr);
  }
  Album album;
  std::map<int, int> numbers;
  // Pages are numbered from 1 within their set, in the order of the table, even if other sets
  // stand between them. The jobs refer to `pages` and `pieces`, which have to outlive Paint.
  for (auto& page : pages) album.Add(fileOf(page, ++numbers[page.set]), [&] { return paintPage(page, cast.Get(page.idol), pieces); });
  // `i` is captured by value, as it has moved on when Paint runs the job. Each job hands over a
  // copy, because several lines may show the same piece.
  for (size_t i = 0; i < lines.size(); ++i) album.Add(lineFile(i), [&, i] { return pieces.at({lines[i].picture, 0}).Copy(); });
  album.Paint(folder, "");
}

}
