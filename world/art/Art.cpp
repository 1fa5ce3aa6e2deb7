#include "Art.h"

#include <fmt/format.h>

#include "Album.h"
#include "Cards.h"

namespace World {

using namespace Art;

namespace {

void addCards(Album& album, const Cast& cast) {
  album.Add("card_m_00000.jpg", PaintCardBack);
  for (auto& card : cast.cards) {
    auto& idol = cast.Get(card.idol);
    album.Add(fmt::format("card_m_{:05}.jpg", card.id), [&] { return PaintCard(card, idol); });
    album.Add(fmt::format("card_chara_{:05}.png", card.id), [&] { return PaintStandUp(card, idol); });
    album.Add(fmt::format("card_chara_face_{:05}.jpg", card.id), [&] { return PaintCardFace(card, idol); });
  }
}

void addBackgrounds(Album& album) {
  struct Ground {
    int id;
    Place place;
    uint32_t tint;
  };
  for (auto g : {Ground{1, Place::Stage, 0xFF7FB0}, {2, Place::Classroom, 0}, {3, Place::NightStreet, 0xFF7FB0}, {4, Place::Studio, 0xFF8FB8}, {5, Place::Station, 0xFF7FA0},
                 {6, Place::DressingRoom, 0xFF8FB8}, {7, Place::Sky, 0}, {8, Place::Park, 0}, {9, Place::Seaside, 0}, {10, Place::Cafe, 0xFF8FA8}, {11, Place::Festival, 0xB88CFF},
                 {12, Place::Snow, 0xFF8FB8}, {13, Place::Dream, 0xFFA0C8}, {14, Place::Rooftop, 0}, {23, Place::Stage, 0x5F8FF0}, {44, Place::Stage, 0xB48CF0}}) {
    album.Add(fmt::format("bg_{:03}.jpg", g.id), [g] { return PaintPlace(g.place, Rgb(g.tint), g.id); });
  }
}

}

void BuildArt(const std::filesystem::path& world, const std::filesystem::path& folder, const std::string& only, const std::filesystem::path& sheet) {
  Cast cast = LoadCast(world / "cast");
  Album album;
  addCards(album, cast);
  addBackgrounds(album);
  if (!sheet.empty()) {
    album.Sheet(only, 8, 240, 240).Save(sheet);
    return;
  }
  fmt::print("{} pictures in {}\n", album.Paint(folder, only), folder.string());
}

}
