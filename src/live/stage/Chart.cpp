/*
 * Answers questions about a chosen chart and builds the models for a song list. Difficulty,
 * category, song and level are worked out from the chart id and the master tables when asked for.
 * A medley's id carries none of these, so the same methods turn to MedleyInfo instead. ChartModel
 * reads its table row once, on construction, and shares the favourite flag with other models of
 * the song. Background modes and favourites are kept in SaveManager, so they outlast the objects
 * here.
 */
#include "Chart.h"
#include "ChartInformation.h"
#include "LiveStageConfig.h"
#include "foundation/text/MessageManager.h"
#include "storage/SaveManager.h"
#include "storage/SystemConfigMaster.h"

DEFINE_RECORD(Chart)

std::string ChartUtility::GetDifficultyText(Difficulty difficulty) {
  std::string text(Engine::NameOf(difficulty));
  for (auto& letter : text) letter = static_cast<char>(std::toupper(letter));
  return text;
}
int64_t ChartUtility::OverRateForUnlimitedLegendPlay(int32_t level) {
  // Widened before the multiplication, so that the scaled rating is not worked out in 32 bits.
  // With a magnification of 100, level 30 and a setting of 50 would give 3050.
  return int64_t{level} * RatingNumber::Magnification() + GetValue(ConfigLiveStage::UnlimitedLegendPlayOverRate);
}

LiveBackgroundMode OldMedleyInfo::MedleyLiveBackgroundMode() const {
  // A saved choice wins, and one key serves every medley. Without it MV is taken if each song has
  // an MV mode; whether it can be played is left to CheckLiveBackgroundMode().
  if (SaveManager::HasKey(SaveKey::MedleyLiveBackGroundMode))
    return static_cast<LiveBackgroundMode>(SaveManager::GetInt(SaveKey::MedleyLiveBackGroundMode, 0));
  return existsMvMode() ? LiveBackgroundMode::MV : LiveBackgroundMode::Light;
}
void OldMedleyInfo::UpdateMedleyLiveBackgroundMode(LiveBackgroundMode mode) const {
  SaveManager::SetInt(SaveKey::MedleyLiveBackGroundMode, static_cast<int32_t>(mode));
}

namespace NetworkModel {

Chart Chart::Create(
  int64_t chartId, const std::optional<UserAchieveList>& achieves, std::string jacketName, int64_t jacketCover, int64_t rating) {
  Chart chart;
  chart.chartId = chartId;
  // Without achievements the list stays unset rather than empty. The order is kept, as
  // ClearCount() reads by position.
  if (achieves) {
    auto& list = chart.userAchieveList.emplace();
    for (auto& achieve : *achieves)
      list.emplace_back(static_cast<int64_t>(achieve.AchieveType), achieve.HighValue, static_cast<int64_t>(achieve.HighRank));
  }
  chart.jacketName = std::move(jacketName);
  chart.jacketCover = jacketCover;
  chart.rating = chart.bestRating = rating;
  return chart;
}
Chart Chart::CreateMedleyChart(std::vector<MedleyElementModel> elements, ::Difficulty difficulty, ChartCategory category, int32_t eventType,
  MusicType type, std::string bgmName) {
  Chart chart;
  // This id tells neither difficulty nor category, so both travel in MedleyInfo as plain numbers
  // and are cast back on reading.
  chart.chartId = MedleyChartId;
  chart.MedleyInfo = {std::move(elements), static_cast<int32_t>(category), static_cast<int32_t>(difficulty), eventType,
    static_cast<int32_t>(type), std::move(bgmName)};
  return chart;
}

// MedleyInfo counts only under the medley id; any other chart decodes its own id. A medley id
// without the info decodes to 0, because the divisions of -1 truncate.
Difficulty Chart::Difficulty() const {
  return static_cast<::Difficulty>(
    chartId == MedleyChartId && MedleyInfo ? MedleyInfo->MedleyDifficulty : ChartUtility::GetDifficultyByChartId(chartId));
}
ChartCategory Chart::Category() const {
  return chartId == MedleyChartId && MedleyInfo ? static_cast<ChartCategory>(MedleyInfo->MedleyCategory)
                                                : ChartUtility::GetCategoryByChartId(chartId);
}
const LiveMusicMaster& Chart::MusicMaster() const { return LiveMusicMaster::Of(MusicId()); }
const LiveMusicMaster& Chart::SongAt(int32_t medleyIndex) const {
  // An index outside the medley, or a chart that is no medley, falls back to MusicMaster(). That
  // lets Files() ask for song 0 of an ordinary chart.
  auto medley = Medley();
  bool isThere = medley && medleyIndex >= 0 && medleyIndex < std::ssize(medley->MedleyElements);
  return isThere ? LiveMusicMaster::Of(medley->MedleyElements[medleyIndex].MusicId) : MusicMaster();
}
const LiveMusicDifficultyMaster& Chart::DifficultyMaster() const {
  // Static because a reference is returned: a missing row becomes a row of defaults that outlives
  // the call.
  static const LiveMusicDifficultyMaster none;
  auto row = LiveMusicDifficultyMaster::GetByPK(MusicId(), static_cast<int32_t>(Difficulty()));
  return row ? *row : none;
}
MusicType Chart::Type() const { return static_cast<MusicType>(Medley() ? Medley()->MedleyType : MusicMaster().Type); }
std::vector<std::string> Chart::Files() const {
  auto medley = Medley();
  std::vector<std::string> files;
  // One round for a single song, one per song for a medley. The songs of a medley share its
  // difficulty and use the normal files, since IsLegacy() demands the Normal category.
  for (int32_t i = 0; i < (medley ? static_cast<int32_t>(medley->MedleyElements.size()) : 1); ++i) {
    auto& song = SongAt(i);
    auto type = IsLegacy() ? ChartFileType::Legacy : ChartFileType::Normal;
    files.push_back(ChartInformation::GetChartFileName(song.MusicIdStr(), static_cast<int32_t>(Difficulty()), type));
    files.push_back(song.Acb + ".acb");
  }
  return files;
}
std::string Chart::Name() const {
  // Asked first, since IsMedley() is true for this category too and would give it the general
  // name.
  if (Category() == ChartCategory::GalamedleyGuerrillaMedley) return MessageManager::GetMessage(MessageID::GuerrillaMedleyName);
  return IsMedley() ? MessageManager::GetMessage(MessageID::MedleyName) : MusicMaster().MusicName;
}
int32_t Chart::Level() const {
  auto medley = Medley();
  if (!medley) return DifficultyMaster().Level;
  // Songs of level 20, 25 and 28 make a medley of level 73; one without songs has 0.
  int32_t sum = 0;
  for (auto& song : medley->MedleyElements) sum += song.Level;
  return sum;
}
std::string Chart::LevelText() const { return IsMedley() ? std::to_string(Level()) : DifficultyMaster().LevelText(); }
std::string Chart::BgmName() const { return Medley() ? Medley()->MedleyBgmName : MusicMaster().Acb; }
std::string Chart::GetBGName() const {
  auto medley = Medley();
  if (!medley) return MusicMaster().BackgroundName();
  // The first song stands for the whole medley.
  return medley->MedleyElements.empty() ? "" : medley->MedleyElements[0].MusicIdStr + ".jpg";
}
std::string Chart::GetJacketName() const { return IsMedley() ? "" : jacketName.empty() ? MusicMaster().JacketName() : jacketName; }

LiveBackgroundMode Chart::LiveBackgroundMode() const {
  // Co-op lives have one setting of their own, whatever the song.
  if (Category() == ChartCategory::CoopLive)
    return static_cast<::LiveBackgroundMode>(SaveManager::GetInt(SaveKey::CoopLiveBackgroundMode, 3));
  return Medley() ? Medley()->MedleyLiveBackgroundMode() : MusicMaster().LiveBackgroundMode();
}
void Chart::CheckLiveBackgroundMode() const {
  using enum ::LiveBackgroundMode;
  auto mode = LiveBackgroundMode();
  if (auto medley = Medley()) {
    // SD is turned down for a medley without asking its songs, MV as soon as one of them cannot
    // play it. The replacement is saved, so the next reading gives Light.
    if (mode == SD || (mode == MV && !medley->CanPlayMv())) medley->UpdateMedleyLiveBackgroundMode(Light);
    return;
  }
  auto& song = MusicMaster();
  // Goes on only if the mode is an MV or SD that the song cannot show; a choice that works is not
  // overwritten.
  if (!(mode == MV && !song.CanPlayMv()) && !(mode == SD && !song.ExistsSdMode())) return;
  // The setting that was read, so that the song keeps its own.
  if (Category() == ChartCategory::CoopLive) SaveManager::SetInt(SaveKey::CoopLiveBackgroundMode, static_cast<int32_t>(Light));
  else song.UpdateLiveBackgroundMode(Light);
}

// The clear entry is the third. An unset or shorter list counts as no clears.
int64_t Chart::ClearCount() const { return userAchieveList && userAchieveList->size() > 2 ? (*userAchieveList)[2].highValue : 0; }
void Chart::UpdateAchieveValues(const UserAchieveList& result) {
  if (IsMedley()) return;
  if (!userAchieveList) userAchieveList.emplace();
  // Entries beyond the length of the result are dropped, and the position becomes the achievement
  // type. The result must therefore come in the order score, combo, clear.
  userAchieveList->resize(result.size());
  for (size_t i = 0; i < result.size(); ++i)
    (*userAchieveList)[i] = {static_cast<int64_t>(i), result[i].HighValue, static_cast<int64_t>(result[i].HighRank)};
}

// ---- ranks

LiveRewardMaster::List Chart::GetAchieveRewardList(AchieveType achieveType) const {
  return LiveRewardMaster::GetRewardListDictionary(MusicId(), static_cast<int32_t>(Difficulty()))[static_cast<size_t>(achieveType)];
}
int32_t Chart::BorderOf(AchieveType type, int32_t rank) const {
  for (auto* row : GetAchieveRewardList(type))
    if (row->Rank == rank) return row->Border;
  return std::numeric_limits<int32_t>::max();
}
// What a medley asks for grows with its songs.
static int32_t MedleyBorder(const Chart& chart, ConfigLiveStage base, float rate) {
  auto bases = ConfigLiveStageExtension::GetIntArray(base);
  // The array starts with difficulty 1. Difficulty 0 wraps round to a huge index, which the size
  // check below catches along with those the array does not cover.
  auto index = static_cast<size_t>(chart.Difficulty()) - 1;
  if (!chart.MedleyInfo || index >= bases.size()) return std::numeric_limits<int32_t>::max();
  // A base of 100 and 3 songs at a rate of 0.5 give 150; fractions are cut off.
  return static_cast<int32_t>(rate * static_cast<float>(bases[index] * static_cast<int32_t>(chart.MedleyInfo->MedleyElements.size())));
}
int32_t Chart::GetScoreRankBorder(ScoreRank scoreRank) const {
  auto rank = static_cast<size_t>(scoreRank);
  return IsMedley() ? MedleyBorder(*this, ConfigLiveStage::MedleyScoreRankBaseNum, LiveStageConfig::RankRates[rank])
                    : BorderOf(AchieveType::Score, static_cast<int32_t>(rank));
}
int32_t Chart::GetComboRankBorder(AchieveRank comboRank) const {
  // Indexed by the number of the rank, so the order has to follow AchieveRank.
  constexpr float rates[]{0, 0.3f, 0.5f, 0.7f, 1};
  auto rank = static_cast<size_t>(comboRank);
  return IsMedley() ? MedleyBorder(*this, ConfigLiveStage::MedleyComboRankBaseNum, rates[rank])
                    : BorderOf(AchieveType::Combo, static_cast<int32_t>(rank));
}
AchieveRank Chart::GetComboRank(int32_t combo) const {
  // Later hits overwrite earlier ones. The medley ranks run from C up to S; the table rows must
  // likewise come with rising borders for the highest rank to remain.
  auto reached = AchieveRank::None;
  if (!IsMedley())
    for (auto* row : GetAchieveRewardList(AchieveType::Combo))
      if (row->Border <= combo) reached = static_cast<AchieveRank>(row->Rank);
  if (IsMedley())
    for (auto rank : {AchieveRank::C, AchieveRank::B, AchieveRank::A, AchieveRank::S})
      if (combo >= GetComboRankBorder(rank)) reached = rank;
  return reached;
}

}

// ---- song lists

static std::shared_ptr<Engine::ReactiveValue<bool>> FavoriteOf(int32_t musicId) {
  // Weak pointers let the models of one song share a value without the map keeping it alive. Once
  // the last owner is gone, the next request reads the saved setting again.
  static std::unordered_map<int32_t, std::weak_ptr<Engine::ReactiveValue<bool>>> songs;
  auto& known = songs[musicId];
  if (auto shared = known.lock()) return shared;
  auto made = std::make_shared<Engine::ReactiveValue<bool>>(SaveManager::GetBool({SaveKey::FavoriteChart, musicId}, false));
  known = made;
  return made;
}

// Needed in the initializer list below, before the constructor body has looked up the row.
static int32_t LevelOf(int32_t musicId, Difficulty difficulty) {
  auto row = LiveMusicDifficultyMaster::GetByPK(musicId, static_cast<int32_t>(difficulty));
  return row ? row->Level : 0;
}
ChartModel::ChartModel(int32_t musicId, ::Difficulty difficulty, ChartCategory category, ChartOpenType musicOpenType)
  : ChartId(ChartUtility::CreateChartId(musicId, difficulty, category)),
    MusicInfo(musicId),
    LiveRecordModel(musicId, static_cast<int32_t>(difficulty), LevelOf(musicId, difficulty)),
    isFavorite(FavoriteOf(musicId)),
    openType(std::make_shared<Engine::ReactiveValue<ChartOpenType>>(musicOpenType)) {
  // Members of the base class cannot stand in the initializer list of a derived one, so they are
  // filled here.
  Category = category;
  Difficulty = difficulty;
  DifficultyText = ChartUtility::GetDifficultyText(difficulty);
  auto row = LiveMusicDifficultyMaster::GetByPK(musicId, static_cast<int32_t>(difficulty));
  // Without a row the level stays 0, its text empty and the chart out of the total rating.
  if (!row) return;
  Level = row->Level;
  LevelText = row->LevelText();
  IsTotalRateTarget = row->IsTotalRateTarget;
  TotalNoteCount = row->Notes;
}
void ChartModel::UpdateFavorite(bool value) {
  // An unchanged value is neither saved nor set. Otherwise the save comes first, so that whoever
  // reacts to the shared value finds it up to date.
  if (isFavorite->Value() == value) return;
  SaveManager::SetBool({SaveKey::FavoriteChart, MusicInfo.MusicId}, value);
  isFavorite->Set(value);
}
