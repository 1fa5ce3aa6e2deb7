/*
 * Checks charts against the rules for their notes and writes the findings as text.
 * OneChartRegulationCheck loads a chart and lets three checks append to one Report, whose status
 * then follows from which texts are filled. AllChartRegulationCheck runs it for the rows of the
 * difficulty table and keeps the reports that are not OK. Above lastStrictDifficulty, skill and
 * simultaneous notes give warnings instead of errors; a wrong note count is an error at any
 * difficulty.
 */
#include "ChartRegulationChecker.h"
#include "ChartInformation.h"
#include "LiveRecord.h"
#include "MusicMasters.h"
#include <fmt/format.h>

namespace ChartRegulationChecker {
namespace {

// Songs that are medleys themselves have more skill notes.
const std::map<int32_t, int32_t> LiveMedleySkillNoteTable{{1, 9}, {2, 18}, {3, 27}, {4, 36}};
constexpr int32_t skillNotes = 9, lastStrictDifficulty = 5;

void CheckNoteCount(Report& report, const ChartInformation& chart, int32_t difficulty) {
  auto count = static_cast<int32_t>(chart.NoteDatas.size());
  auto rewards = LiveRewardMaster::GetRewardListDictionary(chart.MusicId, difficulty);
  // The combo border of rank S has to equal the number of notes, so that S means a full combo. The
  // first S row decides; getting past the loop means that there is none.
  for (auto* row : rewards[static_cast<size_t>(AchieveType::Combo)]) {
    if (row->Rank != static_cast<int32_t>(AchieveRank::S)) continue;
    if (row->Border != count)
      report.Errors += fmt::format(
        "総ノーツ数({})とm_live_rewardの最大コンボ数({})が一致していません。\n譜面製作者に総ノーツ数を確認し、マスタを修正して下さい。\n",
        count, row->Border);
    return;
  }
  report.Errors += "m_live_rewardに該当譜面のレコードがありません。";
}

void CheckSkillNotes(Report& report, const ChartInformation& chart, const LiveMusicMaster& song, int32_t difficulty) {
  int32_t count = chart.Count(NoteType::Skill);
  if (difficulty > lastStrictDifficulty) {
    if (count != skillNotes) report.Warnings += fmt::format("スキルノーツが{}個です。\n譜面製作者に問題ないか確認して下さい。\n", count);
    return;
  }
  // The table ends at difficulty 4, so a medley song at 5 falls through to the usual 9.
  auto medley = LiveMedleySkillNoteTable.find(difficulty);
  if (song.MusicName.contains("メドレー") && medley != LiveMedleySkillNoteTable.end()) {
    if (count != medley->second)
      report.Errors +=
        fmt::format("スキルノーツが{}個です。\nライブ映像メドレーの{}ではスキルノーツが{}個になるよう譜面を修正して下さい。\n", count,
          Engine::NameOf(static_cast<Difficulty>(difficulty)), medley->second);
  } else if (count != skillNotes)
    report.Errors += fmt::format("スキルノーツが{}個です。\nEASY〜LEGENDではスキルノーツが9個になるよう譜面を修正して下さい。\n", count);
}

void CheckSimultaneousNotes(Report& report, const ChartInformation& chart, const LiveMusicMaster& song, int32_t difficulty) {
  auto& notes = chart.NoteDatas;                // in order of time, so those of one moment stand together
  for (size_t first = 0, next; first < notes.size(); first = next) {
    // Exact comparison works because notes of one tick get their time from the same calculation.
    // The group holds at least its first note, so the outer loop moves on.
    for (next = first; next < notes.size() && notes[next].TapTime == notes[first].TapTime;) ++next;
    if (next - first <= 2) continue;
    // At 120 bpm, 30 s is measure 15, counted from 0 and by the song's own Bpm.
    float time = notes[first].TapTime, measure = time * static_cast<float>(song.Bpm) / 240;
    if (difficulty > lastStrictDifficulty)
      report.Warnings +=
        fmt::format("{}小節目に同時押しノーツが{}つ存在します。\n譜面製作者に問題ないか確認して下さい。\n", measure, next - first);
    else
      report.Errors += fmt::format(
        "{}秒地点({}小節目)に同時押しノーツが{}つ存在します。\nEASY〜LEGENDでは同時押しノーツが2つ以下になるよう譜面を修正して下さい。\n",
        time, measure, next - first);
  }
}

}

Report OneChartRegulationCheck(int32_t musicId, int32_t difficulty) {
  Report report;
  auto song = LiveMusicMaster::GetByPK(musicId);
  // Without a song there is nothing to name or load: the report goes back with a status but no
  // text.
  if (!song) {
    report.Status = RegulationStatus::ERROR;
    return report;
  }
  report.Header = fmt::format("{} {}", song->MusicName, Engine::NameOf(static_cast<Difficulty>(difficulty)));
  try {
    // A chart that cannot be read throws here and skips the checks below. Its message lands in
    // Errors, which makes the status ERROR.
    ChartInformation chart(*song, difficulty, ChartFileType::Normal);
    report.NoteDetail = fmt::format("総ノーツ数: {}", chart.NoteDatas.size());
    for (auto& type : Engine::EnumOf<NoteType>().Items())
      if (type.value != static_cast<int64_t>(NoteType::Max))
        report.NoteDetail += fmt::format(", {}: {}", type.name, chart.Count(static_cast<NoteType>(type.value)));
    CheckNoteCount(report, chart, difficulty);
    CheckSkillNotes(report, chart, *song, difficulty);
    CheckSimultaneousNotes(report, chart, *song, difficulty);
  } catch (const ChartError& error) { report.Errors += error.what(); }
  // Worked out last, after the catch. Errors outrank warnings if a chart has both.
  report.Status = !report.Errors.empty() ? RegulationStatus::ERROR
    : !report.Warnings.empty()           ? RegulationStatus::WARNING
                                         : RegulationStatus::OK;
  return report;
}

Summary AllChartRegulationCheck(bool isLimited) {
  Summary summary;
  std::map<int32_t, int32_t> charts;
  for (auto& row : LiveMusicDifficultyMaster::Load()) {
    // Rows of the other kind and rows without a music id enter neither the counts nor the checks.
    if (row.IsLimited != isLimited || !row.MusicId) continue;
    ++charts[row.Difficulty];
    auto report = OneChartRegulationCheck(row.MusicId, row.Difficulty);
    // Has to come before the push_back, which moves the report away.
    ++summary.Counts[report.Status];
    if (report.Status != RegulationStatus::OK) summary.Failed.push_back(std::move(report));
  }
  // The map is ordered, so the text lists difficulties by rising number.
  for (auto& [difficulty, count] : charts)
    summary.Text += fmt::format("{}: {}, ", Engine::NameOf(static_cast<Difficulty>(difficulty)), count);
  return summary;
}

}
