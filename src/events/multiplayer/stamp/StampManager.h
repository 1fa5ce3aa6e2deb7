#pragma once
// The chat of a room, in stamps. A screen names the room once and tells who is in it whenever that changes:
//
//   stampManager->Initialize(reply.stampServer, reply.roomName);
//   stampManager->UpdateMemberList(reply.memberList);
#include "StampSelectPanel.h"
#include "StampView.h"
#include "device/sound/SoundManager.h"
#include "net/WebSocketClient.h"

namespace ovo::Network {

// One room on the game's chat connection. It is left when this ends.
class StampWebSocketClient {
public:
  StampWebSocketClient(std::string url, std::string roomName, int64_t userId)
    : url(std::move(url)), roomName(std::move(roomName)), userId(userId) {}
  ~StampWebSocketClient() { Close(); }
  StampWebSocketClient(const StampWebSocketClient&) = delete;
  void Connect();
  void Close();
  Stream<Orrery::Network::ResStamp> OnReceivedStamp() { return onReceived; }

private:
  void Hear(std::string_view text);
  std::string url, roomName;
  int64_t userId;
  bool isJoined = false;                        // what is said before is not for this player
  Subject<Orrery::Network::ResStamp> onReceived;
};

}

class StampManager : public Component {
  DECLARE_COMPONENT(StampManager, Component)
  FIELD(panel, Ref<StampSelectPanel>);
  FIELD(stampVoiceButton, Ref<Toggle>);
  FIELD(showPanelButton, Ref<Button>);
  FIELD(stampView, Ref<StampViewBase>);
  RECORD_END
public:
  void Initialize(std::string url, std::string roomName);
  template<class Profiles> void UpdateMemberList(const Profiles& profiles) { memberProfileList.assign(profiles.begin(), profiles.end()); }
  void OnPause(bool paused) override;

private:
  void ShowStamp(int64_t stampId, int64_t userId);
  std::unique_ptr<ovo::Network::StampWebSocketClient> client;
  std::vector<SoundManager::Sheet> voices;
  std::vector<StampPlayerProfile> memberProfileList;
};
