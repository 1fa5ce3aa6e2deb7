#pragma once
// The songs: what they are called, who sings them, how hard they are and where they stand in the lists.
#include "LiveTypes.h"
#include "storage/MasterBase.h"

struct LiveMusicMaster : MasterBase<LiveMusicMaster> {
  RECORD(LiveMusicMaster, Engine::NoBase)
  FIELD(MusicId, int32_t) = 0;
  FIELD(MusicName, std::string);
  FIELD(ReadName, std::string);
  FIELD(ArtistId, int32_t) = 0;
  FIELD(ArtistName, std::string);               // empty: the artist's own
  FIELD(Type, int32_t) = 0;                     // a bit of MusicType
  FIELD(Length, int32_t) = 0;                   // seconds
  FIELD(Lineup, int32_t) = 0;                   // place in the lists
  FIELD(Bpm, int32_t) = 0;                      // at the start
  FIELD(Acb, std::string);                      // the cue sheet of its music
  FIELD(MvSize, int64_t) = 0;                   // 0: no music video
  FIELD(SdDefaultColor, int32_t) = 0;           // of the animated stage; -1: it has none
  FIELD(PreviewOffset, float) = 0;              // beats
  RECORD_END

  static constexpr auto PrimaryKey = &LiveMusicMaster::MusicId;
  static const LiveMusicMaster& Of(int64_t musicId);      // an empty one when there is no such song
  std::string MusicIdStr() const;               // "M007": the stem of the song's files
  std::string MovieFileName() const { return MusicIdStr() + ".enc"; }
  std::string BackgroundName() const { return MusicIdStr() + ".jpg"; }
  std::string JacketName() const;
  std::string SongArtistName() const;
  bool ExistsMvMode() const { return MvSize > 0; }
  bool ExistsSdMode() const { return SdDefaultColor != -1; }
  bool NeedDownloadMv() const;
  bool CanPlayMv() const { return ExistsMvMode() && !NeedDownloadMv(); }
  ::LiveBackgroundMode LiveBackgroundMode() const;      // the player's choice for this song
  void UpdateLiveBackgroundMode(::LiveBackgroundMode mode) const;
};

struct LiveMusicDifficultyMaster : MasterBase<LiveMusicDifficultyMaster> {
  RECORD(LiveMusicDifficultyMaster, Engine::NoBase)
  FIELD(MusicId, int32_t) = 0;
  FIELD(Difficulty, int32_t) = 0;
  FIELD(Level, int32_t) = 0;
  FIELD(LevelString, std::string);              // shown in its place
  FIELD(Notes, int32_t) = 0;
  FIELD(IsLimited, bool) = false;
  FIELD(IsTotalRateTarget, bool) = false;
  FIELD(IsAvailableReplay, bool) = false;
  RECORD_END

  static const LiveMusicDifficultyMaster* GetByPK(int64_t musicId, int32_t difficulty) {
    for (auto* row : AllBy<&LiveMusicDifficultyMaster::MusicId>(musicId))
      if (row->Difficulty == difficulty) return row;
    return nullptr;
  }
  std::string LevelText() const { return LevelString.empty() ? std::to_string(Level) : LevelString; }
};

struct LiveMusicContentsMaster : MasterBase<LiveMusicContentsMaster> {
  RECORD(LiveMusicContentsMaster, Engine::NoBase)
  FIELD(Category, int32_t) = 0;                 // ChartCategory
  FIELD(MusicId, int32_t) = 0;
  FIELD(Difficulty, int32_t) = 0;
  FIELD(StartTime, int32_t) = 0;
  FIELD(EndTime, int32_t) = 0;
  RECORD_END

  static std::vector<const LiveMusicContentsMaster*> GetByDifficultyAndCategory(int32_t difficulty, int32_t category) {
    return FindAll([=](auto& row) { return row.Difficulty == difficulty && row.Category == category; });
  }
  static std::vector<const LiveMusicContentsMaster*> GetByCategoryBelowDifficulty(int32_t difficulty, int32_t category) {
    return FindAll([=](auto& row) { return row.Difficulty <= difficulty && row.Category == category; });
  }
};

struct LiveMusicMetaMaster : MasterBase<LiveMusicMetaMaster> {
  RECORD(LiveMusicMetaMaster, Engine::NoBase)
  FIELD(MusicId, int32_t) = 0;
  FIELD(LyricistName, std::string);
  FIELD(ComposerName, std::string);
  FIELD(Lyric, std::string);
  FIELD(PurchaseUrl, std::string);
  FIELD(ExistsMemberMessage, bool) = false;
  RECORD_END

  static constexpr auto PrimaryKey = &LiveMusicMetaMaster::MusicId;
};

// When the players of a co-op live play in synchrony.
struct CoopliveSynchroZoneMaster : MasterBase<CoopliveSynchroZoneMaster> {
  RECORD(CoopliveSynchroZoneMaster, Engine::NoBase)
  FIELD(MusicId, int32_t) = 0;
  FIELD(ZoneStartTime, float) = 0;
  FIELD(ZoneEndTime, float) = 0;
  FIELD(MeteorsTimeStartTime, float) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &CoopliveSynchroZoneMaster::MusicId;
};

// A song as the lists show it. A song without rows has empty texts.
class MusicInfoModel {
public:
  static constexpr int32_t OtherArtistId = 31;
  explicit MusicInfoModel(int32_t musicId);

  int32_t MusicId;
  const LiveMusicMaster* MusicMaster;           // never none
  const LiveMusicMetaMaster* MetaMaster;        // never none
  int32_t ArtistSortId = 0;
  float MusicStartTime = 0;                     // where the preview begins

  const std::string& MusicName() const { return MusicMaster->MusicName; }
  const std::string& MusicReadName() const { return MusicMaster->ReadName; }
  const std::string& AcbName() const { return MusicMaster->Acb; }
  int32_t ArtistId() const { return MusicMaster->ArtistId; }
  MusicType Type() const { return static_cast<MusicType>(MusicMaster->Type); }
  int32_t DefaultOrder() const { return MusicMaster->Lineup; }
  std::string ArtistName() const { return MusicMaster->SongArtistName(); }
  std::string JacketName() const { return MusicMaster->JacketName(); }
  std::string BackgroundName() const { return MusicMaster->BackgroundName(); }
  std::string MovieFileName() const { return MusicMaster->MovieFileName(); }
  bool CanPlayMv() const { return MusicMaster->CanPlayMv(); }
  bool HasArtistInfo() const { return ArtistId() != OtherArtistId; }
  void PlayBGM() const;
};
