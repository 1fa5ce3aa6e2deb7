#pragma once
// What is wrong with a file or its disk, in a sentence for the player.
#include "engine/files/Files.h"

namespace FileProblem {
std::string Describe(const Engine::FileError& error);
}
