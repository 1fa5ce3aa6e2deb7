#include "LiveStageBehavior.h"
#include "SongSelectLoadParameter.h"
#include "events/core/EventDataStore.h"
#include "foundation/SceneManager.h"
#include <optional>

namespace {

// The letters are the rules that hold: Pause, Replay, reSume, Medley, Left, Game over, Dialog.
struct Rules {
  std::string_view flags;
  OpenEventType event;
  Scene next;
  ResultSendTiming result;
  CancelActionType cancel;
};

std::optional<Rules> RulesOf(LiveSituation situation) {
  using enum LiveSituation;
  using Event = OpenEventType;
  auto own = [](std::string_view flags, Event event) {
    return Rules{flags, event, Scene::LiveResult, ResultSendTiming::InLiveScene, CancelActionType::SendCancel};
  };
  auto watched = [](std::string_view flags, Scene next) {
    return Rules{flags, Event::None, next, ResultSendTiming::Nothing, CancelActionType::MoveSceneOnly};
  };
  switch (situation) {
    case Normal: return own("PRSLGD", Event::None);
    case GalaliveEventSong:
    case GalaliveNewSong: return own("PRSLGD", Event::Galalive);
    case GalamedleyEventSong:
    case GalamedleyNormalSong: return own("PRSLGD", Event::Galamedley);
    case Eplive: return own("PRSLGD", Event::Eplive);
    case QstLiveNormalSong:
    case QstLiveEventSong: return own("PRSLGD", Event::QstLive);
    case Medlive: return own("PSMLGD", Event::Medlive);
    case GalamedleyMedley: return own("PSMLGD", Event::Galamedley);
    case GalamedleyGuerrilla: return own("PSMLD", Event::Galamedley);
    case Replay: return watched("P", Scene::LiveResult);
    case Test: return watched("P", Scene::None);
    case Legacy: return watched("PLGD", Scene::None);
    case CoopLive: return Rules{"", Event::CoopLive, Scene::CoopLiveResult, ResultSendTiming::InResultScene, CancelActionType::Invalid};
    case Vslive:
    case VsliveBlitz: return Rules{"D", Event::Vslive, Scene::VsliveFinish, ResultSendTiming::InResultScene, CancelActionType::Invalid};
    case Advlive: return Rules{"D", Event::None, Scene::Adv, ResultSendTiming::Nothing, CancelActionType::Invalid};
    default: return std::nullopt;
  }
}

}

const LiveStageBehavior& LiveStageBehavior::LoadValues(LiveSituation situation) {
  auto& rules = Instance();
  auto found = RulesOf(situation);
  if (!found) return rules;
  auto has = [&](char flag) { return found->flags.contains(flag); };
  bool isWatched = found->cancel == CancelActionType::MoveSceneOnly;
  rules = {has('P'), has('R'), has('S'), has('M'), has('L'), has('G'), has('D'), found->event, found->next,
    [isWatched] {
      if (isWatched) return SceneManager::Instance().Back();
      auto [scene, parameter] = Instance().GetBackScene();
      SceneManager::Instance().BackTo(scene, parameter);
    },
    found->result, found->cancel};
  return rules;
}

std::pair<Scene, SceneParameter> LiveStageBehavior::GetBackScene() const {
  auto top = OpenEventTypeExtension::GetEventTopScene(EventType);
  auto parameter = OpenEventTypeExtension::GetEventTopLoadParameter(EventType, 0, true);
  if (parameter && Scenes::Exists(NameOf(top))) return {top, parameter};
  return {Scene::SongSelect, std::make_shared<SongSelectLoadParameter>(true)};
}

ConsumeSituation LiveSituationExtension::ToConsumeSituation(LiveSituation situation) {
  if (situation == LiveSituation::VsliveBlitz) return ConsumeSituation::Vslive;
  return Engine::ParseEnum<ConsumeSituation>(Engine::NameOf(situation)).value_or(ConsumeSituation::LiveStage);
}
bool LiveSituationExtension::CanRetryLiveStage(LiveSituation situation) {
  using enum LiveSituation;
  for (auto one : {Normal, GalaliveNewSong, GalamedleyEventSong, Eplive, QstLiveNormalSong, QstLiveEventSong, GalamedleyNormalSong})
    if (one == situation) return true;
  return false;
}
std::string_view LiveSituationExtension::GetNextSceneButtonLabel(LiveSituation situation) {
  using enum LiveSituation;
  return situation == CoopLive || situation == Vslive || situation == VsliveBlitz ? "TOP" : "曲選択";
}
