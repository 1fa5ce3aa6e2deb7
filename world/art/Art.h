#pragma once
// Every picture of the sample world, under its plain name; enciphering and indexing come later.
#include <filesystem>
#include <string>

namespace World {

// `only` picks what has this text in its file name. With `sheet` they all go small onto the one picture of that name.
void BuildArt(const std::filesystem::path& world, const std::filesystem::path& folder, const std::string& only = {}, const std::filesystem::path& sheet = {});

}
