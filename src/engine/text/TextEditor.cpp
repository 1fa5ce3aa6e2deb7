/*
 * Edits UTF-8 text through two byte positions, caret and anchor, with the selection between them.
 * Typing and deleting both go through DeleteSelection, which leaves the two at one place. MoveBy
 * steps over whole characters, however many bytes they take.
 */
#include "TextEditor.h"
#include "Utf8.h"

namespace Engine {

void TextEditor::Replace(std::string_view newText) {
  // The caret keeps its distance from the end: at 2 of 5 bytes, it comes to stand at 3 of 6.
  size_t behind = text.size() - caret;
  std::string kept;
  for (size_t at = 0, count = 0; at < newText.size() && (limit <= 0 || count < static_cast<size_t>(limit));) {
    size_t start = at;
    if (char32_t character = NextCharacter(newText, at); accepts && !accepts(character)) continue;
    kept += newText.substr(start, at - start);
    ++count;
  }
  text = std::move(kept);
  caret = text.size() - std::min(behind, text.size());
  // That distance may end inside a character of several bytes, so go back to its first.
  if (caret < text.size())
    while (caret > 0 && (static_cast<uint8_t>(text[caret]) & 0xc0) == 0x80) --caret;
  anchor = caret;
}

bool TextEditor::Takes(char32_t character) const {
  if (character == notACharacter || (character < ' ' && !(character == '\n' && multiline))) return false;
  if (content == TextContent::WholeNumber && !(character >= '0' && character <= '9') &&
    !(character == '-' && caret == 0 && !text.starts_with('-')))
    return false;
  return !accepts || accepts(character);
}

void TextEditor::Insert(std::string_view typed) {
  DeleteSelection();
  // Counted once the selection is gone, so replaced letters make room: limit 5, five letters, two
  // selected, gives 2.
  int room = limit > 0 ? limit - static_cast<int>(CountCharacters(text)) : 0;
  for (size_t position = 0; position < typed.size();) {
    size_t start = position;
    char32_t character = NextCharacter(typed, position);
    // Depends on the caret, which moves on: -5- typed into an empty whole number leaves -5.
    // Refused characters use up no room.
    if (!Takes(character)) continue;
    if (limit > 0 && room-- <= 0) break;
    text.insert(caret, typed.substr(start, position - start));
    caret += position - start;
  }
  anchor = caret;
}

void TextEditor::DeleteSelection() {
  size_t start = SelectionStart();
  text.erase(start, SelectionEnd() - start);
  caret = anchor = start;
}

void TextEditor::DeleteBefore() {
  // Leaving the anchor behind selects the character before the caret; at the start of the text
  // nothing is selected and nothing goes.
  if (caret == anchor) MoveBy(-1, true);
  DeleteSelection();
}

void TextEditor::DeleteAfter() {
  if (caret == anchor) MoveBy(1, true);
  DeleteSelection();
}

void TextEditor::MoveTo(size_t position, bool selecting) {
  caret = std::min(position, text.size());
  if (!selecting) anchor = caret;
}

void TextEditor::MoveBy(int characters, bool selecting) {
  // Without selecting, any step just drops the selection and goes to its edge.
  if (!selecting && caret != anchor) return MoveTo(characters < 0 ? SelectionStart() : SelectionEnd());
  size_t position = caret;
  for (; characters > 0 && position < text.size(); --characters) NextCharacter(text, position);
  for (; characters < 0 && position > 0; ++characters) position = PreviousPosition(text, position);
  MoveTo(position, selecting);
}

void TextEditor::SelectAll() {
  anchor = 0;
  caret = text.size();
}

}
