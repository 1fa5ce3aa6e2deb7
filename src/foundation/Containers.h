#pragma once
// Small containers and draws that many screens share.
#include "Basics.h"
#include "engine/core/Random.h"
#include "engine/scene/Layout.h"

// Reading a missing key makes its entry.
template<class Key, class Value> using AutoInitializeDictionary = OrderedMap<Key, Value>;

// The base of stores that hold a list.
template<class Value, class ReadOnlyValue = Value> class ListRepository {
public:
  const std::vector<Value>& Get() const { return list; }
  void Clear() { list.clear(); }

protected:
  std::vector<Value> list;
};

// Settings that ship with the app: a component whose fields are written in the template of its name.
template<class T> class DataAssetBase : public Component {
public:
  static T* Load() {
    auto name = T::ThisType().name;
    if (!asset && Layouts::Has(name)) {
      int scene = ObjectWorld::SetCurrentScene(0);
      struct Back {
        int scene;
        ~Back() { ObjectWorld::SetCurrentScene(scene); }
      } back{scene};
      asset = Layouts::Create<T>(name);
      asset->Host().SetActive(false);
      asset->Host().KeepAcrossScenes();
    }
    return asset.Get();
  }
  static void UnLoad() {
    if (asset) asset->Host().Destroy();
    asset = nullptr;
  }

private:
  static inline Ref<T> asset;
};

namespace Orrery::Common {

namespace Random {
void SetAutoSeed();                            // from the device's time of day
float GetFloat();                              // 0 to 1, both included
int GetInt(int num);                           // 0 and above, below num
}

// Draws every number of a range once before any comes again.
class OnceChoiceRandom {
public:
  OnceChoiceRandom(int sno, int num) : startNo(sno), totalNum(std::max(num, 0)) {}
  int Choice();

private:
  int startNo, totalNum;
  std::vector<int> remaining;
};

}

namespace ovo::MathUtility {
// From one range onto another, and beyond it.
inline float Map(float value, float srcFrom, float srcTo, float dstFrom, float dstTo) {
  return (value - srcFrom) * (dstTo - dstFrom) / (srcTo - srcFrom) + dstFrom;
}
}

namespace BooleanExtension {
inline int ToRequestParameter(bool value) { return value ? 1 : 0; }
}
