/*
 * Keeps characters outside a fixed set out of a text field. IsAvailable asks a table built once
 * from code page 932 and then the Unicode property for kanji. Initialize installs it as the filter
 * for single characters and lets UpdateText go over the whole text on each change and at the end
 * of editing. Refused characters are reported to the player at most once per frame.
 */
#include "InputFieldEvent.h"
#include "engine/text/Utf8.h"
#include "foundation/Hooks.h"
#include "foundation/text/MessageManager.h"
#include <bitset>
#include <unicode/uchar.h>
#include <unicode/ucnv.h>

// JIS X 0208 as code page 932 has it, and what stands beside it.
static const std::bitset<0x10000>& AvailableChars() {
  static const auto chars = [] {
    std::bitset<0x10000> set;
    auto add = [&](int from, int to) {
      for (int c = from; c <= to; ++c) set.set(c);
    };
    UErrorCode error = U_ZERO_ERROR;
    auto converter = ucnv_open("windows-932", &error);
    if (U_FAILURE(error)) throw std::runtime_error("no table of Japanese characters");
    // Runs through the lead bytes 0x81 to 0x84, 0x88 to 0x9F and 0xE0 to 0xEA. Leaving out 0x85 to
    // 0x87 drops the vendor signs there, of which the Roman numerals one to ten are added again
    // below.
    for (int lead = 0x81; lead <= 0xEA; lead == 0x84 ? lead = 0x88 : lead == 0x9F ? lead = 0xE0 : ++lead) {
      for (int trail = 0x40; trail <= 0xFC; ++trail) {
        char bytes[]{static_cast<char>(lead), static_cast<char>(trail)};
        UChar text[4];
        error = U_ZERO_ERROR;
        int length = ucnv_toUChars(converter, text, 4, bytes, 2, &error);
        // Pairs that are not assigned come out as an error, as the replacement character U+FFFD or
        // as more than one character, and are left out.
        if (U_SUCCESS(error) && length == 1 && text[0] != 0xFFFD) set.set(text[0]);
      }
    }
    ucnv_close(converter);
    // Has to follow the loop, which sets this fullwidth hyphen-minus from the table.
    set.reset(0xFF0D);
    add(0x21, 0x7E);
    // Halfwidth katakana are single bytes in this code page, so the loop over pairs cannot find
    // them.
    add(0xFF61, 0xFF9F);
    add(0x2160, 0x2169);
    for (int c : {0xA0, 0xA9, 0x2661, 0x2665, 0x301C}) add(c, c);
    return set;
  }();
  return chars;
}

// People's names need more kanji than that table has.
bool InputFieldEvent::IsAvailable(char32_t character) {
  // The range is tested first because the bitset does not check its index. Above 0xFFFF only kanji
  // pass: U+20BB7 does, an emoji does not.
  return (character < 0x10000 && AvailableChars()[character]) ||
    u_hasBinaryProperty(static_cast<UChar32>(character), UCHAR_UNIFIED_IDEOGRAPH);
}

static void TellLeftOut() {
  static int64_t toldAt = -1;                       // once for all that comes together
  if (std::exchange(toldAt, Time::Frame()) != Time::Frame()) Hooks::showTicker(MessageManager::GetMessage("LettersLeftOut"_text), "");
}

// What does not fit or is not taken never comes in, so that nothing else has to go for it.
void InputFieldEvent::Initialize(std::string_view message, std::optional<int> maxLength) {
  if (maxLength) limit = *maxLength;
  accepts = [](char32_t character) {
    // The plain space needs its own test, since the table starts at 0x21. UpdateText later turns
    // it into U+00A0.
    bool isTaken = character == ' ' || IsAvailable(character);
    // Control characters such as a line break are refused without a message.
    if (!isTaken && character > ' ') TellLeftOut();
    return isTaken;
  };
  SetText(message);
  static constexpr char update = 0;
  onValueChanged.Add([this](const std::string& text) { UpdateText(text); }, &update);
  onEndEdit.Add([this](const std::string& text) { UpdateText(text); }, &update);
}

// Running it on its own result changes nothing, since U+00A0 is available and stays. So it does no
// harm if SetText reports a change and leads back here.
void InputFieldEvent::UpdateText(std::string_view text) {
  std::string kept;
  for (size_t at = 0; at < text.size();) {
    char32_t character = NextCharacter(text, at);
    if (character == ' ') character = 0xA0;
    if (!IsAvailable(character)) continue;
    AppendCharacter(kept, character);
  }
  SetText(kept);
}

DEFINE_COMPONENT(InputFieldEvent)
