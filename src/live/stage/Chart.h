/*
 * Packs and unpacks chart ids, and defines the chart that travels into a live and the models that
 * a song list offers. A list works with IChartModel; ToChart turns the chosen entry into a
 * NetworkModel::Chart, a value of its own that later changes of the model do not reach. That chart
 * finds its song and difficulty in the master tables through its id. Medleys share one id without
 * such parts, so their category and difficulty come from OldMedleyInfo. Rating thresholds are
 * compared as scaled integers.
 */
#pragma once
// A chart is one song at one difficulty in one of the song lists. Its id tells all three:
// music id * 1000 + difficulty * 100 + category.
#include "LiveRecord.h"
#include "MusicMasters.h"
#include "engine/core/Stream.h"

namespace ChartUtility {
// Song 12 at difficulty 3 in category 4 becomes 12304. Difficulty must stay within 0 to 9 and
// category within 0 to 99, or they run into the neighbouring digits and no longer decode.
constexpr int64_t CreateChartId(int64_t musicId, Difficulty difficulty, ChartCategory category) {
  return musicId * 1000 + static_cast<int64_t>(difficulty) * 100 + static_cast<int64_t>(category);
}
constexpr int32_t GetMusicIdByChartId(int64_t chartId) { return static_cast<int32_t>(chartId / 1000); }
// Cuts off the category, then takes away the song: 12304 gives 123 - 12 * 10 = 3.
constexpr int32_t GetDifficultyByChartId(int64_t chartId) { return static_cast<int32_t>(chartId / 100 - chartId / 1000 * 10); }
// 12304 leaves 4. The medley id -1 leaves -1, which is why Chart::Category() asks MedleyInfo
// first.
constexpr ChartCategory GetCategoryByChartId(int64_t chartId) { return static_cast<ChartCategory>(chartId % 100); }
constexpr bool IsMedley(ChartCategory category) {
  return category == ChartCategory::NormalMedley || category == ChartCategory::GalamedleyGuerrillaMedley;
}
std::string GetDifficultyText(Difficulty difficulty);                       // "EXPERT"
constexpr bool IsLegendMissionTarget(Difficulty difficulty, ChartCategory category) {
  return difficulty == Difficulty::Legend && (category == ChartCategory::Normal || category == ChartCategory::GalaliveEventSong);
}
int64_t OverRateForUnlimitedLegendPlay(int32_t level);                      // scaled: from this rating on Legend is free
}

// One song of a medley and the part of it that is played.
struct MedleyElementModel {
  RECORD(MedleyElementModel, Engine::NoBase)
  FIELD(MusicId, int32_t) = 0;
  FIELD(MusicIdStr, std::string);
  FIELD(MusicName, std::string);
  FIELD(ArtistName, std::string);
  FIELD(JacketName, std::string);
  FIELD(BgmName, std::string);
  FIELD(MovieName, std::string);
  FIELD(MusicLength, int32_t) = 0;
  FIELD(MusicStartTime, float) = 0;
  FIELD(MusicEndTime, float) = 0;
  // Chart::Level() adds these up for the whole medley.
  FIELD(Level, int32_t) = 0;
  RECORD_END
  bool CanPlayMv() const { return LiveMusicMaster::Of(MusicId).CanPlayMv(); }
  // Looked up by MusicId at each call; the element keeps no flag for it.
  bool ExistsMvMode() const { return LiveMusicMaster::Of(MusicId).ExistsMvMode(); }
};

// The songs of a medley, together with what a chart id would otherwise tell. Category, difficulty
// and type are plain numbers here, and Chart casts them back to their enums.
struct OldMedleyInfo {
  RECORD(OldMedleyInfo, Engine::NoBase)
  FIELD(MedleyElements, std::vector<MedleyElementModel>);
  FIELD(MedleyCategory, int32_t) = 0;
  FIELD(MedleyDifficulty, int32_t) = 0;
  FIELD(MedleyEventType, int32_t) = 0;
  FIELD(MedleyType, int32_t) = 0;               // bits of MusicType
  FIELD(MedleyBgmName, std::string);
  RECORD_END
  LiveBackgroundMode MedleyLiveBackgroundMode() const;
  // Const, because the mode goes to SaveManager under a key common to medleys and not into this
  // object.
  void UpdateMedleyLiveBackgroundMode(LiveBackgroundMode mode) const;
  // One song that cannot play its MV rules it out for the medley. With no songs at all the answer
  // is true, here and in existsMvMode().
  bool CanPlayMv() const { return std::ranges::all_of(MedleyElements, &MedleyElementModel::CanPlayMv); }
  bool existsMvMode() const { return std::ranges::all_of(MedleyElements, &MedleyElementModel::ExistsMvMode); }
};

namespace NetworkModel {

// A chart on its way from the song list into a live. It is saved with the live that was interrupted.
struct Chart {
  // Common to medleys, so it cannot tell two of them apart. As -1 / 1000 truncates, MusicId()
  // gives 0 for it.
  static constexpr int64_t MedleyChartId = -1;
  RECORD(Chart, Engine::NoBase)
  FIELD(chartId, int64_t) = 0;
  FIELD(userAchieveList, std::optional<std::vector<UserAchieve>>);            // score, combo, clear; none for a medley
  FIELD(jacketName, std::string);               // in place of the song's own
  FIELD(jacketCover, int64_t) = 0;
  FIELD(rating, int64_t) = 0;
  FIELD(MedleyInfo, std::optional<OldMedleyInfo>);
  RECORD_END
  bool WantsLegacy = false;                     // to be played as it once was

  static Chart Create(int64_t chartId, const std::optional<UserAchieveList>& achieves = {}, std::string jacketName = "",
    int64_t jacketCover = 0, int64_t rating = 0);
  static Chart CreateMedleyChart(std::vector<MedleyElementModel> elements, ::Difficulty difficulty, ChartCategory category,
    int32_t eventType, MusicType type, std::string bgmName);

  int32_t MusicId() const { return ChartUtility::GetMusicIdByChartId(chartId); }
  ::Difficulty Difficulty() const;
  ChartCategory Category() const;
  const LiveMusicMaster& MusicMaster() const;                                 // an empty one when there is no such song
  const LiveMusicMaster& SongAt(int32_t medleyIndex) const;                   // of a medley; any other chart has one
  // A row of defaults if the table has none for this song and difficulty.
  const LiveMusicDifficultyMaster& DifficultyMaster() const;
  bool IsMedley() const { return ChartUtility::IsMedley(Category()); }
  // Needs both the category and the info, so a null check is enough for callers. The pointer leads
  // into this chart and lasts no longer than its MedleyInfo.
  const OldMedleyInfo* Medley() const { return IsMedley() && MedleyInfo ? &*MedleyInfo : nullptr; }       // none for any other chart
  // The wish is ignored outside the Normal list.
  bool IsLegacy() const { return WantsLegacy && Category() == ChartCategory::Normal; }
  bool IsAvailableReplay() const { return DifficultyMaster().IsAvailableReplay; }
  MusicType Type() const;
  std::vector<std::string> Files() const;       // that a live of it reads: notes and music
  std::string Name() const;
  std::string DifficultyText() const { return ChartUtility::GetDifficultyText(Difficulty()); }
  int32_t Level() const;
  std::string LevelText() const;
  ::LiveBackgroundMode LiveBackgroundMode() const;
  void CheckLiveBackgroundMode() const;         // before a live: what cannot be shown becomes the still image
  std::string BgmName() const;
  std::string GetBGName() const;
  std::string GetJacketName() const;

  bool isLegendMissionTarget() const { return ChartUtility::IsLegendMissionTarget(Difficulty(), Category()); }
  float OverRateForUnlimitedLegendPlay() const { return RatingNumber::GetFloat(ChartUtility::OverRateForUnlimitedLegendPlay(Level())); }
  // Holds while the best rating is below the threshold for the level; reaching it exactly ends it.
  // Comparing the scaled integers keeps float rounding out of the decision.
  bool IsConsumeLegendPlayableCount() const {
    return isLegendMissionTarget() && std::max(bestRating, rating) < ChartUtility::OverRateForUnlimitedLegendPlay(Level());
  }
  float BestRating() const { return RatingNumber::GetFloat(std::max(bestRating, rating)); }
  int64_t ClearCount() const;
  // The outgoing rating joins the comparison before it is overwritten: with a best of 500 and a
  // rating of 520, a new 510 leaves best 520 and rating 510.
  void UpdateRating(int64_t newRating) {
    bestRating = std::max({bestRating, rating, newRating});
    rating = newRating;
  }
  void UpdateAchieveValues(const UserAchieveList& result);

  // Borders that the tables do not have are out of reach.
  LiveRewardMaster::List GetAchieveRewardList(AchieveType achieveType) const;
  // A medley multiplies a base by a rate and its number of songs, while a single song looks the
  // border up in its reward rows.
  int32_t GetScoreRankBorder(ScoreRank scoreRank) const;
  int32_t GetComboRankBorder(AchieveRank comboRank) const;
  AchieveRank GetComboRank(int32_t combo) const;

private:
  int32_t BorderOf(AchieveType type, int32_t rank) const;
  // Not one of the record's fields. Readers take the larger of this and rating, so it may start at
  // 0.
  int64_t bestRating = 0;
};

}

// What a song list can offer: a song at one difficulty, or several songs as one live.
struct IChartModel {
  virtual ~IChartModel() = default;
  // The constructor of the deriving class has to fill these fields; ChartModel does so from the
  // table row.
  ChartCategory Category = ChartCategory::None;
  ::Difficulty Difficulty = ::Difficulty::None;
  std::string DifficultyText;
  int32_t Level = 0;
  std::string LevelText;
  virtual std::string ChartName() const = 0;
  virtual std::string ChartArtistName() const = 0;
  virtual ::MusicType MusicType() const = 0;
  // Returned by reference, so the string has to outlive the call.
  virtual const std::string& ChartBgmName() const = 0;
  virtual std::string ChartMovieName() const = 0;
  virtual std::string ChartBackgroundName() const = 0;
  virtual float ChartBgmStartTime() const = 0;
  virtual bool CanPlayChartMv() const = 0;
  // Scaled, like the thresholds it is compared with; Rating() gives the float.
  virtual int64_t RatingInt() const = 0;
  virtual std::string RatingText() const = 0;
  virtual ::LiveBackgroundMode LiveBackgroundMode() const = 0;
  virtual void PlayBGM() const = 0;
  virtual NetworkModel::Chart ToChart() const = 0;
  float Rating() const { return RatingNumber::GetFloat(RatingInt()); }
};

// A single song at one difficulty as an entry of a list. Level and note count are read once, on
// construction, while favourite and open state are reactive values that can change while the entry
// is shown.
class ChartModel : public IChartModel {
public:
  ChartModel(int32_t musicId, ::Difficulty difficulty, ChartCategory category, ChartOpenType musicOpenType);

  int64_t ChartId;
  MusicInfoModel MusicInfo;
  ::LiveRecordModel LiveRecordModel;
  bool IsTotalRateTarget = false;
  int32_t TotalNoteCount = 0;

  // One for all charts of the song; kept on this device.
  Engine::ReactiveValue<bool>& IsFavorite() const { return *isFavorite; }
  void UpdateFavorite(bool value);
  // Const, so that others can watch the state but change it only through ReleaseChart().
  const Engine::ReactiveValue<ChartOpenType>& OpenType() const { return *openType; }
  Engine::Stream<ChartOpenType> OnOpenTypeChanged() const { return openType->AsStream(); }
  // Sets the state in memory; nothing is saved here.
  void ReleaseChart() { openType->Set(ChartOpenType::Released); }

  std::string ChartName() const override { return MusicInfo.MusicName(); }
  std::string ChartArtistName() const override { return MusicInfo.ArtistName(); }
  ::MusicType MusicType() const override { return MusicInfo.Type(); }
  const std::string& ChartBgmName() const override { return MusicInfo.AcbName(); }
  std::string ChartMovieName() const override { return MusicInfo.MovieFileName(); }
  std::string ChartBackgroundName() const override { return MusicInfo.BackgroundName(); }
  float ChartBgmStartTime() const override { return MusicInfo.MusicStartTime; }
  bool CanPlayChartMv() const override { return MusicInfo.CanPlayMv(); }
  int64_t RatingInt() const override { return LiveRecordModel.RatingInt; }
  std::string RatingText() const override { return LiveRecordModel.RatingText; }
  ::LiveBackgroundMode LiveBackgroundMode() const override { return MusicInfo.MusicMaster->LiveBackgroundMode(); }
  // Handed on to the song's master, as this model keeps no mode of its own.
  void UpdateLiveBackgroundMode(::LiveBackgroundMode mode) const { MusicInfo.MusicMaster->UpdateLiveBackgroundMode(mode); }

  const ::UserAchieveList& UserAchieveList() const { return LiveRecordModel.UserAchieveList; }
  bool IsLegendMissionTarget() const { return ChartUtility::IsLegendMissionTarget(Difficulty, Category); }
  // Already true at the threshold itself, which matches the strict < in
  // Chart::IsConsumeLegendPlayableCount().
  bool IsOverRateForUnlimitedLegendPlay() const { return RatingInt() >= ChartUtility::OverRateForUnlimitedLegendPlay(Level); }
  bool IsNotClearLegendMission() const { return IsLegendMissionTarget() && !IsOverRateForUnlimitedLegendPlay(); }
  void PlayBGM() const override { MusicInfo.PlayBGM(); }
  // The empty jacket name makes the chart fall back to the song's own jacket. The rating given
  // here also becomes the chart's best to start from.
  NetworkModel::Chart ToChart() const override { return NetworkModel::Chart::Create(ChartId, UserAchieveList(), "", 0, RatingInt()); }

private:
  // Comes from FavoriteOf(), which holds only weak pointers: the models are the owners that keep
  // the value alive.
  std::shared_ptr<Engine::ReactiveValue<bool>> isFavorite;
  // Made anew by the constructor, so releasing one difficulty does not release the song's others.
  std::shared_ptr<Engine::ReactiveValue<ChartOpenType>> openType;
};

DECLARE_RECORD(Chart)
