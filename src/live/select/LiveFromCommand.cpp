// "LiveStage,3,1,1,20,0" as a jump command: a live that begins at once, without its song list. Episodes do that.
#include "foundation/ServerCallbackAnalyzer.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "player/Player.h"
#include "units/Types.h"

static SceneParameter PrepareLive(ServerCallbackParameter& pieces) {
  // Each call takes the next piece, so the order of these five lines is the format of the command:
  // the example above gives music 3, difficulty 1, category 1, situation 20 and resource 0.
  int32_t musicId = pieces.dequeueInt();
  auto difficulty = static_cast<Difficulty>(pieces.dequeueInt());
  auto category = static_cast<ChartCategory>(pieces.dequeueInt());
  auto situation = static_cast<LiveSituation>(pieces.dequeueInt());
  auto consumeType = static_cast<ConsumeResourceType>(pieces.dequeueInt());
  auto unit = Player::Instance().GetAppealUnit();
  auto leader = unit ? unit->GetLeader(UnitGroupId::First) : nullptr;
  // Without a unit or a leader the card id below becomes 0, and the live is recorded all the same.
  auto card = leader ? leader->UserCard() : nullptr;
  LiveRecordModel record(musicId, static_cast<int32_t>(difficulty), 0);
  auto status = LiveStagePlayStatus::Record(ChartUtility::CreateChartId(musicId, difficulty, category), record.UserAchieveList,
    card ? static_cast<int32_t>(card->CardImageModel().SurfaceCardId()) : 0, LivePlayMode::Normal, consumeType, situation);
  auto& song = status->Chart->MusicMaster();
  song.UpdateLiveBackgroundMode(song.CanPlayMv() ? LiveBackgroundMode::MV : LiveBackgroundMode::Light);
  // The scene gets no parameter; what was chosen lies in the status recorded above.
  return nullptr;
}

// The 5 matches the five pieces that PrepareLive dequeues.
AT_START { ServerCallbackAnalyzer::RegisterScene(Scene::LiveStage, 5, PrepareLive); }
