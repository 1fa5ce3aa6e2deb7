#pragma once
// Reminders while the game is away: a full stamina, and the login bonus on the next three evenings. Coming back takes them
// all away again.
#include "foundation/SingletonComponent.h"
#include "foundation/text/MessageID.h"
#include "net/messages/EventInfo.h"
#include "player/Gauges.h"

namespace ovo {

// One of a kind at a time.
ENUMERATION(
  Notification, int32_t, DebugTest = 0, RecoveryCp = 1, RecoveryEventCp = 2, LoginBonus1day = 3, LoginBonus2day = 4, LoginBonus3day = 5)

struct ILocalNotificationManager {
  virtual ~ILocalNotificationManager() = default;
  virtual Task<> RequestNotificationPermissionAsync() = 0;
  virtual void RegisterNotification(Notification notification, std::string title, std::string message, int64_t delaySeconds) = 0;
  virtual void CancelAllNotification() = 0;
  virtual void CancelNotification(Notification notification) = 0;
};

namespace LocalNotificationManager {
ILocalNotificationManager& Instance();
void Use(std::unique_ptr<ILocalNotificationManager> manager);      // none: that of the desktop
}

}

class LocalNotificationSetter : public Orrery::Common::SingletonComponent<LocalNotificationSetter> {
  DECLARE_COMPONENT(LocalNotificationSetter, Component)
  RECORD_END
public:
  void OnEnable() override;
  void OnPause(bool paused) override;
  // Whose stamina still fills up while no event is the current one, as the home screen tells.
  std::optional<NetworkModel::EventInfo> EventLeft;

private:
  void SetEventRecoveryNotification();
  void setRecoveryNotification(GaugeType type, MessageID name);
  void setLoginBonusNotification();
};
