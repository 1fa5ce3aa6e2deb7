#pragma once
// The pictures and the sound of a movie file, one after another. The kind of file is told by its content.
#include "../draw/Picture.h"
#include "../sound/CueSheet.h"
#include <memory>
#include <optional>
#include <string>

namespace Engine {

struct MovieInfo {
  int width = 0, height = 0;
  int rateNumerator = 0, rateDenominator = 1;      // frames a second
  int64_t frames = 0;
  bool hasSound = false;
  double Rate() const { return static_cast<double>(rateNumerator) / rateDenominator; }
  double Length() const { return static_cast<double>(frames) / Rate(); }
};

class MovieFile {
public:
  // None when the file is missing or no movie.
  static std::unique_ptr<MovieFile> Open(const std::string& path);
  ~MovieFile();
  const MovieInfo& Info() const { return info; }
  void Seek(int64_t frame);                          // exactly; the next Read gives it
  // The next picture and its number; none at the end. Reuses the pixels of the picture given.
  std::optional<int64_t> Read(Picture& into);
  bool Skip();                                       // the next picture is not looked at

private:
  struct State;
  MovieFile();
  std::unique_ptr<State> state;
  MovieInfo info;
};

// The sound of a movie from a time on; none when it has none.
std::unique_ptr<SoundStream> OpenMovieSound(const std::string& path, double seconds);

}
