/*
 * Holds the charts on offer and the scene that shows them. The model is built once from the
 * server's reply, and the scene's buttons, roulette and timer all read from it.
 */
#pragma once
// The server has chosen the room's song; each player has a few seconds to choose a difficulty of it.
#include "CoopLiveSceneBase.h"
#include "events/multiplayer/RoomSong.h"
#include "foundation/Timers.h"
#include "net/messages/CoopLive.h"
#include "ui/widgets/AnimationUtility.h"

class CoopLiveDifficultySelectModel {
public:
  static constexpr int32_t DifficultySelectWaitingTime = 10;
  explicit CoopLiveDifficultySelectModel(const NetworkModel::ResCoopLiveMatched& reply);
  std::vector<ChartModel> ChartList;
  std::vector<std::string> DummyJacketNames;
  // Points into ChartList, so the list must not grow or be replaced, and a copied model would
  // still point into the old one.
  const ChartModel* TimeOverChart;              // for who does not choose
  // Needs at least one chart; the first can speak for the list, as all belong to the same song.
  const MusicInfoModel& SelectedMusicInfo() const { return ChartList.front().MusicInfo; }
};

class CoopLiveDifficultySelectScene : public CoopLiveSceneBase {
  DECLARE_COMPONENT(CoopLiveDifficultySelectScene, CoopLiveSceneBase)
  FIELD(jacketImage, Ref<RawImage>);
  FIELD(dummyJacketImages, std::vector<Ref<RawImage>>);
  FIELD(title, Ref<Text>);
  FIELD(buttons, std::vector<Ref<PvpDifficultySelectButton>>);
  FIELD(timeText, Ref<Text>);
  FIELD(roulette, Ref<ClipPlayer>);
  FIELD(rouletteCallback, Ref<AnimationCallback>);
  RECORD_END
protected:
  Task<> LoadAsync() override;
  void OnEntered() override { Forget(PlayAnimationAsync()); }

private:
  Task<> PlayAnimationAsync();
  void Decide(const ChartModel& chart);
  // Empty until LoadAsync has its reply.
  std::optional<CoopLiveDifficultySelectModel> model;
  std::unique_ptr<SimpleTimer> timer;
};
