/*
 * Looks up a song's master row and derives from it the file names, artist name and background that
 * other code shows. MusicInfoModel joins that row with its meta and artist rows once, in its
 * constructor, and keeps pointers to them. Missing rows are replaced by static empty ones, so its
 * accessors need no null checks. At start, the song lookup is also registered for music rewards.
 */
#include "MusicMasters.h"
#include "LiveArtistMaster.h"
#include "device/sound/SoundManager.h"
#include "player/Hooks.h"
#include "storage/SaveManager.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"

const LiveMusicMaster& LiveMusicMaster::Of(int64_t musicId) {
  static const LiveMusicMaster none;
  auto row = GetByPK(musicId);
  return row ? *row : none;
}
std::string LiveMusicMaster::MusicIdStr() const { return fmt::format("M{:03}", MusicId); }
std::string LiveMusicMaster::JacketName() const {
  return GameUtility::ConvertToNewEncFileName(fmt::format("music_{:04}_01_l.jpg", MusicId));
}
std::string LiveMusicMaster::SongArtistName() const {
  if (!ArtistName.empty()) return ArtistName;
  auto artist = LiveArtistMaster::GetByPK(ArtistId);
  return artist ? artist->ArtistName : "";
}
bool LiveMusicMaster::NeedDownloadMv() const { return ExistsMvMode() && !ResourceManager::Instance().FileExists(MovieFileName()); }

LiveBackgroundMode LiveMusicMaster::LiveBackgroundMode() const {
  using enum ::LiveBackgroundMode;
  SaveManager::Key key(SaveKey::LiveBackgroundMode, MusicId);
  if (SaveManager::HasKey(key)) return static_cast<::LiveBackgroundMode>(SaveManager::GetInt(key, 0));
  // Used until the player has saved a choice for this song: video first, then the animated stage,
  // then Light.
  return ExistsMvMode() ? MV : ExistsSdMode() ? SD : Light;
}
void LiveMusicMaster::UpdateLiveBackgroundMode(::LiveBackgroundMode mode) const {
  SaveManager::SetInt({SaveKey::LiveBackgroundMode, MusicId}, static_cast<int32_t>(mode));
}

MusicInfoModel::MusicInfoModel(int32_t musicId) : MusicId(musicId), MusicMaster(&LiveMusicMaster::Of(musicId)) {
  static const LiveMusicMetaMaster noMeta;
  MetaMaster = LiveMusicMetaMaster::GetByPK(musicId);
  if (!MetaMaster) MetaMaster = &noMeta;
  if (auto artist = LiveArtistMaster::GetByPK(MusicMaster->ArtistId)) ArtistSortId = artist->SortId;
  // Turns beats into seconds and starts 0.2 s early: 64 beats at 120 BPM give 32 - 0.2 = 31.8.
  // Without a BPM the preview begins at 0, which also avoids dividing by zero.
  if (MusicMaster->Bpm > 0) MusicStartTime = std::max(0.f, MusicMaster->PreviewOffset * 60 / static_cast<float>(MusicMaster->Bpm) - 0.2f);
}
void MusicInfoModel::PlayBGM() const { SoundManager::Instance().PlayBGM(AcbName(), {.loop = true, .startTime = MusicStartTime}); }

// A song that the player wins or buys.
static std::optional<Hooks::RewardLook> LookOfSong(int64_t id) {
  auto song = LiveMusicMaster::GetByPK(id);
  return song ? std::optional(Hooks::RewardLook{song->MusicName, song->JacketName()}) : std::nullopt;
}
AT_START { Hooks::rewardLook[RewardType::Music] = LookOfSong; }
