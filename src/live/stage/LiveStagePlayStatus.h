#pragma once
// The live that is being played: its song, unit and guest, and how far it has got. There is one at a time. It is kept on
// the device while a live runs, so that one that was cut off can go on at the next start.
#include "LiveChoice.h"
#include "LiveStageAttackCalculator.h"
#include "LiveStageCardModel.h"
#include "Play.h"

class LiveStagePlayStatus {
public:
  static constexpr int32_t CurrentFormatVersion = 5;
  RECORD(LiveStagePlayStatus, Engine::NoBase)
  FIELD(FormatVersion, int32_t) = 0;
  FIELD(SessionId, int64_t) = 0;
  FIELD(Chart, std::optional<NetworkModel::Chart>);
  FIELD(PointName, std::string);                // what it was paid with
  FIELD(StartTime, int64_t) = 0;                // Unix seconds
  FIELD(PlayId, int64_t) = 0;
  FIELD(Guest, std::optional<NetworkModel::GuestProfileNetworkModel>);
  FIELD(UserUnitId, int64_t) = 0;               // 0: the player's appeal unit
  FIELD(Situation, LiveSituation) = LiveSituation::None;
  FIELD(EventType, OpenEventType) = OpenEventType::None;       // where the player was: the situation tells what it is sung for
  FIELD(ConsumeSelectType, ConsumeResourceType) = ConsumeResourceType::None;
  FIELD(PlayMode, LivePlayMode) = LivePlayMode::Normal;
  FIELD(MedleyIndex, int32_t) = 0;
  FIELD(SongTime, float) = 0;                   // the furthest moment until which every note has been judged
  FIELD(JudgedNotes, std::vector<int32_t>);     // and those after it, by their numbers in the chart
  FIELD(Score, int32_t) = 0;
  FIELD(NowCombo, int32_t) = 0;
  FIELD(MaxCombo, int32_t) = 0;
  FIELD(Evaluations, std::optional<std::vector<int32_t>>);                   // Perfect to Miss
  FIELD(HP, int32_t) = 0;
  FIELD(LeaderCardId, int32_t) = 0;             // whose picture and voice lead
  FIELD(IsInterruptSaved, bool) = false;
  RECORD_END

  // ---- the current one; each of these makes a new one current
  static std::shared_ptr<LiveStagePlayStatus> Instance() { return instance; }
  static std::shared_ptr<LiveStagePlayStatus> Start(const LiveChoice& choice, LiveSituation situation, int64_t playId,
    ConsumeResourceType consumeType, LivePlayMode playMode = LivePlayMode::Normal);
  // Recorded, not played.
  static std::shared_ptr<LiveStagePlayStatus> Record(int64_t chartId, const std::optional<UserAchieveList>& achieves, int32_t leaderCardId,
    LivePlayMode playMode, ConsumeResourceType consumeType, LiveSituation situation);
  // The one that was interrupted. What cannot go on (damaged, of another version, its unit or song gone) is forgotten; the
  // player should hear of a unit that is gone.
  static std::shared_ptr<LiveStagePlayStatus> LoadInterrupted(const std::function<void()>& onUnitGone = [] {});

  // Who sings where nobody was chosen: the unit that the player shows to others, or the first that has a leader;
  // when nobody is in any, an empty one.
  static const NetworkModel::UserUnitNetworkModel* UsualUnit();
  static int32_t SurfaceOf(const NetworkModel::UnitCardNetworkModel* leader);     // the card that is seen; 0: nobody leads

  void SetPlayId(int64_t playId) { PlayId = playId; }
  void SetChart(int64_t chartId) { Chart = NetworkModel::Chart::Create(chartId); }
  void SetCardModel(LiveStageCardModel cardModel) { CardModel = std::move(cardModel); }
  void Prepare();                               // before the stage is built; not for replays
  void LineUpUnit();                            // for the dancers' stage, where nobody has arranged it
  void Save();
  void SaveAtInterruptLiveStage(const Live::Play& play, std::optional<float> endedBgmLength);     // the length once the music is over
  void SaveOnTheWay(const Live::Play& play);    // no frame waits for it
  static void Delete();

  const NetworkModel::UserUnitNetworkModel* UserUnit() const;  // none where the teams of the medley unit sing
  const NetworkModel::UserMedleyUnitNetworkModel* UserMedleyUnit() const;
  const CardMaster* LeaderSurfaceCardMaster() const { return CardMaster::GetByPK(LeaderCardId); }

  // ---- not kept
  bool StartedFromBeginning = false;            // then a replay can be saved
  LiveBackgroundMode Mode = LiveBackgroundMode::Light;
  std::vector<NetworkModel::CharacterDress> CharacterDressList;
  LiveStageCardModel CardModel;
  int32_t Tension = 0, Atk = 0;
  LiveStageFrames Frames;                       // of a replay; those of a live are in its Play

  // Three seconds before the point where it goes on.
  static constexpr float StartTimeOffset = 3;
  float GetStartTime() const;
  // Everything that the rules need; reads the charts and throws a ChartError when one cannot be played. Of a replay this
  // status must outlive the play.
  Live::Setup MakeSetup(const LiveStageOption& option) const;

private:
  void Reach(const Live::Play& play, std::optional<float> endedBgmLength);
  void Store();
  static inline std::shared_ptr<LiveStagePlayStatus> instance;
};
