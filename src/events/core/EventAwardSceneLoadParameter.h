#pragma once
// The awards of an event: what points and places bring, and who stands where.
//
//   SceneManager::Instance().LoadScene(Scene::EventAward, std::make_shared<ovo::Event::EventAwardSceneLoadParameter>(
//     eventId, eventType, EventAwardSceneType::Ranking, SoundManager::Instance().CurrentBgm()));
#include "EventDataStore.h"

ENUMERATION(EventAwardSceneType, int32_t, Rewards = 0, Ranking = 1)

namespace ovo::Event {

struct EventStatusModel;

struct EventAwardSceneLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(EventAwardSceneLoadParameter, ISceneLoadParameter)
  FIELD(EventId, int32_t) = 0;                  // 0: the one whose top was shown last
  FIELD(EventType, OpenEventType) = OpenEventType::None;
  FIELD(SceneType, EventAwardSceneType) = EventAwardSceneType::Rewards;         // the tab
  FIELD(BgmFileName, std::string);              // the event's music goes on
  RECORD_END
  EventAwardSceneLoadParameter() = default;
  EventAwardSceneLoadParameter(int32_t eventId, OpenEventType eventType, EventAwardSceneType sceneType, std::string bgmFileName)
    : EventId(eventId), EventType(eventType), SceneType(sceneType), BgmFileName(std::move(bgmFileName)) {}

  // For whoever comes back from a player's profile: that player, the list in which she stood, and what was chosen there.
  struct Visit {
    int64_t UserId;
    EventAwardSceneType Tab;
    int32_t Category;
    std::shared_ptr<EventStatusModel> PlayerEventStatus;
  };
  std::optional<Visit> BackFrom;
};

}
