#pragma once
// The indicator over everything else, for what the game itself does not draw: a page of the server that is loading.
#include "foundation/SingletonComponent.h"

class LoadingIcon : public Orrery::Common::SingletonComponent<LoadingIcon> {
  COMPONENT(LoadingIcon, Component)
  RECORD_END
public:
  static void Show() { Instance().Host().SetActive(true); }
  static void Hide() {
    if (auto icon = Existing()) icon->Host().SetActive(false);
  }
};
