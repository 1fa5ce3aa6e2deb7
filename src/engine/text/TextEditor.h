#pragma once
// A text while somebody edits it: caret, selection, and what may be typed. Positions are bytes between characters.
#include "../core/Enumeration.h"
#include <functional>
#include <string>
#include <string_view>

namespace Engine {

ENUMERATION(TextContent, int32_t, Any = 0, WholeNumber = 1)

class TextEditor {
public:
  int limit = 0;                              // characters; 0: as many as one likes
  bool multiline = false;
  TextContent content = TextContent::Any;
  std::function<bool(char32_t)> accepts;      // none: every character

  const std::string& Text() const { return text; }
  size_t Caret() const { return caret; }
  size_t SelectionStart() const { return std::min(caret, anchor); }
  size_t SelectionEnd() const { return std::max(caret, anchor); }
  std::string_view Selected() const { return std::string_view(text).substr(SelectionStart(), SelectionEnd() - SelectionStart()); }

  // From outside: all that is accepted and fits. The caret keeps its distance from the end.
  void Replace(std::string_view newText);

  // In place of the selection; characters that don't fit or aren't wanted are left out.
  void Insert(std::string_view typed);
  void DeleteBefore();
  void DeleteAfter();
  void MoveTo(size_t position, bool selecting = false);
  void MoveBy(int characters, bool selecting = false);
  void SelectAll();

private:
  bool Takes(char32_t character) const;
  void DeleteSelection();
  std::string text;
  size_t caret = 0, anchor = 0;
};

}
