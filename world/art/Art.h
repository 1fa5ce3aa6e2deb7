#pragma once
// Every picture of the sample world, under its plain name; enciphering and indexing come later.
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace World {

// All of them that have `only` in their name, with the texts that go with them. `onPainted` hears how many of how many are there, from any thread.
void PaintWorld(const std::filesystem::path& world, const std::filesystem::path& folder, const std::string& only,
  const std::function<void(size_t done, size_t total)>& onPainted);
// Their names, without painting any.
std::vector<std::string> PictureNames(const std::filesystem::path& world);

// Pictures for the home screen: bg_101.jpg and on.
constexpr int FirstIllustration = 101, IllustrationCount = 5;

// For whoever draws: `only` picks what has this text in its file name. With `sheet` they all go small onto the one picture of that name.
void BuildArt(const std::filesystem::path& world, const std::filesystem::path& folder, const std::string& only = {},
  const std::filesystem::path& sheet = {});

}
