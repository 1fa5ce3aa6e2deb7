/*
 * Shows the room's song with a roulette of jackets and lets the player pick its difficulty within
 * ten seconds. LoadAsync asks the server for the match, builds the model from the reply and fills
 * buttons and jackets from it; PlayAnimationAsync then plays the roulette and runs the timer. A
 * pressed button and the run-out timer both end in Decide, which keeps the choice and loads the
 * unit selection.
 */
#include "CoopLiveDifficultySelect.h"
#include "engine/core/Random.h"
#include "events/core/EventDataStore.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"
#include "live/select/SongSelectStatus.h"
#include "live/stage/LiveChoice.h"
#include "net/ApiClient.h"
#include "storage/resources/ResourceManager.h"

// ---- the song

static std::vector<std::string> OtherJackets(const ChartModel& chosen) {
  std::vector<std::string> names;
  // Rows of the first chart's difficulty and category give the jackets; the chosen song is skipped
  // so that it does not turn up among its own decoys.
  for (auto row :
    LiveMusicContentsMaster::GetByDifficultyAndCategory(static_cast<int32_t>(chosen.Difficulty), static_cast<int32_t>(chosen.Category)))
    if (row->MusicId != chosen.MusicInfo.MusicId) names.push_back(LiveMusicMaster::Of(row->MusicId).JacketName());
  Random::Shared().Shuffle(names);
  return names;
}

CoopLiveDifficultySelectModel::CoopLiveDifficultySelectModel(const NetworkModel::ResCoopLiveMatched& reply)
  : ChartList(RoomSong::ChartsOf(reply.music, ChartCategory::CoopLive)), DummyJacketNames(OtherJackets(ChartList.front())) {
  auto last = RoomSong::LastDifficulty(ChartCategory::CoopLive);
  // A last difficulty above Expert becomes Hard. If the song has no chart of the resulting
  // difficulty, the first chart stands in.
  if (last > Difficulty::Expert) last = Difficulty::Hard;
  auto found = std::ranges::find(ChartList, last, &ChartModel::Difficulty);
  TimeOverChart = found == ChartList.end() ? &ChartList.front() : &*found;
}

// ---- the scene

Task<> CoopLiveDifficultySelectScene::LoadAsync() {
  errorManager->Initialize();
  // Set up before the request, so that a refusal can still be written into the shared error that
  // the way out reads.
  auto reason = LeaveCoopLiveIfNotOpened();
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResCoopLiveMatched>();
  request->OnRefusal([reason](const Orrery::Network::Error& error) { *reason = error; });
  auto answer = co_await request->ConnectAsync();
  if (!answer.model) throw Orrery::Network::CompleteException{};
  EventDataStore::Instance().UpdateEventCp(answer.model->eventCp);
  model.emplace(*answer.model);

  for (size_t i = 0; i < buttons.size(); ++i) {
    bool isOffered = i < model->ChartList.size();
    buttons[i]->Host().SetActive(isOffered);
    if (isOffered) buttons[i]->SetData(model->ChartList[i], [this, i] { Decide(model->ChartList[i]); });
  }
  auto& song = model->SelectedMusicInfo();
  title->SetText(song.MusicName());
  jacketImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(song.JacketName()));
  auto& others = model->DummyJacketNames;
  // Jackets repeat when there are too few: three names on five images give 0, 1, 2, 0, 1. Without
  // names the song's own jacket is used, which also avoids a modulo by zero.
  for (size_t i = 0; i < dummyJacketImages.size(); ++i)
    dummyJacketImages[i]->SetTexture(
      co_await ResourceManager::Instance().LoadTextureAsync(others.empty() ? song.JacketName() : others[i % others.size()]));
  rouletteCallback->OnTrigger.Add([self = Ref(this)] {
    if (self) self->model->SelectedMusicInfo().PlayBGM();
  });
  timeText->Host().SetActive(false);
}

Task<> CoopLiveDifficultySelectScene::PlayAnimationAsync() {
  {
    InputBlock whole;
    co_await AnimationExtension::PlayAsync(roulette);
  }
  timeText->Host().SetActive(true);
  timer = std::make_unique<SimpleTimer>(
    CoopLiveDifficultySelectModel::DifficultySelectWaitingTime, [this](int64_t seconds) { RichTextExtension::SetText(*timeText, seconds); },
    ClockOptions{.useRealTime = true});
  co_await timer->StartAndWaitAsync();
  Decide(*model->TimeOverChart);
}

void CoopLiveDifficultySelectScene::Decide(const ChartModel& chart) {
  if (timer) timer->Stop();
  timeText->Host().SetActive(false);
  // Kept before the next scene loads, because that scene reads the choice for its music.
  LiveChoice{.Chart = chart.ToChart()}.Keep();
  LiveStageSongSelectStatus::UpdateDifficulty(ChartCategory::CoopLive, chart.Difficulty);
  LeaveCoopLiveIfNotOpened();
  SceneManager::Instance().LoadScene(Scene::CoopLiveUnitSelect);
}

DEFINE_COMPONENT(CoopLiveDifficultySelectScene)
