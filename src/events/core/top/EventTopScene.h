#pragma once
// What the scene of an event's top begins with: its place and music, who receives the player, the menu, and the rules on her
// first visit.
//
//   Task<> RaidTopScene::LoadAsync() {
//     auto reply = co_await LoadEventAsync();
//     …                                                    event->IsOpening
#include "CampaignBalloon.h"
#include "EventLogo.h"
#include "EventSideMenu.h"
#include "foundation/SceneBase.h"

namespace ovo::Event {

class EventTopSceneBase : public SceneBase {
  ABSTRACT_COMPONENT(EventTopSceneBase, SceneBase)
protected:
  FIELD(character, Ref<RawImage>);
  FIELD(logo, Ref<EventTopLogoPresenter>);
  FIELD(sideMenu, Ref<EventSideMenu>);
  FIELD(campaign, OptionalRef<CampaignBalloon>);
  RECORD_END

protected:
  // The one that was asked for, or else the usual one.
  Task<NetworkModel::ResEventTop> LoadEventAsync(int32_t usual = EventDataStore::Instance().EventId());
  void OnEntered() override;
  bool hasTriangles() const override { return false; }
  std::optional<std::string> bgmByName() const override { return event ? std::optional(event->Bgm) : std::nullopt; }
  std::optional<std::string> backgroundByFileName() const override {
    return event ? std::optional(event->BackgroundImageFileName) : std::nullopt;
  }
  std::optional<EventTopEventModel> event;      // once it has been told
};

}
