#pragma once
// What events and battles show, and what invites to them.
#include "Album.h"

namespace World::Art {

void AddBattles(Album& album, const Cast& cast);
void AddRaid(Album& album, const std::filesystem::path& world);
void AddJack(Album& album, const Cast& cast);
// These take pictures that are in the album already.
void AddEvents(Album& album, const Cast& cast);
void AddEpisodeEvent(Album& album, const Cast& cast, const std::filesystem::path& world);

}
