#pragma once
// The song that the server has chosen for a room, and a button for each of its difficulties.
#include "foundation/Basics.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "live/stage/Chart.h"
#include "net/messages/LiveStart.h"

namespace RoomSong {
using Music = OrderedMap<int32_t, OrderedMap<int32_t, NetworkModel::SongSelectMusicInfoNetworkModel>>;    // by song and difficulty
// Keeps what the player has reached in them, too.
std::vector<ChartModel> ChartsOf(const Music& music, ChartCategory category);
Difficulty LastDifficulty(ChartCategory category);             // as the player chose it there
}

class PvpDifficultySelectButton : public Component {
  DECLARE_COMPONENT(PvpDifficultySelectButton, Component)
  FIELD(button, Ref<Button>);
  FIELD(face, Ref<Panel>);
  FIELD(difficulty, Ref<Text>);
  FIELD(level, Ref<Text>);
  FIELD(rating, Ref<Text>);
  FIELD(ranks, std::vector<Ref<Text>>);         // by AchieveType
  RECORD_END
public:
  void SetData(const ChartModel& chart, std::function<void()> onSelect);
};
