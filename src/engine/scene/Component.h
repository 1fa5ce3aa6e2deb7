#pragma once
// A component gives an object its behaviour. Its settings are fields, so that layouts fill them in and clones copy them:
//
//   class ScoreView : public Component {
//     COMPONENT(ScoreView, Component)
//     FIELD(label, Ref<Text>);                 // must be wired in the layout
//     FIELD(effect, OptionalRef<Object>);      // may be missing
//     FIELD(digits, int) = 6;
//     RECORD_END
//   public:
//     void OnStart() override { … }
//   };
//
// Hooks: OnCreate once, when the object is first active; OnEnable and OnDisable with the object's activity; OnStart
// before the first OnUpdate; OnDestroy at the end of the frame in which the object was destroyed. Only hooks that a class
// overrides cost anything.
#include "../core/Stream.h"
#include "../core/Task.h"
#include "../core/TypeInfo.h"

namespace Engine {

class Object;
class Component;
class CanvasPart;

// Which objects a search finds.
enum Among : bool { ActiveOnly, InactiveToo };
// What an object that gets another parent keeps.
enum Placed : bool { KeepLocalPlacement, KeepWorldPlacement };

struct ComponentType {
  std::string_view name;              // as layouts write it
  std::string_view fullName;          // with its namespace, where two share a name
  const RecordInfo& (*record)();
  Component* (*make)();
  const TypeInfo& (*type)();
  FieldAccess::Hooks hooks;

  static const ComponentType* Find(std::string_view name);   // none when unknown; throws when two share the name
  struct Registration {
    explicit Registration(const ComponentType& (*type)());
  };
};

class Component : public Mortal, public TaskOwner, public LinkOwner {
public:
  static constexpr std::string_view recordName = "Component";
  using Self = Component;
  using BaseRecord = NoBase;
  static constexpr int recordEnd = 0;

  Component() = default;
  Component(const Component&) = delete;
  ~Component() override;

  Object& Host() const { return *object; }                    // the object it sits on
  virtual const ComponentType& GetComponentType() const = 0;

  bool IsEnabled() const { return enabled; }
  void SetEnabled(bool enabled);
  bool IsActive() const { return running; }         // enabled, on an object that is active together with its parents
  void Remove();                                    // this component alone, at the end of the frame

  // The first fitting component: of this object, of the nearest parent (this object included), anywhere below.
  template<class T> T* Get() const;
  template<class T> T* GetAbove() const;
  template<class T> T* GetBelow(Among among = ActiveOnly) const;
  template<class T> std::vector<T*> GetAllBelow(Among among = ActiveOnly) const;

  // A routine runs after Update and ends when the component is disabled. Its waits say Phase::Routines.
  void StartRoutine(Task<> routine);
  void StopRoutines();

  virtual void OnAdded() {}             // just put on its object, before a layout fills in its fields; not for clones
  virtual void OnCreate() {}
  virtual void OnEnable() {}
  virtual void OnStart() {}
  virtual void OnUpdate() {}
  virtual void OnAnimate() {}           // tweens, clips, particles: after every update and routine
  virtual void OnLateUpdate() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  virtual void OnPause(bool paused) {}  // the app was minimised or restored
  virtual void OnLeave() {}             // the player went to another window, or the device slept; this one is still seen
  virtual void OnQuit() {}              // the app ends; a request begun here still leaves
  virtual void OnResize() {}            // the object's rectangle has another size
  virtual void OnCloned() {}            // its fields have just been copied from another one
  virtual CanvasPart* AsCanvasPart() { return nullptr; }   // asked for every component that may be drawn: no cast

  void FieldsChanged() { OnFieldsChanged(); }   // to be told by whoever wrote its fields by name

protected:
  virtual void OnFieldsChanged() {}     // a layout or somebody by name has written its fields

private:
  friend class Object;
  friend class ObjectWorld;
  friend class LayoutReader;
  Object* object = nullptr;
  int slots[3] = {-1, -1, -1};      // places in the lists of update, animate and late update
  std::vector<Task<>> routines;
  bool enabled = true;
  bool created = false;
  bool running = false;
  bool started = false;
  bool removed = false;
  bool ended = false;
};

namespace Detail {
template<class T> const ComponentType& DescribeComponent() {
  static const ComponentType type = [] {
    ComponentType made{};
    made.name = FieldAccess::Name<T>();
    made.fullName = PlainName<T>();
    made.record = &RecordOf<T>;
    if constexpr (!std::is_abstract_v<T>) made.make = []() -> Component* { return new T; };
    made.hooks = FieldAccess::HooksOf<T, Component>();
    return made;
  }();
  return type;
}
}

}

// Begins the fields of a component; RECORD_END ends them. What follows is private until the class says otherwise.
// In a header write DECLARE_COMPONENT instead, and DEFINE_COMPONENT(Its::Name) at the end of the source file beside it:
// the description is then compiled once, not wherever the header is read.
#define COMPONENT(Class, ...)                                                                                                              \
public:                                                                                                                                    \
  static const ::Engine::ComponentType& ThisType() { return ::Engine::Detail::DescribeComponent<Class>(); }                                \
  const ::Engine::ComponentType& GetComponentType() const override { return ThisType(); }                                                  \
  RECORD(Class, __VA_ARGS__)                                                                                                               \
private:                                                                                                                                   \
  static inline const ::Engine::ComponentType::Registration registration{&::Engine::Detail::DescribeComponent<Class>};
#define DECLARE_COMPONENT(Class, ...)                                                                                                      \
public:                                                                                                                                    \
  static const ::Engine::ComponentType& ThisType();                                                                                        \
  const ::Engine::ComponentType& GetComponentType() const override;                                                                        \
  RECORD(Class, __VA_ARGS__)                                                                                                               \
private:
#define DEFINE_COMPONENT(Class)                                                                                                            \
  const ::Engine::ComponentType& Class::ThisType() { return ::Engine::Detail::DescribeComponent<Class>(); }                                \
  const ::Engine::ComponentType& Class::GetComponentType() const { return ThisType(); }                                                    \
  static const ::Engine::ComponentType::Registration ENGINE_NUMBERED(componentRegistration, __COUNTER__){&Class::ThisType};
#define ENGINE_NUMBERED(name, number) ENGINE_JOINED(name, number)
#define ENGINE_JOINED(name, number) name##number
// For a base that is never used by itself.
#define ABSTRACT_COMPONENT(Class, ...)                                                                                                     \
public:                                                                                                                                    \
  RECORD(Class, __VA_ARGS__)                                                                                                               \
private:

#include "Object.h"
