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
#include <string_view>
#include <type_traits>

namespace Engine {

template<int N> struct At {};
struct NoBase {};

enum class FieldUse { Plain, ReadOnly, Hidden, Alias };

template<class Class, class Type> struct FieldDeclaration {
  std::string_view name;
  Type Class::* member;
  FieldUse use = FieldUse::Plain;
};

// Friend of every record: visits its fields, own ones first, then those of its bases.
struct FieldAccess {
  template<class Record, class Visit> static void Each(Visit&& visit) {
    static_assert(std::is_same_v<typename Record::Self, Record>, "this class needs a RECORD of its own");
    Own<Record, 0>(visit);
    if constexpr (!std::is_same_v<typename Record::BaseRecord, NoBase>) Each<typename Record::BaseRecord>(visit);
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

private:
  template<class Record, int N, class Visit> static void Own(Visit& visit) {
    if constexpr (N < Record::recordEnd) {
      static_assert(requires { Record::FieldAt(At<N>{}); }, "a record inside a record: declare it outside");
      visit(Record::FieldAt(At<N>{}));
      Own<Record, N + 1>(visit);
    }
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

#define FIELD_DECLARED(name, key, use, ...)                                                                                                \
  static constexpr auto FieldAt(::Engine::At<__COUNTER__ - recordBase - 1>) {                                                              \
    return ::Engine::FieldDeclaration{key, &Self::name, ::Engine::FieldUse::use};                                                          \
  }                                                                                                                                        \
  __VA_ARGS__ name

#define FIELD(name, ...) FIELD_DECLARED(name, #name, Plain, __VA_ARGS__)
// A field whose name in files and messages is another one.
#define FIELD_AS(name, key, ...) FIELD_DECLARED(name, key, Plain, __VA_ARGS__)
// A second name of a field that this class or a base declares. Where both names come in, the field's own counts.
#define FIELD_ALIAS(name, key)                                                                                                             \
  static constexpr auto FieldAt(::Engine::At<__COUNTER__ - recordBase - 1>) {                                                              \
    return ::Engine::FieldDeclaration{key, &Self::name, ::Engine::FieldUse::Alias};                                                        \
  }
// Copied by name, but in no file and no message.
#define FIELD_HIDDEN(name, ...) FIELD_DECLARED(name, #name, Hidden, __VA_ARGS__)
// Written out, but never taken in from outside.
#define FIELD_READONLY(name, ...) FIELD_DECLARED(name, #name, ReadOnly, __VA_ARGS__)

#define RECORD_END static constexpr int recordEnd = __COUNTER__ - recordBase - 1;
