#pragma once
// A field to type into. Its template holds the label, in a clipped area of its own where texts may be longer than it:
//
//   <object name="Name" size="320,56"> <Panel …/>
//     <object name="Area" anchor="stretch" insets="16,4,16,4"> <RectMask/>
//       <object name="Hint" anchor="stretch"> <Text text="なまえ" alignment="MiddleLeft" color="#aaa"/> </object>
//       <object name="Label" anchor="stretch"> <Text alignment="MiddleLeft"/> </object>
//     </object>
//     <TextField label="Label" hint="Hint" limit="10"/>
//   </object>
#include "../../text/TextEditor.h"
#include "../ui/Button.h"
#include "Text.h"

namespace Engine {

class TextField;
class Window;

// Caret, selection and the line under unsettled input; drawn over the label.
class TextCaret : public Graphic {
  DECLARE_COMPONENT(TextCaret, Graphic)
  RECORD_END
public:
  TextCaret() { SetRaycastTarget(false); }
  void Draw(DrawBuffer& buffer, const Placement& at, float opacity) override;
  TextField* field = nullptr;
};

class TextField : public Selectable, public IPointerClick, public IDragHandler {
  DECLARE_COMPONENT(TextField, Selectable)
  FIELD(text, std::string);
public:
  FIELD(label, Ref<Text>);
  FIELD(hint, OptionalRef<Object>);            // shown while the field is empty
  FIELD(limit, int) = 0;                       // characters; 0: as many as one likes
  FIELD(multiline, bool) = false;
  FIELD(content, TextContent) = TextContent::Any;
  FIELD(readOnly, bool) = false;
  FIELD(selectsAll, bool) = false;  // at the first tap, as what stands there is mostly written anew; the next one finds a place
  FIELD(caretColor, Color) = { 1, 0.31f, 0.6f, 1 };
  FIELD(selectionColor, Color) = { 1, 0.31f, 0.6f, 0.3f };
  RECORD_END

  EventList<std::string> onValueChanged;  // typed or set by code, only when it really changes
  EventList<std::string> onEndEdit;  // once for each time it was edited
  std::function<bool(char32_t)> accepts;  // characters that may be typed; none: all

  const std::string& GetText() const { return text; }
  void SetText(std::string_view value) { Change(value, true); }
  void SetSilently(std::string_view value) { Change(value, false); }

  bool IsEditing() const { return editing; }
  void BeginEdit();
  void EndEdit();
  static TextField* Current();  // the one that is being edited

  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;
  void OnPointerClick(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;

protected:
  void OnFieldsChanged() override;

private:
  friend class TextCaret;
  TextEditor& Editor();  // with the present settings
  void Change(std::string_view value, bool tell);
  void Typed();  // the editor may hold another text now
  void HandleKey(const struct KeyEvent& key);
  void MoveLine(int lines, bool selecting);
  void Show();
  size_t PositionAt(Vec2 world);
  bool CaretShows() const;

  TextEditor editor;
  std::string composing, shown;
  Ref<TextCaret> caret;
  bool editing = false, caretShown = false;
  double caretSince = 0;
  Vec2 rest;  // where the label stands when nothing is scrolled
  float scroll = 0;
};

// What the device gives to typing: the keyboard or input method, and the clipboard.
struct TypingDevice {
  std::function<void(Rect pixels)> begin;  // where on the screen the text stands
  std::function<void()> end;
  std::function<std::string()> paste;
  std::function<void(const std::string&)> copy;
};
TypingDevice& Typing();
void TypeThrough(Window& window);  // by whoever owns the window

}
