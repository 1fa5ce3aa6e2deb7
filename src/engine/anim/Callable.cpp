/*
 * Keeps a table from names to functions and calls those of one name on each component, whose type
 * they check themselves.
 */
#include "Callable.h"
#include <unordered_map>

namespace Engine {

// Made at the first call, so static objects can register in whatever order they are initialised.
// The names are views and have to outlive the table.
static std::unordered_multimap<std::string_view, CallableMethod::Call>& Methods() {
  static std::unordered_multimap<std::string_view, CallableMethod::Call> methods;
  return methods;
}

CallableMethod::CallableMethod(std::string_view name, Call call) { Methods().emplace(name, call); }

bool CallableMethod::Invoke(Object& object, std::string_view name) {
  bool found = false;
  auto [first, end] = Methods().equal_range(name);
  auto& components = object.Components();
  for (size_t i = 0; i < components.size(); ++i)          // a call may add more
    for (auto method = first; method != end; ++method) found |= method->second(*components[i]);
  return found;
}

}
