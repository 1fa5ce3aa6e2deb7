#pragma once
// The way into the gift halls: one of them, or the one that the player chooses.
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Groups.h"
#include "foundation/Scene.h"
#include "net/messages/Home.h"
#include "ui/popups/PopupBase.h"

namespace ovo {

struct GiftHallSceneLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(GiftHallSceneLoadParameter, ISceneLoadParameter)
  FIELD(HallId, uint64_t) = 0;
  RECORD_END
  GiftHallSceneLoadParameter() = default;
  explicit GiftHallSceneLoadParameter(uint64_t hallId) : HallId(hallId) {}
};

class GiftHallEntryPopup : public ValuePopupBase<GiftHallEntryPopup, std::optional<uint64_t>> {
  DECLARE_COMPONENT(GiftHallEntryPopup, ValuePopupBase<GiftHallEntryPopup, std::optional<uint64_t>>)
  FIELD(titleText, Ref<Text>);
  FIELD(attentionText, Ref<Text>);
  FIELD(grid, Ref<GridLayout>);
  FIELD(buttonBase, Ref<Button>);
  RECORD_END
public:
  static constexpr float ListWidth = 852, ButtonSpace = 24;
  // All alike: as large as the picture, or so that `columns` of them fit into a row.
  static Vec2 ButtonSize(Vec2 picture, int columns);
  void Initialize(const NetworkModel::GiftHallEntryPopupNetworkModel& info, Vec2 picture);
};

namespace GiftHallEntryUseCase {
Task<std::optional<uint64_t>> EntryAsync(NetworkModel::GiftHallEntryInfoNetworkModel info);         // none: the player stays
}

}
