/*
 * Turns XML layouts into objects with components. The first search for a name reads the folders
 * and enters each layout in a table as a bare XML node. Its tree is built by LayoutReader when
 * somebody first needs it and kept as a prototype, which Create clones. While reading, references
 * to other objects are only noted; Wire resolves them once the tree is complete and then checks
 * that none is missing. A layout that uses another one gets a copy of that one's prototype, built
 * first if need be. Mistakes in the XML are thrown as LayoutError with file and line.
 */
#include "Layout.h"
#include "../core/Log.h"
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <pugixml.hpp>
#include <sstream>

namespace Engine {

namespace {

struct File {
  std::filesystem::path path;
  std::string text;
  pugi::xml_document document;

  int LineOf(pugi::xml_node node) const {
    auto offset = node.offset_debug();
    return offset < 0 ? 0 : 1 + static_cast<int>(std::count(text.begin(), text.begin() + std::min<size_t>(offset, text.size()), '\n'));
  }
  [[noreturn]] void Fail(pugi::xml_node node, const std::string& problem) const {
    throw LayoutError(fmt::format("{}:{}: {}", path.string(), LineOf(node), problem));
  }
  void Parse() {
    auto result = document.load_buffer(text.data(), text.size());
    if (result) return;
    auto line = 1 + std::count(text.begin(), text.begin() + std::min<size_t>(result.offset, text.size()), '\n');
    throw LayoutError(fmt::format("{}:{}: {}", path.string(), line, result.description()));
  }
};

// node is only a handle into the document, so file keeps that alive, shared by the layouts that
// stand in it. prototype belongs to the table until Forget; beingRead is set only while the
// prototype is built.
struct Entry {
  std::shared_ptr<File> file;
  pugi::xml_node node;
  Object* prototype = nullptr;
  bool beingRead = false;
};

// Never freed: templates outlive whatever is destroyed at the end of the process.
std::map<std::string, Entry, std::less<>>& Entries() {
  // A map keeps its entries in place while others are added, so the references that FindEntry
  // gives out stay good. std::less<void> behaviour allows a search by string_view.
  static auto& entries = *new std::map<std::string, Entry, std::less<>>;
  return entries;
}
std::vector<std::filesystem::path>& Folders() {
  static std::vector<std::filesystem::path> folders;
  return folders;
}

std::set<std::filesystem::path>& KnownFiles() {
  static std::set<std::filesystem::path> files;
  return files;
}

// A file holds one scene or template, or several inside <layouts>.
void Enter(const std::shared_ptr<File>& file, pugi::xml_node node) {
  std::string name = node.attribute("name").value();
  if (name.empty()) file->Fail(node, "a layout needs a name");
  auto [entry, isNew] = Entries().try_emplace(name, Entry{file, node});
  if (!isNew) file->Fail(node, fmt::format("{} stands in {} too", name, entry->second.file->path.string()));
}

void ReadFolder(const std::filesystem::path& folder) {
  for (auto& item : std::filesystem::recursive_directory_iterator(folder)) {
    if (item.path().extension() != ".xml" || !KnownFiles().insert(item.path().lexically_normal()).second) continue;  // folders may overlap
    auto file = std::make_shared<File>();
    file->path = item.path();
    std::ifstream stream(item.path(), std::ios::binary);
    file->text.assign(std::istreambuf_iterator<char>(stream), {});
    file->Parse();
    for (auto node : file->document.children()) {
      std::string_view kind = node.name();
      if (kind != "scene" && kind != "template" && kind != "layouts") continue;
      if (kind == "layouts") {
        for (auto inner : node.children())
          if (inner.type() == pugi::node_element) Enter(file, inner);
      } else Enter(file, node);
    }
  }
}
Entry& FindEntry(std::string_view name) {
  if (Entries().empty())
    for (auto& folder : Folders()) ReadFolder(folder);
  auto found = Entries().find(name);
  if (found == Entries().end()) throw LayoutError(fmt::format("there is no layout named {}", name));
  return found->second;
}

// Fractions of the parent, from its lower left corner. Where min and max differ along an axis the
// object stretches with its parent; where they agree it has a size of its own.
struct Anchor {
  std::string_view name;
  Vec2 min, max, pivot;
};
constexpr Anchor anchors[] = {{"center", {.5f, .5f}, {.5f, .5f}, {.5f, .5f}}, {"top", {.5f, 1}, {.5f, 1}, {.5f, 1}},
  {"bottom", {.5f, 0}, {.5f, 0}, {.5f, 0}}, {"left", {0, .5f}, {0, .5f}, {0, .5f}}, {"right", {1, .5f}, {1, .5f}, {1, .5f}},
  {"top-left", {0, 1}, {0, 1}, {0, 1}}, {"top-right", {1, 1}, {1, 1}, {1, 1}}, {"bottom-left", {0, 0}, {0, 0}, {0, 0}},
  {"bottom-right", {1, 0}, {1, 0}, {1, 0}}, {"stretch", {0, 0}, {1, 1}, {.5f, .5f}}, {"stretch-top", {0, 1}, {1, 1}, {.5f, 1}},
  {"stretch-bottom", {0, 0}, {1, 0}, {.5f, 0}}, {"stretch-middle", {0, .5f}, {1, .5f}, {.5f, .5f}},
  {"stretch-left", {0, 0}, {0, 1}, {0, .5f}}, {"stretch-right", {1, 0}, {1, 1}, {1, .5f}},
  {"stretch-center", {.5f, 0}, {.5f, 1}, {.5f, .5f}}};

}

// One reader serves one tree, because root and both lists belong to that tree. It walks the XML
// once, creating objects and filling plain fields on the way. Templates met in between get readers
// of their own through Prototype.
class LayoutReader {
public:
  explicit LayoutReader(const File& file) : file(file) {}

  // A tree outside the world: nothing in it runs.
  Object* ReadRoot(pugi::xml_node node) {
    root = new Object;
    try {
      ReadObject(node, *root);
      Wire();
    } catch (...) {
      delete root;
      throw;
    }
    return root;
  }

private:
  // Used in two ways: in pending as a reference to fill, with the address of its place and the
  // path it names, and in components as just a node and its component for the check at the end. As
  // value is a raw address, a container must have its full size before its items are noted.
  struct Pending {
    pugi::xml_node node;
    Component* component;
    const FieldInfo* field;
    const TypeInfo* type;
    void* value;
    std::string path;
  };

  template<class T> T Read(pugi::xml_node node, pugi::xml_attribute attribute) {
    T value{};
    if (!ReadText(TypeOf<T>(), &value, attribute.value()))
      file.Fail(node, fmt::format("{}=\"{}\" is no {}", attribute.name(), attribute.value(), TypeOf<T>().name));
    return value;
  }

  // Whether the attribute belongs to the object itself.
  bool ReadPlacement(pugi::xml_node node, pugi::xml_attribute attribute, Object& object) {
    std::string_view name = attribute.name();
    if (name == "name") object.name = attribute.value();
    else if (name == "tag") object.tag = attribute.value();
    else if (name == "layer") object.layer = Read<int>(node, attribute);
    else if (name == "active") object.activeSelf = Read<bool>(node, attribute);
    else if (name == "position") object.anchored = Read<Vec3>(node, attribute);
    else if (name == "rotation") {
      auto turn = Read<Vec3>(node, attribute);
      // Without a comma in the text only z counts, so a single number turns the object in the
      // plane of the picture.
      object.rotation = std::string_view(attribute.value()).contains(',') ? turn : Vec3(0, 0, turn.z);
    } else if (name == "scale") {
      auto scale = Read<Vec3>(node, attribute);
      if (scale.z == 0) scale.z = 1;
      object.scale = scale;
    } else if (name == "pivot") object.pivot = Read<Vec2>(node, attribute);
    else if (name == "anchorMin") object.anchorMin = Read<Vec2>(node, attribute);
    else if (name == "anchorMax") object.anchorMax = Read<Vec2>(node, attribute);
    else if (name == "size") object.sizeDelta = Read<Vec2>(node, attribute);
    else if (name == "anchor") {
      auto anchor = std::ranges::find(anchors, std::string_view(attribute.value()), &Anchor::name);
      if (anchor == std::end(anchors)) file.Fail(node, fmt::format("there is no anchor {}", attribute.value()));
      object.anchorMin = anchor->min;
      object.anchorMax = anchor->max;
      object.pivot = anchor->pivot;
    } else if (name != "insets") return false;
    return true;
  }

  // Runs on new objects and on copies of templates, so it starts from whatever anchors are there.
  // The order counts: anchor first, then the single values, wherever they stand in the element,
  // and insets last, as they need the final anchors and pivot.
  void ReadPlacement(pugi::xml_node node, Object& object) {
    auto stretched = object.anchorMax - object.anchorMin;
    for (auto attribute : node.attributes())
      if (std::string_view(attribute.name()) == "anchor") ReadPlacement(node, attribute, object);  // others correct it
    for (auto attribute : node.attributes())
      if (std::string_view(attribute.name()) != "anchor") ReadPlacement(node, attribute, object);
    if (!node.attribute("size")) {  // a template of a fixed size, now stretched: its size means nothing any more
      // A template of 200 x 50 at the centre, used with stretch-top, loses its 200, which would
      // now be added to the parent's width, and keeps its 50.
      if (stretched.x == 0 && object.anchorMin.x != object.anchorMax.x) object.sizeDelta.x = 0;
      if (stretched.y == 0 && object.anchorMin.y != object.anchorMax.y) object.sizeDelta.y = 0;
    }
    if (auto attribute = node.attribute("insets")) {
      auto insets = Read<Edges>(node, attribute);
      // With left 10, right 30 and a pivot of 0.5, sides.x is -40 and place.x is -10: 40 narrower
      // than the parent and moved 10 to the left. An axis that is not stretched keeps its size and
      // position.
      Vec2 low{insets.left, insets.bottom}, high{-insets.right, -insets.top};
      bool wide = object.anchorMin.x != object.anchorMax.x, tall = object.anchorMin.y != object.anchorMax.y;
      auto sides = high - low;
      auto place = low + sides * object.pivot;
      if (wide) {
        object.sizeDelta.x = sides.x;
        object.anchored.x = place.x;
      }
      if (tall) {
        object.sizeDelta.y = sides.y;
        object.anchored.y = place.y;
      }
    }
  }

  void ReadObject(pugi::xml_node node, Object& object) {
    // ReadPlacement passes over names it does not know, so they are refused here; ReadUse looks
    // for them among the template's settings instead.
    ReadPlacement(node, object);
    for (auto attribute : node.attributes())
      if (!IsPlacement(attribute.name())) file.Fail(node, fmt::format("an object has no {}", attribute.name()));
    ReadInside(node, object, object);
  }

  // Must name whatever ReadPlacement understands, or ReadObject refuses an attribute that could
  // have been read.
  static bool IsPlacement(std::string_view name) {
    static constexpr std::string_view names[] = {
      "name", "tag", "layer", "active", "position", "rotation", "scale", "pivot", "anchorMin", "anchorMax", "size", "anchor", "insets"};
    return std::ranges::find(names, name) != std::end(names);
  }

  Object& AddChild(Object& parent) {
    auto child = new Object;
    child->parent = &parent;
    parent.children.push_back(child);
    return *child;
  }

  // Components go to object, child objects to content. The two differ only for a used template
  // with an object named Content below it: new children then belong in there, while components
  // still change the template's outer object.
  void ReadInside(pugi::xml_node node, Object& object, Object& content) {
    for (auto child : node.children()) {
      if (child.type() != pugi::node_element) continue;
      std::string_view kind = child.name();
      if (kind == "object") ReadObject(child, AddChild(content));
      else if (kind == "use") ReadUse(child, content);
      else if (kind == "at") {
        auto inner = object.FindChild(child.attribute("path").value());
        if (!inner) inner = object.FindBelow(child.attribute("path").value());
        if (!inner) file.Fail(child, fmt::format("nothing is at {}", child.attribute("path").value()));
        ReadPlacement(child, *inner);
        ReadInside(child, *inner, *inner);
      } else if (kind != "parameter") ReadComponent(child, object);
    }
  }

  // A copy of another template's prototype, with what its user changes.
  void ReadUse(pugi::xml_node node, Object& parent) {
    std::string name = node.attribute("template").value();
    Entry* entry;
    try {
      entry = &FindEntry(name);
    } catch (const LayoutError& error) { file.Fail(node, error.what()); }
    // Building the prototype may read further templates in turn. What follows changes the copy
    // alone, so other users of the template do not notice.
    auto copy = CopyOf(Prototype(*entry));
    copy->parent = &parent;
    parent.children.push_back(copy);
    ReadPlacement(node, *copy);
    for (auto attribute : node.attributes()) {
      std::string_view setting = attribute.name();
      if (setting == "template" || IsPlacement(setting)) continue;
      // Settings are declared in the template's XML, so they are looked up there and not in the
      // copy. One whose sets names Label/Text.text and Icon.active, with a space between, writes
      // the same value to both.
      auto parameter = entry->node.find_child_by_attribute("parameter", "name", attribute.name());
      if (!parameter) file.Fail(node, fmt::format("{} has no setting {}", name, setting));
      std::string targets = parameter.attribute("sets").value();
      for (size_t start = 0; start < targets.size();) {
        auto end = std::min(targets.find(' ', start), targets.size());
        SetAt(node, *copy, targets.substr(start, end - start), attribute.value());
        start = end + 1;
      }
    }
    auto content = copy->FindBelow("Content");
    // Comes after the settings, so the elements inside can still change what those have set.
    ReadInside(node, *copy, content ? *content : *copy);
  }

  // "Label/Text.text", "Text.text" or "Icon.active": an object's path, a component, its field.
  void SetAt(pugi::xml_node node, Object& from, std::string_view target, const char* value) {
    // Label/Text.text splits into the object Label, its component Text and the field text; without
    // a slash the component is sought on the copy itself. If there is no such component or field,
    // the part before the dot is taken as the path of an object, as in Icon.active, and the rest
    // must be a placement.
    auto dot = target.rfind('.');
    auto place = target.substr(0, dot), field = target.substr(dot + 1);
    auto slash = place.rfind('/');
    auto componentName = slash == place.npos ? place : place.substr(slash + 1);
    auto object = slash == place.npos ? &from : from.FindChild(place.substr(0, slash));
    if (object)
      for (auto component : object->components) {
        if (component->GetComponentType().name != componentName) continue;
        auto found = component->GetComponentType().record().Find(field);
        if (!found) break;
        ReadField(node, *component, *found, value);
        component->OnFieldsChanged();
        return;
      }
    if (auto inner = from.FindChild(place); inner && IsPlacement(field)) {
      // Wrapped in an element of its own, the value goes through the same placement rules as one
      // in a layout, those for size and insets included.
      pugi::xml_document temporary;
      auto carrier = temporary.append_child("at");
      carrier.append_attribute(std::string(field).c_str()).set_value(value);
      ReadPlacement(carrier, *inner);
      return;
    }
    file.Fail(node, fmt::format("nothing is at {}", target));
  }

  void ReadComponent(pugi::xml_node node, Object& object) {
    const ComponentType* type;
    try {
      type = ComponentType::Find(node.name());
    } catch (const std::exception& error) { file.Fail(node, error.what()); }
    if (!type) file.Fail(node, fmt::format("there is no component {}", node.name()));
    if (!type->make) file.Fail(node, fmt::format("{} is only a base of other components", node.name()));
    // The same component again, inside <use> or <at>, changes the one that is there.
    Component* component = nullptr;
    // Of several components of the type the last one is taken. In a plain object each element adds
    // another one.
    if (std::string_view parent = node.parent().name(); parent == "use" || parent == "at")
      for (auto known : object.components)
        if (&known->GetComponentType() == type) component = known;
    if (!component) component = object.Add(*type);
    auto& record = type->record();
    for (auto attribute : node.attributes()) {
      if (std::string_view(attribute.name()) == "enabled") {
        component->enabled = Read<bool>(node, attribute);
        continue;
      }
      auto field = record.Find(attribute.name());
      if (!field) file.Fail(node, fmt::format("{} has no setting {}", node.name(), attribute.name()));
      ReadField(node, *component, *field, attribute.value());
    }
    for (auto child : node.children()) {
      if (child.type() != pugi::node_element) continue;
      auto field = record.Find(child.name());
      if (!field) file.Fail(child, fmt::format("{} has no setting {}", node.name(), child.name()));
      ReadElement(child, *component, *field, field->type(), field->In(dynamic_cast<void*>(component)));
    }
    // Copied components that are not changed here are not listed: they were checked when their own
    // template was read.
    components.push_back({node, component, nullptr, nullptr, nullptr, {}});
    // References noted above are not filled in yet when this hook runs.
    component->OnFieldsChanged();
  }

  void ReadField(pugi::xml_node node, Component& component, const FieldInfo& field, const char* text) {
    // The cast to void gives the start of the whole component, from which In finds the field; with
    // several base classes a Component pointer need not point there.
    ReadValue(node, component, field, field.type(), field.In(dynamic_cast<void*>(&component)), text);
  }

  void ReadValue(
    pugi::xml_node node, Component& component, const FieldInfo& field, const TypeInfo& type, void* value, std::string_view text) {
    if (type.kind == Kind::Reference) {
      pending.push_back({node, &component, &field, &type, value, std::string(text)});
      return;
    }
    if (type.kind == Kind::List && type.element().kind == Kind::Reference) {
      // Room first: wiring keeps the places.
      type.clear(value);
      std::vector<std::string> names;
      // The text A, B,,C gives three names: blanks around them go and empty pieces are dropped.
      for (size_t start = 0; start < text.size();) {
        auto end = std::min(text.find(',', start), text.size());
        auto name = text.substr(start, end - start);
        while (name.starts_with(' ')) name.remove_prefix(1);
        while (name.ends_with(' ')) name.remove_suffix(1);
        if (!name.empty()) names.emplace_back(name);
        start = end + 1;
      }
      for (size_t i = 0; i < names.size(); ++i) type.add(value, nullptr);
      size_t index = 0;
      type.Each(value, [&](const void*, const void* item) {
        pending.push_back({node, &component, &field, &type.element(), const_cast<void*>(item), names[index++]});
      });
      return;
    }
    // A text such as #Title stands for the one with that name, while #1 or a lone # stays as
    // written.
    if (type.kind == Kind::Text && text.size() > 1 && text[0] == '#' && std::isalpha(static_cast<unsigned char>(text[1]))) {
      auto named = Layouts::textNamed(text.substr(1));
      if (!named) file.Fail(node, fmt::format("there is no text named {}", text.substr(1)));
      text = *named;
    }
    if (!ReadText(type, value, text))
      file.Fail(node, fmt::format("{}: \"{}\" does not fit {}", component.GetComponentType().name, text, field.name));
  }

  // The entry for the item's key, there already or not.
  void* AddEntry(pugi::xml_node item, const FieldInfo& field, const TypeInfo& type, void* map) {
    auto& keyType = type.key();
    // The key's type is known only at run time, so the key is built in raw bytes. One of 32 bytes,
    // where the strictest alignment is 16, gets 48, enough to move its start forward by up to 15.
    std::vector<std::byte> room(keyType.size + alignof(std::max_align_t));
    void* key = room.data();
    size_t space = room.size();
    std::align(alignof(std::max_align_t), keyType.size, key, space);
    keyType.construct(key);
    void* entry = ReadText(keyType, key, item.attribute("key").value()) ? type.add(map, key) : nullptr;
    // Must come before Fail can throw, as the raw bytes do not destroy the key by themselves.
    keyType.destroy(key);
    if (!entry) file.Fail(item, fmt::format("{}: no key {}", field.name, item.attribute("key").value()));
    return entry;
  }

  // Follows the type downwards: lists, maps, optionals and records call this again for their
  // parts, until a plain value or a reference goes to ReadValue with the element's text.
  void ReadElement(pugi::xml_node node, Component& component, const FieldInfo& field, const TypeInfo& type, void* value) {
    switch (type.kind) {
      case Kind::List:
      case Kind::Map: {
        // What a template or a default had put in is replaced, not added to.
        type.clear(value);
        std::vector<pugi::xml_node> items;
        for (auto item : node.children())
          if (item.type() == pugi::node_element) items.push_back(item);
          else if (item.type() == pugi::node_pcdata) file.Fail(node, fmt::format("{} has several values: each is an <item>", field.name));
        if (type.kind == Kind::Map) {
          // All keys first: entries may move while others are added, and a sorted map has another order than the file.
          for (auto item : items) AddEntry(item, field, type, value);
          // The second AddEntry finds the entry made above; two items with the same key write into
          // the same one.
          for (auto item : items) ReadElement(item, component, field, type.element(), AddEntry(item, field, type, value));
          break;
        }
        for (size_t i = 0; i < items.size(); ++i) type.add(value, nullptr);
        size_t index = 0;
        type.Each(value, [&](const void*, const void* element) {
          ReadElement(items[index++], component, field, type.element(), const_cast<void*>(element));
        });
        break;
      }
      case Kind::Optional: ReadElement(node, component, field, type.element(), type.emplace(value)); break;
      case Kind::Record: {
        auto& record = type.record();
        auto part = [&](const char* name) -> const FieldInfo& {
          auto found = record.Find(name);
          if (!found) file.Fail(node, fmt::format("{} has no setting {}", field.name, name));
          return *found;
        };
        for (auto attribute : node.attributes()) {
          // On an item of a map, AddEntry has already used key; it is a setting here only if the
          // record has a field of that name.
          if (std::string_view(attribute.name()) == "key" && !record.Find("key")) continue;
          auto& inner = part(attribute.name());
          ReadValue(node, component, inner, inner.type(), inner.In(value), attribute.value());
        }
        for (auto child : node.children())
          if (child.type() == pugi::node_element) {
            auto& inner = part(child.name());
            ReadElement(child, component, inner, inner.type(), inner.In(value));
          }
        break;
      }
      default: ReadValue(node, component, field, type, value, node.text().as_string());
    }
  }

  // A leading slash counts from the root, a dot is the component's own object. Other paths are
  // tried below that object, then at it and each ancestor: Panel/Title, wired from a button inside
  // Panel, finds nothing at the button, meets Panel's own name further up and goes on to its
  // Title. The first object that has the first name decides, even if the rest of the path is
  // missing there.
  Object* Resolve(const Component& component, std::string_view path) const {
    if (path == ".") return component.object;
    if (path.starts_with('/')) return path == "/" ? root : root->FindChild(path.substr(1));
    if (auto found = component.object->FindChild(path)) return found;
    auto slash = path.find('/');
    auto first = path.substr(0, slash);
    for (Object* from = component.object; from; from = from->parent) {  // below it, else further up
      auto found = from->name == first ? from : from->FindBelow(first);
      if (found) return slash == path.npos ? found : found->FindChild(path.substr(slash + 1));
    }
    return nullptr;
  }

  void Wire() {
    for (auto& wire : pending) {
      // An empty path leaves the reference as it is; CheckWired then decides whether that is
      // allowed.
      if (wire.path.empty()) continue;
      auto target = Resolve(*wire.component, wire.path);
      if (!target)
        file.Fail(wire.node,
          fmt::format("{}: {} should be {}, which is not here", wire.component->GetComponentType().name, wire.field->name, wire.path));
      if (!wire.type->refer(wire.value, static_cast<Mortal*>(target)))
        file.Fail(wire.node,
          fmt::format(
            "{}: {} should be {}, which is no {}", wire.component->GetComponentType().name, wire.field->name, wire.path, wire.type->name));
    }
    for (auto& item : components) {
      auto value = dynamic_cast<void*>(item.component);
      for (auto& field : item.component->GetComponentType().record().fields) CheckWired(item, field, field.type(), field.In(value));
    }
  }

  // Looks into lists, maps and records too, so a missing reference is also found inside an item;
  // optional ones may stay empty.
  void CheckWired(const Pending& item, const FieldInfo& field, const TypeInfo& type, const void* value) {
    if (type.kind == Kind::Reference) {
      if (!type.optionalReference && !type.referred(value))
        file.Fail(item.node, fmt::format("{}: {} is not wired", item.component->GetComponentType().name, field.name));
    } else if (type.kind == Kind::List || type.kind == Kind::Map) {
      type.Each(value, [&](const void*, const void* element) { CheckWired(item, field, type.element(), element); });
    } else if (type.kind == Kind::Record)
      for (auto& inner : type.record().fields) CheckWired(item, inner, inner.type(), inner.In(value));
  }

public:
  static Object* Prototype(Entry& entry) {
    if (entry.prototype) return entry.prototype;
    // If A uses B and B uses A, A is asked for again while it is still being read, which would
    // never end.
    if (entry.beingRead) entry.file->Fail(entry.node, "a template cannot use itself");
    entry.beingRead = true;
    // Takes the flag back on an exception too; otherwise a second try would complain of a template
    // using itself and hide the real problem.
    struct Done {
      bool& flag;
      ~Done() { flag = false; }
    } done{entry.beingRead};
    return entry.prototype = LayoutReader(*entry.file).ReadRoot(entry.node);
  }
  static Object* CopyOf(Object* prototype) { return prototype->CloneDetached(); }
  static void Free(Object* prototype) { delete prototype; }

private:
  const File& file;
  Object* root = nullptr;
  std::vector<Pending> pending, components;
};

namespace Layouts {

void AddFolder(const std::string& folder) {
  if (std::ranges::find(Folders(), std::filesystem::path(folder)) != Folders().end()) return;
  Folders().push_back(folder);
  // FindEntry reads the folders only while the table is empty, so a folder that comes later has to
  // be read here.
  if (!Entries().empty()) ReadFolder(folder);
}

// The folders stay known, so the next search reads them afresh. References to an Entry are no
// longer good after this.
void Forget() {
  for (auto& [name, entry] : Entries())
    if (entry.prototype) LayoutReader::Free(entry.prototype);
  Entries().clear();
  KnownFiles().clear();
}

bool Has(std::string_view name) {
  try {
    FindEntry(name);
    return true;
  } catch (const LayoutError&) { return false; }
}

bool HasScene(std::string_view name) { return Has(name) && std::string_view(FindEntry(name).node.name()) == "scene"; }

std::vector<std::string> Names() {
  if (Entries().empty())
    for (auto& folder : Folders()) ReadFolder(folder);
  std::vector<std::string> names;
  for (auto& [name, entry] : Entries()) names.push_back(name);
  return names;
}

std::string FileOf(std::string_view name) { return FindEntry(name).file->path.string(); }

Object* Create(std::string_view name, Object* parent) { return LayoutReader::Prototype(FindEntry(name))->Clone(parent); }

Maker ReadText(std::string_view xml, std::string_view name) {
  auto file = std::make_shared<File>();
  file->path = "text";
  file->text = xml;
  file->Parse();
  // The maker shares the prototype, which lives as long as some copy of the maker does. It is not
  // entered in the table, so other layouts cannot use it by name.
  std::shared_ptr<Object> prototype(LayoutReader(*file).ReadRoot(file->document.document_element()), &LayoutReader::Free);
  if (!name.empty() && prototype->name != name) return nullptr;
  return [prototype](Object* parent) { return prototype->Clone(parent); };
}

Object* CreateFromText(std::string_view xml, Object* parent) { return ReadText(xml)(parent); }

}

}
