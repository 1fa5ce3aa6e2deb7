/*
 * Turns the packed bytes of a chart file into timed notes. One pass keeps a running tick; tempo
 * and speed entries extend the two maps, and notes are timed with the tempo map as built so far,
 * so the order in the file matters. SetSpan and ChangeSkillNoteCount then reshape the notes in
 * place for a medley.
 */
#include "ChartInformation.h"
#include "LiveStageConfig.h"
#include "MusicMasters.h"
#include "NoteBase.h"
#include "storage/resources/ResourceManager.h"
#include <fmt/format.h>

using ByteExtension::GetRange;

// Starts the new piece where the last one has got to, so the line does not jump. After Add(0, 0.5)
// and Add(10, 2) the second piece starts at 5, and GetTime(12) gives 5 + 2 * 2 = 9.
void NoteTimeManager::Add(float tick, float multiplier) {
  pieces.push_back({tick, multiplier, pieces.empty() ? 0 : pieces.back().GetTime(tick)});
}
float NoteTimeManager::GetTime(float x) const {
  if (pieces.empty()) return x;
  auto after = std::ranges::upper_bound(pieces, x, {}, &Data::Tick);       // of two at one place the later one counts
  // A place before the first piece is reckoned backwards along that piece.
  return (after == pieces.begin() ? pieces.front() : after[-1]).GetTime(x);
}
float NoteTimeManager::GetMinMultiplier() const { return pieces.empty() ? 1 : std::ranges::min(pieces, {}, &Data::Multiplier).Multiplier; }

std::string ChartInformation::GetChartFileName(std::string_view musicIdStr, int32_t difficulty, ChartFileType fileType) {
  // Picked by the number of the file type, so the order must follow ChartFileType.
  constexpr std::string_view suffixes[]{"", "_legacy", "_medley"};
  return fmt::format("{}_{}{}.bin.enc", musicIdStr, difficulty, suffixes[static_cast<size_t>(fileType)]);
}

// Runtime errors of the loader come out as ChartError with the file name added, and so does a
// missing result, so callers can catch one type.
static Engine::Bytes LoadChart(const std::string& fileName) {
  try {
    if (auto bytes = ResourceManager::Instance().LoadBinary(fileName, false)) return std::move(*bytes);
  } catch (const std::runtime_error& error) { throw ChartError(fmt::format("chart {}: {}", fileName, error.what())); }
  throw ChartError(fmt::format("chart {} is damaged", fileName));
}

ChartInformation::ChartInformation(const LiveMusicMaster& master, int32_t difficulty, ChartFileType fileType)
  : ChartInformation(LoadChart(GetChartFileName(master.MusicIdStr(), difficulty, fileType)), master.MusicId, master.Bpm) {}

ChartInformation::ChartInformation(Engine::ByteView file, int32_t musicId, int32_t bpm) : MusicId(musicId) {
  if (file.empty() || !file[0]) throw ChartError("a chart without measures");
  if (bpm <= 0) throw ChartError("a song without tempo");
  TicksPerMeasure = file[0];
  // A measure of four beats lasts 240 / bpm seconds. With 48 ticks this is 5; at 120 bpm a tick
  // takes 5 / 120 s, and 48 of them make 2 s.
  float measure = 240.f / static_cast<float>(TicksPerMeasure);
  SoflanManager.Add(0, 1);
  BpmChangeManager.Add(0, measure / static_cast<float>(bpm));
  NoteDatas.reserve(file.size() / 3);

  int32_t tick = 0;
  // An entry is three bytes: the ticks since the entry before, then two packed ones. A shorter
  // remainder is left unread.
  for (size_t at = 1; at + 3 <= file.size(); at += 3) {
    uint8_t first = file[at + 1], second = file[at + 2];
    tick += file[at];
    auto place = static_cast<float>(tick);
    // These three bits are the lane of a note; 7 is set aside to mark tempo and speed entries.
    bool isControl = GetRange(first, 5, 3) == 7;
    if (isControl && GetRange(first, 4, 1)) {
      // Twelve bits: 0xF1 0x2C gives 1 << 8 | 44 = 300.
      int32_t tempo = GetRange(first, 0, 4) << 8 | second;
      if (!tempo) throw ChartError("a tempo of nothing");
      BpmChangeManager.Add(place, measure / static_cast<float>(tempo));
      continue;
    }
    float time = BpmChangeManager.GetTime(place);
    if (isControl) {
      // Hundredths in eleven bits, with bit 3 as the sign: 0xE8 0x64 gives -1. Added at seconds,
      // not ticks, because that is what the scroll map takes.
      float speed = static_cast<float>(GetRange(first, 0, 3) << 8 | second) * 0.01f;
      SoflanManager.Add(time, GetRange(first, 3, 1) ? -speed : speed);
      continue;
    }
    NoteData note{GetRange(second, 5, 3), static_cast<NoteType>(GetRange(second, 0, 4)), time, GetRange(first, 5, 3), GetRange(first, 1, 3),
      GetRange(first, 4, 1), -1};
    if (note.Type >= NoteType::Max || !note.Size) throw ChartError("a note that does not exist");
    // Bit 0 announces a fourth byte. If the file ends before it, the note is dropped; otherwise
    // the extra step keeps the next entry aligned.
    if (GetRange(first, 0, 1)) {
      if (at + 3 >= file.size()) break;
      note.TriggerEffectId = file[at + 3];
      TriggerEffectIds.push_back(note.TriggerEffectId);
      ++at;
    }
    NoteDatas.push_back(note);
  }
}

int32_t ChartInformation::Count(NoteType type) const { return static_cast<int32_t>(std::ranges::count(NoteDatas, type, &NoteData::Type)); }

void ChartInformation::SetSpan(float startTime, float endTime) {
  using namespace NoteTypeExtension;
  // The end is excluded, so a note on the border of two adjoining spans falls into only one of
  // them.
  std::erase_if(NoteDatas, [=](auto& note) { return note.TapTime < startTime || note.TapTime >= endTime; });
  float lastLinked[2]{-1, -1};                        // the last note of each hand that ends or goes on with a hold
  for (auto& note : NoteDatas)
    if (HasPreviousNote(note.Type)) lastLinked[note.Hand] = note.TapTime;
  bool isOpen[2]{};
  std::erase_if(NoteDatas, [&](NoteData& note) {
    // The start of this hold lay before the window, so the rest of it goes too.
    if (HasPreviousNote(note.Type) && !isOpen[note.Hand]) return true;
    if (!HasNextNote(note.Type)) return false;
    isOpen[note.Hand] = true;
    if (lastLinked[note.Hand] > note.TapTime) return false;
    // Nothing of the hold follows in the window. For one at 9, 10 and 12 s in a window up to 11,
    // the middle at 10 becomes the end; a start left alone becomes a tap.
    note.ConvertType(note.Type == NoteType::LongMiddle ? NoteType::LongEnd
        : note.Type == NoteType::SkyLongMiddle         ? NoteType::SkyLongEnd
                                                       : NoteType::Tap);
    return false;
  });
}

void ChartInformation::ChangeSkillNoteCount(int32_t targetSkillNoteCount) {
  // Pointers into NoteDatas stay valid because only types change below, not the length of the
  // vector.
  std::vector<NoteData*> skills, taps;
  for (auto& note : NoteDatas) {
    if (note.Type == NoteType::Skill) skills.push_back(&note);
    if (note.Type == NoteType::Tap) taps.push_back(&note);
  }
  auto count = static_cast<int32_t>(skills.size());
  for (; count > targetSkillNoteCount && count > 0; --count) skills[count - 1]->ConvertType(NoteType::Tap);
  for (; count < targetSkillNoteCount && !taps.empty(); ++count) {
    // Takes the tap at a fixed fraction of those left, which must be below 1. At 0.5, ten taps
    // give index 5 and the remaining nine index 4.
    auto place = taps.begin() + static_cast<ptrdiff_t>(static_cast<float>(taps.size()) * LiveStageConfig::MedleySkillNoteConvertPosition);
    (*place)->ConvertType(NoteType::Skill);
    taps.erase(place);
  }
}
