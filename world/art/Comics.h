#pragma once
// Strips of four pictures with the little idols, as ../cast/comics.txt tells them; the server's own page shows them.
#include "Album.h"

namespace World::Art {

void AddComics(Album& album, const Cast& cast, const std::filesystem::path& world);

}
