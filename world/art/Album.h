#pragma once
// Collects the pictures to make, then paints and saves them on all cores. Every picture has its name and a painter
// that needs nothing but what it captured, so the order of work changes nothing.
#include <functional>
#include <optional>
#include <string>

#include "Canvas.h"
#include "world/cast/Cast.h"

namespace World::Art {

// A picture, a part of it that is a picture too, and text files that can only be written once it is painted.
struct Painting {
  Painting(Canvas picture) : picture(std::move(picture)) {}
  Painting(Canvas picture, Canvas part) : picture(std::move(picture)), part(std::move(part)) {}
  Canvas picture;
  std::optional<Canvas> part;
  std::vector<std::pair<std::string, std::string>> texts;
};

class Album {
public:
  using Painter = std::function<Painting()>;
  void Add(std::string fileName, Painter painter) { pictures.push_back({std::move(fileName), std::move(painter)}); }
  // The same again, smaller: painting a large one takes long.
  void Add(std::string fileName, std::string smallName, Painter painter) {
    pictures.push_back({std::move(fileName), std::move(painter), std::move(smallName)});
  }
  // With a part of it.
  void Add(std::string fileName, std::string smallName, std::string partName, Painter painter) {
    pictures.push_back({std::move(fileName), std::move(painter), std::move(smallName), {}, std::move(partName)});
  }
  // The same picture under several names.
  void Add(std::vector<std::string> fileNames, Painter painter) {
    std::string first = std::move(fileNames.front());
    fileNames.erase(fileNames.begin());
    pictures.push_back({std::move(first), std::move(painter), {}, std::move(fileNames)});
  }
  // What is in the album already gets another name.
  void AddTwin(const std::string& fileName, std::string twin);
  // A text file that goes with the pictures.
  void AddText(std::string fileName, std::string text) { texts.push_back({std::move(fileName), std::move(text)}); }
  // Paints what has `only` in its name, and writes the texts. `onPainted` hears how many of how many are there, from any thread.
  using Progress = std::function<void(size_t done, size_t total)>;
  int Paint(const std::filesystem::path& folder, const std::string& only, const Progress& onPainted = {}) const;
  std::vector<std::string> Names() const;
  // All those pictures small on one sheet, to look at.
  Canvas Sheet(const std::string& only, int columns, int cellWidth, int cellHeight) const;

private:
  struct Picture {
    std::string name;
    Painter painter;
    std::string smallName = {};                // none: there is no smaller one
    std::vector<std::string> twins = {};
    std::string partName = {};
  };
  std::vector<Picture> pictures;
  std::vector<std::pair<std::string, std::string>> texts;
  std::vector<const Picture*> chosen(const std::string& only) const;
};

}
