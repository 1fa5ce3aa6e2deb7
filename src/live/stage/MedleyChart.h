#pragma once
// Several songs as one live, each cut to a part of itself.
#include "Chart.h"
#include "net/messages/EventInfo.h"
#include "player/Types.h"
#include <span>

ENUMERATION(MedleyCuttingType, int32_t, None = 0, Full = 1, StartToSabi = 2, Sabi = 3, SabiToEnd = 4)

// Where a song is cut, in seconds of its own music.
struct MedleyCuttingMaster : MasterBase<MedleyCuttingMaster> {
  RECORD(MedleyCuttingMaster, Engine::NoBase)
  FIELD(MusicId, int32_t) = 0;
  FIELD(CuttingType, int32_t) = 0;
  FIELD(StartTime, float) = 0;
  FIELD(EndTime, float) = 0;
  RECORD_END
  static const MedleyCuttingMaster* GetByPK(int32_t musicId, int32_t cuttingType);
};

class MedleyChartModel : public IChartModel {
public:
  // `musics`: the cut of each song, in the order in which they are played.
  MedleyChartModel(ChartCategory category, ::Difficulty difficulty, OpenEventType eventType,
    std::span<const std::pair<int32_t, int32_t>> musics, std::string bgm, const std::optional<NetworkModel::EventRating>& eventRating = {});
  std::vector<MedleyElementModel> MedleyElements;

  std::string ChartName() const override;
  std::string ChartArtistName() const override;
  ::MusicType MusicType() const override { return ::MusicType::NoType; }
  const std::string& ChartBgmName() const override { return bgmName; }
  std::string ChartMovieName() const override { return firstSong->MovieFileName(); }
  std::string ChartBackgroundName() const override { return firstSong->BackgroundName(); }
  float ChartBgmStartTime() const override { return 0; }
  bool CanPlayChartMv() const override { return firstSong->CanPlayMv(); }
  int64_t RatingInt() const override { return rating ? rating->rating : 0; }
  std::string RatingText() const override { return rating && rating->cnt > 0 ? RatingNumber::GetText(RatingInt(), Level) : "-"; }
  ::LiveBackgroundMode LiveBackgroundMode() const override;
  void PlayBGM() const override;
  NetworkModel::Chart ToChart() const override;

private:
  OpenEventType eventType;
  const LiveMusicMaster* firstSong;             // never none
  std::string bgmName;
  std::optional<NetworkModel::EventRating> rating;
};
