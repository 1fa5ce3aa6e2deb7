/*
 * Tells which scenes can be returned to and finds load parameter types by name. Each type adds its
 * describing function to a list during start-up; the first Find turns that list into a map, and
 * ReadFields fills a parameter from JSON for the reader found there.
 */
#include "Scene.h"
#include "engine/json/Json.h"

namespace SceneExtension {

// A scene not listed here can be returned to, so a new one that must not be needs its own case.
bool CanBack(Scene scene) {
  switch (scene) {
    case Scene::None:
    case Scene::BattleResult:
    case Scene::LiveResult:
    case Scene::ScoutCaravan:
    case Scene::ZenithAudition:
    case Scene::GachaResult:
    case Scene::LoginBonus:
    case Scene::Battle:
    case Scene::LiveStage:
    case Scene::JackCharacterSelect:
    case Scene::JackBattleResult:
    case Scene::CoopLiveWaitingMember:
    case Scene::CoopLiveDifficultySelect:
    case Scene::CoopLiveUnitSelect:
    case Scene::CoopLiveResult:
    case Scene::VsliveWaitingMember:
    case Scene::VsliveMusicAndDifficultySelect:
    case Scene::VsliveUnitSelect:
    case Scene::VslivePreparingBattle:
    case Scene::VsliveFinish:
    case Scene::Adv: return false;
    default: return true;
  }
}

}

// Types register while the program starts; their names are only looked at later.
static std::vector<LoadParameterType (*)()>& Registered() {
  // Being local, the list exists as soon as the first registration asks for it, whatever the order
  // in which source files are initialised.
  static std::vector<LoadParameterType (*)()> types;
  return types;
}

LoadParameterType::Registration::Registration(LoadParameterType (*describe)()) { Registered().push_back(describe); }

const LoadParameterType* LoadParameterType::Find(std::string_view name) {
  // Built once at the first call, so a type registered after that is not found. The map never
  // changes again, which keeps the returned pointers valid.
  static const auto types = [] {
    std::map<std::string, LoadParameterType, std::less<>> made;
    for (auto describe : Registered()) {
      auto type = describe();
      std::string key;
      // Each run of colons becomes one point: in A::B the first colon adds the point and the
      // second finds it already there, giving A.B. The name must not begin with a colon.
      for (char c : type.name)
        if (c != ':') key += c;
        else if (key.back() != '.') key += '.';
      // With two types of the same name the one registered first stays.
      made.emplace(key, type);
    }
    return made;
  }();
  auto found = types.find(name);
  return found == types.end() ? nullptr : &found->second;
}

// The text null gives false and so no parameter, {} gives one with its default values, and a list
// such as [1] throws.
bool LoadParameterType::ReadFields(std::string_view json, const TypeInfo& type, void* parameter) {
  auto value = Json::ParseAny(json);
  if (!value || value->IsNull()) return false;
  if (!value->IsMap()) throw JsonError("a load parameter must be a JSON object");
  return Json::Read(json, type, parameter);
}
