#include "engine/scene/ui/Groups.h"

using namespace Engine;

// Where nothing leads back, the title begins at the screen's edge.
class HeaderPlate : public Component {
  COMPONENT(HeaderPlate, Component)
  FIELD(back, Ref<Object>);
  FIELD(rows, std::vector<Ref<HorizontalLayout>>);
  FIELD(room, float) = 56;                   // what the button takes of them
  RECORD_END
  void OnStart() override {
    if (back->IsActiveSelf()) return;
    for (auto& row : rows) {
      row->padding.left -= room;
      row->Refresh();
    }
  }
};
