// What stands in a replay's file.
#include "ReplayManager.h"
#include "device/options/Option.h"
#include "engine/crypt/Digest.h"
#include "foundation/BuildSettings.h"
#include "player/Player.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/Loader.h"

using namespace Engine;
using Orrery::Crypt::EncVersion;

namespace {

// A first-version body starts with its play id, and this bit is clear there; later bodies set it,
// so their first word cannot be taken for an id.
constexpr uint64_t bitFlag = uint64_t{1} << 63;          // above a body's version; the first version had none
constexpr uint64_t currentVersion = 3, cardSurfaceSeparatedVersion = 3;
// The 25 bytes are play id 8, score 4, combo 4, ranks 1 and start time 8. They come first in a
// body, after the version word if it has one. 32 is the length of an HMAC-SHA256 mark.
constexpr size_t replayListDataLength = 25, headerSize = 32, cardNum = 9;

// A value that the format has no room for is lost for good: then there is no replay.
struct TooLarge {};
// Throws instead of cutting a value down; GetReplayData catches it and gives up the whole replay.
template<class T> T Fit(int64_t value) {
  if (!std::in_range<T>(value)) throw TooLarge();
  return static_cast<T>(value);
}
// Puts two values into one byte, `low` in the bottom `lowBits` bits. Pack(5, 2, 3) gives 5 * 8 + 2
// = 42. A `low` that would spill into `high` is refused here, a negative or too large `high` by
// Fit.
uint8_t Pack(int64_t high, int64_t low, int lowBits) {
  if (low < 0 || low >> lowBits) throw TooLarge();
  return Fit<uint8_t>(high * (1 << lowBits) + low);
}

// Takes its own copy to sort. The positions are not written: LoadReplay numbers the dresses from 1
// in the order it finds them, so that order has to be right here.
void WriteDresses(ByteWriter& body, std::vector<NetworkModel::CharacterDress> dresses) {
  std::ranges::sort(dresses, {}, &NetworkModel::CharacterDress::position);
  body.Write(Fit<uint8_t>(std::ssize(dresses)));
  for (auto& dress : dresses) {
    body.Write(Pack(dress.characterId, dress.characterSubId, 2));
    body.Write(Fit<uint16_t>(dress.dressId));
  }
}

// Writes 18 ids whatever the unit's size: nine cards, then the nine surfaces in the same order. 0
// marks an empty place, so the later cards keep their positions.
void WriteCards(ByteWriter& body, const LiveStageCardModel& cards) {
  auto& unit = cards.UnitCardMasterList;
  if (unit.size() > cardNum) throw TooLarge();
  for (bool isSurface : {false, true})
    for (size_t i = 0; i < cardNum; ++i) {
      auto* card = i < unit.size() ? unit[i] : nullptr;
      body.Write(Fit<uint16_t>(!card ? 0 : isSurface ? cards.GetSurfaceCardId(card->CardId) : card->CardId));
    }
}

void WriteFrames(ByteWriter& body, const LiveStageFrames& frames) {
  for (size_t i = 0; i < frames.size(); ++i) {
    auto frame = frames[i];
    // A touch count of 0 ends the list for ReadFrames, so a frame without touches must not be
    // written.
    if (!frame.TouchCount) continue;
    body.Write(frame.Time);
    body.Write(Fit<uint8_t>(frame.TouchCount));
    for (auto& touch : frame.All()) {
      body.Write(Pack(touch.fingerId, static_cast<int64_t>(touch.phase), 4));
      body.Write(touch.position.x);
      body.Write(touch.position.y);
    }
  }
  // The end mark: these bytes read back as a time of 0 and a count of 0.
  body.Write(uint32_t{0});
  body.Write(uint16_t{0});
}

// ---- reading

struct Song {
  int32_t musicId, difficulty;
};

// None for a version that is not known.
std::optional<uint64_t> ReadVersion(ByteReader& reader) {
  auto before = reader;
  auto word = reader.Read<uint64_t>();
  if (!(word & bitFlag)) {
    // Without the flag the word was already the play id, so the reader goes back. For each known
    // version it then stands at the play id.
    reader = before;
    return 1;
  }
  auto version = word & ~bitFlag;
  if (version < 2 || version > currentVersion) return std::nullopt;
  return version;
}

// The first version holds one chart id, from which both values are derived; later ones hold the
// music id and a byte for the difficulty.
Song ReadSong(ByteReader& reader, uint64_t version) {
  auto id = reader.Read<int32_t>();
  if (version > 1) return {id, reader.Read<uint8_t>()};
  return {ChartUtility::GetMusicIdByChartId(id), ChartUtility::GetDifficultyByChartId(id)};
}

LiveStageCardModel ReadCards(ByteReader& reader, uint64_t version, int32_t& leaderCardId) {
  std::array<uint16_t, cardNum> cards, surfaces;
  for (auto& id : cards) id = reader.Read<uint16_t>();
  // Bodies before version 3 have no surface ids, so each card serves as its own surface.
  surfaces = cards;
  if (version >= cardSurfaceSeparatedVersion)
    for (auto& id : surfaces) id = reader.Read<uint16_t>();
  std::vector<const CardMaster*> unit;
  std::vector<std::pair<int32_t, int32_t>> surfaceOf;
  for (size_t i = 0; i < cardNum; ++i) {
    // An empty place stays in the unit as null, so that the index remains the position.
    unit.push_back(cards[i] ? CardMaster::GetByPK(cards[i]) : nullptr);
    if (cards[i] && surfaces[i]) surfaceOf.emplace_back(cards[i], surfaces[i]);
  }
  // The leader is the surface of the first place, not the card below it.
  leaderCardId = surfaces[0];
  return {std::move(unit), surfaceOf};
}

// Adds frames until the end mark. `side` is 1 or -1 and turns x around for a mirrored view; y
// stays. On false, the frames read so far remain in `frames`.
bool ReadFrames(ByteReader& reader, float side, LiveStageFrames& frames) {
  while (true) {
    LiveStageFrameData frame{.Time = reader.Read<float>()};
    int count = reader.Read<uint8_t>();
    // A failed read is looked for before the zero count, so that a body that breaks off is not
    // taken for one that ends. The count is checked before Add is called for its touches.
    if (reader.Failed() || count > LiveStageFrameData::MaxTouches || !std::isfinite(frame.Time)) return false;
    if (!count) return true;
    for (int i = 0; i < count; ++i) {
      auto packed = reader.Read<uint8_t>();
      // The finger is in the upper four bits, the phase in the lower four: 33 is finger 2 with
      // phase 1.
      LiveTouch touch{packed >> 4, static_cast<TouchPhase>(packed & 15), {}};
      touch.position.x = reader.Read<float>() * side;
      touch.position.y = reader.Read<float>();
      // Four bits can hold phases up to 15, more than the enum has, and a float from a file may be
      // infinite or no number.
      if (touch.phase > TouchPhase::Canceled || !std::isfinite(touch.position.x) || !std::isfinite(touch.position.y)) return false;
      frame.Add(touch);
    }
    frames.Add(frame);
  }
}

// The key signs the digits of the user id followed directly by those of the play id. It uses the
// current player, so the same play id gives another mark after a change of user.
Bytes MarkOf(int64_t playId) {
  return HmacSha256(
    AsBytes(Orrery::BuildSettings::Get().replayKey), AsBytes(fmt::format("{}{}", Player::Instance().UserStatus.userId, playId)));
}

}

namespace ReplayManager {

bool IsMine(ByteView file, int64_t playId) {
  return file.size() >= headerSize && std::ranges::equal(file.first(headerSize), MarkOf(playId));
}

// Writes the fields in the order in which LoadReplayInformation and LoadReplay read them. A change
// of order or width needs a new version and a branch in the readers.
std::optional<Bytes> GetReplayData(const LiveStagePlayStatus& status, const Live::Play& play) {
  ByteWriter body;
  try {
    auto& score = play.RootModel.ScoreModel;
    int32_t combo = play.RootModel.ComboModel.MaxCombo();
    body.Write(bitFlag | currentVersion);
    body.Write(status.PlayId);
    body.Write(score.CurrentScore());
    body.Write(combo);
    // The score rank stands above three bits of combo rank; the reader splits them with >> 3 and &
    // 7.
    body.Write(Pack(static_cast<int64_t>(score.CurrentRank()), static_cast<int64_t>(status.Chart->GetComboRank(combo)), 3));
    body.Write(status.StartTime);
    body.Write(status.Chart->MusicId());
    body.Write(Fit<uint8_t>(static_cast<int64_t>(status.Chart->Difficulty())));
    body.Write(play.Settings().Option.Mirror);
    body.Write(Fit<uint8_t>(static_cast<int64_t>(status.Mode)));
    // Only this mode has dresses, and the reader expects their count byte only then.
    if (status.Mode == LiveBackgroundMode::SD) WriteDresses(body, status.CharacterDressList);
    WriteCards(body, status.CardModel);
    body.Write(Fit<uint16_t>(status.Tension));
    body.Write(status.Atk);
    WriteFrames(body, play.Frames);
  } catch (TooLarge) { return std::nullopt; }
  auto packed = Orrery::Crypt::Manager::Encrypt(body.data, true, EncVersion::Ver1);
  // The limit is for the whole file, so the room for the mark is taken off first.
  if (!packed || packed->size() > OvoSystem::Resource::ReplayFiles::largestFile - headerSize) return std::nullopt;
  auto file = MarkOf(status.PlayId);
  file.insert(file.end(), packed->begin(), packed->end());
  return file;
}

std::optional<Bytes> StripHeader(ByteView file) { return OvoSystem::Resource::ReplayFiles::StripHeader(file); }

// Reads only the head of a body, enough for a row in a list; cards and frames are not looked at.
std::optional<ReplayInformation> LoadReplayInformation(ByteView body) {
  ByteReader reader(body);
  auto version = ReadVersion(reader);
  if (!version) return std::nullopt;
  auto playId = reader.Read<int64_t>();
  auto score = reader.Read<int32_t>(), combo = reader.Read<int32_t>();
  auto ranks = reader.Read<uint8_t>();
  auto startTime = reader.Read<int64_t>();
  auto song = ReadSong(reader, *version);
  if (reader.Failed() || ranks >> 3 > static_cast<int>(ScoreRank::S) || (ranks & 7) > static_cast<int>(AchieveRank::S)) return std::nullopt;
  return ReplayInformation::Create(playId, song.musicId, song.difficulty, score, ranks >> 3, combo, ranks & 7, startTime);
}

// Fills `status` as it reads, so after false it may be partly overwritten and should not be
// played.
bool LoadReplay(ByteView body, LiveStagePlayStatus& status) {
  ByteReader reader(body);
  auto version = ReadVersion(reader);
  if (!version) return false;
  // Skips play id, score, combo, ranks and start time, which playing does not need.
  reader.Take(replayListDataLength);
  auto song = ReadSong(reader, *version);
  // The song comes from the file and must exist in the master data before a chart is made of it.
  if (!LiveMusicDifficultyMaster::GetByPK(song.musicId, song.difficulty)) return false;
  status.SetChart(ChartUtility::CreateChartId(song.musicId, static_cast<Difficulty>(song.difficulty), ChartCategory::Normal));
  bool isMirrored = *version > 1 && reader.Read<uint8_t>();
  auto mode = reader.Read<uint8_t>();
  if (mode > static_cast<int>(LiveBackgroundMode::Light)) return false;
  status.Mode = static_cast<LiveBackgroundMode>(mode);
  status.CharacterDressList.clear();
  if (status.Mode == LiveBackgroundMode::SD)
    for (int i = 1, count = reader.Read<uint8_t>(); i <= count; ++i) {
      auto who = reader.Read<uint8_t>();
      // Undoes Pack with two low bits: 22 is character 5 with sub id 2.
      status.CharacterDressList.emplace_back().SetData(who >> 2, who & 3, i, reader.Read<uint16_t>());
    }
  status.SetCardModel(ReadCards(reader, *version, status.LeaderCardId));
  status.Tension = reader.Read<uint16_t>();
  status.Atk = reader.Read<int32_t>();
  status.Frames.Clear();
  // Only a difference between the recorded mirroring and the viewer's setting turns the touches
  // around: recorded mirrored and watched plain, an x of 0.4 becomes -0.4.
  return ReadFrames(reader, isMirrored == Option::Current().LiveStageReplay.Mirror ? 1.f : -1.f, status.Frames);
}

}
