/*
 * Breaks a spoken UTF-8 line in two after the pause mark nearest its middle, and returns it
 * unchanged when it is short, already broken or has no fitting pause.
 */
#include "BalloonText.h"
#include <vector>

std::string WithPause(std::string_view message) {
  constexpr size_t rowLength = 15;
  // Byte offsets at which letters begin; bytes of the form 10xxxxxx only continue one. The end of
  // the text is added last, so that the final letter has a right edge too.
  std::vector<size_t> letters;
  for (size_t at = 0; at < message.size(); ++at)
    if ((message[at] & 0xc0) != 0x80) letters.push_back(at);
  letters.push_back(message.size());
  size_t count = letters.size() - 1, best = 0;
  if (count <= rowLength || message.find('\n') != message.npos) return std::string(message);
  auto distance = [&](size_t at) { return at > count / 2 ? at - count / 2 : count / 2 - at; };
  for (size_t i = 1; i < count; ++i) {
    auto before = message.substr(letters[i - 1], letters[i] - letters[i - 1]),
         after = message.substr(letters[i], letters[i + 1] - letters[i]);
    auto isPause = [](std::string_view letter) {
      return letter == "！" || letter == "？" || letter == "。" || letter == "、" || letter == "…" || letter == "　";
    };
    // The row never ends between two pause marks or before a closing bracket. Of two equally near
    // breaks the earlier one stays.
    if (isPause(before) && !isPause(after) && after != "」" && (!best || distance(i) < distance(best))) best = i;
  }
  // A row may hold one letter more than rowLength, which leaves room for the mark: of 20 letters,
  // a break after 4 leaves 16 and is taken, one after 3 leaves 17 and is not.
  if (!best || best > rowLength + 1 || count - best > rowLength + 1) return std::string(message);
  return std::string(message.substr(0, letters[best])) + "\n" + std::string(message.substr(letters[best]));
}
