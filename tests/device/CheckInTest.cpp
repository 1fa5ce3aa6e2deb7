/*
 * Runs the whole check-in against a made-up phone, one table row for each outcome. The location
 * hooks are replaced with lambdas that answer as the row says, BeginAsync is started, and a loop
 * plays the person who reads and presses the dialogs. Afterwards the result, the message seen and
 * the balance of started and stopped searches are compared. The rows build on each other, since a
 * successful check-in counts for the rest of the day.
 */
#include "tests/support/AtClient.h"
#include "device/Hooks.h"
#include "device/checkin/GeolocationManager.h"
#include "player/RewardPopups.h"

struct CheckIn : AtClient {};

// Each way in which a check-in goes: what the player reads, and that the search has ended.
TEST_F(CheckIn, EveryWay) {
  // Never leaves the status at Initializing for good, and Failed reports an error from the first
  // question on.
  enum class Found { Never, AtOnce, InTheLastSecond, Failed };
  struct Case {
    const char* name;
    bool agrees;
    LocationPermission permission;
    bool isEnabled;
    Found found;
    bool cancels, serverFails, result;
    const char* told;
  };
  using enum LocationPermission;
  // Order matters: "again on the same day" needs the success of the row before it. Only rows that
  // expect success move the clock on, so its day is already used up.
  for (auto& item : std::vector<Case>{{"declined", false, Permitted, true, Found::AtOnce, false, false, false, ""},
         {"refused", true, Denied, true, Found::AtOnce, false, false, false, "利用を許可してください"},
         {"refused for good", true, NeverShowAgain, true, Found::AtOnce, false, false, false, "端末の設定から許可"},
         {"switched off", true, Permitted, false, Found::AtOnce, false, false, false, "わかりませんでした"},
         {"no place", true, Permitted, true, Found::Never, false, false, false, "時間をおいて"},
         {"broken", true, Permitted, true, Found::Failed, false, false, false, "電波のよい場所"},
         {"cancelled", true, Permitted, true, Found::Never, true, false, false, ""},
         {"server away for a moment", true, Permitted, true, Found::AtOnce, false, true, true, "通信"},
         {"found at once", true, Permitted, true, Found::AtOnce, false, false, true, ""},
         {"again on the same day", true, Permitted, true, Found::AtOnce, false, false, false, "また明日"},
         {"found in the tenth second", true, Permitted, true, Found::InTheLastSecond, false, false, true, ""}}) {
    SCOPED_TRACE(item.name);
    requests.clear();
    if (item.result) Time::Advance(0, Time::UtcMilliseconds() + 24 * 60 * 60 * 1000);       // once a day
    // Goes up with each start and down with each stop. Zero at the end means that no search is
    // left running and none was stopped twice; rows that never reach the search stay at zero too.
    int running = 0;
    double began = 0;
    Hooks::isLocationPermitted = [] { return false; };
    Hooks::requestLocationPermission = [&]() -> Task<LocationPermission> { co_return item.permission; };
    Hooks::isLocationEnabled = [&] { return item.isEnabled; };
    Hooks::startLocating = [&] {
      ++running;
      began = Time::Seconds();
    };
    Hooks::stopLocating = [&] { --running; };
    Hooks::locationStatus = [&] {
      if (item.found == Found::Failed) return LocationStatus::Failed;
      // Found more than 9.5 seconds after the start, which still has to count as in time.
      bool isThere = item.found == Found::AtOnce || (item.found == Found::InTheLastSecond && Time::Seconds() - began > 9.5);
      return isThere ? LocationStatus::Running : LocationStatus::Initializing;
    };
    Hooks::lastPlace = [] { return Hooks::Place{35.5f, 139.25f}; };
    // The row expects success all the same, so the request has to be sent again after the
    // failure's dialog is answered.
    if (item.serverFails) server.faults.Add("geolocation/result", Server::Fault::Status);

    // Empty until the check-in has finished, which keeps "not yet" apart from "no". The pointer is
    // a parameter, so the coroutine keeps its own copy of it.
    std::optional<bool> result;
    auto begin = [](std::optional<bool>* result) -> Task<> { *result = co_await GeolocationManager::BeginAsync(); };
    Forget(begin(&result));
    // Where told has no characters there is nothing to look for, and wasTold starts as true.
    bool isAsked = false, wasTold = !*item.told;
    EXPECT_TRUE(App::PlayUntil(
      [&] {
        auto dialogs = ObjectWorld::FindAll<DevuPopup>();
        auto dialog = dialogs.empty() ? nullptr : dialogs.back();
        // While input is blocked a person could not press either, so nothing is pressed. The loop
        // ends once there is a result and the last dialog has gone.
        if (!dialog || InputBlocker::Instance().IsBlocking()) return result && !dialog;
        wasTold |= *item.told && Walks::Shows(item.told);
        // The dialog shown during the search must be left alone, for its button would cancel. Once
        // another dialog lies above it, the count is no longer 1 and pressing goes on.
        bool isWaiting = dialogs.size() == 1 && Walks::Shows("現在地を確認しています");
        auto buttons = dialog->GetAllBelow<Button>();
        // The first dialog asks whether to begin: button 0 agrees, button 1 declines. exchange
        // lets this branch run once; later dialogs get their last button pressed.
        if (!std::exchange(isAsked, true)) buttons.at(item.agrees ? 0 : 1)->Press();
        else if (!isWaiting || item.cancels) buttons.back()->Press();
        return false;
      },
      40));
    EXPECT_EQ(result, item.result);
    EXPECT_TRUE(wasTold);
    EXPECT_EQ(running, 0);
    // Rewards may appear only with a success. The popup is hidden again, or the next row would
    // find it.
    if (auto rewards = ObjectWorld::Find<AcquiredRewardsPopup>()) {
      App::Play(0.6);
      Shot("checkin");
      EXPECT_EQ(*requests.back().Find("latitude"), "35.5");
      EXPECT_TRUE(item.result);
      Forget(rewards->HideAsync());
      App::Play(0.6);
    } else EXPECT_FALSE(item.result);
  }
}
