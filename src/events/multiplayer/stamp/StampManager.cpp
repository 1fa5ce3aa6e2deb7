/*
 * Runs the stamp chat of a room over the game's shared socket. A stamp chosen in the panel is
 * shown at once and sent, while those of others arrive through Hear and the client's stream and
 * end in ShowStamp too. ShowStamp needs the sender's profile, so a stamp from someone not yet
 * passed to UpdateMemberList is dropped. A pause closes the connection, and resuming connects and
 * joins again.
 */
#include "StampManager.h"
#include "device/sound/SoundManager.h"
#include "player/Player.h"
#include "storage/SaveManager.h"

using namespace Orrery::Network;

// ---- the room

void ovo::Network::StampWebSocketClient::Connect() {
  // Each connection has to join anew, so stamps are ignored until the next ResJoin.
  isJoined = false;
  auto& socket = WebSocketClient::Instance();
  socket.Initialize(url, [room = roomName, id = userId] { WebSocketClient::Instance().Send(ReqJoin{.roomName = room, .userId = id}); });
  // Connect runs again after a pause. Removing the old handler first keeps one message from being
  // heard twice.
  socket.DeleteMessage(this);
  socket.AddMessage([this](std::string_view text) { Hear(text); }, this);
  socket.Connect();
}

void ovo::Network::StampWebSocketClient::Close() {
  // Closing must not create a socket just to close it, so only an existing one is taken.
  auto socket = WebSocketClient::Existing();
  if (!socket) return;
  socket->DeleteMessage(this);
  socket->Close();
}

void ovo::Network::StampWebSocketClient::Hear(std::string_view text) {
  if (WebSocketMessageTop<ResJoin>::GetMessage(text)) isJoined = true;
  else if (auto stamp = WebSocketMessageTop<ResStamp>::GetMessage(text); stamp && isJoined) onReceived.Publish(*stamp);
}

// ---- the chat

static std::set<std::string> VoiceSheets() {
  // A set, because stamps may share a cue sheet and each needs loading only once.
  std::set<std::string> sheets;
  for (auto& stamp : StampMaster::Load()) sheets.insert(stamp.Acb);
  return sheets;
}

void StampManager::Initialize(std::string url, std::string roomName) {
  stampVoiceButton->SetSilently(SaveManager::GetBool(SaveKey::StampVoiceEnable, true));
  stampVoiceButton->onValueChanged.Add(*this, [](bool isOn) { SaveManager::SetBool(SaveKey::StampVoiceEnable, isOn); });
  panel->Initialize();
  panel->OnSelectedStamp().Subscribe(*this, [this](const StampMaster* stamp) {
    ShowStamp(stamp->StampId, Player::Instance().UserStatus.userId);
    WebSocketClient::Instance().Send(ReqStamp{.stampId = stamp->StampId});
  });
  showPanelButton->Clicked().Subscribe(*this, [this] { panel->Host().SetActive(true); });
  // The sheets are held in voices so that they stay with this component.
  for (auto& sheet : VoiceSheets()) voices.push_back(SoundManager::Instance().LoadCueSheet(sheet));

  client = std::make_unique<ovo::Network::StampWebSocketClient>(std::move(url), std::move(roomName), Player::Instance().UserStatus.userId);
  client->OnReceivedStamp().Subscribe(*this, [this](const ResStamp& stamp) {
    if (stamp.userId != Player::Instance().UserStatus.userId) ShowStamp(stamp.stampId, stamp.userId);       // her own stands there
  });
  client->Connect();
}

void StampManager::ShowStamp(int64_t stampId, int64_t userId) {
  auto profile = std::ranges::find(memberProfileList, userId, &StampPlayerProfile::UserId);
  auto stamp = StampMaster::GetByPK(stampId);
  if (profile == memberProfileList.end() || !stamp) return;
  // The switch silences only the others; the player's own stamps always sound.
  if (stampVoiceButton->IsOn() || userId == Player::Instance().UserStatus.userId) SoundManager::Instance().PlayStampVoice(stamp->Voice);
  stampView->ShowStamp(*stamp, *profile);
}

void StampManager::OnPause(bool paused) {
  // A pause can come before Initialize has made the client.
  if (!client) return;
  if (paused) client->Close();
  else client->Connect();
}

DEFINE_COMPONENT(StampManager)
