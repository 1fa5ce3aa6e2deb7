#pragma once
// Layout files: trees of objects as XML next to the code that uses them.
//
//   <template name="Popup/Greeting" size="600,320">          or <scene name="Home">
//     <Panel color="#fff" radius="24"/>                      a component, its settings as attributes
//     <object name="Title" anchor="top" position="0,-40" size="400,48">
//       <Text text="おはよう" size="32"/>
//     </object>
//     <use template="Skin/Button" name="OK" label="決定"/>    a shared look, by name
//     <GreetingPopup title="Title" ok="OK"/>                 references by name: below this object, or "/From/The/Root"
//   </template>
//
// Objects take: name, active, tag, layer, position, rotation, scale, anchor (center, top, bottom-left, …, stretch,
// stretch-top, stretch-left, …), anchorMin, anchorMax, pivot, size (what is larger than the anchors' distance), insets
// (left, top, right, bottom distances of a stretched object). Lists and maps that do not fit an attribute stand in an
// element named after the field, with <item key="…">…</item>.
// text="#ShelfFull" is the game's text of that name, wherever a text is asked for.
// A template may offer settings of its own: <parameter name="label" sets="Label/Text.text"/>; its user writes them as
// attributes. Children of <use> go into the template's object named "Content", or below its root; components given there
// change those of the root, and <at path="Icon"> those of an object inside.
#include "Object.h"
#include <functional>
#include <optional>

namespace Engine {

struct LayoutError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A template named by a layout: a setting like any other.
struct TemplateName {
  std::string name;
  static bool FromText(TemplateName& value, std::string_view text) {
    value.name = text;
    return true;
  }
  std::string ToText() const { return name; }
  explicit operator bool() const { return !name.empty(); }
};

namespace Layouts {
// Finds every layout file below a folder; each scene and template is known by the name it gives itself. Folders may lie
// inside others that were added, and be added again.
void AddFolder(const std::string& folder);
void Forget();                                             // all that was read; the next use reads the files again
bool Has(std::string_view name);
bool HasScene(std::string_view name);
std::vector<std::string> Names();
std::string FileOf(std::string_view name);
inline std::function<std::optional<std::string_view>(std::string_view name)> textNamed = [](auto) { return std::nullopt; };

// A new copy of the template as the parent's last child. Throws LayoutError, with file and line, for a faulty file.
Object* Create(std::string_view name, Object* parent = nullptr);
template<class T> T* Create(std::string_view name, Object* parent = nullptr) {
  auto object = Create(name, parent);
  if (auto component = object->Get<T>()) return component;
  object->Destroy();
  throw LayoutError(std::string(name) + " has no " + std::string(FieldAccess::Name<T>()));
}
// From text, for tests and tools.
Object* CreateFromText(std::string_view xml, Object* parent = nullptr);
// The same, read once and copied as often as needed. None when a name is given and the template has another.
using Maker = std::function<Object*(Object* parent)>;
Maker ReadText(std::string_view xml, std::string_view name = {});
}

}
