/*
 * Spins a roulette over the songs the room asked for, then has the player choose a difficulty of
 * the song that was matched. The load parameter turns the server's reply into a list of requests
 * and a list of charts, and LoadAsync draws both. PlayAnimationAsync, begun on entering, runs
 * roulette, reveal and countdown in that order. A tapped button and the end of the countdown both
 * lead to Decide, which keeps the chart and moves on to the unit selection.
 */
#include "VsliveMusicAndDifficultySelect.h"
#include "engine/anim/Tween.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"
#include "live/select/SongSelectStatus.h"
#include "live/stage/LiveChoice.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Event::Vslive {

// ---- what was asked for

VsliveMemberMusicModel::VsliveMemberMusicModel() {
  auto ghost = VslivePersonModel::Ghost();
  RelationName = ghost.Relation.Name;
  UserName = ghost.UserName;
}

VsliveMemberMusicModel::VsliveMemberMusicModel(const NetworkModel::VsliveMemberMusicNetworkModel& member)
  : RelationName(VsliveRelationModel(member.relationType).Name), UserName(member.userName), Hit(member.hit) {
  // A missing id is looked up as 0. When the master finds no song, JacketFileName keeps its
  // default picture.
  if (auto song = LiveMusicMaster::GetByPK(member.musicId.value_or(0))) JacketFileName = song->JacketName();
}

VsliveMusicAndDifficultySelectLoadParameter::VsliveMusicAndDifficultySelectLoadParameter(
  const NetworkModel::ResVsliveMatched& matched, bool isMain)
  : MemberMusicList(matched.memberMusic.begin(), matched.memberMusic.end()),
    SelectedChartList(RoomSong::ChartsOf(matched.music, ChartCategory::Vslive)),
    IsMain(isMain) {
  // Makes the list exactly four long: if the server names two members, two default entries, the
  // computer's, follow them.
  MemberMusicList.resize(MaxMemberNum);
}

Task<> VsliveUserRequestMusicInfoNode::RenderAsync(VsliveMemberMusicModel member) {
  relationNameText->SetText(member.RelationName);
  userNameText->SetText(member.UserName);
  jacket->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(member.JacketFileName));
}

void VsliveUserRequestMusicInfoNode::PlayDecideAnimation() {
  Tween::Alpha(*nameFrame, 0, 0.2f);
  Tween::Anchored(Host(), {0, Host().AnchoredPosition().y}, 0.4f).SetEase(Ease::OutCubic);
  Tween::Scale(Host(), 1.16f, 0.4f).SetEase(Ease::OutBack);
}
void VsliveUserRequestMusicInfoNode::PlayFadeOutAnimation() { Tween::Alpha(*Host().Get<CanvasGroup>(), 0, 0.3f); }

// ---- the scene

Task<> VsliveMusicAndDifficultySelectScene::LoadAsync() {
  parameter = SceneManager::Instance().LoadParameter<VsliveMusicAndDifficultySelectLoadParameter>();
  if (!parameter) throw std::runtime_error("no room has chosen a song");
  // The nodes are filled by place. at() throws if the scene has more nodes than the list has
  // entries.
  for (size_t i = 0; i < musicNodes.size(); ++i) co_await musicNodes[i]->RenderAsync(parameter->MemberMusicList.at(i));
  // All charts come from the one matched song, so the first can speak for it. The list must not be
  // empty here.
  auto& song = parameter->SelectedChartList.front().MusicInfo;
  selectedMusicJacket = co_await ResourceManager::Instance().LoadTextureAsync(song.JacketName());
  difficultySelectHeader->SetText(song.MusicName());
  auto& base = difficultyButtonBase->Host();
  for (auto& chart : parameter->SelectedChartList) {
    auto button = base.Clone(base.Parent())->Get<PvpDifficultySelectButton>();
    // The callback refers to the chart inside SelectedChartList, so that vector must not grow or
    // be replaced while the buttons live. The scene's own pointer to the parameter keeps it alive.
    button->SetData(chart, [this, &chart] { Decide(chart); });
    button->Host().SetActive(true);
  }
  base.SetActive(false);
}

Task<> VsliveMusicAndDifficultySelectScene::PlayAnimationAsync() {
  auto hit = std::ranges::find(parameter->MemberMusicList, true, &VsliveMemberMusicModel::Hit);
  // If no request is marked as the hit, roulette and reveal are skipped and the choice of
  // difficulty begins at once.
  if (hit != parameter->MemberMusicList.end()) {
    auto place = static_cast<int32_t>(hit - parameter->MemberMusicList.begin());
    co_await PlayRouletteAsync(place);
    co_await RevealAsync(place);
  }
  musicDecidedHeader->SetActive(false);
  difficultySelectHeader->Host().SetActive(true);
  difficultyArea->SetActive(true);
  remainingTimeText->Host().Parent()->SetActive(true);
  timer = std::make_unique<SimpleTimer>(
    WaitingTimeSec, [this](int64_t seconds) { RichTextExtension::SetText(*remainingTimeText, seconds); },
    ClockOptions{.useRealTime = true});
  co_await timer->StartAndWaitAsync();
  Decide(TimeOverChart());
}

// Three times round, slower and slower.
Task<> VsliveMusicAndDifficultySelectScene::PlayRouletteAsync(int32_t hit) {
  auto count = static_cast<int32_t>(musicNodes.size());
  selectFrame->SetActive(true);
  // Three full rounds and then on to the hit, both ends included. With four nodes and hit 2, i
  // runs from 0 to 14, and 14 % 4 is 2; the pause grows from 0.1 to 0.38 seconds.
  for (int32_t i = 0; i <= hit + 3 * count; ++i) {
    selectFrame->SetAnchoredPosition(musicNodes[static_cast<size_t>(i % count)]->Host().AnchoredPosition());
    PlaySE(CueName::RoulettePickup);
    co_await Delay(0.1f + 0.02f * static_cast<float>(i));
  }
}

Task<> VsliveMusicAndDifficultySelectScene::RevealAsync(int32_t hit) {
  auto& chosen = musicNodes.at(static_cast<size_t>(hit));
  // The request may have shown only the default picture, so the jacket of the matched song takes
  // its place before the node moves to the middle.
  chosen->UpdateJacketTexture(selectedMusicJacket);
  decidedParticleObject->SetAnchoredPosition(chosen->Host().AnchoredPosition());
  decidedParticleObject->SetActive(true);
  PlaySE(CueName::SongSelectDecide);
  co_await Delay(0.2f);
  selectFrame->SetActive(false);
  for (auto& node : musicNodes)
    if (node == chosen) node->PlayDecideAnimation();
    else node->PlayFadeOutAnimation();
  parameter->SelectedChartList.front().MusicInfo.PlayBGM();
}

const ChartModel& VsliveMusicAndDifficultySelectScene::TimeOverChart() const {
  auto& charts = parameter->SelectedChartList;
  // Looks for the chart with the last difficulty of this category; if the song has none, the last
  // chart in the list is taken.
  auto last = std::ranges::find(charts, RoomSong::LastDifficulty(ChartCategory::Vslive), &ChartModel::Difficulty);
  return last == charts.end() ? charts.back() : *last;
}

void VsliveMusicAndDifficultySelectScene::Decide(const ChartModel& chart) {
  // The timer is made only after the reveal, so there may be none yet.
  if (timer) timer->Stop();
  LiveStageSongSelectStatus::UpdateDifficulty(ChartCategory::Vslive, chart.Difficulty);
  // The chart has to be kept before the scene changes, because the parameter for the next scene
  // carries only IsMain.
  LiveChoice{.Chart = chart.ToChart()}.Keep();
  MoveOn(Scene::VsliveUnitSelect, std::make_shared<VsliveRoomLoadParameter>(parameter->IsMain));
}

}

DEFINE_COMPONENT(ovo::Event::Vslive::VsliveUserRequestMusicInfoNode)
DEFINE_COMPONENT(ovo::Event::Vslive::VsliveMusicAndDifficultySelectScene)
