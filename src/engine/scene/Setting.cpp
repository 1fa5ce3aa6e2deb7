/*
 * Reads settings from text and writes them into the fields of objects and their components. Apply
 * and Restore send each item through Write and SetAt, which finds the object and tries its own
 * fields before those of its components. The earlier value comes back along the same way as text,
 * or nothing if the write failed. Apply gathers these texts into a new Settings, whose Restore on
 * the same object takes the changes back.
 */
#include "Setting.h"
#include "../core/Log.h"
#include "../text/Utf8.h"

namespace Engine {

// Empty parts are skipped, so a semicolon at the end does no harm. A part without a colon ends the
// reading with false, and the items read before it stay in `value`.
bool Settings::FromText(Settings& value, std::string_view text) {
  value.items.clear();
  for (size_t start = 0; start < text.size();) {
    auto end = std::min(text.find(';', start), text.size());
    auto part = Trim(text.substr(start, end - start));
    start = end + 1;
    if (part.empty()) continue;
    // The first colon divides, so a value may contain further colons, but no semicolon.
    auto colon = part.find(':');
    if (colon == part.npos) return false;
    value.items.push_back({std::string(Trim(part.substr(0, colon))), std::string(Trim(part.substr(colon + 1)))});
  }
  return true;
}

std::string Settings::ToText() const {
  std::string text;
  for (auto& item : items) text += (text.empty() ? "" : "; ") + item.place + ":" + item.value;
  return text;
}

bool Settings::Sets(std::string_view field) const {
  // Without a dot rfind gives npos, and npos + 1 wraps to 0, so the whole place is compared.
  return std::ranges::any_of(items, [&](auto& item) { return std::string_view(item.place).substr(item.place.rfind('.') + 1) == field; });
}

// What was there before; none when nothing has that name or the value does not fit.
static std::optional<std::string> SetOwn(Object& object, std::string_view field, const std::string& value) {
  // `before` is a copy taken before `set` runs. A text that cannot be read returns before `set`,
  // which leaves the object as it was.
  auto read = [&]<class T>(T before, auto set) -> std::optional<std::string> {
    T read{};
    if (!ReadText(TypeOf<T>(), &read, value)) return {};
    set(read);
    return WriteText(TypeOf<T>(), &before);
  };
  if (field == "active") return read(object.IsActiveSelf(), [&](bool on) { object.SetActive(on); });
  if (field == "position") return read(object.AnchoredPosition(), [&](Vec3 to) { object.SetAnchoredPosition(to); });
  if (field == "rotation") return read(object.Rotation(), [&](Vec3 to) { object.SetRotation(to); });
  if (field == "scale") return read(object.Scale(), [&](Vec3 to) { object.SetScale(to); });
  if (field == "size") return read(object.SizeDelta(), [&](Vec2 to) { object.SetSizeDelta(to); });
  return {};
}

// An empty component name fits all. The first component that has the field, and not as a
// reference, decides: if the value does not fit there, later ones are not tried.
static std::optional<std::string> SetIn(Object& object, std::string_view componentName, std::string_view field, const std::string& value) {
  for (auto component : object.Components()) {
    auto& type = component->GetComponentType();
    if (!componentName.empty() && type.name != componentName) continue;
    auto found = type.record().Find(field);
    if (!found || found->type().kind == Kind::Reference) continue;
    // The cast to void* gives the address of the complete object, whichever base the Component
    // pointer refers to.
    auto place = found->In(dynamic_cast<void*>(component));
    auto before = WriteText(found->type(), place);
    // An equal text counts as success, but skips the write and FieldsChanged.
    if (before == value) return before;
    if (!ReadText(found->type(), place, value)) return {};
    component->FieldsChanged();
    return before;
  }
  return {};
}

static std::optional<std::string> SetAt(Object& from, std::string_view place, const std::string& value) {
  auto dot = place.rfind('.');
  auto field = place.substr(dot + 1), path = dot == place.npos ? std::string_view{} : place.substr(0, dot);
  // The whole path is tried as an object first. For "Face/Shadow.distance" that is a child Shadow
  // of Face; only if there is none does Shadow name a component of Face.
  if (auto object = path.empty() ? &from : from.FindChild(path)) {
    auto own = SetOwn(*object, field, value);
    return own ? own : SetIn(*object, {}, field, value);
  }
  auto slash = path.rfind('/');
  auto object = slash == path.npos ? &from : from.FindChild(path.substr(0, slash));
  return object ? SetIn(*object, path.substr(slash + 1), field, value) : std::nullopt;
}

static std::optional<std::string> Write(Object& from, const Settings::Item& item) {
  auto was = SetAt(from, item.place, item.value);
  if (!was) WriteLog(LogLevel::Error, fmt::format("{} cannot become \"{}\"", item.place, item.value), from.Path());
  return was;
}

void Settings::Restore(Object& from) const {
  for (auto& item : items) Write(from, item);
}

// With "a:1; a:2" on a field that held 0, the earlier values are 0 and 1. Reversed, Restore writes
// 1 and then 0, which is the original. An item that fails is logged and leaves no entry, and the
// rest are still written.
Settings Settings::Apply(Object& from) const {
  Settings before;
  for (auto& item : items)
    if (auto was = Write(from, item)) before.items.push_back({item.place, *was});
  // Undone from the last to the first.
  std::ranges::reverse(before.items);
  return before;
}

}
