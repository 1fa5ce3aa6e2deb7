#pragma once
// The story's screen is made of parts, each in charge of one kind of thing that a page holds. Of every page all of them prepare
// at once, then they play in turn. Another page ends them where they wait: what they hold meanwhile are objects that give it
// back.
#include "story/player/AdvOption.h"

namespace ovo::Adv {

class ComponentBase : public Engine::Component {
  ABSTRACT_COMPONENT(ComponentBase, Component)
  RECORD_END
public:
  // Loads what the page needs, and takes away what it no longer has.
  virtual Task<> PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) { return {}; }
  virtual void Play(const AdvPageJsonModel& page, AdvOption& option) {}
};

}
