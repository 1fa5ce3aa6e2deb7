#pragma once
// Turns world/ into what the local server gives out: pictures, sound, charts, master tables, the first day of a player.
#include <filesystem>
#include <string>
#include <vector>

namespace World {

// Makes only what has changed, telling how far it is. `to` is the server's directory; what the pictures are kept in for
// the next time stands beside it. Returns false when the tables have faults; the world can be played all the same. For tests: only pictures with `only` in their name.
bool BuildWorld(const std::filesystem::path& world, const std::filesystem::path& to, const std::string& only = {});

// For whoever draws and wants to see it in the game at once: paints only the pictures with that text in their names, and takes the others as
// they are. BuildWorld then packs them.
void RepaintWorld(const std::filesystem::path& world, const std::filesystem::path& to, const std::string& only);

// Of the skills that are made of several others; the tables name them.
std::vector<std::string> SkillPictureNames();

}
