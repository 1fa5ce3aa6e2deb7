#pragma once
// What can be done about a raid boss besides fighting: call others, or run.
//
//   <use template="Raid/Request" name="Request"/>          request->Initialize(bossId, reply.requestedType, reply.canRequest, reply.hasFriend);
#include "engine/scene/ui/Button.h"
#include "ui/popups/PopupBase.h"

// Whom the player calls: bits.
ENUMERATION(RaidRequestType, int32_t, None = 0, Friend = 1, Free = 2, All = 3)

class RaidRequestButton : public Component {
  DECLARE_COMPONENT(RaidRequestButton, Component)
  FIELD(button, Ref<Button>);
  RECORD_END
public:
  void Initialize(int64_t newRaidBossBattleId, int64_t newRequestedType, bool canRequest, bool newHasFriend);
  void OnStart() override;

private:
  Task<> OpenAsync();
  int64_t raidBossBattleId = 0, requestedType = 0;  // who has been called already
  bool hasFriend = false;
};

// Its value: everybody who has been called by now.
class RaidRequestPopup : public ValuePopupBase<RaidRequestPopup, std::optional<int64_t>> {
  DECLARE_COMPONENT(RaidRequestPopup, ValuePopupBase<RaidRequestPopup, std::optional<int64_t>>)
  FIELD(friendButton, Ref<Toggle>);
  FIELD(freeButton, Ref<Toggle>);
  FIELD(sentMarks, std::vector<Ref<Object>>);  // friends, everybody
  FIELD(sendButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(int64_t newRaidBossBattleId, int64_t newRequestedType, bool hasFriend);

private:
  void Choose(RaidRequestType type, bool isOn);
  Task<> SendAsync();
  int64_t raidBossBattleId = 0, requestedType = 0, requestType = 0;
};

namespace RaidBattleUseCase {
Task<> EscapeRaidBossAsync(int64_t raidBossBattleId);  // asks first, then leads back to where she was met
}
