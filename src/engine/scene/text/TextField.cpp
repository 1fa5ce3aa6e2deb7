/*
 * Lets one field at a time be edited, with the text held by a TextEditor and shown by a label.
 * Input arrives in OnUpdate or through pointer events and changes the editor; Typed() then copies
 * its text back, shows it and tells listeners if it differs. Text set by code takes the way
 * through Change() instead. Unsettled input stays in composing and is only mixed into what the
 * label shows. TextCaret sits on the label's object and draws caret, selection and underline from
 * the state of both.
 */
#include "TextField.h"
#include "../../core/Clock.h"
#include "../ui/Input.h"

namespace Engine {

namespace {
Ref<TextField>& Edited() {
  static Ref<TextField> field;
  return field;
}
// Seconds for which the caret is shown, and then hidden.
constexpr double blink = 0.53;
}

TypingDevice& Typing() {
  static TypingDevice device;
  return device;
}

void TypeThrough(Window& window) {
  // The functions hold the window by reference, so it has to outlive their use.
  Typing() = {
    .begin = [&window](Rect pixels) { window.StartTyping(pixels); },
    .end = [&window] { window.StopTyping(); },
    .paste = [&window] { return window.Clipboard(); },
    .copy = [&window](const std::string& text) { window.SetClipboard(text); },
  };
}

TextField* TextField::Current() { return Edited().Get(); }

TextEditor& TextField::Editor() {
  editor.limit = limit;
  editor.multiline = multiline;
  editor.content = content;
  // Set once, yet it looks up the field's own accepts at each character, so a rule given later
  // counts too.
  if (!editor.accepts) editor.accepts = [this](char32_t character) { return !accepts || accepts(character); };
  return editor;
}

void TextField::OnFieldsChanged() {
  Editor().Replace(text);
  // Read back, because the editor may hold something else than it was given.
  text = editor.Text();
  if (label) Show();
}

void TextField::OnEnable() {
  Selectable::OnEnable();
  OnFieldsChanged();
}

void TextField::OnDisable() {
  EndEdit();
  Selectable::OnDisable();
}

void TextField::Change(std::string_view value, bool tell) {
  if (editor.Text() != value) Editor().Replace(value);
  // Compared after the editor had its say: if it makes of the value what already stood here,
  // nobody is told.
  if (text == editor.Text()) return;
  text = editor.Text();
  if (label) Show();
  if (tell) onValueChanged.Invoke(text);
}

void TextField::Typed() {
  // Starts the blinking anew, so that the caret is visible right after a key or a move.
  caretSince = Time::Seconds();
  if (text == editor.Text()) return Show();
  text = editor.Text();
  Show();
  onValueChanged.Invoke(text);
}

void TextField::BeginEdit() {
  if (editing || !IsActive() || !IsInteractable()) return;
  // Must come before the lines below, since ending the other field clears Edited(), the writing
  // state and the device's typing.
  if (auto other = Current()) other->EndEdit();
  editing = true;
  Select(true);
  Edited() = this;
  Input::SetWriting(true);
  // Remembered before Show() can scroll the label; EndEdit puts it back there.
  rest = label->Host().AnchoredPosition();
  editor.MoveTo(text.size());
  caretSince = Time::Seconds();
  if (!caret) {
    // On the label's object it shares the label's rectangle and moves along when the text scrolls.
    // It is kept for later edits.
    caret = label->Host().Add<TextCaret>();
    caret->field = this;
  }
  // A read-only field calls up no keyboard but can still be edited as far as selecting and copying
  // go.
  if (Typing().begin && !readOnly) {
    Vec3 corners[4];
    label->Host().WorldCorners(corners);
    Vec2 low = Pointer::ToPixel(corners[0], &Host()), high = Pointer::ToPixel(corners[2], &Host());
    Typing().begin({low.x, low.y, high.x - low.x, high.y - low.y});
  }
  Show();
}

void TextField::EndEdit() {
  if (!editing) return;
  // Cleared first, so that a listener calling EndEdit from within Typed() returns at once and
  // onEndEdit comes only once.
  editing = false;
  // What was still being composed is meant as it stands.
  if (auto shown = std::exchange(composing, {}); !shown.empty() && !readOnly && label) {
    Editor().Insert(shown);
    Typed();
  }
  Select(false);
  Edited() = nullptr;
  Input::SetWriting(false);
  if (Typing().end) Typing().end();
  if (label) {
    editor.MoveTo(text.size());
    Show();
    label->Host().SetAnchoredPosition(rest);
    scroll = 0;
  }
  // Last, when this field has let go of everything, so a listener may begin to edit another one.
  onEndEdit.Invoke(text);
}

void TextField::OnUpdate() {
  Selectable::OnUpdate();
  if (!editing) return;
  if (Input::PointerWentDown()) {
    auto touched = Pointer::HitTest(Input::PointerPixel());
    if (!touched || !(touched == &Host() || touched->IsBelow(Host()))) return EndEdit();
  }
  // Before the keys, so that characters arriving together with Enter are in the text when it ends
  // the edit.
  if (!readOnly && !Input::Typed().empty()) {
    Editor().Insert(Input::Typed());
    Typed();
  }
  for (auto& key : Input::Keys()) {
    if (!editing) return;                      // ended by a key or a listener
    // Here composing still holds the state of the last update, so the Enter that settles a
    // composition does not end the edit as well.
    if (key.down && composing.empty()) HandleKey(key);
  }
  if (!editing) return;
  if (Input::Composing() != composing) {
    if (composing.empty() && !readOnly && !editor.Selected().empty()) {
      editor.DeleteBefore();                   // what is composed takes its place
      Typed();
    }
    composing = Input::Composing();
    Show();
  }
  // caretShown is what was drawn last; a redraw is asked for only when the blinking has turned
  // since.
  if (caret && CaretShows() != caretShown) caret->Changed();
}

void TextField::HandleKey(const KeyEvent& key) {
  auto copy = [&] {
    if (Typing().copy && !editor.Selected().empty()) Typing().copy(std::string(editor.Selected()));
  };
  if (key.control) {
    switch (key.key) {
      case Key::A: editor.SelectAll(); return Typed();
      case Key::C: return copy();
      case Key::X:
        // Copies before deleting; in a read-only field cutting is just copying.
        copy();
        if (!readOnly && !editor.Selected().empty()) editor.DeleteBefore();
        return Typed();
      case Key::V:
        if (!readOnly && Typing().paste) Editor().Insert(Typing().paste());
        return Typed();
      default: return;
    }
  }
  switch (key.key) {
    case Key::Left: editor.MoveBy(-1, key.shift); break;
    case Key::Right: editor.MoveBy(1, key.shift); break;
    case Key::Up: MoveLine(-1, key.shift); break;
    case Key::Down: MoveLine(1, key.shift); break;
    case Key::Home: editor.MoveTo(0, key.shift); break;
    case Key::End: editor.MoveTo(text.size(), key.shift); break;
    case Key::Backspace:
      if (!readOnly) editor.DeleteBefore();
      break;
    case Key::Delete:
      if (!readOnly) editor.DeleteAfter();
      break;
    case Key::Enter:
      if (!multiline) return EndEdit();
      if (!readOnly) editor.Insert("\n");
      break;
    case Key::Escape: return EndEdit();
    // Unknown keys return without Typed(), which would restart the blinking.
    default: return;
  }
  Typed();
}

void TextField::MoveLine(int lines, bool selecting) {
  auto& layout = label->Layout();
  if (layout.Lines().empty()) return;
  int line = static_cast<int>(layout.LineAt(editor.Caret())) + lines;
  // Above the first line the caret goes to the start of the text, below the last to its end; in
  // between it keeps its horizontal place.
  if (line < 0) return editor.MoveTo(0, selecting);
  if (line >= layout.LineCount()) return editor.MoveTo(text.size(), selecting);
  editor.MoveTo(layout.PositionAt({layout.CaretAt(editor.Caret()).x, layout.Lines()[line].baseline}), selecting);
}

size_t TextField::PositionAt(Vec2 world) {
  auto& object = label->Host();
  Rect bounds = object.Bounds();
  // The layout counts from the upper left corner. Scrolling needs no care here, as it moves the
  // object itself.
  return label->Layout().PositionAt(object.ToLocal(world) - Vec2{bounds.x, bounds.Top()});
}

void TextField::OnPointerClick(const PointerEvent& event) {
  // The end of a drag must not put the caret elsewhere and lose the selection just made.
  if (event.dragging) return;
  // Asked before BeginEdit() sets editing, which may also refuse and leave it off.
  bool isNew = !editing && selectsAll;
  BeginEdit();
  if (!editing) return;
  if (isNew) editor.SelectAll();
  else editor.MoveTo(PositionAt(event.position));
  Typed();
}

// Selects while it is edited; otherwise the drag belongs to the list around it.
void TextField::OnDragBegin(const PointerEvent& event) {
  // Starts where the finger went down, not where the drag was noticed; OnDrag then extends the
  // selection from there.
  if (editing) return editor.MoveTo(PositionAt(event.press));
  for (auto above = Host().Parent(); above; above = above->Parent())
    if (above->Get<IDragHandler>()) return Pointer::ForwardDrag(event, *above);
}

void TextField::OnDrag(const PointerEvent& event) {
  if (!editing) return;
  editor.MoveTo(PositionAt(event.position), true);
  Typed();
}

bool TextField::CaretShows() const { return editing && static_cast<int64_t>((Time::Seconds() - caretSince) / blink) % 2 == 0; }

// The label shows what is typed and not yet settled, and moves so that the caret stays in sight.
void TextField::Show() {
  if (composing.empty()) label->SetText(text);
  else {
    // Unsettled input stands at the caret: "abcd" with the caret at 2 and "x" being composed shows
    // "abxcd".
    shown.assign(text, 0, editor.Caret());
    shown += composing;
    shown.append(text, editor.Caret());
    label->SetText(shown);
  }
  if (hint) hint->SetActive(text.empty() && composing.empty());
  if (caret) caret->Changed();
  if (!editing || multiline) return;
  label->SetOverflow(TextOverflow::Overflow);
  float width = label->Host().Size().x, left = 0;
  if (label->PreferredWidth() > width) {
    float x = label->Layout().CaretAt(editor.Caret() + composing.size()).x, margin = label->FontSize() / 8;
    // Scrolls only as far as the caret demands. With width 100, margin 3 and x 150 the range is 53
    // to 150, so scroll 0 becomes 53; back at x 40 it becomes 40. The inner max keeps the range
    // valid in a label narrower than the margin.
    left = std::clamp(scroll, x - width + margin, std::max(x, x - width + margin));
  }
  scroll = left;
  label->Host().SetAnchoredPosition(rest - Vec2{scroll, 0});
}

void TextCaret::Draw(DrawBuffer& buffer, const Placement& at, float opacity) {
  if (!field || !field->editing || !field->label) return;
  auto& layout = field->label->Layout();
  auto& editor = field->editor;
  Rect bounds = Host().Bounds();
  float size = layout.Size(), ascent = lineAscent * size, height = (lineAscent + lineDescent) * size;
  auto mark = [&](Vec2 from, float width, float low, float thick, Color color) {
    buffer.AddPicture(
      at, {bounds.x + from.x, bounds.Top() + from.y + low, width, thick}, {0, 0, 1, 1}, color.WithAlpha(color.a * opacity), Look());
  };
  auto eachLine = [&](size_t from, size_t to, auto&& visit) {
    for (auto& line : layout.Lines()) {
      size_t start = std::max<size_t>(from, line.begin), end = std::min<size_t>(to, line.end);
      if (start >= end) continue;
      Vec2 left = layout.CaretAt(start);
      visit(left, (end == line.end ? line.x + line.width : layout.CaretAt(end).x) - left.x);
    }
  };
  size_t caretAt = editor.Caret() + field->composing.size();
  if (field->composing.empty())
    eachLine(editor.SelectionStart(), editor.SelectionEnd(),
      [&](Vec2 left, float width) { mark(left, width, ascent - height, height, field->selectionColor); });
  else
    eachLine(editor.Caret(), caretAt, [&](Vec2 left, float width) { mark(left, width, -size * 0.16f, size * 0.06f, field->caretColor); });
  // Noted for OnUpdate, which compares it to find out when to redraw.
  field->caretShown = field->CaretShows();
  if (field->caretShown)
    mark(layout.CaretAt(caretAt) - Vec2{size * 0.03f, 0}, size * 0.06f, ascent - height + size * 0.1f, size, field->caretColor);
}

}

DEFINE_COMPONENT(Engine::TextCaret)
DEFINE_COMPONENT(Engine::TextField)
