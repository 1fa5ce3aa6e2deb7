/*
 * Adds a dated entry for each message to one text file, which is read and written again as a
 * whole.
 */
#include "Letterbox.h"
#include "engine/files/Files.h"
#include <chrono>
#include <fmt/chrono.h>

namespace Server {

using namespace Engine;

constexpr size_t fullAt = 1 << 20;

// The directory must end in its separator, as the name is simply put behind it.
Letterbox::Letterbox(const std::string& directory) : path(directory.empty() ? "" : directory + "messages.txt") {}

void Letterbox::Put(int64_t now, int64_t player, std::string_view text) {
  if (path.empty()) return;
  auto kept = Files::ReadTextIfExists(path).value_or("");
  if (kept.size() > fullAt) {
    Files::Move(path, path + ".old");
    kept.clear();
  }
  // The format prints UTC, so nine hours are added first: 0 becomes 1970-01-01 09:00.
  auto inJapan = std::chrono::sys_seconds(std::chrono::seconds(now + 9 * 3600));
  kept += fmt::format("{:%Y-%m-%d %H:%M}, player {}\n  ", inJapan, player);
  for (char letter : text) kept += letter == '\n' ? "\n  " : std::string(1, letter);       // nobody writes in another's name
  Files::Write(path, kept + "\n", Files::Access::Owner);
}

}
