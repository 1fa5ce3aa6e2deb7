#pragma once
// A text field that takes only characters that every device shows.
#include "Basics.h"
#include "engine/scene/text/TextField.h"

class InputFieldEvent : public TextField {
  DECLARE_COMPONENT(InputFieldEvent, TextField)
  RECORD_END
public:
  // Kana, every kanji, Latin, Greek and Cyrillic letters, the usual signs and a few hearts. A space counts as the kind that
  // does not break.
  static bool IsAvailable(char32_t character);
  void Initialize(std::string_view message, std::optional<int> maxLength = {});
  void UpdateText(std::string_view text);
};
