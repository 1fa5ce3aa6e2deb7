/*
 * Keeps reminders in a map and shows them through the desktop's notify-send, started as a child
 * process. While the game runs, a check on each frame sends what is due; at its end, HandOver
 * turns the rest into systemd timers, which the next start stops again. LocalNotificationSetter
 * fills the map when the game is paused and clears it on return, so an entry is always computed
 * afresh from the player's gauges and the clock.
 */
#include "LocalNotifications.h"
#include "device/options/Option.h"
#include "engine/App.h"
#include "engine/files/Files.h"
#include "events/core/EventDataStore.h"
#include "foundation/Utility.h"
#include "foundation/text/MessageManager.h"
#include "player/Player.h"
#include <cstdlib>
#include <map>
#include <spawn.h>
#include <sys/wait.h>

extern char** environ;

namespace ovo {

namespace {

// Shown by the desktop itself. While the game is minimised it sees to the time; once it has ended, timers of the player's session do.
class DesktopNotificationManager : public ILocalNotificationManager {
public:
  DesktopNotificationManager() {
    auto* session = std::getenv("XDG_RUNTIME_DIR");
    // Without a systemd user session, or in a stepped run, no timers are stopped or made, and
    // reminders last only as long as the process.
    if (App::IsStepped() || !session || !Files::IsDirectory(std::string(session) + "/systemd")) return;
    atEnd = App::AtEnd([this] { HandOver(); });
    // Timers from an earlier run would otherwise fire during play. No shell is involved: systemctl
    // resolves the asterisk itself.
    Run({"systemctl", "--user", "--quiet", "stop", "pomoro-reminder-*.timer"});
  }
  Task<> RequestNotificationPermissionAsync() override { co_return; }
  void RegisterNotification(Notification notification, std::string title, std::string message, int64_t delaySeconds) override {
    waiting[notification] = {Time::UtcMilliseconds() + delaySeconds * 1000, std::move(title), std::move(message)};
    // One subscription serves all entries; CancelAllNotification drops it, and the next
    // registration makes it anew.
    if (!looking) looking = EveryFrame().Subscribe([this](auto&) { ShowDue(); });
  }
  void CancelAllNotification() override {
    waiting.clear();
    looking.reset();
  }
  void CancelNotification(Notification notification) override { waiting.erase(notification); }

private:
  struct Entry {
    int64_t time;
    std::string title, message;
    // The "--" keeps a title that begins with a dash from being read as an option.
    std::vector<std::string> Command() const { return {"notify-send", "--app-name=pomoro", "--", title, message}; }
  };
  // The pointers in `words` lead into `command`, which must live until the spawn is done, and the
  // null ends the list as argv requires. True means that the process was started, not that it
  // succeeded.
  bool Run(std::vector<std::string> command) {
    std::vector<char*> words;
    for (auto& word : command) words.push_back(word.data());
    words.push_back(nullptr);
    pid_t sender = 0;
    if (posix_spawnp(&sender, words[0], nullptr, nullptr, words.data(), environ) != 0) return false;
    senders.push_back(sender);
    return true;
  }
  void ShowDue() {
    // With WNOHANG, waitpid gives 0 for a child still running, which stays listed. Finished ones
    // are reaped here, or they would remain as zombies.
    std::erase_if(senders, [](pid_t sender) { return waitpid(sender, nullptr, WNOHANG) != 0; });
    std::erase_if(waiting, [this](auto& entry) {
      if (entry.second.time > Time::UtcMilliseconds()) return false;
      if (!Run(entry.second.Command())) LogInfo("this desktop shows no notifications");
      // Removed even when the command could not be started, so that a failure is not repeated on
      // each frame.
      return true;
    });
  }
  void HandOver() {
    for (auto& [kind, entry] : waiting) {
      // Milliseconds to whole seconds: 90,500 left become 90, and an entry already due still gets
      // 1.
      auto seconds = std::max<int64_t>((entry.time - Time::UtcMilliseconds()) / 1000, 1);
      // The number of the kind makes the unit name unique, as in pomoro-reminder-1 for RecoveryCp.
      // The prefix must match the pattern that the constructor stops.
      std::vector<std::string> command{"systemd-run", "--user", "--quiet", fmt::format("--unit=pomoro-reminder-{}", static_cast<int>(kind)),
        fmt::format("--on-active={}", seconds)};
      for (auto& word : entry.Command()) command.push_back(word);
      if (!Run(std::move(command))) return LogInfo("reminders end with the game: there is no systemd");
    }
  }
  std::map<Notification, Entry> waiting;
  std::vector<pid_t> senders;
  std::optional<Subscription> looking;
  Subscription atEnd;
};

std::unique_ptr<ILocalNotificationManager>& Manager() {
  static std::unique_ptr<ILocalNotificationManager> manager;
  return manager;
}

}

ILocalNotificationManager& LocalNotificationManager::Instance() {
  if (!Manager()) Manager() = std::make_unique<DesktopNotificationManager>();
  return *Manager();
}
// The former manager is destroyed here, so references from Instance() must not be kept across this
// call. After a null one, the next Instance() builds the desktop's.
void LocalNotificationManager::Use(std::unique_ptr<ILocalNotificationManager> manager) { Manager() = std::move(manager); }

}

static ovo::ILocalNotificationManager& Notifications() { return ovo::LocalNotificationManager::Instance(); }

void LocalNotificationSetter::OnEnable() { Notifications().CancelAllNotification(); }

void LocalNotificationSetter::OnPause(bool paused) {
  if (!paused || !Player::Instance().IsLoggedIn) return Notifications().CancelAllNotification();
  auto& option = Option::Current().Notification;
  if (option.Recovery) {
    setRecoveryNotification(GaugeType::Charisma, MessageID::Charisma);
    SetEventRecoveryNotification();
  }
  if (option.LoginBonus) setLoginBonusNotification();
}

// The event that the player has left is the current one only for as long as this takes: else every song would count for it.
void LocalNotificationSetter::SetEventRecoveryNotification() {
  auto& event = EventDataStore::Instance();
  // A copy, while `event` refers to the store itself: the last line writes it back over whatever
  // the update changed.
  auto current = event;
  if (event.EventType() == OpenEventType::None) event.UpdateEventData(EventLeft, {.forceUpdate = true});
  if (event.CanEventCpFullRecovery()) setRecoveryNotification(GaugeType::Event, OpenEventTypeExtension::GetEventCpName(event.EventType()));
  event = current;
}

void LocalNotificationSetter::setRecoveryNotification(GaugeType type, MessageID name) {
  auto delay = GaugeUtility::GetRestRecoveryTime(GaugeUtility::CreateGaugeModel(type));
  // A full gauge has nothing to announce.
  if (delay <= 0) return;
  Notifications().RegisterNotification(type == GaugeType::Event ? ovo::Notification::RecoveryEventCp : ovo::Notification::RecoveryCp,
    MessageManager::GetMessage(MessageID::Pomoro),
    MessageManager::GetMessage(name) + MessageManager::GetMessage(MessageID::RecoveryNotification), delay);
}

void LocalNotificationSetter::setLoginBonusNotification() {
  constexpr int64_t day = 24 * 60 * 60;
  auto now = Orrery::Common::Utility::GetUnixTime({.useRealTime = true});
  for (int days = 1; days <= 3; ++days) {
    // Counted from tomorrow, so the delay is positive at any hour: at 20:00 the first reminder is
    // 26 hours away, at 23:00 it is 23.
    auto evening = DateTime::FromUnix(now + days * day).Date();
    evening.hour = 22;
    // Days 1 to 3 become 3, 4 and 5, which relies on the three LoginBonus values being
    // consecutive.
    Notifications().RegisterNotification(static_cast<ovo::Notification>(static_cast<int>(ovo::Notification::LoginBonus1day) + days - 1),
      MessageManager::GetMessage(MessageID::Pomoro), "今日のログインボーナス、受け取ってないよっ！", evening.ToUnix() - now);
  }
}

DEFINE_COMPONENT(LocalNotificationSetter)
