#pragma once
// A rare guest steps in: across the whole screen, with a warning and her own music.
//
//   co_await EncounterRareBoss::PlayAsync(RareBossInfoModel(*reply.rareBossInfo, OpenEventType::Dmgrace), *here, true);
#include "device/characters/StandingIdol.h"
#include "engine/scene/text/Text.h"
#include "events/core/EventModel.h"

namespace ovo::Event {

struct RareBossInfoModel {
  RareBossInfoModel(const NetworkModel::EncounterBossInfoNetworkModel& data, OpenEventType type);
  static constexpr float RareBossWaitSec = 5;
  int32_t Score;
  std::string BossFileName, RewardScoreText;    // the latter is only told where songs are sung against each other
};

}

class EncounterRareBoss : public Component {
  DECLARE_COMPONENT(EncounterRareBoss, Component)
  FIELD(scoreText, Ref<Text>);
  FIELD(cardImage, Ref<RawImage>);
  FIELD(warning, Ref<Object>);
  FIELD(late, std::vector<Ref<Object>>);        // take its place; a tap brings them at once
  RECORD_END
public:
  static constexpr float RareBossSkipDelay = 2;
  // It stays below `parent` for as long as the screen does.
  static Task<> PlayAsync(ovo::Event::RareBossInfoModel model, Object& parent, bool canSkip);

private:
  Task<> PlayAnimationAsync(ovo::Event::RareBossInfoModel model, bool canSkip);
  Task<> AppearAsync(CancelToken hurry);
};
