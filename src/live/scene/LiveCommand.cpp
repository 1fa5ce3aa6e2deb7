// A live to which a page or a story leads: "LiveStage", the song, its difficulty and category, the kind of live, what it costs.
#include "foundation/Hook.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "units/Types.h"

static SceneParameter PrepareLive(ServerCallbackParameter& pieces) {
  auto musicId = pieces.dequeueInt();
  auto difficulty = static_cast<Difficulty>(pieces.dequeueInt());
  auto category = static_cast<ChartCategory>(pieces.dequeueInt());
  auto situation = static_cast<LiveSituation>(pieces.dequeueInt());
  auto resource = static_cast<ConsumeResourceType>(pieces.dequeueInt());
  auto song = LiveMusicMaster::GetByPK(musicId);
  if (!song) throw std::invalid_argument("a jump command leads to a live without a song");
  ChartModel chart(musicId, difficulty, category, ChartOpenType::Released);
  auto unit = LiveStagePlayStatus::UsualUnit();
  auto leader = LiveStagePlayStatus::SurfaceOf(unit ? unit->GetLeader(UnitGroupId::First) : nullptr);
  LiveStagePlayStatus::Record(chart.ChartId, chart.UserAchieveList(), leader, LivePlayMode::Normal, resource, situation);
  chart.UpdateLiveBackgroundMode(song->CanPlayMv() ? LiveBackgroundMode::MV : LiveBackgroundMode::Light);
  return {};
}

AT_START { ServerCallbackAnalyzer::RegisterScene(Scene::LiveStage, 0, PrepareLive); }
