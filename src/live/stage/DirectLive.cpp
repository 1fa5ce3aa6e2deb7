#include "DirectLive.h"
#include "LiveStageManager.h"
#include "foundation/SceneManager.h"
#include "ui/popups/DevuPopupCreator.h"

namespace {

constexpr int32_t tension = 600, usualAtk = 20'000;
constexpr size_t places = 9;

std::string Summary(const Live::Play& play) {
  auto& root = play.RootModel;
  auto& counts = root.ComboModel.Evaluations();
  return fmt::format("スコア {}（{}）\nコンボ {} / {}\nPERFECT {}　GREAT {}　GOOD {}　BAD {}　MISS {}", root.ScoreModel.CurrentScore(), NameOf(root.ScoreModel.CurrentRank()),
                     root.ComboModel.MaxCombo(), root.ComboModel.TotalCombo(), counts[0], counts[1], counts[2], counts[3], counts[4]);
}

Task<> ShowResultAsync(const LiveStagePlayStatus& status, const Live::Play& play) { return DevuPopupCreator::OkPopupAsync(Summary(play), status.Chart->Name()); }

// Nine cards whose skills differ, as strong as the song wants it for the highest rank.
void Prepare(int64_t chartId) {
  auto status = LiveStagePlayStatus::Record(chartId, {}, 0, LivePlayMode::Normal, ConsumeResourceType::None, LiveSituation::Normal);
  std::vector<const CardMaster*> unit;
  for (auto& card : CardMaster::Load()) {
    if (unit.size() == places) break;
    if (std::ranges::none_of(unit, [&](auto* other) { return other->CharacterId == card.CharacterId; }) && card.LiveSkillMemberMaster()) unit.push_back(&card);
  }
  status->PointName = "ポイント";
  if (!unit.empty()) status->LeaderCardId = unit[0]->CardId;
  std::vector<std::pair<int32_t, int32_t>> surfaces;                         // each shows herself
  for (auto card : unit) surfaces.emplace_back(card->CardId, card->CardId);
  status->SetCardModel({unit, surfaces});
  status->LineUpUnit();
  status->Chart->CheckLiveBackgroundMode();
  status->Mode = status->Chart->LiveBackgroundMode();
  status->Tension = tension;
  int32_t border = status->Chart->GetScoreRankBorder(ScoreRank::S);
  bool hasBorder = border > 0 && border < std::numeric_limits<int32_t>::max();
  status->Atk = hasBorder ? static_cast<int32_t>(static_cast<float>(border) / LiveStageConfig::ScoreMagnification) : usualAtk;
}

}

bool DirectLive::Start(int32_t musicId, int32_t difficulty) {
  auto rows = LiveMusicDifficultyMaster::AllBy<&LiveMusicDifficultyMaster::MusicId>(musicId);
  if (rows.empty()) return false;
  if (!LiveMusicDifficultyMaster::GetByPK(musicId, difficulty)) difficulty = std::ranges::max(rows, {}, [](auto* row) { return row->Difficulty; })->Difficulty;
  auto chartId = ChartUtility::CreateChartId(musicId, static_cast<Difficulty>(difficulty), ChartCategory::Normal);
  LiveStageManager::direct = {ShowResultAsync, [chartId] {
    Prepare(chartId);
    SceneManager::Instance().LoadScene(Scene::LiveStage, {}, false, true, false);
  }};
  LiveStageManager::direct.back();
  return true;
}
