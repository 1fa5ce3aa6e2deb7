/*
 * Turns the songs of a room into charts and shows each as a button with its level, rating and
 * ranks. ChartsOf also stores the player's records on the way.
 */
#include "RoomSong.h"
#include "live/select/SongSelectStatus.h"
#include "live/view/ChartLook.h"

std::vector<ChartModel> RoomSong::ChartsOf(const Music& music, ChartCategory category) {
  std::vector<ChartModel> list;
  for (auto& [musicId, charts] : music)
    for (auto& [difficulty, info] : charts) {
      LiveRecordRepository::Instance().Update(musicId, difficulty, info.record, info.reward, info.rating);
      list.emplace_back(musicId, static_cast<Difficulty>(difficulty), category, ChartOpenType::Released);
    }
  // Callers can count on at least one chart, since an empty list never gets back to them.
  if (list.empty()) throw std::runtime_error("a room without a song");
  return list;
}

Difficulty RoomSong::LastDifficulty(ChartCategory category) {
  auto last = LiveStageSongSelectStatus::Load().GetDifficulty(category);
  // Easy stands in when no difficulty has been kept for the category.
  return last == Difficulty::None ? Difficulty::Easy : last;
}

void PvpDifficultySelectButton::SetData(const ChartModel& chart, std::function<void()> onSelect) {
  difficulty->SetText(chart.DifficultyText);
  level->SetText(chart.LevelText);
  auto color = ChartLook::ColorOf(chart.Difficulty);
  // The face runs from the difficulty's colour, a tenth of the way to white, to the same colour
  // three tenths of the way to a dark violet.
  face->SetColor(Lerp(color, Color::Hex(0xffffff), 0.1f));
  face->endColor = Lerp(color, Color::Hex(0x2a1450), 0.3f);
  face->Changed();
  auto& achieves = chart.UserAchieveList();
  // What has not been reached leaves its place to the level.
  bool isCleared = achieves[static_cast<size_t>(AchieveType::Clear)].HighValue >= 1, hasRank = false;
  // The parent is switched, so what surrounds the text goes with it.
  rating->Host().Parent()->SetActive(isCleared);
  rating->SetText(RatingNumber::GetText(chart.RatingInt(), chart.Level));
  for (auto& achieve : achieves) {
    // The type is the index, so ranks needs an entry for every type in the list; at() throws
    // otherwise.
    auto& rank = ranks.at(static_cast<size_t>(achieve.AchieveType));
    bool isReached = achieve.HighRank != AchieveRank::None;
    rank->Host().Parent()->SetActive(isReached);
    rank->SetText(NameOf(achieve.HighRank));
    hasRank |= isReached;
  }
  // Two levels above the first rank's text, hidden only when no type has a rank.
  ranks.front()->Host().Parent()->Parent()->SetActive(hasRank);
  button->Clicked().Subscribe(*this, std::move(onSelect));
}

DEFINE_COMPONENT(PvpDifficultySelectButton)
