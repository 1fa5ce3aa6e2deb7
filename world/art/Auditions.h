#pragma once
// All that invites to an audition: a picture over the whole screen, its title, banners and promises.
#include "Album.h"

namespace World::Art {

void AddAuditions(Album& album, const Cast& cast);

}
