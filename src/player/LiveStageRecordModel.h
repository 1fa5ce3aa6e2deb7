#pragma once
#include "Types.h"
#include "engine/core/OrderedMap.h"
#include "engine/scene/text/Text.h"
#include "net/messages/Friend.h"

// How many songs of one difficulty a player has records of each kind in, out of so many.
struct LiveStageRecordModel {
  LiveStageRecordModel(const NetworkModel::LiveStageRecordNetworkModel& record, int64_t maxMusicCount)
    : LiveStageRecordDictionary{{LiveStageRecordType::Score, record.score}, {LiveStageRecordType::Combo, record.combo},
        {LiveStageRecordType::Clear, record.clear}, {LiveStageRecordType::FullPrefact, record.fullPerfect}},
      MaxMusicCount(maxMusicCount) {}
  Engine::OrderedMap<LiveStageRecordType, int32_t> LiveStageRecordDictionary;
  int64_t MaxMusicCount;
};

// Writes the counts of those kinds that its template has a text for. A complete one has a colour of its own.
class LiveStageRecordPresenter : public Engine::Component {
  DECLARE_COMPONENT(LiveStageRecordPresenter, Component)
  using RecordTextDictionary = Engine::OrderedMap<LiveStageRecordType, Engine::Ref<Engine::Text>>;
  FIELD(recordTextList, RecordTextDictionary);
  RECORD_END
public:
  void Initialize(const LiveStageRecordModel& model);
};
