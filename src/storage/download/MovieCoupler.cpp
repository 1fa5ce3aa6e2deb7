/*
 * Reads the list beside a large movie into metas for its pieces, and later joins the downloaded
 * pieces into that movie. The list must be in the download directory before the constructor runs,
 * and the pieces before ConcatenateAsync is called. The joining happens on a worker thread at a
 * temporary path; the movie gets its own name only once size and MD5 agree with its meta.
 */
#include "MovieCoupler.h"
#include "storage/LocalPath.h"
#include "storage/crypt/Manager.h"
#include "engine/core/Log.h"
#include "engine/crypt/Digest.h"
#include "engine/files/Files.h"
#include "foundation/text/StringExtension.h"

namespace OvoSystem::Resource {

using namespace Engine;

bool MovieCoupler::IsChunkedMovie(std::string_view fileName) {
  return fileName.ends_with(MovieExtension) && LocalPath::Instance().ResourceFileExists(std::string(fileName).append(ListExtension));
}

MovieCoupler::MovieCoupler(Meta movie) : targetMeta(std::move(movie)) {
  auto name = targetMeta.FileName + std::string(ListExtension);
  auto path = LocalPath::Instance().GetResourceFilePath(name);
  auto text = path.empty() ? std::nullopt : Files::ReadText(path);
  if (!text) throw FileError("cannot read", name, ENOENT);
  for (auto& line : StringExtension::Split(StringExtension::Replace(*text, "\r", "\n"), "\n")) {
    // A record has exactly three commas. Anything else is passed over, such as the empty line that
    // "\r\n" can leave between two records once both characters are line ends.
    if (std::ranges::count(line, ',') != 3) continue;
    chunkMetas.push_back(Meta::Read(line));
    chunkMetas.back().UseDefaultResourceDir = false;
  }
}

// On a worker thread: false when the pieces do not make the movie.
static bool Join(const std::vector<std::string>& pieces, const Meta& movie, const std::string& temporary, const std::string& target) {
  FileWriter writer(temporary);
  // Fed while the pieces are written, so that the joined movie need not be read again for its sum.
  Digest digest(DigestKind::Md5);
  for (auto& piece : pieces) {
    auto content = Files::Map(piece);
    if (!content) throw FileError("cannot read", piece, EIO);
    writer.Write(content->View());
    digest.Add(content->View());
  }
  if (!movie.IsSame(Cryptography::MD5::ToString(digest.Finish()), static_cast<uint32_t>(writer.Written()))) return false;
  writer.Close();
  // Before the move, so that the movie's name cannot come to stand for content that has not
  // reached the disk.
  Files::Sync(temporary);
  Files::Move(temporary, target);
  return true;
}

Task<DownloadStatus> MovieCoupler::ConcatenateAsync() {
  auto& paths = LocalPath::Instance();
  auto temporary = paths.NewTmpPath(Files::FileName(targetMeta.FileName));
  auto target = Files::Inside(paths.ResourceDir(), targetMeta.FileName);
  std::vector<std::string> pieces;
  for (auto& chunk : chunkMetas) pieces.push_back(paths.GetResourceFilePath(chunk.FileName));
  // An empty path is a piece that has not come. Leaving here keeps the others for the next try.
  if (temporary.empty() || !target || std::ranges::find(pieces, "") != pieces.end()) co_return DownloadStatus::InvalidMetadata;
  bool isWhole = co_await OnPool([pieces, movie = targetMeta, temporary, target = *target] {
    // When this throws, because a piece cannot be read for instance, the deletion is not reached
    // and the pieces stay.
    bool joined = Join(pieces, movie, temporary, target);
    // Also those that do not fit together: kept, they would fail again each time.
    for (auto& piece : pieces) Files::Delete(piece);
    return joined;
  });
  if (!isWhole) LogWarning("the pieces of {} do not make the movie", targetMeta.FileName);
  co_return isWhole ? DownloadStatus::Ok : DownloadStatus::InvalidMetadata;
}

}
