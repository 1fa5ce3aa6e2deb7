#pragma once
// A record declares each of its fields once; whoever needs their names (JSON, tables, settings, layouts,
// copying by name) reads the same description through TypeInfo.h.
//
//   struct Song {
//     RECORD(Song, NoBase)
//     FIELD(id, int64_t) = 0;
//     FIELD(title, std::string);
//     RECORD_END
//   };
#include <cstddef>
#include <string_view>
#include <type_traits>

// A field's place is a constant in classes with bases too, as long as none of these is virtual: that would be an error.
#pragma clang diagnostic ignored "-Winvalid-offsetof"

namespace Engine {

template<int N> struct At {};
struct NoBase {};

enum class FieldUse { Plain, ReadOnly, Hidden, Alias };

template<class FieldType> struct FieldDeclaration {
  using Type = FieldType;
  std::string_view name;
  size_t offset;
  FieldUse use;
};

// Friend of every record: knows its own fields, without those of its bases.
struct FieldAccess {
  template<class Record> static constexpr int Count() {
    static_assert(std::is_same_v<typename Record::Self, Record>, "this class needs a RECORD of its own");
    return Record::recordEnd;
  }
  template<class Record, int N> static constexpr auto Field() {
    static_assert(requires { Record::FieldAt(At<N>{}); }, "a record inside a record: declare it outside");
    return Record::FieldAt(At<N>{});
  }
  template<class Record> static constexpr std::string_view Name() { return Record::recordName; }
  template<class Record> using BaseOf = typename Record::BaseRecord;
  // Which frame hooks a component class or one of its bases overrides, private ones included.
  struct Hooks {
    bool update, animate, lateUpdate, resize;
  };
  template<class Class, class Root> static constexpr Hooks HooksOf() {
    using Plain = void (Root::*)();
    return {!std::is_same_v<decltype(&Class::OnUpdate), Plain>, !std::is_same_v<decltype(&Class::OnAnimate), Plain>,
      !std::is_same_v<decltype(&Class::OnLateUpdate), Plain>, !std::is_same_v<decltype(&Class::OnResize), Plain>};
  }
};

template<class T>
concept IsRecord = requires {
  typename T::Self;
  typename T::BaseRecord;
} || requires { T::recordName; };

}

// The base may have commas of its own: Pair<Song, int>.
#define RECORD(Type, ...)                                                                                                                  \
  friend struct ::Engine::FieldAccess;                                                                                                     \
  using Self = Type;                                                                                                                       \
  using BaseRecord = __VA_ARGS__;                                                                                                          \
  static constexpr std::string_view recordName = #Type;                                                                                    \
  static constexpr int recordBase = __COUNTER__;

#define FIELD_DESCRIBED(name, key, use)                                                                                                    \
  static constexpr auto FieldAt(::Engine::At<__COUNTER__ - recordBase - 1>) {                                                              \
    return ::Engine::FieldDeclaration<decltype(Self::name)>{key, offsetof(Self, name), ::Engine::FieldUse::use};                           \
  }
#define FIELD_DECLARED(name, key, use, ...)                                                                                                \
  FIELD_DESCRIBED(name, key, use)                                                                                                          \
  __VA_ARGS__ name

#define FIELD(name, ...) FIELD_DECLARED(name, #name, Plain, __VA_ARGS__)
// A field whose name in files and messages is another one.
#define FIELD_AS(name, key, ...) FIELD_DECLARED(name, key, Plain, __VA_ARGS__)
// A second name of a field that this class or a base declares. Where both names come in, the field's own counts.
#define FIELD_ALIAS(name, key) FIELD_DESCRIBED(name, key, Alias)
// Copied by name, but in no file and no message.
#define FIELD_HIDDEN(name, ...) FIELD_DECLARED(name, #name, Hidden, __VA_ARGS__)
// Written out, but never taken in from outside.
#define FIELD_READONLY(name, ...) FIELD_DECLARED(name, #name, ReadOnly, __VA_ARGS__)

#define RECORD_END static constexpr int recordEnd = __COUNTER__ - recordBase - 1;
