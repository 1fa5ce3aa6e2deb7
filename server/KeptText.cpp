/*
 * Keeps one text in three files and recovers it after a kill or damage. Each file ends in a seal
 * with a turn number and an MD5 digest over number and text. Read takes the highest turn that
 * holds and mends the others from it. Write brings the new text to the disk in one file before it
 * touches the last good one, and `safe` then moves on to that file. `known` is what the current
 * copies hold, which lets Put write only from the first difference; so Take must come after the
 * Puts.
 */
#include "KeptText.h"
#include "engine/core/Log.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include <algorithm>
#include <cerrno>
#include <charconv>
#include <fcntl.h>
#include <limits>
#include <unistd.h>
#include <utility>

namespace Server {

using namespace Engine;

// The seal is kept as views: the characters they point at must outlive this object.
KeptText::KeptText(std::string path, Seal seal, std::function<bool(std::string_view)> isByHand)
  : copies{{{path}, {path + ".copy1"}, {path + ".copy2"}}}, seal(seal), isByHand(std::move(isByHand)) {}

static std::string SealOf(std::string_view text, int64_t turn) {
  auto number = std::to_string(turn);
  Digest digest(DigestKind::Md5);
  digest.Add(number);
  digest.Add(text);
  return number + " " + ToHex(digest.Finish());
}

// ---- reading

// -1 when there is none, or an empty one; 0 when it does not hold.
int64_t KeptText::TurnOf(std::string_view text) const {
  auto start = text.rfind(seal.before);
  if (start == text.npos) return -1;
  auto rest = text.substr(start + seal.before.size());
  if (auto end = rest.find_last_not_of('\n') + 1; rest.substr(0, end) == seal.after.substr(0, seal.after.find_last_not_of('\n') + 1))
    return -1;                                   // emptied by hand, perhaps without the last line's end
  int64_t written = 0;
  std::from_chars(rest.data(), rest.data() + rest.size(), written);
  // The number is believed only when the seal built anew from it and the text matches to the last
  // byte, so a broken number gives 0 as well.
  return rest == SealOf(text.substr(0, start), written) + std::string(seal.after) ? written : 0;
}

std::optional<std::string> KeptText::Read() {
  constexpr auto byHand = std::numeric_limits<int64_t>::max();
  std::array<std::string, 3> texts;
  bool exists = false;
  int64_t newest = 0;
  for (size_t i = 0; i < copies.size(); ++i) {
    exists |= Files::Exists(copies[i].path);
    texts[i] = Files::ReadText(copies[i].path).value_or("");
    auto written = TurnOf(texts[i]);
    // A text by hand in the first file beats each seal; in a copy it counts as turn 1. With the
    // copies at turn 7 `turn` stays 7, and the next Write seals with 8.
    if (written < 0 && isByHand(texts[i])) written = i == 0 ? byHand : 1;
    turn = std::max(turn, written == byHand ? 0 : written);
    if (written <= newest) continue;
    newest = written;
    safe = i;
  }
  if (!exists) return std::nullopt;
  if (newest == 0) throw FileError("nothing is whole in", copies[0].path, EIO);
  known = std::move(texts[safe]);
  isSafe = false;
  for (size_t i = 0; i < copies.size(); ++i) {
    copies[i].isCurrent = i == safe || texts[i] == known;
    if (copies[i].isCurrent) continue;
    if (i == 0 && !texts[i].empty()) LogWarning("{} is not as it was written last: a copy counts", copies[i].path);
    TryToPut(copies[i], known);
  }
  return known;
}

// ---- writing

static void WriteFrom(int file, std::string_view text, size_t from, const std::string& path) {
  while (from < text.size()) {
    auto count = ::pwrite(file, text.data() + from, text.size() - from, static_cast<off_t>(from));
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) throw FileError("cannot write", path, errno);
    from += static_cast<size_t>(count);
  }
}

void KeptText::Put(Copy& copy, std::string_view text, bool toTheDisk) {
  auto size = Files::Size(copy.path);
  // The flag stays false if anything below throws, so the next Put writes the whole text. The size
  // is compared too, since the file may have changed meanwhile.
  bool isKnown = std::exchange(copy.isCurrent, false) && size == known.size();
  if (!size) {
    if (Files::IsDirectory(copy.path)) Files::Move(copy.path, copy.path + ".folder");       // whatever is in it
    Files::Write(copy.path, text, Files::Access::Owner);     // for the player's secret is in it
  } else {
    struct Handle {
      int number;
      ~Handle() { ::close(number); }
    } file{::open(copy.path.c_str(), O_WRONLY | O_CLOEXEC)};
    auto check = [&](int result) {
      if (result < 0) throw FileError("cannot write", copy.path, errno);
    };
    check(file.number);
    // When the two first differ at byte 940, writing starts there, and ftruncate cuts off what a
    // longer old text leaves behind.
    auto same = isKnown ? std::ranges::mismatch(known, text).in1 - known.begin() : 0;
    WriteFrom(file.number, text, static_cast<size_t>(same), copy.path);
    if (*size > text.size()) check(::ftruncate(file.number, static_cast<off_t>(text.size())));
    if (toTheDisk) check(::fdatasync(file.number));
  }
  copy.isCurrent = true;
}

void KeptText::TryToPut(Copy& copy, std::string_view text) {
  try {
    Put(copy, text, false);
  } catch (const FileError& error) { LogWarning("{}", error.what()); }
}

// Those that could not be written the last time.
void KeptText::Renew() {
  for (auto& copy : copies)
    if (!copy.isCurrent && !known.empty()) TryToPut(copy, known);
}

void KeptText::TakeBack(Copy& copy) {
  // Before the first write there is no old text, so taking back means deleting.
  if (!known.empty()) return TryToPut(copy, known);
  try {
    Files::Delete(copy.path);
    copy.isCurrent = true;
  } catch (const FileError& error) { LogWarning("{}", error.what()); }
}

void KeptText::Write(std::string_view text) {
  std::string sealed(text);
  sealed.append(seal.before).append(SealOf(text, turn + 1)).append(seal.after);
  if (!isSafe) Files::Sync(copies[safe].path);
  isSafe = true;
  Renew();                                       // a kill and a damage may hit the two others now

  // With `safe` at 0 the order is 1, 2, 0. Take then makes 1 the safe one, as the one that was
  // synced, and the next Write goes 2, 0, 1.
  auto& last = copies[safe];                     // the others first: two that hold the text are enough
  auto& first = copies[(safe + 1) % 3];
  auto& second = copies[(safe + 2) % 3];
  try {
    Put(first, sealed, true);
    Put(second, sealed, false);
  } catch (const FileError& error) {
    // The old text again, for which there is room: a new one that stayed would count after a restart. A disk may refuse a few times.
    for (auto copy : {&first, &second}) {
      copy->isCurrent = false;
      for (int patience = 10; !copy->isCurrent && patience > 0; --patience) TakeBack(*copy);
    }
    // A turn above the old one means that the new text stands there whole and would win in Read;
    // it is then kept instead of reported as failed.
    if (TurnOf(Files::ReadText(first.path).value_or("")) <= turn) throw;
    LogWarning("{}, but what was written stays", error.what());      // so it has happened, now and after a restart
    isSafe = false;
    Take(std::move(sealed));
    for (auto copy : {&second, &last}) copy->isCurrent = false;
    return Renew();
  }
  TryToPut(last, sealed);
  Take(std::move(sealed));
}

void KeptText::Delete() {
  // `turn` stays, so a later text still gets a higher number; with `known` empty Renew does not
  // bring the files back.
  for (auto& copy : copies) Files::Delete(copy.path);
  known.clear();
}

void KeptText::Take(std::string written) {
  safe = (safe + 1) % 3;
  known = std::move(written);
  ++turn;
}

}
