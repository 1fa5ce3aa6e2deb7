#pragma once
// Shared handle to a loaded asset: picture, sprite, material. In layout files it is written as the asset's name.
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace Engine {

template<class T> class AssetRef : public std::shared_ptr<T> {
public:
  using std::shared_ptr<T>::shared_ptr;
  AssetRef() = default;
  AssetRef(std::shared_ptr<T> asset) : std::shared_ptr<T>(std::move(asset)) {}

  // Finds an asset by name, none when there is no such one. Whoever keeps the assets sets it at start.
  static inline std::function<AssetRef(std::string_view name)> find;

  static bool FromText(AssetRef& value, std::string_view name) {
    value = name.empty() || !find ? AssetRef{} : find(name);
    return value || name.empty();
  }
  std::string ToText() const { return *this ? (*this)->name : std::string{}; }
};

}
