/*
 * Builds a medley from pairs of song and cut: Part looks up the master data of each song, and the
 * constructor collects the parts and adds up their levels. ToChart hands the result on as the
 * chart that a live is played from.
 */
#include "MedleyChart.h"
#include "device/sound/SoundManager.h"
#include "foundation/text/MessageManager.h"
#include "storage/SaveManager.h"

const MedleyCuttingMaster* MedleyCuttingMaster::GetByPK(int32_t musicId, int32_t cuttingType) {
  for (auto* row : AllBy<&MedleyCuttingMaster::MusicId>(musicId))
    if (row->CuttingType == cuttingType) return row;
  return nullptr;
}

static MedleyElementModel Part(int32_t musicId, Difficulty difficulty, int32_t cuttingType) {
  auto& song = LiveMusicMaster::Of(musicId);
  auto level = LiveMusicDifficultyMaster::GetByPK(musicId, static_cast<int32_t>(difficulty));
  auto cut = MedleyCuttingMaster::GetByPK(musicId, cuttingType);
  MedleyElementModel part{.MusicId = musicId,
    .MusicIdStr = song.MusicIdStr(),
    .MusicName = song.MusicName,
    .ArtistName = song.SongArtistName(),
    .JacketName = song.JacketName(),
    .BgmName = song.Acb,
    .MovieName = song.MovieFileName(),
    .MusicLength = song.Length,
    .MusicEndTime = static_cast<float>(song.Length)};
  // The end was set to the song's full length above, so a cut that is not found still leaves a
  // playable range.
  if (cut) {      // else the whole song
    part.MusicStartTime = cut->StartTime;
    part.MusicEndTime = cut->EndTime;
  }
  if (level) part.Level = level->Level;
  return part;
}

MedleyChartModel::MedleyChartModel(ChartCategory category, ::Difficulty difficulty, OpenEventType eventType,
  std::span<const std::pair<int32_t, int32_t>> musics, std::string bgm, const std::optional<NetworkModel::EventRating>& eventRating)
  : eventType(eventType), firstSong(&LiveMusicMaster::Of(musics.empty() ? 0 : musics.front().first)), bgmName(std::move(bgm)) {
  Category = category;
  Difficulty = difficulty;
  DifficultyText = ChartUtility::GetDifficultyText(difficulty);
  // Other categories drop a rating that was passed, and then show "-" and 0.
  if (category == ChartCategory::GalamedleyGuerrillaMedley) rating = eventRating;
  // The medley's level is the sum of its parts: 20, 25 and 30 give 75. A part without a row for
  // this difficulty adds only its default level.
  for (auto& [musicId, cuttingType] : musics) Level += MedleyElements.emplace_back(Part(musicId, difficulty, cuttingType)).Level;
  LevelText = std::to_string(Level);
}

std::string MedleyChartModel::ChartName() const {
  return MessageManager::GetMessage(
    Category == ChartCategory::GalamedleyGuerrillaMedley ? MessageID::GuerrillaMedleyName : MessageID::MedleyName);
}
std::string MedleyChartModel::ChartArtistName() const { return MessageManager::GetMessage(MessageID::MedleyArtistName); }
LiveBackgroundMode MedleyChartModel::LiveBackgroundMode() const {
  // Medleys share one saved setting, with MV until something is stored. The leading :: is needed
  // because the method's name hides the enum.
  return static_cast<::LiveBackgroundMode>(
    SaveManager::GetInt(SaveKey::MedleyLiveBackGroundMode, static_cast<int32_t>(::LiveBackgroundMode::MV)));
}
void MedleyChartModel::PlayBGM() const { SoundManager::Instance().PlayBGM(bgmName, {.loop = true}); }
NetworkModel::Chart MedleyChartModel::ToChart() const {
  return NetworkModel::Chart::CreateMedleyChart(
    MedleyElements, Difficulty, Category, static_cast<int32_t>(eventType), MusicType(), bgmName);
}
