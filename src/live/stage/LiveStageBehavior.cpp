/*
 * Keeps the rules for the kinds of live in one table and hands them out. MakeTable builds it from
 * a few base sets that are copied and altered, and Find looks a kind up. Of just reads, whereas
 * LoadValues copies an entry into the shared current that Instance returns. GoToTop reads that
 * copy when a live is left, so LoadValues has to run first.
 */
#include "LiveStageBehavior.h"
#include "SongSelectLoadParameter.h"
#include "events/core/EventDataStore.h"
#include "foundation/SceneManager.h"
#include <map>

namespace LiveRules {

// Asks Instance at the moment of the call, not when the table is built, so one function serves all
// kinds that use it: after LoadValues(Eplive) it leaves by Eplive's event type.
static void GoToTop() {
  auto [scene, parameter] = LiveStageBehavior::Instance().GetBackScene();
  SceneManager::Instance().BackTo(scene, parameter);
}

static LiveStageBehavior In(OpenEventType event, LiveStageBehavior rules) {
  rules.EventType = event;
  return rules;
}

static std::map<LiveSituation, LiveStageBehavior> MakeTable() {
  LiveStageBehavior song{.CanPause = true,
    .CanSaveReplay = true,
    .CanResume = true,
    .IsMonitorLeft = true,
    .ExistsGameOver = true,
    .CanPlayDialog = true,
    .MoveToScene = Scene::LiveResult,
    .BackAction = GoToTop,
    .ResultSendTiming = ResultSendTiming::InLiveScene,
    .CancelActionType = CancelActionType::SendCancel};
  // Each copy takes what its source holds at that line, so the order matters: guerrilla is a
  // medley without replays that also has no game over.
  auto medley = song;
  medley.IsMedleyStyle = true;
  medley.CanSaveReplay = false;
  auto guerrilla = medley;
  guerrilla.ExistsGameOver = false;

  // The server hears nothing of these.
  LiveStageBehavior test{.CanPause = true,
    .BackAction = [] { SceneManager::Instance().Back(); },
    .ResultSendTiming = ResultSendTiming::Nothing,
    .CancelActionType = CancelActionType::MoveSceneOnly};
  auto replay = test;
  replay.MoveToScene = Scene::LiveResult;
  auto legacy = test;
  legacy.IsMonitorLeft = legacy.ExistsGameOver = legacy.CanPlayDialog = true;

  // Nobody can stop these.
  LiveStageBehavior coop{.MoveToScene = Scene::CoopLiveResult,
    .BackAction = GoToTop,
    .ResultSendTiming = ResultSendTiming::InResultScene,
    .CancelActionType = CancelActionType::Invalid};
  auto versus = coop;
  versus.CanPlayDialog = true;
  versus.MoveToScene = Scene::VsliveFinish;
  // As a copy of versus, story cannot be paused, may play dialogs and keeps
  // CancelActionType::Invalid.
  auto story = versus;
  story.MoveToScene = Scene::Adv;
  story.ResultSendTiming = ResultSendTiming::Nothing;

  using enum LiveSituation;
  using Event = OpenEventType;
  return {
    {Normal, song},
    {GalaliveEventSong, In(Event::Galalive, song)},
    {GalaliveNewSong, In(Event::Galalive, song)},
    {GalamedleyEventSong, In(Event::Galamedley, song)},
    {GalamedleyNormalSong, In(Event::Galamedley, song)},
    {Eplive, In(Event::Eplive, song)},
    {QstLiveNormalSong, In(Event::QstLive, song)},
    {QstLiveEventSong, In(Event::QstLive, song)},
    {Medlive, In(Event::Medlive, medley)},
    {GalamedleyMedley, In(Event::Galamedley, medley)},
    {GalamedleyGuerrilla, In(Event::Galamedley, guerrilla)},
    {Replay, replay},
    {Test, test},
    {Legacy, legacy},
    {CoopLive, In(Event::CoopLive, coop)},
    {Vslive, In(Event::Vslive, versus)},
    {VsliveBlitz, In(Event::Vslive, versus)},
    {Advlive, story},
  };
}

// Nothing for kinds that are never played.
static const LiveStageBehavior* Find(LiveSituation situation) {
  // Built at the first call and not changed after it, so pointers to its entries stay valid while
  // it lives.
  static const auto table = MakeTable();
  auto found = table.find(situation);
  return found != table.end() ? &found->second : nullptr;
}

}

LiveStageBehavior LiveStageBehavior::current;

const LiveStageBehavior& LiveStageBehavior::Of(LiveSituation situation) {
  // A kind without an entry gets the defaults: nothing allowed, no scene, and a back action that
  // does nothing.
  static const LiveStageBehavior nothing;
  auto rules = LiveRules::Find(situation);
  return rules ? *rules : nothing;
}

const LiveStageBehavior& LiveStageBehavior::LoadValues(LiveSituation situation) {
  if (auto rules = LiveRules::Find(situation)) current = *rules;
  return current;
}

std::pair<Scene, SceneParameter> LiveStageBehavior::GetBackScene() const {
  auto top = OpenEventTypeExtension::GetEventTopScene(EventType);
  auto parameter = OpenEventTypeExtension::GetEventTopLoadParameter(EventType, 0, true);
  if (parameter && Scenes::Exists(NameOf(top))) return {top, parameter};
  return {Scene::SongSelect, std::make_shared<SongSelectLoadParameter>(true)};
}

ConsumeSituation LiveSituationExtension::ToConsumeSituation(LiveSituation situation) {
  // The other kinds are matched by the spelling of their enumerator. One that ConsumeSituation
  // does not spell the same way ends up as LiveStage, so renaming a value in either enum changes
  // the result.
  if (situation == LiveSituation::VsliveBlitz) return ConsumeSituation::Vslive;
  return Engine::ParseEnum<ConsumeSituation>(Engine::NameOf(situation)).value_or(ConsumeSituation::LiveStage);
}
bool LiveSituationExtension::CanRetryLiveStage(LiveSituation situation) {
  using enum LiveSituation;
  // A new kind cannot be retried until it is named here; the table has no say in it.
  for (auto one : {Normal, GalaliveNewSong, GalamedleyEventSong, Eplive, QstLiveNormalSong, QstLiveEventSong, GalamedleyNormalSong})
    if (one == situation) return true;
  return false;
}
std::string_view LiveSituationExtension::GetNextSceneButtonLabel(LiveSituation situation) {
  using enum LiveSituation;
  return situation == CoopLive || situation == Vslive || situation == VsliveBlitz ? "TOP" : "曲選択";
}
