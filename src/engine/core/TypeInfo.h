#pragma once
// The run-time description of a type: what ordinary functions need to read, write, copy and print any value
// without being templates. TypeOf<T>() gives it; records come from Record.h, enumerations from Enumeration.h.
#include "Enumeration.h"
#include "OrderedMap.h"
#include "Record.h"
#include <array>
#include <map>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <unordered_map>

namespace Engine {

struct TypeInfo;

struct FieldInfo {
  std::string_view name;
  size_t offset;
  const TypeInfo& (*type)();
  FieldUse use;
  void* In(void* record) const { return static_cast<char*>(record) + offset; }
  const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }
};

class RecordInfo {
public:
  // `baseOffset` is where the base begins in the record.
  RecordInfo(std::string_view name, std::span<const FieldInfo> own, const RecordInfo* base = nullptr, size_t baseOffset = 0);
  std::string_view name;
  const RecordInfo* base = nullptr;
  std::vector<FieldInfo> fields;  // own ones first, then those of the bases
  bool hasAliases = false;
  const FieldInfo* Find(std::string_view fieldName) const;
  // The field itself, or the one that an alias stands for.
  const FieldInfo* OwnerOf(const FieldInfo& field) const;

private:
  std::unordered_map<std::string_view, uint32_t> byName;
};

enum class Kind {
  Bool,
  Integer,
  Unsigned,
  Float,
  Enumeration,
  Text,
  List,       // grows: vector, set
  Map,        // keys in their order of arrival, or sorted for std::map
  Optional,   // std::optional, unique_ptr, shared_ptr: a value or none
  Record,
  Value,      // written as one text: colour, vector, asset name
  Reference,  // a checked handle into the tree of scene objects
};

struct TypeInfo {
  Kind kind;
  std::string_view name;
  size_t size = 0;
  const EnumInfo& (*enumeration)() = nullptr;       // when it has names
  const RecordInfo& (*record)() = nullptr;
  const TypeInfo& (*element)() = nullptr;          // of a list, a map's values, an optional
  const TypeInfo& (*key)() = nullptr;

  // List and map: `Count`, `Each` in order, `Add` (a default element; the map's takes its key), `Clear`.
  size_t (*count)(const void*) = nullptr;
  void (*each)(const void*, void* context, void (*visit)(void* context, const void* key, const void* value)) = nullptr;
  void* (*add)(void*, const void* keyOrValue) = nullptr;
  void (*clear)(void*) = nullptr;
  void (*reserve)(void*, size_t) = nullptr;        // of a list that has it
  bool sorted = false;                             // a set: its elements are added whole, never changed in place
  // Optional: the value or none; `emplace` makes a default one.
  const void* (*get)(const void*) = nullptr;
  void* (*emplace)(void*) = nullptr;
  // Value
  bool (*fromText)(void*, std::string_view) = nullptr;
  std::string (*toText)(const void*) = nullptr;
  // Reference: takes an Engine::Object*; false when the object has no such component.
  bool (*refer)(void*, void* object) = nullptr;
  void* (*referred)(const void*) = nullptr;         // the Engine::Object* it leads to, or none
  bool optionalReference = false;
  // Any type
  void (*copy)(void* to, const void* from) = nullptr;
  void (*construct)(void*) = nullptr;
  void (*destroy)(void*) = nullptr;

  template<class Visit> void Each(const void* value, Visit&& visit) const {
    each(
      value, &visit, [](void* context, const void* k, const void* v) { (*static_cast<std::remove_reference_t<Visit>*>(context))(k, v); });
  }
  int64_t GetInteger(const void* value) const;      // Bool, Integer, Unsigned, Enumeration
  void SetInteger(void* value, int64_t number) const;
  double GetFloat(const void* value) const;
  void SetFloat(void* value, double number) const;
  bool Fits(int64_t number) const;                  // whether SetInteger keeps it whole
};

template<class T> const TypeInfo& TypeOf();
template<class T> const RecordInfo& RecordOf();

// One value from and to text, as layout files and settings write it. Lists are separated by commas.
bool ReadText(const TypeInfo& type, void* value, std::string_view text);
std::string WriteText(const TypeInfo& type, const void* value);

// Copies every field that both records have by name and whose types agree (numbers convert). Returns how many.
int CopyByName(const RecordInfo& toType, void* to, const RecordInfo& fromType, const void* from);
template<class To, class From> int CopyFields(To& to, const From& from) { return CopyByName(RecordOf<To>(), &to, RecordOf<From>(), &from); }

// ---- how types find their description

template<class T>
concept IsTextValue = requires(T& value, std::string_view text) {
  { T::FromText(value, text) } -> std::same_as<bool>;
  { std::as_const(value).ToText() } -> std::convertible_to<std::string>;
};
template<class T>
concept IsReference = requires { typename T::ReferenceTarget; };

namespace Detail {
template<class T> constexpr std::string_view PlainName() {
  std::string_view text = __PRETTY_FUNCTION__;
  auto start = text.find("T = ") + 4;
  return text.substr(start, text.rfind(']') - start);
}
template<class T> struct ListTraits : std::false_type {};
template<class T, class A> struct ListTraits<std::vector<T, A>> : std::true_type {
  static_assert(!std::is_same_v<T, bool>, "use a vector of uint8_t or an enumeration");
  using Element = T;
  static void* Add(void* list, const void* value) {
    auto& items = *static_cast<std::vector<T, A>*>(list);
    if constexpr (std::is_copy_constructible_v<T>)
      if (value) return &items.emplace_back(*static_cast<const T*>(value));
    return &items.emplace_back();
  }
};
template<class T, class C, class A> struct ListTraits<std::set<T, C, A>> : std::true_type {
  using Element = T;
  static constexpr bool sorted = true;
  static void* Add(void* list, const void* value) {
    return const_cast<T*>(&*static_cast<std::set<T, C, A>*>(list)->insert(value ? *static_cast<const T*>(value) : T{}).first);
  }
};
template<class T> struct MapTraits : std::false_type {};
template<class K, class V, class M> struct MapBase : std::true_type {
  using Key = K;
  using Element = V;
  static void* Add(void* map, const void* key) { return &(*static_cast<M*>(map))[*static_cast<const K*>(key)]; }
};
template<class K, class V> struct MapTraits<OrderedMap<K, V>> : MapBase<K, V, OrderedMap<K, V>> {};
template<class K, class V, class C, class A> struct MapTraits<std::map<K, V, C, A>> : MapBase<K, V, std::map<K, V, C, A>> {};
template<class K, class V, class H, class E, class A>
struct MapTraits<std::unordered_map<K, V, H, E, A>> : MapBase<K, V, std::unordered_map<K, V, H, E, A>> {};
template<class T> struct OptionalTraits : std::false_type {};
template<class T> struct OptionalTraits<std::optional<T>> : std::true_type {
  using Element = T;
  static void* Emplace(void* value) { return &static_cast<std::optional<T>*>(value)->emplace(); }
};
template<class T> struct OptionalTraits<std::unique_ptr<T>> : std::true_type {
  using Element = T;
  static void* Emplace(void* value) { return (*static_cast<std::unique_ptr<T>*>(value) = std::make_unique<T>()).get(); }
};
template<class T> struct OptionalTraits<std::shared_ptr<T>> : std::true_type {
  using Element = T;
  static void* Emplace(void* value) { return (*static_cast<std::shared_ptr<T>*>(value) = std::make_shared<T>()).get(); }
};

template<class T> constexpr TypeInfo Describe() {
  TypeInfo info{};
  info.name = PlainName<T>();
  info.size = sizeof(T);
  if constexpr (std::is_copy_assignable_v<T>)
    info.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
  if constexpr (std::is_default_constructible_v<T>) info.construct = [](void* at) { new (at) T(); };
  info.destroy = [](void* at) { static_cast<T*>(at)->~T(); };
  if constexpr (std::is_same_v<T, bool>) info.kind = Kind::Bool;
  else if constexpr (std::is_enum_v<T>) {
    info.kind = Kind::Enumeration;
    if constexpr (IsNamedEnum<T>) info.enumeration = &EnumOf<T>;
  } else if constexpr (std::is_floating_point_v<T>) info.kind = Kind::Float;
  else if constexpr (std::is_integral_v<T>) info.kind = std::is_signed_v<T> ? Kind::Integer : Kind::Unsigned;
  else if constexpr (std::is_same_v<T, std::string>) info.kind = Kind::Text;
  else if constexpr (IsReference<T>) {
    info.kind = Kind::Reference;
    info.refer = &T::Refer;
    info.referred = &T::Referred;
    info.optionalReference = T::optionalReference;
  } else if constexpr (ListTraits<T>::value) {
    using Traits = ListTraits<T>;
    info.kind = Kind::List;
    info.element = &TypeOf<typename Traits::Element>;
    info.count = [](const void* list) { return static_cast<const T*>(list)->size(); };
    info.each = [](const void* list, void* context, auto visit) {
      for (auto& item : *static_cast<const T*>(list)) visit(context, nullptr, &item);
    };
    info.add = &Traits::Add;
    info.sorted = requires { Traits::sorted; };
    if constexpr (requires(T& list) { list.reserve(1); })
      info.reserve = [](void* list, size_t size) { static_cast<T*>(list)->reserve(size); };
    info.clear = [](void* list) { static_cast<T*>(list)->clear(); };
  } else if constexpr (MapTraits<T>::value) {
    using Traits = MapTraits<T>;
    info.kind = Kind::Map;
    info.key = &TypeOf<typename Traits::Key>;
    info.element = &TypeOf<typename Traits::Element>;
    info.count = [](const void* map) { return static_cast<const T*>(map)->size(); };
    info.each = [](const void* map, void* context, auto visit) {
      for (auto& [key, value] : *static_cast<const T*>(map)) visit(context, &key, &value);
    };
    info.add = &Traits::Add;
    info.clear = [](void* map) { static_cast<T*>(map)->clear(); };
  } else if constexpr (OptionalTraits<T>::value) {
    using Traits = OptionalTraits<T>;
    info.kind = Kind::Optional;
    info.element = &TypeOf<typename Traits::Element>;
    info.get = [](const void* value) -> const void* {
      auto& held = *static_cast<const T*>(value);
      return held ? &*held : nullptr;
    };
    if constexpr (std::is_default_constructible_v<typename Traits::Element>) info.emplace = &Traits::Emplace;
    info.clear = [](void* value) { static_cast<T*>(value)->reset(); };
  } else if constexpr (IsTextValue<T>) {
    info.kind = Kind::Value;
    info.fromText = [](void* value, std::string_view text) { return T::FromText(*static_cast<T*>(value), text); };
    info.toText = [](const void* value) { return std::string(static_cast<const T*>(value)->ToText()); };
  } else {
    info.kind = Kind::Record;
    info.record = &RecordOf<T>;
  }
  return info;
}
}

template<class T> const TypeInfo& TypeOf() {
  static constexpr TypeInfo info = Detail::Describe<T>();
  return info;
}

namespace Detail {
template<class T, int... N> constexpr std::array<FieldInfo, sizeof...(N)> OwnFields(std::integer_sequence<int, N...>) {
  return {[](auto field) { return FieldInfo{field.name, field.offset, &TypeOf<typename decltype(field)::Type>, field.use}; }(
            FieldAccess::Field<T, N>())...};
}
template<class T> size_t BaseOffset() {
  auto anywhere = reinterpret_cast<T*>(alignof(T));
  return reinterpret_cast<size_t>(static_cast<FieldAccess::BaseOf<T>*>(anywhere)) - alignof(T);
}
}

template<class T> const RecordInfo& RecordOf() {
  static constexpr auto own = Detail::OwnFields<T>(std::make_integer_sequence<int, FieldAccess::Count<T>()>());
  if constexpr (std::is_same_v<FieldAccess::BaseOf<T>, NoBase>) {
    static const RecordInfo info(FieldAccess::Name<T>(), own);
    return info;
  } else {
    static const RecordInfo info(FieldAccess::Name<T>(), own, &RecordOf<FieldAccess::BaseOf<T>>(), Detail::BaseOffset<T>());
    return info;
  }
}

}
