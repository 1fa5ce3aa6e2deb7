/*
 * Opens the live stage straight from a song and a difficulty. FindChart settles the chart, Prepare
 * fills the play status with a unit put together on the spot, and Open loads the scene; the status
 * has to be ready before that. In a room, seats are taken on the server first. Both ways leave two
 * callbacks in LiveStageManager::direct: one shows the result at the end, the other begins the
 * same song again.
 */
#include "DirectLive.h"
#include "LiveStageManager.h"
#include "foundation/SceneManager.h"
#include "net/ApiClient.h"
#include "net/messages/CoopLive.h"
#include "net/messages/VersusLive.h"
#include "storage/Session.h"
#include "ui/popups/DevuPopupCreator.h"

namespace {

// usualAtk stands in when the chart gives no usable border for rank S.
constexpr int32_t tension = 600, usualAtk = 20'000;
constexpr size_t places = 9;

std::string Summary(const Live::Play& play) {
  auto& root = play.RootModel;
  auto& counts = root.ComboModel.Evaluations();
  return fmt::format("スコア {}（{}）\nコンボ {} / {}\nPERFECT {}　GREAT {}　GOOD {}　BAD {}　MISS {}", root.ScoreModel.CurrentScore(),
    NameOf(root.ScoreModel.CurrentRank()), root.ComboModel.MaxCombo(), root.ComboModel.TotalCombo(), counts[0], counts[1], counts[2],
    counts[3], counts[4]);
}

// Takes the same arguments as ShowRankingAsync, since either of them can be put into
// LiveStageManager::direct.
Task<> ShowResultAsync(const LiveStagePlayStatus& status, const Live::Play& play) {
  return DevuPopupCreator::OkPopupAsync(Summary(play), status.Chart->Name());
}

// Nine cards whose skills differ, as strong as the song wants it for the highest rank.
void Prepare(int64_t chartId, LiveSituation situation = LiveSituation::Normal) {
  auto status = LiveStagePlayStatus::Record(chartId, {}, 0, LivePlayMode::Normal, ConsumeResourceType::None, situation);
  std::vector<const CardMaster*> unit;
  for (auto& card : CardMaster::Load()) {
    if (unit.size() == places) break;
    // One card for each character, and only cards with a live skill, in the order of the master
    // table. There may be fewer than nine in the end.
    if (std::ranges::none_of(unit, [&](auto* other) { return other->CharacterId == card.CharacterId; }) && card.LiveSkillMemberMaster())
      unit.push_back(&card);
  }
  status->PointName = "ポイント";
  if (!unit.empty()) status->LeaderCardId = unit[0]->CardId;
  std::vector<std::pair<int32_t, int32_t>> surfaces;                         // each shows herself
  for (auto card : unit) surfaces.emplace_back(card->CardId, card->CardId);
  status->SetCardModel({unit, surfaces});
  status->LineUpUnit();
  status->Chart->CheckLiveBackgroundMode();
  // Versus lives get the light background whatever the chart would choose.
  status->Mode = situation == LiveSituation::Vslive ? LiveBackgroundMode::Light : status->Chart->LiveBackgroundMode();
  status->Tension = tension;
  int32_t border = status->Chart->GetScoreRankBorder(ScoreRank::S);
  // A border of 0 or less, or the largest int32, counts as no border. Otherwise the strength is
  // the border divided by the score magnification, with the fraction cut off: were the
  // magnification 10, a border of 300,000 would give 30,000.
  bool hasBorder = border > 0 && border < std::numeric_limits<int32_t>::max();
  status->Atk = hasBorder ? static_cast<int32_t>(static_cast<float>(border) / LiveStageConfig::ScoreMagnification) : usualAtk;
}

// The difficulty asked for, or else the hardest: in rooms not every one of a song can be played.
std::optional<int64_t> FindChart(int32_t musicId, int32_t difficulty, ChartCategory category) {
  std::vector<int32_t> offered;
  for (auto row : LiveMusicDifficultyMaster::AllBy<&LiveMusicDifficultyMaster::MusicId>(musicId)) {
    auto here = LiveMusicContentsMaster::GetByDifficultyAndCategory(row->Difficulty, static_cast<int32_t>(category));
    // A normal chart needs no more than its difficulty row. For the other categories the song must
    // also be listed in the contents under that difficulty and category.
    if (category == ChartCategory::Normal || std::ranges::count(here, musicId, &LiveMusicContentsMaster::MusicId))
      offered.push_back(row->Difficulty);
  }
  if (offered.empty()) return std::nullopt;
  // With 1, 2 and 3 on offer, a wish for 2 stays 2 and a wish for 5 becomes 3.
  if (!std::ranges::count(offered, difficulty)) difficulty = std::ranges::max(offered);
  return ChartUtility::CreateChartId(musicId, static_cast<Difficulty>(difficulty), category);
}

void Open() { SceneManager::Instance().LoadScene(Scene::LiveStage, {}, {.forceReload = true, .includeBack = false}); }

// ---- with others

using namespace NetworkModel;
using Orrery::Network::ApiClient;
constexpr int maxRetries = 10;

// Until the seats are taken: how many there are, and how many people sit on them.
struct Seats {
  int64_t all, taken;
};
template<class Join, class Member> Task<std::optional<Seats>> TakeSeatAsync() {
  // Joining comes first and tells how many seats the room has; the member list then tells how many
  // are taken. If either answer is empty, there are no seats to report.
  auto room = (co_await ApiClient::Instance().MakeRequest<Join>({.cpConsumeRate = 1})->ConnectAsync()).model;
  if (!room) co_return std::nullopt;
  auto members = (co_await ApiClient::Instance().MakeMultiPlayRequest<Member>(maxRetries)->ConnectAsync()).model;
  if (!members) co_return std::nullopt;
  co_return Seats{room->maxMemberNum, std::ssize(members->memberList)};
}

Task<bool> EnterRoomAsync(int64_t chartId) {
  auto seats = co_await TakeSeatAsync<ResCoopLiveJoin, ResCoopLiveMember>();
  if (!seats) co_return false;
  Session::Set(SessionKey::CoopLiveMemberCount, seats->all);
  // Seats without a person count as ghosts: 4 seats with 3 people leave 1.
  Session::Set(SessionKey::CoopLiveGhostCount, seats->all - seats->taken);
  Prepare(chartId, LiveSituation::CoopLive);
  Open();
  co_return true;
}

// The others are waited for before the stage opens.
Task<bool> ChallengeAsync(int64_t chartId) {
  if (!co_await TakeSeatAsync<ResVsliveJoin, ResVsliveMember>()) co_return false;
  // The status must be filled before the start request, which sends the strength and tension from
  // it.
  Prepare(chartId, LiveSituation::Vslive);
  auto status = LiveStagePlayStatus::Instance();
  auto start = (co_await ApiClient::Instance()
                  .MakeRequest<ResVsliveStart>({.chartId = chartId,
                    .unitId = 0,
                    .eventType = static_cast<int32_t>(OpenEventType::Vslive),
                    .atk = status->Atk,
                    .tension = status->Tension})
                  ->ConnectAsync())
                 .model;
  // Both the start and the wait must be answered before the play id is kept and the stage opens.
  if (!start || !(co_await ApiClient::Instance().MakeMultiPlayRequest<ResVsliveWait>(maxRetries)->ConnectAsync()).model) co_return false;
  status->SetPlayId(start->playId);
  Open();
  co_return true;
}

// How everybody did, the best first.
template<class Finish> Task<> ShowRankingAsync(const LiveStagePlayStatus& status, const Live::Play& play) {
  // The name is read before the first wait, so the popup does not need the status afterwards.
  auto title = status.Chart->Name();
  auto result = (co_await ApiClient::Instance()
                   .MakeMultiPlayRequest<Finish>(maxRetries, LiveStageNetworkManager::CreateResultParam(status.PlayId, play, false))
                   ->ConnectAsync())
                  .model;
  if (!result) co_return;
  // The two kinds of room answer in different shapes, told apart at compile time: the score lies
  // in the member itself or in its result. A member without a result counts as 0.
  auto score = [](auto& member) {
    if constexpr (requires { member.score; }) return member.score;
    else return member.result ? member.result->score : 0;
  };
  std::ranges::sort(result->memberList, std::greater(), score);
  std::string text;
  // Places are simply counted up, so equal scores do not share one: 900, 700 and 700 become 1, 2
  // and 3.
  for (int place = 1; auto& member : result->memberList)
    text += fmt::format("{}位　{}　{}\n", place++,
      member.relationType == static_cast<int64_t>(RelationType::Myself) ? "★あなた★" : member.userName, score(member));
  co_await DevuPopupCreator::OkPopupAsync(text, title);
}

}

bool DirectLive::Start(int32_t musicId, int32_t difficulty) {
  auto chartId = FindChart(musicId, difficulty, ChartCategory::Normal);
  if (!chartId) return false;
  // The chart id is captured by value because the callbacks outlive this call. The stage calls the
  // second one when it is left without another scene to go to, so the song begins anew.
  LiveStageManager::direct = {ShowResultAsync, [chartId] {
                                Prepare(*chartId);
                                Open();
                              }};
  LiveStageManager::direct.back();
  return true;
}

Task<bool> DirectLive::StartInRoomAsync(LiveSituation situation, int32_t musicId, int32_t difficulty) {
  bool isVersus = situation == LiveSituation::Vslive;
  auto chartId = FindChart(musicId, difficulty, isVersus ? ChartCategory::Vslive : ChartCategory::CoopLive);
  if (!chartId) co_return false;
  // The same function enters the room now and for each later round. Only this first entry is
  // awaited, as its answer is what the caller gets back.
  auto enter = isVersus ? ChallengeAsync : EnterRoomAsync;
  LiveStageManager::direct = {
    isVersus ? ShowRankingAsync<ResVsliveFinish> : ShowRankingAsync<ResCoopLiveFinish>, [=] { Forget(enter(*chartId)); }};
  co_return co_await enter(*chartId);
}
