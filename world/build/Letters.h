#pragma once
// The letters in world/letters/, one file for each idol. A line "letter OCCASION | subject" begins one:
//
//   letter start | …          waits for a new player
//   letter live | …           after the first live with her
//   letter level 3 | …        when she has reached this level
//   letter birthday | …       on her birthday
#include "Tables.h"
#include "server/Letters.h"

namespace World {

Server::Letters ReadLetters(const Tables& tables);

}
