#pragma once
// Large movies lie on the server in pieces, each of them a resource of its own. A small list beside the movie names them
// in their order.
#include "Download.h"

namespace OvoSystem::Resource {

class MovieCoupler {
public:
  static constexpr std::string_view ListExtension = ".list", MovieExtension = ".acb";

  static bool IsChunkedMovie(std::string_view fileName);
  explicit MovieCoupler(Meta movie);            // throws a std::runtime_error when there is no list, or a damaged one
  const std::vector<Meta>& GetChunkMetas() const { return chunkMetas; }
  // Joins the pieces into the movie. They go, unless one is still missing. InvalidMetadata: it has not become the movie.
  Engine::Task<DownloadStatus> ConcatenateAsync();

private:
  Meta targetMeta;
  std::vector<Meta> chunkMetas;
};

}
